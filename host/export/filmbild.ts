import type { Exportausgabe } from '../../src/lib/export/nutzlast.ts';
import { auflegen } from './auflage.ts';
import type { Lauf } from './lauf.ts';
import { abschnittsbild } from './schichten.ts';

/** Colours that ordinary video has, said to every player. The frames are only labelled: they are right already. */
const AUSZEICHNUNG = 'setparams=color_primaries=bt709:color_trc=bt709:colorspace=bt709:range=tv';

/** How the frames go to the encoder. */
const videoformat = ({ codec }: Exportausgabe) =>
  codec === 'prores' || codec === 'aeUebergabe' ? 'yuv422p10le' : 'yuv420p';

/** Builds the picture of a run and gives the label of its stream. */
export async function filmbild(lauf: Lauf): Promise<string> {
  const { graph, rate, strecke, nutzlast } = lauf;
  const format = videoformat(nutzlast.output);
  const teile: string[] = [];
  for (const abschnitt of strecke.abschnitte)
    teile.push(graph.kette([await abschnittsbild(lauf, abschnitt)], 'setsar=1', `format=${format}`));
  const verbunden = teile.length > 1 ? graph.kette(teile, `concat=n=${teile.length}`) : teile[0]!;
  const imTakt = graph.kette(
    [verbunden],
    `settb=1/(${rate.text})`,
    `setpts=N+${strecke.von}`,
    `fps=${rate.text}`,
  );
  const ganzes = auflegen(lauf, imTakt, strecke.auflagen, format);
  // The clock begins anew in each run.
  return graph.kette([ganzes], `settb=1/(${rate.text})`, 'setpts=N', `fps=${rate.text}`, AUSZEICHNUNG);
}
