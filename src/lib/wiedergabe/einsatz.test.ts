/*
 * Builds small projects from one film and reads off what the media elements should do at a given
 * second: which element serves a clip, whether it runs, at what second of the file, how loud and
 * whether seen. `einsaetze` is asked for the moment itself and `vorlauf` for the clips that come
 * soon. Where both are asked about the same cut or transition, the expected values belong
 * together: what was made ready before has to fit what is wanted then.
 */
import { describe, expect, test } from 'vitest';
import { medium } from '../../../tests/schnittplatz.ts';
import { medienClip } from '../clip/bauen.ts';
import { neuesProjekt } from '../projekt/neu.ts';
import type { Clip, Projekt, Spur } from '../projekt/typen.ts';
import { einsaetze, vorlauf } from './einsatz.ts';

const film = medium('film', 'video');
const assets = { film };
/**
 * `felder` comes last, so it can replace the track and the end. Without it a clip sits on `v1` and
 * ends at second 4 of the file.
 */
const clip = (id: string, start: number, felder: Partial<Clip> = {}): Clip => ({
  ...medienClip(assets, film, { trackId: 'v1', start }),
  id,
  out: 4,
  ...felder,
});
/**
 * `spuren` changes tracks of the new project by their id; an id that the project lacks has no
 * effect.
 */
function projekt(clips: Clip[], spuren: Record<string, Partial<Spur>> = {}): Projekt {
  const leer = neuesProjekt();
  return { ...leer, assets, clips, tracks: leer.tracks.map((spur) => ({ ...spur, ...spuren[spur.id] })) };
}

/** Element, sound and place of each clip: "a:film♪" is heard, "a:film" silent. */
const stand = (p: Projekt, zeit: number, spielt = true) =>
  einsaetze(p, zeit, spielt).map(
    ({ clip: { id }, element, lautstaerke, sichtbar }) =>
      `${id}@${element}${lautstaerke > 0 ? ' hörbar' : ''}${sichtbar ? ' sichtbar' : ''}`,
  );

describe('what is seen and heard', () => {
  test.each<[string, Record<string, Partial<Spur>>, string[]]>([
    ['a clip', {}, ['a@a hörbar sichtbar']],
    ['a hidden track is heard', { v1: { hidden: true } }, ['a@a hörbar']],
    ['a muted track is seen', { v1: { muted: true } }, ['a@a sichtbar']],
    ['beside a solo track the others are silent', { a1: { solo: true } }, ['a@a sichtbar']],
    ['a muted track stays silent when it is solo', { v1: { muted: true, solo: true } }, ['a@a sichtbar']],
  ])('%s', (_, spuren, erwartet) => {
    expect(stand(projekt([clip('a', 0)], spuren), 1)).toEqual(erwartet);
  });

  test('all overlapping clips of a sound track play, and none while the film stands', () => {
    const p = projekt([clip('a', 0, { trackId: 'a1' }), clip('b', 1, { trackId: 'a1' })]);
    // At 2 s both clips are under the playhead, as "a" covers 0 to 4 and "b" 1 to 5. Standing,
    // they stay in the list with volume 0 instead of dropping out.
    expect(stand(p, 2)).toEqual(['a@a hörbar', 'b@b hörbar']);
    expect(stand(p, 2, false)).toEqual(['a@a', 'b@b']);
  });

  test('a film that stands after a cut between two pictures shows the one that an export writes', () => {
    // The picture of 2 s comes a hair after the playhead.
    const p = projekt([clip('a', 1.004, { in: 1 })]);
    // Playing, the clip shows 1 + (2 − 1.004) = 1.996 s of the file. Standing, a small part of a
    // frame is added to the time, which must be more than these 4 ms to reach the picture of 2 s.
    expect(einsaetze(p, 2, true)[0]?.quellzeit).toBeLessThan(2);
    expect(einsaetze(p, 2, false)[0]?.quellzeit).toBeGreaterThan(2);
  });

  test('speech makes a ducking clip quiet, but not from a muted track', () => {
    const clips = [clip('rede', 1, { trackId: 'a1' }), clip('musik', 0, { trackId: 'a2', ducking: true })];
    const laut = (spuren = {}) =>
      einsaetze(projekt(clips, spuren), 2, true).find((einer) => einer.clip.id === 'musik')!.lautstaerke;
    // At 2 s the speech, which starts at 1, is under the playhead together with the music. With
    // its track muted, the music is back at full volume.
    expect(laut()).toBeCloseTo(0.28);
    expect(laut({ a1: { muted: true } })).toBe(1);
  });
});

describe('clips share an element', () => {
  // `teiltMit` names the clip whose element "b" would like to use. It is only a wish: the cases
  // below show when "b" falls back to its own.
  const kachel = (felder: Partial<Clip> = {}) => clip('b', 0, { trackId: 'v2', teiltMit: 'a', ...felder });

  test.each<[string, Clip[], string]>([
    ['and its sound while the other lies under the playhead', [clip('a', 0), kachel()], 'b@a sichtbar'],
    ['but not once that is gone', [kachel()], 'b@b hörbar sichtbar'],
    ['nor after it has ended', [clip('a', 0, { out: 1 }), kachel()], 'b@b hörbar sichtbar'],
    ['nor at another moment of the file', [clip('a', 0, { in: 1 }), kachel()], 'b@b hörbar sichtbar'],
  ])('%s', (_, clips, erwartet) => {
    // The track of "b" comes after that of "a", so its entry is the last one. In the last case "a"
    // shows second 3 of the file at 2 s and "b" second 2, so one element can't serve both.
    expect(stand(projekt(clips), 2).at(-1)).toBe(erwartet);
  });

  test('a cut that changes nothing keeps the element', () => {
    // "b" goes on at second 4 of the file, just where "a" stops, and so keeps its element. "c"
    // skips from 8 to 8.5 and needs one of its own.
    const clips = [clip('a', 0), clip('b', 4, { in: 4, out: 8 }), clip('c', 8, { in: 8.5, out: 9 })];
    expect([1, 5, 8.2].map((zeit) => stand(projekt(clips), zeit)[0])).toEqual([
      'a@a hörbar sichtbar',
      'b@a hörbar sichtbar',
      'c@c hörbar sichtbar',
    ]);
    // "b" starts within the next second, but it uses the element of "a", which is already playing,
    // so there is nothing to get ready.
    expect(vorlauf(projekt(clips), 3.5)).toEqual([]);
    // "c" starts in 0.5 s, earlier than its run-up of 0.4 s begins. Its element therefore waits at
    // 8.5 − 0.4 = 8.1 s, from where it reaches 8.5 at the cut.
    expect(vorlauf(projekt(clips), 7.5).map((einer) => [einer.element, einer.quellzeit])).toEqual([
      ['c', 8.1],
    ]);
  });

  test('in a transition both clips have their own, and the second stands at its first frame', () => {
    const p = projekt([clip('a', 0), clip('b', 4, { in: 4, out: 8 })]);
    const blende = { id: 't', trackId: 'v1', aClipId: 'a', bClipId: 'b', type: 'fade', duration: 1 };
    const beide = einsaetze({ ...p, transitions: [blende] }, 3.5, true);
    expect(beide.map(({ element, quellzeit, laeuft }) => [element, quellzeit, laeuft])).toEqual([
      ['a', 3.5, true],
      ['b', 4, false],
    ]);
    // There it waits when the transition begins.
    const bald = vorlauf({ ...p, transitions: [blende] }, 2.5);
    // "b" itself starts 1.5 s later, too far off to be made ready; it is found because the
    // beginning of its transition counts. It gets no run-up, which would put it at 3.6 instead of
    // its first frame.
    expect(bald.map(({ element, quellzeit, laeuft }) => [element, quellzeit, laeuft])).toEqual([
      ['b', 4, false],
    ]);
  });

  test('what cuts out the second clip of a transition, and only begins with it, stands there, too', () => {
    const clips = [
      clip('a', 0),
      clip('b', 4, { in: 4, out: 8, spurmatte: 'alpha' }),
      clip('matte', 4, { trackId: 'v2', in: 2 }),
    ];
    const blende = { id: 't', trackId: 'v1', aClipId: 'a', bClipId: 'b', type: 'fade', duration: 1 };
    const p = { ...projekt(clips), transitions: [blende] };
    const matte = einsaetze(p, 3.5, true).find((einer) => einer.clip.id === 'matte');
    // The matte starts at 4, but "b" needs it for the picture at 3.5 already. Its time is raised
    // to its own start, which gives second 2 of the file, and it stays silent while it waits.
    expect(matte).toMatchObject({ quellzeit: 2, laeuft: false, lautstaerke: 0, sichtbar: true });
    const bald = vorlauf(p, 2.5);
    expect(bald.map(({ element, quellzeit }) => [element, quellzeit])).toEqual([
      ['b', 4],
      ['matte', 2],
    ]);

    // One that goes on from the clip before it doesn't take that one's element away.
    const davor = clip('davor', 0, { trackId: 'v2', out: 2, speed: 0.5 });
    // At half speed two seconds of the file last four, so "davor" ends at 4 with second 2, where
    // the matte goes on. At 3.5 it still plays, so the waiting matte must have an element of its
    // own. The last two entries are those of `v2`.
    const beide = einsaetze({ ...p, clips: [...clips, davor] }, 3.5, true).slice(-2);
    expect(beide.map(({ element, laeuft }) => [element, laeuft])).toEqual([
      ['davor', true],
      ['matte', false],
    ]);
  });
});
