import type { Pixelmass } from '../../lib/bild/zelle.ts';
import type { MaskenAlpha } from '../../lib/freistellen/maske.ts';
import { FREISTELLEN_STANDARD } from '../../lib/freistellen/standard.ts';
import type { Clip } from '../../lib/projekt/typen.ts';
import { freistellen } from '../../zeichnen/masken/freistellen.ts';
import { bildVeraltet } from './auffrischen.ts';

/** The subjects of clips without their background, as the monitor shows them: looked for one after another. */

/** A mask and the clip time of the picture that it was found in. */
interface Eintrag {
  zeit: number;
  maske: MaskenAlpha | null;
}

/** Masks that are kept. */
const HOECHSTENS = 12;

/** Seconds by which a mask may be off: a playing clip can't have one for each frame. */
const NAH = { spielt: 0.24, steht: 0.001 };

/** By clip, file and settings, the one that was used last at the end. */
const masken = new Map<string, Eintrag>();

let laeuft = false;

/** Whether a mask is still to come. */
export const maskeLaeuft = (): boolean => laeuft;

function schluessel({ id, kiMaske }: Clip, { currentSrc }: HTMLImageElement | HTMLVideoElement): string {
  const { verfahren, toleranz, weichheit, beschnitt } = { ...FREISTELLEN_STANDARD, ...kiMaske };
  return [id, currentSrc, verfahren, toleranz, weichheit, beschnitt].join('|');
}

/** Forgets the masks of clips that are gone. */
export function maskenAufraeumen(clipIds: ReadonlySet<string>): void {
  for (const name of masken.keys()) if (!clipIds.has(name.slice(0, name.indexOf('|')))) masken.delete(name);
}

/**
 * The subject of a clip at a clip time, from the picture that its media element shows. While that is being looked for,
 * it gives the last one, and the monitor is drawn anew when the right one is there.
 */
export function kiMaskeFuerClip(
  clip: Clip,
  element: HTMLImageElement | HTMLVideoElement,
  masse: Pixelmass,
  zeit: number,
  spielt: boolean,
): MaskenAlpha | null {
  const name = schluessel(clip, element);
  const eintrag = masken.get(name);
  const nah = spielt ? NAH.spielt : NAH.steht;
  const gilt = eintrag && (element instanceof HTMLImageElement || Math.abs(eintrag.zeit - zeit) <= nah);
  if (gilt) merken(name, eintrag);
  else if (!laeuft) void suchen(clip, name, element, masse, zeit);
  // After a setting has changed the old edge is better than the whole background.
  const letzter = [...masken.keys()].findLast((einer) => einer.startsWith(`${clip.id}|`));
  return (eintrag ?? masken.get(letzter ?? ''))?.maske ?? null;
}

function merken(name: string, eintrag: Eintrag): void {
  masken.delete(name);
  masken.set(name, eintrag);
  const [aelteste] = masken.keys();
  if (masken.size > HOECHSTENS) masken.delete(aelteste!);
}

async function suchen(
  clip: Clip,
  name: string,
  element: CanvasImageSource,
  masse: Pixelmass,
  zeit: number,
): Promise<void> {
  // One at a time, so that no late one can take the place of a newer one.
  laeuft = true;
  // A model that fails leaves the clip as it is.
  const maske = await freistellen(clip, element, masse).catch(() => null);
  laeuft = false;
  merken(name, { zeit, maske });
  bildVeraltet();
}
