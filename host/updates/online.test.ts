/*
 * Runs the online updates from check to application against a local server, with real files in a
 * temporary folder; only the installing itself is replaced. `feedMit`, `releaseMit` and
 * `manifestMit` lay out what the server offers, and `aktualisieren` goes through check and load
 * and boils the outcome down to one string, a file name or an error sentence, which the tables
 * compare. Server, folder variable and mock are shared by the tests, so `beforeEach` has to reset
 * them before a test lays out anything.
 */
import { createHash, randomBytes } from 'node:crypto';
import { mkdtempSync, readdirSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterAll, beforeAll, beforeEach, expect, it, test, vi } from 'vitest';
import { fehlerworte } from '../../src/lib/fehlerworte.ts';
import type { Netzweg } from '../../src/lib/updates/netzstand.ts';
import { type Netzinhalt, netzserver } from '../../tests/netzserver.ts';
import type { Programm } from '../programm.ts';
import type { Schale } from '../schale/schale.ts';
import { spieleEin } from './einspielen.ts';
import { onlineupdates } from './online.ts';
import type { Updateumgebung } from './umgebung.ts';
import { jetztEinspielen, vorgemerktesEinspielen } from './vormerken.ts';

// Vitest lifts this call above the imports, so the modules under test get the replacement too.
// Nothing is installed; the calls are merely recorded.
vi.mock('./einspielen.ts', () => ({ spieleEin: vi.fn(async () => ({ art: 'setup', neustart: true })) }));
/**
 * The second argument of each call is the path of the package.
 */
const eingespielt = () => vi.mocked(spieleEin).mock.calls.map(([, pfad]) => pfad);

/**
 * Random bytes, large enough to be cut off after a first part of 100,000.
 */
const paket = randomBytes(300_000);
const summe = (art: string, form: 'hex' | 'base64') => createHash(art).update(paket).digest(form);
/**
 * The feed promises a SHA-512 in Base64, releases and manifests a SHA-256 in hexadecimal, so both
 * are needed of the same bytes.
 */
const [sha256, sha512] = [summe('sha256', 'hex'), summe('sha512', 'base64')];
const VERWORFEN = 'Die Datei wurde verworfen, deine Installation bleibt unverändert.';
/**
 * The machine that tests start from: version 2.3.0, installed, on Windows. Others change single
 * fields of it.
 */
const windows: Updateumgebung = { jetzt: '2.3.0', installiert: true, system: 'win32', prozessor: 'x64' };
const mac: Updateumgebung = { ...windows, system: 'darwin', prozessor: 'arm64' };

let netz: Awaited<ReturnType<typeof netzserver>>;
let ordner: string;
/**
 * Gives an instance with its own offers and loaded packages, as after a fresh start. It reads
 * `ordner` when called, so it belongs inside a test, after the folder has been made.
 */
const neue = (umgebung: Partial<Updateumgebung> = {}, dazu: Partial<Schale> = {}) => {
  const schale = {
    ordner: { daten: ordner, dokumente: ordner, downloads: join(ordner, 'Downloads'), temp: ordner },
    ...dazu,
  };
  return onlineupdates({ schale } as unknown as Programm, { ...windows, ...umgebung });
};

/** Everything that lies in the user's folder, but for the settings. */
const dateien = () =>
  readdirSync(ordner, { recursive: true, withFileTypes: true })
    .filter((eintrag) => eintrag.isFile() && eintrag.name !== 'einstellungen.json')
    .map(({ parentPath, name }) => join(parentPath, name).slice(ordner.length + 1));

beforeAll(async () => {
  netz = await netzserver();
  // Takes effect although the modules are already loaded, because the address of the API is looked
  // up at each request.
  vi.stubEnv('VELMO_GH_API', netz.adresse);
});
afterAll(() => {
  vi.unstubAllEnvs();
  netz.schliessen();
});
beforeEach(() => {
  // A fresh folder for each test, so that no package loaded earlier can be mistaken for a new one.
  ordner = mkdtempSync(join(tmpdir(), 'netzupdate-'));
  const einstellungen = {
    updateFeed: `${netz.adresse}/feed`,
    updateQuelle: `${netz.adresse}/velmo-update.json`,
  };
  writeFileSync(join(ordner, 'einstellungen.json'), JSON.stringify(einstellungen));
  // The server lives through the whole run, so its contents and its list of requests are emptied
  // here; a test that lays out nothing finds nothing there.
  for (const pfad of Object.keys(netz.inhalte)) delete netz.inhalte[pfad];
  netz.gefragt.length = 0;
  // Forgets the recorded calls but keeps the replacement function.
  vi.mocked(spieleEin).mockClear();
  // Vitest runs a function returned from here after the test, whether it passed or not.
  return () => rmSync(ordner, { recursive: true, force: true });
});

/** A feed with one version, whose package is called `datei`. */
function feedMit(
  version: string,
  { datei = 'Velmo Setup.exe', inhalt = paket as Netzinhalt, ...angaben } = {},
): void {
  // Size and digest describe the whole `paket` whatever `inhalt` is, so a different `inhalt` makes
  // the server break the feed's promise. Further fields in `angaben` override those of the entry.
  const url = `${netz.adresse}/paket`;
  const eintrag = { datei, url, bytes: paket.length, sha512, ...angaben };
  // The description knows the file by its bare name: "../../x.zip" becomes "x.zip".
  const beschrieben = { url: datei.split('/').at(-1), sha512, size: paket.length };
  // Assigning over what is there lets a second call replace the first version, as if the website
  // had moved on between two steps.
  Object.assign(netz.inhalte, {
    '/feed/latest.json': { version, plattformen: { win: eintrag, 'mac-arm64': eintrag } },
    '/feed/latest.yml': Buffer.from(`version: ${version}\nfiles:\n  - ${JSON.stringify(beschrieben)}\n`),
    '/feed/latest-mac.yml': { version, files: [beschrieben] },
    '/paket': inhalt,
  });
}

/** A package of which only the beginning comes. */
const halb: Netzinhalt = (_anfrage, antwort) => {
  // Announces 300,000 bytes, sends 100,000 and never ends the answer, so the connection stays open
  // and silent.
  antwort.writeHead(200, { 'content-length': paket.length });
  antwort.write(paket.subarray(0, 100_000));
};
const abgerissen: Netzinhalt = (_anfrage, antwort) => {
  antwort.writeHead(200, { 'content-length': paket.length });
  // Destroyed only in the callback of the write, so that the first part is handed over before the
  // connection breaks.
  antwort.write(paket.subarray(0, 100_000), () => antwort.destroy());
};

/** Checks, loads and gives what came of it: the one file that lies there then, or the sentence. */
async function aktualisieren(
  weg: Netzweg,
  umgebung: Partial<Updateumgebung> = {},
  dazwischen = () => {},
): Promise<string> {
  // A new instance each time, so that the load can rest only on the check made just below.
  const updates = neue(umgebung);
  try {
    // The empty address makes the manifest check use `updateQuelle` from the settings.
    await (weg === 'gh' ? updates.pruefen('name/velmo') : updates.manifestPruefen(''));
    // The moment between check and load, where a test can change what the server offers.
    dazwischen();
    const { pfad } = await updates.laden(weg, () => {});
    expect(readFileSync(pfad).equals(paket)).toBe(true);
    // Exactly one file may lie there: neither a part file nor a second package is left over.
    expect(dateien()).toEqual([pfad.slice(ordner.length + 1)]);
    return pfad.split('/').at(-1)!;
  } catch (fehler) {
    // Whatever the failure was, no trace of the download may remain.
    expect(dateien()).toEqual([]);
    return fehlerworte(fehler);
  }
}

/**
 * Lacks the first byte and so has 299,999.
 */
const kurz = paket.subarray(1);
/**
 * Has to be a copy, or the change below would spoil `paket` itself. Flipping one bit keeps the
 * length and is sure to alter the byte, so only a digest can notice it.
 */
const falsch = Buffer.from(paket);
falsch[77]! ^= 1;

// A row holds a name, what to lay out, the changes to the machine and the expected string. "2.3"
// counts as equal to the installed 2.3.0. Of the name "../../x.zip" only the ending survives,
// because the local name is built from version, system and processor.
test.each<[string, () => void, Partial<Updateumgebung>, string]>([
  ['a newer version', () => feedMit('9.1.0'), {}, 'Velmo-9.1.0-win32-x64.exe'],
  ['a newer version', () => feedMit('9.1.0', { datei: 'Velmo.zip' }), mac, 'Velmo-9.1.0-darwin-arm64.zip'],
  ['the same version', () => feedMit('2.3'), {}, 'Es gibt nichts Neueres zu laden.'],
  ['an older version', () => feedMit('2.2.9'), {}, 'Es gibt nichts Neueres zu laden.'],
  [
    'no package for this system',
    () => feedMit('9.1.0'),
    { system: 'linux' },
    'Für dieses System ist kein passendes Paket vorhanden. Es wurde nichts heruntergeladen.',
  ],
  [
    'no package for this processor',
    () => feedMit('9.1.0'),
    { ...mac, prozessor: 'x64' },
    'Für Mac mit Intel ist kein passendes Paket vorhanden. Es wurde nichts heruntergeladen.',
  ],
  [
    'a program in its source folder',
    () => feedMit('9.1.0'),
    { installiert: false },
    'Velmo läuft aus dem Quellordner. Updates werden nur in der installierten Fassung eingespielt.',
  ],
  [
    'a package one byte short',
    () => feedMit('9.1.0', { inhalt: kurz }),
    {},
    `Der Download ist unvollständig (299999 statt 300000 Bytes). ${VERWORFEN}`,
  ],
  [
    'a package with one byte changed',
    () => feedMit('9.1.0', { inhalt: falsch }),
    {},
    `Die Prüfsumme der geladenen Datei stimmt nicht. ${VERWORFEN}`,
  ],
  [
    'a name that leads elsewhere',
    () => feedMit('9.1.0', { datei: '../../x.zip' }),
    {},
    'Velmo-9.1.0-win32-x64.zip',
  ],
  [
    'a package that moves on for ever',
    () => feedMit('9.1.0', { inhalt: { nach: '/paket' } }),
    {},
    'Zu viele Weiterleitungen',
  ],
  [
    'a package that breaks off',
    () => feedMit('9.1.0', { inhalt: abgerissen }),
    {},
    'Die Verbindung ist abgerissen. Versuch es noch einmal.',
  ],
  [
    'a package that leads away from https',
    () => feedMit('9.1.0', { inhalt: { nach: 'http://velmo.invalid/x.exe' } }),
    {},
    'velmo.invalid antwortet nur unverschlüsselt; von dort lädt Velmo nichts.',
  ],
])('the own feed with %s', async (_name, anlegen, umgebung, erwartet) => {
  // Laid out here and not in the table, since the server doesn't run yet when the table is built
  // and `beforeEach` would empty it anyway.
  anlegen();
  expect(await aktualisieren('gh', umgebung)).toBe(erwartet);
});

it('loads nothing from a feed that has changed since the check', async () => {
  feedMit('9.1.0');
  // The check sees 9.1.0, and 9.2.0 takes its place before the load. The load must refuse, not
  // quietly fetch a version that the user wasn't shown.
  expect(await aktualisieren('gh', {}, () => feedMit('9.2.0'))).toBe(
    'Die Fassung auf der Website hat sich seit der Prüfung geändert. Bitte erneut nach Updates suchen.',
  );
  // The refusal has to come before the package is asked for, not after a wasted download.
  expect(netz.gefragt).not.toContain('/paket');
});

/** A repository with one release, which has no description of its files. */
function releaseMit(
  tag: string,
  inhalt: Netzinhalt = paket,
  name = 'velmo-setup.exe',
  digest = `sha256:${sha256}`,
): void {
  // Both attachments lead to the same bytes and differ in name only.
  const anhang = (eines: string) => ({
    name: eines,
    browser_download_url: `${netz.adresse}/paket`,
    size: paket.length,
    digest,
  });
  // "tool.exe" stands first, so taking simply the first EXE would be the wrong choice. No feed is
  // laid out, which is what makes the check turn to the repository.
  netz.inhalte['/repos/name/velmo/releases/latest'] = {
    tag_name: tag,
    assets: [anhang('tool.exe'), anhang(name)],
  };
  netz.inhalte['/paket'] = inhalt;
}
function manifestMit(version: string, inhalt: Netzinhalt = paket, system = 'win'): void {
  // The digest is written in capitals, so the load succeeds only if the comparison ignores case.
  const eintrag = { url: `${netz.adresse}/paket`, sha256: sha256.toUpperCase(), bytes: paket.length };
  netz.inhalte['/velmo-update.json'] = { version, [system]: eintrag };
  netz.inhalte['/paket'] = inhalt;
}

// The same outcomes for releases ("gh") and manifests ("cloud"). A manifest's version is free
// text: "9.1.0/../../x" must end up as part of one file name, with its slashes turned into
// underscores, and not as a path. For "no package for this system" the manifest has only a "mac"
// entry while the machine runs Windows.
test.each<[Netzweg, string, () => void, string]>([
  ['gh', 'a newer version', () => releaseMit('v9.1.0'), 'Velmo-9.1.0-win32-x64.exe'],
  ['gh', 'the same version', () => releaseMit('v2.3'), 'Es gibt nichts Neueres zu laden.'],
  [
    'gh',
    'a file one byte short',
    () => releaseMit('v9.1.0', kurz),
    `Der Download ist unvollständig (299999 statt 300000 Bytes). ${VERWORFEN}`,
  ],
  [
    'gh',
    'one byte changed',
    () => releaseMit('v9.1.0', falsch),
    'Die geladene Datei stimmt nicht mit der Prüfsumme überein – Download abgebrochen.',
  ],
  [
    'gh',
    'no release',
    () => {},
    'Unter „name/velmo" gibt es kein Release. Lege zuerst eines an – oder prüfe den Repository-Namen und ob das Repository öffentlich ist.',
  ],
  ['cloud', 'a newer version', () => manifestMit('9.1.0/../../x'), 'Velmo-9.1.0_.._.._x-win32-x64.exe'],
  ['cloud', 'the same version', () => manifestMit('2.3.0'), 'Es gibt nichts Neueres zu laden.'],
  ['cloud', 'no package for this system', () => manifestMit('9.1.0', paket, 'mac'), 'Kein Paket angegeben.'],
  [
    'cloud',
    'a file one byte short',
    () => manifestMit('9.1.0', kurz),
    `Der Download ist unvollständig (299999 statt 300000 Bytes). ${VERWORFEN}`,
  ],
  [
    'cloud',
    'one byte changed',
    () => manifestMit('9.1.0', falsch),
    'Die geladene Datei stimmt nicht mit der Prüfsumme überein – Download abgebrochen.',
  ],
  [
    'cloud',
    'a web page in place of the file',
    () =>
      manifestMit('9.1.0', (_anfrage, antwort) => antwort.setHeader('content-type', 'text/html').end('<p>')),
    'Die Adresse liefert eine Webseite statt einer Datei. Ist der Link öffentlich freigegeben („Jeder mit dem Link")?',
  ],
])('%s: other sources with %s', async (weg, _name, anlegen, erwartet) => {
  // As above, the content can be laid out only once the test runs.
  anlegen();
  expect(await aktualisieren(weg)).toBe(erwartet);
});

/** Begins to load and waits for the first bytes; `ende` is the sentence of the failure. */
const begonnen = (updates: ReturnType<typeof neue>) =>
  new Promise<{ ende: Promise<unknown> }>((fertig) => {
    // `ende` is wrapped in an object because a promise resolved with another promise would wait
    // for it, and the test needs to act while the load is still running. If the load fails before
    // its first progress report, this never resolves.
    const ende = updates.laden('gh', () => fertig({ ende })).catch(fehlerworte);
  });

it('gives up a server that falls silent in the middle', async () => {
  feedMit('9.1.0', { inhalt: halb });
  const updates = neue();
  // The check is done in real time; the clock is replaced only for the load.
  await updates.pruefen('');
  // Only these two are replaced, so that network and disk go on working while the time limit is
  // under the test's control.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  try {
    const { ende } = await begonnen(updates);
    await expect
      .poll(() => {
        // Moves the clock on by 30 seconds a round, so the limit is reached without waiting for
        // it.
        vi.advanceTimersByTime(30_000);
        // Gives null while the load still runs, so that polling goes on instead of hanging on
        // `ende`. Once `ende` has settled it wins, as it stands first.
        return Promise.race([ende, null]);
      })
      .toBe('Zeitüberschreitung');
  } finally {
    // Also after a failure, or the tests that follow would wait for timers that never fire.
    vi.useRealTimers();
  }
  expect(dateien()).toEqual([]);
});

it('loads one package at a time; a cancel leaves nothing, and the next load gets it whole', async () => {
  // Both ways lead to the same unfinished package, so the first load is sure to be still running
  // when the others are tried.
  manifestMit('9.1.0', halb);
  feedMit('9.1.0', { inhalt: halb });
  const updates = neue();
  // Both sources need an offer of their own, since a load uses only what the check of its own way
  // has named.
  await Promise.all([updates.manifestPruefen(''), updates.pruefen('')]);
  const erster = await begonnen(updates);
  // The lock spans both ways: while "gh" is loading, "cloud" is refused as well.
  for (const weg of ['gh', 'cloud'] as const)
    await expect(updates.laden(weg, () => {})).rejects.toThrow('schon ein Update geladen');
  // Has no effect, because the running load belongs to the other way; the next line is the one
  // that stops it.
  updates.abbrechen('cloud');
  updates.abbrechen('gh');
  expect(await erster.ende).toBe('Abgebrochen');
  expect(dateien()).toEqual([]);

  // The server now has the whole package. No new check is made: a cancelled load leaves the offer
  // standing.
  feedMit('9.1.0');
  const { pfad } = await updates.laden('gh', () => {});
  expect(readFileSync(pfad).equals(paket)).toBe(true);
  // It lies there whole, so that another load needs no network for it.
  netz.gefragt.length = 0;
  // A new check forgets the loaded package, so the load below really runs again and has to
  // recognise the file on the disk.
  await updates.pruefen('');
  await updates.laden('gh', () => {});
  expect(netz.gefragt).not.toContain('/paket');
});

it('applies what was loaded and nothing else', async () => {
  feedMit('9.1.0');
  const updates = neue();
  const einspielen = () => updates.einspielen('gh', () => {}).catch(fehlerworte);
  await updates.pruefen('');
  // A check alone is not enough; there has to be a finished load.
  expect(await einspielen()).toBe('Es wurde noch nichts geladen.');

  const { pfad } = await updates.laden('gh', () => {});
  // Same length, one bit different: the file is changed behind the program's back after it was
  // checked.
  writeFileSync(pfad, falsch);
  expect(await einspielen()).toMatch('nicht mehr die, die geprüft wurde');
  // Stands for the end of the program. The load had marked the file for that moment, and there too
  // the changed file must be turned away.
  await vorgemerktesEinspielen({} as Schale);
  expect(eingespielt()).toEqual([]);

  // With the right bytes back in place the same load can be applied; it needn't be repeated.
  writeFileSync(pfad, paket);
  expect(await einspielen()).toMatchObject({ art: 'setup' });
  // Already applied by hand, so the end of the program must not apply it a second time: the list
  // holds the path once.
  await vorgemerktesEinspielen({} as Schale);
  expect(eingespielt()).toEqual([pfad]);

  // A new check forgets the loaded package, although its file still lies there.
  await updates.pruefen('');
  expect(await einspielen()).toBe('Es wurde noch nichts geladen.');
});

it('a loaded version that the user has not applied is applied when the program ends', async () => {
  feedMit('9.1.0');
  const updates = neue();
  await updates.pruefen('');
  const { pfad } = await updates.laden('gh', () => {});
  // `einspielen` was never called here. The load itself marked the package, which it does only for
  // offers that go the "updater" way.
  await vorgemerktesEinspielen({} as Schale);
  expect(eingespielt()).toEqual([pfad]);

  // A file that the user has applied since is not the older one's to replace.
  await jetztEinspielen({} as Programm, '/neuer.exe', () => {});
  // Adds nothing: the list ends with the file that the user applied, and the older package doesn't
  // come back after it.
  await vorgemerktesEinspielen({} as Schale);
  expect(eingespielt()).toEqual([pfad, '/neuer.exe']);
});

it('a ZIP from a manifest goes into a program that runs from its folder, and is shown where only the user can use it', async () => {
  manifestMit('9.1.0', paket, 'linux');
  const zeigen = vi.fn(async () => {});
  // First a program that runs from its folder, which can unpack a ZIP into itself, then an
  // installed one on Linux, which can't and shows the file instead.
  for (const installiert of [false, true]) {
    const updates = neue({ system: 'linux', installiert }, { imDateimanagerZeigen: zeigen });
    await updates.manifestPruefen('');
    const { pfad } = await updates.laden('cloud', () => {});
    const { art } = await updates.einspielen('cloud', () => {});
    // The calls add up over both rounds. In the second the list of applied files still holds only
    // the path of the first, while the file manager has been called once.
    expect([art, eingespielt(), zeigen.mock.calls]).toEqual(
      installiert ? ['manuell', [pfad], [[pfad]]] : ['setup', [pfad], []],
    );
  }
});

it('an address that is kept free says that there is no source yet, not that the user is offline', async () => {
  // Replaces the settings from `beforeEach` entirely. Names ending in ".invalid" are reserved and
  // never resolve, so the lookup fails just as it would offline, and the message has to tell the
  // two apart.
  writeFileSync(
    join(ordner, 'einstellungen.json'),
    JSON.stringify({ updateFeed: 'https://velmo.invalid/x/' }),
  );
  await expect(neue().pruefen('')).rejects.toThrow('stehen noch nicht im Netz');
});

test('without a connection a check says so, whether a repository is named or not', async () => {
  const datei = join(ordner, 'einstellungen.json');
  // An address on this very machine where no answer is expected, so the test needs no outside
  // network. The empty `ghRepo` stands for a user who has named no repository, and he must hear of
  // the connection, not be asked for one.
  writeFileSync(datei, JSON.stringify({ updateFeed: 'http://127.0.0.1:9', ghRepo: '' }));
  await expect(neue().pruefen('')).rejects.toThrow('Keine Verbindung');
});
