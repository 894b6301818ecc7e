import type { Arbeit } from '../../lib/arbeit.ts';
import { quellSignatur } from '../../lib/clip/signatur.ts';
import type { Ergebnis } from '../../lib/ergebnis.ts';
import { fehlerworte } from '../../lib/fehlerworte.ts';
import { Auswertungsgrund, FEHLER_TITEL, fehlerArtVon } from '../../lib/shorts/fehler.ts';
import type { Auswertungsart, Auswertungsfehlerart, Vorschlag } from '../../lib/shorts/typen.ts';
import { type Lauf, type Laufplatz, laufBeginnen, laufplatz } from '../lauf/lauf.ts';
import { editorStore } from '../store/store.ts';
import { type ShortsEntwurf, setShortsEntwurf, shortsStore } from './entwurf.ts';
import { type Studioquelle, studioquelle } from './quelle.ts';

/** Runs the analyses of the studio. Each has a guard of its own, so that none lets another one's stale result pass. */

const PLAETZE: Record<Auswertungsart, Laufplatz> = {
  framing: laufplatz(),
  highlights: laufplatz(),
  worte: laufplatz(),
  szenen: laufplatz(),
};

/** The analysis that was begun last, to try it again. */
let letzte: { art: Auswertungsart; fn: () => unknown } | null = null;
export const nochmalVersuchen = (): unknown => letzte?.fn();

/** Where an analysis shows that it runs. */
const LAEUFT = {
  framing: ['afLaeuft', 'afSchritt'],
  highlights: ['hlLaeuft', 'hlSchritt'],
  worte: ['hlLaeuft', 'hlSchritt'],
  szenen: ['laeuft', null],
} as const satisfies Record<Auswertungsart, readonly [keyof ShortsEntwurf, keyof ShortsEntwurf | null]>;

const stand = (art: Auswertungsart, laeuft: boolean, schritt: string | null): Partial<ShortsEntwurf> => {
  const [flagge, text] = LAEUFT[art];
  return { [flagge]: laeuft, ...(text && { [text]: schritt }) };
};

/** Tells why an analysis came to nothing. */
export function fehlerMelden(
  art: Auswertungsfehlerart,
  nochmal: Auswertungsart | null,
  text = FEHLER_TITEL[art],
): void {
  setShortsEntwurf({
    ...{ laeuft: false, hlLaeuft: false, afLaeuft: false, hlSchritt: null, afSchritt: null },
    ...{ abbrechen: false, hinweis: text, fehler: { art, text, nochmal } },
  });
}

/** Lets the studio's button end a run; gives the way to stop that. */
export const mitAbbrechen = (lauf: Pick<Lauf, 'abbrechen'>): (() => void) =>
  shortsStore.subscribe(({ abbrechen }) => abbrechen && lauf.abbrechen());

export interface Auswertungswunsch<T> {
  art: Auswertungsart;
  /** As the subject of „… wurde verworfen“. */
  was: string;
  text: string;
  /** Starts it again. */
  fn: () => unknown;
  arbeit: (quelle: Studioquelle, arbeit: Arbeit<string>) => Promise<T>;
  /** Takes the result over, if the recording is still what it was. */
  schreiben: (ergebnis: T, quelle: Studioquelle) => void;
}

export async function auswerten<T>({ art, was, text, fn, arbeit, schreiben }: Auswertungswunsch<T>) {
  const quelle = studioquelle();
  if (!quelle || shortsStore.getState()[LAEUFT[art][0]]) return;
  letzte = { art, fn };
  const { projektMarke } = editorStore.getState();
  type Ausgang = { wert: T } | { grund: unknown };
  const lauf = laufBeginnen<Ausgang>({
    was,
    clipIds: [quelle.clip.id],
    jedeZeitachse: true,
    platz: PLAETZE[art] as Laufplatz<Ausgang>,
  });
  setShortsEntwurf({ ...stand(art, true, text), hinweis: null, fehler: null, abbrechen: false });
  const abmelden = mitAbbrechen(lauf);
  const ausgang = await lauf.tun<Ausgang>(async ({ signal, melden }) => {
    const schritt = (neuer: string) => {
      melden({ text: neuer, prozent: null });
      setShortsEntwurf(stand(art, true, neuer));
    };
    schritt(text);
    try {
      return { wert: await arbeit(quelle, { signal, melden: schritt }) };
    } catch (grund) {
      signal.throwIfAborted();
      return { grund };
    }
  });
  abmelden();
  // In another project nobody waits for it.
  if (projektMarke !== editorStore.getState().projektMarke) return;
  if (!ausgang) fehlerMelden('abbruch', art);
  else if ('grund' in ausgang) grundMelden(ausgang.grund, art);
  else {
    setShortsEntwurf(stand(art, false, null));
    if (!lauf.schreiben(() => schreiben(ausgang.wert, quelle)))
      fehlerMelden('allgemein', null, PLAETZE[art].getState().fehler || undefined);
  }
}

function grundMelden(grund: unknown, art: Auswertungsart): void {
  if (grund instanceof Auswertungsgrund) fehlerMelden(grund.art, grund.nochmal ? art : null, grund.message);
  else {
    const fehlerart = fehlerArtVon(grund);
    fehlerMelden(fehlerart, art, (fehlerart === 'allgemein' && fehlerworte(grund)) || undefined);
  }
}

/** What the host has measured; ends the analysis with its words where that failed. */
export function gemessen<T extends object>(antwort: Ergebnis<T> | undefined, art: Auswertungsfehlerart): T {
  if (antwort?.ok) return antwort;
  throw new Auswertungsgrund(art, antwort?.fehler || undefined);
}

/** The file of a source; without one there is nothing to measure. */
export function pfadVon({ medium }: Studioquelle): string {
  if (!medium.path) throw new Auswertungsgrund('quelle', undefined, false);
  return medium.path;
}

/** What a proposal of the recording has to carry to be one. */
export const signaturVon = ({ ganze }: Studioquelle): string => quellSignatur(ganze);

/** The proposals that were found in a recording as it is now. */
export function vorschlaegeVon(quelle: Studioquelle, alle: readonly Vorschlag[] | null): Vorschlag[] {
  const signatur = signaturVon(quelle);
  return (alle ?? []).filter(({ quellSignatur }) => quellSignatur === signatur);
}
