import type { Exportausgabe } from '../../src/lib/export/nutzlast.ts';

/** Encoders of the processor. */
const H264 = ['-c:v', 'libx264'];
const H265 = ['-c:v', 'libx265', '-tag:v', 'hvc1'];
const PRORES = ['-c:v', 'prores_ks', '-profile:v', '3', '-pix_fmt', 'yuv422p10le'];

/** How much of the bits each second gets. */
function rate({ codec, mode, bitrate = 0, crf = 20 }: Exportausgabe): string[] {
  if (mode === 'cbr' && bitrate > 0) {
    const fest = ['-b:v', '-minrate', '-maxrate', '-bufsize'].flatMap((name) => [name, `${bitrate}k`]);
    return codec === 'h264' ? [...fest, '-x264-params', 'nal-hrd=cbr'] : fest;
  }
  if (mode === 'vbr' && bitrate > 0)
    return [
      '-b:v',
      `${bitrate}k`,
      '-maxrate',
      `${Math.round(bitrate * 1.5)}k`,
      '-bufsize',
      `${bitrate * 2}k`,
    ];
  return ['-crf', String(crf)];
}

/** The arguments with which the processor encodes the picture. */
export function bildencoder(ausgabe: Exportausgabe): string[] {
  const { codec, preset = 'medium' } = ausgabe;
  if (codec === 'prores' || codec === 'aeUebergabe') return PRORES;
  const encoder = codec === 'h265' ? [...H265, '-x265-params', 'log-level=error'] : H264;
  return [...encoder, '-preset', preset, ...rate(ausgabe), '-pix_fmt', 'yuv420p'];
}
