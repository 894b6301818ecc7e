/*
 * Draws titles with the program's own drawing modules in a real browser page and judges them by
 * their pixels. One page serves the whole file: the set-up leaves a drawing function and a module
 * there, and the tests reach both through handles. The helpers build a title clip, draw it and
 * reduce the result to a mean distance, a list of opacities or a centre of gravity, so that little
 * more than numbers travels back to Node. Limits in the tests are levels from 0 to 255 or pixels
 * of the frame.
 */
import type { JSHandle } from 'playwright-core';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { textClip } from '../../src/lib/clip/bauen.ts';
import { vorgabeEinstellungen } from '../../src/lib/projekt/neu.ts';
import type { TextStil } from '../../src/lib/projekt/stile.ts';
import type { Clip } from '../../src/lib/projekt/typen.ts';
import { TEXT_ANIMATOREN } from '../../src/lib/text/animatoren.ts';
import { textAnimDauer } from '../../src/lib/text/einheiten.ts';
import { type Zeichenseite, zeichenseite } from '../treiber/zeichenseite.ts';

/** Titles as a real browser draws them, in a frame of 960 × 540. */
let zeichnung: Zeichenseite;
let titel: JSHandle<(stift: OffscreenCanvasRenderingContext2D, clip: Clip, u: number) => void>;
let textbild: JSHandle<typeof import('../../src/zeichnen/text/textbild.ts')>;

beforeAll(async () => {
  zeichnung = await zeichenseite();
  const clips =
    await zeichnung.modul<typeof import('../../src/zeichnen/clip/clip.ts')>('zeichnen/clip/clip.ts');
  // The outer function runs once in the page and returns the inner one. A function can't be sent
  // to Node, so evaluateHandle keeps it in the page for later calls.
  titel = await clips.evaluateHandle(({ clipinhaltZeichnen }) => (stift, clip, u) => {
    // A title has to get by without media: every request for a picture or a source colour comes
    // back empty.
    const leer = { bild: () => null, quellfarbe: () => undefined, durchsichtig: () => false };
    const auftrag = { rahmen: { b: 960, h: 540 }, arbeitsmass: 960, ...leer };
    clipinhaltZeichnen(stift as unknown as CanvasRenderingContext2D, clip, u, auftrag);
  });
  textbild = await zeichnung.modul('zeichnen/text/textbild.ts');
});
// If the set-up fails before the page exists, the question mark keeps the clean-up from adding an
// error of its own.
afterAll(() => zeichnung?.beenden());

/**
 * Later entries win: `stil` replaces the text defaults given here, and `felder` replaces whole
 * fields of the finished clip, such as its position or scale.
 */
const clip = (stil: Partial<TextStil>, felder: Partial<Clip> = {}): Clip => ({
  ...textClip({ trackId: 'V1', start: 0 }, { y: 0.5, box: false, size: 60, ...stil }),
  ...felder,
});

interface Ansicht {
  clip: Clip;
  /**
   * Moment within the clip, on the same scale as the result of textAnimDauer.
   */
  u?: number;
  /** Pixels for each pixel of the frame. */
  faktor?: number;
  deckkraft?: number;
}

/** What a title looks like on a clear surface, always seen at 320 × 180. */
const gezeichnet = (ansicht: Ansicht): Promise<JSHandle<Uint8ClampedArray>> =>
  titel.evaluateHandle((titelZeichnen, { clip, u = 0, faktor = 1, deckkraft = 1 }) => {
    const gross = new OffscreenCanvas(960 * faktor, 540 * faktor).getContext('2d')!;
    // The title is still laid out for 960 × 540; only the number of pixels under it grows, to 1920
    // × 1080 at a factor of 2.
    gross.scale(faktor, faktor);
    gross.globalAlpha = deckkraft;
    titelZeichnen(gross, clip, u);
    const klein = new OffscreenCanvas(320, 180).getContext('2d')!;
    // The picture shrinks by 3 at a factor of 1 and by 6 at a factor of 2. Coarse smoothing could
    // skip pixels and report differences that come from the shrinking alone.
    klein.imageSmoothingQuality = 'high';
    klein.drawImage(gross.canvas, 0, 0, 320, 180);
    return klein.getImageData(0, 0, 320, 180).data;
  }, ansicht);

/** The mean distance of two drawings where at least one of them shows something, in levels of 255. */
async function abstand(a: Ansicht, b: Ansicht): Promise<number> {
  // Both handles belong to the same page, so the second drawing can be handed to an evaluation on
  // the first without leaving the browser.
  const [bildA, bildB] = await Promise.all([gezeichnet(a), gezeichnet(b)]);
  return bildA.evaluate((a, b) => {
    let summe = 0;
    let gezeigt = 0;
    for (let i = 0; i < a.length; i += 4) {
      // Pixels that are clear in both drawings don't count, or the large empty area around a title
      // would push every distance towards zero.
      if (!a[i + 3] && !b[i + 3]) continue;
      gezeigt++;
      // Against black, so that the colour of a pixel counts as much as one sees of it.
      for (let k = 0; k < 3; k++) summe += Math.abs(a[i + k]! * a[i + 3]! - b[i + k]! * b[i + 3]!) / 255 / 3;
    }
    // An opaque white pixel against a clear one gives 255. Two empty drawings give NaN, which
    // fails every comparison made here, so a title that isn't drawn at all can't pass as equal.
    return gezeigt ? summe / gezeigt : Number.NaN;
  }, bildB);
}

/**
 * Much that can go wrong when a title is taken apart: two lines, umlauts, an emoji with a skin
 * tone made of two code points, an outline, a shadow, a gradient of three colours and wider
 * spacing.
 */
const BUNT: Partial<TextStil> = {
  content: 'Ärger AV Töfte\n👍🏽 schön 2:1',
  outlineWidth: 16,
  shadow: true,
  verlauf: ['#ffe34d', '#ff4d4d', '#4db8ff'],
  tracking: 3,
};

test.each(TEXT_ANIMATOREN.slice(1).map(({ id }) => id))(
  'built up by "%s", a title looks as if it had always been there',
  async (animator) => {
    const aufgebaut = clip({ ...BUNT, animator });
    // The duration comes from the animated clip itself, so this is the moment at which its last
    // unit has arrived.
    const u = textAnimDauer(aufgebaut.text!);
    expect(await abstand({ clip: aufgebaut, u }, { clip: clip(BUNT) })).toBeLessThan(1);
    // A third of the way through, the title must still look clearly different. Without this an
    // animator that does nothing would pass.
    expect(await abstand({ clip: aufgebaut, u: u / 3 }, { clip: clip(BUNT) })).toBeGreaterThan(10);
  },
);

test('what is read from the right stands in its order when it is built up, its joined letters in one piece', async () => {
  // Arabic and Hebrew mixed with a Latin word in brackets, so that the direction changes within a
  // line.
  const arabisch = { content: 'مرحبا، كيف حالك!\n(Tür) שלום!', size: 90 };
  const stehend = { clip: clip(arabisch) };
  for (const einheit of ['wort', 'zeichen'] as const) {
    // The first animator that works by this unit stands for the others of its kind.
    const animator = TEXT_ANIMATOREN.find((einer) => einer.einheit === einheit)!.id;
    const aufgebaut = clip({ ...arabisch, animator });
    expect(await abstand({ clip: aufgebaut, u: textAnimDauer(aufgebaut.text!) }, stehend)).toBeLessThan(1);
  }
});

test('a title looks the same at twice the size, with its shadow, glow, outline and bar', async () => {
  // Moved a little, since a title at rest stands on whole pixels, which are larger at the smaller size.
  const bewegt = { posY: 0.01 };
  const leuchtend = clip({ ...BUNT, glow: '#2bff7a', glowStaerke: 0.3, box: true, boxRadius: 12 }, bewegt);
  // The line has to break at the same word at both sizes; a break elsewhere would shift whole
  // words and exceed the limit by far.
  const umbrochen = clip({ content: 'Ein langer Satz bricht um', autoUmbruch: true, size: 90 }, bewegt);
  for (const titel of [leuchtend, umbrochen])
    expect(await abstand({ clip: titel, faktor: 2 }, { clip: titel })).toBeLessThan(3.5);
});

/** Opacity of a title's pixels, from 0 to 255, along a column or row of its frame. */
const deckung = (clip: Clip, x: number, y: number, b: number, h: number, deckkraft = 1) =>
  titel.evaluate(
    (titelZeichnen, { clip, deckkraft, ort }) => {
      const stift = new OffscreenCanvas(960, 540).getContext('2d')!;
      stift.globalAlpha = deckkraft;
      titelZeichnen(stift, clip, 0);
      // Each pixel has four bytes, red, green, blue and opacity, so every fourth one from index 3
      // is kept.
      return Array.from(stift.getImageData(...ort).data).filter((_, i) => i % 4 === 3);
    },
    { clip, deckkraft, ort: [x, y, b, h] as const },
  );

test('half-transparent bars of neighbouring lines are one shape', async () => {
  const balken = clip({
    content: 'oben\nunten\nganz unten',
    color: 'transparent',
    box: true,
    boxOpacity: 0.5,
  });
  // The letters are transparent, so only the bars count along the middle column. Half of 255
  // rounds to 128; where two separately drawn bars overlapped, the opacity would rise to about
  // 191.
  expect(Math.max(...(await deckung(balken, 480, 0, 1, 540)))).toBe(128);
});

test('a shadow never shows the letters that cast it, however far aside the title is', async () => {
  // Both titles lie outside the frame, the second one much enlarged. A single covered pixel in the
  // middle row would be something that doesn't belong there.
  for (const lage of [{ posX: 2 }, { posX: 8, scale: 5 }]) {
    const daneben = clip({ content: 'III', size: 300, shadow: true, font: 'sans-serif' }, lage);
    expect(Math.max(...(await deckung(daneben, 0, 270, 960, 1)))).toBe(0);
  }
});

test('a moving title is drawn for the film no larger than it gets', async () => {
  const fuerfilm =
    await zeichnung.modul<typeof import('../../src/zeichnen/clip/fuerfilm.ts')>('zeichnen/clip/fuerfilm.ts');
  const rahmen = { ...vorgabeEinstellungen(), width: 960, height: 540 };
  // Only the box is returned, as plain numbers; whatever else the call makes stays in the page.
  const kasten = await fuerfilm.evaluate(
    async ({ titelfolge }, { clip, rahmen }) => (await titelfolge(clip, rahmen, rahmen)).kasten,
    { clip: clip({ content: 'Hallo', y: 0.8, animator: 'wortPopp' }), rahmen },
  );
  // The title's point is at 0.8 × 540 = 432, so a box that begins above 300 would carry needless
  // empty space.
  expect(kasten.y).toBeGreaterThan(300);
  // The limit is 77,760 of the frame's 518,400 pixels, with room for the letters to overshoot
  // while they move.
  expect(kasten.b * kasten.h).toBeLessThan(0.15 * 960 * 540);
});

test('a title fades as one picture: its outline never shows through its letters', async () => {
  const umrandet = clip({ content: 'I', size: 300, outlineWidth: 30, font: 'sans-serif' });
  const zeile = await deckung(umrandet, 0, 270, 960, 1, 0.5);
  // Letters and outline drawn one after the other at half opacity would add up to about 191 where
  // they overlap. Faded as one picture they stay at 128 or below.
  expect(Math.max(...zeile)).toBeLessThanOrEqual(128);
});

test('a title grows about its own point and glides when it climbs slowly', async () => {
  /** Height of the middle of everything that shows. */
  const schwerpunkt = (felder: Partial<Clip>) =>
    titel.evaluate(
      (titelZeichnen, clip) => {
        const stift = new OffscreenCanvas(960, 540).getContext('2d')!;
        titelZeichnen(stift, clip, 0);
        const { data } = stift.getImageData(0, 0, 960, 540);
        let summe = 0;
        let gewicht = 0;
        for (let i = 3; i < data.length; i += 4) {
          // The row is weighted by opacity. Index 3843, for example, belongs to pixel 960, the
          // first one of row 1.
          summe += data[i]! * Math.floor(i / 4 / 960);
          gewicht += data[i]!;
        }
        return summe / gewicht;
      },
      clip({ content: 'Ein', y: 0.8 }, felder),
    );
  const mitte = await schwerpunkt({});
  const punkt = 0.8 * 540;
  // Scaling by 2 about the title's point, row 432, doubles the distance of the middle from it: 3
  // pixels above would become 6. Zero digits allow less than half a pixel of error.
  expect((await schwerpunkt({ scale: 2 })) - punkt).toBeCloseTo(2 * (mitte - punkt), 0);

  const hoehen: number[] = [];
  // Dividing by 540 turns pixels into shares of the height, so the title moves down by a quarter
  // of a pixel each time.
  for (const weg of [5, 5.25, 5.5, 5.75, 6]) hoehen.push(await schwerpunkt({ posY: weg / 540 }));
  const schritte = hoehen.slice(1).map((hoehe, i) => hoehe - hoehen[i]!);
  // A gliding title moves about 0.25 per step. One that snapped to whole pixels would stand still
  // and then jump by 1.
  expect(Math.max(...schritte)).toBeLessThan(0.5);
});

test('a font whose name is no CSS word is still a font', async () => {
  // A canvas ignores a font declaration that it can't parse and keeps the font it had. A digit in
  // front, an ampersand or a quote must therefore not spoil the declaration. The comparison holds
  // where no font of that name is installed, so that sans-serif steps in.
  for (const font of ['04b 03', 'A&B', '1 & "x'])
    expect(
      await abstand({ clip: clip({ ...BUNT, font }) }, { clip: clip({ ...BUNT, font: 'sans-serif' }) }),
    ).toBe(0);
});

test('a picture for the export is cut to the title, with a clear border on even pixels', async () => {
  const schnitt = (stil: Partial<TextStil>) =>
    textbild.evaluate(async ({ textToPngKasten }, stil) => {
      // A frame of 1080 × 1920 at a factor of 2, so the box is measured in pixels of 2160 × 3840.
      const { png, kasten } = textToPngKasten(stil, 1080, 1920, 2);
      const bild = new Image();
      bild.src = png;
      await bild.decode();
      const { b, h } = kasten;
      const stift = new OffscreenCanvas(b, h).getContext('2d')!;
      stift.drawImage(bild, 0, 0);
      // The top two rows and the left two columns; a single byte other than zero in them makes the
      // border count as not empty.
      const rand = [stift.getImageData(0, 0, b, 2), stift.getImageData(0, 0, 2, h)];
      return {
        kasten,
        gross: [bild.width, bild.height],
        randLeer: rand.every(({ data }) => !data.some(Boolean)),
      };
    }, stil);

  const { kasten, gross, randLeer } = await schnitt({ content: 'Untertitel', y: 0.86, box: true });
  expect(Object.values(kasten).every((wert) => wert % 2 === 0)).toBe(true);
  expect(gross).toEqual([kasten.b, kasten.h]);
  expect(randLeer).toBe(true);
  // The text sits at 0.86 × 3840, about row 3302, and the cut must not begin above row 3072.
  expect(kasten.y).toBeGreaterThan(0.8 * 3840);

  // Text without anything to see still gives a picture, the smallest one with even sides, since a
  // canvas without area can't become a PNG.
  expect((await schnitt({ content: ' ' })).kasten).toEqual({ x: 0, y: 0, b: 2, h: 2 });
  const riesig = { content: 'W', size: 1900, y: 0.5, box: true, boxPerLine: false };
  // A title larger than the frame is cut to the frame itself, and no border is left over.
  expect((await schnitt(riesig)).kasten).toEqual({ x: 0, y: 0, b: 2160, h: 3840 });
});
