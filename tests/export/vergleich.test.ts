import { execFileSync } from 'node:child_process';
import { mkdirSync, readFileSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import type { JSHandle } from 'playwright-core';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { beilagenAnlegen, beilagenOrdner } from '../../host/export/beilagen.ts';
import { malerAnmelden } from '../../host/export/maler.ts';
import { brauchtMaler } from '../../src/lib/export/malauftrag.ts';
import type { Clipbeilage } from '../../src/lib/export/nutzlast.ts';
import type { MaskenAlpha } from '../../src/lib/freistellen/maske.ts';
import { neuesProjekt, vorgabeEinstellungen } from '../../src/lib/projekt/neu.ts';
import type { Clip, Projekt } from '../../src/lib/projekt/typen.ts';
import { exportiert, medienAus } from '../exportprobe.ts';
import { medienordner } from '../testmedien.ts';
import { type Zeichenseite, zeichenseite } from '../treiber/zeichenseite.ts';
import { FAELLE, ZUFALLSFAELLE } from './vergleichsfaelle.ts';

/** The film that an export writes beside the pictures that the monitor draws, over everything that it can draw. */
const B = 320;
const H = 180;
/** Few, since each frame of the film costs time, and what moves is further off when it comes too late or too early. */
const FPS = 10;
/** Frames of each case that are compared. */
const FRAMES = [1, 5, 8];
const ALLE = [...ZUFALLSFAELLE, ...FAELLE];

const medien = medienordner();
let seite: Zeichenseite | undefined;
afterAll(async () => {
  await seite?.beenden();
  medien.aufraeumen();
});

/** A soft picture that stands still, so that only the drawing is compared, not the codec. */
const bild = (groesse: string) => [
  '-f',
  'lavfi',
  '-i',
  `testsrc2=s=${groesse}:r=30,trim=end_frame=1,format=gbrp,gblur=sigma=6,lutrgb=r=30+val*0.75:g=30+val*0.75:b=30+val*0.75,loop=-1:1,trim=end_frame=90`,
];
const TAGS = 'setparams=colorspace=bt709:color_primaries=bt709:color_trc=bt709:range=tv';
const video = (matrix: string, angaben: string) => [
  '-vf',
  `scale=out_color_matrix=${matrix}:out_range=tv:flags=accurate_rnd+full_chroma_int,format=yuv420p,${angaben}`,
  ...['-c:v', 'libx264', '-crf', '1', '-pix_fmt', 'yuv420p'],
];

let projekt: Projekt;
let film: Buffer;
let monitor: JSHandle<(zeit: number) => string>;
beforeAll(async () => {
  const assets = await medienAus({
    video: medien.machen('video.mp4', ...bild('640x360'), ...video('bt709', TAGS)),
    // As old recorders left it: wide pixels, and no word about its colours.
    pal: medien.machen('pal.mp4', ...bild('720x576'), ...video('smpte170m', 'setsar=64/45')),
    film: medien.machen('film.png', ...bild('640x360')),
    hochkant: medien.machen('hochkant.png', ...bild('360x640')),
    foto: medien.machen('foto.jpg', ...bild('640x480'), '-q:v', '1'),
    schild: medien.machen('schild.png', '-f', 'lavfi', '-i', 'color=0xE04020@0.9:s=160x90,format=rgba'),
    gruen: medien.machen(
      'gruen.png',
      ...['-f', 'lavfi', '-i', 'color=0x00b140:s=320x180,format=gbrp,drawbox=100:40:80:100:0xd08060:fill'],
    ),
    logo: medien.machen(
      'logo.png',
      '-f',
      'lavfi',
      '-i',
      "color=black:s=320x180,format=gbrap,geq=r=255:g='255*X/W':b='255*Y/H':a='255*lt(hypot(X-W/2,Y-H/2),80)*(0.4+0.6*gt(Y,H/2))',format=rgba",
    ),
  });
  assets.log = {
    ...assets.film!,
    id: 'log',
    farbe: { ...assets.film!.farbe!, transfer: 'slog3', vonHand: true },
  };
  const clips = ALLE.flatMap((fall, i) => fall.clips.map((clip) => ({ ...clip, start: clip.start + i })));
  projekt = {
    ...neuesProjekt(),
    settings: { ...vorgabeEinstellungen(), width: B, height: H, fps: FPS },
    assets,
    clips,
    transitions: ALLE.flatMap(({ transitions = [] }) => transitions),
  };
  projekt.tracks = [0, 1, 2].map((index) => ({ ...projekt.tracks[0]!, id: `v${index}`, index }));

  seite = await zeichenseite();
  const adressen = Object.values(assets).map(({ id, path, kind, width, height }) => ({
    id,
    kind,
    masse: { b: width, h: height },
    url: `data:${kind === 'video' ? 'video/mp4' : 'image/png'};base64,${readFileSync(path).toString('base64')}`,
  }));
  const zeichnen =
    await seite.modul<typeof import('../../src/zeichnen/clip/film.ts')>('zeichnen/clip/film.ts');
  const masken = await seite.modul<typeof import('../../src/zeichnen/masken/freistellen.ts')>(
    'zeichnen/masken/freistellen.ts',
  );
  monitor = await zeichnen.evaluateHandle(
    async ({ filmZeichnen }, { projekt, adressen, masken }) => {
      const bilder = new Map<string, { quelle: CanvasImageSource; masse: { b: number; h: number } }>();
      for (const { id, kind, masse, url } of adressen) {
        const quelle = document.createElement(kind === 'video' ? 'video' : 'img');
        quelle.src = url;
        await new Promise((fertig, scheitern) => {
          quelle.addEventListener(kind === 'video' ? 'loadeddata' : 'load', fertig);
          quelle.addEventListener('error', () => scheitern(new Error(id)));
        });
        if (quelle instanceof HTMLVideoElement) {
          // Only a picture that was jumped to can be drawn for sure.
          quelle.currentTime = 1;
          await new Promise((fertig) => quelle.addEventListener('seeked', fertig));
        }
        bilder.set(id, { quelle, masse });
      }
      const subjekte = new Map<string, MaskenAlpha | null>();
      for (const clip of projekt.clips.filter(({ kiMaske }) => kiMaske)) {
        const { quelle, masse } = bilder.get(clip.assetId!)!;
        subjekte.set(clip.id, await masken.freistellen(clip, quelle, masse));
      }
      const stift = document.createElement('canvas').getContext('2d', { willReadFrequently: true })!;
      Object.assign(stift.canvas, { width: projekt.settings.width, height: projekt.settings.height });
      return (zeit: number) => {
        stift.reset();
        filmZeichnen(stift, projekt, zeit, {
          bild: ({ assetId }) => bilder.get(assetId ?? '') ?? null,
          subjekt: ({ id }) => subjekte.get(id) ?? null,
          arbeitsmass: 4000,
        });
        const { data } = stift.getImageData(0, 0, stift.canvas.width, stift.canvas.height);
        let text = '';
        for (let i = 0; i < data.length; i += 4)
          text += String.fromCharCode(data[i]!, data[i + 1]!, data[i + 2]!);
        return text;
      };
    },
    { projekt, adressen, masken },
  );

  const ordner = await beilagenAnlegen();
  const beilagen: Record<string, Clipbeilage> = {};
  const fuerFilm =
    await seite.modul<typeof import('../../src/zeichnen/clip/fuerfilm.ts')>('zeichnen/clip/fuerfilm.ts');
  /** Keeps pictures of a clip as the program does. */
  const ablegen = (clip: Clip, bilder: readonly string[]) => {
    const bewegt = bilder.length > 1;
    const datei = bewegt ? clip.id : `${clip.id}.png`;
    const ziel = join(beilagenOrdner(ordner), datei);
    if (bewegt) mkdirSync(ziel);
    for (const [k, png] of bilder.entries())
      writeFileSync(
        bewegt ? join(ziel, `${String(k).padStart(5, '0')}.png`) : ziel,
        Buffer.from(png.slice(png.indexOf(',') + 1), 'base64'),
      );
    return { datei, ...(bewegt && { fps: FPS }) };
  };
  for (const clip of clips.filter(({ type }) => type !== 'media')) {
    const { kasten, bilder } = await fuerFilm.evaluate(
      async ({ titelfolge }, { clip, settings }) => {
        const { kasten, anzahl, bild } = await titelfolge(clip, settings, settings);
        return { kasten, bilder: Array.from({ length: anzahl }, (_, i) => bild(i)) };
      },
      { clip, settings: projekt.settings },
    );
    beilagen[clip.id] = { bild: { ...ablegen(clip, bilder), kasten } };
  }
  for (const clip of clips.filter(
    (clip) => clip.type === 'media' && clip.masken && !brauchtMaler(clip, assets[clip.assetId!]),
  )) {
    const { width: b, height: h } = assets[clip.assetId!]!;
    const bilder = await fuerFilm.evaluate(
      ({ maskenfolge }, { clip, masse, fps }) => {
        const { anzahl, bild } = maskenfolge(clip, masse, fps);
        return Array.from({ length: anzahl }, (_, i) => bild(i));
      },
      { clip, masse: { b, h }, fps: FPS },
    );
    beilagen[clip.id] = { deckung: ablegen(clip, bilder) };
  }

  const fertigstellen = await seite.modul<typeof import('../../src/zeichnen/clip/fertigstellen.ts')>(
    'zeichnen/clip/fertigstellen.ts',
  );
  malerAnmelden(async (auftrag, { naechstes, ablegen }) => {
    for (const zeit of auftrag.zeiten) {
      const roh = Buffer.from((await naechstes())!).toString('latin1');
      const fertig = await fertigstellen.evaluate(
        async ({ bildFertigstellen }, { roh, zeit, auftrag }) => {
          const bytes = Uint8Array.from(roh, (zeichen) => zeichen.charCodeAt(0));
          const bild = await bildFertigstellen(bytes.buffer, zeit, auftrag);
          return Array.from(bild, (wert) => String.fromCharCode(wert)).join('');
        },
        { roh, zeit, auftrag },
      );
      await ablegen(Buffer.from(fertig, 'latin1'));
    }
  });

  const output = { path: medien.pfad('aus.mp4'), crf: 1, width: B, height: H, fps: FPS };
  await exportiert({ ...projekt, output, ordner, beilagen });
  const wahl = FRAMES.map((frame) => `eq(mod(n,${FPS}),${frame})`).join('+');
  film = execFileSync(
    'ffmpeg',
    [
      '-v',
      'error',
      '-i',
      output.path,
      '-vf',
      `select='${wahl}',scale=flags=accurate_rnd+full_chroma_int,format=rgb24`,
      '-fps_mode',
      'passthrough',
      '-f',
      'rawvideo',
      '-',
    ],
    { maxBuffer: 1 << 30 },
  );
});

const helligkeit = (rgb: Buffer, i: number) => 0.2126 * rgb[i]! + 0.7152 * rgb[i + 1]! + 0.0722 * rgb[i + 2]!;

test.each(ALLE.map(({ name }, i) => [name, i] as const))('%s', async (name, i) => {
  const groesse = 3 * B * H;
  const abweichungen: number[] = [];
  let deutliche = 0;
  for (const [k, frame] of FRAMES.entries()) {
    const soll = Buffer.from(
      await monitor.evaluate((zeichne, zeit) => zeichne(zeit), i + frame / FPS),
      'latin1',
    );
    const ist = film.subarray((FRAMES.length * i + k) * groesse, (FRAMES.length * i + k + 1) * groesse);
    abweichungen.push(soll.reduce((summe, wert, j) => summe + Math.abs(wert - ist[j]!), 0) / groesse);
    for (let j = 0; j < groesse; j += 3)
      if (Math.abs(helligkeit(soll, j) - helligkeit(ist, j)) > 20) deutliche += 1;
    if (process.env.VERGLEICH && abweichungen.at(-1)! > 1.3) {
      const ppm = (bytes: Buffer) => Buffer.concat([Buffer.from(`P6 ${B} ${H} 255\n`), bytes]);
      writeFileSync(join(process.env.VERGLEICH, `${i}-${frame}-soll.ppm`), ppm(soll));
      writeFileSync(join(process.env.VERGLEICH, `${i}-${frame}-ist.ppm`), ppm(ist));
    }
  }
  if (process.env.VERGLEICH)
    console.log(`ABW ${i} ${name} ${abweichungen.map((wert) => wert.toFixed(2)).join(' ')}`);
  const { toleranz = 2, umriss } = ALLE[i]!;
  expect(Math.max(...abweichungen)).toBeLessThan(toleranz);
  if (umriss) expect(deutliche).toBe(0);
});
