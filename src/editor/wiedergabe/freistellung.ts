import type { Pixelmass } from '../../lib/bild/zelle.ts';
import { fehlerworte } from '../../lib/fehlerworte.ts';
import type { MaskenAlpha } from '../../lib/freistellen/maske.ts';
import { FREISTELLEN_STANDARD } from '../../lib/freistellen/standard.ts';
import type { Clip } from '../../lib/projekt/typen.ts';
import { freistellen } from '../../zeichnen/masken/freistellen.ts';
import { editorStore } from '../store/store.ts';
import { bildVeraltet } from './auffrischen.ts';
import { gezeigteSekunde, istVideo, type Medienelement } from './medienpool.ts';

/** The subjects of clips without their background, as the monitor shows them. */

/** A mask, and the picture in which it was found. */
interface Eintrag {
  datei: string;
  /** How it was looked for. */
  wie: string;
  /** Second of the file. */
  zeit: number;
  maske: MaskenAlpha;
}

/** Masks that are kept. */
const HOECHSTENS = 12;

/** Seconds by which a mask may be off: a playing clip can't have one for each frame. */
const NAH = { spielt: 0.24, steht: 0.001 };

/** The one that was used last at the end. */
let masken: readonly Eintrag[] = [];

/** Clips whose subject is being looked for: one picture each, or a playing clip would leave the others without any. */
const gesucht = new Set<string>();
/** Settings with which it has failed: a model that is missing or unwanted isn't asked for again and again. */
const gescheitert = new WeakSet<object>();

/** Whether a mask is still to come. */
export const maskeLaeuft = (): boolean => gesucht.size > 0;

/** A model looks the same whatever the edge: that is formed afterwards. */
function suchweise({ kiMaske }: Clip): string {
  const { verfahren, toleranz, weichheit, beschnitt } = { ...FREISTELLEN_STANDARD, ...kiMaske };
  return verfahren === 'einfarbig' ? [verfahren, toleranz, weichheit, beschnitt].join('|') : verfahren;
}

/**
 * The subject of a clip in the picture that its media element shows. While that is being looked for, it gives the
 * nearest one that is known, and the monitor is drawn anew when the right one is there.
 */
export function kiMaskeFuerClip(
  clip: Clip,
  element: Medienelement,
  masse: Pixelmass,
  spielt: boolean,
): MaskenAlpha | null {
  const datei = element.currentSrc;
  const wie = suchweise(clip);
  const zeit = istVideo(element) ? (gezeigteSekunde(element) ?? element.currentTime) : 0;
  const abstand = (eintrag: Eintrag) => Math.abs(eintrag.zeit - zeit);
  const naechste = (unter: readonly Eintrag[]) => [...unter].sort((a, b) => abstand(a) - abstand(b))[0];

  // After a setting has changed the old edge is better than the whole background.
  const ihre = masken.filter((eintrag) => eintrag.datei === datei);
  const eintrag = naechste(ihre.filter((einer) => einer.wie === wie)) ?? naechste(ihre);
  if (eintrag?.wie === wie && abstand(eintrag) <= (spielt ? NAH.spielt : NAH.steht)) merken(eintrag);
  else if (!gesucht.has(clip.id) && !gescheitert.has(clip.kiMaske!))
    void suchen(clip, element, masse, { datei, wie, zeit });
  return eintrag?.maske ?? null;
}

function merken(eintrag: Eintrag): void {
  masken = [...masken.filter((einer) => einer !== eintrag), eintrag].slice(-HOECHSTENS);
}

async function suchen(
  clip: Clip,
  element: Medienelement,
  masse: Pixelmass,
  eintrag: Omit<Eintrag, 'maske'>,
): Promise<void> {
  gesucht.add(clip.id);
  try {
    merken({ ...eintrag, maske: await freistellen(clip, element, masse) });
  } catch (fehler) {
    gescheitert.add(clip.kiMaske!);
    editorStore.getState().setStatus(`Der Hintergrund ließ sich nicht freistellen: ${fehlerworte(fehler)}`);
  } finally {
    gesucht.delete(clip.id);
    bildVeraltet();
  }
}
