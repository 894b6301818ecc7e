import type { Pixelmass } from '../../lib/bild/zelle.ts';

/** A worker that makes single frames of videos as small as they show, in the order in which they come. */

/** A frame, which is the worker's from here on, and the size that it is to have. */
export interface Kleinauftrag {
  frame: VideoFrame;
  mass: Pixelmass;
}

const stift = new OffscreenCanvas(1, 1).getContext('2d')!;

function verkleinert({ frame, mass: { b, h } }: Kleinauftrag): ImageBitmap | null {
  const { canvas } = stift;
  if (canvas.width !== b || canvas.height !== h) Object.assign(canvas, { width: b, height: h });
  try {
    stift.drawImage(frame, 0, 0, b, h);
    return canvas.transferToImageBitmap();
  } catch {
    return null;
  } finally {
    frame.close();
  }
}

self.onmessage = ({ data }: MessageEvent<Kleinauftrag>) => {
  const bild = verkleinert(data);
  self.postMessage(bild, { transfer: bild ? [bild] : [] });
};
