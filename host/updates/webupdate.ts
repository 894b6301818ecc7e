/*
 * Asks an update address for its newest version and turns the answer into a state that callers can
 * show and act on. pruefen settles the address, reads the JSON there, picks the entry for this
 * machine and collects hints where a version or package is missing. paketZu later takes that same
 * state, without reading the feed's JSON again, and has the package confirmed against a
 * description under the same address. Both requests share the limits and headers in WAHL.
 */
import { basename } from 'node:path/win32';
import { istDatensatz } from '../../src/lib/datensatz.ts';
import { vergleicheFassungen } from '../../src/lib/updates/fassungen.ts';
import { FEED, istVergeben } from '../../src/lib/updates/feed.ts';
import type { Feedstand, Updatepaket } from '../../src/lib/updates/typen.ts';
import { alsDatensatz, alsText, alsZahl } from '../eingang.ts';
import { type Fehlerworte, jsonLesen, textHolen } from './anfrage.ts';
import { beschreibungsname, bestaetigt } from './beschreibung.ts';
import type { Paketangaben } from './paket.ts';
import type { Updateumgebung } from './umgebung.ts';

/** The program's own feed: its `latest.json` names the newest version and a package for each system. */

const WORTE: Fehlerworte = {
  still: 'Die Update-Adresse antwortet nicht.',
  zuGross: 'Antwort zu groß.',
  status: (status) => `Die Update-Adresse antwortet mit ${status}.`,
};
/** The feed is asked in the background, where nobody waits long for it. */
const WAHL = {
  stilleMs: 8000,
  grenze: 512 * 1024,
  worte: WORTE,
  kopf: { 'user-agent': 'Velmo-Updater', 'cache-control': 'no-cache', pragma: 'no-cache' },
};
const NOTIZEN = 4000;

const PLATTFORMEN = { win: 'Windows', 'mac-arm64': 'Mac mit Apple Silicon', 'mac-x64': 'Mac mit Intel' };
type Plattform = keyof typeof PLATTFORMEN;

/** The feed's key for a machine; null where it has no packages. */
export function plattformSchluessel({ system, prozessor }: Updateumgebung): Plattform | null {
  // The processor counts only on a Mac: Windows has one key for all, and a Mac that isn't arm64
  // gets the x64 one.
  if (system === 'win32') return 'win';
  if (system !== 'darwin') return null;
  return prozessor === 'arm64' ? 'mac-arm64' : 'mac-x64';
}

/** Reads what the feed at the base address offers; the built-in one without an address. */
export async function pruefen(adresse: string, umgebung: Updateumgebung): Promise<Feedstand> {
  // Exactly one slash ends the address, since file names are appended directly: "a/b" and "a/b//"
  // both become "a/b/".
  const feed = (adresse || process.env.VELMO_FEED || FEED).replace(/\/*$/, '/');
  if (!istVergeben(feed))
    throw new Error(
      'Neue Fassungen stehen noch nicht im Netz. Hast du eine Update-Datei bekommen, nimm unten „Datei wählen…".',
    );
  // The changing time in the query keeps a cache from answering with an older state.
  const angaben = jsonLesen(
    await textHolen(`${feed}latest.json?t=${Date.now()}`, WAHL),
    'Die Update-Adresse liefert keine lesbaren Angaben. Stimmt die Adresse?',
  );
  const version = alsText(angaben.version);
  const schluessel = plattformSchluessel(umgebung);
  // Null both for a system without a key and for a key without a record in the feed.
  const paket = schluessel && paketAus(alsDatensatz(angaben.plattformen)[schluessel], feed);

  const hinweise: string[] = [];
  if (!version) hinweise.push('Auf der Website ist noch keine Fassung veröffentlicht.');
  // Packages are for a program that was installed.
  else if (umgebung.installiert && !schluessel)
    hinweise.push('Für dieses Betriebssystem werden keine fertigen Pakete angeboten.');
  else if (umgebung.installiert && schluessel && !paket)
    hinweise.push(
      `In Fassung ${version} ist kein Paket für ${PLATTFORMEN[schluessel]} hinterlegt. Es wird nichts heruntergeladen.`,
    );

  // A missing version never counts as newer. A newer one may still come without a package, so
  // `neuer` alone doesn't mean that it can be installed.
  return {
    feed,
    version: version || null,
    jetzt: umgebung.jetzt,
    neuer: version !== '' && vergleicheFassungen(version, umgebung.jetzt) > 0,
    datum: alsText(angaben.zeit).slice(0, 10) || null,
    notizen: alsText(angaben.notizen).slice(0, NOTIZEN),
    schluessel,
    paket,
    offiziellMoeglich: !!paket && umgebung.installiert,
    nurAusDatei: !umgebung.installiert,
    hinweise,
  };
}

function paketAus(eintrag: unknown, feed: string): Updatepaket | null {
  if (!istDatensatz(eintrag)) return null;
  // The Windows variant cuts at both kinds of slash on every system, so "x\y/a.zip" leaves "a.zip"
  // and no folder gets into the name.
  const name = basename(alsText(eintrag.datei));
  const url = alsText(eintrag.url) || feed + encodeURIComponent(name);
  return { name, url, bytes: alsZahl(eintrag.bytes), sha512: alsText(eintrag.sha512) };
}

/** The package that a check has named, confirmed by the description beside it. */
export async function paketZu(
  stand: Feedstand,
  umgebung: Updateumgebung,
  signal: AbortSignal,
): Promise<Paketangaben> {
  const { feed, version, schluessel, paket } = stand;
  if (!paket || !version) {
    // The key is null on systems without packages, which have no name in the table.
    const system = schluessel ? PLATTFORMEN[schluessel as Plattform] : 'dieses System';
    throw new Error(`Für ${system} ist kein passendes Paket vorhanden. Es wurde nichts heruntergeladen.`);
  }
  const geaendert = 'Die Fassung auf der Website hat sich seit der Prüfung geändert.';
  // The signal goes into a copy, so one cancelled call leaves the shared WAHL untouched.
  return bestaetigt(
    { version, paket, adresse: feed + beschreibungsname(umgebung), geaendert },
    { ...WAHL, signal },
  );
}
