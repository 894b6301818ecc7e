import { join } from 'node:path';
import { imPfad, startbar } from '../../startbar.ts';

/** Programs of the Chromium family by their usual names and places, the best suited first. */
const NAMEN = [
  'chromium',
  'google-chrome-stable',
  'google-chrome',
  'microsoft-edge-stable',
  'microsoft-edge',
  'chromium-browser',
];
const MAC = [
  'Google Chrome.app/Contents/MacOS/Google Chrome',
  'Chromium.app/Contents/MacOS/Chromium',
  'Microsoft Edge.app/Contents/MacOS/Microsoft Edge',
];
const WINDOWS = [
  'Google\\Chrome\\Application\\chrome.exe',
  'Chromium\\Application\\chrome.exe',
  'Microsoft\\Edge\\Application\\msedge.exe',
];

/**
 * Path of the browser that shows our windows: the one of the settings while it is there. The variable
 * VELMO_BROWSER names another one.
 */
export function browserFinden(eingestellt = '', umgebung = process.env, system = process.platform): string {
  const gewuenscht = umgebung.VELMO_BROWSER;
  if (gewuenscht) {
    if (!startbar(gewuenscht))
      throw new Error(`VELMO_BROWSER nennt kein Programm, das sich starten lässt: ${gewuenscht}`);
    return gewuenscht;
  }
  const gefunden = [eingestellt, ...orte(umgebung, system)].find(startbar);
  if (!gefunden)
    throw new Error(
      'Velmo zeigt seine Fenster mit Chromium, Chrome oder Edge und findet keinen davon. Installiere einen, oder nenne sein Programm in der Umgebungsvariable VELMO_BROWSER.',
    );
  return gefunden;
}

function orte(umgebung: NodeJS.ProcessEnv, system: NodeJS.Platform): string[] {
  const kreuz = (ordner: (string | undefined)[], namen: string[]) =>
    namen.flatMap((name) => ordner.filter(Boolean).map((ort) => join(ort as string, name)));
  if (system === 'darwin')
    return kreuz(['/Applications', umgebung.HOME && join(umgebung.HOME, 'Applications')], MAC);
  if (system === 'win32')
    return kreuz([umgebung.PROGRAMFILES, umgebung['PROGRAMFILES(X86)'], umgebung.LOCALAPPDATA], WINDOWS);
  return NAMEN.flatMap((name) => imPfad(name, umgebung));
}
