/*
 * Takes a command that has already been read and answers with a rebuilt plan or with a refusal in
 * words. The target is looked up in the old plan, the change is made on a copy of the planning
 * input, and the planner builds the rest from that copy. Removed scenes, swapped scenes and moved
 * starts therefore live in the input and not in the plan. A caller has to keep the returned input
 * together with the returned plan, or the next command undoes this one.
 */
import { aufgezaehlt } from '../anzeige/zahlen.ts';
import type {
  Brollquelle,
  PlanEintrag,
  Plantake,
  Schnittplan,
  Schnittplaneingabe,
  Szenenstelle,
} from '../projekt/plantypen.ts';
import type { Sekunden } from '../sekunden.ts';
import type { VelmiBefehl } from './befehle.ts';
import { eintragKennung } from './planeintrag.ts';
import { eingeschaltete, kettenEintraege } from './planlinie.ts';
import { schnittplanBauen } from './schnittplan.ts';
import { besteStelle, merkmaleDerWahl, type Ranker } from './szenenplan.ts';

/** Carries out what the user has told the assistant: the plan's input changes, and the plan is built anew from it. */

/** How far one command moves the start of a take. */
export const SCHRITT = 0.15;
/**
 * In seconds, measured on what would be left after the step: a take of 0.6 s would fall to 0.45 s
 * and is refused.
 */
const KUERZESTER_TAKE = 0.5;

/** Two recordings of which the user preferred one. */
export interface Szenenpaar {
  bevorzugtId: string;
  abgelehntId: string;
  bevorzugtMerkmale: number[];
  abgelehntMerkmale: number[];
}

/**
 * The field getan tells the two cases apart; only a command that was carried out has a plan and an
 * input. A pair comes from swaps alone, and only when both recordings could be described.
 */
export type Befehlsergebnis =
  | { getan: false; satz: string }
  | { getan: true; satz: string; schnittplan: Schnittplan; eingabe: Schnittplaneingabe; paar?: Szenenpaar };

/** A scene where it shows in the ad. */
export interface Planszene {
  brollId: string;
  name: string;
  start: Sekunden<'plan'>;
  dauer: number;
  /**
   * Its times count from the start of the spoken line, while start above counts from the start of
   * the ad.
   */
  zeile: Szenenstelle;
}

/** The lines of a plan where they play. */
function lagen(plan: Schnittplan): { eintrag: PlanEintrag; start: number; ende: number }[] {
  // Each line begins where the one before it ends: durations of 4 and 3 s give 0 to 4 and 4 to 7.
  let ende = 0;
  return eingeschaltete(kettenEintraege(plan.abschnitte)).map((eintrag) => {
    const start = ende;
    ende += eintrag.dauer;
    return { eintrag, start, ende };
  });
}

/** The scenes of a plan, as one sees them one after another. */
export function szenenImPlan(plan: Schnittplan): Planszene[] {
  const start = new Map(lagen(plan).map((lage) => [lage.eintrag.id, lage.start]));
  return plan.szenen
    .flatMap(({ eintragId, plan: zeilen }) =>
      zeilen.flatMap((zeile) => {
        const { assetId, name, von, bis } = zeile;
        const ab = start.get(eintragId);
        // Lines without a recording show no scene, and scenes of an entry that isn't playing have
        // no place. The comparison with undefined matters, because the first entry starts at 0.
        if (!assetId || ab === undefined) return [];
        return {
          brollId: assetId,
          name: name || assetId,
          start: ab + von,
          dauer: Math.max(0.2, bis - von),
          zeile,
        };
      }),
    )
    .sort((a, b) => a.start - b.start);
}

/** The line that plays at a second; the last one after the end. */
export function eintragBeiSekunde(
  plan: Schnittplan,
  sekunde: Sekunden<'plan'> | undefined,
): PlanEintrag | null {
  // Written as a negation so that NaN is turned away along with negative seconds.
  if (sekunde === undefined || !(sekunde >= 0)) return null;
  const alle = lagen(plan);
  // The end belongs to the next line: with lines from 0 to 4 and 4 to 7, second 4 finds the second
  // one.
  return (alle.find(({ ende }) => sekunde < ende) ?? alle.at(-1))?.eintrag ?? null;
}

/** The scene at a second, or the nearest one. */
export function szeneBeiSekunde(szenen: readonly Planszene[], sekunde: Sekunden<'plan'> | undefined): number {
  if (sekunde === undefined || !(sekunde >= 0)) return 0;
  // Is 0 inside a scene, otherwise the gap to its nearer edge. For scenes from 2 to 4 and 7 to 9,
  // second 5 is 1 away from the first and 2 from the other, so the first is taken.
  const abstand = ({ start, dauer }: Planszene) => Math.max(0, start - sekunde, sekunde - start - dauer);
  // Returns an index, and on a tie the earlier scene stays. An empty list gives 0 as well, so
  // callers must rule that out before they use it.
  return szenen.reduce((beste, szene, i) => (abstand(szene) < abstand(szenen[beste]!) ? i : beste), 0);
}

const nicht = (satz: string): Befehlsergebnis => ({ getan: false, satz });

/** How the ranking model sees a recording in a scene's place. */
function merkmaleVon(broll: Brollquelle | undefined, { von, bis }: Szenenstelle): number[] | null {
  if (!broll) return null;
  const laenge = Math.max(0.1, bis - von);
  const punkt = Math.max(0, ...broll.punkte);
  const stelle = besteStelle(broll, broll.punkte.indexOf(punkt), Math.min(laenge, broll.dauer));
  // Both recordings of a pair get the same fixed values for schonBenutzt and bildGuete, so these
  // can't tell them apart. What can is the score, the length and whether a spot was found. A
  // recording of 3 s for a scene of 4 s has a dauerPassung of 0.75.
  return merkmaleDerWahl({
    punkt,
    naehe: punkt,
    dauerPassung: Math.min(1, broll.dauer / laenge),
    schonBenutzt: false,
    bildGuete: 0.5,
    stelleGefunden: Boolean(broll.stellen?.length) && stelle.von > 0.001,
  });
}

interface Umstaende {
  /** Where the preview stands in the ad. */
  beiSekunde?: Sekunden<'plan'> | undefined;
  ranker?: Ranker | null | undefined;
}

/** Takes scenes out of an ad for good: one with its recording, or all. */
function szenenEntfernen(
  raus: readonly Planszene[],
  weg: readonly string[],
  vorher: number,
  eingabe: Schnittplaneingabe,
  ranker: Umstaende['ranker'],
): Befehlsergebnis {
  // The list grows with each command, so what was taken out earlier stays out in later rebuilds.
  const neu = { ...eingabe, weg: [...(eingabe.weg ?? []), ...weg] };
  const schnittplan = schnittplanBauen(neu, ranker);
  // Counted in the new plan, because the planner may fill the gap with another recording. If as
  // many scenes show as before, the answer speaks of a replacement instead of what remains.
  const danach = szenenImPlan(schnittplan).length;
  const namen = [...new Set(raus.map(({ name }) => `„${name}"`))];
  const rest = !danach
    ? 'Jetzt bleibt durchgehend der Sprecher im Bild.'
    : danach < vorher
      ? `Es bleiben ${danach} eingeblendete Szene(n).`
      : 'Dafür passt jetzt eine andere Aufnahme an diese Stelle.';
  const satz = `${aufgezaehlt(namen)} ${namen.length === 1 ? 'ist' : 'sind'} raus. ${rest}`;
  return { getan: true, satz, schnittplan, eingabe: neu };
}

function szeneAendern(
  { art, nummer, alle }: VelmiBefehl,
  plan: Schnittplan,
  eingabe: Schnittplaneingabe,
  { beiSekunde, ranker }: Umstaende,
): Befehlsergebnis {
  const szenen = szenenImPlan(plan);
  if (!szenen.length)
    return nicht('In dieser Variante ist gar keine Szene eingeblendet — da ist nichts zu tauschen. Notiert.');
  // A number counts from 1, and one that is too high means the last scene: 7 of 3 gives index 2.
  // With 0, no number was named and the preview's position decides.
  const k = nummer ? Math.min(nummer, szenen.length) - 1 : szeneBeiSekunde(szenen, beiSekunde);
  const ziel = szenen[k]!;
  // Removing all bans every recording of the input, not just those on show, since an unused one
  // could otherwise move into the gap.
  if (art === 'szene-weg')
    return alle
      ? szenenEntfernen(
          szenen,
          eingabe.brolls.map(({ assetId }) => assetId),
          szenen.length,
          eingabe,
          ranker,
        )
      : szenenEntfernen([ziel], [ziel.brollId], szenen.length, eingabe, ranker);
  // Recordings that were taken out for good don't count as a choice for swapping.
  if (!eingabe.brolls.some(({ assetId }) => assetId !== ziel.brollId && !eingabe.weg?.includes(assetId)))
    return nicht(
      `„${ziel.name}" ist die einzige Anwendungsszene im Material. Zum Tauschen brauche ich eine zweite. Notiert.`,
    );
  // Whoever has seen all of them begins with the first again.
  const tausch = [[...(eingabe.getauscht ?? []), ziel.brollId], [ziel.brollId]]
    .map((getauscht) => {
      // The first attempt rules out everything swapped before plus the current scene, the second
      // the current scene alone. Whichever succeeds becomes the new memory, so after a full round
      // the list starts over with one entry.
      const neu = { ...eingabe, getauscht };
      const schnittplan = schnittplanBauen(neu, ranker);
      // The rebuilt scene may begin somewhat elsewhere, so anything less than 1.5 s away counts as
      // the same place.
      const ersatz = szenenImPlan(schnittplan).find(({ start }) => Math.abs(start - ziel.start) < 1.5);
      return { ersatz, schnittplan, eingabe: neu };
    })
    .find(({ ersatz }) => ersatz);
  if (!tausch?.ersatz)
    return nicht(
      `Keine andere Aufnahme zeigt an dieser Stelle erkennbar, wovon der Satz spricht. Ich lasse „${ziel.name}" stehen, statt etwas Unpassendes einzublenden. Notiert.`,
    );
  const { ersatz, ...neues } = tausch;
  // Both recordings are measured against the place of the old scene, so their features refer to
  // the same length.
  const merkmale = (id: string) =>
    merkmaleVon(
      eingabe.brolls.find(({ assetId }) => assetId === id),
      ziel.zeile,
    );
  const [bevorzugt, abgelehnt] = [merkmale(ersatz.brollId), merkmale(ziel.brollId)];
  const satz = `Getauscht: statt „${ziel.name}" steht dort jetzt „${ersatz.name}". Die Entscheidung ist als Beispiel gespeichert.`;
  const getan: Befehlsergebnis = { getan: true, satz, ...neues };
  if (!bevorzugt || !abgelehnt) return getan;
  return {
    ...getan,
    paar: {
      bevorzugtId: ersatz.brollId,
      abgelehntId: ziel.brollId,
      bevorzugtMerkmale: bevorzugt,
      abgelehntMerkmale: abgelehnt,
    },
  };
}

/** A take that begins so much earlier; less than 0: later. It takes in more of its recording where it has to. */
function mitVorlauf(take: Plantake, mehr: number): Plantake {
  // With a step of 0.15 and a take from second 5, the take now begins at 4.85 and is 0.15 longer.
  // Word and pause times count from the start of the take, so they move by the same 0.15 and still
  // meet the same sound. A negative step leaves range and words alone and lowers only vorlauf.
  // Near the start of the recording, dazu is cut to what is there.
  const vorlauf = (take.vorlauf ?? 0) + mehr;
  const dazu = Math.min(take.von, Math.max(0, mehr));
  const verschieben = <Z extends { von: number; bis: number }>(stelle: Z) => ({
    ...stelle,
    von: stelle.von + dazu,
    bis: stelle.bis + dazu,
  });
  return {
    ...take,
    vorlauf,
    von: take.von - dazu,
    dauer: take.dauer + dazu,
    woerter: take.woerter.map(verschieben),
    pausen: take.pausen.map(verschieben),
  };
}

function anfangAendern(
  { art, nummer }: VelmiBefehl,
  plan: Schnittplan,
  eingabe: Schnittplaneingabe,
  { beiSekunde, ranker }: Umstaende,
): Befehlsergebnis {
  const eintraege = eingeschaltete(kettenEintraege(plan.abschnitte));
  // Unlike a scene, a take that is neither numbered nor found at the preview's position falls back
  // to the first entry.
  const eintrag = nummer
    ? eintraege[Math.min(nummer, eintraege.length) - 1]
    : (eintragBeiSekunde(plan, beiSekunde) ?? eintraege[0]);
  const take = eingabe.takes.find((einer) => eintragKennung(einer) === eintrag?.id);
  if (!eintrag || !take) return nicht('Diese Variante hat keine Ausschnitte. Notiert.');
  const frueher = art === 'schnitt-frueher';
  // Position in the recording, not in the ad; the check below therefore asks whether the recording
  // has 0.15 s left in front.
  const bisher = eintrag.stuecke[0]!.von;
  if (frueher && bisher - SCHRITT < 0)
    return nicht(
      `Weiter vorne gibt es in „${take.name}" nichts — der Ausschnitt beginnt schon am Anfang der Aufnahme. Notiert.`,
    );
  if (!frueher && eintrag.dauer - SCHRITT < KUERZESTER_TAKE)
    return nicht(
      `Dann bliebe von „${take.name}" weniger als eine halbe Sekunde übrig. Das ist kein Ausschnitt mehr. Notiert.`,
    );
  const geaendert = mitVorlauf(take, frueher ? SCHRITT : -SCHRITT);
  const neu = { ...eingabe, takes: eingabe.takes.map((einer) => (einer === take ? geaendert : einer)) };
  const schnittplan = schnittplanBauen(neu, ranker);
  // Read from the new plan, because the planner sets the actual cut. If the entry isn't found
  // there, the sentence names the old start.
  const jetzt = kettenEintraege(schnittplan.abschnitte).find(({ id }) => id === eintrag.id)?.stuecke[0]?.von;
  const sekunde = (jetzt ?? bisher).toFixed(2).replace('.', ',');
  // The sentence spells out 150 ms itself, so a new value of SCHRITT has to be carried over into
  // it.
  return {
    getan: true,
    schnittplan,
    eingabe: neu,
    satz: `„${take.name}" beginnt jetzt 150 ms ${frueher ? 'früher' : 'später'} (${sekunde} s in der Aufnahme). Hör es dir in der Vorschau an.`,
  };
}

/**
 * Picks the handler by the kind of command. Replanning and unclear commands change nothing and
 * only explain what the user can do instead. Whatever has no case of its own is treated as a moved
 * start, so a new kind of command needs its own case here.
 */
export function befehlAnwenden(
  befehl: VelmiBefehl,
  plan: Schnittplan,
  eingabe: Schnittplaneingabe,
  umstaende: Umstaende = {},
): Befehlsergebnis {
  switch (befehl.art) {
    case 'neu-planen':
      return nicht(
        'Das ändert nicht den Schnitt, sondern den Auftrag. Über „Einstellungen ändern" stellst du Länge und Anzahl ein, über „Weitere Varianten" rechnet Velmi neue Anzeigen. Ich habe es als Rückmeldung notiert.',
      );
    case 'unklar':
      return nicht(
        'Das kann ich nicht sicher als Befehl lesen — und raten wäre schlimmer als nachfragen. Ausführen kann ich: „andere Szene", „Szene weg", „hier zu früh geschnitten". Notiert ist es.',
      );
    case 'szene-weg':
    case 'szene-tauschen':
      return szeneAendern(befehl, plan, eingabe, umstaende);
    default:
      return anfangAendern(befehl, plan, eingabe, umstaende);
  }
}
