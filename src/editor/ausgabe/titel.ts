/*
 * Turns titles and stickers into picture files for an export. `titelfolge` says how many pictures
 * a clip needs: a single one is stored as one file, more go one by one into a folder, with the
 * frame rate beside them.
 */
import type { Clipbeilage } from '../../lib/export/nutzlast.ts';
import type { Clip } from '../../lib/projekt/typen.ts';
import { titelfolge } from '../../zeichnen/clip/fuerfilm.ts';
import type { Vorbereitungsschritt, Zeichenauftrag } from './schritt.ts';

/** Bytes behind a data address. */
async function bytes(adresse: string): Promise<Uint8Array<ArrayBuffer>> {
  return new Uint8Array(await (await fetch(adresse)).arrayBuffer());
}

async function titelZeichnen(clip: Clip, auftrag: Zeichenauftrag): Promise<Clipbeilage> {
  const { velmo, ordner, projekt, output, signal, melden } = auftrag;
  const { kasten, anzahl, bild } = titelfolge(clip, projekt.settings, output);
  if (anzahl === 1)
    return { bild: { datei: await velmo.renderTextImage(ordner, await bytes(bild(0)), clip.id), kasten } };
  const datei = await velmo.maskenOrdner(ordner, clip.id);
  for (let i = 0; i < anzahl; i++) {
    // Asked before each picture, so a cancelled export stops between two of them.
    signal.throwIfAborted();
    if (!(await velmo.maskenBild(ordner, datei, i, await bytes(bild(i)))))
      throw new Error(`Das Bild ${i + 1} ließ sich nicht ablegen. Ist noch Platz auf dem Laufwerk?`);
    // Counts finished pictures, so the first of 90 reports 1, not 0.
    melden(i + 1, anzahl);
  }
  return { bild: { datei, fps: output.fps, kasten } };
}

/** Titles and stickers, with the monitor's own drawing. */
export const titelSchritt: Vorbereitungsschritt = {
  text: 'Titel und Aufkleber werden gerechnet',
  fehler: 'Titel oder Aufkleber ließen sich nicht rechnen',
  // Takes every clip that isn't `media`, so a new clip type would land here too.
  betrifft: ({ type }) => type !== 'media',
  tun: titelZeichnen,
};
