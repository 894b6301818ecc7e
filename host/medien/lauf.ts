import { type ChildProcess, type ChildProcessByStdio, spawn } from 'node:child_process';
import { constants, setPriority } from 'node:os';
import { basename } from 'node:path';
import type { Readable, Writable } from 'node:stream';
import { StringDecoder } from 'node:string_decoder';
import { fehlercode, systemfehler } from '../ablage/fehlertext.ts';
import { mitUnsEndend, sofortBeenden } from '../prozessbaum.ts';
import { mitSicherenEingaben } from './eingaben.ts';
import { FFMPEG, FFPROBE } from './programme.ts';

const FEHLERTEXT_HOECHSTENS = 200_000;
const FEHLERTEXT_BEHALTEN = 100_000;

/** What ffmpeg says when a drive refuses, by the system's name for that. */
const LAUFWERK = [
  [/No space left on device|Disk quota exceeded/, 'ENOSPC'],
  [/File too large/, 'EFBIG'],
  // What it couldn't read of a file it leaves out, and reports success: a film then stands still.
  [/Input\/output error|No such device|Device not configured|Stale file handle/, 'EIO'],
] as const;
/** The end of a file never reached the disk, and yet ffmpeg reports success. */
const UNVOLLENDET = /Error (writing trailer|closing file)/;

/** The program ran and failed; its message is for the log more than for the user. */
export class Lauffehler extends Error {}

/** What a run may be given beside its program and arguments. */
export interface Laufoptionen {
  /** Working folder of the program. */
  cwd?: string;
  /** Ends the program at once; the run then fails with the signal's reason. */
  signal?: AbortSignal;
  /** Gets the error stream piece by piece; no character is ever split. */
  onStderr?: (text: string) => void;
  /** What the program reads as its input `-`. */
  eingabe?: Readable;
  /** Leaves the processor to the playing editor whenever both want it; for runs of minutes. */
  nachrangig?: boolean;
  /** It uses up what it reads, so that it can't be done once more. */
  einmalig?: boolean;
}

/** Takes what a program writes. While a reader is busy with a piece the program waits. */
type Datenleser = (daten: Buffer) => unknown;

interface Ende {
  code: number | NodeJS.Signals | null;
  stderr: string;
}

const laufende = new Set<ChildProcess>();
let schluss = false;
const beendet = () => new Error('Velmo wird beendet.');

/** Ends every run and lets none begin any more: the program is about to end. */
export function laeufeBeenden(): void {
  schluss = true;
  for (const prozess of laufende) sofortBeenden(prozess);
}
// Without this a long encode would outlive the program that asked for it.
process.once('exit', laeufeBeenden);

function zuruecktreten({ pid }: ChildProcess): void {
  try {
    if (pid) setPriority(pid, constants.priority.PRIORITY_BELOW_NORMAL);
  } catch {
    // It has ended already, or the system doesn't allow it.
  }
}

async function starten(
  programm: string,
  argumente: readonly string[],
  optionen: Laufoptionen,
  onStdout: Datenleser,
): Promise<Ende> {
  if (programm === FFPROBE && !argumente.includes('-i') && !argumente.includes('-version')) {
    throw new Error('ffprobe bekommt seine Datei mit "-i", sonst bliebe sie ungeprüft.');
  }
  const [befehl, alles] = await mitUnsEndend(programm, await mitSicherenEingaben(argumente));
  const { signal, eingabe } = optionen;
  return new Promise((fertig, scheitern) => {
    signal?.throwIfAborted();
    if (schluss) throw beendet();
    const prozess = spawn(befehl, alles, {
      cwd: optionen.cwd,
      stdio: [eingabe ? 'pipe' : 'ignore', 'pipe', 'pipe'],
      windowsHide: true,
    }) as ChildProcessByStdio<Writable | null, Readable, Readable>;
    laufende.add(prozess);
    const toeten = () => sofortBeenden(prozess);
    signal?.addEventListener('abort', toeten);
    if (optionen.nachrangig) zuruecktreten(prozess);

    const zeichen = new StringDecoder('utf8');
    let klagen = '';
    const lesen = (text: string) => {
      if (!text) return;
      klagen += text;
      if (klagen.length > FEHLERTEXT_HOECHSTENS) klagen = klagen.slice(-FEHLERTEXT_BEHALTEN);
      optionen.onStderr?.(text);
    };
    /** A reader that throws ends the run, not the host. */
    const behutsam =
      <T extends unknown[]>(leser: (...werte: T) => unknown) =>
      async (...werte: T) => {
        try {
          await leser(...werte);
        } catch (fehler) {
          scheitern(fehler);
          toeten();
        }
      };
    const { stdin, stdout, stderr } = prozess;
    if (stdin) {
      // A program that ended early has said why.
      stdin.on('error', () => {});
      eingabe?.pipe(stdin);
    }
    stdout.on(
      'data',
      behutsam(async (daten: Buffer) => {
        const gelesen = onStdout(daten);
        if (!(gelesen instanceof Promise)) return;
        stdout.pause();
        await gelesen;
        stdout.resume();
      }),
    );
    stderr.on(
      'data',
      behutsam((daten: Buffer) => lesen(zeichen.write(daten))),
    );
    const vorbei = () => {
      laufende.delete(prozess);
      signal?.removeEventListener('abort', toeten);
    };
    prozess.on('error', (fehler) => {
      vorbei();
      scheitern(fehler);
    });
    prozess.on(
      'close',
      behutsam((code: number | null, zeichenDesSystems: NodeJS.Signals | null) => {
        vorbei();
        signal?.throwIfAborted();
        // When memory runs short, the system ends the largest program; nobody else does so.
        if (zeichenDesSystems === 'SIGKILL') throw schluss ? beendet() : systemfehler('ENOMEM');
        lesen(zeichen.end());
        fertig({ code: code ?? zeichenDesSystems, stderr: klagen });
      }),
    );
  });
}

/** Fails unless the program did all of its work. */
function pruefen(programm: string, { code, stderr }: Ende): void {
  for (const [klage, fehler] of LAUFWERK) if (klage.test(stderr)) throw systemfehler(fehler);
  if (code !== 0 || UNVOLLENDET.test(stderr))
    throw new Lauffehler(`${basename(programm)} beendet mit Code ${code}\n${stderr.slice(-4000)}`);
}

/**
 * Does the work of a program once more that the system has ended for want of memory: a little later there may be some. Whoever
 * listens to what it says would hear the beginning twice.
 */
const mitZweitemAnlauf = <T>(
  { eingabe, onStderr, einmalig }: Laufoptionen,
  tun: () => Promise<T>,
): Promise<T> =>
  tun().catch((fehler) => {
    if (eingabe || onStderr || einmalig || fehlercode(fehler) !== 'ENOMEM') throw fehler;
    return tun();
  });

/**
 * Runs one of the two programs to its end and gives its output as text. Inputs named with `-i` must be
 * files on this machine; anything else is refused here.
 */
export function run(
  programm: string,
  argumente: readonly string[],
  optionen: Laufoptionen = {},
): Promise<{ stdout: string; stderr: string }> {
  return mitZweitemAnlauf(optionen, async () => {
    const ausgabe: Buffer[] = [];
    const ende = await starten(programm, argumente, optionen, (daten) => ausgabe.push(daten));
    pruefen(programm, ende);
    return { stdout: Buffer.concat(ausgabe).toString('utf8'), stderr: ende.stderr };
  });
}

/** Lets `ffmpeg` write a file in the place of the one that may be there, and say only what goes wrong. */
export async function dateiSchreiben(argumente: readonly string[], optionen?: Laufoptionen): Promise<void> {
  await run(FFMPEG, ['-y', '-hide_banner', '-loglevel', 'error', ...argumente], optionen);
}

/**
 * Runs `ffmpeg` with a file or nothing as its output and reports the seconds and pictures written so far, about
 * twice a second. They count from the start of the output, also for a range of the source. Gives the number of pictures
 * that were written.
 */
export async function runMitFortschritt(
  argumente: readonly string[],
  onFortschritt: (sekunden: number, bilder: number) => void,
  optionen: Laufoptionen = {},
): Promise<{ stderr: string; bilder: number }> {
  let rest = '';
  let bilder = 0;
  const lesen = (daten: Buffer) => {
    const zeilen = (rest + daten.toString('latin1')).split('\n');
    rest = zeilen.pop() ?? '';
    for (const zeile of zeilen) {
      // Comes before the time.
      bilder = Number(/^frame=\s*(\d+)/.exec(zeile)?.[1] ?? bilder);
      const mikrosekunden = /^out_time_us=(\d+)/.exec(zeile)?.[1];
      if (mikrosekunden) onFortschritt(Number(mikrosekunden) / 1e6, bilder);
    }
  };
  const alles = ['-nostats', '-progress', 'pipe:1', ...argumente];
  const ende = await mitZweitemAnlauf(optionen, () => starten(FFMPEG, alles, optionen, lesen));
  pruefen(FFMPEG, ende);
  return { stderr: ende.stderr, bilder };
}

/** Runs `ffmpeg` with its output stream (`-`) as raw data and hands over each piece as it comes. */
export async function stroemen(
  argumente: readonly string[],
  onDaten: Datenleser,
  optionen: Laufoptionen = {},
): Promise<void> {
  const { code, stderr } = await starten(FFMPEG, argumente, optionen, onDaten);
  if (code !== 0) throw new Error(`FFmpeg: ${stderr.slice(-500)}`);
}
