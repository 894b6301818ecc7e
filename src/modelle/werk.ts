import { velmo } from '../bruecke/zugang.ts';
import { istAbbruch } from '../lib/abbruch.ts';
import type { Werk } from '../lib/rechnen/tabelle.ts';

/** Where models come from, as the user's settings say. */
export interface Modellquelle {
  /** Address of the model folder, with a slash at its end. */
  ordner: string;
  ausDemNetz: boolean;
}

/** Asks anew for each model that loads, so that a change of the settings holds from the next one on. */
export async function modellQuelle(): Promise<Modellquelle> {
  const [ordner = '', wahl] = await Promise.all([
    velmo?.modellAdresse().catch(() => ''),
    velmo?.modellwahl().catch(() => null),
  ]);
  return { ordner, ausDemNetz: wahl?.modelleAusDemNetz !== false };
}

/** Whether there is a graphics card for models; asked once, and no for good after it has failed. */
let karte: Promise<boolean> | null = null;

/** What the browser offers to whoever asks for a graphics card. */
interface Kartenangebot {
  requestDevice(): Promise<{ destroy(): void }>;
}

async function karteFragen(): Promise<boolean> {
  const { gpu } = navigator as { gpu?: { requestAdapter(wahl: object): Promise<Kartenangebot | null> } };
  try {
    const angebot = await gpu?.requestAdapter({ powerPreference: 'high-performance' });
    // Some are offered and then refused. The model runtime would wait for such a card forever, and all models with it.
    const karte = await angebot?.requestDevice();
    karte?.destroy();
    return Boolean(karte);
  } catch {
    return false;
  }
}

/** Whether models can compute on the graphics card. */
export function gpuDa(): Promise<boolean> {
  karte ??= karteFragen();
  return karte;
}

/** What a model shall compute on now; asked before each step, so that a change of the settings holds from the next. */
export async function rechenwerk(): Promise<Werk> {
  const wahl = await velmo?.modellwahl().catch(() => null);
  if (wahl?.rechenwerk === 'wasm') return 'wasm';
  return (await gpuDa()) ? 'webgpu' : 'wasm';
}

/**
 * Does something on the graphics card, and once more on the processor when that fails; from then on all models of this
 * page stay there. Neither a cancel nor what fails on the processor as well is a failure of the card, nor what `schuldig`
 * doesn't put down to it.
 */
export async function mitRueckfall<T>(
  werk: Werk,
  tun: (werk: Werk) => Promise<T>,
  ausfall: () => void,
  schuldig = () => true,
): Promise<T> {
  try {
    return await tun(werk);
  } catch (fehler) {
    if (werk === 'wasm' || istAbbruch(fehler)) throw fehler;
    if (!schuldig()) return tun('wasm');
    const vorher = karte;
    karte = Promise.resolve(false);
    ausfall();
    try {
      return await tun('wasm');
    } catch (auchDort) {
      if (!istAbbruch(auchDort)) karte = vorher;
      throw auchDort;
    }
  }
}
