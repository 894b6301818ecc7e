import { execFileSync } from 'node:child_process';
import type { Page } from 'playwright-core';

/** A frame as plain pixels, three bytes each. */
export interface Rohbild {
  breite: number;
  hoehe: number;
  rgb: Buffer;
}

/** The frame that the monitor shows at a time of the open timeline, at the project's size and without loss. */
export async function monitorbild(seite: Page, zeit: number): Promise<Rohbild> {
  const png = await seite.evaluate((t) => window.__velmoStandbild!(t), zeit);
  const ppm = execFileSync('ffmpeg', ['-v', 'error', '-i', '-', '-f', 'image2pipe', '-c:v', 'ppm', '-'], {
    input: Buffer.from(png.slice(png.indexOf(',') + 1), 'base64'),
    maxBuffer: 1 << 30,
  });
  const [kopf = '', breite, hoehe] = /^P6\s(\d+)\s(\d+)\s255\s/.exec(ppm.toString('latin1', 0, 40)) ?? [];
  return { breite: Number(breite), hoehe: Number(hoehe), rgb: ppm.subarray(kopf.length) };
}

/** The colour of a point, given in shares of the frame. */
export function farbeBei({ breite, hoehe, rgb }: Rohbild, x: number, y: number): [number, number, number] {
  const stelle = 3 * (Math.floor(y * hoehe) * breite + Math.floor(x * breite));
  return [rgb[stelle]!, rgb[stelle + 1]!, rgb[stelle + 2]!];
}
