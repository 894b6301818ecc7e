import { atempausen } from '../../lib/atempausen.ts';
import { maskenAnimiert, punkteBei } from '../../lib/bild/masken.ts';
import { titelLage } from '../../lib/bild/titel.ts';
import type { Pixelmass } from '../../lib/bild/zelle.ts';
import { schichtwerte } from '../../lib/effekte/schichtwerte.ts';
import { vfxBewegt } from '../../lib/effekte/vfxkette.ts';
import { zeichenbeginn } from '../../lib/export/zeichenbeginn.ts';
import type { TextStil } from '../../lib/projekt/stile.ts';
import type { Clip, Projekteinstellungen } from '../../lib/projekt/typen.ts';
import { clipDauer } from '../../lib/tempo/dauer.ts';
import { textAnimHoechstens } from '../../lib/text/einheiten.ts';
import { hervorBrauchbar, hervorIndex } from '../../lib/text/hervorhebung.ts';
import { titelRahmen } from '../../lib/text/rahmen.ts';
import {
  ausschnittPng,
  type Bildkasten,
  gezeichneterKasten,
  kastenPng,
  LEERER_KASTEN,
} from '../ausschnitt.ts';
import { maskeAufLeinwand } from '../masken/masken.ts';
import { arbeitsgroesse } from './arbeitsmass.ts';
import { clipinhaltZeichnen } from './clip.ts';

/** What an export gets drawn: titles and stickers, which FFmpeg then only lays over the film, and the masks of clips. */

/**
 * Names what a title or sticker looks like at a clip time, apart from its opacity: times with the same name show the
 * same picture.
 */
function aussehen(clip: Clip): (u: number) => string {
  const laeuft = schichtwerte(clip).koernung > 0 || vfxBewegt(clip);
  const text: Partial<TextStil> = clip.text ?? {};
  const aufgebaut = textAnimHoechstens(text);
  // Without an animator a word can light up while it is said.
  const wort = (u: number) => (!aufgebaut && hervorBrauchbar(text) ? hervorIndex(text, u) : -1);
  return (u) =>
    laeuft || u + (text.animatorAb ?? 0) < aufgebaut
      ? String(u)
      : JSON.stringify([titelLage(clip, u, 1, 1), wort(u), umrisse(clip, u)]);
}

/** The outlines of a clip's masks at a clip time. */
const umrisse = ({ masken = [] }: Clip, u: number) => masken.map((maske) => punkteBei(maske, u));

/** A function that remembers its last result while the name of its argument stays the same. */
function solangeGleich<T>(name: (u: number) => string, tun: (u: number) => T): (u: number) => T {
  let letztes: { name: string; wert: T } | null = null;
  return (u) => {
    const neuer = name(u);
    if (letztes?.name !== neuer) letztes = { name: neuer, wert: tun(u) };
    return letztes.wert;
  };
}

/** Clip time of one of the pictures that are drawn frame by frame. */
const zeichenzeit = (clip: Clip, nummer: number, fps: number) =>
  Math.max(0, zeichenbeginn(clip, fps) + nummer / fps);

/** A title or sticker as an export lays it over the film: finished but for its opacity and blending. */
export interface Titelfolge {
  /** Pixels of the output that it covers. */
  kasten: Bildkasten;
  /** One picture when it stands still, otherwise one for each frame from its first. */
  anzahl: number;
  /** PNG data address of one of them. */
  bild: (nummer: number) => string;
}

/** How much smaller a moving title is drawn to see where it gets. */
const VERKLEINERUNG = 8;

type Ausgabe = Pick<Projekteinstellungen, 'width' | 'height' | 'fps'>;

/** Prepares the pictures of a title or sticker for an output. Its fonts must be there (`schriftenLaden`). */
export async function titelfolge(
  clip: Clip,
  projekt: Projekteinstellungen,
  ausgabe: Ausgabe,
  signal?: AbortSignal,
): Promise<Titelfolge> {
  const { breite, hoehe, faktor } = titelRahmen(projekt, ausgabe.width, ausgabe.height);
  const auftrag = {
    rahmen: { b: breite, h: hoehe },
    bild: () => null,
    durchsichtig: () => true,
    quellfarbe: () => undefined,
    arbeitsmass: Math.max(ausgabe.width, ausgabe.height),
  };
  const zeichnen = (u: number) => (stift: CanvasRenderingContext2D) =>
    clipinhaltZeichnen(stift, clip, u, auftrag);
  const name = aussehen(clip);
  const anzahl = Math.ceil(clipDauer(clip) * ausgabe.fps);
  const zeiten = Array.from({ length: anzahl }, (_, nummer) => zeichenzeit(clip, nummer, ausgabe.fps));
  if (zeiten.every((u) => name(u) === name(0))) {
    const { png, kasten } = ausschnittPng(breite, hoehe, faktor, zeichnen(0));
    return { kasten, anzahl: 1, bild: () => png };
  }
  const klein = solangeGleich(name, (u) =>
    gezeichneterKasten(breite, hoehe, faktor / VERKLEINERUNG, zeichnen(u)),
  );
  const kaesten: Bildkasten[] = [];
  const atmen = atempausen();
  for (const u of zeiten) {
    const einer = klein(u);
    if (einer) kaesten.push(einer);
    await atmen();
    signal?.throwIfAborted();
  }
  const kasten = kaesten.length ? umschliessend(kaesten, ausgabe) : LEERER_KASTEN;
  const bild = solangeGleich(name, (u) => kastenPng(kasten, faktor, zeichnen(u)));
  return { kasten, anzahl, bild: (nummer) => bild(zeiten[nummer]!) };
}

/** The pixels of the output that small pictures cover together. */
function umschliessend(kaesten: readonly Bildkasten[], { width, height }: Ausgabe): Bildkasten {
  const links = Math.min(...kaesten.map(({ x }) => x));
  const oben = Math.min(...kaesten.map(({ y }) => y));
  const rechts = Math.max(...kaesten.map(({ x, b }) => x + b));
  const unten = Math.max(...kaesten.map(({ y, h }) => y + h));
  const [x, y] = [links * VERKLEINERUNG, oben * VERKLEINERUNG];
  return {
    x,
    y,
    b: Math.min(width, rechts * VERKLEINERUNG) - x,
    h: Math.min(height, unten * VERKLEINERUNG) - y,
  };
}

/** Longest side at which masks are drawn. Those that move take a picture for each frame. */
const MASKENMASS = { steht: 1920, bewegt: 960 };

/**
 * What the masks of a clip leave of a picture of some size, white on black: one picture when they stand still, otherwise
 * one for each frame from its first, as PNG data addresses.
 */
export function maskenfolge(clip: Clip, masse: Pixelmass, fps: number): Omit<Titelfolge, 'kasten'> {
  const bewegt = maskenAnimiert(clip.masken);
  const { b, h } = arbeitsgroesse(masse, MASKENMASS[bewegt ? 'bewegt' : 'steht']);
  const leinwand = document.createElement('canvas');
  const bild = solangeGleich(
    (u) => JSON.stringify(umrisse(clip, u)),
    (u) => {
      maskeAufLeinwand(leinwand, clip.masken ?? [], u, b, h);
      return leinwand.toDataURL();
    },
  );
  const anzahl = bewegt ? Math.ceil(clipDauer(clip) * fps) : 1;
  return { anzahl, bild: (nummer) => bild(zeichenzeit(clip, nummer, fps)) };
}
