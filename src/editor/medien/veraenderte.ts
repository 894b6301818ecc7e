import { velmo } from '../../bruecke/zugang.ts';
import { aufgezaehlt } from '../../lib/anzeige/zahlen.ts';
import { istDasselbe } from '../../lib/medien/dasselbe.ts';
import { neuAufgenommen } from '../../lib/medien/neu.ts';
import { dateienText } from '../../lib/medien/text.ts';
import type { Medium } from '../../lib/projekt/typen.ts';
import { editorStore } from '../store/store.ts';
import { offenerFehler } from '../store/zustand.ts';
import { nochmalAufbereiten } from './aufbereiten.ts';

/**
 * Looks at files again: somebody may have rendered them anew since they were imported, or another card is in the reader,
 * whose files have the same names. Gives those that hold something else by now.
 */
export async function quellenAuffrischen(assetIds: readonly string[]): Promise<Medium[]> {
  const andere: Medium[] = [];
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
      andere.push(medium);
    });
  }
  return andere;
}

/** Brings in the files that others have changed and names them, after a sentence that still counts. */
async function veraenderteHolen(davor: () => string): Promise<void> {
  const { project, projektMarke, fuerProjekt } = editorStore.getState();
  const medien = Object.values(project.assets).filter(({ sizeBytes }) => sizeBytes > 0);
  const dateien = medien.map(({ path, sizeBytes }) => ({ path, bytes: sizeBytes }));
  const pfade = new Set(dateien.length ? await velmo?.veraenderte(dateien).catch(() => []) : []);
  const fragliche = medien.filter(({ path }) => pfade.has(path));
  const andere = await quellenAuffrischen(fragliche.map(({ id }) => id));
  if (!andere.length) return;
  fuerProjekt(projektMarke, () => {
    const stand = editorStore.getState();
    const melden = offenerFehler(stand) ? stand.setFehler : stand.setStatus;
    const haben = andere.length === 1 ? 'hat' : 'haben';
    const namen = aufgezaehlt(andere.map(({ name }) => name));
    melden(`${davor()}${dateienText(andere.length)} ${haben} sich seit dem letzten Mal geändert: ${namen}`);
  });
}

/** Does so for every project that opens, and when the user comes back from another program. Gives the way to end it. */
export function veraenderteBeobachten(): () => void {
  let siehtNach = false;
  async function zurueck() {
    // A drive that is slow to answer is asked once.
    if (siehtNach) return;
    siehtNach = true;
    await veraenderteHolen(() => '').finally(() => {
      siehtNach = false;
    });
  }
  globalThis.window?.addEventListener('focus', zurueck);
  const abmelden = editorStore.subscribe((neu, alt) => {
    if (neu.projektMarke !== alt.projektMarke)
      void veraenderteHolen(() => `${editorStore.getState().statusMessage} – `);
  });
  return () => {
    globalThis.window?.removeEventListener('focus', zurueck);
    abmelden();
  };
}
