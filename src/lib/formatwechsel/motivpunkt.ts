import { begrenzt } from '../begrenzt.ts';
import type { MaskenAlpha } from '../freistellen/maske.ts';
import type { Bildpunkt } from '../medien/lage.ts';

/** Share of the picture that a subject covers at least. */
const KLEINSTES_MOTIV = 0.015;
/** How much the head counts against the middle of the body, and how far below its top a face lies. */
const KOPF = { anteil: 0.45, gesicht: 0.12 };

/** The point of a subject on which a crop is laid: between its middle and its face. Null without a subject. */
export function motivpunkt({ breite, hoehe, alpha }: MaskenAlpha): Bildpunkt | null {
  let [summe, spalten, zeilen, oben] = [0, 0, 0, -1];
  for (let i = 0; i < alpha.length; i++) {
    const wert = alpha[i]!;
    if (wert < 127.5) continue;
    const zeile = Math.floor(i / breite);
    if (oben < 0 && wert > 128) oben = zeile;
    summe += wert;
    spalten += wert * (i % breite);
    zeilen += wert * zeile;
  }
  if (summe / 255 / alpha.length < KLEINSTES_MOTIV) return null;
  const koerper = zeilen / summe / hoehe;
  const gesicht = Math.max(0, oben) / hoehe + KOPF.gesicht;
  return {
    x: spalten / summe / breite,
    y: begrenzt((1 - KOPF.anteil) * koerper + KOPF.anteil * gesicht, 0, 1),
  };
}
