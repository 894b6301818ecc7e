/*
 * Tests the update stores against a fake host whose main calls stay open until a test answers
 * them, so the order of the answers can be chosen. Fake timers cover the delay after the start and
 * the hours between checks. The modules are loaded once and their stores live on from test to
 * test; beforeEach resets only the record of calls, the host's settings and the announced version.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import type { Ergebnis } from '../../lib/ergebnis.ts';
import { netzknopf } from '../../lib/updates/netzstand.ts';
import type { Ladestand, Onlinestand, Updatefund } from '../../lib/updates/typen.ts';
import { einstellungsStore } from '../programm/einstellungsstand.ts';
import { editorStore } from '../store/store.ts';

/**
 * vi.mock is moved above the imports, so its factory can only use values made by vi.hoisted.
 */
const host = vi.hoisted(() => {
  const offen: Record<string, (antwort: unknown) => void> = {};
  /** Answers only when the test says so. */
  const wartet =
    (name: string) =>
    (...argumente: unknown[]) =>
      new Promise((fertig) => {
        // Kept by name alone: a second call of the same method replaces the first resolver, so a
        // test that needs the older one must take it out beforehand.
        offen[name] = fertig;
        host.gefragt.push([name, ...argumente]);
      });
  const host = {
    offen,
    gefragt: [] as unknown[][],
    einstellungen: {} as Record<string, unknown>,
    laedt: (_: Ladestand) => {},
  };
  const still = () => () => {};
  return Object.assign(host, {
    velmo: {
      settingsGet: async () => ({ ...host.einstellungen }),
      // netz.ts subscribes while it loads; from then on a test sends progress through host.laedt.
      onGhFortschritt: (rueckruf: (stand: Ladestand) => void) => {
        host.laedt = rueckruf;
      },
      onCloudFortschritt: still,
      onUpdateFortschritt: still,
      updateInfo: async () => ({}),
      ...Object.fromEntries(
        [
          'ghPruefen',
          'ghLaden',
          'ghAbbrechen',
          'cloudPruefen',
          'cloudLaden',
          'updateSuchen',
          'chooseFolder',
        ].map((name) => [name, wartet(name)]),
      ),
    },
  });
});
vi.mock('../../bruecke/zugang.ts', () => ({ velmo: host.velmo }));

/**
 * netz.ts and datei.ts subscribe to the bridge as they load, so the mocked one must be in place by
 * then.
 */
const { netzLaden, netzPruefen, netzStore, netzZuschauen } = await import('./netz.ts');
const { nachUpdatesSehen } = await import('./nachsehen.ts');
const { dateiStore, dateiSuchen, ordnerDurchsuchen } = await import('./datei.ts');

const NEU: Ergebnis<Onlinestand> = {
  ok: true,
  quelle: 'gh',
  owner: 'a',
  repo: 'b',
  version: '6.0.0',
  jetzt: '5.9.0',
  neuer: true,
  datum: null,
  notizen: '- **Neu**\n\n* Schneller',
  hinweise: [],
  offiziellMoeglich: false,
  anhang: { name: 'velmo.zip', url: '', bytes: 3 * 1024 ** 2 },
};

const ruhe = (ms = 0) => vi.advanceTimersByTimeAsync(ms);
/**
 * The first wait lets the call reach the host and leave its resolver in offen; the second lets the
 * answer run through to the stores.
 */
async function antworten(name: string, antwort: unknown) {
  await ruhe();
  host.offen[name]!(antwort);
  await ruhe();
}
const gefragt = (name: string) => host.gefragt.filter(([einer]) => einer === name).length;
const knopf = (schritt: 'laden' | 'einspielen') =>
  netzknopf(netzStore.getState(), 'gh', schritt, '') !== null;

beforeEach(() => {
  vi.useFakeTimers();
  host.gefragt.length = 0;
  host.einstellungen = { ghRepo: 'a/b' };
  editorStore.getState().setUpdateDa(null);
});
afterEach(() => vi.useRealTimers());

test('a package that the user loads outlasts the closed dialog and the check in the background', async () => {
  const zu = netzZuschauen();
  void netzPruefen('gh', 'a/b');
  await antworten('ghPruefen', NEU);
  expect(netzStore.getState().angebote.gh).toMatchObject({
    datei: 'velmo.zip · 3,0 MB',
    bytes: 3 * 1024 ** 2,
  });
  void netzLaden('gh');
  await ruhe();
  zu();
  const ende = nachUpdatesSehen();
  // The first background check falls due here, but nachsehen returns before asking because a load
  // is running.
  await ruhe(4000);
  host.laedt({ geladen: 5, gesamt: 10 });
  // Opens and closes the dialog in one go, since the second pair of brackets calls the returned
  // cleanup. The running load must keep the store from being reset.
  netzZuschauen()();
  expect(netzStore.getState()).toMatchObject({ laeuft: 'laden', ladestand: { geladen: 5 } });

  await antworten('ghLaden', { ok: true, weg: 'ersatz', pfad: '', bytes: 10 });
  // With no dialog open, the result goes to the status line.
  expect(editorStore.getState().statusMessage).toMatch(/^Geladen\. Jetzt einspielen/);
  // Six hours later the next check is due. The loaded package still waits to be applied, so the
  // count stays at 1, the user's own check.
  await ruhe(360 * 60_000);
  expect(gefragt('ghPruefen')).toBe(1);
  netzZuschauen();
  expect([knopf('laden'), knopf('einspielen')]).toEqual([false, true]);

  // The user's own check is another matter: the host forgets the package with it.
  void netzPruefen('gh', 'a/b');
  await antworten('ghPruefen', { ok: false, fehler: 'Kein Netz.' });
  expect(netzStore.getState()).toMatchObject({ laeuft: null, fehler: 'Kein Netz.' });
  expect([knopf('laden'), knopf('einspielen')]).toEqual([false, false]);
  ende();
});

test('a new version is announced once; put off, it stays so even while an answer is on its way', async () => {
  const ende = nachUpdatesSehen();
  await ruhe(4000);
  expect(host.gefragt).toEqual([['ghPruefen', 'a/b']]);
  // Put off while the answer is open. nachsehen reads the store again afterwards, so spaeter comes
  // out true.
  einstellungsStore.setState({ ...einstellungsStore.getState()!, updateSpaeter: '6.0.0' });
  await antworten('ghPruefen', NEU);
  expect(editorStore.getState().updateDa).toMatchObject({ version: '6.0.0', spaeter: true });

  // Only 6.0.0 is put off, so 6.1.0 is announced with spaeter false.
  host.einstellungen.updateSpaeter = '6.0.0';
  await ruhe(360 * 60_000);
  await antworten('ghPruefen', { ...NEU, version: '6.1.0' });
  expect(editorStore.getState().updateDa).toMatchObject({ version: '6.1.0', spaeter: false });

  host.einstellungen.updateBeimStart = false;
  await ruhe(360 * 60_000);
  expect(gefragt('ghPruefen')).toBe(2);
  ende();
});

test('of two searches for an update file the later one counts, whichever ends first', async () => {
  void dateiSuchen();
  await ruhe();
  // Taken out now, because the folder search will overwrite this entry.
  const langsam = host.offen.updateSuchen!;
  void ordnerDurchsuchen();
  await antworten('chooseFolder', '/usb');
  const fund: Updatefund = { pfad: '/usb/velmo-v6.zip', name: '', version: '6.0', zeit: 0, art: 'zip' };
  await antworten('updateSuchen', fund);
  // This answer belongs to search 1 while the counter stands at 2, so it is dropped instead of
  // showing 'aktuell'.
  langsam(null);
  await ruhe();
  expect(dateiStore.getState().stand).toEqual({ phase: 'gefunden', pfad: fund.pfad, fund });
});

test('the dialog begins with the announced version, and where only a file helps it offers no download', async () => {
  editorStore.getState().setUpdateDa({ version: '6.0.0', notizen: '', spaeter: false });
  // Starts the check by itself because a version is announced; that call is answered next.
  const zu = netzZuschauen();
  await antworten('ghPruefen', { ...NEU, nurAusDatei: true });
  expect(netzStore.getState().angebote.gh).toMatchObject({
    version: '6.0.0',
    neuer: true,
    nurAusDatei: true,
  });
  expect(knopf('laden')).toBe(false);
  zu();
  editorStore.getState().setUpdateDa(null);
});
