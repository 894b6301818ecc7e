import type { Bausteinrolle, Planlogeintrag, Projekt } from '../../lib/projekt/typen.ts';
import { leereBausteine } from '../../lib/regie/bausteine.ts';
import { planLogEntfernen, planLogLesen } from '../../lib/regie/planlog.ts';
import type { Schreibweg } from '../store/schreibweg.ts';

/** What the project remembers for the ad director. */
export function regieAktionen({ lesen, melden, commit, nachtragen }: Schreibweg) {
  /** Log of the ad variants that were taken into timelines. */
  function regieHistorie(): Planlogeintrag[] {
    return planLogLesen(lesen().project.regieHistorie);
  }

  return {
    regieHistorie,

    /** Files a recording under a role; one already there stays where it is. */
    bausteinEinsortieren(art: Bausteinrolle, assetId: string) {
      commit((projekt) => {
        if (!projekt.assets[assetId]) return;
        projekt.bausteine ??= leereBausteine();
        if (!projekt.bausteine[art].includes(assetId)) projekt.bausteine[art].push(assetId);
      });
    },

    bausteinHerausnehmen(art: Bausteinrolle, assetId: string) {
      commit((projekt) => {
        if (projekt.bausteine) projekt.bausteine[art] = projekt.bausteine[art].filter((id) => id !== assetId);
      });
    },

    /** Lets the planner make a variant again. */
    regieVarianteFreigeben(planId: string) {
      const log = planLogEntfernen(regieHistorie(), planId);
      commit((projekt) => {
        projekt.regieHistorie = log;
      });
      melden('Die Variante ist wieder freigegeben — sie darf erneut entstehen.');
    },

    /** Keeps the last planning with the project. It can be worked out again, so it is no undo step. */
    regieAdsSichern(plaene: unknown, ergebnis: unknown, auftrag: string) {
      const regieAds: Projekt['regieAds'] = { zeit: Date.now(), auftrag, plaene, ergebnis };
      nachtragen('regieAds', () => regieAds);
    },

    /** How many earlier and later cut plans a variant has. */
    adsPlanStand(planId: string): { zurueck: number; vor: number } {
      const verlauf = lesen().regieEntwurf.adsPlanVerlauf[planId];
      return { zurueck: verlauf?.zurueck.length ?? 0, vor: verlauf?.vor.length ?? 0 };
    },
  };
}
