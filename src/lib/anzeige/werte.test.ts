/*
 * Checks how shares, gains and colours are written, including silence and unreadable colours.
 */
import { expect, test } from 'vitest';
import { hexFarbe, pegelText, prozentText } from './werte.ts';

// The gain 0.999 rounds to minus zero, whose sign must not show.
test.each([
  [prozentText(0.333), '33 %'],
  [pegelText(0.999), '0,0 dB'],
  [pegelText(0.5), '−6,0 dB'],
  [pegelText(2), '6,0 dB'],
  [pegelText(0), '−∞'],
  [hexFarbe('#aBcDeF'), '#aBcDeF'],
  [hexFarbe('#AbC'), '#AAbbCC'],
  [hexFarbe('rgba(255, 0, 16, 0.5)'), '#ff0010'],
  [hexFarbe('RGB( 1 2 3 )'), '#010203'],
  [hexFarbe('red'), '#000000'],
  [hexFarbe('rgb(kaputt)'), '#000000'],
])('a value is shown as %s', (gezeigt, text) => expect(gezeigt).toBe(text));
