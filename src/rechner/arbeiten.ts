/*
 * Maps each kind of job to a loader that imports its module on demand and resolves to the function
 * doing the work. Nothing is imported until a loader is called, so a job pulls in only the modules
 * it needs. The returned functions take the job's arguments and, where they need it, the helper
 * for progress and cancelling.
 */
import type { Rechenarbeiten } from './auftragsdienst.ts';

const sprache = () => import('./spracherkennung.ts');
const transkripte = () => import('./transkripte.ts');
const masken = () => import('./masken.ts');
const satzvektoren = () => import('./satzvektoren.ts');

/** Every kind of job that this page computes, with the module behind it; the language model has a process of its own. */
export const ARBEITEN: Omit<Rechenarbeiten, 'kontexturteil'> = {
  sprache: async () => {
    const { erkenneSpracheLokal } = await sprache();
    return (stelle, hilfe) => erkenneSpracheLokal(stelle, stelle.opt ?? {}, hilfe);
  },
  wortanalyse: async () => {
    const { wortanalyseLokal } = await sprache();
    return (stelle, hilfe) => wortanalyseLokal(stelle, stelle.opt ?? {}, hilfe);
  },
  // Runs the same word analysis as `wortanalyse`, with its own progress wording, and keeps just
  // the `fuell` part.
  fuellwoerter: async () => {
    const { wortanalyseLokal } = await sprache();
    return async (stelle, hilfe) =>
      (await wortanalyseLokal(stelle, stelle.opt ?? {}, hilfe, 'Sucht Füllwörter')).fuell;
  },
  pausen: async () => {
    const { pausenImClipLokal } = await import('./pausenlauf.ts');
    return (stelle, hilfe) => pausenImClipLokal(stelle, stelle.opt ?? {}, hilfe);
  },
  bildinhalt: async () => {
    const { bildInhaltJeBildLokal, bildInhaltLokal } = await import('./bildwertung.ts');
    return ({ bilder, fragen, jeBild }, hilfe) =>
      (jeBild ? bildInhaltJeBildLokal : bildInhaltLokal)(bilder, fragen, hilfe);
  },
  einbettung: async () => {
    const { satzvektorenRechnen } = await satzvektoren();
    return ({ texte }, hilfe) => satzvektorenRechnen(texte, hilfe);
  },
  // Hands over the function itself without calling it; the release happens when the job runs.
  satzmodellSchliessen: async () => (await satzvektoren()).satzvektorenFreigeben,
  maske: async () => (await masken()).maskeRechnen,
  maskenmodell: async () => {
    const { maskenmodellLaden } = await masken();
    return ({ verfahren }, hilfe) => maskenmodellLaden(verfahren, hilfe);
  },
  zaehler: async () => (await transkripte()).analyseZaehler,
  speicherLeeren: async () => {
    const { analyseLeeren, analyseZaehler } = await transkripte();
    // Reads the counters after emptying, so the answer shows the state left behind.
    return () => {
      analyseLeeren();
      return analyseZaehler();
    };
  },
};
