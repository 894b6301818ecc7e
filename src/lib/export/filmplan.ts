import { animationszeiten } from '../animation/stand.ts';
import { blendzeiten } from '../bild/blende.ts';
import { mitEigenenUebergaengen } from '../bild/eigeneuebergaenge.ts';
import { filmclips, gebrauchteClips } from '../bild/filmclips.ts';
import { ersterFrame, filmschichten, framemitte, type Schicht } from '../bild/filmschichten.ts';
import { geltendeUebergaenge } from '../bild/uebergang.ts';
import type { Clip, Projekt } from '../projekt/typen.ts';
import { clipDauer, clipEnde, letztesEnde } from '../tempo/dauer.ts';

/** Frames of the film in which the same things show, the lowest first; `bis` is the first frame after them. */
export interface Filmabschnitt {
  von: number;
  bis: number;
  schichten: Schicht[];
}

type Schnitt = Pick<Projekt, 'clips' | 'tracks' | 'transitions' | 'assets'>;

const KUERZESTER_FILM = 0.2;

/** Frames of the whole film. */
export const filmlaenge = (projekt: Pick<Projekt, 'clips' | 'tracks' | 'assets'>, fps: number): number =>
  ersterFrame(Math.max(KUERZESTER_FILM, letztesEnde(filmclips(projekt))), fps);

/** Times at which a clip's picture has arrived and begins to leave: in between it is mostly plain. */
function ruhezeiten(clip: Clip): number[] {
  const { ein, aus } = blendzeiten(clip);
  const animation = animationszeiten(clip.animation, clipDauer(clip));
  const [beginn, ende] = [Math.max(ein, animation.ein), Math.max(aus, animation.aus)];
  return [...(beginn ? [clip.start + beginn] : []), ...(ende ? [clipEnde(clip) - ende] : [])];
}

/** The film as the monitor shows it, cut wherever something comes or goes. */
export function filmabschnitte(projekt: Schnitt, fps: number): Filmabschnitt[] {
  const schnitt = mitEigenenUebergaengen(projekt);
  const laenge = filmlaenge(projekt, fps);
  const grenzen = new Set([0, laenge]);
  for (const clip of gebrauchteClips(projekt)) {
    for (const zeit of [clip.start, clipEnde(clip), ...(clip.type === 'media' ? ruhezeiten(clip) : [])])
      grenzen.add(ersterFrame(zeit, fps));
  }
  for (const { von, bis } of geltendeUebergaenge(schnitt))
    grenzen.add(ersterFrame(von, fps)).add(ersterFrame(bis, fps));

  const stellen = [...grenzen].filter((frame) => frame >= 0 && frame <= laenge).sort((a, b) => a - b);
  return stellen.slice(1).map((bis, i) => {
    const von = stellen[i]!;
    return { von, bis, schichten: filmschichten(schnitt, framemitte(von, fps)) };
  });
}
