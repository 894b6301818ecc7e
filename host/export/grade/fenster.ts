import { join } from 'node:path';
import type { Pixelmass } from '../../../src/lib/bild/zelle.ts';
import { fensterMaske } from '../../../src/lib/farbe/fenster.ts';
import type { Korrekturplan } from '../../../src/lib/farbe/korrektur.ts';
import type { Sekunden } from '../../../src/lib/sekunden.ts';
import type { Filmlauf } from '../lauf.ts';

/** Widths at which windows are drawn: their edges are soft, and one that moves takes a picture for each frame. */
const BREITE = { steht: 960, bewegt: 480 };

/** A stage at a clip time. */
export type Stufenstand = Pick<Korrekturplan, 'fenster'> & { zeit: Sekunden<'clip'> };

/**
 * Pictures that are white where a stage counts: one for each frame of the film from `von` on, or a single one. Null for a
 * stage that never has a window.
 */
export function fensterbilder(
  lauf: Filmlauf,
  staende: readonly Stufenstand[],
  { b, h }: Pixelmass,
  von: number,
): string | null {
  if (staende.every(({ fenster }) => !fenster)) return null;
  const { graph, rate } = lauf;
  const bewegt = staende.length > 1;
  const k = Math.min(1, (bewegt ? BREITE.bewegt : BREITE.steht) / b);
  const [breite, hoehe] = [b, h].map((seite) => Math.max(2, Math.round(seite * k))) as [number, number];
  const pixel = Buffer.alloc(breite * hoehe * staende.length, 255);
  staende.forEach(({ fenster, zeit }, i) => {
    if (!fenster) return;
    const maske = fensterMaske(fenster, breite, hoehe, zeit);
    for (let j = 0; j < maske.length; j++) pixel[i * maske.length + j] = Math.round(255 * maske[j]!);
  });
  const form = ['-f', 'rawvideo', '-pix_fmt', 'gray', '-s', `${breite}x${hoehe}`, '-framerate', rate.text];
  const datei = join(lauf.platz.ordner, lauf.datei(pixel, 'gray'));
  const spur = graph.anteil(lauf.eingabe([...form, '-i', datei], 'v:0'));
  const uhr = bewegt ? [`settb=1/(${rate.text})`, `setpts=N+${von}`] : [];
  const masse = `scale=${b}:${h}:flags=bilinear`;
  return graph.kette([spur], ...uhr, masse, 'format=gray', 'mergeplanes=0:gbrap');
}
