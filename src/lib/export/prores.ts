/** How FFmpeg encodes a clip for After Effects: the only form that keeps transparency, or a smaller one without. */
export const aeCodecArgs = (mitAlpha: boolean): string[] =>
  mitAlpha
    ? ['-c:v', 'prores_ks', '-profile:v', '4444', '-pix_fmt', 'yuva444p10le', '-alpha_bits', '16']
    : ['-c:v', 'prores_ks', '-profile:v', '3', '-pix_fmt', 'yuv422p10le'];
