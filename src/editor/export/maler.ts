import { velmo } from '../../bruecke/zugang.ts';
import type { Malauftrag } from '../../lib/export/malauftrag.ts';
import { fehlerworte } from '../../lib/fehlerworte.ts';
import { bildFertigstellen } from '../../zeichnen/clip/fertigstellen.ts';

/** Finishes the pictures of clips with effects while exports run. Gives the way to stop that. */
export function filmMalen(): () => void {
  const abmelden = velmo?.onMalen((nr, auftrag) => void malen(nr, auftrag));
  void velmo?.malenBereit().catch(() => {});
  return abmelden ?? (() => {});
}

/** Pictures that are on their way while one is computed. */
const UNTERWEGS = 3;

/** How often the host hears that a picture takes long: a model without a graphics card may need a minute for one. */
const LEBENSZEICHEN_MS = 20_000;

async function malen(nr: number, auftrag: Malauftrag): Promise<void> {
  const wach = setInterval(() => void velmo!.malenDauert(nr).catch(() => {}), LEBENSZEICHEN_MS);
  /** Gives `undefined` when the line has broken, be it that this page is just about to go. */
  const holen = (fertiges: Uint8ClampedArray<ArrayBuffer> | null) =>
    velmo!.malen(nr, fertiges).catch(() => undefined);
  try {
    const geholt = Array.from({ length: UNTERWEGS }, () => holen(null));
    for (const zeit of auftrag.zeiten) {
      const bild = await geholt.shift();
      if (bild === undefined) return await velmo!.malenBereit();
      // After a cancel nobody hears of it.
      if (!bild) throw new Error('Die Bilder eines Clips sind ausgeblieben. Starte den Export noch einmal.');
      geholt.push(holen(await bildFertigstellen(bild, zeit, auftrag)));
    }
  } catch (fehler) {
    await velmo!.malenGescheitert(nr, fehlerworte(fehler)).catch(() => {});
  } finally {
    clearInterval(wach);
  }
}
