import { expect, test } from 'vitest';
import { vorlageAusStil, vorlageStil } from './vorlage.ts';

test('a saved look has the same size in a landscape and in a portrait frame', () => {
  const vorlage = vorlageAusStil('tv_1', 'Gelb', { content: 'Hallo', size: 54, color: '#ff0' }, 1920, 1080);
  expect(vorlageStil(vorlage, 1920, 1080).size).toBe(54);
  expect(vorlageStil(vorlage, 1080, 1920).size).toBe(54);
  expect(vorlageStil(vorlage, 3840, 2160).size).toBe(108);
});

test('a saved look keeps neither the text nor its word times', () => {
  const worte = [{ text: 'Hallo', von: 0, bis: 0.4 }];
  const vorlage = vorlageAusStil('tv_1', 'Gelb', { content: 'Hallo', worte, autoUmbruch: false }, 1920, 1080);
  expect(vorlage.stil).toEqual({ autoUmbruch: false });
  expect(vorlageStil(vorlage, 1920, 1080).content).toBe('Dein Text');
  expect(vorlageStil(vorlage, 1920, 1080, '').content).toBe('');
});
