import { spawn } from 'node:child_process';
import { programmumgebung } from './programmumgebung.ts';

interface Rufwahl {
  eingabe?: string;
  umgebung?: Record<string, string>;
  /** Ends the program before its time. */
  abbruch?: AbortSignal;
}

/** How a program has ended, and what it wrote. */
export interface Ausgang {
  code: number;
  ausgabe: string;
  fehler: string;
}

/** Runs a program of the system with a list of arguments, never through a command line, and waits for its end. */
export function rufen(
  programm: string,
  argumente: string[],
  { eingabe = '', umgebung = {}, abbruch }: Rufwahl = {},
): Promise<Ausgang> {
  return new Promise((fertig, fehler) => {
    const prozess = spawn(programm, argumente, {
      env: { ...programmumgebung(), ...umgebung },
      signal: abbruch,
      windowsHide: true,
    });
    const texte = { ausgabe: '', fehler: '' };
    prozess.stdout.setEncoding('utf8').on('data', (text: string) => (texte.ausgabe += text));
    prozess.stderr.setEncoding('utf8').on('data', (text: string) => (texte.fehler += text));
    prozess.stdin.on('error', () => {});
    prozess.stdin.end(eingabe);
    prozess.on('error', (grund: NodeJS.ErrnoException) => {
      // Left as it is, the failure would read as if the user's file were missing.
      fehler(grund.code === 'ENOENT' ? new Error(`Das Programm „${programm}" fehlt.`) : grund);
    });
    prozess.on('close', (code) => fertig({ code: code ?? -1, ...texte }));
  });
}

/** Like `rufen`, and fails with the program's own words when it does. */
export async function erfolgreichRufen(...was: Parameters<typeof rufen>): Promise<string> {
  const { code, ausgabe, fehler } = await rufen(...was);
  if (code !== 0) throw new Error(fehler.trim() || `${was[0]} endet mit ${code}.`);
  return ausgabe;
}

/** A PowerShell script that reads its values from the environment, so that none of them can become code. */
export function powershell(
  skript: string,
  werte: Record<string, string>,
  wahl: Rufwahl = {},
): Parameters<typeof rufen> {
  const kopf = '$ErrorActionPreference="Stop";[Console]::OutputEncoding=[Text.Encoding]::UTF8;';
  return [
    'powershell.exe',
    ['-NoProfile', '-NonInteractive', '-STA', '-Command', kopf + skript],
    { ...wahl, umgebung: werte },
  ];
}

/** An AppleScript that gets its values as arguments, so that none of them can become code. */
export function applescript(skript: string, werte: string[], wahl?: Rufwahl): Parameters<typeof rufen> {
  return ['osascript', ['-e', `on run argv\n${skript}\nend run`, ...werte], wahl];
}
