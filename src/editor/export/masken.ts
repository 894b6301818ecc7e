/*
 * Draws the masks of a clip before the film is made and hands them over as its `deckung`.
 * `betrifft` picks the clips, then `tun` draws them.
 */
import { maskenAktiv } from '../../lib/bild/masken.ts';
import { brauchtMaler } from '../../lib/export/malauftrag.ts';
import type { Clipbeilage } from '../../lib/export/nutzlast.ts';
import type { Clip } from '../../lib/projekt/typen.ts';
import { maskenfolge } from '../../zeichnen/clip/fuerfilm.ts';
import { bildAblegen, folgeAblegen } from './ablegen.ts';
import type { Vorbereitungsschritt, Zeichenauftrag } from './schritt.ts';

async function maskenZeichnen(clip: Clip, auftrag: Zeichenauftrag): Promise<Clipbeilage> {
  const { width: b, height: h } = auftrag.projekt.assets[clip.assetId!]!;
  const { fps } = auftrag.output;
  const { anzahl, bild } = maskenfolge(clip, { b, h }, fps);
  // A single picture holds for the whole clip and needs no frame rate. A sequence carries the
  // `fps` it was drawn for.
  if (anzahl === 1) return { deckung: { datei: await bildAblegen(auftrag, clip, bild(0)) } };
  return { deckung: { datei: await folgeAblegen(auftrag, clip, anzahl, bild), fps } };
}

/** Masks of films and pictures. Where the page finishes the whole picture, it cuts it, too. */
export const maskenSchritt: Vorbereitungsschritt = {
  text: 'Masken werden gezeichnet',
  fehler: 'Die Masken ließen sich nicht zeichnen',
  // The last condition makes sure that the asset exists, which `maskenZeichnen` relies on when it
  // reads width and height without a check.
  betrifft: (clip, { assets }) =>
    clip.type === 'media' &&
    maskenAktiv(clip.masken) &&
    !brauchtMaler(clip, assets[clip.assetId ?? '']) &&
    Boolean(assets[clip.assetId ?? '']),
  tun: maskenZeichnen,
};
