/*
 * Runs the key filter over two tables of fabricated key events: those it must claim for the
 * program, and those it must leave to text fields.
 */
import { expect, it } from 'vitest';
import { gehoertDemBrowser } from './tasten.ts';

/**
 * Holds just the members that the filter reads, hence the cast; 'AltGraph' sets no flag and shows
 * up only through `getModifierState`.
 */
const taste = (key: string, ...dazu: ('ctrlKey' | 'metaKey' | 'shiftKey' | 'altKey' | 'AltGraph')[]) =>
  ({
    key,
    ctrlKey: dazu.includes('ctrlKey'),
    metaKey: dazu.includes('metaKey'),
    shiftKey: dazu.includes('shiftKey'),
    altKey: dazu.includes('altKey'),
    getModifierState: (name: string) => dazu.includes(name as never),
  }) as KeyboardEvent;

// Shift narrows what counts as editing: Ctrl+C is left alone below, yet Ctrl+Shift+C is claimed
// here.
it.each([
  ...['n', 't', 'w', 'p', 'o', 's', '+', '-', '0', 'r', 'f', 'u', 'Tab'].map((key) => taste(key, 'ctrlKey')),
  ...['Delete', 'c', 'a', 'Backspace'].map((key) => taste(key, 'ctrlKey', 'shiftKey')),
  taste('z', 'ctrlKey', 'altKey'),
  taste('Escape', 'shiftKey'),
  taste('Home', 'altKey'),
  ...['F5', 'F12', 'BrowserBack', 'BrowserRefresh', 'LaunchMail'].map((key) => taste(key)),
])('the browser never acts on $key', (ereignis) => expect(gehoertDemBrowser(ereignis)).toBe(true));

// Ctrl with a capital 'A' and no Shift, as under Caps Lock, passes because letters are lowercased
// before the lookup.
it.each([
  taste('a'),
  taste('Backspace'),
  ...['c', 'v', 'z', 'A', 'ArrowLeft', 'Backspace'].map((key) => taste(key, 'ctrlKey')),
  ...['Z', 'V', 'ArrowLeft', 'End'].map((key) => taste(key, 'ctrlKey', 'shiftKey')),
  taste('Escape'),
  taste('Delete', 'shiftKey'),
  taste('@', 'ctrlKey', 'altKey', 'AltGraph'),
  taste('@', 'altKey'),
  taste('F10', 'shiftKey'),
])('typing and editing with $key stay possible', (ereignis) =>
  expect(gehoertDemBrowser(ereignis)).toBe(false),
);
