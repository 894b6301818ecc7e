// The worker's process: holds the local language model and answers questions. The host puts one at a time.
import { fehlerworte } from '../../../src/lib/fehlerworte.ts';
import { ALLE } from '../../../src/lib/rechnen/auftrag.ts';
import type { AnKnecht, Sprachauftrag, VomKnecht } from './nachricht.ts';
import { antworten } from './sprachmodell.ts';

const laufend = new Map<string, AbortController>();

/** The host may just have gone. */
const senden = (nachricht: VomKnecht) => process.send?.(nachricht, undefined, undefined, () => {});

async function bearbeiten(auftrag: Sprachauftrag): Promise<void> {
  const { id } = auftrag;
  const abbruch = new AbortController();
  const { signal } = abbruch;
  laufend.set(id, abbruch);
  try {
    const wert = await antworten(auftrag, signal, (stand) => senden({ t: 'fortschritt', id, ...stand }));
    senden({ t: 'fertig', id, ok: true, wert });
  } catch (fehler) {
    const abgebrochen = signal.aborted;
    senden({
      t: 'fertig',
      id,
      ok: false,
      abgebrochen,
      fehler: abgebrochen ? 'Abgebrochen' : fehlerworte(fehler),
    });
  } finally {
    laufend.delete(id);
  }
}

process.on('message', (nachricht: AnKnecht | null) => {
  if (nachricht?.t === 'abbruch') {
    const gemeint = nachricht.id === ALLE ? [...laufend.values()] : [laufend.get(nachricht.id)];
    for (const abbruch of gemeint) abbruch?.abort();
  }
  if (nachricht?.t === 'auftrag') void bearbeiten(nachricht);
});
process.on('disconnect', () => process.exit());
senden({ t: 'bereit' });
