/*
 * Checks that fehlendeModelle recognises a model by the last part of its folder's name, and counts
 * one that isn't whole as missing.
 */
import { expect, it } from 'vitest';
import { fehlendeModelle } from './bestand.ts';

const fehlen = (name: string, ganz = true) =>
  fehlendeModelle([{ name, bytes: 1, ganz }]).map(({ kennung }) => kennung);

it('a model counts wherever its folder lies, but only when it is whole', () => {
  const SPRACHE = 'onnx-community/whisper-base';
  for (const name of [SPRACHE, 'whisper-base', 'kopiert/whisper-base'])
    expect(fehlen(name)).not.toContain(SPRACHE);
  expect(fehlen(SPRACHE, false)).toContain(SPRACHE);
  // This name begins with the wanted one, so a comparison of beginnings would wrongly find the
  // model here.
  expect(fehlen('onnx-community/whisper-base_timestamped')).toContain(SPRACHE);
});
