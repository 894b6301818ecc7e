import { type GeltenderUebergang, uebergangsstand } from '../../src/lib/bild/uebergang.ts';
import type { Sekunden } from '../../src/lib/sekunden.ts';
import { farbreste, UEBER_GRAU, xfadeOptionen } from '../../src/lib/uebergaenge/xfade.ts';
import type { Framebereich } from './auftritt.ts';
import { ffmpegHilfe } from './ffmpeghilfe.ts';
import type { Filmlauf } from './lauf.ts';

/** The transitions that the installed FFmpeg has. */
const bekannteUebergaenge = async (): Promise<ReadonlySet<string>> =>
  new Set(
    Array.from((await ffmpegHilfe('filter=xfade')).matchAll(/^ {5}(\w+) +\d+ /gm), ([, name]) => name!),
  );

const NACHLAUF = 10;

/** Leaves a picture a share of its colours, another one at each time of the film; the rest becomes grey. */
function entfaerbt(
  lauf: Filmlauf,
  { von, bis }: Framebereich,
  bild: string,
  rest: (zeit: Sekunden<'film'>) => number,
): string {
  const { graph, zeit } = lauf;
  const filter = `colorchannelmixer@${graph.marke()}`;
  const zeilen = Array.from({ length: bis - von }, (_, i) => {
    const farbe = rest(zeit(von + i));
    const [eigene, andere] = [(1 + 2 * farbe) / 3, (1 - farbe) / 3];
    const werte = [...'rgb'].flatMap((aus) =>
      [...'rgb'].map((ein) => `${filter} ${aus}${ein} ${aus === ein ? eigene : andere}`),
    );
    // A command counts from the first frame that has reached its time.
    return `${Math.max(0, zeit(von + i - 0.5)).toFixed(6)} ${werte.join(',')};\n`;
  });
  return graph.kette([bild], `sendcmd=f=${lauf.datei(zeilen.join(''))}`, filter);
}

/** Lets one picture of the whole frame turn into another; the frames may be any part of the transition. */
export async function uebergangsbild(
  lauf: Filmlauf,
  geltend: GeltenderUebergang,
  frames: Framebereich,
  links: string,
  rechts: string,
): Promise<string> {
  const { graph, rate, zeit } = lauf;
  const { uebergang, von, bis } = geltend;
  const optionen = xfadeOptionen(uebergang.type, await bekannteUebergaenge());
  const beginn = (von - zeit(frames.von)).toFixed(6);
  const dauer = `duration=${(bis - von).toFixed(6)}:offset=${beginn}`;
  // Until it begins, the filter takes nothing of the new picture.
  const wartet = Math.max(0, Math.ceil(Number(beginn) * rate.wert)) / rate.wert;
  const bilder =
    uebergang.type === UEBER_GRAU
      ? [links, rechts].map((bild, i) =>
          entfaerbt(
            lauf,
            frames,
            bild,
            (zeit) => farbreste(uebergangsstand(geltend, zeit + (i ? wartet : 0)))[i]!,
          ),
        )
      : [links, rechts];
  // The filter counts in units of its clock, so this has to be a fine one. It hangs now and then when a stream ends
  // before it has: both go on a little longer than it is asked for.
  const seiten = bilder.map((seite) =>
    graph.kette([seite], `tpad=stop=${NACHLAUF}:stop_mode=clone`, `fps=${rate.text}`, 'settb=AVTB'),
  );
  return graph.kette(seiten, `xfade=${optionen}:${dauer}`, `trim=end_frame=${frames.bis - frames.von}`);
}
