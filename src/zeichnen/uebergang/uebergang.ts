/** Draws a clip completely, in pixels of the project's frame. */
export type Clipzeichnung = (ziel: CanvasRenderingContext2D) => void;

const flaechen = new Map<'a' | 'b', HTMLCanvasElement>();

/** One side of a transition on a clear surface of its own, as large as the frame is shown. */
function seite(
  name: 'a' | 'b',
  b: number,
  h: number,
  masse: DOMMatrix,
  zeichne: Clipzeichnung,
): HTMLCanvasElement {
  const flaeche = flaechen.get(name) ?? document.createElement('canvas');
  flaechen.set(name, flaeche);
  if (flaeche.width !== b || flaeche.height !== h) Object.assign(flaeche, { width: b, height: h });
  const ziel = flaeche.getContext('2d')!;
  ziel.reset();
  ziel.scale(masse.a, masse.d);
  zeichne(ziel);
  return flaeche;
}

/**
 * Draws a transition of a type at a progress from 0 to 1. `breite` and `hoehe` are those of the project's frame;
 * the context may scale it. `zeichneA` and `zeichneB` draw the outgoing and the incoming clip.
 */
export function uebergangZeichnen(
  ziel: CanvasRenderingContext2D,
  _type: string,
  fortschritt: number,
  breite: number,
  hoehe: number,
  zeichneA: Clipzeichnung,
  zeichneB: Clipzeichnung,
): void {
  const p = Math.min(1, Math.max(0, fortschritt));
  const masse = ziel.getTransform();
  const b = Math.max(1, Math.round(breite * masse.a));
  const h = Math.max(1, Math.round(hoehe * masse.d));
  const a = seite('a', b, h, masse, zeichneA);
  const neu = seite('b', b, h, masse, zeichneB);
  const gemischt = a.getContext('2d')!;
  gemischt.resetTransform();
  gemischt.globalCompositeOperation = 'destination-in';
  gemischt.globalAlpha = 1 - p;
  gemischt.fillRect(0, 0, b, h);
  gemischt.globalCompositeOperation = 'lighter';
  gemischt.globalAlpha = p;
  gemischt.drawImage(neu, 0, 0);
  ziel.drawImage(a, 0, 0, breite, hoehe);
}
