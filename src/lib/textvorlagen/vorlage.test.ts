/*
 * Takes looks of titles through templates and back into styles for frames of other sizes. Saving
 * turns the font size into a share of the shorter edge and notes that edge, from which lengths
 * such as the outline are scaled later. The tile lookup and the subtitle verdict go through the
 * same conversion, so a change to its rounding shows in their numbers too.
 */
import { expect, test } from 'vitest';
import { kachelStil } from './kachelstil.ts';
import { vorlageNach } from './tabelle.ts';
import { taugtAlsUntertitel } from './untertitel.ts';
import { vorlageAusStil, vorlageStil } from './vorlage.ts';

test('a saved look has the same size in a landscape and in a portrait frame', () => {
  const vorlage = vorlageAusStil('tv_1', 'Gelb', { content: 'Hallo', size: 54, color: '#ff0' }, 1920, 1080);
  // The share is 54 / 1080 = 0.05, and turning the frame leaves the shorter edge at 1080.
  expect(vorlageStil(vorlage, 1920, 1080).size).toBe(54);
  expect(vorlageStil(vorlage, 1080, 1920).size).toBe(54);
  expect(vorlageStil(vorlage, 3840, 2160).size).toBe(108);
});

test('a saved look keeps neither the text nor its word times', () => {
  const worte = [{ text: 'Hallo', von: 0, bis: 0.4 }];
  const vorlage = vorlageAusStil('tv_1', 'Gelb', { content: 'Hallo', worte, autoUmbruch: false }, 1920, 1080);
  // The stored false must win over the default true, so the order in which the two are merged
  // matters.
  expect(vorlage.stil).toEqual({ autoUmbruch: false });
  expect(vorlageStil(vorlage, 1920, 1080).content).toBe('Dein Text');
  // An empty text counts as given; only a missing one brings the placeholder.
  expect(vorlageStil(vorlage, 1920, 1080, '').content).toBe('');
});

test('a title looks the same at every resolution: its outline grows with it', () => {
  const sticker = vorlageNach('fx-sticker')!;
  expect(vorlageStil(sticker, 1080, 1920)).toMatchObject({ size: 130, outlineWidth: 20 });
  // 259 rather than twice 130, since the share is multiplied by the full edge before rounding.
  expect(vorlageStil(sticker, 3840, 2160)).toMatchObject({ size: 259, outlineWidth: 40 });
  // 100 / 2160 is kept as 0.0463, which gives 50.004 and so 50 at an edge of 1080.
  const eigene = vorlageAusStil('tv_1', 'Rand', { content: '', size: 100, outlineWidth: 8 }, 3840, 2160);
  expect(vorlageStil(eigene, 1920, 1080)).toMatchObject({ size: 50, outlineWidth: 4 });
});

test('a dragged tile names a template, one of the user, or an older style', () => {
  const rahmen = { width: 1280, height: 720 };
  const eigene = vorlageAusStil('tv_1', 'Rot', { content: 'Hallo', size: 72, color: '#f00' }, 1280, 720);
  const stil = (id: string) => kachelStil(id, [eigene], rahmen);
  expect(stil('sub-balken')).toMatchObject({ size: 41, content: 'Untertitel' });
  expect(stil('tv_1')).toMatchObject({ size: 72, color: '#f00', content: 'Dein Text' });
  expect(stil('schlicht-ecke')).toMatchObject({ size: 42, align: 'left', x: 0.06, y: 0.9 });
  expect(stil('weg')).toBeUndefined();
});

test.each([
  ['cap-clean', true, /^Lesbar: 5\.\d:1, getragen von einem Balken\.$/],
  ['sub-kontur', true, /^Lesbar: 21\.0:1, getragen von der Kontur\.$/],
  ['titel-gross', false, /^Weder Balken noch kräftige Kontur/],
  ['bb-schlicht', true, /^Lesbar: 1\d\.\d:1, getragen von der Kontur\.$/],
])('%s as running subtitles', (id, ok, grund) => {
  expect(taugtAlsUntertitel(vorlageNach(id)!)).toMatchObject({ ok, grund: expect.stringMatching(grund) });
});
