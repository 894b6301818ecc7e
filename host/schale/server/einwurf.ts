import { randomUUID } from 'node:crypto';
import type { IncomingMessage, ServerResponse } from 'node:http';
import { ablehnen } from './senden.ts';

export const EINWURF_ROUTE = '/einwerfen/';

/** Longer text than this fits into no string of the host. */
const GROESSTES_PAKET = 512 * 1024 ** 2;

interface Erwartet {
  laengen: number[];
  fuer: object;
  annehmen: (teile: Buffer[]) => void;
}

/** Long messages of the pages come in here, each under an address of its own that works once. */
export class Einwurf {
  private readonly erwartet = new Map<string, Erwartet>();

  /** Gives the address for one message in parts of these lengths from the owner of a line. */
  oeffnen(laengen: number[], fuer: object, annehmen: Erwartet['annehmen']): string {
    if (summe(laengen) > GROESSTES_PAKET)
      throw new Error('Das ist zu groß: Velmo nimmt höchstens 512 MB auf einmal an.');
    const adresse = `${EINWURF_ROUTE}${randomUUID()}`;
    this.erwartet.set(adresse, { laengen, fuer, annehmen });
    return adresse;
  }

  /** The owner has gone and posts nothing any more. */
  verwerfen(fuer: object): void {
    for (const [adresse, eintrag] of this.erwartet) if (eintrag.fuer === fuer) this.erwartet.delete(adresse);
  }

  async empfangen(adresse: string, anfrage: IncomingMessage, antwort: ServerResponse): Promise<void> {
    const eintrag = this.erwartet.get(adresse);
    this.erwartet.delete(adresse);
    if (!eintrag) return ablehnen(antwort, 404);
    if (Number(anfrage.headers['content-length']) !== summe(eintrag.laengen)) return ablehnen(antwort, 400);
    eintrag.annehmen(await lesen(anfrage, eintrag.laengen));
    ablehnen(antwort, 204);
  }
}

const summe = (laengen: number[]) => laengen.reduce((bisher, laenge) => bisher + laenge, 0);

/** Reads each part into memory of its own, where a handler may see it as numbers of any kind. */
async function lesen(anfrage: IncomingMessage, laengen: number[]): Promise<Buffer[]> {
  const teile = laengen.map((laenge) => Buffer.from(new ArrayBuffer(laenge)));
  let nummer = 0;
  let stelle = 0;
  for await (const stueck of anfrage as AsyncIterable<Buffer>) {
    for (let gelesen = 0; gelesen < stueck.length; ) {
      const teil = teile[nummer]!;
      const kopiert = stueck.copy(teil, stelle, gelesen);
      gelesen += kopiert;
      stelle += kopiert;
      if (stelle === teil.length) {
        nummer++;
        stelle = 0;
      }
    }
  }
  return teile;
}
