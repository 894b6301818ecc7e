/*
 * Has ffmpeg generate short sounds from formulas, so that level, pitch and timing are known
 * beforehand, and compares them with what `tonProfil` and `lautheit` measure. The two differ on a
 * file without sound: the profile fails, the loudness is null. The generated files are cleared
 * away after the last test.
 */
import { afterAll, describe, expect, it } from 'vitest';
import { medienordner } from '../../../tests/testmedien.ts';
import { lautheit } from './lautheit.ts';
import { tonProfil } from './tonprofil.ts';

const { machen, aufraeumen } = medienordner();
afterAll(aufraeumen);

/** A sound of that many seconds whose samples follow an expression of the time t. */
const ton = (name: string, welle: string, sekunden: number) =>
  machen(name, '-f', 'lavfi', '-i', `aevalsrc='${welle}':d=${sekunden}:s=48000`);
const stummesVideo = () => machen('stumm.mp4', '-f', 'lavfi', '-i', 'color=red:s=64x36:d=1');

describe('tonProfil', () => {
  it('measures loudness, peak, sign changes and pitch of each window', async () => {
    // Window 2 lies in the tone of 200 Hz, window 6 in the silent second, and window 10 in the
    // quieter tone of 294 Hz.
    const datei = ton('stufen.wav', '(0.5*lt(t,1)+0.1*gte(t,2))*sin(2*PI*(200+94*gte(t,2))*t)', 3);
    const { schritt, rms, spitze, zcr, f0 } = await tonProfil(datei, 0, 0);
    expect([schritt, rms.length, spitze.length, zcr.length, f0.length]).toEqual([0.25, 12, 12, 12, 12]);
    expect(rms[2]).toBeCloseTo(0.5 / Math.SQRT2, 2);
    expect(spitze[2]).toBeCloseTo(0.5, 2);
    // A sine changes its sign twice per period. One change more or less in a window shifts the
    // value by 4, which the tolerance of 5 allows.
    expect(zcr[2]).toBeCloseTo(400, -1);
    expect(f0[2]).toBeCloseTo(200, 0);
    expect([rms[6], spitze[6], f0[6]]).toEqual([0, 0, 0]);
    expect(f0[10]).toBeCloseTo(294, 0);
  });

  it('keeps a rest of more than a third of a window', async () => {
    const datei = ton('lang.wav', '0.3*sin(2*PI*200*t)', 3);
    const anzahl = async (bis: number) => (await tonProfil(datei, 1, bis)).f0.length;
    // The rest of 0.1 s holds 1600 samples, more than a third of 4000, and becomes a fifth window;
    // 0.05 s holds only 800 and is dropped.
    expect([await anzahl(2), await anzahl(2.1), await anzahl(2.05)]).toEqual([4, 5, 4]);
  });

  it('says how far its windows really lie apart when the asked ones are too short', async () => {
    const datei = ton('fein.wav', '0.3*sin(2*PI*200*t)', 1);
    // 0.005 s would be 80 samples and is raised to 160, so the step is 0.01 s. Handing back the
    // asked length would make this product 0.5.
    const { schritt, rms } = await tonProfil(datei, 0, 0, 0.005);
    expect(schritt * rms.length).toBeCloseTo(1, 2);
  });

  it('counts from the start of the file when its sound begins later than its picture', async () => {
    const spaet = machen(
      'spaet.mp4',
      ...['-f', 'lavfi', '-i', 'color=red:s=64x36:d=3'],
      ...['-itsoffset', '1', '-i', ton('eins.wav', '0.3*sin(2*PI*200*t)', 2)],
    );
    const { rms } = await tonProfil(spaet, 0, 0);
    // One second of delay fills four windows of 0.25 s, 0 to 3.
    expect(rms.findIndex((wert) => wert > 0.1)).toBe(4);
  });

  it('fails on a file without sound', async () => {
    await expect(tonProfil(stummesVideo(), 0, 0)).rejects.toThrow('FFmpeg: ');
  });
});

describe('lautheit', () => {
  it('measures the loudness of a tone and of a quieter range', async () => {
    // From second 2 on the amplitude is a tenth, which is 20 dB less: -9.1 becomes -29.1.
    const datei = ton('laut.wav', '0.5*sin(2*PI*1000*t)*(1-0.9*gte(t,2))', 4);
    // A mono sine of 1 kHz reads 3 LU less than its peak.
    const laut = await lautheit(datei, 0, 2);
    expect(laut?.lufs).toBeCloseTo(-9.1, 0);
    expect(laut?.spitze).toBeCloseTo(-6, 0);
    expect(laut?.stumm).toBe(false);
    expect((await lautheit(datei, 2, 4))?.lufs).toBeCloseTo(-29.1, 0);
  });

  it('tells a silent track from none and from a sound too short to measure', async () => {
    expect(await lautheit(ton('still.wav', '0', 1))).toMatchObject({ lufs: -70, stumm: true, spitze: null });
    // Too short for a loudness value, but its peak of about -2 dBFS proves that there is sound, so
    // it must not count as silent.
    expect(await lautheit(ton('knall.wav', '0.8*sin(2*PI*500*t)', 0.2))).toMatchObject({
      lufs: null,
      stumm: false,
    });
    expect(await lautheit(stummesVideo())).toBeNull();
  });

  it('fails on what is no media file instead of calling it silent', async () => {
    // The source text of this test serves as the file that is no medium.
    await expect(lautheit(import.meta.filename)).rejects.toThrow();
  });
});
