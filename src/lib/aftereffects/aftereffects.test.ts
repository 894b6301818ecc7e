/*
 * Pins down how a hand-over is named, checked, put back into the timeline and judged for
 * transparency. The tests share one project of 1920×1080 at 30 fps and one clip builder, and
 * change copies of them. For the way back they go the whole round: `aeBegleit` notes what a clip
 * played, `mitAeErgebnis` places a film by that note, and the source times shown before and after
 * are compared.
 */
import { describe, expect, test } from 'vitest';
import { medium } from '../../../tests/schnittplatz.ts';
import { maskeNeu } from '../bild/masken.ts';
import { neuerClip } from '../clip/bauen.ts';
import { clipAusschnitt } from '../clip/schneiden.ts';
import { CHROMA_STANDARD } from '../freistellen/standard.ts';
import { neuesProjekt } from '../projekt/neu.ts';
import type { Clip, Medium } from '../projekt/typen.ts';
import { clipDauer, clipEnde } from '../tempo/dauer.ts';
import { quelleZuClipZeit, quellZeitBei } from '../tempo/zeiten.ts';
import { aeBegleit, aeName, ersetztLabel } from './begleit.ts';
import { mitAeErgebnis } from './ergebnis.ts';
import { laesstDurch } from './nutzlast.ts';
import { aePruefung } from './pruefung.ts';

const projekt = { ...neuesProjekt(), assets: { m: medium('m', 'video', { name: 'Küste #1.MOV' }) } };
Object.assign(projekt.settings, { width: 1920, height: 1080, fps: 30 });
/**
 * The last six characters of the default id end up in the folder name. With start 1.5 the clip
 * begins at frame 45.
 */
const clip = (label: string, id = 'clip_k3x9qz') => ({
  ...neuerClip({ type: 'media', assetId: 'm', trackId: 'v1', color: '', label, start: 1.5, out: 2 }),
  id,
});

// An empty label falls back to the medium's name, where “#” is dropped. “../..” leaves no usable
// character and becomes “Clip”. Marking a label as replaced twice adds the suffix once, so the
// name stays the same after a result has come.
test.each([
  ['Intro.mp4', 'Intro_k3x9qz'],
  ['', 'Küste 1_k3x9qz'],
  ['../..', 'Clip_k3x9qz'],
  [ersetztLabel(ersetztLabel('Intro.mp4')), 'Intro_k3x9qz'],
])('a clip “%s” always has the same folder', (label, name) => {
  expect(aeName(projekt, clip(label))).toBe(name);
});

test('an id from a stranger’s file leads nowhere', () => {
  // Slashes and dots are dropped before the last six characters are taken, so “x/../../b” shrinks
  // to “xb”.
  expect(aeName(projekt, clip('a', 'x/../../b'))).toBe('a_xb');
});

test('the user hears what about a result differs', () => {
  const begleit = aeBegleit(projekt, clip('a'), true);
  expect(begleit).toMatchObject({ start: 1.5, startFrame: 45, dauer: 2 });
  // One frame too long still passes: 1/30 s is about 0.033, and the tolerance is 1.5 frames, 0.05
  // s.
  const gut = { width: 1920, height: 1080, fps: 30, duration: 2 + 1 / 30, hasAlpha: true };
  // Reduces each sentence to its first word, so the rest of the wording can change without
  // breaking the test.
  const anfaenge = (mehr: object, wie = begleit) =>
    aePruefung(wie, { ...gut, ...mehr }).hinweise.map((satz) => satz.split(/[ :]/)[0]);
  expect(anfaenge({})).toEqual([]);
  // Values that a probe couldn't tell give no hint.
  expect(aePruefung(begleit, {})).toEqual({ gut: true, hinweise: [] });
  // Each value lies just past its limit: the rate is off by 0.03 with 0.02 allowed, the length by
  // two frames, about 0.067 s.
  expect(anfaenge({ width: 1280, fps: 29.97, duration: 2 + 2 / 30, hasAlpha: false })).toEqual([
    'Größe',
    'Bildrate',
    'Länge',
    'Die',
  ]);
  expect(anfaenge({ hasAlpha: false }, { ...begleit, mitAlpha: false })).toEqual([]);
});

describe('a result shows what its clip would, whatever became of that meanwhile', () => {
  // Spreads the tempi evenly from 0 to 1: `rampe(1, 3, 0.5)` gives [0, 1], [0.5, 3], [1, 0.5]. It
  // needs at least two, or the division by zero gives NaN.
  const rampe = (...tempi: number[]): Pick<Clip, 'tempoKurve'> => ({
    tempoKurve: tempi.map((tempo, i) => [i / (tempi.length - 1), tempo]),
  });
  const damals = { in: 2, out: 8 };
  test.each<[string, Partial<Clip>, Partial<Clip>]>([
    ['nothing', damals, damals],
    ['trimmed', damals, { in: 3, out: 7 }],
    ['longer at both ends', damals, { in: 1, out: 9 }],
    ['twice as fast', damals, { ...damals, speed: 2 }],
    ['slower again, and trimmed', { ...damals, speed: 4 }, { in: 4, out: 8, speed: 0.5 }],
    ['a ramp', { ...damals, speed: 2 }, { in: 3, out: 8, ...rampe(1, 3, 3, 1) }],
    [
      'a trimmed ramp',
      { ...damals, ...rampe(1, 3, 0.5) },
      clipAusschnitt({ ...clip(''), ...damals, ...rampe(1, 3, 0.5) }, 1, 3),
    ],
    ['no ramp any more', { ...damals, ...rampe(1, 3, 0.5) }, damals],
  ])('%s', (_, vorher, nachher) => {
    // Both states keep the same id, by which `mitAeErgebnis` finds the clip as it is now from the
    // note of how it was.
    const [alt, neu] = [vorher, nachher].map((felder) => ({ ...clip('See'), ...felder, start: 1 })) as [
      Clip,
      Clip,
    ];
    const assets = { ...projekt.assets, fertig: medium('fertig', 'video') };
    const begleit = aeBegleit({ ...projekt, clips: [alt] }, alt, false);
    const { projekt: danach, id } = mitAeErgebnis({ ...projekt, assets, clips: [neu] }, begleit, 'fertig');
    const ergebnis = danach.clips.find((einer) => einer.id === id)!;
    // The result may cover just the source range that both states share. For “longer at both ends”
    // that is 2 to 8, which lies at 2 to 8 s in the timeline too, as the clip starts at 1 with
    // source time 1.
    const [von, bis] = [Math.max(alt.in, neu.in), Math.min(alt.out, neu.out)].map(
      (zeit) => neu.start + quelleZuClipZeit(neu, zeit),
    ) as [number, number];
    // What was never handed over goes on to show beside it.
    const gezeigte = danach.clips.filter(({ disabled, trackId }) => !disabled && trackId.startsWith('v'));
    // In that case the pieces are 1 + 6 + 1 s, together the 8 s of the clip.
    const laenge = gezeigte.reduce((summe, einer) => summe + clipDauer(einer), 0);
    expect(laenge).toBeCloseTo(clipDauer(neu), 1);
    expect([ergebnis.start, clipEnde(ergebnis)]).toEqual([von, bis].map((zeit) => expect.closeTo(zeit, 1)));
    // Samples close to the ends but not on them, where a neighbouring piece begins.
    for (const zeit of [0.01, 0.3, 0.5, 0.8, 0.99].map((anteil) => von + anteil * (bis - von))) {
      // The film has the clip as it played then.
      const zeitDamals: number = quellZeitBei(ergebnis, zeit - ergebnis.start);
      // A time in the film is a time in the old clip, so the old clip's tempo leads from there to
      // the source file.
      const gezeigt = quellZeitBei(alt, zeitDamals);
      // Less than one frame at 30 fps may lie between the two pictures.
      expect(Math.abs(gezeigt - quellZeitBei(neu, zeit - neu.start))).toBeLessThan(1 / 30);
    }
  });
});

test('a second result takes the place of the first', () => {
  const see = clip('See');
  // Both films lie in the same folder, by which the earlier result is recognised.
  const ergebnis = (id: string) => medium(id, 'video', { path: `/ae/See/${id}.mov` });
  const assets = { ...projekt.assets, eins: ergebnis('eins'), zwei: ergebnis('zwei') };
  const begleit = aeBegleit(projekt, see, true);
  const erstes = mitAeErgebnis({ ...projekt, assets, clips: [see] }, begleit, 'eins');
  const { clips } = mitAeErgebnis(erstes.projekt, begleit, 'zwei').projekt;
  // Results come in muted, and the replaced clip is disabled, so this filter leaves the results
  // that still show.
  expect(clips.filter(({ disabled, muted }) => !disabled && muted)).toMatchObject([{ assetId: 'zwei' }]);
});

// Size and opacity don't count in the first case, because the clip is handed over at rest and gets
// them back on its result.
test.each<[string, boolean, Partial<Clip>, Partial<Medium>]>([
  ['fills the frame', false, { scale: 0.3, opacity: 0.5 }, {}],
  ['is upright', true, {}, { width: 1080, height: 1920 }],
  ['is cropped to another shape', true, { zuschnitt: { x: 0, y: 0, b: 0.5, h: 1 } }, {}],
  ['is transparent', true, {}, { hasAlpha: true }],
  ['has a mask', true, { masken: [maskeNeu('m')] }, {}],
  ['has no green screen', true, { chroma: { ...CHROMA_STANDARD, an: true } }, {}],
])(
  'transparency is on by itself where a clip would bring black back: one that %s',
  (_, ja, felder, angaben) => {
    // 1280×720 has the shape of the frame and fills it, so a case that expects transparency owes
    // it to its own change.
    const m = medium('m', 'video', { width: 1280, height: 720, ...angaben });
    expect(laesstDurch({ ...projekt, assets: { m } }, { ...clip('a'), ...felder })).toBe(ja);
  },
);
