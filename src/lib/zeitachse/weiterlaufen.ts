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

/** What sound that runs on takes along when the film gets shorter, and what makes way for it. */
export function weiterlaufen(
  projekt: Projekt,
  verbleib: readonly Verbleib[],
  begleitung: (clip: Clip) => Begleitung,
): void {
  if (!verbleib.some(({ art }) => art === 'laeuftWeiter')) return;
  imTaktBleiben(projekt, verbleib, begleitung);
  platzLassen(verbleib, begleitung);
}

/**
 * The microphones of a talk without a camera stay in step with the one that began first. What begins where one of them ends
 * stays behind it, or it would be heard at the same time.
 */
function imTaktBleiben(
  projekt: Projekt,
  verbleib: readonly Verbleib[],
  begleitung: (clip: Clip) => Begleitung,
): void {
  const bezug = bezugSuche(projekt);
  const zugleich = ueberschneidungSuche(verbleib.map((einer) => ({ einer, ...clipSpanne(einer.clip) })));
  const fertig = new Set<Verbleib>();
  /** Whether a recording goes on with a clip where another one ends, and not with one before it on its own track. */
  const setztFort = (davor: Clip, clip: Clip) =>
    gespielteAufnahme(projekt, davor) === gespielteAufnahme(projekt, clip) &&
    (davor.trackId === clip.trackId ||
      !zugleich({ start: clip.start - BERUEHRUNG, ende: clip.start }).some(
        ({ einer }) => einer.clip.trackId === clip.trackId,
      ));
  const folgen = (lauf: Verbleib) => {
    fertig.add(lauf);
    const weite = lauf.danach[0]!.start - lauf.clip.start;
    const { start, ende } = clipSpanne(lauf.clip);
    for (const { einer } of zugleich({ start, ende: ende + BERUEHRUNG })) {
      const { clip, art } = einer;
      const frei = (art === 'ganz' || art === 'laeuftWeiter') && clip.type === 'media' && !fertig.has(einer);
      const gehoertDazu =
        clip.start > ende - BERUEHRUNG
          ? setztFort(lauf.clip, clip)
          : ['gleich', 'verwandt'].includes(bezug(lauf.clip, clip) ?? '');
      if (!frei || !gehoertDazu) continue;
      if (begleitung(clip) !== 'laeuftWeiter') continue;
      einer.art = 'laeuftWeiter';
      einer.danach = [versetzt(clip, (zeit) => zeit + weite)];
      folgen(einer);
    }
  };
  const laufende = verbleib.filter(({ art }) => art === 'laeuftWeiter');
  for (const lauf of laufende.sort((a, b) => a.clip.start - b.clip.start))
    if (!fertig.has(lauf)) folgen(lauf);
}

/**
 * Sound that runs on takes more of the film than before. Other sound of its own behind it then keeps its distance to it, as
 * songs do. What belongs to the film stays there, and the sound before it makes way.
 */
function platzLassen(verbleib: readonly Verbleib[], begleitung: (clip: Clip) => Begleitung): void {
  for (const reihe of jeSpur(verbleib, ({ clip }) => clip.trackId).values()) {
    const laufende: Verbleib[] = [];
    let davor: Verbleib | undefined;
    for (const einer of reihe.toSorted((a, b) => a.clip.start - b.clip.start)) {
      const [erstes] = einer.danach;
      if (!erstes) continue;
      const eigen = () =>
        einer.art === 'laeuftWeiter' ||
        (einer.art !== 'ersetzt' && begleitung(einer.clip) === 'laeuftWeiter');
      if (davor?.art === 'laeuftWeiter') {
        const [alt, neu] = [clipEnde(davor.clip), clipEnde(davor.danach[0]!)];
        if ((erstes.start < neu - BERUEHRUNG || einer.clip.start < alt + BERUEHRUNG) && eigen()) {
          einer.art = 'laeuftWeiter';
          einer.danach = [versetzt(einer.clip, (zeit) => zeit + neu - alt)];
        }
      }
      if (einer.art === 'laeuftWeiter') laufende.push(einer);
      // Songs that follow each other may reach far behind what comes after them.
      else for (const lauf of laufende) if (imWeg(lauf, einer)) lauf.art = 'weicht';
      davor = einer;
    }
  }
}

const imWeg = ({ danach: [lauf] }: Verbleib, { danach }: Verbleib): boolean =>
  danach.some(
    (stueck) => stueck.start < clipEnde(lauf!) - BERUEHRUNG && lauf!.start < clipEnde(stueck) - BERUEHRUNG,
  );
