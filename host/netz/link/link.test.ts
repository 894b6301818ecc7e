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

it('reads what the download program says', () => {
  expect(fortschrittLesen('VELMO  12.5% 1MiB 8MiB 2MiB/s Unknown')).toEqual({
    anteil: 12.5,
    geladen: '1MiB',
    gesamt: '8MiB',
    tempo: '2MiB/s',
    rest: '',
  });
  expect(fortschrittLesen('[download] 12%')).toBeNull();
  expect(grundDeuten('ERROR: This video is DRM protected').grundArt).toBe('geschuetzt');
  expect(grundDeuten('WARNING: x\nERROR: etwas Neues\n\n')).toMatchObject({
    grundArt: 'unbekannt',
    message: 'ERROR: etwas Neues',
  });
});

it.each([
  ['[youtube] x: Unable to download API page: [Errno -2] Name or service not known', 'netz'],
  ['[Instagram] x: only available for registered users. Use --cookies-from-browser', 'gesperrt'],
  ['Video unavailable. The uploader has not made this video available in your country', 'gesperrt'],
  ['unable to download video data: HTTP Error 403: Forbidden', 'veraltet'],
  ['HTTP Error 429: Too Many Requests', 'netz'],
  ['HTTP Error 404: Not Found', 'weg'],
])('"%s" tells the user a reason of the kind %s', (text, art) => {
  expect(grundDeuten(`ERROR: ${text}`).grundArt).toBe(art);
});
