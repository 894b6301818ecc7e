import { type Befund, befund } from './befund.ts';
import { schluesselbild } from './ffprobe.ts';

/** Which part of a file a run reads, in seconds. */
export interface Ausschnitt {
  /** 0 is the start of the file. */
  von?: number;
  /** Not above `von`, it is the end of the file. */
  bis?: number;
  /** Shortest stretch that is read. */
  mindestens?: number;
  /** Leaves the picture out, which saves finding and decoding it. */
  nurTon?: boolean;
}

/** How far the key frame may lie back that a picture is built on; each try reads that much of the file. */
const SCHLUESSELABSTAENDE = [2, 12, 60];
/** The jump ends a little later than asked, and pictures are stored before their time comes. */
const ANLAUF = 0.5;
/** Ffmpeg takes a longer run-up for a fault in the time stamps, unless it is told. */
const ANLAUF_UNGESAGT = 9;
/** With a jump to 0 ffmpeg would count from the first picture or sound it reads, not from the start of the file. */
const HAARBREITE = 0.000001;

/** From version 6 on ffmpeg would count from the first picture or sound of the tracks that a run takes. */
const ALLE_SPUREN = ['-discard', 'none'];

const ALPHA_DECODER: Record<string, string> = { vp8: 'libvpx', vp9: 'libvpx-vp9' };

const sekunden = (zeit: number) => String(Number(zeit.toFixed(6)));

/** Second from which the file has to be read so that the picture at `von` can be built. */
async function anlaufAb(datei: string, stempel: number, von: number): Promise<number> {
  for (const spanne of von > 0 ? SCHLUESSELABSTAENDE : []) {
    const bild = await schluesselbild(datei, stempel + von, spanne);
    if (bild !== null) return Math.max(HAARBREITE, bild - stempel - ANLAUF);
    if (spanne > von) break;
  }
  return HAARBREITE;
}

async function sprung(
  datei: string,
  von: number,
  { stempel, bild }: Befund,
  nurTon: boolean,
): Promise<string[]> {
  if (stempel === null) return von > 0 ? ['-ss', sekunden(von)] : [];
  if (nurTon || !bild) return [...ALLE_SPUREN, '-ss', sekunden(Math.max(HAARBREITE, von))];
  const ab = await anlaufAb(datei, stempel, von);
  return [
    ...ALLE_SPUREN,
    ...(von - ab > ANLAUF_UNGESAGT ? ['-dts_delta_threshold', '100'] : []),
    // What then lies before 0 is decoded and dropped.
    ...['-itsoffset', sekunden(ab - von), '-ss', sekunden(ab)],
  ];
}

/**
 * Input arguments, with the file itself, that read a part of it exactly from the asked second on, whatever its format,
 * and with the picture's transparency. The times of the run count from there.
 */
export async function ausschnitt(
  datei: string,
  { von = 0, bis = 0, mindestens = 0, nurTon = false }: Ausschnitt = {},
): Promise<string[]> {
  const gefunden = await befund(datei);
  const { format, bild, standbild, transparent } = gefunden;
  const decoder = transparent && !nurTon && ALPHA_DECODER[bild?.codec_name ?? ''];
  return [
    ...(nurTon ? ['-vn'] : []),
    ...(decoder ? ['-c:v', decoder] : []),
    // A photo has its one frame at 0, and a jump would run past it.
    ...(standbild ? [] : await sprung(datei, von, gefunden, nurTon)),
    ...(bis > von ? ['-t', sekunden(Math.max(mindestens, bis - von))] : []),
    // All formats that a file may have would take more room than Windows gives a command line with many files.
    ...(format ? ['-format_whitelist', format] : []),
    ...['-i', datei],
  ];
}
