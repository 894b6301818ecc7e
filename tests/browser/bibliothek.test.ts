import { afterAll, beforeAll, expect, test } from 'vitest';
import { medienClip } from '../../src/lib/clip/bauen.ts';
import { effektListe } from '../../src/lib/effekte/looks.ts';
import { EINFACH_LOOKS, KEIN_LOOK } from '../../src/lib/looks/vorlagen.ts';
import type { Clip, Projekt } from '../../src/lib/projekt/typen.ts';
import { STICKER } from '../../src/lib/sticker/katalog.ts';
import { TEXT_VORLAGEN } from '../../src/lib/textvorlagen/katalog.ts';
import { vorlageStil } from '../../src/lib/textvorlagen/vorlage.ts';
import { UEBERGAENGE } from '../../src/lib/uebergaenge/tabelle.ts';
import { medium } from '../schnittplatz.ts';
import { medienordner, testbild } from '../testmedien.ts';
import { projektOeffnen } from '../treiber/projekt.ts';
import { type Velmo, velmoStarten } from '../treiber/velmo.ts';

/** The library's tabs in the running program: tiles are dragged by the pointer, each for itself. */
const medien = medienordner();
let velmo: Velmo;
let gespeichert: () => Promise<Projekt>;
let anfang: Projekt;

beforeAll(async () => {
  velmo = await velmoStarten();
  const film = medium('film', 'video', { path: medien.machen('film.mp4', ...testbild('160x90', 10)) });
  const assets = { film };
  const clip = (id: string, start: number): Clip => ({
    ...medienClip(assets, film, { trackId: 'v1', start }),
    id,
    in: 3,
    out: 7,
  });
  gespeichert = await projektOeffnen(velmo, 'Bibliothek', { assets, clips: [clip('a', 0), clip('b', 4)] });
  anfang = await gespeichert();
}, 60_000);
afterAll(async () => {
  await velmo?.beenden();
  medien.aufraeumen();
});

const bibliothek = () => velmo.seite.locator('[data-teilbereich=lib]');

/** What a tile makes of the project: the clips that are new, what it changed of the first clip, and the transitions. */
function wirkung({ clips, transitions }: Projekt) {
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
  return [...new Set(zeilen.map(({ gruppe }) => gruppe))].map((gruppe) => ({
    reiter,
    gruppe,
    ziel,
    x,
    erwartet: zeilen.filter((zeile) => zeile.gruppe === gruppe).map(erwartet),
  }));
}

const NEU = ['[data-bahn=v2]', 120] as [string, number];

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
    const gezeigte = bibliothek().locator('[draggable=true]:visible');
    expect(await gezeigte.count()).toBe(erwartet.length);
    const stelle = { x, y: 20 };
    for (const i of [0, erwartet.length - 1]) {
      await gezeigte.nth(i).dragTo(seite.locator(ziel), { force: true, targetPosition: stelle });
      await expect.poll(async () => wirkung(await gespeichert())).toMatchObject(erwartet[i]!);
      await seite.keyboard.press('Control+z');
      await expect.poll(async () => wirkung(await gespeichert())).toEqual(wirkung(anfang));
    }
  },
  60_000,
);
