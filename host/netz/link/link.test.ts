import { expect, it } from 'vitest';
import { adressePruefen } from './adresse.ts';
import { fortschrittLesen } from './fortschritt.ts';
import { grundDeuten } from './linkfehler.ts';
import { dateiname } from './namen.ts';

it.each([
  ...['localhost', 'LOCALHOST.', 'a.localhost', 'drucker.local', 'drucker.local.'],
  ...['127.0.0.1', '0.0.0.0', '10.1.2.3', '192.168.0.10', '172.16.0.1', '172.31.255.1', '169.254.169.254'],
  ...['2130706433', '0x7f.1', '[::1]', '[::]', '[::ffff:192.168.0.1]', '[fe80::1]', '[fd12::1]'],
])('refuses %s, which lies in the own network', (host) => {
  const grund = 'Adressen im eigenen Netz werden nicht geladen.';
  expect(adressePruefen(`https://${host}/film`)).toEqual({ gut: false, grund });
});

it.each([
  [' https://www.twitch.tv/a ', 'https://www.twitch.tv/a', 'twitch'],
  ['https://m.youtube.com/watch?v=1', 'https://m.youtube.com/watch?v=1', 'youtube'],
  ['https://notyoutube.com/', 'https://notyoutube.com/', 'andere'],
  ['https://du:geheim@kick.com/a', 'https://kick.com/a', 'kick'],
  ['http://172.32.0.1/', 'http://172.32.0.1/', 'andere'],
  ['http://10.example.com/', 'http://10.example.com/', 'andere'],
])('takes "%s" as %s', (text, url, plattform) => {
  expect(adressePruefen(text)).toMatchObject({ gut: true, url, plattform });
});

it.each([
  ['example.com/film', 'Das ist keine gültige Adresse.'],
  ['ftp://example.com/film', 'Nur http- und https-Adressen.'],
  ['--exec=rm', 'Das ist keine gültige Adresse.'],
])('refuses "%s"', (text, grund) => expect(adressePruefen(text)).toEqual({ gut: false, grund }));

it.each([
  ['CON', '_CON'],
  ['nul.tar', '_nul.tar'],
  ['../../.bashrc', 'bashrc'],
  ['a/b\\c:d\u0007  e. .', 'a b c d e'],
  ['???', 'id7'],
  ['...', 'id7'],
])('names a file after "%s"', (titel, name) => expect(dateiname(titel, 'id7')).toBe(name));

it('keeps names short enough for every disk, without half a character at the end', () => {
  const name = dateiname('😀'.repeat(200), '');
  expect(Buffer.byteLength(`${name} (999).webm`)).toBeLessThanOrEqual(255);
  expect(name).toMatch(/^(😀)+$/u);
  expect(Buffer.byteLength(dateiname('한'.repeat(200), ''))).toBeLessThanOrEqual(240);
});

it.each([
  ['VELMO  12.5%    1.00MiB    8.00MiB    2.00MiB/s Unknown', [12.5, '1.00MiB', '8.00MiB', '2.00MiB/s', '']],
  ['VELMO   0.4%    1.00KiB        N/A  Unknown B/s Unknown', [0.4, '1.00KiB', '', '', '']],
  ['VELMO 100.0% NA NA   68.22KiB/s NA', [100, '', '', '68.22KiB/s', '']],
])('reads the progress "%s"', (zeile, werte) => {
  expect(Object.values(fortschrittLesen(zeile) ?? {})).toEqual(werte);
  expect(fortschrittLesen(zeile.replace('VELMO', '[download]'))).toBeNull();
});

const MELDEN =
  '; please report this issue on  https://github.com/yt-dlp/yt-dlp/issues?q= , filling out the appropriate issue template. Confirm you are on the latest version using  yt-dlp -U';
const COOKIES =
  'Use --cookies-from-browser or --cookies for the authentication. See  https://github.com/yt-dlp/yt-dlp/wiki/FAQ#how-do-i-pass-cookies-to-yt-dlp  for how to manually pass cookies';

// Each as some version of yt-dlp writes it.
it.each([
  ['[tv] x: This video is DRM protected', 'geschuetzt'],
  [`[a] x: This video is only available for registered users. ${COOKIES}`, 'gesperrt'],
  [`[generic] None: Unable to download webpage: HTTP Error 401: Unauthorized${MELDEN}`, 'gesperrt'],
  [
    '[a] x: This video is not available from your location due to geo restriction\nYou might want to use a VPN or a proxy server (with --proxy) to workaround.',
    'gesperrt',
  ],
  [`[youtube] x: Sign in to confirm you’re not a bot. ${COOKIES}`, 'netz'],
  ['[generic] x: Unable to download webpage: HTTP Error 429: Too Many Requests', 'netz'],
  [`[generic] None: Unable to download webpage: HTTP Error 503: Service Unavailable${MELDEN}`, 'netz'],
  [
    `[youtube] x: Unable to download API page: [Errno -2] Name or service not known (caused by TransportError('[Errno -2] Name or service not known'))`,
    'netz',
  ],
  [
    `[generic] None: Unable to download webpage: <urlopen error [Errno 8] nodename nor servname provided, or not known>${MELDEN}`,
    'netz',
  ],
  ['[twitch] x: The channel is not currently live', 'live'],
  ['[youtube] x: This live event will begin in 3 days.', 'live'],
  ['unable to download video data: HTTP Error 403: Forbidden', 'veraltet'],
  ['[a] x: Requested format is not available. Use --list-formats for a list of formats', 'veraltet'],
  [`x: An extractor error has occurred. (caused by KeyError('x'))${MELDEN}`, 'veraltet'],
  // The address is about other things than the reason.
  ['Unsupported URL: https://example.com/paid-drm-removed', 'veraltet'],
  [`[generic] drm: Unable to download webpage: HTTP Error 404: Not Found${MELDEN}`, 'weg'],
  ['[youtube] x: Video unavailable. This video has been removed by the uploader', 'weg'],
  ['unable to write data: [Errno 28] No space left on device', 'platte'],
])('"%s" is a reason of the kind "%s", told in German', (klage, art) => {
  const { grundArt, message } = grundDeuten(`ERROR: ${klage}`);
  expect(grundArt).toBe(art);
  expect(message).not.toContain('yt-dlp meldet');
});

it('a complaint that nobody knows says who complains', () => {
  expect(grundDeuten('ERROR: [a] x: Etwas Neues\nUse --etwas\n\n')).toMatchObject({
    grundArt: 'unbekannt',
    message: 'yt-dlp meldet: „[a] x: Etwas Neues"',
  });
});
