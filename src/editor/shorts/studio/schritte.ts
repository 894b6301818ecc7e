import type { Clip } from '../../../lib/projekt/typen.ts';
import { LAYOUTS } from '../../../lib/shorts/layouts.ts';
import type { ShortsEntwurf } from '../entwurf.ts';
import type { Aufgabe } from './stand.ts';

/** How far the user is on the way from a recording to a short. */
export interface Studioschritt {
  id: 'quelle' | 'layout' | 'ausschnitt' | 'kachel' | 'wechsel' | 'untertitel' | 'fertig';
  name: string;
  wert: string;
  art: 'fertig' | 'offen';
}

type Entwurfsteil = Pick<ShortsEntwurf, 'layout' | 'zonen' | 'kacheln' | 'abschnitte'>;
const layoutIn = ({ layout }: Entwurfsteil) => LAYOUTS.find(({ id }) => id === layout);
/** As long as none was moved, the layout brings all of them. */
const fensterzahl = (entwurf: Entwurfsteil) => entwurf.zonen.length || (layoutIn(entwurf)?.zonen ?? 0);
const zahl = (anzahl: number, eins: string, mehr: string, keine: string) =>
  anzahl ? `${anzahl} ${anzahl === 1 ? eins : mehr}` : keine;

export function shortsSchritteStand(clips: readonly Clip[], entwurf: Entwurfsteil): Studioschritt[] {
  const layout = layoutIn(entwurf);
  const { kacheln, abschnitte } = entwurf;
  const gesetzt = fensterzahl(entwurf);
  const dateien = new Set(clips.flatMap(({ type, assetId }) => (type === 'media' && assetId) || [])).size;
  const zeilen = clips.filter(({ istUntertitel, text }) => istUntertitel && text).length;
  const kachelclips = clips.filter(({ shortsGruppe }) => shortsGruppe).length;
  const fenster = layout
    ? gesetzt >= layout.zonen
      ? `${layout.zonen} Fenster`
      : `${gesetzt} von ${layout.zonen} Fenstern`
    : 'braucht ein Layout';
  const kachel = kacheln ? `eigene Form (${kacheln.length})` : 'Layout-Vorgabe';
  const schritt = (id: Studioschritt['id'], name: string, wert: string, fertig: unknown): Studioschritt => ({
    ...{ id, name, wert, art: fertig ? 'fertig' : 'offen' },
  });
  return [
    schritt('quelle', 'Quelle', zahl(dateien, 'Datei', 'Dateien', 'noch keine'), dateien),
    schritt('layout', 'Layout', layout?.name ?? 'noch keins', layout),
    schritt('ausschnitt', 'Ausschnitt', fenster, layout && gesetzt >= layout.zonen),
    schritt('kachel', 'Kachel', layout ? kachel : 'braucht ein Layout', layout),
    schritt(
      'wechsel',
      'Wechsel',
      layout?.id === 'wechsel'
        ? zahl(abschnitte?.length ?? 0, 'Stelle gemessen', 'Stellen gemessen', 'noch nicht gesucht')
        : 'nicht nötig',
      layout && (layout.id !== 'wechsel' || abschnitte?.length),
    ),
    schritt('untertitel', 'Untertitel', zahl(zeilen, 'Zeile', 'Zeilen', 'keine'), zeilen),
    schritt(
      'fertig',
      'Fertig',
      zahl(kachelclips, 'Kachelclip', 'Kachelclips', 'noch nicht gebaut'),
      kachelclips,
    ),
  ];
}

/** The step that the user is at. */
export function aktiverSchritt(
  aufgabe: Aufgabe,
  clips: readonly Clip[],
  entwurf: Entwurfsteil,
): Studioschritt['id'] {
  if (aufgabe === 'untertitel') return aufgabe;
  if (aufgabe !== 'ausschnitt') return 'fertig';
  const layout = layoutIn(entwurf);
  if (!clips.some(({ type, assetId }) => type === 'media' && assetId)) return 'quelle';
  if (!layout) return 'layout';
  if (fensterzahl(entwurf) < layout.zonen) return 'ausschnitt';
  return clips.some(({ shortsGruppe }) => shortsGruppe) ? 'fertig' : 'kachel';
}
