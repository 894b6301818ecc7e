import { neueId } from '../projekt/id.ts';
import type { Clip, Medium, Projekt } from '../projekt/typen.ts';
import { dateiabstand, gleichesTempo } from '../tempo/zeiten.ts';
import { istStumm } from '../ton/rede.ts';
import { hoeren, lage } from './bezug.ts';
import { ueberschneidungSuche } from './ueberschneidung.ts';
import { clipSpanne } from './zeitkarte.ts';

/** Recordings of one talk begin and end with it: they have so much of the longer one in common. */
const DECKUNG = 0.8;

/** In how many ways of lying to each other two files are heard. Music under many cuts lies to each piece in another. */
const LAGEN = 5;

/** A clip of each of two files that lie to each other in one way, and the seconds for which all such pieces play together. */
interface Paar {
  a: Clip;
  b: Clip;
  dauer: number;
}

/** The ways in which clips of two files each lie to each other, those that last longest first. */
function paareVon(toene: readonly Clip[]): Paar[] {
  const zugleich = ueberschneidungSuche(toene.map((clip) => ({ clip, ...clipSpanne(clip) })));
  const paare = new Map<string, Paar>();
  for (const a of toene) {
    const { start, ende } = clipSpanne(a);
    for (const { clip: b, ...seine } of zugleich({ start, ende })) {
      // Each two meet twice.
      if (a.assetId! >= b.assetId! || !gleichesTempo(a, b)) continue;
      const name = lage(a, b);
      const dauer = Math.min(ende, seine.ende) - Math.max(start, seine.start);
      paare.set(name, { a, b, dauer: dauer + (paare.get(name)?.dauer ?? 0) });
    }
  }
  return [...paare.values()].sort((eines, anderes) => anderes.dauer - eines.dauer);
}

/** Whether two files were recorded together, as their clips lie to each other now. */
function hoerenEinander({ a, b }: Paar, eines: Medium, anderes: Medium): boolean {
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

  const namen = new Map(Object.values(assets).map((medium) => [medium, medium.aufnahme]));
  const verbinden = (eines: Medium, anderes: Medium) => {
    const [name = neueId('aufnahme'), alter] = [namen.get(eines) ?? namen.get(anderes), namen.get(anderes)];
    namen.set(eines, name).set(anderes, name);
    if (alter) for (const [medium, seiner] of namen) if (seiner === alter) namen.set(medium, name);
  };
  const gehoerte = new Map<string, number>();
  for (const paar of paareVon(toene)) {
    const [eines, anderes] = [mediumVon(paar.a), mediumVon(paar.b)] as [Medium, Medium];
    const dateien = `${eines.id}|${anderes.id}`;
    const bisher = gehoerte.get(dateien) ?? 0;
    const bekannt = namen.get(eines) && namen.get(eines) === namen.get(anderes);
    if (bekannt || bisher === LAGEN) continue;
    gehoerte.set(dateien, bisher + 1);
    if (hoerenEinander(paar, eines, anderes)) verbinden(eines, anderes);
  }
  return new Map(
    [...namen].flatMap(([medium, name]) => (name && name !== medium.aufnahme ? [[medium, name]] : [])),
  );
}
