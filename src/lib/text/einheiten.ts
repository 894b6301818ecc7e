import { bezier } from '../keyframes/abschnitt.ts';
import type { TextStil } from '../projekt/stile.ts';
import type { Sekunden } from '../sekunden.ts';
import { animatorVon, type TextAnimator } from './animatoren.ts';
import { istVerbunden } from './schrift.ts';
import { textzeilen } from './umbruch.ts';

/** A part of a title that enters by itself; its number counts through all lines. */
export interface Texteinheit {
  text: string;
  nr: number;
}

/** How a unit is drawn at a time: moved, scaled and turned about its middle. */
export interface Einheitszustand {
  alpha: number;
  dx: number;
  dy: number;
  skal: number;
  dreh: number;
  sichtbar: boolean;
}

/** A unit in its place. */
export const NEUTRAL_EINHEIT: Readonly<Einheitszustand> = {
  alpha: 1,
  dx: 0,
  dy: 0,
  skal: 1,
  dreh: 0,
  sichtbar: true,
};

const SANFT: NonNullable<TextAnimator['kurve']> = [0.25, 0.1, 0.25, 1];
/** A unit is opaque after this share of its way in. */
const EINGEBLENDET = 1 / 2.2;
/** Seconds after the last unit's arrival until a build-up counts as done. */
const NACHLAUF = 0.02;

// People see one character where an emoji or an accent takes several code points.
const zeichenteiler = new Intl.Segmenter('de', { granularity: 'grapheme' });

/** Words with the white space after them; white space at the start of a line stands alone. */
const woerter = (zeile: string): string[] => zeile.match(/^\s+|\S+\s*/g) ?? [];

/** Letters that are joined in writing would look like others on their own: there a word is the smallest part. */
const zeichen = (zeile: string): string[] =>
  woerter(zeile).flatMap((wort) =>
    istVerbunden(wort) ? wort : Array.from(zeichenteiler.segment(wort), ({ segment }) => segment),
  );

const TEILER: Record<TextAnimator['einheit'], (zeile: string) => string[]> = {
  zeichen,
  wort: woerter,
  zeile: (zeile) => [zeile],
};

/** The units of each line. */
export function zerlege(zeilen: readonly string[], einheit: TextAnimator['einheit']): Texteinheit[][] {
  let nr = 0;
  return zeilen.map((zeile) => TEILER[einheit](zeile).map((text) => ({ text, nr: nr++ })));
}

/** Number of units of a text as it was typed. */
export const einheitenZahl = (text: string, einheit: TextAnimator['einheit']): number =>
  text ? zerlege(textzeilen(text), einheit).flat().length : 0;

/** When unit `i` of `n` starts, in seconds from the clip's start. */
export function startVon(animator: TextAnimator, i: number, n: number): number {
  return platzInReihe(animator.reihe, i, n) * animator.staffel;
}

function platzInReihe(reihe: TextAnimator['reihe'], i: number, n: number): number {
  switch (reihe) {
    case 'hinten':
      return n - 1 - i;
    case 'mitte':
      return Math.round(Math.abs(i - (n - 1) / 2) * 2);
    case 'zufall': {
      // The same order at every playback and in the export.
      const wurf = Math.sin((i + 1) * 12.9898) * 43758.5453;
      return Math.floor((wurf - Math.floor(wurf)) * n);
    }
    default:
      return i;
  }
}

function einheitAnfang(art: TextAnimator['art'], groesse: number): Einheitszustand {
  const anfang = { ...NEUTRAL_EINHEIT, alpha: 0 };
  switch (art) {
    case 'auf':
      return { ...anfang, dy: 0.75 * groesse };
    case 'ab':
      return { ...anfang, dy: -0.75 * groesse };
    case 'links':
      return { ...anfang, dx: -1.2 * groesse };
    case 'rechts':
      return { ...anfang, dx: 1.2 * groesse };
    case 'zoom':
      return { ...anfang, skal: 0.35 };
    case 'kippen':
      return { ...anfang, dy: 0.2 * groesse, dreh: -78 };
    default:
      return anfang;
  }
}

/** State of unit `i` of `n` at a clip time, for text of a font size. */
export function einheitStand(
  animator: TextAnimator,
  i: number,
  n: number,
  zeit: Sekunden<'clip'>,
  groesse: number,
): Einheitszustand {
  const seitStart = zeit - startVon(animator, i, n);
  if (animator.art === 'tippen')
    return seitStart >= 0 ? NEUTRAL_EINHEIT : { ...NEUTRAL_EINHEIT, alpha: 0, sichtbar: false };

  const weg = seitStart / Math.max(0.001, animator.dauer);
  if (weg >= 1) return NEUTRAL_EINHEIT;
  const anfang = einheitAnfang(animator.art, groesse);
  if (weg <= 0) return anfang;

  const rest = 1 - bezier(...(animator.kurve ?? SANFT), weg);
  return {
    alpha: Math.min(1, weg / EINGEBLENDET),
    dx: anfang.dx * rest,
    dy: anfang.dy * rest,
    skal: 1 + (anfang.skal - 1) * rest,
    dreh: anfang.dreh * rest,
    sichtbar: true,
  };
}

/** Seconds until `n` units stand in their places. */
export function animatorDauer(animator: TextAnimator, n: number): number {
  if (n === 0) return 0;
  const starts = Array.from({ length: n }, (_, i) => startVon(animator, i, n));
  return starts.reduce((a, b) => Math.max(a, b), 0) + animator.dauer + NACHLAUF;
}

/** Seconds after which a title has surely built itself up, however its lines break; 0 without an animator. */
export function textAnimHoechstens(stil: Partial<TextStil>): number {
  const animator = animatorVon(stil);
  if (!animator) return 0;
  // At the worst each character stands in a line of its own.
  const einheit = animator.einheit === 'zeile' ? 'zeichen' : animator.einheit;
  return animatorDauer(animator, einheitenZahl(stil.content ?? '', einheit));
}

/** Seconds until a title has built itself up; 0 without an animator. */
export function textAnimDauer(stil: Partial<TextStil>): number {
  const animator = animatorVon(stil);
  return animator ? animatorDauer(animator, einheitenZahl(stil.content ?? '', animator.einheit)) : 0;
}
