/*
 * Checks which track `spurFinden` gives a clip, first on small timelines with a known answer, then
 * with random batches. Each search also enters its result into the occupancy, so a case either
 * builds a fresh one or searches the same one again on purpose, to see that the second clip makes
 * way for the first. New tracks gather in `neue`, and `mitNeuenSpuren` gives them their final
 * numbers. Two short tests cover how times and places are written.
 */
import fc from 'fast-check';
import { describe, expect, test } from 'vitest';
import { zufallszahl } from '../../../tests/zufallszahl.ts';
import type { Clip, Spur } from '../projekt/typen.ts';
import {
  type Belegung,
  belegen,
  belegungVon,
  mitNeuenSpuren,
  type Platzanfrage,
  spurFinden,
  spurNeu,
} from './platzierung.ts';
import { platzierungText, zeitMinSek } from './zeittext.ts';

const spur = (id: string, index: number, rest: Partial<Spur> = {}): Spur => ({
  id,
  index,
  kind: 'video',
  name: `Video ${index + 1}`,
  height: 64,
  muted: false,
  hidden: false,
  locked: false,
  ...rest,
});

/**
 * Enters bare stretches without clips, so these occupancies know no titles, mattes or subtitles.
 */
function belegung(tracks: Spur[], ...belegt: [spurId: string, start: number, ende: number][]): Belegung {
  const leer = belegungVon({ tracks, clips: [] });
  for (const spanne of belegt) belegen(leer, ...spanne);
  return leer;
}

describe('a clip gets', () => {
  const unten = spur('unten', 0);
  const mitte = spur('mitte', 1);
  const oben = spur('oben', 2);
  test.each([
    ['the wished track when it is free', belegung([unten, mitte]), 'unten', 'wunsch'],
    [
      'the wished track when a clip there ends 5 ms late',
      belegung([unten], ['unten', 5, 10.005]),
      'unten',
      'wunsch',
    ],
    [
      'the next one up when a clip there ends 20 ms late',
      belegung([unten, mitte], ['unten', 5, 10.02]),
      'mitte',
      'ausgewichen',
    ],
    [
      'no hidden and no locked track',
      belegung([spur('unten', 0, { hidden: true }), spur('x', 1, { locked: true }), oben]),
      'oben',
      'ausgewichen',
    ],
  ])('%s', (_, frei, spurId, grund) => {
    // The clip wants 10 to 15 s, and a track is asked only about 10.01 to 14.99. A clip that ends
    // at 10.005 is therefore not in the way, while one that ends at 10.02 is.
    const platz = spurFinden(frei, { art: 'video', wunschSpur: 'unten', start: 10, dauer: 5 });
    expect(platz).toMatchObject({ spurId, grund, neu: false });
  });

  test('no track for music, unless it was meant for one', () => {
    const tracks = ['Audio 1', 'Musik', 'Musik 2'].map((name, i) => spur(name, i, { kind: 'audio', name }));
    for (const [wunschSpur, neu] of [
      ['Audio 1', true],
      ['Musik', false],
    ] as const) {
      // The wished track is taken, so the clip has to look further up. The list `tracks` can serve
      // both rounds, since `belegungVon` copies it before new tracks are added.
      const frei = belegung(tracks, [wunschSpur, 0, 9]);
      expect(spurFinden(frei, { art: 'audio', wunschSpur, start: 0, dauer: 5 }).neu).toBe(neu);
    }
  });

  test('a new track rather than one below the wished one', () => {
    // The wished track is locked and nothing lies above it. The lower one is free, but a clip
    // there could disappear behind others.
    const frei = belegung([unten, { ...mitte, locked: true }]);
    const platz = spurFinden(frei, { art: 'video', wunschSpur: 'mitte', start: 12, dauer: 4 });
    expect(platz).toMatchObject({ neu: true, grund: 'neu', name: 'V3' });
    expect(frei.neue.map(({ id, index }) => ({ id, index }))).toEqual([{ id: platz.spurId, index: 2 }]);
    expect(platzierungText(platz, 'video')).toBe('0:12,0 · 4,0 s · Neue Videospur V3');
  });
});

describe('a film that finds no room stays under the titles there', () => {
  const schrift = spur('schrift', 1);
  const titel = { id: 't', type: 'text', trackId: 'schrift', start: 8, in: 0, out: 4, speed: 1 } as Clip;
  // Runs from 5 to 15 s and so blocks the wished track, while the title stands from 8 to 12 s.
  const film = { ...titel, id: 'f', type: 'media', trackId: 'unten', start: 5, out: 10 } as Clip;
  const anfrage = { art: 'video', wunschSpur: 'unten', start: 10, dauer: 5, film: true } as const;
  // Builds a new occupancy for each call, so no earlier search takes up room.
  const wohin = (tracks: Spur[], rest: Partial<Platzanfrage>) =>
    spurFinden(belegungVon({ tracks, clips: [film, titel] }), { ...anfrage, ...rest }).spurId;

  test('on a new track between both, though there is a free one above', () => {
    const tracks = [spur('unten', 0), schrift, spur('oben', 2)];
    const frei = belegungVon({ tracks, clips: [film, titel] });
    // The title's track at 1 is the upper limit, so the first new track gets the index (0 + 1) / 2
    // = 0.5. The second search finds that one taken and gets (0.5 + 1) / 2 = 0.75.
    const erste = spurFinden(frei, anfrage);
    const zweite = spurFinden(frei, anfrage);
    const folge = frei.tracks.toSorted((a, b) => a.index - b.index).map(({ id }) => id);
    expect(folge).toEqual(['unten', erste.spurId, zweite.spurId, 'schrift', 'oben']);
    // Fractions among the new indexes make the video tracks count anew from 0, in the same order.
    const nummern = new Map(mitNeuenSpuren(tracks, frei.neue).map(({ id, index }) => [id, index]));
    expect(folge.map((id) => nummern.get(id))).toEqual([0, 1, 2, 3, 4]);
  });

  test('unless they stand at another time', () => {
    // From 12 s on the title is over. Its track sets no limit then and is free itself.
    expect(wohin([spur('unten', 0), schrift], { start: 12, dauer: 2 })).toBe('schrift');
  });

  test('while a title goes over them', () => {
    // Without `film` there is no upper limit, so the search passes the taken track of the title.
    expect(wohin([spur('unten', 0), schrift, spur('oben', 2)], { film: false })).toBe('oben');
  });
});

test('no title lands between subtitles, which themselves go on beside others of their track', () => {
  const tracks = ['film', 'deutsch', 'titel'].map((id, i) => spur(id, i));
  const zeile = { trackId: 'deutsch', istUntertitel: true, type: 'text', start: 0, in: 0, out: 2, speed: 1 };
  const belegt = () => belegungVon({ tracks, clips: [zeile as Clip] });
  const wunsch = { art: 'video', wunschSpur: null, start: 5, dauer: 1 } as const;
  const wo = (anfrage: Platzanfrage, frei: Belegung) => {
    // The film's track is filled for a minute, else it would be the lowest free one and win in the
    // first two cases.
    belegen(frei, 'film', 0, 60);
    return spurFinden(frei, anfrage).spurId;
  };
  // The track with subtitles is free at 5 s, yet it is passed over because it holds a language.
  // Subtitles may join it, and so may a clip that wishes for it by name, since a wished track is
  // only asked whether it is free.
  expect(wo(wunsch, belegt())).toBe('titel');
  expect(wo({ ...wunsch, untertitel: true }, belegt())).toBe('deutsch');
  expect(wo({ ...wunsch, wunschSpur: 'deutsch' }, belegt())).toBe('deutsch');
});

test('a clip on a hidden track stays there, and where it must make way it stays hidden', () => {
  const spuren = [spur('unten', 0), spur('weg', 1, { hidden: true }), spur('oben', 2)];
  const anfrage = { art: 'video', wunschSpur: 'weg', start: 10, dauer: 5 } as const;
  const verschoben = { ...anfrage, eigeneSpur: 'weg' };
  expect(spurFinden(belegung(spuren), verschoben).spurId).toBe('weg');
  // The wished track is hidden but not the clip's own, so the clip counts as visible and goes on
  // to the next visible track.
  expect(spurFinden(belegung(spuren), { ...anfrage, eigeneSpur: 'unten' }).spurId).toBe('oben');

  const besetzt = belegung(spuren, ['weg', 0, 20]);
  // The track above is free but visible, and moving there would bring the clip into the film. A
  // new hidden one is made instead.
  expect(spurFinden(besetzt, verschoben).neu).toBe(true);
  expect(besetzt.neue).toMatchObject([{ hidden: true }]);
});

test('after a removal a new track repeats neither a name nor a place', () => {
  // Two tracks are left, so counting starts at 3. That name is taken and 4 is next, while the
  // index follows the highest one, 2.
  expect(spurNeu([spur('a', 0), spur('c', 2)], 'video')).toMatchObject({ name: 'Video 4', index: 3 });
});

test('a time never reads as 60 seconds', () => {
  // At one decimal 59.97 becomes 60.0, which has to carry over into the minutes. A time before the
  // start reads as zero.
  expect([65.25, 59.97, 9.97, 125, -3].map(zeitMinSek)).toEqual([
    '1:05,3',
    '1:00,0',
    '0:10,0',
    '2:05,0',
    '0:00,0',
  ]);
});

test('clips placed in one batch never overlap by more than the tolerance', () => {
  const anfrage = fc.record({
    art: fc.constantFrom('video' as const, 'audio' as const),
    wunschSpur: fc.constantFrom('a', 'b', 'c', null),
    start: zufallszahl(-2, 20),
    dauer: zufallszahl(0, 6),
  });
  fc.assert(
    fc.property(fc.array(anfrage, { maxLength: 25 }), (anfragen) => {
      // One occupancy serves the whole batch, so later wishes meet the earlier clips. A wish for a
      // track of the other kind counts as none, and one for the locked track has to go elsewhere.
      const frei = belegung([spur('a', 0), spur('b', 1, { locked: true }), spur('c', 0, { kind: 'audio' })]);
      const plaetze = anfragen.map((eine) => {
        const platz = spurFinden(frei, eine);
        expect(frei.tracks.find((s) => s.id === platz.spurId)).toMatchObject({
          kind: eine.art,
          locked: false,
        });
        // Taken from the answer, not from the wish: a start below 0 becomes 0, and a length of 0
        // is raised to the shortest one allowed.
        return { ...platz, ende: platz.start + platz.dauer };
      });
      for (const [i, x] of plaetze.entries()) {
        for (const y of plaetze.slice(i + 1)) {
          if (x.spurId !== y.spurId) continue;
          // The earlier end minus the later start is the overlap, negative for clips that lie
          // apart. The bit above 0.01 leaves room for rounding.
          expect(Math.min(x.ende, y.ende) - Math.max(x.start, y.start)).toBeLessThanOrEqual(0.0100001);
        }
      }
    }),
  );
});
