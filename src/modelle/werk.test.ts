/*
 * Checks when a failed run makes `rechenwerk` give up the graphics card, using a fake
 * `navigator.gpu` that grants a device.
 */
import { afterAll, beforeEach, expect, it, vi } from 'vitest';
import { Abgebrochen } from '../lib/abbruch.ts';

let werk: typeof import('./werk.ts');
beforeEach(async () => {
  const requestDevice = async () => ({ destroy: () => {} });
  vi.stubGlobal('navigator', { gpu: { requestAdapter: async () => ({ requestDevice }) } });
  // The module remembers the card's state in a variable; without a fresh copy, the first case's
  // failure would spill into the next ones.
  vi.resetModules();
  werk = await import('./werk.ts');
});
afterAll(() => vi.unstubAllGlobals());

it.each([
  ['a card that fails is left alone from then on', { webgpu: new Error('weg') }, 'wasm'],
  ['a cancel says nothing about the card', { webgpu: new Abgebrochen() }, 'webgpu'],
  ['nor does a model that is broken', { webgpu: new Error('kaputt'), wasm: new Error('kaputt') }, 'webgpu'],
])('%s', async (_name, fehler: Partial<Record<'webgpu' | 'wasm', Error>>, danach) => {
  expect(await werk.rechenwerk()).toBe('webgpu');
  const lauf = werk.mitRueckfall(
    'webgpu',
    async (auf) => {
      if (fehler[auf]) throw fehler[auf];
    },
    () => {},
  );
  // Two of the cases reject on purpose; only the choice made afterwards counts.
  await lauf.catch(() => {});
  expect(await werk.rechenwerk()).toBe(danach);
});
