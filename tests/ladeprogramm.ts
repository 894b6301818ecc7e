import { mkdirSync, writeFileSync } from 'node:fs';
import { dirname } from 'node:path';

/**
 * Writes a program that behaves as yt-dlp does towards Velmo, without any network. The end of an address says what lies
 * behind it: "haengt" never ends, "halb" lacks its end, "kaputt" is no film, "weg" is gone; anything else is `film`. All
 * addresses with the same "?v=" are the same source.
 */
export function ladeprogrammSchreiben(pfad: string, film: string): void {
  mkdirSync(dirname(pfad), { recursive: true });
  writeFileSync(
    pfad,
    `#!${process.execPath}
const fs = require('node:fs');
const argumente = process.argv.slice(2);
if (argumente.includes('--version')) { console.log('2027.01.01'); process.exit(); }
const url = new URL(argumente.at(-1));
const was = url.pathname.split('/').at(-1);
if (was === 'weg') { console.error('ERROR: HTTP Error 404: Not Found'); process.exit(1); }
if (argumente.includes('--dump-single-json')) {
  const id = url.searchParams.get('v') ?? was;
  console.log(JSON.stringify({ id, title: '.Ein "Titel"', duration: 4, uploader: 'Kanal', webpage_url: url.href }));
  process.exit();
}
const ziel = argumente[argumente.indexOf('-o') + 1].replace('%(ext)s', argumente.includes('-x') ? 'mp3' : 'mp4');
console.log('VELMO  50.0% 1MiB 2MiB 1MiB/s 00:01');
const film = fs.readFileSync(${JSON.stringify(film)});
if (was === 'haengt') { fs.writeFileSync(ziel + '.part', film); setInterval(() => {}, 1000); }
else if (was === 'kaputt') fs.writeFileSync(ziel, Buffer.alloc(4096));
else fs.writeFileSync(ziel, was === 'halb' ? film.subarray(0, film.length * 0.7) : film);
`,
    { mode: 0o755 },
  );
}
