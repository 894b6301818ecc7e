import type { Pixelmass } from '../../lib/bild/zelle.ts';
import type { Kleinauftrag } from './verkleinerwerk.ts';

/** More of them than a film has layers would only take memory. */
const HELFER_HOECHSTENS = 4;

interface Helfer {
  worker: Worker;
  /** Who waits for its answers, the next one first. */
  wartende: ((bild: ImageBitmap | null) => void)[];
}

/**
 * Makes frames of playing videos as small as they show. Without a graphics card their pixels take longer than all other
 * drawing, so that happens beside the page, for several videos at once.
 */
export class Verkleinerer {
  private readonly helfer: Helfer[] = [];

  /** Whether another frame would have to wait. */
  get ausgelastet(): boolean {
    return this.helfer.reduce((summe, { wartende }) => summe + wartende.length, 0) >= HELFER_HOECHSTENS;
  }

  /** Takes the frame over and gives it smaller; null when the browser can't draw it. */
  klein(frame: VideoFrame, mass: Pixelmass): Promise<ImageBitmap | null> {
    const { worker, wartende } = this.freier();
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

  /** The one with the least to do. */
  private freier(): Helfer {
    const [bester] = this.helfer.toSorted((a, b) => a.wartende.length - b.wartende.length);
    const genug = this.helfer.length >= HELFER_HOECHSTENS;
    return bester && (genug || bester.wartende.length === 0) ? bester : this.neuer();
  }

  private neuer(): Helfer {
    const worker = new Worker(new URL('./verkleinerwerk.ts', import.meta.url), { type: 'module' });
    const helfer: Helfer = { worker, wartende: [] };
    worker.onmessage = ({ data }: MessageEvent<ImageBitmap | null>) => helfer.wartende.shift()?.(data);
    this.helfer.push(helfer);
    return helfer;
  }
}
