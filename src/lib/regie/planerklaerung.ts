/*
 * Builds the cut plan of an ad and adds to each line what was cut from it, why it was chosen and
 * how sure that choice is. schnittplanErklaeren has the plan made first, then rebuilds the spoken
 * lines with erklaert and the scenes with belegzeilen. Both yield the same kind of line, so the
 * counts, the list of things to look at and the report treat them alike. The report functions run
 * last, because they read the explained sections and not the bare plan.
 */
import { prozentText } from '../anzeige/werte.ts';
import { kurzeZahl, mitWort } from '../anzeige/zahlen.ts';
import { begrenzt } from '../begrenzt.ts';
import type {
  ErklaerterPlan,
  PlanEintrag,
  Plantake,
  Planzeile,
  Schnittplaneingabe,
  Szenengruppe,
  Szenenzeile,
  Zeitraum,
} from '../projekt/plantypen.ts';
import type { Wortkorrektur } from '../wortschatz/korrektur.ts';
import { belegKennung } from './kette.ts';
import type { TakeUrteil } from './materialtypen.ts';
import { planbefund, planposten } from './planbericht.ts';
import { eingeschaltete } from './planlinie.ts';
import { rohschnitt } from './rohschnitt.ts';
import { ROLLEN_TITEL } from './rollen.ts';
import { type Planung, schnittPlanen } from './schnittplan.ts';
import type { Ranker } from './szenenplan.ts';
import { takeBewerten } from './takewahl.ts';

/** Tells of a cut plan line by line; no view of an ad does, but scripts may ask. */

/** What the plan is less sure of, the user should look at. */
export const NACHSEHEN_UNTER = 0.6;

/** What a take says, as one text. */
const gesagt = ({ woerter }: Plantake): string =>
  woerter
    .map(({ text }) => text)
    .join(' ')
    .replace(/\s+(?=[.,!?;:…])/g, '');

/** How sure the plan is of a take; one that breaks off or is clipped always needs a look, unless the script has it. */
function sicherheitVon({ punkte, maengel }: TakeUrteil, { skriptGuete = 0 }: Plantake): number {
  // Points are on a scale of 100; values outside it are held to 0 and 1.
  const gemessen = begrenzt(punkte / 100, 0, 1);
  // The cap of 0.45 lies below NACHSEHEN_UNTER, so a flaw alone puts a take on the list, however
  // many points it has.
  const heil = maengel.length ? Math.min(0.45, gemessen) : gemessen;
  // The script can only raise the value, and to 0.9 at most. A flawed take with 80 points and a
  // script match of 0.7 goes from 0.45 to 0.7 and is not listed; with a match of 0.5 it still is.
  return Math.max(heil, Math.min(0.9, skriptGuete));
}

function warumGewaehlt({ befunde, maengel, unbekannt }: TakeUrteil, take: Plantake): string {
  const { skriptText, skriptGuete = 0 } = take;
  const teile = [
    skriptText &&
      `Gehört zu einer Skriptzeile (${prozentText(skriptGuete)} Übereinstimmung) — weitergerechnet wird mit dem Skripttext.`,
    ...befunde.slice(0, 2),
    maengel.length && `Mangel: ${maengel.join('; ')}.`,
    unbekannt.length && `Nicht beurteilt: ${unbekannt.slice(0, 2).join('; ')}.`,
  ].filter(Boolean);
  // Reached only when there is no script line, finding, flaw or open question to tell of.
  return teile.join(' ') || 'Einziger Take dieser Rolle — es gibt nichts zu wählen.';
}

function erklaert(
  eintrag: PlanEintrag,
  take: Plantake,
  { vorgabe, korrekturen }: { vorgabe: Planung['vorgabe']; korrekturen: readonly Wortkorrektur[] },
): Planzeile {
  const { woerter, pausen, skriptText, von: ab = 0 } = take;
  // A plan entry keeps its pieces but not what was removed, so the rough cut is run again. Its
  // arguments must stay the same as in planEintragBauen, or the reasons would describe other cuts
  // than those in stuecke.
  const { entfernt, pausenAus } = rohschnitt(woerter, pausen, take.dauer, vorgabe, take.vorlauf);
  // The rough cut counts from the start of the take, the plan from the start of the file. With a
  // take that starts at 12 s, a pause from 3 to 3.5 becomes 15 to 15.5.
  const inDatei = ({ von, bis }: Zeitraum<'take'>): Zeitraum<'datei'> => ({ von: ab + von, bis: ab + bis });
  const stumm = !woerter.length;
  const text = skriptText || gesagt(take) || 'Ohne Ton — eine Aufnahme ohne Sprache.';
  // The corrections belong to the whole ad; a line names just those whose corrected form occurs in
  // its own text.
  const namen = korrekturen
    .filter(({ nachher }) => text.includes(nachher))
    .map(({ vorher, nachher }) => `„${vorher}" → „${nachher}"`);
  const urteil = takeBewerten(take, vorgabe.schnittZiel);
  const warum = warumGewaehlt(urteil, take);
  return {
    ...eintrag,
    entfernt: entfernt.map(({ art, was, ...stelle }) => ({ art, was, ...inDatei(stelle) })),
    pausenAus,
    stumm,
    text,
    quelle: skriptText ? 'skript' : stumm ? 'keine' : 'erkennung',
    warum: namen.length ? `${warum} Eigenname korrigiert: ${namen.join(', ')}.` : warum,
    sicherheit: sicherheitVon(urteil, take),
  };
}

/** The first share that a reason names; half where it names none. */
export function sicherheitAusGrund(grund: string): number {
  const [, prozent] = grund.match(/(\d+)\s*%/) ?? [];
  // "72 %" gives 0.72, and anything above 100 is held to 1. The fallback of 0.5 is below
  // NACHSEHEN_UNTER, so a scene whose reason names no share is listed for a look.
  return prozent ? Math.min(1, Number(prozent) / 100) : 0.5;
}

/** The scenes as lines of the plan, which can be looked at and switched off. */
const belegzeilen = (
  szenen: readonly Szenengruppe<Szenenzeile>[],
  { brolls }: Schnittplaneingabe,
): Planzeile[] =>
  szenen.flatMap(({ eintragId, plan }) =>
    plan.flatMap(({ assetId, name, von, bis, quellVon, text, grund }): Planzeile[] => {
      // A stretch without a recording shows no scene, so it makes no line.
      if (!assetId) return [];
      // At least 0.2 s, so that the line never has an empty or negative piece. The length is taken
      // from plan time but laid from quellVon on in the source file.
      const dauer = Math.max(0.2, bis - von);
      return [
        {
          id: belegKennung(eintragId, assetId, von),
          assetId,
          name: name || (brolls.find((broll) => broll.assetId === assetId)?.name ?? assetId),
          rolle: 'beleg',
          stuecke: [{ von: quellVon, bis: quellVon + dauer }],
          entfernt: [],
          pausenAus: 'keine',
          dauer,
          stumm: true,
          text,
          quelle: 'bild',
          warum: grund,
          sicherheit: sicherheitAusGrund(grund),
          an: true,
          volume: 0,
          zooms: [],
        },
      ];
    }),
  );

/** The cut plan of an ad with a reason for every choice. */
export function schnittplanErklaeren(eingabe: Schnittplaneingabe, ranker?: Ranker | null): ErklaerterPlan {
  const planung = schnittPlanen(eingabe, ranker);
  const { plan, vorgabe, takeVon, szenen, korrekturen } = planung;
  const belege = belegzeilen(szenen, eingabe);
  const abschnitte = [
    ...plan.abschnitte.map(({ rolle, eintraege }) => ({
      rolle,
      titel: ROLLEN_TITEL[rolle],
      eintraege: eintraege.map((eintrag) => erklaert(eintrag, takeVon(eintrag), planung)),
    })),
    ...(belege.length ? [{ rolle: 'beleg' as const, titel: ROLLEN_TITEL.beleg, eintraege: belege }] : []),
  ];
  // Includes scenes, so the header counts them as clips and their recordings as files.
  const an = eingeschaltete(abschnitte.flatMap(({ eintraege }) => eintraege));
  const dateien = new Set(an.map(({ assetId }) => assetId)).size;
  return {
    ...plan,
    abschnitte,
    szenen,
    vorgabeName: vorgabe.name,
    zielLaenge: eingabe.wunsch?.laenge ?? null,
    weiteres: planposten({ abschnitte, vorgabe, eingabe, untertitel: plan.untertitel.length, korrekturen }),
    nachsehen: an
      .filter(({ sicherheit }) => sicherheit < NACHSEHEN_UNTER)
      .map(({ name, warum }) => ({ bei: name, satz: warum })),
    kopf: [
      vorgabe.name,
      `${kurzeZahl(plan.dauer)} s`,
      plan.format,
      `${mitWort(an.length, 'Ausschnitt', 'Ausschnitte')} aus ${mitWort(dateien, 'Datei', 'Dateien')}`,
    ]
      .filter(Boolean)
      .join(' · '),
    befund: planbefund(plan.dauer, vorgabe, eingabe, korrekturen),
  };
}
