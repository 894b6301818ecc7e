import type { Clip, Projekt } from '../projekt/typen.ts';
import { clipEnde } from '../tempo/dauer.ts';
import type { Begleitung } from './begleitung.ts';
import { bezugSuche, gespielteAufnahme } from './bezug.ts';
import { jeSpur } from './jespur.ts';
import { versetzt } from './mitgehen.ts';
import { BERUEHRUNG } from './platzierung.ts';
import { ueberschneidungSuche } from './ueberschneidung.ts';
import { clipSpanne } from './zeitkarte.ts';
import type { Verbleib } from './zurueckgeblieben.ts';

/** Sounds that keep their distances. The first one began first, and all move as it does. */
type Gruppe = Verbleib[];

/** The group of each sound, in the order in which they begin. */
type Gruppen = Map<Verbleib, Gruppe>;

/**
 * Sound that runs on while the film's time changes takes along what is in step with it, what touches it, and what it would
 * otherwise run into. What belongs to the film stays there, and the sound makes way to another track.
 */
export function weiterlaufen(
  projekt: Projekt,
  verbleib: readonly Verbleib[],
  begleitung: (clip: Clip) => Begleitung,
): void {
  if (!verbleib.some(({ art }) => art === 'laeuftWeiter')) return;
  const gruppen: Gruppen = new Map(
    verbleib
      .filter(
        ({ clip, art }) =>
          art === 'laeuftWeiter' ||
          (art === 'ganz' && clip.type === 'media' && begleitung(clip) === 'laeuftWeiter'),
      )
      .sort((a, b) => a.clip.start - b.clip.start)
      .map((einer) => [einer, [einer]]),
  );
  zusammenhalten(projekt, gruppen);
  anstossen(projekt, gruppen);
  for (const gruppe of new Set(gruppen.values())) {
    if (!gruppe.some(({ art }) => art === 'laeuftWeiter')) continue;
    const weite = weiteVon(gruppe);
    for (const einer of gruppe) {
      const danach = versetzt(einer.clip, (zeit) => zeit + weite);
      // What stays where the film has it has nothing to tell.
      if (Math.abs(danach.start - einer.danach[0]!.start) > BERUEHRUNG) einer.art = 'laeuftWeiter';
      einer.danach = [danach];
    }
  }
  platzLassen(verbleib);
}

const weiteVon = ([erster]: Gruppe): number => erster!.danach[0]!.start - erster!.clip.start;

function verbinden(gruppen: Gruppen, a: Verbleib, b: Verbleib): void {
  const [vorn, hinten] = [gruppen.get(a)!, gruppen.get(b)!].sort(
    (x, y) => x[0]!.clip.start - y[0]!.clip.start,
  );
  for (const einer of hinten!) gruppen.set(einer, vorn!);
  vorn!.push(...hinten!);
}

/** Binds sounds that are in step, and those that go on where another one ends. */
function zusammenhalten(projekt: Projekt, gruppen: Gruppen): void {
  const bezug = bezugSuche(projekt);
  const zugleich = ueberschneidungSuche(
    Array.from(gruppen.keys(), (einer) => ({ einer, ...clipSpanne(einer.clip) })),
  );
  const spurLeer = (spurId: string, zeit: number, ausser: Verbleib) =>
    zugleich({ start: zeit - BERUEHRUNG, ende: zeit + BERUEHRUNG }).every(
      ({ einer }) => einer === ausser || einer.clip.trackId !== spurId,
    );
  const eineAufnahme = (a: Verbleib, b: Verbleib) =>
    gespielteAufnahme(projekt, a.clip) === gespielteAufnahme(projekt, b.clip);
  const imTakt = (a: Verbleib, b: Verbleib) => {
    const bekannt = bezug(a.clip, b.clip);
    return bekannt ? bekannt === 'gleich' || bekannt === 'verwandt' : eineAufnahme(a, b);
  };
  /** A recording may go on on another track, where nothing else goes on with either. */
  const gehtWeiter = (a: Verbleib, b: Verbleib) =>
    a.clip.trackId === b.clip.trackId ||
    (eineAufnahme(a, b) &&
      spurLeer(a.clip.trackId, clipEnde(a.clip), a) &&
      spurLeer(b.clip.trackId, b.clip.start, b));
  for (const a of gruppen.keys()) {
    const { start, ende } = clipSpanne(a.clip);
    for (const { einer: b } of zugleich({ start, ende: ende + BERUEHRUNG })) {
      if (gruppen.get(a) === gruppen.get(b) || b.clip.start < start) continue;
      if (b.clip.start > ende - BERUEHRUNG ? gehtWeiter(a, b) : imTakt(a, b)) verbinden(gruppen, a, b);
    }
  }
}

/** Binds sounds that came one after the other and would now be heard at the same time. */
function anstossen({ assets }: Projekt, gruppen: Gruppen): void {
  const alle = [...gruppen.keys()];
  // A song may be heard over itself on another track, but nobody who speaks.
  const gespraech = ({ clip }: Verbleib) => assets[clip.assetId ?? '']?.aufnahme ?? clip.id;
  const reihen = [jeSpur(alle, ({ clip }) => clip.trackId), jeSpur(alle, gespraech)];
  /** Each sound with the one that had ended last when it began. */
  const folgen = reihen
    .flatMap((je) => [...je.values()])
    .flatMap((reihe) => {
      const nachEnde = reihe.toSorted((a, b) => clipEnde(a.clip) - clipEnde(b.clip));
      let n = 0;
      return reihe.flatMap((b) => {
        while (n < nachEnde.length && clipEnde(nachEnde[n]!.clip) < b.clip.start + BERUEHRUNG) n++;
        return n ? { a: nachEnde[n - 1]!, b } : [];
      });
    })
    .sort((eine, andere) => eine.b.clip.start - andere.b.clip.start);
  const stoesstAn = ({ a, b }: (typeof folgen)[number]) => {
    const [davor, danach] = [gruppen.get(a)!, gruppen.get(b)!];
    const ueber = clipEnde(a.clip) + weiteVon(davor) - b.clip.start - weiteVon(danach);
    return davor !== danach && ueber > BERUEHRUNG;
  };
  // Who is taken along may run into others. In the order of time nearly all of them come in the first round.
  for (let neu = true; neu; ) {
    neu = false;
    for (const folge of folgen) {
      if (!stoesstAn(folge)) continue;
      verbinden(gruppen, folge.a, folge.b);
      neu = true;
    }
  }
}

/** Sends sound that runs on away from where something of the film is now. */
function platzLassen(verbleib: readonly Verbleib[]): void {
  for (const reihe of jeSpur(verbleib, ({ clip }) => clip.trackId).values()) {
    const laufende = reihe.filter(({ art }) => art === 'laeuftWeiter');
    if (!laufende.length) continue;
    const andere = reihe.filter(({ art }) => art !== 'laeuftWeiter').flatMap(({ danach }) => danach);
    const imWeg = ueberschneidungSuche(andere.map(clipSpanne));
    for (const lauf of laufende) {
      const { start, ende } = clipSpanne(lauf.danach[0]!);
      if (imWeg({ start: start + BERUEHRUNG, ende: ende - BERUEHRUNG }).length) lauf.art = 'weicht';
    }
  }
}
