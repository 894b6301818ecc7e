/*
 * Paints the whole curve editor onto a canvas from one content object, anew on each call. The
 * layers go from back to front: grid, names, curves with their points and handles, and last the
 * value beside the dragged point. All places come from the same geometry functions that the hit
 * test uses, so what is drawn is where the hand finds it. The helpers share the pen and rely on
 * settings made before them, such as the font and the text alignment, and on the styles having
 * been read.
 */
import { begrenzt } from '../../lib/begrenzt.ts';
import { wertAus } from '../../lib/keyframes/liste.ts';
import type { Keyframe } from '../../lib/projekt/typen.ts';
import { gleicherPunkt, type Keyframeort, type Kurvenauswahl } from './geometrie/auswahl.ts';
import { KURVENEDITOR_FARBEN, kurvenFeldName, kurvenWertText } from './geometrie/felder.ts';
import { KURVEN_RAND, type Kurvenflaeche, plotMass, xBei, yBei, zeitraster } from './geometrie/flaeche.ts';
import { anfasserPunkte, type Kurve } from './geometrie/kurve.ts';
import { PUNKT_FANGWEITE } from './geometrie/treffer.ts';
import { auseinanderruecken, kurvenPfad } from './geometrie/zeichnung.ts';

/** Everything that the drawing shows. */
export interface Kurveninhalt {
  flaeche: Kurvenflaeche;
  kurven: readonly Kurve[];
  auswahl: Kurvenauswahl;
  /** The point in the hand; its time and value stand beside it. */
  gezogen: Keyframeort | null;
}

type Stift = CanvasRenderingContext2D;

/** More pixels would cost time that nobody sees. */
const DICHTE_MAX = 2;
const SCHRIFTGRAD = 10;

/**
 * Read at the first drawing and kept from then on, because asking for computed styles on every
 * redraw would be costly; later changes to the page's variables do not reach it.
 */
let stil: { schrift: string; text: string; still: string; panel: string; schwebend: string } | null = null;

function stilLesen() {
  const werte = getComputedStyle(document.documentElement);
  const wert = (name: string) => werte.getPropertyValue(name).trim();
  return {
    schrift: wert('--schrift'),
    text: wert('--text'),
    still: wert('--text-still'),
    panel: wert('--panel'),
    schwebend: wert('--feld-gedrueckt'),
  };
}

/** Draws the curves with all that can be taken on them. */
export function kurvenMalen(leinwand: HTMLCanvasElement, inhalt: Kurveninhalt): void {
  const { flaeche, kurven, gezogen } = inhalt;
  // A screen with a ratio of 3 is drawn at 2, one with 1.5 at 1.5.
  const dichte = Math.min(devicePixelRatio, DICHTE_MAX);
  const pixel = {
    width: Math.round(flaeche.breite * dichte),
    height: Math.round(flaeche.hoehe * dichte),
  };
  // Setting a canvas's size empties it and resets its pen even if the size is the same, so it is
  // set only on a change.
  if (leinwand.width !== pixel.width || leinwand.height !== pixel.height) Object.assign(leinwand, pixel);
  const stift = leinwand.getContext('2d');
  if (!stift) return;
  stil ??= stilLesen();
  // Replaces the transform instead of multiplying it, so the scale does not grow with each
  // drawing. From here on all measures are CSS pixels.
  stift.setTransform(dichte, 0, 0, dichte, 0, 0);
  stift.clearRect(0, 0, flaeche.breite, flaeche.hoehe);
  stift.font = `500 ${SCHRIFTGRAD}px ${stil.schrift}`;

  rasterMalen(stift, flaeche);
  namenMalen(stift, inhalt);
  // Points outside stay with a trimmed clip, but they must not lie over the names.
  const plot = plotMass(flaeche);
  stift.save();
  stift.beginPath();
  // The margin equals the reach of the hit test and leaves room for a whole chosen point on the
  // edge: radius 6 plus half its outline makes 7.
  stift.rect(KURVEN_RAND.links - PUNKT_FANGWEITE, 0, plot.breite + 2 * PUNKT_FANGWEITE, flaeche.hoehe);
  stift.clip();
  // The first curve is painted last and so lies on top, just as it wins in the hit test when
  // points coincide.
  for (const kurve of kurven.toReversed()) kurveMalen(stift, inhalt, kurve);
  stift.restore();
  // Comes after the restore, so that the label may reach beyond the clipped area.
  if (gezogen) wertMalen(stift, inhalt, gezogen);
}

function rasterMalen(stift: Stift, flaeche: Kurvenflaeche) {
  const { breite, hoehe } = plotMass(flaeche);
  const { links, oben } = KURVEN_RAND;
  stift.fillStyle = 'rgb(255 255 255 / 0.02)';
  stift.fillRect(links, oben, breite, hoehe);
  stift.textAlign = 'left';
  stift.textBaseline = 'alphabetic';
  for (const { t, text } of zeitraster(flaeche)) {
    const x = Math.round(xBei(flaeche, t));
    stift.fillStyle = 'rgb(255 255 255 / 0.07)';
    stift.fillRect(x, oben, 1, hoehe);
    stift.fillStyle = stil!.still;
    // The rightmost start at which the text still ends inside the plot; a mark near the end is
    // shifted left.
    const platz = links + breite - stift.measureText(text).width;
    stift.fillText(text, Math.min(x + 2, platz), flaeche.hoehe - 7);
  }
  stift.strokeStyle = 'rgb(255 255 255 / 0.14)';
  stift.lineWidth = 1;
  // Half a pixel inwards, a line one pixel wide fills whole pixels instead of blurring over two.
  stift.strokeRect(links + 0.5, oben + 0.5, breite - 1, hoehe - 1);
}

/** Each curve's name, at the height where it begins. */
function namenMalen(stift: Stift, { flaeche, kurven }: Kurveninhalt) {
  const lagen = auseinanderruecken(
    kurven.map((kurve) => yBei(flaeche, kurve, wertAus(kurve.liste, 0))),
    SCHRIFTGRAD + 2,
    KURVEN_RAND.oben,
    KURVEN_RAND.oben + plotMass(flaeche).hoehe,
  );
  stift.textBaseline = 'middle';
  for (const [i, { feld }] of kurven.entries()) {
    stift.fillStyle = KURVENEDITOR_FARBEN[feld];
    // The last argument is a maximum width: a long name is squeezed rather than running into the
    // plot.
    stift.fillText(kurvenFeldName(feld), 4, lagen[i]!, KURVEN_RAND.links - 12);
  }
}

function kurveMalen(stift: Stift, { flaeche, auswahl }: Kurveninhalt, kurve: Kurve) {
  const { feld, liste } = kurve;
  const x = (t: number) => xBei(flaeche, t);
  const y = (v: number) => yBei(flaeche, kurve, v);
  const linie = (punkte: readonly Keyframe[], dicke: number) => {
    stift.lineWidth = dicke;
    stift.stroke(new Path2D(kurvenPfad(punkte, x, y)));
  };
  stift.strokeStyle = KURVENEDITOR_FARBEN[feld];

  linie(liste, 2);
  // Before its first and after its last keyframe a property keeps their values.
  const [anfang, ende] = [liste[0]!, liste.at(-1)!];
  stift.globalAlpha = 0.4;
  if (anfang.t > 0)
    linie(
      [
        { t: 0, v: anfang.v },
        { t: anfang.t, v: anfang.v },
      ],
      2,
    );
  if (ende.t < flaeche.dauer)
    linie(
      [
        { t: ende.t, v: ende.v },
        { t: flaeche.dauer, v: ende.v },
      ],
      2,
    );
  // Must be back at full strength before the chosen segment and the points are drawn.
  stift.globalAlpha = 1;

  const abschnitt = auswahl.abschnitt?.feld === feld ? auswahl.abschnitt.i : null;
  if (abschnitt !== null) {
    const [a, b] = [liste[abschnitt]!, liste[abschnitt + 1]!];
    // Drawn again over the thin line; the path of just these two keyframes starts with its own
    // move, so it stands alone.
    linie([a, b], 3.5);
    if (!a.halt) {
      const [t1, v1, t2, v2] = anfasserPunkte(a, b);
      anfasserMalen(stift, [x(a.t), y(a.v)], [x(t1), y(v1)], KURVENEDITOR_FARBEN[feld]);
      anfasserMalen(stift, [x(b.t), y(b.v)], [x(t2), y(v2)], KURVENEDITOR_FARBEN[feld]);
    }
  }

  // The handles have left their own stroke colour and width on the pen.
  stift.strokeStyle = KURVENEDITOR_FARBEN[feld];
  stift.lineWidth = 2;
  for (const [i, { t, v, halt }] of liste.entries()) {
    const gewaehlt = auswahl.punkte.some((punkt) => gleicherPunkt(punkt, { feld, i, t }));
    stift.beginPath();
    // A keyframe that holds its value is a square of fixed size; a chosen one there shows only by
    // its white filling.
    if (halt) stift.rect(x(t) - 4.5, y(v) - 4.5, 9, 9);
    else stift.arc(x(t), y(v), gewaehlt ? 6 : 4.5, 0, 2 * Math.PI);
    stift.fillStyle = gewaehlt ? '#fff' : stil!.panel;
    stift.fill();
    stift.stroke();
  }
}

type Ort = [x: number, y: number];

function anfasserMalen(stift: Stift, punkt: Ort, griff: Ort, farbe: string) {
  stift.beginPath();
  stift.moveTo(...punkt);
  stift.lineTo(...griff);
  stift.strokeStyle = 'rgb(255 255 255 / 0.55)';
  stift.lineWidth = 1;
  stift.stroke();
  // Solid, so that on a straight segment nobody takes it for a keyframe.
  stift.beginPath();
  stift.arc(...griff, 4, 0, 2 * Math.PI);
  stift.fillStyle = farbe;
  stift.fill();
}

/** The time and value of a point, on the side where there is room. */
function wertMalen(stift: Stift, { flaeche, kurven }: Kurveninhalt, { feld, i }: Keyframeort) {
  const kurve = kurven.find((eine) => eine.feld === feld);
  const punkt = kurve?.liste[i];
  if (!kurve || !punkt) return;
  const text = `${punkt.t.toFixed(2)} s · ${kurvenWertText(feld, punkt.v)}`;
  stift.font = `560 11px ${stil!.schrift}`;
  const breite = stift.measureText(text).width + 14;
  const x = xBei(flaeche, punkt.t);
  const y = yBei(flaeche, kurve, punkt.v);
  // Flips to the left when the box would pass the right edge: at x 400 and 80 wide it would end at
  // 492, too far for a width of 468.
  const links = x + 12 + breite > flaeche.breite ? x - 12 - breite : x + 12;
  // The box is 20 high and floats 6 above the point's centre; near the top it stops at 0 and may
  // then lie level with the point.
  const oben = begrenzt(y - 26, 0, flaeche.hoehe - 20);
  stift.beginPath();
  stift.roundRect(links, oben, breite, 20, 5);
  stift.fillStyle = stil!.schwebend;
  stift.fill();
  stift.fillStyle = stil!.text;
  stift.textBaseline = 'middle';
  stift.fillText(text, links + 7, oben + 10.5);
}
