import { velmo } from '../../bruecke/zugang.ts';
import { stehtAus } from '../../lib/export/plan.ts';
import { imOrdner } from '../../lib/export/wahl.ts';
import { frageStellen } from '../store/fragen.ts';
import { exportplanStore } from './plan.ts';

/** Whether a file lies there already, or an export that hasn't ended will put one there. */
async function besetzt(pfad: string): Promise<boolean> {
  const kommt = exportplanStore.getState().some((eintrag) => eintrag.pfad === pfad && stehtAus(eintrag));
  return kommt || Boolean(await velmo?.gibtEs(pfad));
}

/**
 * The path at which a new file may lie, after the question about one that is there already. Null when the user would
 * rather do something else.
 */
export async function zielWaehlen(ordner: string, name: string, endung: string): Promise<string | null> {
  const datei = `${name}${endung}`;
  if (!ordner) return (await velmo?.chooseExportTarget(datei)) ?? null;
  const pfad = imOrdner(ordner, datei);
  if (!(await besetzt(pfad))) return pfad;
  const antwort = await frageStellen({
    art: 'ja',
    titel: 'Datei überschreiben?',
    text: `„${datei}" gibt es in diesem Ordner schon.`,
    jaWort: 'Überschreiben',
    neinWort: 'Anderer Name',
  });
  if (antwort === null) return null;
  if (antwort) return pfad;
  for (let nummer = 2; ; nummer++) {
    const frei = imOrdner(ordner, `${name} (${nummer})${endung}`);
    if (!(await besetzt(frei))) return frei;
  }
}
