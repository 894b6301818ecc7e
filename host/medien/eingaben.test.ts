import { mkdirSync } from 'node:fs';
import { afterAll, beforeAll, expect, it } from 'vitest';
import { medienordner, testbild } from '../../tests/testmedien.ts';
import { run } from './lauf.ts';
import { FFMPEG, FFPROBE } from './programme.ts';

const medien = medienordner();
const { pfad, machen } = medien;
beforeAll(() => {
  machen('bild.png', ...testbild());
  machen('Oma%20d.jpg', ...testbild());
  mkdirSync(pfad('ordner'));
});
afterAll(medien.aufraeumen);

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
  await expect(lesen('-f', 'lavfi', '-i', 'color', '-i', 'concat:/a')).rejects.toThrow('keine Datei');
  await expect(run(FFPROBE, ['-v', 'error', 'concat:/a'])).rejects.toThrow('"-i"');
});

it('keeps a file that is a playlist from opening anything beyond this machine', async () => {
  const liste = pfad('film.m3u8');
  const { writeFileSync } = await import('node:fs');
  writeFileSync(
    liste,
    '#EXTM3U\n#EXT-X-TARGETDURATION:1\n#EXTINF:1,\nhttp://127.0.0.1:9/a.ts\n#EXT-X-ENDLIST\n',
  );
  await expect(lesen('-i', liste)).rejects.toThrow("not on whitelist 'file'");
});

it('reads files whatever their name, generated sources and series of pictures', async () => {
  machen('serie_%02d.png', ...testbild('160x90', 1, 2));
  await lesen('-i', pfad('Oma%20d.jpg'));
  await lesen('-f', 'lavfi', '-t', '0.1', '-i', 'color');
  await lesen('-f', 'image2', '-framerate', '2', '-i', pfad('serie_%02d.png'));
});
