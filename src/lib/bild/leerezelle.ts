import { bildRechteck, type Platzlage, zielRechteck } from './zelle.ts';

/** How far one edge pair must move: a large picture closes a gap to its cell, a small one comes back inside. */
function rueckweg(bild: number, bildlaenge: number, zelle: number, zellenlaenge: number): number {
  const anfang = zelle - bild;
  const ende = zelle + zellenlaenge - (bild + bildlaenge);
  return bildlaenge >= zellenlaenge
    ? Math.min(0, anfang) || Math.max(0, ende)
    : Math.max(0, anfang) || Math.min(0, ende);
}

/** The position that brings a picture back into its cell, as little moved as possible. */
export function zurueckInsBild(lage: Platzlage): { posX: number; posY: number } {
  const zelle = zielRechteck(lage);
  const bild = bildRechteck(lage);
  const dx = rueckweg(bild.x, bild.b, zelle.x, zelle.b);
  const dy = rueckweg(bild.y, bild.h, zelle.y, zelle.h);
  return {
    posX: (lage.posX ?? 0) + dx / Math.max(1, zelle.b),
    posY: (lage.posY ?? 0) + dy / Math.max(1, zelle.h),
  };
}

function mitVorzeichen(wert: number): string {
  const ganz = Math.round(wert) || 0;
  return `${ganz >= 0 ? '+' : ''}${ganz}`;
}

/** Says where a picture lies that doesn't show in its cell. */
export function lageText(lage: Platzlage): string {
  const zelle = zielRechteck(lage);
  const bild = bildRechteck(lage);
  const seiten = [
    bild.x + bild.b <= zelle.x && 'links',
    bild.x >= zelle.x + zelle.b && 'rechts',
    bild.y + bild.h <= zelle.y && 'oben',
    bild.y >= zelle.y + zelle.h && 'unten',
  ].filter(Boolean);
  const x = mitVorzeichen((lage.posX ?? 0) * zelle.b);
  const y = mitVorzeichen((lage.posY ?? 0) * zelle.h);
  return `Das Bild steht vollständig ${seiten.join(' und ') || 'außerhalb'} neben seiner Fläche (Lage ${x} / ${y} Punkte). Darum ist das Feld schwarz.`;
}
