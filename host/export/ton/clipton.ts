import type { ExportNutzlast } from '../../../src/lib/export/nutzlast.ts';
import { linienAusdruck, linienzugZu } from '../../../src/lib/linienzug.ts';
import type { Clip } from '../../../src/lib/projekt/typen.ts';
import { clipEnde } from '../../../src/lib/tempo/dauer.ts';
import { hatTempoKurve } from '../../../src/lib/tempo/zeiten.ts';
import { klangFfmpeg } from '../../../src/lib/ton/klang.ts';
import { clipLautstaerke, type Lautstaerke } from '../../../src/lib/ton/lautstaerke.ts';
import { wegraeumen } from '../../ablage/reste.ts';
import { ausschnitt } from '../../medien/ausschnitt.ts';
import { dateiSchreiben } from '../../medien/lauf.ts';
import { aufZweiKanaele, IM_TAKT, TONSPUR } from '../../medien/spuren.ts';
import { tonspurVon } from '../../medien/ton/seiten.ts';
import type { Tonstueck } from './mischung.ts';
import { roh } from './rohformat.ts';
import { imTempo } from './tempoton.ts';

/** Samples for which the volume stays the same: too few for anybody to hear the steps. */
const STUFE = 64;
/** Shares of the volume by which it may be off, and seconds in which it may jump without a click. */
const GENAU = 0.001;
const SPRUNG = 0.004;
/** Seconds that are read before a clip begins: after a jump, compressed sound is first wrong for a moment. */
const ANLAUF = 0.1;

/** The volume of a clip over its time. */
function lautstaerkeFfmpeg({ bei, knicke }: Lautstaerke, dauer: number): string[] {
  const stellen = knicke().filter((u) => u > 0 && u < dauer);
  const verlauf = linienzugZu(bei, [0, ...stellen, dauer], { genau: GENAU, kuerzeste: SPRUNG });
  const fest = verlauf.every(([, wert]) => wert === verlauf[0]![1]);
  if (fest) return verlauf[0]![1] === 1 ? [] : [`volume=${verlauf[0]![1]}`];
  return [
    `asetnsamples=n=${STUFE}:p=0`,
    `volume='${linienAusdruck(verlauf, 't')}':eval=frame`,
    // In larger pieces everything after it is faster again.
    'asetnsamples=n=1024:p=0',
  ];
}

/** What is heard of a clip in the film; null when that is nothing. `ablage`: where files of its own may lie. */
export async function clipton(
  clip: Clip,
  nutzlast: ExportNutzlast,
  rate: number,
  ablage: string,
  signal: AbortSignal,
): Promise<Tonstueck | null> {
  const lautstaerke = clipLautstaerke(clip, nutzlast);
  if (!lautstaerke) return null;
  const { path, pegel } = nutzlast.assets[clip.assetId!]!;
  const ton = await tonspurVon(path);
  if (!ton) return null;

  const ab = Math.round(clip.start * rate);
  const laenge = Math.round(clipEnde(clip) * rate) - ab;
  const anlauf = Math.min(ANLAUF, clip.in);
  const [von, bis] = [clip.in - anlauf, clip.out];
  const eingabe = await ausschnitt(path, { von, bis, nurTon: true });
  const gelesen = [
    IM_TAKT,
    ...aufZweiKanaele(ton),
    `aformat=sample_fmts=fltp:sample_rates=${rate}:channel_layouts=stereo`,
    `atrim=start_sample=${Math.round(anlauf * rate)}`,
    'asetpts=PTS-STARTPTS',
  ];
  const danach = [...klangFfmpeg(clip, rate, pegel), ...lautstaerkeFfmpeg(lautstaerke, laenge / rate)];
  if ((clip.speed || 1) === 1 && !hatTempoKurve(clip))
    return { ab, laenge, eingabe, filter: [...gelesen, ...danach], aus: { clip, datei: path, von, bis } };

  const [band, gespielt] = [`${ablage}.band`, `${ablage}.ton`];
  const bereiten = async () => {
    const lesen = [...eingabe, '-map', `0:${TONSPUR}`, '-af', gelesen.join(',')];
    await dateiSchreiben([...lesen, ...roh(rate), band], { signal });
    await imTempo(clip, band, gespielt, { laenge, rate, signal });
    await wegraeumen(band);
  };
  const eigene = { datei: gespielt, bereiten };
  return { ab, laenge, eingabe: [...roh(rate), '-i', gespielt], filter: danach, eigene };
}
