import { type FileHandle, open } from 'node:fs/promises';
import { begrenzt } from '../../../src/lib/begrenzt.ts';
import type { Clip } from '../../../src/lib/projekt/typen.ts';
import { quellZeitBei } from '../../../src/lib/tempo/zeiten.ts';
import { KANAELE } from './rohformat.ts';
import { gedehnt, gespult, type Tonquelle } from './tonband.ts';

const BYTES = Float32Array.BYTES_PER_ELEMENT * KANAELE;
/** Samples before the asked ones that are read with them: a piece may begin a little earlier than the last. */
const RUECKGRIFF = 10_000;

/** Samples from a place of the file on, with silence before and after its sound. */
async function laden(datei: FileHandle, ab: number, anzahl: number): Promise<Float32Array> {
  const ton = new Float32Array(anzahl * KANAELE);
  const vorher = begrenzt(-ab, 0, anzahl);
  const bytes = new Uint8Array(ton.buffer, vorher * BYTES);
  if (bytes.length) await datei.read(bytes, 0, bytes.length, (ab + vorher) * BYTES);
  return ton;
}

/**
 * Plays the raw sound of a clip into another file at the clip's own tempo, whether that is steady or a ramp. FFmpeg
 * knows no ramps, and at slow tempos its sound comes a tenth of a second before the picture.
 */
export async function imTempo(
  clip: Clip,
  band: string,
  ziel: string,
  { laenge, rate, signal }: { laenge: number; rate: number; signal: AbortSignal },
): Promise<void> {
  const [quelle, datei] = await Promise.all([open(band), open(ziel, 'w')]);
  let vorrat = { ab: 0, ton: new Float32Array() as Float32Array };
  const lesen: Tonquelle = async (ab, anzahl) => {
    const fehlt = ab < vorrat.ab || (ab - vorrat.ab + anzahl) * KANAELE > vorrat.ton.length;
    if (fehlt) vorrat = { ab: ab - RUECKGRIFF, ton: await laden(quelle, ab - RUECKGRIFF, anzahl + rate) };
    return vorrat.ton.subarray((ab - vorrat.ab) * KANAELE, (ab - vorrat.ab + anzahl) * KANAELE);
  };
  const stelle = (probe: number) => (quellZeitBei(clip, probe / rate) - clip.in) * rate;
  const gespielt =
    clip.tonhoehe === false ? gespult(lesen, stelle, laenge) : gedehnt(lesen, stelle, laenge, rate);
  try {
    for await (const ton of gespielt) {
      signal.throwIfAborted();
      await datei.write(new Uint8Array(ton.buffer));
    }
  } finally {
    await Promise.all([quelle.close(), datei.close()]);
  }
}
