/*
 * Runs four searches over a recording and puts what they find into the shorts draft. Each hands
 * `auswerten` a pair: `arbeit` measures and throws an `Auswertungsgrund` when there is nothing
 * usable, and `schreiben` receives its result and stores it. Since measuring takes time, the draft
 * is read again when writing rather than carried along. Results are tied to their recording by a
 * signature; the first words depend on it, as they are recognised only for proposals that belong
 * to the current source.
 */
import { velmo } from '../../bruecke/zugang.ts';
import { mitWort } from '../../lib/anzeige/zahlen.ts';
import { kachelSeiten, zonenEinpassen } from '../../lib/shorts/einpassen.ts';
import { Auswertungsgrund, fehlerArtVon } from '../../lib/shorts/fehler.ts';
import { highlightsAusPegel } from '../../lib/shorts/highlights.ts';
import { layoutVon, standardZonen } from '../../lib/shorts/layouts.ts';
import { heissePunkte, zonenAufPunkte } from '../../lib/shorts/rahmung.ts';
import type { Auswertungsfehlerart, Vorschlag } from '../../lib/shorts/typen.ts';
import { erkenneSprache } from '../../modelle/sprache.ts';
import { auswerten, fehlerMelden, gemessen, pfadVon, signaturVon } from './auswertung.ts';
import { type ShortsEntwurf, setShortsEntwurf, shortsStore } from './entwurf.ts';
import { hoeren, hoerortVon, tonProfilHoeren } from './hoeren.ts';
import { layoutAnwenden } from './layoutanwenden.ts';
import { gesetzteZonen, hoechstensInDatei, markierterBereich, OHNE_BEREICH } from './quelle.ts';
import { wechselMessen } from './wechsel.ts';
import { aufnahmeZeigen } from './zeitachsen.ts';

/** What the studio looks for in a recording: where it moves, who is active when, and what is lively. */

/** Seconds of a recording that say where somebody sits. */
const KARTE_HOECHSTENS = 240;
/**
 * The same grid goes into the measurement and into the search for points, so both read the map
 * with equal width and height.
 */
const RASTER = { gb: 64, gh: 36 };
/** Seconds that are heard of each proposal, and how much of that is shown. */
const ERSTE_WORTE = 12;
const WORTE_ZEICHEN = 90;

/** "Bewegte Stellen finden": puts the windows where the picture moves. */
export const fensterAutomatischSetzen = (): Promise<void> =>
  auswerten({
    art: 'framing',
    was: 'Die Suche nach bewegten Stellen',
    text: 'Suche bewegte Stellen im Bild…',
    fn: fensterAutomatischSetzen,
    // Only the beginning is measured: a recording from 0 to 3600 is looked at from 0 to 240. An
    // empty map and a map without clear movement end in different messages, as only the second
    // suggests setting the windows by hand.
    async arbeit(quelle) {
      const { layout } = shortsStore.getState();
      const { in: von, out } = quelle.ganze;
      const bis = Math.min(out, von + KARTE_HOECHSTENS);
      const antwort = await velmo?.bewegungsKarte(pfadVon(quelle), von, bis, RASTER.gb, RASTER.gh);
      const karte = gemessen(antwort, 'allgemein');
      if (!karte.karte.length) throw new Auswertungsgrund('allgemein', 'Im Bild war nichts zu messen.');
      const punkte = heissePunkte({ ...RASTER, ...karte }, layoutVon(layout).zonen);
      if (punkte.length) return punkte;
      throw new Auswertungsgrund('leer', 'Keine klare Bewegung gefunden – Fenster von Hand setzen.');
    },
    // The layout may have changed during the measurement, so the number of windows is taken from
    // the draft as it is now. The existing windows are cut to that number and passed along with
    // the points.
    schreiben(punkte, { gruppe, groesse, rahmen }, hier) {
      const { layout, zonen, abstand, rahmenArt, folgen } = shortsStore.getState();
      const anzahl = layoutVon(layout).zonen;
      const seiten = kachelSeiten({ layout, abstand, rahmenArt, rahmen });
      const alte = gesetzteZonen({ layout, zonen }).slice(0, anzahl);
      const gesetzt = zonenAufPunkte(punkte, alte, seiten, groesse, folgen);
      setShortsEntwurf({
        // What shows the whole picture goes on doing so.
        zonen: zonenEinpassen(gesetzt, { layout, abstand, rahmenArt, rahmen }, groesse),
        hinweis:
          punkte.length < anzahl
            ? 'Nur eine bewegte Stelle gefunden – zweites Fenster bitte von Hand setzen.'
            : 'Fenster auf die bewegten Stellen gesetzt. Nachschieben geht jederzeit.',
      });
      // Clips are touched only if `hier` holds and the group has any; otherwise the new windows
      // stay in the draft.
      if (hier && gruppe.length) void layoutAnwenden();
    },
  });

/** "Wechsel suchen": finds who is active when. */
export const wechselSuchen = (): Promise<void> =>
  auswerten({
    art: 'szenen',
    was: 'Die Suche nach Wechseln',
    text: 'Suche, wo sich wann etwas bewegt…',
    fn: wechselSuchen,
    async arbeit(quelle) {
      const { zonen } = shortsStore.getState();
      // Exactly two windows are compared. Three set ones are cut to the first two; with one or
      // none, the standard pair is used.
      const fenster = (zonen.length > 1 ? zonen : standardZonen(2)).slice(0, 2);
      const abschnitte = await wechselMessen(pfadVon(quelle), quelle.ganze, fenster);
      if (abschnitte.length) return abschnitte;
      // Earlier sections are cleared before the throw, since `schreiben` does not run then and
      // they would stay as if they were still the result.
      setShortsEntwurf({ abschnitte: null, abschnittsStand: null });
      throw new Auswertungsgrund('leer');
    },
    schreiben(abschnitte, quelle) {
      // Counts up with each successful search, starting at 1 when there is no earlier state.
      const revision = (shortsStore.getState().abschnittsStand?.revision ?? 0) + 1;
      setShortsEntwurf({
        abschnitte,
        abschnittsStand: { signatur: signaturVon(quelle), revision, abschnitte },
        hinweis: `${abschnitte.length} Einstellungen gefunden`,
      });
    },
  });

/** "Auffällige Stellen finden": proposes what is lively by its sound. */
export function highlightsSuchen(): Promise<void> {
  aufnahmeZeigen();
  return auswerten({
    art: 'highlights',
    was: 'Die Highlight-Suche',
    text: 'Ton wird durchgehört…',
    fn: highlightsSuchen,
    async arbeit(quelle, { melden }) {
      const { highlights, von: markiert } = shortsStore.getState();
      // Only what the user has marked himself goes on being marked.
      if (highlights?.some((eines) => eines.von === markiert)) setShortsEntwurf(OHNE_BEREICH);
      // The old proposals go before listening begins, so a search that fails leaves none of them
      // behind.
      setShortsEntwurf({ highlights: null, hlAuswahl: [] });
      const ort = hoerortVon(quelle);
      if (!ort.hatTon) throw new Auswertungsgrund('ton', undefined, false);
      const { in: von, out: bis } = quelle.ganze;
      const maxDauer = hoechstensInDatei(quelle, shortsStore.getState().maxDauer);
      const profil = gemessen(
        await tonProfilHoeren(ort, von, bis, (anteil) =>
          melden(`Ton wird durchgehört… ${Math.min(99, Math.round(100 * anteil))} %`),
        ),
        'ton',
      );
      if (!profil.rms.length) throw new Auswertungsgrund('ton');
      // Shortest length of a proposal: 40 % of the longest, but no more than 15. A maximum of 30
      // gives 12, one of 60 gives 15 instead of 24, and no maximum is reckoned as 60.
      const minDauer = Math.min(15, 0.4 * (maxDauer || 60));
      return highlightsAusPegel(profil, profil.von, { maxDauer, minDauer, anzahl: 6 });
    },
    schreiben(funde, quelle) {
      const quellSignatur = signaturVon(quelle);
      const highlights = funde.map((fund): Vorschlag => ({ ...fund, quellSignatur }));
      // A range marked by the user goes first: then nothing is ticked. Otherwise the first three
      // proposals are, or fewer if there are not as many.
      const hlAuswahl = markierterBereich(quelle) ? [] : highlights.slice(0, 3).map(({ id }) => id);
      if (highlights.length) {
        const hinweis = `${mitWort(highlights.length, 'Vorschlag', 'Vorschläge')} – anhören, anhaken, erzeugen.`;
        setShortsEntwurf({ highlights, hlAuswahl, hinweis });
        return;
      }
      // Finding nothing stores an empty list, unlike the null during the search, and is then
      // reported as an error with the way to do it by hand.
      setShortsEntwurf({ highlights, hlAuswahl });
      fehlerMelden(
        'leer',
        'highlights',
        'Keine auffälligen Stellen gefunden. Markiere den Bereich unten von Hand.',
      );
    },
  });
}

/**
 * A text of up to 90 characters stays whole; a longer one keeps its first 88 plus the ellipsis, 89
 * in all.
 */
const gekuerzt = (text: string) =>
  text.length > WORTE_ZEICHEN ? `${text.slice(0, WORTE_ZEICHEN - 2)}…` : text;

/**
 * Builds a change for the list as it is at that moment. An id that is gone changes no entry, and a
 * list that was cleared stays null.
 */
const erkannt = (entwurf: ShortsEntwurf, id: string, text: string): Partial<ShortsEntwurf> => ({
  highlights: entwurf.highlights?.map((eines) => (eines.id === id ? { ...eines, text } : eines)) ?? null,
});

/** "Erste Worte": writes down how each proposal begins. */
export async function ersteWorteErkennen(): Promise<void> {
  // Without proposals it ends here, before the view is switched to the recording.
  if (!shortsStore.getState().highlights?.length) return;
  aufnahmeZeigen();
  await auswerten({
    art: 'worte',
    was: 'Die Erkennung der ersten Worte',
    text: 'Erste Worte werden erkannt…',
    fn: ersteWorteErkennen,
    async arbeit(quelle, { signal, melden }) {
      const { highlights, hlSprache } = shortsStore.getState();
      const vorschlaege = highlights ?? [];
      const ort = hoerortVon(quelle);
      let grund: Auswertungsfehlerart | null = null;
      let neue = 0;
      for (const [i, { id, von, bis, text: bisher, quellSignatur }] of vorschlaege.entries()) {
        melden(`Erste Worte… ${i + 1} von ${vorschlaege.length}`);
        // Proposals from another recording are skipped, as their times would point to unrelated
        // places in this one.
        if (quellSignatur !== signaturVon(quelle)) continue;
        const wahl = { guete: 'schnell', sprache: hlSprache || 'de' } as const;
        try {
          // At most 12 seconds from the start: 100 to 130 is heard until 112, 100 to 108 until
          // 108.
          const ende = Math.min(bis, von + ERSTE_WORTE);
          const zeilen = await hoeren(ort, von, ende, (...stelle) =>
            erkenneSprache(...stelle, wahl, { signal }),
          );
          const text = gekuerzt(
            zeilen
              .map((zeile) => zeile.text)
              .join(' ')
              .replace(/\s+/g, ' ')
              .trim(),
          );
          // Only changed text counts as new, so a repeated run that hears the same words adds
          // nothing here.
          if (text !== bisher) neue++;
          // The list may be another one by now: only what is still there gets its words.
          setShortsEntwurf(erkannt(shortsStore.getState(), id, text));
        } catch (fehler) {
          // A cancelled run must leave the loop. Without this line the abort would be noted as a
          // failed proposal and the next one tried.
          signal.throwIfAborted();
          grund ??= fehlerArtVon(fehler);
        }
      }
      // The first failure is reported only if no proposal got new words; a partly successful run
      // keeps what it has and ends without an error.
      if (grund && !neue) throw new Auswertungsgrund(grund);
    },
    // Nothing is left to write: each text went into the draft as soon as it was recognised, so the
    // words appear one by one and survive a cancellation.
    schreiben: () => {},
  });
}
