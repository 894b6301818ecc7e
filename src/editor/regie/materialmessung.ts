/*
 * Takes the recordings one after the other: `materialMessen` has the sound of each measured, then
 * the picture of the b-rolls, and the speaker's place in the others if `gemischteFormen` finds
 * that it is needed. Picture scores and the speaker's place are also stored on the asset, where a
 * later run finds them and saves the work. `szenenFragen` builds on this by looking at the stored
 * places again with questions of its own. Errors turn into a state with a reason, except after an
 * abort, which is thrown on.
 */
import { velmo } from '../../bruecke/zugang.ts';
import type { Arbeit, Wunsch } from '../../lib/arbeit.ts';
import { grundworte } from '../../lib/fehlerworte.ts';
import type { Bildbegriff, Satzpunkt } from '../../lib/projekt/plantypen.ts';
import type { Medium } from '../../lib/projekt/typen.ts';
import { gemischteFormen } from '../../lib/regie/anzeigenform.ts';
import { begriffeSignatur } from '../../lib/regie/bildbegriffe.ts';
import { bildStellenPlanen, langGenug } from '../../lib/regie/bildstellen.ts';
import type { Materialmessung } from '../../lib/regie/materialtypen.ts';
import type { Messungen } from '../../lib/regie/regielauf.ts';
import { SATZ_ANKER } from '../../lib/regie/szenenplan.ts';
import { stilleOptionen, vorgabe } from '../../lib/regie/vorgaben.ts';
import { bildInhaltJeBild } from '../../modelle/bildinhalt.ts';
import { pausenImClip, worteErkennen } from '../../modelle/sprache.ts';
import { bildadresse } from '../medien/dateibild.ts';
import { motivBei } from '../medien/motiv.ts';
import { editorStore } from '../store/store.ts';

/** Measures the recordings of an ad run on the user's machine. What fails is told as not measured, never as silent. */

const BILDHOEHE = 320;
/**
 * An error without words of its own still gets a reason that can be shown.
 */
const grundVon = (fehler: unknown) => grundworte(fehler) || 'ohne Angabe';

/**
 * `lufs` has three cases: a number when measured, null when there is no sound track, and left out
 * when measuring failed.
 */
type Tonbefund = Pick<Materialmessung, 'woerter' | 'pausen' | 'tonStand' | 'tonGrund' | 'lufs' | 'spitze'>;

async function tonMessen(
  { path, duration, hasAudio, lufs, spitze }: Medium,
  vorgabeId: string,
  { signal, melden }: Arbeit,
): Promise<Tonbefund> {
  if (!hasAudio) return { woerter: [], pausen: [], tonStand: 'ohneTonspur', tonGrund: '', lufs: null };
  // Starts as 'ohneSprache', so a recognition that succeeds without finding a word needs no case
  // of its own.
  const befund: Tonbefund = { woerter: [], pausen: [], tonStand: 'ohneSprache', tonGrund: '' };
  try {
    befund.woerter = await worteErkennen(path, 0, duration, { sprache: 'de' }, { signal, melden });
    if (befund.woerter.length) befund.tonStand = 'ok';
  } catch (fehler) {
    // An abort also lands here. It has to be thrown on, or it would be noted as a failed
    // recognition.
    signal.throwIfAborted();
    Object.assign(befund, { tonStand: 'erkennungFehler', tonGrund: grundVon(fehler) });
  }
  // Runs even if the recognition failed. An error here replaces the state set before, but words
  // that were found stay in the report.
  try {
    const optionen = stilleOptionen(vorgabe(vorgabeId));
    const { pausen } = await pausenImClip(path, 0, duration, optionen, { signal });
    befund.pausen = pausen.map(({ von, bis }) => ({ von, bis }));
  } catch (fehler) {
    signal.throwIfAborted();
    Object.assign(befund, { tonStand: 'tonNichtLesbar', tonGrund: grundVon(fehler) });
  }
  // A loudness already on the asset saves the measurement. Both null and undefined lead on to it.
  if (lufs != null) return { ...befund, lufs, ...(spitze !== undefined && { spitze }) };
  const antwort = await velmo?.lautheit(path).catch(() => null);
  // A failed measurement says nothing, least of all that there is no sound.
  if (!antwort?.ok || !antwort.wert) return befund;
  return { ...befund, lufs: antwort.wert.lufs, spitze: antwort.wert.spitze };
}

/** Pictures of a recording as data URLs; those that can't be had are left out. */
export async function bilderBei(
  path: string,
  zeiten: readonly number[],
): Promise<{ zeit: number; bild: string }[]> {
  // The list may be shorter than `zeiten`, so each picture carries its own time; its index says
  // nothing about the time that was asked for.
  const bilder: { zeit: number; bild: string }[] = [];
  for (const zeit of zeiten) {
    const bild = await bildadresse({ path }, zeit, BILDHOEHE);
    if (bild) bilder.push({ zeit, bild });
  }
  return bilder;
}

type Bildbefund = Pick<Materialmessung, 'bildPunkte' | 'bildStellen' | 'bildAnalyse' | 'bildGrund'>;

/**
 * Scores a recording's picture against the terms, at several places. A failure is returned with
 * its reason and not stored, so the next run tries again.
 */
export async function bildMessen(
  medium: Medium,
  begriffe: readonly Bildbegriff[],
  { signal, melden }: Wunsch,
): Promise<Bildbefund> {
  const { id, path, duration, bildStellen, bildPunkte, bildBegriffe } = medium;
  const signatur = begriffeSignatur(begriffe);
  // Stored scores count only for the same terms: the signature must match, since the scores are
  // kept by position in `begriffe`.
  if (bildStellen?.length && bildPunkte?.length && bildBegriffe === signatur)
    return { bildStellen, bildPunkte, bildAnalyse: 'ok', bildGrund: '' };
  const fehler = (grund: string): Bildbefund => ({ bildAnalyse: 'fehler', bildGrund: grund });
  try {
    // Scenes merely help to choose the places. If the recording is too short or they can't be had,
    // the places are planned without them.
    const szenen = langGenug(duration) ? await velmo?.akteSzenen(path, 0, duration).catch(() => null) : null;
    const plan = bildStellenPlanen({ dauer: duration, szenen: szenen?.ok ? szenen.szenen : [] });
    const bilder = await bilderBei(
      path,
      plan.stellen.map(({ zeit }) => zeit),
    );
    if (!bilder.length) return fehler('aus der Aufnahme ließ sich kein Vorschaubild ziehen');
    const noten = await bildInhaltJeBild(
      bilder.map(({ bild }) => bild),
      begriffe.map(({ prompt }) => prompt),
      { signal, melden },
    );
    if (!noten.length) return fehler('das Bildmodell hat nichts zurückgegeben');
    // Scores come in the order of the pictures, so the time is taken from `bilder` and not from
    // the plan, which may hold places without a picture.
    const stellen = noten.map((punkte, i) => ({ zeit: bilder[i]!.zeit, punkte: [...punkte] }));
    // The best score of each term over all places: pictures with [0.2, 0.7] and [0.5, 0.1] give
    // [0.5, 0.7].
    const beste = begriffe.map((_, i) => Math.max(...noten.map((punkte) => punkte[i] ?? 0)));
    const gemessen = {
      bildPunkte: beste,
      bildStellen: stellen,
      bildBegriffe: signatur,
      bildBefund: plan.grund,
    };
    editorStore.getState().updateAsset(id, gemessen, path);
    return { bildStellen: stellen, bildPunkte: beste, bildAnalyse: 'ok', bildGrund: '' };
  } catch (grund) {
    signal?.throwIfAborted();
    return fehler(grundVon(grund));
  }
}

/** Where in a recording its speaker is looked for, in shares of its length. */
const MOTIVSTELLEN = [0.2, 0.5, 0.8];

/** Finds the speaker in a picture that will have to be cropped, once for each recording. */
async function motivMessen(medium: Medium, wunsch: Arbeit): Promise<void> {
  // undefined means not looked for yet; null means looked for and not found, and is not tried
  // again.
  if (medium.motiv !== undefined) return;
  const punkte: { x: number; y: number }[] = [];
  for (const anteil of MOTIVSTELLEN) {
    const punkt = (await motivBei(medium, anteil * medium.duration, wunsch))?.punkt;
    // Throws before anything is stored, so an aborted search doesn't leave null behind as if there
    // were no speaker.
    wunsch.signal.throwIfAborted();
    if (punkt) punkte.push(punkt);
  }
  const mittel = (feld: 'x' | 'y') => punkte.reduce((summe, punkt) => summe + punkt[feld], 0) / punkte.length;
  // The mean of the points that were found: x at 0.4 and 0.6 gives 0.5. Without a point the mean
  // would divide by zero, so null is stored.
  const motiv = punkte.length ? { x: mittel('x'), y: mittel('y') } : null;
  editorStore.getState().updateAsset(medium.id, { motiv }, medium.path);
}

export interface Messwunsch {
  assetIds: readonly string[];
  /** Those that are shown, not heard. */
  brolls: ReadonlySet<string>;
  begriffe: readonly Bildbegriff[];
  /** Id of the cut preset. */
  vorgabe: string;
  /** What is done, and how much of it is over, from 0 to 1. */
  melde: (text: string, anteil: number) => void;
  /** Ends it after the recording that is being measured. */
  halt: AbortSignal;
  /**
   * Breaks off in the middle of a recording; `materialMessen` then throws and returns no
   * measurements.
   */
  signal: AbortSignal;
}

export async function materialMessen({
  assetIds,
  brolls,
  begriffe,
  vorgabe: vorgabeId,
  melde,
  halt,
  signal,
}: Messwunsch): Promise<Messungen> {
  const { assets } = editorStore.getState().project;
  const messungen: Record<string, Materialmessung> = {};
  // Ids that the project doesn't know are dropped here and get no entry in the result.
  const medien = assetIds.flatMap((id) => assets[id] ?? []);
  const sprechende = medien.filter(({ id, hasVideo }) => !brolls.has(id) && hasVideo);
  const gemischt = gemischteFormen(sprechende);
  for (const [i, medium] of medien.entries()) {
    // Looked at between recordings, so what is returned after a halt holds complete measurements.
    if (halt.aborted) break;
    const { id, name } = medium;
    const wo = `${name} (${i + 1} von ${medien.length})`;
    // Maps the progress of one step onto the whole run. For the second of four recordings, with
    // the sound (0 to 0.8) half done, that is (1 + 0.4) / 4 = 0.35.
    const teil = (von: number, bis: number): Arbeit => ({
      signal,
      melden: ({ text, prozent }) =>
        melde(
          prozent < 100 ? `${wo} · ${text}` : wo,
          (i + von + ((bis - von) * prozent) / 100) / medien.length,
        ),
    });
    melde(wo, i / medien.length);
    const ton = await tonMessen(medium, vorgabeId, teil(0, 0.8));
    const bild: Bildbefund = brolls.has(id)
      ? await bildMessen(medium, begriffe, teil(0.8, 1))
      : { bildAnalyse: 'nichtNoetig', bildGrund: '' };
    // Never meets the picture measurement in the same share of the progress, because `sprechende`
    // holds no b-rolls. The result goes to the asset, not into `messungen`.
    if (gemischt && sprechende.includes(medium)) await motivMessen(medium, teil(0.8, 1));
    messungen[id] = { ...ton, ...bild };
  }
  return messungen;
}

/** How well each b-roll shows each question, against any photo and against all other questions. */
export async function szenenFragen(
  brollIds: readonly string[],
  fragen: readonly string[],
  wunsch: Wunsch,
): Promise<Record<string, Satzpunkt[]>> {
  const { assets } = editorStore.getState().project;
  const ergebnis: Record<string, Satzpunkt[]> = {};
  for (const id of brollIds) {
    const medium = assets[id];
    if (!medium) continue;
    // Uses the places of the earlier measurement if there are any, or else plans them from the
    // length alone.
    const stellen = medium.bildStellen?.length
      ? medium.bildStellen
      : bildStellenPlanen({ dauer: medium.duration }).stellen;
    const bilder = await bilderBei(
      medium.path,
      stellen.map(({ zeit }) => zeit),
    );
    if (!bilder.length) continue;
    // The anchor goes last, so its score is found at index `fragen.length`.
    const noten = await bildInhaltJeBild(
      bilder.map(({ bild }) => bild),
      [...fragen, SATZ_ANKER],
      wunsch,
    );
    if (!noten.length) continue;
    const anteil = (teil: number, ganzes: number) => (ganzes > 0 ? teil / ganzes : 0);
    // `tor` sets a question against the anchor, `rang` against all questions. Scores of 0.3 and
    // 0.2 with the anchor at 0.1 give the first question a `tor` of 0.3 / 0.4 = 0.75 and a `rang`
    // of 0.3 / 0.5 = 0.6. Each takes its best picture, which need not be the same one.
    ergebnis[id] = fragen.map((_, i) => ({
      tor: Math.max(...noten.map((bild) => anteil(bild[i]!, bild[i]! + bild[fragen.length]!))),
      rang: Math.max(
        ...noten.map((bild) =>
          anteil(
            bild[i]!,
            bild.slice(0, fragen.length).reduce((summe, note) => summe + note, 0),
          ),
        ),
      ),
    }));
  }
  return ergebnis;
}
