import type { Clip, Projekt, Spur } from '../projekt/typen.ts';
import { dateiversatz } from '../tempo/zeiten.ts';
import { bezugSuche, gespielteAufnahme } from './bezug.ts';
import { spurKuerzel } from './masse.ts';
import { BERUEHRUNG, type Spanne } from './platzierung.ts';
import { LAENGSTER_VERSATZ } from './schnittversatz.ts';
import { ueberschneidungSuche } from './ueberschneidung.ts';
import { clipSpanne } from './zeitkarte.ts';
import { dauerSek } from './zeittext.ts';

/** Seconds by which sound may miss its picture before anybody notices. */
const UNMERKLICH = 0.02;

/** Seconds by which a recorder is moved to bring it in step. */
const ABGLEICH = 1;

/** Names sound that a change has moved away from its pictures, or them from it; empty when there is none. */
export function tonversatzText(vorher: Projekt, nachher: Pick<Projekt, 'clips' | 'tracks'>): string {
  // What found its place taken may lie on a track that is new.
  const { tracks } = nachher;
  const spuren = new Map([...vorher.tracks, ...tracks].map((spur) => [spur.id, spur]));
  const jetzt = new Map(nachher.clips.map((clip) => [clip.id, clip]));
  const clips = vorher.clips.filter(({ id, type }) => type === 'media' && jetzt.has(id));
  const weite = (clip: Clip) => jetzt.get(clip.id)!.start - clip.start;
  const bewegte = clips.filter(weite);
  if (!bewegte.length) return '';
  const zugleich = ueberschneidungSuche(clips.map((clip) => ({ clip, ...clipSpanne(clip) })));
  const bezug = bezugSuche(vorher);
  const istTon = ({ trackId, muted }: Clip) => !muted && spuren.get(trackId)?.kind === 'audio';

  /** By so many seconds sound may be moved against a picture with which it was in step; null where it never was. */
  const spiel = (ton: Clip, bild: Clip): number | null => {
    const zusammen = gespielteAufnahme(vorher, ton) === gespielteAufnahme(vorher, bild);
    if (!zusammen || spuren.get(bild.trackId)?.kind !== 'video') return null;
    if (ton.assetId !== bild.assetId)
      return ['gleich', 'verwandt'].includes(bezug(bild, ton)!) ? ABGLEICH : null;
    return bild.muted && dateiversatz(ton, bild) < UNMERKLICH ? UNMERKLICH : null;
  };

  const verloren = new Map<string, Set<Spur>>();
  const toene = bewegte.flatMap((clip) =>
    istTon(clip)
      ? [clip]
      : zugleich(clipSpanne(clip)).flatMap((einer) => (istTon(einer.clip) ? einer.clip : [])),
  );
  for (const ton of new Set(toene)) {
    const bilder = zugleich(clipSpanne(ton)).flatMap(({ clip, ...spanne }) => {
      const abstand = weite(ton) - weite(clip);
      const erlaubt = spiel(ton, clip);
      if (erlaubt === null) return [];
      // Whoever has just found the place where both hear the same has brought them in step.
      const imTakt =
        ton.assetId !== clip.assetId && bezug(jetzt.get(clip.id)!, jetzt.get(ton.id)!) === 'gleich';
      return [{ ...spanne, abstand, weg: Math.abs(abstand) > erlaubt && !imTakt }];
    });
    const eigene = clipSpanne(ton);
    /** Seconds up to which pictures still show a sound: somebody may be heard before he is seen, with the one before him. */
    const spielraum = ({ start, ende }: Spanne) => {
      const gemeinsam = Math.min(ende, eigene.ende) - Math.max(start, eigene.start);
      const ragtHinaus = start < eigene.start - BERUEHRUNG || ende > eigene.ende + BERUEHRUNG;
      return ragtHinaus && gemeinsam < LAENGSTER_VERSATZ ? BERUEHRUNG : 0;
    };
    // Where another camera still shows what is heard, nothing is amiss.
    const ohne = bilder.filter(
      (bild) =>
        bild.weg &&
        !bilder.some(
          ({ weg, start, ende }) =>
            !weg && start < bild.ende + spielraum(bild) && bild.start < ende + spielraum(bild),
        ),
    );
    const [{ abstand } = { abstand: 0 }] = ohne.sort((a, b) => Math.abs(b.abstand) - Math.abs(a.abstand));
    if (!abstand) continue;
    const text = `${dauerSek(Math.abs(abstand), 2)} ${abstand > 0 ? 'nach' : 'vor'} seinem Bild.`;
    verloren.set(text, (verloren.get(text) ?? new Set()).add(spuren.get(jetzt.get(ton.id)!.trackId)!));
  }
  return Array.from(verloren, ([text, betroffene]) => {
    const namen = tracks.filter((spur) => betroffene.has(spur)).map(spurKuerzel);
    return `Der Ton auf ${namen.join(' und ')} kommt jetzt ${text}`;
  }).join(' ');
}
