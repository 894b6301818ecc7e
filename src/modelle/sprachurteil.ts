import { velmo } from '../bruecke/zugang.ts';
import type { Wunsch } from '../lib/arbeit.ts';
import type { Modellkennung } from '../lib/modellbestand/dateien.ts';
import type { Chatnachricht } from '../lib/rechnen/tabelle.ts';
import type { Richter } from '../lib/urteil/richter.ts';
import { sprachUrteilerBauen, type Urteiler, type Urteilsoptionen } from '../lib/urteil/urteiler.ts';
import { rechnenLassen } from './rechnenlassen.ts';

/** The local judge, as the model hub names it. */
export const URTEIL_MODELL = 'onnx-community/Qwen2.5-1.5B-Instruct' satisfies Modellkennung;
/** Longest answer of a judge. */
const URTEIL_HOECHSTENS_WORTE = 48;

/** Puts a chat to the local model and gives its answer. */
async function fragen(
  nachrichten: readonly Chatnachricht[],
  hoechstensWorte: number,
  wunsch?: Wunsch,
): Promise<string> {
  if (!velmo) throw new Error('Das Sprachmodell ist hier nicht erreichbar.');
  const frage = { nachrichten, modell: URTEIL_MODELL, hoechstensWorte };
  return (await rechnenLassen('kontexturteil', frage, wunsch)).roh;
}

/**
 * A judge for one run that asks the local model. It never fails: once the signal has aborted, or the model can't be
 * trusted, its verdicts are null, and `hinweis` says why.
 */
export function oertlicherUrteiler<V>(
  richter: Richter<V>,
  optionen: Urteilsoptionen = {},
  { signal, melden }: Wunsch = {},
): Urteiler<V> {
  let unterwegs = new AbortController();
  const rufen = (nachrichten: Chatnachricht[]) => {
    unterwegs = new AbortController();
    return fragen(nachrichten, URTEIL_HOECHSTENS_WORTE, { signal: unterwegs.signal, melden });
  };
  const absagen = () => {
    unterwegs.abort();
    return optionen.absagen?.();
  };
  const urteiler = sprachUrteilerBauen(rufen, { ...optionen, absagen }, richter);
  if (signal?.aborted) urteiler.aufhoeren();
  signal?.addEventListener('abort', urteiler.aufhoeren, { once: true });
  return urteiler;
}

/** One free question to the local model, without a limit of time. */
export const sprachmodellFragen = (
  frage: string,
  { hoechstensWorte = 16 } = {},
  wunsch?: Wunsch,
): Promise<string> => fragen([{ role: 'user', content: frage }], hoechstensWorte, wunsch);
