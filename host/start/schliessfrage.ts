import type { Abschied } from '../../src/bruecke/tabelle.ts';
import { AUFGEHOBEN } from '../../src/lib/projektdatei/worte.ts';
import { melden } from '../bruecke.ts';
import { exportSteht } from '../export/beilagen.ts';
import type { Fenster, Schale } from '../schale/schale.ts';

/** Ways to leave the editor page, and an update, which may go wrong; `endet` takes running exports along. */
const WEGE = {
  schliessen: { titel: 'Velmo beenden', tat: 'schließen', endet: true },
  neuStarten: { titel: 'Velmo neu starten', tat: 'neu starten', endet: true },
  neuLaden: { titel: 'Fenster neu laden', tat: 'neu laden', endet: false },
  einspielen: { titel: 'Update einspielen', tat: 'einspielen', endet: true },
  austauschen: { titel: 'Update einspielen', tat: 'einspielen', endet: false },
} as const;

/** Longest wait for the last save when the system ends the program: soon after, it kills what is left. */
const SOFORT_MS = 4000;

export type Schliessfrage = ReturnType<typeof schliessfrage>;

/**
 * Keeps changes from being lost when the window goes: the page saves them, and only what it can't save is a
 * question to the user. That lives in the host: a page can't hold its own end up. A second wish while the first
 * one stands shares its answer.
 */
export function schliessfrage(schale: Schale) {
  let ungespeichert = false;
  let offen: Promise<boolean> | null = null;
  let antworten: (abschied: Abschied) => void = () => {};

  /** Has the page save; one that hangs or has gone can't. */
  const sichern = (fenster: Fenster, sofort: boolean): Promise<Abschied> =>
    new Promise((fertig) => {
      const ohne = () => fertig('ungesichert');
      const abmelden = [fenster.auf('haengt', ohne), fenster.auf('geschlossen', ohne)];
      const frist = sofort ? setTimeout(ohne, SOFORT_MS) : undefined;
      antworten = (abschied) => {
        for (const weg of abmelden) weg();
        clearTimeout(frist);
        fertig(abschied);
      };
      if (fenster.haengt) ohne();
      else melden(fenster, 'onVerlassen', sofort);
    });

  const fragen = async (weg: keyof typeof WEGE, fenster: Fenster): Promise<boolean> => {
    const abschied = await sichern(fenster, false);
    if (abschied === 'frei' || abschied === 'bleiben') return abschied === 'frei';
    const { titel, tat } = WEGE[weg];
    const worte =
      abschied === 'aufgehoben'
        ? {
            text: 'Die Projektdatei lässt sich gerade nicht schreiben.',
            detail: `${AUFGEHOBEN} Willst du sie jetzt schon in einer Datei haben, brich ab und nimm „Speichern unter…".`,
            knoepfe: ['Abbrechen', `Trotzdem ${tat}`],
          }
        : {
            text: 'Es gibt ungespeicherte Änderungen.',
            detail: `Speichere zuerst mit Strg+S, oder ${weg === 'schliessen' ? 'schließe' : 'mach weiter'}, ohne zu speichern.`,
            knoepfe: ['Abbrechen', `Ohne Speichern ${tat}`],
          };
    const antwort = await schale.melden(
      {
        art: 'warnung',
        titel,
        ...worte,
        vorgabe: 0,
        abbruch: 0,
      },
      fenster,
    );
    return antwort === 1;
  };

  /** Whether an export may end with the program. */
  const exportEnden = async (fenster: Fenster): Promise<boolean> => {
    const antwort = await schale.melden(
      {
        art: 'warnung',
        titel: 'Velmo beenden',
        text: 'Der Export läuft noch.',
        detail:
          'Wenn Velmo jetzt schließt, bricht er ab. Eine ältere Datei am selben Ort bleibt, wie sie war.',
        knoepfe: ['Weiterlaufen lassen', 'Abbrechen und schließen'],
        vorgabe: 0,
        abbruch: 0,
      },
      fenster,
    );
    return antwort === 1;
  };

  const klaeren = async (weg: keyof typeof WEGE, fenster: Fenster): Promise<boolean> => {
    if (WEGE[weg].endet && exportSteht() && !(await exportEnden(fenster))) return false;
    return !ungespeichert || fragen(weg, fenster);
  };

  return {
    /** Whether there is anything to lose. */
    merken: (geaendert: boolean) => {
      ungespeichert = geaendert;
    },
    /** What the page says to its farewell. */
    geantwortet: (abschied: Abschied) => antworten(abschied),
    /** True when the page may go. */
    darf: (weg: keyof typeof WEGE, fenster: Fenster | null): Promise<boolean> => {
      if (!fenster?.steht) return Promise.resolve(true);
      offen ??= klaeren(weg, fenster).finally(() => {
        offen = null;
      });
      return offen;
    },
    /**
     * Saves what there is without a question, since the system won't wait for one. The page knows best: word of its last
     * change may still be on the way.
     */
    sofortSichern: async (fenster: Fenster | null): Promise<void> => {
      if (fenster?.steht) await sichern(fenster, true);
    },
  };
}
