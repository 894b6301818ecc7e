import { uebergangsSeiten } from '../../src/lib/bild/uebergang.ts';
import { mischFilter, mischModus } from '../../src/lib/effekte/mischmodi.ts';
import { spurmatteNach } from '../../src/lib/effekte/spurmatten.ts';
import type { Filmabschnitt, Schicht } from '../../src/lib/export/filmplan.ts';
import type { Auftritt, Framebereich } from './auftritt.ts';
import { type Bild, fuelltRahmen, imRahmen, rahmenVon } from './bild.ts';
import { clipbild } from './clipbild.ts';
import type { Lauf } from './lauf.ts';
import { titelbild } from './titelbild.ts';
import { uebergangsbild } from './uebergang.ts';

/** Any clip where it lies in the frame; null while nothing of it shows. */
export async function auftrittsbild(lauf: Lauf, auftritt: Auftritt): Promise<Bild | null> {
  const { clip } = auftritt;
  if (clip.type !== 'media') return titelbild(lauf, auftritt);
  const medium = lauf.nutzlast.assets[clip.assetId ?? ''];
  return medium?.hasVideo ? clipbild(lauf, medium, auftritt) : null;
}

/** Black, or with `deckung` 0 nothing, in the whole frame. */
function leer({ graph, rate, nutzlast, zeit }: Lauf, { von, bis }: Framebereich, deckung: 0 | 1): string {
  const { width, height } = nutzlast.output;
  const farbe = `color=black@${deckung}:s=${width}x${height}:r=${rate.text}`;
  return graph.kette([], farbe, `setpts=PTS+${zeit(von)}/TB`, `trim=end_frame=${bis - von}`, 'format=gbrap');
}

/** What the monitor draws as one thing, with the way in which it meets what lies below. */
async function schichtbild(lauf: Lauf, schicht: Schicht, frames: Framebereich): Promise<Bild | null> {
  if (schicht.art === 'uebergang') {
    const { geltend } = schicht;
    const seiten = uebergangsSeiten(geltend, lauf.zeit(frames.von));
    const [links, rechts] = await Promise.all(
      seiten.map(({ clip, laeuft, zeit }) =>
        auftrittsbild(lauf, { clip, ...frames, ...(laeuft ? {} : { steht: zeit }) }),
      ),
    );
    const ganz = (bild: Bild | null | undefined) => (bild ? imRahmen(lauf, bild) : leer(lauf, frames, 0));
    const marke = await uebergangsbild(lauf, geltend, frames, ganz(links), ganz(rechts));
    const deckend = [links, rechts].every((bild) => bild && fuelltRahmen(lauf, bild));
    return { ...rahmenVon(lauf), marke, deckend };
  }
  const bild = await auftrittsbild(lauf, { clip: schicht.clip, ...frames });
  if (!bild || !schicht.matte) return bild;
  const matte = await auftrittsbild(lauf, { clip: schicht.matte, ...frames });
  return hinterMatte(
    lauf,
    bild,
    matte ? imRahmen(lauf, matte) : leer(lauf, frames, 0),
    schicht.clip.spurmatte,
  );
}

/** Cuts a picture by the one above it. */
function hinterMatte(lauf: Lauf, bild: Bild, matte: string, art: string | undefined): Bild {
  const { graph } = lauf;
  const schablone = graph.kette([matte], spurmatteNach(art)!.ffmpeg, 'format=gray', 'mergeplanes=0:gbrap');
  const marke = graph.kette([imRahmen(lauf, bild), schablone], 'blend=all_mode=multiply');
  return { ...rahmenVon(lauf), marke, deckend: false };
}

/** Lays a picture over what is there already. */
function darueber(lauf: Lauf, unten: string, bild: Bild, mischen: string | undefined): string {
  const { graph } = lauf;
  const legen = (unten: string, { marke, x, y }: Bild, alpha = 'premultiplied') =>
    graph.kette([unten, marke], `overlay=${x}:${y}:format=gbrp:alpha=${alpha}:eof_action=pass`);
  const modus = mischModus(mischen);
  if (modus.id === 'normal') return legen(unten, bild);

  // The modes know no transparency: the whole frame is mixed, and what the clip covers of it is laid over.
  const ganz = imRahmen(lauf, bild);
  const [farben, deckung] = graph.kopien(ganz, 2) as [string, string];
  const [grund, partner] = graph.kopien(unten, 2) as [string, string];
  const clip = graph.kette([farben], ...(bild.deckend ? [] : ['unpremultiply=inplace=1']), 'format=gbrp');
  const { filter, clipZuerst } = mischFilter(modus);
  const gemischt = graph.kette(clipZuerst ? [clip, partner] : [partner, clip], filter, 'format=gbrap');
  const alpha = graph.kette([deckung], 'alphaextract');
  const marke = graph.kette([gemischt, alpha], 'alphamerge');
  return legen(grund, { ...rahmenVon(lauf), marke, deckend: false }, 'straight');
}

/** The finished picture of some frames in which the same things show. */
export async function abschnittsbild(lauf: Lauf, { schichten, ...frames }: Filmabschnitt): Promise<string> {
  const bilder: { bild: Bild; mischen?: string }[] = [];
  // From above: what is hidden need not be decoded.
  for (const schicht of schichten.toReversed()) {
    const bild = await schichtbild(lauf, schicht, frames);
    if (!bild) continue;
    const mischen = schicht.art === 'clip' ? schicht.clip.mischen : undefined;
    bilder.unshift({ bild, mischen });
    if (fuelltRahmen(lauf, bild) && mischModus(mischen).id === 'normal') break;
  }
  const [unterstes] = bilder;
  if (unterstes && fuelltRahmen(lauf, unterstes.bild)) bilder.shift();
  const grund = unterstes && !bilder.includes(unterstes) ? unterstes.bild.marke : leer(lauf, frames, 1);
  return bilder.reduce(
    (unten, { bild, mischen }) => darueber(lauf, lauf.graph.kette([unten], 'format=gbrp'), bild, mischen),
    grund,
  );
}
