import type { Pixelmass } from '../../lib/bild/zelle.ts';
import type { Kleinauftrag } from './verkleinerwerk.ts';

/** Frames that are computed at once. More of them than a film has layers would only take memory. */
const HELFER = 4;

interface Helfer {
  worker: Worker;
  /** Who waits for its answers, the next one first. */
  wartende: ((bild: ImageBitmap | null) => void)[];
}

function neuerHelfer(): Helfer {
  const worker = new Worker(new URL('./verkleinerwerk.ts', import.meta.url), { type: 'module' });
  const wartende: Helfer['wartende'] = [];
  worker.onmessage = ({ data }: MessageEvent<ImageBitmap | null>) => wartende.shift()?.(data);
  return { worker, wartende };
}

/**
 * Makes frames of playing videos as small as they show. Without a graphics card their pixels take longer than all other
 * drawing, so that happens beside the page, for several videos at once.
 */
export class Verkleinerer {
  private helfer: Helfer[] = [];

  /** Starts the helpers, so that the first frame needn't wait for them. */
  vorbereiten(): void {
    if (!this.helfer.length) this.helfer = Array.from({ length: HELFER }, neuerHelfer);
  }

  /** Whether some more frames can be begun at once, or there is nothing else to do. */
  frei(frames: number): boolean {
    const laufende = this.helfer.reduce((summe, { wartende }) => summe + wartende.length, 0);
    return laufende === 0 || laufende + frames <= HELFER;
  }

  /** Takes the frame over and gives it smaller; null when the browser can't draw it. */
  klein(frame: VideoFrame, mass: Pixelmass): Promise<ImageBitmap | null> {
    this.vorbereiten();
    // The one with the least to do.
    const { worker, wartende } = this.helfer.reduce((a, b) =>
      b.wartende.length < a.wartende.length ? b : a,
    );
    const auftrag: Kleinauftrag = { frame, mass };
    worker.postMessage(auftrag, [frame]);
    return new Promise((fertig) => wartende.push(fertig));
  }

  beenden(): void {
    for (const { worker, wartende } of this.helfer.splice(0)) {
      worker.terminate();
      for (const fertig of wartende) fertig(null);
    }
  }
}
