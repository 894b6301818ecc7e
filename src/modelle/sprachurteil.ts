import { velmo } from '../bruecke/zugang.ts';
import type { Chatnachricht } from '../lib/rechenauftrag.ts';
import type { Richter } from '../lib/urteil/richter.ts';
import { sprachUrteilerBauen, type Urteiler, type Urteilsoptionen } from '../lib/urteil/urteiler.ts';
import { type Rechenwunsch, rechnenLassen } from './rechnenlassen.ts';

/** The local judge, as the model hub names it. */
export const URTEIL_MODELL = 'onnx-community/Qwen2.5-1.5B-Instruct';
/** Longest answer of a judge. */
const URTEIL_HOECHSTENS_WORTE = 48;

/** Puts a chat to the local model and gives its answer. */
async function fragen(
  nachrichten: Chatnachricht[],
  hoechstensWorte: number,
  wunsch: Rechenwunsch,
): Promise<string> {
  if (!velmo) throw new Error('Das Sprachmodell ist hier nicht erreichbar.');
  const args = { nachrichten, modell: URTEIL_MODELL, hoechstensWorte };
  const { roh } = await rechnenLassen<{ roh?: string }>('kontexturteil', args, wunsch);
  return roh ?? '';
}

/** A judge that asks the local model. `melde` hears how far its questions are. */
export function oertlicherUrteiler<V>(
  richter: Richter<V>,
  melde?: Rechenwunsch['melde'],
  optionen: Urteilsoptionen = {},
): Urteiler<V> {
  let unterwegs = new AbortController();
  const rufen = (nachrichten: Chatnachricht[]) => {
    unterwegs = new AbortController();
    return fragen(nachrichten, URTEIL_HOECHSTENS_WORTE, { melde, signal: unterwegs.signal });
  };
  const absagen = () => {
    unterwegs.abort();
    return optionen.absagen?.();
  };
  return sprachUrteilerBauen(rufen, { ...optionen, absagen }, richter);
}

/** One free question to the local model, without a limit of time. */
export const sprachmodellFragen = (
  frage: string,
  { hoechstensWorte = 16, ...wunsch }: Rechenwunsch & { hoechstensWorte?: number } = {},
): Promise<string> => fragen([{ role: 'user', content: frage }], hoechstensWorte, wunsch);
