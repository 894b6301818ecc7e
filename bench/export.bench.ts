/*
 * Compares the export with ffmpeg called directly on the same timeline, in time, and 200 cuts with
 * ten, in memory. The generated film is cut by `schnitt`; `vonHand` rebuilds those cuts, fades and
 * titles as a filter graph from the same constants, so a change to one side has to reach the
 * other. Both write to the same target, one after the other. Memory is sampled from /proc while an
 * export runs.
 */
import { execFile } from 'node:child_process';
import { mkdtemp, readdir, readFile, rm } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { promisify } from 'node:util';
import { Auftrag } from '../host/auftraege/auftrag.ts';
import { beilagenAnlegen, beilagenEntfernen, beilagenOrdner } from '../host/export/beilagen.ts';
import { exportieren } from '../host/export/exportieren.ts';
import { neuerClip } from '../src/lib/clip/bauen.ts';
import type { Clipbeilage, ExportErgebnis, ExportFortschritt } from '../src/lib/export/nutzlast.ts';
import { neuesProjekt } from '../src/lib/projekt/neu.ts';
import type { Clip, Medium, Uebergang } from '../src/lib/projekt/typen.ts';
import { medienAus } from '../tests/exportprobe.ts';

const starten = promisify(execFile);
const ffmpeg = (...argumente: string[]) => starten('ffmpeg', ['-v', 'error', '-y', ...argumente]);

const DAUER = 40;
const SCHNITTE = 10;
const BLENDE = 0.5;
/**
 * `verhaeltnis` takes index 1 as the median, which fits three rounds.
 */
const RUNDEN = 3;
/**
 * In pixels of the 1920 wide picture: 560 before the title, 800 for it and 560 after it, so it is
 * centred.
 */
const TITEL = { x: 560, y: 840, b: 800, h: 120 };
/**
 * Has to match `output` in `messen`, or the two encoders would do different work.
 */
const GUETE = ['-c:v', 'libx264', '-preset', 'medium', '-crf', '20', '-pix_fmt', 'yuv420p'];
const TON = ['-c:a', 'aac', '-b:a', '192k', '-movflags', '+faststart'];

/** Seconds of the file at which the clips of a cut begin: hardly ever in its order. */
const stellen = (anzahl: number) => Array.from({ length: anzahl }, (_, i) => (i * 17) % 50);

/**
 * Sixty seconds are enough for each cut: `stellen` stays below 50, and the longest clip takes 4
 * seconds more. At 30 frames a second `-g 60` leaves at most two seconds between keyframes.
 */
async function filmMachen(path: string): Promise<Medium> {
  const quellen = ['testsrc2=s=1920x1080:r=30:d=60,noise=alls=6:allf=t', 'sine=d=60'];
  const form = [
    '-c:v',
    'libx264',
    '-preset',
    'veryfast',
    '-g',
    '60',
    '-pix_fmt',
    'yuv420p',
    '-colorspace',
    'bt709',
  ];
  await ffmpeg(...quellen.flatMap((quelle) => ['-f', 'lavfi', '-i', quelle]), ...form, path);
  return (await medienAus({ m: path })).m!;
}

/**
 * The clips lie end to end and fill DAUER: of ten, the third starts at 8 and shows seconds 34 to
 * 38 of the film.
 */
const schnitt = (anzahl: number): Clip[] =>
  stellen(anzahl).map((von, i) => {
    const dauer = DAUER / anzahl;
    const platz = { trackId: 'v1', start: i * dauer, in: von, out: von + dauer };
    return neuerClip({ type: 'media', assetId: 'm', label: '', color: '', ...platz });
  });

/**
 * `slice(1)` shifts the index by one, so `clips[i]` is the clip before `b`; ten clips give nine
 * fades.
 */
const blenden = (clips: readonly Clip[]): Uebergang[] =>
  clips.slice(1).map((b, i) => {
    const a = clips[i]!;
    return { id: b.id, trackId: 'v1', aClipId: a.id, bClipId: b.id, type: 'fade', duration: BLENDE };
  });

/**
 * Built once, because the ids made here also key the pictures in `beilagen`.
 */
const titel = [3, 15, 27].map((start) =>
  neuerClip({ type: 'text', trackId: 'v2', start, out: 5, label: '', color: '', text: { content: 'Titel' } }),
);

/** Megabytes that the programs begun by this one hold together. */
async function speicher(): Promise<number> {
  // A process can end between listing and reading, and other entries have no status; both become
  // empty text and drop out below.
  const seiten = await Promise.all(
    (await readdir('/proc').catch(() => [])).map((pid) =>
      readFile(`/proc/${pid}/status`, 'utf8').catch(() => ''),
    ),
  );
  // The closing line break keeps process 12 from matching 123. Only direct children count.
  const eigene = seiten.filter((seite) => seite.includes(`PPid:\t${process.pid}\n`));
  return eigene.reduce((summe, seite) => summe + Number(/VmRSS:\s*(\d+)/.exec(seite)?.[1] ?? 0) / 1024, 0);
}

/** What an expert would type for the ten cuts, and with `mehr` for their crossfades and titles too. */
function vonHand(film: string, bild: string, ziel: string, mehr: boolean) {
  const dauer = DAUER / SCHNITTE;
  // Placed before `-i`, `-ss` and `-t` apply to the input, so each cut opens the film anew and
  // reads only its part.
  const eingaben = stellen(SCHNITTE).flatMap((von) => ['-ss', String(von), '-t', String(dauer), '-i', film]);
  const ton = `${stellen(SCHNITTE)
    .map((_, i) => `[${i}:a]`)
    .join('')}concat=n=${SCHNITTE}:v=0:a=1[a]`;
  if (!mehr) {
    const bilder = `${stellen(SCHNITTE)
      .map((_, i) => `[${i}:v]`)
      .join('')}concat=n=${SCHNITTE}[v]`;
    return ffmpeg(
      ...eingaben,
      '-filter_complex',
      `${bilder};${ton}`,
      '-map',
      '[v]',
      '-map',
      '[a]',
      ...GUETE,
      ...TON,
      ziel,
    );
  }
  // The ten cuts are inputs 0 to 9, so the title picture is input 10.
  const zeilen = [ton, `[${SCHNITTE}:v]split=3[t0][t1][t2]`, '[0:v]null[s0]'];
  for (let i = 1; i < SCHNITTE; i++) {
    // A fade overlaps two clips and would shorten the film by half a second each time. Holding the
    // first frame for that long makes up for it: clip 1 fades in from 3.5 to 4 and moves from 4
    // on, in step with the sound.
    zeilen.push(`[${i}:v]tpad=start_duration=${BLENDE}:start_mode=clone[p${i}]`);
    zeilen.push(`[s${i - 1}][p${i}]xfade=duration=${BLENDE}:offset=${i * dauer - BLENDE}[s${i}]`);
  }
  titel.forEach(({ start }, i) => {
    // The overlays form a chain: the first lies on the last faded picture, s9, the next on u0, and
    // u2 goes to the encoder.
    const unten = i ? `u${i - 1}` : `s${SCHNITTE - 1}`;
    zeilen.push(
      `[${unten}][t${i}]overlay=${TITEL.x}:${TITEL.y}:enable='between(t,${start},${start + 5})'[u${i}]`,
    );
  });
  return ffmpeg(
    ...eingaben,
    '-i',
    bild,
    '-filter_complex',
    zeilen.join(';'),
    '-map',
    '[u2]',
    '-map',
    '[a]',
    ...GUETE,
    ...TON,
    ziel,
  );
}

/** An export beside the best command for the same film, with the same settings of the encoder. */
export async function messen() {
  const ort = await mkdtemp(join(tmpdir(), 'velmo-bench-export-'));
  const ordner = await beilagenAnlegen();
  try {
    const film = await filmMachen(join(ort, 'film.mp4'));
    const bild = join(beilagenOrdner(ordner), 'titel.png');
    await ffmpeg(
      '-f',
      'lavfi',
      '-i',
      `color=red:s=${TITEL.b}x${TITEL.h},format=rgba`,
      '-frames:v',
      '1',
      bild,
    );
    const { settings, tracks } = neuesProjekt();
    const output = { codec: 'h264', preset: 'medium', crf: 20, width: 1920, height: 1080, fps: 30 } as const;
    const beilage: Clipbeilage = { bild: { datei: 'titel.png', kasten: TITEL } };
    const beilagen = Object.fromEntries(titel.map(({ id }) => [id, beilage]));
    const ziel = join(ort, 'aus.mp4');
    const exportiere = (clips: Clip[], transitions: Uebergang[] = []) => {
      const zeitachse = { settings, tracks, assets: { m: film }, clips, transitions };
      return Auftrag.sofort<ExportErgebnis, ExportFortschritt>((arbeit) =>
        exportieren({ ...zeitachse, output: { ...output, path: ziel }, ordner, beilagen }, arbeit),
      ).ergebnis();
    };
    const dauer = async (tun: () => Promise<unknown>) => {
      const beginn = performance.now();
      await tun();
      return performance.now() - beginn;
    };
    /** By turns, since the machine may be busy with other things. */
    const verhaeltnis = async (unser: () => Promise<unknown>, mehr: boolean) => {
      const werte: number[] = [];
      for (let runde = 0; runde < RUNDEN; runde++)
        werte.push((await dauer(unser)) / (await dauer(() => vonHand(film.path, bild, ziel, mehr))));
      return werte.sort((a, b) => a - b)[1]!.toFixed(2);
    };
    const spitze = async (clips: Clip[]) => {
      // Sampled every 100 ms, so a shorter peak can be missed.
      let hoechster = 0;
      const uhr = setInterval(async () => {
        hoechster = Math.max(hoechster, await speicher());
      }, 100);
      await exportiere(clips);
      clearInterval(uhr);
      return hoechster;
    };

    const zehn = schnitt(SCHNITTE);
    return [
      {
        name: 'Ten cuts of 1080p30, in times of the best command',
        wert: await verhaeltnis(() => exportiere(zehn), false),
      },
      {
        name: 'The same with crossfades and three titles',
        wert: await verhaeltnis(() => exportiere([...zehn, ...titel], blenden(zehn)), true),
      },
      {
        name: 'Memory of 200 cuts, in times of ten in a film of that length',
        wert: ((await spitze(schnitt(200))) / (await spitze(zehn))).toFixed(2),
      },
    ];
  } finally {
    await beilagenEntfernen(ordner);
    await rm(ort, { recursive: true, force: true });
  }
}
