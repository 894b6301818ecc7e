/*
 * Exports real films and judges them by what can be measured in the finished file, or by the error
 * that the export ends in. Sources are made in a shared media folder, and `beforeAll` measures one
 * of them as `film`, on which many tests cut their clips. FFmpeg then shrinks the result to a few
 * raw bytes per frame, so that brightness, colour or a frame number painted into the picture can
 * be compared with what the timeline asks for. The tests about vanishing files watch the folders
 * until the export has reached a certain stage, and only then take something away.
 */
import { execFileSync } from 'node:child_process';
import {
  copyFileSync,
  existsSync,
  mkdirSync,
  readdirSync,
  readFileSync,
  renameSync,
  rmSync,
  writeFileSync,
} from 'node:fs';
import { basename, dirname, join } from 'node:path';
import { afterAll, beforeAll, expect, test, vi } from 'vitest';
import { textClip } from '../../src/lib/clip/bauen.ts';
import { vfxGliedNeu } from '../../src/lib/effekte/vfxkette.ts';
import { bildrate } from '../../src/lib/export/bildrate.ts';
import type { Exportausgabe } from '../../src/lib/export/nutzlast.ts';
import type { Clip, Medium } from '../../src/lib/projekt/typen.ts';
import { exportiert, filmclip, framezahl, medienAus } from '../../tests/exportprobe.ts';
import { bildnummer, bildnummern, medienordner, testbild, testton } from '../../tests/testmedien.ts';
import { beilagenAnlegen, folgeAnlegen, frameAblegen } from './beilagen.ts';

const medien = medienordner();
afterAll(() => medien.aufraeumen());

let film: Medium;
// A keyframe every 15 frames means that a cut may well fall between two of them, so decoding has
// to start before the clip does.
beforeAll(async () => {
  const path = medien.machen('film.mp4', ...testbild('320x180', 4, 30), ...testton(4), '-g', '15');
  film = (await medienAus({ m: path })).m!;
});

const schnitt = (start: number, von: number, bis: number, mehr: Partial<Clip> = {}) =>
  filmclip('m', { start, in: von, out: bis, ...mehr });
/**
 * The default for `assets` is evaluated at each call, so `film` is already filled by `beforeAll`
 * then. Every call without another path writes to the same `aus.mp4`, so a result must be read
 * before the next run.
 */
const laufen = (clips: Clip[], assets = { m: film }) =>
  exportiert({ clips, assets, output: { path: medien.pfad('aus.mp4') } });

// The last clip ends at 2.013 + 0.5 = 2.513 seconds, which at 30 frames a second is 75.39 and
// gives 75 frames. The gap from 1.5 to 2.013 counts too.
test('cuts and gaps become a film of exactly their length', async () => {
  // An older file at the target must be replaced, not refused.
  writeFileSync(medien.pfad('aus.mp4'), 'alt');
  const path = await laufen([schnitt(0, 1, 2), schnitt(1, 0.2, 0.7), schnitt(2.013, 3, 3.5)]);
  expect(framezahl(path)).toBe(75);
  // The work folder lies beside the target under a name with a leading dot, so none may be left
  // over after success.
  expect(readdirSync(dirname(path)).filter((name) => name.startsWith('.'))).toEqual([]);
});

test.each([24, 25, 29.97, 30, 60])(
  'at %d frames a second no clip over the black ground has a black frame',
  async (fps) => {
    // Times are derived from the exact rate that `bildrate` gives, because a start computed from a
    // rounded 29.97 would drift away from the frame borders.
    const zeit = (frame: number) => frame / bildrate(fps).wert;
    // Each clip fills 4 frames and leaves 3 empty, so clip 2 covers frames 14 to 17. Scaled down
    // and shifted, it doesn't cover the whole picture and has to be laid over the black ground.
    const clips = Array.from({ length: 12 }, (_, i) =>
      schnitt(zeit(7 * i), 0, zeit(4), { scale: 0.5, posX: 0.01 }),
    );
    const path = await exportiert({
      clips,
      assets: { m: film },
      output: { path: medien.pfad('an.mp4'), fps },
    });
    // Only the middle is measured, which the halved clip still covers. Scaling it to one grey
    // pixel gives exactly one byte per frame.
    const mitte = ['-vf', 'crop=100:60,scale=1:1,format=gray', '-f', 'rawvideo', '-'];
    const hell = Array.from(
      execFileSync('ffmpeg', ['-v', 'error', '-i', path, ...mitte]),
      (grau) => grau > 50,
    );
    // The expected list takes its length from the measured one, so this checks the rhythm of
    // bright and black frames but not their number.
    expect(hell).toEqual(hell.map((_, frame) => frame % 7 < 4));
  },
);

test.each<[string, Clip['tempoKurve']]>([
  ['a clip', undefined],
  [
    'a speed ramp',
    [
      [0, 0.5],
      [1, 2],
    ],
  ],
])('%s that begins between two frames shows nothing from before its cut', async (_, tempoKurve) => {
  // The source is black for its first second and white afterwards. Both clips begin at second 1,
  // so a single dark frame in the film betrays a picture from before the cut.
  const szenen = 'color=white:s=320x180:r=30:d=3,drawbox=c=black:t=fill:enable=lt(t\\,1)';
  const path = medien.machen('szenen.mp4', '-f', 'lavfi', '-i', szenen, '-pix_fmt', 'yuv420p');
  // The second clip starts at 1.013 seconds, which is frame 30.39 and so lies between two frames.
  const clips = [schnitt(0, 1, 2.013), schnitt(1.013, 1, 2, { tempoKurve })];
  const aus = await laufen(clips, { m: (await medienAus({ m: path })).m! });
  const grau = ['-vf', 'scale=1:1,format=gray', '-f', 'rawvideo', '-'];
  const helligkeit = execFileSync('ffmpeg', ['-v', 'error', '-i', aus, ...grau]);
  expect(Array.from(helligkeit).findIndex((wert) => wert < 200)).toBe(-1);
});

test.each([
  [24, 1],
  [60, 2],
])('a film of 30 frames a second takes evenly from %d at speed %d', async (rate, speed) => {
  const nummern = `color=gray:s=320x180:r=${rate}:d=5,${bildnummern}`;
  const path = medien.machen(`takt${rate}.mp4`, '-f', 'lavfi', '-i', nummern, '-pix_fmt', 'yuv420p');
  const aus = await laufen([schnitt(0, 0, 2 * speed, { speed })], { m: (await medienAus({ m: path })).m! });
  // The number is painted into the top ninth of the picture as 16 fields. Averaging each field to
  // one pixel gives 16 bytes per frame, which `bildnummer` reads back.
  const felder = ['-vf', 'crop=iw:ih/9:0:0,scale=16:1:flags=area,format=gray', '-f', 'rawvideo', '-'];
  const grau = execFileSync('ffmpeg', ['-v', 'error', '-i', aus, ...felder]);
  const gezeigte = Array.from({ length: grau.length / 16 }, (_, frame) =>
    bildnummer([...grau.subarray(16 * frame, 16 * frame + 16)]),
  );
  const schritte = gezeigte.slice(1).map((nummer, i) => nummer - gezeigte[i]!);
  // From 24 to 30 frames a second, five film frames use four source frames, so the steps must
  // repeat every five frames. From 60 at double speed each step is simply 4.
  expect(schritte.slice(5)).toEqual(schritte.slice(0, -5));
  // A frozen picture would also have even steps, all of them 0. The last number must therefore lie
  // near the end: above 40.6 of 48 frames for the first row, above 223 of 240 for the second.
  expect(gezeigte.at(-1)).toBeGreaterThan(1.9 * rate * speed - 5);
});

test('every frame of a film is the one that its clip has then, wherever the clips before it were cut out', async () => {
  const nummern = `color=gray:s=320x180:r=30:d=8,${bildnummern}`;
  // With keyframes 90 frames apart, hardly any cut meets one, so a wrong seek shows as a wrong
  // number.
  const path = medien.machen('stellen.mp4', '-f', 'lavfi', '-i', nummern, '-pix_fmt', 'yuv420p', '-g', '90');
  const schnitte: [von: number, frames: number, mehr?: Partial<Clip>][] = [
    [10, 20],
    // Without a pause, at once, and once more from before.
    [45, 20],
    [65, 10],
    [50, 20],
    [80, 10, { speed: 2 }],
    [210, 15],
    // Two at a time, of which one goes on where the other one stops.
    [226, 8],
  ];
  let frame = 0;
  const clips = schnitte.map(([von, frames, mehr]) => {
    // A faster clip uses up more of its source for the same length in the film: 10 frames at speed
    // 2 reach from 80 to 100.
    const bis = von + frames * (mehr?.speed ?? 1);
    frame += frames;
    return schnitt((frame - frames) / 30, von / 30, bis / 30, mehr);
  });
  // This clip lies on the lower track during the last 8 frames and is fully covered by the one on
  // `v2`. Its own numbers 0 to 7 must not appear, so the expected list leaves it out.
  const unten = schnitt((frame - 8) / 30, 0, 8 / 30, { trackId: 'v1' });
  const oben = { ...clips.at(-1)!, trackId: 'v2' };
  const { m } = await medienAus({ m: path });
  const aus = await laufen([...clips.slice(0, -1), unten, oben], { m: m! });
  const felder = ['-vf', 'crop=iw:ih/9:0:0,scale=16:1:flags=area,format=gray', '-f', 'rawvideo', '-'];
  const grau = execFileSync('ffmpeg', ['-v', 'error', '-i', aus, ...felder]);
  const gezeigte = Array.from({ length: grau.length / 16 }, (_, i) =>
    bildnummer([...grau.subarray(16 * i, 16 * i + 16)]),
  );
  // Spelled out per clip, so the fifth one gives 80, 82, 84 up to 98. Comparing whole numbers
  // allows not even one frame of deviation.
  const soll = schnitte.flatMap(([von, frames, mehr]) =>
    Array.from({ length: frames }, (_, i) => von + i * (mehr?.speed ?? 1)),
  );
  expect(gezeigte).toEqual(soll);
});

test('a title that moves for a moment shows in each frame as it was drawn then', async () => {
  const [rot, gruen] = ['red', 'lime'].map((farbe) =>
    readFileSync(medien.machen(`${farbe}.png`, '-f', 'lavfi', '-i', `color=${farbe}:s=320x180,format=rgba`)),
  );
  const ordner = await beilagenAnlegen();
  const titel = { ...textClip({ trackId: 'v2', start: 0 }), out: 12 };
  const datei = await folgeAnlegen(ordner, titel.id);
  // A picture is stored once for a whole run of frames, from the first number up to but not
  // including the last. Red thus holds for frames 0 to 9, and green for 10 to 109.
  await frameAblegen(ordner, datei, 0, rot, 10);
  await frameAblegen(ordner, datei, 10, gruen, 110);
  await frameAblegen(ordner, datei, 110, rot, 120);
  const kasten = { x: 0, y: 0, b: 320, h: 180 };
  const aus = await exportiert({
    ...{ clips: [titel], ordner, beilagen: { [titel.id]: { bild: { datei, fps: 10, kasten } } } },
    output: { path: medien.pfad('titel.mp4'), fps: 10 },
  });
  const farben = ['-vf', 'scale=1:1,format=rgb24', '-f', 'rawvideo', '-'];
  const rgb = execFileSync('ffmpeg', ['-v', 'error', '-i', aus, ...farben]);
  // Three bytes per frame are left, and the second is green: near 255 for lime and near 0 for red,
  // so 128 separates them clearly.
  const gruene = Array.from({ length: rgb.length / 3 }, (_, i) => rgb[3 * i + 1]! > 128);
  expect(gruene).toEqual(gruene.map((_, i) => i >= 10 && i < 110));
  expect(gruene).toHaveLength(120);
});

test('HDR has the same colours with an effect as without', async () => {
  // `setparams` only labels the picture as HDR and leaves its pixel values alone, which is enough
  // to make the export convert it.
  const pq = ['-vf', 'setparams=color_primaries=bt2020:color_trc=smpte2084:colorspace=bt2020nc'];
  const m = (await medienAus({ m: medien.machen('hdr.mp4', ...testbild('320x180', 1, 30), ...pq) })).m!;
  const erstes = ['-frames:v', '1', '-f', 'rawvideo', '-pix_fmt', 'rgb24', '-'];
  // A vignette of strength 0 changes nothing visible but is still an effect in the clip's chain.
  // Both exports run at once and therefore need file names of their own.
  const [ohne, mit] = await Promise.all(
    [[], [{ ...vfxGliedNeu('vignette', 'v'), werte: { staerke: 0 } }]].map(async (vfx, i) => {
      const output = { path: medien.pfad(`hdr${i}.mp4`), crf: 1 };
      const path = await exportiert({ clips: [schnitt(0, 0, 0.2, { vfx })], assets: { m }, output });
      return execFileSync('ffmpeg', ['-v', 'error', '-i', path, ...erstes]);
    }),
  );
  // The mean difference per colour byte may stay below 4 of 255, which leaves room for rounding
  // and encoding but not for a different conversion of HDR.
  const unterschied = ohne!.reduce((summe, wert, i) => summe + Math.abs(wert - mit![i]!), 0) / ohne!.length;
  expect(unterschied).toBeLessThan(4);
});

test('a file that vanishes while its film is being written is named', async () => {
  const path = medien.pfad('weg.mp4');
  copyFileSync(film.path, path);
  const assets = { m: { ...film, path, name: 'Urlaub.mp4' } };
  // Eighty seconds of film keep the export busy long enough for the file to vanish in the middle
  // of it.
  const clips = Array.from({ length: 20 }, (_, i) => schnitt(4 * i, 0, 4));
  // The expectation is attached before the file goes, so that the rejection finds a handler
  // whenever it comes.
  const ende = expect(laufen(clips, assets)).rejects.toThrow('„Urlaub.mp4" lässt sich nicht öffnen');
  // The work folder is made only after the first look at the media, so once it appears that check
  // has passed and the loss must be noticed later.
  await expect.poll(() => readdirSync(dirname(path)).join(), { interval: 1 }).toContain('.velmo-export-');
  rmSync(path);
  await ende;
});

test('all missing files of a film are named at once, and none that is there', async () => {
  const fort = (name: string) => ({ ...film, path: medien.pfad(name), name });
  // The file that exists stands between the two missing ones, so the message must pick out the
  // right ones and count 2.
  const assets = { a: fort('a.mp4'), m: film, b: fort('b.mp4') };
  const clips = Object.keys(assets).map((id, start) => filmclip(id, { start, out: 1 }));
  await expect(laufen(clips, assets)).rejects.toThrow(
    `2 Dateien lassen sich nicht öffnen. Leg sie wieder an ihren Platz und exportiere noch einmal:\n${assets.a.path}\n${assets.b.path}`,
  );
});

// FFmpeg joins the others and reports success.
test('a film whose parts are all there needs its sources no more', async () => {
  const ordner = medien.pfad('zuletzt');
  const path = medien.pfad('karte.mp4');
  mkdirSync(ordner);
  copyFileSync(film.path, path);
  const aus = join(ordner, 'aus.mp4');
  const ende = exportiert({
    clips: [schnitt(0, 0, 4)],
    assets: { m: { ...film, path } },
    output: { path: aus },
  });
  const dateien = () => readdirSync(ordner, { recursive: true }).join();
  // The list of stretches shows that the parts are written and only the joining remains. The
  // search is recursive because the list lies inside the work folder.
  await vi.waitFor(() => expect(dateien()).toContain('strecken.txt'), { timeout: 240_000, interval: 1 });
  rmSync(path);
  expect(framezahl(await ende)).toBe(120);
});

test('a film of which a stretch is lost before all are joined is not finished', async () => {
  const ordner = medien.pfad('luecke');
  mkdirSync(ordner);
  const clips = Array.from({ length: 40 }, (_, i) => schnitt(4 * i, 0, 4, { muted: true }));
  // Forty clips of 4 seconds at 10 frames a second make 1600 frames. The loss is recognised by
  // counting frames.
  const ende = expect(
    exportiert({ clips, assets: { m: film }, output: { path: join(ordner, 'aus.mp4'), fps: 10 } }),
  ).rejects.toThrow(/^Export fehlgeschlagen \(FFmpeg hat \d+ statt 1600 Bilder geschrieben\)/);
  // A stretch counts as finished only when no `.lauf` of the same name lies beside it, so the test
  // doesn't delete a file that is still being written.
  const fertige = () => {
    const dateien = readdirSync(ordner, { recursive: true }).map(String);
    return dateien.filter((datei) => datei.endsWith('/1.mp4') && !dateien.includes(`${datei}.lauf`));
  };
  await vi.waitFor(() => expect(fertige()).toHaveLength(1), { timeout: 240_000 });
  rmSync(join(ordner, fertige()[0]!));
  await ende;
  // Neither a shortened film nor the work folder may remain.
  expect(readdirSync(ordner)).toEqual([]);
});

test.each([
  ['nothing', 'Den Ordner „stick" gibt es nicht mehr.'],
  ['an empty folder', 'Der angefangene Film liegt nicht mehr in „stick".'],
])(
  'a film whose drive goes meanwhile and leaves %s there says so, and makes no folder anew',
  async (rest, satz) => {
    const ziel = medien.pfad('stick');
    const fort = medien.pfad(`abgezogen, es bleibt ${rest}`);
    mkdirSync(ziel);
    const clips = Array.from({ length: 40 }, (_, i) => schnitt(4 * i, 0, 4, { muted: true }));
    const output = { path: join(ziel, 'aus.mp4'), fps: 10 };
    const ende = expect(exportiert({ clips, assets: { m: film }, output })).rejects.toThrow(satz);
    // By now the sound is ready, and other stretches of the film are still to begin.
    const dateien = () => readdirSync(ziel, { recursive: true }).map((datei) => basename(String(datei)));
    await vi.waitFor(() => expect(dateien()).toContain('4.mp4'), { timeout: 240_000 });
    // Renaming the folder takes it from its path as pulling out a drive would. In the second row
    // an empty one takes its place, like a mount point that stays behind.
    renameSync(ziel, fort);
    if (rest !== 'nothing') mkdirSync(ziel);
    await ende;
    // A late write could quietly create the folder again and fill it, so it must still be absent
    // or still be empty.
    expect(existsSync(ziel) ? readdirSync(ziel) : 'nothing').toEqual(rest === 'nothing' ? rest : []);
    // Both rows use the same path, so the second needs it cleared.
    rmSync(ziel, { recursive: true, force: true });
  },
);

test('a film that FFmpeg refuses keeps what it said and what it had to do', async () => {
  // No machine has both of these cards.
  const laeufe = ['h264_nvenc', 'h264_amf'].map((beschleunigung) =>
    exportiert({
      clips: [schnitt(0, 1, 2)],
      assets: { m: film },
      output: { path: medien.pfad(`${beschleunigung}.mp4`), beschleunigung },
    }).catch(String),
  );
  // At least one run fails, and `catch(String)` has turned its error into text, so joining both
  // results is enough to find it. The `s` flag lets the dot cross line breaks, and the graph must
  // begin with a bracketed label.
  expect((await Promise.all(laeufe)).join()).toMatch(/--- FFmpeg ---\n.+--- Filtergraph ---\n\[/s);
});

/** What a player gets to know about the picture. */
const angaben = (datei: string) => {
  const felder = 'codec_name,pix_fmt,color_range,color_space,color_transfer,color_primaries';
  const argumente = ['-select_streams', 'v', '-show_entries', `stream=${felder}`, '-of', 'csv=p=0', datei];
  return execFileSync('ffprobe', ['-v', 'error', ...argumente])
    .toString()
    .trim();
};

// ProRes notes no range, since it knows only one, and FFmpeg 7 doesn't add it when it reads.
test.each<[string, Partial<Exportausgabe>, string | RegExp]>([
  ['h265.mp4', { codec: 'h265' }, 'hevc,yuv420p,tv,bt709,bt709,bt709'],
  ['film.mov', { codec: 'prores' }, /^prores,yuv422p10le,(tv|unknown),bt709,bt709,bt709$/],
  ['clip.mov', { codec: 'aeUebergabe', alpha: true }, /^prores,yuva444p12le,(tv|unknown),bt709,bt709,bt709$/],
])('a film of several runs has every frame: %s %j', async (name, ausgabe, soll) => {
  // Twelve clips of 2.03 seconds follow each other without a gap and end at 24.36. Those with an
  // even index are half size, so the very first frame has an uncovered border.
  const clips = Array.from({ length: 12 }, (_, i) =>
    schnitt(i * 2.03, 0.5, 2.53, { scale: i % 2 ? 1 : 0.5 }),
  );
  const output = { path: medien.pfad(name), width: 64, height: 36, fps: 29.97, ...ausgabe };
  const path = await exportiert({ clips, assets: { m: film }, output });
  // 24.36 seconds are 730.07 frames, so 730 are due. A frame lost or doubled at the seams between
  // the runs would change the count.
  expect(framezahl(path)).toBe(Math.round((24.36 * 30_000) / 1001));
  expect(angaben(path)).toMatch(soll);
  if (!ausgabe.alpha) return;
  // Beside the small picture there is nothing, not black.
  const ecke = ['-frames:v', '1', '-vf', 'crop=2:2:0:0,format=rgba', '-f', 'rawvideo', '-'];
  // The fourth byte of an RGBA pixel is its opacity.
  expect(execFileSync('ffmpeg', ['-v', 'error', '-i', path, ...ecke])[3]).toBe(0);
});

test('every source keeps its colour, whatever it is stored in', async () => {
  const flaeche = (farbe: string, groesse: string) => [
    '-f',
    'lavfi',
    '-i',
    `color=${farbe}:s=${groesse}:r=30:d=1,format=gbrp`,
  ];
  const video = (matrix: string) => [
    '-vf',
    `scale=out_color_matrix=${matrix}:flags=accurate_rnd,format=yuv420p`,
    '-crf',
    '4',
  ];
  const assets = await medienAus({
    foto: medien.machen('rot.jpg', ...flaeche('0xC02010', '320x180'), '-q:v', '1'),
    sd: medien.machen('sd.mp4', ...flaeche('0x2060C0', '640x360'), ...video('smpte170m')),
    pal: medien.machen('pal.mp4', ...flaeche('0xC04030', '720x576'), ...video('smpte170m'), '-aspect', '4:3'),
    hd: medien.machen(
      'hd.mp4',
      ...flaeche('0xB0A020', '1280x720'),
      ...video('bt709'),
      '-colorspace',
      'bt709',
    ),
    titel: medien.machen('gruen.png', ...flaeche('0x10B040', '480x270')),
    logo: medien.machen('violett.png', ...flaeche('0x9030C0', '480x270'), '-pix_fmt', 'rgba'),
  });
  const clips = Object.keys(assets).map((id, start) =>
    // A slider that does nothing leads through the colours of the looks.
    filmclip(id, { start, out: 1, rotation: start % 2 ? 0 : 180, farbe: { helligkeit: 0.0001 } }),
  );
  const path = await exportiert({ clips, assets, output: { path: medien.pfad('farben.mp4'), crf: 4 } });
  expect(angaben(path)).toBe('h264,yuv420p,tv,bt709,bt709,bt709');
  // Each clip lasts 30 frames, and frame 15 of each lies well away from the cuts.
  const punkte = "select='eq(mod(n,30),15)',crop=2:2,scale=flags=accurate_rnd+full_chroma_int,format=rgb24";
  const bytes = execFileSync('ffmpeg', [
    '-v',
    'error',
    '-i',
    path,
    '-vf',
    punkte,
    '-fps_mode',
    'passthrough',
    '-f',
    'rawvideo',
    '-',
  ]);
  const soll = ['c02010', '2060c0', 'c04030', 'b0a020', '10b040', '9030c0'].flatMap((farbe) => [
    ...Buffer.from(farbe, 'hex'),
  ]);
  soll.forEach((wert, i) => {
    // Four RGB pixels make 12 bytes per clip, of which the first pixel is compared. For `i` = 7
    // that is byte 12 * 2 + 1 = 25, the green of the third clip.
    expect(Math.abs(bytes[12 * Math.floor(i / 3) + (i % 3)]! - wert), `${i}`).toBeLessThanOrEqual(4);
  });
});

test('a photo with a look keeps its light and shade', async () => {
  const halb = 'color=0xC0C0C0:s=320x180,format=gbrp,drawbox=0:0:160:180:0x404040:fill';
  const path = medien.machen('halb.jpg', '-f', 'lavfi', '-i', halb, '-frames:v', '1', '-q:v', '1');
  const film = await laufen([schnitt(0, 0, 1, { effekte: ['sw'] })], {
    m: (await medienAus({ m: path })).m!,
  });
  const grau = ['-vf', 'scale=2:1:flags=neighbor,format=rgb24', '-frames:v', '1', '-f', 'rawvideo', '-'];
  const [dunkel, , , hell] = execFileSync('ffmpeg', ['-v', 'error', '-i', film, ...grau]);
  // The halves are 0x40 = 64 and 0xC0 = 192, an eighth of which is 8 and 24. Rounding after the
  // division accepts 60 to 67 and 188 to 195.
  expect([Math.round(dunkel! / 8), Math.round(hell! / 8)]).toEqual([8, 24]);
});

test('a clip loses its noise, and a transparent one keeps its shape', async () => {
  const korn = ['-f', 'lavfi', '-i', 'color=gray:s=320x180:r=30:d=1,noise=alls=10:allf=t'];
  // Opacity is full left of column 160 and zero from there on, so the right half is a hole.
  const loch = "format=rgba,geq=r='r(X,Y)':g='g(X,Y)':b='b(X,Y)':a='255*lt(X,160)'";
  const quellen = {
    deckend: medien.machen('korn.mp4', ...korn, '-crf', '1'),
    durchsichtig: medien.machen('korn.mov', ...korn, '-vf', loch, '-c:v', 'qtrle'),
  };
  /** How much the left half flickers, and how bright the right one is. */
  const messen = async (path: string, bildRauschen: Clip['bildRauschen']) => {
    // The other details are borrowed from `film`, which has the same picture size, but these
    // sources have no sound.
    const m = { ...film, path, hasAudio: false };
    const aus = await laufen([schnitt(0, 0, 1, { bildRauschen })], { m });
    const grau = ['-vf', 'format=gray', '-frames:v', '1', '-f', 'rawvideo', '-'];
    const bild = execFileSync('ffmpeg', ['-v', 'error', '-ss', '0.5', '-i', aus, ...grau]);
    // Row 90 is read up to column 149, clear of the edge at 160. The spread around the mean
    // measures the grain, while column 250 lies in the right half.
    const links = Array.from({ length: 150 }, (_, x) => bild[90 * 320 + x]!);
    const mittel = links.reduce((summe, wert) => summe + wert, 0) / links.length;
    const streuung = Math.sqrt(links.reduce((summe, wert) => summe + (wert - mittel) ** 2, 0) / links.length);
    return { streuung, rechts: bild[90 * 320 + 250]! };
  };
  for (const [art, path] of Object.entries(quellen)) {
    const vorher = await messen(path, undefined);
    const nachher = await messen(path, { raum: 1, zeit: 1 });
    expect(nachher.streuung).toBeLessThan(vorher.streuung / 2);
    // Through the hole the black ground shows, so the right half is dark only for the transparent
    // source. Had denoising made it opaque, it would be grey.
    expect(nachher.rechts < 20).toBe(art === 'durchsichtig');
  }
});
