/** An update file or a set of parts that lies on this machine. */
export interface Updatefund {
  pfad: string;
  name: string;
  version: string;
  /** When it was last changed, in milliseconds. */
  zeit: number;
  art: 'teile' | 'exe' | 'dmg' | 'zip';
}

/** What the program says about itself before an update. */
export interface Updateinfo {
  version: string;
  status: string;
  installiert: boolean;
  system: string;
  /** Where update files are looked for, the user's downloads first. */
  ordner: string[];
}

/** Hears how far an update is. */
export type Melder = (text: string, prozent: number) => void;

/** What each step of applying an update gets. */
export interface Einspiellauf {
  melde: Melder;
  signal: AbortSignal;
}

/** How an update was applied. */
export interface Einspielergebnis {
  art: 'setup' | 'dmg' | 'mac-app' | 'quelle' | 'updater' | 'manuell';
  /** The program ends or starts anew by itself. */
  neustart: boolean;
  /** What the user has to do now. */
  hinweis?: string;
  /** The version that now lies in the program's folder. */
  version?: string;
}

/** A package that a source offers for this computer. */
export interface Updatepaket {
  name: string;
  url: string;
  /** 0 when the source doesn't say. */
  bytes: number;
  /** Hexadecimal. */
  sha256?: string;
  /** Base64. */
  sha512?: string;
}

/** What an online source said about the newest version. */
interface Updatestand {
  version: string | null;
  /** The running version. */
  jetzt: string;
  neuer: boolean;
  datum: string | null;
  notizen: string;
  hinweise: string[];
  /** The platform's own updater can load this version. */
  offiziellMoeglich: boolean;
  /** The program runs from its source folder, into which only an archive on this machine can bring a new version. */
  nurAusDatei?: boolean;
}

/** Answer of the program's own feed. */
export interface Feedstand extends Updatestand {
  feed: string;
  schluessel: string | null;
  paket: Updatepaket | null;
}

/** Answer of a repository's newest release. */
export interface Releasestand extends Updatestand {
  owner: string;
  repo: string;
  anhang: Updatepaket | null;
}

/** Answer of an online check, with its source. */
export type Onlinestand = ({ quelle: 'web' } & Feedstand) | ({ quelle: 'gh' } & Releasestand);

/** A package that lies on this machine as its source promised it. */
export interface Ladeergebnis {
  /** "updater" applies itself when the program ends, at the latest; "ersatz" waits to be applied. */
  weg: 'updater' | 'ersatz';
  pfad: string;
  bytes: number;
}

/** Package for one system in an update manifest. */
export interface Manifesteintrag {
  url: string;
  sha256?: string;
  bytes?: number;
}

/** Answer of a manifest check. */
export interface Manifeststand {
  version: string;
  jetzt: string;
  datum: string | null;
  neues: string[];
  neuer: boolean;
  eintrag: Manifesteintrag | null;
  /** Why there is nothing for this computer. */
  fehlt: string | null;
}

/** Bytes of a running download; `gesamt` is 0 while unknown. */
export interface Ladestand {
  geladen: number;
  gesamt: number;
}
