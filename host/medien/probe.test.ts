/*
 * Runs `probe` on real media files made for the purpose and compares its report with what went
 * into them. One set of files is made before the tests and shared; the second table makes each
 * file inside its own test. Later tests copy or cut files of the shared set under new names, so
 * they depend on `beforeAll` but not on one another. The last test looks at the content
 * fingerprint directly, without `probe`.
 */
import { execFileSync } from 'node:child_process';
import { copyFileSync, readFileSync, statSync, writeFileSync } from 'node:fs';
import { afterAll, beforeAll, expect, it } from 'vitest';
import { gedreht, medienordner, orientieren, testbild, testton } from '../../tests/testmedien.ts';
import { inhaltAbdruck } from './abdruck.ts';
import { probe } from './probe.ts';

const medien = medienordner();
const { machen } = medien;
afterAll(medien.aufraeumen);

/**
 * `setparams` only labels the frames with a transfer curve and leaves their pixels alone, which is
 * enough to test what is read from the label.
 */
const mitTransfer = (transfer: string) => ['-vf', `setparams=color_trc=${transfer}`, '-c:v', 'libx264'];

// The order matters: `foto.jpg` becomes the cover of `lied.mp3` and `film.mp4` the source of
// `handy.mp4`, so both must exist before those are made.
beforeAll(() => {
  machen('foto.jpg', ...testbild('1600x1200'));
  // Orientation 6 is a quarter turn, so 160x120 stored pixels have to be reported as 120x160.
  orientieren(machen('hochkant.jpg', ...testbild('160x120')), 6);
  // The `%20` belongs to the name itself. Code that decoded the path like a URL would look for a
  // file with a space and miss this one.
  machen('Oma%20draußen.jpg', ...testbild());
  machen('logo.png', ...testbild(), '-pix_fmt', 'rgba');
  machen('bild.webp', ...testbild());
  machen('bewegt.gif', ...testbild());
  machen('steht.gif', ...testbild(), '-frames:v', '1');

  // `attached_pic` marks the picture as a cover. The MP3 then has a video stream and must still
  // come out as audio with width and height 0.
  const cover = ['-i', medien.pfad('foto.jpg'), '-map', '0', '-map', '1', '-disposition:v', 'attached_pic'];
  machen('lied.mp3', ...testton(2), ...cover);
  machen('lied.wav', ...testton(2), '-ar', '44100');

  machen('film.mp4', ...testbild('160x90', 2), ...testton(2));
  gedreht(machen('handy.mp4', '-i', medien.pfad('film.mp4'), '-c', 'copy'));
  // 30000/1001 is 29.97003, which rounds to 29.97 at three decimals. The file has no sound, so it
  // also shows the sample rate of 48,000 that stands in then.
  machen('ntsc.mov', ...testbild('160x90', 1).map((a) => a.replace('r=25', 'r=30000/1001')));
  machen('hlg.mp4', ...testbild(), ...mitTransfer('arib-std-b67'));
  machen('pq.mp4', ...testbild(), ...mitTransfer('smpte2084'));
  // With yuv420p the encoder would refuse the odd size 85x47, because that format halves the
  // colour planes in both directions; yuv444p allows it.
  machen('schief.mp4', ...testbild(), '-vf', 'scale=85:47,format=yuv444p');
  machen('kamera.mts', ...testbild('160x90', 2), ...testton(2), '-f', 'mpegts');

  writeFileSync(medien.pfad('leer.mp4'), '');
  writeFileSync(medien.pfad('text.mp4'), 'Das ist kein Film.');
});

/**
 * The 5 seconds are the fixed length that `probe` gives every still, not something measured in the
 * file.
 */
const standbild = { kind: 'image', duration: 5, hasVideo: true, hasAudio: false };
it.each([
  ['foto.jpg', { ...standbild, width: 1600, height: 1200, vcodec: 'mjpeg' }],
  ['hochkant.jpg', { ...standbild, width: 120, height: 160 }],
  ['Oma%20draußen.jpg', { ...standbild, width: 160, height: 90 }],
  ['logo.png', { ...standbild, hasAlpha: true }],
  ['bild.webp', { ...standbild, vcodec: 'webp' }],
  ['steht.gif', standbild],
  ['bewegt.gif', { kind: 'video', duration: 1, fps: 25 }],
  ['lied.mp3', { kind: 'audio', hasVideo: false, width: 0, height: 0, farbRoh: null }],
  ['lied.wav', { kind: 'audio', duration: 2, sampleRate: 44_100, fps: 30 }],
  ['film.mp4', { kind: 'video', duration: 2, hasAudio: true, vcodec: 'h264', acodec: 'aac', hdr: null }],
  ['handy.mp4', { kind: 'video', width: 90, height: 160 }],
  ['ntsc.mov', { kind: 'video', fps: 29.97, sampleRate: 48_000, acodec: null }],
  ['hlg.mp4', { kind: 'video', hdr: 'hlg', farbRoh: { color_transfer: 'arib-std-b67' } }],
  ['pq.mp4', { kind: 'video', hdr: 'pq' }],
  ['schief.mp4', { kind: 'video', width: 85, height: 47 }],
  ['kamera.mts', { kind: 'video', duration: expect.closeTo(2, 0), hasAudio: true }],
])('recognises %s', async (name, erwartet) => {
  // `toMatchObject` compares just the fields a row names, so each row states what is special about
  // its file.
  expect(await probe(medien.pfad(name))).toMatchObject(erwartet);
});

/** Writes a file as a browser records one: into a pipe, where no length can be put in at the end. */
function aufnehmen(name: string, ...argumente: string[]): void {
  const vp8 = ['-c:v', 'libvpx', '-deadline', 'realtime', '-f', 'webm', '-'];
  writeFileSync(medien.pfad(name), execFileSync('ffmpeg', ['-v', 'error', ...argumente, ...vp8]));
}

/** Quiet first, so that a guess by the first packets is far off. */
const musik = ['-f', 'lavfi', '-i', "aevalsrc='random(0)*0.5*gt(t,10)':d=30"];
const vp9 = (...mehr: string[]) => [...testbild('64x36'), '-c:v', 'libvpx-vp9', ...mehr];

// Two rows test pixels that are not square. For `hdv.mpg` the width grows: 1440 × 4/3 = 1920. For
// `dv-hochkant.mp4` the height grows: 480 ÷ 8/9 = 540, and the quarter turn makes 540x720 of
// 720x540. In both, one side is stretched and the other keeps its pixels.
it.each<[string, (name: string) => unknown, object]>([
  [
    'aufnahme.webm',
    (name) => aufnehmen(name, ...testbild('64x36', 3), ...testton(3)),
    { kind: 'video', duration: expect.closeTo(3, 1), hasAlpha: false },
  ],
  [
    'aufnahme-ohne-ton.webm',
    (name) => aufnehmen(name, ...testbild('64x36', 3)),
    { kind: 'video', duration: expect.closeTo(3, 1) },
  ],
  ['einzelbild.webm', (name) => aufnehmen(name, ...testbild('64x36'), '-frames:v', '1'), standbild],
  ['musik.aac', (name) => machen(name, ...musik), { duration: expect.closeTo(30, 0) }],
  [
    'ohne-kopf.mp3',
    (name) => machen(name, ...musik, '-q:a', '2', '-write_xing', '0'),
    { duration: expect.closeTo(30, 0) },
  ],
  [
    'hdv.mpg',
    (name) => machen(name, ...testbild('1440x1080', 0.2), '-vf', 'setsar=4/3', '-c:v', 'mpeg2video'),
    { width: 1920, height: 1080 },
  ],
  [
    'dv-hochkant.mp4',
    (name) => gedreht(machen(name, ...testbild('720x480', 0.2), '-vf', 'setsar=8/9')),
    { width: 540, height: 720 },
  ],
  ['durchsichtig.webm', (name) => machen(name, ...vp9('-pix_fmt', 'yuva420p')), { hasAlpha: true }],
  // Some programs write the name of the note in capitals.
  [
    'durchsichtig-gross.webm',
    (name) => machen(name, ...vp9('-pix_fmt', 'yuva420p', '-metadata:s:v', 'ALPHA_MODE=1')),
    { hasAlpha: true },
  ],
  // Browsers say so of every recording.
  ['angeblich.webm', (name) => machen(name, ...vp9('-metadata:s:v', 'alpha_mode=1')), { hasAlpha: false }],
])('measures %s as it plays', async (name, anlegen, erwartet) => {
  anlegen(name);
  // `closeTo(x, 0)` accepts less than 0.5 of difference and `closeTo(x, 1)` less than 0.05.
  expect(await probe(medien.pfad(name))).toMatchObject(erwartet);
});

it('asks again about a file that was missing, and about another one under its name', async () => {
  const film = medien.pfad('spaeter.mp4');
  // This failure must not be remembered for the path, or the next call would fail too although the
  // file is there by then.
  await expect(probe(film)).rejects.toThrow('keine Datei');
  copyFileSync(medien.pfad('film.mp4'), film);
  expect(await probe(film)).toMatchObject({ hdr: null });
  // The path stays the same while the content changes. A result kept by path alone would still say
  // `hdr: null`.
  copyFileSync(medien.pfad('hlg.mp4'), film);
  expect(await probe(film)).toMatchObject({ hdr: 'hlg' });
});

it.each(['leer.mp4', 'text.mp4', 'fehlt.mp4'])('fails on %s instead of inventing a clip', async (name) => {
  await expect(probe(medien.pfad(name))).rejects.toThrow();
});

it('says that a film is encrypted', async () => {
  // One value serves as both key and key id; the file only has to count as encrypted.
  const schluessel = '76a6c65c5ea762046bd749a2e632ccbb';
  const schutz = [
    '-encryption_scheme',
    'cenc-aes-ctr',
    '-encryption_key',
    schluessel,
    '-encryption_kid',
    schluessel,
  ];
  machen('geschuetzt.mp4', ...testbild('160x90', 2), ...schutz);
  await expect(probe(medien.pfad('geschuetzt.mp4'))).rejects.toThrow('verschlüsselt');
});

it('says that a copy was broken off', async () => {
  const film = medien.pfad('film.mp4');
  // ffmpeg puts the index of an MP4 at the end unless told otherwise, so the first half lacks it.
  // An odd size gives a fraction here, which `subarray` cuts to a whole number.
  writeFileSync(medien.pfad('halb.mp4'), readFileSync(film).subarray(0, statSync(film).size / 2));
  await expect(probe(medien.pfad('halb.mp4'))).rejects.toThrow('kopier die Datei noch einmal');
});

it('tells two files of one name and size apart by their beginning and end', async () => {
  const MIB = 1024 * 1024;
  const pfad = medien.pfad('inhalt.bin');
  // Writes 3 MiB of zeros with a single 1 at the given place, each time to the same path, so name
  // and size never differ. Places `MIB` and `MIB + 1` both lie in the middle third, between the
  // first and the last MiB, and must therefore give equal fingerprints.
  const abdruck = (stelle: number) => {
    const inhalt = Buffer.alloc(3 * MIB);
    inhalt[stelle] = 1;
    writeFileSync(pfad, inhalt);
    return inhaltAbdruck(pfad);
  };
  const anfang = await abdruck(0);
  const ende = await abdruck(3 * MIB - 1);
  expect(anfang).toMatch(/^[0-9a-f]{16}$/);
  expect(ende).not.toBe(anfang);
  // Only 2 MiB are read, however long the film is.
  expect(await abdruck(MIB)).toBe(await abdruck(MIB + 1));
});
