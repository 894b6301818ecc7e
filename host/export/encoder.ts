import { begrenzt } from '../../src/lib/begrenzt.ts';
import { KANDIDATEN } from '../../src/lib/export/beschleuniger.ts';
import { istWav, tonkbit } from '../../src/lib/export/filmgroesse.ts';
import type { Exportausgabe } from '../../src/lib/export/nutzlast.ts';
import { aeCodecArgs } from '../../src/lib/export/prores.ts';

const PIXEL = ['-pix_fmt', 'yuv420p'];
/** Players of one large maker take H.265 only under this name. */
const HVC1 = ['-tag:v', 'hvc1'];

const QUALITAET = 20;

/** Up to half as much again where the picture needs it. */
const spitze = (bitrate: number) => ['-maxrate', `${Math.round(bitrate * 1.5)}k`];

/** How much of the bits each second gets, on the processor. */
function rate({ codec, mode, bitrate = 0, crf = QUALITAET }: Exportausgabe): string[] {
  if (mode === 'cbr' && bitrate > 0) {
    const fest = ['-b:v', '-minrate', '-maxrate', '-bufsize'].flatMap((name) => [name, `${bitrate}k`]);
    return codec === 'h264' ? [...fest, '-x264-params', 'nal-hrd=cbr'] : fest;
  }
  if (mode === 'vbr' && bitrate > 0)
    return ['-b:v', `${bitrate}k`, ...spitze(bitrate), '-bufsize', `${bitrate * 2}k`];
  return ['-crf', String(crf)];
}

/** How each maker's encoder is told a bit rate, and how a quality that lies near the processor's of the same number. */
const HARDWARE: Record<string, { bitrate: (b: number) => string[]; qualitaet: (crf: number) => string[] }> = {
  nvenc: {
    bitrate: (b) => ['-preset', 'p5', '-rc', 'vbr', '-b:v', `${b}k`, ...spitze(b)],
    qualitaet: (crf) => ['-preset', 'p5', '-rc', 'constqp', '-qp', String(begrenzt(crf, 0, 51))],
  },
  qsv: {
    bitrate: (b) => ['-b:v', `${b}k`],
    qualitaet: (crf) => ['-global_quality', String(begrenzt(crf, 1, 51))],
  },
  amf: {
    bitrate: (b) => ['-b:v', `${b}k`],
    qualitaet: (crf) => ['-rc', 'cqp', '-qp_i', String(crf), '-qp_p', String(crf)],
  },
  videotoolbox: {
    bitrate: (b) => ['-b:v', `${b}k`],
    qualitaet: (crf) => ['-q:v', String(begrenzt(Math.round(100 - crf * 1.6), 1, 100))],
  },
};

/** The arguments with which an encoder of the graphics hardware encodes the picture. */
export function argumenteFuer(
  name: string,
  { mode, bitrate, crf = QUALITAET }: Pick<Exportausgabe, 'mode' | 'bitrate' | 'crf'>,
): string[] {
  const art = HARDWARE[name.split('_')[1]!]!;
  const guete = bitrate && mode !== 'crf' ? art.bitrate(bitrate) : art.qualitaet(crf);
  return ['-c:v', name, ...guete, ...PIXEL];
}

/** The hardware encoder that an output asks for; null for the processor, also where the name doesn't fit the codec. */
export const hardware = ({ beschleunigung, codec }: Exportausgabe): string | null =>
  KANDIDATEN.find((einer) => einer.name === beschleunigung && einer.codec === codec)?.name ?? null;

/** Whether the film keeps its transparency instead of lying on black. */
export const durchsichtig = ({ codec, alpha }: Exportausgabe): boolean =>
  codec === 'aeUebergabe' && alpha === true;

/** The arguments with which the picture is encoded. */
export function bildencoder(ausgabe: Exportausgabe): string[] {
  const { codec, preset = 'medium' } = ausgabe;
  if (codec === 'prores' || codec === 'aeUebergabe') return aeCodecArgs(durchsichtig(ausgabe));
  const marke = codec === 'h265' ? HVC1 : [];
  const karte = hardware(ausgabe);
  if (karte) return [...argumenteFuer(karte, ausgabe), ...marke];
  const encoder = codec === 'h265' ? ['libx265', '-x265-params', 'log-level=error'] : ['libx264'];
  return ['-c:v', ...encoder, ...marke, '-preset', preset, ...rate(ausgabe), ...PIXEL];
}

/** The arguments with which the sound is encoded. */
export const tonencoder = (ausgabe: Exportausgabe): string[] =>
  istWav(ausgabe) ? ['-c:a', 'pcm_s16le'] : ['-c:a', 'aac', '-b:a', `${tonkbit(ausgabe)}k`];
