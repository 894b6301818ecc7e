/*
 * Draws the shown clips that aren't media into the export's folder, as one picture or a run of
 * them, and returns the entry that beilagenZeichnen files under the clip's id.
 */
import type { Clipbeilage } from '../../lib/export/nutzlast.ts';
import type { Clip } from '../../lib/projekt/typen.ts';
import { titelfolge } from '../../zeichnen/clip/fuerfilm.ts';
import { bildAblegen, folgeAblegen } from './ablegen.ts';
import type { Vorbereitungsschritt, Zeichenauftrag } from './schritt.ts';

async function titelZeichnen(clip: Clip, auftrag: Zeichenauftrag): Promise<Clipbeilage> {
  const { projekt, output, signal } = auftrag;
  const { kasten, anzahl, bild } = await titelfolge(clip, projekt.settings, output, signal);
  // With anzahl 1, bild(0) is stored alone and the entry has no fps; any other count is stored as
  // a sequence that needs output.fps to be played at the film's pace.
  if (anzahl === 1) return { bild: { datei: await bildAblegen(auftrag, clip, bild(0)), kasten } };
  return { bild: { datei: await folgeAblegen(auftrag, clip, anzahl, bild), fps: output.fps, kasten } };
}

/** Titles and stickers, with the monitor's own drawing. */
export const titelSchritt: Vorbereitungsschritt = {
  text: 'Titel und Aufkleber werden gerechnet',
  fehler: 'Titel oder Aufkleber ließen sich nicht rechnen',
  betrifft: ({ type }) => type !== 'media',
  tun: titelZeichnen,
};
