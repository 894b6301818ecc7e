import { extname, join } from 'node:path';
import type { Arbeit } from '../../src/lib/arbeit.ts';
import { gebrauchteClips } from '../../src/lib/bild/filmclips.ts';
import { bildrate } from '../../src/lib/export/bildrate.ts';
import { istWav } from '../../src/lib/export/filmgroesse.ts';
import { filmlaenge } from '../../src/lib/export/filmplan.ts';
import type {
  ExportErgebnis,
  ExportFortschritt,
  ExportNutzlast,
  Phasenzeiten,
} from '../../src/lib/export/nutzlast.ts';
import type { Clip, Medium } from '../../src/lib/projekt/typen.ts';
import { wegraeumen } from '../ablage/reste.ts';
import { nebeneinander } from '../auftraege/nebeneinander.ts';
import { nachsehen, vermutlichDa } from '../dateien/nachsehen.ts';
import { befund } from '../medien/befund.ts';
import { Lauffehler } from '../medien/lauf.ts';
import { tonencoder } from './encoder.ts';
import { filmSchreiben, streckenplan } from './film.ts';
import { platzPruefen, platzVorher } from './filmplatz.ts';
import { Graphfehler } from './graphdatei.ts';
import { indexVorn } from './indexvorn.ts';
import { tonSchreiben } from './ton/filmton.ts';
import { arbeitsordner, hinlegen, ordnerPruefen, vorgaenger, zielPruefen } from './ziel.ts';

/** Files that are looked up at once. */
const NACHSEHEN = 4;
/** Missing files that a failure names. */
const GENANNTE = 10;
/** Characters that a failure keeps: the end of what FFmpeg said, and the beginning of what it had to do. */
const LOG_ZEICHEN = 3000;
const GRAPH_ZEICHEN = 3000;

/**
 * Fails with the files that are missing, before hours of work end there, and after each piece of it: not every system
 * tells FFmpeg that a drive was pulled out, and it would go on with the last picture.
 */
async function medienNachsehen(
  nutzlast: ExportNutzlast,
  clips: readonly Clip[] = gebrauchteClips(nutzlast),
): Promise<void> {
  const ids = new Set(clips.map(({ assetId }) => assetId ?? ''));
  const medien = [...ids].flatMap((id) => nutzlast.assets[id] ?? []);
  await nebeneinander(medien, NACHSEHEN, async (medium) => {
    await befund(medium.path).catch(async (cause) => {
      const da = await Promise.all(medien.map(({ path }) => vermutlichDa(path)));
      const andere = medien.filter((eines, i) => eines !== medium && !da[i]);
      throw new Error(fehlendeText(medium, andere), { cause });
    });
  });
}

type Datei = Pick<Medium, 'name' | 'path'>;

/** Whoever brings one file back isn't to hear of the next one only then. */
function fehlendeText(eine: Datei, andere: readonly Datei[]): string {
  const was = andere.length
    ? `${andere.length + 1} Dateien lassen sich nicht öffnen. Leg sie`
    : `„${eine.name}" lässt sich nicht öffnen. Leg die Datei`;
  const genannte = [eine, ...andere].slice(0, GENANNTE).map(({ path }) => path);
  const rest = andere.length + 1 - genannte.length;
  const zeilen = [`${was} wieder an ihren Platz und exportiere noch einmal:`, ...genannte];
  return [...zeilen, ...(rest ? [`und ${rest} weitere`] : [])].join('\n');
}

/** What the user reads when FFmpeg fails, and below it what FFmpeg said. */
function gescheitert(cause: Lauffehler): Error {
  const [erste = '', ...log] = cause.message.split('\n');
  const grund = /Code \S+/.exec(erste)?.[0] ?? erste;
  const ende = log.join('\n').trim().slice(-LOG_ZEICHEN);
  const graph =
    cause instanceof Graphfehler ? `\n\n--- Filtergraph ---\n${cause.graph.slice(0, GRAPH_ZEICHEN)}` : '';
  return new Error(`Export fehlgeschlagen (${grund}).\n\n--- FFmpeg ---\n${ende}${graph}`, { cause });
}

/** Writes the film's sound alone into a folder and gives its file. */
async function nurTonSchreiben(
  nutzlast: ExportNutzlast,
  dauer: number,
  ordner: string,
  arbeit: Arbeit<number>,
): Promise<string> {
  const { output } = nutzlast;
  const ganzes = join(ordner, `ton${extname(output.path)}`);
  const index = istWav(output) ? [] : indexVorn(dauer, nutzlast.settings.sampleRate);
  await tonSchreiben(nutzlast, ganzes, [...tonencoder(output), ...index], arbeit);
  await medienNachsehen(nutzlast);
  return ganzes;
}

/**
 * Writes the film of a request. Whatever stood at its place stays until the new film is whole. The request must have
 * been checked by `nutzlastPruefen`.
 */
export async function exportieren(
  nutzlast: ExportNutzlast,
  { signal, melden }: Arbeit<ExportFortschritt>,
  vorher = vorgaenger(nutzlast),
): Promise<ExportErgebnis> {
  const { output } = nutzlast;
  const zeiten: Phasenzeiten = { vorbereiten: 0, aufbauen: 0, rechnen: 0 };
  const { wert: fps } = bildrate(output.fps);
  const total = filmlaenge(nutzlast, fps) / fps;
  let beginn = performance.now();
  const phase = <P extends keyof Phasenzeiten>(name: P, text: string) => {
    beginn = performance.now();
    melden({ phase: name, text, percent: 0, zeiten: { ...zeiten } });
  };
  const bisher = () => Math.round(performance.now() - beginn);

  phase('vorbereiten', 'Medien nachsehen…');
  await zielPruefen(nutzlast);
  await medienNachsehen(nutzlast);
  await platzVorher(output, total);
  signal.throwIfAborted();
  zeiten.vorbereiten = bisher();

  phase('aufbauen', 'Schnittplan aufbauen…');
  const strecken = output.codec === 'audio' ? null : streckenplan(nutzlast);
  const ordner = await arbeitsordner(nutzlast);
  zeiten.aufbauen = bisher();

  phase('rechnen', 'FFmpeg rechnet…');
  try {
    const lauf: Arbeit<number> = {
      signal,
      melden: (seconds) => {
        zeiten.rechnen = bisher();
        const percent = Math.min(99.5, (100 * seconds) / total);
        melden({ phase: 'rechnen', percent, seconds, total, zeiten: { ...zeiten } });
      },
    };
    const groessen: number[] = [];
    const abnehmen = async (teil: string, clips?: readonly Clip[]) => {
      await medienNachsehen(nutzlast, clips);
      groessen.push((await nachsehen(teil))?.size ?? 0);
      await platzPruefen(ordner, groessen);
    };
    const ganzes = strecken
      ? await filmSchreiben(nutzlast, strecken, ordner, lauf, abnehmen)
      : await nurTonSchreiben(nutzlast, total, ordner, lauf);
    signal.throwIfAborted();
    const path = await hinlegen(ganzes, output.path, await vorher);
    zeiten.rechnen = bisher();
    melden({ phase: 'fertig', percent: 100, seconds: total, total, zeiten });
    return { path, zeiten };
  } catch (fehler) {
    signal.throwIfAborted();
    // Whatever broke, the reason is a drive that has gone.
    await medienNachsehen(nutzlast);
    await zielPruefen(nutzlast);
    await ordnerPruefen(ordner);
    throw fehler instanceof Lauffehler ? gescheitert(fehler) : fehler;
  } finally {
    await wegraeumen(ordner);
  }
}
