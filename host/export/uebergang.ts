import type { GeltenderUebergang } from '../../src/lib/bild/uebergang.ts';
import { xfadeOptionen } from '../../src/lib/uebergaenge/xfade.ts';
import type { Framebereich } from './auftritt.ts';
import { ffmpegHilfe } from './ffmpeghilfe.ts';
import type { Filmlauf } from './lauf.ts';

/** The transitions that the installed FFmpeg has. */
const bekannteUebergaenge = async (): Promise<ReadonlySet<string>> =>
  new Set(
    Array.from((await ffmpegHilfe('filter=xfade')).matchAll(/^ {5}(\w+) +\d+ /gm), ([, name]) => name!),
  );

const NACHLAUF = 10;

/** Lets one picture of the whole frame turn into another; the frames may be any part of the transition. */
export async function uebergangsbild(
  { graph, rate, zeit }: Filmlauf,
  { uebergang, von, bis }: GeltenderUebergang,
  frames: Framebereich,
  links: string,
  rechts: string,
): Promise<string> {
  const { optionen } = xfadeOptionen(uebergang.type, await bekannteUebergaenge());
  const dauer = `duration=${(bis - von).toFixed(6)}:offset=${(von - zeit(frames.von)).toFixed(6)}`;
  // The filter counts in units of its clock, so this has to be a fine one. It hangs now and then when a stream ends
  // before it has: both go on a little longer than it is asked for.
  const seiten = [links, rechts].map((seite) =>
    graph.kette([seite], `tpad=stop=${NACHLAUF}:stop_mode=clone`, `fps=${rate.text}`, 'settb=AVTB'),
  );
  return graph.kette(seiten, `xfade=${optionen}:${dauer}`, `trim=end_frame=${frames.bis - frames.von}`);
}
