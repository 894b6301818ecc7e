/** Size of files as the settings name it, such as "734 MB" or "1.50 GB". */
export function bytesText(bytes: number): string {
  return bytes > 1e9 ? `${(bytes / 1e9).toFixed(2)} GB` : `${Math.round(bytes / 1e6)} MB`;
}

/** What a trim of the cache did, in one sentence. */
export function aufraeumText({
  vorher,
  nachher,
  geloescht,
}: {
  vorher: number;
  nachher: number;
  geloescht: number;
}): string {
  return geloescht > 0
    ? `${geloescht} Datei(en) weggeräumt, ${bytesText(Math.max(0, vorher - nachher))} frei.`
    : 'Der Zwischenspeicher ist unter der Grenze - nichts wegzuräumen.';
}
