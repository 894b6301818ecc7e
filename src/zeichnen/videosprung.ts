/** A sought picture may still be on its way to the screen; a window that nobody sees never shows it. */
const ANZEIGE_MS = 250;

/**
 * Brings a video to a second of its file, and waits until drawing it gives the picture there: a seek that has ended may
 * still show the one before. What takes longer than `geduldMs` no longer holds anybody up.
 */
export async function videosprung(video: HTMLVideoElement, zeit: number, geduldMs: number): Promise<void> {
  const beginn = performance.now();
  const gezeigt = new Promise<void>((da) => {
    // The picture of an earlier seek may be told of only now.
    const pruefen: VideoFrameRequestCallback = (_, { presentationTime }) =>
      presentationTime >= beginn ? da() : video.requestVideoFrameCallback(pruefen);
    video.requestVideoFrameCallback(pruefen);
  });
  await new Promise<void>((da) => {
    const wecker = setTimeout(da, geduldMs);
    video.addEventListener('seeked', () => da(clearTimeout(wecker)), { once: true });
    video.currentTime = Math.max(0, zeit);
  });
  await Promise.race([gezeigt, new Promise((da) => setTimeout(da, ANZEIGE_MS))]);
}
