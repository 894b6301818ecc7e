import type { Manifeststand, Onlinestand } from './typen.ts';
import { mbText, notizzeilen } from './worte.ts';

/** A version that a source offers, as the dialog shows it. */
export interface Angebot {
  version: string;
  /** The running version. */
  jetzt: string;
  neuer: boolean;
  datum: string | null;
  /** The file behind it, with its size. */
  datei: string | null;
  neues: string[];
  warnungen: string[];
  /** Size of the download; 0 while unknown. */
  bytes: number;
  /** Nothing can be loaded here: the new version has to come from a file. */
  nurAusDatei: boolean;
  /** Page on which the user finds that file; null where nobody knows one. */
  seite: string | null;
}

const ZEILEN = 8;

/** What the program's own feed or a repository's release offers. */
export function onlineAngebot(stand: Onlinestand): Angebot {
  const { version, jetzt, neuer, datum, notizen, hinweise } = stand;
  // The files of the own feed have technical names that tell nobody anything.
  const anhang = stand.quelle === 'gh' ? stand.anhang : null;
  return {
    version: version ?? '',
    jetzt,
    neuer: neuer && !!version,
    datum,
    datei: anhang && [anhang.name, anhang.bytes && mbText(anhang.bytes)].filter(Boolean).join(' · '),
    neues: notizzeilen(notizen, ZEILEN),
    warnungen: hinweise,
    nurAusDatei: stand.nurAusDatei === true,
    seite: stand.quelle === 'gh' ? `github.com/${stand.owner}/${stand.repo}/releases` : null,
    bytes: (stand.quelle === 'gh' ? stand.anhang : stand.paket)?.bytes ?? 0,
  };
}

/** What a manifest offers that someone keeps himself. */
export function manifestAngebot({ neues, eintrag, fehlt, ...stand }: Manifeststand): Angebot {
  return {
    version: stand.version,
    jetzt: stand.jetzt,
    neuer: stand.neuer,
    datum: stand.datum,
    datei: null,
    neues: neues.slice(0, ZEILEN),
    warnungen: fehlt ? [fehlt] : [],
    nurAusDatei: false,
    seite: null,
    bytes: eintrag?.bytes ?? 0,
  };
}
