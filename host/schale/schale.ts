import type { Meldung } from '../../src/lib/leitung/meldung.ts';
import type { Hosttaste } from '../../src/lib/leitung/schalenkanaele.ts';

export type { Meldung };

/**
 * The desktop around the program: windows, dialogs and what only the user's system can do.
 * The host knows nothing else of it, so another shell replaces this folder and the page's line to it.
 */
export interface Schale {
  /** Name and version of the shell and of the browser engine it shows pages with. */
  readonly fassung: { name: string; version: string; motor: string; motorVersion: string };
  readonly ordner: Benutzerordner;

  fensterOeffnen(auftrag: Fensterangaben): Promise<Fenster>;

  dateiOeffnen(wahl: Dateiwahl, zu?: Fenster): Promise<string[] | null>;
  /** The path has an ending of the filter, and an existing file was only chosen on purpose. */
  dateiSichern(wahl: Sicherwahl, zu?: Fenster): Promise<string | null>;
  ordnerWaehlen(wahl: Ordnerwahl, zu?: Fenster): Promise<string | null>;
  /** Several folders at once, where the system's dialog lets the user choose them. */
  mehrereOrdnerWaehlen(wahl: Ordnerwahl, zu?: Fenster): Promise<string[] | null>;
  /**
   * Shows a message and gives the index of the pressed button; closing it counts as `abbruch`, and so does the end of
   * what it is about.
   */
  melden(meldung: Meldung, zu?: Fenster, erledigt?: AbortSignal): Promise<number>;

  inPapierkorb(pfad: string): Promise<void>;
  imDateimanagerZeigen(pfad: string): Promise<void>;
  ordnerZeigen(pfad: string): Promise<void>;
  /** Opens a file as a double click does, so that a program starts; fails when nothing comes of it. */
  oeffnen(pfad: string): Promise<void>;
  /** Hands a "mailto:" address to the mail program. */
  mailOeffnen(adresse: string): Promise<void>;

  /** Encrypts with a key that the operating system keeps for the user; `moeglich` is false where it keeps none. */
  geheimnis: {
    moeglich(): Promise<boolean>;
    verschluesseln(text: string): Promise<Buffer>;
    /** Fails for what was encrypted elsewhere, and while the system doesn't give the key out. */
    entschluesseln(bytes: Buffer): Promise<string>;
  };

  /** Ends the program and starts what takes its place. */
  neuStarten(programm: string, argumente: string[]): Promise<void>;
  /** Closes every window and lets another start take the program's place; the process goes on. */
  abbauen(): Promise<void>;
  /** Closes every window and ends the process. */
  beenden(code?: number): Promise<void>;

  /** The last window has gone. */
  aufLetztesFenster(rueckruf: () => void): void;
}

/** The user's standard folders; null where the system names none. */
export interface Benutzerordner {
  dokumente: string;
  videos: string | null;
  downloads: string | null;
  temp: string;
  /** Settings, lists and logs of this program. */
  daten: string;
}

/** A window as the host asks for it. */
export interface Fensterangaben {
  /** What the window is for; the hub's sender check rests on it. */
  art: Fensterart;
  /** Page of the program, such as "editor.html", and its query. */
  seite: string;
  abfrage?: Record<string, string>;
  titel: string;
  breite: number;
  hoehe: number;
  mindestBreite?: number;
  mindestHoehe?: number;
  groesseFest?: boolean;
  rahmen: boolean;
  immerVorn?: boolean;
  inTaskleiste?: boolean;
  hintergrund: string;
  /** False keeps the window out of sight until `zeigen`. */
  sichtbar: boolean;
  /** The window comes back where and as large as the user last closed it. */
  standortMerken?: boolean;
}

export type Fensterart = 'editor' | 'splash' | 'meldung' | 'rechner';

/** What the shell reports of a window. */
export interface Fensterereignisse {
  /** The page has painted for the first time. */
  bereit: [];
  /** The user or the system wants to close it; nothing closes before `schliessen`. */
  schliessenWollen: [];
  /** The page asks to load anew, as the development server makes it; nothing does before `neuLaden`. */
  neuLadenWollen: [];
  geschlossen: [];
  zustand: [maximiert: boolean];
  /** The page's process has ended. */
  absturz: [grund: string, code: number | null];
  haengt: [];
  antwortet: [];
  taste: [taste: Hosttaste];
}

/** A window of the program, as the host handles it. */
export interface Fenster {
  readonly id: string;
  readonly art: Fensterart;
  readonly steht: boolean;
  readonly sichtbar: boolean;
  /** The page has not answered for a while. */
  readonly haengt: boolean;
  /** The page's process has ended, and `neuLaden` brings it back. */
  readonly ohneSeite: boolean;
  /** False where the system's frame stays, so that the page hides its own window buttons. */
  readonly rahmenlos: boolean;

  zeigen(): Promise<void>;
  /** Closes without asking. */
  schliessen(): Promise<void>;
  /** Ends the page's process in the middle of its work, and the window with it. */
  abschiessen(): Promise<void>;
  minimieren(): Promise<void>;
  maximieren(an: boolean): Promise<void>;
  istMaximiert(): Promise<boolean>;
  vollbildUmschalten(): Promise<void>;
  /** Also brings a page back whose process has ended. */
  neuLaden(): Promise<void>;
  /** Opens the developer tools, or closes them. */
  entwicklerwerkzeuge(): Promise<void>;
  /** The page's picture as a PNG, at most `hoechstBreite` pixels wide. */
  aufnehmen(hoechstBreite: number): Promise<Buffer>;
  /** Pushes an event to the page; kept until it listens, dropped when it is gone. */
  senden(kanal: string, ...daten: unknown[]): void;
  auf<E extends keyof Fensterereignisse>(
    ereignis: E,
    rueckruf: (...daten: Fensterereignisse[E]) => void,
  ): () => void;
}

export interface Dateifilter {
  name: string;
  /** Endings without the dot; ["*"] for every file. */
  endungen: string[];
}

/** How to ask the user for a folder. */
export interface Ordnerwahl {
  titel?: string;
  /** Dialogs of one sort begin where the last of them ended; the title is the sort when none is named. */
  sorte?: string;
  /** Folder in which the dialog begins instead, if it is there. */
  ab?: string;
}

/** How to ask the user for files that exist. */
export interface Dateiwahl extends Ordnerwahl {
  titel: string;
  filter: Dateifilter[];
  mehrere?: boolean;
}

/** How to ask the user where to save a file. */
export interface Sicherwahl extends Ordnerwahl {
  titel: string;
  /** File name or path that stands there at first. */
  vorschlag: string;
  filter: Dateifilter[];
}

/** What the host gives the shell: the answers to its pages. */
export interface Seitendienst {
  /** One request with one reply; a rejection reaches the page as the bare message. */
  anfrage(von: Fenster, kanal: string, argumente: unknown[]): Promise<unknown>;
  notiz(von: Fenster, kanal: string, argumente: unknown[]): void;
}

/** How the host starts the shell. */
export interface Schalenstart {
  dienst: Seitendienst;
  /** Folder with the built pages. */
  seiten: string;
  /** Address of a development server whose pages stand in for the built ones. */
  entwicklung?: string;
  /** Program of the browser that the user chose; empty for any. */
  browser?: (ordner: Benutzerordner) => Promise<string>;
  /** The user started the program a second time. False lets that start wait for the end of this one. */
  aufZweitenStart: () => boolean;
}
