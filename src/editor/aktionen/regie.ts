import type { AdsErgebnis, AdsPlan, RegieAds } from '../../lib/projekt/anzeigentypen.ts';
import type { VelmiPaar } from '../../lib/projekt/lernen.ts';
import type { Schnittplan, Schnittplaneingabe } from '../../lib/projekt/plantypen.ts';
import type { Bausteinrolle, Planlogeintrag, Projekt } from '../../lib/projekt/typen.ts';
import { zeitachseDerAd } from '../../lib/regie/adzeitachse.ts';
import { wieGeschnitten } from '../../lib/regie/anzeigekarte.ts';
import { BAUSTEIN_ROLLEN, leereBausteine } from '../../lib/regie/bausteine.ts';
import { planKette } from '../../lib/regie/kette.ts';
import { anzeigeVeraendert } from '../../lib/regie/materialstand.ts';
import { aenderungstext, veraltetText } from '../../lib/regie/planeingabe.ts';
import {
  planLogAnhaengen,
  planLogEntfernen,
  planLogLesen,
  planSicht,
  variantenName,
} from '../../lib/regie/planlog.ts';
import { planAlsZeitachse } from '../../lib/regie/planzeitachse.ts';
import { vorgabe } from '../../lib/regie/vorgaben.ts';
import { mitShort } from '../../lib/shorts/zeitachse.ts';
import { offenerEintrag } from '../../lib/zeitachse/sequenzen.ts';
import { dauerSek } from '../../lib/zeitachse/zeittext.ts';
import { fassungBleibt, fassungenUm, fassungFolgt, nachbarfassung, wahlVon } from '../store/adsverlauf.ts';
import type { Schreibweg } from '../store/schreibweg.ts';
import { mitNeuerOeffnen } from './neuezeitachsen.ts';

const NICHTS_AN = 'Im Plan ist keine Zeile eingeschaltet.';

type Anzeige = Pick<AdsPlan, 'plan' | 'schnittplan'> & Partial<Pick<AdsPlan, 'eingabe'>>;

/** Ads as timelines, and those that could not become one. `id` is the first of them, empty without any. */
interface Adsbau {
  projekt: Projekt;
  id: string;
  /** `veraltet` says what has become of the recordings of one that was there already. */
  gebaute: { id: string; ansatz: string; neu: boolean; veraltet: string }[];
  abgelehnte: { name: string; ansatz: string; grund: string }[];
}

/** What the project remembers for the ad director, and what becomes of its ads. */
export function regieAktionen(weg: Schreibweg) {
  const { lesen, melden, warnen, commit, commitRegel } = weg;

  /** Log of the ad variants that were taken into timelines. */
  function regieHistorie(): Planlogeintrag[] {
    return planLogLesen(lesen().project.regieHistorie);
  }

  const adsPlan = (planId: string): AdsPlan | undefined =>
    lesen().project.regieAds?.plaene.find(({ plan }) => plan.id === planId);

  /** Shows another version of an ad. What was learned from the choice of the one before goes with it. */
  function adsPlanSetzen(alt: AdsPlan, neu: AdsPlan, zurueck = false) {
    commit((projekt) => {
      const { regieAds } = projekt;
      if (!regieAds) return;
      regieAds.plaene = regieAds.plaene.map((einer) => (einer.plan.id === neu.plan.id ? neu : einer));
      const wahl = wahlVon(zurueck ? alt : neu);
      if (!wahl) return;
      const andere = (projekt.velmiPaare ?? []).filter(({ id }) => id !== wahl.id);
      // What the user has told the assistant to forget doesn't come back with its version.
      const gilt = !zurueck && projekt.velmiEreignisse?.some(({ id }) => id === wahl.ereignisId);
      projekt.velmiPaare = gilt ? [...andere, wahl] : andere;
    });
  }

  /** Notes at an ad which timeline was made of it. */
  function mitZeitachse(projekt: Projekt, ad: AdsPlan, seqId: string): Projekt {
    const { regieAds } = projekt;
    if (!regieAds) return projekt;
    const neu = { ...ad, seqId };
    fassungBleibt(ad, neu);
    return {
      ...projekt,
      regieAds: { ...regieAds, plaene: regieAds.plaene.map((eine) => (eine === ad ? neu : eine)) },
    };
  }

  /** Adds the timeline of a cut plan, at the end of the list; without an id when no line is switched on. */
  function mitPlan(projekt: Projekt, plan: Schnittplan, name?: string) {
    const art = vorgabe(plan.vorgabe);
    const kette = planKette(plan, art, (assetId) => projekt.assets[assetId]?.duration ?? null);
    if (!kette.kette.length) return { projekt, id: '', kette };
    const wunsch = planAlsZeitachse(projekt, plan, kette, art, name || `Schnittplan ${art.name}`);
    return { ...mitShort(projekt, wunsch), kette };
  }

  /** Ads as timelines. One that has its own already keeps it, with all that the user has changed there. */
  function mitAds(vorher: Projekt, ads: readonly Anzeige[]): Adsbau {
    const abgelehnte: Adsbau['abgelehnte'] = [];
    const gebaute: Adsbau['gebaute'] = [];
    let projekt = vorher;
    let log = planLogLesen(vorher.regieHistorie);
    for (const [i, { plan, schnittplan, eingabe }] of ads.entries()) {
      const name = variantenName(plan, i + 1);
      const { ansatz } = plan;
      const aufTafel = projekt.regieAds?.plaene.find((eine) => eine.schnittplan === schnittplan);
      const vorhandene = aufTafel && zeitachseDerAd(projekt, aufTafel);
      const veraendert = anzeigeVeraendert({ plan, schnittplan }, projekt.assets);
      if (vorhandene) {
        gebaute.push({ id: vorhandene, ansatz, neu: false, veraltet: aenderungstext(veraendert) });
        continue;
      }
      const grund = veraltetText(veraendert);
      const gebaut = grund ? null : mitPlan(projekt, schnittplan, name);
      if (!gebaut?.id) {
        abgelehnte.push({ name, ansatz, grund: grund || NICHTS_AN });
        continue;
      }
      projekt = aufTafel ? mitZeitachse(gebaut.projekt, aufTafel, gebaut.id) : gebaut.projekt;
      gebaute.push({ id: gebaut.id, ansatz, neu: true, veraltet: '' });
      log = planLogAnhaengen(log, planSicht(plan, eingabe?.brolls), plan.id);
    }
    const [erste] = gebaute;
    if (erste) projekt = { ...projekt, regieHistorie: log };
    return { projekt, id: erste?.id ?? '', gebaute, abgelehnte };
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

    /** Files recordings under one role alone. */
    bausteineZuordnen(art: Bausteinrolle, assetIds: readonly string[]) {
      const neue = new Set(assetIds);
      commit((projekt) => {
        projekt.bausteine ??= leereBausteine();
        const { bausteine } = projekt;
        for (const { art: rolle } of BAUSTEIN_ROLLEN)
          if (rolle !== art) bausteine[rolle] = bausteine[rolle].filter((id) => !neue.has(id));
        const da = new Set(bausteine[art]);
        bausteine[art].push(...assetIds.filter((id) => projekt.assets[id] && !da.has(id)));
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

    /** Lays an ad out as a timeline of its own and opens it. Gives its id; an empty text when the ad shows nothing. */
    planInZeitachse(plan: Schnittplan, name?: string): string {
      const { id, kette } = mitNeuerOeffnen(weg, (projekt) => mitPlan(projekt, plan, name));
      const anzahl = kette.kette.length;
      melden(
        id
          ? `Schnittplan gebaut: ${anzahl} ${anzahl === 1 ? 'Ausschnitt' : 'Ausschnitte'}, ${dauerSek(kette.gesamt)}.`
          : NICHTS_AN,
      );
      return id;
    },

    /** Makes a timeline of each ad, unless its recordings have changed, and opens the first. Gives their ids. */
    regieAdsUebernehmen(ads: readonly Anzeige[]): string[] {
      const { gebaute, abgelehnte } = mitNeuerOeffnen(weg, (projekt) => mitAds(projekt, ads));
      const neue = gebaute.filter(({ neu }) => neu).length;
      const weitere = neue ? ` — ${neue} weitere Variante(n) wurden angelegt.` : '';
      // The user may have cut it anew since: he is told, and decides.
      const veraltet = [...new Set(gebaute.flatMap((eine) => eine.veraltet || []))].join('; ');
      if (abgelehnte.length)
        warnen(abgelehnte.map(({ name, grund }) => `${name}: ${grund}`).join(' · ') + weitere);
      else if (veraltet) warnen(`${veraltet}. Schnitte und Untertitel sind noch die alten.${weitere}`);
      else if (neue === 1) melden('Eine Variante angelegt.');
      else if (neue) melden(`${neue} Varianten angelegt — jede als eigene Zeitachse.`);
      else if (gebaute.length) melden(`Zeitachse „${offenerEintrag(lesen().project)?.name}" ist offen.`);
      return gebaute.map(({ id }) => id);
    },

    /** Makes the same timelines, and leaves the open one open. */
    regieAdsAnlegen(ads: readonly Anzeige[]): Pick<Adsbau, 'gebaute' | 'abgelehnte'> {
      const { gebaute, abgelehnte } = commitRegel((projekt) => mitAds(projekt, ads));
      return { gebaute, abgelehnte };
    },

    /** Puts the ads of a run on the board, in the place of those that are there. */
    regieAdsSichern(
      plaene: AdsPlan[],
      ergebnis: AdsErgebnis,
      gewuenscht: Pick<RegieAds, 'auftrag' | 'wunsch'>,
    ) {
      const regieAds = { zeit: Date.now(), ...gewuenscht, plaene, ergebnis };
      commit((projekt) => {
        projekt.regieAds = regieAds;
      });
    },

    /** Cuts an ad in another way. `eingabe` is what the new cut plan was made from, `wahl` what it teaches. */
    adsPlanErsetzen(
      planId: string,
      schnittplan: Schnittplan,
      eingabe: Schnittplaneingabe,
      wahl?: VelmiPaar | null,
    ) {
      const alt = adsPlan(planId);
      if (!alt) return;
      const plan = wieGeschnitten(alt.plan, schnittplan, eingabe.brolls);
      const neu = { plan, schnittplan, eingabe };
      fassungFolgt(alt, neu, wahl);
      adsPlanSetzen(alt, neu);
    },

    /** Goes back (below 0) or forth among the versions of an ad; false when there is none. */
    adsPlanSchritt(planId: string, richtung: number): boolean {
      const jetzt = adsPlan(planId);
      const fassung = jetzt && nachbarfassung(jetzt, richtung);
      if (fassung) adsPlanSetzen(jetzt, fassung, richtung < 0);
      return Boolean(fassung);
    },

    /** How many earlier and later versions an ad has. */
    adsPlanStand(planId: string): { zurueck: number; vor: number } {
      const plan = adsPlan(planId);
      return plan ? fassungenUm(plan) : { zurueck: 0, vor: 0 };
    },
  };
}
