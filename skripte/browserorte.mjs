// Where a browser of the Chromium family may lie. The program asks, and so does what runs before it is built.
import { delimiter, join } from 'node:path';

/** Programs by their usual names and places, the best suited first. */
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

export function browserorte(umgebung, system) {
  const kreuz = (ordner, namen) =>
    namen.flatMap((name) => ordner.filter(Boolean).map((ort) => join(ort, name)));
  if (system === 'darwin')
    return kreuz(['/Applications', umgebung.HOME && join(umgebung.HOME, 'Applications')], MAC);
  if (system === 'win32')
    return kreuz([umgebung.PROGRAMFILES, umgebung['PROGRAMFILES(X86)'], umgebung.LOCALAPPDATA], WINDOWS);
  return kreuz((umgebung.PATH ?? '').split(delimiter), NAMEN);
}
