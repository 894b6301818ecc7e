/*
 * Holds the kinds of transition as plain rows and finds the name that people read for a type.
 * `xfadeOptionen` looks a row up by its `type` to build the options for FFmpeg, while the texts in
 * `pixel` are for the monitor. In these texts `P` is the share of the old picture `A`: it falls
 * from 1 to 0 as `B` takes over, so a condition turned round plays the transition backwards. Where
 * a row has both `pixel` and `film`, the two describe one picture and must change together.
 * `geschoben` and `wind` build their expressions once, when the module loads.
 */
import { geschoben, wind } from './filmtext.ts';
import type { Maskenname } from './masken.ts';

/** The groups of the transitions in display order. */
export const UEBERGANGS_GRUPPEN = ['Weich', 'Wischen', 'Schieben', 'Formen', 'Lamellen', 'Effekt'] as const;

/** One kind of transition, with what draws it in the monitor and in the film. */
export interface Uebergangszeile {
  /** A name that FFmpeg's `xfade` has, too, draws the film's picture. */
  type: string;
  /**
   * German name for people, never a key: rows are looked up by `type`, so a label can be reworded
   * without touching a saved transition. It also stands inside the sentence that `xfadeOptionen`
   * throws when the installed FFmpeg doesn't name the type and the row has no `film`. For
   * `squeezeh` that message begins with „Quetschen quer", so the label has to read well between
   * quotation marks. The winds, covers and reveals have a `film` and don't get there.
   */
  label: string;
  /**
   * The type is drawn from the entries of `UEBERGANGS_GRUPPEN`, so a misspelled group doesn't
   * compile, and a new one has to join that list first. This rests on the `as const` there:
   * without it the type would widen to `string` and accept anything. The group sorts a kind for
   * display and has no say in `xfadeOptionen`. A test counts the rows of each group in the order
   * of the list, 12, 12, 14, 9, 8 and 3, so a row that is added or moves to another group changes
   * those numbers, too.
   */
  group: (typeof UEBERGANGS_GRUPPEN)[number];
  /** Hint at the motion on the tile: a named mask, or the angle of a wipe in degrees. */
  mask: Maskenname | number;
  /**
   * The picture's pixels in GLSL, as `xfade` computes them; `src/zeichnen/uebergang/pixel.ts` has the names used here.
   * Without it the page draws the kind with plain canvas operations.
   */
  pixel?: string;
  /** The same picture as an expression of `xfade`, for the versions of FFmpeg that don't have the type. */
  film?: string;
}

/** The kinds of transition between two neighbouring clips, in display order. */
export const UEBERGAENGE: readonly Uebergangszeile[] = [
  { type: 'fade', label: 'Blende', group: 'Weich', mask: 'soft' },
  {
    type: 'fadefast',
    label: 'Schnelle Blende',
    group: 'Weich',
    mask: 'soft',
    pixel: 'mix(B, A, pow(vec4(P), 1.0 + log(1.0 + abs(A - B))))',
  },
  {
    type: 'fadeslow',
    label: 'Langsame Blende',
    group: 'Weich',
    mask: 'soft',
    pixel: 'mix(B, A, pow(vec4(P), 1.0 + log(2.0 - abs(A - B))))',
  },
  { type: 'dissolve', label: 'Auflösen', group: 'Weich', mask: 'px', pixel: 'zufall(X, Y) < p ? B : A' },
  { type: 'fadeblack', label: 'Über Schwarz', group: 'Weich', mask: 'black' },
  { type: 'fadewhite', label: 'Über Weiß', group: 'Weich', mask: 'white' },
  {
    type: 'fadegrays',
    label: 'Über Grau',
    group: 'Weich',
    mask: 'soft',
    pixel: 'mix(mix(B, grau(B), smoothstep(0.2, 1.0, P)), mix(grau(A), A, smoothstep(0.8, 1.0, P)), P)',
  },
  {
    type: 'smoothleft',
    label: 'Weich nach links',
    group: 'Weich',
    mask: 'edge',
    pixel: 'weich(2.0 * p - 1.0 + x)',
  },
  {
    type: 'smoothright',
    label: 'Weich nach rechts',
    group: 'Weich',
    mask: 'edge',
    pixel: 'weich(2.0 * p - 1.0 + rx)',
  },
  {
    type: 'smoothup',
    label: 'Weich nach oben',
    group: 'Weich',
    mask: 'edge',
    pixel: 'weich(2.0 * p - 1.0 + y)',
  },
  {
    type: 'smoothdown',
    label: 'Weich nach unten',
    group: 'Weich',
    mask: 'edge',
    pixel: 'weich(2.0 * p - 1.0 + ry)',
  },
  {
    type: 'distance',
    label: 'Distanz',
    group: 'Weich',
    mask: 'soft',
    pixel: 'mix(B, distance(A, B) <= P ? A : B, P)',
  },
  { type: 'wipeleft', label: 'Wischen links', group: 'Wischen', mask: 90 },
  { type: 'wiperight', label: 'Wischen rechts', group: 'Wischen', mask: 270 },
  { type: 'wipeup', label: 'Wischen hoch', group: 'Wischen', mask: 0 },
  { type: 'wipedown', label: 'Wischen runter', group: 'Wischen', mask: 180 },
  {
    type: 'wipetl',
    label: 'Ecke oben links',
    group: 'Wischen',
    mask: 135,
    pixel: 'X <= W * P && Y <= H * P ? A : B',
  },
  {
    type: 'wipetr',
    label: 'Ecke oben rechts',
    group: 'Wischen',
    mask: 225,
    pixel: 'X > W * p && Y <= H * P ? A : B',
  },
  {
    type: 'wipebl',
    label: 'Ecke unten links',
    group: 'Wischen',
    mask: 45,
    pixel: 'X <= W * P && Y > H * p ? A : B',
  },
  {
    type: 'wipebr',
    label: 'Ecke unten rechts',
    group: 'Wischen',
    mask: 315,
    pixel: 'X > W * p && Y > H * p ? A : B',
  },
  {
    type: 'diagtl',
    label: 'Diagonal oben links',
    group: 'Wischen',
    mask: 135,
    pixel: 'weich(2.0 * p - 1.0 + x * y)',
  },
  {
    type: 'diagtr',
    label: 'Diagonal oben rechts',
    group: 'Wischen',
    mask: 225,
    pixel: 'weich(2.0 * p - 1.0 + rx * y)',
  },
  {
    type: 'diagbl',
    label: 'Diagonal unten links',
    group: 'Wischen',
    mask: 45,
    pixel: 'weich(2.0 * p - 1.0 + x * ry)',
  },
  {
    type: 'diagbr',
    label: 'Diagonal unten rechts',
    group: 'Wischen',
    mask: 315,
    pixel: 'weich(2.0 * p - 1.0 + rx * ry)',
  },
  { type: 'slideleft', label: 'Schieben links', group: 'Schieben', mask: 90 },
  { type: 'slideright', label: 'Schieben rechts', group: 'Schieben', mask: 270 },
  { type: 'slideup', label: 'Schieben hoch', group: 'Schieben', mask: 0 },
  { type: 'slidedown', label: 'Schieben runter', group: 'Schieben', mask: 180 },
  {
    type: 'coverleft',
    label: 'Überdecken links',
    group: 'Schieben',
    mask: 90,
    film: geschoben('cover', true, true),
  },
  {
    type: 'coverright',
    label: 'Überdecken rechts',
    group: 'Schieben',
    mask: 270,
    film: geschoben('cover', true, false),
  },
  {
    type: 'coverup',
    label: 'Überdecken hoch',
    group: 'Schieben',
    mask: 0,
    film: geschoben('cover', false, true),
  },
  {
    type: 'coverdown',
    label: 'Überdecken runter',
    group: 'Schieben',
    mask: 180,
    film: geschoben('cover', false, false),
  },
  {
    type: 'revealleft',
    label: 'Aufdecken links',
    group: 'Schieben',
    mask: 90,
    film: geschoben('reveal', true, true),
  },
  {
    type: 'revealright',
    label: 'Aufdecken rechts',
    group: 'Schieben',
    mask: 270,
    film: geschoben('reveal', true, false),
  },
  {
    type: 'revealup',
    label: 'Aufdecken hoch',
    group: 'Schieben',
    mask: 0,
    film: geschoben('reveal', false, true),
  },
  {
    type: 'revealdown',
    label: 'Aufdecken runter',
    group: 'Schieben',
    mask: 180,
    film: geschoben('reveal', false, false),
  },
  {
    type: 'squeezeh',
    label: 'Quetschen quer',
    group: 'Schieben',
    mask: 'edge',
    pixel: 'gequetscht(y) ? a(X, roundEven((H - 1.0) * quetschen(y))) : B',
  },
  {
    type: 'squeezev',
    label: 'Quetschen hoch',
    group: 'Schieben',
    mask: 'edge',
    pixel: 'gequetscht(x) ? a(roundEven((W - 1.0) * quetschen(x)), Y) : B',
  },
  {
    type: 'circleopen',
    label: 'Kreis auf',
    group: 'Formen',
    mask: 'circleO',
    pixel: 'weich(3.0 * p - 0.5 - mitte)',
  },
  {
    type: 'circleclose',
    label: 'Kreis zu',
    group: 'Formen',
    mask: 'circleC',
    pixel: 'weich(mitte + 3.0 * p - 1.5)',
  },
  {
    type: 'circlecrop',
    label: 'Kreis-Schnitt',
    group: 'Formen',
    mask: 'circleO',
    pixel: 'mitte <= pow(2.0 * abs(P - 0.5), 3.0) ? (P < 0.5 ? B : A) : SCHWARZ',
  },
  {
    type: 'rectcrop',
    label: 'Rechteck',
    group: 'Formen',
    mask: 'edge',
    pixel:
      'max(abs(X - 0.5 * W) - floor(abs(P - 0.5) * W), abs(Y - 0.5 * H) - floor(abs(P - 0.5) * H)) < 0.0 ? (P < 0.5 ? B : A) : SCHWARZ',
  },
  {
    type: 'horzopen',
    label: 'Horizont auf',
    group: 'Formen',
    mask: 0,
    pixel: 'weich(2.0 * p - abs(2.0 * y - 1.0))',
  },
  {
    type: 'horzclose',
    label: 'Horizont zu',
    group: 'Formen',
    mask: 180,
    pixel: 'weich(2.0 * p - 1.0 + abs(2.0 * y - 1.0))',
  },
  {
    type: 'vertopen',
    label: 'Senkrecht auf',
    group: 'Formen',
    mask: 90,
    pixel: 'weich(2.0 * p - abs(2.0 * x - 1.0))',
  },
  {
    type: 'vertclose',
    label: 'Senkrecht zu',
    group: 'Formen',
    mask: 270,
    pixel: 'weich(2.0 * p - 1.0 + abs(2.0 * x - 1.0))',
  },
  {
    type: 'radial',
    label: 'Radial',
    group: 'Formen',
    mask: 'radial',
    pixel: 'weich(atan(X - 0.5 * W, Y - 0.5 * H) + (p - 0.5) * 2.5 * PI)',
  },
  { type: 'hlslice', label: 'Lamellen links', group: 'Lamellen', mask: 'px', pixel: 'lamelle(x)' },
  { type: 'hrslice', label: 'Lamellen rechts', group: 'Lamellen', mask: 'px', pixel: 'lamelle(rx)' },
  { type: 'vuslice', label: 'Lamellen hoch', group: 'Lamellen', mask: 'px', pixel: 'lamelle(y)' },
  { type: 'vdslice', label: 'Lamellen runter', group: 'Lamellen', mask: 'px', pixel: 'lamelle(ry)' },
  {
    type: 'hlwind',
    label: 'Wind links',
    group: 'Lamellen',
    mask: 'edge',
    pixel: 'wind(1.0 - x, zufall(0.0, Y))',
    film: wind(true, true),
  },
  {
    type: 'hrwind',
    label: 'Wind rechts',
    group: 'Lamellen',
    mask: 'edge',
    pixel: 'wind(x, zufall(0.0, Y))',
    film: wind(true, false),
  },
  {
    type: 'vuwind',
    label: 'Wind hoch',
    group: 'Lamellen',
    mask: 'edge',
    pixel: 'wind(1.0 - y, zufall(X, 0.0))',
    film: wind(false, true),
  },
  {
    type: 'vdwind',
    label: 'Wind runter',
    group: 'Lamellen',
    mask: 'edge',
    pixel: 'wind(y, zufall(X, 0.0))',
    film: wind(false, false),
  },
  {
    type: 'zoomin',
    label: 'Zoom',
    group: 'Effekt',
    mask: 'circleO',
    pixel: 'mix(B, a(ceil((W - 1.0) * heran(x)), ceil((H - 1.0) * heran(y))), smoothstep(0.0, 0.5, P))',
  },
  {
    type: 'hblur',
    label: 'Weichzeichnen',
    group: 'Effekt',
    mask: 'blur',
    pixel: 'mix(rechts(bildB), rechts(bildA), P)',
  },
  {
    type: 'pixelize',
    label: 'Pixeln',
    group: 'Effekt',
    mask: 'px',
    pixel: 'mix(b(block(X), block(Y)), a(block(X), block(Y)), P)',
  },
];

/** Type of a transition made from a video of the user, which the transition's `assetId` names. */
export const EIGENER_UEBERGANG = 'custom';

/** German name of a transition's type; an unknown type shows its own name. */
export function uebergangsLabel(type: string): string {
  // This type has no row, because its picture comes from a file of the user and not from a
  // formula. Without this line the lookup below would find nothing and show the bare word
  // `custom`. As it comes first, a row with that type would never give its label here. The word
  // also means something else to FFmpeg: `xfadeOptionen` writes `transition=custom` for a row
  // whose picture comes from its `film` expression. The two uses have nothing to do with each
  // other, so neither can stand in for the other.
  if (type === EIGENER_UEBERGANG) return 'Eigener Übergang';
  // Compares the whole type, upper and lower case included, and takes the first row that fits;
  // that is enough as long as no type occurs twice, which a test checks. `fade` gives `Blende`.
  // For `wirbel` there is no row, so `?.` gives undefined and `??` hands back `wirbel` itself: a
  // project from a newer version can still be shown, and nothing throws. `xfadeOptionen` is just
  // as lenient with such a type and makes it a crossfade, so the name shown and the picture in the
  // film may differ.
  return UEBERGAENGE.find((zeile) => zeile.type === type)?.label ?? type;
}
