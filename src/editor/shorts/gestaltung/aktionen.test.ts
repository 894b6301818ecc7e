/*
 * Checks that choosing layouts changes no window for good: after a tour through several layouts
 * and back to the first, the positions and sizes must equal those before.
 */
import { expect, test } from 'vitest';
import { medium } from '../../../../tests/schnittplatz.ts';
import { editorStore } from '../../store/store.ts';
import { setShortsEntwurf, shortsStore } from '../entwurf.ts';
import { studioquelle, studiozonen } from '../quelle.ts';
import { layoutWaehlen } from './aktionen.ts';

/**
 * Compares geometry alone; ids and names of the zones stay out of it.
 */
const fenster = () =>
  studiozonen(shortsStore.getState(), studioquelle()!).map(({ x, y, b, h }) => [x, y, b, h]);

test('whoever tries one layout after another finds the windows where he had set them', () => {
  const { newProject, addAsset, addClip } = editorStore.getState();
  newProject();
  addAsset(medium('vortrag', 'video', { width: 1920, height: 1080 }));
  addClip('vortrag', null, 0);
  const zone = (id: string, x: number) => ({ id, name: id, x, y: 0.5, b: 0.4, h: 0.6 });
  // First without zones, where the windows come from the layout, then with two set by hand.
  for (const zonen of [[], [zone('a', 0.25), zone('b', 0.8)]]) {
    setShortsEntwurf({ layout: 'gestapelt', zonen });
    const gesetzt = fenster();
    for (const layout of ['solo', 'einpassen', 'vier', 'bildschirm', 'gestapelt'] as const)
      layoutWaehlen(layout);
    expect(fenster()).toEqual(gesetzt);
  }
});
