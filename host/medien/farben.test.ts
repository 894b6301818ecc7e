/*
 * Checks that one known colour looks the same in a thumbnail, a filmstrip frame, a filter check
 * picture and the working copy. ffmpeg writes small films or photos whose stored values are
 * calculated here, the media functions turn them into pictures, and ffmpeg reads back one pixel
 * from each for comparison. Because the expected values come from separate arithmetic, an error in
 * the tested colour conversion can't cancel itself out. The tests share one media folder, which is
 * cleared up at the end.
 */
import { execFileSync } from 'node:child_process';
import { readFileSync, writeFileSync } from 'node:fs';
import { afterAll, expect, it } from 'vitest';
import { medienordner } from '../../tests/testmedien.ts';
import { proxy } from './arbeitskopie.ts';
import { filmstripBereich } from './filmstreifen.ts';
import { filterBild } from './filterbild.ts';
import { thumbnail } from './vorschau.ts';

const medien = medienordner();
const { machen, pfad } = medien;
afterAll(medien.aufraeumen);

const GRUEN = [31, 180, 47];

/** Pictures filled with the green as a matrix and a range write it, computed here and not by ffmpeg. */
function flaeche(groesse: string, [kr, kb]: [number, number], voll = false): string[] {
  // With the HD weights the green has y = 0.544. Limited range makes that lum = 16 + 219 · 0.544 =
  // 135, with cb = 85 and cr = 68; full range gives lum = 139.
  const [r = 0, g = 0, b = 0] = GRUEN.map((wert) => wert / 255);
  const y = kr * r + (1 - kr - kb) * g + kb * b;
  const [hub, fuss, farbhub] = voll ? [255, 0, 255] : [219, 16, 224];
  const [lum, cb, cr] = [
    fuss + hub * y,
    128 + (farbhub * (b - y)) / (2 * (1 - kb)),
    128 + (farbhub * (r - y)) / (2 * (1 - kr)),
  ].map(Math.round);
  return ['-f', 'lavfi', '-i', `color=s=${groesse}:r=10:d=0.5,geq=lum=${lum}:cb=${cb}:cr=${cr}`];
}
const HD: [number, number] = [0.2126, 0.0722];
const SD: [number, number] = [0.299, 0.114];

/** The colour in the middle of a picture, decoded as its own tags say. */
function farbe(datei: string): number[] {
  // `crop` without a position takes the centre, away from blurred edges. The exact scaler flags
  // keep rounding in this measurement from using up the tolerance of 3.
  const punkt = 'crop=2:2,scale=flags=accurate_rnd+full_chroma_int,format=rgb24';
  const aus = ['-frames:v', '1', '-vf', punkt, '-f', 'rawvideo', '-'];
  // The 2 × 2 pixels arrive as twelve bytes, of which the first three are one pixel's red, green
  // and blue.
  return [...execFileSync('ffmpeg', ['-v', 'error', '-i', datei, ...aus]).subarray(0, 3)];
}

function bildfarbe(daten: string | null): number[] {
  // Each call overwrites the same file. That works because `farbe` runs synchronously and has read
  // it before the next picture is written. A null becomes the text "null", whose few decoded bytes
  // are no picture, so ffmpeg fails and the test with it.
  writeFileSync(pfad('bild'), Buffer.from(String(daten).replace(/^.*,/, ''), 'base64'));
  return farbe(pfad('bild'));
}

/** Matches a colour that nobody could tell from this one. */
const umgeben = (farbton: number[]) =>
  farbton.map((soll) => expect.toSatisfy((ist: number) => Math.abs(ist - soll) <= 3, `${soll} ± 3`));

async function ueberall(datei: string) {
  // Two frames are asked of the first 0.4 seconds, and the first one stands for the strip.
  const [streifen = null] = await filmstripBereich(datei, 0, 0.4, 2);
  return {
    bild: bildfarbe(await thumbnail(datei, 0)),
    streifen: bildfarbe(streifen),
    pruefbild: bildfarbe(await filterBild(datei, 0, 480, ['hqdn3d=0:0:0:0'])),
    kopie: farbe(await proxy(datei, 'video', async () => 2 ** 33)),
  };
}

/**
 * Nearly lossless, so that compression hardly moves the colour within its tolerance.
 */
const gut = ['-c:v', 'libx264', '-crf', '4'];
/** Says what the colours are without changing them. */
const tags = (matrix: string, bereich = 'tv') => [
  '-vf',
  `setparams=colorspace=${matrix}:color_primaries=${matrix}:color_trc=${matrix}:range=${bereich}`,
];

// Sources are functions, so each film is only made when its own test runs.
it.each<[string, () => string]>([
  ['HD without tags', () => machen('hd.mp4', ...flaeche('1280x720', HD), ...gut)],
  ['HD with tags', () => machen('hd709.mp4', ...flaeche('1280x720', HD), ...gut, ...tags('bt709'))],
  ['SD without tags', () => machen('sd.mp4', ...flaeche('640x360', SD), ...gut)],
  ['SD of a European camera', () => machen('pal.mp4', ...flaeche('720x576', SD), ...gut, ...tags('bt470bg'))],
  [
    'the full range of a phone',
    () => machen('voll.mp4', ...flaeche('1280x720', HD, true), ...gut, ...tags('bt709', 'pc')),
  ],
  [
    'a recording of a browser, whose decoder names other colours than the file',
    () => machen('vp8.webm', ...flaeche('1280x720', HD, true), '-b:v', '9M', ...tags('bt709', 'pc')),
  ],
  ['ProRes', () => machen('prores.mov', ...flaeche('1280x720', HD), '-c:v', 'prores_ks')],
  [
    'RGB',
    () =>
      machen('rgb.mov', '-f', 'lavfi', '-i', 'color=s=1280x720:d=0.5,geq=r=31:g=180:b=47', '-c:v', 'qtrle'),
  ],
])('shows the colours of %s as they are meant', async (_was, quelle) => {
  // Three steps either way are narrow enough to expose a wrong matrix: the HD values 135, 85, 68
  // decoded with the SD weights give about 43, 204, 52 in place of 31, 180, 47.
  const nahe = umgeben(GRUEN);
  expect(await ueberall(quelle())).toEqual({ bild: nahe, streifen: nahe, pruefbild: nahe, kopie: nahe });
});

it('leaves the brightness of a noise check picture to nobody', async () => {
  const film = machen('gamma.mp4', ...flaeche('1280x720', HD), ...gut, ...tags('bt709'));
  // Chunk names stand uncompressed in a PNG, so a plain byte search finds the mark.
  const png = Buffer.from((await filterBild(film, 0, 480, ['hqdn3d=0:0:0:0'])).replace(/^.*,/, ''), 'base64');
  // Browsers brighten a picture by the gamma that is noted in it.
  expect(png.includes('gAMA')).toBe(false);
});

it('never shows the hidden colours of a transparent picture', async () => {
  // Alpha is set to 0 while the red stays stored beneath it, and qtrle keeps both.
  const unsichtbar = ['-f', 'lavfi', '-i', 'color=red:s=64x36:d=0.2,format=rgba,colorchannelmixer=aa=0'];
  const ton = bildfarbe(await thumbnail(machen('unsichtbar.mov', ...unsichtbar, '-c:v', 'qtrle'), 0));
  // Any grey passes, from black to white, since its channels lie close together. The hidden red
  // would give a spread of about 255.
  expect(Math.max(...ton) - Math.min(...ton)).toBeLessThan(50);
});

it('brings the colours of HDR to every screen alike', async () => {
  // Only the transfer tag changes; the stored values are the same as for the ordinary HD film.
  const hlg = [
    '-vf',
    'setparams=color_trc=arib-std-b67',
    '-c:v',
    'libx265',
    '-x265-params',
    'log-level=none',
  ];
  const farben = await ueberall(machen('hlg.mp4', ...flaeche('1280x720', HD), ...hlg));
  // Tone mapping leaves no fixed RGB value to expect, so the working copy is the measure for the
  // other three.
  const nahe = umgeben(farben.kopie);
  expect(farben).toEqual({ bild: nahe, streifen: nahe, pruefbild: nahe, kopie: nahe });
});

/** Writes into a JPEG that its colours are those of "Display P3", as phones do. */
function alsP3(jpeg: string): string {
  const farborte = [
    [0.5151, 0.2412, -0.0011],
    [0.292, 0.6922, 0.0419],
    [0.1571, 0.0666, 0.7841],
  ];
  // Header, tag count, three table entries of 12 bytes and three values of 20 bytes: 228 in all.
  const icc = Buffer.alloc(128 + 4 + 3 * 12 + 3 * 20);
  icc.write('acsp', 36);
  icc.writeUInt32BE(3, 128);
  for (const [i, name] of ['rXYZ', 'gXYZ', 'bXYZ'].entries()) {
    // The values begin behind the table, at 128 + 4 + 36 = 168, then at 188 and 208.
    const ab = 168 + 20 * i;
    icc.write(name, 132 + 12 * i);
    icc.writeUInt32BE(ab, 136 + 12 * i);
    // Numbers are signed with 16 binary places, 8 bytes into their entry: 0.5151 becomes 33758 and
    // -0.0011 becomes -72.
    for (const [k, wert] of farborte[i]!.entries())
      icc.writeInt32BE(Math.round(wert * 65536), ab + 8 + 4 * k);
  }
  const inhalt = Buffer.concat([Buffer.from('ICC_PROFILE\0\u0001\u0001', 'latin1'), icc]);
  const bild = readFileSync(jpeg);
  // The segment length counts its own two bytes: 14 + 228 + 2 = 244. It still fits the low byte,
  // which is why the high one can be a fixed 0.
  const kopf = Buffer.from([0xff, 0xe2, 0, inhalt.length + 2]);
  // The profile goes right behind the two bytes that start a JPEG.
  writeFileSync(jpeg, Buffer.concat([bild.subarray(0, 2), kopf, inhalt, bild.subarray(2)]));
  return jpeg;
}

it('shows the colours of a phone’s photo, which go beyond those of a screen', async () => {
  const foto = machen('foto.jpg', '-f', 'lavfi', '-i', 'color=0xCD4D34:s=320x180', '-q:v', '1');
  expect(bildfarbe(await thumbnail(foto, 0))).toEqual(umgeben([205, 77, 52]));
  // What a browser makes of it.
  const p3 = alsP3(machen('p3.jpg', '-i', foto, '-q:v', '1'));
  const [r = 0, g = 0, b = 0] = bildfarbe(await thumbnail(p3, 0));
  // Had the profile been ignored, 205, 77, 52 would lie about 25 away and fail.
  expect(Math.hypot(r - 222, g - 64, b - 39)).toBeLessThan(10);
});
