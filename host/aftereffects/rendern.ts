/*
 * Runs aerender as a child process for one render job and passes its progress on while it works.
 * The program is checked first, then the job becomes an argument list; both output streams feed
 * one shared log. The promise resolves only if the process ends with code 0 and the target file is
 * found, otherwise the end of the log becomes the error text.
 */
import { spawn } from 'node:child_process';
import type { AeRenderAuftrag } from '../../src/lib/aftereffects/typen.ts';
import type { Arbeit } from '../../src/lib/arbeit.ts';
import { nachsehen } from '../dateien/nachsehen.ts';
import { argPruefen, pruefeRender } from './pruefen.ts';
import type { AeUmgebung } from './suche.ts';

const LOG_HOECHSTENS = 300_000;
const LOG_BEHALTEN = 150_000;
const FORTSCHRITT = 'PROGRESS:';

/**
 * Undefined, NaN and infinite values give an empty list, so the switch disappears together with
 * its value; 12.6 for '-s' gives '-s', '13'.
 */
const frame = (schalter: string, wert: number | undefined) =>
  Number.isFinite(wert) ? [schalter, String(Math.round(wert!))] : [];

/** The command line of a render. No template is named that another computer may not have. */
function renderArgumente({ projekt, komp, ziel, rsVorlage, omVorlage, von, bis }: AeRenderAuftrag): string[] {
  return [
    ...['-project', argPruefen(projekt, 'Die Projektdatei', ['.aep'])],
    ...['-comp', argPruefen(komp, 'Der Kompositionsname')],
    ...['-output', argPruefen(ziel, 'Die Zieldatei')],
    ...(rsVorlage ? ['-RStemplate', argPruefen(rsVorlage, 'Die Render-Vorlage')] : []),
    ...(omVorlage ? ['-OMtemplate', argPruefen(omVorlage, 'Die Ausgabe-Vorlage')] : []),
    ...frame('-s', von),
    ...frame('-e', bis),
    ...['-sound', 'OFF'],
  ];
}

/** Has After Effects render a composition without its window, and tells each line about its progress. */
export async function rendern(
  aerender: string,
  auftrag: AeRenderAuftrag,
  { signal, melden }: Arbeit<string>,
  umgebung: AeUmgebung,
): Promise<{ ziel: string; log: string }> {
  await pruefeRender(aerender, umgebung);
  const argumente = renderArgumente(auftrag);
  let log = '';
  const code = await new Promise<number | null>((fertig, scheitern) => {
    // An abort through the signal ends the process and arrives as an 'error' event, which rejects
    // the promise.
    const prozess = spawn(aerender, argumente, {
      signal,
      stdio: ['ignore', 'pipe', 'pipe'],
      windowsHide: true,
    });
    for (const strom of [prozess.stdout, prozess.stderr]) {
      // Each stream keeps its own unfinished line, so that pieces of stdout and stderr are never
      // joined into one.
      let rest = '';
      strom.setEncoding('utf8').on('data', (text: string) => {
        log += text;
        if (log.length > LOG_HOECHSTENS) log = log.slice(-LOG_BEHALTEN);
        const zeilen = (rest + text).split(/\r?\n/);
        // The last piece has no line end yet and waits for the next chunk; the cut bounds it when
        // no line break comes.
        rest = zeilen.pop()!.slice(-LOG_BEHALTEN);
        for (const zeile of zeilen) {
          const stelle = zeile.indexOf(FORTSCHRITT);
          if (stelle >= 0) melden(zeile.slice(stelle + FORTSCHRITT.length).trim());
        }
      });
    }
    prozess.on('error', scheitern);
    // 'close' comes after both streams have ended, so the log is complete by then. The code is
    // null if a signal ended the process.
    prozess.on('close', fertig);
  });
  if (code !== 0 || !(await nachsehen(auftrag.ziel)))
    throw new Error(`aerender brach ab (Code ${code}).\n\n${log.slice(-3000)}`);
  return { ziel: auftrag.ziel, log: log.slice(-4000) };
}
