import { gezeigterLook } from '../looks/einfachlook.ts';
import { filterzahl } from './filterschritte.ts';
import { type Aussehen, effektSchichten, type Schichtart } from './looks.ts';

/** Opacity of each layer that lies over a clip; 0 where it has none. */
export type Schichtwerte = Record<Schichtart, number>;

/** The vignette darkens from here to there, in shares of the picture's shorter and of its longer side. */
export const VIGNETTE = { innen: 0.32, aussen: 0.72 };

/** Dark lines of this height follow each other at this distance, in pixels of the project's frame. */
export const ZEILEN = { hoehe: 2, abstand: 4 };

/** Levels by which full grain moves a channel of middle brightness, as a standard deviation. */
export const KORNHUB = 33;

/** FFmpeg's noise of strength 1 moves a channel by this share of a level. */
const RAUSCHHUB = 0.33;

/** The layers that a clip's looks and colour sliders lay over its picture. */
export function schichtwerte(clip: Aussehen): Schichtwerte {
  const schichten = effektSchichten(clip.effekte, clip.effektStaerke);
  const look = (gesucht: Schichtart) => schichten.find(({ art }) => art === gesucht)?.staerke ?? 0;
  const { vignette = 0, koernung = 0 } = gezeigterLook(clip);
  return {
    vignette: Math.min(0.92, Math.max(vignette, 0.55 * look('vignette'))),
    koernung: Math.min(0.4, 0.35 * Math.max(koernung, 0.45 * look('koernung'))),
    scanlines: Math.min(0.3, 0.16 * look('scanlines')),
  };
}

/** Filters that leave of each pixel the share of its light that an expression for `geq` gives. */
export function abgedunkelt(anteil: string, marke: () => string): string {
  const bleibt = `'255*(${anteil})'`;
  const [bild, vorlage, maske] = [marke(), marke(), marke()];
  // It is the same in every frame: it is computed for the first one alone.
  return (
    `split[${bild}][${vorlage}];[${vorlage}]trim=end_frame=1,geq=r=${bleibt}:g=${bleibt}:b=${bleibt}:a=255[${maske}];` +
    `[${bild}][${maske}]blend=c0_mode=multiply:c1_mode=multiply:c2_mode=multiply`
  );
}

/**
 * The same layers as FFmpeg filters for a clip's picture in `gbrap`; its transparency stays. `pixel`: pixels of the
 * picture for one of the project's frame. `marke` gives names that the graph doesn't have yet.
 */
export function schichtenFfmpeg(werte: Schichtwerte, pixel: number, marke: () => string): string[] {
  const filter: string[] = [];
  if (werte.vignette > 0 || werte.scanlines > 0) {
    const mitte = 'hypot(X+0.5-W/2,Y+0.5-H/2)';
    const [von, bis] = [`${VIGNETTE.innen}*min(W,H)`, `${VIGNETTE.aussen}*max(W,H)`];
    const rand = `1-${filterzahl(werte.vignette)}*clip((${mitte}-${von})/(${bis}-${von}),0,1)`;
    const zeile = `lt(mod((Y+0.5)/${filterzahl(pixel)},${ZEILEN.abstand}),${ZEILEN.hoehe})`;
    const bleibt = `(${rand})*(1-${filterzahl(werte.scanlines)}*${zeile})`;
    filter.push(abgedunkelt(bleibt, marke));
  }
  const korn = Math.round((werte.koernung * KORNHUB * pixel) / RAUSCHHUB);
  if (korn > 0) filter.push(`format=yuva444p,noise=c0s=${Math.min(100, korn)}:c0f=t+u,format=gbrap`);
  return filter;
}
