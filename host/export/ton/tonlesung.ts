import { liestWeiter } from '../../../src/lib/export/weiterlesen.ts';
import { ausschnitt } from '../../medien/ausschnitt.ts';
import { ende, type Tonstueck } from './mischung.ts';

/** Pieces of one reading: each of them looks at all that is read. */
const HOECHSTENS = 30;

/** A piece that its file has as it is heard. */
type Stelle = Tonstueck & Required<Pick<Tonstueck, 'aus'>>;

const ausDatei = (stueck: Tonstueck): stueck is Stelle => stueck.aus !== undefined;

/** Some pieces as one, which opens their file once. */
async function gemeinsam(stuecke: readonly Stelle[]): Promise<Tonstueck> {
  const [erstes, letztes] = [stuecke[0]!, stuecke.at(-1)!];
  if (erstes === letztes) return erstes;
  const { datei, von } = erstes.aus;
  const zeit = (sekunde: number) => (sekunde - von).toFixed(6);
  const teile = stuecke.map(({ ab, laenge, aus, filter }) => ({
    ...{ ab, laenge },
    filter: [`atrim=${zeit(aus.von)}:${zeit(aus.bis)}`, `asetpts=PTS-${zeit(aus.von)}/TB`, ...filter],
  }));
  const eingabe = await ausschnitt(datei, { von, bis: letztes.aus.bis, nurTon: true });
  return { ab: erstes.ab, laenge: ende(letztes) - erstes.ab, eingabe, filter: [], teile };
}

/** Joins pieces that come soon after each other in one recording, so that it is opened once for many of them. */
export async function zusammenLesen(stuecke: readonly Tonstueck[]): Promise<Tonstueck[]> {
  const lesungen: Stelle[][] = [];
  const letzte = new Map<string, Stelle[]>();
  for (const stueck of stuecke.filter(ausDatei).sort((a, b) => a.ab - b.ab)) {
    const { clip, datei } = stueck.aus;
    const wo = `${clip.trackId} ${datei}`;
    const bisher = letzte.get(wo);
    const davor = bisher?.at(-1);
    const frei = bisher && bisher.length < HOECHSTENS;
    if (frei && davor && ende(davor) <= stueck.ab && liestWeiter(davor.aus.clip, clip)) bisher.push(stueck);
    else {
      const neu = [stueck];
      letzte.set(wo, neu);
      lesungen.push(neu);
    }
  }
  return [...stuecke.filter((stueck) => !ausDatei(stueck)), ...(await Promise.all(lesungen.map(gemeinsam)))];
}
