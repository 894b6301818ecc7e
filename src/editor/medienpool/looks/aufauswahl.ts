import { zeigtDatei } from '../../../lib/clip/finden.ts';
import { clipsMitIds } from '../../../lib/clip/patchen.ts';
import { effektNach } from '../../../lib/effekte/looks.ts';
import { EINFACH_LOOKS, KEIN_LOOK } from '../../../lib/looks/tabelle.ts';
import type { Clip } from '../../../lib/projekt/typen.ts';
import { gesperrtMelden } from '../../store/gesperrt.ts';
import { editorStore } from '../../store/store.ts';

/** Changes the selected clips that show a file. Without one it says what to do first. */
function aendern(was: string, tun: (clip: Clip) => void): number {
  const { project, selectedClipIds, setStatus } = editorStore.getState();
  const clips = clipsMitIds(project, selectedClipIds).filter((clip) => zeigtDatei(project, clip));
  if (!clips.length) setStatus(`Erst einen Videoclip anklicken, dann den ${was}.`);
  if (!clips.length || clips.some(gesperrtMelden)) return 0;
  clips.forEach(tun);
  return clips.length;
}

/** Gives the selected clips a ready-made filter, or takes it away. */
export function filterAufAuswahl(filterId: string): void {
  const { setzeFilter, setStatus } = editorStore.getState();
  const anzahl = aendern('Filter', ({ id }) => setzeFilter(id, filterId));
  const name = EINFACH_LOOKS.find(({ id }) => id === filterId)?.name;
  if (anzahl)
    setStatus(filterId === KEIN_LOOK ? 'Filter entfernt.' : `Filter „${name}" auf ${anzahl} Clip(s).`);
}

/** Switches a quick effect of the selected clips. */
export function effektAufAuswahl(effektId: string): void {
  const { schalteEffekt, setStatus } = editorStore.getState();
  const anzahl = aendern('Effekt', ({ id }) => schalteEffekt(id, effektId));
  if (anzahl) setStatus(`Effekt „${effektNach(effektId)?.name}" umgeschaltet.`);
}
