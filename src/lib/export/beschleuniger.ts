import type { Exportausgabe } from './nutzlast.ts';

/** An encoder of the graphics hardware, by its name in FFmpeg. */
export interface Beschleuniger {
  name: string;
  codec: Exportausgabe['codec'];
  titel: string;
}

/** The known ones with the systems that may have them, the preferred first. */
export const KANDIDATEN: readonly (Beschleuniger & { plattform: readonly string[] })[] = [
  { name: 'h264_nvenc', codec: 'h264', titel: 'NVIDIA NVENC', plattform: ['win32', 'linux'] },
  { name: 'h264_qsv', codec: 'h264', titel: 'Intel Quick Sync', plattform: ['win32', 'linux'] },
  { name: 'h264_amf', codec: 'h264', titel: 'AMD AMF', plattform: ['win32'] },
  { name: 'h264_videotoolbox', codec: 'h264', titel: 'Apple VideoToolbox', plattform: ['darwin'] },
  { name: 'hevc_nvenc', codec: 'h265', titel: 'NVIDIA NVENC (HEVC)', plattform: ['win32', 'linux'] },
  { name: 'hevc_qsv', codec: 'h265', titel: 'Intel Quick Sync (HEVC)', plattform: ['win32', 'linux'] },
  { name: 'hevc_amf', codec: 'h265', titel: 'AMD AMF (HEVC)', plattform: ['win32'] },
  { name: 'hevc_videotoolbox', codec: 'h265', titel: 'Apple VideoToolbox (HEVC)', plattform: ['darwin'] },
];

/** What was found out about a candidate. */
export interface Beschleunigerbefund extends Beschleuniger {
  plattform: readonly string[];
  /** FFmpeg knows it. */
  imBuild: boolean;
  /** It has encoded a test picture on this machine. */
  nutzbar: boolean;
  /** Why not. */
  grund: string;
}

/** Which encoders of the graphics hardware work on this machine. */
export interface Beschleunigerstand {
  geprueft: boolean;
  plattform: string;
  liste: Beschleunigerbefund[];
  nutzbar: Beschleuniger[];
  fehler?: string;
}

/** The preferred usable encoder for a codec. */
export const besterFuer = (stand: Beschleunigerstand | null, codec: Exportausgabe['codec']): string | null =>
  stand?.nutzbar.find((einer) => einer.codec === codec)?.name ?? null;
