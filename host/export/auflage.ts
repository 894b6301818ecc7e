import type { Titelauflage } from '../../src/lib/export/aufleger.ts';
import type { Rechteck } from '../../src/lib/projekt/typen.ts';
import { type Bild, rahmenVon, schnittmenge } from './bild.ts';
import type { Filmlauf } from './lauf.ts';
import { titelbild } from './titelbild.ts';

/** The pixels around a picture that can be cut out of a video: its colours are stored for squares of four. */
function geradesFeld(lauf: Filmlauf, { x, y, b, h }: Rechteck): Rechteck | null {
  const [links, oben] = [x - (x & 1), y - (y & 1)];
  const feld = { x: links, y: oben, b: x + b - links, h: y + h - oben };
  return schnittmenge({ ...feld, b: feld.b + (feld.b & 1), h: feld.h + (feld.h & 1) }, rahmenVon(lauf));
}

/** What the filter `overlay` calls the formats of a video. */
const OVERLAY: Record<string, string> = { yuv420p: 'yuv420', yuv422p10le: 'yuv422p10' };

/** Lays a title over a video. Only the pixels below it become RGB for that, all others stay as they are. */
function titelAuflegen(lauf: Filmlauf, unten: string, titel: Bild, format: string): string {
  const { graph } = lauf;
  const legen = (unten: string, bild: string, x: number, y: number, format: string) =>
    graph.kette([unten, bild], `overlay=${x}:${y}:format=${format}`);
  const video = OVERLAY[format];
  if (!video) return legen(unten, titel.marke, titel.x, titel.y, 'gbrp');
  const feld = geradesFeld(lauf, titel);
  if (!feld) return unten;
  const [ganzes, stelle] = graph.kopien(unten, 2);
  const farbig = graph.kette([stelle], `crop=${feld.b}:${feld.h}:${feld.x}:${feld.y}`, 'format=gbrp');
  const belegt = legen(farbig, titel.marke, titel.x - feld.x, titel.y - feld.y, 'gbrp');
  return legen(ganzes, graph.kette([belegt], `format=${format}`), feld.x, feld.y, video);
}

/** Lays titles over a video, each for its frames. */
export function auflegen(
  lauf: Filmlauf,
  film: string,
  auflagen: readonly Titelauflage[],
  format: string,
): string {
  if (auflagen.every(({ clips }) => !clips.length)) return film;
  const { graph, strecke } = lauf;
  const teile = graph.kopien(film, auflagen.length).map((teil, i) => {
    const { clips, ...frames } = auflagen[i]!;
    const zeitraum = `trim=start_frame=${frames.von - strecke.von}:end_frame=${frames.bis - strecke.von}`;
    const titel = clips.flatMap((clip) => titelbild(lauf, { clip, ...frames }) ?? []);
    return titel.reduce(
      (unten, einer) => titelAuflegen(lauf, unten, einer, format),
      graph.kette([teil], zeitraum),
    );
  });
  return teile.length > 1 ? graph.kette(teile, `concat=n=${teile.length}`) : teile[0]!;
}
