/*
 * Pins the title for each kind of clip and what stands in when its text or asset is missing.
 */
import { expect, test } from 'vitest';
import type { Clip } from '../../../lib/projekt/typen.ts';
import { clipTitel } from './titel.ts';

test.each([
  [{ type: 'text', text: { content: 'Zwanzig Zeichen lang und mehr' } }, 'Titel „Zwanzig Zeichen lang"'],
  [{ type: 'text' }, 'Titel „ohne Text"'],
  [{ type: 'sticker' }, 'Aufkleber'],
  [{ type: 'media', assetId: 'm' }, 'Ein ziemlich langer Dateina…'],
  [{ type: 'media', assetId: 'weg' }, 'Clip'],
] as [Clip, string][])('a clip %j is called %s', (clip, titel) => {
  // The name has 33 characters, so 27 of them and the ellipsis remain.
  const m = { name: 'Ein ziemlich langer Dateiname.mp4' } as never;
  expect(clipTitel(clip, { m })).toBe(titel);
});
