/** Where an export of the list stands; the last three are final. */
export type Exportstand = 'wartet' | 'laeuft' | 'fertig' | 'fehler' | 'abgebrochen';

/** One export in the host's list. */
export interface Exportplaneintrag {
  id: string;
  name: string;
  /** Where the film goes, and once it is there, where it is. */
  pfad: string;
  stand: Exportstand;
  /** Whole percent. */
  prozent: number;
  /** Why it failed; empty when it didn't. */
  fehler: string;
  /** What went otherwise than asked. */
  hinweis: string;
  /** When it came into the list, in milliseconds. */
  zeit: number;
  /** A window waits for it: it runs at once, beside the others. */
  direkt: boolean;
}

/** Whether an export still has something before it. */
export const stehtAus = ({ stand }: Pick<Exportplaneintrag, 'stand'>): boolean =>
  stand === 'wartet' || stand === 'laeuft';

/** Why an export failed, in one line: what FFmpeg said follows after a blank one, and files stand in lines of their own. */
export const kurzerGrund = ({ fehler }: Pick<Exportplaneintrag, 'fehler'>): string =>
  fehler.split('\n\n')[0]!.replaceAll('\n', ' ');
