/** A project as the host has read it from its file. */
export interface Geoeffnet {
  path: string;
  data: unknown;
  /** How many media had moved with it. */
  neuVerknuepft: number;
  /** Name of this state, which changes go on from. */
  fassung: string;
  /** The text that the project comes from. Its saves name it, so that they replace no other computer's version. */
  herkunft: string;
  /** Whether the file itself lacks the last of it, since a run was broken off. */
  nachgetragen: boolean;
  /** New file with changes from this computer, and the path at which somebody else has displaced them. */
  daneben: { path: string; anstelle: string } | null;
}
