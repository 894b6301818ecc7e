/*
 * Holds the ready-made looks as one constant list, in which each entry names only the sliders that
 * it moves and `vorlage` fills in the others. The list is built while the module loads, so
 * `EINFACH_NEUTRAL` must have its value by then; einfachlook.ts therefore must not come to import
 * this module in turn. Applying a look finds its entry by id and scales the values by a strength,
 * except for `KEIN_LOOK`, which only takes the present filter off the clip.
 */
import type { Einfachlook } from '../projekt/farbtypen.ts';
import { EINFACH_NEUTRAL } from './einfachlook.ts';

/** The groups of the ready-made looks in display order. */
export const EINFACH_GRUPPEN = ['Basis', 'Film', 'Social', 'Schwarzweiß'] as const;

/** A ready-made simple look. */
export interface Einfachvorlage {
  /**
   * Clips keep it as their `filterId`, so after a change the look is no longer found for clips
   * that carry the old one. It has to be unique, since a search takes the first match, and must
   * not begin with `eigen:`, which marks filters that the user has saved.
   */
  id: string;
  name: string;
  /**
   * Derived from `EINFACH_GRUPPEN`, so a group that isn't listed there fails the type check.
   */
  gruppe: (typeof EINFACH_GRUPPEN)[number];
  /**
   * The look at strength 1, with a value for every slider. A strength of up to 1.5 stretches the
   * distance from neutral: the contrast 1.45 of `swhart` becomes 1 + 0.45 * 1.5 = 1.675.
   */
  werte: Einfachlook;
}

/** The look that takes a clip's filter away. */
export const KEIN_LOOK = 'keiner';

/** The ready-made looks in display order. */
export const EINFACH_LOOKS: readonly Einfachvorlage[] = [
  vorlage('keiner', 'Original', 'Basis', {}),
  vorlage('klar', 'Klar', 'Basis', {
    helligkeit: 0.02,
    kontrast: 1.08,
    saettigung: 1.06,
    lichter: 0.06,
    tiefen: -0.05,
    schaerfe: 0.3,
  }),
  vorlage('weich', 'Weich', 'Basis', {
    helligkeit: 0.05,
    kontrast: 0.94,
    saettigung: 0.97,
    tiefen: 0.13,
    weich: 0.05,
  }),
  vorlage('kraeftig', 'Kräftig', 'Basis', {
    kontrast: 1.18,
    saettigung: 1.24,
    lichter: 0.05,
    tiefen: -0.09,
    schaerfe: 0.4,
  }),
  vorlage('hell', 'Aufhellen', 'Basis', { helligkeit: 0.1, kontrast: 0.98, saettigung: 1.04, tiefen: 0.16 }),
  vorlage('matt', 'Matt', 'Basis', { kontrast: 0.88, saettigung: 0.94, lichter: -0.08, tiefen: 0.2 }),
  vorlage('kino', 'Kino', 'Film', {
    kontrast: 1.16,
    saettigung: 0.94,
    waerme: -8,
    lichter: 0.04,
    tiefen: -0.12,
    vignette: 0.24,
  }),
  vorlage('teal', 'Teal & Orange', 'Film', {
    kontrast: 1.12,
    saettigung: 1.14,
    waerme: 18,
    tint: -14,
    lichter: 0.05,
    tiefen: -0.1,
  }),
  vorlage('gold', 'Goldene Stunde', 'Film', {
    helligkeit: 0.05,
    kontrast: 1.04,
    saettigung: 1.12,
    waerme: 34,
    lichter: 0.09,
  }),
  vorlage('blaustunde', 'Blaue Stunde', 'Film', {
    helligkeit: -0.02,
    kontrast: 1.08,
    saettigung: 0.96,
    waerme: -34,
    tiefen: -0.06,
  }),
  vorlage('vintage', 'Vintage', 'Film', {
    helligkeit: 0.03,
    kontrast: 0.9,
    saettigung: 0.78,
    waerme: 22,
    tiefen: 0.16,
    vignette: 0.2,
    koernung: 0.22,
  }),
  vorlage('bleich', 'Ausgebleicht', 'Film', {
    helligkeit: 0.05,
    kontrast: 0.82,
    saettigung: 0.62,
    lichter: -0.05,
    tiefen: 0.2,
  }),
  vorlage('noir', 'Noir', 'Film', {
    kontrast: 1.34,
    saettigung: 0.3,
    lichter: 0.06,
    tiefen: -0.2,
    vignette: 0.38,
  }),
  vorlage('clean', 'Clean Beauty', 'Social', {
    helligkeit: 0.07,
    kontrast: 1.02,
    saettigung: 1.05,
    waerme: 8,
    lichter: 0.07,
    weich: 0.04,
  }),
  vorlage('pop', 'Pop', 'Social', { kontrast: 1.2, saettigung: 1.34, tiefen: -0.06, schaerfe: 0.35 }),
  vorlage('frisch', 'Frisch', 'Social', { kontrast: 1.08, saettigung: 1.16, waerme: -12, lichter: 0.07 }),
  vorlage('food', 'Food', 'Social', {
    kontrast: 1.1,
    saettigung: 1.2,
    waerme: 20,
    lichter: 0.05,
    schaerfe: 0.35,
  }),
  vorlage('produkt', 'Produkt', 'Social', {
    kontrast: 1.1,
    saettigung: 1.06,
    lichter: 0.06,
    tiefen: -0.04,
    schaerfe: 0.5,
  }),
  vorlage('nacht', 'Nachtstadt', 'Social', {
    helligkeit: -0.03,
    kontrast: 1.2,
    saettigung: 1.22,
    waerme: -20,
    tint: -8,
    tiefen: -0.14,
    vignette: 0.2,
  }),
  vorlage('sw', 'Schwarzweiß', 'Schwarzweiß', { kontrast: 1.12, saettigung: 0, schaerfe: 0.2 }),
  vorlage('swhart', 'Hartes SW', 'Schwarzweiß', {
    kontrast: 1.45,
    saettigung: 0,
    lichter: 0.1,
    tiefen: -0.16,
    schaerfe: 0.35,
  }),
  vorlage('swweich', 'Weiches SW', 'Schwarzweiß', {
    helligkeit: 0.05,
    kontrast: 0.92,
    saettigung: 0,
    tiefen: 0.15,
  }),
  vorlage('swkorn', 'SW mit Korn', 'Schwarzweiß', {
    kontrast: 1.2,
    saettigung: 0,
    vignette: 0.24,
    koernung: 0.32,
  }),
  vorlage('sepia', 'Sepia', 'Schwarzweiß', { kontrast: 1.04, saettigung: 0.2, waerme: 52, tiefen: 0.08 }),
];

/**
 * Has to stay a function declaration: it is hoisted, whereas a constant down here would not be
 * initialised yet when the list above calls it.
 */
function vorlage(
  id: string,
  name: string,
  gruppe: Einfachvorlage['gruppe'],
  werte: Partial<Einfachlook>,
): Einfachvorlage {
  // The given values come last so that they win over the neutral ones. A slider left out gets its
  // own neutral value, which is 1 for contrast and saturation, not 0.
  return { id, name, gruppe, werte: { ...EINFACH_NEUTRAL, ...werte } };
}
