import type { Kategorie } from './kategorien.ts';

/** What kind of file it is, by its name. */
export type Bibliotheksart = 'video' | 'audio' | 'image';

/** Where a file of the library lies, and how it was when it was last examined. */
interface Fundort {
  pfad: string;
  bytes: number;
  /** Time of the last change in whole milliseconds. */
  mtime: number;
  art: Bibliotheksart;
  /** The folder of the library through which it was found. */
  wurzel: string;
  name: string;
}

/** A file of the user's media library. */
export interface Bibliothekseintrag extends Fundort {
  kategorie: Kategorie;
  /** The user chose the category; no scan changes it. */
  vonHand?: true;
  /** Seconds, pixels and frames per second; 0 where the file has none. */
  dauer: number;
  breite: number;
  hoehe: number;
  fps: number;
  hatTon: boolean;
  hatBild: boolean;
  alpha: boolean;
  /** Path of its small picture in the cache. */
  thumb: string | null;
  /** Path of the first file that looks the same. */
  doppeltVon?: string;
  fehler?: never;
}

/** A file that couldn't be read; it isn't tried again before it changes. */
export interface Problemeintrag extends Fundort {
  fehler: string;
  /** Only its drive didn't answer in time. When the user asks for a new look, it is tried again. */
  langsam?: true;
}

/** The user's own folders and what lies in them. */
export interface Bibliotheksindex {
  ordner: string[];
  dateien: (Bibliothekseintrag | Problemeintrag)[];
}

/** The library after a look through its folders. */
export interface Durchsicht extends Bibliotheksindex {
  neu: number;
  uebersprungen: number;
  kaputt: number;
  abgebrochen: boolean;
}

/** How far a look through the folders is. */
export interface Durchsichtstand {
  fertig: number;
  gesamt: number;
  /** Path of the file just done. */
  datei: string;
}
