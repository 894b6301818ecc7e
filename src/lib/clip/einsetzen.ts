import type { Clip, Projekt } from '../projekt/typen.ts';
import { belegungVon, type Platzanfrage, type Platzierung, spurFinden } from '../zeitachse/platzierung.ts';
import type { Clipplatz } from './bauen.ts';
import { mitNeuenClips } from './patchen.ts';

/** The project with a new clip where there is room for it, with the track that it may need. */
export function mitClip(
  projekt: Projekt,
  anfrage: Platzanfrage,
  bauen: (platz: Clipplatz) => Clip,
): { projekt: Projekt; id: string; platz: Platzierung } {
  const belegung = belegungVon(projekt);
  const platz = spurFinden(belegung, anfrage);
  const clip = bauen({ trackId: platz.spurId, start: platz.start });
  return { projekt: mitNeuenClips(projekt, [clip], belegung.neue), id: clip.id, platz };
}
