import { expect, test } from 'vitest';
import { zeitraster } from './flaeche.ts';

test.each([
  { dauer: 3, breite: 900, texte: ['0.0s', '0.5s', '1.0s', '1.5s', '2.0s', '2.5s', '3.0s'] },
  { dauer: 45, breite: 900, texte: ['0s', '10s', '20s', '30s', '40s'] },
  { dauer: 3600, breite: 900, texte: ['0s', '300s', '600s'] },
  { dauer: 10, breite: 320, texte: ['0s', '5s', '10s'] },
])('a clip of $dauer s on $breite px has lines that can be read', ({ dauer, breite, texte }) => {
  const raster = zeitraster({ dauer, breite, hoehe: 190 }).map(({ text }) => text);
  expect(raster.slice(0, texte.length)).toEqual(texte);
});
