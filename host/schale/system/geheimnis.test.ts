/*
 * Tests encryption against keyrings in memory; a second call of geheimnisse on the same keyring
 * plays the new start, since it shares the stored key but not the cached one.
 */
import { expect, test } from 'vitest';
import { geheimnisse } from './geheimnis.ts';
import type { Schluesselbund } from './schluesselbund.ts';

/** A keyring in memory. */
function bund(behaelt = true) {
  let wert: string | null = null;
  const stellvertreter: Schluesselbund = {
    pruefen: async () => {},
    lesen: async () => wert,
    schreiben: async (neuer) => {
      // Without behaelt the write succeeds silently, so only reading back reveals the loss.
      if (behaelt) wert = neuer;
    },
  };
  return stellvertreter;
}

test('what was encrypted is readable after a new start, and nowhere else', async () => {
  const meiner = bund();
  const geheimnis = geheimnisse(meiner);
  // Side by side, and before there is any key.
  const [eins, zwei] = await Promise.all(['eins', 'zwei'].map((text) => geheimnis.verschluesseln(text)));
  const danach = geheimnisse(meiner);
  expect(await danach.entschluesseln(eins!)).toBe('eins');
  expect(await danach.entschluesseln(zwei!)).toBe('zwei');

  await expect(geheimnisse(bund()).entschluesseln(eins!)).rejects.toThrow();
  // The output is 12 bytes of nonce, 16 of tag, then the text, so the last of these 32 bytes is
  // ciphertext, and one flipped bit fails the tag check.
  eins![eins!.length - 1]! ^= 1;
  await expect(danach.entschluesseln(eins!)).rejects.toThrow();
});

test('a keyring that keeps nothing encrypts nothing', async () => {
  await expect(geheimnisse(bund(false)).verschluesseln('text')).rejects.toThrow('behält nichts');
});
