import type { Abschied } from '../../bruecke/tabelle.ts';
import { laufendeImporte } from '../medien/einlesen.ts';
import { jaFragen, jaFragenBis } from '../store/fragen.ts';
import { editorStore } from '../store/store.ts';
import { anhalten } from '../wiedergabe/spieler.ts';
import { allesInDatei, allesSichern, speicherfehler, speichertVonSelbst } from './speichern.ts';

const SPEICHERN_HOECHSTENS_MS = 8000;
/** An import that ends within this time needs no word about it. */
const KURZ_MS = 500;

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
 * Makes room for another project: the open one takes in the files that are still being read, and is saved. False
 * when it has to stay, or when another one has come by then.
 */
export async function platzMachen(
  titel = 'Neues Projekt anlegen?',
  jaWort = 'Trotzdem weiter',
): Promise<boolean> {
  const { projektMarke, fuerProjekt } = editorStore.getState();
  if (!(await importeAbwarten())) return false;
  if (speichertVonSelbst()) await allesSichern();
  const darf =
    allesInDatei() ||
    (await jaFragen(titel, {
      text: ['Am aktuellen Projekt gibt es Änderungen, die noch nicht gespeichert sind.', speicherfehler()]
        .filter(Boolean)
        .join('\n\n'),
      jaWort,
      neinWort: 'Zurück',
      gefahr: true,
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
  if (!sofort && !(await importeAbwarten())) return 'bleiben';
  // A drive that doesn't answer must not keep the window from closing.
  const zuLang = new Promise((weiter) => setTimeout(weiter, SPEICHERN_HOECHSTENS_MS));
  if (sofort || speichertVonSelbst()) await Promise.race([allesSichern(), zuLang]);
  return allesInDatei() ? 'frei' : 'ungesichert';
}

/** False when the user would rather go on where he is. */
async function importeAbwarten(): Promise<boolean> {
  const ende = laufendeImporte();
  const kurz = new Promise<'lang'>((weiter) => setTimeout(weiter, KURZ_MS, 'lang'));
  if ((await Promise.race([ende, kurz])) !== 'lang') return true;
  return jaFragenBis(ende, 'Es werden noch Dateien gelesen', {
    text: `Sobald sie in „${editorStore.getState().project.name}" sind, geht es hier weiter.`,
    jaWort: 'Ohne sie weiter',
    gefahr: true,
  });
}
