import { prozentText } from '../anzeige/werte.ts';
import { kurzeZahl } from '../anzeige/zahlen.ts';
import { menge } from '../aussagen/muster.ts';
import type { Schnittvorgabe, Zeitraum } from '../projekt/plantypen.ts';
import type { Zeitbezug } from '../sekunden.ts';
import { istFuelllaut } from '../sprache/fuellstellen.ts';

/** How the director cuts each kind of video. */
export const VORGABEN: readonly Schnittvorgabe[] = [
  {
    id: 'tutorial',
    name: 'Tutorial',
    hinweis: 'ruhig, lässt atmen',
    fuellHart: false,
    minPause: 0.6,
    pausenLuft: 0.18,
    randLuft: 0.18,
    pausenBleiben: 2,
    schnittZiel: 9,
    zoomProMinute: 1,
    zoomStaerke: 1.04,
    zoomDauer: 1.6,
    zoomEng: 0,
    uebergaenge: 'schnitt',
    hookPflicht: false,
    brollMindestens: 2,
    brollSprecherErst: 6,
    brollAnteil: 0.35,
    musikLufs: null,
    musikHebung: 0,
    untertitelHervor: false,
  },
  {
    id: 'produkt',
    name: 'Produktvideo',
    hinweis: 'Hook, Detail-Zooms',
    fuellHart: false,
    minPause: 0.3,
    pausenLuft: 0.1,
    randLuft: 0.1,
    pausenBleiben: 1,
    schnittZiel: 5,
    zoomProMinute: 6,
    zoomStaerke: 1.07,
    zoomDauer: 0.9,
    zoomEng: 0.06,
    uebergaenge: 'gezielt',
    hookPflicht: true,
    brollMindestens: 1.2,
    brollSprecherErst: 4,
    brollAnteil: 0.5,
    musikLufs: -19,
    musikHebung: 3,
    untertitelHervor: true,
  },
  {
    id: 'social',
    name: 'Social / Werbung',
    hinweis: 'schnell, harter Hook',
    fuellHart: true,
    minPause: 0.16,
    pausenLuft: 0.05,
    randLuft: 0.04,
    pausenBleiben: 0,
    schnittZiel: 2.5,
    zoomProMinute: 14,
    zoomStaerke: 1.12,
    zoomDauer: 0.4,
    zoomEng: 0.04,
    uebergaenge: 'gezielt',
    hookPflicht: true,
    brollMindestens: 0.8,
    brollSprecherErst: 1.5,
    brollAnteil: 0.6,
    musikLufs: -14,
    musikHebung: 4,
    untertitelHervor: true,
  },
  {
    id: 'vlog',
    name: 'Vlog',
    hinweis: 'mittleres Tempo',
    fuellHart: false,
    minPause: 0.35,
    pausenLuft: 0.12,
    randLuft: 0.12,
    pausenBleiben: 1,
    schnittZiel: 6,
    zoomProMinute: 4,
    zoomStaerke: 1.06,
    zoomDauer: 1.1,
    zoomEng: 0,
    uebergaenge: 'schnitt',
    hookPflicht: false,
    brollMindestens: 1.5,
    brollSprecherErst: 4,
    brollAnteil: 0.4,
    musikLufs: -21,
    musikHebung: 2,
    untertitelHervor: true,
  },
];

/** The preset that a new ad begins with. */
export const VORGABE_VORGEWAEHLT = 'produkt';

/** The preset of an id, else the one to begin with. */
export const vorgabe = (id?: string | null): Schnittvorgabe =>
  VORGABEN.find((eine) => eine.id === id) ?? vorgabe(VORGABE_VORGEWAEHLT);

/** Words that only a hard cut takes out: they can also begin a sentence. */
export const WEICHE_FUELLWOERTER = menge(
  'also eigentlich quasi irgendwie sozusagen halt ja genau einfach eben',
);

/**
 * What the search for pauses shall look for: bare silence, up to the words. The air at its edges stays when it is cut.
 */
export const stilleOptionen = ({ minPause }: Schnittvorgabe) => ({ minPause, luft: 0, anWorten: false });

/** Which pauses are cut; the longest ones of a minute stay, so that the speaker breathes. A short take needs none. */
export function pausenAuswahl<A extends Zeitbezug>(
  pausen: readonly Zeitraum<A>[],
  { pausenBleiben }: Schnittvorgabe,
  dauer: number,
): { raus: Zeitraum<A>[]; bleiben: Zeitraum<A>[] } {
  const anzahl = Math.round((pausenBleiben * dauer) / 60);
  const laengste = new Set(pausen.toSorted((a, b) => b.bis - b.von - (a.bis - a.von)).slice(0, anzahl));
  return {
    raus: pausen.filter((pause) => !laengste.has(pause)),
    bleiben: pausen.filter((pause) => laengste.has(pause)),
  };
}

/** Whether the rough cut takes a word out. */
export const fuellwortRaus = (wort: string, { fuellHart }: Schnittvorgabe): boolean =>
  istFuelllaut(wort) || (fuellHart && WEICHE_FUELLWOERTER.has(wort.toLowerCase().replace(/\P{L}/gu, '')));

/** A preset as the user reads it. */
export function vorgabeInWorten(vorgabe: Schnittvorgabe): string[] {
  const { pausenBleiben, fuellHart, schnittZiel, zoomProMinute, zoomStaerke, zoomEng } = vorgabe;
  const tiefe = `+${prozentText(zoomStaerke - 1)}`;
  return [
    pausenBleiben === 0
      ? 'Jede Sprechpause wird entfernt.'
      : `Die ${pausenBleiben === 1 ? 'längste Pause' : `${pausenBleiben} längsten Pausen`} je Minute bleiben stehen — dort wird geatmet.`,
    fuellHart
      ? 'Füllwörter raus, auch „also" und „eigentlich".'
      : '„Äh" und „ähm" raus. „Also" bleibt — das kann ein Satzanfang sein.',
    `Ein Ausschnitt ist im Schnitt rund ${kurzeZahl(schnittZiel)} Sekunden lang.`,
    zoomProMinute <= 1
      ? `Zooms nur selten und sanft (${tiefe}).`
      : `Rund ${zoomProMinute} Zooms je Minute, ${tiefe}${zoomEng > 0 ? ' — auf Produktaufnahmen enger.' : '.'}`,
    vorgabe.uebergaenge === 'schnitt'
      ? 'Harte Schnitte, keine Blenden.'
      : 'Blenden nur beim Wechsel der Quelle.',
    vorgabe.hookPflicht && 'Ohne Hook wird nicht gebaut.',
    vorgabe.musikLufs === null
      ? 'Keine Musik.'
      : `Musik auf ${vorgabe.musikLufs} LUFS unter die Sprache, am Hook ${vorgabe.musikHebung} dB lauter.`,
    vorgabe.untertitelHervor && 'Untertitel Wort für Wort hervorgehoben.',
  ].filter((satz) => typeof satz === 'string');
}
