/** A message to the user with its buttons. */
export interface Meldung {
  art: 'frage' | 'warnung' | 'fehler';
  titel: string;
  text: string;
  detail?: string;
  knoepfe: string[];
  /** Button that Enter presses. */
  vorgabe: number;
  /** Button that closing the window counts as. */
  abbruch: number;
}
