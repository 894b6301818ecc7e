import { existsSync } from 'node:fs';
import { basename, join } from 'node:path';
import type { ProgressInfo, TextGenerationPipeline } from '@huggingface/transformers';
import { prozentText } from '../../../src/lib/anzeige/werte.ts';
import type { Fortschritt } from '../../../src/lib/arbeit.ts';
import { freierSpeicher } from '../../freierspeicher.ts';
import type { Sprachauftrag } from './nachricht.ts';
import { inMilliarden, speichersatz } from './speicher.ts';

const HOECHSTENS_WORTE = 48;

type Bibliothek = typeof import('@huggingface/transformers');
type Melden = (stand: Fortschritt) => void;

let geladen: { modell: string; pipeline: TextGenerationPipeline } | null = null;

/** What a fresh Windows lacks, and the library needs. */
const OHNE_LAUFZEIT =
  ' Meist fehlt Windows dafür ein Baustein: „winget install Microsoft.VCRedist.2015+.x64" holt ihn.';

/** The model library; only a job needs it. */
async function ladeBibliothek(): Promise<Bibliothek> {
  try {
    return await import('@huggingface/transformers');
  } catch (grund) {
    const rat = process.platform === 'win32' ? OHNE_LAUFZEIT : '';
    throw new Error(`Die Sprachmodell-Bibliothek ist nicht auffindbar.${rat}`, { cause: grund });
  }
}

/** The model with this name, loaded once; another one takes its place only when it has loaded. */
async function holePipeline(
  { env, pipeline }: Bibliothek,
  { modell, ordner, ausDemNetz }: Sprachauftrag,
  melden: Melden,
): Promise<TextGenerationPipeline> {
  if (geladen?.modell === modell) return geladen.pipeline;
  if (ordner) {
    env.localModelPath = ordner;
    env.cacheDir = ordner;
  }
  env.allowLocalModels = true;
  env.allowRemoteModels = ausDemNetz;
  if (!ausDemNetz && !existsSync(join(ordner, modell, 'config.json')))
    throw new Error(
      `Das Sprachmodell „${modell}" liegt nicht im Modellordner, und Modelle aus dem Netz sind ausgeschaltet.`,
    );

  const frei = freierSpeicher();
  const zuWenig = speichersatz(modell, frei);
  if (zuWenig) throw new Error(zuWenig);
  const dabei = frei === null ? '' : ` (${inMilliarden(frei)} GB frei)`;
  melden({ text: `Sprachmodell wird vorbereitet…${dabei}`, prozent: 2 });

  const neu = await pipeline('text-generation', modell, {
    dtype: 'q4',
    device: 'cpu',
    // The arena keeps memory that it never gives back.
    session_options: { enableCpuMemArena: false },
    progress_callback: (bericht) => {
      const stand = ladestand(bericht);
      if (stand) melden(stand);
    },
  });
  await geladen?.pipeline.dispose();
  geladen = { modell, pipeline: neu };
  return neu;
}

/** What a report of the library means to the user; each is also a sign of life. */
function ladestand(bericht: ProgressInfo): Fortschritt | null {
  if (bericht.status === 'progress_total') {
    const anteil = Math.min(1, bericht.progress / 100);
    return { text: `Sprachmodell wird geladen… ${prozentText(anteil)}`, prozent: 2 + 50 * anteil };
  }
  if (!('file' in bericht)) return null;
  const datei = basename(bericht.file);
  if (bericht.status === 'initiate') return { text: `Sprachmodell: ${datei} wird gelesen…`, prozent: 2 };
  if (bericht.status === 'done') return { text: `Sprachmodell: ${datei} geladen`, prozent: 2 };
  return null;
}

/** The model's answer to a chat. `abbruch` stops it after the next word; the model stays loaded. */
export async function antworten(
  auftrag: Sprachauftrag,
  abbruch: AbortSignal,
  melden: Melden,
): Promise<{ roh: string }> {
  // Left without a name, the library would take a model of its own choice.
  if (!auftrag.modell) throw new Error('Kein Sprachmodell angegeben.');
  const bibliothek = await ladeBibliothek();
  const pipeline = await holePipeline(bibliothek, auftrag, melden);
  abbruch.throwIfAborted();
  const halt = new bibliothek.InterruptableStoppingCriteria();
  const anhalten = () => halt.interrupt();
  abbruch.addEventListener('abort', anhalten);
  try {
    melden({ text: 'Sprachmodell liest…', prozent: 60 });
    const ergebnis = await pipeline([...auftrag.nachrichten], {
      max_new_tokens: auftrag.hoechstensWorte ?? HOECHSTENS_WORTE,
      do_sample: false,
      return_full_text: false,
      stopping_criteria: halt,
    });
    abbruch.throwIfAborted();
    return { roh: antwortText(ergebnis) };
  } finally {
    abbruch.removeEventListener('abort', anhalten);
  }
}

/** Chats come back whole, also when only the new text was asked for; the instruction would pass for an answer. */
function antwortText(ergebnis: unknown): string {
  const [erstes] = [ergebnis].flat(2) as { generated_text?: string | { content?: unknown }[] }[];
  const text = erstes?.generated_text;
  return String((Array.isArray(text) ? text.at(-1)?.content : text) ?? '');
}
