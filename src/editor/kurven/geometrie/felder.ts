import { prozentText } from '../../../lib/anzeige/werte.ts';
import type { KfFeld } from '../../../lib/keyframes/liste.ts';

/** Colour of each property's curve. */
export const KURVENEDITOR_FARBEN: Readonly<Record<KfFeld, string>> = {
  posX: '#e0913a',
  posY: '#c8c8ce',
  scale: '#5fbf93',
  rotation: '#e0c04a',
  opacity: '#d97070',
  volume: '#8c8c95',
  ankerX: '#b98a5e',
  ankerY: '#a4705a',
};

const KURZNAMEN: Readonly<Record<KfFeld, string>> = {
  posX: 'X',
  posY: 'Y',
  scale: 'Größe',
  rotation: 'Drehung',
  opacity: 'Deckkraft',
  volume: 'Ton',
  ankerX: 'Drehpunkt X',
  ankerY: 'Drehpunkt Y',
};

/** Name of a property where there is little room. */
export const kurvenFeldName = (feld: KfFeld): string => KURZNAMEN[feld];

// A value just below zero would read "-0.0".
const zehntel = (wert: number) => (Math.round(wert * 10) / 10 + 0).toFixed(1);
const vonDerMitte = (mitte: string, einheit: string) => (wert: number) =>
  Math.abs(wert) < 0.001 ? mitte : `${zehntel(wert * 100)} ${einheit}`;

const WERTTEXTE: Readonly<Record<KfFeld, (wert: number) => string>> = {
  scale: prozentText,
  opacity: prozentText,
  volume: prozentText,
  posX: vonDerMitte('mittig', '%'),
  posY: vonDerMitte('mittig', '%'),
  rotation: (wert) => `${zehntel(wert)}°`,
  ankerX: vonDerMitte('Mitte', '% vom Bild'),
  ankerY: vonDerMitte('Mitte', '% vom Bild'),
};

/** A property's value as the user reads it. */
export const kurvenWertText = (feld: KfFeld, wert: number): string => WERTTEXTE[feld](wert);
