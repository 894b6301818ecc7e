import type { Clip, Spur } from '../projekt/typen.ts';
import { clipEnde } from '../tempo/dauer.ts';
import { dateiversatz, gleichesTempo } from '../tempo/zeiten.ts';
import { spurKuerzel } from './masse.ts';
import { ueberschneidungSuche } from './ueberschneidung.ts';
import { clipSpanne } from './zeitkarte.ts';
import { dauerSek } from './zeittext.ts';

/** Seconds by which sound may miss its picture before anybody notices. */
const UNMERKLICH = 0.02;

/** Whether a clip plays the sound that was taken off another one, at the time of its picture. */
const istTonVon = (ton: Clip, bild: Clip): boolean =>
  bild.muted &&
  !ton.muted &&
  ton.assetId === bild.assetId &&
  ton.trackId !== bild.trackId &&
  gleichesTempo(ton, bild) &&
  ton.start < clipEnde(bild) &&
  bild.start < clipEnde(ton) &&
  dateiversatz(ton, bild) < UNMERKLICH;

/** Names sound that a change has moved away from its picture, or the picture from it; empty when there is none. */
export function tonversatzText(
  tracks: readonly Spur[],
  vorher: readonly Clip[],
  nachher: readonly Clip[],
): string {
  const jetzt = new Map(nachher.map((clip) => [clip.id, clip]));
  const versatz = (clip: Clip) => (jetzt.get(clip.id) ?? clip).start - clip.start;
  const bewegte = vorher.filter((clip) => clip.type === 'media' && versatz(clip));
  let groesster = { clip: undefined as Clip | undefined, sekunden: 0 };
  const zugleich = ueberschneidungSuche(vorher.map((clip) => ({ clip, ...clipSpanne(clip) })));
  for (const clip of bewegte)
    for (const { clip: anderer } of zugleich(clipSpanne(clip))) {
      const ton = istTonVon(clip, anderer) ? clip : istTonVon(anderer, clip) ? anderer : undefined;
      const bild = ton === clip ? anderer : clip;
      if (!ton || !jetzt.has(ton.id) || !jetzt.has(bild.id)) continue;
      const sekunden = versatz(ton) - versatz(bild);
      if (Math.abs(sekunden) > Math.max(UNMERKLICH, Math.abs(groesster.sekunden)))
        groesster = { clip: ton, sekunden };
    }
  const { clip, sekunden } = groesster;
  const spur = tracks.find(({ id }) => id === (clip && jetzt.get(clip.id)!.trackId));
  if (!spur) return '';
  const lage = sekunden > 0 ? 'nach' : 'vor';
  return `Der Ton auf ${spurKuerzel(spur)} kommt jetzt ${dauerSek(Math.abs(sekunden), 2)} ${lage} seinem Bild.`;
}
