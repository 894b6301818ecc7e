import type { Clip, Projekt } from '../projekt/typen.ts';
import type { Sekunden } from '../sekunden.ts';
import { istHoerbar } from '../ton/stumm.ts';
import { bildspuren } from './bildspuren.ts';
import { mitEigenenUebergaengen } from './eigeneuebergaenge.ts';
import { filmschichten, fragezeitFuer, teilclips } from './filmschichten.ts';
import { versteckteMatten } from './spurmatte.ts';
import { liegtUnter } from './unterkopf.ts';

/**
 * What the film shows and plays. Whoever wants to know it asks here: a hidden track is still heard, and may still cut
 * out what lies below it.
 */

type Schnitt = Pick<Projekt, 'clips' | 'tracks' | 'transitions' | 'assets'>;

/** The clips that the film shows: not what is switched off, nor what lies on a hidden track. */
export function sichtbareClips(schnitt: Pick<Projekt, 'clips' | 'tracks'>): Clip[] {
  const spuren = new Set(bildspuren(schnitt).map(({ id }) => id));
  return schnitt.clips.filter(({ trackId, disabled }) => !disabled && spuren.has(trackId));
}

/** The clips of which the film shows or plays anything: it is as long as they are. */
export function filmclips(schnitt: Omit<Schnitt, 'transitions'>): Clip[] {
  const sichtbare = new Set(sichtbareClips(schnitt));
  const hoerbar = istHoerbar(schnitt);
  return schnitt.clips.filter((clip) => sichtbare.has(clip) || hoerbar(clip));
}

/** All that the film is made of: also own transitions, and what cuts out others from a hidden track. */
export function gebrauchteClips(projekt: Schnitt): Clip[] {
  const schnitt = mitEigenenUebergaengen(projekt);
  return [...new Set([...filmclips(schnitt), ...versteckteMatten(schnitt)])];
}

/** The clips that make the picture on which a playhead stands, the uppermost last. What cuts out another lies below it. */
export function clipsImBild(
  projekt: Schnitt & Pick<Projekt, 'settings'>,
  playhead: Sekunden<'film'>,
): Clip[] {
  const eigene = new Set(projekt.tracks.map(({ id }) => id));
  return filmschichten(mitEigenenUebergaengen(projekt), fragezeitFuer(playhead, projekt.settings.fps))
    .flatMap(({ teil, schablone }) => [...(schablone ? teilclips(schablone.teil) : []), ...teilclips(teil)])
    .filter(({ trackId }) => eigene.has(trackId));
}

/** Whether the picture on which a playhead stands shows something of a clip that is under it. */
export const istImBild = (
  projekt: Parameters<typeof clipsImBild>[0],
  clip: Clip,
  playhead: Sekunden<'film'>,
): boolean => liegtUnter(clip, playhead) && clipsImBild(projekt, playhead).includes(clip);
