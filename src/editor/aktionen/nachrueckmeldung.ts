import { type Nachgerueckt, nachrueckText } from '../../lib/zeitachse/nachruecken.ts';
import type { Schreibweg } from '../store/schreibweg.ts';

/** Tells what a change did to the rest of the film; a track that no longer runs with it stands out. */
export function nachrueckenMelden(
  { melden, warnen }: Pick<Schreibweg, 'melden' | 'warnen'>,
  ergebnis: Nachgerueckt,
  ...davor: (string | false)[]
): void {
  const text = [...davor, nachrueckText(ergebnis)].filter(Boolean).join(' ');
  if (text) (ergebnis.zurueck.length ? warnen : melden)(text);
}
