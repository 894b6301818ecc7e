/*
 * Turns a stored clip of unknown shape into a `Clip`, or into undefined when something it can't do
 * without is unusable. Small readers for keyframes, colour, masks, titles and stickers are put
 * together with the helpers of `form.ts` and end as fields of `clip`. In each `datensatz` the
 * first argument decides whether the record survives, while a bad value in the second costs only
 * that field. Lists drop single entries and report each through `verloren`. The readers are
 * constants built while the module loads, so each has to stand above those that use it.
 */
import { ANIMATION_STANDARD, animationVoll } from '../animation/standard.ts';
import { CLIP_GRUNDWERTE, medienFarbe } from '../clip/standard.ts';
import { CHROMA_STANDARD } from '../freistellen/standard.ts';
import type { Farbkeyframe, Farbknoten, GradeWerte, Knotenherkunft } from '../projekt/farbtypen.ts';
import type {
  ClipAnimation,
  ClipMaske,
  Freistellung,
  Maskenpunkt,
  StickerStil,
  TextStil,
  VfxGlied,
} from '../projekt/stile.ts';
import type {
  Clip,
  Farbvariante,
  Kachel,
  Keyframe,
  Rechteck,
  Wortzeit,
  ZuschnittPunkt,
} from '../projekt/typen.ts';
import { STICKER_STANDARD } from '../sticker/standard.ts';
import {
  datensatz,
  eines,
  grundwerte,
  ja,
  karte,
  kennung,
  type Leser,
  liste,
  schalter,
  sekunden,
  sonst,
  teilweise,
  text,
  zahl,
  zahlenpaar,
  zahlIn,
} from './form.ts';
import { grade } from './gradeform.ts';

/**
 * A keyframe without a finite `t` or `v` falls out of its list and is reported; a broken handle
 * only disappears from its keyframe. The order of the points is taken as stored.
 */
const kf = karte(
  liste(
    datensatz<Keyframe>({ t: zahl, v: zahl }, { rein: zahlenpaar, raus: zahlenpaar, halt: ja, amEnde: ja }),
  ),
);
const bahn = liste(datensatz<ZuschnittPunkt>({ t: zahl, x: zahl, y: zahl }, {}));
/**
 * All four numbers or nothing: a crop that lacks `h` goes as a whole, and the clip stays without
 * it.
 */
const rechteck = datensatz<Rechteck>({ x: zahl, y: zahl, b: zahl, h: zahl }, {});
const platz = datensatz<Kachel>({ x: zahl, y: zahl, b: zahl, h: zahl }, { fuellen: schalter });

/** The rest of a step from before the colour management is added when the project is loaded. */
const knoten = datensatz<Pick<Farbknoten, 'id' | 'name' | 'werte'> & Partial<Farbknoten>>(
  { id: kennung, name: sonst(text, ''), werte: sonst(grade, {}) },
  {
    typ: text,
    version: zahl,
    aus: schalter,
    staerke: zahl,
    raum: text,
    herkunft: datensatz<Knotenherkunft>(
      { art: text },
      { zeit: text, vonHandGeaendert: schalter, werkzeug: text, modellVersion: text, quelle: text },
    ),
  },
) as Leser<Farbknoten>;
const gradeKnoten = liste(knoten);
/**
 * Only the time is indispensable. The substitute null for `grade` passes as a value, since
 * `datensatz` gives up a record for undefined alone.
 */
const farbKf = liste(
  datensatz<Farbkeyframe>(
    { t: zahl, grade: sonst<GradeWerte | null>(grade, null), gradeKnoten: sonst(gradeKnoten, []) },
    {},
  ),
);
const farbe = karte(zahl);
/**
 * Shared by the clip itself and both its variants, so a colour field added here is read in all
 * three places.
 */
const farbfelder = {
  farbe,
  farbeAus: schalter,
  filterId: text,
  filterStaerke: zahl,
  filterWerte: datensatz<NonNullable<Clip['filterWerte']>>({ schritte: liste(text) }, { grade, farbe }),
  grade,
  gradeKnoten,
  farbKf,
};
const variante = datensatz<Farbvariante>({}, farbfelder);

const maskenpunkt = datensatz<Maskenpunkt>({ x: zahl, y: zahl }, { rein: zahlenpaar, raus: zahlenpaar });
/** Nobody sets so many by hand, and each frame draws them all. */
const MASKENPUNKTE = 2000;

/** The points of an outline; of too many only every so-manieth, which keeps its shape. */
const umriss: Leser<Maskenpunkt[]> = (wert, verloren) => {
  // Undefined when the value is no list; the step below is then 0, undefined is returned, and the
  // shape that needs these points is dropped.
  const punkte = liste(maskenpunkt)(wert, verloren);
  // Up to 2000 points the step is at most 1 and the list comes back itself. With 5000 it is 3: the
  // points 0, 3, 6 and so on stay, 1667 in all, and the others aren't reported as lost.
  const schritt = Math.ceil((punkte?.length ?? 0) / MASKENPUNKTE);
  return schritt > 1 ? punkte?.filter((_, i) => i % schritt === 0) : punkte;
};

/**
 * An unknown mode becomes 'addieren', but a mask whose `formen` is no list is dropped. An empty
 * list passes.
 */
const maske = datensatz<ClipMaske>(
  {
    id: kennung,
    modus: sonst(eines('addieren', 'abziehen', 'schneiden'), 'addieren'),
    formen: liste(datensatz<ClipMaske['formen'][number]>({ t: zahl, punkte: umriss }, {})),
    ...grundwerte({ an: true, weich: 0, erweitern: 0, deckkraft: 1, invert: false }),
  },
  { name: text },
);

/**
 * Nothing is converted, so the text "1" stays text. The `??` moves on only at undefined, which
 * lets 0 and an empty text through.
 */
const vfxWert: Leser<number | string | boolean> = (wert, verloren) =>
  zahl(wert, verloren) ?? text(wert, verloren) ?? schalter(wert, verloren);
const vfx = datensatz<VfxGlied>(
  { id: kennung, art: kennung, an: sonst(schalter, true), werte: sonst(karte(vfxWert), {}) },
  { kf },
);

/** Words with the times at which they are said, whatever those count from. */
export const worte: Leser<Wortzeit<never>[]> = liste(datensatz({ text, von: zahl, bis: zahl }, {}));

/**
 * Numbers need only be finite here; no range is checked. An unknown `align` is removed, and the
 * title then has its default.
 */
const titel = datensatz<TextStil>(
  { content: sonst(text, '') },
  {
    size: zahl,
    color: text,
    align: eines('left', 'center', 'right'),
    x: zahl,
    y: zahl,
    font: text,
    weight: zahl,
    italic: schalter,
    uppercase: schalter,
    tracking: zahl,
    lineHeight: zahl,
    outlineWidth: zahl,
    outlineColor: text,
    shadow: schalter,
    glow: text,
    glowStaerke: zahl,
    verlauf: liste(text),
    verlaufRichtung: eines('senkrecht', 'waagerecht'),
    box: schalter,
    boxColor: text,
    boxOpacity: zahl,
    boxRadius: zahl,
    boxPadX: zahl,
    boxPadY: zahl,
    boxPerLine: schalter,
    autoUmbruch: schalter,
    maxBreite: zahl,
    sicherRand: zahl,
    animator: text,
    animatorStaffel: zahl,
    animatorDauer: zahl,
    animatorAb: zahl,
    worte,
    hervorArt: eines('farbe', 'kasten', 'wachsen'),
    hervorFarbe: text,
    hervorSkala: zahl,
  },
);

/**
 * `art` has to follow the spread: a base-value reader would accept any text for it. With an
 * unknown kind the whole sticker goes, while its clip stays.
 */
const sticker = datensatz<StickerStil>(
  { ...grundwerte(STICKER_STANDARD), art: eines('emoji', 'form') },
  {
    laenge: zahl,
    strich: eines('voll', 'gestrichelt', 'gepunktet'),
    endeA: text,
    endeB: text,
    bogen: zahl,
  },
);

const animation: Leser<ClipAnimation> = (wert, verloren) => {
  // Unlike `datensatz`, `teilweise` also removes fields that its pattern doesn't name. `dauer` is
  // listed for that reason, though `ClipAnimation` has no such field: it has to reach
  // `animationVoll`.
  const stand = teilweise({ ...ANIMATION_STANDARD, dauer: 0, vorher: 0, nachher: 0 })(wert, verloren);
  return stand && animationVoll(stand);
};

/**
 * Spelled out because `teilweise` compares only kinds and would let any text through as
 * `verfahren` or `pruefgrund`.
 */
const freistellung = datensatz<Partial<Freistellung>>(
  {},
  {
    an: schalter,
    weichheit: zahl,
    beschnitt: zahl,
    verfahren: eines('person', 'objekt', 'einfarbig'),
    toleranz: zahl,
    pruefgrund: eines('aus', 'schachbrett', 'hell', 'dunkel'),
    nurMaske: schalter,
  },
);

/** Reads a clip of a project file. */
export const clip = datensatz<Clip>(
  {
    ...grundwerte({ ...CLIP_GRUNDWERTE, label: '', color: medienFarbe(0) }),
    id: kennung,
    type: eines('media', 'text', 'sticker'),
    assetId: sonst<string | null>(kennung, null),
    trackId: kennung,
    start: sekunden,
    in: sekunden,
    out: sekunden,
    speed: sonst(zahlIn(0.01, 1000), 1),
  },
  {
    text: titel,
    istUntertitel: ja,
    sprache: text,
    sticker,
    animation,
    kf,
    tempoKurve: liste(zahlenpaar),
    tempoEnde: datensatz({ out: sekunden, gekuerzt: sekunden }, {}),
    bildEin: zahl,
    bildAus: zahl,
    disabled: schalter,

    ...farbfelder,
    varianteA: variante,
    varianteB: variante,

    effekte: liste(kennung),
    effektStaerke: karte(zahl),
    vfx: liste(vfx),
    masken: liste(maske),
    mischen: text,
    spurmatte: text,
    chroma: teilweise(CHROMA_STANDARD),
    kiMaske: freistellung,
    ankerX: zahl,
    ankerY: zahl,

    zuschnitt: rechteck,
    zuschnittFest: schalter,
    zuschnittKf: bahn,
    platz,
    shortsZone: zahl,
    shortsGruppe: text,
    shortsLayout: text,
    shortsStueck: zahl,
    teiltMit: kennung,
    stabilOriginal: text,
    stabilGroesser: zahl,

    ducking: schalter,
    tonhoehe: schalter,
    entrauschen: zahl,
    eq: teilweise({ tief: 0, mitte: 0, hoch: 0 }),
    kompressor: zahl,
    bildRauschen: karte(zahl),
  },
);
