/*
 * Works the grading controls of the running program and judges the result by what can be read
 * back: the monitor's pixels, the waveform's canvas, the histogram's path and the saved project.
 * The tests share one page, so studioOeffnen goes back to the cutting tab, loads a project and
 * then enters the colour tab. Drags pass through einSchritt, which waits for rest, acts, waits for
 * a change and undoes. The rows of the table use the project opened in beforeAll and must
 * therefore run before the tests that load another one.
 */
import type { Locator } from 'playwright-core';
import { beforeAll, describe, expect, test } from 'vitest';
import { medienClip } from '../../src/lib/clip/bauen.ts';
import { quellFarbeAus } from '../../src/lib/medien/quellfarbe.ts';
import type { Clip, Medium, Projekt } from '../../src/lib/projekt/typen.ts';
import { monitorbild, type Rohbild } from '../monitorbild.ts';
import { medium } from '../schnittplatz.ts';
import { medienFuerDatei, velmoFuerDatei } from '../treiber/fuerdatei.ts';
import { projektOeffnen } from '../treiber/projekt.ts';

/** The colour studio with a real pointer and real keys. */
const medien = medienFuerDatei();
const velmo = await velmoFuerDatei();

/** A flat, hazy scene in warm light. */
const SZENE = [
  'color=s=320x180:c=0x8f8a80,format=gbrp',
  'drawbox=y=0:w=320:h=60:c=0xa39a8c:t=fill',
  'drawbox=y=120:w=320:h=60:c=0x4c5a48:t=fill',
  'drawbox=x=40:y=60:w=60:h=80:c=0x9a6a58:t=fill',
  'drawbox=x=180:y=80:w=90:h=60:c=0x5d5a54:t=fill',
].join();
/**
 * Extra filters join the end of the chain and so work on the finished scene. The colour source has
 * no end of its own; -t stops it after four seconds.
 */
const szene = (...filter: string[]) => ['-f', 'lavfi', '-i', [SZENE, ...filter].join(), '-t', '4'];
const bild = (id: string, path: string, felder: Partial<Medium> = {}) =>
  medium(id, 'image', { path, width: 320, height: 180, farbe: quellFarbeAus(null), ...felder });
/**
 * The end is set to 4 because the tests place clips at multiples of 4, edge to edge: clip 2 is
 * expected from 8 to 12.
 */
const clipVon = (mittel: Medium, start: number, felder: Partial<Clip> = {}): Clip => ({
  ...medienClip({ [mittel.id]: mittel }, mittel, { trackId: 'v1', start }),
  out: 4,
  ...felder,
});

async function studioOeffnen(name: string, projekt: Pick<Projekt, 'assets' | 'clips'>) {
  const { seite } = velmo;
  const schnitt = seite.getByRole('tab', { name: 'Schnitt' });
  // isVisible answers at once instead of waiting, so a page that doesn't show this tab simply goes
  // on to the loading.
  if (await schnitt.isVisible()) await schnitt.click();
  const gespeichert = await projektOeffnen(velmo, name, projekt);
  await seite.getByRole('tab', { name: 'Farbe' }).click();
  return gespeichert;
}

/**
 * The picture is turned into one string inside the page, so a single changed byte in any channel
 * makes two readings differ.
 */
const probe = () => velmo.seite.evaluate(() => [...window.__velmoBild!(48)!.data].join());
const instrument = () =>
  velmo.seite
    .getByLabel('Waveform oben links')
    .evaluate((leinwand) => (leinwand as HTMLCanvasElement).toDataURL());

/** What something shows once it has come to rest. */
async function ruhig(zeigen: () => Promise<string>): Promise<string> {
  let letztes = '';
  await expect
    .poll(
      async () => {
        // The old reading has to be kept before it is replaced: rest means that two readings in a
        // row, 400 ms apart, are equal.
        const vorher = letztes;
        letztes = await zeigen();
        return letztes === vorher;
      },
      { interval: 400 },
    )
    .toBe(true);
  return letztes;
}

/** Drags from a place of an element, in shares of it, by screen points. */
async function ziehen(ort: Locator, [u, v]: [number, number], dx: number, dy: number): Promise<void> {
  const { mouse } = velmo.seite;
  // Scrolling comes before measuring, because the box and the mouse both count from the window's
  // corner and a later scroll would make the box stale.
  await ort.scrollIntoViewIfNeeded();
  const { x, y, width, height } = (await ort.boundingBox())!;
  // These are the x and y of the starting point. A box at x 100 that is 200 wide gives 160 for u =
  // 0.3.
  const [von, bis] = [x + u * width, y + v * height];
  await mouse.move(von, bis);
  await mouse.down();
  await mouse.move(von + dx, bis + dy, { steps: 5 });
  await mouse.up();
}

describe('one drag changes the picture and the scopes, and is one undo step', () => {
  const foto = bild('foto', medien.machen('foto.png', ...szene()));
  // One project serves the whole table. That works because each row undoes its own drag and leaves
  // the picture as the next one needs it.
  beforeAll(async () => {
    await studioOeffnen('Griffe', { assets: { foto }, clips: [clipVon(foto, 0, { id: 'foto' })] });
    await velmo.seite.getByRole('radio', { name: 'Profi' }).click();
  });

  // Page and places are wrapped in functions because the table is built while tests are collected,
  // before beforeAll has opened the project; they are resolved when a row runs.
  const { seite } = { seite: () => velmo.seite };
  const regler = (name: string) => () => seite().getByRole('slider', { name });
  const rad = (name: string) => () => seite().getByRole('group', { name: `Farbrad ${name}`, exact: true });
  const fenster = (griff: string) => () => seite().getByLabel('Fenster im Bild').locator(griff);

  test.each<[was: string, reiter: string, ort: () => Locator, von: [number, number], dx: number, dy: number]>(
    [
      ['the lift wheel', 'Primär', rad('Lift'), [0.5, 0.5], 25, 10],
      ['the gamma wheel', 'Primär', rad('Gamma'), [0.3, 0.7], 25, 10],
      ['the gain wheel', 'Primär', rad('Gain'), [0.5, 0.5], -30, 0],
      ['the offset wheel', 'Primär', rad('Offset'), [0.5, 0.5], 0, 40],
      ['a zone of brightness', 'HDR', rad('Licht'), [0.5, 0.5], 20, 0],
      [
        'a new point of a curve',
        'Kurven',
        () => seite().getByRole('group', { name: 'Kurve', exact: true }),
        [0.5, 0.5],
        0,
        -30,
      ],
      [
        'an end of a hue curve',
        'HSL',
        () => seite().getByRole('group', { name: 'HSL-Kurve' }),
        [0, 0.5],
        0,
        -40,
      ],
      ['a slice', 'ColorSlice', regler('Rot Sättigung'), [0.5, 0.5], 40, 0],
      ['a channel', 'Mischer', () => regler('G')().first(), [0.5, 0.5], 30, 0],
    ],
  )('%s', async (_, reiter, ort, von, dx, dy) => {
    await seite().getByRole('tab', { name: reiter, exact: true }).click();
    await einSchritt(() => ziehen(ort(), von, dx, dy));
  });

  test('behind the curves stands the picture that shows', async () => {
    const hell = bild('hell', medien.machen('hell.png', '-f', 'lavfi', '-i', 'color=0xe0e0e0:s=320x180'));
    await studioOeffnen('Histogramm', {
      assets: { foto, hell },
      clips: [clipVon(foto, 0, { id: 'foto' }), clipVon(hell, 4)],
    });
    await seite().getByRole('tab', { name: 'Kurven', exact: true }).click();
    const berg = () => seite().locator('path[class*=histogramm]').getAttribute('d');
    // Without this wait, vorher could be taken before the histogram is drawn, and the comparisons
    // below would start from nothing.
    await expect.poll(berg).toBeTruthy();
    const vorher = await berg();
    await seite().keyboard.press('ArrowDown');
    await expect.poll(berg).not.toBe(vorher);
    await seite().keyboard.press('ArrowUp');
    await expect.poll(berg).toBe(vorher);
  });

  test('a selection of colours, and the handles of a window', async () => {
    // A selection or window only limits a grade. With the saturation at 0 there is something to
    // limit, so moving its bounds can show in the picture.
    const saettigung = { grade: { sat: 0 } };
    await studioOeffnen('Fenster', {
      assets: { foto },
      clips: [clipVon(foto, 0, { id: 'foto', ...saettigung })],
    });
    await seite().getByRole('tab', { name: 'Qualifier', exact: true }).click();
    await einSchritt(() => ziehen(regler('Farbton')(), [0.08, 0.5], 60, 0));
    await seite().getByRole('tab', { name: 'Fenster', exact: true }).click();
    await seite().getByText('aktiv').click();
    await einSchritt(() => ziehen(fenster('circle[r="5"]')().first(), [0.5, 0.5], 60, 30));
    await einSchritt(() => ziehen(fenster('[data-tipp*="Größe"] circle')().first(), [0.5, 0.5], 40, 0));
    await einSchritt(() => ziehen(fenster('[data-tipp*="dreht"] circle')().first(), [0.5, 0.5], 60, 40));
  });

  /** Does something and takes it back with one key; both have to show. */
  async function einSchritt(tun: () => Promise<void>): Promise<void> {
    const vorher = { bild: await ruhig(probe), skop: await ruhig(instrument) };
    await tun();
    // Both changes are awaited before the undo. Otherwise the last check could be met by a picture
    // that hasn't followed the drag yet.
    await expect.poll(probe).not.toBe(vorher.bild);
    await expect.poll(instrument).not.toBe(vorher.skop);
    // The key is pressed just once: a drag that left two steps behind would not get back to the
    // first picture.
    await seite().keyboard.press('Control+z');
    await expect.poll(probe).toBe(vorher.bild);
  }
});

/** What a camera writes of ordinary colours when it records in S-Log3. */
const SLOG3 = (() => {
  // Undoes the BT.709 curve to get linear light: values below 0.081 are divided by 4.5, the others
  // go through the inverse power, and 1 stays 1.
  const licht = 'if(lt(val/maxval,0.081),val/maxval/4.5,pow((val/maxval+0.099)/1.099,1/0.45))';
  // Puts linear light on the logarithmic curve, on a scale of 1023. Light of 0.18 makes the
  // logarithm 0 and gives 420/1023, about 0.41; full white gives about 0.60. ffmpeg's log is the
  // natural one, hence the division by log(10). The quotes keep the commas from splitting the
  // filter chain.
  const ton = `'maxval*(420+261.5*log((${licht}+0.01)/0.19)/log(10))/1023'`;
  return ['format=gbrp', `lutrgb=r=${ton}:g=${ton}:b=${ton}`];
})();
const ALS_VIDEO = ['-c:v', 'libx264', '-crf', '8', '-pix_fmt', 'yuv420p'];

test('the same scene becomes the same natural picture, however it was recorded, and loses no detail', async () => {
  const { seite } = velmo;
  // The scale filter stands last so that the change from RGB to YUV uses the BT.709 matrix, the
  // same one the medium's colour description is built from.
  const video = (id: string, farbe: Medium['farbe'], ...filter: string[]) => {
    const path = medien.machen(
      `${id}.mp4`,
      ...szene(...filter, 'scale=out_color_matrix=bt709'),
      ...ALS_VIDEO,
    );
    return medium(id, 'video', {
      path,
      name: id,
      duration: 4,
      width: 320,
      height: 180,
      hasAudio: false,
      farbe,
    });
  };
  const normal = quellFarbeAus({ color_space: 'bt709' } as never);
  const aufnahmen = [
    video('rec709', normal),
    video('slog3', { ...normal, transfer: 'slog3', vonHand: true }, ...SLOG3),
    bild('png', medien.machen('szene.png', ...szene()), { name: 'png' }),
    bild('jpeg', medien.machen('szene.jpg', ...szene(), '-q:v', '1'), { name: 'jpeg' }),
  ];
  await studioOeffnen('Aufnahmen', {
    assets: Object.fromEntries(aufnahmen.map((einer) => [einer.id, einer])),
    clips: aufnahmen.map((einer, i) => clipVon(einer, 4 * i, { id: einer.id })),
  });
  const leiste = seite.getByRole('list', { name: 'Clips' });
  const bilder: Rohbild[] = [];
  for (const [i, { name }] of aufnahmen.entries()) {
    await leiste.getByRole('button', { name: new RegExp(name) }).click();
    await seite.getByRole('button', { name: 'Natürlich verbessern' }).click();
    // The picture may be read only after the clip's button carries this mark; until then the
    // improvement may still be under way.
    await leiste
      .getByRole('button', { name: new RegExp(name) })
      .locator('[data-tipp^=Hat]')
      .waitFor();
    bilder.push(await monitorbild(seite, 4 * i + 1));
  }
  const [erstes, ...andere] = bilder;
  for (const { rgb } of andere) {
    // The mean difference per channel byte against the first recording, on a scale of 255.
    const abstand = rgb.reduce((summe, wert, i) => summe + Math.abs(wert - erstes!.rgb[i]!), 0) / rgb.length;
    expect(abstand).toBeLessThan(4);
  }
  for (const { rgb } of bilder) {
    // The Set cuts the bytes down to at most 256 different values, since spreading a whole picture
    // into arguments could exceed the engine's limit. No byte at 0 or 255 means that nothing was
    // clipped.
    expect(Math.max(...new Set(rgb))).toBeLessThan(255);
    expect(Math.min(...new Set(rgb))).toBeGreaterThan(0);
  }
});

test('a grade goes to a hundred clips and comes back from all of them with one key', async () => {
  const { seite } = velmo;
  const foto = bild('foto', medien.machen('foto2.png', ...szene()));
  // Only c0 has the look at first, so the count must go from 1 to 101. One undo has to bring it
  // back to 1; separate steps for each clip would leave 100.
  const clips = Array.from({ length: 101 }, (_, i) =>
    clipVon(foto, 4 * i, { id: `c${i}`, ...(i === 0 ? { grade: { look: 'noir' } } : {}) }),
  );
  const gespeichert = await studioOeffnen('Viele', { assets: { foto }, clips });
  await seite.getByRole('radio', { name: 'Profi' }).click();
  const looks = async () => (await gespeichert()).clips.filter(({ grade }) => grade?.look === 'noir').length;
  await seite.getByRole('button', { name: 'Auf alle' }).click();
  await seite.getByText('Grading auf 100 weitere Clips übertragen.').waitFor();
  await expect.poll(looks).toBe(101);
  await seite.keyboard.press('Control+z');
  await expect.poll(looks).toBe(1);
});
