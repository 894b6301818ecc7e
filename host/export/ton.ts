/*
 * Mixes the audible media clips into one sound file with one ffmpeg command. Each clip adds its
 * input arguments and its filter chain in the same pass of the loop, because a chain finds its
 * input by the number of chains before it; `ausschnitt` therefore has to open exactly one file per
 * clip. The chains are delayed to their place in the film and summed over a silence that sets the
 * length.
 */
import { bildrate } from '../../src/lib/export/bildrate.ts';
import { filmlaenge } from '../../src/lib/export/filmplan.ts';
import type { ExportNutzlast } from '../../src/lib/export/nutzlast.ts';
import type { Clip } from '../../src/lib/projekt/typen.ts';
import { clipDauer } from '../../src/lib/tempo/dauer.ts';
import { spurStumm } from '../../src/lib/ton/stumm.ts';
import type { Arbeit } from '../auftraege/auftrag.ts';
import { ausschnitt } from '../medien/ausschnitt.ts';
import { runMitFortschritt } from '../medien/lauf.ts';
import { IM_TAKT, TONSPUR } from '../medien/spuren.ts';
import { Filtergraph } from './filtergraph.ts';

/** The clips that are heard. */
function hoerbare({ clips, tracks, assets }: ExportNutzlast): Clip[] {
  return clips.filter(({ type, disabled, muted, trackId, assetId }) => {
    const spur = tracks.find(({ id }) => id === trackId);
    return (
      type === 'media' && !disabled && !muted && !spurStumm(spur, tracks) && assets[assetId ?? '']?.hasAudio
    );
  });
}

/** The sound of a clip at its tempo; a stage of the filter doubles it at most. */
function tempo(rest: number): string[] {
  if (Math.abs(rest - 1) < 0.001) return [];
  // The stages multiply: a speed of 3 becomes 2 and then 1.5, and 0.2 becomes 0.5, 0.5 and 0.8.
  // `rest` must be above 0, or the recursion never reaches 1; the caller turns a speed of 0 into
  // 1.
  const stufe = Math.min(2, Math.max(0.5, rest));
  return [`atempo=${stufe}`, ...tempo(rest / stufe)];
}

/** Writes the sound of the whole film, as long as its picture. */
export async function tonSchreiben(
  nutzlast: ExportNutzlast,
  ziel: string,
  kodierung: readonly string[],
  { signal, melden }: Arbeit<number>,
): Promise<void> {
  const { settings, output, assets } = nutzlast;
  const { wert: fps } = bildrate(output.fps);
  const dauer = filmlaenge(nutzlast, fps) / fps;
  const format = `aformat=sample_fmts=fltp:sample_rates=${settings.sampleRate}:channel_layouts=stereo`;
  const graph = new Filtergraph();
  const eingaben: string[] = [];
  const spuren: string[] = [];
  for (const clip of hoerbare(nutzlast)) {
    const { in: von, out: bis, start, speed, volume } = clip;
    eingaben.push(...(await ausschnitt(assets[clip.assetId!]!.path, { von, bis, nurTon: true })));
    spuren.push(
      graph.kette(
        [`${spuren.length}:${TONSPUR}`],
        IM_TAKT,
        ...tempo(speed || 1),
        format,
        `atrim=end=${clipDauer(clip)}`,
        `volume=${volume}`,
        `adelay=${Math.round(start * settings.sampleRate)}S:all=1`,
      ),
    );
  }
  // This is the first input of the mix, so `duration=first` ends the sound with the picture even
  // if a clip runs on. It also leaves `amix` one input when no clip is heard.
  const stille = graph.kette([], `anullsrc=r=${settings.sampleRate}:cl=stereo`, `atrim=end=${dauer}`, format);
  const ganzes = graph.kette(
    [stille, ...spuren],
    `amix=inputs=${spuren.length + 1}:duration=first:normalize=0`,
    'alimiter=limit=0.97:level=disabled',
  );
  await runMitFortschritt(
    [
      ...['-y', '-v', 'error'],
      ...eingaben,
      '-filter_complex',
      String(graph),
      '-map',
      `[${ganzes}]`,
      ...kodierung,
      ziel,
    ],
    melden,
    { signal },
  );
}
