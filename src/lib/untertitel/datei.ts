/** Whether a path names a subtitle file. It is no medium: its lines go onto the timeline. */
export const istUntertiteldatei = (pfad: string): boolean => /\.(srt|vtt)$/i.test(pfad);

/** The text of a subtitle file. Older programs write theirs as Windows did, where UTF-8 would break every umlaut. */
export function untertitelText(bytes: Uint8Array<ArrayBuffer>): string {
  const lesen = (schrift: string) => new TextDecoder(schrift, { fatal: schrift === 'utf-8' }).decode(bytes);
  if (bytes[0] === 0xff && bytes[1] === 0xfe) return lesen('utf-16le');
  if (bytes[0] === 0xfe && bytes[1] === 0xff) return lesen('utf-16be');
  try {
    return lesen('utf-8');
  } catch {
    // Node loses the quotes and dashes of this one unless it reads a stream.
    return new TextDecoder('windows-1252').decode(bytes, { stream: true });
  }
}
