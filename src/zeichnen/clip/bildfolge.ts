import { maskenAktiv } from '../../lib/bild/masken.ts';
import { vfxAktiv, vfxWerteBei } from '../../lib/effekte/vfxkette.ts';
import { fileUrl } from '../../lib/medien/adresse.ts';
import type { Clip } from '../../lib/projekt/typen.ts';
import { arbeitsflaeche } from '../flaeche.ts';
import { maskeAnwenden } from '../masken/masken.ts';
import type { Stift } from '../stift.ts';
import { videosprung } from '../videosprung.ts';
import { effektwerk } from './fertigstellen.ts';

/** Single pictures of clips for scripts outside the editor, which keep them where they like. */

/** Takes the frames, the first with number 0, as PNG data addresses; false says that one couldn't be kept. */
export interface Bildschreiber {
  schreibe: (nummer: number, png: string) => boolean | Promise<boolean>;
  melde?: (fertige: number, von: number) => void;
  /** Whether to stop before the next frame. */
  abbruch?: () => boolean;
}

/** The part of a file that a clip shows, in seconds, and the frames to make of it; without a size it keeps its own. */
export interface Dateiausschnitt {
  pfad: string;
  /** It is a still picture. */
  bild: boolean;
  von: number;
  bis: number;
  speed: number;
  fps: number;
  breite: number;
  hoehe: number;
}

/** The clips of files that have effects of the graphics card or masks. */
export const vfxClips = (clips: readonly Clip[]): Clip[] =>
  clips.filter(
    (clip) => clip.type === 'media' && clip.assetId && (vfxAktiv(clip) || maskenAktiv(clip.masken)),
  );

/** Frames that a length takes. */
export const vfxBildzahl = (dauer: number, fps: number): number =>
  Math.max(1, Math.ceil(dauer * fps - 0.000001));

/** Reports go out for every so many frames. */
const MELDEN_ALLE = 4;

/** Gives the number of frames that were kept. */
async function schreiben(
  anzahl: number,
  { schreibe, melde, abbruch }: Bildschreiber,
  zeichnen: (nummer: number) => Promise<HTMLCanvasElement | OffscreenCanvas>,
): Promise<number> {
  const ergebnis = document.createElement('canvas');
  for (let i = 0; i < anzahl; i++) {
    if (abbruch?.()) return i;
    const bild = await zeichnen(i);
    Object.assign(ergebnis, { width: bild.width, height: bild.height });
    ergebnis.getContext('2d')!.drawImage(bild, 0, 0);
    if (!(await schreibe(i, ergebnis.toDataURL('image/png'))))
      throw new Error(`Das Bild ${i + 1} ließ sich nicht ablegen.`);
    if (i % MELDEN_ALLE === 0 || i === anzahl - 1) melde?.(i + 1, anzahl);
  }
  return anzahl;
}

const flaeche = arbeitsflaeche();

/** Frames that a function draws for clip times. */
export async function bilderAusZeichner(
  zeichne: (stift: Stift, zeit: number) => void,
  { dauer, fps, breite, hoehe }: { dauer: number; fps: number; breite: number; hoehe: number },
  schreiber: Bildschreiber,
): Promise<{ fps: number }> {
  await schreiben(vfxBildzahl(dauer, fps), schreiber, async (i) => {
    const stift = flaeche(breite, hoehe);
    zeichne(stift, i / fps);
    return stift.canvas;
  });
  return { fps };
}

/** A seek that takes longer no longer holds a frame back. */
const SPRUNG_GEDULD_MS = 4000;
/** The end of a file shows nothing; a little before it stands the last frame. */
const VOR_ENDE = 0.001;

async function quelleLaden({ pfad, bild }: Dateiausschnitt): Promise<HTMLImageElement | HTMLVideoElement> {
  const element = Object.assign(bild ? new Image() : document.createElement('video'), { src: fileUrl(pfad) });
  if (element instanceof HTMLVideoElement) Object.assign(element, { muted: true, preload: 'auto' });
  await new Promise((da, scheitern) => {
    element.addEventListener(bild ? 'load' : 'loadeddata', da);
    const satz = bild ? 'Bild ließ sich nicht laden' : 'Video ließ sich nicht öffnen';
    element.addEventListener('error', () => scheitern(new Error(`${satz}: ${pfad}`)));
  });
  return element;
}

/** Frames of a media clip with its masks and effects, counted in clip time. */
export async function vfxBilderFuerClip(
  clip: Pick<Clip, 'vfx' | 'masken'>,
  quelle: Dateiausschnitt,
  schreiber: Bildschreiber,
): Promise<{ anzahl: number; fps: number; breite: number; hoehe: number }> {
  const { masken = [] } = clip;
  const werk = vfxAktiv(clip) ? effektwerk() : null;
  const maskiert = maskenAktiv(masken);
  if (!werk && !maskiert)
    throw new Error('Dieser Clip hat weder Effekte noch Masken – es gibt nichts zu rechnen.');
  const element = await quelleLaden(quelle);
  const video = element instanceof HTMLVideoElement ? element : null;
  const breite = quelle.breite || (video?.videoWidth ?? element.width);
  const hoehe = quelle.hoehe || (video?.videoHeight ?? element.height);
  if (!breite || !hoehe) throw new Error(`Die Quelle ließ sich nicht öffnen: ${quelle.pfad}`);

  const { fps, von, bis } = quelle;
  const tempo = quelle.speed > 0 ? quelle.speed : 1;
  try {
    const anzahl = await schreiben(vfxBildzahl((bis - von) / tempo, fps), schreiber, async (i) => {
      const zeit = i / fps;
      if (video) await videosprung(video, Math.min(bis - VOR_ENDE, von + zeit * tempo), SPRUNG_GEDULD_MS);
      const stift = flaeche(breite, hoehe);
      stift.drawImage(element, 0, 0, breite, hoehe);
      const bild = maskiert ? maskeAnwenden(stift.canvas, masken, zeit, breite, hoehe) : stift.canvas;
      if (!bild) throw new Error(`Die Maske ließ sich nicht rechnen (Bild ${i + 1}).`);
      const fertig = werk ? werk.rechne(bild, vfxWerteBei(clip, zeit), breite, hoehe, zeit) : bild;
      if (!fertig) throw new Error(`Die Effektkette ließ sich nicht rechnen (Bild ${i + 1}).`);
      return fertig;
    });
    return { anzahl, fps, breite, hoehe };
  } finally {
    // A video that still loads would hold its decoder.
    video?.removeAttribute('src');
    video?.load();
  }
}
