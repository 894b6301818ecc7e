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

const SPAETER = 'Später noch einmal versuchen.';
const UNLESBAR =
  'Diese Seite kann nicht gelesen werden. Meist hilft ein neueres yt-dlp – Seiten ändern sich, Velmo kann dafür nicht garantieren.';

/** What yt-dlp complains about, in any of its versions. The first row that fits decides. */
const GRUENDE: readonly [RegExp, Linkgrund, string][] = [
  [
    /\bdrm\b|widevine|fairplay/,
    'geschuetzt',
    'Dieser Inhalt ist kopiergeschützt. Velmo umgeht keinen Kopierschutz.',
  ],
  [
    /not a bot|captcha|rate-limited|http error 429/,
    'netz',
    `Die Seite nimmt gerade keine weiteren Abrufe an. ${SPAETER}`,
  ],
  [
    /age[ -]restricted|confirm your age/,
    'gesperrt',
    'Dieser Inhalt ist altersbeschränkt und ohne Anmeldung nicht abrufbar.',
  ],
  [
    /sign in|log(ged)?[ -]?in\b|private video|members[ -]only|\bpaid\b|subscriber|purchase|registered users|--cookies|--username|http error 401/,
    'gesperrt',
    'Dieser Inhalt ist nicht frei zugänglich (Anmeldung, Mitgliedschaft oder Kauf nötig). Velmo umgeht das nicht.',
  ],
  [
    /geo.?restrict|in your country|from your location|http error 451/,
    'gesperrt',
    'Dieser Inhalt ist in deinem Land nicht abrufbar.',
  ],
  [
    /not currently live|is offline|will begin|not (yet )?started|premieres? in/,
    'live',
    'Dort läuft gerade nichts, oder es ist erst angekündigt.',
  ],
  [
    /unsupported url|no video formats|format is not available|unable to extract|http error 403/,
    'veraltet',
    UNLESBAR,
  ],
  [/http error (408|5\d\d)/, 'netz', `Die Seite hat gerade selbst eine Störung. ${SPAETER}`],
  [
    /transporterror|urlopen error|temporary failure|getaddrinfo|network|timed out|connect|resolve host|not known|more expected/,
    'netz',
    'Keine Verbindung. Netzwerk prüfen und noch einmal versuchen.',
  ],
  [
    /http error 4\d\d|not found|removed|unavailable|no longer available|terminated/,
    'weg',
    'Dahinter liegt nichts (mehr).',
  ],
  [/no space left|enospc/, 'platte', 'Auf der Platte ist kein Platz mehr.'],
  [/unable to obtain file audio codec/, 'unbekannt', 'In der Datei ist keine Tonspur.'],
  // It asks for a report whenever a page isn't what it was.
  [/please report this issue/, 'veraltet', UNLESBAR],
];

const SATZ_HOECHSTENS = 200;
/** Addresses and names of films in a complaint say nothing about the reason, whatever words are in them. */
const NAMEN = /^error: (\[[^\]]*\] )?(\S+: )?|https?:\/\/\S+/gm;

/** Reads from the complaint of the download program why it failed. */
export function grundDeuten(text: string): Linkfehler {
  const klage = text.toLowerCase().replace(NAMEN, '');
  for (const [worte, art, satz] of GRUENDE) if (worte.test(klage)) return new Linkfehler(art, satz);
  const zeilen = text.split(/\r?\n|\r/).filter((zeile) => zeile.trim());
  const letzte = zeilen.findLast((zeile) => zeile.startsWith('ERROR:')) ?? zeilen.at(-1);
  const worte = letzte?.replace('ERROR:', '').trim().slice(0, SATZ_HOECHSTENS);
  return new Linkfehler('unbekannt', worte ? `yt-dlp meldet: „${worte}"` : 'Unbekannter Fehler');
}
