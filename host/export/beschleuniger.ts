import { platform } from 'node:os';
import {
  type Beschleunigerbefund,
  type Beschleunigerstand,
  KANDIDATEN,
} from '../../src/lib/export/beschleuniger.ts';
import { fehlerworte } from '../../src/lib/fehlerworte.ts';
import { run } from '../medien/lauf.ts';
import { FFMPEG } from '../medien/programme.ts';

const LISTE_MS = 20_000;
const PROBE_MS = 25_000;

/** A moment of black, written nowhere: enough to learn whether card and driver are there. */
const PROBEBILD = ['-f', 'lavfi', '-i', 'color=c=black:s=320x240:r=30:d=0.2'];

/** The hardware doesn't change while the program runs. */
let gemerkt: Promise<Beschleunigerstand> | null = null;

/** Why an encoder can't encode here; empty when it can. */
async function probieren(ffmpeg: string, name: string): Promise<string> {
  const argumente = ['-hide_banner', '-v', 'error', ...PROBEBILD, '-c:v', name, '-f', 'null', '-'];
  try {
    await run(ffmpeg, argumente, { signal: AbortSignal.timeout(PROBE_MS) });
    return '';
  } catch (fehler) {
    return fehlerworte(fehler).trim().split('\n').slice(1).at(-1) || 'Probeexport fehlgeschlagen';
  }
}

async function nachsehen(ffmpeg: string): Promise<Beschleunigerstand> {
  const plattform = platform();
  const encoder = await run(ffmpeg, ['-hide_banner', '-encoders'], {
    signal: AbortSignal.timeout(LISTE_MS),
  }).catch(() => null);
  if (!encoder)
    return { geprueft: false, plattform, liste: [], nutzbar: [], fehler: 'FFmpeg antwortet nicht.' };

  const namen = new Set(encoder.stdout.split(/\s+/));
  const liste: Beschleunigerbefund[] = [];
  for (const kandidat of KANDIDATEN) {
    const imBuild = namen.has(kandidat.name);
    let grund = imBuild ? '' : 'nicht im FFmpeg-Build';
    if (!kandidat.plattform.includes(plattform)) grund = 'auf diesem System nicht vorgesehen';
    // One after another: some drivers take only a few at once.
    grund ||= await probieren(ffmpeg, kandidat.name);
    liste.push({ ...kandidat, imBuild, nutzbar: !grund, grund });
  }
  const nutzbar = liste
    .filter((einer) => einer.nutzbar)
    .map(({ name, codec, titel }) => ({ name, codec, titel }));
  return { geprueft: true, plattform, liste, nutzbar };
}

/** Finds out which hardware encoders really work, once for the life of the host unless it is asked anew. */
export function erkennen(ffmpeg = FFMPEG, neu = false): Promise<Beschleunigerstand> {
  if (neu || !gemerkt) gemerkt = nachsehen(ffmpeg);
  return gemerkt;
}
