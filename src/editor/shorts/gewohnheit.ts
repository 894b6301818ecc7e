import { feldnamen } from '../../lib/datensatz.ts';
import { teilweise } from '../../lib/projektdatei/form.ts';
import { layoutVon } from '../../lib/shorts/layouts.ts';
import type { ShortsEntwurf } from './entwurf.ts';

/** What most people set once and then want for every episode. */
type Gewohnheit = Pick<ShortsEntwurf, 'layout' | 'maxDauer' | 'anzahl' | 'hlUntertitel' | 'hlGuete'>;

const VORGABE: Gewohnheit = {
  layout: 'solo',
  maxDauer: 60,
  anzahl: 3,
  hlUntertitel: false,
  hlGuete: 'schnell',
};
const SCHLUESSEL = 'velmo.shorts';

/** How shorts were made the last time, also before this start. */
export function gewohnheitLesen(): Gewohnheit {
  try {
    const gemerkt: unknown = JSON.parse(localStorage.getItem(SCHLUESSEL) ?? '{}');
    const gewohnheit = { ...VORGABE, ...teilweise(VORGABE)(gemerkt, () => {}) };
    return { ...gewohnheit, layout: layoutVon(gewohnheit.layout).id };
  } catch {
    return VORGABE;
  }
}

export function gewohnheitMerken(entwurf: ShortsEntwurf): void {
  const felder = feldnamen(VORGABE).map((feld) => [feld, entwurf[feld]]);
  try {
    localStorage.setItem(SCHLUESSEL, JSON.stringify(Object.fromEntries(felder)));
  } catch {}
}
