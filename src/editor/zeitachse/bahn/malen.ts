import type { Clip, Medium, Projekt } from '../../../lib/projekt/typen.ts';
import { BLENDEN, type Blendenfeld, blende } from '../../../lib/zeitachse/blenden.ts';
import { clipBeats } from '../../../lib/zeitachse/einrasten.ts';
import { clipGriffe, GRIFFE_AB } from '../../../lib/zeitachse/griffe.ts';
import { hatTonband, type Kachelmass, kachelMass } from '../../../lib/zeitachse/kachel.ts';
import { linieBei } from '../../../lib/zeitachse/lautstaerke.ts';
import { type Bahnmass, istMusikspur, KACHEL_RAND } from '../../../lib/zeitachse/masse.ts';
import { wellenBalken } from '../../../lib/zeitachse/wellen.ts';
import type { Ansicht } from '../blick.ts';
import { streifenMalen } from './streifenmalen.ts';

/** Everything of a lane that is only looked at: pictures, waveforms, fades, keyframes. */
export interface Bahninhalt extends Pick<Bahnmass, 'spur' | 'hoehe'> {
  /** In the order in which they cover each other. */
  clips: readonly Clip[];
  assets: Projekt['assets'];
  ansicht: Ansicht;
}

type Stift = CanvasRenderingContext2D;

const ECKE = 5;
/** Below this width a tile is a plain bar. */
const SCHLICHT = 12;
const GROESSTE_LEINWAND = 16_000;

let farben: Record<'medien' | 'ton' | 'tonWelle' | 'bildWelle' | 'musikWelle' | 'akzent', string> | null =
  null;

function farbenLesen() {
  const stil = getComputedStyle(document.documentElement);
  const wert = (name: string) => stil.getPropertyValue(name).trim();
  return {
    medien: wert('--clip-medien'),
    ton: wert('--clip-ton'),
    tonWelle: wert('--clip-ton-welle'),
    bildWelle: wert('--clip-bild-welle'),
    musikWelle: wert('--clip-ton-welle'),
    akzent: wert('--akzent'),
  };
}

/** Draws a lane's window onto its canvas. */
export function bahnMalen(leinwand: HTMLCanvasElement, inhalt: Bahninhalt): void {
  const { clips, hoehe, ansicht } = inhalt;
  const links = Math.floor(ansicht.von * ansicht.zoom);
  const breite = Math.ceil(ansicht.bis * ansicht.zoom) - links;
  const dichte = Math.min(devicePixelRatio, GROESSTE_LEINWAND / breite);
  const pixel = { width: Math.round(breite * dichte), height: Math.round(hoehe * dichte) };
  if (leinwand.width !== pixel.width || leinwand.height !== pixel.height) Object.assign(leinwand, pixel);
  leinwand.style.left = `${links}px`;
  leinwand.style.width = `${breite}px`;

  const stift = leinwand.getContext('2d');
  if (!stift) return;
  farben ??= farbenLesen();
  stift.setTransform(dichte, 0, 0, dichte, 0, 0);
  stift.clearRect(0, 0, breite, hoehe);
  stift.translate(-links, KACHEL_RAND);
  for (const clip of clips) clipMalen(stift, clip, inhalt);
}

function clipMalen(stift: Stift, clip: Clip, { spur, hoehe, assets, ansicht }: Bahninhalt) {
  const medium = assets[clip.assetId ?? ''];
  const bahn = { art: spur.kind, hoehe };
  const mass = kachelMass(clip, medium, bahn, ansicht.zoom);
  const links = Math.round(mass.links);
  // One pixel stays free, so that two clips that touch are seen to be two.
  const breite = Math.max(3, Math.round(mass.links + mass.breite) - links - 1);

  stift.save();
  stift.translate(links, 0);
  stift.beginPath();
  if (breite > SCHLICHT) stift.roundRect(0, 0, breite, mass.hoehe, ECKE);
  else stift.rect(0, 0, breite, mass.hoehe);
  stift.fillStyle = grundfarbe(clip, spur.kind);
  stift.fill();
  if (breite > SCHLICHT) stift.clip();

  if (medium && spur.kind === 'video') streifenMalen(stift, clip, medium, mass, ansicht);
  if (hatTonband(clip, medium, spur.kind)) tonMalen(stift, clip, medium, mass, spur, ansicht, breite);
  if (breite >= GRIFFE_AB) {
    blendenMalen(stift, clip, medium, mass, spur.kind, ansicht.zoom, breite);
    punkteMalen(stift, clip, medium, mass, bahn, ansicht.zoom);
  }
  if (clip.disabled) verblassen(stift, breite, mass.hoehe);
  stift.restore();
}

function grundfarbe(clip: Clip, art: 'video' | 'audio') {
  if (clip.type !== 'media') return clip.color;
  return art === 'audio' ? farben!.ton : farben!.medien;
}

function tonMalen(
  stift: Stift,
  clip: Clip,
  medium: Medium | undefined,
  { hoehe, band }: Kachelmass,
  spur: Bahninhalt['spur'],
  { zoom, von, bis }: Ansicht,
  breite: number,
) {
  const oben = hoehe - band;
  if (spur.kind === 'video') {
    stift.fillStyle = 'rgb(10 13 20 / 0.55)';
    stift.fillRect(0, oben, breite, band);
  }
  if (medium?.peaks?.length) {
    const platz = spur.kind === 'video' ? band - 5 : band - 18;
    const bis2 = Math.min(bis, clip.start + breite / zoom);
    stift.fillStyle =
      spur.kind === 'video' ? farben!.bildWelle : istMusikspur(spur) ? farben!.musikWelle : farben!.tonWelle;
    stift.beginPath();
    wellenBalken(clip, medium.peaks, medium.duration, zoom, von, bis2, (x, wert) => {
      const h = Math.max(1, wert * platz);
      stift.rect(x, hoehe - 2 - h, 2, h);
    });
    stift.fill();
  }
  if ((clip.volume ?? 1) !== 1 && breite >= GRIFFE_AB) {
    stift.fillStyle = 'rgb(255 255 255 / 0.55)';
    stift.fillRect(0, oben + linieBei(clip.volume, band), breite, 1);
  }
}

function blendenMalen(
  stift: Stift,
  clip: Clip,
  medium: Medium | undefined,
  { hoehe, bild, band }: Kachelmass,
  art: 'video' | 'audio',
  zoom: number,
  breite: number,
) {
  const malen = (feld: Blendenfeld, oben: number, h: number) => {
    const weite = Math.min(breite, blende(clip, feld) * zoom);
    if (weite < 1) return;
    const aussen = BLENDEN[feld].ende === 'ein' ? 0 : breite;
    const innen = aussen ? breite - weite : weite;
    stift.beginPath();
    stift.moveTo(innen, oben);
    stift.quadraticCurveTo(aussen + (innen - aussen) * 0.3, oben + h * 0.15, aussen, oben + h);
    stift.strokeStyle = 'rgb(255 255 255 / 0.6)';
    stift.stroke();
    stift.lineTo(aussen, oben);
    stift.fillStyle = 'rgb(5 7 12 / 0.6)';
    stift.fill();
  };
  if (art === 'video') {
    malen('bildEin', 0, bild);
    malen('bildAus', 0, bild);
  }
  if (hatTonband(clip, medium, art)) {
    malen('fadeIn', hoehe - band, band);
    malen('fadeOut', hoehe - band, band);
  }
}

function punkteMalen(
  stift: Stift,
  clip: Clip,
  medium: Medium | undefined,
  { hoehe }: Kachelmass,
  bahn: { art: 'video' | 'audio'; hoehe: number },
  zoom: number,
) {
  if (medium?.beats?.length) {
    stift.fillStyle = 'rgb(255 255 255 / 0.8)';
    stift.beginPath();
    for (const zeit of clipBeats(clip, medium.beats))
      stift.rect(Math.round(zeit * zoom) - 1, hoehe - 4, 2, 2);
    stift.fill();
  }
  if (!clip.kf) return;
  stift.fillStyle = farben!.akzent;
  stift.strokeStyle = 'rgb(10 13 20 / 0.85)';
  for (const griff of clipGriffe(clip, medium, bahn, zoom)) {
    if (griff.art !== 'keyframe') continue;
    const x = griff.x + griff.b / 2;
    const y = griff.y + griff.h / 2;
    stift.beginPath();
    for (const [dx, dy] of [
      [0, -4.5],
      [4.5, 0],
      [0, 4.5],
      [-4.5, 0],
    ] as const)
      stift.lineTo(x + dx, y + dy);
    stift.closePath();
    stift.stroke();
    stift.fill();
  }
}

/** A clip that is switched off: grey and a third as strong. */
function verblassen(stift: Stift, breite: number, hoehe: number) {
  stift.globalCompositeOperation = 'saturation';
  stift.fillStyle = '#000';
  stift.fillRect(0, 0, breite, hoehe);
  stift.globalCompositeOperation = 'destination-out';
  stift.fillStyle = 'rgb(0 0 0 / 0.65)';
  stift.fillRect(0, 0, breite, hoehe);
}
