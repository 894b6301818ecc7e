import { deckkraftBei } from '../../src/lib/bild/lage.ts';
import { type Auftritt, jeFrame } from './auftritt.ts';
import { type Bild, rahmenVon } from './bild.ts';
import { deckkraftFilter } from './deckkraft.ts';
import type { Filmlauf } from './lauf.ts';
import { vervielfachen } from './takt.ts';
import { gezeichnet } from './zeichnung.ts';

/** A title or sticker where it lies in the frame; null while it can't be seen. The page has drawn all but its opacity. */
export function titelbild(lauf: Filmlauf, auftritt: Auftritt): Bild | null {
  const { clip } = auftritt;
  const bild = lauf.nutzlast.beilagen[clip.id]?.bild;
  if (!bild) throw new Error(`„${clip.label}" wurde nicht gezeichnet. Starte den Export noch einmal.`);
  const deckkraft = jeFrame(lauf, auftritt, (u) => deckkraftBei(clip, u));
  if (deckkraft.every((wert) => wert === 0)) return null;
  const { marke, einzeln } = gezeichnet(lauf, auftritt, bild);
  const kette = [
    'format=gbrap',
    ...(einzeln ? vervielfachen(lauf, auftritt) : []),
    ...deckkraftFilter(lauf, auftritt, deckkraft),
  ];
  return { ...(bild.kasten ?? rahmenVon(lauf)), marke: lauf.graph.kette([marke], ...kette), deckend: false };
}
