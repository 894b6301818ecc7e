import type { Pixelmass } from '../../lib/bild/zelle.ts';
import type { MaskenAlpha } from '../../lib/freistellen/maske.ts';
import { FREISTELLEN_STANDARD } from '../../lib/freistellen/standard.ts';
import type { Clip } from '../../lib/projekt/typen.ts';
import { freistellen } from '../../zeichnen/masken/freistellen.ts';
import { bildVeraltet } from './auffrischen.ts';

/** The subjects of clips without their background, as the monitor shows them: looked for one after another. */

interface Eintrag {
  /** Clip time of the picture that it was found in. */
  zeit: number;
  maske: MaskenAlpha | null;
}

/** Masks that are kept. */
export const MASKEN_GRENZE = 12;

/** Seconds by which a mask may be off: a playing clip can't have one for each frame. */
const NAH = { spielt: 0.24, steht: 0.001 };

/** By clip and settings, the one that was used last at the end. */
const masken = new Map<string, Eintrag>();
/** How often a mask was computed, found here, and thrown away since nobody wanted it any more. */
export const maskenZaehler = { gerechnet: 0, ausSpeicher: 0, verworfen: 0 };

/** The clip for which a mask is being computed, and the number of the request that wants it. */
let laufender: string | null = null;
let auftrag = 0;

function schluessel({ id, kiMaske }: Clip): string {
  const { verfahren, toleranz, weichheit, beschnitt } = { ...FREISTELLEN_STANDARD, ...kiMaske };
  // A model's mask is the same whatever its edge looks like.
  return [id, verfahren, ...(verfahren === 'einfarbig' ? [toleranz, weichheit, beschnitt] : [])].join('|');
}

const vonClip = (id: string) => [...masken.keys()].filter((name) => name.startsWith(`${id}|`));

/** Forgets the masks of a clip, also one that is still being computed. */
export function maskenVergessen(clipId: string): number {
  const namen = vonClip(clipId);
  for (const name of namen) masken.delete(name);
  if (laufender === clipId) auftrag++;
  if (namen.length) bildVeraltet();
  return namen.length;
}

/** Forgets the masks of clips that are gone. */
export function maskenAufraeumen(clipIds: ReadonlySet<string>): number {
  const namen = [...masken.keys()].filter((name) => !clipIds.has(name.slice(0, name.indexOf('|'))));
  for (const name of namen) masken.delete(name);
  return namen.length;
}

/**
 * The subject of a clip at a clip time, from the picture that its media element shows. While that is being looked for,
 * it gives the last one, and the monitor is drawn anew when the right one is there.
 */
export function kiMaskeFuerClip(
  clip: Clip,
  element: CanvasImageSource,
  masse: Pixelmass,
  zeit: number,
  spielt: boolean,
): MaskenAlpha | null {
  const name = schluessel(clip);
  const eintrag = masken.get(name);
  const nah = spielt ? NAH.spielt : NAH.steht;
  const still = element instanceof HTMLImageElement;
  if (eintrag && (still || Math.abs(eintrag.zeit - zeit) <= nah)) {
    maskenZaehler.ausSpeicher++;
    masken.delete(name);
    masken.set(name, eintrag);
  } else if (laufender === null) void suchen(clip, name, element, masse, zeit);
  // After a setting has changed the old edge is better than the whole background.
  return (eintrag ?? masken.get(vonClip(clip.id).at(-1) ?? ''))?.maske ?? null;
}

/** Whether a mask is still to come. */
export const maskeLaeuft = (): boolean => laufender !== null;

async function suchen(
  clip: Clip,
  name: string,
  element: CanvasImageSource,
  masse: Pixelmass,
  zeit: number,
): Promise<void> {
  laufender = clip.id;
  auftrag++;
  const nummer = auftrag;
  maskenZaehler.gerechnet++;
  // A model that fails leaves the clip as it is.
  const maske = await freistellen(clip, element, masse).catch(() => null);
  laufender = null;
  if (nummer === auftrag) {
    masken.delete(name);
    masken.set(name, { zeit, maske });
    for (const [aelteste] of masken) if (masken.size > MASKEN_GRENZE) masken.delete(aelteste);
  } else maskenZaehler.verworfen++;
  bildVeraltet();
}
