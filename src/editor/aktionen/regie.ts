import type { AdsErgebnis, AdsPlan } from '../../lib/projekt/anzeigentypen.ts';
import type { Schnittplan, Schnittplaneingabe } from '../../lib/projekt/plantypen.ts';
import type { Bausteinrolle, Planlogeintrag } from '../../lib/projekt/typen.ts';
import { leereBausteine } from '../../lib/regie/bausteine.ts';
import { planLogEntfernen, planLogLesen } from '../../lib/regie/planlog.ts';
import { fassungenUm, fassungFolgt, nachbarfassung } from '../store/adsverlauf.ts';
import type { Schreibweg } from '../store/schreibweg.ts';

/** What the project remembers for the ad director. */
export function regieAktionen({ lesen, melden, commit }: Schreibweg) {
  /** Log of the ad variants that were taken into timelines. */
  function regieHistorie(): Planlogeintrag[] {
    return planLogLesen(lesen().project.regieHistorie);
  }

  const adsPlan = (planId: string): AdsPlan | undefined =>
    lesen().project.regieAds?.plaene.find(({ plan }) => plan.id === planId);

  function adsPlanSetzen(neu: AdsPlan) {
    commit(({ regieAds }) => {
      if (regieAds)
        regieAds.plaene = regieAds.plaene.map((einer) => (einer.plan.id === neu.plan.id ? neu : einer));
    });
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

    /** Puts the ads of a run on the board, in the place of those that are there. */
    regieAdsSichern(plaene: AdsPlan[], ergebnis: AdsErgebnis, auftrag: string) {
      const regieAds = { zeit: Date.now(), auftrag, plaene, ergebnis };
      commit((projekt) => {
        projekt.regieAds = regieAds;
      });
    },

    /** Cuts an ad in another way. `eingabe` is what the new cut plan was made from. */
    adsPlanErsetzen(planId: string, schnittplan: Schnittplan, eingabe: Schnittplaneingabe) {
      const alt = adsPlan(planId);
      if (!alt) return;
      const neu = { ...alt, schnittplan, eingabe };
      fassungFolgt(alt, neu);
      adsPlanSetzen(neu);
    },

    /** Goes back (below 0) or forth among the versions of an ad; false when there is none. */
    adsPlanSchritt(planId: string, richtung: number): boolean {
      const jetzt = adsPlan(planId);
      const fassung = jetzt && nachbarfassung(jetzt, richtung);
      if (fassung) adsPlanSetzen(fassung);
      return Boolean(fassung);
    },

    /** How many earlier and later versions an ad has. */
    adsPlanStand(planId: string): { zurueck: number; vor: number } {
      const plan = adsPlan(planId);
      return plan ? fassungenUm(plan) : { zurueck: 0, vor: 0 };
    },
  };
}
