/*
 * Checks what becomes of an export choice: the size of the film, its name, the subtitle files
 * beside it and the hints about it. `ersteWahl` gives the choice to begin with, `mitVorlage` and
 * `mitFormat` return changed copies, and `ausgabeformat` puts real numbers in place of `auto` and
 * 0. Where times matter, clips lie on the tracks of a new project, since picture, sound and
 * subtitles count differently towards its end.
 */
import { expect, test } from 'vitest';
import { medium } from '../../../tests/schnittplatz.ts';
import { medienClip } from '../clip/bauen.ts';
import { neuesProjekt } from '../projekt/neu.ts';
import type { Clip } from '../projekt/typen.ts';
import { untertitelClip } from '../untertitel/clip.ts';
import { untertitelLesen } from '../untertitel/lesen.ts';
import { hauptSequenzSichern } from '../zeitachse/sequenzen.ts';
import { filmlaenge } from './filmplan.ts';
import type { Vorlagenname } from './tabelle.ts';
import { ausgabeformat, ersteWahl, exportname, mitFormat, mitVorlage, untertitelNeben } from './wahl.ts';
import { bessereAufloesung, restText, schwarzAb } from './worte.ts';

// The first row has 30 fps from its preset; the others have a rate of 0 there and fall back to the
// project's 25. For `4k` the short side of 1080 becomes 2160, which doubles 1350 as well. Halves
// round up, so 1279 gives 1280 and 719 gives 720.
test.each<[string, number, number, Vorlagenname | null, string]>([
  ['the place with its shape', 1920, 1080, null, 'youtube 1920×1080 30 fps'],
  ['its own format where no place has that shape', 1080, 1080, null, 'projekt 1080×1080 25 fps'],
  ['4K of its own shape', 1080, 1350, '4k', '4k 2160×2700 25 fps'],
  ['an even size, which encoders need', 1279, 719, 'h264', 'h264 1280×720 25 fps'],
])('a project gets %s', (_, width, height, vorlage, soll) => {
  const projekt = { width, height, fps: 25, sampleRate: 48_000 };
  const erste = ersteWahl(projekt);
  const wahl = vorlage ? mitVorlage(erste, vorlage) : erste;
  const film = ausgabeformat(wahl, projekt);
  expect(`${wahl.vorlage} ${film.width}×${film.height} ${film.fps} fps`).toBe(soll);
});

test('a film is called after its project and timeline, and never by a path', () => {
  const projekt = hauptSequenzSichern(neuesProjekt('Über uns'));
  expect(exportname('', projekt)).toBe('Über uns');
  const [haupt] = projekt.sequenzen;
  expect(exportname('', { ...projekt, sequenzen: [{ ...haupt!, name: 'Kurz 1' }] })).toBe('Über uns Kurz 1');
  // The timeline's name already begins with the project's, so that isn't put before it a second
  // time.
  expect(exportname('', { ...projekt, sequenzen: [{ ...haupt!, name: 'Über uns · 9:16' }] })).toBe(
    'Über uns · 9_16',
  );
  expect(exportname('clip.MP4', projekt)).toBe('clip');
  // Separators become underscores and the leading dots go, which leaves one plain name instead of
  // a path.
  expect(exportname('../../a:b', projekt)).toBe('_.._a_b');
});

// Sound may go on for 2 s after the picture without a word: 5 is within 4 + 2, 9 is not. Subtitles
// have only 0.05 s, so one second more is enough.
test.each([
  [5, 4, null],
  [9, 4, 4],
  [4, 5, 4],
])(
  'with 4 s of picture, %d s of music and %d s of subtitles the user learns of a black end: %s',
  (musik, text, soll) => {
    const film = medium('film', 'video');
    // The music is the same video laid on `a1`: there it counts as sound and doesn't lengthen the
    // picture.
    const clip = (trackId: string, out: number) => ({
      ...medienClip({ film }, film, { trackId, start: 0 }),
      out,
    });
    const zeile = untertitelClip({ start: 0, ende: text, text: 'Ende' }, 'v2', {});
    const clips = [clip('v1', 4), clip('a1', musik), zeile];
    expect(schwarzAb({ ...neuesProjekt(), assets: { film }, clips })).toBe(soll);
  },
);

test('what is hidden, muted or switched off makes no film longer', () => {
  const film = medium('film', 'video');
  const ton = medium('ton', 'audio');
  const assets = { film, ton };
  const { tracks, ...rest } = neuesProjekt();
  const legen = (id: string, felder: Partial<Clip> = {}) => ({
    ...medienClip(assets, id === 'film' ? film : ton, { trackId: id === 'film' ? 'v1' : 'a1', start: 0 }),
    ...felder,
  });
  const zeile = { start: 20, ende: 24, text: 'Versteckt' };
  const projekt = {
    ...rest,
    assets,
    tracks: tracks.map((spur) => ({ ...spur, hidden: spur.id === 'v2' })),
    clips: [
      legen('film', { out: 5 }),
      legen('ton', { muted: true, out: 30 }),
      legen('film', { start: 40, disabled: true }),
      untertitelClip(zeile, 'v2', {}),
    ],
  };
  // Whatever is left out here would end after 5 s, so counting any of it would give more than 5 ×
  // 25 = 125 frames.
  expect(filmlaenge(projekt, 25)).toBe(125);
  expect(schwarzAb(projekt)).toBeNull();
  // A hidden track is heard all the same.
  const gehoert = legen('film', { start: 5, trackId: 'v2' });
  // The clip runs from 5 to 15 s, and 15 × 25 is 375. The subtitle on the same hidden track still
  // adds nothing.
  expect(filmlaenge({ ...projekt, clips: [...projekt.clips, gehoert] }, 25)).toBe(375);
});

test('the time that is left shows as soon as somebody can tell', () => {
  // 2 percent is below the share from which a forecast is made. 25 percent in 30 s leaves 90 s,
  // which rounds to 2 min; 50 percent in 20 s leaves another 20 s.
  expect([restText(2, 10), restText(25, 30), restText(50, 20)]).toEqual(['', 'noch 2 min', 'noch 20 s']);
});

test.each([
  [1200, 1080, null],
  [1440, 1080, 1440],
  [1080, 720, 1080],
  [3000, 2160, null],
])('from a source of %dp a film of %dp is only advised a larger size: %s', (quelle, film, soll) => {
  // A height of 4000 makes the width the short side, which is what gets compared.
  expect(bessereAufloesung(quelle, { width: film, height: 4000 })?.wert ?? null).toBe(soll);
});

test('a film after a preset for sound alone has the usual quality; one that was set stays', () => {
  const erste = ersteWahl({ width: 1920, height: 1080, fps: 25, sampleRate: 48_000 });
  // The sound preset sets `crf` to 0, which `mitFormat` replaces with 18 for a film.
  expect(mitFormat(mitVorlage(erste, 'audio'), 'h264').crf).toBe(18);
  expect(mitFormat({ ...erste, crf: 24 }, 'h265').crf).toBe(24);
});

test('subtitles come beside a film as it shows them; where it shows none, in all languages', () => {
  const leer = neuesProjekt();
  const spuren = (verborgene: string[]) =>
    leer.tracks.map((spur) => ({ ...spur, hidden: verborgene.includes(spur.id) }));
  const clips = [
    untertitelClip({ start: 1, ende: 2, text: 'Schreib <b>fett</b>\n\n5 < 6' }, 'v1', {}),
    untertitelClip({ start: 1, ende: 2.5, text: 'Привет' }, 'v2', {}),
  ];
  const dateien = (verborgene: string[]) =>
    untertitelNeben('/f/a.b.mp4', { srt: true, codec: 'h264' }, { clips, tracks: spuren(verborgene) });
  expect(dateien(['v1'])).toEqual([
    { pfad: '/f/a.b.srt', text: '1\n00:00:01,000 --> 00:00:02,500\nПривет\n' },
  ]);
  // With both tracks hidden each gives a file, and the track's short name keeps the two paths
  // apart.
  expect(dateien(['v1', 'v2']).map(({ pfad }) => pfad)).toEqual(['/f/a.b.V1.srt', '/f/a.b.V2.srt']);
  // Read again, it says what it said.
  const [erste] = dateien(['v2']);
  // The blank line inside the text is lost, because in SRT it would end the subtitle; tags and the
  // single `<` come back unchanged.
  expect(untertitelLesen(erste!.text).map(({ text }) => text)).toEqual(['Schreib <b>fett</b>\n5 < 6']);
});
