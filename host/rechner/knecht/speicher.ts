/** Memory that the model of 1.5 billion parameters needs: its measured peak and room for the editor beside it. */
const NOETIG = 4.0e9;
/** The part that doesn't grow with the model. */
const SOCKEL = 1.6e9;
const ANKER_B = 1.5;
const JE_MILLIARDE = (NOETIG - SOCKEL) / ANKER_B;
/** Smaller models than this are no help to anybody. */
const KLEINSTES_B = 0.4;

/** Memory that a model needs, by the size in its name. */
export function noetigFuer(name: string): number {
  const milliarden = Number(/(\d+(?:[.,]\d+)?)\s*b\b/i.exec(name)?.[1]?.replace(',', '.'));
  return milliarden > 0 ? SOCKEL + JE_MILLIARDE * milliarden : NOETIG;
}

/** Bytes or billions as a number of billions. */
export const inMilliarden = (zahl: number): string => (zahl / 1e9).toFixed(1);

/** Why a model can't be loaded with so much memory free; null when it can. */
export function speichersatz(modell: string, frei: number | null): string | null {
  const braucht = noetigFuer(modell);
  if (frei === null || frei >= braucht) return null;
  const passt = Math.max(0, (frei - SOCKEL) / JE_MILLIARDE);
  const rat =
    passt >= KLEINSTES_B
      ? `Ein Modell bis etwa ${passt.toFixed(1)} Milliarden Parameter würde hier laufen. `
      : '';
  return (
    `Für das Sprachmodell ist zu wenig Arbeitsspeicher frei: ${inMilliarden(frei)} GB verfügbar, ` +
    `gebraucht werden rund ${inMilliarden(braucht)} GB. ${rat}Die Analyse läuft ohne seine Stimme weiter.`
  );
}
