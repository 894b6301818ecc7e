import { execFileSync } from 'node:child_process';
import { mkdtempSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import type { JSHandle } from 'playwright-core';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { wuerfelTextAus } from '../../src/lib/farbe/cubetext.ts';
import { korrekturBei } from '../../src/lib/farbe/korrektur.ts';
import { type Farbangaben, farbenRechnen } from '../../src/lib/farbe/prozessor.ts';
import type { Farbwuerfel } from '../../src/lib/farbe/wuerfel.ts';
import { chromaWerte } from '../../src/lib/freistellen/chromakey.ts';
import type { GradeWerte } from '../../src/lib/projekt/farbtypen.ts';
import { type Zeichenseite, zeichenseite } from '../treiber/zeichenseite.ts';

/** Colours as the graphics card computes them, beside the processor and FFmpeg. */
const B = 320;
const H = 180;

let zeichnung: Zeichenseite;
let karte: JSHandle<typeof import('../../src/zeichnen/farbe/grafikkarte.ts')>;
let rechner: JSHandle<import('../../src/zeichnen/gl/bildrechner.ts').Bildrechner>;
beforeAll(async () => {
  zeichnung = await zeichenseite();
  karte = await zeichnung.modul('zeichnen/farbe/grafikkarte.ts');
  const modul = await zeichnung.modul<typeof import('../../src/zeichnen/gl/bildrechner.ts')>(
    'zeichnen/gl/bildrechner.ts',
  );
  rechner = (await modul.evaluateHandle(({ bildrechner }) => bildrechner()!)) as typeof rechner;
});
afterAll(() => zeichnung?.beenden());

const ffmpeg = (...filter: string[]) =>
  execFileSync('ffmpeg', [
    ...[
      '-v',
      'error',
      '-f',
      'lavfi',
      '-i',
      [`testsrc2=s=${B}x${H},format=gbrp`, ...filter, 'format=rgba'].join(),
    ],
    ...['-frames:v', '1', '-f', 'rawvideo', '-'],
  ]);
const bild = ffmpeg();

async function aufKarte(auftrag: Farbangaben): Promise<Buffer> {
  const ergebnis = await karte.evaluate(
    ({ farbenAufKarte }, { rechner, pixel, auftrag, breite }) => {
      const bytes = (text: string) => Uint8Array.from(atob(text), (zeichen) => zeichen.charCodeAt(0));
      const wuerfel = (text: unknown) => text && new Float32Array(bytes(text as string).buffer);
      const daten = new Uint8ClampedArray(bytes(pixel));
      const stift = document.createElement('canvas').getContext('2d')!;
      Object.assign(stift.canvas, { width: breite, height: daten.length / breite / 4 });
      stift.putImageData(new ImageData(daten, breite), 0, 0);
      const fertig = farbenAufKarte(rechner, stift.canvas, {
        ...auftrag,
        eingang: wuerfel(auftrag.eingang) as never,
        stufen: auftrag.stufen.map((stufe) => ({
          ...stufe,
          innen: wuerfel(stufe.innen) as never,
          aussen: wuerfel(stufe.aussen) as never,
          auswahl: wuerfel(stufe.auswahl) as never,
        })),
      });
      stift.reset();
      stift.drawImage(fertig, 0, 0);
      const { data } = stift.getImageData(0, 0, breite, stift.canvas.height);
      return Array.from(data, (wert) => String.fromCharCode(wert)).join('');
    },
    {
      rechner,
      pixel: bild.toString('base64'),
      auftrag: verpackt(auftrag) as never as Farbangaben,
      breite: B,
    },
  );
  return Buffer.from(ergebnis, 'latin1');
}

const text = (wuerfel: Farbwuerfel | null) => wuerfel && Buffer.from(wuerfel.buffer).toString('base64');
const verpackt = ({ eingang, stufen, ...rest }: Farbangaben) => ({
  ...rest,
  eingang: text(eingang),
  stufen: stufen.map(({ innen, aussen, auswahl, ...stufe }) => ({
    ...stufe,
    innen: text(innen),
    aussen: text(aussen),
    auswahl: text(auswahl),
  })),
});

function aufProzessor(auftrag: Farbangaben): Uint8ClampedArray {
  const pixel = new Uint8ClampedArray(bild);
  farbenRechnen(pixel, B, H, auftrag);
  return pixel;
}

const abstaende = (a: Uint8Array | Uint8ClampedArray, b: Uint8Array | Uint8ClampedArray) => {
  let [summe, groesster] = [0, 0];
  for (let i = 0; i < a.length; i++) {
    const abstand = Math.abs(a[i]! - b[i]!);
    summe += abstand;
    groesster = Math.max(groesster, abstand);
  }
  return { mittel: summe / a.length, groesster };
};

const NICHTS: Farbangaben = { eingang: null, stufen: [], zeit: 0, chroma: null };
const nurFarbe = (innen: Farbwuerfel) => ({
  innen,
  aussen: null,
  auswahl: null,
  weich: 0,
  schaerfe: 0,
  md: 0,
  fenster: null,
});

test('a random cube gives the same colours on the graphics card, on the processor and in FFmpeg', async () => {
  const wuerfel = Float32Array.from(
    { length: 3 * 33 ** 3 },
    (_, i) => Math.abs(Math.sin(i) * 43758.5453) % 1,
  );
  const auftrag = { ...NICHTS, stufen: [nurFarbe(wuerfel)] };
  const prozessor = aufProzessor(auftrag);
  const grafik = await aufKarte(auftrag);
  expect(abstaende(grafik, prozessor).groesster).toBeLessThanOrEqual(2);

  const ordner = mkdtempSync(join(tmpdir(), 'velmo-cube-'));
  writeFileSync(join(ordner, 'a.cube'), wuerfelTextAus(wuerfel));
  const film = ffmpeg(`lut3d=file=${join(ordner, 'a.cube')}:interp=trilinear`);
  rmSync(ordner, { recursive: true });
  expect(abstaende(grafik, film).groesster).toBeLessThanOrEqual(2);
});

const BLAU = { an: true, farbton: 0.6, breite: 0.3 };
const FENSTER = { an: true, x: 0.4, y: 0.5, b: 0.5, h: 0.6, drehung: 30 };
test.each<[string, GradeWerte]>([
  ['a window', { sat: 0, fenster: FENSTER }],
  [
    'the outside of a rectangle',
    { gain: { m: 0.4 }, fenster: { ...FENSTER, form: 'rechteck', invert: true, weich: 0 } },
  ],
  ['a window or a selection', { sat: 0, fenster: FENSTER, maskeVerbund: 'oder', qualifier: BLAU }],
  ['softening', { weich: 1 }],
  ['a little softening in a window', { weich: 0.4, fenster: { ...FENSTER, b: 1, h: 1 } }],
  ['sharpening and midtone detail', { schaerfe: 0.8, md: -0.7, gamma: { m: 0.1 } }],
  ['softening of one colour', { weich: 1, md: -0.5, gamma: { m: 0.1 }, qualifier: BLAU }],
  ['the same in a window', { weich: 1, sat: 0.5, qualifier: BLAU, fenster: FENSTER }],
])('both compute alike: %s', async (_, grade) => {
  const auftrag = { ...NICHTS, stufen: korrekturBei({ grade }, 0) };
  const prozessor = aufProzessor(auftrag);
  expect(abstaende(prozessor, bild).mittel).toBeGreaterThan(1);
  const { mittel, groesster } = abstaende(await aufKarte(auftrag), prozessor);
  expect([mittel, groesster]).toEqual([
    expect.toSatisfy((wert) => wert < 0.5),
    expect.toSatisfy((wert) => wert <= 8),
  ]);
});

test.each([
  ['green', '#00f010'],
  ['blue', '#2020e0'],
])('a %s screen goes, with its shine', async (_, farbe) => {
  const chroma = {
    ...chromaWerte({ an: true, farbe, toleranz: 0.1, weichheit: 0.1, entspillen: 0.8 })!,
    nurMaske: false,
  };
  const auftrag = { ...NICHTS, chroma };
  const prozessor = aufProzessor(auftrag);
  const durchsichtig = prozessor.filter((wert, i) => i % 4 === 3 && wert === 0).length / B / H;
  expect(durchsichtig).toBeGreaterThan(0.03);
  expect(durchsichtig).toBeLessThan(0.5);
  const sichtbar = (pixel: Uint8Array | Uint8ClampedArray) =>
    Uint8Array.from(pixel, (wert, i) => (i % 4 === 3 ? wert : (wert * pixel[i - (i % 4) + 3]!) / 255));
  expect(abstaende(sichtbar(await aufKarte(auftrag)), sichtbar(prozessor)).groesster).toBeLessThanOrEqual(3);
});

test('who grades sees the picture before, half of it, or where a step acts', async () => {
  const modul =
    await zeichnung.modul<typeof import('../../src/zeichnen/clip/farben.ts')>('zeichnen/clip/farben.ts');
  const farben = await modul.evaluate(({ farben }) => {
    const stift = document.createElement('canvas').getContext('2d')!;
    Object.assign(stift.canvas, { width: 100, height: 20 });
    stift.fillStyle = '#c04020';
    stift.fillRect(0, 0, 100, 20);
    // The first step turns red to blue, and the second one acts on blue in a window on the left.
    const fenster = { an: true, form: 'rechteck', x: 0.25, b: 0.4, h: 2, weich: 0 } as const;
    const werte = { sat: 0, qualifier: { an: true, farbton: 0.66, breite: 0.3 }, fenster };
    const knoten = { id: 'k', name: '', typ: 'farbe', version: 1, aus: false, staerke: 1, raum: 'bt709' };
    const clip = {
      id: 'c',
      grade: { primaer: { farbton: -120 } },
      gradeKnoten: [{ ...knoten, werte, herkunft: { art: 'manuell' } }],
    };
    const zeigen = (ansicht: object) => {
      const farbansicht = { vorher: false, auswahl: null, geteilt: false, ...ansicht };
      const bild = { quelle: stift.canvas, masse: { b: 100, h: 20 }, ausschnitt: { x: 0, y: 0, b: 1, h: 1 } };
      const auftrag = { clip, u: 0, quellfarbe: () => undefined, farbansicht, ausschnittsmass: 100 };
      const ergebnis = farben(bild, auftrag as never);
      const probe = document.createElement('canvas').getContext('2d')!;
      probe.drawImage(ergebnis?.quelle ?? stift.canvas, 0, 0);
      return [25, 75].map((x) => [...probe.getImageData(x, 10, 1, 1).data.slice(0, 3)]);
    };
    return {
      immer: zeigen({}),
      vorher: zeigen({ vorher: true }),
      geteilt: zeigen({ geteilt: true }),
      auswahl: zeigen({ auswahl: { clipId: 'c', index: 1 } }),
    };
  });
  const rot = [192, 64, 32];
  expect(farben.vorher).toEqual([rot, rot]);
  expect(farben.geteilt).toEqual([rot, farben.immer[1]]);
  expect(farben.immer[1]![2]).toBeGreaterThan(180);
  // Grey inside the window, where the step takes the colour away.
  expect(new Set(farben.immer[0]).size).toBe(1);
  expect(farben.auswahl).toEqual([
    [255, 255, 255],
    [0, 0, 0],
  ]);
});

test('a comparison with the original also leaves out what a filter and the plain sliders do', async () => {
  const modul =
    await zeichnung.modul<typeof import('../../src/zeichnen/clip/clip.ts')>('zeichnen/clip/clip.ts');
  const bilder = await modul.evaluate(({ clipZeichnen }) => {
    const quelle = document.createElement('canvas').getContext('2d')!;
    Object.assign(quelle.canvas, { width: 100, height: 20 });
    quelle.fillStyle = '#c04020';
    quelle.fillRect(0, 0, 100, 20);
    const lage = { scale: 1, posX: 0, posY: 0, rotation: 0, opacity: 1, start: 0, in: 0, out: 5, speed: 1 };
    const clip = { id: 'c', type: 'media', ...lage, farbe: { saettigung: 0, vignette: 0.5 } };
    const zeigen = (ansicht: object) => {
      const ziel = document.createElement('canvas').getContext('2d', { willReadFrequently: true })!;
      Object.assign(ziel.canvas, { width: 100, height: 20 });
      clipZeichnen(ziel, clip as never, 1, {
        rahmen: { b: 100, h: 20 },
        arbeitsmass: 100,
        bild: () => ({ quelle: quelle.canvas, masse: { b: 100, h: 20 } }),
        durchsichtig: () => false,
        quellfarbe: () => undefined,
        farbansicht: { vorher: false, auswahl: null, geteilt: false, ungestanzt: false, ...ansicht },
      } as never);
      return [45, 55].map((x) => new Set(ziel.getImageData(x, 10, 1, 1).data.slice(0, 3)).size > 1);
    };
    return [zeigen({}), zeigen({ vorher: true }), zeigen({ geteilt: true })];
  });
  // Whether the left and the right of the picture have colour.
  expect(bilder).toEqual([
    [false, false],
    [true, true],
    [true, false],
  ]);
});

test('colours go on when the system takes the graphics card away', async () => {
  const modul = await zeichnung.modul<typeof import('../../src/zeichnen/farbe/farbrechner.ts')>(
    'zeichnen/farbe/farbrechner.ts',
  );
  const gruen = await modul.evaluate(({ farbrechner, bildGlRoh }) => {
    const stift = document.createElement('canvas').getContext('2d')!;
    stift.fillStyle = '#f00';
    stift.fillRect(0, 0, 300, 150);
    // Red and green change places.
    const innen = Float32Array.of(0, 0, 0, 0, 1, 0, 1, 0, 0, 1, 1, 0, 0, 0, 1, 0, 1, 1, 1, 0, 1, 1, 1, 1);
    const stufe = { innen, aussen: null, auswahl: null, weich: 0, schaerfe: 0, md: 0, fenster: null };
    const auftrag = { eingang: null, stufen: [stufe], zeit: 0, chroma: null };
    const karte = bildGlRoh()!;
    const flaeche = karte(stift.canvas, auftrag) as OffscreenCanvas;
    const farbe = (rechner: typeof farbrechner) => {
      const probe = document.createElement('canvas').getContext('2d')!;
      probe.drawImage(rechner(stift.canvas, auftrag), 0, 0);
      return [...probe.getImageData(5, 5, 1, 1).data];
    };
    const vorher = farbe(karte);
    flaeche.getContext('webgl2')!.getExtension('WEBGL_lose_context')!.loseContext();
    return [vorher, farbe(farbrechner), farbe(bildGlRoh()!)];
  });
  expect(gruen).toEqual(Array(3).fill([0, 255, 0, 255]));
});

test('a tile of log footage has the colours that the monitor gives it', async () => {
  const eingang =
    await zeichnung.modul<typeof import('../../src/lib/farbe/eingang.ts')>('lib/farbe/eingang.ts');
  const wuerfel =
    await zeichnung.modul<typeof import('../../src/lib/farbe/wuerfel.ts')>('lib/farbe/wuerfel.ts');
  const abstand = await eingang.evaluate(({ eingangsFilter, eingangsWuerfel }, { wuerfelAufBild }) => {
    const farbe = { transfer: 'slog3', gamut: 'sgamut3' } as never;
    const flaeche = () => {
      const stift = document.createElement('canvas').getContext('2d', { willReadFrequently: true })!;
      Object.assign(stift.canvas, { width: 3, height: 1 });
      return stift;
    };
    const [quelle, kachel] = [flaeche(), flaeche()];
    for (const [x, ton] of ['#6a7078', '#8a7060', '#56705a'].entries()) {
      quelle.fillStyle = ton;
      quelle.fillRect(x, 0, 1, 1);
    }
    kachel.filter = eingangsFilter(farbe)!;
    kachel.drawImage(quelle.canvas, 0, 0);
    const soll = quelle.getImageData(0, 0, 3, 1).data;
    const ist = kachel.getImageData(0, 0, 3, 1).data;
    wuerfelAufBild(soll, eingangsWuerfel(farbe)!);
    return Math.max(...soll.map((wert, i) => Math.abs(wert - ist[i]!)));
  }, wuerfel);
  expect(abstand).toBeLessThan(4);
});
