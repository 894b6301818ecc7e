import { gebrauchteClips } from '../../lib/bild/filmclips.ts';
import type { Projekt } from '../../lib/projekt/typen.ts';
import { laeufeAbwarten } from '../lauf/abwarten.ts';
import { laufendeStore } from '../lauf/lauf.ts';
import { jaFragen } from '../store/fragen.ts';

declare const abgewartet: unique symbol;

/**
 * A timeline as it goes into a film or to another program. Nothing gets there while something is still being worked out
 * that it needs: what somebody has covered would be bare. So this comes only from the functions below.
 */
export type Filmstand = Projekt & { readonly [abgewartet]: true };

const KNOEPFE = { jaWort: 'Trotzdem exportieren', neinWort: 'Nicht exportieren' };

const gezeigteVon = (projekte: readonly Projekt[]) =>
  projekte.flatMap((projekt) => gebrauchteClips(projekt).map(({ id }) => id));

/**
 * Reads timelines when all is done that works on what they show, or on some clips of theirs. Null when the user would
 * rather not export them then.
 */
export async function filmstaende(
  lesen: () => readonly Projekt[],
  clipIds: readonly string[] = gezeigteVon(lesen()),
): Promise<Filmstand[] | null> {
  const laeufe = laufendeStore
    .getState()
    .filter(({ imFilm, clips }) => imFilm && clipIds.some((id) => clips.has(id)));
  const sonst = 'Exportierst du trotzdem jetzt, fehlt das Ergebnis im Film.';
  if (!(await laeufeAbwarten(laeufe, { ...KNOEPFE, sonst }))) return null;
  // A tool writes its result right after its run.
  if (laeufe.length) await new Promise((weiter) => setTimeout(weiter));
  const gescheiterte = laeufe.map(({ platz }) => platz.getState().fehler).filter(Boolean);
  const text = `${gescheiterte.join(' ')} Im Film fehlt das Ergebnis.`;
  if (gescheiterte.length && !(await jaFragen('Trotzdem exportieren?', { ...KNOEPFE, text, gefahr: true })))
    return null;
  return lesen() as Filmstand[];
}

/** The same for one timeline. */
export async function filmstand(
  lesen: () => Projekt,
  clipIds?: readonly string[],
): Promise<Filmstand | null> {
  const staende = await filmstaende(() => [lesen()], clipIds);
  return staende?.[0] ?? null;
}

/** A timeline of which only the sound is wanted: no tool that works on pictures matters to that. */
export const tonstand = (projekt: Projekt) => projekt as Filmstand;
