import type { Clip, Kachel, Medium } from '../../lib/projekt/typen.ts';
import type { Sekunden } from '../../lib/sekunden.ts';
import { layoutkacheln, shortsZielGroesse, zonenEinpassen } from '../../lib/shorts/einpassen.ts';
import { gruppeQuelle, gruppeVon } from '../../lib/shorts/gruppe.ts';
import { kachelnOderRahmen } from '../../lib/shorts/kacheln.ts';
import { kachelGefuellt, schaerfeHinweis, zonenFuerLayout } from '../../lib/shorts/layouts.ts';
import { type Quellwahl, shortsQuelleWaehlen } from '../../lib/shorts/quelle.ts';
import type { Rahmengroesse } from '../../lib/shorts/typen.ts';
import type { Shortwunsch } from '../../lib/shorts/zeitachse.ts';
import type { Zone } from '../../lib/shorts/zone.ts';
import { clipDauer } from '../../lib/tempo/dauer.ts';
import { hauptzeitachseVon, offenerEintrag } from '../../lib/zeitachse/sequenzen.ts';
import { editorStore } from '../store/store.ts';
import type { Editorzustand } from '../store/zustand.ts';
import { type ShortsEntwurf, setShortsEntwurf, shortsStore } from './entwurf.ts';

/** The recording that the studio works on. */
export interface Studioquelle {
  clip: Clip;
  medium: Medium;
  /** The clips that show it already in zones; none for a plain recording. */
  gruppe: Clip[];
  /** All that is shown of it, as one clip. */
  ganze: Clip;
  /** Its size in pixels. */
  groesse: [number, number];
  /** Frame size of a short made of it. */
  rahmen: Rahmengroesse;
}

type Stand = Pick<Editorzustand, 'project' | 'selectedClipIds' | 'playhead'>;

export const shortsQuelleImProjekt = (
  { project, selectedClipIds, playhead }: Stand = editorStore.getState(),
  { quelleClipId }: Pick<ShortsEntwurf, 'quelleClipId'> = shortsStore.getState(),
): Quellwahl => shortsQuelleWaehlen(project, selectedClipIds, playhead, quelleClipId);

export function studioquelle(
  stand: Stand = editorStore.getState(),
  entwurf: Pick<ShortsEntwurf, 'quelleClipId' | 'ziel'> = shortsStore.getState(),
): Studioquelle | null {
  const { clip } = shortsQuelleImProjekt(stand, entwurf);
  const { clips, assets, settings } = stand.project;
  const medium = assets[clip?.assetId ?? ''];
  if (!clip || !medium) return null;
  const gruppe = gruppeVon(clips, clip.id);
  return {
    clip,
    medium,
    gruppe,
    ganze: gruppeQuelle(gruppe) ?? clip,
    groesse: [medium.width || 1920, medium.height || 1080],
    rahmen: shortsZielGroesse(settings, gruppe.length > 0 && shortIstOffen(stand), entwurf.ziel),
  };
}

/** Where shorts come from that are made now: for an open short the timeline from which that was made. */
export const laufQuelle = ({ medium }: Pick<Studioquelle, 'medium'>): Shortwunsch['quelle'] => ({
  quelleSeqId: hauptzeitachseVon(editorStore.getState().project)?.id,
  quelleName: medium.name,
});

export function shortIstOffen({ project }: Pick<Stand, 'project'> = editorStore.getState()): boolean {
  const { height, width } = project.settings;
  const offene = offenerEintrag(project);
  return offene ? offene.art === 'short' : height > width;
}

/** The longest short in seconds of the recording, which may play at another tempo; 0 for no limit. */
export const hoechstensInDatei = ({ ganze }: Pick<Studioquelle, 'ganze'>, maxDauer: number): number =>
  (maxDauer * (ganze.out - ganze.in)) / clipDauer(ganze);

export const OHNE_BEREICH = { von: null, bis: null, bereichAssetId: null } as const;

/** The range of the recording that the user has marked as a short; null when there is none. */
export function markierterBereich(
  { ganze, medium }: Studioquelle,
  {
    von,
    bis,
    bereichAssetId,
  }: Pick<ShortsEntwurf, 'von' | 'bis' | 'bereichAssetId'> = shortsStore.getState(),
): { von: Sekunden<'datei'>; bis: Sekunden<'datei'> } | null {
  if ((von === null && bis === null) || bereichAssetId !== medium.id) return null;
  const bereich = { von: Math.max(ganze.in, von ?? ganze.in), bis: Math.min(ganze.out, bis ?? ganze.out) };
  return bereich.bis > bereich.von ? bereich : null;
}

type Fensterstand = Pick<ShortsEntwurf, 'layout' | 'zonen' | 'abstand' | 'rahmenArt'>;

/**
 * The windows as they were set, before they get the shape of their tiles: whoever tries one layout after another finds
 * them again. Where none was set stands that of the layout.
 */
export const gesetzteZonen = ({ layout, zonen }: Pick<Fensterstand, 'layout' | 'zonen'>): Zone[] => [
  ...zonen,
  ...zonenFuerLayout(layout).slice(zonen.length),
];

/** The windows of the chosen layout, each with the shape of its tile. */
export function studiozonen(
  { layout, zonen, abstand, rahmenArt }: Fensterstand,
  { groesse, rahmen }: Pick<Studioquelle, 'groesse' | 'rahmen'>,
): Zone[] {
  const form = { layout, abstand, rahmenArt, rahmen };
  return zonenEinpassen(zonen, form, groesse);
}

/** The tiles as they are set: the user's own, else those of the layout. */
export const studiokacheln = (
  { layout, abstand, rahmenArt, kacheln }: Omit<Fensterstand, 'zonen'> & Pick<ShortsEntwurf, 'kacheln'>,
  { groesse, rahmen }: Pick<Studioquelle, 'groesse' | 'rahmen'>,
): readonly Kachel[] =>
  kachelnOderRahmen(kacheln, layoutkacheln({ layout, abstand, rahmenArt, rahmen }, groesse));

/** For each window how many pixels it shows, and how much its tile enlarges them. */
export function studioschaerfe(
  entwurf: Fensterstand & Pick<ShortsEntwurf, 'kacheln' | 'fuellen'>,
  quelle: Pick<Studioquelle, 'groesse' | 'rahmen'>,
): ReturnType<typeof schaerfeHinweis>[] {
  const { groesse, rahmen } = quelle;
  const kacheln = studiokacheln(entwurf, quelle);
  return studiozonen(entwurf, quelle).map((zone, i) => {
    const kachel = kacheln[Math.min(i, kacheln.length - 1)]!;
    const fuellen = kachelGefuellt(entwurf.layout, i, kachel, entwurf.fuellen);
    return schaerfeHinweis(zone, { ...kachel, fuellen }, groesse, [rahmen.b, rahmen.h]);
  });
}

/** Marks a range of the recording; it becomes a short of its own. */
export const bereichSetzen = (
  { ganze, medium }: Studioquelle,
  von: Sekunden<'datei'>,
  bis: Sekunden<'datei'>,
): void =>
  setShortsEntwurf({
    von: Math.max(ganze.in, Math.min(von, ganze.out - 1)),
    bis: Math.min(ganze.out, bis),
    bereichAssetId: medium.id,
  });
