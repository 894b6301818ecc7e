import type { Maskenauftrag } from '../modelle/masken.ts';
import type { Dateistelle } from '../modelle/ton.ts';
import type { Rechenarbeit, Rechenarbeiten } from './auftragsdienst.ts';

/** Arguments of the jobs that hear a range of a file. */
type Hoerargumente = Dateistelle & { opt?: object };

const sprache = () => import('../modelle/spracherkennung.ts');
const transkripte = () => import('../modelle/transkripte.ts');

/** Every kind of job that this page computes, with the module behind it. */
export const ARBEITEN: Rechenarbeiten = {
  /** Subtitle cues. */
  sprache: async () => {
    const { erkenneSpracheLokal } = await sprache();
    return hoerend((stelle, hilfe) => erkenneSpracheLokal(stelle, stelle.opt ?? {}, hilfe));
  },
  /** Every word with its time, and the fillers among them. */
  wortanalyse: async () => {
    const { wortanalyseLokal } = await sprache();
    return hoerend((stelle, hilfe) => wortanalyseLokal(stelle, stelle.opt ?? {}, hilfe));
  },
  /** Filler words and held sounds. */
  fuellwoerter: async () => {
    const { wortanalyseLokal } = await sprache();
    return hoerend(async (stelle, hilfe) => (await wortanalyseLokal(stelle, stelle.opt ?? {}, hilfe)).fuell);
  },
  /** Where nobody speaks. */
  pausen: async () => {
    const { pausenImClipLokal } = await import('../modelle/pausenlauf.ts');
    return hoerend((stelle, { melde }) => pausenImClipLokal(stelle, stelle.opt ?? {}, melde));
  },
  /** How well pictures fit questions: a row for each picture, or the best of each question. */
  bildinhalt: async () => {
    const { bildInhaltJeBildLokal, bildInhaltLokal } = await import('../modelle/bildwertung.ts');
    return ({ bilder = [], fragen = [], jeBild }, hilfe) =>
      (jeBild ? bildInhaltJeBildLokal : bildInhaltLokal)(bilder as string[], fragen as string[], hilfe);
  },
  /** What sentences mean, as vectors. */
  einbettung: async () => {
    const { satzvektorenRechnen } = await import('../modelle/satzvektoren.ts');
    return ({ texte }, hilfe) => satzvektorenRechnen(texte as string[], hilfe);
  },
  satzmodellSchliessen: async () => (await import('../modelle/satzvektoren.ts')).satzvektorenFreigeben,
  /** The subject of a picture. */
  maske: async () => {
    const { maskeRechnen } = await import('../modelle/masken.ts');
    return (args, hilfe) => maskeRechnen(args as unknown as Maskenauftrag, hilfe);
  },
  /** How many ranges were recognised, and how often that was spared. */
  zaehler: async () => (await transkripte()).analyseZaehler,
  speicherLeeren: async () => {
    const { analyseLeeren, analyseZaehler } = await transkripte();
    return () => {
      analyseLeeren();
      return analyseZaehler();
    };
  },
};

function hoerend(
  hoeren: (stelle: Hoerargumente, hilfe: Parameters<Rechenarbeit>[1]) => Promise<unknown>,
): Rechenarbeit {
  return (args, hilfe) => hoeren(args as unknown as Hoerargumente, hilfe);
}
