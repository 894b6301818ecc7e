import { createStore } from 'zustand/vanilla';
import { begrenzt } from '../../lib/begrenzt.ts';
import { fehlerworte } from '../../lib/fehlerworte.ts';
import type { MaskenAlpha } from '../../lib/freistellen/maske.ts';
import { FREISTELLEN_STANDARD } from '../../lib/freistellen/standard.ts';
import type { Clip } from '../../lib/projekt/typen.ts';
import { bildmasse } from '../../zeichnen/groesse.ts';
import { freistellen, maskenbild } from '../../zeichnen/masken/freistellen.ts';
import { einstellungsStore } from '../programm/einstellungsstand.ts';
import { editorStore } from '../store/store.ts';
import { bildVeraltet } from './auffrischen.ts';
import { gezeigteSekunde, istVideo, type Medienelement } from './elementbild.ts';

/** The subjects of clips without their background, as the monitor shows them. */

/** A mask, and the picture in which it was found. */
interface Eintrag {
  datei: string;
  /** How it was looked for. */
  wie: string;
  /** Second of the file. */
  zeit: number;
  maske: MaskenAlpha;
}

/** Masks that are kept. */
const HOECHSTENS = 12;

/** Seconds by which a mask may be off while nothing moves. */
const GENAU = 0.001;
/**
 * The same for a playing clip, which can't have a mask for each frame: twice the time that finding one takes, so that
 * half of the machine's time is left for playing.
 */
const SPIELRAUM = { mindestens: 1 / 12, hoechstens: 0.24 };
let spielraum = SPIELRAUM.hoechstens;

/** The one that was used last at the end. */
let masken: readonly Eintrag[] = [];

/** Clips whose subject is being looked for: one picture each, or a playing clip would leave the others without any. */
const gesucht = new Set<string>();
/**
 * Why backgrounds stay, by the way in which subjects were looked for. A model that is missing or unwanted isn't asked
 * for again and again, but only when there is hope.
 */
export const freistellfehlerStore = createStore<Readonly<Record<string, string>>>()(() => ({}));

/** Looks for subjects again that weren't found. */
export function freistellungNeuVersuchen(): void {
  if (Object.keys(freistellfehlerStore.getState()).length === 0) return;
  freistellfehlerStore.setState({}, true);
  bildVeraltet();
}
einstellungsStore.subscribe(freistellungNeuVersuchen);
editorStore.subscribe((neu, alt) => {
  if (neu.projektMarke !== alt.projektMarke) freistellungNeuVersuchen();
});
globalThis.addEventListener?.('online', freistellungNeuVersuchen);

/** Whether a mask is still to come. */
export const maskeLaeuft = (): boolean => gesucht.size > 0;

/** How a clip's subject is looked for. A model looks the same whatever the edge: that is formed afterwards. */
export function suchweise({ kiMaske }: Clip): string {
  const { verfahren, toleranz, weichheit, beschnitt } = { ...FREISTELLEN_STANDARD, ...kiMaske };
  return verfahren === 'einfarbig' ? [verfahren, toleranz, weichheit, beschnitt].join('|') : verfahren;
}

/** The picture that an element shows now. */
const gezeigtes = (element: Medienelement) => ({
  datei: element.currentSrc,
  zeit: istVideo(element) ? (gezeigteSekunde(element) ?? element.currentTime) : 0,
});

/**
 * The subject of a clip in the picture that its media element shows. While that is being looked for, it gives the
 * nearest one that is known, and the monitor is drawn anew when the right one is there.
 */
export function kiMaskeFuerClip(clip: Clip, element: Medienelement, spielt: boolean): MaskenAlpha | null {
  const wie = suchweise(clip);
  const { datei, zeit } = gezeigtes(element);
  const abstand = (eintrag: Eintrag) => Math.abs(eintrag.zeit - zeit);
  const naechste = (unter: readonly Eintrag[]) => [...unter].sort((a, b) => abstand(a) - abstand(b))[0];

  // After a setting has changed the old edge is better than the whole background.
  const ihre = masken.filter((eintrag) => eintrag.datei === datei);
  const eintrag = naechste(ihre.filter((einer) => einer.wie === wie)) ?? naechste(ihre);
  if (eintrag?.wie === wie && abstand(eintrag) <= (spielt ? spielraum : GENAU)) {
    maskenZaehler.ausSpeicher++;
    merken(eintrag);
  } else if (!gesucht.has(clip.id) && !freistellfehlerStore.getState()[wie]) void suchen(clip, element, wie);
  return eintrag?.maske ?? null;
}

function merken(eintrag: Eintrag): void {
  masken = [...masken.filter((einer) => einer !== eintrag), eintrag].slice(-HOECHSTENS);
}

/** Masks that were looked for, and pictures for which one was there. None is dropped: each belongs to its picture. */
export const maskenZaehler = { gerechnet: 0, ausSpeicher: 0, verworfen: 0 };

export function zaehlerNull(): true {
  Object.assign(maskenZaehler, { gerechnet: 0, ausSpeicher: 0, verworfen: 0 });
  return true;
}

/** Lets the page draw and take the user's events between two pieces of work. */
const pause = () => new Promise((weiter) => setTimeout(weiter));

async function suchen(clip: Clip, element: Medienelement, wie: string): Promise<void> {
  gesucht.add(clip.id);
  maskenZaehler.gerechnet++;
  try {
    // What the element shows after the pause counts.
    await pause();
    const masse = bildmasse(element);
    if (!masse.b) return;
    const bild = gezeigtes(element);
    const beginn = performance.now();
    const maske = await freistellen(clip, element, masse);
    await pause();
    maskenbild(maske, clip);
    const dauer = (performance.now() - beginn) / 1000;
    spielraum = begrenzt(2 * dauer, SPIELRAUM.mindestens, SPIELRAUM.hoechstens);
    merken({ ...bild, wie, maske });
  } catch (fehler) {
    freistellfehlerStore.setState({ [wie]: fehlerworte(fehler) });
  } finally {
    gesucht.delete(clip.id);
    bildVeraltet();
  }
}
