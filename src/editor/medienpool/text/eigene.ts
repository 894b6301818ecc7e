import { velmo } from '../../../bruecke/zugang.ts';
import { neueId } from '../../../lib/projekt/id.ts';
import type { TextStil } from '../../../lib/projekt/stile.ts';
import { type Textvorlage, textvorlagenAus, vorlageAusStil } from '../../../lib/textvorlagen/vorlage.ts';
import { editorStore } from '../../store/store.ts';

const NAME_LAENGE = 28;

/** Takes over what the host answers; what is no list leaves the editor's own one. */
function uebernehmen(antwort: unknown, sonst: readonly Textvorlage[]): void {
  const liste = Array.isArray(antwort) ? textvorlagenAus(antwort) : [...sonst];
  editorStore.getState().setEigeneTextvorlagen(liste);
}

/** Reads the user's own templates, which all projects share. */
export async function eigeneVorlagenLaden(): Promise<void> {
  const antwort = await velmo?.textvorlageListe().catch(() => null);
  if (antwort) uebernehmen(antwort, []);
}

/** Keeps the look of a title as a template of the user's. */
export async function alsVorlageSichern(stil: TextStil): Promise<void> {
  const { project, eigeneTextvorlagen, setStatus } = editorStore.getState();
  const { width, height } = project.settings;
  const name = stil.content.trim().slice(0, NAME_LAENGE) || 'Meine Vorlage';
  const vorlage = vorlageAusStil(neueId('tv'), name, stil, width, height);
  const antwort = await velmo?.textvorlageSpeichern({ ...vorlage });
  uebernehmen(antwort, [vorlage, ...eigeneTextvorlagen]);
  setStatus(`Als eigene Vorlage gesichert: „${name}" – der Text wurde nicht mitgespeichert.`);
}

/** Deletes a template of the user's; titles made with it keep their look. */
export async function eigeneVorlageLoeschen(id: string): Promise<void> {
  const antwort = await velmo?.textvorlageLoeschen(id);
  const { eigeneTextvorlagen } = editorStore.getState();
  uebernehmen(
    antwort,
    eigeneTextvorlagen.filter((vorlage) => vorlage.id !== id),
  );
}
