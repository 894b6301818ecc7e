import { begrenzt } from '../../src/lib/begrenzt.ts';
import { entrauschenFilter, entrauschenWerte } from '../../src/lib/farbe/rauschen.ts';
import type { Clip } from '../../src/lib/projekt/typen.ts';
import type { Filmlauf } from './lauf.ts';

/** A share that a project file names; what is none counts as nothing. */
const anteil = (wert: unknown) => (typeof wert === 'number' ? begrenzt(wert, 0, 1) : 0);

/** Filters that take the noise out of a clip's picture; for a transparent one only in `gbrap`. */
export function rauschFilter({ graph }: Filmlauf, { bildRauschen }: Clip, transparent: boolean): string[] {
  if (!bildRauschen) return [];
  const { raum, zeit, farbe, nachschaerfen } = entrauschenWerte(bildRauschen);
  const filter = entrauschenFilter({
    raum: anteil(raum),
    zeit: anteil(zeit),
    farbe: anteil(farbe),
    nachschaerfen: anteil(nachschaerfen),
  });
  if (!filter.length || !transparent) return filter;
  // They would make the picture opaque, so its transparency passes beside them.
  const [farben, deckung, alpha, ruhig] = [graph.marke(), graph.marke(), graph.marke(), graph.marke()];
  return [
    'format=yuva444p',
    `split[${farben}][${deckung}];[${deckung}]alphaextract[${alpha}];[${farben}]format=yuv444p`,
    `${filter.join(',')}[${ruhig}];[${ruhig}][${alpha}]alphamerge`,
    'format=gbrap',
  ];
}
