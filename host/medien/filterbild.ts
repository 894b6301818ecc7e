import { readFile } from 'node:fs/promises';
import { join } from 'node:path';
import { begrenzt } from '../../src/lib/begrenzt.ts';
import { ohneVorgabewerte } from '../../src/lib/medien/bildfilter.ts';
import { ausschnitt } from './ausschnitt.ts';
import { befund } from './befund.ts';
import { ALS_RGB, bildkette } from './bildkette.ts';
import { cacheDir, ganzeDatei, schluessel } from './cache.ts';
import { dateiSchreiben } from './lauf.ts';
import { erstesBild } from './spuren.ts';

/** A filter graph can read and write files, so only these filters pass, with numbers as their values. */
const ERLAUBT = /^(hqdn3d|unsharp|atadenoise|removegrain)=[\d.:]+$/;
const FILTER_HOECHSTENS = 4;
const BREITE = 480;
/** Seconds of the film that pass the filters before the wanted frame: some of them remember what they have seen. */
const VORLAUF = 0.4;
/** No clock is exact, and a frame that came a hair too early would be missed. */
const HAARBREITE = 0.001;

/** One frame through the filters that the export uses, as a PNG data address. */
export async function filterBild(
  datei: string,
  zeit: number,
  breite: number,
  filter: readonly string[],
): Promise<string> {
  if (filter.length < 1 || filter.length > FILTER_HOECHSTENS || !filter.every((f) => ERLAUBT.test(f))) {
    throw new Error('Für das Prüfbild gehen ein bis vier Filter zum Entrauschen und Schärfen.');
  }
  const weite = begrenzt(Math.round(breite) || BREITE, 64, 1280);
  const zusatz = `${zeit}|${weite}|${filter.join(',')}`;
  const ziel = join(cacheDir(), `fb4_${await schluessel(datei, zusatz)}.png`);
  await ganzeDatei(ziel, 1, async (teil) => {
    const bild = bildkette(await befund(datei), `${weite}:-2`, 'video');
    const von = Math.max(0, zeit - VORLAUF);
    const abZeit = `trim=start=${Math.max(0, zeit - von - HAARBREITE)}`;
    const kette = [bild, 'format=yuv420p', ...filter.map(ohneVorgabewerte), abZeit, ALS_RGB].join(',');
    await dateiSchreiben([...(await ausschnitt(datei, { von })), ...erstesBild(kette, teil)]);
  });
  return `data:image/png;base64,${(await readFile(ziel)).toString('base64')}`;
}
