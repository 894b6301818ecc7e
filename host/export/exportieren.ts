import { mkdtemp, rename, rm, writeFile } from 'node:fs/promises';
import { availableParallelism } from 'node:os';
import { basename, dirname, extname, join } from 'node:path';
import { type Bildrate, bildrate } from '../../src/lib/export/bildrate.ts';
import { filmabschnitte, filmlaenge } from '../../src/lib/export/filmplan.ts';
import type {
  ExportErgebnis,
  ExportFortschritt,
  ExportNutzlast,
  Phasenzeiten,
} from '../../src/lib/export/nutzlast.ts';
import { inStrecken, type Strecke } from '../../src/lib/export/strecken.ts';
import type { Arbeit } from '../auftraege/auftrag.ts';
import { dateiSchreiben, runMitFortschritt } from '../medien/lauf.ts';
import { beilagenOrdner } from './beilagen.ts';
import { bildencoder } from './encoder.ts';
import { filmbild } from './filmbild.ts';
import { Lauf } from './lauf.ts';
import { tonSchreiben } from './ton/filmton.ts';

const STRECKE_SEKUNDEN = 20;
const STRECKE_CLIPS = 12;

/** Runs at once: each encodes on several processors by itself. */
const zugleich = Math.max(1, Math.min(4, Math.floor(availableParallelism() / 4)));

async function streckeSchreiben(
  nutzlast: ExportNutzlast,
  rate: Bildrate,
  strecke: Strecke,
  ziel: string,
  { signal, melden }: Arbeit<number>,
): Promise<void> {
  const lauf = new Lauf(nutzlast, rate, strecke, beilagenOrdner(nutzlast.ordner));
  const bild = await filmbild(lauf);
  const ordner = `${ziel}.lauf`;
  const zeitmass = ['-r', rate.text, '-video_track_timescale', '90000'];
  await runMitFortschritt(
    [
      ...['-y', '-v', 'error'],
      ...(await lauf.ablegen(ordner)),
      ...['-map', `[${bild}]`, ...bildencoder(nutzlast.output), ...zeitmass, ziel],
    ],
    melden,
    { signal, cwd: ordner },
  );
}

/** Does some work on each entry, a few at a time; the first failure ends it all. */
async function nebeneinander<T>(
  liste: readonly T[],
  hoechstens: number,
  tun: (einer: T, i: number) => Promise<void>,
) {
  let naechster = 0;
  const arbeiter = async () => {
    while (naechster < liste.length) {
      const i = naechster++;
      await tun(liste[i]!, i);
    }
  };
  await Promise.all(Array.from({ length: hoechstens }, arbeiter));
}

/**
 * Writes the film of a request. Whatever stood at its place stays until the new film is whole. The request must have
 * been checked by `nutzlastPruefen`.
 */
export async function exportieren(
  nutzlast: ExportNutzlast,
  { signal, melden }: Arbeit<ExportFortschritt>,
): Promise<ExportErgebnis> {
  const { output } = nutzlast;
  const zeiten: Phasenzeiten = { vorbereiten: 0, aufbauen: 0, rechnen: 0 };
  const rate = bildrate(output.fps);
  const total = filmlaenge(nutzlast, rate.wert) / rate.wert;
  const strecken = inStrecken(filmabschnitte(nutzlast, rate.wert), {
    frames: Math.round(STRECKE_SEKUNDEN * rate.wert),
    clips: STRECKE_CLIPS,
  });
  const beginn = performance.now();
  melden({ phase: 'rechnen', text: 'FFmpeg rechnet…', percent: 0, zeiten });
  // Beside the target, where the film has to find room anyway.
  const ordner = await mkdtemp(join(dirname(output.path), '.velmo-export-'));
  const abbruch = new AbortController();
  const ende = AbortSignal.any([signal, abbruch.signal]);
  try {
    const fertig = strecken.map(() => 0);
    const name = (i: number) => join(ordner, `${i}${extname(output.path)}`);
    const ton = join(ordner, 'ton.m4a');
    const aac = ['-c:a', 'aac', '-b:a', `${output.audioBitrate ?? 192}k`];
    await Promise.all([
      tonSchreiben(nutzlast, ton, aac, { signal: ende, melden: () => {} }),
      nebeneinander(strecken, zugleich, (strecke, i) =>
        streckeSchreiben(nutzlast, rate, strecke, name(i), {
          signal: ende,
          melden: (sekunden) => {
            fertig[i] = sekunden;
            const seconds = fertig.reduce((summe, einer) => summe + einer, 0);
            zeiten.rechnen = Math.round(performance.now() - beginn);
            melden({
              phase: 'rechnen',
              percent: Math.min(99.5, (100 * seconds) / total),
              seconds,
              total,
              zeiten,
            });
          },
        }),
      ),
    ]).catch((fehler) => {
      abbruch.abort(fehler);
      throw fehler;
    });
    const liste = join(ordner, 'strecken.txt');
    await writeFile(liste, strecken.map((_, i) => `file ${basename(name(i))}\n`).join(''));
    const ganzes = join(ordner, `film${extname(output.path)}`);
    await dateiSchreiben(
      [...['-f', 'concat', '-i', liste, '-i', ton], ...['-c', 'copy', '-movflags', '+faststart', ganzes]],
      { signal },
    );
    await rename(ganzes, output.path);
  } finally {
    await rm(ordner, { recursive: true, force: true, maxRetries: 5 });
  }
  zeiten.rechnen = Math.round(performance.now() - beginn);
  melden({ phase: 'fertig', percent: 100, seconds: total, total, zeiten });
  return { path: output.path, zeiten };
}
