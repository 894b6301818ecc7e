import type { Arbeit } from '../../../src/lib/arbeit.ts';
import type { Clip } from '../../../src/lib/projekt/typen.ts';
import { wegraeumen } from '../../ablage/reste.ts';
import { runMitFortschritt } from '../../medien/lauf.ts';
import { TONSPUR } from '../../medien/spuren.ts';
import { Filtergraph } from '../filtergraph.ts';
import { graphAblegen, mitGraph } from '../graphdatei.ts';

/** Sound that plays in the film, in samples: from `ab` on, exactly `laenge` of them. */
export interface Tonstueck {
  ab: number;
  laenge: number;
  /** Arguments that open its file, and the filters that make of it what is heard. */
  eingabe: readonly string[];
  filter: readonly string[];
  /** The clip, and where its sound is read, in seconds of the file; missing where that has another tempo. */
  aus?: { clip: Clip; datei: string; von: number; bis: number };
  /** What it is made of, in the order of the film, if its file has several pieces of the film. */
  teile?: readonly Omit<Tonstueck, 'eingabe'>[];
  /** A file that is only made for the mix, just before it, and goes as soon as that is there. */
  eigene?: { datei: string; bereiten?: () => Promise<void> };
}

/** Where a mix goes and how it is written. */
export interface Tonziel {
  datei: string;
  kodierung: readonly string[];
  /** Filters for the mix as a whole. */
  filter?: readonly string[];
}

/**
 * Sound on its way from one mix to the next takes a fraction of the room in this form. It knows no sound above full volume,
 * which a part of a mix may have, so it is kept quieter by this factor: of 24 bits nobody misses those.
 */
const LEISER = 16;
const GEPACKT = ['-c:a', 'flac', '-sample_fmt', 's32', '-f', 'flac'];

/** Files that one run opens: of a recording of hours each takes some 40 MB for its index, beside what the picture needs. */
const HOECHSTENS = 12;

/** Sample of the film at which a piece has ended. */
export const ende = ({ ab, laenge }: Pick<Tonstueck, 'ab' | 'laenge'>) => ab + laenge;

/** The pieces in as few rows as it takes for none to overlap: a row costs time for all of the film. */
function reihen(stuecke: readonly Tonstueck[]): Tonstueck[][] {
  const gefunden: Tonstueck[][] = [];
  for (const stueck of stuecke) {
    const frei = gefunden.find((reihe) => ende(reihe.at(-1)!) <= stueck.ab);
    if (frei) frei.push(stueck);
    else gefunden.push([stueck]);
  }
  return gefunden;
}

/** Exactly so many samples, with silence after the sound if it is too short. */
const genau = (laenge: number) => [`apad=whole_len=${laenge}`, `atrim=end_sample=${laenge}`];

/** Lays sounds one behind the other, with silence before and between them. */
function aneinander<T extends Omit<Tonstueck, 'eingabe'>>(
  graph: Filtergraph,
  stuecke: readonly T[],
  ab: number,
  strom: (stueck: T, i: number) => string,
): string {
  let stelle = ab;
  const toene = stuecke.map((stueck, i) => {
    const pause = stueck.ab - stelle;
    stelle = ende(stueck);
    const stille = pause ? [`adelay=${pause}S:all=1`] : [];
    const { teile, filter, laenge } = stueck;
    const quelle = strom(stueck, i);
    const kopien = teile ? graph.ketten([quelle], teile.length, `asplit=${teile.length}`) : [];
    const ton = teile ? aneinander(graph, teile, stueck.ab, (_, k) => kopien[k]!) : quelle;
    return graph.kette([ton], ...filter, ...genau(laenge), ...stille);
  });
  return toene.length > 1 ? graph.kette(toene, `concat=n=${toene.length}:v=0:a=1`) : toene[0]!;
}

/** Neighbours that are mixed into a file of their own, and the samples that it has. */
interface Tongruppe {
  stuecke: Tonstueck[];
  bereich: Pick<Tonstueck, 'ab' | 'laenge'>;
}

/**
 * What one run can't open at once, shared out. The longest pieces stay as they are: a song under the whole film would
 * make its group's file as long as that.
 */
export function aufteilen(stuecke: readonly Tonstueck[]): { einzeln: Tonstueck[]; gruppen: Tongruppe[] } {
  if (stuecke.length <= HOECHSTENS) return { einzeln: [...stuecke], gruppen: [] };
  const nachLaenge = stuecke.toSorted((a, b) => b.laenge - a.laenge);
  const kurze = nachLaenge.slice(HOECHSTENS / 2).sort((a, b) => a.ab - b.ab);
  const gruppen: Tongruppe[] = [];
  for (let i = 0; i < kurze.length; i += HOECHSTENS) {
    const gruppe = kurze.slice(i, i + HOECHSTENS);
    const ab = gruppe[0]!.ab;
    gruppen.push({ stuecke: gruppe, bereich: { ab, laenge: Math.max(...gruppe.map(ende)) - ab } });
  }
  return { einzeln: nachLaenge.slice(0, HOECHSTENS / 2), gruppen };
}

/** Mixes groups of pieces into files of their own, so that fewer are left, and mixes those. */
async function inGruppen(
  stuecke: readonly Tonstueck[],
  film: { ab: number; laenge: number; rate: number },
  ziel: Tonziel,
  { signal, melden }: Arbeit<number>,
): Promise<void> {
  const { rate } = film;
  const dauer = film.laenge / rate;
  const { einzeln: teile, gruppen } = aufteilen(stuecke);
  // Opening files takes most of the time. Each is read once, and so is what becomes of each group.
  const dateien = stuecke.length + gruppen.length;
  let gelesen = 0;
  for (const [i, { stuecke: gruppe, bereich }] of gruppen.entries()) {
    const datei = `${ziel.datei}.${stuecke.length}-${i}`;
    const gepackt = { datei, kodierung: GEPACKT, filter: [`volume=${1 / LEISER}`] };
    await mischen(gruppe, { ...bereich, rate }, gepackt, { signal, melden: () => {} });
    gelesen += gruppe.length;
    melden((dauer * gelesen) / dateien);
    const filter = ['aformat=sample_fmts=fltp', `volume=${LEISER}`];
    teile.push({ ...bereich, eingabe: ['-f', 'flac', '-i', datei], filter, eigene: { datei } });
  }
  const rest = (sekunden: number) => melden((dauer * gelesen + sekunden * teile.length) / dateien);
  await mischen(teile, film, ziel, { signal, melden: rest });
}

/** Mixes sound into one file of `laenge` samples; the first one is `ab` of the film. */
export async function mischen(
  stuecke: readonly Tonstueck[],
  film: { ab: number; laenge: number; rate: number },
  ziel: Tonziel,
  arbeit: Arbeit<number>,
): Promise<void> {
  if (stuecke.length > HOECHSTENS) return inGruppen(stuecke, film, ziel, arbeit);
  const { ab, laenge, rate } = film;
  for (const { eigene } of stuecke) await eigene?.bereiten?.();
  const graph = new Filtergraph();
  const eingaben: string[] = [];
  let nummer = 0;
  const bahnen = reihen(stuecke.toSorted((a, b) => a.ab - b.ab)).map((reihe) => {
    const ton = aneinander(graph, reihe, ab, ({ eingabe }) => {
      eingaben.push(...eingabe);
      return `${nummer++}:${TONSPUR}`;
    });
    return graph.kette([ton], ...genau(laenge));
  });
  if (!bahnen.length)
    bahnen.push(graph.kette([], `anullsrc=r=${rate}:cl=stereo`, `atrim=end_sample=${laenge}`));
  const summe = bahnen.length > 1 ? [`amix=inputs=${bahnen.length}:duration=first:normalize=0`] : [];
  const ganzes = graph.kette(bahnen, ...summe, ...(ziel.filter ?? ['anull']));
  await runMitFortschritt(
    [
      ...['-y', '-v', 'error', ...eingaben],
      ...(await graphAblegen(graph, `${ziel.datei}.graph`)),
      ...['-map', `[${ganzes}]`, ...ziel.kodierung, ziel.datei],
    ],
    arbeit.melden,
    { signal: arbeit.signal },
  ).catch(mitGraph(graph));
  await Promise.all(stuecke.map(({ eigene }) => eigene && wegraeumen(eigene.datei)));
}
