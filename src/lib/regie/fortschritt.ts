/** How far a run is, as the board tells it. */

export const REGIE_SCHRITTE = [
  { nr: 1, name: 'Material lesen', von: 0, bis: 0.3 },
  { nr: 2, name: 'Aussagen verstehen', von: 0.3, bis: 0.45 },
  { nr: 3, name: 'Inhalt beurteilen', von: 0.45, bis: 0.84 },
  { nr: 4, name: 'Geschichten bilden', von: 0.84, bis: 0.92 },
  { nr: 5, name: 'Schnittpläne bauen', von: 0.92, bis: 1 },
] as const;

/** Before both are reached, nobody can tell how long it takes. */
const RESTZEIT_AB_MS = 15_000;
const RESTZEIT_AB_ANTEIL = 0.05;

/**
 * The upper bound belongs to the next step: 0.3 is already step 2. Negative shares count as 0, and
 * from 1 on no step matches, so the last one stands in.
 */
export const schrittBeiAnteil = (anteil: number): (typeof REGIE_SCHRITTE)[number] =>
  REGIE_SCHRITTE.find(({ bis }) => bis > Math.max(0, anteil)) ?? REGIE_SCHRITTE[4];

/** A length of time with colons: 1:05, 1:00:05. */
export function laufzeitText(ms: number): string {
  // Rounded to whole seconds before it is split up, so 59.6 s becomes 1:00 and not 0:60.
  const sekunden = Math.max(0, Math.round(ms / 1000));
  const zweistellig = (zahl: number) => String(zahl).padStart(2, '0');
  const [stunden, minuten] = [Math.floor(sekunden / 3600), Math.floor(sekunden / 60) % 60];
  return stunden
    ? `${stunden}:${zweistellig(minuten)}:${zweistellig(sekunden % 60)}`
    : `${minuten}:${zweistellig(sekunden % 60)}`;
}

/**
 * Projects the pace so far onto the rest: 30 s for a share of 0.25 make 120 s in total, so 90 s
 * remain and the text says 1:30. ms is null while nothing can be said yet.
 */
export function restzeitSchaetzen(
  verstrichenMs: number,
  anteil: number,
): { text: string; geschaetzt: boolean; ms: number | null } {
  const geschafft = Math.min(1, Math.max(0, anteil));
  const verstrichen = Math.max(0, verstrichenMs);
  // Comes before the thresholds, so that a run which finishes within 15 s isn't reported as still
  // being measured.
  if (geschafft === 1) return { text: 'gleich fertig', geschaetzt: false, ms: 0 };
  if (verstrichen < RESTZEIT_AB_MS || geschafft < RESTZEIT_AB_ANTEIL)
    return { text: 'Restzeit wird noch gemessen', geschaetzt: false, ms: null };
  const ms = verstrichen / geschafft - verstrichen;
  return { text: `noch etwa ${laufzeitText(ms)}`, geschaetzt: true, ms };
}

const ZAEHLER = /(\d+) von (\d+)/;

/** The count in a progress text. */
export function schrittZaehlerLesen(text: string): { ist: number; gesamt: number } | null {
  // Without a match the list is empty and ist stays undefined. The skipped first element is the
  // whole match, which Number turns into NaN.
  const [, ist, gesamt] = (text.match(ZAEHLER) ?? []).map(Number);
  // A total of 0 or a count above the total gives null, while "0 von 12" is valid.
  return ist !== undefined && gesamt && ist <= gesamt ? { ist, gesamt } : null;
}

/** The text without it. */
export const schrittZaehlerWeg = (text: string): string =>
  text.replace(/\s*\(?\s*\d+ von \d+\s*\)?\s*/, ' ').trim();
