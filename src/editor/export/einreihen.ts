import { createStore } from 'zustand/vanilla';
import type { Arbeit } from '../../lib/arbeit.ts';
import { fehlerworte } from '../../lib/fehlerworte.ts';
import { nameAusPfad } from '../../lib/medien/pfad.ts';
import { neueId } from '../../lib/projekt/id.ts';
import { type Laufplatz, type Laufschritt, laufBeginnen, laufplatz } from '../lauf/lauf.ts';
import { anstehen } from '../medien/anstehen.ts';
import type { Exportauftrag } from './schritt.ts';
import { exportEinreihen } from './starten.ts';

/** A film that is on its way into the host's list: the page still draws for it, or for one before it. */
export interface Kommendes {
  id: string;
  pfad: string;
  platz: Laufplatz;
}

export const kommendeStore = createStore<readonly Kommendes[]>()(() => []);

/** Films come into the list in the order in which they were ordered. */
const nacheinander = anstehen(1);

/** Puts a film into the list while the user goes on; a failure is told in the status line. */
export async function nebenherEinreihen(auftrag: Exportauftrag): Promise<void> {
  const { path: pfad } = auftrag.output;
  const name = nameAusPfad(pfad);
  const platz = laufplatz();
  const lauf = laufBeginnen({ was: `Die Vorbereitung von „${name}"`, ueberdauert: true, platz });
  const kommendes = { id: neueId('film'), pfad, platz };
  kommendeStore.setState((alle) => [...alle, kommendes], true);
  await lauf.tun(({ signal, melden }: Arbeit<Laufschritt>) =>
    nacheinander(async () => {
      signal.throwIfAborted();
      await exportEinreihen(auftrag, name, {
        signal,
        melden: ({ prozent }) => melden({ text: 'Titel und Effekte zeichnen', prozent }),
      }).catch((cause) => {
        throw new Error(`„${name}" wurde nicht exportiert. ${fehlerworte(cause)}`, { cause });
      });
    }),
  );
  kommendeStore.setState((alle) => alle.filter((eines) => eines !== kommendes), true);
}
