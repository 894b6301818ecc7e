import { velmo } from '../../bruecke/zugang.ts';
import { aufgezaehlt } from '../../lib/anzeige/zahlen.ts';
import { istDasselbe } from '../../lib/medien/dasselbe.ts';
import { neuAufgenommen } from '../../lib/medien/neu.ts';
import { dateienText } from '../../lib/medien/text.ts';
import { editorStore } from '../store/store.ts';
import { offenerFehler } from '../store/zustand.ts';
import { nochmalAufbereiten } from './aufbereiten.ts';

/** Looks at the files again: somebody may have changed them since they were imported. */
export async function quellenAuffrischen(assetIds: readonly string[]): Promise<void> {
  for (const id of assetIds) {
    const { project, projektMarke, fuerProjekt, updateAsset } = editorStore.getState();
    const medium = project.assets[id];
    if (!medium) continue;
    const probe = await velmo?.probe(medium.path).catch(() => null);
    if (!probe?.inhaltAbdruck || probe.inhaltAbdruck === medium.inhaltAbdruck) continue;
    fuerProjekt(projektMarke, () => {
      const { inhaltAbdruck, sizeBytes } = probe;
      // Old projects only lack the fingerprint.
      if (istDasselbe(medium, probe)) return updateAsset(id, { inhaltAbdruck, sizeBytes }, medium.path);
      updateAsset(id, neuAufgenommen(medium, probe), medium.path);
      const neues = editorStore.getState().project.assets[id];
      if (neues) nochmalAufbereiten(neues);
    });
  }
}

/**
 * Names the files that are others than when the project was saved: somebody has rendered them anew, or another card is in the
 * reader, whose files have the same names.
 */
async function veraenderteNennen(gleichNachOeffnen: boolean): Promise<void> {
  const { project, projektMarke, fuerProjekt } = editorStore.getState();
  const medien = Object.values(project.assets).filter(({ sizeBytes }) => sizeBytes > 0);
  const dateien = medien.map(({ path, sizeBytes }) => ({ path, bytes: sizeBytes }));
  const pfade = new Set(dateien.length ? await velmo?.veraenderte(dateien).catch(() => []) : []);
  const andere = medien.filter(({ path }) => pfade.has(path));
  if (!andere.length) return;
  fuerProjekt(projektMarke, () => {
    const stand = editorStore.getState();
    const melden = offenerFehler(stand) ? stand.setFehler : stand.setStatus;
    const haben = andere.length === 1 ? 'hat' : 'haben';
    const namen = aufgezaehlt(andere.map(({ name }) => name));
    const satz = `${dateienText(andere.length)} ${haben} sich seit dem letzten Mal geändert: ${namen}`;
    melden(gleichNachOeffnen ? `${stand.statusMessage} – ${satz}` : satz);
  });
  await quellenAuffrischen(andere.map(({ id }) => id));
}

/** Does so for every project that opens, and when the user comes back from another program. Gives the way to end it. */
export function veraenderteBeobachten(): () => void {
  let siehtNach = false;
  async function zurueck() {
    // A drive that is slow to answer is asked once.
    if (siehtNach) return;
    siehtNach = true;
    await veraenderteNennen(false).finally(() => {
      siehtNach = false;
    });
  }
  globalThis.window?.addEventListener('focus', zurueck);
  const abmelden = editorStore.subscribe((neu, alt) => {
    if (neu.projektMarke !== alt.projektMarke) void veraenderteNennen(true);
  });
  return () => {
    globalThis.window?.removeEventListener('focus', zurueck);
    abmelden();
  };
}
