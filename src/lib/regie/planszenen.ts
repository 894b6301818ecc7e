import { normalform } from '../aussagen/wortmenge.ts';
import type {
  PlanEintrag,
  Plantake,
  Satzbilder,
  Satzfrage,
  Satzpunkt,
  Schnittplaneingabe,
  Schnittvorgabe,
  Szenengruppe,
} from '../projekt/plantypen.ts';
import type { Quellstelle } from '../projekt/typen.ts';
import { saetzeAusWoertern } from '../sprache/zeilen.ts';
import { belegKennung } from './kette.ts';
import { verschoben } from './rohschnitt.ts';
import { type Ranker, type Satzzeile, szenenPlan } from './szenenplan.ts';

/** A sentence of the main part, on the time of all its lines together. */
interface Kernzeile extends Satzzeile<'plan'> {
  stelle: Quellstelle;
}

const einzeilig = (text: string) => text.split(/\s+/).map(normalform).filter(Boolean).join(' ');

/** The question that was asked about a sentence: by where it is said, else by its words. */
function frageZu({ text, stelle }: Kernzeile, fragen: readonly Satzfrage[]): number {
  const { assetId, von, bis } = stelle;
  let [beste, meiste] = [-1, 0];
  fragen.forEach(({ stellen }, i) => {
    for (const andere of stellen) {
      const gemeinsam = Math.min(bis, andere.bis) - Math.max(von, andere.von);
      if (andere.assetId !== assetId || gemeinsam < (bis - von) / 2 || gemeinsam <= meiste) continue;
      [beste, meiste] = [i, gemeinsam];
    }
  });
  if (beste >= 0) return beste;
  const gesucht = einzeilig(text);
  return fragen.findLastIndex(({ satz }) => einzeilig(satz) === gesucht);
}

function satzPunkteAus({ fragen, punkte }: Satzbilder) {
  return (zeile: Kernzeile): Record<string, Satzpunkt> | null => {
    const nr = frageZu(zeile, fragen);
    if (nr < 0) return null;
    return Object.fromEntries(
      Object.entries(punkte).map(([assetId, liste]) => [assetId, liste[nr] ?? { tor: 0, rang: 0 }]),
    );
  };
}

/** The sentences of a line, moved together as its cuts do. */
function kernzeilen({ stuecke, assetId, dauer }: PlanEintrag, take: Plantake, ab: number): Kernzeile[] {
  return saetzeAusWoertern(take.woerter).flatMap(({ von, bis, text }) => {
    const stelle = { assetId, von: take.von + von, bis: take.von + bis };
    const [anfang, ende] = [verschoben(stelle.von, stuecke), verschoben(stelle.bis, stuecke)];
    return ende <= 0 || anfang >= dauer || ende <= anfang
      ? []
      : [{ von: ab + anfang, bis: ab + ende, text, stelle }];
  });
}

/** What shows over the main part of a plan, line by line. */
export function planSzenen(
  kern: readonly PlanEintrag[],
  takeVon: (eintrag: PlanEintrag) => Plantake,
  { brolls, begriffe, bildGuete, satzBilder }: Schnittplaneingabe,
  { brollMindestens, brollAnteil, brollSprecherErst }: Schnittvorgabe,
  ranker?: Ranker | null,
): Szenengruppe[] {
  if (!brolls.length || !kern.length) return [];
  let gesamt = 0;
  const lagen = kern.map((eintrag) => {
    const ab = gesamt;
    gesamt += eintrag.dauer;
    return { eintrag, ab, bis: gesamt };
  });
  const saetze = lagen.flatMap(({ eintrag, ab }) => kernzeilen(eintrag, takeVon(eintrag), ab));
  const zeilen = szenenPlan<'plan', Kernzeile>(saetze, brolls, {
    begriffe,
    gesamt,
    mindestens: brollMindestens,
    anteil: brollAnteil,
    sprecherErst: brollSprecherErst,
    bildGuete,
    ranker,
    ...(satzBilder && { satzSchwelle: satzBilder.schwelle, satzPunkte: satzPunkteAus(satzBilder) }),
  });
  return lagen.flatMap(({ eintrag: { id, assetId }, ab, bis }) => {
    const plan = zeilen
      .filter((zeile) => zeile.von >= ab - 0.01 && zeile.bis <= bis + 0.01)
      .map((zeile) => ({ ...zeile, von: Math.max(0, zeile.von - ab), bis: zeile.bis - ab }));
    return plan.length ? { eintragId: id, assetId, plan } : [];
  });
}

/** The first share that a reason names; half where it names none. */
export function sicherheitAusGrund(grund: string): number {
  const [, prozent] = grund.match(/(\d+)\s*%/) ?? [];
  return prozent ? Math.min(1, Number(prozent) / 100) : 0.5;
}

/** The scenes as lines of the plan, which can be looked at and switched off. */
export const belegEintraege = (
  szenen: readonly Szenengruppe[],
  { brolls }: Schnittplaneingabe,
): PlanEintrag[] =>
  szenen.flatMap(({ eintragId, plan }) =>
    plan.flatMap(({ assetId, name, von, bis, quellVon, text, grund }): PlanEintrag[] => {
      if (!assetId) return [];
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
