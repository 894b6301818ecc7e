/*
 * Turns one long recording into a plan for a short film, lets its lines be switched, and writes it
 * into a timeline. Planning recognises the words, then finds the pauses, and builds the plan from
 * both; the result is kept in langplatz, where the other two functions find it together with its
 * run.
 */
import type { Medium } from '../../lib/projekt/typen.ts';
import { type Langplan, langplanBauen } from '../../lib/regie/langplan.ts';
import { stilleOptionen, vorgabe } from '../../lib/regie/vorgaben.ts';
import { wortschatzMischen } from '../../lib/wortschatz/eintraege.ts';
import { pausenImClip, worteErkennen } from '../../modelle/sprache.ts';
import { laufBeginnen, laufplatz } from '../lauf/lauf.ts';
import { einstellungenLesen } from '../programm/einstellungsstand.ts';
import { regieStore } from '../regie/entwurf.ts';
import { editorStore } from '../store/store.ts';
import { imSchnitt } from './stand.ts';

export const langplatz = laufplatz<Langplan>();

/** Plans a short film from the best sentences of one long recording. */
export async function langplanen({ id: assetId, name, path, duration: dauer }: Medium): Promise<void> {
  // Read before the run begins, so changes made in the meantime don't affect this plan.
  const { art, adsZielDauer } = regieStore.getState();
  const lauf = laufBeginnen<Langplan>({
    was: 'Der Schnittplan',
    jedeZeitachse: true,
    still: true,
    platz: langplatz,
  });
  await lauf.tun(async ({ signal, melden }) => {
    const woerter = await worteErkennen(path, 0, dauer, { sprache: 'de' }, { signal, melden });
    // Stops before the search for pauses, as there are no sentences to choose from.
    if (!woerter.length) throw new Error('In dieser Aufnahme wurde keine Sprache erkannt.');
    const { pausen } = await pausenImClip(path, 0, dauer, stilleOptionen(vorgabe(art)), {
      signal,
      melden: ({ text }) => melden({ text, prozent: null }),
    });
    // Without stored settings the user's list is simply empty.
    const wortschatz = wortschatzMischen((await einstellungenLesen())?.wortschatz ?? []);
    const wunsch = { laenge: adsZielDauer };
    return langplanBauen({
      assetId,
      name,
      dauer,
      woerter,
      pausen,
      vorgabe: art,
      wunsch,
      wortschatz,
    });
  });
}

/** Switches a line of the plan on or off. */
export function zeileSchalten(id: string, an: boolean): void {
  // Copies the plan down to the entries instead of changing it in place. Without a plan the result
  // stays as it is, and an unknown id switches nothing.
  langplatz.setState(({ ergebnis }) => ({
    ergebnis: ergebnis && {
      ...ergebnis,
      abschnitte: ergebnis.abschnitte.map((abschnitt) => ({
        ...abschnitt,
        eintraege: abschnitt.eintraege.map((eintrag) => (eintrag.id === id ? { ...eintrag, an } : eintrag)),
      })),
    },
  }));
}

export function langplanUebernehmen(): void {
  const { ergebnis, lauf } = langplatz.getState();
  if (!ergebnis || !lauf) return;
  const { planInZeitachse } = editorStore.getState();
  // The name comes from the first entry, switched on or not; a plan without entries gives
  // undefined.
  const [name] = ergebnis.abschnitte.flatMap(({ eintraege }) => eintraege.map((eintrag) => eintrag.name));
  imSchnitt(() => {
    // Written through the run that made the plan; whether that worked is the answer handed to
    // imSchnitt.
    const gebaut = lauf.schreiben(() => planInZeitachse(ergebnis, name));
    return gebaut.ok && gebaut.wert !== '';
  });
}
