import type { Exportausgabe } from './nutzlast.ts';

const BYTES_JE_KBIT = 125;
/** Kilobits of uncompressed sound each second. */
const WAV = 1536;

/** Whether the sound is written as it is. */
export const istWav = ({ path }: Pick<Exportausgabe, 'path'>): boolean => /\.wav$/i.test(path);

/** Kilobits of the sound each second. */
export const tonkbit = ({ path, codec, audioBitrate }: Exportausgabe): number =>
  istWav({ path }) ? WAV : audioBitrate || (codec === 'audio' ? 256 : 192);

/** Kilobits of the picture each second; null where that depends on what it shows. */
function bildkbit({ codec, mode = 'crf', bitrate = 0 }: Exportausgabe): number | null {
  if (codec === 'audio') return 0;
  return (codec === 'h264' || codec === 'h265') && mode !== 'crf' && bitrate > 0 ? bitrate : null;
}

/** About how many bytes a film of so many seconds gets; null while nobody can tell. */
export function filmgroesse(ausgabe: Exportausgabe, dauer: number): number | null {
  const bild = bildkbit(ausgabe);
  return bild === null ? null : (bild + tonkbit(ausgabe)) * BYTES_JE_KBIT * dauer;
}
