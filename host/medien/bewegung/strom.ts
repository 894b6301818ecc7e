import { ZU_ZWEIT } from '../../../src/lib/farbe/eingang.ts';
import { ausschnitt } from '../ausschnitt.ts';
import { stroemen } from '../lauf.ts';
import { BILDSPUR } from '../spuren.ts';

/** Shortest stretch that is decoded, in seconds. */
const MINDESTDAUER = 0.2;

function differenz(altes: Uint8Array, neues: Uint8Array): Uint8Array {
  const bild = new Uint8Array(neues.length);
  for (let i = 0; i < bild.length; i += 1) bild[i] = Math.abs(neues[i]! - altes[i]!);
  return bild;
}

/**
 * Cuts raw grey pictures out of data that arrives in pieces of any size. `nimm` takes a piece; `bilder`
 * fills with the difference of each picture to the one before it.
 */
export function differenzen(groesse: number) {
  const bilder: Uint8Array[] = [];
  let voriges: Uint8Array | null = null;
  let dieses = new Uint8Array(groesse);
  let gefuellt = 0;

  function nimm(daten: Uint8Array): void {
    for (let gelesen = 0; gelesen < daten.length; ) {
      const stueck = daten.subarray(gelesen, gelesen + groesse - gefuellt);
      dieses.set(stueck, gefuellt);
      gelesen += stueck.length;
      gefuellt += stueck.length;
      if (gefuellt < groesse) return;
      if (voriges) bilder.push(differenz(voriges, dieses));
      voriges = dieses;
      dieses = new Uint8Array(groesse);
      gefuellt = 0;
    }
  }

  return { nimm, bilder };
}

/** Decodes a range once into small grey pictures and gives their differences; nothing else is held. */
export async function bewegungStrom(
  datei: string,
  von: number,
  bis: number,
  gb: number,
  gh: number,
  fps: number,
): Promise<Uint8Array[]> {
  const { nimm, bilder } = differenzen(gb * gh);
  await stroemen(
    [
      ...['-v', 'error', ...(await ausschnitt(datei, { von, bis, mindestens: MINDESTDAUER }))],
      ...['-map', `0:${BILDSPUR}`, '-vf', `fps=${fps},scale=${gb}:${gh}:${ZU_ZWEIT},format=gray`],
      ...['-f', 'rawvideo', '-pix_fmt', 'gray', '-'],
    ],
    nimm,
  );
  return bilder;
}
