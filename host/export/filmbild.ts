import type { Lauf } from './lauf.ts';
import { abschnittsbild } from './schichten.ts';

/** Colours that ordinary video has, said to every player. The frames are only labelled: they are right already. */
const AUSZEICHNUNG = 'setparams=color_primaries=bt709:color_trc=bt709:colorspace=bt709:range=tv';

/** Builds the picture of a run and gives the label of its stream. */
export async function filmbild(lauf: Lauf): Promise<string> {
  const { graph, rate, strecke } = lauf;
  const teile: string[] = [];
  for (const abschnitt of strecke.abschnitte)
    teile.push(graph.kette([await abschnittsbild(lauf, abschnitt)], 'setsar=1', 'format=yuv420p'));
  const ganzes = teile.length > 1 ? graph.kette(teile, `concat=n=${teile.length}`) : teile[0]!;
  // The clock begins anew in each run.
  return graph.kette([ganzes], `settb=1/(${rate.text})`, 'setpts=N', `fps=${rate.text}`, AUSZEICHNUNG);
}
