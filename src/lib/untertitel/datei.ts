/** Whether a path names a subtitle file. It is no medium: its lines go onto the timeline. */
export const istUntertiteldatei = (pfad: string): boolean => /\.(srt|vtt)$/i.test(pfad);

/** What a subtitle file says. */
export interface Untertiteltext {
  text: string;
  /** Whether its encoding had to be guessed: then some letters may be wrong. */
  geraten: boolean;
}
