import { inflateSync } from 'node:zlib';

/** Where a profile has its mark, and where its table of contents. */
const MARKE = 'acsp';
const MARKE_AB = 36;
const VERZEICHNIS_AB = 128;

/** X and Y of red, green and blue in a profile of "Display P3", the colours of most phones. */
const P3 = { rXYZ: [0.5151, 0.2412], gXYZ: [0.292, 0.6922], bXYZ: [0.1571, 0.0666] };
const GENAUIGKEIT = 0.01;

/** The colour profile in the head of a photo: a PNG has it packed, all others as it is. */
function profil(kopf: Buffer): Buffer | null {
  const gepackt = kopf.indexOf('iCCP');
  if (gepackt >= 0 && kopf.readUInt32BE(0) === 0x89504e47) {
    const name = kopf.indexOf(0, gepackt + 4);
    return inflateSync(kopf.subarray(name + 2, gepackt + 4 + kopf.readUInt32BE(gepackt - 4)));
  }
  const marke = kopf.indexOf(MARKE);
  return marke < MARKE_AB ? null : kopf.subarray(marke - MARKE_AB);
}

/** Whether the head of a photo says that its colours are those of "Display P3". No tag that FFmpeg reads tells it. */
export function istP3(kopf: Buffer): boolean {
  try {
    const icc = profil(kopf);
    if (!icc) return false;
    const eintraege = Array.from({ length: icc.readUInt32BE(VERZEICHNIS_AB) }, (_, i) => {
      const ab = VERZEICHNIS_AB + 4 + 12 * i;
      return [icc.toString('latin1', ab, ab + 4), icc.readUInt32BE(ab + 4)] as const;
    });
    const stellen = new Map(eintraege);
    return Object.entries(P3).every(([name, soll]) =>
      soll.every(
        (wert, i) => Math.abs(icc.readInt32BE(stellen.get(name)! + 8 + 4 * i) / 65536 - wert) < GENAUIGKEIT,
      ),
    );
  } catch {
    // A damaged profile is none.
    return false;
  }
}
