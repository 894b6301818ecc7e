/*
 * Tries several ways of choosing in turn, where an empty list from one hands over to the next and
 * the first that finds something ends the search. What is found by content or loudness also goes
 * into the shared draft as proposals, and a later run reads the ticked ones back from there. Times
 * are seconds of the recording, not of the timeline. Progress and the kind of analysis go out
 * through the callbacks of the run, and errors pass through to the caller.
 */
import { velmo } from '../../bruecke/zugang.ts';
import type { Arbeit, Fortschritt } from '../../lib/arbeit.ts';
import { grundworte } from '../../lib/fehlerworte.ts';
import { highlightsAusPegel } from '../../lib/shorts/highlights.ts';
import type { Laufanalyse, Laufeinstellung, Vorschlag } from '../../lib/shorts/typen.ts';
import { quelleZuClipZeit, quellZeitBei } from '../../lib/tempo/zeiten.ts';
import { pfadVon, signaturVon, vorschlaegeVon } from './auswertung.ts';
import { setShortsEntwurf, shortsStore } from './entwurf.ts';
import { type Hoerort, tonProfilHoeren } from './hoeren.ts';
import { hoechstensInDatei, markierterBereich, type Studioquelle } from './quelle.ts';
import { type Abschnitt, nachInhaltWaehlen, type Teilmelder } from './stellenwahl.ts';

/** Chooses the excerpts of a run: the user's own, else by content, else by loudness, else one after another. */

/** What a run tells while it chooses. */
export interface Wahlmelder {
  schritt: (schritt: 'analysieren' | 'auswaehlen', text: string) => void;
  teil: Teilmelder;
  analyse: (analyse: Partial<Laufanalyse>) => void;
}

/**
 * Of the job only its signal is needed, since progress goes through the callbacks of Wahlmelder.
 */
export type Wahlarbeit = Pick<Arbeit<Fortschritt>, 'signal'> & Wahlmelder;

const GLEICHMAESSIG =
  'Es war keine auffällige Stelle messbar. Die Quelle wurde der Reihe nach in Stücke geschnitten — das ist KEINE Auswahl nach Inhalt.';

/** What the user has ticked, or else marked. */
export function vonHandGewaehlt(quelle: Studioquelle): Abschnitt[] {
  // Ticks count only for proposals whose signature fits the recording as it is now, so ticks from
  // another state of it choose nothing.
  const { highlights, hlAuswahl } = shortsStore.getState();
  const gehakt = vorschlaegeVon(quelle, highlights).filter(({ id }) => hlAuswahl.includes(id));
  // The order is that of the proposals, not that in which they were ticked. A proposal calls its
  // reason grund, an excerpt warum.
  if (gehakt.length) return gehakt.map(({ grund, ...eine }) => ({ ...eine, warum: grund }));
  const bereich = markierterBereich(quelle);
  // The flag markiert frees the range from the length limit in hoechstensLang; ticked proposals
  // don't carry it and can still be shortened there.
  return bereich ? [{ ...bereich, markiert: true }] : [];
}

/** What the button says that makes shorts. */
export function erstellenWort(quelle: Studioquelle | null): string {
  // Counts the same list that abschnitteWaehlen takes first, so the button and the run agree on
  // the number.
  const eigene = quelle ? vonHandGewaehlt(quelle).length : 0;
  if (!eigene) return 'Shorts erstellen';
  return eigene > 1 ? `${eigene} ausgewählte Shorts erstellen` : '1 ausgewählten Short erstellen';
}

/** Shows what was found as proposals, from which the user can choose another time. */
function alsVorschlaege(abschnitte: readonly Abschnitt[], quelle: Studioquelle): void {
  // Without this signature vorschlaegeVon would not find the proposals again. The ids are mere
  // positions and start at st_0 each time, so the ticks have to be emptied too: an old tick on
  // st_2 would otherwise choose a new, unrelated excerpt.
  const quellSignatur = signaturVon(quelle);
  setShortsEntwurf({
    highlights: abschnitte.map(
      ({ von, bis, text = '', punkte = 0, warum = '' }, i): Vorschlag => ({
        id: `st_${i}`,
        von,
        bis,
        text,
        punkte: Math.round(punkte),
        quellSignatur,
        // What is said there tells more than the reasons, which stand beside the short.
        grund: text ? '' : warum,
      }),
    ),
    hlAuswahl: [],
  });
}

/**
 * An empty list means that the sound gave nothing to choose from and the caller goes on; only a
 * file that can't be read ends the run with an error.
 */
async function nachLautstaerke(
  { ganze }: Studioquelle,
  ort: Hoerort,
  { maxDauer, anzahl }: Laufeinstellung,
  { signal, teil }: Wahlarbeit,
): Promise<Abschnitt[]> {
  const profil = await tonProfilHoeren(ort, ganze.in, ganze.out, (anteil) => {
    // Listening fills the bar from 0.05 to 0.2: half way through, the text says 50 % and the bar
    // stands at 0.125. The text stops at 99 % so that it doesn't claim an end before the profile
    // is there.
    const prozent = Math.min(99, Math.round(100 * anteil));
    teil(`Ton wird durchgehört… ${prozent} %`, 0.05 + 0.15 * Math.min(1, anteil));
  });
  // A run that was cancelled while listening must not go on to probe the file or to store
  // proposals.
  signal.throwIfAborted();
  if (!profil?.ok) {
    // A silent film can be cut all the same, a broken one can't.
    await velmo?.probe(ort.pfad).catch((grund) => {
      throw new Error(`Die Quelldatei ließ sich nicht lesen: ${grundworte(grund)}.`);
    });
    return [];
  }
  // A limit of 0 means none, and 60 seconds stand in for it. The shortest excerpt is 40 % of the
  // longest but at most 15 seconds: 30 gives 12, 60 gives 15.
  const laengste = maxDauer || 60;
  const wahl = { maxDauer: laengste, minDauer: Math.min(15, 0.4 * laengste), anzahl };
  return highlightsAusPegel(profil, profil.von, wahl).map(({ grund, ...eine }) => ({
    ...eine,
    warum: grund,
  }));
}

/** The recording in equal pieces, from its start on. */
export function gleichmaessigGeteilt(
  { in: von, out: bis }: { in: number; out: number },
  { maxDauer, anzahl }: Pick<Laufeinstellung, 'maxDauer' | 'anzahl'>,
): Abschnitt[] {
  // Only whole pieces count: 200 seconds with a limit of 60 and five wanted give 0–60, 60–120 and
  // 120–180, and the last 20 seconds are left out. A recording shorter than the limit becomes one
  // piece of its full length. At least one piece comes back, and the inner maximum keeps the
  // division from a length of zero.
  const laenge = bis - von;
  const stueck = Math.min(maxDauer > 0 ? maxDauer : 60, laenge);
  const stuecke = Math.max(1, Math.min(anzahl, Math.floor(laenge / Math.max(1, stueck))));
  return Array.from({ length: stuecke }, (_, k) => ({
    von: von + k * stueck,
    bis: Math.min(bis, von + (k + 1) * stueck),
  }));
}

/** The excerpt as far as a short may go on. What the user has marked is as long as that. */
export function hoechstensLang(abschnitt: Abschnitt, { ganze }: Studioquelle, maxDauer: number): Abschnitt {
  // The limit holds for the finished short, so it is added in clip time and turned back into
  // recording time. At double speed 30 seconds of short use up 60 of the recording. The end only
  // ever moves forward to an earlier time, and a limit of 0 changes nothing.
  if (!maxDauer || abschnitt.markiert) return abschnitt;
  const ende = quellZeitBei(ganze, quelleZuClipZeit(ganze, abschnitt.von) + maxDauer);
  return { ...abschnitt, bis: Math.min(abschnitt.bis, ende) };
}

export async function abschnitteWaehlen(
  quelle: Studioquelle,
  ort: Hoerort,
  gewuenscht: Laufeinstellung,
  arbeit: Wahlarbeit,
): Promise<Abschnitt[]> {
  const { schritt, analyse, teil, signal } = arbeit;
  // The limit is fitted to the source once, here, so that all the searches below work with the
  // same one.
  const einstellung = { ...gewuenscht, maxDauer: hoechstensInDatei(quelle, gewuenscht.maxDauer) };
  const eigene = vonHandGewaehlt(quelle);
  // The user's own choice is taken whole, even if it is more than anzahl, and the proposals with
  // their ticks stay as they are.
  if (eigene.length) {
    schritt(
      'analysieren',
      `${eigene.length} von dir ausgewählte Stelle(n) werden genommen – es wird nicht neu gesucht.`,
    );
    analyse({ verfahren: 'vonHand', rueckfall: '' });
    return eigene;
  }

  // Stays empty where content analysis is switched off or finds nothing; both lead on to loudness.
  let gefunden: Abschnitt[] = [];
  if (einstellung.inhalt) {
    schritt('analysieren', 'Inhaltliche Analyse: hört zu, sucht Sätze und ganze Gedanken.');
    const { in: von, out: bis } = quelle.ganze;
    const wahl = await nachInhaltWaehlen(pfadVon(quelle), ort, { von, bis }, einstellung, signal, teil);
    analyse(wahl.analyse);
    gefunden = wahl.abschnitte;
    const hinweis = wahl.analyse.hinweise?.at(-1);
    if (hinweis) setShortsEntwurf({ hinweis });
  }
  if (!gefunden.length) {
    schritt(
      'analysieren',
      'Ton wird durchgehört – gemessen werden Lautstärke und Stimmhaftigkeit, nicht der Inhalt.',
    );
    gefunden = await nachLautstaerke(quelle, ort, einstellung, arbeit);
  }
  // All finds are kept as proposals, but only the first anzahl become shorts: of eight finds with
  // five wanted, three remain for the user to tick later.
  if (gefunden.length) {
    alsVorschlaege(gefunden, quelle);
    const genommen = Math.min(gefunden.length, einstellung.anzahl);
    schritt('auswaehlen', `${genommen} von ${gefunden.length} gemessenen Stellen werden genommen.`);
    return gefunden.slice(0, einstellung.anzahl);
  }
  schritt('auswaehlen', 'Keine auffälligen Stellen messbar – die Quelle wird gleichmäßig aufgeteilt.');
  analyse({
    verfahren: 'gleichmaessig',
    rueckfall: 'Gleichmäßige Aufteilung',
    hinweise: [GLEICHMAESSIG],
  });
  // Equal pieces are not stored as proposals, since nothing was found that would speak for them.
  return gleichmaessigGeteilt(quelle.ganze, einstellung);
}
