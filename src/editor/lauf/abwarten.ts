import { aufgezaehlt } from '../../lib/anzeige/zahlen.ts';
import { jaFragenBis } from '../store/fragen.ts';
import type { Laufend } from './lauf.ts';

/** What ends within this time needs no word about it. */
const KURZ_MS = 500;

/** What happens to the results when the user doesn't wait for them, and the words on both buttons. */
interface Warteworte {
  sonst: string;
  jaWort: string;
  neinWort: string;
}

/** Waits for runs. False when the user would rather go on where he is than wait or do without. */
export async function laeufeAbwarten(
  laeufe: readonly Laufend[],
  { sonst, jaWort, neinWort }: Warteworte,
): Promise<boolean> {
  if (!laeufe.length) return true;
  const ende = Promise.all(laeufe.map((lauf) => lauf.ende));
  const kurz = new Promise<'lang'>((weiter) => setTimeout(weiter, KURZ_MS, 'lang'));
  if ((await Promise.race([ende, kurz])) !== 'lang') return true;
  const namen = [...new Set(laeufe.map(({ was }) => was))];
  return jaFragenBis(ende, namen.length === 1 ? `${namen[0]} läuft noch.` : 'Es läuft noch etwas.', {
    text: [
      namen.length > 1 && `${aufgezaehlt(namen)}.`,
      'Ist alles fertig, geht es hier von selbst weiter.',
      sonst,
    ]
      .filter(Boolean)
      .join(' '),
    jaWort,
    neinWort,
    gefahr: true,
  });
}
