import { expect, it } from 'vitest';
import { freierSpeicher, noetigFuer, speichersatz } from './speicher.ts';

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

const RECHNER = { '/proc/meminfo': 'MemTotal: 16000000 kB\nMemAvailable:    8000000 kB' };
const neu = (max: string, belegt: number) => ({
  ...RECHNER,
  '/sys/fs/cgroup/memory.max': max,
  '/sys/fs/cgroup/memory.current': String(belegt),
  '/sys/fs/cgroup/memory.stat': 'anon 5\ninactive_file 1000000000',
});
const alt = (grenze: number) => ({
  ...RECHNER,
  '/proc/self/cgroup': '4:memory:/kasten',
  '/sys/fs/cgroup/memory/kasten/memory.limit_in_bytes': String(grenze),
  '/sys/fs/cgroup/memory/kasten/memory.usage_in_bytes': '1000000000',
});

it.each<[string, Record<string, string>, number]>([
  ['without a container', RECHNER, 8.192e9],
  ['in one without a limit', neu('max', 5e9), 8.192e9],
  ['in one whose cache can go', neu('4000000000', 3e9), 2e9],
  ['in one that is full', neu('4000000000', 5e9), 0],
  ['in an old one', alt(3e9), 2e9],
  ['in an old one without a limit', alt(9e18), 8.192e9],
])('free memory %s', (_, dateien, frei) => {
  expect(freierSpeicher((pfad) => dateien[pfad] ?? null)).toBe(frei);
});
