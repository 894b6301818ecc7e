const LINUX = process.arch === 'arm64' ? 'yt-dlp_linux_aarch64' : 'yt-dlp_linux';

/** Names under which its makers offer it for this system. */
export const DATEINAMEN: readonly string[] = {
  darwin: ['yt-dlp_macos', 'yt-dlp'],
  win32: ['yt-dlp.exe'],
}[process.platform as string] ?? [LINUX, 'yt-dlp'];

const FEHLT: Partial<Record<NodeJS.Platform, string>> = {
  darwin:
    'yt-dlp ist auf diesem Mac nicht installiert. Velmo liefert es bewusst nicht mit. Im Terminal: brew install yt-dlp',
  win32:
    'yt-dlp ist auf diesem Rechner nicht installiert. Velmo liefert es bewusst nicht mit. Mit winget: winget install yt-dlp.yt-dlp',
};
/** What Linux distributions ship is often years old, and most pages refuse it. */
const LINUX_LADEN = `Lade „${LINUX}" von github.com/yt-dlp/yt-dlp/releases und klick dann auf „Noch einmal suchen".`;

/** What the user can do when yt-dlp is missing. */
export const fehltMeldung = (system = process.platform): string =>
  FEHLT[system] ?? `yt-dlp ist nicht installiert. Velmo liefert es bewusst nicht mit. ${LINUX_LADEN}`;

const ERNEUERN: Partial<Record<NodeJS.Platform, string>> = {
  darwin: 'Im Terminal: brew upgrade yt-dlp',
  win32: 'Mit winget: winget upgrade yt-dlp.yt-dlp',
};
const ALT_NACH_MS = 180 * 86_400_000;

/** What the user can do about a yt-dlp that is too old for many pages; empty for a recent one. Its version is its date. */
export function altMeldung(version: string, system = process.platform): string {
  const tag = new Date(/^\d{4}\.\d\d\.\d\d/.exec(version)?.[0].replaceAll('.', '-') ?? '');
  if (!(Date.now() - tag.getTime() > ALT_NACH_MS)) return '';
  const vom = tag.toLocaleDateString('de-DE', { month: 'long', year: 'numeric', timeZone: 'UTC' });
  return `Dein yt-dlp ist vom ${vom}, und viele Seiten nehmen ein so altes nicht mehr an. ${ERNEUERN[system] ?? LINUX_LADEN}`;
}
