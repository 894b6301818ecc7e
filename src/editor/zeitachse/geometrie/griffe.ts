import { begrenzt } from '../../../lib/begrenzt.ts';
import { eingefasst } from '../../../lib/clip/eingefasst.ts';
import type { Clipkante } from '../../../lib/clip/trimmen.ts';
import { kfKarten } from '../../../lib/keyframes/karte.ts';
import type { Clip, Medium } from '../../../lib/projekt/typen.ts';
import { BLENDEN, type Blendenfeld, blendenDauer } from './blenden.ts';
import { hatTonband, type Kachellage, kachelMass } from './kachel.ts';
import { linieBei } from './lautstaerke.ts';

/** What the hand can take on a clip's tile, apart from the tile itself. */
export type Kachelgriff =
  | { art: 'kante'; kante: Clipkante }
  | { art: 'blende'; feld: Blendenfeld }
  | { art: 'lautstaerke' }
  | { art: 'keyframe'; t: number };

/** A handle with the rectangle that takes it, in pixels from the tile's upper left corner. */
export type Griffmass = Kachelgriff & { x: number; y: number; b: number; h: number };

/** Narrower tiles leave all their room to the hand that moves or trims them. */
export const GRIFFE_AB = 44;

/** Narrower tiles show no edges and have none, so that whoever moves them never trims them instead. */
const KANTEN_AB = 20;
const KANTE = 10;
const BLENDENGRIFF = 12;
const RAUTE = 11;
const LINIE = 9;

/** Keyframes closer than this share one diamond, in seconds. */
const KF_EIMER = 1 / 40;

/** Times of the keyframes of a clip and its effects; those of several properties at one time count once. */
export function keyframeZeiten(clip: Clip): number[] {
  const zeiten = new Map<number, number>();
  for (const karte of kfKarten(eingefasst(clip)))
    for (const liste of Object.values(karte))
      for (const { t } of liste ?? []) zeiten.set(Math.round(t / KF_EIMER), t);
  return [...zeiten.values()].sort((a, b) => a - b);
}

/** Width of the strips at both ends of a tile that trim it. */
export function kantenBreite(breite: number): number {
  return breite < KANTEN_AB ? 0 : Math.min(KANTE, breite / 6);
}

/** The handles of a clip's tile, the foremost first. */
export function clipGriffe(
  ganzer: Clip,
  medium: Medium | undefined,
  lage: Kachellage,
  zoom: number,
): Griffmass[] {
  const clip = eingefasst(ganzer);
  const { breite, hoehe, bild, band } = kachelMass(clip, medium, lage, zoom);
  const rand = kantenBreite(breite);
  if (!rand) return [];
  const kanten: Griffmass[] = [
    { art: 'kante', kante: 'left', x: 0, y: 0, b: rand, h: hoehe },
    { art: 'kante', kante: 'right', x: breite - rand, y: 0, b: rand, h: hoehe },
  ];
  if (breite < GRIFFE_AB) return kanten;

  const rauten = keyframeZeiten(clip).map((t): Griffmass => {
    const x = begrenzt(t * zoom - RAUTE / 2, 0, breite - RAUTE);
    return { art: 'keyframe', t, x, y: (bild || hoehe) - RAUTE - 2, b: RAUTE, h: RAUTE };
  });

  // Fade handles sit on the upper edge of their part and never under an edge of the tile.
  const blendengriff = (feld: Blendenfeld, oben: number): Griffmass => {
    const halb = BLENDENGRIFF / 2;
    const weite = begrenzt(blendenDauer(clip, feld) * zoom, KANTE + halb, breite - KANTE - halb);
    const mitte = BLENDEN[feld].ende === 'ein' ? weite : breite - weite;
    return { art: 'blende', feld, x: mitte - halb, y: oben - halb, b: BLENDENGRIFF, h: BLENDENGRIFF };
  };
  const tonAb = hoehe - band;
  const ton: Griffmass[] = hatTonband(clip, medium, lage.art)
    ? [
        blendengriff('fadeIn', tonAb),
        blendengriff('fadeOut', tonAb),
        {
          art: 'lautstaerke',
          x: KANTE,
          y: tonAb + linieBei(clip.volume, band) - LINIE / 2,
          b: breite - 2 * KANTE,
          h: LINIE,
        },
      ]
    : [];
  const bildblenden = lage.art === 'video' ? [blendengriff('bildEin', 0), blendengriff('bildAus', 0)] : [];
  return [...rauten, ...kanten, ...bildblenden, ...ton];
}

/** The handle at a place on the tile; null means the tile itself. */
export function griffBei(griffe: readonly Griffmass[], x: number, y: number): Griffmass | null {
  return (
    griffe.find((griff) => x >= griff.x && x < griff.x + griff.b && y >= griff.y && y < griff.y + griff.h) ??
    null
  );
}
