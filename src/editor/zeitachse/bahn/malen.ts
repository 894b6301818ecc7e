import { kfKarten } from '../../../lib/keyframes/karte.ts';
import type { Clip, Medium, Projekt, Spurart } from '../../../lib/projekt/typen.ts';
import { clipBeats } from '../../../lib/zeitachse/einrasten.ts';
import type { Bahnclips } from '../geometrie/bahnclips.ts';
import { clipGriffe, GRIFFE_AB } from '../geometrie/griffe.ts';
import { hatTonband, type Kachellage, type Kachelmass, kachelMass } from '../geometrie/kachel.ts';
import { blendenMalen } from './blendenmalen.ts';
import { farbe } from './farben.ts';
import { streifenMalen } from './streifenmalen.ts';
import { stummMalen } from './stummmalen.ts';
import { tonMalen } from './tonmalen.ts';

/** A stretch of a lane, and all of it that is only looked at: pictures, waveforms, fades, keyframes. */
export interface Bahninhalt {
  art: Spurart;
  hoehe: number;
  /** In the order in which they cover each other. */
  clips: readonly Clip[];
  stufen: Bahnclips['stufen'];
  assets: Projekt['assets'];
  zoom: number;
  /** Seconds. */
  von: number;
  bis: number;
}

/** A clip's tile while it is drawn; the pen stands on its upper left corner. */
export interface Kachelbild {
  stift: OffscreenCanvasRenderingContext2D;
  clip: Clip;
  medium: Medium | undefined;
  lage: Kachellage;
  mass: Kachelmass;
  /** Width in whole pixels. */
  breite: number;
  bahn: Bahninhalt;
  /** Where the finished picture is shown. */
  leinwand: HTMLCanvasElement;
}

const ECKE = 5;
/** Up to this width a tile is a plain bar. */
const SCHLICHT = 12;

/** Surfaces by their size. Making one takes longer than most stretches take to draw. */
const flaechen = new Map<string, OffscreenCanvasRenderingContext2D | null>();

/** An empty surface of a size; it serves until the next one is asked for. */
function leereFlaeche(breite: number, hoehe: number): OffscreenCanvasRenderingContext2D | null {
  const mass = `${breite} ${hoehe}`;
  let stift = flaechen.get(mass);
  if (stift === undefined || stift?.isContextLost()) {
    // Lanes have few heights, but a dragged divider goes through many.
    if (flaechen.size > 12) flaechen.clear();
    stift = new OffscreenCanvas(breite, hoehe).getContext('2d');
    flaechen.set(mass, stift);
  }
  stift?.reset();
  return stift;
}

/**
 * Draws a stretch of a lane and shows it on a canvas. Tells whether all pictures were there. The canvas only gets
 * the finished bitmap: one that was drawn on itself would be copied for every frame that the browser shows.
 */
export function bahnstueckMalen(leinwand: HTMLCanvasElement, bahn: Bahninhalt): boolean {
  const { clips, assets, hoehe, zoom, von, bis } = bahn;
  const breite = Math.round((bis - von) * zoom * devicePixelRatio);
  const stift = leereFlaeche(breite, Math.round(hoehe * devicePixelRatio));
  if (!stift) return true;
  stift.scale(devicePixelRatio, devicePixelRatio);
  stift.translate(-Math.round(von * zoom), 0);

  let vollstaendig = true;
  for (const clip of clips) {
    const medium = assets[clip.assetId ?? ''];
    const lage = { art: bahn.art, hoehe, stufe: bahn.stufen.get(clip.id) };
    const mass = kachelMass(clip, medium, lage, zoom);
    const links = Math.round(mass.links);
    // One pixel stays free, so that two clips that touch or overlap are seen to be two.
    const breite = Math.max(3, Math.round(mass.links + mass.breite) - links - 1);
    stift.clearRect(links - 1, mass.oben - 1, breite + 2, mass.hoehe + 1);
    stift.save();
    stift.translate(links, mass.oben);
    if (!kachelMalen({ stift, clip, medium, lage, mass, breite, bahn, leinwand })) vollstaendig = false;
    stift.restore();
  }
  leinwand.getContext('bitmaprenderer')?.transferFromImageBitmap(stift.canvas.transferToImageBitmap());
  return vollstaendig;
}

function kachelMalen(kachel: Kachelbild): boolean {
  const { stift, clip, medium, mass, breite, bahn } = kachel;
  stift.fillStyle = grundfarbe(clip, bahn.art);
  if (breite > SCHLICHT) {
    stift.beginPath();
    stift.roundRect(0, 0, breite, mass.hoehe, ECKE);
    stift.fill();
    stift.clip();
  } else stift.fillRect(0, 0, breite, mass.hoehe);
  if (clip.type !== 'media') {
    // The film is to be the brightest thing: titles keep their colour as an edge and a tint.
    stift.fillStyle = 'rgb(14 18 27 / 0.72)';
    const kante = Math.min(3, breite / 4);
    stift.fillRect(kante, 0, breite - kante, mass.hoehe);
  }

  const vollstaendig = bahn.art !== 'video' || !medium || streifenMalen(kachel, medium);
  if (hatTonband(clip, medium, bahn.art)) tonMalen(kachel);
  if (breite >= GRIFFE_AB) {
    blendenMalen(kachel);
    beatsMalen(kachel);
    keyframesMalen(kachel);
  }
  if (bahn.art === 'video' && clip.type === 'media') {
    // Tells what made a clip. A whole frame in its colour would look like that of a selected one.
    stift.fillStyle = clip.color;
    stift.fillRect(0, 0, breite, 2);
  }
  stummMalen(kachel);
  if (clip.disabled) verblassen(kachel);
  return vollstaendig;
}

function grundfarbe(clip: Clip, art: Spurart): string {
  if (clip.type !== 'media') return clip.color;
  return farbe(art === 'audio' ? '--clip-ton' : '--clip-medien');
}

function beatsMalen({ stift, clip, medium, mass, bahn }: Kachelbild) {
  if (!medium?.beats?.length) return;
  stift.fillStyle = 'rgb(255 255 255 / 0.8)';
  for (const zeit of clipBeats(clip, medium.beats))
    stift.fillRect(Math.round(zeit * bahn.zoom) - 1, mass.hoehe - 4, 2, 2);
}

function keyframesMalen({ stift, clip, medium, lage, bahn }: Kachelbild) {
  if (!kfKarten(clip).length) return;
  // Titles have the accent's colour themselves.
  stift.fillStyle = clip.type === 'media' ? farbe('--akzent') : '#fff';
  stift.strokeStyle = 'rgb(10 13 20 / 0.85)';
  for (const griff of clipGriffe(clip, medium, lage, bahn.zoom)) {
    if (griff.art !== 'keyframe') continue;
    const [x, y, r] = [griff.x + griff.b / 2, griff.y + griff.h / 2, 4.5];
    stift.beginPath();
    stift.moveTo(x, y - r);
    stift.lineTo(x + r, y);
    stift.lineTo(x, y + r);
    stift.lineTo(x - r, y);
    stift.closePath();
    stift.stroke();
    stift.fill();
  }
}

/** A clip that is switched off: grey and a third as strong. */
function verblassen({ stift, breite, mass }: Kachelbild) {
  stift.globalCompositeOperation = 'saturation';
  stift.fillStyle = '#000';
  stift.fillRect(0, 0, breite, mass.hoehe);
  stift.globalCompositeOperation = 'destination-out';
  stift.fillStyle = 'rgb(0 0 0 / 0.65)';
  stift.fillRect(0, 0, breite, mass.hoehe);
}
