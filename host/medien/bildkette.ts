import {
  eingangsKette,
  farbtreu,
  GENAU,
  gelesenAls,
  istWeit,
  RGB_MATRIX,
  ZU_ZWEIT,
} from '../../src/lib/farbe/eingang.ts';
import { quellFarbeAus } from '../../src/lib/medien/quellfarbe.ts';
import type { Quellfarbe } from '../../src/lib/projekt/farbtypen.ts';
import type { Befund } from './befund.ts';
import { farbRoh } from './ffprobe.ts';

/**
 * Makes wide and narrow pixels square without losing any. It goes before every other size and costs nothing where they
 * are square, or so nearly that nobody would see more than the blur. An export has to name the picture's colours.
 */
export function quadratisch(farbe?: Quellfarbe): string {
  const masse = "'if(gt(sar,1.02),round(iw*sar),iw)':'if(lt(sar,0.98),round(ih/sar),ih)'";
  return `scale=${[masse, ...(farbe ? [farbtreu(farbe)] : [])].join(':')},setsar=1`;
}

/** What the numbers of the result stand for, as the scaler names it. A JPEG without a profile is read as the older matrix. */
const ZIELE = {
  jpeg: 'out_color_matrix=smpte170m:out_range=pc',
  video: 'out_color_matrix=bt709:out_range=tv',
} as const;

const SCHON_VIDEO = 'in_color_matrix=bt709:in_range=tv';

/** Puts a transparent picture on a grey that dark and light logos stand out from; else its hidden colours would show. */
const AUF_GRUND =
  'format=rgba,split[bild],lutrgb=r=102:g=112:b=133:a=255[grund];[grund][bild]overlay=format=rgb';

/**
 * The last step from ordinary video to the pixels of a PNG. If FFmpeg knew their curve, it would note a gamma in the
 * file, and browsers would brighten the picture by it.
 */
export const ALS_RGB = `scale=${SCHON_VIDEO}:${GENAU},format=rgb24,setparams=color_trc=unknown:color_primaries=unknown`;

/** Formats of pictures that are stored as red, green and blue. */
const RGB = /rgb|bgr|gbr|pal8/;

/** The colours of a file as it says them itself. */
export function farbeVon({ bild }: Pick<Befund, 'bild'>): Quellfarbe {
  const farbe = quellFarbeAus(bild ? farbRoh(bild) : null);
  return RGB.test(bild?.pix_fmt ?? '') ? { ...farbe, matrix: RGB_MATRIX } : farbe;
}

/** The first filter for a picture with a palette: that would be converted by the older matrix, whatever is asked for. */
export const ohnePalette = ({ bild }: Pick<Befund, 'bild'>): string[] =>
  bild?.pix_fmt === 'pal8' ? ['format=rgba'] : [];

/**
 * Filters that bring a file's frames to a size in true colours and square pixels. `groesse` is written as the scaler
 * takes it, as in "-2:320".
 */
export function bildkette(
  befund: Pick<Befund, 'bild' | 'hdr' | 'transparent'>,
  groesse: string,
  ziel: keyof typeof ZIELE,
): string {
  const { bild, hdr, transparent } = befund;
  const farbe = farbeVon(befund);
  if (hdr || istWeit(farbe)) {
    const weiter = ziel === 'video' ? [] : [`scale=${SCHON_VIDEO}:${ZIELE[ziel]}:${GENAU}`];
    return [quadratisch(), ...eingangsKette(farbe, groesse, false), ...weiter].join(',');
  }
  const quelle = gelesenAls(farbe);
  if (transparent && ziel === 'jpeg') {
    const schritte = [
      quadratisch(),
      `scale=${groesse}:${quelle}:${GENAU}`,
      AUF_GRUND,
      `scale=${ZIELE.jpeg}:${GENAU}`,
    ];
    return schritte.join(',');
  }
  const bleibt = ziel === 'video' && quelle === SCHON_VIDEO && bild?.pix_fmt?.startsWith('yuv');
  return [
    ...ohnePalette(befund),
    quadratisch(),
    `scale=${groesse}:${quelle}:${ZIELE[ziel]}:${bleibt ? ZU_ZWEIT : GENAU}`,
  ].join(',');
}
