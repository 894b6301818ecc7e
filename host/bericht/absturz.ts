import { appendFileSync, mkdirSync, readFileSync, statSync, writeFileSync } from 'node:fs';
import { arch, cpus, freemem, platform, release, totalmem } from 'node:os';
import { dirname, join } from 'node:path';
import { anzeige } from '../fassung.ts';
import type { Fenster, Schale } from '../schale/schale.ts';

/**
 * The crash log makes crashes readable afterwards. It holds circumstances, never anything of a project,
 * and is written synchronously, since the process may be about to end.
 */
export const HOECHSTENS_BYTES = 256 * 1024;

type Ort = Pick<Schale, 'fassung' | 'ordner'>;

export const datei = ({ ordner }: Ort): string => join(ordner.daten, 'absturz-protokoll.txt');

const mb = (bytes: number) => `${Math.round(bytes / 1048576)} MB`;
const EINZUG = ' '.repeat(11);

/** One entry: a rule, the kind, the circumstances and the detail. Writes nothing. */
export function eintrag({ fassung }: Ort, art: string, detail = ''): string {
  const speicher = process.memoryUsage();
  const umstaende: [string, string][] = [
    ['Zeit:', new Date().toISOString()],
    ['Fassung:', anzeige()],
    ['System:', `${platform()} ${arch()} · ${release()}`],
    [`${fassung.name}:`, `${fassung.version} · ${fassung.motor} ${fassung.motorVersion}`],
    ['Kerne:', String(cpus().length)],
    ['Speicher:', `${mb(totalmem() - freemem())} von ${mb(totalmem())} belegt`],
    ['Hauptproz:', `${mb(speicher.heapUsed)} Halde, ${mb(speicher.rss)} gesamt`],
    ['Laufzeit:', `${Math.round(process.uptime())} s seit dem Start`],
  ];
  return [
    '',
    '='.repeat(70),
    art,
    ...umstaende.map(([name, wert]) => `${EINZUG}${name.padEnd(11)}${wert}`),
    ...(detail ? [EINZUG + detail.replaceAll('\n', `\n${EINZUG}`)] : []),
    '',
  ].join('\n');
}

/** Appends to the log and keeps it small. Never fails: the log must not break anything. */
export function schreiben(ort: Ort, text: string): string {
  const pfad = datei(ort);
  try {
    mkdirSync(dirname(pfad), { recursive: true });
    appendFileSync(pfad, text, 'utf8');
    if (statSync(pfad).size > HOECHSTENS_BYTES) {
      const alles = readFileSync(pfad, 'utf8');
      writeFileSync(pfad, alles.slice(Math.floor(alles.length / 2)), 'utf8');
    }
  } catch {}
  return pfad;
}

/** Tells the user that a window has crashed or hangs, and where the log lies. */
export type Fensterbericht = (art: 'absturz' | 'haengt', text: string, pfad: string) => void;

/** Logs what happens to a window; gives the function that ends the watch. */
export function wachen(ort: Ort, fenster: Fenster, berichten: Fensterbericht = () => {}): () => void {
  const melden: Fensterbericht = (...bericht) => {
    try {
      berichten(...bericht);
    } catch {}
  };
  const ende = [
    fenster.auf('absturz', (grund, code) => {
      const art =
        grund === 'oom'
          ? 'ABSTURZ · dem Fenster ist der Speicher ausgegangen'
          : `ABSTURZ · das Fenster ist weg (${grund || 'unbekannt'})`;
      const detail = `Grund: ${grund || 'unbekannt'}${code === null ? '' : ` · Code ${code}`}`;
      melden('absturz', art, schreiben(ort, eintrag(ort, art, detail)));
    }),
    fenster.auf('haengt', () => {
      const detail =
        'Noch kein Absturz. Wer hier mehrere Einträge sieht und keinen ABSTURZ darunter, hat ein Leistungs- und kein Absturzproblem.';
      const pfad = schreiben(ort, eintrag(ort, 'HÄNGT · das Fenster antwortet nicht', detail));
      melden('haengt', 'Das Fenster antwortet gerade nicht.', pfad);
    }),
    fenster.auf('antwortet', () => {
      schreiben(ort, eintrag(ort, 'WIEDER DA · das Fenster antwortet erneut'));
    }),
  ];
  return () => {
    for (const beenden of ende) beenden();
  };
}

const zeilen = (fehler: unknown, anzahl: number) =>
  String((fehler instanceof Error && fehler.stack) || fehler)
    .split('\n')
    .slice(0, anzahl)
    .join('\n');

/** Logs a failure of the host itself. */
export function fehlerNotieren(ort: Ort, fehler: unknown): void {
  schreiben(ort, eintrag(ort, 'FEHLER IM HAUPTPROZESS', zeilen(fehler, 12)));
}

/** Logs failures of the host that nothing caught, and lets it go on. Writes the entry of this start. */
export function hauptprozessWachen(ort: Ort): void {
  process.on('uncaughtException', (fehler) => fehlerNotieren(ort, fehler));
  process.on('unhandledRejection', (grund) => {
    schreiben(ort, eintrag(ort, 'OFFENES VERSPRECHEN IM HAUPTPROZESS', zeilen(grund, 8)));
  });
  schreiben(ort, eintrag(ort, 'START'));
}

const ENDE_ZEICHEN = 8000;

/** Path and end of the log, for a window. */
export function protokollLesen(ort: Ort): { pfad: string; da: boolean; text: string } {
  const pfad = datei(ort);
  try {
    return { pfad, da: true, text: readFileSync(pfad, 'utf8').slice(-ENDE_ZEICHEN) };
  } catch {
    return { pfad, da: false, text: '' };
  }
}
