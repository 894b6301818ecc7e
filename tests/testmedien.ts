import { execFileSync } from 'node:child_process';
import { mkdtempSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';

/** Where the host looks for the places of temporary files and of its cache. */
const ORTE = ['TMPDIR', 'XDG_CACHE_HOME'];

/** A folder for one test file's media; the cache of the media services moves into it. */
export function medienordner() {
  const ordner = mkdtempSync(join(tmpdir(), 'velmo-test-medien-'));
  const vorher = ORTE.map((name) => process.env[name]);
  for (const name of ORTE) process.env[name] = ordner;

  return {
    pfad: (name: string) => join(ordner, name),

    /** Makes a file with ffmpeg and gives its path. */
    machen(name: string, ...argumente: string[]): string {
      const pfad = join(ordner, name);
      // "-update" takes a "%" in a picture's name as it is.
      const bild = /\.(jpe?g|png|webp|bmp|tiff?)$/.test(name) ? ['-frames:v', '1', '-update', '1'] : [];
      // The files are tiny, so more threads cost more than they bring.
      execFileSync('ffmpeg', ['-v', 'error', '-y', ...argumente, ...bild, '-threads', '1', pfad]);
      return pfad;
    },

    aufraeumen(): void {
      for (const [i, name] of ORTE.entries())
        if (vorher[i] === undefined) delete process.env[name];
        else process.env[name] = vorher[i];
      rmSync(ordner, { recursive: true, force: true });
    },
  };
}

/** Input arguments of a moving test picture. */
export const testbild = (groesse = '160x90', dauer = 1, rate = 25): string[] => [
  '-f',
  'lavfi',
  '-i',
  `testsrc2=s=${groesse}:d=${dauer}:r=${rate}`,
];

/** Input arguments of a steady tone. */
export const testton = (dauer = 1): string[] => ['-f', 'lavfi', '-i', `sine=f=440:d=${dauer}`];

/** Writes into a JPEG how the camera was held, as phones do: 6 means turned to the right. */
export function orientieren(jpeg: string, wert: number): void {
  const bild = readFileSync(jpeg);
  const exif = Buffer.from(
    `457869660000${'4d4d002a00000008'}${'0001011200030000000100'}0${wert}0000${'00000000'}`,
    'hex',
  );
  const kopf = Buffer.from([0xff, 0xe1, 0, exif.length + 2]);
  writeFileSync(jpeg, Buffer.concat([bild.subarray(0, 2), kopf, exif, bild.subarray(2)]));
}

/** Writes into an MP4 file that its first track, a picture, plays turned to the right. */
export function gedreht(film: string): string {
  const inhalt = readFileSync(film);
  const matrix = inhalt.indexOf('tkhd') + 44;
  for (const [i, wert] of [0, 1, 0, -1, 0].entries()) inhalt.writeInt32BE(wert * 65536, matrix + 4 * i);
  writeFileSync(film, inhalt);
  return film;
}

/** Bits of the frame number that `bildnummern` writes. */
export const NUMMERNBITS = 10;

/** Filter that writes the number of each frame along its upper edge: one dark or light field of 1/16 for a bit. */
export const bildnummern = Array.from({ length: NUMMERNBITS }, (_, bit) => {
  const feld = `drawbox=x=${bit}*iw/16:y=0:w=iw/16:h=ih/9:t=fill`;
  return `${feld}:c=black,${feld}:c=white:enable='mod(floor(n/${2 ** bit}),2)'`;
}).join(',');

/** The number that the 16 fields along the upper edge of such a frame say; those without a number are grey. */
export const bildnummer = (felder: readonly number[]): number =>
  felder.slice(0, NUMMERNBITS).reduce((summe, hell, bit) => summe + (hell > 128 ? 2 ** bit : 0), 0);
