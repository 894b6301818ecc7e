import { dirname, join } from 'node:path';
import { fileURLToPath } from 'node:url';
import { ABSCHIEDE } from '../../src/bruecke/tabelle.ts';
import { rechnerMerken } from '../ablage/reste.ts';
import { FAMILIEN } from '../anfragen/familien.ts';
import { befristet } from '../auftraege/befristet.ts';
import { hauptprozessWachen } from '../bericht/absturz.ts';
import { melden } from '../bruecke.ts';
import { cacheGrenzeBytes, gewaehlterBrowser, readSettings } from '../einstellungen/einstellungen.ts';
import { alteBeilagenEntfernen, vorbereitungenVerwerfen } from '../export/beilagen.ts';
import { hubBauen } from '../hub/hub.ts';
import { cacheResteEntfernen } from '../medien/cache.ts';
import { cacheBegrenzen } from '../medien/cachegrenze.ts';
import { systemPruefung } from '../medien/systempruefung.ts';
import { verwaisteLaeufeBeenden } from '../medien/verwaiste.ts';
import { alteLadungenEntfernen } from '../netz/link/linkimport.ts';
import type { Programm } from '../programm.ts';
import { rechenNotizen } from '../rechner/rechenfenster.ts';
import type { Fenster, Schale } from '../schale/schale.ts';
import { schaleStarten } from '../schale/starten.ts';
import { vorgemerktesEinspielen } from '../updates/vormerken.ts';
import { editorOeffnen } from './editorfenster.ts';
import { amEnde, aufSignaleEnden, beenden, neuStarten } from './ende.ts';
import { type Schliessfrage, schliessfrage } from './schliessfrage.ts';
import { splashZeigen } from './splash.ts';
import { vorzeigen } from './vorzeigen.ts';

/** Shows the pages of a running `npx vite`, with the developer tools open. */
const ENTWICKLUNG = process.env.VELMO_DEV === '1';

/** The build puts the pages beside the host. */
const SEITEN = join(dirname(fileURLToPath(import.meta.url)), '..', 'seiten');

/** Longest wait for the open window to come to the front. */
const ZEIGEN_MS = 3000;
/** Longest wait for the media engine; a start without it is better than none. */
const ENGINE_MS = 10_000;

/** Starts the program: every handler first, then the splash with the real steps, then the editor window. */
export async function programmStarten(): Promise<void> {
  let editor: Fenster | null = null;
  const hub = hubBauen();
  const schale = await schaleStarten({
    dienst: hub,
    seiten: SEITEN,
    entwicklung: ENTWICKLUNG ? 'http://localhost:5173' : undefined,
    browser: gewaehlterBrowser,
    aufZweitenStart: () => {
      if (amEnde()) return false;
      if (editor) void vorzeigen(schale, editor, ZEIGEN_MS);
      return true;
    },
  });
  hauptprozessWachen(schale);
  rechnerMerken(schale.ordner.daten);

  const frage = schliessfrage(schale);
  aufSignaleEnden(schale, () => frage.sofortSichern(editor));
  const programm: Programm = {
    schale,
    editor: () => (editor?.steht ? editor : null),
    freigegeben: new Set(),
    neuStarten: async () => {
      if (!(await frage.darf('neuStarten', editor))) return false;
      await neuStarten(schale);
      return true;
    },
    darfEinspielen: (endet) => frage.darf(endet ? 'einspielen' : 'austauschen', editor),
    weichen: async (neu) => {
      // The user may have gone on since he was asked.
      await frage.sofortSichern(editor);
      await (neu ? neuStarten(schale) : beenden(schale));
    },
  };

  for (const familie of FAMILIEN) hub.antworten(familie(programm));
  hub.beachten(rechenNotizen);
  hub.beachten({
    setDirty: (_von, geaendert) => frage.merken(Boolean(geaendert)),
    verlassen: (_von, antwort) =>
      frage.geantwortet(ABSCHIEDE.find((abschied) => abschied === antwort) ?? 'ungesichert'),
    winMinimize: (von) => void von.minimieren(),
    winMaximize: async (von) => von.maximieren(!(await von.istMaximiert())),
    winClose: async (von) => {
      if (await frage.darf('schliessen', von)) await von.schliessen();
    },
  });

  try {
    editor = await fensterZeigen(schale, frage);
  } catch (fehler) {
    await schale.abbauen();
    throw fehler;
  }
  schale.aufLetztesFenster(() => void beenden(schale, () => vorgemerktesEinspielen(schale)));
}

/** Shows the splash while the steps of the start run, then opens the editor window. */
async function fensterZeigen(schale: Schale, frage: Schliessfrage): Promise<Fenster> {
  // Both run while the splash window comes up.
  const engine = befristet(systemPruefung(), ENGINE_MS, '').then(
    ({ ffmpeg, ffprobe }) => ffmpeg.startet && ffprobe.startet,
    () => false,
  );
  const getrimmt = cacheTrimmen(schale);
  void resteWegraeumen(schale).catch(() => {});
  const splash = await splashZeigen(schale);
  splash.stand(8, 'Velmo wird gestartet …');
  splash.stand(28, 'Medien-Engine wird geladen …');
  if (!(await engine)) splash.warnen(28, 'Medien-Engine antwortet nicht – siehe Systemprüfung');
  await getrimmt;

  splash.stand(52, 'Effekte werden vorbereitet …');
  const editor = await editorOeffnen(schale, splash, (fenster) => frage.darf('schliessen', fenster));
  const neuLaden = async () => {
    if (!(await frage.darf('neuLaden', editor))) return;
    await vorbereitungenVerwerfen();
    await editor.neuLaden();
  };
  editor.auf('neuLadenWollen', neuLaden);
  // Keys that a frameless window would lack; the page gets them too.
  editor.auf('taste', async (taste) => {
    if (taste === 'F12') await editor.entwicklerwerkzeuge();
    if (taste === 'F11') await editor.vollbildUmschalten();
    if (taste === 'Strg+U') melden(editor, 'onMenu', 'update');
    if (taste === 'Strg+Umschalt+R') await neuLaden();
  });
  if (ENTWICKLUNG) await editor.entwicklerwerkzeuge();
  splash.stand(74, 'Projektumgebung wird geladen …');
  return editor;
}

/** Clears away what a killed program has left. Gigabytes take their time, and nobody has to wait for them. */
async function resteWegraeumen({ ordner }: Schale): Promise<void> {
  await verwaisteLaeufeBeenden().catch(() => {});
  await cacheResteEntfernen();
  await alteBeilagenEntfernen();
  await alteLadungenEntfernen(ordner);
}

/** Keeps the cache within the user's limit. A failure never stops the start. */
async function cacheTrimmen({ ordner }: Schale): Promise<void> {
  try {
    // No project is open yet, and without their copies the last ones would wait for them at each start.
    const grenze = cacheGrenzeBytes(await readSettings(ordner));
    const { geloescht, nachher } = await cacheBegrenzen(grenze, true);
    if (geloescht > 0)
      console.log(
        `[Zwischenspeicher] ${geloescht} Datei(en) weggeräumt, jetzt ${(nachher / 1024 ** 3).toFixed(2)} GB`,
      );
  } catch {}
}
