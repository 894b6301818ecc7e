import type { Hdrart } from '../../src/lib/projekt/typen.ts';

/** Filter chain that brings HDR material to ordinary BT.709 in the given pixel format; empty for other material. */
export function hdrKette(hdr: Hdrart | null, pixelformat = 'yuv420p'): string {
  if (!hdr) return '';
  const transfer = hdr === 'pq' ? 'smpte2084' : 'arib-std-b67';
  return [
    // Many cameras tag the transfer alone, and without the other tags zscale finds no way to convert.
    `setparams=color_primaries=bt2020:color_trc=${transfer}:colorspace=bt2020nc`,
    `zscale=tin=${transfer}:min=bt2020nc:pin=bt2020:rin=tv:t=linear:npl=203`,
    'format=gbrpf32le',
    'zscale=p=bt709',
    'tonemap=tonemap=mobius:desat=0',
    'zscale=t=bt709:m=bt709:r=tv',
    `format=${pixelformat}`,
  ].join(',');
}
