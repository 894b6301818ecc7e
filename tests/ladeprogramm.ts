import { mkdirSync, writeFileSync } from 'node:fs';
import { dirname } from 'node:path';

/**
 * Writes a program that behaves as yt-dlp does towards Velmo, without any network, and speaks as the real one does. The
 * end of an address says what lies behind it: "haengt" never ends, "halb" lacks its end, "kaputt" is no film, "weg" is
 * gone, "anmeldung" wants a login, "kanal" is a list whose first film wants one too, "leer" a list of none; anything else
 * is `film`. All addresses with the same "?v=" are the same source.
 */
export function ladeprogrammSchreiben(pfad: string, film: string, version = '2026.12.12'): void {
  mkdirSync(dirname(pfad), { recursive: true });
  writeFileSync(
    pfad,
    `#!${process.execPath}
const fs = require('node:fs');
const argumente = process.argv.slice(2);
const nach = (name) => argumente[argumente.indexOf(name) + 1];
if (argumente.includes('--version')) { console.log('${version}'); process.exit(); }
if (argumente.includes('--js-runtimes') && '${version}' < '2025.11.12') {
  console.error('\\nUsage: yt-dlp [OPTIONS] URL [URL...]\\n\\nyt-dlp: error: no such option: --js-runtimes');
  process.exit(2);
}
const url = new URL(argumente.at(-1));
const was = url.pathname.split('/').at(-1);
const ANMELDUNG = 'This video is only available for registered users. Use --cookies-from-browser or --cookies for the authentication. See  https://github.com/yt-dlp/yt-dlp/wiki/FAQ#how-do-i-pass-cookies-to-yt-dlp  for how to manually pass cookies';
const KLAGEN = {
  weg: 'Unable to download webpage: HTTP Error 404: Not Found (caused by <HTTPError 404: Not Found>)',
  anmeldung: ANMELDUNG,
  kanal: ANMELDUNG,
};
if (KLAGEN[was]) console.error('ERROR: [generic] ' + was + ': ' + KLAGEN[was]);
const liste = was === 'kanal' && nach('--playlist-items') !== '1';
if (KLAGEN[was] && !liste) process.exit(1);
if (was === 'leer') process.exit();
if (argumente.includes('--dump-json')) {
  const id = url.searchParams.get('v') ?? was;
  const angaben = { id, title: '.Ein "Titel"', duration: 4, uploader: 'Kanal', webpage_url: url.href, playlist_index: null };
  const zweiter = { id: 'folge2', title: 'Folge 2', webpage_url: new URL('folge2', url).href, playlist_index: 2 };
  console.log(JSON.stringify(liste ? { ...angaben, ...zweiter } : angaben));
  process.exit(argumente.includes('--max-downloads') ? 101 : 0);
}
const ziel = nach('-o').replace('%(ext)s', argumente.includes('-x') ? 'mp3' : 'mp4');
console.log('[download] Destination: ' + ziel);
console.log('VELMO   0.4%    1.00KiB        N/A  Unknown B/s Unknown');
console.log('VELMO  50.0%    1.00MiB    2.00MiB    1.00MiB/s 00:01');
const film = fs.readFileSync(${JSON.stringify(film)});
if (was === 'haengt') { fs.writeFileSync(ziel + '.part', film); setInterval(() => {}, 1000); }
else {
  fs.writeFileSync(ziel, was === 'kaputt' ? Buffer.alloc(4096) : was === 'halb' ? film.subarray(0, film.length * 0.7) : film);
  console.log('VELMO 100.0% NA NA    1.00MiB/s NA');
}
`,
    { mode: 0o755 },
  );
}
