import { nameAusPfad } from '../../lib/medien/pfad.ts';
import { jaFragen } from '../store/fragen.ts';
import { editorStore } from '../store/store.ts';
import { projektdateiOeffnen } from './oeffnen.ts';
import { allesInDatei, fremdeFassung } from './speichern.ts';

/** The last version that the user was asked about. */
let gefragt: string | null = null;

/**
 * Asks whether to go on from what a colleague has saved meanwhile: somebody who doesn't know of it would export an old film,
 * or make a second version that has to be brought together with the first one by hand.
 */
async function nachFremderSehen(): Promise<void> {
  const { view, project, projektMarke, fuerProjekt, setFehler } = editorStore.getState();
  const pfad = project.filePath;
  const fassung = view === 'editor' ? await fremdeFassung() : null;
  // With changes of his own he hears of it by his next save, which goes into a file of its own.
  if (!pfad || !fassung || fassung === gefragt || !allesInDatei()) return;
  gefragt = fassung;
  const ja = await jaFragen(`„${nameAusPfad(pfad)}" wurde inzwischen woanders gespeichert.`, {
    text: 'Du siehst noch die Fassung von vorher. Arbeitest du an ihr weiter, bekommt sie eine eigene Datei neben der neuen.',
    jaWort: 'Neue Fassung öffnen',
    neinWort: 'Hierbleiben',
  });
  if (!ja || !fuerProjekt(projektMarke, () => {})) return;
  const fehler = await projektdateiOeffnen(pfad);
  if (fehler) setFehler(fehler);
}

/** Looks for a colleague's version whenever the user comes back to the window. Gives the way to end it. */
export function fremdeFassungBeobachten(): () => void {
  const sehen = () => void nachFremderSehen();
  window.addEventListener('focus', sehen);
  return () => window.removeEventListener('focus', sehen);
}
