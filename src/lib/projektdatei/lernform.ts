/*
 * Readers for the learning events, preference pairs and model states in a project file, which the
 * project check applies to single records and to lists of them.
 */
import type { Lernereignis, Lerngeltung, VelmiModellFassung, VelmiPaar } from '../projekt/lernen.ts';
import { modellPruefen } from '../regie/rangmodell.ts';
import { datensatz, eines, grundwerte, kennung, type Leser, liste, schalter, text, zahl } from './form.ts';

/** What the assistant has learned, as a project file brings it along. */

const geltung = eines<Lerngeltung>('variante', 'projekt', 'marke');

/**
 * Fields under `grundwerte` may be missing without costing the event; the ones above them may not.
 */
export const lernereignis = datensatz<Lernereignis>(
  {
    id: kennung,
    kommentar: text,
    geltung,
    herkunft: eines('nutzer'),
    ...grundwerte({ projektId: '', variantenId: '', planVersion: '', alsPaar: false, zeit: 0 }),
  },
  {},
);

export const velmiPaar = datensatz<VelmiPaar>(
  {
    id: kennung,
    ereignisId: kennung,
    aufgabe: text,
    geltung,
    bevorzugtId: kennung,
    abgelehntId: kennung,
    bevorzugtMerkmale: liste(zahl),
    abgelehntMerkmale: liste(zahl),
    merkmalVersion: text,
    vomNutzerBestaetigt: schalter,
    ...grundwerte({ projektId: '', quellGruppe: '', grund: '', zeit: 0 }),
  },
  { markeId: text },
);

/**
 * Readers signal an unusable value with undefined, so the null from `modellPruefen` has to be
 * turned into that.
 */
export const modellFassung: Leser<VelmiModellFassung> = (wert) => modellPruefen(wert) ?? undefined;
