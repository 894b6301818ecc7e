import { prozentText } from '../anzeige/werte.ts';
import type { Anzeigevariante, Regieauftrag } from '../projekt/anzeigentypen.ts';
import type { Anzeigeentwurf } from './anzeigepruefung.ts';
import type { Einstiegsbefund } from './einstieg.ts';
import { hauptteilUeberlapp } from './hauptteil.ts';
import type { Plansicht } from './planlog.ts';
import type { PlanvergleichErgebnis } from './planvergleich.ts';

/** Which of all ads that could be made are worth making. */

/** The automatic number ends where the next ad would share this much, or be this much worse than the first. */
const AUTO_UEBERLAPP_STOPP = 0.5;
const AUTO_PUNKTE_STOPP = 0.6;

/** An ad that could be made. */
export interface Kandidat extends Anzeigeentwurf {
  befund: Einstiegsbefund | null;
  punkte: number;
  warnungen: string[];
  sicht: Plansicht;
  vergleich: PlanvergleichErgebnis;
}

export interface Auswahlregeln {
  auftrag: Pick<Regieauftrag, 'variantenArt'>;
  /** So many at most. */
  deckel: number;
  automatisch: boolean;
  /** Ads that stand already. */
  bestehende: readonly Anzeigevariante[];
  weiter?: (() => Promise<void> | void) | undefined;
}

export interface Auswahl {
  gewaehlt: Kandidat[];
  /** Those at the end that only open otherwise than one before them, and which one that is; null for one that stood already. */
  andereEinstiege: Map<Kandidat, Kandidat | null>;
  /** Why the automatic number ended; empty when it didn't. */
  stopp: string;
}

/** All that follows an ad's opening. */
export const ohneEinstieg = ({ sicht }: Kandidat): string => sicht.ohneHookIds.join('+');

/** Takes the best ad again and again, while each one makes those like it worth less. */
export async function anzeigenWaehlen(
  kandidaten: readonly Kandidat[],
  { auftrag, deckel, automatisch, bestehende, weiter }: Auswahlregeln,
): Promise<Auswahl> {
  const hookTest = auftrag.variantenArt === 'hook-test';
  const uebrig = new Set(kandidaten.toSorted((a, b) => b.punkte - a.punkte));
  const gewaehlt: Kandidat[] = [];
  const ids = ({ stuecke }: Anzeigevariante, ...rollen: string[]) =>
    stuecke.filter(({ rolle }) => rollen.includes(rolle)).map(({ segmentId }) => segmentId);
  const mengen = bestehende.map((variante) => new Set(ids(variante, 'main')));
  const kennungen = new Set(mengen.map((menge) => [...menge].sort().join('+')));
  const reste = new Set(bestehende.map((variante) => ids(variante, 'main', 'cta').join('+')));
  /** How many ads each opening has by now. */
  const einstiege = new Map<string, number>();
  const eroeffnen = (id: string) => einstiege.set(id, (einstiege.get(id) ?? 0) + 1);
  for (const id of bestehende.flatMap((variante) => ids(variante, 'hook'))) eroeffnen(id);
  /** How many ads end with each closing: the user who files several wants to see them. */
  const enden = new Map<string, number>();
  const beenden = (id: string) => enden.set(id, (enden.get(id) ?? 0) + 1);
  for (const id of bestehende.flatMap((variante) => ids(variante, 'cta'))) beenden(id);
  const ansaetze = new Set(bestehende.map(({ ansatz }) => ansatz));

  const wertVon = (kandidat: Kandidat, ueberlapp: number): number => {
    const { punkte, hauptteil, hook } = kandidat;
    const gleiche = einstiege.get(hook?.id ?? '') ?? 0;
    const wieder = (abzug: number) => (gleiche ? abzug + gleiche - 1 : 0);
    // A test compares openings: all else stays, the closing, too.
    if (hookTest) return punkte - (reste.size && !reste.has(ohneEinstieg(kandidat)) ? 40 : 0) - wieder(60);
    if (kennungen.has(hauptteil.kennung)) return Number.NEGATIVE_INFINITY;
    const gleichesEnde = 5 * (enden.get(kandidat.cta?.id ?? '') ?? 0);
    return punkte - 45 * ueberlapp - (ansaetze.has(hauptteil.ansatz) ? 25 : 0) - wieder(15) - gleichesEnde;
  };
  const nehmen = (kandidat: Kandidat) => {
    const { hauptteil, hook } = kandidat;
    gewaehlt.push(kandidat);
    if (kandidat.cta) beenden(kandidat.cta.id);
    mengen.push(new Set(hauptteil.ids));
    kennungen.add(hauptteil.kennung);
    reste.add(ohneEinstieg(kandidat));
    ansaetze.add(hauptteil.ansatz);
    if (hook) eroeffnen(hook.id);
  };

  let stopp = '';
  while (gewaehlt.length < deckel) {
    await weiter?.();
    const ueberlappe = new Map<Kandidat['hauptteil'], number>();
    let [naechste, bester]: [Kandidat | null, number] = [null, -1];
    for (const kandidat of uebrig) {
      const { hauptteil } = kandidat;
      const ueberlapp = ueberlappe.get(hauptteil) ?? hauptteilUeberlapp(hauptteil.ids, mengen);
      ueberlappe.set(hauptteil, ueberlapp);
      const wert = wertVon(kandidat, ueberlapp);
      if (wert > bester) [naechste, bester] = [kandidat, wert];
    }
    if (!naechste) break;
    uebrig.delete(naechste);
    if (automatisch) stopp = stoppGrund(naechste, ueberlappe.get(naechste.hauptteil)!, gewaehlt);
    if (stopp) break;
    nehmen(naechste);
  }

  // Each hook that the user has filed gets an ad of its own, if only by its opening.
  const andereEinstiege: Auswahl['andereEinstiege'] = new Map();
  const vorbilder = new Map(gewaehlt.map((eine) => [ohneEinstieg(eine), eine]));
  for (const kandidat of hookTest ? [] : uebrig) {
    const { hook } = kandidat;
    const rest = ohneEinstieg(kandidat);
    if (gewaehlt.length >= deckel || hook?.rolle !== 'hook' || einstiege.has(hook.id) || !reste.has(rest))
      continue;
    nehmen(kandidat);
    andereEinstiege.set(kandidat, vorbilder.get(rest) ?? null);
  }
  return { gewaehlt, andereEinstiege, stopp };
}

/** Why the next ad isn't worth making; empty when it is. */
function stoppGrund({ punkte }: Kandidat, ueberlapp: number, gewaehlt: readonly Kandidat[]): string {
  const [erste] = gewaehlt;
  if (!erste) return '';
  const anfang = `Automatisch: ${gewaehlt.length} Anzeige(n).`;
  if (ueberlapp >= AUTO_UEBERLAPP_STOPP)
    return `${anfang} Die nächste hätte sich ${prozentText(ueberlapp)} ihres Hauptteils mit einer bestehenden geteilt — das wäre keine zweite Anzeige.`;
  const anteil = punkte / erste.punkte;
  return anteil < AUTO_PUNKTE_STOPP
    ? `${anfang} Die nächste kam nur auf ${prozentText(anteil)} der Punkte der ersten — eine Füllvariante.`
    : '';
}
