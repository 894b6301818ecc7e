import { dirname, join } from 'node:path';
import { fileURLToPath } from 'node:url';
import { hauptprozessWachen } from '../absturz.ts';
import { FAMILIEN } from '../anfragen/familien.ts';
import { cacheGrenzeBytes, readSettings } from '../einstellungen/einstellungen.ts';
import { hubBauen, melden } from '../hub/hub.ts';
import { cacheAufraeumen } from '../medien/cachegrenze.ts';
import { systemPruefung } from '../medien/systempruefung.ts';
import type { Fenster } from '../schale/schale.ts';
import { schaleStarten } from '../schale/starten.ts';
import { editorOeffnen } from './editorfenster.ts';
import { aufSignaleEnden, beenden, neuStarten } from './ende.ts';
import type { Programm } from './programm.ts';
import { schliessfrage } from './schliessfrage.ts';
import { type Splash, splashZeigen } from './splash.ts';

/** The build puts the pages beside the host. */
const SEITEN = join(dirname(fileURLToPath(import.meta.url)), '..', 'seiten');

/** Starts the program: every handler first, then the splash with the real steps, then the editor window. */
export async function starten(): Promise<void> {
  const hub = hubBauen();
  const schale = await schaleStarten({
    dienst: hub,
    seiten: SEITEN,
    aufZweitenStart: () => void editor?.zeigen(),
  });
  hauptprozessWachen(schale);
  aufSignaleEnden(schale);

  let editor: Fenster | null = null;
  const frage = schliessfrage(schale);
  const programm: Programm = {
    schale,
    editor: () => (editor?.steht ? editor : null),
    freigegeben: new Set(),
    neuStarten: async () => {
      if (!(await frage.darf('neuStarten', editor))) return false;
      await neuStarten(schale);
      return true;
    },
  };

  for (const familie of FAMILIEN) hub.antworten(familie(programm));
  hub.beachten({
    setDirty: (_von, geaendert) => frage.merken(Boolean(geaendert)),
    winMinimize: (von) => void von.minimieren(),
    winMaximize: async (von) => von.maximieren(!(await von.istMaximiert())),
    winClose: async (von) => {
      if (await frage.darf('schliessen', von)) await von.schliessen();
    },
  });

  const splash = await splashZeigen(schale);
  splash.stand(8, 'Velmo wird gestartet …');
  await medienVorbereiten(splash);
  await cacheTrimmen(programm);

  splash.stand(52, 'Effekte werden vorbereitet …');
  editor = await editorOeffnen(schale, splash, (fenster) => frage.darf('schliessen', fenster));
  tasten(editor);
  splash.stand(74, 'Projektumgebung wird geladen …');

  schale.aufLetztesFenster(() => void beenden(schale));

  /** Keys that a frameless window would lack; the page gets them too. */
  function tasten(fenster: Fenster): void {
    fenster.auf('taste', async (taste) => {
      if (taste === 'F12') await fenster.entwicklerwerkzeuge();
      if (taste === 'F11') await fenster.vollbild('umschalten');
      if (taste === 'Strg+U') melden(fenster, 'onMenu', 'update');
      if (taste === 'Strg+Umschalt+R' && (await frage.darf('neuLaden', fenster))) await fenster.neuLaden();
    });
  }
}

async function medienVorbereiten(splash: Splash): Promise<void> {
  splash.stand(28, 'Medien-Engine wird geladen …');
  const befund = await systemPruefung().catch(() => null);
  if (befund && !(befund.ffmpeg.startet && befund.ffprobe.startet))
    splash.stand(28, 'Medien-Engine antwortet nicht – siehe Systemprüfung');
}

/** Keeps the cache within the user's limit. A failure never stops the start. */
async function cacheTrimmen({ schale }: Programm): Promise<void> {
  try {
    const { geloescht, nachher } = await cacheAufraeumen(cacheGrenzeBytes(await readSettings(schale.ordner)));
    if (geloescht > 0)
      console.log(
        `[Zwischenspeicher] ${geloescht} Datei(en) weggeräumt, jetzt ${(nachher / 1024 ** 3).toFixed(2)} GB`,
      );
  } catch {}
}
