import { neueId } from '../projekt/id.ts';
import type { Clip, Medium, Projekt } from '../projekt/typen.ts';
import { dateiabstand, gleichesTempo } from '../tempo/zeiten.ts';
import { istStumm } from '../ton/rede.ts';
import { hoeren } from './bezug.ts';
import { ueberschneidungSuche } from './ueberschneidung.ts';
import { clipSpanne } from './zeitkarte.ts';

/** Recordings of one talk begin and end with it: they have so much of the longer one in common. */
const DECKUNG = 0.8;

/** Whether two files were recorded together, as their clips lie to each other now. */
function hoerenEinander(a: Clip, b: Clip, eines: Medium, anderes: Medium): boolean {
  if (!gleichesTempo(a, b)) return false;
  const abstand = dateiabstand(b, a);
  const bezug = hoeren(eines, anderes, abstand);
  if (bezug !== 'offen') return bezug === 'gleich' || bezug === 'verwandt';
  const gemeinsam = Math.min(eines.duration, anderes.duration - abstand) - Math.max(0, -abstand);
  return gemeinsam > DECKUNG * Math.max(eines.duration, anderes.duration);
}

/**
 * The files of which a project learns what they were recorded with, since their clips play in step now. What it knows already
 * stays, also when somebody has moved them since.
 */
export function aufnahmenErkennen(projekt: Projekt): ReadonlyMap<Medium, string> {
  const { assets, clips } = projekt;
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
      if (!bekannt && hoerenEinander(clip, anderer, eines, anderes)) verbinden(eines, anderes);
    }
  return new Map(
    [...namen].flatMap(([medium, name]) => (name && name !== medium.aufnahme ? [[medium, name]] : [])),
  );
}
