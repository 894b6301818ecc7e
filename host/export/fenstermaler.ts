import type { Malauftrag } from '../../src/lib/export/malauftrag.ts';
import type { Bilderweg, Maler } from './maler.ts';

/** A page of which nothing is heard for so long has gone or hangs. */
const GEDULD_MS = 120_000;

interface Arbeit extends Bilderweg {
  /** Pictures that the page still has to give back. */
  offen: number;
  lebenszeichen(): void;
  fertig(): void;
  scheitern(grund: unknown): void;
}

/** Lets a page finish pictures: it is told of an order and fetches one after the other. */
export function fenstermaler(senden: (nr: number, auftrag: Malauftrag) => void) {
  const arbeiten = new Map<number, Arbeit>();
  let letzte = 0;

  const maler: Maler = async (auftrag, bilder, signal) => {
    letzte += 1;
    const nr = letzte;
    let wecker: NodeJS.Timeout | undefined;
    try {
      await new Promise<void>((fertig, scheitern) => {
        const lebenszeichen = () => {
          clearTimeout(wecker);
          wecker = setTimeout(
            () =>
              scheitern(new Error('Das Fenster von Velmo antwortet nicht. Starte den Export noch einmal.')),
            GEDULD_MS,
          );
        };
        signal.addEventListener('abort', () => scheitern(signal.reason), { once: true });
        signal.throwIfAborted();
        arbeiten.set(nr, { ...bilder, offen: auftrag.zeiten.length, lebenszeichen, fertig, scheitern });
        lebenszeichen();
        senden(nr, auftrag);
      });
    } finally {
      clearTimeout(wecker);
      arbeiten.delete(nr);
    }
  };

  return {
    maler,

    /** Takes a finished picture and gives the next one; null when the page is through with the order. */
    async weiter(nr: number, bild: Uint8Array | null): Promise<ArrayBuffer | null> {
      const arbeit = arbeiten.get(nr);
      if (!arbeit) return null;
      try {
        arbeit.lebenszeichen();
        const [naechstes] = await Promise.all([arbeit.naechstes(), bild && arbeit.ablegen(bild)]);
        if (bild) arbeit.offen -= 1;
        if (arbeit.offen === 0) arbeit.fertig();
        return naechstes?.buffer ?? null;
      } catch (fehler) {
        arbeit.scheitern(fehler);
        return null;
      }
    },

    /** The page works on a picture that takes long, as a model may. */
    dauert(nr: number): void {
      arbeiten.get(nr)?.lebenszeichen();
    },

    /** The page can't go on with an order. */
    gescheitert(nr: number, grund: string): void {
      arbeiten.get(nr)?.scheitern(new Error(grund));
    },
  };
}
