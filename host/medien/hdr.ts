import { hdrFilter } from '../../src/lib/farbe/eingang.ts';
import type { Hdrart } from '../../src/lib/projekt/typen.ts';

/** Filter chain that brings HDR material to ordinary BT.709 in the given pixel format; empty for other material. */
export function hdrKette(hdr: Hdrart | null, pixelformat = 'yuv420p'): string {
  if (!hdr) return '';
  const transfer = hdr === 'pq' ? 'smpte2084' : 'arib-std-b67';
  return [...hdrFilter({ transfer, bereich: 'tv' }), `format=${pixelformat}`].join(',');
}
