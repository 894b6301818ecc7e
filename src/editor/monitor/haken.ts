import { istAbbruch } from '../../lib/abbruch.ts';
import type { Wunsch } from '../../lib/arbeit.ts';
import { clipMitId } from '../../lib/clip/finden.ts';
import { clipZeit } from '../../lib/farbe/farbziel.ts';
import type { Verfahrensvorschlag } from '../../lib/freistellen/urteil.ts';
import { fuerSkript, type Skriptwunsch } from '../../lib/skriptwunsch.ts';
import { quellZeitBei } from '../../lib/tempo/zeiten.ts';
import { eckfarbe } from '../../zeichnen/farbprobe.ts';
import type {} from '../haken.ts';
import { editorStore } from '../store/store.ts';
import type { Bildlauf } from '../wiedergabe/bildlauf.ts';
import {
  type Freistellprobe,
  freistellenProben,
  type Probenergebnis,
  type Probenstand,
  verfahrenVorschlagen,
} from '../wiedergabe/freistellprobe.ts';
import { gesehenesBild } from '../wiedergabe/gesehen.ts';

declare global {
  interface Window {
    /** The monitor's picture at a width, as plain pixels; null when it can't be read. */
    __velmoBild?: (breite?: number) => ImageData | null;
    /**
     * The colour that the four corners of a clip's own picture have in common at the playhead, or without a clip those of
     * the monitor's; null without one.
     */
    __velmoEckfarbe?: (clipId?: string) => Promise<string | null> | string | null;
    /** Whether the monitor plays a clip from a video or sound file. */
    __velmoClipIstVideo?: (clipId: string) => boolean;
    /** Takes the background of a clip's picture away and judges that; the clip stays as it is. */
    __velmoFreistellen?: Freistellhaken;
    /** Which method suits a clip's picture; null while it has none or plays. */
    __velmoFreistellVorschlag?: (clipId: string) => Promise<Verfahrensvorschlag | null>;
    /** Frames that the monitor has drawn, the times of the last ones, and where in the film the newest lies. */
    __velmoBilder?: Bildlauf['zaehler'];
    /** Moves the playhead and gives the frame there at the project's size, as a PNG data address. */
    __velmoStandbild?: (zeit: number) => Promise<string>;
  }
}

interface Freistellhaken {
  (probe: Freistellprobe, wunsch: Wunsch<Probenstand>): Promise<Probenergebnis>;
  /** Scripts put what they bring into the same record, and are told of their own cancel. */
  (probe: Freistellprobe & Skriptwunsch<Probenstand>): Promise<Probenergebnis | { abgebrochen: true }>;
}

/** Brightness, of 255, from which a pixel counts as seen. */
const SICHTBAR = 26;
/** Only every so many pixels are looked at. */
const SCHRITT = 7;
/** Share of seen pixels under which a picture counts as black. */
const SCHWARZ = 0.04;
const JPEG = 0.78;
/** Height of the picture whose corners are looked at. */
const ECKBILD_HOEHE = 360;

function verkleinert(leinwand: HTMLCanvasElement, breite: number): CanvasRenderingContext2D {
  const bild = document.createElement('canvas');
  const hoehe = Math.max(1, Math.round((leinwand.height / leinwand.width) * breite));
  Object.assign(bild, { width: breite, height: hoehe });
  const stift = bild.getContext('2d', { willReadFrequently: true })!;
  stift.drawImage(leinwand, 0, 0, breite, hoehe);
  return stift;
}

const pixel = (stift: CanvasRenderingContext2D) =>
  stift.getImageData(0, 0, stift.canvas.width, stift.canvas.height);

function istSchwarz({ data }: ImageData): boolean {
  let gesehen = 0;
  for (let i = 0; i < data.length; i += 4 * SCHRITT)
    if ((data[i]! + data[i + 1]! + data[i + 2]!) / 3 > SICHTBAR) gesehen++;
  return gesehen < (SCHWARZ * data.length) / 4 / SCHRITT;
}

const oderNull =
  <A extends unknown[], T>(tun: (...argumente: A) => T) =>
  (...argumente: A): T | null => {
    try {
      return tun(...argumente);
    } catch {
      return null;
    }
  };

/** The frame's own corners would be bars wherever the picture has another shape. */
async function eckfarbeVon(clipId: string): Promise<string | null> {
  const { project, playhead } = editorStore.getState();
  const clip = clipMitId(project.clips, clipId);
  const medium = clip && project.assets[clip.assetId ?? ''];
  if (!medium) return null;
  const u = clipZeit(clip, playhead);
  const bild = await gesehenesBild(clip, medium, quellZeitBei(clip, u), ECKBILD_HOEHE, clip);
  return bild && eckfarbe(bild);
}

const freistellhaken = (lauf: Bildlauf) =>
  ((probe: Freistellprobe & Skriptwunsch<Probenstand>, wunsch?: Wunsch<Probenstand>) => {
    const proben = (seiner: Wunsch<Probenstand>) =>
      freistellenProben(lauf.bildVon(probe.clipId), probe, seiner);
    if (wunsch) return proben(wunsch);
    return fuerSkript(probe, proben).catch((fehler) => {
      if (istAbbruch(fehler)) return { abgebrochen: true };
      throw fehler;
    });
  }) as Freistellhaken;

/**
 * Offers the monitor's picture to other panels. The hooks stay when the monitor goes: whoever leaves the editor still
 * wants its last picture.
 */
export function monitorhakenSetzen(leinwand: HTMLCanvasElement, lauf: Bildlauf): void {
  window.__velmoFrame = oderNull((breite = 320) => {
    const bild = verkleinert(leinwand, Math.min(breite, leinwand.width));
    return istSchwarz(pixel(bild)) ? null : bild.canvas.toDataURL('image/jpeg', JPEG);
  });
  window.__velmoBild = oderNull((breite = 200) => pixel(verkleinert(leinwand, breite)));
  const eckfarbeHier = oderNull(() => eckfarbe(pixel(verkleinert(leinwand, leinwand.width))));
  window.__velmoEckfarbe = (clipId) =>
    clipId === undefined ? eckfarbeHier() : eckfarbeVon(clipId).catch(() => null);
  window.__velmoClipIstVideo = (clipId) => lauf.spielt(clipId);
  window.__velmoFreistellen = freistellhaken(lauf);
  window.__velmoFreistellVorschlag = async (clipId) =>
    editorStore.getState().playing ? null : verfahrenVorschlagen(lauf.bildVon(clipId));
  window.__velmoBilder = lauf.zaehler;
  window.__velmoStandbild = async (zeit) => (await lauf.standbild(zeit)).toDataURL('image/png');
}
