import { mkdir } from 'node:fs/promises';
import { availableParallelism, freemem } from 'node:os';
import { extname, join } from 'node:path';
import type { Arbeit } from '../../src/lib/arbeit.ts';
import { begrenzt } from '../../src/lib/begrenzt.ts';
import { schichtclips } from '../../src/lib/bild/filmschichten.ts';
import { type Bildrate, bildrate } from '../../src/lib/export/bildrate.ts';
import { type Filmabschnitt, filmabschnitte, filmlaenge } from '../../src/lib/export/filmplan.ts';
import { brauchtMaler } from '../../src/lib/export/malauftrag.ts';
import type { Exportausgabe, ExportNutzlast } from '../../src/lib/export/nutzlast.ts';
import { inStrecken, type Strecke } from '../../src/lib/export/strecken.ts';
import type { Clip } from '../../src/lib/projekt/typen.ts';
import { wegraeumen } from '../ablage/reste.ts';
import { nebeneinander } from '../auftraege/nebeneinander.ts';
import { freierSpeicher } from '../freierspeicher.ts';
import { beilagenOrdner } from './beilagen.ts';
import { bildencoder, hardware, tonencoder } from './encoder.ts';
import { filmbild } from './filmbild.ts';
import { mitGraph } from './graphdatei.ts';
import { indexVorn } from './indexvorn.ts';
import { Filmlauf } from './lauf.ts';
import { tonSchreiben } from './ton/filmton.ts';
import { vollzaehligSchreiben } from './vollzaehlig.ts';
import { zusammenfuegen } from './zusammenfuegen.ts';

const STRECKE_SEKUNDEN = 20;
const STRECKE_MINDESTENS = 4;
/** What the page finishes lies on the disk without loss until its run has ended. */
const STRECKE_MIT_EFFEKTEN = 5;
/** Share of a run's time that passes until the page has finished its pictures. */
const MALZEIT = 0.8;
/** Each further picture of a run holds several frames until the run ends. */
const STRECKE_BILDER = 6;
/** Bytes that a run takes for each pixel of the frame, most of them for the encoder's look ahead. */
const SPEICHER_JE_PIXEL = 450;
/** Share of the free memory that an export may take. */
const SPEICHERANTEIL = 0.7;
/** Bytes that several runs may take together: with 4K a second one would save little time for gigabytes. */
const SPEICHER_HOECHSTENS = 4e9;

/** Processors that a run keeps busy: its filters one, its encoder more the larger the picture is. */
const beschaeftigt = ({ width, height }: Exportausgabe): number =>
  begrenzt((4 * width * height) / (1920 * 1080), 2, 4);

/** For how many runs there is memory. */
function speicherplaetze({ width, height }: Exportausgabe): number {
  const speicher = Math.min(SPEICHER_HOECHSTENS, SPEICHERANTEIL * (freierSpeicher() ?? freemem()));
  return speicher / (SPEICHER_JE_PIXEL * width * height);
}

/** How many runs go side by side. */
function zugleich(output: Exportausgabe): number {
  if (hardware(output)) return 1;
  const prozessoren = availableParallelism() / beschaeftigt(output);
  return Math.max(1, Math.floor(Math.min(4, prozessoren, speicherplaetze(output))));
}

/** Where not even one run has its memory, the encoder looks less far ahead: a third less for a film that is as good. */
const sparsam = (output: Exportausgabe): string[] =>
  output.codec === 'h264' && !hardware(output) && speicherplaetze(output) < 1 ? ['-rc-lookahead', '10'] : [];

/**
 * Threads of each run's own encoder, where several share the processors. By default each would take those of the whole
 * machine: more memory and a larger file.
 */
function encoderfaeden(output: Exportausgabe, laeufe: number): string[] {
  const teilen = laeufe > 1 && output.codec === 'h264';
  return teilen ? ['-threads', String(Math.ceil(availableParallelism() / laeufe))] : [];
}

/** The runs in which the film is made. */
export function streckenplan(nutzlast: ExportNutzlast): Strecke[] {
  const { wert: fps } = bildrate(nutzlast.output.fps);
  const abschnitte = filmabschnitte(nutzlast, fps);
  const mitEffekten = abschnitte.some((abschnitt) => clipsIn(abschnitt).some(brauchtSeite(nutzlast)));
  const laengste = mitEffekten ? STRECKE_MIT_EFFEKTEN : STRECKE_SEKUNDEN;
  // A short film is shared out too.
  const anteil = Math.max(STRECKE_MINDESTENS, filmlaenge(nutzlast, fps) / fps / zugleich(nutzlast.output));
  const grenzen = {
    frames: Math.ceil(Math.min(laengste, anteil) * fps),
    bilder: STRECKE_BILDER,
    kurz: STRECKE_MINDESTENS * fps,
  };
  return inStrecken(abschnitte, grenzen);
}

/** Whether the pictures of a clip pass through the page on their way into the film. */
const brauchtSeite =
  ({ assets }: ExportNutzlast) =>
  (clip: Clip): boolean =>
    clip.type === 'media' && brauchtMaler(clip, assets[clip.assetId ?? '']);

const clipsIn = ({ schichten }: Filmabschnitt): Clip[] => schichten.flatMap(schichtclips);

/** Pictures that the page has to finish for a run, at most. */
function malbilder(nutzlast: ExportNutzlast, { abschnitte }: Strecke): number {
  const clips = (abschnitt: Filmabschnitt) => clipsIn(abschnitt).filter(brauchtSeite(nutzlast)).length;
  return abschnitte.reduce((summe, einer) => summe + (einer.bis - einer.von) * clips(einer), 0);
}

async function streckeSchreiben(
  nutzlast: ExportNutzlast,
  rate: Bildrate,
  strecke: Strecke,
  ziel: string,
  encoder: readonly string[],
  { signal, melden }: Arbeit<number>,
): Promise<void> {
  const ordner = `${ziel}.lauf`;
  await mkdir(ordner);
  const beilagen = beilagenOrdner(nutzlast.ordner);
  const anzahl = strecke.bis - strecke.von;
  const dauer = anzahl / rate.wert;
  const bilder = malbilder(nutzlast, strecke);
  const malzeit = bilder ? MALZEIT : 0;
  let gemalte = 0;
  const gemalt = () => {
    gemalte += 1;
    melden(dauer * malzeit * Math.min(1, gemalte / bilder));
  };
  const lauf = new Filmlauf(nutzlast, rate, strecke, { beilagen, ordner, signal, gemalt });
  const bild = await filmbild(lauf);
  // By default a file's length is rounded up to a millisecond, and all that follows would come so much later.
  const zeitmass = ['-video_track_timescale', '-movie_timescale'].flatMap((name) => [name, '90000']);
  await vollzaehligSchreiben(
    [...(await lauf.ablegen(bild, anzahl)), ...encoder, '-r', rate.text, ...zeitmass, ziel],
    anzahl,
    (sekunden) => melden(dauer * malzeit + sekunden * (1 - malzeit)),
    { signal, cwd: ordner },
  ).catch(mitGraph(lauf.graph));
  await wegraeumen(ordner);
}

/**
 * Writes the film into a folder and gives its file. `abnehmen` gets each part of it, and the clips that it shows; what it
 * throws ends the film.
 */
export async function filmSchreiben(
  nutzlast: ExportNutzlast,
  strecken: readonly Strecke[],
  ordner: string,
  { signal, melden }: Arbeit<number>,
  abnehmen: (teil: string, clips?: readonly Clip[]) => Promise<void>,
): Promise<string> {
  const { output } = nutzlast;
  const rate = bildrate(output.fps);
  const abbruch = new AbortController();
  const ende = AbortSignal.any([signal, abbruch.signal]);
  const fertig = strecken.map(() => 0);
  const name = (i: number) => join(ordner, `${i}${extname(output.path)}`);
  const ton = join(ordner, 'ton.m4a');
  // Reckoned once: running stretches take memory themselves.
  const laeufe = zugleich(output);
  const encoder = [...bildencoder(output), ...encoderfaeden(output, laeufe), ...sparsam(output)];
  const allesBeenden = (fehler: unknown) => abbruch.abort(fehler);
  // The first failure ends the others, and nothing may still be writing when the folder goes.
  await Promise.all([
    tonSchreiben(nutzlast, ton, tonencoder(output), { signal: ende, melden: () => {} })
      .then(() => abnehmen(ton))
      .catch(allesBeenden),
    nebeneinander(strecken, laeufe, (strecke, i) =>
      streckeSchreiben(nutzlast, rate, strecke, name(i), encoder, {
        signal: ende,
        melden: (sekunden) => {
          fertig[i] = sekunden;
          melden(fertig.reduce((summe, einer) => summe + einer, 0));
        },
      })
        .then(() => abnehmen(name(i), strecke.abschnitte.flatMap(clipsIn)))
        .catch((fehler) => {
          allesBeenden(fehler);
          throw fehler;
        }),
    ).catch(allesBeenden),
  ]);
  ende.throwIfAborted();
  const ganzes = join(ordner, `film${extname(output.path)}`);
  const teile = strecken.map(({ bis }, i) => ({ datei: name(i), bis }));
  const bilder = strecken.at(-1)!.bis;
  const dauer = bilder / rate.wert;
  const form = indexVorn(dauer, nutzlast.settings.sampleRate, bilder);
  await zusammenfuegen(teile, ton, ganzes, { dauer, form }, signal);
  return ganzes;
}
