import { velmo } from '../../bruecke/zugang.ts';
import type { Malauftrag } from '../../lib/export/malauftrag.ts';
import { fehlerworte } from '../../lib/fehlerworte.ts';
import { bildFertigstellen } from '../../zeichnen/clip/fertigstellen.ts';

/** Finishes the pictures of clips with effects while exports run. Gives the way to stop that. */
export function filmMalen(): () => void {
  return velmo?.onMalen((nr, auftrag) => void malen(nr, auftrag)) ?? (() => {});
}

async function malen(nr: number, auftrag: Malauftrag): Promise<void> {
  try {
    let bild = await velmo!.malen(nr, null);
    for (const zeit of auftrag.zeiten) {
      if (!bild) return;
      bild = await velmo!.malen(nr, bildFertigstellen(bild, zeit, auftrag));
    }
  } catch (fehler) {
    await velmo!.malenGescheitert(nr, fehlerworte(fehler)).catch(() => {});
  }
}
