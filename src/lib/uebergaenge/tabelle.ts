import type { Maskenname } from './masken.ts';

/** The groups of the transitions in display order. */
export const UEBERGANGS_GRUPPEN = ['Weich', 'Wischen', 'Schieben', 'Formen', 'Lamellen', 'Effekt'] as const;

/** One kind of transition; `type` is also the name of the FFmpeg `xfade` transition that the export applies. */
export interface Uebergangszeile {
  type: string;
  label: string;
  group: (typeof UEBERGANGS_GRUPPEN)[number];
  /** Hint at the motion on the tile: a named mask, or the angle of a wipe in degrees. */
  mask: Maskenname | number;
}

/** The kinds of transition between two neighbouring clips, in display order. */
export const UEBERGAENGE: readonly Uebergangszeile[] = [
  { type: 'fade', label: 'Blende', group: 'Weich', mask: 'soft' },
  { type: 'fadefast', label: 'Schnelle Blende', group: 'Weich', mask: 'soft' },
  { type: 'fadeslow', label: 'Langsame Blende', group: 'Weich', mask: 'soft' },
  { type: 'dissolve', label: 'Auflösen', group: 'Weich', mask: 'px' },
  { type: 'fadeblack', label: 'Über Schwarz', group: 'Weich', mask: 'black' },
  { type: 'fadewhite', label: 'Über Weiß', group: 'Weich', mask: 'white' },
  { type: 'fadegrays', label: 'Über Grau', group: 'Weich', mask: 'soft' },
  { type: 'smoothleft', label: 'Weich nach links', group: 'Weich', mask: 'edge' },
  { type: 'smoothright', label: 'Weich nach rechts', group: 'Weich', mask: 'edge' },
  { type: 'smoothup', label: 'Weich nach oben', group: 'Weich', mask: 'edge' },
  { type: 'smoothdown', label: 'Weich nach unten', group: 'Weich', mask: 'edge' },
  { type: 'distance', label: 'Distanz', group: 'Weich', mask: 'soft' },
  { type: 'wipeleft', label: 'Wischen links', group: 'Wischen', mask: 90 },
  { type: 'wiperight', label: 'Wischen rechts', group: 'Wischen', mask: 270 },
  { type: 'wipeup', label: 'Wischen hoch', group: 'Wischen', mask: 0 },
  { type: 'wipedown', label: 'Wischen runter', group: 'Wischen', mask: 180 },
  { type: 'wipetl', label: 'Ecke oben links', group: 'Wischen', mask: 135 },
  { type: 'wipetr', label: 'Ecke oben rechts', group: 'Wischen', mask: 225 },
  { type: 'wipebl', label: 'Ecke unten links', group: 'Wischen', mask: 45 },
  { type: 'wipebr', label: 'Ecke unten rechts', group: 'Wischen', mask: 315 },
  { type: 'diagtl', label: 'Diagonal oben links', group: 'Wischen', mask: 135 },
  { type: 'diagtr', label: 'Diagonal oben rechts', group: 'Wischen', mask: 225 },
  { type: 'diagbl', label: 'Diagonal unten links', group: 'Wischen', mask: 45 },
  { type: 'diagbr', label: 'Diagonal unten rechts', group: 'Wischen', mask: 315 },
  { type: 'slideleft', label: 'Schieben links', group: 'Schieben', mask: 90 },
  { type: 'slideright', label: 'Schieben rechts', group: 'Schieben', mask: 270 },
  { type: 'slideup', label: 'Schieben hoch', group: 'Schieben', mask: 0 },
  { type: 'slidedown', label: 'Schieben runter', group: 'Schieben', mask: 180 },
  { type: 'coverleft', label: 'Überdecken links', group: 'Schieben', mask: 90 },
  { type: 'coverright', label: 'Überdecken rechts', group: 'Schieben', mask: 270 },
  { type: 'coverup', label: 'Überdecken hoch', group: 'Schieben', mask: 0 },
  { type: 'coverdown', label: 'Überdecken runter', group: 'Schieben', mask: 180 },
  { type: 'revealleft', label: 'Aufdecken links', group: 'Schieben', mask: 90 },
  { type: 'revealright', label: 'Aufdecken rechts', group: 'Schieben', mask: 270 },
  { type: 'revealup', label: 'Aufdecken hoch', group: 'Schieben', mask: 0 },
  { type: 'revealdown', label: 'Aufdecken runter', group: 'Schieben', mask: 180 },
  { type: 'squeezeh', label: 'Quetschen quer', group: 'Schieben', mask: 'edge' },
  { type: 'squeezev', label: 'Quetschen hoch', group: 'Schieben', mask: 'edge' },
  { type: 'circleopen', label: 'Kreis auf', group: 'Formen', mask: 'circleO' },
  { type: 'circleclose', label: 'Kreis zu', group: 'Formen', mask: 'circleC' },
  { type: 'circlecrop', label: 'Kreis-Schnitt', group: 'Formen', mask: 'circleO' },
  { type: 'rectcrop', label: 'Rechteck', group: 'Formen', mask: 'edge' },
  { type: 'horzopen', label: 'Horizont auf', group: 'Formen', mask: 0 },
  { type: 'horzclose', label: 'Horizont zu', group: 'Formen', mask: 180 },
  { type: 'vertopen', label: 'Senkrecht auf', group: 'Formen', mask: 90 },
  { type: 'vertclose', label: 'Senkrecht zu', group: 'Formen', mask: 270 },
  { type: 'radial', label: 'Radial', group: 'Formen', mask: 'radial' },
  { type: 'hlslice', label: 'Lamellen links', group: 'Lamellen', mask: 'px' },
  { type: 'hrslice', label: 'Lamellen rechts', group: 'Lamellen', mask: 'px' },
  { type: 'vuslice', label: 'Lamellen hoch', group: 'Lamellen', mask: 'px' },
  { type: 'vdslice', label: 'Lamellen runter', group: 'Lamellen', mask: 'px' },
  { type: 'hlwind', label: 'Wind links', group: 'Lamellen', mask: 'edge' },
  { type: 'hrwind', label: 'Wind rechts', group: 'Lamellen', mask: 'edge' },
  { type: 'vuwind', label: 'Wind hoch', group: 'Lamellen', mask: 'edge' },
  { type: 'vdwind', label: 'Wind runter', group: 'Lamellen', mask: 'edge' },
  { type: 'zoomin', label: 'Zoom', group: 'Effekt', mask: 'circleO' },
  { type: 'hblur', label: 'Weichzeichnen', group: 'Effekt', mask: 'blur' },
  { type: 'pixelize', label: 'Pixeln', group: 'Effekt', mask: 'px' },
];

/** Type of a transition made from a video of the user, which the transition's `assetId` names. */
export const EIGENER_UEBERGANG = 'custom';

/** German name of a transition's type; an unknown type shows its own name. */
export function uebergangsLabel(type: string): string {
  if (type === EIGENER_UEBERGANG) return 'Eigener Übergang';
  return UEBERGAENGE.find((zeile) => zeile.type === type)?.label ?? type;
}
