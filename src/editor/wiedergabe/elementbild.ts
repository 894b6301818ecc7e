import { letzterSprung, springtNoch } from './sprung.ts';

/** What a frame can be drawn from. */
export type Medienelement = HTMLVideoElement | HTMLImageElement;

/** After this time a picture that hasn't come with the end of its seek no longer holds the others back. */
const NACHZUG_MS = 500;
/** Files that count in milliseconds leave gaps of this length between their frames, in seconds. */
const BILDLUECKE = 0.001;

/** When a video last had a new picture, on the page's clock. */
const gezeigt = new WeakMap<HTMLVideoElement, number>();
/** Videos that were to be drawn before their picture had come. */
const vermisst = new WeakSet<HTMLVideoElement>();

export const istVideo = (element: Medienelement): element is HTMLVideoElement =>
  element instanceof HTMLVideoElement;

/** Whether an element has a picture, even if it is on its way to another one. */
export function zeigtBild(element: Medienelement): boolean {
  if (!istVideo(element)) return element.complete && element.naturalWidth > 0;
  return element.readyState >= HTMLMediaElement.HAVE_CURRENT_DATA && element.videoWidth > 0;
}

/** Follows what a video shows. `melden` is told when a picture has come that was missed. */
export function bilderVerfolgen(video: HTMLVideoElement, melden: () => void): void {
  video.requestVideoFrameCallback((_, { presentationTime }) => {
    bilderVerfolgen(video, melden);
    gezeigt.set(video, presentationTime);
    if (vermisst.delete(video)) melden();
  });
}

/**
 * The frame that a video shows now, which stays the same while the video plays on; null while there is none. Whoever
 * takes it closes it: decoders have only a few.
 */
function jetzigesBild(video: HTMLVideoElement): VideoFrame | null {
  try {
    return new VideoFrame(video);
  } catch {
    return null;
  }
}

function umfasst({ timestamp, duration }: VideoFrame, sekunde: number): boolean {
  const von = timestamp / 1e6;
  return sekunde >= von - BILDLUECKE && sekunde < von + (duration ?? 0) / 1e6 + BILDLUECKE;
}

/** Whoever shows a clip wants the frame that plays, the one of a place, or any at all while the user scrubs. */
export type Bildwunsch = 'spielt' | 'steht' | 'spult';

/**
 * What shows an element as it is now: the frame of a video, or the element itself. It `fehlt` until the element has what
 * was wished for. A video that has just come to its place may tell so before its picture is there, and be drawn empty even
 * then, so its frame is the one that counts.
 */
export function elementbild(
  element: Medienelement,
  wunsch: Bildwunsch,
): { frame: VideoFrame | null; fehlt: boolean } {
  const unterwegs = wunsch !== 'spult' && istVideo(element) && springtNoch(element);
  if (!zeigtBild(element) || unterwegs) return { frame: null, fehlt: true };
  if (!istVideo(element)) return { frame: null, fehlt: false };

  const sprung = letzterSprung(element);
  const frisch = performance.now() - sprung.bis <= NACHZUG_MS;
  const frame = frisch || wunsch !== 'steht' ? jetzigesBild(element) : null;
  const passt = frame && (wunsch !== 'steht' || umfasst(frame, element.currentTime));
  if (!frisch || passt) return { frame, fehlt: false };
  vermisst.add(element);
  // In a gap that a file leaves, the frame before it is the right one.
  if (frame && (gezeigt.get(element) ?? 0) >= sprung.von) return { frame, fehlt: false };
  frame?.close();
  return { frame: null, fehlt: true };
}

/** Second of its file that a video shows; null until it has shown anything. */
export function gezeigteSekunde(video: HTMLVideoElement): number | null {
  const frame = jetzigesBild(video);
  frame?.close();
  return frame && frame.timestamp / 1e6;
}
