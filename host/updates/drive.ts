import { textHolen } from './anfrage.ts';

/** Update files that somebody shares from Google Drive. */

const SEITE = 'https://drive.google.com';
const LADEN = 'https://drive.usercontent.google.com/download';
/** Name of the file that tells of the newest version. */
export const MANIFEST = 'velmo-update.json';

/** Id of the file that an address names. */
export const driveDateiId = (adresse: string): string | null =>
  adresse.match(/\/\/drive\.google\.com\/file\/d\/([\w-]{20,})/i)?.[1] ??
  adresse.match(/[?&]id=([\w-]{20,})/)?.[1] ??
  null;

/** Id of the folder that an address names. */
export const driveOrdnerId = (adresse: string): string | null =>
  adresse.match(/\/\/drive\.google\.com\/drive\/(?:u\/\d+\/)?folders\/([\w-]{20,})/i)?.[1] ?? null;

/** Where the file itself lies, not the page about it. */
export const driveDirekt = (id: string): string => `${LADEN}?id=${id}&export=download`;

/** Large files come only after a page that asks to confirm; null when the page asks for something else. */
export function bestaetigungsAdresse(seite: string, id: string): string | null {
  const felder = ['confirm', 'uuid', 'at'].flatMap((name) => {
    const wert = seite.match(new RegExp(`name="${name}"[^>]*?value="([^"]*)"`))?.[1];
    return wert === undefined ? [] : [`${name}=${encodeURIComponent(wert)}`];
  });
  const fragt = felder.some((feld) => !feld.startsWith('at='));
  return fragt ? [driveDirekt(id), ...felder].join('&') : null;
}

/** The files that the page of a public folder lists. */
export function namenAusOrdnerSeite(seite: string): { id: string; name: string }[] {
  const funde = seite
    .replace(/\\x22|\\u0022/g, '"')
    .matchAll(/"([\w-]{25,50})"(?=\s*,\s*"[^"]*"\s*,\s*"([^"]{1,120})")/g);
  return Array.from(funde, ([, id, name]) => ({ id: id!, name: name! }));
}

/** Address of the manifest in a public folder. */
export async function ausOrdner(ordnerId: string): Promise<string> {
  const seite = await textHolen(`${SEITE}/drive/folders/${ordnerId}`);
  const fund = namenAusOrdnerSeite(seite).find(({ name }) => name.toLowerCase() === MANIFEST);
  if (!fund)
    throw new Error(
      `Im Drive-Ordner ist keine Datei „${MANIFEST}" zu sehen. Entweder liegt sie noch nicht dort, oder der Ordner ist nicht für „Jeder mit dem Link" freigegeben. Alternativ direkt den Link zur Datei ${MANIFEST} als Update-Adresse eintragen.`,
    );
  return driveDirekt(fund.id);
}
