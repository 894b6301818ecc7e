import { createStore } from 'zustand/vanilla';
import { velmo } from '../../bruecke/zugang.ts';
import type { RecentsEintrag } from '../../lib/einstellungen/typen.ts';
import { editorStore } from '../store/store.ts';
import { bildHelligkeit, DUNKEL_GRENZE, hellstesBild } from './bildhelligkeit.ts';

const BILD_BREITE = 360;
/** Marks a card's picture that was chosen by its brightness. */
export const BILD_FASSUNG = 3;

/** The recent projects as the host last told them; null until it was asked. */
export const zuletztStore = createStore<RecentsEintrag[] | null>()(() => null);

/** Takes a new list from the host. */
export function zuletztSetzen(liste: RecentsEintrag[]): void {
  zuletztStore.setState(liste, true);
}

/** Reads the list anew; one that can't be read leaves what is known. */
export async function zuletztLesen(): Promise<void> {
  const liste = await velmo?.recentsList().catch(() => null);
  zuletztSetzen(liste ?? zuletztStore.getState() ?? []);
}

/** Gives a project of the list its picture. */
export async function kartenbildSetzen(path: string, thumb: string): Promise<void> {
  const mitBild = (karte: RecentsEintrag) =>
    karte.path === path ? { ...karte, thumb, thumbV: BILD_FASSUNG } : karte;
  zuletztSetzen((zuletztStore.getState() ?? []).map(mitBild));
  await velmo?.recentsSetThumb(path, thumb).catch(() => false);
}

/**
 * Puts the open project at the head of the recent list, at once: there the user finds his way back to it. The picture
 * follows. Right after opening, the monitor still shows the former project; the picture then comes from the file.
 */
export async function zuletztEintragen(path: string, quelle: 'monitor' | 'datei' = 'monitor'): Promise<void> {
  if (!velmo) return;
  const { project, duration } = editorStore.getState();
  const { width: breite, height: hoehe, fps } = project.settings;
  const bisher = zuletztStore.getState()?.find((karte) => karte.path === path);
  const eintrag = {
    path,
    name: project.name,
    breite,
    hoehe,
    fps,
    dauer: duration(),
    clips: project.clips.length,
    thumb: bisher?.thumb ?? null,
    thumbV: bisher?.thumbV,
  };
  try {
    const monitor = quelle === 'monitor' ? (window.__velmoFrame?.(BILD_BREITE) ?? null) : null;
    const medienbild = Object.values(project.assets).find((medium) => medium.thumb)?.thumb;
    zuletztSetzen(await velmo.recentsAdd(eintrag));
    // Right after opening, the files' pictures may still be on their way.
    const thumb = (await kartenbild(path, monitor)) ?? medienbild;
    if (thumb) await kartenbildSetzen(path, thumb);
  } catch {
    // The list only helps to find a project again.
  }
}

/** The monitor's picture, or a brighter one from the first clips when that is too dark to tell anything. */
async function kartenbild(path: string, monitor: string | null): Promise<string | null> {
  if (monitor && (await bildHelligkeit(monitor)) >= DUNKEL_GRENZE) return monitor;
  const weitere = (await velmo?.recentsThumb(path).catch(() => [])) ?? [];
  return (await hellstesBild([monitor, ...weitere]))?.bild ?? null;
}
