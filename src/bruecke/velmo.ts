import {
  type Aboname,
  type Anfragename,
  type Antwort,
  type Argumente,
  type Notizname,
  TABELLE,
} from './tabelle.ts';

/** The page's line to the host, whatever shell carries it. */
export interface Leitung {
  anfragen(kanal: string, argumente: unknown[]): Promise<unknown>;
  notieren(kanal: string, argumente: unknown[]): void;
  /** Gives the function that ends exactly this subscription. */
  abonnieren(kanal: string, rueckruf: (...daten: unknown[]) => void): () => void;
  /** Local paths behind files from a drop or a file field; empty where one has none. */
  pfadeVonDateien(dateien: readonly File[]): Promise<string[]>;
}

/** The object `velmo`: all that a page can ask of the host. */
export type Velmo = {
  [M in Anfragename]: (...argumente: Argumente<M>) => Promise<Antwort<M>>;
} & {
  [M in Notizname]: (...argumente: Argumente<M>) => void;
} & {
  [M in Aboname]: (rueckruf: (...daten: Argumente<M>) => void) => () => void;
} & Pick<Leitung, 'pfadeVonDateien'> & {
    /** The same for one, whatever it is. */
    pfadVonDatei(datei: unknown): Promise<string>;
  };

/** Makes the bridge object from the table and the page's line. */
export function velmoBauen(leitung: Leitung): Velmo {
  const { pfadeVonDateien } = leitung;
  const velmo: Record<string, unknown> = {
    pfadeVonDateien,
    pfadVonDatei: async (datei: unknown) =>
      (datei instanceof File && (await pfadeVonDateien([datei]))[0]) || '',
  };
  for (const [name, { art, kanal }] of Object.entries(TABELLE)) {
    if (art === 'notiz') velmo[name] = (...argumente: unknown[]) => leitung.notieren(kanal, argumente);
    else if (art === 'abo')
      velmo[name] = (rueckruf: (...daten: unknown[]) => void) => leitung.abonnieren(kanal, rueckruf);
    else velmo[name] = (...argumente: unknown[]) => leitung.anfragen(kanal, argumente);
  }
  return velmo as unknown as Velmo;
}
