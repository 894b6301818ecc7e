/*
 * Guards the subscription in entwurf.ts: a new project resets what belongs to the recording, here
 * the chosen source and the highlights, while a setting such as the layout survives.
 */
import { expect, test } from 'vitest';
import { editorStore } from '../store/store.ts';
import { setShortsEntwurf, shortsStore } from './entwurf.ts';

test('another project takes nothing over that was found in the former one’s recordings; settings stay', () => {
  const vorschlag = { id: 'hl_0_0', von: 1, bis: 20, punkte: 90, grund: '', text: '', quellSignatur: 'a' };
  setShortsEntwurf({ layout: 'gestapelt', quelleClipId: 'c_1', highlights: [vorschlag] });
  editorStore.getState().newProject();
  expect(shortsStore.getState()).toMatchObject({
    layout: 'gestapelt',
    quelleClipId: null,
    highlights: null,
  });
});
