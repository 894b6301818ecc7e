/*
 * Runs `formatWechseln` on projects with one or two clips and checks where pictures, titles and
 * stickers end up. `projektMit` builds the project and `fund` the places of a subject. `luecken`
 * and `ort` then measure the picture through `bildlage`, so that most picture tests judge what the
 * frame shows and not which fields were written.
 */
import fc from 'fast-check';
import { expect, test } from 'vitest';
import { medium } from '../../../tests/schnittplatz.ts';
import { zufallszahl } from '../../../tests/zufallszahl.ts';
import { bildlage } from '../bild/lage.ts';
import { textSicherheitPruefen } from '../bild/textlage.ts';
import { medienClip } from '../clip/bauen.ts';
import { neuesProjekt, vorgabeEinstellungen } from '../projekt/neu.ts';
import type { Clip, Keyframe, Projekt } from '../projekt/typen.ts';
import { quellZeitBei } from '../tempo/zeiten.ts';
import type { Formatwahl, Motivfund } from './typen.ts';
import { formatWechseln } from './wechseln.ts';

const HOCH: Formatwahl = { breite: 1080, hoehe: 1920, fuellen: true, folgen: true };
const film = medium('film', 'video', { duration: 10 });
const logo = medium('logo', 'image', { width: 500, height: 500 });
/**
 * Holds the keyframe times 0, 5 and 10 as well as times between them, where a zoom and a way could
 * drift apart and bare an edge.
 */
const ZEITEN = [0, 1, 2.5, 4, 5, 7, 10];

function projektMit(felder: Partial<Clip>, datei = film): Projekt {
  const assets = { film, logo };
  // The given fields come last, so a test can replace anything here, even the type and the file.
  const clip = { ...medienClip(assets, datei, { trackId: 'v1', start: 0 }), out: 10, ...felder };
  return { ...neuesProjekt(), settings: vorgabeEinstellungen(), assets, clips: [clip] };
}

const rahmen = ({ settings }: Pick<Projekt, 'settings'>) => ({ b: settings.width, h: settings.height });

/** Distances of the picture from the edges of the frame, at a time; what covers an edge is negative. */
function luecken(
  { settings, clips }: Pick<Projekt, 'settings' | 'clips'>,
  t: number,
  datei = film,
): number[] {
  const { b, h } = rahmen({ settings });
  // Only the first clip is measured, and `datei` must be the file it shows, or the box has the
  // wrong shape.
  const { kasten } = bildlage(clips[0]!, t, { b, h }, { b: datei.width, h: datei.height });
  // The order is left, top, right, bottom; the logo test picks its values by these places.
  return [kasten.x, kasten.y, b - kasten.x - kasten.b, h - kasten.y - kasten.h];
}

const fund = (zeit: number, x: number, y = 0.5): Motivfund => ({ assetId: 'film', zeit, punkt: { x, y } });
/**
 * Takes at most three places, one for each time. The times are those of the file, not of the clip.
 */
const funde = (...xe: number[]) => xe.map((x, i) => fund([1.5, 5, 8.5][i]!, x));

/** Where in the frame a point of the picture lies, in shares of it. */
function ort({ settings, clips }: Pick<Projekt, 'settings' | 'clips'>, t: number, x: number): number {
  const masse = rahmen({ settings });
  const { kasten } = bildlage(clips[0]!, t, masse, { b: film.width, h: film.height });
  return (kasten.x + x * kasten.b) / masse.b;
}

test('a zoom or a way over the picture that covered the frame still does, in whatever format', () => {
  const liste = (min: number, max: number) =>
    fc.option(
      fc
        .array(zufallszahl(min, max), { minLength: 1, maxLength: 3 })
        .map((werte) => werte.map((v, i): Keyframe => ({ t: i * 5, v }))),
      { nil: undefined },
    );
  // Old and new format are drawn independently, so a change to the same format is tried too.
  const masse = fc.constantFrom([1080, 1920], [1080, 1080], [1920, 1080], [1080, 1350]);
  fc.assert(
    fc.property(
      masse,
      masse,
      liste(1, 3),
      liste(-0.2, 0.2),
      liste(-0.2, 0.2),
      ([b, h], [breite, hoehe], scale, posX, posY) => {
        // The scale of 1.5 counts only where no keyframes for it were drawn.
        const vorher = projektMit({ scale: 1.5, kf: { scale, posX, posY } });
        vorher.settings = { ...vorher.settings, width: b!, height: h! };
        // Drops the cases in which the picture left an edge bare from the start, as the rule
        // speaks only of those that covered the frame.
        fc.pre(ZEITEN.every((t) => Math.max(...luecken(vorher, t)) <= 0));
        const nachher = formatWechseln(vorher, { ...HOCH, breite: breite!, hoehe: hoehe! }, []);
        // Gaps are in pixels, so less than one pixel of rounding is allowed.
        for (const t of ZEITEN) expect(Math.max(...luecken(nachher, t))).toBeLessThan(1);
      },
    ),
  );
});

test('a speaker whom a zoom approaches stays in the middle', () => {
  const zoom = [
    { t: 0, v: 1 },
    { t: 10, v: 1.4 },
  ];
  // Only the scale has keyframes, so the clip says nothing about its place and the subject may
  // decide it. The place must then change along with the zoom to hold 0.3 of the picture at the
  // middle of the frame.
  const nachher = formatWechseln(projektMit({ kf: { scale: zoom } }), HOCH, funde(0.3, 0.3, 0.3));
  for (const t of ZEITEN) {
    expect(ort(nachher, t, 0.3)).toBeCloseTo(0.5, 2);
    expect(Math.max(...luecken(nachher, t))).toBeLessThan(0.01);
  }
});

// The places differ by 0.005 and by 0.2 of the picture. `einpassen` compares the resulting
// positions, in shares of the frame, with its limit of 0.04.
test.each([
  ['a subject that hardly moves gets one place', [0.45, 0.45, 0.455], undefined],
  ['one that walks is followed', [0.4, 0.5, 0.6], [1.5, 5, 8.5]],
])('%s', (_, xe, zeiten) => {
  const { clips, mitMotiv } = formatWechseln(projektMit({}), HOCH, funde(...xe));
  expect(clips[0]!.kf?.posX?.map(({ t }) => t)).toEqual(zeiten);
  // A clip counts as placed by its subject even when it isn't followed.
  expect(mitMotiv).toBe(1);
});

test('a subject is followed at the times at which a speed ramp shows it', () => {
  const ramp = projektMit({
    tempoKurve: [
      [0, 1],
      [0.5, 4],
      [1, 4],
    ],
  });
  const nachher = formatWechseln(ramp, HOCH, funde(0.4, 0.5, 0.6));
  // Keyframes lie in clip time, finds in file time. Going back through the speed curve of the clip
  // must lead to the times of the finds.
  const gezeigt = nachher.clips[0]!.kf!.posX!.map(({ t }) => quellZeitBei(ramp.clips[0]!, t));
  for (const [i, zeit] of [1.5, 5, 8.5].entries()) expect(gezeigt[i]).toBeCloseTo(zeit, 1);
});

test('a logo keeps its size and its distance from the edges', () => {
  const vorher = projektMit({ scale: 0.2, posX: 0.42, posY: -0.38 }, logo);
  const nachher = formatWechseln(vorher, HOCH, []);
  expect(nachher.clips[0]!.scale).toBe(0.2);
  const [, oben, rechts] = luecken(vorher, 0, logo);
  const [, obenNeu, rechtsNeu] = luecken(nachher, 0, logo);
  // Upright, the logo's width grows from 0.1125 to 0.2 of the frame, so posX moves in by half the
  // difference, from 0.42 to 0.37625. The gap stays 0.02375 of the width.
  expect(rechtsNeu! / 1080).toBeCloseTo(rechts! / 1920, 5);
  // The height shrinks in shares of the frame, so posY stays and the gap at the top can only grow.
  expect(obenNeu! / 1920).toBeGreaterThanOrEqual(oben! / 1080);
});

test('split screens and locked tracks stay, titles keep their size', () => {
  const platz = { x: 0, y: 0, b: 0.5, h: 1, fuellen: true };
  const geteilt = projektMit({ platz, posX: 0.1 });
  expect(formatWechseln(geteilt, HOCH, funde(0.2)).clips).toEqual(geteilt.clips);
  const gesperrt = projektMit({});
  gesperrt.tracks = gesperrt.tracks.map((spur) => ({ ...spur, locked: true }));
  // The locked clip comes back unchanged but is counted, once.
  expect(formatWechseln(gesperrt, HOCH, [])).toMatchObject({ clips: gesperrt.clips, gesperrt: 1 });
});

test('a title keeps its size upright and back, and stands where a phone shows all of it', () => {
  const text = { content: 'Wer hier wohnt, hört den Fluss', size: 48, outlineWidth: 8, y: 0.88 };
  const breit = projektMit({ type: 'text', assetId: null, text });
  // Laid over the old project, the result brings its new settings along, so the way back starts
  // from the upright frame.
  const hoch = { ...breit, ...formatWechseln(breit, HOCH, []) };
  expect(hoch.clips[0]!.text).toMatchObject({ size: 48, outlineWidth: 8 });
  expect(textSicherheitPruefen(hoch)).toEqual([]);
  // The shorter edge is 1080 in both formats, so the factor for letters is 1 in either direction.
  const zurueck = formatWechseln(hoch, { ...HOCH, breite: 1920, hoehe: 1080 }, []);
  expect(zurueck.clips[0]!.text).toMatchObject({ size: 48, outlineWidth: 8 });
});

test('the subject stays in the picture when its shot is used twice', () => {
  const einmal = projektMit({});
  const wieder = { ...einmal.clips[0]!, id: 'wieder', start: 10, out: 4 };
  const zweimal = { ...einmal, clips: [...einmal.clips, wieder] };
  // The finds of the second use come after those of the first and so out of order: 1.5, 5, 8.5,
  // then 0.6, 2, 3.4. The first clip shows all six times and must get them sorted, as keyframes.
  const gefunden = [...funde(0.3, 0.5, 0.7), fund(0.6, 0.25), fund(2, 0.33), fund(3.4, 0.42)];
  const { kf } = formatWechseln(zweimal, HOCH, gefunden).clips[0]!;
  const zeiten = kf!.posX!.map(({ t }) => t);
  expect(zeiten).toEqual(zeiten.toSorted((a, b) => a - b));
  expect(zeiten).toHaveLength(6);
});

test('a bar stays as long as the name on it needs; an arrow gets smaller with the picture', () => {
  const sticker = { art: 'form', zeichen: 'strecke', groesse: 0.1, laenge: 0.8, x: 0.28, y: 0.78 };
  const laenge = (strichstaerke: number) => {
    const felder = {
      type: 'sticker',
      assetId: null,
      sticker: { ...sticker, strichstaerke },
    } as Partial<Clip>;
    const { clips, settings } = formatWechseln(projektMit(felder), HOCH, []);
    // The length is a share of the frame's height, so only in pixels can the two formats be
    // compared.
    return clips[0]!.sticker!.laenge! * settings.height;
  };
  // From a thickness of 0.05 on a line is a bar: 0.8 becomes 0.45 of the new height, which is 864
  // pixels as before.
  expect(laenge(0.16)).toBeCloseTo(0.8 * 1080);
  // The thin line shrinks with the filled logic of pictures left aside: its 864 pixels times 1080
  // / 1920 make 486.
  expect(laenge(0.009)).toBeCloseTo((0.8 * 1080 * 1080) / 1920);
});
