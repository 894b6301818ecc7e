import type { Malauftrag } from '../../src/lib/export/malauftrag.ts';
import type { Rohbild } from '../medien/rohbilder.ts';
import type { Bilderweg, Maler } from './maler.ts';

/** A page of which nothing is heard for so long has gone or hangs. */
const GEDULD_MS = 120_000;

interface Arbeit extends Bilderweg {
  auftrag: Malauftrag;
  /** Pictures that pages have given back, and those of them that lie in the film by now. */
  zurueck: number;
  fertige: number;
  /** Pictures that the page has, the oldest first, and those that one had which went with them. */
  unterwegs: Promise<Rohbild | null>[];
  nochmal: Promise<Rohbild | null>[];
  lebenszeichen(): void;
  fertig(): void;
  scheitern(grund: unknown): void;
}

/**
 * Lets a page finish pictures: it is told of an order and fetches one after the other. While the page `fehlt`, and somebody
 * will bring it back, all orders wait.
 */
export function fenstermaler(senden: (nr: number, auftrag: Malauftrag) => void, fehlt: () => boolean) {
  /** By the number under which the page knows them; one that comes in its place gets new ones. */
  const arbeiten = new Map<number, Arbeit>();
  let letzte = 0;

  const vergeben = (arbeit: Arbeit) => {
    letzte += 1;
    arbeiten.set(letzte, arbeit);
    const { auftrag, zurueck } = arbeit;
    senden(letzte, { ...auftrag, zeiten: auftrag.zeiten.slice(zurueck) });
  };

  const maler: Maler = async (auftrag, bilder, signal) => {
    let wecker: NodeJS.Timeout | undefined;
    let arbeit: Arbeit | undefined;
    try {
      await new Promise<void>((fertig, scheitern) => {
        const lebenszeichen = () => {
          clearTimeout(wecker);
          wecker = setTimeout(() => {
            if (fehlt()) lebenszeichen();
            else
              scheitern(new Error('Das Fenster von Velmo antwortet nicht. Starte den Export noch einmal.'));
          }, GEDULD_MS);
        };
        signal.addEventListener('abort', () => scheitern(signal.reason), { once: true });
        signal.throwIfAborted();
        const stand = { zurueck: 0, fertige: 0, unterwegs: [], nochmal: [] };
        arbeit = { ...bilder, auftrag, ...stand, lebenszeichen, fertig, scheitern };
        lebenszeichen();
        vergeben(arbeit);
      });
    } finally {
      clearTimeout(wecker);
      for (const [nr, eine] of arbeiten) if (eine === arbeit) arbeiten.delete(nr);
    }
  };

  return {
    maler,

    /** A page is there. If another was at work before, this one goes on with the first picture that didn't come back. */
    neueSeite(): void {
      for (const [nr, arbeit] of [...arbeiten]) {
        arbeiten.delete(nr);
        arbeit.nochmal.unshift(...arbeit.unterwegs.splice(0));
        arbeit.lebenszeichen();
        vergeben(arbeit);
      }
    },

    /** Takes a finished picture and gives the next one; null when the page is through with the order. */
    async weiter(nr: number, bild: Uint8Array | null): Promise<ArrayBuffer | null> {
      const arbeit = arbeiten.get(nr);
      if (!arbeit) return null;
      try {
        arbeit.lebenszeichen();
        if (bild) {
          arbeit.zurueck += 1;
          arbeit.unterwegs.shift();
        }
        const naechstes = arbeit.nochmal.shift() ?? arbeit.naechstes();
        arbeit.unterwegs.push(naechstes);
        const [roh] = await Promise.all([naechstes, bild && arbeit.ablegen(bild)]);
        if (bild) arbeit.fertige += 1;
        if (arbeit.fertige === arbeit.auftrag.zeiten.length) arbeit.fertig();
        return roh?.buffer ?? null;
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
