import { aufgezaehlt } from '../anzeige/zahlen.ts';
import { hatBild } from '../clip/bauen.ts';
import { eingefasst } from '../clip/eingefasst.ts';
import type { Clippatch } from '../clip/patchen.ts';
import type { Farbknoten } from '../projekt/farbtypen.ts';
import type { Clip, Projekt } from '../projekt/typen.ts';
import { clipEnde } from '../tempo/dauer.ts';
import { deckendeNebenKopie } from './abdeckung.ts';
import { hatFarbKf } from './farbkeyframes.ts';
import { gradeVoll } from './gradewerte.ts';
import { einfachschritt, schrittSetzen } from './schritte.ts';

/** Which clips get the grade of another one, and what of it. */

export const WIRKUNGSBEREICHE = [
  { id: 'clip', name: 'Nur dieser Clip', hilfe: 'Die Korrektur bleibt, wo sie ist.' },
  { id: 'auswahl', name: 'Ausgewählte Clips', hilfe: 'Alle gerade markierten Clips.' },
  { id: 'szene', name: 'Diese Szene', hilfe: 'Alle Clips, die ohne Lücke an diesen anschließen.' },
  { id: 'sequenz', name: 'Ganze Zeitachse', hilfe: 'Jeder Videoclip dieser Zeitachse.' },
] as const;

export const WIRKUNGSUMFANG = [
  { id: 'alles', name: 'Ganze Farbkorrektur', hilfe: 'Grundkorrektur und alle Korrekturschritte.' },
  { id: 'knoten', name: 'Nur die Korrekturschritte', hilfe: 'Die Grundkorrektur des Ziels bleibt stehen.' },
  { id: 'look', name: 'Nur den Look', hilfe: 'Nur die Filmlook-Vorlage, sonst nichts.' },
] as const;

export type Wirkungsbereich = (typeof WIRKUNGSBEREICHE)[number]['id'];
export type Wirkungsumfang = (typeof WIRKUNGSUMFANG)[number]['id'];

/** The largest gap in seconds between two clips of one scene. */
const SZENEN_LUECKE = 0.25;

/** Whether a clip shows a file on a video track. */
export function istBildClip({ assets, tracks }: Projekt, clip: Clip): boolean {
  const medium = assets[clip.assetId ?? ''];
  return (
    clip.type === 'media' &&
    medium !== undefined &&
    hatBild(medium) &&
    tracks.some(({ id, kind }) => id === clip.trackId && kind === 'video')
  );
}

/** The other clips with a picture in the order of their start: what a clip can be compared with. */
export const referenzKandidaten = (projekt: Projekt, { id }: Clip): Clip[] =>
  projekt.clips
    .filter((clip) => clip.id !== id && istBildClip(projekt, clip))
    .sort((a, b) => a.start - b.start);

/** The clips beside a clip on its track, from the nearest on, for as long as no gap parts them. */
function szene(clip: Clip, alle: readonly Clip[]): Clip[] {
  const spur = alle.filter(({ trackId }) => trackId === clip.trackId).toSorted((a, b) => a.start - b.start);
  const stelle = spur.findIndex(({ id }) => id === clip.id);
  if (stelle < 0) return [];
  const lueckeNach = (i: number) => spur[i + 1]!.start - clipEnde(spur[i]!) > SZENEN_LUECKE;
  let [von, bis] = [stelle, stelle];
  while (von > 0 && !lueckeNach(von - 1)) von--;
  while (bis < spur.length - 1 && !lueckeNach(bis)) bis++;
  return [...spur.slice(von, stelle).reverse(), ...spur.slice(stelle + 1, bis + 1)];
}

/** The clips that a grade reaches, the one that it comes from first. */
export function wirkungsbereichClips(
  projekt: Projekt,
  quelle: Clip,
  bereich: Wirkungsbereich,
  gewaehlte: readonly string[] = [],
): Clip[] {
  if (bereich === 'clip') return [quelle];
  const alle = projekt.clips.filter((clip) => istBildClip(projekt, clip));
  if (bereich === 'szene') return [quelle, ...szene(quelle, alle)];
  const andere = alle.filter(({ id }) => id !== quelle.id);
  if (bereich === 'sequenz') return [quelle, ...andere];
  const auswahl = new Set(gewaehlte);
  return [quelle, ...andere.filter(({ id }) => auswahl.has(id))];
}

function knotenKopie(knoten: Farbknoten): Farbknoten {
  const { id, herkunft, ...rest } = structuredClone(knoten);
  return {
    ...rest,
    id: `${id}_u${Math.random().toString(36).slice(2, 7)}`,
    herkunft: herkunft && { ...herkunft, art: 'vorlage', vonHandGeaendert: false },
  };
}

/** What to write into a clip to give it the grade of another one. */
export function farbkorrekturKopie(quelle: Clip, ziel: Clip, umfang: Wirkungsumfang): Partial<Clip> {
  const { grade, gradeKnoten = [] } = quelle;
  if (umfang === 'look') {
    const nummer = einfachschritt({ grade: grade ?? null, gradeKnoten });
    const { look, lookStaerke } = gradeVoll(nummer ? gradeKnoten[0]!.werte : grade);
    const felder = { look, lookStaerke: lookStaerke * (nummer ? (gradeKnoten[0]!.staerke ?? 1) : 1) };
    const stand = { grade: ziel.grade ?? null, gradeKnoten: ziel.gradeKnoten ?? [] };
    return einfachschritt(stand)
      ? { gradeKnoten: schrittSetzen(ziel, 0, 1, felder).gradeKnoten }
      : { grade: { ...ziel.grade, ...felder } };
  }
  // "Only the steps" leaves the target's own grade, with what that covers.
  const geaendert = umfang === 'knoten' ? { ...ziel, grade: null } : ziel;
  const schritte = {
    gradeKnoten: [...gradeKnoten.map(knotenKopie), ...deckendeNebenKopie(geaendert, quelle)],
  };
  if (umfang === 'knoten') return schritte;
  const { farbe, farbeAus, filterId, filterStaerke, filterWerte } = quelle;
  return {
    grade: grade ? structuredClone(grade) : undefined,
    ...schritte,
    farbe,
    farbeAus,
    filterId,
    filterStaerke,
    filterWerte,
  };
}

/** Whether a clip can take over another grade: colour keyframes decide alone, and a lock guards against such sweeps. */
export const nimmtFarbe = ({ tracks }: Projekt, clip: Clip): boolean =>
  !hatFarbKf(eingefasst(clip)) && !tracks.some(({ id, locked }) => locked && id === clip.trackId);

/** Why some of the clips keep the colours that they have; empty when none does. */
export function uebergangenText(anzahl: number): string {
  if (!anzahl) return '';
  return anzahl === 1
    ? '1 Clip mit Farb-Keyframes oder auf gesperrter Spur bleibt, wie er ist.'
    : `${anzahl} Clips mit Farb-Keyframes oder auf gesperrten Spuren bleiben, wie sie sind.`;
}

/** What to write into the clips that a clip's grade reaches, as far as they can take it over. */
export function wirkungPatches(
  projekt: Projekt,
  quelle: Clip,
  bereich: Wirkungsbereich,
  gewaehlte: readonly string[],
  umfang: Wirkungsumfang,
): Clippatch[] {
  return wirkungsbereichClips(projekt, quelle, bereich, gewaehlte)
    .filter((clip) => clip.id !== quelle.id && nimmtFarbe(projekt, clip))
    .map((clip) => ({ id: clip.id, patch: farbkorrekturKopie(quelle, clip, umfang) }));
}

/** Name of the file that a clip shows; lists tell the clips by it. */
export const medienname = ({ assets }: Pick<Projekt, 'assets'>, { assetId }: Clip): string =>
  assets[assetId ?? '']?.name || 'Clip';

const GENANNTE = 3;

/** Tells which clips a grade reaches. */
export function wirkungText(clips: readonly Clip[], projekt: Projekt): string {
  if (clips.length <= 1) return 'Nur dieser Clip.';
  const namen = clips.map((clip) => medienname(projekt, clip));
  return `${clips.length} Clips: ${aufgezaehlt(namen, GENANNTE)}.`;
}
