/*
 * Brings finished shorts out of the studio, either into a main timeline or as a separate project,
 * and reports each outcome in the status line. Taking over starts by opening the target, since the
 * store then works on the active timeline; only after that is the state read for the actual work.
 * The offer for the editor's head uses the same function for all shorts that is exported here.
 */
import type { Sequenz } from '../../../lib/projekt/typen.ts';
import { hatShort, type Uebernahmeart } from '../../../lib/shorts/uebernahme.ts';
import { letztesEnde } from '../../../lib/tempo/dauer.ts';
import { platzMachen } from '../../projekt/verlassen.ts';
import { editorStore } from '../../store/store.ts';
import type { Uebernahmeangebot } from '../../store/zustand.ts';
import { gespeicherteShorts, hauptzeitachsen } from '../zeitachsen.ts';
import { zielzeitachse } from './stand.ts';

/** Takes finished shorts on: into the cut, or as projects of their own. */

const OHNE_ZIEL = 'Es gibt keine Hauptzeitachse, in die übernommen werden könnte.';

/** Opens the timeline that shorts go into; undefined when there is none, which is told. */
function zielOeffnen(): Sequenz | undefined {
  // The sequence returned was looked up before the timeline was opened. Callers use its id and
  // name and read the project again from the store.
  const { project, sequenzOeffnen, setStatus } = editorStore.getState();
  const ziel = zielzeitachse(project);
  if (!ziel) setStatus(OHNE_ZIEL);
  else if (ziel.id !== project.aktiveSequenz) sequenzOeffnen(ziel.id);
  return ziel;
}

export function shortUebernehmenIn(id: string, art: Uebernahmeart): void {
  const ziel = zielOeffnen();
  if (!ziel) return;
  const { shortUebernehmen, setStatus } = editorStore.getState();
  // No result is treated like an empty text, and then the status is left as it is.
  const { ok, text, warnungen } = shortUebernehmen(id, art) ?? { ok: false, text: '', warnungen: [] };
  if (!text) return;
  const dazu = warnungen.length ? ` — ${warnungen.join(' ')}` : '';
  setStatus(
    ok
      ? `In „${ziel.name}" übernommen: ${text}${dazu} Mit einem Schritt rückgängig.`
      : `Nicht übernommen: ${text}`,
  );
}

export function alleShortsUebernehmen(): void {
  const ziel = zielOeffnen();
  if (!ziel) return;
  const { project, shortUebernehmen, setStatus, inSchnittZeigen } = editorStore.getState();
  // Measured before anything is appended: it is where the first new short will begin, and the view
  // jumps there at the end.
  const anfang = letztesEnde(project.clips);
  let anzahl = 0;
  let schonDort = 0;
  const misslungen: string[] = [];
  // A short that fails does not stop the others; it is noted with its reason, or with "gesperrt"
  // when the store returns no result.
  for (const short of gespeicherteShorts(project)) {
    const { id, name } = short;
    // Those of the first talk, when those of the second follow.
    if (hatShort(project, short)) {
      schonDort++;
      continue;
    }
    const ergebnis = shortUebernehmen(id, 'ende');
    if (ergebnis?.ok) anzahl++;
    else misslungen.push(`${name} (${ergebnis?.text ?? 'gesperrt'})`);
  }
  const nicht = misslungen.join(' · ');
  const lagen = schonDort ? ` ${schonDort} ${schonDort === 1 ? 'lag' : 'lagen'} schon dort.` : '';
  // With nothing added the view stays put, and the text says why, for example "Nichts übernommen.
  // 2 lagen schon dort."
  if (!anzahl) {
    setStatus(`Nichts übernommen.${lagen}${nicht && ` ${nicht}`}`);
    return;
  }
  inSchnittZeigen(ziel.id, anfang);
  // Each short is taken over by a call of its own, so the text names as many undo steps as shorts
  // added: three shorts, "3 Schritte".
  setStatus(
    `${anzahl} ${anzahl === 1 ? 'Short' : 'Shorts'} in „${ziel.name}" übernommen, hintereinander ans Ende.${lagen}${nicht && ` Nicht übernommen: ${nicht}.`} Rückgängig: ${anzahl} ${anzahl === 1 ? 'Schritt' : 'Schritte'}.`,
  );
}

/** The offer that the editor's head shows while the studio is open. */
export function uebernahmeangebot(): Uebernahmeangebot {
  const { project } = editorStore.getState();
  const { length } = gespeicherteShorts(project);
  const ziele = hauptzeitachsen(project).length;
  // Both a short and a main timeline are needed. The lack of shorts is named first, even if the
  // timeline is missing too.
  return {
    wort: length ? `${length} ${length === 1 ? 'Short' : 'Shorts'} in den Schnitt` : 'In den Schnitt',
    kann: length > 0 && ziele > 0,
    grund: length ? (ziele ? '' : OHNE_ZIEL) : 'Noch kein fertiger Short da.',
    tun: alleShortsUebernehmen,
  };
}

/** Opens a short as a project of its own; the open one is left as any other way does. */
export async function shortAlsProjektOeffnen(id: string): Promise<void> {
  const { shortAlsProjekt, setStatus } = editorStore.getState();
  // A trial with `pruefen` comes before the question, so that nobody is asked to leave the open
  // project for a short that cannot be opened.
  const bericht = shortAlsProjekt(id, { pruefen: true });
  if (!bericht.ok) {
    setStatus(`Nicht geöffnet: ${bericht.text}`);
    return;
  }
  if (!(await platzMachen('Short als eigenes Projekt öffnen?', 'Trotzdem öffnen'))) {
    setStatus('Abgebrochen. Das Projekt bleibt offen.');
    return;
  }
  // The answer may have taken a while, so the result of the real call is checked again instead of
  // relying on the trial.
  const { ok, text, clips, medien } = shortAlsProjekt(id);
  setStatus(
    ok
      ? `${text} ${clips} Clip(s), ${medien} Medium/Medien übernommen. Noch nicht gespeichert.`
      : `Nicht geöffnet: ${text}`,
  );
}
