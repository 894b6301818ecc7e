import { execFileSync, spawnSync } from 'node:child_process';
import { writeFileSync } from 'node:fs';

/** Samples a second of all sound here. */
export const TAKT = 8000;
/** Frames a second of all pictures here. */
export const BILDER = 25;
/** Bars of a picture, which write its number: a tenth bit would last longer than any recording here. */
const BALKEN = 11;
const [BREITE, HOEHE] = [320, 180];

/** The same row of numbers from 0 to 1 each time. */
export function wuerfel(saat: number): () => number {
  let zustand = saat;
  return () => {
    zustand = (zustand * 1_664_525 + 1_013_904_223) % 2 ** 32;
    return zustand / 2 ** 32;
  };
}

/** Somebody who speaks from time to time: words of noise, which sound like no others. */
export function stimme(
  saat: number,
  sekunden: number,
  reden: readonly (readonly [von: number, bis: number])[],
) {
  const zufall = wuerfel(saat);
  const ton = new Float32Array(sekunden * TAKT);
  for (const [von, bis] of reden)
    for (let zeit = von; zeit < bis; ) {
      const wort = Math.min(bis - zeit, 0.15 + 0.3 * zufall());
      const laut = 0.15 + 0.25 * zufall();
      for (let i = 0; i < wort * TAKT; i++) {
        const huelle = Math.sin((Math.PI * i) / (wort * TAKT));
        ton[Math.floor(zeit * TAKT) + i] = laut * huelle * (2 * zufall() - 1);
      }
      zeit += wort + 0.03 + 0.07 * zufall();
    }
  return ton;
}

/** What a microphone hears of some voices, each as loud as it says, with its own noise. */
export function mikrofon(saat: number, stimmen: readonly (readonly [Float32Array, number])[]): Float32Array {
  const zufall = wuerfel(saat);
  return stimmen[0]![0].map((_, i) =>
    stimmen.reduce((summe, [ton, laut]) => summe + laut * ton[i]!, 0.0006 * (2 * zufall() - 1)),
  );
}

/** Writes sound as a WAV file. */
export function wavSchreiben(datei: string, ton: Float32Array): string {
  const proben = Int16Array.from(ton, (wert) => 32_767 * Math.max(-1, Math.min(1, wert)));
  const kopf = Buffer.alloc(44);
  kopf.write('RIFF').toString();
  kopf.writeUInt32LE(36 + proben.byteLength, 4);
  kopf.write('WAVEfmt ', 8);
  kopf.writeUInt32LE(16, 16);
  kopf.writeUInt16LE(1, 20);
  kopf.writeUInt16LE(1, 22);
  kopf.writeUInt32LE(TAKT, 24);
  kopf.writeUInt32LE(TAKT * 2, 28);
  kopf.writeUInt16LE(2, 32);
  kopf.writeUInt16LE(16, 34);
  kopf.write('data', 36);
  kopf.writeUInt32LE(proben.byteLength, 40);
  writeFileSync(datei, Buffer.concat([kopf, Buffer.from(proben.buffer)]));
  return datei;
}

/** Writes a video each of whose pictures shows its own number, with sound or without. */
export function filmSchreiben(datei: string, sekunden: number, ton?: string): string {
  const bilder = Buffer.alloc(sekunden * BILDER * BREITE * HOEHE);
  for (let n = 0; n < sekunden * BILDER; n++)
    for (let balken = 0; balken < BALKEN; balken++) {
      if (!((n >> balken) & 1)) continue;
      const [von, bis] = [balken, balken + 1].map((k) => Math.round((k * BREITE) / BALKEN));
      for (let y = 0; y < HOEHE; y++)
        bilder.fill(255, (n * HOEHE + y) * BREITE + von!, (n * HOEHE + y) * BREITE + bis!);
    }
  const bild = [
    '-f',
    'rawvideo',
    '-pix_fmt',
    'gray',
    '-s',
    `${BREITE}x${HOEHE}`,
    '-r',
    `${BILDER}`,
    '-i',
    '-',
  ];
  const fertig = ['-pix_fmt', 'yuv420p', '-preset', 'ultrafast', '-g', '25', ...(ton ? ['-c:a', 'aac'] : [])];
  execFileSync('ffmpeg', ['-v', 'error', '-y', ...bild, ...(ton ? ['-i', ton] : []), ...fertig, datei], {
    input: bilder,
  });
  return datei;
}

const lesen = (...argumente: string[]): Buffer =>
  spawnSync('ffmpeg', ['-v', 'error', ...argumente, '-'], { maxBuffer: 2 ** 31 - 1 }).stdout;

/** The sound of a film. */
export function tonLesen(film: string): Int16Array {
  const roh = lesen('-i', film, '-vn', '-ac', '1', '-ar', `${TAKT}`, '-f', 's16le');
  return new Int16Array(roh.buffer, roh.byteOffset, Math.floor(roh.length / 2));
}

/**
 * The number that a picture shows which lies in a film's frame, as shares of that; null where there is none. `hoehe` is where
 * to look, away from what lies over it.
 */
export function nummernLesen(
  film: string,
  { x, b, hoehe }: { x: number; b: number; hoehe: number },
): (number | null)[] {
  const roh = lesen(
    '-i',
    film,
    '-an',
    '-vf',
    `fps=${BILDER},scale=${BREITE}:${HOEHE}`,
    '-f',
    'rawvideo',
    '-pix_fmt',
    'gray',
  );
  return Array.from({ length: Math.floor(roh.length / BREITE / HOEHE) }, (_, n) => {
    let nummer = 0;
    for (let balken = 0; balken < BALKEN; balken++) {
      const spalte = Math.floor((x + (b * (balken + 0.5)) / BALKEN) * BREITE);
      const wert = roh[(n * HOEHE + Math.floor(hoehe * HOEHE)) * BREITE + spalte]!;
      if (wert > 80 && wert < 176) return null;
      if (wert >= 176) nummer |= 1 << balken;
    }
    return nummer;
  });
}

/**
 * How many seconds a stretch of a film's sound is behind a recording, and how much of it that explains. With `zweites` it is
 * what comes second: an echo tells of a microphone that is out of step.
 */
export function verzug(
  film: Int16Array,
  zeit: number,
  aufnahme: Float32Array,
  quelle: number,
  dauer = 0.4,
): { sekunden: number; anteil: number; echo: number } {
  const [von, ab, laenge] = [zeit, quelle, dauer].map((t) => Math.round(t * TAKT)) as [
    number,
    number,
    number,
  ];
  const weite = Math.round(0.3 * TAKT);
  const stueck = film.subarray(von, von + laenge);
  const norm = (liste: ArrayLike<number>, start: number) => {
    let summe = 0;
    for (let i = 0; i < laenge; i++) summe += (liste[start + i] ?? 0) ** 2;
    return Math.sqrt(summe) || 1;
  };
  const laut = norm(stueck, 0);
  const anteile: number[] = [];
  for (let spaeter = -weite; spaeter <= weite; spaeter++) {
    let summe = 0;
    for (let i = 0; i < laenge; i++) summe += stueck[i]! * (aufnahme[ab + spaeter + i] ?? 0);
    anteile.push(Math.abs(summe) / laut / norm(aufnahme, ab + spaeter));
  }
  const anteil = Math.max(...anteile);
  const bester = anteile.indexOf(anteil);
  const rand = Math.round(0.005 * TAKT);
  const echo = Math.max(...anteile.filter((_, i) => Math.abs(i - bester) > rand));
  return { sekunden: (bester - weite) / TAKT, anteil, echo };
}
