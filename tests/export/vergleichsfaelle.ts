/*
 * Builds the scenes in which an exported film is held against the monitor's drawing. Small helpers
 * make clips that start at 0 on track v0 or v1, and pairs of clips joined by a transition. The
 * handwritten list combines them with tables of the program, so a new look, effect, animation or
 * blending mode gets its case by itself. Further cases come from randomly generated timelines with
 * a fixed seed. The test lays all cases on one timeline, moving the clips of case i by i seconds,
 * so a handwritten scene has to end within its second.
 */
import fc from 'fast-check';
import { ANIMATIONEN } from '../../src/lib/animation/tabelle.ts';
import { maskeNeu } from '../../src/lib/bild/masken.ts';
import { neuerClip, stickerClip, textClip } from '../../src/lib/clip/bauen.ts';
import { effektListe } from '../../src/lib/effekte/looks.ts';
import { MISCHMODI } from '../../src/lib/effekte/mischmodi.ts';
import { SPURMATTEN } from '../../src/lib/effekte/spurmatten.ts';
import { VFX } from '../../src/lib/effekte/vfx.ts';
import { vfxGliedNeu } from '../../src/lib/effekte/vfxkette.ts';
import { CHROMA_STANDARD } from '../../src/lib/freistellen/standard.ts';
import type { Farbknoten } from '../../src/lib/projekt/farbtypen.ts';
import type { ClipMaske } from '../../src/lib/projekt/stile.ts';
import type { Clip, Uebergang } from '../../src/lib/projekt/typen.ts';
import { letztesEnde } from '../../src/lib/tempo/dauer.ts';
import { UEBERGAENGE } from '../../src/lib/uebergaenge/tabelle.ts';
import { zufallsfilm } from './zufallsfilm.ts';

/** What a case shows for its one second: clips of the lower and of the upper track, by their assets. */
export interface Fall {
  /**
   * Only the title of the test. The test finds a case and its frames by position in the list, so
   * two cases may share a name without being mixed up.
   */
  name: string;
  /**
   * Starts count from the beginning of the case; the test adds the index of the case to them. An
   * empty list is valid: the second then shows nothing, or what longer clips of an earlier case
   * still have running there.
   */
  clips: Clip[];
  /**
   * These refer to clips by id and hold no point in time, so the test takes them over unshifted
   * while it moves the clips. Left out, they count as an empty list.
   */
  transitions?: Uebergang[];
  /** Mean difference of a channel that is no fault. */
  toleranz?: number;
  /** No pixel may be clearly brighter or darker: outlines are the same. */
  umriss?: true;
}

/** Grain is another in each frame, and the colours of a film have half the height of the scan lines. */
const TOLERANZ: Record<string, number> = { koernung: 8, vhs: 5 };

/** A film has half as many pixels for colours as for brightness, which hard coloured edges show. */
const HARTE_KANTEN = 4;

/**
 * In seconds. The test moves case i by i whole seconds and reads its frames at i + 0.1, i + 0.5
 * and i + 0.8, without looking at this constant. A greater value alone would let clips run into
 * the next case.
 */
const DAUER = 1;

/**
 * The fields given come last and so replace any default, the track and the label too. `out` counts
 * in seconds of the source, not of the timeline: a clip at speed 2 needs `out: 2 * DAUER` to fill
 * its second. The label is the asset's id unless given, and the outline cases build their names
 * from it.
 */
const clip = (assetId: string, felder: Partial<Clip> = {}): Clip =>
  neuerClip({
    type: 'media',
    assetId,
    trackId: 'v0',
    label: assetId,
    color: '',
    start: 0,
    out: DAUER,
    ...felder,
  });
/**
 * The track stands before the given fields, so a caller could still choose another one. The test
 * sets up v0, v1 and v2 from the same template, and what lies here is drawn together with a clip
 * of v0 at the same time.
 */
const oben = (assetId: string, felder: Partial<Clip> = {}) => clip(assetId, { trackId: 'v1', ...felder });
/**
 * Sets no tolerance, so the test falls back to 2. Cases that need more spread the result and add
 * their own; an undefined value from TOLERANZ also ends up as 2. Called with a name alone, it
 * gives a case without clips, in which both sides must agree on the empty picture.
 */
const fall = (name: string, ...clips: Clip[]): Fall => ({ name, clips });

/**
 * Two keyframes at the ends of the second: `lauf(0, 30)` gives 0 at t = 0 and 30 at t = 1. Times
 * count from the start of the clip, as the test moves only `start`. A clip that is shorter, such
 * as the second one of a transition with 0.4 s, therefore never reaches the last value.
 */
const lauf = (von: number, bis: number) => [
  { t: 0, v: von },
  { t: DAUER, v: bis },
];

/** The second clip takes over from the first, with half a second of transition. */
function uebergang(type: string, erster: Clip, zweiter: Clip): Fall {
  // Multiplied by the speed because `out` counts in source time: at speed 2 the clip uses 1.2 s of
  // its source and still ends at 0.6 s on the timeline, just where the second one starts. The copy
  // keeps its id, which the transition needs.
  const a = { ...erster, out: 0.6 * erster.speed };
  // Ends at 0.6 + 0.4 = 1 s and so fills the case exactly. Unlike above, the speed is not taken
  // into account, so the second clip has to run at normal speed.
  const b = { ...zweiter, start: 0.6, out: 0.4 };
  // Of the compared frames, those at 0.1 s and 0.5 s lie before the cut at 0.6 s, the one at 0.8 s
  // after it. A type that the table lacks would not fail here but show up as "undefined" in the
  // name. No tolerance is set, so callers that need one add it.
  return {
    name: `transition ${UEBERGAENGE.find((zeile) => zeile.type === type)?.label}`,
    clips: [a, b],
    transitions: [{ id: `u${type}`, trackId: 'v0', aClipId: a.id, bClipId: b.id, type, duration: 0.5 }],
  };
}

/**
 * Keeps the transitions and the tolerance of the case below and appends one clip. The start goes
 * into the name because the same kind of transition is tried with a matte from 0 s and with one
 * that only begins at the cut, at 0.6 s.
 */
const mitOben = (unten: Fall, darueber: Clip): Fall => ({
  ...unten,
  name: `${unten.name} under a matte from ${darueber.start} s on`,
  clips: [...unten.clips, darueber],
});

/**
 * Three kinds of correction at once, so that their order counts too. Many cases share this one
 * object: changing a value changes what all of them compare, and nothing may write to it.
 */
const GRADE = { gamma: { m: 0.2, b: -0.1 }, look: 'teal_orange', hsl: { hueSat: [[0.5, 0.8]] } };
/**
 * A complete step, from which SCHARF takes everything but its values. Both thus have the id `k`,
 * and no clip here uses the two together. It works at a strength of 0.6, so its saturation of 0 is
 * not applied in full.
 */
const KNOTEN: Farbknoten = {
  ...{ id: 'k', name: '', typ: 'farbe', version: 1, aus: false, staerke: 0.6, raum: 'bt709' },
  werte: { sat: 0, parallel: true },
  herkunft: { art: 'manuell' },
};
/**
 * `werte` is replaced as a whole, not merged: `sat` and `parallel` are gone and only the sharpness
 * of 0.5 remains. The strength of 0.6 stays.
 */
const SCHARF = { ...KNOTEN, werte: { schaerfe: 0.5 } };
/**
 * The size and the turn are fixed, only the centre travels: from 0.2, 0.5 at the start to 0.8, 0.4
 * at the end of the second. The three compared frames thus each see the window in another place.
 */
const FENSTER = {
  ...{ an: true, b: 0.4, h: 0.5, drehung: 20 },
  verlauf: [
    { t: 0, x: 0.2, y: 0.5 },
    { t: DAUER, x: 0.8, y: 0.4 },
  ],
};

/**
 * Takes the points of the first shape of a new ellipse. The cast tells the compiler that there is
 * one; if a new mask ever came without shapes, loading this module would throw here.
 */
const [{ punkte }] = maskeNeu('m', 'ellipse').formen as [ClipMaske['formen'][number]];
/**
 * The second shape is the first with 0.2 added to each x: a point at 0.5 ends at 0.7, while its
 * other fields stay. Both shapes so have the same points in the same order, and one can pass into
 * the other. The case with the title halves the times, so that there the mask arrives at 0.5 s and
 * rests from then on.
 */
const BEWEGTE_MASKE = {
  ...maskeNeu('m', 'ellipse'),
  weich: 0.1,
  formen: [
    { t: 0, punkte },
    { t: DAUER, punkte: punkte.map((punkt) => ({ ...punkt, x: punkt.x + 0.2 })) },
  ],
};

/**
 * Same size and turn as FENSTER, but an empty path, so the window does not move. Used where the
 * colours change, to keep a difference in them apart from one in the position.
 */
const RUHIG = { ...FENSTER, verlauf: [] };

/** Everything that the monitor can draw, a second each. */
export const FAELLE: Fall[] = [
  fall('plain', clip('film')),
  // The browser computes the colours of a video less exactly.
  { ...fall('video', clip('video')), toleranz: 3 },
  { ...fall('a recording in PAL', clip('pal')), toleranz: 3 },
  fall('nothing'),
  fall('graded', clip('film', { grade: GRADE })),
  fall('graded in several steps', clip('film', { grade: GRADE, gradeKnoten: [KNOTEN] })),
  fall('softened, sharpened', clip('film', { grade: { weich: 0.4, md: 0.5 }, gradeKnoten: [SCHARF] })),
  fall(
    'one colour softened',
    clip('film', {
      grade: { weich: 0.8, md: -0.6, sat: 1.3, qualifier: { an: true, farbton: 0.6, breite: 0.3 } },
    }),
  ),
  fall(
    'one colour softened, then all, in a window of a log recording',
    clip('log', {
      farbKf: [
        {
          t: 0.2,
          grade: { weich: 0.8, qualifier: { an: true, farbton: 0.1 }, fenster: RUHIG },
          gradeKnoten: [],
        },
        { t: 0.8, grade: { weich: 0.8, fenster: RUHIG }, gradeKnoten: [] },
      ],
    }),
  ),
  fall(
    'a window that moves over a cropped picture',
    clip('film', {
      zuschnitt: { x: 0.1, y: 0, b: 0.6, h: 1 },
      zuschnittKf: [
        { t: 0, x: 0.1, y: 0 },
        { t: DAUER, x: 0.4, y: 0 },
      ],
      grade: { sat: 0, gain: { m: 0.3 }, fenster: FENSTER },
    }),
  ),
  fall(
    'colours and a window that change',
    clip('film', {
      speed: 2,
      out: 2 * DAUER,
      farbKf: [
        { t: 0.2, grade: { sat: 0 }, gradeKnoten: [] },
        { t: 0.8, grade: { look: 'cyberpunk', fenster: RUHIG }, gradeKnoten: [KNOTEN] },
      ],
    }),
  ),
  fall(
    'a softness that goes',
    clip('film', {
      farbKf: [
        { t: 0, grade: { weich: 1 }, gradeKnoten: [] },
        { t: 1, grade: { sat: 1.5 }, gradeKnoten: [] },
      ],
    }),
  ),
  fall('without its green screen', clip('film'), oben('gruen', { chroma: { ...CHROMA_STANDARD, an: true } })),
  fall(
    'without a green screen of just that colour',
    clip('film'),
    oben('gruen', {
      chroma: { ...CHROMA_STANDARD, an: true, farbe: '#00b140', toleranz: 0.01, weichheit: 0.04 },
    }),
  ),
  fall(
    'without its even background',
    clip('film'),
    oben('gruen', { kiMaske: { an: true, verfahren: 'einfarbig' } }),
  ),
  fall(
    'a mask that moves over a cropped picture',
    clip('film'),
    oben('hochkant', {
      masken: [BEWEGTE_MASKE],
      zuschnitt: { x: 0, y: 0.2, b: 1, h: 0.6 },
      zuschnittKf: [
        { t: 0, x: 0, y: 0 },
        { t: DAUER, x: 0, y: 0.4 },
      ],
    }),
  ),
  fall(
    'masked and softened by a look',
    clip('film'),
    oben('hochkant', { masken: [maskeNeu('m')], farbe: { weich: 0.5 } }),
  ),
  ...[{ weich: 0.6 }, { schaerfe: 1 }].flatMap((farbe) =>
    [
      oben('gruen', { chroma: { ...CHROMA_STANDARD, an: true }, farbe }),
      oben('gruen', { label: 'subject', kiMaske: { an: true, verfahren: 'einfarbig' }, farbe }),
      oben('film', { masken: [maskeNeu('m', 'ellipse')], farbe }),
      oben('logo', { farbe }),
    ].map(
      (oberer): Fall => ({
        ...fall(`outline of ${oberer.label} with ${Object.keys(farbe)}`, clip('film'), oberer),
        umriss: true,
      }),
    ),
  ),
  fall('masked', clip('film'), oben('hochkant', { masken: [maskeNeu('m', 'ellipse')], grade: GRADE })),
  fall('graded, turned about and transparent', clip('film'), oben('logo', { grade: GRADE, rotation: 20 })),
  fall('another shape', clip('hochkant')),
  fall('photo', clip('foto')),
  fall('transparent picture', clip('film'), oben('logo')),
  fall('faded', clip('film', { opacity: 0.4 })),
  fall('fading in and out', clip('film', { bildEin: 0.5, bildAus: 0.4 })),
  fall('smaller, aside', clip('film'), oben('hochkant', { scale: 0.5, posX: 0.2, posY: -0.1 })),
  fall('larger', clip('film', { scale: 1.6, posX: 0.1 })),
  fall('much larger', clip('film', { scale: 5, posY: 0.4 })),
  fall('turned', clip('film', { rotation: 15 })),
  fall('turned by a quarter', clip('film', { rotation: 90 })),
  fall('turned about a corner', clip('film', { rotation: 20, ankerX: -0.5, ankerY: -0.5, scale: 0.7 })),
  fall(
    'moving',
    clip('film', { kf: { posX: lauf(-0.3, 0.3), scale: lauf(0.5, 1.2), rotation: lauf(0, 30) } }),
  ),
  fall('slow push', clip('film', { kf: { scale: lauf(1, 1.08) } })),
  fall('fading by keyframes', clip('film', { kf: { opacity: lauf(0, 1) } })),
  fall('cropped', clip('film', { zuschnitt: { x: 0.2, y: 0.1, b: 0.5, h: 0.6 } })),
  fall(
    'a crop that follows',
    clip('film', {
      zuschnitt: { x: 0, y: 0, b: 0.4, h: 1 },
      zuschnittKf: [
        { t: 0, x: 0, y: 0 },
        { t: 1, x: 0.6, y: 0 },
      ],
    }),
  ),
  fall(
    'split screen',
    clip('film', { platz: { x: 0, y: 0, b: 0.5, h: 1, fuellen: true } }),
    oben('hochkant', { platz: { x: 0.5, y: 0, b: 0.5, h: 1 }, scale: 1.3 }),
  ),
  ...effektListe.map(({ id, name }) => ({
    ...fall(`look ${name}`, clip('film', { effekte: [id] })),
    toleranz: TOLERANZ[id],
  })),
  fall(
    'sliders',
    clip('film', { farbe: { helligkeit: 0.1, kontrast: 1.2, waerme: 40, lichter: -0.3, schaerfe: 1 } }),
  ),
  fall('soft logo', clip('film'), oben('schild', { scale: 0.5, effekte: ['weich'] })),
  ...MISCHMODI.slice(1).map(({ id, name }) =>
    fall(`blending ${name}`, clip('film'), oben('logo', { mischen: id })),
  ),
  ...SPURMATTEN.map(({ id, name }) => fall(`matte ${name}`, clip('film', { spurmatte: id }), oben('logo'))),
  ...ANIMATIONEN.filter(({ id }) => id !== 'keine').map(({ seite, id, name }) =>
    fall(
      `animation ${seite} ${name}`,
      clip('film'),
      oben('hochkant', {
        animation: { ein: 'keine', aus: 'keine', kombo: 'keine', dauerEin: 0.6, dauerAus: 0.6, [seite]: id },
      }),
    ),
  ),
  ...['fade', 'fadegrays', 'wipeleft', 'circleopen', 'fadeblack', 'coverleft', 'zoomin'].map((type) =>
    uebergang(type, clip('film'), clip('hochkant')),
  ),
  uebergang(
    'slideup',
    clip('film', { speed: 2, vfx: [vfxGliedNeu('spiegeln', 'a')] }),
    clip('video', { vfx: [{ ...vfxGliedNeu('verzerren', 'b'), kf: { zoom: lauf(0.6, 1.2) } }] }),
  ),
  {
    ...uebergang(
      'slideup',
      clip('film', {
        vfx: [{ ...vfxGliedNeu('stoerung', 'k'), werte: { staerke: 1, groesse: 3, bewegt: 1 } }],
      }),
      clip('foto', { vfx: [vfxGliedNeu('farbversatz', 'g')] }),
    ),
    name: 'transition from grain to a glitch',
  },
  // What a transition joins is cut and blended as each of its clips is.
  mitOben(
    uebergang('fade', clip('film', { spurmatte: 'alpha' }), clip('foto', { spurmatte: 'alpha' })),
    oben('logo'),
  ),
  mitOben(uebergang('slideup', clip('film', { spurmatte: 'luma' }), clip('foto')), oben('logo')),
  mitOben(
    uebergang('fade', clip('film'), clip('foto', { spurmatte: 'alpha' })),
    oben('logo', { start: 0.6, out: 0.4 }),
  ),
  ...[
    ['multiplizieren', 'multiplizieren'],
    ['negativMultiplizieren', 'normal'],
  ].map(([a, b]) => {
    // Both clips go to v1, which leaves v0 free for a picture to blend with. In the first pair the
    // two blend alike; in the second the mode changes from one clip to the next, so the transition
    // has to deal with both.
    const { name, clips, transitions } = uebergang(
      'wipeleft',
      clip('film', { mischen: a, trackId: 'v1' }),
      clip('hochkant', { mischen: b, trackId: 'v1' }),
    );
    // Built anew instead of spread, to put the photo before the joined clips. It lasts the whole
    // second, so there is something beneath them before, during and after the transition. The
    // modes go into the name, as both cases would otherwise be called the same.
    return {
      name: `${name} ${a} ${b}`,
      clips: [clip('foto'), ...clips],
      transitions,
      toleranz: HARTE_KANTEN,
    };
  }),
  (() => {
    // The two pictures that are joined lie on the upper track here. The helper sets their times
    // itself: the logo until 0.6 s, then the other one until 1 s.
    const { name, clips, transitions } = uebergang('fade', oben('logo'), oben('schild'));
    // The film runs below for the full second and is cut by what lies above it, so its matte is
    // the transition itself and not a single clip. With no tolerance given, the usual 2 applies.
    return {
      name: `${name} of mattes`,
      clips: [clip('film', { spurmatte: 'alpha' }), ...clips],
      transitions,
    };
  })(),
  ...['logo', 'hochkant'].map((assetId): Fall => {
    // Not made by the helper above, since the cut lies elsewhere: each clip lasts 0.5 s, so the
    // frame compared at 0.5 s falls exactly on it.
    const [a, b] = [clip('film', { out: 0.5 }), clip('foto', { start: 0.5, out: 0.5 })];
    // Hides the function of the same name within this callback, which therefore cannot be called
    // from here on. The asset's id serves as the id of the transition and keeps the two cases
    // apart.
    const uebergang = {
      id: assetId,
      trackId: 'v0',
      aClipId: a.id,
      bClipId: b.id,
      type: 'custom',
      duration: 0.6,
    };
    // The asset is what the transition is made from. The two differ in what matters: the logo has
    // the shape of the film and is partly transparent, the other is upright and opaque.
    return { name: `own transition ${assetId}`, clips: [a, b], transitions: [{ ...uebergang, assetId }] };
  }),
  fall('title', clip('film'), { ...textClip({ trackId: 'v1', start: 0 }, {}), out: DAUER }),
  fall('title that moves', clip('film'), {
    ...textClip({ trackId: 'v1', start: 0 }, { y: 0.5 }),
    out: DAUER,
    kf: { posY: lauf(0, 0.2), rotation: lauf(0, 20) },
  }),
  fall('title that begins between two frames and moves fast', clip('film'), {
    ...textClip({ trackId: 'v1', start: 0.01 }, { size: 160, box: false, y: 0.5 }),
    out: DAUER - 0.01,
    kf: { posX: lauf(-1, 1) },
  }),
  fall('title line by line behind a mask that moves for a while', clip('film'), {
    ...textClip(
      { trackId: 'v1', start: 0 },
      { content: 'Erste Zeile\nund die zweite', size: 120, animator: 'zeileAuf', y: 0.5 },
    ),
    out: DAUER,
    masken: [
      { ...BEWEGTE_MASKE, formen: BEWEGTE_MASKE.formen.map(({ t, punkte }) => ({ t: t / 2, punkte })) },
    ],
  }),
  {
    ...fall('title whose words light up', clip('film'), {
      ...textClip(
        { trackId: 'v1', start: 0 },
        {
          content: 'Eins zwei drei',
          size: 120,
          y: 0.5,
          worte: ['Eins', 'zwei', 'drei'].map((text, i) => ({ text, von: i * 0.3, bis: i * 0.3 + 0.2 })),
        },
      ),
      out: DAUER,
    }),
    toleranz: HARTE_KANTEN,
  },
  fall('half-transparent sticker', clip('film'), {
    ...stickerClip({ trackId: 'v1', start: 0 }, {}),
    out: DAUER,
    opacity: 0.5,
  }),
  fall('title that multiplies', clip('film'), {
    ...textClip({ trackId: 'v1', start: 0 }, { color: '#ff3080', size: 120, box: false, y: 0.5 }),
    out: DAUER,
    mischen: 'multiplizieren',
  }),
  ...VFX.map(({ id, name }) => ({
    ...fall(`effect ${name}`, clip('film', { vfx: [vfxGliedNeu(id, id)] })),
    toleranz: id === 'pixeln' ? HARTE_KANTEN : 2,
  })),
  fall(
    'an effect on a picture of a few pixels',
    clip('film'),
    oben('film', { scale: 0.005, vfx: [vfxGliedNeu('radialweich', 'r')] }),
  ),
  fall(
    'masked, softened, pixelated and darkened by effects',
    clip('film'),
    oben('hochkant', {
      masken: [{ ...maskeNeu('m', 'ellipse'), weich: 0.1 }],
      grade: GRADE,
      vfx: ['weich', 'pixeln', 'vignette'].map((art) => vfxGliedNeu(art, art)),
    }),
  ),
  fall(
    'effects beside a crop, on a smaller mirrored picture',
    clip('film', {
      zuschnitt: { x: 0.2, y: 0.1, b: 0.5, h: 0.6 },
      scale: 0.6,
      effekte: ['spiegelH'],
      grade: GRADE,
      vfx: ['verzerren', 'vignette', 'schaerfen', 'radialweich'].map((art) => vfxGliedNeu(art, art)),
    }),
  ),
  fall(
    'effects beside a mask and a crop that follows, enlarged',
    clip('film'),
    oben('hochkant', {
      masken: [{ ...maskeNeu('m', 'ellipse'), weich: 0.1 }],
      zuschnitt: { x: 0, y: 0, b: 0.8, h: 0.3 },
      zuschnittKf: [
        { t: 0, x: 0, y: 0.1 },
        { t: DAUER, x: 0.2, y: 0.6 },
      ],
      scale: 2,
      vfx: ['schaerfen', 'richtungsweich'].map((art) => vfxGliedNeu(art, art)),
    }),
  ),
  ...['vignette', 'weich'].map((art) =>
    fall(
      `${art} before a crop that is enlarged to the size of its file`,
      clip('gruen', { zuschnitt: { x: 0.2, y: 0.1, b: 0.5, h: 0.5 }, vfx: [vfxGliedNeu(art, art)] }),
    ),
  ),
  fall(
    'coarse grain before a crop that is enlarged to the size of its file',
    clip('film', {
      zuschnitt: { x: 0.2, y: 0.3, b: 0.5, h: 0.5 },
      vfx: [{ ...vfxGliedNeu('stoerung', 'k'), werte: { staerke: 1, groesse: 2.7, bewegt: 1 } }],
    }),
  ),
  fall(
    'strong grain on a figure without its green screen, in a fast glitch',
    clip('film', {
      vfx: [{ ...vfxGliedNeu('farbversatz', 'g'), werte: { staerke: 1, zeilen: 7, tempo: 30 } }],
    }),
    oben('gruen', {
      chroma: { ...CHROMA_STANDARD, an: true },
      vfx: [{ ...vfxGliedNeu('stoerung', 'k'), werte: { staerke: 1, groesse: 4, bewegt: 0 } }],
    }),
  ),
  fall('a log recording after its effects', clip('log', { vfx: [vfxGliedNeu('gluehen', 'g')] })),
  fall(
    'a log recording whose highlights a grade brings back',
    clip('log', { grade: { offset: { m: -0.25 }, sat: 1.2 } }),
  ),
  fall(
    'the same in a window, after its effects',
    clip('log', {
      vfx: [vfxGliedNeu('gluehen', 'g')],
      grade: { gain: { m: -0.3 }, fenster: { an: true, b: 0.6, h: 0.6 } },
    }),
  ),
  fall(
    'a matte with effects cuts effects',
    clip('film', { spurmatte: 'alpha', vfx: [vfxGliedNeu('aberration', 'a')] }),
    oben('logo', { vfx: [vfxGliedNeu('verzerren', 'v'), vfxGliedNeu('richtungsweich', 'r')] }),
  ),
  fall(
    'effects by keyframes beside a crop that follows',
    clip('video', {
      zuschnitt: { x: 0, y: 0.3, b: 0.3, h: 0.3 },
      zuschnittKf: [
        { t: 0, x: 0, y: 0.3 },
        { t: DAUER, x: 0.5, y: 0.6 },
      ],
      grade: GRADE,
      vfx: [
        { ...vfxGliedNeu('weich', 'a'), kf: { staerke: lauf(0.05, 0.5) } },
        vfxGliedNeu('schaerfen', 'b'),
        vfxGliedNeu('farbversatz', 'c'),
      ],
    }),
  ),
  fall(
    'masked, sharpened, drawn out, bent, multiplied and with a shadow',
    clip('film'),
    oben('hochkant', {
      masken: [{ ...maskeNeu('m', 'ellipse'), weich: 0.1 }],
      vfx: ['schaerfen', 'richtungsweich', 'radialweich', 'verzerren', 'spiegeln', 'schatten'].map((art) =>
        vfxGliedNeu(art, art),
      ),
    }),
  ),
  fall(
    'a figure without its green screen, cropped and softened',
    clip('film'),
    oben('gruen', {
      chroma: { ...CHROMA_STANDARD, an: true },
      zuschnitt: { x: 0.2, y: 0.1, b: 0.5, h: 0.9 },
      vfx: [vfxGliedNeu('weich', 'w'), vfxGliedNeu('schwelle', 's')],
    }),
  ),
  fall(
    'effects by keyframes on a turned, graded and cropped video',
    clip('video', {
      zuschnitt: { x: 0.2, y: 0.1, b: 0.5, h: 0.6 },
      rotation: 10,
      grade: GRADE,
      vfx: [vfxGliedNeu('vignette', 'a'), { ...vfxGliedNeu('weich', 'b'), kf: { staerke: lauf(0, 0.5) } }],
    }),
  ),
  fall(
    'a figure without its green screen throws a shadow',
    clip('film'),
    oben('gruen', { chroma: { ...CHROMA_STANDARD, an: true }, vfx: [vfxGliedNeu('schatten', 's')] }),
  ),
  {
    ...fall('title with a shadow and a glitch', clip('film'), {
      ...textClip({ trackId: 'v1', start: 0 }, { size: 160, box: false, y: 0.5 }),
      out: DAUER,
      vfx: [vfxGliedNeu('farbversatz', 'g'), vfxGliedNeu('schatten', 's')],
    }),
    toleranz: HARTE_KANTEN,
  },
  fall('film in a title', clip('film', { spurmatte: 'alpha' }), {
    ...textClip({ trackId: 'v1', start: 0 }, { size: 160, box: false, y: 0.5 }),
    out: DAUER,
  }),
];

/**
 * With the fixed seed, each run draws the same films. A film gets one case for each second it has
 * begun: one that ends at 2.3 s gets three. The second and third have no clips but reserve their
 * time, so that the next case does not start inside the film. These cases come first in the test's
 * list, so another number here moves the index of each handwritten case. Their tolerance is 4,
 * less than the looks in TOLERANZ need, which is why those are taken out below.
 */
const ZUFALLSFILME = 6;
/** Grain is another in each frame. */
const OHNE_KORN = (clip: Clip): Clip => ({
  ...clip,
  ...(clip.effekte && { effekte: clip.effekte.filter((id) => !TOLERANZ[id]) }),
});

/** Timelines that nobody thought of, as cases of a second each: the first one has all clips. */
export const ZUFALLSFAELLE: Fall[] = fc
  .sample(zufallsfilm(['film', 'hochkant', 'foto', 'logo', 'schild'], true), {
    numRuns: ZUFALLSFILME,
    seed: 3,
  })
  .flatMap(({ clips, transitions }, i) =>
    Array.from({ length: Math.ceil(letztesEnde(clips)) }, (_, k) => ({
      name: `random film ${i + 1}, second ${k + 1}`,
      clips: k ? [] : clips.map(OHNE_KORN),
      transitions: k ? [] : transitions.map((uebergang) => ({ ...uebergang, id: `${i} ${uebergang.id}` })),
      toleranz: HARTE_KANTEN,
    })),
  );
