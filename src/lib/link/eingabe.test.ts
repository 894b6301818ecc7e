/*
 * Chains the pure state changes of the panel, each taking the state that the one before returned,
 * and checks what survives a new address or an error.
 */
import { expect, test } from 'vitest';
import { getippt, istHolbar, LEERE_EINGABE, nachgesehen } from './eingabe.ts';
import type { Quellangaben } from './typen.ts';

const quelle = (titel: string) => ({ angaben: { titel } as Quellangaben, plattform: 'andere' as const });

test('a second address is never saved under the name of the first one', () => {
  const erste = nachgesehen(getippt(LEERE_EINGABE, 'https://a.de/1'), quelle('Hafen'));
  expect(erste.wunsch.name).toBe('Hafen');
  // Addresses are compared trimmed, so the trailing blank changes nothing and the name stays.
  expect(getippt(erste, 'https://a.de/1 ').wunsch.name).toBe('Hafen');
  const zweite = getippt(erste, 'https://a.de/2');
  expect(zweite).toMatchObject({ quelle: null, wunsch: { name: '' } });
  expect(nachgesehen(zweite, quelle('Berge')).wunsch.name).toBe('Berge');
});

test('what went wrong can be tried again; only a bad address can not', () => {
  const eingabe = getippt(LEERE_EINGABE, 'https://a.de/1');
  // `fehler` doesn't count for `istHolbar`; only a blank address or a `grund` blocks.
  expect(istHolbar({ ...eingabe, fehler: 'Keine Verbindung.' })).toBe(true);
  expect(istHolbar({ ...eingabe, grund: 'Das ist keine gültige Adresse.' })).toBe(false);
});
