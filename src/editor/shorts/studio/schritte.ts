/*
 * Works out how far a short has come from nothing but the clips, the draft and a count of finished
 * shorts. One function describes all steps for display, the other picks the one the user is at;
 * both share the same count of windows, so they agree on whether the crop is done. Nothing is
 * stored, so the steps cannot drift from the project, and undoing an edit takes them back as well.
 */
import type { Clip } from '../../../lib/projekt/typen.ts';
import { layoutVon } from '../../../lib/shorts/layouts.ts';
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
/** As long as none was moved, the layout brings all of them. */
const fensterzahl = ({ zonen, layout }: Entwurfsteil) => zonen.length || layoutVon(layout).zonen;
/**
 * Zero gives the text for "none", which may itself come from another call: the last step falls
 * back from tile clips to finished shorts that way.
 */
const zahl = (anzahl: number, eins: string, mehr: string, keine: string) =>
  anzahl ? `${anzahl} ${anzahl === 1 ? eins : mehr}` : keine;

/** The steps for the open timeline; `fertige` are the shorts that the project has. */
export function shortsSchritteStand(
  clips: readonly Clip[],
  entwurf: Entwurfsteil,
  fertige = 0,
): Studioschritt[] {
  const layout = layoutVon(entwurf.layout);
  const { kacheln, abschnitte } = entwurf;
  const gesetzt = fensterzahl(entwurf);
  // Counts distinct files, not clips: three media clips cut from two files give 2. Clips of other
  // types or without a file yield an empty array and drop out.
  const dateien = new Set(clips.flatMap(({ type, assetId }) => (type === 'media' && assetId) || [])).size;
  const zeilen = clips.filter(({ istUntertitel, text }) => istUntertitel && text).length;
  const kachelclips = clips.filter(({ shortsGruppe }) => shortsGruppe).length;
  // With a layout of two windows, one set window reads "1 von 2 Fenstern". No set window counts as
  // two, so the step is done from the start.
  const alle = gesetzt >= layout.zonen;
  const fenster = alle ? `${layout.zonen} Fenster` : `${gesetzt} von ${layout.zonen} Fenstern`;
  const kachel = kacheln ? `eigene Form (${kacheln.length})` : 'Layout-Vorgabe';
  // `fertig` takes any value and only its truthiness counts, so the numbers can be handed in
  // directly: 0 leaves the step open.
  const schritt = (id: Studioschritt['id'], name: string, wert: string, fertig: unknown): Studioschritt => ({
    id,
    name,
    wert,
    art: fertig ? 'fertig' : 'offen',
  });
  return [
    schritt('quelle', 'Quelle', zahl(dateien, 'Datei', 'Dateien', 'noch keine'), dateien),
    schritt('layout', 'Layout', layout.name, true),
    schritt('ausschnitt', 'Ausschnitt', fenster, alle),
    schritt('kachel', 'Kachel', kachel, true),
    schritt(
      'wechsel',
      'Wechsel',
      layout.id === 'wechsel'
        ? zahl(abschnitte?.length ?? 0, 'Stelle gemessen', 'Stellen gemessen', 'noch nicht gesucht')
        : 'nicht nötig',
      layout.id !== 'wechsel' || abschnitte?.length,
    ),
    schritt('untertitel', 'Untertitel', zahl(zeilen, 'Zeile', 'Zeilen', 'keine'), zeilen),
    schritt(
      'fertig',
      'Fertig',
      zahl(kachelclips, 'Kachelclip', 'Kachelclips', zahl(fertige, 'Short', 'Shorts', 'noch nicht gebaut')),
      kachelclips + fertige,
    ),
  ];
}

/** The step that the user is at. */
export function aktiverSchritt(
  aufgabe: Aufgabe,
  clips: readonly Clip[],
  entwurf: Entwurfsteil,
): Studioschritt['id'] {
  // The task decides first: every task but the crop and the subtitles leads to the last step.
  // Within the crop the first thing lacking wins, in the order source, windows, tiles.
  if (aufgabe === 'untertitel') return aufgabe;
  if (aufgabe !== 'ausschnitt') return 'fertig';
  const layout = layoutVon(entwurf.layout);
  if (!clips.some(({ type, assetId }) => type === 'media' && assetId)) return 'quelle';
  // Reached only when some windows are set, but fewer than the layout has; with none set, the
  // count equals the layout's.
  if (fensterzahl(entwurf) < layout.zonen) return 'ausschnitt';
  return clips.some(({ shortsGruppe }) => shortsGruppe) ? 'fertig' : 'kachel';
}
