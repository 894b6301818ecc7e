import { readFile } from 'node:fs/promises';
import { join } from 'node:path';
import { begrenzt } from '../../src/lib/begrenzt.ts';
import { ausschnitt } from './ausschnitt.ts';
import { befund } from './befund.ts';
import { bildkette } from './bildkette.ts';
import { cacheDir, ganzeDatei, schluessel } from './cache.ts';
import { dateiSchreiben } from './lauf.ts';
import { anteil, plane } from './planer.ts';
import { alsJpeg, BILDSPUR } from './spuren.ts';
import { alsDatenadresse, einzelbildRechnen } from './vorschau.ts';

const BILDER_HOECHSTENS = 60;
const KLEINSTER_BEREICH = 0.04;

/** Frames as JPEG data addresses in time order; null where the file has none. */
type Filmstreifen = (string | null)[];

const bildzahl = (wunsch: number): number => begrenzt(Math.round(wunsch) || 1, 1, BILDER_HOECHSTENS);

/** Seconds by which a picture of a strip may come too early; phones write a whole one each second. */
const ZU_FRUEH = 1;

async function streifenRechnen(
  datei: string,
  dauer: number,
  anzahl: number,
  hoehe: number,
): Promise<Filmstreifen> {
  const schritt = dauer / (anzahl + 1);
  const lesen = async (ungefaehr: boolean): Promise<Filmstreifen> => {
    const bilder: Filmstreifen = new Array(anzahl).fill(null);
    let naechstes = 0;
    const weiter = async () => {
      while (naechstes < anzahl) {
        const i = naechstes++;
        const bild = einzelbildRechnen(datei, schritt * (i + 1), hoehe, { faeden: 1, ungefaehr });
        bilder[i] = await bild.catch(() => null);
      }
    };
    await Promise.all(Array.from({ length: Math.min(anzahl, anteil()) }, weiter));
    return bilder;
  };
  const ganze = await lesen(true);
  // A file that has few of them shows the same one for many seconds.
  const gleich = Math.ceil(ZU_FRUEH / schritt);
  const selten = ganze.some((bild, i) => bild === null || bild === ganze[i - gleich]);
  const streifen = selten ? await lesen(false) : ganze;
  if (streifen.every((bild) => bild === null)) throw new Error('Die Datei hat keine lesbaren Bilder.');
  return streifen;
}

/** Evenly spaced frames along a whole file. */
export function filmstrip(datei: string, dauer: number, anzahl = 10, hoehe = 64): Promise<Filmstreifen> {
  const n = bildzahl(anzahl);
  return plane('neben', `film|${datei}|${n}|${hoehe}`, () => streifenRechnen(datei, dauer, n, hoehe));
}

/** Where in a file of JPEGs one ends and the next begins; inside of one the bytes never stand so. */
const NAHT = Buffer.from('ffd9ffd8ff', 'hex');

function einzelneBilder(jpegs: Buffer): Buffer[] {
  const bilder: Buffer[] = [];
  let von = 0;
  for (let naht = jpegs.indexOf(NAHT); naht >= 0; naht = jpegs.indexOf(NAHT, von)) {
    bilder.push(jpegs.subarray(von, naht + 2));
    von = naht + 2;
  }
  return von < jpegs.length ? [...bilder, jpegs.subarray(von)] : bilder;
}

async function bereichRechnen(
  datei: string,
  von: number,
  bis: number,
  anzahl: number,
  hoehe: number,
): Promise<Filmstreifen> {
  // Rounded times keep small movements of the timeline on one file.
  const zusatz = `b|${von.toFixed(2)}|${bis.toFixed(2)}|${anzahl}|${hoehe}`;
  const ziel = join(cacheDir(), `fs3_${await schluessel(datei, zusatz)}.mjpeg`);
  const schreiben = async (teil: string) => {
    const bereich = await ausschnitt(datei, { von, bis });
    const rate = `fps=${(anzahl / (bis - von)).toFixed(6)}`;
    const filter = `${rate},${bildkette(await befund(datei), `-2:${hoehe}`, 'jpeg')}`;
    const bilder = ['-map', `0:${BILDSPUR}`, '-vf', filter, '-frames:v', String(anzahl)];
    await dateiSchreiben([...bereich, ...bilder, ...alsJpeg(5), '-f', 'mjpeg', teil]);
  };
  // Behind the end of a file there are no pictures, and that is an answer too.
  const bilder = einzelneBilder(await readFile(await ganzeDatei(ziel, 1, schreiben, '', 0)));
  return Array.from({ length: anzahl }, (_, i) => (bilder[i] ? alsDatenadresse(bilder[i]) : null));
}

/** Evenly spaced frames of a time range, read in one decoding run. */
export function filmstripBereich(
  datei: string,
  start: number,
  ende: number,
  anzahl = 24,
  hoehe = 110,
): Promise<Filmstreifen> {
  const von = Math.max(0, start || 0);
  const bis = Math.max(von + KLEINSTER_BEREICH, ende || 0);
  const n = bildzahl(anzahl);
  return plane('neben', `filmb|${datei}|${von.toFixed(2)}|${bis.toFixed(2)}|${n}|${hoehe}`, () =>
    bereichRechnen(datei, von, bis, n, hoehe),
  );
}
