/*
 * Checks that the language of subtitles is guessed from their words when no language is passed.
 */
import { expect, test } from 'vitest';
import { medienClip } from '../clip/bauen.ts';
import { neuesProjekt } from '../projekt/neu.ts';
import type { Clip } from '../projekt/typen.ts';
import { untertitelInSprache } from './sprachen.ts';

// The German line shares no word with the clip's text, so only the lists of little words can match
// them: six hits here, nine there, all German.
test.each([
  ['Heute backen wir ein Brot, und der Teig ist schon fertig.', true],
  ['Today we bake bread, and the dough has been ready for hours.', false],
])('"%s" is in the language of other German lines: %s', (zeile, gleiche) => {
  const clip = {
    ...medienClip({}, { id: 'x' } as never, { trackId: 'v2', start: 0 }),
    istUntertitel: true,
    text: { content: 'Mein Fahrrad hat einen Platten, aber ich habe noch Flicken für den Schlauch.' },
  } as Clip;
  const gefunden = untertitelInSprache({ ...neuesProjekt(), clips: [clip] }, [zeile]);
  expect(gefunden.length > 0).toBe(gleiche);
});
