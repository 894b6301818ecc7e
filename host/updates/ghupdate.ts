/*
 * Finds out what the latest release of a GitHub repository offers this machine, and later names
 * the package to load from it. `pruefen` comes first: it parses the repository, fetches the
 * release, reads a version from it and picks the attachment that fits system and processor. Its
 * result goes into `paketZu`, which does not ask for the release again but works with the version
 * and attachment found then. The module keeps no state between the two, so the caller has to hold
 * on to that result. What the user can act on is thrown as a finished German sentence.
 */
import { extname } from 'node:path';
import { fehlerworte } from '../../src/lib/fehlerworte.ts';
import { vergleicheFassungen } from '../../src/lib/updates/fassungen.ts';
import type { Releasestand, Updatepaket } from '../../src/lib/updates/typen.ts';
import { alsDatensatz, alsListe, alsText, alsZahl } from '../eingang.ts';
import { jsonLesen, textHolen } from './anfrage.ts';
import { beschreibungsname, bestaetigt } from './beschreibung.ts';
import type { Paketangaben } from './paket.ts';
import type { Updateumgebung } from './umgebung.ts';

/** Releases of a public GitHub repository: the source to ask when the own feed has nothing. */

const NOTIZEN = 4000;
/**
 * Read at each call and not once at import, so that a value set after the module was loaded still
 * counts. An empty value falls back to the public address as well.
 */
const api = () => process.env.VELMO_GH_API || 'https://api.github.com';

interface Repository {
  owner: string;
  repo: string;
}

/**
 * The second group is lazy so that a trailing ".git" stays out of the name; a greedy one would
 * swallow it, since dots are allowed there.
 */
const PAAR = String.raw`([\w.-]+)/([\w.-]+?)(?:\.git)?`;
/**
 * The second form is anchored at both ends, so a link to some other host does not pass for
 * "owner/repository": its colon fits neither group.
 */
const FORMEN = [new RegExp(String.raw`github\.com[/:]+${PAAR}(?:[/#?]|$)`, 'i'), new RegExp(`^${PAAR}$`)];

/** The repository that a text names: "owner/repository", or any link to it. */
export function repoAus(text: string): Repository | null {
  const [, owner, repo] = FORMEN.map((form) => text.trim().match(form)).find(Boolean) ?? [];
  return owner && repo ? { owner, repo } : null;
}

type Release = Record<string, unknown>;

async function releaseHolen({ owner, repo }: Repository): Promise<Release> {
  const adresse = `${api()}/repos/${owner}/${repo}/releases/latest`;
  // Only the wording of the failure tells the cases apart: a free-standing 404 means that there is
  // no release to be seen, and anything else gets the general sentence with the cause in it.
  const text = await textHolen(adresse).catch((fehler) => {
    const meldung = fehlerworte(fehler);
    throw new Error(
      /\b404\b/.test(meldung)
        ? `Unter „${owner}/${repo}" gibt es kein Release. Lege zuerst eines an – oder prüfe den Repository-Namen und ob das Repository öffentlich ist.`
        : `Das Release ließ sich nicht abrufen (${meldung}). Stimmt der Repository-Name, ist das Repository öffentlich und gibt es dort schon ein Release?`,
    );
  });
  const release = jsonLesen(text, 'GitHub hat keine gültige Antwort geschickt.');
  const meldung = alsText(release.message);
  // An answer can be valid JSON and still be an error, recognised by a `message` without a
  // `tag_name`. A release that happens to carry both passes.
  if (meldung && !release.tag_name)
    throw new Error(
      meldung === 'Not Found'
        ? 'Dort gibt es kein Release. Lege zuerst eines an – oder prüfe den Repository-Namen.'
        : `GitHub meldet: ${meldung}`,
    );
  return release;
}

/** The number in a release's tag, or in its name when it has no tag. */
export const versionAusRelease = ({ tag_name, name }: Release): string | null =>
  (alsText(tag_name) || alsText(name)).match(/\d+\.\d+(\.\d+)?/)?.[0] ?? null;

function anhaenge({ assets }: Release): Updatepaket[] {
  // A digest such as "sha256:ab12" is cut down to "ab12". A missing one, or one of another kind,
  // leaves `sha256` undefined, so nothing downstream may rely on its being there.
  return alsListe(assets)
    .map(alsDatensatz)
    .map(({ name, browser_download_url, size, digest }) => ({
      name: alsText(name),
      url: alsText(browser_download_url),
      bytes: alsZahl(size),
      sha256: alsText(digest).match(/^sha256:(.+)/)?.[1],
    }));
}

/** The file for a machine. Disk images are for installing by hand. */
export function passenderAnhang(release: Release, { system, prozessor }: Updateumgebung): Updatepaket | null {
  // Compares with the lower-cased extension, so `endung` has to be given in lower case and with
  // its dot.
  const mit = (endung: string) =>
    anhaenge(release).filter(({ name }) => extname(name).toLowerCase() === endung);
  if (system === 'win32') {
    const programme = mit('.exe');
    // A release may hold other programs too. Of "tool.exe" and "velmo-setup.exe" the second is
    // taken although it comes later; without a setup in the name the first EXE has to do.
    return programme.find(({ name }) => /setup/i.test(name)) ?? programme[0] ?? null;
  }
  if (system !== 'darwin') return mit('.appimage')[0] ?? null;
  const fuerArm = ({ name }: Updatepaket) => /arm64|aarch64|applesilicon/i.test(name);
  const archive = mit('.zip');
  const fuerIntel = archive.find((anhang) => !fuerArm(anhang)) ?? null;
  // An ARM Mac prefers an archive marked for ARM and falls back to an unmarked one. The reverse
  // never happens: with only "velmo-arm64.zip" in the release, an Intel Mac gets null.
  return (prozessor === 'arm64' && archive.find(fuerArm)) || fuerIntel;
}

/** Reads what the newest release of a repository offers. */
export async function pruefen(repoText: string, umgebung: Updateumgebung): Promise<Releasestand> {
  const { system, prozessor, jetzt, installiert } = umgebung;
  const repository = repoAus(repoText);
  if (!repository)
    throw new Error('Trag zuerst das GitHub-Repository ein, z. B. „deinname/velmo" oder den Link darauf.');
  const release = await releaseHolen(repository);
  const version = versionAusRelease(release);
  if (!version)
    throw new Error('Aus dem Release lässt sich keine Versionsnummer lesen. Nenne das Tag z. B. „v2.3.0".');
  const anhang = passenderAnhang(release, umgebung);
  const name = beschreibungsname(umgebung);
  // Only the attachment's name is lower-cased, so this match relies on `beschreibungsname` giving
  // lower case.
  const beschrieben = anhaenge(release).some((eintrag) => eintrag.name.toLowerCase() === name);

  // Gathered in any case but handed out only for an installed program; one that runs from its
  // folder gets an empty list.
  const hinweise: string[] = [];
  const mac = system === 'darwin';
  if (!anhang && mac)
    hinweise.push(`Im Release liegt keine Mac-ZIP für ${prozessor === 'arm64' ? 'Apple Silicon' : 'Intel'}.`);
  else if (!anhang) hinweise.push('Im Release liegt keine Setup-EXE.');
  if (!beschrieben) hinweise.push(`Im Release fehlt ${name} – ohne sie kann nur der Ersatzweg laden.`);

  // A missing attachment is no error here: the check still reports the version, with `anhang` null
  // and a hint, and only `paketZu` refuses. `offiziellMoeglich` needs the description, an
  // installed program and Windows or macOS together, so on Linux it is false even when the
  // description is there.
  return {
    ...repository,
    version,
    jetzt,
    neuer: vergleicheFassungen(version, jetzt) > 0,
    datum: alsText(release.published_at).slice(0, 10) || null,
    notizen: alsText(release.body).slice(0, NOTIZEN),
    anhang,
    offiziellMoeglich: beschrieben && installiert && (mac || system === 'win32'),
    nurAusDatei: !installiert,
    hinweise: installiert ? hinweise : [],
  };
}

/** The file that a check has named, confirmed by the description beside it where there is one. */
export async function paketZu(
  stand: Releasestand,
  umgebung: Updateumgebung,
  signal: AbortSignal,
): Promise<Paketangaben> {
  const { version, anhang, offiziellMoeglich } = stand;
  if (!anhang || !version) throw new Error('Im Release liegt keine Datei für dieses System.');
  // Without the official way there is no description to compare with, so the attachment goes out
  // as the check found it, with its digest if the release gave one.
  if (!offiziellMoeglich) return anhang;
  // Resolving against the attachment's address replaces the last part of its path, so the
  // description is sought in the same release folder as the package itself.
  const adresse = new URL(beschreibungsname(umgebung), anhang.url).href;
  const geaendert = 'Das Release hat sich seit der Prüfung geändert.';
  return bestaetigt({ version, paket: anhang, adresse, geaendert }, { signal });
}
