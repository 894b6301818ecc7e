/*
 * Checks how stereo sound is judged, as two separate sides or as one common sound, and what
 * follows from it. Generated tones of 300 Hz on the left and 500 Hz on the right stand for two
 * speakers. The last test decodes both the playback copy and the film's sound and compares the
 * levels per side.
 */
import { execFileSync } from 'node:child_process';
import { afterAll, expect, test } from 'vitest';
import { neuerClip } from '../../../src/lib/clip/bauen.ts';
import { neuesProjekt } from '../../../src/lib/projekt/neu.ts';
import { medium } from '../../../tests/schnittplatz.ts';
import { medienordner } from '../../../tests/testmedien.ts';
import { tonSchreiben } from '../../export/ton/filmton.ts';
import { proxy } from '../arbeitskopie.ts';
import { tonseiten } from './seiten.ts';

const medien = medienordner();
afterAll(medien.aufraeumen);

/**
 * Heard in full as two stretches of 12 s, which makes 96 windows, well above the 24 that must have
 * one side alone.
 */
const DAUER = 24;
/** A tone on each side, each for some of every four seconds. */
const machen = (name: string, links: string, rechts: string) =>
  medien.machen(
    `${name}.wav`,
    ...['-f', 'lavfi', '-i'],
    `aevalsrc='0.3*sin(2*PI*300*t)*(${links})|0.3*sin(2*PI*500*t)*(${rechts})':d=${DAUER}:s=48000`,
  );
const ERST = 'lt(mod(t,4),1.8)';
/**
 * Starts 0.2 s after `ERST` has ended, so the two never sound together.
 */
const DANN = 'gt(mod(t,4),2)';

/** Loudest sample of each side in the first and the second half of each four seconds. */
function pegel(...eingabe: string[]): number[] {
  const roh = execFileSync(
    'ffmpeg',
    ['-v', 'error', ...eingabe, '-f', 'f32le', '-ac', '2', '-ar', '8000', '-'],
    {
      maxBuffer: 2 ** 24,
    },
  );
  const laut = [0, 0, 0, 0];
  for (let i = 0; i < roh.length / 8; i++)
    for (const seite of [0, 1]) {
      // Slots are left and right of the first half, then left and right of the second: frame 20000
      // lies at 2.5 s and goes to 2 or 3.
      const stelle = 2 * Number((i / 8000) % 4 >= 2) + seite;
      laut[stelle] = Math.max(laut[stelle]!, Math.abs(roh.readFloatLE(8 * i + 4 * seite)));
    }
  return laut;
}

// Crosstalk at a tenth still leaves one side 10 times as loud, above the factor of 4 that counts
// as alone. In the music the sides differ by 2 at most, and silence has no window loud enough to
// count.
test.each([
  ['two people, each on a side', ERST, DANN, 'getrennt'],
  ['two people who hear each other a little', `${ERST}+0.1*${DANN}`, `${DANN}+0.1*${ERST}`, 'getrennt'],
  ['one microphone on one side', ERST, '0', 'getrennt'],
  ['music', '1', '0.5+0.5*lt(mod(t,2),1)', 'gemeinsam'],
  ['silence', '0', '0', 'gemeinsam'],
])('%s', async (name, links, rechts, seiten) => {
  expect(await tonseiten(machen(name, links, rechts))).toBe(seiten);
});

test('both people are heard on both sides, in the copy that the monitor plays as in the film', async () => {
  const path = machen('Gespräch', ERST, DANN);
  const kopie = await proxy(path, 'audio', async () => 2 ** 33);
  const projekt = neuesProjekt();
  const film = medien.pfad('film.ton');
  const clip = neuerClip({
    ...{ type: 'media', assetId: 'a', trackId: 'a1', label: '', color: '' },
    ...{ start: 0, in: 0, out: DAUER },
  });
  const nutzlast = {
    ...projekt,
    ...{ assets: { a: medium('a', 'audio', { path }) }, clips: [clip], ordner: '', beilagen: {} },
    output: { path: '', codec: 'audio', width: 320, height: 180, fps: 30 } as const,
  };
  const arbeit = { signal: new AbortController().signal, melden() {} };
  await tonSchreiben(nutzlast, film, ['-f', 'f32le', '-ac', '2'], arbeit);
  // The source itself would give about 0.3, 0, 0, 0.3. Halving each voice while mixing would give
  // 0.15, outside the tolerance of 0.05.
  const voll = Array(4).fill(expect.closeTo(0.3, 1));
  expect(pegel('-i', kopie)).toEqual(voll);
  // The film's sound is raw samples without a header, so format, rate and channels have to be
  // named in front of `-i`.
  expect(pegel('-f', 'f32le', '-ar', '48000', '-ac', '2', '-i', film)).toEqual(voll);
});
