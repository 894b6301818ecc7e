import { velmo } from '../../bruecke/zugang.ts';
import { STANDARD_TEXTSTIL } from '../../lib/projekt/standard.ts';
import type { Arbeitsbereich, Medium } from '../../lib/projekt/typen.ts';
import { formatVon, haeufigsteBildrate } from '../../lib/start/formate.ts';
import type { Projektvorlage } from '../../lib/start/tabelle.ts';
import { hauptzeitachseVon } from '../../lib/zeitachse/sequenzen.ts';
import { bibliothekZeigen } from '../ansicht/spalten.ts';
import { titeltextSchreiben } from '../ansicht/titeltext.ts';
import { dateienAblegen } from '../medien/ablegen.ts';
import { platzMachen } from '../projekt/verlassen.ts';
import { editorStore } from '../store/store.ts';

/** Begins an empty project. Tells whether the open one made room for it. */
export async function neuBeginnen(format: string): Promise<boolean> {
  const frei = await platzMachen();
  if (frei) editorStore.getState().newProject(format);
  return frei;
}

/** So many videos of a large import decide how many frames a second the project plays. */
const ERSTE_VIDEOS = 50;

/** Begins a project with files, in the format of their first video; without one in the given format. */
export async function mitDateienBeginnen(format: string, dateien: Promise<readonly string[]>): Promise<void> {
  const pfade = await dateien;
  if (!pfade.length || !(await neuBeginnen(format))) return;
  // There the files appear, wherever the last project was left.
  bibliothekZeigen('medien');
  const videos: Medium[] = [];
  let rate = 0;
  await dateienAblegen(pfade, undefined, (_fertig, _von, _name, assetId) => {
    const { project, setSettings } = editorStore.getState();
    const medium = project.assets[assetId ?? ''];
    if (medium?.kind !== 'video' || videos.push(medium) > ERSTE_VIDEOS) return;
    const erstes = videos.length === 1;
    // Whoever has chosen another rate meanwhile keeps it.
    if (!erstes && project.settings.fps !== rate) return;
    rate = haeufigsteBildrate(videos);
    setSettings({ ...(erstes && formatVon(medium)), fps: rate });
  });
}

/** Begins a project with files that the user picks. */
export const mitMaterialBeginnen = (format: string): Promise<void> =>
  mitDateienBeginnen(format, velmo?.importMedia() ?? Promise.resolve([]));

/**
 * Opens a work area, with the project that is still loaded if there is anything in it. Shorts are made of its
 * recording, not of what was made of that.
 */
export async function bereichOeffnen(bereich: Arbeitsbereich, format: string): Promise<void> {
  const { project, setView, setBereich } = editorStore.getState();
  const leer = !project.clips.length && !Object.keys(project.assets).length;
  if (leer && !(await neuBeginnen(format))) return;
  setView('editor');
  setBereich(bereich);
  const { project: geladenes, sequenzOeffnen } = editorStore.getState();
  const haupt = hauptzeitachseVon(geladenes);
  if (bereich === 'shorts' && haupt && haupt.id !== geladenes.aktiveSequenz) sequenzOeffnen(haupt.id);
}

/** Begins a project from a template; its title is selected, ready to be written over. */
export async function vorlageOeffnen({ name, vorgabe, titel }: Projektvorlage): Promise<void> {
  if (!(await neuBeginnen(vorgabe))) return;
  const { addTextClip, select, setStatus } = editorStore.getState();
  if (titel) {
    const spuren = editorStore.getState().project.tracks.filter((spur) => spur.kind === 'video');
    const spur = spuren.find(({ index }) => index === 1) ?? spuren[0];
    const y = titel.lage === 'mitte' ? 0.5 : STANDARD_TEXTSTIL.y;
    if (spur) select([addTextClip(spur.id, 0, { content: titel.text, y })]);
    titeltextSchreiben(true);
  }
  setStatus(`Vorlage „${name}" geöffnet.`);
}
