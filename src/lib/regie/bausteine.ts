import { pfadteile } from '../medien/pfad.ts';
import type { Bausteinrolle } from '../projekt/typen.ts';

/** The roles that a recording can have in an ad, in the order of the board. */
export const BAUSTEIN_ROLLEN = [
  {
    art: 'hook',
    name: 'Hook',
    ordnernamen: ['hook', 'hooks', 'haken'],
    farbe: '#e0913a',
    was: 'Die ersten Sekunden. Alles, was neugierig macht. Mehrere sind gut — aus jedem wird eine eigene Fassung.',
  },
  {
    art: 'mainpart',
    name: 'Mainpart',
    ordnernamen: ['mainpart', 'mainparts', 'hauptteil', 'haupt', 'main'],
    farbe: '#c8c8ce',
    was: 'Was das Produkt kann. Diese Takes gehören zu EINEM Skript und werden zusammen verwendet, nicht gegeneinander.',
  },
  {
    art: 'cta',
    name: 'CTA',
    ordnernamen: ['cta', 'ctas', 'abbinder', 'outro'],
    farbe: '#8c8c95',
    was: 'Was der Zuschauer tun soll. Meist einer, mehrere ergeben zusätzliche Fassungen.',
  },
  {
    art: 'broll',
    name: 'B-Rolls',
    ordnernamen: ['broll', 'b-roll', 'b-rolls', 'brolls', 'szenen', 'scenes'],
    farbe: '#5a5a63',
    was: 'Anwendungsszenen, meist stumm. VELMO sucht sich je Satz das passende Bild heraus.',
  },
] as const satisfies {
  art: Bausteinrolle;
  name: string;
  ordnernamen: string[];
  farbe: string;
  was: string;
}[];

/** The building blocks of a project in which nothing is filed yet. */
export function leereBausteine(): Record<Bausteinrolle, string[]> {
  return { hook: [], mainpart: [], cta: [], broll: [] };
}

/** The role that the nearest parent folder with a telling name gives a file, or null. */
export function rolleAusPfad(pfad: string): Bausteinrolle | null {
  for (const name of pfadteile(pfad).slice(0, -1).reverse()) {
    const gesucht = name.toLowerCase().replace(/[\s_]+/g, '-');
    const rolle = BAUSTEIN_ROLLEN.find(({ ordnernamen }) =>
      (ordnernamen as readonly string[]).includes(gesucht),
    );
    if (rolle) return rolle.art;
  }
  return null;
}
