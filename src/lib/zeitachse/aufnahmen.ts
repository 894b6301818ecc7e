import { neueId } from '../projekt/id.ts';
import type { Clip, Medium, Projekt } from '../projekt/typen.ts';
import { istStumm } from '../ton/rede.ts';
import { bezugSuche } from './bezug.ts';
import { ueberschneidungSuche } from './ueberschneidung.ts';
import { clipSpanne } from './zeitkarte.ts';

/**
 * The files of which a project learns what they were recorded with, since their clips play in step now. What it knows already
 * stays, also when somebody has moved them since.
 */
export function aufnahmenErkennen(projekt: Projekt): ReadonlyMap<Medium, string> {
  const { assets, clips } = projekt;
  const bezug = bezugSuche(projekt);
  const mediumVon = ({ assetId }: Clip) => assets[assetId ?? ''];
  const toene = clips.filter((clip) => {
    const medium = mediumVon(clip);
    return medium && !istStumm(medium);
  });
  const zugleich = ueberschneidungSuche(toene.map((clip) => ({ clip, ...clipSpanne(clip) })));

  const namen = new Map(Object.values(assets).map((medium) => [medium, medium.aufnahme]));
  const verbinden = (eines: Medium, anderes: Medium) => {
    const [name = neueId('aufnahme'), alter] = [namen.get(eines) ?? namen.get(anderes), namen.get(anderes)];
    namen.set(eines, name).set(anderes, name);
    if (alter) for (const [medium, seiner] of namen) if (seiner === alter) namen.set(medium, name);
  };
  for (const clip of toene)
    for (const { clip: anderer } of zugleich(clipSpanne(clip))) {
      const [eines, anderes] = [mediumVon(clip), mediumVon(anderer)] as [Medium, Medium];
      const bekannt = eines === anderes || (namen.get(eines) && namen.get(eines) === namen.get(anderes));
      if (bekannt || !['gleich', 'verwandt'].includes(bezug(clip, anderer) ?? '')) continue;
      verbinden(eines, anderes);
    }
  return new Map(
    [...namen].flatMap(([medium, name]) => (name && name !== medium.aufnahme ? [[medium, name]] : [])),
  );
}
