import { velmo } from '../bruecke/zugang.ts';
import type { Chatnachricht, Rechenfortschritt } from '../lib/rechenauftrag.ts';
import type { Richter } from '../lib/urteil/richter.ts';
import { sprachUrteilerBauen, type Urteiler, type Urteilsoptionen } from '../lib/urteil/urteiler.ts';

/** The local judge, as the model hub names it. */
export const URTEIL_MODELL = 'onnx-community/Qwen2.5-1.5B-Instruct';
/** Longest answer of a judge. */
const URTEIL_HOECHSTENS_WORTE = 48;

type Melden = (stand: Rechenfortschritt) => void;

const neueId = (art: string) =>
  art + Date.now().toString(36) + Math.random().toString(36).slice(2, 6).padEnd(4, '0');

/** Puts a chat to the local model and gives its answer. */
async function fragen(
  id: string,
  nachrichten: Chatnachricht[],
  hoechstensWorte: number,
  melde?: Melden,
): Promise<string> {
  if (!velmo) throw new Error('Das Sprachmodell ist hier nicht erreichbar.');
  const abmelden = velmo.aufRechenfortschritt((wessen, stand) => {
    if (wessen === id) melde?.(stand);
  });
  try {
    const args = { nachrichten, modell: URTEIL_MODELL, hoechstensWorte };
    const ergebnis = await velmo.rechne('kontexturteil', args, id);
    if (!ergebnis.ok) throw new Error(ergebnis.fehler || 'Das Sprachmodell hat nicht geantwortet.');
    const { roh } = (ergebnis.wert ?? {}) as { roh?: unknown };
    return String(roh ?? '');
  } finally {
    abmelden();
  }
}

/** A judge that asks the local model. `melde` hears how far its questions are. */
export function oertlicherUrteiler<V>(
  richter: Richter<V>,
  melde?: Melden,
  optionen: Urteilsoptionen = {},
): Urteiler<V> {
  let unterwegs: string | null = null;
  const rufen = async (nachrichten: Chatnachricht[]) => {
    const id = neueId('ku');
    unterwegs = id;
    try {
      return await fragen(id, nachrichten, URTEIL_HOECHSTENS_WORTE, melde);
    } finally {
      if (unterwegs === id) unterwegs = null;
    }
  };
  const absagen = async () => {
    if (unterwegs) await velmo?.rechnerAbbrechen(unterwegs);
    await optionen.absagen?.();
  };
  return sprachUrteilerBauen(rufen, { ...optionen, absagen }, richter);
}

/** One free question to the local model, without a limit of time. */
export const sprachmodellFragen = (
  frage: string,
  { melde, hoechstensWorte = 16 }: { melde?: Melden; hoechstensWorte?: number } = {},
): Promise<string> => fragen(neueId('fr'), [{ role: 'user', content: frage }], hoechstensWorte, melde);
