import { clipsHinzufuegen } from '../../lib/clip/patchen.ts';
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
  const { project } = lesen();
  const belegung = belegungVon(project);
  const platz = spurFinden(belegung, anfrage);
  const clip = bauen({ trackId: platz.spurId, start: platz.start });
  commit((projekt) => {
    clipsHinzufuegen(projekt, [clip], { ...project, ...belegung });
    dazu?.(projekt);
  });
  return { id: clip.id, platz };
}
