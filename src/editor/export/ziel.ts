import { velmo } from '../../bruecke/zugang.ts';
import { stehtAus } from '../../lib/export/plan.ts';
import { type Exportwahl, endung, imOrdner, untertitelNeben } from '../../lib/export/wahl.ts';
import { nameAusPfad } from '../../lib/medien/pfad.ts';
import { frageStellen } from '../store/fragen.ts';
import { exportplanStore } from './plan.ts';

/** Whether a file lies there already, or an export that hasn't ended will put one there. */
async function besetzt(pfad: string): Promise<boolean> {
  const kommt = exportplanStore.getState().some((eintrag) => eintrag.pfad === pfad && stehtAus(eintrag));
  return kommt || Boolean(await velmo?.gibtEs(pfad));
}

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

/**
 * The path at which a new film may lie, after the question about what is there already: the film or its subtitles, which
 * somebody may have corrected by hand. Null when the user would rather do something else.
 */
export async function zielWaehlen(ordner: string, name: string, wahl: Exportwahl): Promise<string | null> {
  const besetzte = async (film: string, untertitel = untertitelNeben(film, wahl)) => [
    ...((await besetzt(film)) ? [film] : []),
    ...(untertitel && (await velmo?.gibtEs(untertitel)) ? [untertitel] : []),
  ];
  const film = `${name}${endung(wahl)}`;
  if (!ordner) {
    const gewaehlt = await velmo?.chooseExportTarget(film);
    if (!gewaehlt) return null;
    // The system's dialog has asked about the film alone.
    const daneben = (await besetzte(gewaehlt)).filter((pfad) => pfad !== gewaehlt);
    const antwort = daneben.length === 0 || (await ueberschreibenFragen(daneben));
    return antwort === false ? zielWaehlen(ordner, name, wahl) : antwort && gewaehlt;
  }
  const pfad = imOrdner(ordner, film);
  const da = await besetzte(pfad);
  const antwort = da.length === 0 || (await ueberschreibenFragen(da));
  if (antwort !== false) return antwort && pfad;
  for (let nummer = 2; ; nummer++) {
    const frei = imOrdner(ordner, `${name} (${nummer})${endung(wahl)}`);
    if ((await besetzte(frei)).length === 0) return frei;
  }
}
