import { neuerEditorStore } from '../src/editor/store/store.ts';
import { neuerClip } from '../src/lib/clip/bauen.ts';
import { neuesProjekt } from '../src/lib/projekt/neu.ts';

const WIEDERHOLUNGEN = 400;
/** Clips that are dragged together. */
const GRUPPE = 1000;

/** Median in milliseconds: a pause of the collector or of the machine is not what a drag costs. */
function median(tun: (durchgang: number) => void): number {
  const zeiten: number[] = [];
  for (let i = 0; i < WIEDERHOLUNGEN; i++) {
    const anfang = performance.now();
    tun(i);
    zeiten.push(performance.now() - anfang);
  }
  return zeiten.sort((a, b) => a - b)[WIEDERHOLUNGEN / 2]!;
}

/** A project like one after weeks of work: every clip has keyframes, every fifth a grade. */
function projektMit(anzahl: number) {
  const clips = Array.from({ length: anzahl }, (_, i) =>
    neuerClip({
      type: 'media',
      trackId: i % 2 ? 'v1' : 'v2',
      start: Math.floor(i / 2) * 3,
      out: 3,
      label: `Clip ${i}`,
      color: '#2e2e33',
      kf: {
        posX: [
          { t: 0, v: 0 },
          { t: 2, v: 0.1 },
        ],
      },
      ...(i % 5 === 0 && { grade: { sat: 1.2 } }),
    }),
  );
  return { ...neuesProjekt(), clips };
}

/** What one step of a drag and one undo cost as the project grows. */
export async function messen(): Promise<{ name: string; wert: string }[]> {
  const zeilen: { name: string; wert: string }[] = [];
  for (const anzahl of [200, 2000, 20000]) {
    const store = neuerEditorStore();
    const a = store.getState();
    a.loadProject(projektMit(anzahl), null);
    const { id } = store.getState().project.clips[anzahl / 2]!;

    const ziehen = median((i) => a.patchClip(id, { posX: i / WIEDERHOLUNGEN }));
    const letzte = store.getState().project.clips.slice(-GRUPPE);
    const starts = Object.fromEntries(letzte.map((clip) => [clip.id, clip.start]));
    const gruppe = median((i) => a.moveClips(starts, i / 10));
    for (let i = 0; i < 40; i++) a.renameProject(`Film ${i}`);
    const zurueck = median((i) => (i % 2 ? a.redo() : a.undo()));
    const clips = anzahl.toLocaleString('de-DE');
    zeilen.push(
      { name: `Ein Schritt beim Ziehen, ${clips} Clips`, wert: `${ziehen.toFixed(3)} ms` },
      { name: `Dasselbe mit den letzten ${letzte.length} Clips zusammen`, wert: `${gruppe.toFixed(3)} ms` },
      { name: `Einmal Rückgängig, ${clips} Clips`, wert: `${zurueck.toFixed(3)} ms` },
    );
  }
  return zeilen;
}
