import { editorStore } from '../store/store.ts';

/** Marks a video as a transition of the user's own, or takes the mark off. An edit, so undo knows it. */
export function uebergangsvideoSetzen(assetId: string, an: boolean): void {
  const { project, projektErsetzen } = editorStore.getState();
  const medium = project.assets[assetId];
  if (!medium) return;
  const { istUebergang, ...ohne } = medium;
  const neues = an ? { ...ohne, istUebergang: an } : ohne;
  projektErsetzen({ ...project, assets: { ...project.assets, [assetId]: neues } });
}
