/*
 * Compares the joined argument list of `bildencoder` with a fixed string, since the order of
 * FFmpeg arguments counts as well as their values.
 */
import { expect, test } from 'vitest';
import type { Exportausgabe } from '../../src/lib/export/nutzlast.ts';
import { bildencoder } from './encoder.ts';

// At 8000k the peak is 1.5 times that and the buffer twice. Constant bit rate with 0 falls back to
// quality 20, and crf 20 becomes 100 - 32 = 68 for VideoToolbox.
test.each<[Partial<Exportausgabe>, string]>([
  [{ mode: 'crf', crf: 18, preset: 'slow' }, '-c:v libx264 -preset slow -crf 18 -pix_fmt yuv420p'],
  [
    { mode: 'vbr', bitrate: 8000 },
    '-c:v libx264 -preset medium -b:v 8000k -maxrate 12000k -bufsize 16000k -pix_fmt yuv420p',
  ],
  [{ mode: 'cbr', bitrate: 0 }, '-c:v libx264 -preset medium -crf 20 -pix_fmt yuv420p'],
  [
    { codec: 'h265', beschleunigung: 'hevc_videotoolbox', crf: 20 },
    '-c:v hevc_videotoolbox -q:v 68 -pix_fmt yuv420p -tag:v hvc1',
  ],
  // A name from elsewhere is no encoder, nor one for another format.
  [{ beschleunigung: 'libx264 -f', crf: 20 }, '-c:v libx264 -preset medium -crf 20 -pix_fmt yuv420p'],
  [{ beschleunigung: 'hevc_nvenc', crf: 20 }, '-c:v libx264 -preset medium -crf 20 -pix_fmt yuv420p'],
])('%j', (wahl, soll) => {
  const ausgabe = { path: '/x.mp4', width: 320, height: 180, fps: 30, codec: 'h264', ...wahl } as const;
  expect(bildencoder(ausgabe).join(' ')).toBe(soll);
});
