import type { Clip, Projekt } from '../projekt/typen.ts';
import type { Sekunden } from '../sekunden.ts';
import { clipEnde } from '../tempo/dauer.ts';
import { hauptfilm } from './filmzeit.ts';
import { musikspuren } from './musikspuren.ts';
import { LAENGSTER_VERSATZ } from './schnittversatz.ts';

/**
 * Every clip that begins before a time or ends after it. Music that already plays goes on, and who is heard before he is seen,
 * or still behind his picture, stays with that where the film is cut.
 */
export function clipsDerSeite(projekt: Projekt, zeit: Sekunden<'film'>, seite: 'links' | 'rechts'): Clip[] {
  // The time may lie a fraction of a frame beside the cut, at the edge of a subtitle.
  const halbesBild = 0.5 / projekt.settings.fps;
  const teile = (clip: Clip) => {
    const [links, rechts] = [zeit - clip.start, clipEnde(clip) - zeit];
    return seite === 'links' ? { hier: links, dort: rechts } : { hier: rechts, dort: links };
  };
  const musik = musikspuren(projekt);
  const istSchnitt = !hauptfilm(projekt).some((clip) => {
    const { hier, dort } = teile(clip);
    return Math.min(hier, dort) > halbesBild;
  });
  return projekt.clips.filter((clip) => {
    const { hier, dort } = teile(clip);
    if (Math.min(hier, dort) < halbesBild) return hier > dort;
    const ragtHerein = istSchnitt && clip.type === 'media' && hier < Math.min(dort, LAENGSTER_VERSATZ);
    return !musik.has(clip.trackId) && !ragtHerein;
  });
}
