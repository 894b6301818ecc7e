import type { Wunsch } from '../../lib/arbeit.ts';
import { ausschnittBei } from '../../lib/bild/zuschnitt.ts';
import { fensterPosition, fensterVoll } from '../../lib/farbe/fenster.ts';
import type { Fensterpfad } from '../../lib/farbe/pfad.ts';
import { graubild, TRACKER_BREITE, Tracker } from '../../lib/farbe/tracker.ts';
import { fileUrl } from '../../lib/medien/adresse.ts';
import type { Farbfenster } from '../../lib/projekt/farbtypen.ts';
import type { Clip, Medium } from '../../lib/projekt/typen.ts';
import type { Sekunden } from '../../lib/sekunden.ts';
import { clipDauer } from '../../lib/tempo/dauer.ts';
import { quellZeitBei } from '../../lib/tempo/zeiten.ts';
import { videosprung } from '../../zeichnen/videosprung.ts';

/** Seconds of the clip between two places of a path. */
const SCHRITT = 0.1;
/** A seek that takes longer is given up; the picture before it then counts once more. */
const SPRUNG_GEDULD_MS = 1500;
/** As exact as a path's times are kept. */
const tausendstel = (zeit: number) => Math.round(zeit * 1000) / 1000;

/** Waits for one of several events of an element; gives its name, or null when there was none in time. */
function ereignis(element: HTMLElement, namen: readonly string[], geduldMs: number): Promise<string | null> {
  return new Promise((fertig) => {
    const ende = new AbortController();
    const melden = (name: string | null) => {
      ende.abort();
      fertig(name);
    };
    const wecker = setTimeout(() => melden(null), geduldMs);
    ende.signal.addEventListener('abort', () => clearTimeout(wecker));
    for (const name of namen) element.addEventListener(name, () => melden(name), { signal: ende.signal });
  });
}

/** Time that a file has to open. */
const OEFFNEN_MS = 15_000;

/** Opens the first of a file's versions that the browser can show. */
async function oeffnen(video: HTMLVideoElement, { path, proxy, name }: Medium): Promise<void> {
  for (const pfad of proxy ? [proxy, path] : [path]) {
    const da = ereignis(video, ['loadeddata', 'error'], OEFFNEN_MS);
    video.src = fileUrl(pfad);
    if ((await da) === 'loadeddata' && video.videoWidth > 0) return;
  }
  throw new Error(
    `„${name}" lässt sich hier nicht abspielen, also auch nicht verfolgen. Versuch es noch einmal, sobald die Arbeitskopie fertig ist.`,
  );
}

/**
 * Follows what a window shows from a clip time to the clip's end, and gives the path on which the window then stays with
 * it. Stopped early, the path ends where it was.
 */
export async function fensterVerfolgen(
  clip: Clip,
  medium: Medium,
  fenster: Farbfenster,
  { von, melden, signal }: Wunsch & { von: Sekunden<'clip'> },
): Promise<Fensterpfad> {
  const bis = clipDauer(clip);
  const voll = fensterVoll(fenster);
  const start = fensterPosition(voll, von);
  const video = Object.assign(document.createElement('video'), { muted: true, preload: 'auto' });
  const stift = new OffscreenCanvas(1, 1).getContext('2d', { willReadFrequently: true })!;
  const bild = async (zeit: number) => {
    await videosprung(video, quellZeitBei(clip, zeit), SPRUNG_GEDULD_MS);
    const masse = { b: video.videoWidth, h: video.videoHeight };
    const { x, y, b, h } = ausschnittBei(clip, zeit, masse);
    const teil = [x * masse.b, y * masse.h, b * masse.b, h * masse.h] as const;
    // The crop never changes its size, so neither does this.
    const hoehe = Math.max(2, Math.round((teil[3] / teil[2]) * TRACKER_BREITE));
    if (stift.canvas.height !== hoehe) Object.assign(stift.canvas, { width: TRACKER_BREITE, height: hoehe });
    stift.drawImage(video, ...teil, 0, 0, TRACKER_BREITE, hoehe);
    return graubild(stift.getImageData(0, 0, TRACKER_BREITE, hoehe).data, TRACKER_BREITE, hoehe);
  };

  try {
    await oeffnen(video, medium);
    const tracker = new Tracker(await bild(von), start, voll);
    const pfad: Fensterpfad = [{ t: von, ...start }];
    // Before it the window stands where it begins.
    if (von > SCHRITT / 2) pfad.unshift({ t: 0, ...start });
    for (let i = 1; von + i * SCHRITT <= bis + 1e-6 && !signal?.aborted; i++) {
      const zeit = von + i * SCHRITT;
      pfad.push({ t: tausendstel(zeit), ...tracker.folgen(await bild(zeit)) });
      melden?.({ text: 'Motiv verfolgen', prozent: (100 * (zeit - von)) / Math.max(0.001, bis - von) });
    }
    return pfad;
  } finally {
    // Only this gives the decoder and the connection free.
    video.removeAttribute('src');
    video.load();
  }
}
