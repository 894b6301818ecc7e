/*
 * Has ffmpeg draw short videos whose motion follows a known formula, then compares what the three
 * measuring functions report with that formula. The last tests turn to the stage beneath them: how
 * often a range is decoded, when a run may start and which input is refused. All tests share one
 * media folder, one store of decoded ranges and one playback state, so each video needs its own
 * name and playback has to be switched off again.
 */
import { copyFileSync, writeFileSync } from 'node:fs';
import { afterAll, describe, expect, it } from 'vitest';
import { medienordner } from '../../../tests/testmedien.ts';
import { stand, wiedergabe } from '../planer.ts';
import { bewegungJeZone, bewegungsKarte, folgenSpur } from './bewegung.ts';
import { bewegungBilder } from './bilder.ts';
import { bewegungsspeicher } from './speicher.ts';

const { machen, pfad, aufraeumen } = medienordner();
afterAll(aufraeumen);

/** A 4 s video of 320 × 180 at 25 pictures a second, made from a filter graph. */
const video = (name: string, graph: string) =>
  machen(
    `${name}.mp4`,
    ...['-f', 'lavfi', '-i', graph, '-t', '4'],
    ...['-c:v', 'libx264', '-preset', 'ultrafast', '-crf', '12', '-pix_fmt', 'yuv420p'],
  );

const flaeche = 'color=0x404040:s=320x180:r=25';
/** A light square of 40 pixels whose top left corner follows the two expressions of the time t. */
const quadrat = (x: string, y: string) =>
  `${flaeche}[grund];color=0xd0d0d0:s=40x40:r=25[q];[grund][q]overlay=x='${x}':y='${y}'`;
/**
 * The whole picture for folgenSpur, which takes x and y as the corner. bewegungJeZone takes them
 * as the centre, where the same values cover only the top left quarter.
 */
const ganz = { x: 0, y: 0, b: 1, h: 1 };
const mittel = (werte: readonly number[]) => werte.reduce((s, w) => s + w, 0) / werte.length;

describe('Bewegungsmessung', () => {
  it('finds no motion in a still picture and in sensor noise, and then names the centre of the field', async () => {
    for (const datei of [
      video('still', 'testsrc2=s=320x180:r=25,trim=end_frame=1,loop=-1:1,setpts=N/25/TB'),
      video('rauschen', `${flaeche},noise=alls=6:allf=t`),
    ]) {
      const { spuren, bilder, schritt } = await folgenSpur(datei, 0, 4, [{ x: 0.5, y: 0, b: 0.5, h: 0.5 }]);
      // Four seconds at 4 samples a second are 16 samples, which leave 15 differences between
      // neighbours.
      expect([bilder, schritt]).toEqual([15, 0.25]);
      // Nothing reaches the threshold of 6, so the field's own centre stands in: columns 32 to 64
      // of 64 give exactly 0.75.
      expect(spuren[0]).toEqual({
        x: new Array(15).fill(0.75),
        y: new Array(15).fill(0.25),
        kraft: new Array(15).fill(0),
      });
    }
  });

  it('grows with the speed of a pan', async () => {
    // A grey ramp over the whole width: each pixel changes in step with the distance the camera covers.
    const schwenk = (tempo: number) =>
      video(`schwenk${tempo}`, `color=black:s=320x180:r=25,geq=lum='40+(X+${tempo}*T)/4':cb=128:cr=128`);
    const staerke = async (tempo: number) => mittel((await bewegungsKarte(schwenk(tempo), 0, 4)).karte);
    const [langsam, schnell] = [await staerke(40), await staerke(120)];
    // 40 pixels a second are 20 between two samples, so 5 of the 219 grey steps that video uses for 255.
    expect(langsam).toBeGreaterThan(5);
    // Stretched from 219 to 255 steps, those 5 become about 5.8.
    expect(langsam).toBeLessThan(7);
    expect(schnell / langsam).toBeCloseTo(3, 0);
  });

  it('follows a square along its path', async () => {
    const datei = video('pfad', quadrat('20+60*t', '70+50*sin(t*1.5)'));
    const { spuren, schritt } = await folgenSpur(datei, 1, 4, [ganz]);
    const [spur] = spuren;
    expect(spur!.x).toHaveLength(11);
    spur!.x.forEach((x, i) => {
      // Entry i compares samples i and i + 1 and is held against the later one, so the first
      // belongs to 1.25 s.
      const t = 1 + (i + 1) * schritt;
      // The last 20 is half the square, from its corner to its centre; a precision of -1 allows
      // just under 5 pixels.
      expect(x * 320, `x after ${t} s`).toBeCloseTo(20 + 60 * t + 20, -1);
      expect(spur!.y[i]! * 180, `y after ${t} s`).toBeCloseTo(70 + 50 * Math.sin(t * 1.5) + 20, -1);
    });
  });

  it('tells the zone in which something moves, and when', async () => {
    // The square swings in the right half, and only during the last two seconds.
    const datei = video('zone', quadrat('200+if(gt(t,2),30*sin(9*t),0)', '70'));
    const links = { x: 0.25, y: 0.5, b: 0.5, h: 1 };
    const rechts = { x: 0.75, y: 0.5, b: 0.5, h: 1 };
    const { werte } = await bewegungJeZone(datei, 0, 4, [links, rechts]);
    expect(Math.max(...werte[0]!)).toBeLessThan(0.5);
    // Entry 7 belongs to 2 s, where the swinging starts, and is left out of both checks.
    expect(Math.max(...werte[1]!.slice(0, 7))).toBeLessThan(0.5);
    expect(Math.min(...werte[1]!.slice(8))).toBeGreaterThan(2);

    const { karte, gb } = await bewegungsKarte(datei, 0, 4);
    const staerkste = karte.indexOf(Math.max(...karte));
    // The map runs row by row, so the remainder is the column.
    expect((staerkste % gb) / gb).toBeGreaterThan(0.5);
  });

  it('decodes a range once for all questions about it, and again when the file was replaced', async () => {
    const datei = video('einmal', quadrat('100+40*t', '70'));
    // Earlier tests have already raised this counter, so only the difference counts.
    const vorher = bewegungsspeicher.zaehlerLesen().gerechnet;
    const laeufe = () => bewegungsspeicher.zaehlerLesen().gerechnet - vorher;
    // Both starts fall into the same millisecond and both calls use the default rate and raster,
    // so the second has to join the first run while it is still going.
    await Promise.all([folgenSpur(datei, 1.0001, 3, [ganz]), bewegungJeZone(datei, 1.0004, 3, [ganz])]);
    await folgenSpur(datei, 1, 3, []);
    expect(laeufe()).toBe(1);
    // The path stays the same and only the content changes, so a store that went by path alone
    // would return the old motion.
    copyFileSync(video('anderes', quadrat('100', '70+20*t')), datei);
    await folgenSpur(datei, 1, 3, [ganz]);
    expect(laeufe()).toBe(2);
  });

  it('waits while the editor plays', async () => {
    const datei = video('spaeter', flaeche);
    // Not awaited here: the promise can't settle before playback ends.
    wiedergabe(true);
    const messung = bewegungBilder(datei, 0, 0);
    await expect.poll(stand).toMatchObject({ gesamtAktiv: 0, wartend: 1 });
    wiedergabe(false);
    // An end of 0 stands for the whole file, hence the same 15 differences as for 0 to 4 s.
    expect((await messung).bilder).toHaveLength(15);
  });

  it('starts a hair after the beginning when a slider sends a rounding error as the start', async () => {
    const datei = video('hauch', flaeche);
    // In floating point this start is about 5.6e-17, not 0.
    await expect(bewegungBilder(datei, 0.1 + 0.2 - 0.3, 2)).resolves.toMatchObject({ fps: 4 });
  });

  it('fails for a file that is no video, and for an address', async () => {
    writeFileSync(pfad('kein.mp4'), 'nur Text');
    await expect(bewegungsKarte(pfad('kein.mp4'), 0, 0)).rejects.toThrow('keine lesbare');
    await expect(bewegungsKarte('http://127.0.0.1:9/a.mp4', 0, 0)).rejects.toThrow('keine Datei');
  });
});
