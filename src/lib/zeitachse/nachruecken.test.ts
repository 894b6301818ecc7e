/*
 * Runs random films through `ersetzen` and checks that what is left of them still meets. `filmAus`
 * turns lengths and gaps into a project; a test then replaces clips there by nothing, by pieces or
 * by a copy at another tempo, and `gesetzPruefen` compares which second of its file a track plays
 * before and after. Where an old moment has to be found now is worked out by the test itself,
 * apart from `ersetzen`. That function may add up lost time as it goes, so it must be asked once
 * per step, in rising order.
 */
import fc from 'fast-check';
import { expect, test } from 'vitest';
import { medium } from '../../../tests/schnittplatz.ts';
import { neuerClip } from '../clip/bauen.ts';
import { clipStuecke } from '../clip/stuecke.ts';
import { neuesProjekt } from '../projekt/neu.ts';
import type { Clip, Projekt } from '../projekt/typen.ts';
import { clipEnde } from '../tempo/dauer.ts';
import { quellZeitBei } from '../tempo/zeiten.ts';
import { ersetzen } from './nachruecken.ts';
import { spurNeu } from './platzierung.ts';

/** Seconds of the grid on which everything in these films begins and ends. */
const RASTER = 0.25;

/** A track as lengths in steps of the grid, and gaps before the clips. */
const spur = fc.array(
  fc.record({
    abstand: fc.constantFrom(0, 0, 0, 1, 8),
    dauer: fc.integer({ min: 2, max: 30 }),
    art: fc.constantFrom('media', 'media', 'media', 'text'),
    weg: fc.constantFrom(false, false, true),
  }),
  { maxLength: 7 },
);

/**
 * Three video tracks and one for sound. Every clip plays seconds that no other one plays, of a file of its own that nobody
 * has heard yet.
 */
function filmAus(
  spuren: readonly (typeof spur extends fc.Arbitrary<infer S> ? S : never)[],
  gesperrt: number,
) {
  const leer = neuesProjekt();
  const alle = [...leer.tracks, spurNeu(leer.tracks, 'video')];
  // The place in this list is what `gesperrt` and `nummer` refer to, so the track for sound has to
  // stay last, at 3. A `gesperrt` of -1, or of 4 and more, locks nothing.
  const tracks = ['v1', 'v2', alle.at(-1)!.id, 'a1'].map((id, i) => ({
    ...alle.find((eine) => eine.id === id)!,
    locked: i === gesperrt,
  }));
  const weg = new Set<string>();
  const clips = spuren.flatMap((inhalt, nummer) => {
    let start = 0;
    return inhalt.map(({ abstand, dauer, art, weg: geht }, i) => {
      const type = nummer === 3 || art === 'media' ? 'media' : 'text';
      // The second clip of the third track starts at second 3100 of its file. Clips last at most
      // 30 * 0.25 = 7.5 s, far less than the 100 between two starts, so an equal second before and
      // after means the same clip.
      const quelle = type === 'media' ? 1000 * (nummer + 1) + 100 * i : 0;
      const clip: Clip = {
        ...neuerClip({
          type,
          trackId: tracks[nummer]!.id,
          start: start + abstand * RASTER,
          out: quelle + dauer * RASTER,
          label: '',
          color: '#fff',
        }),
        assetId: type === 'media' ? `datei${quelle}` : null,
        in: quelle,
      };
      start = clipEnde(clip);
      // Only media on unlocked tracks are marked for deletion. Titles play no second of a file, so
      // their loss wouldn't show in the comparison.
      if (geht && type === 'media' && nummer !== gesperrt) weg.add(clip.id);
      return clip;
    });
  });
  const projekt: Projekt = {
    ...leer,
    tracks,
    clips,
    assets: Object.fromEntries(
      clips.flatMap(({ assetId }) =>
        assetId ? [[assetId, medium(assetId, 'video', { duration: 9000 })]] : [],
      ),
    ),
  };
  return { projekt, weg };
}

const clipBei = ({ clips }: Projekt, spurId: string, zeit: number) =>
  clips.find((clip) => clip.trackId === spurId && clip.start <= zeit && zeit < clipEnde(clip));

/** The second of its file that a track plays at a time. */
function bild(projekt: Projekt, spurId: string, zeit: number): number | null {
  const clip = clipBei(projekt, spurId, zeit);
  // Null stands for a gap as well as for a title, so only what plays a file is compared.
  return clip?.type === 'media' ? quellZeitBei(clip, zeit - clip.start) : null;
}

/** Looks at the middle of each step of the film, and at when `wohin` says that it is to be seen now, if it still is. */
function gesetzPruefen(
  vorher: Projekt,
  nachher: Projekt,
  wohin: (zeit: number) => number | null,
  weg = new Set<string>(),
) {
  const ende = Math.max(0, ...vorher.clips.map(clipEnde));
  // The old clips begin and end on the grid. Samples at 0.125, 0.375 and so on never hit an edge,
  // where rounding would decide which clip is meant.
  for (let zeit = RASTER / 2; zeit < ende; zeit += RASTER) {
    // This must come before anything is skipped, and only once per step, since `ohneZeiten` counts
    // on with each call.
    const neu = wohin(zeit);
    if (neu === null) continue;
    for (const { id, locked } of vorher.tracks) {
      const soll = weg.has(clipBei(vorher, id, zeit)?.id ?? '') ? null : bild(vorher, id, zeit);
      // A locked track doesn't move, so it is looked up at the old time. Comparing whole
      // milliseconds then absorbs what sums of fractions leave behind.
      const ist = bild(nachher, id, locked ? zeit : neu);
      expect(ist === null ? null : Math.round(ist * 1000)).toBe(
        soll === null ? null : Math.round(soll * 1000),
      );
    }
  }
  // Tracks that were added on the way are looked at, too. The 0.011 s is the overlap up to which
  // clips of a track count as touching.
  for (const { id } of nachher.tracks) {
    const reihe = nachher.clips.filter(({ trackId }) => trackId === id).sort((a, b) => a.start - b.start);
    for (const [i, clip] of reihe.entries())
      expect(clip.start).toBeGreaterThanOrEqual(i ? clipEnde(reihe[i - 1]!) - 0.011 : 0);
  }
}

/** Where times go that are asked for one after another, when some of them are lost. */
function ohneZeiten(geht: (zeit: number) => boolean): (zeit: number) => number | null {
  // Grows with each lost step. If those at 0.125 and 0.375 are lost, both give null, and what was
  // at 0.625 is expected at 0.125.
  let entfallen = 0;
  return (zeit) => {
    if (!geht(zeit)) return zeit - entfallen;
    entfallen += RASTER;
    return null;
  };
}

test('whatever is deleted with its gap, all that is left still shows and sounds together', () => {
  fc.assert(
    fc.property(fc.tuple(spur, spur, spur, spur), fc.integer({ min: 0, max: 7 }), (spuren, gesperrt) => {
      const { projekt, weg } = filmAus(spuren, gesperrt);
      // An empty list in place of a clip deletes it, and `true` makes the rest close up.
      const { projekt: nachher } = ersetzen(projekt, new Map([...weg].map((id) => [id, []])), true);
      // The film is the lowest video that plays, else a title, else sound; without any video it is sound.
      const istVideo = ({ type, trackId }: Clip) => type === 'media' && trackId !== 'a1';
      // Video on the locked track counts here, although `film` below leaves that track out.
      const mitBild = projekt.clips.some(istVideo);
      const film = (zeit: number) => {
        const offene = projekt.tracks.filter(({ locked }) => !locked);
        const dort = offene.flatMap(({ id }) => clipBei(projekt, id, zeit) ?? []);
        // The tracks come as `filmAus` listed them, video from the bottom up and then sound, so
        // the first match is the lowest.
        return dort.find(istVideo) ?? dort.find(({ type }) => mitBild || type === 'media');
      };
      // Time is lost only where the film itself is deleted. A deleted clip over a film that stays
      // takes none, and `weg` tells that its place must be empty then.
      gesetzPruefen(
        projekt,
        nachher,
        ohneZeiten((zeit) => weg.has(film(zeit)?.id ?? '')),
        weg,
      );
    }),
    { numRuns: 500 },
  );
});

test('whatever is cut out of a clip, everything beside it and behind it stays with it', () => {
  const stueck = fc.tuple(fc.integer({ min: 0, max: 8 }), fc.integer({ min: 1, max: 8 }));
  fc.assert(
    fc.property(
      fc.tuple(spur, spur, spur, spur),
      fc.nat(),
      fc.array(stueck, { minLength: 1, maxLength: 5 }),
      (spuren, n, stuecke) => {
        const { projekt } = filmAus(spuren, -1);
        const medien = projekt.clips.filter(({ type }) => type === 'media');
        // Without any media the remainder is NaN, which finds no clip, and the run ends.
        const clip = medien[n % medien.length];
        if (!clip) return;
        let ab = clip.in;
        // Pauses and lengths become ranges in order that may touch but never overlap. For a clip
        // from 1000 to 1002, the pairs [2, 3], [0, 2] and [1, 8] give 1000.5 to 1001.25 and
        // 1001.25 to 1001.75; the third would begin at 1002, the end, and is dropped.
        const bereiche = stuecke.flatMap(([pause, laenge]) => {
          const von = ab + pause * RASTER;
          ab = Math.min(clip.out, von + laenge * RASTER);
          return von < clip.out ? [{ von, bis: ab }] : [];
        });
        // With nothing kept this would be a deletion, which the test before covers.
        if (!bereiche.length) return;
        const { projekt: nachher } = ersetzen(
          projekt,
          new Map([[clip.id, clipStuecke(clip, bereiche)]]),
          true,
        );
        const geht = (zeit: number) => {
          // A second of the timeline counts as one of the file here, so this holds only at normal
          // tempo.
          const quelle = clip.in + zeit - clip.start;
          const darin = clip.start < zeit && zeit < clipEnde(clip);
          return darin && !bereiche.some(({ von, bis }) => von < quelle && quelle < bis);
        };
        gesetzPruefen(projekt, nachher, ohneZeiten(geht));
      },
    ),
    { numRuns: 500 },
  );
});

test('whatever tempo a clip of the film gets, all that runs beside it and comes after it stays together', () => {
  fc.assert(
    fc.property(
      fc.tuple(spur, spur, spur, spur),
      fc.nat(),
      fc.constantFrom(0.5, 0.8, 2, 4),
      (spuren, n, speed) => {
        const { projekt } = filmAus(spuren, -1);
        // On the lowest track a video is the film itself, not a picture over another one.
        const filme = projekt.clips.filter(({ type, trackId }) => type === 'media' && trackId === 'v1');
        const clip = filme[n % filme.length];
        if (!clip) return;
        const neu = { ...clip, speed };
        const { projekt: nachher } = ersetzen(projekt, new Map([[clip.id, [neu]]]), true);
        // No step is lost here, so the whole film is compared. With a clip from 2 to 6 s at double
        // tempo, 5 goes to 2 + 3 / 2 = 3.5, and 7, which lies behind it, to 7 + 4 - 6 = 5.
        gesetzPruefen(projekt, nachher, (zeit) => {
          if (zeit < clip.start) return zeit;
          if (zeit < clipEnde(clip)) return clip.start + (zeit - clip.start) / speed;
          return zeit + clipEnde(neu) - clipEnde(clip);
        });
      },
    ),
    { numRuns: 500 },
  );
});
