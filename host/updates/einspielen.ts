/*
 * Takes an update file from its path to the running installation. `spieleEin` lets one update in
 * at a time and runs it as a job, `anwenden` checks the file and joins it if it comes in parts,
 * and `einsetzen` asks for permission and does what the kind of file needs. That kind comes from
 * `einspielart`, by ending, system and installation. Setups and macOS applications end the program
 * shortly after the answer; the other kinds set no timer here.
 */
import { basename, extname } from 'node:path';
import type { Arbeit, Fortschritt } from '../../src/lib/arbeit.ts';
import { ABGEBROCHEN } from '../../src/lib/updates/dateistand.ts';
import type { Einspielergebnis, Einspiellauf, Melder } from '../../src/lib/updates/typen.ts';
import { fehlertext } from '../ablage/fehlertext.ts';
import { Auftrag } from '../auftraege/auftrag.ts';
import { nachsehen } from '../dateien/nachsehen.ts';
import type { Programm } from '../programm.ts';
import type { Schale } from '../schale/schale.ts';
import { appEinspielen } from './app.ts';
import { INSTALLATION, type Installation } from './installation.ts';
import { quelleEinspielen } from './quelle.ts';
import { istTeileDatei } from './suche.ts';
import { setzeZusammen } from './teile.ts';

/** What applying an update needs of the program. */
export type Einspielprogramm = Pick<Programm, 'darfEinspielen' | 'weichen'> & {
  schale: Pick<Schale, 'oeffnen' | 'inPapierkorb' | 'ordner'>;
};

/** The answer has to reach the window before the program goes. */
const SETUP_MS = 1200;
const NEUSTART_MS = 900;

const ABBILD = 'Zieh Velmo im geöffneten Fenster in den Ordner „Programme“.';

/**
 * One lock for the whole process, whichever window or download asks.
 */
let laeuft = false;

/**
 * Applies an update file: the one way for files of the user's and for downloads. Whatever fails, the old program is
 * still there. The caller answers for where the file comes from.
 */
export async function spieleEin(
  programm: Einspielprogramm,
  datei: string,
  melde: Melder,
  installation: Installation = INSTALLATION,
): Promise<Einspielergebnis> {
  // No `await` may come between this check and the next line, or two calls could both get through.
  if (laeuft) throw new Error('Es wird gerade schon ein Update eingespielt. Warte, bis es fertig ist.');
  laeuft = true;
  try {
    // The `await` matters: without it `finally` would open the lock while the update still runs.
    return await Auftrag.sofort<Einspielergebnis, Fortschritt>((arbeit) =>
      anwenden(programm, datei, arbeit, installation),
    ).ergebnis({ melden: ({ text, prozent }) => melde(text, prozent) });
  } finally {
    laeuft = false;
  }
}

async function anwenden(
  programm: Einspielprogramm,
  datei: string,
  { signal, melden }: Arbeit<Fortschritt>,
  installation: Installation,
): Promise<Einspielergebnis> {
  const lauf: Einspiellauf = { signal, melde: (text, prozent) => melden({ text, prozent }) };
  // A folder of that name is refused with the same sentence as a missing file.
  if (!(await nachsehen(datei))?.isFile()) throw new Error(`Die Datei gibt es nicht: ${datei}`);
  if (!istTeileDatei(basename(datei))) return einsetzen(programm, datei, lauf, installation);
  const { pfad, teileEntfernen } = await setzeZusammen(datei, lauf.melde, { ...installation, signal });
  // If this throws, the parts are still there and can be joined again.
  const ergebnis = await einsetzen(programm, pfad, lauf, installation);
  // Till here a failure may be followed by another try.
  await teileEntfernen();
  return ergebnis;
}

async function einsetzen(
  { schale, darfEinspielen, weichen }: Einspielprogramm,
  pfad: string,
  { signal, melde }: Einspiellauf,
  installation: Installation,
): Promise<Einspielergebnis> {
  const art = einspielart(pfad, installation);
  // Tells the question whether the program is going to end, not only whether files change.
  const endet = art === 'setup' || art === 'mac-app';
  // An image is only opened and the user moves the application by hand, so there is nothing to
  // ask.
  if (art !== 'dmg' && !(await darfEinspielen(endet))) throw new Error(ABGEBROCHEN);
  // The user may have cancelled while the question was open; from here on things are started or
  // changed.
  signal.throwIfAborted();
  switch (art) {
    case 'setup':
      melde('Installationsprogramm wird gestartet…', 90);
      await oeffnen(schale, pfad, 'Das Installationsprogramm');
      // Set only after the opening has worked, so a setup that doesn't start leaves the program
      // running.
      setTimeout(() => void weichen(false), SETUP_MS);
      return { art, neustart: true };
    case 'dmg':
      melde('Das Abbild wird geöffnet…', 90);
      await oeffnen(schale, pfad, 'Das Abbild');
      return { art, neustart: false, hinweis: ABBILD };
    case 'mac-app':
      await appEinspielen(pfad, installation.app, schale, { melde, signal });
      setTimeout(() => void weichen(true), NEUSTART_MS);
      return { art, neustart: true };
    case 'quelle':
      return quelleEinspielen(pfad, installation.ordner, { melde, signal });
  }
}

/** How a file gets into the program here; fails with a sentence where it can't. */
function einspielart(
  pfad: string,
  { system, installiert }: Installation,
): 'setup' | 'dmg' | 'mac-app' | 'quelle' {
  const endung = extname(pfad).toLowerCase();
  const mac = system === 'darwin';
  if (endung === '.exe' && system === 'win32') return 'setup';
  if (endung === '.dmg' && mac) return 'dmg';
  // Has to come before the next line: on macOS a ZIP is `quelle` when Velmo isn't installed, and
  // `mac-app` only when it is.
  if (endung === '.zip' && !installiert) return 'quelle';
  if (endung === '.zip' && mac) return 'mac-app';
  if (endung === '.zip')
    throw new Error(
      'Diese Fassung ist installiert - hier passt nur eine Setup-Datei (Velmo-Setup-….exe), keine ZIP.',
    );
  // On Windows an EXE has already been taken above, so this meets the other systems; macOS goes on
  // to the sentence that names ZIP and DMG.
  if (endung === '.exe' && !mac)
    throw new Error('Dieses Installationsprogramm ist für Windows. Hier passt nur eine velmo-vX.Y.zip.');
  const erwartet = mac ? 'eine ZIP mit Velmo.app oder eine DMG' : 'eine Setup-EXE oder eine velmo-vX.Y.zip';
  throw new Error(`Damit kann Velmo nichts anfangen. Erwartet wird ${erwartet}.`);
}

async function oeffnen(schale: Einspielprogramm['schale'], pfad: string, was: string): Promise<void> {
  try {
    await schale.oeffnen(pfad);
  } catch (fehler) {
    throw new Error(`${was} lässt sich nicht öffnen: ${fehlertext(fehler)}`, { cause: fehler });
  }
}
