import { execFileSync } from 'node:child_process';
import { Auftrag } from '../host/auftraege/auftrag.ts';
import { exportieren } from '../host/export/exportieren.ts';
import { probe } from '../host/medien/probe.ts';
import { neuerClip } from '../src/lib/clip/bauen.ts';
import type {
  Exportausgabe,
  ExportErgebnis,
  ExportFortschritt,
  ExportNutzlast,
} from '../src/lib/export/nutzlast.ts';
import { nutzlastPruefen } from '../src/lib/export/pruefen.ts';
import { neuesProjekt } from '../src/lib/projekt/neu.ts';
import type { Clip, Medium } from '../src/lib/projekt/typen.ts';

/** Files as an import leaves them in a project, by the ids that the test gives them. */
export async function medienAus(dateien: Record<string, string>): Promise<Record<string, Medium>> {
  const assets: Record<string, Medium> = {};
  for (const [id, path] of Object.entries(dateien)) {
    const {
      farbRoh: _,
      mtimeMs: __,
      vcodec: ___,
      acodec: ____,
      tonspuren: _____,
      ...gelesen
    } = await probe(path);
    assets[id] = { id, path, name: id, thumb: null, proxy: null, cacheV: 0, folderId: null, ...gelesen };
  }
  return assets;
}

/** A clip of the lowest video track. */
export const filmclip = (assetId: string, felder: Partial<Clip> & Pick<Clip, 'out'>): Clip =>
  neuerClip({ type: 'media', assetId, trackId: 'v1', label: assetId, color: '', start: 0, ...felder });

/** Writes a film through the whole export and gives its path. */
export async function exportiert({
  output,
  ...teile
}: Partial<Omit<ExportNutzlast, 'output'>> & {
  output: Partial<Exportausgabe> & Pick<Exportausgabe, 'path'>;
}): Promise<string> {
  const nutzlast = nutzlastPruefen({
    ...neuesProjekt(),
    ...{ ordner: '', beilagen: {} },
    ...teile,
    output: { codec: 'h264', preset: 'veryfast', width: 320, height: 180, fps: 30, ...output },
  });
  const auftrag = Auftrag.sofort<ExportErgebnis, ExportFortschritt>((arbeit) =>
    exportieren(nutzlast, arbeit),
  );
  return (await auftrag.ergebnis()).path;
}

/** Frames of a film, each of them decoded. */
export function framezahl(datei: string): number {
  const zaehlen = ['-select_streams', 'v', '-count_frames', '-show_entries', 'stream=nb_read_frames'];
  return Number(execFileSync('ffprobe', ['-v', 'error', ...zaehlen, '-of', 'csv=p=0', datei]));
}
