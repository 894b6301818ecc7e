import { imageSize } from 'image-size';
import type { Pixelmass } from '../../src/lib/bild/zelle.ts';
import type { Befund } from './befund.ts';
import { ffprobeZahl, type Strom } from './ffprobe.ts';
import { fotokopf } from './fotokopf.ts';

/** The same as the filter `quadratisch` does with the frames. */
function quadratisch({ width = 0, height = 0, sample_aspect_ratio: form = '' }: Strom): Pixelmass {
  const [breite = 0, hoehe = 0] = form.split(':').map(Number);
  const sar = breite && hoehe ? breite / hoehe : 1;
  return {
    b: sar > 1.02 ? Math.round(width * sar) : width,
    h: sar < 0.98 ? Math.round(height / sar) : height,
  };
}

/** Whether a camera was held upright; it notes that in the photo itself, which then needs no decoding for it. */
async function fotoLiegt(datei: string): Promise<boolean> {
  try {
    return (imageSize(await fotokopf(datei)).orientation ?? 1) > 4;
  } catch {
    return false;
  }
}

function videoLiegt({ side_data_list, tags }: Strom): boolean {
  const angabe = side_data_list?.find((a) => a.rotation !== undefined);
  const grad = angabe ? Number(angabe.rotation) || 0 : ffprobeZahl(tags?.rotate);
  return Math.abs(Math.round(grad)) % 180 === 90;
}

/** Size of a file's picture as it is shown: turned upright, with square pixels; 0 without a picture. */
export async function gezeigteMasse(datei: string, { bild, standbild }: Befund): Promise<Pixelmass> {
  if (!bild) return { b: 0, h: 0 };
  const { b, h } = quadratisch(bild);
  const liegt = videoLiegt(bild) || (standbild && bild.codec_name === 'mjpeg' && (await fotoLiegt(datei)));
  return liegt ? { b: h, h: b } : { b, h };
}
