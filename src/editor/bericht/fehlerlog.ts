/** An error message and the local time at which it came. */
export interface Fehlereintrag {
  zeit: string;
  text: string;
}

declare global {
  interface Window {
    /** Set once the errors of this window are recorded. */
    __velmoFehlerLog?: true;
  }
}

const HOECHSTENS = 60;
const ZEICHEN = 1500;

/** The last errors of this window, oldest first. */
const fehlerLog: Fehlereintrag[] = [];

/** Notes an error for a later report. */
export function fehlerMerken(wert: unknown): void {
  const text = String(wert ?? '').slice(0, ZEICHEN);
  if (!text) return;
  fehlerLog.push({ zeit: new Date().toLocaleTimeString('de-DE'), text });
  fehlerLog.splice(0, fehlerLog.length - HOECHSTENS);
}

/** The errors noted so far; what comes later doesn't change the copy. */
export const fehlerKopie = (): Fehlereintrag[] => fehlerLog.map((eintrag) => ({ ...eintrag }));

const fehlerText = (fehler: Error) => fehler.stack || fehler.message;

/** What was written to the console, as one line of the report. */
function konsolenText(werte: unknown[]): string {
  return werte
    .map((wert) => {
      if (wert instanceof Error) return fehlerText(wert);
      return typeof wert === 'string' ? wert : JSON.stringify(wert);
    })
    .join(' ');
}

/** Notes what can be told as text; a value that can't must not cause the next error. */
function versuchen(text: () => string): void {
  try {
    fehlerMerken(text());
  } catch {}
}

/** Notes every error that nobody caught, and all that is written to the error console. */
export function fehlerLogEinrichten(): void {
  if (typeof window === 'undefined' || window.__velmoFehlerLog) return;
  window.__velmoFehlerLog = true;

  window.addEventListener('error', ({ error, message, filename, lineno }) => {
    const datei = filename?.split('/').at(-1);
    fehlerMerken(error?.stack || (datei ? `${message} (${datei}:${lineno})` : message));
  });
  window.addEventListener('unhandledrejection', ({ reason }) => {
    versuchen(() => `Promise: ${reason?.stack || reason?.message || String(reason)}`);
  });

  const schreiben = console.error;
  console.error = (...werte: unknown[]) => {
    versuchen(() => konsolenText(werte));
    schreiben.apply(console, werte);
  };
}
