/*
 * Runs the real ffmpeg and ffprobe to see which inputs get through. Refusals come at two stages: a
 * name that is no absolute path of a file is turned down with a message before anything is opened,
 * while a playlist is a proper file and fails only because its format isn't on the list. The
 * remaining tests guard the other side, that ordinary media, generated sources and picture series
 * still open.
 */
import { mkdirSync, writeFileSync } from 'node:fs';
import { basename } from 'node:path';
import { afterAll, beforeAll, expect, it } from 'vitest';
import { medienordner, testbild, testton } from '../../tests/testmedien.ts';
import { Lauffehler, run } from './lauf.ts';
import { FFMPEG, FFPROBE } from './programme.ts';

const medien = medienordner();
const { pfad, machen } = medien;
beforeAll(() => {
  machen('bild.png', ...testbild());
  // "%20d" reads like the number of a series, though this is a single picture.
  machen('Oma%20d.jpg', ...testbild());
  mkdirSync(pfad('ordner'));
});
afterAll(medien.aufraeumen);

/**
 * The null output decodes without writing a file, so a run succeeds only if its inputs could be
 * opened.
 */
const lesen = (...eingabe: string[]) => run(FFMPEG, ['-v', 'error', ...eingabe, '-f', 'null', '-']);

it.each([
  'concat:/a|/b',
  'http://127.0.0.1:9/film.mp4',
  'file:///etc/hostname',
  'bild.png',
  pfad('ordner'),
  pfad('fehlt.png'),
  pfad('%03d.png'),
])('never opens %s, whatever project names it', async (fremd) => {
  await expect(lesen('-i', fremd)).rejects.toThrow('ist keine Datei auf diesem Rechner.');
  await expect(run(FFPROBE, ['-i', fremd])).rejects.toThrow('ist keine Datei auf diesem Rechner.');
});

it('refuses a second input as well, and a probe that hides its file', async () => {
  await expect(lesen('-i', pfad('bild.png'), '-i', 'concat:/a')).rejects.toThrow('keine Datei');
  // Options count only for the input right after them: lavfi frees the first from the check, not
  // the second.
  await expect(lesen('-f', 'lavfi', '-i', 'color', '-i', 'concat:/a')).rejects.toThrow('keine Datei');
  // A bare file name would slip past a check that looks for "-i", so the probe has to use it.
  await expect(run(FFPROBE, ['-v', 'error', 'concat:/a'])).rejects.toThrow('"-i"');
});

const FILMBILD = testbild('720x576', 0.2);

const MPD = (datei: string) =>
  `<?xml version="1.0"?><MPD xmlns="urn:mpeg:dash:schema:mpd:2011" type="static" mediaPresentationDuration="PT1S"><Period><AdaptationSet mimeType="video/mp4"><Representation id="1" bandwidth="9"><BaseURL>${datei}</BaseURL></Representation></AdaptationSet></Period></MPD>`;

it.each<[string, (privat: string) => string]>([
  ['liste.m3u8', (datei) => `#EXTM3U\n#EXT-X-TARGETDURATION:1\n#EXTINF:1,\n${datei}\n#EXT-X-ENDLIST\n`],
  ['ohne-ende.mp4', (datei) => `#EXTM3U\n#EXT-X-TARGETDURATION:1\n#EXTINF:1,\n${datei}\n`],
  ['concat.mp4', (datei) => `ffconcat version 1.0\nfile ${basename(datei)}\n`],
  ['dash.mp4', MPD],
])('reads no film of the user that %s names', async (name, text) => {
  // The film is readable by itself, so a failure below comes from the file that names it.
  const privat = machen('privat.ts', ...testbild(), '-f', 'mpegts');
  writeFileSync(pfad(name), text(privat));
  // Whatever the ending says, the content is a playlist of the HLS, concat or DASH kind, and none
  // of these formats is on the list.
  await expect(lesen('-i', pfad(name))).rejects.toThrow(Lauffehler);
  await expect(run(FFPROBE, ['-i', pfad(name)])).rejects.toThrow(Lauffehler);
});

it.each<[string, string[], string[]]>([
  ['mp4 mov mkv webm avi wmv flv mpg ts vob mxf ogv nut gxf dv m4v ivf h264 y4m f4v wtv rm', FILMBILD, []],
  [
    'wav w64 aiff caf au mp3 mp2 aac flac ogg opus ac3 eac3 dts m4a mka wma wv tta voc',
    testton(0.2),
    ['-ac', '2'],
  ],
  ['jpg png webp bmp tiff gif apng exr dpx jp2 qoi tga pcx ppm pam sgi', FILMBILD, ['-frames:v', '1']],
])('reads what ffmpeg itself writes as %s', async (endungen, quelle, wahl) => {
  const dateien = endungen.split(' ').map((endung) => pfad(`gaengig.${endung}`));
  // ffmpeg applies output options to the next file only, so they are repeated for each one.
  const ausgaben = dateien.flatMap((datei) => [...wahl, '-strict', '-2', datei]);
  machen('gaengig.mkv', ...quelle, ...ausgaben);
  // All files are inputs of one run; a single format missing from the list would fail it.
  await lesen(...dateien.flatMap((datei) => ['-i', datei]));
});

it('reads files whatever their name, generated sources and series of pictures', async () => {
  machen('serie_%02d.png', ...testbild('160x90', 1, 2));
  // Works because pattern matching is switched off for such a name.
  await lesen('-i', pfad('Oma%20d.jpg'));
  await lesen('-f', 'lavfi', '-t', '0.1', '-i', 'color');
  // No file has this literal name. With image2 named, it is enough that its folder exists.
  await lesen('-f', 'image2', '-framerate', '2', '-i', pfad('serie_%02d.png'));
});
