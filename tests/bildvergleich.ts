import { spawnSync } from 'node:child_process';
import type { Page } from 'playwright-core';

/** A frame as plain pixels, three bytes each. */
export interface Rohbild {
  breite: number;
  hoehe: number;
  rgb: Buffer;
}

/** Decodes one frame with ffmpeg; the arguments name its source. */
function rohbild(eingabe: readonly string[], daten?: Buffer): Rohbild {
  const ausgabe = ['-frames:v', '1', '-f', 'image2pipe', '-c:v', 'ppm', '-pix_fmt', 'rgb24', '-'];
  const { stdout, stderr } = spawnSync('ffmpeg', ['-v', 'error', ...eingabe, ...ausgabe], {
    input: daten,
    maxBuffer: 1 << 30,
  });
  const kopf = /^P6\s+(\d+)\s+(\d+)\s+255\s/.exec(stdout.subarray(0, 40).toString('latin1'));
  if (!kopf) throw new Error(`Kein Bild: ${stderr}`);
  return { breite: Number(kopf[1]), hoehe: Number(kopf[2]), rgb: stdout.subarray(kopf[0].length) };
}

/** The frame that the monitor shows at a time of the open timeline, at the project's size and without loss. */
export async function monitorbild(seite: Page, zeit: number): Promise<Rohbild> {
  const png = await seite.evaluate((t) => window.__velmoStandbild!(t), zeit);
  return rohbild(['-i', '-'], Buffer.from(png.slice(png.indexOf(',') + 1), 'base64'));
}

/** The frame of a film at a time. */
export function filmbild(datei: string, zeit: number): Rohbild {
  return rohbild(['-ss', String(zeit), '-i', datei]);
}

/** The colour of a point, given in shares of the frame. */
export function farbeBei({ breite, hoehe, rgb }: Rohbild, x: number, y: number): [number, number, number] {
  const stelle = 3 * (Math.floor(y * hoehe) * breite + Math.floor(x * breite));
  return [rgb[stelle]!, rgb[stelle + 1]!, rgb[stelle + 2]!];
}

/** Mean difference of two frames of one size, over all channels, from 0 to 255. */
export function abweichung(a: Rohbild, b: Rohbild): number {
  if (a.breite !== b.breite || a.hoehe !== b.hoehe)
    throw new Error(`${a.breite}×${a.hoehe} und ${b.breite}×${b.hoehe} lassen sich nicht vergleichen.`);
  let summe = 0;
  for (let i = 0; i < a.rgb.length; i++) summe += Math.abs(a.rgb[i]! - b.rgb[i]!);
  return summe / a.rgb.length;
}
