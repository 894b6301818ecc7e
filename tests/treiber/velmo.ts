import { type ChildProcess, spawn } from 'node:child_process';
import { mkdir, mkdtemp, readFile, readlink, rm, writeFile } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { type Browser, chromium, type Locator, type Page } from 'playwright-core';
import type { Probefrage } from '../../host/schale/dialoge/probe.ts';
// @ts-expect-error The build runs as plain JavaScript.
import { bauen } from '../../skripte/bauen.mjs';
// The hooks of the editor's page, by their names on its window.
import type {} from '../../src/editor/monitor/haken.ts';

type Dialogart = Probefrage['art'];

/** Answers the program's dialogs in the user's place. */
export interface Dialoge {
  /**
   * The answer of the next dialog of this kind: paths, a path, or the number of a button; null cancels.
   * Without an answer a file dialog is cancelled, and a message shows its real window.
   */
  antworten(art: Dialogart, wert: unknown): void;
  /** Every dialog that the program has shown, the oldest first. */
  gezeigt: Probefrage[];
}

/** The running program with everything that a test or a picture needs. */
export interface Velmo {
  /** The editor's page. */
  seite: Page;
  /** Folder of the throw-away user, with Documents, Videos and Downloads in it. */
  ordner: string;
  dialog: Dialoge;
  /** Writes a picture of a page or of a part of it and gives its path. */
  bild(name: string, wovon?: Page | Locator): Promise<string>;
  /** Waits for the page of another window, such as "meldung" or "splash". */
  fenster(name: string): Promise<Page>;
  /** Drops files from the file manager onto a place of the editor. */
  ablegen(ziel: Locator, pfade: string[]): Promise<void>;
  /** Starts the program again while it runs and gives the code with which that start ends. */
  nochmalStarten(): Promise<number | null>;
  /** Tells the program to end, as the system does at a log-out, and waits until it has. */
  abmelden(): Promise<void>;
  /** Address under which the program's browser lets itself be driven. */
  fernsteuerung: string;
  /** What host and pages have complained about. */
  klagen: string[];
  beenden(): Promise<void>;
  /** Ends host and browser without a chance to save anything, as a power cut does. The user's folder stays. */
  abschiessen(): Promise<void>;
}

interface Wunsch {
  /** Folder of a user who has been here before; a new one when missing. */
  ordner?: string;
  /** Folder for pictures; that of the throw-away user when missing. */
  bilder?: string;
  /** Host program in place of the real one. */
  host?: string;
  umgebung?: Record<string, string>;
}

/** Only what hangs takes longer, also on a busy machine. */
const GEDULD_MS = 120_000;

/** For waits whose end depends on the machine alone, such as that for a film. Only the limit of the test ends them. */
export const BIS_FERTIG = { timeout: 0 };
/** The limit of tests that have whole films made. */
export const GANZE_FILME = { testTimeout: 40 * 60_000 };

/** Not every system speaks UTF-8; files with umlauts must be found there too. */
const KARGES_SYSTEM = { LANG: 'C', LC_ALL: '', LC_CTYPE: '' };

/** Starts the real program without a display, with a user and a profile of its own, and waits for the editor. */
export async function velmoStarten({
  bilder,
  host,
  umgebung,
  ordner: frueherer,
}: Wunsch = {}): Promise<Velmo> {
  const ordner = frueherer ?? (await mkdtemp(join(tmpdir(), 'velmo-probe-')));
  if (!frueherer) await benutzerAnlegen(ordner);
  const programm = host ?? join(await bauen(), 'host', 'main.js');
  const env = {
    ...process.env,
    ...benutzer(ordner),
    VELMO_PROBE: '1',
    UV_THREADPOOL_SIZE: '16',
    ...KARGES_SYSTEM,
    ...umgebung,
  };
  const starten = () =>
    spawn(process.execPath, ['--enable-source-maps', programm], {
      env,
      stdio: ['ignore', 'ignore', 'pipe', 'ipc'],
    });
  const prozess = starten();
  const klagen: string[] = [];
  prozess.stderr?.setEncoding('utf8').on('data', (text: string) => klagen.push(text.trim()));
  const dialog = dialogeBeantworten(prozess);

  let browser: Browser | undefined;
  const beenden = async () => {
    await browser?.close().catch(() => {});
    if (prozess.exitCode === null && prozess.signalCode === null) {
      // Without us the program ends itself, its browser first, which still writes at the very end.
      const ende = new Promise((fertig) => prozess.once('exit', fertig));
      const notfalls = setTimeout(() => prozess.kill('SIGKILL'), 10_000);
      prozess.disconnect();
      await ende;
      clearTimeout(notfalls);
    }
    await rm(ordner, { recursive: true, force: true, maxRetries: 10, retryDelay: 100 });
  };

  try {
    const { profil, fernsteuerung } = await fernsteuerungFinden(prozess, klagen);
    browser = await chromium.connectOverCDP(fernsteuerung);
    const kontext = browser.contexts()[0]!;
    kontext.setDefaultTimeout(GEDULD_MS);
    const hueten = (seite: Page) => {
      // Left alone, the test library would let every page go that the program wants to keep.
      seite.on('dialog', () => {});
      seite.on('pageerror', (fehler) => klagen.push(String(fehler.stack ?? fehler)));
      seite.on('console', (zeile) => {
        if (zeile.type() === 'error') klagen.push(`${zeile.text()} ${zeile.location().url}`);
      });
    };
    kontext.pages().forEach(hueten);
    kontext.on('page', hueten);

    const fenster = async (name: string) => {
      for (let frist = Date.now() + GEDULD_MS; Date.now() < frist; await pause(50)) {
        const seite = kontext.pages().find((eine) => new URL(eine.url()).pathname === `/${name}.html`);
        if (seite) return seite;
      }
      const da = kontext.pages().map((eine) => `offen: ${eine.url()}`);
      const gefragt = dialog.gezeigt.map((frage) => JSON.stringify(frage));
      throw new Error([`Das Fenster „${name}“ kommt nicht.`, ...da, ...gefragt, ...klagen].join('\n'));
    };
    const seite = await fenster('editor');
    await seite.locator('#root > *').first().waitFor({ state: 'attached' });

    return {
      seite,
      ordner,
      dialog,
      fernsteuerung,
      klagen,
      fenster,
      beenden,
      bild: async (name, wovon = seite) => {
        const pfad = join(bilder ?? ordner, `${name}.png`);
        await wovon.screenshot({ path: pfad });
        return pfad;
      },
      ablegen: (ziel, pfade) => dateienAblegen(seite, ziel, pfade),
      abmelden: async () => {
        const ende = new Promise((fertig) => prozess.once('exit', fertig));
        prozess.kill('SIGTERM');
        await ende;
      },
      abschiessen: async () => {
        const ende = new Promise((fertig) => prozess.once('exit', fertig));
        const pid = Number((await readlink(join(profil, 'SingletonLock'))).split('-').at(-1));
        prozess.kill('SIGKILL');
        process.kill(-pid, 'SIGKILL');
        await ende;
        // The next start would take its note for that of a running browser.
        await rm(join(profil, 'DevToolsActivePort'), { force: true });
      },
      nochmalStarten: () => new Promise((fertig) => starten().once('exit', fertig)),
    };
  } catch (fehler) {
    await beenden();
    throw fehler;
  }
}

const pause = (ms: number) => new Promise((weiter) => setTimeout(weiter, ms));

/** Where every system looks for the user's folders. */
function benutzer(ordner: string): Record<string, string> {
  return {
    HOME: ordner,
    XDG_CONFIG_HOME: join(ordner, '.config'),
    XDG_CACHE_HOME: join(ordner, '.cache'),
    XDG_DATA_HOME: join(ordner, '.local', 'share'),
    USERPROFILE: ordner,
    APPDATA: join(ordner, 'AppData', 'Roaming'),
    LOCALAPPDATA: join(ordner, 'AppData', 'Local'),
  };
}

async function benutzerAnlegen(ordner: string): Promise<void> {
  const namen = { DOCUMENTS: 'Documents', VIDEOS: 'Videos', DOWNLOAD: 'Downloads' };
  for (const name of Object.values(namen)) await mkdir(join(ordner, name), { recursive: true });
  await mkdir(join(ordner, '.config'));
  const zeilen = Object.entries(namen).map(([art, name]) => `XDG_${art}_DIR="$HOME/${name}"\n`);
  await writeFile(join(ordner, '.config', 'user-dirs.dirs'), zeilen.join(''));
}

function dialogeBeantworten(prozess: ChildProcess): Dialoge {
  const antworten: { art: Dialogart; wert: unknown }[] = [];
  const gezeigt: Probefrage[] = [];
  prozess.on('message', ({ nr, ...frage }: Probefrage & { nr?: number }) => {
    if (nr === undefined) return;
    gezeigt.push(frage as Probefrage);
    const stelle = antworten.findIndex(({ art }) => art === frage.art);
    const [antwort] = stelle < 0 ? [] : antworten.splice(stelle, 1);
    prozess.send({ nr, wert: antwort?.wert ?? null });
  });
  return { gezeigt, antworten: (art, wert) => antworten.push({ art, wert }) };
}

async function fernsteuerungFinden(
  prozess: ChildProcess,
  klagen: string[],
): Promise<{ profil: string; fernsteuerung: string }> {
  const profil = await new Promise<string>((fertig, fehler) => {
    prozess.on('message', (nachricht: { profil?: string }) => nachricht.profil && fertig(nachricht.profil));
    prozess.once('exit', () => fehler(new Error(`Das Programm startet nicht.\n${klagen.join('\n')}`)));
  });
  for (;;) {
    const notiz = await readFile(join(profil, 'DevToolsActivePort'), 'utf8').catch(() => '');
    const [port, pfad] = notiz.split('\n');
    if (port && pfad) return { profil, fernsteuerung: `ws://127.0.0.1:${port}${pfad}` };
    await pause(20);
  }
}

async function dateienAblegen(seite: Page, ziel: Locator, files: string[]): Promise<void> {
  // A dialog that is still fading away would take the files.
  await ziel.click({ trial: true });
  const kasten = (await ziel.boundingBox())!;
  const sitzung = await seite.context().newCDPSession(seite);
  const ort = { x: kasten.x + kasten.width / 2, y: kasten.y + kasten.height / 2 };
  const data = { items: [], files, dragOperationsMask: 1 };
  for (const type of ['dragEnter', 'dragOver', 'drop'] as const)
    await sitzung.send('Input.dispatchDragEvent', { type, ...ort, data });
  await sitzung.detach();
}
