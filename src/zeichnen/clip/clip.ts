import { type Bildlage, bildlage, deckkraftBei } from '../../lib/bild/lage.ts';
import { maskenAktiv } from '../../lib/bild/masken.ts';
import { titelLage } from '../../lib/bild/titel.ts';
import type { Pixelmass } from '../../lib/bild/zelle.ts';
import { GANZES_BILD } from '../../lib/bild/zuschnitt.ts';
import { effektNach, effektSpiegel, schnellFarbFilter } from '../../lib/effekte/looks.ts';
import { mischModus } from '../../lib/effekte/mischmodi.ts';
import { schichtwerte } from '../../lib/effekte/schichtwerte.ts';
import { vfxAktiv } from '../../lib/effekte/vfxkette.ts';
import { gezeigterLook, lookGesetzt } from '../../lib/looks/einfachlook.ts';
import type { Clip, Rechteck } from '../../lib/projekt/typen.ts';
import type { Sekunden } from '../../lib/sekunden.ts';
import { alsEbene } from '../ebene.ts';
import { arbeitsflaeche } from '../flaeche.ts';
import { maskendeckung } from '../masken/masken.ts';
import { zeichneSticker } from '../sticker/sticker.ts';
import { massstab, type Stift } from '../stift.ts';
import { titelInhalt, titelLegen } from '../text/titel.ts';
import { type Arbeitsrahmen, arbeitsgroesse, sichtbaresMass } from './arbeitsmass.ts';
import { effekteAnwenden } from './effekte.ts';
import type { Farbumgebung } from './farben.ts';
import type { Freistellumgebung } from './hintergrund.ts';
import { bildRechnen, type Clipbild } from './stufen.ts';
import { ueberlagerungenZeichnen } from './ueberlagerungen.ts';

/** A picture as a file has it. */
export interface Dateibild extends Pick<Clipbild, 'quelle' | 'masse'> {
  /** Its size in the file, where it was made smaller since. The clip lies by that one. */
  dateimasse?: Pixelmass;
}

/** What the drawing of a clip needs beside its record. The context counts in pixels of the project's frame. */
export interface Clipangaben extends Arbeitsrahmen, Farbumgebung, Freistellumgebung {
  /** The picture that a media clip shows now; null while there is none. */
  bild: (clip: Clip) => Dateibild | null;
  /** Whether a clip's own picture has transparent places. */
  durchsichtig: (clip: Clip) => boolean;
}

const ebene = arbeitsflaeche();

/**
 * Draws a clip into the frame as it looks at a time of the timeline; opacity and blending apply to the whole of it.
 */
export function clipZeichnen(
  ziel: CanvasRenderingContext2D,
  clip: Clip,
  zeit: number,
  auftrag: Clipangaben,
): void {
  // Rounding may put the playhead a hair before the clip that it shows.
  const u = Math.max(0, zeit - clip.start);
  ziel.save();
  ziel.globalAlpha = deckkraftBei(clip, u);
  ziel.globalCompositeOperation = mischModus(clip.mischen).leinwand;
  clipinhaltZeichnen(ziel, clip, u, auftrag);
  ziel.restore();
}

/**
 * Draws what a clip shows at clip time `u`, as opaque as it is by itself: the colours of its looks apply to its
 * content, their layers to what the content covers.
 */
export function clipinhaltZeichnen(
  ziel: CanvasRenderingContext2D,
  clip: Clip,
  u: number,
  auftrag: Clipangaben,
): void {
  const { vorher, geteilt, auswahl, ungestanzt } = auftrag.farbansicht ?? {};
  if (ungestanzt) {
    // A key looks at the colours before the looks.
    const effekte = clip.effekte?.filter((id) => effektNach(id)?.spiegelt);
    allesZeichnen(ziel, { ...clip, farbeAus: true, ...(effekte && { effekte }) }, u, auftrag);
    return;
  }
  const ungefiltert = lookGesetzt(gezeigterLook(clip)) && { ...clip, farbeAus: true };
  const ohne = vorher || auswahl?.clipId === clip.id;
  allesZeichnen(ziel, (ohne && ungefiltert) || clip, u, auftrag);
  if (!ungefiltert || ohne || !geteilt) return;
  ziel.save();
  if (linkeHaelfte(ziel, clip, u, auftrag)) allesZeichnen(ziel, ungefiltert, u, auftrag);
  ziel.restore();
}

/** Leaves only the left half of a media clip's picture to draw on; false when it has none. */
function linkeHaelfte(ziel: Stift, clip: Clip, u: number, auftrag: Clipangaben): boolean {
  const bild = clip.type === 'media' && auftrag.bild(clip);
  if (!bild) return false;
  const { kasten, drehung } = bildlage(clip, u, auftrag.rahmen, bild.dateimasse ?? bild.masse);
  const vorher = ziel.getTransform();
  aufKasten(ziel, clip, kasten, drehung);
  ziel.beginPath();
  ziel.rect(-kasten.b / 2, -kasten.h / 2, kasten.b / 2, kasten.h);
  ziel.clip();
  ziel.setTransform(vorher);
  return true;
}

function allesZeichnen(ziel: CanvasRenderingContext2D, clip: Clip, u: number, auftrag: Clipangaben): void {
  const schichten = schichtwerte(clip);
  const inhalt = (stift: CanvasRenderingContext2D) => {
    stift.filter = schnellFarbFilter(clip, { pixel: massstab(stift), deckend: !auftrag.durchsichtig(clip) });
    const zeichnen = clip.type === 'media' ? bildZeichnen : schwebendesZeichnen;
    return zeichnen(stift, clip, u, auftrag);
  };

  ziel.save();
  if (Object.values(schichten).some((deckkraft) => deckkraft > 0)) {
    const stift = ebene(ziel.canvas.width, ziel.canvas.height);
    stift.setTransform(ziel.getTransform());
    const masse = inhalt(stift);
    stift.filter = 'none';
    if (masse) ueberlagerungenZeichnen(stift, schichten, masse);
    ziel.resetTransform();
    ziel.drawImage(stift.canvas, 0, 0);
  } else inhalt(ziel);
  ziel.restore();
}

/**
 * Both ways to draw a clip's content leave the context counting from its middle and give its size there, in pixels of
 * the frame; null when there was nothing to draw.
 */
type Inhaltszeichner = (
  stift: CanvasRenderingContext2D,
  clip: Clip,
  u: number,
  auftrag: Clipangaben,
) => Pixelmass | null;

/** Lets a context count from the middle of a media clip's picture, turned and mirrored like it. */
function aufKasten(stift: Stift, { effekte }: Clip, { x, y, b, h }: Rechteck, drehung: number): void {
  stift.translate(x + b / 2, y + h / 2);
  stift.rotate((drehung * Math.PI) / 180);
  const spiegel = effektSpiegel(effekte);
  stift.scale(spiegel.h ? -1 : 1, spiegel.v ? -1 : 1);
}

/** Longest side, in pixels, at which the whole picture of a file shows on a surface. */
function gezeigteLaenge(stift: Stift, { ausschnitt, kasten }: Bildlage, masse: Pixelmass): number {
  const vergroesserung = (kasten.b * massstab(stift)) / (ausschnitt.b * masse.b);
  return Math.max(masse.b, masse.h) * vergroesserung;
}

/** Size at which the picture of a media clip is worth having for a surface at clip time `u`. */
export function gezeigtesMass(
  stift: Stift,
  clip: Clip,
  u: Sekunden<'clip'>,
  rahmen: Pixelmass,
  masse: Pixelmass,
): Pixelmass {
  const laenge = gezeigteLaenge(stift, bildlage(clip, u, rahmen, masse), masse);
  return arbeitsgroesse(masse, sichtbaresMass(stift, laenge, Number.POSITIVE_INFINITY));
}

/** Lays the picture of a media clip into its cell. */
const bildZeichnen: Inhaltszeichner = (stift, clip, u, auftrag) => {
  const { rahmen } = auftrag;
  const von = auftrag.bild(clip);
  if (!von) return null;
  const dateimasse = von.dateimasse ?? von.masse;
  const lage = bildlage(clip, u, rahmen, dateimasse);
  const { ausschnitt, zelle, kasten, drehung } = lage;
  const arbeitsmass = sichtbaresMass(stift, gezeigteLaenge(stift, lage, dateimasse), auftrag.arbeitsmass);
  const gezeigt = Math.max(kasten.b, kasten.h) * massstab(stift);
  const ausschnittsmass = sichtbaresMass(stift, gezeigt, auftrag.arbeitsmass);
  const bild = bildRechnen({ ...von, ausschnitt }, { ...auftrag, arbeitsmass, ausschnittsmass, clip, u });
  const { quelle, masse, ausschnitt: a } = bild;

  if (clip.platz) {
    stift.beginPath();
    stift.rect(zelle.x, zelle.y, zelle.b, zelle.h);
    stift.clip();
  }
  const { b, h } = kasten;
  aufKasten(stift, clip, kasten, drehung);
  const von4 = [a.x * masse.b, a.y * masse.h, a.b * masse.b, a.h * masse.h] as const;
  stift.drawImage(quelle, ...von4, -b / 2, -h / 2, b, h);
  return kasten;
};

/** Draws a title or a sticker at its own place in the frame, cut by its masks. */
function eigenesBild(stift: Stift, { text, sticker, masken }: Clip, u: number, auftrag: Clipangaben): void {
  const { b, h } = auftrag.rahmen;
  if (text) titelInhalt(stift, text, u, b, h);
  else if (sticker) zeichneSticker(stift, sticker, b, h);
  if (!maskenAktiv(masken)) return;
  const deckung = arbeitsgroesse(auftrag.rahmen, auftrag.arbeitsmass);
  stift.globalCompositeOperation = 'destination-in';
  stift.drawImage(maskendeckung(masken!, u, deckung.b, deckung.h), 0, 0, b, h);
}

const effektflaeche = arbeitsflaeche();

/** The same after the clip's effects, in the whole frame; null without any. */
function mitEffekten(
  ziel: Stift,
  clip: Clip,
  u: number,
  skala: number,
  auftrag: Clipangaben,
): CanvasImageSource | null {
  if (!vfxAktiv(clip)) return null;
  const { b, h } = auftrag.rahmen;
  const laenge = Math.max(b, h) * massstab(ziel) * skala;
  const k = sichtbaresMass(ziel, laenge, auftrag.arbeitsmass) / Math.max(b, h);
  const masse = { b: Math.max(2, Math.round(b * k)), h: Math.max(2, Math.round(h * k)) };
  const stift = effektflaeche(masse.b, masse.h);
  stift.scale(masse.b / b, masse.h / h);
  eigenesBild(stift, clip, u, auftrag);
  const bild = { quelle: stift.canvas, masse, ausschnitt: GANZES_BILD };
  return effekteAnwenden(bild, clip, u, auftrag)?.quelle ?? null;
}

/** Lays a title or a sticker over the frame. */
const schwebendesZeichnen: Inhaltszeichner = (stift, clip, u, auftrag) => {
  const { rahmen } = auftrag;
  const { b, h } = rahmen;
  const lage = titelLage(clip, u, b, h);
  const gerechnet = mitEffekten(stift, clip, u, lage.skala, auftrag);
  const zeichnen = (ziel: Stift) => {
    ziel.save();
    titelLegen(ziel, lage);
    if (gerechnet) ziel.drawImage(gerechnet, 0, 0, b, h);
    else eigenesBild(ziel, clip, u, auftrag);
    ziel.restore();
  };
  const schlicht =
    stift.globalAlpha === 1 && stift.globalCompositeOperation === 'source-over' && stift.filter === 'none';
  if (schlicht && (gerechnet || !maskenAktiv(clip.masken))) zeichnen(stift);
  else alsEbene(stift, zeichnen);
  titelLegen(stift, lage);
  stift.translate(b / 2, h / 2);
  return rahmen;
};
