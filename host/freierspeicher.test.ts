/*
 * Feeds invented system files and a sample of vm_stat output to the memory readers and compares
 * the bytes they report.
 */
import { expect, it } from 'vitest';
import { freiAufMac, freierSpeicher } from './freierspeicher.ts';

/**
 * 8000000 kB times 1024 gives the 8.192e9 bytes expected wherever no container sets a lower limit.
 */
const RECHNER = { '/proc/meminfo': 'MemTotal: 16000000 kB\nMemAvailable:    8000000 kB' };
/**
 * Inactive file cache comes off the usage: with 3e9 used, 4e9 - (3e9 - 1e9) leaves 2e9, and with
 * 5e9 used nothing is left.
 */
const neu = (max: string, belegt: number) => ({
  ...RECHNER,
  '/sys/fs/cgroup/memory.max': max,
  '/sys/fs/cgroup/memory.current': String(belegt),
  '/sys/fs/cgroup/memory.stat': 'anon 5\ninactive_file 1000000000',
});
/**
 * There is no memory.stat here, so the usage counts in full: 3e9 - 1e9 = 2e9.
 */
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

it('counts on macOS what can be given back at once', () => {
  const vmStat = `Mach Virtual Memory Statistics: (page size of 16384 bytes)
Pages free:                                3000.
Pages active:                            400000.
Pages inactive:                          390000.
Pages speculative:                         7000.
Pages wired down:                        150000.
`;
  // Only the 3000 free, 390000 inactive and 7000 speculative pages are added up.
  expect(freiAufMac(vmStat)).toBe(400_000 * 16_384);
  expect(freiAufMac('')).toBeNull();
});
