import { gegenWeich } from '../../../src/lib/effekte/filterschritte.ts';
import {
  detailRadius,
  SCHAERFE_HUB,
  schaerfeRadius,
  UNSCHAERFE_AB,
  type Unschaerfe,
  weichRadius,
} from '../../../src/lib/farbe/unschaerfe.ts';
import type { Filtergraph } from '../filtergraph.ts';

/** A picture in `gbrap`; where it has no transparent places a blur leaves its edges alone. */
export interface Grund {
  breite: number;
  deckend: boolean;
}

/** The planes of the colours, without that of the opacity. */
const FARBEN = 'planes=7';

const detail = (graph: Filtergraph, marke: string, sigma: number, menge: number, { deckend }: Grund) =>
  graph.kette([marke], gegenWeich(graph.marke, sigma, menge, deckend));

const HELLIGKEIT = ['r', 'g', 'b'].map((k) => `${k}r=0.2126:${k}g=0.7152:${k}b=0.0722`).join(':');
const MITTELTOENE = ['r', 'g', 'b'].map((k) => `${k}='4*val*(maxval-val)/maxval'`).join(':');

/** Softens a picture, sharpens it and brings out its midtone detail. */
export function unschaerfe(
  graph: Filtergraph,
  marke: string,
  { weich, schaerfe, md }: Unschaerfe,
  grund: Grund,
): string {
  const { breite } = grund;
  let bild = marke;
  if (weich > UNSCHAERFE_AB) bild = detail(graph, bild, weichRadius(weich, breite), -1, grund);
  if (Math.abs(schaerfe) > UNSCHAERFE_AB)
    bild = detail(graph, bild, schaerfeRadius(breite), SCHAERFE_HUB * schaerfe, grund);
  if (Math.abs(md) <= UNSCHAERFE_AB) return bild;
  const [unten, oben, licht] = graph.kopien(bild, 3);
  const mitten = graph.kette([licht], `colorchannelmixer=${HELLIGKEIT}`, `lutrgb=${MITTELTOENE}`);
  const gehoben = detail(graph, oben, detailRadius(breite), md, grund);
  return graph.kette([unten, gehoben, mitten], `maskedmerge=${FARBEN}`);
}
