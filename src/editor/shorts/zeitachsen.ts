import type { Clip, Projekt, Sequenz } from '../../lib/projekt/typen.ts';
import { aufnahmenVon } from '../../lib/shorts/quelle.ts';
import { alleSequenzen, hauptzeitachseVon, offenerEintrag } from '../../lib/zeitachse/sequenzen.ts';
import { type EditorStore, editorStore } from '../store/store.ts';
import { setShortsEntwurf } from './entwurf.ts';

/** The project's timelines as the studio sorts them, and the way from a short back to where it came from. */

/** An ad is a short timeline, too. Its clips know their layer, but show no windows of one recording. */
const istAnzeige = ({ clips }: Sequenz): boolean =>
  clips.some(({ shortsZone }) => shortsZone !== undefined) && !clips.some(({ shortsGruppe }) => shortsGruppe);

export const gespeicherteShorts = (projekt: Projekt): Sequenz[] =>
  alleSequenzen(projekt).filter((eine) => eine.art === 'short' && !istAnzeige(eine));
export const hauptzeitachsen = (projekt: Projekt): Sequenz[] =>
  alleSequenzen(projekt).filter(({ art }) => art === 'haupt');

export const offenerShort = ({ project }: Pick<EditorStore, 'project'>): Sequenz | undefined => {
  const offene = offenerEintrag(project);
  return offene?.art === 'short' && !istAnzeige({ ...offene, clips: project.clips }) ? offene : undefined;
};

/** Makes a timeline the one that shorts come from. */
export function quelleOeffnen(id: string): void {
  const { project, sequenzOeffnen } = editorStore.getState();
  if (id !== hauptzeitachseVon(project)?.id)
    setShortsEntwurf({ quelleClipId: null, highlights: null, hlAuswahl: [] });
  sequenzOeffnen(id);
}

/** From an open short, or an ad, back to the timeline that shorts come from, with the recording that it shows. */
export function zurQuelle(): void {
  const { project } = editorStore.getState();
  const ziel = hauptzeitachseVon(project);
  if (!ziel || ziel.id === project.aktiveSequenz) return;
  const gezeigter = project.clips.find(({ shortsGruppe }) => shortsGruppe);
  quelleOeffnen(ziel.id);
  const { select, project: jetziges } = editorStore.getState();
  const aufnahme = gezeigter && aufnahmenVon(jetziges).find((clip) => enthaelt(clip, gezeigter));
  if (aufnahme) select([aufnahme.id]);
}

const enthaelt = (clip: Clip, { assetId, in: von, out: bis }: Clip) =>
  clip.assetId === assetId && clip.in <= von + 0.01 && bis <= clip.out + 0.01;

/** Shows the long recording, from which something is to be looked for or made. */
export function aufnahmeZeigen(): void {
  zurQuelle();
  setShortsEntwurf({ ansicht: 'quelle' });
}
