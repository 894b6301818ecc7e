import { open } from 'node:fs/promises';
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
export async function fensterbilder(
  lauf: Filmlauf,
  staende: readonly Stufenstand[],
  { b, h }: Pixelmass,
  von: number,
): Promise<string | null> {
  if (staende.every(({ fenster }) => !fenster)) return null;
  const { graph, rate } = lauf;
  const bewegt = staende.length > 1;
  const k = Math.min(1, (bewegt ? BREITE.bewegt : BREITE.steht) / b);
  const [breite, hoehe] = [b, h].map((seite) => Math.max(2, Math.round(seite * k))) as [number, number];
  const ganz = new Float32Array(breite * hoehe).fill(1);
  const pfad = lauf.vorarbeit('.gray');
  const datei = await open(pfad, 'w');
  try {
    // One after the other: the rest of the program shares this thread, and all of them take much memory.
    for (const { fenster, zeit } of staende) {
      lauf.platz.signal.throwIfAborted();
      const maske = fenster ? fensterMaske(fenster, breite, hoehe, zeit) : ganz;
      await datei.writeFile(new Uint8Array(maske.map((gewicht) => Math.round(255 * gewicht))));
    }
  } finally {
    await datei.close();
  }
  const form = ['-f', 'rawvideo', '-pix_fmt', 'gray', '-s', `${breite}x${hoehe}`, '-framerate', rate.text];
  const spur = graph.anteil(lauf.eingabe([...form, '-i', pfad], 'v:0'));
  const uhr = bewegt ? [`settb=1/(${rate.text})`, `setpts=N+${von}`] : [];
  const masse = `scale=${b}:${h}:flags=bilinear`;
  return graph.kette([spur], ...uhr, masse, 'format=gray', 'mergeplanes=0:gbrap');
}
