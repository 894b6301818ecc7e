import type { Clip } from '../../lib/projekt/typen.ts';
import {
  belegungVon,
  type Platzanfrage,
  type Platzierung,
  spurFinden,
} from '../../lib/zeitachse/platzierung.ts';
import type { Rezept, Schreibweg } from '../store/schreibweg.ts';

/**
 * Adds a clip where there is room for it, with the track that it may need. `dazu` changes the project in
 * the same step.
 */
export function clipEinsetzen(
  { lesen, commit }: Schreibweg,
  anfrage: Platzanfrage,
  bauen: (platz: Pick<Clip, 'trackId' | 'start'>) => Clip,
  dazu?: Rezept,
): { id: string; platz: Platzierung } {
  const belegung = belegungVon(lesen().project);
  const platz = spurFinden(belegung, anfrage);
  const clip = bauen({ trackId: platz.spurId, start: platz.start });
  commit((projekt) => {
    projekt.tracks.push(...belegung.neue);
    projekt.clips.push(clip);
    dazu?.(projekt);
  });
  return { id: clip.id, platz };
}
