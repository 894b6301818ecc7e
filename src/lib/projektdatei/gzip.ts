import { atempausen } from '../atempausen.ts';
import type { Projekt } from '../projekt/typen.ts';

type Bytes = Uint8Array<ArrayBuffer>;

const schreiber = new TextEncoder();
const zeichen = (text: string): Bytes => schreiber.encode(text);
const KOMMA = zeichen(',');

/** What records look like in a file. Those of a stored project never change, so this holds as long as they do. */
const bekannte = new WeakMap<object, Bytes>();

function satz(wert: unknown): Bytes {
  const bleibt = typeof wert === 'object' && wert !== null && Object.isFrozen(wert);
  const bekannt = bleibt && bekannte.get(wert);
  if (bekannt) return bekannt;
  const bytes = zeichen(JSON.stringify(wert) ?? 'null');
  if (bleibt) bekannte.set(wert, bytes);
  return bytes;
}

function* liste<T>(eintraege: readonly T[], eintrag: (wert: T) => Iterable<Bytes>): Generator<Bytes> {
  yield zeichen('[');
  for (const [i, einer] of eintraege.entries()) {
    if (i) yield KOMMA;
    yield* eintrag(einer);
  }
  yield zeichen(']');
}

/** A record that is new at each save, although most of what it holds is not. */
function* felder(wert: object): Generator<Bytes> {
  let davor = '{';
  for (const [feld, inhalt] of Object.entries(wert)) {
    if (inhalt === undefined) continue;
    yield zeichen(`${davor}${JSON.stringify(feld)}:`);
    davor = ',';
    if (feld === 'assets') yield* felder(inhalt);
    else if (!Array.isArray(inhalt)) yield satz(inhalt);
    else yield* liste(inhalt, feld === 'sequenzen' ? felder : (einer) => [satz(einer)]);
  }
  yield zeichen(davor === '{' ? '{}' : '}');
}

/** Milliseconds that writing a project takes from one frame. */
const ZEIT_JE_BILD = 4;

/** Bytes that are packed at once. */
const STUECK = 64_000;

/**
 * The JSON of a project, packed with gzip: sending a long one as it is would hold up a frame. It is written little
 * by little, so that none waits for it.
 */
export async function projektGezippt(projekt: Projekt): Promise<Bytes> {
  const packer = new CompressionStream('gzip');
  const gezippt = new Response(packer.readable).arrayBuffer();
  const eingang = packer.writable.getWriter();
  const atmen = atempausen(ZEIT_JE_BILD);
  let teile: Bytes[] = [];
  let laenge = 0;

  const packen = async () => {
    const stueck = new Uint8Array(laenge);
    let stelle = 0;
    for (const teil of teile) {
      stueck.set(teil, stelle);
      stelle += teil.length;
    }
    teile = [];
    laenge = 0;
    await eingang.write(stueck);
  };

  for (const teil of felder(projekt)) {
    teile.push(teil);
    laenge += teil.length;
    if (laenge > STUECK) await packen();
    await atmen();
  }
  await packen();
  await eingang.close();
  return new Uint8Array(await gezippt);
}
