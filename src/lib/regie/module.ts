/*
 * Bundles functions from several modules into one object per subject, and adds a few borrowed
 * helpers. Where spreads share a name, the later one wins, so the order within an object matters.
 */
import { ueberschneidung, wortMenge } from '../aussagen/wortmenge.ts';
import type { Schnittvorgabe } from '../projekt/plantypen.ts';
import { FUELL_WOERTER } from '../sprache/fuellstellen.ts';
import type { Sprachzeile } from '../sprache/zeilen.ts';
import * as begriffe from './bildbegriffe.ts';
import * as bericht from './planbericht.ts';
import { NACHSEHEN_UNTER, schnittplanErklaeren } from './planerklaerung.ts';
import * as rohschnitt from './rohschnitt.ts';
import * as rollen from './rollen.ts';
import * as schnittplan from './schnittplan.ts';
import * as skript from './skript.ts';
import * as szenenlage from './szenenlage.ts';
import * as szenenplan from './szenenplan.ts';
import * as takewahl from './takewahl.ts';
import * as vorgaben from './vorgaben.ts';
import { zoomKeyframes, zoomKfFuerStueck } from './zoomkurve.ts';
import * as zoomplan from './zoomplan.ts';

/** The director's rules, for scripts outside the editor. */

export const skriptModul = { ...skript, inhalt: wortMenge, ueberschneidung };
export const takesModul = { ...takewahl, FUELL_WOERTER, ueberschneidung };
export const vorgabenModul = vorgaben;
export const zoomModul = {
  ...zoomplan,
  zoomKeyframes,
  // Replaces the `zoomStellen` of the spread and must stay below it. Callers give a plain offset
  // instead of a function: with `versatz` 10, a time of 12 becomes 2.
  zoomStellen: (
    woerter: readonly Sprachzeile[],
    dauer: number,
    vorgabe: Schnittvorgabe,
    versatz = 0,
    anzahl?: number,
  ) => zoomplan.zoomStellen(woerter, dauer, vorgabe, (zeit) => zeit - versatz, anzahl),
};
export const szenenModul = { ...begriffe, ...szenenlage, ...szenenplan };
/**
 * `schnittplanBauen` comes last so that the name leads to `schnittplanErklaeren`, whatever the
 * spreads bring along.
 */
export const schnittplanModul = {
  ...rollen,
  ...schnittplan,
  ...rohschnitt,
  ...bericht,
  NACHSEHEN_UNTER,
  zoomKfFuerStueck,
  schnittplanBauen: schnittplanErklaeren,
};
