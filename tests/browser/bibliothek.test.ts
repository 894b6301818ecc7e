/*
 * Drops library tiles on the timeline with the pointer and compares the saved project with the
 * tables the tiles come from; a second test saves a look, exports it as a LUT and compares
 * FFmpeg's result with the monitor. The tile tests share one open project: every drop is undone
 * before the next, so each starts from the state remembered in the setup. That makes a complete
 * undo part of the check and also a condition for the following tile.
 */
import { execFileSync } from 'node:child_process';
import { writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { beforeAll, expect, test } from 'vitest';
import { medienClip } from '../../src/lib/clip/bauen.ts';
import { effektListe } from '../../src/lib/effekte/looks.ts';
import { EINFACH_LOOKS, KEIN_LOOK } from '../../src/lib/looks/tabelle.ts';
import type { Clip, Projekt } from '../../src/lib/projekt/typen.ts';
import { STICKER } from '../../src/lib/sticker/tabelle.ts';
import { TEXT_VORLAGEN } from '../../src/lib/textvorlagen/tabelle.ts';
import { vorlageStil } from '../../src/lib/textvorlagen/vorlage.ts';
import { UEBERGAENGE } from '../../src/lib/uebergaenge/tabelle.ts';
import { medium } from '../schnittplatz.ts';
import { testbild } from '../testmedien.ts';
import { medienFuerDatei, velmoFuerDatei } from '../treiber/fuerdatei.ts';
import { projektOeffnen } from '../treiber/projekt.ts';

/** The library's tabs in the running program: tiles are dragged by the pointer, each for itself. */
const medien = medienFuerDatei();
const velmo = await velmoFuerDatei();
let gespeichert: () => Promise<Projekt>;
let anfang: Projekt;

beforeAll(async () => {
  // The film is ten seconds long and each clip shows seconds 3 to 7 of it. They touch at 4 s on
  // the timeline and have three unused seconds at either end, material a transition can draw on.
  const film = medium('film', 'video', { path: medien.machen('film.mp4', ...testbild('160x90', 10)) });
  const assets = { film };
  const clip = (id: string, start: number): Clip => ({
    ...medienClip(assets, film, { trackId: 'v1', start }),
    id,
    in: 3,
    out: 7,
  });
  gespeichert = await projektOeffnen(velmo, 'Bibliothek', { assets, clips: [clip('a', 0), clip('b', 4)] });
  // The state after opening, against which each undo is measured.
  anfang = await gespeichert();
});

const bibliothek = () => velmo.seite.locator('[data-teilbereich=lib]');

/** What a tile makes of the project: the clips that are new, what it changed of the first clip, and the transitions. */
function wirkung({ clips, transitions }: Projekt) {
  // Text and sticker fields are spread flat beside the track; a clip that lacks one of them simply
  // adds nothing. The original clips are told apart by their ids, a and b.
  return {
    neu: clips
      .filter(({ id }) => id !== 'a' && id !== 'b')
      .map(({ trackId, text, sticker }) => ({ trackId, ...text, ...sticker })),
    a: clips.find(({ id }) => id === 'a'),
    transitions,
  };
}

/** The tiles of one tab by their groups, where they are dropped, and what that must give. */
function kacheln<Z extends { id: string; gruppe: string }>(
  reiter: string,
  zeilen: readonly Z[],
  [ziel, x]: [ziel: string, x: number],
  erwartet: (zeile: Z) => object,
) {
  // Groups keep the order of their first appearance, and rows keep their order in the table. The
  // test finds the expectation for a tile by its index, so the library has to show a group in that
  // same order.
  return [...new Set(zeilen.map(({ gruppe }) => gruppe))].map((gruppe) => ({
    reiter,
    gruppe,
    ziel,
    x,
    erwartet: zeilen.filter((zeile) => zeile.gruppe === gruppe).map(erwartet),
  }));
}

/**
 * The drop position is counted in pixels from the left edge of the target, here the lane of the
 * second video track.
 */
const NEU = ['[data-bahn=v2]', 120] as [string, number];

// An empty list under neu demands that no clip was added. For the entry that stands for no look
// nothing more is checked. A transition is dropped far to the right on the first clip, and has to
// join it to the second.
test.each([
  ...kacheln('Text', TEXT_VORLAGEN, NEU, (vorlage) => ({
    neu: [{ trackId: 'v2', ...vorlageStil(vorlage, 1920, 1080) }],
  })),
  ...kacheln('Sticker', STICKER, NEU, ({ werte }) => ({ neu: [{ trackId: 'v2', ...werte }] })),
  ...kacheln('Effekte', effektListe, ['[data-clip=a]', 60], ({ id }) => ({ neu: [], a: { effekte: [id] } })),
  ...kacheln('Filter', EINFACH_LOOKS, ['[data-clip=a]', 60], ({ id, werte }) =>
    id === KEIN_LOOK ? { neu: [] } : { neu: [], a: { filterId: id, farbe: werte } },
  ),
  ...kacheln(
    'Übergänge',
    UEBERGAENGE.map(({ type, group }) => ({ id: type, gruppe: group })),
    ['[data-clip=a]', 236],
    ({ id }) => ({ neu: [], transitions: [{ type: id, aClipId: 'a', bClipId: 'b' }] }),
  ),
])(
  '$reiter, $gruppe: a dropped tile gives what it shows, in one step',
  async ({ reiter, gruppe, ziel, x, erwartet }) => {
    const { seite } = velmo;
    await bibliothek().getByRole('tab', { name: reiter, exact: true }).click();
    await bibliothek().getByRole('button', { name: gruppe, exact: true }).click();
    // Tiles of other tabs or groups may still be in the page, so only visible ones count.
    const gezeigte = bibliothek().locator('[draggable=true]:visible');
    expect(await gezeigte.count()).toBe(erwartet.length);
    const stelle = { x, y: 20 };
    // The first and the last tile stand for their group; in a group with one tile both indexes
    // mean the same one.
    for (const i of [0, erwartet.length - 1]) {
      await gezeigte.nth(i).dragTo(seite.locator(ziel), { force: true, targetPosition: stelle });
      // Objects may have more fields than expected here, but arrays must agree in length.
      await expect.poll(async () => wirkung(await gespeichert())).toMatchObject(erwartet[i]!);
      await seite.keyboard.press('Control+z');
      // A single undo must suffice. Waiting for it also keeps the next drop from starting on a
      // changed project.
      await expect.poll(async () => wirkung(await gespeichert())).toEqual(wirkung(anfang));
    }
  },
  60_000,
);

test('an own look is found in the library, and other programs read it as the monitor shows it', async () => {
  // This opens another project in the shared window, so it has to run after the tile tests.
  const { seite, ordner, dialog } = velmo;
  const foto = medien.machen('foto.png', ...testbild('1920x1080'));
  const assets = { foto: medium('foto', 'image', { path: foto }) };
  const clip = { ...medienClip(assets, assets.foto, { trackId: 'v1', start: 0 }), id: 'foto' };
  const grade = { gain: { m: 0.12 }, sat: 1.3, primaer: { temp: 0.3 } };
  await projektOeffnen(velmo, 'Look', {
    assets,
    clips: [
      { ...clip, grade },
      { ...clip, id: 'ohne', start: 20 },
    ],
  });

  await seite.locator('[data-clip=foto]').click({ position: { x: 60, y: 12 }, force: true });
  await seite.getByRole('tab', { name: 'Farbe', exact: true }).first().click();
  await seite.getByRole('radio', { name: 'Profi' }).click();
  await seite.getByRole('button', { name: 'Als Filter speichern' }).click();
  await seite.getByRole('textbox').last().fill('Warm');
  await seite.getByRole('button', { name: 'Speichern', exact: true }).click();
  await seite.getByText('Filter „Warm" gespeichert').waitFor();

  await seite.getByRole('tab', { name: 'Schnitt', exact: true }).click();
  await bibliothek().getByRole('tab', { name: 'Filter', exact: true }).click();
  const kachel = bibliothek().getByRole('button', { name: 'Warm', exact: true });
  const lut = join(ordner, 'Warm.cube');
  // The answer must be ready before the menu item asks for a file name.
  dialog.antworten('sichern', lut);
  await kachel.click({ button: 'right' });
  await seite.getByText('Als LUT (.cube) speichern…').click();
  await seite.getByText('LUT gespeichert').waitFor();

  const standbild = await seite.evaluate(() => window.__velmoStandbild!(1));
  const gezeigt = medien.pfad('gezeigt.png');
  // The still arrives as a data URL; what follows the comma is the encoded picture.
  writeFileSync(gezeigt, Buffer.from(standbild.split(',')[1]!, 'base64'));
  // Gives the first frame as raw bytes, three per pixel. A picture of 1920 by 1080 takes 6,220,800
  // bytes, more than the default output limit of one MiB, so the limit is raised to 16 MiB.
  const pixel = (datei: string, ...filter: string[]) =>
    execFileSync(
      'ffmpeg',
      [
        ...['-v', 'error', '-i', datei, ...filter, '-frames:v', '1'],
        ...['-f', 'rawvideo', '-pix_fmt', 'rgb24', '-'],
      ],
      { maxBuffer: 2 ** 24 },
    );
  // The largest difference of any single colour value. If the second picture is shorter, the
  // result is NaN and the assertions fail.
  const abstand = (a: Buffer, b: Buffer) =>
    a.reduce((groesster, wert, i) => Math.max(groesster, Math.abs(wert - b[i]!)), 0);
  const monitor = pixel(gezeigt);
  // The look must visibly change the photo; otherwise a LUT that does nothing would pass the next
  // comparison.
  expect(abstand(monitor, pixel(foto))).toBeGreaterThan(20);
  // Two steps out of 255 are left for rounding and interpolation.
  expect(abstand(monitor, pixel(foto, '-vf', `lut3d=file=${lut}:interp=trilinear`))).toBeLessThanOrEqual(2);
});
