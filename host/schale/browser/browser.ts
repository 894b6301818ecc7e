import { type ChildProcess, execFileSync, type StdioOptions, spawn } from 'node:child_process';
import { existsSync, mkdirSync, readFileSync, readlinkSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import type { Readable, Writable } from 'node:stream';
import { type Protokoll, protokollUeber } from '../protokoll/protokoll.ts';
import { programmumgebung } from '../system/programmumgebung.ts';

/** How the browser is to start. */
export interface Browserangaben {
  programm: string;
  /** Folder with the pages' storage; only this program uses it. */
  profil: string;
  /** Without a display; only for tests. */
  kopflos: boolean;
  /** Lets a test drive the pages; never outside tests. */
  fernsteuerbar: boolean;
}

/** The running browser. It stands without any window and ends with this process. */
export interface Browser {
  protokoll: Protokoll;
  /** Opens an app window without tabs and address bar. */
  fensterOeffnen(adresse: string): Promise<void>;
  /** Why a page has just crashed, from the browser's own word for it: "oom" when memory had run out. */
  absturzgrund(wort: string): Promise<string>;
  beenden(): Promise<void>;
  /** The browser is gone, by itself or because we ended it. */
  ende: Promise<void>;
}

/** Longest wait for the browser of the last run to end. */
const ALTER_BROWSER_MS = 10_000;

const ROHRE = '--remote-debugging-pipe';
const STDIO = ['ignore', 'ignore', 'ignore', 'pipe', 'pipe'] satisfies StdioOptions;
/** What the browser says on its error stream when a page has used up its memory. */
const OHNE_SPEICHER = /\bOOM\b|out of memory/i;

const SCHALTER = [
  ROHRE,
  '--no-startup-window',
  // The browser's own commands, windows and menu rows are off: settings, history, task manager, passwords.
  '--force-app-mode',
  '--no-first-run',
  '--no-default-browser-check',
  '--no-service-autorun',
  '--disable-background-networking',
  '--disable-breakpad',
  '--disable-client-side-phishing-detection',
  '--disable-component-update',
  '--disable-default-apps',
  '--disable-domain-reliability',
  '--disable-extensions',
  '--disable-search-engine-choice-screen',
  '--disable-sync',
  // The host watches for pages that hang; the browser's own question would end them.
  '--disable-hang-monitor',
  '--hide-crash-restore-bubble',
  '--disable-pinch',
  '--overscroll-history-navigation=0',
  // No question for the system's keyring: the pages have nothing to hide there.
  '--password-store=basic',
  '--use-mock-keychain',
  // WebGL2 without a graphics card.
  '--enable-unsafe-swiftshader',
  '--autoplay-policy=no-user-gesture-required',
  // Preview and compute window work on while they are covered or hidden.
  '--disable-background-timer-throttling',
  '--disable-backgrounding-occluded-windows',
  '--disable-renderer-backgrounding',
  '--disable-features=CalculateNativeWinOcclusion,GlobalMediaControls,HardwareMediaKeyHandling,MediaRouter,OptimizationHints,Translate',
  '--lang=de',
];

/** Starts the browser without a window and waits until it answers. */
export async function browserStarten(auftrag: Browserangaben): Promise<Browser> {
  profilAnlegen(auftrag.profil);
  await profilFreimachen(auftrag.profil);
  let versuche = 0;
  for (const schluss = Date.now() + ALTER_BROWSER_MS; ; ) {
    const browser = await versuchen(auftrag);
    if (typeof browser !== 'string') return browser;
    // The browser of the last run may still be on its way out; then it ends the new one.
    versuche = inGebrauch(auftrag.profil) ? 0 : versuche + 1;
    if (versuche > 3 || Date.now() > schluss) {
      const fehler = new Error(`Der Browser startet nicht: ${auftrag.programm}`);
      // The log has room for the reason.
      fehler.stack += `\n${browser}`;
      throw fehler;
    }
    await pause();
  }
}

/** Gives the browser's last words when it ends without having answered. */
async function versuchen(auftrag: Browserangaben): Promise<Browser | string> {
  const { programm, profil, kopflos, fernsteuerbar } = auftrag;
  const grund = [`--user-data-dir=${profil}`];
  // The sandbox doesn't work for the system's administrator.
  if (process.getuid?.() === 0) grund.push('--no-sandbox', '--test-type');
  // Frames and dragging are ours only under X11; on Wayland that is its compatibility layer.
  if (process.env.DISPLAY && !kopflos) grund.push('--ozone-platform=x11');
  const schalter = [...SCHALTER, ...grund];
  if (kopflos) schalter.push('--headless=new', '--screen-info={1920x1080}');
  if (fernsteuerbar) schalter.push('--remote-debugging-port=0');

  const env = { ...programmumgebung(), LANGUAGE: 'de' };
  // Ctrl+C in a terminal is for us alone; the browser would be gone before we have closed its windows.
  const detached = process.platform !== 'win32';
  const [ein, aus, , ...rohre] = STDIO;
  const prozess = spawn(programm, schalter, { stdio: [ein, aus, 'pipe', ...rohre], env, detached });
  // One that is stopped would outlive us.
  const toeten = () => browserToeten(prozess.pid);
  process.once('exit', toeten);
  const ende = new Promise<void>((fertig) => {
    prozess.once('exit', () => fertig());
    prozess.once('error', () => fertig());
  }).finally(() => process.off('exit', toeten));
  let letzteWorte = '';
  (prozess.stdio[2] as Readable).setEncoding('utf8').on('data', (text: string) => {
    letzteWorte = (letzteWorte + text).slice(-10_000);
  });
  const protokoll = protokollUeber(prozess.stdio[3] as Writable, prozess.stdio[4] as Readable);
  const antwortet = await protokoll.senden('Target.setDiscoverTargets', { discover: true }).then(
    () => true,
    () => false,
  );
  if (!antwortet) {
    toeten();
    await ende;
    return letzteWorte;
  }

  return {
    protokoll,
    ende,
    fensterOeffnen: async (adresse) => {
      if (kopflos) {
        await protokoll.senden('Target.createTarget', { url: adresse, newWindow: true });
        return;
      }
      // A second start with the same profile hands the address to the running browser and ends.
      // If that one is just gone, it would stay as a browser of its own; with pipes it ends with us.
      const zweiter = spawn(programm, [...grund, ROHRE, `--app=${adresse}`], { stdio: STDIO, env });
      const notfalls = setTimeout(() => zweiter.kill('SIGKILL'), ALTER_BROWSER_MS);
      await beendet(zweiter);
      clearTimeout(notfalls);
    },
    absturzgrund: async (wort) => {
      // The stream and the news of the crash come on two ways.
      await new Promise((weiter) => setTimeout(weiter, 100));
      // Other systems than Windows end a process when memory runs short, and the browser only sees that somebody did.
      const speicher = OHNE_SPEICHER.test(letzteWorte) || (wort === 'killed' && process.platform !== 'win32');
      letzteWorte = '';
      return speicher ? 'oom' : wort;
    },
    beenden: async () => {
      const notfalls = setTimeout(toeten, 3000);
      protokoll.senden('Browser.close').catch(() => {});
      await ende;
      clearTimeout(notfalls);
    },
  };
}

function beendet(prozess: ChildProcess): Promise<void> {
  return new Promise((fertig, fehler) => {
    prozess.once('exit', () => fertig());
    prozess.once('error', fehler);
  });
}

/** Ends a browser with everything that it has started. */
function browserToeten(pid: number | undefined): void {
  try {
    if (pid) process.kill(process.platform === 'win32' ? pid : -pid, 'SIGKILL');
  } catch {}
}

/** A browser whose host was killed ends by itself; one that is stuck would keep every later start from coming. */
async function profilFreimachen(profil: string): Promise<void> {
  for (const beginn = Date.now(); inhaber(profil); await pause()) {
    const gewartet = Date.now() - beginn;
    if (gewartet > ALTER_BROWSER_MS) return;
    if (gewartet > ALTER_BROWSER_MS / 2) browserToeten(inhaber(profil));
  }
}

const pause = () => new Promise((weiter) => setTimeout(weiter, 200));

/** Whether a browser still holds the profile: by an open file, or by a link that names its process. */
const inGebrauch = (profil: string): boolean =>
  existsSync(join(profil, 'lockfile')) || inhaber(profil) !== undefined;

/** Process that the profile's link names, if it is a browser of ours; one that was killed leaves its link behind. */
function inhaber(profil: string): number | undefined {
  try {
    const pid = readlinkSync(join(profil, 'SingletonLock')).split('-').at(-1)!;
    const aufruf =
      process.platform === 'linux'
        ? readFileSync(`/proc/${pid}/cmdline`, 'utf8')
        : execFileSync('ps', ['-o', 'args=', '-p', pid], { encoding: 'utf8' });
    return aufruf.includes(profil) ? Number(pid) : undefined;
  } catch {
    return undefined;
  }
}

/** First settings of the pages' profile: frames come from the system, so that we can take them away. */
function profilAnlegen(profil: string): void {
  const datei = join(profil, 'Default', 'Preferences');
  if (existsSync(datei)) return;
  mkdirSync(join(profil, 'Default'), { recursive: true });
  const einstellungen = {
    browser: { custom_chrome_frame: false },
    intl: { selected_languages: 'de-DE,de' },
    translate: { enabled: false },
    // Nothing that offers itself in text fields, and nothing that asks the network.
    autofill: { profile_enabled: false, credit_card_enabled: false },
    credentials_enable_service: false,
    net: { network_prediction_options: 2 },
    safebrowsing: { enabled: false },
    search: { suggest_enabled: false },
  };
  writeFileSync(datei, JSON.stringify(einstellungen));
  // Without this mark the browser would put its distributor's settings in place of ours.
  writeFileSync(join(profil, 'First Run'), '');
}
