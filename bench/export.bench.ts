import { execFileSync, spawn } from 'node:child_process';
import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { Auftrag } from '../host/auftraege/auftrag.ts';
import { exportieren } from '../host/export/exportieren.ts';
import { probe } from '../host/medien/probe.ts';
import { neuerClip } from '../src/lib/clip/bauen.ts';
import type { ExportErgebnis, ExportFortschritt, ExportNutzlast } from '../src/lib/export/nutzlast.ts';
import { neuesProjekt } from '../src/lib/projekt/neu.ts';
import type { Clip, Medium } from '../src/lib/projekt/typen.ts';

/** Ten cuts of 1080p30, and what an expert would type for them, with the same encoder settings. */
const SEKUNDEN = 4;
const CUTS = 10;
const GUETE = ['-c:v', 'libx264', '-preset', 'medium', '-crf', '20', '-pix_fmt', 'yuv420p'];

const dauer = async (tun: () => Promise<unknown> | unknown) => {
  const beginn = performance.now();
  await tun();
  return (performance.now() - beginn) / 1000;
};

export async function messen() {
  const ordner = mkdtempSync(join(tmpdir(), 'velmo-bench-export-'));
  try {
    const path = join(ordner, 'film.mp4');
    const quelle = 'testsrc2=s=1920x1080:r=30:d=60,noise=alls=6:allf=t';
    execFileSync('ffmpeg', ['-v', 'error', '-f', 'lavfi', '-i', quelle, '-f', 'lavfi', '-i', 'sine=d=60', '-c:v', 'libx264', '-preset', 'veryfast', '-g', '60', '-pix_fmt', 'yuv420p', '-colorspace', 'bt709', path]);
    const { farbRoh: _, mtimeMs: __, vcodec: ___, acodec: ____, ...gelesen } = await probe(path);
    const film: Medium = { id: 'm', path, name: 'film', thumb: null, proxy: null, cacheV: 0, folderId: null, ...gelesen };

    const stellen = Array.from({ length: CUTS }, (_, i) => (i * 17) % 50);
    const clips = stellen.map((von, i) =>
      neuerClip({ type: 'media', assetId: 'm', trackId: 'v1', label: '', color: '', start: i * SEKUNDEN, in: von, out: von + SEKUNDEN }),
    );
    const { settings, tracks } = neuesProjekt();
    const exportZeit = (clips: Clip[]) => {
      const output = { path: join(ordner, 'aus.mp4'), codec: 'h264', preset: 'medium', crf: 20, width: 1920, height: 1080, fps: 30 } as const;
      const nutzlast: ExportNutzlast = { settings, tracks, assets: { m: film }, clips, transitions: [], output, ordner: '', beilagen: {} };
      return dauer(() => Auftrag.sofort<ExportErgebnis, ExportFortschritt>((arbeit) => exportieren(nutzlast, arbeit)).ergebnis());
    };
    const vonHand = () => {
      const eingaben = stellen.flatMap((von) => ['-ss', String(von), '-t', String(SEKUNDEN), '-i', path]);
      const spuren = stellen.map((_, i) => `[${i}:v][${i}:a]`).join('');
      const graph = ['-filter_complex', `${spuren}concat=n=${CUTS}:v=1:a=1[v][a]`, '-map', '[v]', '-map', '[a]'];
      return dauer(
        () =>
          new Promise((fertig) =>
            spawn('ffmpeg', ['-v', 'error', '-y', ...eingaben, ...graph, ...GUETE, '-c:a', 'aac', '-b:a', '192k', '-movflags', '+faststart', join(ordner, 'hand.mp4')]).on('exit', fertig),
          ),
      );
    };
    // By turns, since the machine may be busy with other things.
    const verhaeltnisse: number[] = [];
    for (let i = 0; i < 3; i++) verhaeltnisse.push((await exportZeit(clips)) / (await vonHand()));
    const mitte = verhaeltnisse.toSorted((a, b) => a - b)[1]!;
    return [{ name: 'Ten cuts of 1080p30, in times of the best FFmpeg command', wert: mitte.toFixed(2) }];
  } finally {
    rmSync(ordner, { recursive: true, force: true });
  }
}
