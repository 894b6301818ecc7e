/*
 * Joins what has been found out about a passage into one verdict with German sentences for the
 * user. stellenUrteil picks the carrying sentence, orders the deductions by their points, and
 * gathers risks first from a check of numbers, then from those deductions. The nearness to the
 * brief becomes words in auftragsbezugText, and that sentence serves twice: as a field of its own
 * and, recut, inside the closing reason.
 */
import { prozentText } from '../anzeige/werte.ts';
import { type Abzug, type Abzugsart, SELBST_SCHWELLE } from './eigenstaendig.ts';
import { type Zahlrisiko, zahlBedingungPruefen } from './kontext.ts';
import { kuerzen, tragenderSatz } from './merkmale.ts';
import type { Satz } from './saetze.ts';

/** What a language model says of a passage. */
export type Modellantwort = 'ja' | 'nein' | 'keine Antwort' | 'nicht gefragt' | 'abgeschaltet';

export type Risikoart =
  'bedingungOhneFolge' | 'antwortOhneFrage' | 'anknuepfung' | 'offenesEnde' | 'begriffVorausgesetzt';

export type Risiko = { art: Risikoart; text: string } | Zahlrisiko;

/** The verdict on a passage, as the user reads it. */
export interface Stellenbewertung {
  /** The statement that carries it. */
  aussage: { text: string; von: number; bis: number; satz: number } | null;
  eigenstaendig: { punkte: number; modell: Modellantwort; maengel: string[] };
  auftragsbezug: { wert: number | null; text: string; herkunft: 'gerechnet' | 'fehlt' };
  risiko: Risiko[];
  grund: string;
}

/** From these likenesses on a passage meets what the user has asked for, or touches it. */
const BEZUG_TRIFFT = 0.55;
const BEZUG_RAND = 0.35;

/**
 * Three kinds of deduction share the risk 'anknuepfung' and two share 'offenesEnde'. A kind
 * without an entry raises no risk.
 */
const RISIKO_ARTEN: Partial<Record<Abzugsart, Risikoart>> = {
  bedingung: 'bedingungOhneFolge',
  antwortOhneFrage: 'antwortOhneFrage',
  anknuepfung: 'anknuepfung',
  anschluss: 'anknuepfung',
  rueckverweis: 'anknuepfung',
  offenesEnde: 'offenesEnde',
  frageOffen: 'offenesEnde',
  begriff: 'begriffVorausgesetzt',
};

/** How near a passage is to the user's brief, in words. */
export function auftragsbezugText(bezug: number | null, auftrag: string): string {
  // Null is asked first because 0 is a real measurement and must run through to the last sentence.
  if (bezug === null)
    return auftrag
      ? 'Nicht messbar — ohne Satz-Einbettungen lässt sich die Nähe zum Auftrag nicht rechnen.'
      : 'Kein Auftrag eingegeben — es gibt nichts, worauf sich die Stelle beziehen könnte.';
  const prozent = `(${prozentText(bezug)})`;
  // Both borders belong to the higher step: 0.55 meets the brief, 0.54 only touches it, and 0.34
  // does neither.
  if (bezug >= BEZUG_TRIFFT) return `Trifft den Auftrag ${prozent}.`;
  if (bezug >= BEZUG_RAND) return `Berührt den Auftrag am Rand ${prozent}.`;
  return `Passt nicht erkennbar zum Auftrag ${prozent}.`;
}

export interface Stelleneingabe {
  saetze: readonly Satz[];
  davor?: Satz | null;
  danach?: Satz | null;
  selbstPunkte: number;
  maengel: readonly Abzug[];
  modell: Modellantwort;
  bezug: number | null;
  auftrag: string;
}

/** Joins all that was found out about a passage into one verdict. */
export function stellenUrteil(eingabe: Stelleneingabe): Stellenbewertung {
  const { saetze, davor, danach, selbstPunkte, modell, bezug, auftrag } = eingabe;
  const satz = tragenderSatz(saetze);
  // indexOf compares by identity and counts within the given saetze, so satz must be one of their
  // own elements.
  const aussage = satz && {
    text: satz.text.trim(),
    von: satz.von,
    bis: satz.bis,
    satz: saetze.indexOf(satz),
  };
  // toSorted leaves the caller's list alone. The largest deduction comes first, so its text is the
  // one kept when several lead to the same risk.
  const maengel = eingabe.maengel.toSorted((a, b) => b.punkte - a.punkte);
  // Rounded before the comparison with the threshold, so the number shown and the words around it
  // agree; 104.6 becomes 100, -3 becomes 0.
  const punkte = Math.min(100, Math.max(0, Math.round(selbstPunkte)));

  const risiko: Risiko[] = [];
  const zahl = zahlBedingungPruefen(saetze, davor, danach);
  if (zahl) risiko.push(zahl);
  for (const { art, text } of maengel) {
    const gefahr = RISIKO_ARTEN[art];
    if (gefahr && !risiko.some((schon) => schon.art === gefahr)) risiko.push({ art: gefahr, text });
  }

  const bezugstext = auftragsbezugText(bezug, auftrag);
  // Parts that don't apply are null or false and drop out before joining. The nearness loses its
  // capital and its final period, since it goes on inside a longer sentence.
  const teile = [
    aussage && `Trägt die Aussage „${kuerzen(aussage.text, 70)}"`,
    `steht mit ${punkte} von 100 ${punkte >= SELBST_SCHWELLE ? '' : 'nicht '}für sich`,
    modell === 'ja' && 'das Sprachmodell hält sie für verständlich',
    modell === 'nein' && 'das Sprachmodell hält sie für erklärungsbedürftig',
    bezug !== null && bezugstext[0]!.toLowerCase() + bezugstext.slice(1, -1),
  ].filter(Boolean);
  const beachten = risiko.length ? ` Zu beachten: ${risiko.map(({ text }) => text).join(' ')}` : '';
  return {
    aussage,
    eigenstaendig: { punkte, modell, maengel: maengel.map(({ text }) => text).filter(Boolean) },
    auftragsbezug: { wert: bezug, text: bezugstext, herkunft: bezug === null ? 'fehlt' : 'gerechnet' },
    risiko,
    grund: `${teile.join(', ')}.${beachten}`,
  };
}
