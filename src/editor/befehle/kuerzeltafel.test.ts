/*
 * Flattens the blocks of the shortcut table into one object from text to keys and checks some of
 * its lines.
 */
import { expect, test } from 'vitest';
import { kuerzelTafel } from './kuerzeltafel.ts';

test('the shortcut table names the keys that the commands really have', () => {
  const zeilen = Object.fromEntries(
    kuerzelTafel().flatMap((block) => block.zeilen.map(({ text, tasten }) => [text, tasten])),
  );
  // Compares only the lines named here, so the table may gain others without breaking this test.
  expect(zeilen).toMatchObject({
    'Abspielen / Anhalten': 'Leertaste',
    'Eine Sekunde zurück / vor': 'Umschalt + ← →',
    'Alle Spuren teilen': 'Strg + Umschalt + B',
    'Auto-Schnitt': 'Strg + Umschalt + A',
    'Kopieren / Ausschneiden / Einfügen': 'Strg + C / X / V',
    'Timeline zoomen': 'Strg + + / −',
    // Named by the menu alone.
    Speichern: 'Strg + S',
  });
});
