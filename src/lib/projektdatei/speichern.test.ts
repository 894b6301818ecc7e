/*
 * Checks what goes into the project file: media without their previews, and JSON that still says
 * the same after packing and unpacking. The second test edits one store again and again and saves
 * in between, so that saves following each other are covered as well.
 */
import { gunzipSync } from 'node:zlib';
import fc from 'fast-check';
import { expect, test } from 'vitest';
import { bewegteClips } from '../../../tests/bewegteclips.ts';
import { medium, schnittplatz } from '../../../tests/schnittplatz.ts';
import { neuesProjekt } from '../projekt/neu.ts';
import { projektGezippt } from './gzip.ts';
import { zumSpeichern } from './speichern.ts';

test('previews stay out of the project file and in the open project', () => {
  const film = medium('a', 'video', { thumb: 'data:', peaks: [0.5], strip: ['data:'] });
  const projekt = { ...neuesProjekt(), assets: { a: film } };
  const { peaks, strip, ...schlank } = film;
  // The strict comparison also fails on a field left behind as undefined.
  expect(zumSpeichern(projekt).assets.a).toStrictEqual({ ...schlank, thumb: null });
  expect(projekt.assets.a).toBe(film);
});

test('the JSON of a project holds what its record holds, save after save', async () => {
  const { a, store, legen } = schnittplatz();
  const geschrieben = async () => {
    const projekt = zumSpeichern(store.getState().project);
    const text = String(gunzipSync(await projektGezippt(projekt)));
    // Both sides pass through JSON, so fields that are undefined don't count as a difference.
    expect(JSON.parse(text)).toEqual(JSON.parse(JSON.stringify(projekt)));
  };
  await geschrieben();
  await fc.assert(
    fc.asyncProperty(bewegteClips, async (clip) => {
      // Umlauts, an emoji, a quote and a backslash have to survive both escaping and encoding.
      a.patchClip(legen('v1', clip.start), { ...clip, label: 'Grüße 🎬 "\\' });
      await geschrieben();
      a.undo();
      a.renameProject(clip.label);
      await geschrieben();
    }),
    { numRuns: 20 },
  );
  const { tracks, clips, transitions } = store.getState().project;
  a.formatVariante('Hochformat', { width: 1080, height: 1920 }, tracks, clips, transitions);
  await geschrieben();
});
