import { eingefasst } from '../../../lib/clip/eingefasst.ts';
import { wellenBalken } from '../../../lib/zeitachse/wellen.ts';
import { GRIFFE_AB } from '../geometrie/griffe.ts';
import { linieBei } from '../geometrie/lautstaerke.ts';
import { farbe } from './farben.ts';
import type { Kachelbild } from './malen.ts';

/** Draws the sound band of a tile: its waveform, and the volume line where the volume was changed. */
export function tonMalen({ stift, clip, medium, mass: { hoehe, band }, breite, bahn }: Kachelbild): void {
  const unterBild = bahn.art === 'video';
  const oben = hoehe - band;
  if (unterBild) {
    stift.fillStyle = 'rgb(10 13 20 / 0.55)';
    stift.fillRect(0, oben, breite, band);
  }
  if (medium?.peaks?.length) {
    // On a sound track the name stands above the waveform.
    const platz = band - (unterBild ? 5 : 18);
    const bis = Math.min(bahn.bis, clip.start + breite / bahn.zoom);
    stift.fillStyle = farbe(unterBild ? '--clip-bild-welle' : '--clip-ton-welle');
    wellenBalken(clip, medium.peaks, medium.duration, bahn.zoom, bahn.von, bis, (x, wert) => {
      const h = Math.max(1, Math.round(wert * platz));
      stift.fillRect(Math.round(x), hoehe - 2 - h, 2, h);
    });
  }
  const { volume = 1 } = eingefasst(clip);
  if (volume !== 1 && breite >= GRIFFE_AB) {
    stift.fillStyle = 'rgb(255 255 255 / 0.55)';
    stift.fillRect(0, oben + linieBei(volume, band), breite, 1);
  }
}
