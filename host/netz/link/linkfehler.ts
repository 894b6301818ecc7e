import type { Linkgrund } from '../../../src/lib/link/typen.ts';

/** An import that can't go on, with the sentence that the user reads. */
export class Linkfehler extends Error {
  constructor(
    readonly grundArt: Linkgrund,
    satz: string,
  ) {
    super(satz);
  }
}

const GRUENDE: readonly [RegExp, Linkgrund, string][] = [
  [
    /drm|widevine|fairplay/,
    'geschuetzt',
    'Dieser Inhalt ist kopiergeschützt. Velmo umgeht keinen Kopierschutz.',
  ],
  [
    /sign in|login required|private video|members[ -]only|paid|subscriber|purchase|registered users|--cookies/,
    'gesperrt',
    'Dieser Inhalt ist nicht frei zugänglich (Anmeldung, Mitgliedschaft oder Kauf nötig). Velmo umgeht das nicht.',
  ],
  [
    /age[ -]restricted|confirm your age/,
    'gesperrt',
    'Dieser Inhalt ist altersbeschränkt und ohne Anmeldung nicht abrufbar.',
  ],
  [
    /unsupported url|no video formats|unable to extract|http error 403/,
    'veraltet',
    'Diese Seite kann nicht gelesen werden. Meist hilft ein neueres yt-dlp – Seiten ändern sich, Velmo kann dafür nicht garantieren.',
  ],
  [
    /geo.?restrict|in your country|from your location/,
    'gesperrt',
    'Dieser Inhalt ist in deinem Land nicht abrufbar.',
  ],
  [/http error 4(?!29)\d\d|not found|removed|unavailable/, 'weg', 'Dahinter liegt nichts (mehr).'],
  [
    /temporary failure|getaddrinfo|network|timed out|connection (reset|refused)|resolve host|not known/,
    'netz',
    'Keine Verbindung. Netzwerk prüfen und noch einmal versuchen.',
  ],
  [/unable to obtain file audio codec/, 'unbekannt', 'In der Datei ist keine Tonspur.'],
  [
    /http error 429/,
    'netz',
    'Die Seite nimmt gerade keine weiteren Abrufe an. Später noch einmal versuchen.',
  ],
  [/no space left|enospc/, 'platte', 'Auf der Platte ist kein Platz mehr.'],
];

const SATZ_HOECHSTENS = 200;

/** Reads from the complaint of the download program why it failed. */
export function grundDeuten(text: string): Linkfehler {
  const klein = text.toLowerCase();
  for (const [worte, art, satz] of GRUENDE) if (worte.test(klein)) return new Linkfehler(art, satz);
  const letzte = text
    .split(/\r?\n|\r/)
    .findLast((zeile) => zeile.trim())
    ?.trim();
  return new Linkfehler('unbekannt', letzte?.slice(0, SATZ_HOECHSTENS) || 'Unbekannter Fehler');
}
