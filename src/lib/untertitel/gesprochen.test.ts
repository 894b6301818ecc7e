/*
 * Checks the way from clips to captions: which clips are listened to, which stretches of their
 * files that gives, and where a line, kept in seconds of its file, is said in the film. Expected
 * film times follow by hand from a clip's start, in, out and speed. Loudness curves come from
 * fixed formulas, so results repeat.
 */
import { expect, it } from 'vitest';
import { medium } from '../../../tests/schnittplatz.ts';
import { neuerClip } from '../clip/bauen.ts';
import { neuesProjekt } from '../projekt/neu.ts';
import type { Clip, Projekt } from '../projekt/typen.ts';
import { tonpegel } from '../ton/pegel.ts';
import { zeilenKorrigieren } from '../wortschatz/korrektur.ts';
import { ohneDoppelte, redestuecke, redezeilen, sprechendeClips, zeilenImFilm } from './gesprochen.ts';

/**
 * Plays seconds 10 to 20 of file "a" at 0 to 10 of the film unless told otherwise. `felder` comes
 * last, so it wins over the in point and the id set here.
 */
const clip = (id: string, felder: Partial<Clip> = {}): Clip => ({
  ...neuerClip({ type: 'media', assetId: 'a', trackId: 'v1', start: 0, out: 20, label: '', color: '' }),
  in: 10,
  id,
  ...felder,
});
const zeile = (von: number, bis: number, text = 'Hallo Welt', assetId = 'a') => ({
  text,
  teile: [{ assetId, von, bis }],
});

it('lines follow their words when a clip moves, is trimmed, cut or gets faster, and go with what is gone', () => {
  const zeilen = [zeile(9, 11), zeile(12, 14), zeile(19.9, 22)];
  const zeiten = (...clips: Partial<Clip>[]) =>
    zeilenImFilm(
      zeilen,
      clips.map((felder, i) => clip(`x${i}`, felder)),
    ).map(({ von, bis }) => [von, bis]);
  // File second 10 is heard at 5, so the line from 9 to 11 loses its first half and stands at 5 to
  // 6. Of the line from 19.9 only 0.1 s is left before the out point, less than the 0.15 s that
  // count.
  expect(zeiten({ start: 5 })).toEqual([
    [5, 6],
    [7, 9],
  ]);
  expect(zeiten({ start: 30, in: 13, speed: 2 })).toEqual([[30, 30.5]]);
  expect(zeiten({ assetId: 'b' })).toEqual([]);
  // A cut leaves a line whole, also where it took a breath; both of its halves speak it when they part.
  expect(zeiten({ out: 12.9 }, { in: 13.5, start: 2.9 })).toEqual([
    [0, 1],
    [2, 3.4],
  ]);
  // The two clips share the line from 12 to 14, but 49 s lie between its halves, so it gets two
  // places.
  expect(zeiten({ in: 12, out: 13 }, { in: 13, out: 14, start: 50 })).toEqual([
    [0, 1],
    [50, 51],
  ]);
});

it('the pieces of a cut recording are heard as one, and each line knows where its files say it', () => {
  const clips = [
    clip('x', { in: 0, out: 5 }),
    clip('y', { in: 8, out: 12, start: 5 }),
    clip('z', { in: 3, out: 4, start: 9 }),
    clip('b', { in: 0, out: 2, assetId: 'b', trackId: 'v2' }),
  ];
  const stuecke = redestuecke(clips);
  expect(stuecke).toEqual([
    { assetId: 'a', von: 0, bis: 5 },
    { assetId: 'a', von: 8, bis: 12 },
    { assetId: 'b', von: 0, bis: 2 },
  ]);
  // These times count through the joined pieces: 0 to 5 is the first, 5 to 9 the second. The line
  // takes seconds 4 to 5 of the file from one, and 8 to 9 from the other.
  const zeilen = redezeilen([{ von: 4, bis: 6, text: 'Über den Schnitt' }], stuecke);
  expect(zeilen[0]!.teile).toEqual([
    { assetId: 'a', von: 4, bis: 5 },
    { assetId: 'a', von: 8, bis: 9 },
  ]);
  expect(zeilenImFilm(zeilen, clips)).toMatchObject([{ von: 4, bis: 6 }]);
});

it('what two cameras heard at the same time is one line, the same words later are another', () => {
  // File second 13 is heard at 3 in both clips: 13 - 10 for x, 2 + 13 - 12 for y. The first two
  // lines differ in their file, so the comparison shows which one stays.
  const clips = [clip('x'), clip('y', { assetId: 'b', in: 12, start: 2 })];
  const zeilen = [zeile(13, 14), zeile(13, 14, 'Hallo Welt', 'b'), zeile(18, 19, 'Tschüss')];
  expect(ohneDoppelte(zeilen, clips, { assets: {} })).toEqual([zeilen[0], zeilen[2]]);
});

it('of two microphones in one talk, the better one has the line of each sentence', () => {
  // Anna speaks for two seconds, then Ben; each microphone also hears the other one, softer. Then both at once.
  const reihe = (laut: (sekunde: number) => number) =>
    Array.from({ length: 1200 }, (_, i) => laut(i / 30) * (0.6 + 0.4 * Math.sin(i * 1.7 + i ** 2 / 90)));
  const mikro = (id: string, peaks: number[]) =>
    medium(id, 'audio', { duration: 40, peaks, pegel: tonpegel(peaks, 40) });
  const anna = (t: number) => t >= 36 || t % 4 < 2;
  const ben = (t: number) => t >= 36 || t % 4 >= 2;
  // While Anna speaks alone, a has 0.8 against 0.06 in b; while Ben does, b has 0.4 against 0.15
  // in a. From 36 s on a is louder although both speak, and still the line of b has to stay.
  const assets = {
    a: mikro(
      'a',
      reihe((t) => (anna(t) ? 0.8 : 0.15)),
    ),
    b: mikro(
      'b',
      reihe((t) => (ben(t) ? 0.4 : 0.06)),
    ),
  };
  const clips = ['a', 'b'].map((id) => clip(id, { assetId: id, trackId: id, in: 0, out: 40 }));
  const gehoert = [
    zeile(0, 1.9, 'Das Holz trocknet zwei Jahre.', 'a'),
    zeile(2.1, 3.9, 'Wo legt du es hin', 'a'),
    zeile(4, 5.8, 'In die Scheune im Dorf.', 'a'),
    zeile(8, 10.1, 'Was nimmst du für den Anfang?', 'a'),
    zeile(36, 38, 'Danke fürs Zuhören!', 'a'),
    zeile(0.1, 1.8, 'das Hols trocknet so bei Jahren', 'b'),
    zeile(2, 4, 'Wo legst du es hin?', 'b'),
    zeile(4.1, 5.8, 'Lindy Scheune Mord', 'b'),
    zeile(10, 11.8, 'Für den Anfang', 'b'),
    zeile(36, 38, 'Bis zum nächsten Mal!', 'b'),
  ];
  expect(ohneDoppelte(gehoert, clips, { assets }).map(({ text }) => text)).toEqual([
    'Das Holz trocknet zwei Jahre.',
    'Wo legst du es hin?',
    'In die Scheune im Dorf.',
    'Was nimmst du für den Anfang?',
    'Für den Anfang',
    'Danke fürs Zuhören!',
    'Bis zum nächsten Mal!',
  ]);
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
  // No selected clip is heard here, so the choice falls back to video tracks as if nothing was
  // selected.
  expect(ids('stumm')).toEqual(['frueh', 'spaet']);
  expect(ids('musik', 'stumm')).toEqual(['musik']);
});

it('of two microphones one is heard, and no music beside them', () => {
  // Runs of 7 peaks are loud or nearly silent in an irregular but repeatable pattern, like words
  // and pauses; the song below keeps one level.
  const rede = Array.from({ length: 600 }, (_, i) =>
    (Math.floor(i / 7) ** 3 * 7919) % 101 < 55 ? 0.8 : 0.01,
  );
  const peaks = { rekorder: rede, anstecker: rede.map((laut) => 0.5 * laut), lied: rede.map(() => 0.5) };
  const assets = Object.fromEntries(
    Object.entries(peaks).map(([id, peaks]) => [id, medium(id, 'audio', { duration: 20, peaks })]),
  );
  const ton = (id: string, trackId: string, felder: Partial<Clip> = {}) =>
    clip(id, { assetId: id, trackId, start: 0, in: 0, out: 20, ...felder });
  const neu = neuesProjekt('Film');
  const tracks = [...neu.tracks, { ...neu.tracks.find(({ id }) => id === 'a1')!, id: 'a3', index: 2 }];
  const ids = (...clips: Clip[]) => sprechendeClips({ tracks, assets, clips }, []).map(({ id }) => id);
  const rekorder = ton('rekorder', 'a1');
  // Longer recordings are taken first: the 20 s of rekorder cover the 15 s of anstecker, which
  // then adds nothing.
  expect(ids(ton('lied', 'a3'), ton('lied', 'a2'), ton('anstecker', 'a3', { out: 15 }), rekorder)).toEqual([
    'rekorder',
  ]);
  // What only the other one has is heard, too.
  expect(ids(ton('anstecker', 'a3'), { ...rekorder, out: 15 })).toContain('anstecker');
});

it('names are put right, also over the end of a line', () => {
  // A name split over two lines goes whole to the line where it began, and takes the comma with
  // it.
  const eintraege = [{ wort: 'Murovin', auch: ['Muro Win'] }];
  const zeilen = [{ text: 'Das ist Muro' }, { text: 'Win, ja.' }, { text: 'Muro Win!' }];
  expect(zeilenKorrigieren(zeilen, eintraege).map(({ text }) => text)).toEqual([
    'Das ist Murovin,',
    'ja.',
    'Murovin!',
  ]);
});
