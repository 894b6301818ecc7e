/** The media in a folder and below it, as a person would read them. */
export interface Ordnerinhalt {
  name: string;
  dateien: string[];
  /** There are more than are taken at once. */
  mehr?: true;
  /** Subtitle files between them. */
  untertitel?: string[];
}

/** So many files of a folder are taken at once. */
export const ORDNER_HOECHSTENS = 500;
