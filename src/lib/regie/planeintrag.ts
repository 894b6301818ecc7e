import { begrenzt } from '../begrenzt.ts';
import type { PlanEintrag, Plantake, Schnittvorgabe, Zeitraum } from '../projekt/plantypen.ts';
import type { Wortkorrektur } from '../wortschatz/korrektur.ts';
import type { TakeUrteil } from './materialtypen.ts';
import { rohschnitt, stueckDauer, verschoben } from './rohschnitt.ts';
import { zoomStellen, zoomStumm } from './zoomplan.ts';

/** The name by which a plan knows a take. */
export const takeKennung = ({ takeId, assetId }: Pick<Plantake, 'takeId' | 'assetId'>): string =>
  takeId ?? assetId;
export const eintragKennung = (take: Pick<Plantake, 'takeId' | 'assetId'>): string =>
  `ein-${takeKennung(take)}`;

/** What a take says, as one text. */
const gesagt = ({ woerter }: Plantake): string =>
  woerter
    .map(({ text }) => text)
    .join(' ')
    .replace(/\s+(?=[.,!?;:…])/g, '');

/** How sure the plan is of a take; one that breaks off or is clipped always needs a look, unless the script has it. */
function sicherheitVon({ punkte, maengel }: TakeUrteil, { skriptGuete = 0 }: Plantake): number {
  const gemessen = begrenzt(punkte / 100, 0, 1);
  const heil = maengel.length ? Math.min(0.45, gemessen) : gemessen;
  return Math.max(heil, Math.min(0.9, skriptGuete));
}

function warumGewaehlt(take: Plantake, urteil: TakeUrteil, gruppensatz: string): string {
  const { befunde, maengel, unbekannt } = urteil;
  const { skriptText, skriptGuete = 0 } = take;
  const teile = [
    skriptText &&
      `Gehört zu einer Skriptzeile (${Math.round(skriptGuete * 100)} % Übereinstimmung) — weitergerechnet wird mit dem Skripttext.`,
    ...befunde.slice(0, 2),
    maengel.length && `Mangel: ${maengel.join('; ')}.`,
    !gruppensatz.startsWith('Nur ein Take') && gruppensatz,
    unbekannt.length && `Nicht beurteilt: ${unbekannt.slice(0, 2).join('; ')}.`,
  ].filter(Boolean);
  return teile.join(' ') || 'Einziger Take dieser Rolle — es gibt nichts zu wählen.';
}

/** Cuts a chosen take and makes a line of the plan of it. */
export function planEintragBauen(
  take: Plantake,
  urteil: TakeUrteil,
  gruppensatz: string,
  vorgabe: Schnittvorgabe,
  korrekturen: readonly Wortkorrektur[] = [],
): PlanEintrag {
  const { woerter, pausen, skriptText, von: ab = 0 } = take;
  const { stuecke, entfernt, pausenAus } = rohschnitt(woerter, pausen, take.dauer, vorgabe, take.vorlauf);
  const inDatei = ({ von, bis }: Zeitraum<'take'>): Zeitraum<'datei'> => ({ von: ab + von, bis: ab + bis });
  const dauer = stueckDauer(stuecke);
  const stumm = !woerter.length;
  const text = skriptText || gesagt(take) || 'Ohne Ton — eine Aufnahme ohne Sprache.';
  const namen = korrekturen
    .filter(({ nachher }) => text.includes(nachher))
    .map(({ vorher, nachher }) => `„${vorher}" → „${nachher}"`);
  const warum = warumGewaehlt(take, urteil, gruppensatz);
  return {
    id: eintragKennung(take),
    assetId: take.assetId,
    name: take.name,
    rolle: take.rolle,
    stuecke: stuecke.map(inDatei),
    entfernt: entfernt.map(({ art, was, ...stelle }) => ({ art, was, ...inDatei(stelle) })),
    pausenAus,
    dauer,
    stumm,
    text,
    quelle: skriptText ? 'skript' : stumm ? 'keine' : 'erkennung',
    warum: namen.length ? `${warum} Eigenname korrigiert: ${namen.join(', ')}.` : warum,
    sicherheit: sicherheitVon(urteil, take),
    an: true,
    volume: take.volume ?? 1,
    // Every one that fits; the plan chooses among all of its lines.
    zooms: stumm
      ? zoomStumm(dauer, vorgabe)
      : zoomStellen(woerter, dauer, vorgabe, (zeit) => verschoben(zeit, stuecke), 99),
  };
}
