import { afterEach, beforeEach, expect, test, vi } from 'vitest';

type Log = typeof import('./fehlerlog.ts');
let log: Log;
let fenster: EventTarget;
const konsole = vi.fn();
const texte = () => log.fehlerKopie().map(({ text }) => text);

/** Gives the window an event as the browser makes it. */
const ausloesen = (art: string, felder: object) =>
  fenster.dispatchEvent(Object.assign(new Event(art), felder));

beforeEach(async () => {
  // The entries live in a module variable; without the reset, those of one test would show up in
  // the next.
  vi.resetModules();
  fenster = new EventTarget();
  vi.stubGlobal('window', fenster);
  vi.stubGlobal('console', { ...console, error: konsole.mockClear() });
  log = await import('./fehlerlog.ts');
  log.fehlerLogEinrichten();
  // The second call must change nothing, or each error would be recorded twice.
  log.fehlerLogEinrichten();
});
afterEach(() => vi.unstubAllGlobals());

test('every error that nobody caught is recorded once, with its place', () => {
  ausloesen('error', { message: 'Uncaught x', filename: 'http://127.0.0.1/assets/editor.js', lineno: 12 });
  // With no file name the message stands alone, without a place behind it.
  ausloesen('error', { message: 'Script error.', filename: '', lineno: 0 });
  ausloesen('unhandledrejection', { reason: { message: 'weg' } });
  ausloesen('unhandledrejection', { reason: undefined });
  expect(texte()).toEqual([
    'Uncaught x (editor.js:12)',
    'Script error.',
    'Promise: weg',
    'Promise: undefined',
  ]);
  expect(log.fehlerKopie()[0]?.zeit).toMatch(/^\d{1,2}:\d\d:\d\d$/);
});

test('the console keeps working, also with what can’t be recorded', () => {
  const fehler = new Error('kaputt');
  const kreis: Record<string, unknown> = {};
  kreis.selbst = kreis;
  // The circular object makes `JSON.stringify` throw and the empty string leaves nothing to note,
  // so one of three calls is recorded, yet all three reach the console.
  for (const werte of [['Beim Laden:', fehler, { a: 1 }], [kreis], ['']]) console.error(...werte);
  expect(texte()).toEqual([`Beim Laden: ${fehler.stack} {"a":1}`]);
  expect(konsole.mock.calls).toEqual([['Beim Laden:', fehler, { a: 1 }], [kreis], ['']]);
});

test('the last sixty errors stay, each cut to a length that fits into a report', () => {
  // Makes 61 entries, so number 0 drops out; "1 " and 1498 x fill the 1500 characters.
  for (let i = 0; i <= 60; i++) log.fehlerMerken(`${i} `.padEnd(2000, 'x'));
  const kopie = log.fehlerKopie();
  expect(kopie).toHaveLength(60);
  expect(kopie[0]?.text).toMatch(/^1 x{1498}$/);
});
