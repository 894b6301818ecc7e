/*
 * Checks how model names find their price, how token counts become dollars before and after a
 * request, and how a day's purse reserves and books money. The price cases read the real price
 * list, so a changed price or row there changes the expected numbers. The purse gets its day as a
 * plain string and compares it only for equality, so no clock is needed.
 */
import { expect, test } from 'vitest';
import { Budget, heute } from './budget.ts';
import { kostenAus, kostenText, markenSchaetzen, preisVon, schaetzen } from './kosten.ts';

test.each([
  [' GPT-4o-Mini ', 'gpt-4o-mini'],
  ['gpt-4o-mini-2024-07-18', 'gpt-4o-mini'],
  ['gpt-4o-2024-08-06', 'gpt-4o'],
  ['gpt-4.1-nano', 'gpt-4.1'],
  ['o9-preview', undefined],
  ['', undefined],
])('the price of "%s" is that of %s', (name, zeile) => {
  expect(preisVon(name)?.modell).toBe(zeile);
});

test('an estimate reaches from a tenth of the answer to the whole of it', () => {
  // Ten characters over 3.3 make 3.03, rounded up to 4.
  expect([markenSchaetzen('zehn Buchs'), markenSchaetzen('')]).toEqual([4, 0]);
  const leer = schaetzen({ eingabeText: '', ausgabeGrenze: 256, modell: 'gpt-4o-mini' });
  expect(leer.von).toBeCloseTo(0.00001536, 12);
  expect(leer.bis).toBeCloseTo(0.0001536, 12);
  expect(schaetzen({ eingabeText: 'x', ausgabeGrenze: 256, modell: 'fremd' })).toMatchObject({
    bekannt: false,
    bis: 0,
  });
});

test('the cost follows the usage that the service reports', () => {
  const verbrauch = { input_tokens: 1000, output_tokens: 100 };
  expect(kostenAus(verbrauch, 'gpt-4o').betrag).toBeCloseTo(0.0035, 12);
  expect(kostenAus(null, 'gpt-4o')).toEqual({ betrag: 0, bekannt: true, ein: 0, aus: 0 });
});

test.each([
  [0, '0,00 $'],
  [-1, '0,00 $'],
  [Number.NaN, '0,00 $'],
  [0.004, 'unter 0,01 $'],
  [0.01, '0,01 $'],
  [1234.5, '1234,50 $'],
])('%d dollars read "%s"', (betrag, text) => {
  expect(kostenText(betrag)).toBe(text);
});

test('running requests count against the limit of the day until they are booked', () => {
  const topf = new Budget(0, 1);
  topf.buchen(0, 0.5, 'heute', false);
  topf.reservieren(0.4, 'heute');
  expect(topf.reservieren(0.2, 'heute')).toEqual({
    ok: false,
    grund: 'Die Tagesgrenze von 1.00 $ wäre überschritten (heute schon 0.50 $, reserviert 0.40 $).',
  });
  // 0.5 spent, 0.4 reserved and 0.1 more reach the limit of 1 exactly, which is still allowed; the
  // refused 0.2 reserved nothing.
  expect(topf.reservieren(0.1, 'heute').ok).toBe(true);
  expect(topf.stand('heute').freiHeute).toBe(0);
  // The omitted second argument falls back to 0, which lifts the limit of the day, hence the −1
  // below.
  topf.grenzenSetzen(0.05);
  expect(topf.reservieren(0.06, 'heute')).toEqual({
    ok: false,
    grund: 'Diese Anfrage läge über der Grenze je Anfrage (0.05 $).',
  });
  expect(topf.stand('heute').freiHeute).toBe(-1);
});

test('money for three is enough for three, and nothing of a reservation is left over', () => {
  const topf = new Budget(0, 0.3);
  // 0.1 + 0.1 + 0.1 is slightly above 0.3 in floating point; without the tolerance the third
  // request would be refused.
  expect([1, 2, 3, 4].map(() => topf.reservieren(0.1, 'heute').ok)).toEqual([true, true, true, false]);
  for (const _ of [1, 2, 3]) topf.buchen(0.1, 0.01, 'heute', false);
  expect(topf.stand('heute').reserviert).toBe(0);
});

test('what runs over midnight is booked to the new day, at its highest price when nobody knows the real one', () => {
  const topf = new Budget(0, 1);
  topf.buchen(0, 0.7, 'gestern', false);
  topf.reservieren(0.03, 'gestern');
  // The new day clears the 0.7 but keeps the reservation, which then counts as spent because the
  // real cost is unknown.
  topf.buchen(0.03, 0, 'heute', true);
  expect(topf.stand('heute')).toMatchObject({ heute: 0.03, reserviert: 0 });
  expect(heute(new Date(2026, 0, 5, 23, 59))).toBe('2026-01-05');
});
