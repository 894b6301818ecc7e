import type { Projekt } from '../../src/lib/projekt/typen.ts';
import { auflegen } from './auflage.ts';
import { durchsichtig } from './encoder.ts';
import type { Filmlauf } from './lauf.ts';
import { abschnittsbild } from './schichten.ts';

/** How the frames go to the encoder. */
function videoformat({ nutzlast: { output } }: Filmlauf): string {
  if (durchsichtig(output)) return 'yuva444p10le';
  return output.codec === 'prores' || output.codec === 'aeUebergabe' ? 'yuv422p10le' : 'yuv420p';
}

/**
 * Says in what colours the finished frames are. They are right already: only for the curve of computer screens they
 * have to be computed anew.
 */
function auszeichnen({ farbe }: Projekt['settings']): string[] {
  const srgb = farbe?.ausgabe === 'srgb';
  const kurve = srgb ? 'iec61966-2-1' : 'bt709';
  return [
    ...(srgb ? [`zscale=tin=709:min=709:pin=709:rin=limited:t=${kurve}:m=709:p=709:r=limited`] : []),
    `setparams=color_primaries=bt709:color_trc=${kurve}:colorspace=bt709:range=tv`,
  ];
}

/** Builds the picture of a run and gives the label of its stream. */
export async function filmbild(lauf: Filmlauf): Promise<string> {
  const { graph, rate, strecke, nutzlast } = lauf;
  const ziel = videoformat(lauf);
  // What is transparent stays RGB to the end.
  const format = durchsichtig(nutzlast.output) ? lauf.farbformat : ziel;
  const teile: string[] = [];
  for (const abschnitt of strecke.abschnitte)
    teile.push(graph.kette([await abschnittsbild(lauf, abschnitt)], 'setsar=1', `format=${format}`));
  const verbunden = teile.length > 1 ? graph.kette(teile, `concat=n=${teile.length}`) : teile[0]!;
  const uhr = (beginn: number) => [`settb=1/(${rate.text})`, `setpts=N+${beginn}`, `fps=${rate.text}`];
  const ganzes = auflegen(lauf, graph.kette([verbunden], ...uhr(strecke.von)), strecke.auflagen, format);
  // The clock begins anew in each run.
  return graph.kette([ganzes], ...uhr(0), `format=${ziel}`, ...auszeichnen(nutzlast.settings));
}
