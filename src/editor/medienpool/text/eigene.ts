import { velmo } from '../../../bruecke/zugang.ts';
import { neueId } from '../../../lib/projekt/id.ts';
import type { TextStil } from '../../../lib/projekt/stile.ts';
import { type Textvorlage, textvorlagenAus, vorlageAusStil } from '../../../lib/textvorlagen/vorlage.ts';
import { gesichert } from '../../programm/gesichert.ts';
import { jaFragen } from '../../store/fragen.ts';
import { editorStore } from '../../store/store.ts';

const NAME_LAENGE = 28;

const uebernehmen = (liste: readonly unknown[]) =>
  editorStore.getState().setEigeneTextvorlagen(textvorlagenAus(liste));

/** Reads the user's own templates, which all projects share. */
export async function eigeneVorlagenLaden(): Promise<void> {
  const antwort = await velmo?.textvorlageListe().catch(() => null);
  if (antwort) uebernehmen(antwort);
}

/** Keeps the look of a title as a template of the user's; tells whether it is kept. */
export async function alsVorlageSichern(stil: TextStil): Promise<boolean> {
  const { project, setStatus } = editorStore.getState();
  const { width, height } = project.settings;
  const name = stil.content.trim().slice(0, NAME_LAENGE) || 'Meine Vorlage';
  const vorlage = vorlageAusStil(neueId('tv'), name, stil, width, height);
  const liste = velmo && (await gesichert(velmo.textvorlageSpeichern({ ...vorlage })));
  if (!liste) return false;
  uebernehmen(liste);
  setStatus(`Als eigene Vorlage gesichert: „${name}" – der Text wurde nicht mitgespeichert.`);
  return true;
}

/** Deletes a template of the user's, if he agrees; titles made with it keep their look. */
export async function eigeneVorlageLoeschen({ id, name }: Textvorlage): Promise<void> {
  const weg = await jaFragen(`Vorlage „${name}" löschen?`, {
    text: 'Sie fehlt dann in allen Projekten. Titel, die du damit gemacht hast, behalten ihr Aussehen.',
    jaWort: 'Löschen',
    gefahr: true,
  });
  if (!weg) return;
  const liste = velmo && (await gesichert(velmo.textvorlageLoeschen(id)));
  if (liste) uebernehmen(liste);
}
