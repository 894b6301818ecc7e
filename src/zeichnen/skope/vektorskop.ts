import { LINIE, punktAddieren, punkteZeichnen } from './punkte.ts';

type Rgb = readonly [r: number, g: number, b: number];

const LICHT: Rgb = [22, 46, 38];
/** The full colours, each with a target on which a test picture must fall. */
const ZIELE: readonly Rgb[] = [
  [255, 0, 0],
  [255, 0, 255],
  [0, 0, 255],
  [0, 255, 255],
  [0, 255, 0],
  [255, 255, 0],
];
/** Direction in degrees in which skin lies, whoever's it is. */
const HAUTTON = 123;

/** Hue and saturation of the picture: grey lies in the middle, full colours at their targets. */
export function zeichneVektorskop(stift: CanvasRenderingContext2D, { data }: ImageData): void {
  const seite = stift.canvas.width;
  const mitte = seite / 2;
  const radius = mitte - 6;
  const stelle = (r: number, g: number, b: number) => {
    const cb = (-0.168736 * r - 0.331264 * g + 0.5 * b) / 255;
    const cr = (0.5 * r - 0.418688 * g - 0.081312 * b) / 255;
    return { x: mitte + cb * 1.5 * radius, y: mitte - cr * 1.5 * radius };
  };
  const kreis = (r: number) => {
    stift.beginPath();
    stift.arc(mitte, mitte, r, 0, 2 * Math.PI);
  };
  const linie = (...orte: [x: number, y: number][]) => {
    stift.beginPath();
    for (const ort of orte) stift.lineTo(...ort);
    stift.stroke();
  };

  stift.clearRect(0, 0, seite, seite);
  stift.fillStyle = 'rgb(8 11 18 / 0.88)';
  kreis(mitte - 1);
  stift.fill();
  stift.strokeStyle = LINIE;
  for (const r of [radius, radius / 2]) {
    kreis(r);
    stift.stroke();
  }
  linie([6, mitte], [seite - 6, mitte]);
  linie([mitte, 6], [mitte, seite - 6]);
  stift.strokeStyle = 'rgb(255 200 160 / 0.5)';
  const winkel = (HAUTTON * Math.PI) / 180;
  linie([mitte, mitte], [mitte + Math.cos(winkel) * radius, mitte - Math.sin(winkel) * radius]);
  for (const farbe of ZIELE) {
    const { x, y } = stelle(...farbe);
    stift.strokeStyle = `rgb(${farbe.join(' ')})`;
    stift.strokeRect(x - 3, y - 3, 6, 6);
  }

  punkteZeichnen(stift, (punkte) => {
    for (let i = 0; i < data.length; i += 4) {
      const { x, y } = stelle(data[i]!, data[i + 1]!, data[i + 2]!);
      punktAddieren(punkte, Math.floor(x), Math.floor(y), LICHT);
    }
  });
}
