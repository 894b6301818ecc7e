import { kurzeZahl, mitWort } from '../anzeige/zahlen.ts';
import type {
  Nachsehpunkt,
  Planabschnitt,
  PlanEintrag,
  Plantake,
  Schnittplan,
  Schnittplaneingabe,
  Schnittvorgabe,
} from '../projekt/plantypen.ts';
import { transkriptKorrigieren, type Wortkorrektur } from '../wortschatz/korrektur.ts';
import type { TakeUrteil } from './materialtypen.ts';
import { eingeschaltete, kettenEintraege, planbefund, planposten } from './planbericht.ts';
import { eintragKennung, planEintragBauen, takeKennung } from './planeintrag.ts';
import { belegEintraege, planSzenen } from './planszenen.ts';
import { planUntertitel } from './planuntertitel.ts';
import { ROLLEN_TITEL } from './rollen.ts';
import type { Ranker } from './szenenplan.ts';
import { takesBewerten, wahlBegruendung } from './takewahl.ts';
import { vorgabe as vorgabeMitId } from './vorgaben.ts';
import { zoomsVerteilen } from './zoomplan.ts';

/** What the plan is less sure of, the user should look at. */
export const NACHSEHEN_UNTER = 0.6;

interface Auswahl {
  abschnitt: Planabschnitt;
  urteile: TakeUrteil[];
}

/** The lines of one role: of the main part every statement, of opening and closing the best one. */
function rolleBesetzen(
  rolle: Plantake['rolle'],
  alle: readonly Plantake[],
  vorgabe: Schnittvorgabe,
  korrekturen: readonly Wortkorrektur[],
): Auswahl | null {
  const takes = alle.filter((take) => take.rolle === rolle);
  if (!takes.length) return null;
  const bewertet = takes.map((take) => takesBewerten([take], vorgabe.schnittZiel));
  const punkte = ([bestes]: TakeUrteil[]) => bestes!.punkte;
  const gezaehlt =
    rolle === 'kern'
      ? bewertet
      : [bewertet.reduce((beste, gruppe) => (punkte(gruppe) > punkte(beste) ? gruppe : beste))];
  const eintraege = gezaehlt.map((urteile) => {
    const [bestes] = urteile;
    const take = takes.find((einer) => takeKennung(einer) === bestes!.takeId)!;
    return planEintragBauen(take, bestes!, wahlBegruendung(urteile), vorgabe, korrekturen);
  });
  return { abschnitt: { rolle, titel: ROLLEN_TITEL[rolle], eintraege }, urteile: gezaehlt.flat() };
}

const dauerVon = (abschnitte: readonly Planabschnitt[]): number =>
  eingeschaltete(kettenEintraege(abschnitte)).reduce((summe, { dauer }) => summe + dauer, 0);

function nachsehpunkte(abschnitte: readonly Planabschnitt[], urteile: readonly TakeUrteil[]): Nachsehpunkt[] {
  const unsicher = eingeschaltete(abschnitte.flatMap(({ eintraege }) => eintraege))
    .filter(({ sicherheit }) => sicherheit < NACHSEHEN_UNTER)
    .map(({ name, warum }) => ({ bei: name, satz: warum }));
  const knapp = urteile
    .filter(({ gleichauf }) => gleichauf)
    .map(({ name }) => ({
      bei: name,
      satz: 'Liegt praktisch gleichauf mit dem gewählten Take. Welcher besser WIRKT, misst VELMO nicht — das entscheidest du.',
    }));
  return [...unsicher, ...knapp];
}

/** Makes the cut plan of an ad from what was chosen for it. `ranker` knows which scenes the user likes. */
export function schnittplanBauen(eingabe: Schnittplaneingabe, ranker?: Ranker | null): Schnittplan {
  const vorgabe = vorgabeMitId(eingabe.vorgabe);
  const korrekturen: Wortkorrektur[] = [];
  const takes = eingabe.takes.map((take) => {
    if (!eingabe.wortschatz.length || !take.woerter.length) return take;
    const korrigiert = transkriptKorrigieren(take.woerter, eingabe.wortschatz);
    korrekturen.push(...korrigiert.korrekturen);
    return { ...take, woerter: korrigiert.woerter };
  });
  const nachKennung = new Map(takes.map((take) => [eintragKennung(take), take]));
  const takeVon = ({ id }: PlanEintrag) => nachKennung.get(id)!;

  const auswahl = (['hook', 'kern', 'abschluss'] as const).flatMap(
    (rolle) => rolleBesetzen(rolle, takes, vorgabe, korrekturen) ?? [],
  );
  const gesprochen = auswahl.map(({ abschnitt }) => abschnitt);
  const zooms = zoomsVerteilen(kettenEintraege(gesprochen), vorgabe);
  let nr = 0;
  const abschnitte: Planabschnitt[] = gesprochen.map((abschnitt) => ({
    ...abschnitt,
    eintraege: abschnitt.eintraege.map((eintrag) => ({ ...eintrag, zooms: zooms[nr++]! })),
  }));
  const kern = abschnitte.find(({ rolle }) => rolle === 'kern')?.eintraege ?? [];
  const szenen = planSzenen(kern, takeVon, eingabe, vorgabe, ranker);
  const belege = belegEintraege(szenen, eingabe);
  if (belege.length) abschnitte.push({ rolle: 'beleg', titel: ROLLEN_TITEL.beleg, eintraege: belege });

  const { wunsch } = eingabe;
  const untertitel =
    wunsch?.untertitel === false
      ? []
      : planUntertitel(kettenEintraege(abschnitte), (eintrag) => {
          const { von: ab, woerter } = takeVon(eintrag);
          return woerter.map(({ text, von, bis }) => ({ text, von: ab + von, bis: ab + bis }));
        });
  const dauer = dauerVon(abschnitte);
  const an = eingeschaltete(abschnitte.flatMap(({ eintraege }) => eintraege));
  const dateien = new Set(an.map(({ assetId }) => assetId)).size;
  const format = wunsch?.format || null;
  return {
    vorgabe: vorgabe.id,
    vorgabeName: vorgabe.name,
    format,
    zielLaenge: wunsch?.laenge ?? null,
    abschnitte,
    szenen,
    untertitel,
    weiteres: planposten({ abschnitte, vorgabe, eingabe, untertitel: untertitel.length, korrekturen }),
    nachsehen: nachsehpunkte(
      abschnitte,
      auswahl.flatMap(({ urteile }) => urteile),
    ),
    dauer,
    kopf: [
      vorgabe.name,
      `${kurzeZahl(dauer)} s`,
      format,
      `${mitWort(an.length, 'Ausschnitt', 'Ausschnitte')} aus ${mitWort(dateien, 'Datei', 'Dateien')}`,
    ]
      .filter(Boolean)
      .join(' · '),
    befund: planbefund(dauer, vorgabe, eingabe, korrekturen),
  };
}

/** A plan with one of its lines switched on or off. */
export function eintragSchalten(plan: Schnittplan, eintragId: string, an: boolean): Schnittplan {
  const abschnitte = plan.abschnitte.map((abschnitt) => ({
    ...abschnitt,
    eintraege: abschnitt.eintraege.map((eintrag) =>
      eintrag.id === eintragId ? { ...eintrag, an } : eintrag,
    ),
  }));
  return { ...plan, abschnitte, dauer: dauerVon(abschnitte) };
}
