import type { Wunsch } from '../../lib/arbeit.ts';
import { ausschnittBei } from '../../lib/bild/zuschnitt.ts';
import { fensterPosition, fensterVoll } from '../../lib/farbe/fenster.ts';
import { type Fensterpfad, PFAD_NAH } from '../../lib/farbe/pfad.ts';
import { graubild, trackerBreite } from '../../lib/farbe/tracker.ts';
import { motivFolgen, verfolgungsweg } from '../../lib/farbe/verfolgungsweg.ts';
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

/** A subject that begins to be followed so soon in its clip is followed back to the start, too. */
const ANFANG = 1;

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
    const breite = trackerBreite(teil[2]);
    const hoehe = Math.max(2, Math.round((teil[3] / teil[2]) * breite));
    if (stift.canvas.height !== hoehe) Object.assign(stift.canvas, { width: breite, height: hoehe });
    stift.drawImage(video, ...teil, 0, 0, breite, hoehe);
    return graubild(stift.getImageData(0, 0, breite, hoehe).data, breite, hoehe);
  };

  function* zeiten(ende: Sekunden<'clip'>) {
    const richtung = Math.sign(ende - von);
    const schritte = Math.floor(Math.abs(ende - von) / SCHRITT + 1e-5);
    for (let i = 1; i <= schritte && !signal?.aborted; i++) {
      yield von + richtung * i * SCHRITT;
      // The short way back is over before anybody could read of it.
      if (richtung > 0) melden?.({ text: 'Motiv verfolgen', prozent: (100 * i) / schritte });
    }
    if (richtung < 0 && !signal?.aborted) yield ende;
  }

  try {
    await oeffnen(video, medium);
    const ab = { t: von, ...start };
    // What was followed before this moment stays.
    const schonDa = voll.verlauf.some(({ t }) => t < von - PFAD_NAH);
    const davor = von > 0 && von <= ANFANG && !schonDa ? await motivFolgen(bild, ab, voll, zeiten(0)) : null;
    const danach = await motivFolgen(bild, ab, voll, zeiten(bis));
    return verfolgungsweg({
      bekannt: [...(davor?.bekannt.slice(0, -1) ?? []), ...danach.bekannt],
      luecken: [...(davor?.luecken ?? []), ...danach.luecken],
    });
  } finally {
    // Only this gives the decoder and the connection free.
    video.removeAttribute('src');
    video.load();
  }
}
