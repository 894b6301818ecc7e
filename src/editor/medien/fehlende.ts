import { velmo } from '../../bruecke/zugang.ts';
import { aufgezaehlt } from '../../lib/anzeige/zahlen.ts';
import { fehlerworte } from '../../lib/fehlerworte.ts';
import { GLEICH_LANG, istDasselbe } from '../../lib/medien/dasselbe.ts';
import { neuAufgenommen } from '../../lib/medien/neu.ts';
import { mitgezogen, nameAusPfad } from '../../lib/medien/pfad.ts';
import { dateienText } from '../../lib/medien/text.ts';
import type { Medium } from '../../lib/projekt/typen.ts';
import { jaFragen } from '../store/fragen.ts';
import { editorStore } from '../store/store.ts';
import { kopienErneuern, nachPlatzFragen, nochmalAufbereiten } from './aufbereiten.ts';
import { fehlendeStore } from './fehlendestore.ts';

/** Looks for every file of the open project and gives those that are gone; null when another one is open by then. */
export async function fehlendeSuchen(): Promise<string[] | null> {
  const { project, projektMarke, fuerProjekt } = editorStore.getState();
  const medien = Object.values(project.assets);
  const fort = new Set(await velmo?.fehlende(medien.map(({ path }) => path)).catch(() => []));
  const fehlende = medien.filter(({ path }) => fort.has(path));
  const offen = fuerProjekt(projektMarke, () => {
    const bisher = fehlendeStore.getState().ids;
    fehlendeStore.setState({ ids: new Set(fehlende.map(({ id }) => id)) });
    for (const medium of medien)
      if (bisher.has(medium.id) && !fort.has(medium.path)) nochmalAufbereiten(medium);
  });
  return offen ? fehlende.map(({ name }) => name) : null;
}

/**
 * Asks where a missing file is now. Others that are missing are found with it: beside it there, and where they lay on a
 * drive that has another name now.
 */
export async function fehlendesSuchen(gesuchtes: Medium): Promise<void> {
  const { id, name, kind, duration, path, inhaltAbdruck } = gesuchtes;
  const pfad = (await velmo?.importMedia())?.[0];
  if (!velmo || !pfad) return;
  const { gibtEs, probe } = velmo;
  const { project, projektMarke, fuerProjekt, medienVerlegen, updateAsset, setStatus, setFehler } =
    editorStore.getState();
  const gelesen = await probe(pfad).catch(fehlerworte);
  if (typeof gelesen === 'string') return setFehler(`${nameAusPfad(pfad)}: ${gelesen}`);
  // The clips show parts of the old file, which another one wouldn't have.
  if (gelesen.kind !== kind || (kind !== 'image' && gelesen.duration < duration - GLEICH_LANG))
    return setFehler(`„${gelesen.name}" ist eine andere Datei als „${name}". Wähle die verschobene Datei.`);
  // Cameras give the files of each day the same names. A smaller copy may still be meant.
  const fremd = inhaltAbdruck && !istDasselbe(gesuchtes, gelesen);
  const nehmen = () =>
    jaFragen(`„${gelesen.name}" ist nicht dieselbe Aufnahme`, {
      text: `Die fehlende Datei „${name}" hatte einen anderen Inhalt. Nimmst du diese, zeigen deine Clips, was hier an derselben Stelle liegt.`,
      jaWort: 'Trotzdem nehmen',
    });
  if (fremd && !(await nehmen())) return;

  const ordner = pfad.slice(0, -nameAusPfad(pfad).length);
  const pfade = new Map([[id, gelesen.path]]);
  const andere = [...fehlendeStore.getState().ids].filter((eine) => eine !== id);
  if (andere.length) setStatus('Suche die anderen fehlenden Dateien…');
  await Promise.all(
    andere.map(async (eine) => {
      const medium = project.assets[eine];
      if (!medium) return;
      for (const ort of new Set([mitgezogen(medium.path, path, pfad), ordner + nameAusPfad(medium.path)])) {
        const fund = ort && (await gibtEs(ort).catch(() => false)) && (await probe(ort).catch(() => null));
        if (fund && istDasselbe(medium, fund)) return void pfade.set(eine, fund.path);
      }
    }),
  );
  const verlegt = fuerProjekt(projektMarke, () => {
    medienVerlegen(pfade);
    if (fremd) updateAsset(id, neuAufgenommen({ ...gesuchtes, path: gelesen.path }, gelesen));
  });
  if (!verlegt) return;
  const rest = await fehlendeSuchen();
  if (rest)
    setStatus(
      `${dateienText(pfade.size)} wiedergefunden.${rest.length ? ` Es fehlen noch: ${aufgezaehlt(rest)}.` : ''}`,
    );
}

/**
 * Knows which files are missing: from the moment a project opens, and anew whenever the user comes back to the
 * window, since he may have brought them back. Working copies that are gone are made anew then. Gives the way to end it.
 */
export function fehlendeBeobachten(): () => void {
  const wieder = async () => {
    void kopienErneuern(Object.values(editorStore.getState().project.assets));
    nachPlatzFragen();
    const fehlten = fehlendeStore.getState().ids.size > 0;
    const namen = await fehlendeSuchen();
    if (fehlten && namen?.length === 0) editorStore.getState().setStatus('Alle Dateien sind wieder da.');
  };
  const abmelden = editorStore.subscribe(async (neu, alt) => {
    if (neu.projektMarke === alt.projektMarke) return;
    const namen = await fehlendeSuchen();
    const { statusMessage, setFehler } = editorStore.getState();
    if (namen?.length)
      setFehler(`${statusMessage} – ${dateienText(namen.length)} nicht gefunden: ${aufgezaehlt(namen)}`);
  });
  window.addEventListener('focus', wieder);
  return () => {
    abmelden();
    window.removeEventListener('focus', wieder);
  };
}
