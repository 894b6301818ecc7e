// The worker's process: holds the local language model and answers questions, one after another.
import { fehlerworte } from '../../../src/lib/fehlerworte.ts';
import { ALLE } from '../../../src/lib/rechnen/auftrag.ts';
import type { AnKnecht, Sprachauftrag, VomKnecht } from './nachricht.ts';
import { antworten } from './sprachmodell.ts';

const laufend = new Map<string, AbortController>();
/** A model loads once and computes once at a time. */
let reihe: Promise<unknown> = Promise.resolve();

/** The host may just have gone. */
const senden = (nachricht: VomKnecht) => process.send?.(nachricht, undefined, undefined, () => {});

async function bearbeiten(auftrag: Sprachauftrag, { signal }: AbortController): Promise<void> {
  const { id } = auftrag;
  try {
    signal.throwIfAborted();
    // Who waits for the same model sees it load too, and isn't taken for stuck.
    const wert = await antworten(auftrag, signal, (stand) => {
      for (const wer of laufend.keys()) senden({ t: 'fortschritt', id: wer, ...stand });
    });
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
  if (nachricht?.t === 'auftrag') {
    const abbruch = new AbortController();
    laufend.set(nachricht.id, abbruch);
    reihe = reihe.then(() => bearbeiten(nachricht, abbruch));
  }
});
process.on('disconnect', () => process.exit());
senden({ t: 'bereit' });
