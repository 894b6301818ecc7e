import { expect, it } from 'vitest';
import { medium } from '../../../tests/schnittplatz.ts';
import { neuerClip } from '../clip/bauen.ts';
import { neuesProjekt } from '../projekt/neu.ts';
import type { Clip, Projekt } from '../projekt/typen.ts';
import { zeilenKorrigieren } from '../wortschatz/korrektur.ts';
import { ohneDoppelte, sprechendeClips, zeilenImFilm } from './gesprochen.ts';

const clip = (id: string, felder: Partial<Clip> = {}): Clip => ({
  ...neuerClip({ type: 'media', assetId: 'a', trackId: 'v1', start: 0, out: 20, label: '', color: '' }),
  in: 10,
  id,
  ...felder,
});
const zeile = (clipId: string, von: number, bis: number, text = 'Hallo Welt') => ({
  ...{ clipId, assetId: 'a', von, bis, text },
});

it('lines follow their words when a clip moves, is trimmed or gets faster, and go with what is gone', () => {
  const zeilen = [zeile('x', 9, 11), zeile('x', 12, 14), zeile('x', 19.9, 22), zeile('weg', 12, 14)];
  const zeiten = (felder: Partial<Clip>) =>
    zeilenImFilm(zeilen, [clip('x', felder)]).map(({ von, bis }) => [von, bis]);
  expect(zeiten({ start: 5 })).toEqual([
    [5, 6],
    [7, 9],
  ]);
  expect(zeiten({ start: 30, in: 13, speed: 2 })).toEqual([[30, 30.5]]);
  expect(zeiten({ assetId: 'b' })).toEqual([]);
});

it('what two cameras heard at the same time is one line, the same words later are another', () => {
  const clips = [clip('x', { start: 0 }), clip('y', { start: 2, in: 12 })];
  const zeilen = [zeile('x', 13, 14), zeile('y', 13, 14), zeile('x', 18, 19, 'Tschüss')];
  expect(ohneDoppelte(zeilen, clips)).toEqual([zeilen[0], zeilen[2]]);
});

it('captions come from clips that are heard: the selected ones, else those of the film', () => {
  const leer = neuesProjekt('Film');
  const [video, ton] = (['video', 'audio'] as const).map(
    (art) => leer.tracks.find(({ kind }) => kind === art)!.id,
  );
  const clips = [
    clip('spaet', { trackId: video!, start: 50 }),
    clip('frueh', { trackId: video!, start: 0 }),
    clip('stumm', { trackId: video!, start: 20, muted: true }),
    clip('leise', { trackId: video!, start: 30, volume: 0 }),
    clip('musik', { trackId: ton!, start: 0 }),
  ];
  const projekt: Projekt = { ...leer, clips, assets: { a: medium('a', 'video') } };
  const ids = (...auswahl: string[]) => sprechendeClips(projekt, auswahl).map(({ id }) => id);
  expect(ids()).toEqual(['frueh', 'spaet']);
  expect(ids('stumm')).toEqual(['frueh', 'spaet']);
  expect(ids('musik', 'stumm')).toEqual(['musik']);
});

it('names are put right, also over the end of a line', () => {
  const eintraege = [{ wort: 'Murovin', auch: ['Muro Win'] }];
  const zeilen = [{ text: 'Das ist Muro' }, { text: 'Win, ja.' }, { text: 'Muro Win!' }];
  expect(zeilenKorrigieren(zeilen, eintraege).map(({ text }) => text)).toEqual([
    'Das ist Murovin,',
    'ja.',
    'Murovin!',
  ]);
});
