import { LINIE, punktAddieren, punkteZeichnen, SCHRIFT, skopGrund } from './punkte.ts';

/** What a dot of each channel adds. */
const LICHT = [
  [56, 0, 0],
  [0, 56, 0],
  [0, 0, 56],
] as const;

/** Puts each pixel's channels at their brightness; `x` says in which column. */
function nachHelligkeit(
  stift: CanvasRenderingContext2D,
  { data, width }: ImageData,
  x: (anteil: number, kanal: number) => number,
): void {
  const hoehe = stift.canvas.height;
  punkteZeichnen(stift, (punkte) => {
    for (let stelle = 0; stelle < data.length; stelle += 4) {
      const anteil = ((stelle / 4) % width) / width;
      for (const [kanal, licht] of LICHT.entries()) {
        const y = Math.floor((1 - data[stelle + kanal]! / 255) * (hoehe - 4) + 2);
        punktAddieren(punkte, Math.floor(x(anteil, kanal)), y, licht);
      }
    }
  });
}

/** Brightness across the picture, all channels over one another. */
export function zeichneWellenform(stift: CanvasRenderingContext2D, probe: ImageData): void {
  skopGrund(stift);
  nachHelligkeit(stift, probe, (anteil) => anteil * stift.canvas.width);
}

/** Brightness across the picture, one channel beside the other. */
export function zeichneParade(stift: CanvasRenderingContext2D, probe: ImageData): void {
  const { width, height } = stift.canvas;
  const drittel = width / 3;
  skopGrund(stift);
  stift.fillStyle = LINIE;
  for (const i of [1, 2]) stift.fillRect(Math.round(i * drittel), 0, 1, height);
  nachHelligkeit(stift, probe, (anteil, kanal) => drittel * kanal + anteil * (drittel - 2));
  stift.fillStyle = 'rgb(255 255 255 / 0.5)';
  stift.font = SCHRIFT;
  for (const [i, name] of ['R', 'G', 'B'].entries()) stift.fillText(name, i * drittel + 3, 10);
}

/** How many pixels have each level of red, green and blue. */
export function histogrammZaehlen({ data }: ImageData): [r: number[], g: number[], b: number[]] {
  const zahlen = [0, 1, 2].map(() => new Array<number>(256).fill(0)) as [number[], number[], number[]];
  for (let stelle = 0; stelle < data.length; stelle += 4)
    for (const [kanal, stufen] of zahlen.entries()) stufen[data[stelle + kanal]!]!++;
  return zahlen;
}

/** Share of the pixels that may be quite black or quite white before an arrow says so. */
const BESCHNITTEN = 0.01;

/** How many pixels have which brightness; arrows point to where the picture has lost its detail. */
export function zeichneHistogramm(stift: CanvasRenderingContext2D, probe: ImageData): void {
  const { width, height } = stift.canvas;
  skopGrund(stift);
  const zahlen = histogrammZaehlen(probe);
  // The ends of the scale often hold more than all the rest.
  const spitze = Math.max(1, ...zahlen.flatMap((stufen) => stufen.slice(2, 254)));
  stift.globalCompositeOperation = 'lighter';
  for (const [kanal, farbe] of [
    'rgb(255 70 70 / 0.5)',
    'rgb(70 255 70 / 0.5)',
    'rgb(80 110 255 / 0.5)',
  ].entries()) {
    stift.fillStyle = farbe;
    stift.beginPath();
    stift.moveTo(0, height);
    zahlen[kanal]!.forEach((anzahl, i) => {
      stift.lineTo((i / 255) * width, height - Math.min(1, anzahl / spitze) * (height - 3));
    });
    stift.lineTo(width, height);
    stift.fill();
  }
  stift.globalCompositeOperation = 'source-over';

  const anteil = (stufe: number) =>
    zahlen.reduce((summe, stufen) => summe + stufen[stufe]!, 0) / 3 / (probe.width * probe.height);
  stift.fillStyle = '#ff9a9a';
  stift.font = SCHRIFT;
  if (anteil(0) > BESCHNITTEN) stift.fillText('↓', 3, 11);
  if (anteil(255) > BESCHNITTEN) stift.fillText('↑', width - 10, 11);
}
