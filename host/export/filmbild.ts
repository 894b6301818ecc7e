import { bildlage } from '../../src/lib/bild/lage.ts';
import type { Filmabschnitt, Schicht } from '../../src/lib/export/filmplan.ts';
import type { Clip } from '../../src/lib/projekt/typen.ts';
import { bildkette } from '../medien/bildkette.ts';
import { type Framebereich, filmbilder } from './clipquelle.ts';
import type { Lauf } from './lauf.ts';

/** Black for some frames. */
function schwarz({ graph, rate, nutzlast }: Lauf, { von, bis }: Framebereich): string {
  const { width, height } = nutzlast.output;
  return graph.kette(
    [],
    `color=black:s=${width}x${height}:r=${rate.text}`,
    `trim=end_frame=${bis - von}`,
    'format=yuv420p',
  );
}

async function clipbild(lauf: Lauf, clip: Clip, bereich: Framebereich): Promise<string | null> {
  const { assets, output } = lauf.nutzlast;
  const medium = assets[clip.assetId ?? ''];
  if (clip.type !== 'media' || !medium) return null;
  const rahmen = { b: output.width, h: output.height };
  const u = lauf.zeit(bereich.von) - clip.start;
  const { kasten } = bildlage(clip, u, rahmen, { b: medium.width, h: medium.height });
  const [b, h] = [Math.max(2, Math.round(kasten.b)), Math.max(2, Math.round(kasten.h))];
  return filmbilder(lauf, clip, medium.path, bereich, (quelle) => [
    bildkette(quelle, `${b}:${h}`, 'video'),
    'setsar=1',
    `pad=${Math.max(b, rahmen.b)}:${Math.max(h, rahmen.h)}:(ow-iw)/2:(oh-ih)/2`,
    `crop=${rahmen.b}:${rahmen.h}`,
    'format=yuv420p',
  ]);
}

async function schichtbild(lauf: Lauf, schicht: Schicht, bereich: Framebereich): Promise<string | null> {
  return clipbild(lauf, schicht.art === 'clip' ? schicht.clip : schicht.geltend.a, bereich);
}

/** The finished picture of some frames in which the same things show. */
async function abschnittsbild(lauf: Lauf, { von, bis, schichten }: Filmabschnitt): Promise<string> {
  let unten: string | null = null;
  for (const schicht of schichten) unten = (await schichtbild(lauf, schicht, { von, bis })) ?? unten;
  return unten ?? schwarz(lauf, { von, bis });
}

/** Builds the picture of a run and gives the label of its stream. */
export async function filmbild(lauf: Lauf): Promise<string> {
  const { graph, rate, strecke } = lauf;
  const teile: string[] = [];
  for (const abschnitt of strecke.abschnitte) teile.push(await abschnittsbild(lauf, abschnitt));
  const ganzes = teile.length > 1 ? graph.kette(teile, `concat=n=${teile.length}`) : teile[0]!;
  // The clock begins anew in each run. Only the frames are labelled: their colours are right already.
  return graph.kette(
    [ganzes],
    `settb=1/(${rate.text})`,
    'setpts=N',
    `fps=${rate.text}`,
    'setparams=color_primaries=bt709:color_trc=bt709:colorspace=bt709:range=tv',
  );
}
