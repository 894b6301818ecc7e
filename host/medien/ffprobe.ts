import type { FarbRoh } from '../../src/lib/medien/typen.ts';
import { befristet, Fristfehler } from '../auftraege/befristet.ts';
import { istMedium } from '../dateien/istmedium.ts';
import { Lauffehler, run } from './lauf.ts';
import { FFPROBE } from './programme.ts';
import { BILDSPUR } from './spuren.ts';

/** A stream as ffprobe reports it. */
export interface Strom {
  codec_type?: string;
  codec_name?: string;
  width?: number;
  height?: number;
  duration?: string;
  nb_frames?: string;
  avg_frame_rate?: string;
  r_frame_rate?: string;
  sample_rate?: string;
  channels?: number;
  pix_fmt?: string;
  color_primaries?: string;
  color_transfer?: string;
  color_space?: string;
  color_range?: string;
  sample_aspect_ratio?: string;
  disposition?: { attached_pic?: number };
  side_data_list?: Record<string, unknown>[];
  tags?: Record<string, string>;
}

/** What ffprobe says of a file; which parts it has depends on what was asked. */
export interface Ffprobebericht {
  format?: { format_name?: string; duration?: string; start_time?: string; tags?: Record<string, string> };
  streams?: Strom[];
  packets?: { side_data_list?: Record<string, unknown>[] }[];
  frames?: { side_data_list?: Record<string, unknown>[] }[];
}

/** The colour fields of a picture track exactly as ffprobe reports them. */
export function farbRoh(bild: Strom): FarbRoh {
  return {
    color_primaries: bild.color_primaries ?? null,
    color_transfer: bild.color_transfer ?? null,
    color_space: bild.color_space ?? null,
    color_range: bild.color_range ?? null,
    pix_fmt: bild.pix_fmt ?? null,
    sample_aspect_ratio: bild.sample_aspect_ratio ?? null,
    width: bild.width,
    height: bild.height,
    side_data_list: bild.side_data_list ?? null,
    tags: { rotate: bild.tags?.rotate ?? null, creation_time: bild.tags?.creation_time ?? null },
  };
}

/** A number that ffprobe wrote as text; 0 when it wrote none. */
export const ffprobeZahl = (text: string | undefined): number => Number.parseFloat(text ?? '') || 0;

/** A rate that ffprobe wrote as a fraction; 0 when it knows none. */
function alsRate(text: string | undefined): number {
  const [zaehler = 0, nenner = 0] = (text ?? '').split('/').map(Number);
  return nenner && zaehler / nenner;
}

/** Frames a second of a picture track; 30 where nobody can tell. */
export const gemesseneBildrate = (bild: Strom | undefined): number => alsRate(bild?.avg_frame_rate) || 30;

/**
 * The steady rate at which a picture track shows all of its frames. Cameras tremble a little around theirs, and one of
 * half pictures counts each. Where frames come as they like, as in screen recordings, the mean would lose some.
 */
export function steteBildrate(bild: Strom | undefined): number {
  const mittel = gemesseneBildrate(bild);
  const raster = alsRate(bild?.r_frame_rate);
  const stete = [raster, raster / 2].find((rate) => Math.abs(rate - mittel) < 0.01 * mittel);
  return stete ?? Math.max(30, mittel);
}

/** Longest that a drive may take to give up what a file says of itself, and the whole of a long recording. */
const FRIST_MS = 60_000;
const FRIST_GANZ_MS = 20 * 60_000;
const ZU_LANG = 'das Lesen dauert zu lange';

/** Phones and cameras write last what a film consists of. */
const OHNE_ENDE = /moov atom not found/;
const NUR_HALB = 'das Ende fehlt: kopier die Datei noch einmal';

/** The program itself doesn't run, whatever the file is like. */
export class OhneEngine extends Error {}

async function laufen(
  datei: string,
  was: readonly string[],
  frist = FRIST_MS,
): Promise<{ stdout: string; stderr: string }> {
  const signal = AbortSignal.timeout(frist);
  try {
    // A program that waits for a dead drive can't even be ended; whoever asked must not wait for it.
    return await befristet(run(FFPROBE, ['-v', 'warning', ...was, '-i', datei], { signal }), frist, ZU_LANG);
  } catch (fehler) {
    if (signal.aborted) throw new Fristfehler(ZU_LANG);
    await run(FFPROBE, ['-version']).catch((cause) => {
      throw new OhneEngine('die Medien-Engine antwortet nicht', { cause });
    });
    if (!(fehler instanceof Lauffehler)) throw fehler;
    // Something else that is called a film has no such end either.
    const halb = OHNE_ENDE.test(fehler.message) && (await istMedium(datei));
    throw new Error(halb ? NUR_HALB : 'keine lesbare Mediendatei', { cause: fehler });
  }
}

/** Asks ffprobe about a file. `geschaetzt` is true when the length comes from the data rate alone, `klagt` when anything was odd. */
export async function fragen(
  datei: string,
  ...was: string[]
): Promise<Ffprobebericht & { geschaetzt: boolean; klagt: boolean }> {
  const { stdout, stderr } = await laufen(datei, ['-print_format', 'json', ...was]);
  const geschaetzt = stderr.includes('Estimating duration from bitrate');
  return { ...JSON.parse(stdout), geschaetzt, klagt: stderr !== '' };
}

/** Kinds of what a file carries beside its first picture, such as its transparency. */
export async function ersteBeigaben(datei: string): Promise<unknown[]> {
  const erstes = ['-select_streams', BILDSPUR, '-show_packets', '-read_intervals', '%+#1'];
  const { packets = [] } = await fragen(datei, ...erstes);
  return (packets[0]?.side_data_list ?? []).map((beigabe) => beigabe.side_data_type);
}

/** Reads through a whole file for its real length in seconds and the number of its pictures. */
export async function durchzaehlen(datei: string): Promise<{ dauer: number; bilder: number }> {
  const felder = 'packet=codec_type,pts_time,duration_time';
  const { stdout } = await laufen(
    datei,
    ['-show_entries', felder, '-print_format', 'csv=p=0'],
    FRIST_GANZ_MS,
  );
  let [beginn, ende, bilder] = [Number.POSITIVE_INFINITY, 0, 0];
  for (const zeile of stdout.split('\n')) {
    const [art, zeit, laenge] = zeile.split(',');
    if (art === 'video') bilder += 1;
    const ab = Number.parseFloat(zeit ?? '');
    if (Number.isNaN(ab)) continue;
    beginn = Math.min(beginn, ab);
    ende = Math.max(ende, ab + ffprobeZahl(laenge));
  }
  return { dauer: Math.max(0, ende - beginn), bilder };
}

/** Time stamp of the last key frame up to a time stamp; null when none lies within `spanne` seconds before it. */
export async function schluesselbild(datei: string, stempel: number, spanne: number): Promise<number | null> {
  // A hair longer, because the end itself no longer counts.
  const bereich = `${Math.max(0, stempel - spanne)}%${stempel + 0.001}`;
  const { stdout } = await laufen(datei, [
    ...['-select_streams', BILDSPUR, '-show_entries', 'packet=pts_time,flags'],
    ...['-read_intervals', bereich, '-print_format', 'csv=p=0'],
  ]);
  const zeiten = stdout
    .split('\n')
    .filter((zeile) => zeile.includes('K'))
    .map((zeile) => Number.parseFloat(zeile))
    .filter((zeit) => zeit <= stempel);
  return zeiten.length ? Math.max(...zeiten) : null;
}
