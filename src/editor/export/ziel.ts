import { velmo } from '../../bruecke/zugang.ts';
import { stehtAus } from '../../lib/export/plan.ts';
import { type Exportwahl, endung, imOrdner, untertitelNeben } from '../../lib/export/wahl.ts';
import { nameAusPfad } from '../../lib/medien/pfad.ts';
import type { Projekt } from '../../lib/projekt/typen.ts';
import { frageStellen } from '../store/fragen.ts';
import { editorStore } from '../store/store.ts';
import { kommendeStore } from './einreihen.ts';
import { exportplanStore } from './plan.ts';

/**
 * Fails when the drive of a folder doesn't answer. Whoever looks for a free name there asks before each try: every name
 * would seem to be taken.
 */
export async function ordnerPruefen(ordner: string): Promise<void> {
  if (await velmo?.istOrdner(ordner)) return;
  throw new Error(
    `Der Ordner „${nameAusPfad(ordner)}" ist nicht erreichbar. Schließ sein Laufwerk an oder wähle einen anderen.`,
  );
}

/** Whether an export that hasn't ended will put a file there. */
const kommt = (pfad: string): boolean =>
  [...kommendeStore.getState(), ...exportplanStore.getState().filter(stehtAus)].some(
    (eintrag) => eintrag.pfad === pfad,
  );

const besetzt = async (pfad: string): Promise<boolean> => kommt(pfad) || Boolean(await velmo?.gibtEs(pfad));

/** Asks about files that are there already: true to replace them, false for another name. */
async function ueberschreibenFragen(pfade: readonly string[]): Promise<boolean | null> {
  const namen = pfade.map((pfad) => `„${nameAusPfad(pfad)}"`).join(' und ');
  const antwort = await frageStellen({
    art: 'ja',
    titel: pfade.length > 1 ? 'Dateien überschreiben?' : 'Datei überschreiben?',
    text: `${namen} gibt es in diesem Ordner schon.`,
    jaWort: 'Überschreiben',
    neinWort: 'Anderer Name',
  });
  return antwort === null ? null : Boolean(antwort);
}

/** Whether a file belongs to the open project, which no film may replace. */
function istEigene(pfad: string): boolean {
  // Some systems take names with other capitals for the same.
  const gesucht = pfad.toLowerCase();
  const { assets } = editorStore.getState().project;
  return Object.values(assets).some(({ path }) => path.toLowerCase() === gesucht);
}

/** Whether a file of the open project has a name, wherever that lies. */
const heisstWieEigene = (datei: string): boolean =>
  Object.values(editorStore.getState().project.assets).some(
    ({ path }) => nameAusPfad(path).toLowerCase() === datei.toLowerCase(),
  );

/** The first name with a number for which nothing speaks against it. */
async function freierFilmname(
  name: string,
  ende: string,
  frei: (datei: string) => boolean | Promise<boolean>,
): Promise<string> {
  for (let nummer = 2; ; nummer++) {
    const datei = `${name} (${nummer})${ende}`;
    if (await frei(datei)) return datei;
  }
}

/**
 * The path at which a new film may lie, after the question about what is there already: the film or its subtitles, which
 * somebody may have corrected by hand. Beside a file of the project itself it gets the next free name. Null when the
 * user would rather do something else.
 */
export async function zielWaehlen(
  ordner: string,
  name: string,
  wahl: Exportwahl,
  projekt: Projekt,
  signal: AbortSignal,
): Promise<string | null> {
  const besetzte = async (film: string) => {
    const da = (await besetzt(film)) ? [film] : [];
    for (const { pfad } of untertitelNeben(film, wahl, projekt)) if (await velmo?.gibtEs(pfad)) da.push(pfad);
    return da;
  };
  const film = `${name}${endung(wahl)}`;
  if (!ordner) {
    // Nobody knows yet where the film goes: the folder of its recordings is likely.
    const vorschlag = heisstWieEigene(film)
      ? await freierFilmname(name, endung(wahl), (datei) => !heisstWieEigene(datei))
      : film;
    const gewaehlt = await velmo?.chooseExportTarget(vorschlag);
    if (!gewaehlt) return null;
    if (istEigene(gewaehlt)) {
      const text = `„${nameAusPfad(gewaehlt)}" kommt in deinem Projekt selbst vor. Gib dem Film einen anderen Namen.`;
      editorStore.getState().setStatus(text);
      return zielWaehlen(ordner, name, wahl, projekt, signal);
    }
    // The system's dialog has asked about a film that is there, but knows of none that is still to come.
    const daneben = (await besetzte(gewaehlt)).filter((pfad) => pfad !== gewaehlt || kommt(pfad));
    const antwort = daneben.length === 0 || (await ueberschreibenFragen(daneben));
    return antwort === false ? zielWaehlen(ordner, name, wahl, projekt, signal) : antwort && gewaehlt;
  }
  const pfad = imOrdner(ordner, film);
  await ordnerPruefen(ordner);
  // Nobody waits for a question any more.
  signal.throwIfAborted();
  if (!istEigene(pfad)) {
    const da = await besetzte(pfad);
    const antwort = da.length === 0 || (await ueberschreibenFragen(da));
    if (antwort !== false) return antwort && pfad;
  }
  const frei = async (datei: string) => {
    await ordnerPruefen(ordner);
    return (await besetzte(imOrdner(ordner, datei))).length === 0;
  };
  return imOrdner(ordner, await freierFilmname(name, endung(wahl), frei));
}
