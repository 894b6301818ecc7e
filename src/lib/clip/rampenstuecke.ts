import { begrenzt } from '../begrenzt.ts';
import type { Clip } from '../projekt/typen.ts';
import { hatTempoKurve, kurvenDauer } from '../tempo/zeiten.ts';
import { clipStueck } from './stuecke.ts';

/** Pieces per second into which a ramp is divided, and the least and most of them. */
const STUECKE_PRO_SEKUNDE = 12;
const MIN_STUECKE = 4;
const MAX_STUECKE = 600;

const stueckzahl = (dauer: number) =>
  begrenzt(Math.round(dauer * STUECKE_PRO_SEKUNDE), MIN_STUECKE, MAX_STUECKE);

const stueckId = (clip: Pick<Clip, 'id'>, k: number) => (k === 0 ? clip.id : `${clip.id}__r${k}`);

/**
 * Pieces of constant speed that together play a ramped clip, for everything that knows no ramps. With a frame
 * rate they meet on whole frames. A clip without a ramp is its own only piece.
 */
export function inStuecke(clip: Clip, bildrate = 0): Clip[] {
  if (!hatTempoKurve(clip)) return [clip];

  const dauer = kurvenDauer(clip);
  const anzahl = stueckzahl(dauer);
  const grenze = (k: number) => {
    const zeit = (dauer * k) / anzahl;
    if (bildrate <= 0 || k === 0 || k === anzahl) return zeit;
    return Math.min(dauer, Math.round(zeit * bildrate) / bildrate);
  };

  // On a coarse grid a piece may shrink to nothing; what remains still begins and ends as the clip does.
  return Array.from({ length: anzahl }, (_, k) => ({ k, von: grenze(k), bis: grenze(k + 1) }))
    .filter(({ von, bis }) => bis - von >= 1e-6)
    .map(({ k, von, bis }, i, bleibende) => {
      const erstes = i === 0;
      const letztes = i === bleibende.length - 1;
      const { tempoKurve, ...stueck } = clipStueck(clip, von, letztes ? undefined : bis, 0);
      return {
        ...stueck,
        id: stueckId(clip, erstes ? 0 : letztes ? anzahl - 1 : k),
        speed: Math.max(0.05, (stueck.out - stueck.in) / (bis - von)),
      };
    });
}

/** Id of the piece with which a clip ends once it is divided; a transition out of the clip starts there. */
export function letzteRampenId(clip: Clip): string {
  return hatTempoKurve(clip) ? stueckId(clip, stueckzahl(kurvenDauer(clip)) - 1) : clip.id;
}
