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
    /sign in|login required|private video|members[ -]only|paid|subscriber|purchase/,
    'gesperrt',
    'Dieser Inhalt ist nicht frei zugänglich (Anmeldung, Mitgliedschaft oder Kauf nötig). Velmo umgeht das nicht.',
  ],
  [
    /age[ -]restricted|confirm your age/,
    'gesperrt',
    'Dieser Inhalt ist altersbeschränkt und ohne Anmeldung nicht abrufbar.',
  ],
  [
    /unsupported url|no video formats|unable to extract/,
    'veraltet',
    'Diese Seite kann nicht gelesen werden. Meist hilft ein neueres yt-dlp – Seiten ändern sich, Velmo kann dafür nicht garantieren.',
  ],
  [/http error 4\d\d|not found|removed|unavailable/, 'weg', 'Dahinter liegt nichts (mehr).'],
  [
    /temporary failure|getaddrinfo|network|timed out|connection reset|resolve host/,
    'netz',
    'Keine Verbindung. Netzwerk prüfen und noch einmal versuchen.',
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
