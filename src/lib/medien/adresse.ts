/** Begins every address under which a page loads a local file. */
export const DATEI_ROUTE = '/datei';

const FERTIGE_ADRESSE = /^(https?|blob|data):/;
/** Only these paths use the backslash as a separator; elsewhere it belongs to a name. */
const WINDOWS_PFAD = /^([A-Za-z]:|\\\\)/;

/** Address under which a page loads a local file. What is an address already comes back unchanged. */
export function fileUrl(pfad: string): string {
  if (pfad === '' || FERTIGE_ADRESSE.test(pfad) || pfad.startsWith(`${DATEI_ROUTE}/`)) return pfad;
  const mitSchraegstrichen = WINDOWS_PFAD.test(pfad) ? pfad.replaceAll('\\', '/') : pfad;
  const segmente = mitSchraegstrichen.split('/').map(encodeURIComponent).join('/').replaceAll('%3A', ':');
  return `${DATEI_ROUTE}${segmente.startsWith('/') ? '' : '/'}${segmente}`;
}

/** Local path behind an address of `fileUrl`; null when it isn't one. */
export function pfadAusUrl(adresse: string): string | null {
  const route = new URL(adresse, 'http://velmo').pathname;
  if (!route.startsWith(`${DATEI_ROUTE}/`)) return null;
  try {
    const pfad = decodeURIComponent(route.slice(DATEI_ROUTE.length));
    if (pfad.includes('\0')) return null;
    return /^\/[A-Za-z]:/.test(pfad) ? pfad.slice(1) : pfad;
  } catch {
    return null;
  }
}
