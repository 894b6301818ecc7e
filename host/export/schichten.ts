import type { Schicht } from '../../src/lib/bild/filmschichten.ts';
import { type Bildteil, uebergangsSeiten } from '../../src/lib/bild/uebergang.ts';
import { hatBild } from '../../src/lib/clip/bauen.ts';
import { GERADE_FARBEN, VORMULTIPLIZIERT } from '../../src/lib/effekte/filterschritte.ts';
import { mischFilter, mischModus } from '../../src/lib/effekte/mischmodi.ts';
import { spurmatteNach } from '../../src/lib/effekte/spurmatten.ts';
import type { Filmabschnitt } from '../../src/lib/export/filmplan.ts';
import { brauchtMaler } from '../../src/lib/export/malauftrag.ts';
import type { Auftritt, Framebereich } from './auftritt.ts';
import { type Bild, fuelltRahmen, imRahmen, rahmenVon } from './bild.ts';
import { clipbild } from './clipbild.ts';
import { gemalt } from './gemalt.ts';
import type { Filmlauf } from './lauf.ts';
import { ausgeschnitten } from './schablone.ts';
import { titelbild } from './titelbild.ts';
import { uebergangsbild } from './uebergang.ts';

/** Any clip where it lies in the frame; null while nothing of it shows. */
async function auftrittsbild(lauf: Filmlauf, auftritt: Auftritt): Promise<Bild | null> {
  const { clip } = auftritt;
  if (clip.type !== 'media') return titelbild(lauf, auftritt);
  const medium = lauf.nutzlast.assets[clip.assetId ?? ''];
  if (!medium || !hatBild(medium)) return null;
  if (!brauchtMaler(clip, medium)) return clipbild(lauf, medium, auftritt);
  const fertig = await gemalt(lauf, medium, auftritt);
  return clipbild(lauf, fertig.medium, fertig.auftritt);
}

/** Black, or with `deckung` 0 nothing, in the whole frame. */
function leer({ graph, rate, nutzlast }: Filmlauf, { von, bis }: Framebereich, deckung: 0 | 1): string {
  const { width, height } = nutzlast.output;
  const farbe = `color=black@${deckung}:s=${width}x${height}:r=${rate.text}`;
  return graph.kette([], farbe, `setpts=N+${von}`, `trim=end_frame=${bis - von}`, 'format=gbrap');
}

/** A clip, or the transition from one to the next, where it lies in the frame; null while nothing of it shows. */
async function teilbild(lauf: Filmlauf, teil: Bildteil, frames: Framebereich): Promise<Bild | null> {
  if (teil.art === 'clip') {
    const { clip } = teil;
    // What cuts out the next clip may have to wait for it.
    const wartet = Math.round(clip.start * lauf.rate.wert) >= frames.bis;
    return auftrittsbild(lauf, { clip, ...frames, ...(wartet && { steht: clip.start }) });
  }
  const { geltend, nur } = teil;
  const [links, rechts] = await Promise.all(
    uebergangsSeiten(geltend, lauf.zeit(frames.von)).map(({ clip, laeuft, zeit }) =>
      nur && clip !== nur ? null : auftrittsbild(lauf, { clip, ...frames, ...(!laeuft && { steht: zeit }) }),
    ),
  );
  const ganz = (bild: Bild | null | undefined) => (bild ? imRahmen(lauf, bild) : leer(lauf, frames, 0));
  const marke = await uebergangsbild(lauf, geltend, frames, ganz(links), ganz(rechts));
  const deckend = [links, rechts].every((bild) => bild && fuelltRahmen(lauf, bild));
  return { ...rahmenVon(lauf), marke: deckend ? marke : lauf.graph.kette([marke], GERADE_FARBEN), deckend };
}

/** What the monitor draws as one thing. */
async function schichtbild(
  lauf: Filmlauf,
  { teil, schablone }: Schicht,
  frames: Framebereich,
): Promise<Bild | null> {
  const bild = await teilbild(lauf, teil, frames);
  if (!bild || !schablone) return bild;
  const matte = await teilbild(lauf, schablone.teil, frames);
  return hinterMatte(lauf, bild, matte ? imRahmen(lauf, matte) : leer(lauf, frames, 0), schablone.art);
}

/** Cuts a picture by the one above it. */
function hinterMatte(lauf: Filmlauf, bild: Bild, matte: string, art: string): Bild {
  const { graph } = lauf;
  const { b, h, x, y } = bild;
  const schablone = graph.kette(
    [matte],
    spurmatteNach(art)!.ffmpeg,
    `crop=${b}:${h}:${x}:${y}`,
    'format=gray',
  );
  return { ...bild, marke: ausgeschnitten(lauf, bild, schablone), deckend: false };
}

/** Lays a picture over what is there already. */
function darueber(lauf: Filmlauf, unten: string, bild: Bild, mischen: string): string {
  const { graph } = lauf;
  const legen = (unten: string, { marke, x, y }: Bild) =>
    graph.kette([unten, marke], `overlay=${x}:${y}:format=gbrp:eof_action=pass`);
  const modus = mischModus(mischen);
  if (modus.id === 'normal') return legen(unten, bild);

  // The modes know no transparency: all is mixed, and what the clip covers of it is laid over.
  const { b, h, x, y } = bild;
  const [grund, partner] = graph.kopien(unten, 2);
  const { vorher = false } = modus;
  const [farben, deckung] =
    bild.deckend || vorher ? [bild.marke] : graph.kopien(graph.kette([bild.marke], 'format=gbrap'), 2);
  const clip = graph.kette(
    [farben!],
    ...(vorher && !bild.deckend ? ['format=gbrap', VORMULTIPLIZIERT] : []),
    'format=gbrp',
  );
  const darunter = graph.kette([partner], `crop=${b}:${h}:${x}:${y}`);
  const gemischt = graph.kette([darunter, clip], mischFilter(modus), 'format=gbrap');
  const marke = deckung
    ? graph.kette([gemischt, graph.kette([deckung], 'format=gbrap', 'alphaextract')], 'alphamerge')
    : gemischt;
  return legen(grund, { ...bild, marke });
}

/** The finished picture of some frames in which the same things show. */
export async function abschnittsbild(
  lauf: Filmlauf,
  { schichten, ...frames }: Filmabschnitt,
): Promise<string> {
  const bilder: { bild: Bild; mischen: string }[] = [];
  // From above: what is hidden need not be decoded.
  for (const schicht of schichten.toReversed()) {
    const bild = await schichtbild(lauf, schicht, frames);
    if (!bild) continue;
    bilder.unshift({ bild, mischen: schicht.mischen });
    if (fuelltRahmen(lauf, bild) && schicht.mischen === 'normal') break;
  }
  const [unterstes] = bilder;
  const grund = unterstes?.mischen === 'normal' && aufSchwarz(lauf, unterstes.bild);
  if (grund) bilder.shift();
  return bilder.reduce(
    (unten, { bild, mischen }) =>
      darueber(lauf, lauf.graph.kette([unten], `format=${lauf.farbformat}`), bild, mischen),
    grund || leer(lauf, frames, lauf.farbformat === 'gbrp' ? 1 : 0),
  );
}

/** An opaque picture with the film's black around it, without a change of its colours; null where that can't be had. */
function aufSchwarz(lauf: Filmlauf, bild: Bild): string | null {
  if (!bild.deckend) return null;
  if (fuelltRahmen(lauf, bild)) return bild.marke;
  const { b, h } = rahmenVon(lauf);
  // Colours are stored for squares of four pixels, which can't be cut.
  const ganz = [bild.x, bild.y, bild.b, bild.h].every((wert) => wert % 2 === 0);
  return ganz && lauf.farbformat === 'gbrp'
    ? lauf.graph.kette([bild.marke], `pad=${b}:${h}:${bild.x}:${bild.y}:black`)
    : null;
}
