import { expect, it } from 'vitest';
import { noetigFuer, speichersatz } from './speicher.ts';

const MODELL = 'onnx-community/Qwen2.5-1.5B-Instruct';

it.each([
  [MODELL, 4.0e9],
  ['winzig-0,5b', 2.4e9],
  ['ohne-groesse', 4.0e9],
])('%s needs %d bytes', (name, bytes) => expect(noetigFuer(name)).toBeCloseTo(bytes, -3));

it('says how much is free and what would fit, unless that is too small to help', () => {
  expect(speichersatz(MODELL, 4.1e9)).toBeNull();
  expect(speichersatz(MODELL, null)).toBeNull();
  expect(speichersatz(MODELL, 0)).toContain('0.0 GB verfügbar');
  expect(speichersatz(MODELL, 2.6e9)).toBe(
    'Für das Sprachmodell ist zu wenig Arbeitsspeicher frei: 2.6 GB verfügbar, gebraucht werden rund 4.0 GB. Ein Modell bis etwa 0.6 Milliarden Parameter würde hier laufen. Die Analyse läuft ohne seine Stimme weiter.',
  );
  expect(speichersatz(MODELL, 2.1e9)).not.toContain('würde hier laufen');
});
