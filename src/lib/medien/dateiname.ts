/** What a file name may look like. */
export interface Namensregel {
  /** What has no place in it; at least what some system refuses. */
  ohne?: RegExp;
  /** What takes that place. */
  ersatz?: string;
  /** How long it may be. */
  zeichen?: number;
  bytes?: number;
}

// biome-ignore lint/suspicious/noControlCharactersInRegex: they are what has to go
const VERBOTEN = /[\\/:*?"<>|\u0000-\u001f]/g;
/** Names of devices, which Windows takes for them whatever stands behind the dot. */
const GERAETE = /^(con|prn|aux|nul|com[1-9]|lpt[1-9])(?=\.|$)/i;
/** Windows opens no name that ends with them, and names that begin with a dot are hidden elsewhere. */
const RAENDER = /^[.\s]+|(?<![.\s])[.\s]+$/g;

/** File systems take 255; a number, an ending and that of a backup come behind the name. */
const BYTES = 180;

/** The beginning of a name that takes at most so many bytes, as file systems count; no character is cut in two. */
export const gekuerzt = (name: string, bytes: number): string =>
  new TextDecoder().decode(new TextEncoder().encode(name).subarray(0, bytes), { stream: true });

/** The same for all names that are one file on some system: those without letter case, or with one spelling of "é". */
export const ohneSchreibweise = (name: string): string => name.normalize('NFC').toLowerCase();

const buchstaben = (name: string) => ohneSchreibweise(name).replace(/[^\p{L}\p{N}]/gu, '');

/** Whether a file's name says the same as the name that somebody gave: signs that it may lack make no difference. */
export const heisstGleich = (datei: string, name: string): boolean =>
  !buchstaben(datei) || buchstaben(datei) === buchstaben(name);

/** A text as the name of a file or folder, without its ending, on every system; empty when nothing of it is left. */
export function alsDateiname(
  text: string,
  { ohne = VERBOTEN, ersatz = '', zeichen, bytes = BYTES }: Namensregel = {},
): string {
  const sauber = text.normalize('NFC').replace(ohne, ersatz).replace(RAENDER, '').replace(GERAETE, '_$1');
  const kurz = sauber.slice(0, zeichen).replace(/[\ud800-\udbff]$/, '');
  return gekuerzt(kurz, bytes).replace(RAENDER, '');
}
