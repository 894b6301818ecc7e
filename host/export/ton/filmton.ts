import type { Arbeit } from '../../../src/lib/arbeit.ts';
import { bildrate } from '../../../src/lib/export/bildrate.ts';
import { filmlaenge } from '../../../src/lib/export/filmplan.ts';
import type { ExportNutzlast } from '../../../src/lib/export/nutzlast.ts';
import { clipton } from './clipton.ts';
import { mischen, type Tonstueck } from './mischung.ts';
import { zusammenLesen } from './tonlesung.ts';
import { tonplatzPruefen } from './tonplatz.ts';

/** Loudest that the film gets, and seconds that the limiter looks ahead for it. */
const GRENZE = 0.97;
const VORAUSSCHAU = 0.005;

/** Holds back what is too loud. The limiter gives its sound late, by as much as it looks ahead. */
function begrenzer(rate: number): string[] {
  const versatz = Math.floor(VORAUSSCHAU * rate);
  return [
    `apad=pad_len=${versatz}`,
    `alimiter=limit=${GRENZE}:attack=${VORAUSSCHAU * 1000}:level=disabled`,
    `atrim=start_sample=${versatz}`,
    'asetpts=N/SR/TB',
  ];
}

/** Writes the sound of the whole film, as long as its picture. Other files may lie beside `datei` afterwards. */
export async function tonSchreiben(
  nutzlast: ExportNutzlast,
  datei: string,
  kodierung: readonly string[],
  arbeit: Arbeit<number>,
): Promise<void> {
  const rate = Math.round(nutzlast.settings.sampleRate);
  const { wert: fps } = bildrate(nutzlast.output.fps);
  const laenge = Math.round((filmlaenge(nutzlast, fps) / fps) * rate);
  const einzelne: Tonstueck[] = [];
  const { nurSpur } = nutzlast.output;
  for (const [i, clip] of nutzlast.clips.entries()) {
    if (nurSpur && clip.trackId !== nurSpur) continue;
    const stueck = await clipton(clip, nutzlast, rate, `${datei}.${i}`, arbeit.signal);
    if (stueck) einzelne.push(stueck);
  }
  const stuecke = await zusammenLesen(einzelne);
  await tonplatzPruefen(stuecke, datei);
  await mischen(stuecke, { ab: 0, laenge, rate }, { datei, kodierung, filter: begrenzer(rate) }, arbeit);
}
