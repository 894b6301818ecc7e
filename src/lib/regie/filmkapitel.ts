import type { Clip } from '../projekt/typen.ts';
import type { Sekunden } from '../sekunden.ts';
import { letztesEnde } from '../tempo/dauer.ts';
import { quelleZuClipZeit } from '../tempo/zeiten.ts';
import { spanneOhne } from '../zeitachse/zeitkarte.ts';
import { type Kapitelvorschlag, kapitelText, type Themenabschnitt } from './themenabschnitte.ts';

/** The chapters of a recording as its film has them, which was cut since. */

/** Seconds below which the next chapter takes the place of one of which little is left. */
const KUERZESTES = 10;

/**
 * When a stretch of a file begins in the film; infinite when it doesn't play there. What plays twice counts where it comes
 * last: many films open with a moment from their middle.
 */
function beginnt(spaeteste: readonly Clip[], { von, bis }: Themenabschnitt): Sekunden<'film'> {
  let fehlt = [{ start: von, ende: bis }];
  let anfang = Number.POSITIVE_INFINITY;
  for (const clip of spaeteste) {
    const gespielt = fehlt.find(({ start, ende }) => start < clip.out && clip.in < ende);
    if (!gespielt) continue;
    anfang = clip.start + quelleZuClipZeit(clip, Math.max(clip.in, gespielt.start));
    fehlt = fehlt.flatMap((stueck) => spanneOhne(stueck, [{ start: clip.in, ende: clip.out }]));
  }
  return anfang;
}

function imFilm(kapitel: readonly Themenabschnitt[], film: readonly Clip[], assetId: string) {
  const spaeteste = film
    .filter((clip) => clip.assetId === assetId && !clip.disabled)
    .sort((a, b) => b.start - a.start);
  const gespielte = kapitel
    .map((eines) => ({ ...eines, von: beginnt(spaeteste, eines) }))
    .filter(({ von }) => von < Number.POSITIVE_INFINITY)
    .sort((a, b) => a.von - b.von);
  const dauer = letztesEnde(film);
  return gespielte
    .filter(({ von }, i) => (gespielte[i + 1]?.von ?? dauer) - von >= KUERZESTES)
    .map((eines, i, alle) => ({ ...eines, von: i ? eines.von : 0, bis: alle[i + 1]?.von ?? dauer }));
}

/** The chapters for whoever publishes a film; those of the recording itself when the film hasn't enough of it. */
export function filmkapitel(
  kapitel: readonly Themenabschnitt[],
  film: readonly Clip[],
  assetId: string,
): Kapitelvorschlag & { desFilms: boolean } {
  const vorschlag = kapitelText(imFilm(kapitel, film, assetId));
  return vorschlag.geht ? { ...vorschlag, desFilms: true } : { ...kapitelText(kapitel), desFilms: false };
}
