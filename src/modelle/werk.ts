import { velmo } from '../bruecke/zugang.ts';
import { istAbbruch } from '../lib/abbruch.ts';

/** What computes: the graphics card or the processor. */
export type Werk = 'webgpu' | 'wasm';

/** Where models come from and what they compute on, as the user's settings say. */
export interface Modellquelle {
  /** Address of the model folder, with a slash at its end. */
  ordner: string;
  ausDemNetz: boolean;
  /** The user wants no model on the graphics card. */
  nurProzessor: boolean;
}

/** Asks anew for each model that loads, so that a change of the settings holds from the next one on. */
export async function modellQuelle(): Promise<Modellquelle> {
  const [info, einstellungen] = await Promise.all([
    velmo?.modelleInfo().catch(() => null),
    velmo?.settingsGet().catch(() => null),
  ]);
  const { rechenwerk, modelleAusDemNetz } = einstellungen ?? {};
  return {
    ordner: info?.url ?? '',
    ausDemNetz: modelleAusDemNetz !== false,
    nurProzessor: rechenwerk === 'wasm',
  };
}

/** Whether there is a graphics card for models; asked once, and no for good after it has failed. */
let karte: Promise<boolean> | null = null;

async function karteFragen(): Promise<boolean> {
  const { gpu } = navigator as { gpu?: { requestAdapter(wahl: object): Promise<unknown> } };
  const adapter = await gpu?.requestAdapter({ powerPreference: 'high-performance' }).catch(() => null);
  return Boolean(adapter);
}

/** What the next model computes on. */
export async function rechenwerk(): Promise<Werk> {
  if ((await modellQuelle()).nurProzessor) return 'wasm';
  karte ??= karteFragen();
  return (await karte) ? 'webgpu' : 'wasm';
}

/**
 * Does something on the graphics card, and once more on the processor when that fails; from then on all models of this
 * window stay there. A cancel is no failure of the card.
 */
export async function mitRueckfall<T>(
  werk: Werk,
  tun: (werk: Werk) => Promise<T>,
  ausfall: () => void,
): Promise<T> {
  try {
    return await tun(werk);
  } catch (fehler) {
    if (werk === 'wasm' || istAbbruch(fehler)) throw fehler;
    karte = Promise.resolve(false);
    ausfall();
    return tun('wasm');
  }
}
