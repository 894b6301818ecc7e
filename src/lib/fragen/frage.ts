/** A question to the user, as the dialog queue holds it and the question dialog shows it. */
export interface Frage {
  /** Running number; tells two questions with the same words apart. */
  id: number;
  /** "ja" asks for yes or no, "text" for an input. */
  art: 'ja' | 'text';
  titel: string;
  /** Explanation under the title. */
  text?: string;
  /** What stands in the input at first. */
  vorgabe?: string;
  platzhalter?: string;
  jaWort?: string;
  neinWort?: string;
  /** Confirming destroys something. */
  gefahr?: boolean;
}

/** The answer to a question: the text, yes or no, or null when the user turned away. */
export type Frageantwort = string | boolean | null;
