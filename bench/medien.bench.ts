import { execFile } from 'node:child_process';
import { mkdtemp, rm, utimes } from 'node:fs/promises';
import { availableParallelism, tmpdir } from 'node:os';
import { join } from 'node:path';
import { promisify } from 'node:util';
import { filmstrip } from '../host/medien/filmstreifen.ts';
import { probeMitBild } from '../host/medien/importprobe.ts';
import { probe } from '../host/medien/probe.ts';
import { waveform } from '../host/medien/wellenform.ts';

const starten = promisify(execFile);
const DAUER = 600;
const STUECK = 10;
const BILDER = 14;
const RUNDEN = 3;
const FOTOS = 30;

/** Ten minutes of 1080p with picture noise and sound, copied together from ten encoded seconds. */
async function filmMachen(ordner: string): Promise<string> {
  const [stueck, film] = [join(ordner, 'stueck.mp4'), join(ordner, 'film.mp4')];
  const bild = `testsrc2=s=1920x1080:r=30:d=${STUECK},noise=alls=8:allf=t`;
  const quellen = ['-f', 'lavfi', '-i', bild, '-f', 'lavfi', '-i', `sine=f=300:d=${STUECK}`];
  const form = ['-c:v', 'libx264', '-preset', 'veryfast', '-b:v', '4M', '-c:a', 'aac'];
  await starten('ffmpeg', ['-v', 'error', ...quellen, ...form, stueck]);
  const oft = String(DAUER / STUECK - 1);
  await starten('ffmpeg', ['-v', 'error', '-stream_loop', oft, '-i', stueck, '-c', 'copy', film]);
  return film;
}

/**
 * The same frames by the fastest command found: a single-threaded run for each, side by side. One run
 * with an input for each frame takes twice as long, and runs with many threads half as long again.
 */
async function bilder(film: string, ordner: string): Promise<void> {
  const zeiten = Array.from({ length: BILDER }, (_, i) => (DAUER / (BILDER + 1)) * (i + 1));
  const bild = 'ffmpeg -v error -y -threads 1 -ss {} -i "$0" -frames:v 1 -vf scale=-2:110 -q:v 4 "$1/{}.jpg"';
  const befehl = `printf '%s\\n' ${zeiten.join(' ')} | xargs -P ${availableParallelism()} -I{} ${bild}`;
  await starten('sh', ['-c', befehl, film, ordner]);
}

/** Photos as a camera of 24 million pixels takes them. */
async function fotosMachen(ordner: string): Promise<string[]> {
  const muster = join(ordner, 'foto_%02d.jpg');
  const bild = `testsrc2=s=6000x4000:r=${FOTOS}:d=1,noise=alls=10:allf=t`;
  await starten('ffmpeg', ['-v', 'error', '-f', 'lavfi', '-i', bild, '-q:v', '3', muster]);
  return Array.from({ length: FOTOS }, (_, i) => muster.replace('%02d', String(i + 1).padStart(2, '0')));
}

/** The tiles of photos alone, by as many runs side by side as the import has. */
async function kacheln(fotos: readonly string[], ordner: string): Promise<void> {
  const bild = 'ffmpeg -v error -y -i {} -frames:v 1 -vf scale=-2:320 -q:v 4 -update 1 {}.klein.jpg';
  await starten('sh', ['-c', `printf '%s\\n' "$@" | xargs -P 3 -I{} ${bild}`, ordner, ...fotos]);
}

/** Three at a time, as the editor asks for them. */
async function importieren(fotos: readonly string[]): Promise<void> {
  const offen = [...fotos];
  const naechste = async () => {
    for (let foto = offen.shift(); foto; foto = offen.shift()) await probeMitBild(foto, '');
  };
  await Promise.all([naechste(), naechste(), naechste()]);
}

async function ton(film: string, ordner: string): Promise<void> {
  const form = ['-ac', '1', '-ar', '8000', '-f', 's16le', join(ordner, 'ton.pcm')];
  await starten('ffmpeg', ['-v', 'error', '-y', '-vn', '-i', film, ...form]);
}

/** Shortest time of each in milliseconds; taken in turn, so that a busy machine slows all alike. */
async function kuerzeste(arbeiten: (() => Promise<unknown>)[]): Promise<number[]> {
  const zeiten = arbeiten.map(() => Number.POSITIVE_INFINITY);
  for (let runde = 0; runde < RUNDEN; runde++) {
    for (const [i, arbeit] of arbeiten.entries()) {
      const anfang = performance.now();
      await arbeit();
      zeiten[i] = Math.min(zeiten[i]!, performance.now() - anfang);
    }
  }
  return zeiten;
}

/** Previews of a long video against the fastest ffmpeg command lines that give the same files. */
export async function messen(): Promise<{ name: string; wert: string }[]> {
  const ordner = await mkdtemp(join(tmpdir(), 'velmo-bench-'));
  const vorher = process.env.XDG_CACHE_HOME;
  process.env.XDG_CACHE_HOME = ordner;
  try {
    const film = await filmMachen(ordner);
    await probe(film);
    let zeit = 1_000_000;
    /** A new modification time makes every cached result stale. */
    const frisch =
      (arbeit: () => Promise<unknown>, dateien: readonly string[] = [film]) =>
      async () => {
        zeit += 1;
        for (const datei of dateien) await utimes(datei, zeit, zeit);
        await arbeit();
      };

    const [streifen = 0, bilderlauf = 0] = await kuerzeste([
      frisch(() => filmstrip(film, DAUER, BILDER, 110)),
      () => bilder(film, ordner),
    ]);
    const [welle = 0, tonlauf = 0] = await kuerzeste([
      frisch(() => waveform(film, DAUER)),
      () => ton(film, ordner),
    ]);
    const fotos = await fotosMachen(ordner);
    const [fotoimport = 0, kachellauf = 0] = await kuerzeste([
      frisch(() => importieren(fotos), fotos),
      () => kacheln(fotos, ordner),
    ]);
    const zeile = (was: string, unser: number, hand: number) => ({
      name: `${was}, ${(unser / 1000).toFixed(2)} s, gegen ffmpeg von Hand`,
      wert: `${(unser / hand).toFixed(2)}-mal`,
    });
    return [
      zeile(`Filmstreifen (${BILDER} Bilder)`, streifen, bilderlauf),
      zeile('Wellenform', welle, tonlauf),
      zeile(`Import von ${FOTOS} großen Fotos`, fotoimport, kachellauf),
    ];
  } finally {
    if (vorher === undefined) delete process.env.XDG_CACHE_HOME;
    else process.env.XDG_CACHE_HOME = vorher;
    await rm(ordner, { recursive: true, force: true });
  }
}
