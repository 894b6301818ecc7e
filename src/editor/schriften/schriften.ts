import { velmo } from '../../bruecke/zugang.ts';
import { fileUrl } from '../../lib/medien/adresse.ts';
import type { TextStil } from '../../lib/projekt/stile.ts';
import type { Schriftenstand, Schriftfamilie, Schriftschnitt } from '../../lib/schriften/typen.ts';
import { schriftangabe, schriftfamilien } from '../../lib/text/schriftliste.ts';
import { textStilNormal } from '../../lib/text/stil.ts';

/** Families that every title may choose, besides the user's own. */
export const SYSTEM_SCHRIFTEN = [
  'Inter',
  'Arial',
  'Helvetica',
  'Georgia',
  'Times New Roman',
  'Courier New',
  'Impact',
  'Verdana',
  'Trebuchet MS',
] as const;

/** Wide and narrow characters, so that hardly two fonts give it the same width. */
const SCHRIFT_PRUEFTEXT = 'MWilm@1iI0OwWmM';

type Hoerer = (stand: Schriftenstand) => void;

let schriftZustand: Schriftenstand = { ordner: [], familien: [], anzahl: 0 };
/** The newest reading of the folders, pending or done; everyone who waits for the fonts shares it. */
let gemerkteSchriften: Promise<Schriftenstand> | null = null;
let lesungen = 0;
/** By file. The browser reads a file when something is first drawn in it, so a folder may hold thousands. */
const schriftSchnitte = new Map<string, FontFace>();
const schriftHoerer = new Set<Hoerer>();
const schriftMessungen = new Map<string, boolean>();

export const schriftStand = (): Schriftenstand => schriftZustand;
export const eigeneFamilien = (): Schriftfamilie[] => schriftZustand.familien;

/** Waits until every title can name the user's fonts. `neu` reads the folders again. */
export function schriftenBereit(neu = false): Promise<Schriftenstand> {
  return gemerkteSchriften && !neu ? gemerkteSchriften : lesen(async () => velmo?.schriftListe());
}

function lesen(holen: () => Promise<Schriftenstand | null | undefined>): Promise<Schriftenstand> {
  const nummer = ++lesungen;
  document.fonts.onloadingdone = document.fonts.onloadingerror = () => setzen(schriftZustand);
  gemerkteSchriften = (async () => {
    const stand = await holen().catch(() => null);
    // Folders have changed since; what is newer decides.
    if (nummer !== lesungen) return gemerkteSchriften!;
    if (stand) {
      for (const { familie, schnitte } of stand.familien)
        for (const schnitt of schnitte) schriftAnmelden(familie, schnitt);
      setzen(stand);
    }
    return schriftZustand;
  })();
  return gemerkteSchriften;
}

function schriftAnmelden(familie: string, { datei, gewicht, kursiv }: Schriftschnitt): void {
  const bisher = schriftSchnitte.get(datei);
  if (bisher && bisher.status !== 'error') return;
  if (bisher) document.fonts.delete(bisher);
  const schnitt = new FontFace(familie, `url(${JSON.stringify(fileUrl(datei))})`, {
    weight: String(gewicht),
    style: kursiv ? 'italic' : 'normal',
  });
  document.fonts.add(schnitt);
  schriftSchnitte.set(datei, schnitt);
}

/** False once a file has turned out to be no font. */
const brauchbar = ({ datei }: Schriftschnitt) => schriftSchnitte.get(datei)?.status !== 'error';

/** Takes over a state without the files that are no fonts, and tells everyone. */
function setzen(stand: Schriftenstand): void {
  const familien = stand.familien
    .map((familie) => ({ ...familie, schnitte: familie.schnitte.filter(brauchbar) }))
    .filter(({ schnitte }) => schnitte.length > 0);
  schriftZustand = { ...stand, familien };
  schriftMessungen.clear();
  for (const hoerer of schriftHoerer) {
    try {
      hoerer(schriftZustand);
    } catch (fehler) {
      reportError(fehler);
    }
  }
}

/**
 * Reads the fonts of some titles, so that already the next drawing has them, and gives those that are missing on
 * this computer. Whoever draws titles for a file waits for this first.
 */
export async function titelSchriften(stile: readonly Partial<TextStil>[]): Promise<string[]> {
  await schriftenBereit();
  await Promise.allSettled(
    stile.map((stil) => {
      const voll = textStilNormal(stil);
      return document.fonts.load(schriftangabe(voll, voll.size), voll.content);
    }),
  );
  return fehlende(stile.map(({ font }) => font));
}

/** Lets the user choose a folder of fonts; gives the fonts after that, also when nothing was chosen. */
export async function ordnerWaehlen(): Promise<Schriftenstand> {
  const stand = await velmo?.schriftOrdnerWaehlen();
  return lesen(async () => stand ?? velmo?.schriftListe());
}

/** Forgets a folder of fonts; the files stay where they are. */
export async function ordnerEntfernen(pfad: string): Promise<Schriftenstand> {
  const stand = await velmo?.schriftOrdnerWeg(pfad);
  return lesen(async () => stand);
}

/** Calls back whenever a title may look different by its font; gives the way to end that. */
export function aufAenderung(hoerer: Hoerer): () => void {
  schriftHoerer.add(hoerer);
  return () => schriftHoerer.delete(hoerer);
}

/** Everything that a font choice offers, the user's own families first. */
export const alleSchriften = (): { name: string; eigen: boolean }[] => [
  ...schriftZustand.familien.map(({ familie }) => ({ name: familie, eigen: true })),
  ...SYSTEM_SCHRIFTEN.map((name) => ({ name, eigen: false })),
];

/** Whether a font can be drawn on this computer. */
export function schriftDa(name: string | undefined): boolean {
  if (!name?.trim()) return true;
  const eigene = schriftZustand.familien.find(({ familie }) => familie === name);
  if (eigene?.schnitte.some(brauchbar)) return true;
  const bekannt = schriftMessungen.get(name);
  if (bekannt !== undefined) return bekannt;
  const da = anDerBreiteErkannt(name);
  schriftMessungen.set(name, da);
  return da;
}

/** A missing font is drawn in the next one of its list, and so as wide as that. */
function anDerBreiteErkannt(name: string): boolean {
  const stift = new OffscreenCanvas(1, 1).getContext('2d')!;
  const breite = (familien: string) => {
    stift.font = `72px ${familien}`;
    return stift.measureText(SCHRIFT_PRUEFTEXT).width;
  };
  return ['serif', 'monospace'].some(
    (gattung) => Math.abs(breite(`${schriftfamilien(name)}, ${gattung}`) - breite(gattung)) > 0.01,
  );
}

/** Those of some fonts that can't be drawn on this computer, each once. */
export const fehlende = (namen: readonly (string | undefined)[]): string[] =>
  [...new Set(namen)].filter((name): name is string => !schriftDa(name));
