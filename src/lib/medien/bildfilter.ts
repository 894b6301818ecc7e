/**
 * The filter text as ffmpeg must get it. Its denoiser reads a 0 as "default strength", so an unused
 * part would blur the picture; the smallest value leaves it untouched.
 */
export function ohneVorgabewerte(filter: string): string {
  const [name, werte] = filter.split('=');
  if (name !== 'hqdn3d' || werte === undefined) return filter;
  const genau = werte.split(':').map((wert) => (wert !== '' && Number(wert) === 0 ? '0.001' : wert));
  return `hqdn3d=${genau.join(':')}`;
}
