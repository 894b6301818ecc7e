import type { Abschied } from '../../bruecke/tabelle.ts';
import { AUFGEHOBEN } from '../../lib/projektdatei/worte.ts';
import { laeufeAbwarten } from '../lauf/abwarten.ts';
import { gehtVerloren, type Laufend, laufendeStore } from '../lauf/lauf.ts';
import { jaFragen } from '../store/fragen.ts';
import { editorStore } from '../store/store.ts';
import { anhalten } from '../wiedergabe/spieler.ts';
import {
  allesAufgehoben,
  allesInDatei,
  allesSichern,
  speicherfehler,
  speichertVonSelbst,
} from './speichern.ts';

const SPEICHERN_HOECHSTENS_MS = 8000;

/** Goes to the start page, where a new project begins. */
export async function neuesProjektWaehlen(): Promise<void> {
  await zurStartseite('Neues Projekt anlegen?', {
    text: 'Am aktuellen Projekt gibt es Änderungen, die noch nicht gespeichert sind.',
    jaWort: 'Trotzdem weiter',
    neinWort: 'Zurück',
  });
}

/** Goes back to the overview of all projects. */
export async function zurUebersicht(): Promise<void> {
  await zurStartseite('Zur Übersicht zurück?', {
    text: 'Es gibt Änderungen, die noch nicht gespeichert sind.',
    jaWort: 'Trotzdem zurück',
    neinWort: 'Hierbleiben',
  });
}

/** The project stays loaded there, with its imports and its saving, until another one takes its place. */
async function zurStartseite(titel: string, worte: Parameters<typeof jaFragen>[1]): Promise<void> {
  const { dirty, setView, setStatus } = editorStore.getState();
  const sicher = !dirty || (speichertVonSelbst() && !speicherfehler());
  if (!sicher && !(await jaFragen(titel, { ...worte, gefahr: true }))) return;
  anhalten();
  setStatus('');
  setView('start');
}

/**
 * Makes room for another project: the open one takes in what is still being read or computed for it, and is saved. False
 * when it has to stay, or when another one has come by then.
 */
export async function platzMachen(
  titel = 'Neues Projekt anlegen?',
  jaWort = 'Trotzdem weiter',
): Promise<boolean> {
  const { projektMarke, fuerProjekt } = editorStore.getState();
  if (!(await verlorenesAbwarten('Abbrechen und weiter', ({ ueberdauert }) => !ueberdauert))) return false;
  if (speichertVonSelbst()) await allesSichern();
  const darf =
    allesInDatei() ||
    (await jaFragen(titel, {
      text: [
        allesAufgehoben()
          ? AUFGEHOBEN
          : 'Am aktuellen Projekt gibt es Änderungen, die noch nicht gespeichert sind.',
        speicherfehler(),
      ]
        .filter(Boolean)
        .join('\n\n'),
      jaWort,
      neinWort: 'Zurück',
      gefahr: !allesAufgehoben(),
    }));
  return darf && fuerProjekt(projektMarke, () => {});
}

/**
 * Saves before the window goes, and tells whether it may. With `sofort` the system ends the program: then
 * everything is saved, also where the user does that himself.
 */
export async function abschied(sofort: boolean): Promise<Abschied> {
  // What was typed counts, also without Enter.
  if (document.activeElement instanceof HTMLElement) document.activeElement.blur();
  if (!sofort && !(await verlorenesAbwarten('Abbrechen und schließen'))) return 'bleiben';
  // A drive that doesn't answer must not keep the window from closing.
  const zuLang = new Promise((weiter) => setTimeout(weiter, SPEICHERN_HOECHSTENS_MS));
  if (sofort || speichertVonSelbst()) await Promise.race([allesSichern(), zuLang]);
  if (allesInDatei()) return 'frei';
  return allesAufgehoben() ? 'aufgehoben' : 'ungesichert';
}

/** Waits for the runs that would be lost. False when the user would rather go on where he is. */
const verlorenesAbwarten = (jaWort: string, betroffen: (lauf: Laufend) => boolean = () => true) =>
  laeufeAbwarten(
    laufendeStore.getState().filter((lauf) => gehtVerloren(lauf) && betroffen(lauf)),
    { jaWort, neinWort: 'Weiterlaufen lassen', sonst: 'Brichst du ab, geht das Ergebnis verloren.' },
  );
