/*
 * Fetches a JSON file kept by hand and reduces it to the version it names and the one package that
 * suits this machine. `pruefen` takes the address through `manifestHolen`, which first turns Drive
 * links into something loadable, and then lets `passenderEintrag` choose. A missing package is
 * part of the result, a missing version an error.
 */
import { vergleicheFassungen } from '../../src/lib/updates/fassungen.ts';
import type { Manifesteintrag, Manifeststand } from '../../src/lib/updates/typen.ts';
import { alsDatensatz, alsListe, alsText, alsZahl } from '../eingang.ts';
import { jsonLesen, textHolen } from './anfrage.ts';
import { ausOrdner, driveDateiId, driveDirekt, driveOrdnerId } from './drive.ts';
import type { Updateumgebung } from './umgebung.ts';

/** A `velmo-update.json` that somebody keeps himself, on own web space or on a shared drive. */

const GRENZE = 1024 * 1024;

type Manifest = Record<string, unknown>;

async function manifestHolen(adresse: string): Promise<Manifest> {
  if (!adresse) throw new Error('Keine Update-Adresse eingetragen.');
  const [ordner, datei] = [driveOrdnerId(adresse), driveDateiId(adresse)];
  // A folder link is tried first, then a link to a single Drive file; anything else is taken as a
  // direct address.
  const ziel = ordner ? await ausOrdner(ordner) : datei ? driveDirekt(datei) : adresse;
  const manifest = jsonLesen(
    await textHolen(ziel, { grenze: GRENZE }),
    'Die Update-Datei ist kein gültiges JSON. Liegt unter der Adresse wirklich velmo-update.json?',
  );
  if (!manifest.version) throw new Error('In der Update-Datei fehlt „version".');
  return manifest;
}

/** Package for a machine. */
export function passenderEintrag(
  manifest: Manifest,
  { system, prozessor }: Updateumgebung,
): Manifesteintrag | null {
  const mac = prozessor === 'arm64' ? 'mac-arm64' : 'mac-x64';
  // More specific keys come first: an ARM Mac looks for "mac-arm64", then "mac". Any system
  // besides Windows and macOS gets "linux".
  const schluessel = { win32: ['windows', 'win'], darwin: [mac, 'mac'] }[system as 'win32' | 'darwin'] ?? [
    'linux',
  ];
  // The first key that is filled decides. If it has no `url`, the result is null, even when a
  // later key would have one.
  const { url, sha256, bytes } = alsDatensatz(schluessel.map((eines) => manifest[eines]).find(Boolean));
  return alsText(url) ? { url: alsText(url), sha256: alsText(sha256), bytes: alsZahl(bytes) } : null;
}

/** Reads what a manifest offers. Here a pre-release counts as newer than its release. */
export async function pruefen(adresse: string, umgebung: Updateumgebung): Promise<Manifeststand> {
  const manifest = await manifestHolen(adresse.trim());
  const { jetzt, system, prozessor } = umgebung;
  // Someone may write the version as a number: 9.1 becomes "9.1".
  const version = String(manifest.version);
  const eintrag = passenderEintrag(manifest, umgebung);
  // `neuer` doesn't depend on `eintrag`, so a newer version can be reported together with the
  // sentence in `fehlt`. Empty entries in `neues` are dropped.
  return {
    version,
    jetzt,
    datum: alsText(manifest.datum) || null,
    neues: alsListe(manifest.neues).flatMap((eines) => alsText(eines) || []),
    neuer: vergleicheFassungen(version, jetzt, Number.POSITIVE_INFINITY) > 0,
    eintrag,
    fehlt: eintrag ? null : `Für ${system}/${prozessor} ist in der Update-Datei kein Paket eingetragen.`,
  };
}
