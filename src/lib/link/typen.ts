import type { Kategorie } from '../bibliothek/kategorien.ts';

/** What is fetched from behind an address. */
export type Linkart = 'video' | 'audio';

/** Where an address leads, by its name alone. */
export type Plattform = 'youtube' | 'twitch' | 'kick' | 'andere';

/** Why an import failed. */
export type Linkgrund =
  | 'adresse'
  | 'fehlt'
  | 'live'
  | 'gesperrt'
  | 'geschuetzt'
  | 'veraltet'
  | 'weg'
  | 'netz'
  | 'platte'
  | 'unbekannt'
  | 'abbruch';

/** Whether an address may be fetched, and if not, why. */
export type Adressbefund =
  { gut: true; url: string; host: string; plattform: Plattform } | { gut: false; grund: string };

/** What a page tells about its film or sound. */
export interface Quellangaben {
  titel: string;
  /** Seconds; 0 when it tells none. */
  dauer: number;
  kanal: string;
  seite: string;
  id: string;
  url: string;
  miniatur: string;
  live: boolean;
  /** Only to be seen after a login or a purchase. */
  bezahlt: boolean;
  /** The address leads to several films, and this is the first of them. */
  ausListe: boolean;
}

/** A finished import, as it is kept on record. */
export interface Linkimporteintrag {
  /** The same for the same source and kind, whatever the address. */
  kennung: string;
  url: string;
  art: Linkart;
  ziel: string;
  plattform: Plattform;
  kanonischeUrl: string;
  titel: string;
  kanal: string;
  seite: string;
  quellId: string;
  dauer: number;
  breite: number;
  hoehe: number;
  bytes: number;
  geholt: number;
  /** Version of the program that fetched it. */
  werkzeug: string;
  umgewandelt: boolean;
  kategorie: Kategorie | null;
  eigenerName: boolean;
}

/** What a line of the download program tells about its progress, in its own words. */
export interface Linkladestand {
  /** Percent; null when it can't tell. */
  anteil: number | null;
  geladen: string;
  gesamt: string;
  tempo: string;
  rest: string;
}

/** How far an import is. */
export type Linkschritt =
  | { stand: 'schon-da'; ziel: string; titel: string }
  | { stand: 'pruefen'; text: string; titel?: string }
  | { stand: 'kopfdaten'; text: string }
  | ({ stand: 'kopfdaten'; plattform: Plattform; quellId: string } & Pick<
      Quellangaben,
      'titel' | 'dauer' | 'kanal'
    >)
  | ({ stand: 'laden'; titel: string } & Partial<Linkladestand>)
  | { stand: 'fuegen'; titel: string; text: string }
  | ({ stand: 'fertig' } & Linkimporteintrag)
  | { stand: 'fehler' | 'abgebrochen'; grundArt: Linkgrund; text: string };

/** The same with the number of the import. */
export type Linkfortschritt = Linkschritt & { auftrag: string };

/** Whether the download program is there. */
export interface Werkzeugstand {
  pfad: string | null;
  version: string | null;
  /** When it was looked for, in milliseconds. */
  geprueft: number;
}

/** The same for the panel. */
export interface Werkzeugantwort extends Werkzeugstand {
  fehlt: boolean;
  /** What to do when it is missing or too old; else empty. */
  meldung: string;
  /** Where fetched files go. */
  wurzel: string;
}
