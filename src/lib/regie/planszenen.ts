import { saetzeBilden } from '../aussagen/saetze.ts';
import { normalform } from '../aussagen/wortmenge.ts';
import type {
  Satzbilder,
  Satzfrage,
  Satzpunkt,
  Schnittplaneingabe,
  Schnittvorgabe,
  Szenengruppe,
  Szenenzeile,
} from '../projekt/plantypen.ts';
import type { Quellstelle } from '../projekt/typen.ts';
import type { Schnittzeile } from './planeintrag.ts';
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
function kernzeilen({ eintrag: { stuecke, assetId, dauer }, take }: Schnittzeile, ab: number): Kernzeile[] {
  return saetzeBilden(take.woerter).flatMap(({ von, bis, text }) => {
    const stelle = { assetId, von: take.von + von, bis: take.von + bis };
    const [anfang, ende] = [verschoben(stelle.von, stuecke), verschoben(stelle.bis, stuecke)];
    return ende <= 0 || anfang >= dauer || ende <= anfang
      ? []
      : [{ von: ab + anfang, bis: ab + ende, text, stelle }];
  });
}

/** What is said in an ad up to its closing. */
export interface Gesagtes {
  hook: readonly Schnittzeile[];
  kern: readonly Schnittzeile[];
}

/** What shows over the main part of an ad, line by line. Who has spoken the opening was in the picture by then. */
export function planSzenen(
  { hook, kern }: Gesagtes,
  {
    brolls,
    begriffe,
    bildGuete,
    satzBilder,
  }: Pick<Schnittplaneingabe, 'brolls' | 'begriffe' | 'bildGuete' | 'satzBilder'>,
  { brollMindestens, brollAnteil, brollSprecherErst }: Schnittvorgabe,
  ranker?: Ranker | null,
): Szenengruppe<Szenenzeile>[] {
  if (!brolls.length || !kern.length) return [];
  let gesamt = 0;
  const lagen = kern.map((zeile) => {
    const ab = gesamt;
    gesamt += zeile.eintrag.dauer;
    return { zeile, ab, bis: gesamt };
  });
  const saetze = lagen.flatMap(({ zeile, ab }) => kernzeilen(zeile, ab));
  const szenen = szenenPlan<'plan', Kernzeile>(saetze, brolls, {
    begriffe,
    gesamt,
    mindestens: brollMindestens,
    anteil: brollAnteil,
    sprecherErst: brollSprecherErst,
    sprecherBisher: hook.reduce((summe, { eintrag }) => summe + eintrag.dauer, 0),
    bildGuete,
    ranker,
    ...(satzBilder && { satzSchwelle: satzBilder.schwelle, satzPunkte: satzPunkteAus(satzBilder) }),
  });
  return lagen.flatMap(({ zeile: { eintrag }, ab, bis }) => {
    const plan = szenen
      .filter((zeile) => zeile.von >= ab - 0.01 && zeile.bis <= bis + 0.01)
      .map((zeile) => ({ ...zeile, von: Math.max(0, zeile.von - ab), bis: zeile.bis - ab }));
    return plan.length ? { eintragId: eintrag.id, assetId: eintrag.assetId, plan } : [];
  });
}
