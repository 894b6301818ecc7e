import { open } from 'node:fs/promises';
import { join } from 'node:path';
import { begrenzt } from '../../src/lib/begrenzt.ts';
import { ausschnitt } from './ausschnitt.ts';
import { cacheDir, ganzeDatei, MINDESTENS, schluessel } from './cache.ts';
import { dateiSchreiben } from './lauf.ts';
import { plane } from './planer.ts';
import { alsZahlen } from './spuren.ts';
import { tonspurVon } from './ton/seiten.ts';

const PUNKTE_JE_SEKUNDE = 30;
const RATE = 8000;
const BLOCK_BYTES = 1024 * 1024;

/** Number of peaks that a waveform of that many seconds holds. */
export function punkteZahl(dauer: number): number {
  return Math.round(begrenzt((dauer || 0) * PUNKTE_JE_SEKUNDE, 600, 12_000));
}

/** Three digits are more than a screen shows, and thousands of these travel to the window. */
const alsSpitze = (betrag: number) => Math.round(Math.min(1, betrag / 32768) * 1000) / 1000;

/**
 * Peaks 0..1 of a raw sound file, each over the same time; after the sound comes silence up to the end of the file it
 * belongs to. Read block by block, so that hours of sound neither fill the memory nor block the host.
 */
async function spitzenLesen(pfad: string, dauer: number, punkte: number): Promise<number[]> {
  const griff = await open(pfad);
  try {
    const proben = Math.round(dauer * RATE) || Math.floor((await griff.stat()).size / 2);
    const strecke = Math.max(1, Math.floor(proben / punkte));
    const block = new Int16Array(BLOCK_BYTES / 2);
    const werte: number[] = [];
    let spitze = 0;
    let offen = 0;
    for (let gelesen = 0; gelesen < proben; ) {
      const { bytesRead } = await griff.read(block, 0, BLOCK_BYTES, gelesen * 2);
      const anzahl = Math.min(proben - gelesen, Math.floor(bytesRead / 2));
      if (anzahl === 0) break;
      for (let i = 0; i < anzahl; i += 1) {
        const betrag = Math.abs(block[i]!);
        if (betrag > spitze) spitze = betrag;
        offen += 1;
        if (offen === strecke) {
          werte.push(alsSpitze(spitze));
          spitze = 0;
          offen = 0;
        }
      }
      gelesen += anzahl;
    }
    if (offen > 0) werte.push(alsSpitze(spitze));
    return werte.concat(new Array(Math.ceil(proben / strecke) - werte.length).fill(0));
  } finally {
    await griff.close();
  }
}

async function wellenformRechnen(datei: string, dauer: number, punkte: number): Promise<number[]> {
  const ziel = join(cacheDir(), `wv4_${await schluessel(datei)}.pcm`);
  await ganzeDatei(ziel, MINDESTENS.ton, async (teil) => {
    const eingabe = await ausschnitt(datei, { nurTon: true });
    const ton = await tonspurVon(datei);
    return dateiSchreiben([...eingabe, ...alsZahlen(ton, RATE, 's16le'), teil]);
  });
  return spitzenLesen(ziel, dauer, punkte);
}

/** Peaks of a file's sound in time order, about as many as asked; `punkte` 0 chooses by the duration. */
export function waveform(datei: string, dauer: number, punkte = 0): Promise<number[]> {
  return plane('neben', `welle|${datei}|${dauer}|${punkte}`, () =>
    wellenformRechnen(datei, dauer, punkte || punkteZahl(dauer)),
  );
}
