import { velmo } from '../../bruecke/zugang.ts';
import { fileUrl } from '../../lib/medien/adresse.ts';
import type { Schriftenstand, Schriftfamilie, Schriftschnitt } from '../../lib/schriften/typen.ts';
import { schriftfamilien } from '../../lib/text/schriftliste.ts';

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
/** The newest load, pending or done; everyone who waits for the fonts shares it. */
let gemerkteSchriften: Promise<Schriftenstand> | null = null;
let ladungen = 0;
const geladeneSchnitte = new Set<string>();
const schriftHoerer = new Set<Hoerer>();
const schriftMessungen = new Map<string, boolean>();

export const schriftStand = (): Schriftenstand => schriftZustand;
export const eigeneFamilien = (): Schriftfamilie[] => schriftZustand.familien;

/** Waits until the user's fonts can be drawn. `neu` reads the folders again. */
export function schriftenBereit(neu = false): Promise<Schriftenstand> {
  return gemerkteSchriften && !neu ? gemerkteSchriften : laden(async () => velmo?.schriftListe());
}

function laden(holen: () => Promise<Schriftenstand | null | undefined>): Promise<Schriftenstand> {
  const nummer = ++ladungen;
  gemerkteSchriften = (async () => {
    let stand: Schriftenstand;
    try {
      stand = (await holen()) ?? schriftZustand;
    } catch {
      return schriftZustand;
    }
    const [familien] = await Promise.all([
      Promise.all(stand.familien.map(familieLaden)),
      Promise.allSettled(Array.from(document.fonts, (schnitt) => schnitt.load())),
    ]);
    // Folders have changed since; what is newer decides.
    if (nummer !== ladungen) return gemerkteSchriften!;
    schriftZustand = { ...stand, familien: familien.filter(({ schnitte }) => schnitte.length) };
    schriftMessungen.clear();
    for (const hoerer of schriftHoerer) {
      try {
        hoerer(schriftZustand);
      } catch (fehler) {
        reportError(fehler);
      }
    }
    return schriftZustand;
  })();
  return gemerkteSchriften;
}

/** A family with those of its faces that can be drawn. */
async function familieLaden(familie: Schriftfamilie): Promise<Schriftfamilie> {
  const da = await Promise.all(familie.schnitte.map((schnitt) => schriftLaden(familie.familie, schnitt)));
  return { ...familie, schnitte: familie.schnitte.filter((_, i) => da[i]) };
}

async function schriftLaden(familie: string, { datei, gewicht, kursiv }: Schriftschnitt): Promise<boolean> {
  const schluessel = `${familie}|${gewicht}|${kursiv ? 'i' : 'n'}`;
  if (geladeneSchnitte.has(schluessel)) return true;
  try {
    const schnitt = new FontFace(familie, `url(${JSON.stringify(fileUrl(datei))})`, {
      weight: String(gewicht),
      style: kursiv ? 'italic' : 'normal',
    });
    document.fonts.add(await schnitt.load());
    geladeneSchnitte.add(schluessel);
    return true;
  } catch {
    return false;
  }
}

/** Lets the user choose a folder of fonts; gives the fonts after that, also when nothing was chosen. */
export async function ordnerWaehlen(): Promise<Schriftenstand> {
  const stand = await velmo?.schriftOrdnerWaehlen();
  return laden(async () => stand ?? velmo?.schriftListe());
}

/** Forgets a folder of fonts; the files stay where they are. */
export async function ordnerEntfernen(pfad: string): Promise<Schriftenstand> {
  const stand = await velmo?.schriftOrdnerWeg(pfad);
  return laden(async () => stand);
}

/** Calls back after every load of the fonts; gives the way to end that. */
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
  if (!name?.trim() || schriftZustand.familien.some(({ familie }) => familie === name)) return true;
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
