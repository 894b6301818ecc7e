import { extname } from 'node:path';
import type { Fortschritt } from '../../src/lib/ergebnis.ts';
import type { Einspielergebnis, Melder } from '../../src/lib/updates/typen.ts';
import { type Arbeit, Auftrag } from '../auftraege/auftrag.ts';
import { nachsehen } from '../dateien/nachsehen.ts';
import type { Schale } from '../schale/schale.ts';
import type { Programm } from '../start/programm.ts';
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
  if (laeuft) throw new Error('Es wird gerade schon ein Update eingespielt. Warte, bis es fertig ist.');
  laeuft = true;
  try {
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
  const { system, installiert } = installation;
  const melde: Melder = (text, prozent) => melden({ text, prozent });
  const fragen = async (endet: boolean) => {
    if (!(await programm.darfEinspielen(endet))) throw new Error('Du hast abgebrochen. An Velmo wurde nichts geändert.');
    signal.throwIfAborted();
  };

  if (!(await nachsehen(datei))?.isFile()) throw new Error(`Die Datei gibt es nicht: ${datei}`);
  const pfad = istTeileDatei(datei.split(/[\\/]/).pop()!)
    ? await setzeZusammen(datei, melde, { system, signal })
    : datei;
  const endung = extname(pfad).toLowerCase();

  if (endung === '.exe' && system === 'win32') {
    await fragen(true);
    melde('Installationsprogramm wird gestartet…', 90);
    await programm.schale.oeffnen(pfad);
    setTimeout(() => void programm.weichen(false), SETUP_MS);
    return { art: 'setup', neustart: true };
  }
  if (endung === '.dmg' && system === 'darwin') {
    melde('Das Abbild wird geöffnet…', 90);
    await programm.schale.oeffnen(pfad);
    return {
      art: 'dmg',
      neustart: false,
      hinweis: 'Zieh Velmo im geöffneten Fenster in den Ordner „Programme“.',
    };
  }
  if (endung !== '.zip') throw new Error(passtNicht(endung, installation));
  if (installiert && system !== 'darwin')
    throw new Error(
      'Diese Fassung ist installiert - hier passt nur eine Setup-Datei (Velmo-Setup-….exe), keine ZIP.',
    );
  if (!installiert) {
    await fragen(false);
    return quelleEinspielen(pfad, installation.ordner, { melde, signal });
  }
  if (!installation.app)
    throw new Error(
      'Velmo läuft nicht als App, die sich ersetzen lässt. Leg die neue Fassung selbst in den Ordner „Programme".',
    );
  await fragen(true);
  await appEinspielen(pfad, installation.app, programm.schale, { melde, signal });
  setTimeout(() => void programm.weichen(true), NEUSTART_MS);
  return { art: 'mac-app', neustart: true };
}

/** Why a file can't be applied on this system. */
function passtNicht(endung: string, { system }: Installation): string {
  if (system === 'darwin')
    return 'Damit kann Velmo nichts anfangen. Erwartet wird eine ZIP mit Velmo.app oder eine DMG.';
  if (endung === '.exe')
    return 'Dieses Installationsprogramm ist für Windows. Hier passt nur eine velmo-vX.Y.zip.';
  return 'Damit kann Velmo nichts anfangen. Erwartet wird eine Setup-EXE oder eine velmo-vX.Y.zip.';
}
