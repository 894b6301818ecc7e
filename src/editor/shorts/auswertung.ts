import type { Arbeit } from '../../lib/arbeit.ts';
import { quellSignatur } from '../../lib/clip/signatur.ts';
import type { Ergebnis } from '../../lib/ergebnis.ts';
import { fehlerworte } from '../../lib/fehlerworte.ts';
import { Auswertungsgrund, FEHLER_TITEL, fehlerArtVon } from '../../lib/shorts/fehler.ts';
import type { Auswertungsart, Auswertungsfehlerart, Vorschlag } from '../../lib/shorts/typen.ts';
import { laufBeginnen, laufplatz } from '../lauf/lauf.ts';
import { setShortsEntwurf } from './entwurf.ts';
import { type Studioquelle, studioquelle } from './quelle.ts';

/** How an analysis has ended: with a value, or for a reason. */
type Ausgang = { wert: unknown } | { grund: unknown };

/** Where the analyses of the studio run, one at a time; `stelle` of the run says which. */
export const auswertung = laufplatz<Ausgang>();

/** The analysis that was begun last, to try it again. */
let letzte: { art: Auswertungsart; fn: () => unknown } | null = null;
export const nochmalVersuchen = (): unknown => letzte?.fn();

/** Tells why an analysis came to nothing. */
export function fehlerMelden(
  art: Auswertungsfehlerart,
  nochmal: Auswertungsart | null,
  text = FEHLER_TITEL[art],
): void {
  setShortsEntwurf({ hinweis: text, fehler: { art, text, nochmal } });
}

export interface Auswertungswunsch<T> {
  art: Auswertungsart;
  /** As the subject of „… wurde verworfen“. */
  was: string;
  text: string;
  /** Starts it again. */
  fn: () => unknown;
  arbeit: (quelle: Studioquelle, arbeit: Arbeit<string>) => Promise<T>;
  /** Takes the result over, if the recording is still what it was; `hier` tells whether its timeline is still open. */
  schreiben: (ergebnis: T, quelle: Studioquelle, hier: boolean) => void;
}

export async function auswerten<T>({ art, was, text, fn, arbeit, schreiben }: Auswertungswunsch<T>) {
  const quelle = studioquelle();
  if (!quelle || auswertung.getState().phase === 'laeuft') return;
  letzte = { art, fn };
  const lauf = laufBeginnen<Ausgang>({
    was,
    clipIds: [quelle.clip.id],
    stelle: art,
    jedeZeitachse: true,
    platz: auswertung,
  });
  setShortsEntwurf({ hinweis: null, fehler: null });
  const ausgang = await lauf.tun<{ wert: T } | { grund: unknown }>(async ({ signal, melden }) => {
    const schritt = (neuer: string) => melden({ text: neuer, prozent: null });
    schritt(text);
    try {
      return { wert: await arbeit(quelle, { signal, melden: schritt }) };
    } catch (grund) {
      signal.throwIfAborted();
      return { grund };
    }
  });
  if (!ausgang) {
    // In another project nobody waits for it.
    if (!auswertung.getState().fehler) fehlerMelden('abbruch', art);
  } else if ('grund' in ausgang) grundMelden(ausgang.grund, art);
  else {
    const geschrieben = lauf.schreiben(() => schreiben(ausgang.wert, quelle, !lauf.woanders()));
    if (!geschrieben.ok) fehlerMelden('allgemein', null, geschrieben.fehler);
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
export function pfadVon({ medium }: Pick<Studioquelle, 'medium'>): string {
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
