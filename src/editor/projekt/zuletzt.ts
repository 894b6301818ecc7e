import { createStore } from 'zustand/vanilla';
import { velmo } from '../../bruecke/zugang.ts';
import type { RecentsEintrag } from '../../lib/einstellungen/typen.ts';
import { editorStore } from '../store/store.ts';
import { bildHelligkeit, DUNKEL_GRENZE, hellstesBild } from './bildhelligkeit.ts';

const BILD_BREITE = 360;
/** Marks a card's picture that was chosen by its brightness. */
export const BILD_FASSUNG = 3;

/** Entries wait for each other: a picture that takes long must not put an older project in the first place. */
let reihe: Promise<unknown> = Promise.resolve();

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

/**
 * Enters the open project in the recent list, with a picture by which it is found again. Right after
 * opening, the monitor still shows the former project; the picture then comes from the file.
 */
export async function zuletztEintragen(path: string, quelle: 'monitor' | 'datei' = 'monitor'): Promise<void> {
  if (!velmo) return;
  const { project, duration } = editorStore.getState();
  const { width: breite, height: hoehe, fps } = project.settings;
  const eintrag = {
    path,
    name: project.name,
    breite,
    hoehe,
    fps,
    dauer: duration(),
    clips: project.clips.length,
  };
  const { recentsAdd } = velmo;
  try {
    const monitor = quelle === 'monitor' ? (window.__velmoFrame?.(BILD_BREITE) ?? null) : null;
    const medienbild = Object.values(project.assets).find((medium) => medium.thumb)?.thumb;
    const lauf = reihe.then(async () => {
      // Right after opening, the files' pictures may still be on their way.
      const bisher = zuletztStore.getState()?.find((karte) => karte.path === path)?.thumb;
      const thumb = (await kartenbild(path, monitor)) ?? medienbild ?? bisher ?? null;
      zuletztSetzen(await recentsAdd({ ...eintrag, thumb, thumbV: BILD_FASSUNG }));
    });
    reihe = lauf.catch(() => {});
    await lauf;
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
