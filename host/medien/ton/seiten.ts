import { readFile, writeFile } from 'node:fs/promises';
import { join } from 'node:path';
import type { Tonseiten } from '../../../src/lib/projekt/typen.ts';
import type { Tonspur } from '../../../src/lib/ton/seiten.ts';
import { ausschnitt } from '../ausschnitt.ts';
import { befund } from '../befund.ts';
import { cacheDir, ganzeDatei, schluessel } from '../cache.ts';
import type { Strom } from '../ffprobe.ts';
import { stroemen } from '../lauf.ts';
import { TONSPUR } from '../spuren.ts';

/** So many stretches of a file are heard, each so many seconds long. */
const STRECKEN = 8;
const STRECKE = 12;
const RATE = 4000;
/** Samples of 0.25 s: whoever answers has not begun before. */
const FENSTER = RATE / 4;

/** Below this level, and this share of the loudest, nobody is heard. */
const STILL = 0.002;
const LEISE = 0.03;
/** One side is alone where it is so many times as loud as the other: 12 dB. */
const ALLEIN = 4;
/** Share of the time with sound for which one side is alone, and the least such time in windows, before that means anything. */
const HAEUFIG = 0.8;
const MINDESTENS = 24;

/** Whether two sides hardly ever sound together, by the levels of windows. */
function kaumZugleich(pegel: readonly (readonly [links: number, rechts: number])[]): boolean {
  const lautester = Math.max(...pegel.flat());
  const laute = pegel.filter((seiten) => Math.max(...seiten) > Math.max(STILL, LEISE * lautester));
  const allein = laute.filter((seiten) => Math.max(...seiten) > ALLEIN * Math.min(...seiten));
  return allein.length >= Math.max(MINDESTENS, HAEUFIG * laute.length);
}

/** Levels of both sides of a stretch, window by window. */
async function pegelMessen(datei: string, von: number, bis: number): Promise<[number, number][]> {
  const stuecke: Buffer[] = [];
  const zahlen = ['-map', `0:${TONSPUR}`, '-ac', '2', '-ar', String(RATE), '-f', 's16le', '-'];
  const eingabe = await ausschnitt(datei, { von, bis, nurTon: true });
  await stroemen(['-v', 'error', ...eingabe, ...zahlen], (daten) => void stuecke.push(daten));
  const proben = Buffer.concat(stuecke);
  const seite = (ab: number, nr: number) => {
    let quadrate = 0;
    for (let i = 0; i < FENSTER; i++) quadrate += (proben.readInt16LE(4 * (ab + i) + 2 * nr) / 32768) ** 2;
    return Math.sqrt(quadrate / FENSTER);
  };
  const fenster = Math.floor(proben.length / 4 / FENSTER);
  return Array.from({ length: fenster }, (_, i) => [seite(i * FENSTER, 0), seite(i * FENSTER, 1)]);
}

async function messen(datei: string, dauer: number): Promise<Tonseiten> {
  const pegel: [number, number][] = [];
  const strecken = Math.min(STRECKEN, Math.ceil(dauer / STRECKE));
  const laenge = Math.min(STRECKE, dauer / strecken);
  for (let i = 0; i < strecken; i++) {
    const von = ((i + 0.5) * dauer) / strecken - laenge / 2;
    pegel.push(...(await pegelMessen(datei, von, von + laenge)));
  }
  return kaumZugleich(pegel) ? 'getrennt' : 'gemeinsam';
}

/**
 * What the two sides of a file's sound have to do with each other. A recorder may have one person on each, or a camera its
 * only microphone on one. Heard once for each file; what can't be heard is taken as it is.
 */
export async function tonseiten(datei: string): Promise<Tonseiten> {
  const { ton, dauer } = await befund(datei);
  if (ton?.channels !== 2 || dauer * RATE < MINDESTENS * FENSTER) return 'gemeinsam';
  const ziel = join(cacheDir(), `seiten1_${await schluessel(datei)}.txt`);
  const gemessen = await ganzeDatei(ziel, 1, async (teil) => writeFile(teil, await messen(datei, dauer)));
  return (await readFile(gemessen, 'utf8')) === 'getrennt' ? 'getrennt' : 'gemeinsam';
}

/** The first sound track of a file, as whoever puts it on two channels has to know it. */
export async function tonspurVon(datei: string): Promise<(Strom & Tonspur) | undefined> {
  const { ton } = await befund(datei);
  return ton && { ...ton, seiten: await tonseiten(datei).catch((): Tonseiten => 'gemeinsam') };
}
