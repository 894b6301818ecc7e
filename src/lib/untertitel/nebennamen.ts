import { type Textkasten, textKasten } from '../bild/textlage.ts';
import type { Clip, Projekt } from '../projekt/typen.ts';
import { clipEnde } from '../tempo/dauer.ts';
import { sichtbareUntertitel } from './sprachen.ts';

/** Names and subtitles both belong at the lower edge. Whichever comes second stands above the other. */

/** Share of the frame's height that stays free between them; a name's bar is higher than its text. */
const ABSTAND = 0.035;

/** Nothing moves above this height: a title up there is no name. */
const HOECHSTENS = 0.4;

const trifft = (a: Textkasten, b: Textkasten) =>
  Math.abs(a.x - b.x) < (a.b + b.b) / 2 && Math.abs(a.y - b.y) < (a.h + b.h) / 2 + ABSTAND;

/** By how much texts move, in shares of the frame's height, to stand above those that are there: 0, or less. */
function hinauf(neue: readonly Textkasten[], alte: readonly Textkasten[]): number {
  if (!neue.some((einer) => alte.some((anderer) => trifft(einer, anderer)))) return 0;
  const unten = Math.max(...neue.map(({ y, h }) => y + h / 2));
  const oben = Math.min(...alte.map(({ y, h }) => y - h / 2));
  const weg = oben - ABSTAND - unten;
  return Math.min(...neue.map(({ y, h }) => y - h / 2)) + weg < HOECHSTENS ? 0 : weg;
}

const zugleichMit = (clips: readonly Clip[]) => (anderer: Clip) =>
  clips.some((clip) => clip.start < clipEnde(anderer) && clipEnde(clip) > anderer.start);

/** A clip that was moved up. */
function hoeher(clip: Clip, weg: number): Clip {
  const { text, sticker } = clip;
  if (!weg) return clip;
  if (sticker) return { ...clip, sticker: { ...sticker, y: sticker.y + weg } };
  return text ? { ...clip, text: { ...text, y: (text.y ?? 0.5) + weg } } : clip;
}

const kaesten = (clips: readonly Clip[], { width, height }: Projekt['settings']) =>
  clips.filter(({ text }) => text).map((clip) => textKasten(clip, width, height));

/** The parts of a name, above the subtitles that show with it. */
export function nameUeberUntertiteln(projekt: Projekt, teile: readonly Clip[]): Clip[] {
  const zeilen = sichtbareUntertitel(projekt).filter(zugleichMit(teile));
  const weg = zeilen.length ? hinauf(kaesten(teile, projekt.settings), kaesten(zeilen, projekt.settings)) : 0;
  return teile.map((teil) => hoeher(teil, weg));
}

/** Subtitles, each above the titles that show with it. */
export function untertitelUeberNamen(projekt: Projekt, zeilen: readonly Clip[]): Clip[] {
  const titel = projekt.clips.filter(
    ({ text, istUntertitel, disabled }) => text && !istUntertitel && !disabled,
  );
  return zeilen.map((zeile) => {
    const zugleich = titel.filter(zugleichMit([zeile]));
    if (!zugleich.length) return zeile;
    return hoeher(zeile, hinauf(kaesten([zeile], projekt.settings), kaesten(zugleich, projekt.settings)));
  });
}
