import { begrenzt } from '../../lib/begrenzt.ts';
import { punkteBei } from '../../lib/bild/masken.ts';
import type { ClipMaske, Maskenpunkt } from '../../lib/projekt/stile.ts';
import type { Sekunden } from '../../lib/sekunden.ts';
import { arbeitsflaeche } from '../flaeche.ts';
import type { Stift } from '../stift.ts';

/** Blurs and shifts of an edge that are too small to see, in pixels. */
const WEICH_AB = 0.3;
const ERWEITERN_AB = 0.2;

const VERKNUEPFUNG: Record<ClipMaske['modus'], GlobalCompositeOperation> = {
  addieren: 'lighter',
  abziehen: 'destination-out',
  schneiden: 'destination-in',
};

const formflaeche = arbeitsflaeche();
const matteflaeche = arbeitsflaeche();
const bildflaeche = arbeitsflaeche();

/** Traces a closed outline; its points count in shares of `breite` and `hoehe`. */
export function maskenPfad(
  stift: Stift,
  punkte: readonly Maskenpunkt[],
  breite: number,
  hoehe: number,
): void {
  const [erster] = punkte;
  if (!erster || punkte.length < 2) return;
  stift.beginPath();
  stift.moveTo(erster.x * breite, erster.y * hoehe);
  punkte.forEach((a, i) => {
    const b = punkte[i + 1] ?? erster;
    const [ax, ay] = a.raus ?? [0, 0];
    const [bx, by] = b.rein ?? [0, 0];
    if (!a.raus && !b.rein) stift.lineTo(b.x * breite, b.y * hoehe);
    else
      stift.bezierCurveTo(
        (a.x + ax) * breite,
        (a.y + ay) * hoehe,
        (b.x + bx) * breite,
        (b.y + by) * hoehe,
        b.x * breite,
        b.y * hoehe,
      );
  });
  stift.closePath();
}

/** The shape of one mask in white, with its hard edge and a margin around the picture. */
function maskenform(maske: ClipMaske, punkte: Maskenpunkt[], b: number, h: number, rand: number) {
  const stift = formflaeche(b + 2 * rand, h + 2 * rand);
  stift.fillStyle = stift.strokeStyle = '#fff';
  stift.translate(rand, rand);
  maskenPfad(stift, punkte, b, h);
  stift.fill();

  const erweitern = (maske.erweitern || 0) * h;
  if (Math.abs(erweitern) > ERWEITERN_AB) {
    // The line lies half inside and half outside the outline. To shrink the shape it is erased.
    stift.lineWidth = 2 * Math.abs(erweitern);
    stift.lineJoin = 'round';
    if (erweitern < 0) stift.globalCompositeOperation = 'destination-out';
    stift.stroke();
  }
  if (maske.invert) {
    stift.globalCompositeOperation = 'xor';
    stift.fillRect(-rand, -rand, b + 2 * rand, h + 2 * rand);
  }
  return stift.canvas;
}

/** What a clip's masks together leave at a clip time, as opacity. The next call draws on the same surface. */
export function maskendeckung(
  masken: readonly ClipMaske[],
  zeit: Sekunden<'clip'>,
  breite: number,
  hoehe: number,
): HTMLCanvasElement {
  const matte = matteflaeche(breite, hoehe);
  let leer = true;
  for (const maske of masken) {
    const punkte = maske.an ? punkteBei(maske, zeit) : [];
    if (punkte.length < 3) continue;
    const weich = begrenzt(maske.weich, 0, 1) * hoehe;
    // A soft edge needs the shape beyond the picture, or the picture's own edges would fade as well.
    const rand = weich > WEICH_AB ? Math.ceil(1.5 * weich) : 0;
    const form = maskenform(maske, punkte, breite, hoehe, rand);
    matte.filter = rand > 0 ? `blur(${(weich / 2).toFixed(2)}px)` : 'none';
    matte.globalAlpha = begrenzt(maske.deckkraft ?? 1, 0, 1);
    matte.globalCompositeOperation = leer ? 'lighter' : (VERKNUEPFUNG[maske.modus] ?? 'lighter');
    matte.drawImage(form, -rand, -rand);
    leer = false;
  }
  return matte.canvas;
}

/** Draws what a clip's masks leave at a clip time as a grey picture: white stays, black goes. */
export function maskeAufLeinwand(
  leinwand: HTMLCanvasElement,
  masken: readonly ClipMaske[],
  zeit: Sekunden<'clip'>,
  breite: number,
  hoehe: number,
): void {
  Object.assign(leinwand, { width: breite, height: hoehe });
  const stift = leinwand.getContext('2d')!;
  stift.fillRect(0, 0, breite, hoehe);
  stift.drawImage(maskendeckung(masken, zeit, breite, hoehe), 0, 0);
}

/**
 * A picture at a size, cut by a clip's masks at a clip time; null when the picture can't be drawn. The next call
 * draws on the same surface.
 */
export function maskeAnwenden(
  bild: CanvasImageSource,
  masken: readonly ClipMaske[],
  zeit: Sekunden<'clip'>,
  breite: number,
  hoehe: number,
): HTMLCanvasElement | null {
  const stift = bildflaeche(breite, hoehe);
  try {
    stift.drawImage(bild, 0, 0, breite, hoehe);
  } catch {
    return null;
  }
  stift.globalCompositeOperation = 'destination-in';
  stift.drawImage(maskendeckung(masken, zeit, breite, hoehe), 0, 0);
  return stift.canvas;
}
