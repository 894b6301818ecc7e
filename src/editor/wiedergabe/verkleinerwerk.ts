import type { Pixelmass } from '../../lib/bild/zelle.ts';
import { halbierbar, halbieren } from './halbieren.ts';

/** A worker that makes single frames of videos as small as they show, in the order in which they come. */

/** A frame, which is the worker's from here on, and the size that it is to have. */
export interface Kleinauftrag {
  frame: VideoFrame;
  mass: Pixelmass;
}

const stift = new OffscreenCanvas(1, 1).getContext('2d')!;
let speicher = new ArrayBuffer(0);

/** The frame as often halved as it still isn't smaller than it shows; null where that can't be had. */
async function halbiert({ frame, mass }: Kleinauftrag): Promise<VideoFrame | null> {
  const { format, visibleRect, displayWidth, displayHeight, timestamp, colorSpace } = frame;
  let [b, h] = [visibleRect?.width ?? 0, visibleRect?.height ?? 0];
  const zuGross = () => halbierbar(b, h) && b >= 2 * mass.b && h >= 2 * mass.h;
  // A graphics card gives its frames another form, and needs no help. Those that are turned or stretched are rare.
  if (format !== 'I420' || b !== displayWidth || h !== displayHeight || !zuGross()) return null;
  const laenge = frame.allocationSize();
  if (speicher.byteLength !== laenge) speicher = new ArrayBuffer(laenge);
  await frame.copyTo(speicher);
  for (; zuGross(); b /= 2, h /= 2) halbieren(speicher, b, h);
  const angaben = { codedWidth: b, codedHeight: h, timestamp, colorSpace: colorSpace.toJSON() };
  return new VideoFrame(new Uint8Array(speicher, 0, (b * h * 3) / 2), { format, ...angaben });
}

async function verkleinert(auftrag: Kleinauftrag): Promise<ImageBitmap | null> {
  const { b, h } = auftrag.mass;
  const { canvas } = stift;
  if (canvas.width !== b || canvas.height !== h) Object.assign(canvas, { width: b, height: h });
  let klein: VideoFrame | null = null;
  try {
    klein = await halbiert(auftrag);
    stift.drawImage(klein ?? auftrag.frame, 0, 0, b, h);
    return canvas.transferToImageBitmap();
  } catch {
    return null;
  } finally {
    klein?.close();
    auftrag.frame.close();
  }
}

let vorige = Promise.resolve();
self.onmessage = ({ data }: MessageEvent<Kleinauftrag>) => {
  vorige = vorige.then(async () => {
    const bild = await verkleinert(data);
    self.postMessage(bild, { transfer: bild ? [bild] : [] });
  });
};
