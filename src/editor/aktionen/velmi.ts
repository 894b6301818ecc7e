import { type Lernereignis, MERKMAL_VERSION, type VelmiPaar } from '../../lib/projekt/lernen.ts';
import type { Schreibweg } from '../store/schreibweg.ts';

const alsListe = <T>(wert: T[] | undefined): T[] => (Array.isArray(wert) ? wert : []);

/** What the assistant has learned in this project. */
export function velmiAktionen({ lesen, melden, commit }: Schreibweg) {
  return {
    velmiEreignisse: (): Lernereignis[] => alsListe(lesen().project.velmiEreignisse),

    velmiPaare: (): VelmiPaar[] => alsListe(lesen().project.velmiPaare),

    velmiLernenAufnehmen(ereignis: Lernereignis) {
      commit((projekt) => {
        projekt.velmiEreignisse = [...alsListe(projekt.velmiEreignisse), ereignis];
      });
    },

    /** Keeps a training pair, if the user has confirmed it and its features are those of today. */
    velmiPaarAufnehmen(paar: VelmiPaar) {
      if (!paar.vomNutzerBestaetigt || paar.merkmalVersion !== MERKMAL_VERSION) return;
      commit((projekt) => {
        projekt.velmiPaare = [...alsListe(projekt.velmiPaare), paar];
      });
    },

    /** Forgets what was trained; with `alles` also the examples behind it. */
    velmiZuruecksetzen(alles: boolean) {
      commit((projekt) => {
        delete projekt.velmiModell;
        projekt.velmiModellVerlauf = [];
        if (alles) Object.assign(projekt, { velmiPaare: [], velmiEreignisse: [] });
      });
      melden(
        alles
          ? 'Lernbeispiele und trainierte Gewichte entfernt.'
          : 'Trainierte Gewichte entfernt. Die Beispiele bleiben — ein neuer Trainingslauf baut daraus wieder eine Fassung.',
      );
    },
  };
}
