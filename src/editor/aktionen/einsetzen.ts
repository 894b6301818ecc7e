import { clipsHinzufuegen } from '../../lib/clip/patchen.ts';
import type { Clip } from '../../lib/projekt/typen.ts';
import {
  belegungVon,
  type Platzanfrage,
  type Platzierung,
  spurFinden,
} from '../../lib/zeitachse/platzierung.ts';
import type { Rezept, Schreibweg } from '../store/schreibweg.ts';
import { angewandt } from '../store/verlauf.ts';

/**
 * Adds a clip where there is room for it, with the track that it may need. `dazu` changes the project in
 * the same step.
 */
export function clipEinsetzen(
  { commitRegel }: Schreibweg,
  anfrage: Platzanfrage,
  bauen: (platz: Pick<Clip, 'trackId' | 'start'>) => Clip,
  dazu?: Rezept,
): { id: string; platz: Platzierung } {
  return commitRegel((vorher) => {
    const belegung = belegungVon(vorher);
    const platz = spurFinden(belegung, anfrage);
    const clip = bauen({ trackId: platz.spurId, start: platz.start });
    const projekt = angewandt(vorher, (entwurf) => {
      clipsHinzufuegen(entwurf, [clip], { ...vorher, ...belegung });
      dazu?.(entwurf);
    });
    return { projekt, id: clip.id, platz };
  });
}
