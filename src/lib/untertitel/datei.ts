/** Whether a path names a subtitle file. It is no medium: its lines go onto the timeline. */
export const istUntertiteldatei = (pfad: string): boolean => /\.(srt|vtt)$/i.test(pfad);

/** The text of a subtitle file. Older programs write theirs as Windows did, where UTF-8 would break every umlaut. */
export function untertitelText(bytes: Uint8Array<ArrayBuffer>): string {
  const lesen = (schrift: string) => new TextDecoder(schrift, { fatal: schrift === 'utf-8' }).decode(bytes);
  if (bytes[0] === 0xff && bytes[1] === 0xfe) return lesen('utf-16le');
  try {
    return lesen('utf-8');
  } catch {
    return lesen('windows-1252');
  }
}
