/*
 * Checks the colour and look actions of the editor through a real store: grade variants,
 * ready-made looks, saved filters and animations. `schnittplatz` gives a test its store, the
 * actions `a`, `legen` to lay a clip with given fields, and readers for a clip and the status
 * text. The tests act only through the actions and then read the clip back, so they pin what the
 * user ends up with and not how it is stored. Since the shown variant lives in the store while the
 * grades live in the clips, much of the first half is about keeping these two in agreement.
 */
import { expect, test } from 'vitest';
import { schnittplatz } from '../../../tests/schnittplatz.ts';
import { neuerKnoten } from '../../lib/farbe/schritte.ts';
import { EINFACH_NEUTRAL } from '../../lib/looks/einfachlook.ts';
import type { Clip } from '../../lib/projekt/typen.ts';

test('the two grades of a clip come back when the user switches between them', () => {
  const { store, a, legen, clip, status } = schnittplatz();
  const id = legen('v1', 0, { grade: { kontrast: 2 }, farbKf: [{ t: 0, grade: null, gradeKnoten: [] }] });
  const { grade, farbKf } = clip(id);
  a.select([id]);
  a.setFarbVariante('b');
  expect(status()).toBe('Variante B');
  // A variant that was never graded starts empty; it doesn't begin as a copy of the other one.
  expect(clip(id)).toMatchObject({ grade: null, gradeKnoten: [] });
  // `toMatchObject` passes over additional keys, so the missing keyframes need a check of their
  // own.
  expect(clip(id)).not.toHaveProperty('farbKf');
  a.knotenAendern(id, 0, { kontrast: 5 });
  a.setFarbVariante('a');
  expect(clip(id)).toMatchObject({ grade, farbKf });
  a.setFarbVariante('b');
  expect(clip(id).grade).toEqual({ kontrast: 5 });
  expect(store.getState().farbVariante).toBe('b');
});

test('a variant has a filter of its own, and taking that off leaves the other one alone', () => {
  const { a, legen, clip } = schnittplatz();
  const [id, alter] = [legen('v1', 0, { grade: { sat: 0.4 } }), legen('v1', 10, { grade: { sat: 2 } })];
  a.setEigeneFilter([{ id: 'tag', name: 'Tag', grade: { sat: 2 } }]);
  a.select([id]);
  a.setFarbVariante('b');
  a.eigenenFilterAnwenden([id], 'tag');
  a.setFarbVariante('a');
  expect(clip(id)).toMatchObject({ grade: { sat: 0.4 } });
  expect(clip(id)).not.toHaveProperty('filterId');
  a.setzeFilter(id, 'sw');
  a.setFarbVariante('b');
  expect(clip(id)).toMatchObject({ filterId: 'eigen:tag', farbe: EINFACH_NEUTRAL });

  // In older projects both variants had the clip's filter in common.
  a.setzeFilter(alter, 'kino');
  // The stored variant has no filter entry here. Switching to it must therefore bring back sat 1
  // and still leave 'kino' on the clip.
  a.patchClip(alter, { varianteA: { grade: { sat: 1 }, gradeKnoten: [] } });
  a.setPlayhead(10);
  a.select([alter]);
  a.setFarbVariante('a');
  expect(clip(alter)).toMatchObject({ filterId: 'kino', grade: { sat: 1 } });
});

test('switching one clip between its grades costs no other clip any of its own', () => {
  const { a, legen, clip } = schnittplatz();
  const [einer, anderer] = [legen('v1', 0, { grade: { sat: 1 } }), legen('v1', 10, { grade: { sat: 2 } })];
  // The store holds one variant for all clips, so it often differs from what the chosen clip
  // shows.
  const zeigen = (id: string, variante: 'a' | 'b') => {
    a.select([id]);
    a.setFarbVariante(variante);
    return clip(id).grade;
  };
  expect(zeigen(einer, 'b')).toBeNull();
  // The store stands on 'b' from the step before, but this clip was never switched and already
  // shows 'a'. Swapping it blindly would put its empty grade in place of sat 2.
  expect(zeigen(anderer, 'a')).toEqual({ sat: 2 });
  expect(zeigen(einer, 'b')).toBeNull();
  expect(zeigen(einer, 'a')).toEqual({ sat: 1 });
  a.setFarbVariante('b');
  // Undo puts the clip back to its first grade. Asking for 'a' must then not swap once more, or
  // the empty grade would show.
  a.undo();
  expect(zeigen(einer, 'a')).toEqual({ sat: 1 });
});

/** Every order in which two clips can be switched to either of their grades, three times in a row. */
const FOLGEN = [0, 1, 2].reduce<string[][]>(
  (bisher) => bisher.flatMap((folge) => ['0a', '0b', '1a', '1b'].map((druck) => [...folge, druck])),
  [[]],
);

test('whatever the order, each clip keeps both of its grades, also in a project that was closed in between', () => {
  // Four presses in three places make 64 sequences, and each gets a fresh store so that none
  // inherits grades from another.
  for (const folge of FOLGEN) {
    const { store, a, legen, clip } = schnittplatz();
    const ids = [0, 10].map((start) => legen('v1', start));
    // The variant expected for each clip, kept beside the store. The looks are named after clip
    // and variant, so '0a' can't be mistaken for any other grade.
    const gezeigt = { 0: 'a', 1: 'a' } as Record<string, string>;
    for (const [i, id] of ids.entries()) a.knotenAendern(id, 0, { look: `${i}a` });
    const sehen = (druck: string) => {
      const [i, variante] = [...druck] as [string, 'a' | 'b'];
      // No clip is selected here: the playhead, at 0 or 10, decides which one is switched.
      a.setPlayhead(Number(i) * 10);
      a.setFarbVariante(variante);
      gezeigt[i] = variante;
    };
    for (const i of ['0', '1']) {
      sehen(`${i}b`);
      a.knotenAendern(ids[Number(i)]!, 0, { look: `${i}b` });
    }
    for (const druck of folge) {
      // The JSON round trip stands for saving and opening: undefined fields and shared objects
      // don't survive it, so the grades must not depend on either.
      a.loadProject(JSON.parse(JSON.stringify(store.getState().project)), null);
      sehen(druck);
      // Both clips are checked after each press. If the first press is '0a', clip 0 must show '0a'
      // and clip 1 still '1b' from the setup. The sequence is part of the compared value so that a
      // failure names it.
      for (const [i, id] of ids.entries())
        expect([folge, clip(id).grade?.look]).toEqual([folge, `${i}${gezeigt[i]}`]);
    }
  }
});

test('a look keeps the strength that the clip had, and the original takes it away', () => {
  const { a, legen, clip } = schnittplatz();
  const id = legen('v1', 0);
  a.setzeFilter(id, 'noir', 2);
  expect(clip(id)).toMatchObject({ filterId: 'noir', filterStaerke: 2, farbe: { saettigung: 0 } });
  a.setzeFilter(id, 'kino', 0.5);
  // No strength is given, so the 0.5 from 'kino' carries over and leaves saettigung at 0.5.
  a.setzeFilter(id, 'sw');
  expect(clip(id)).toMatchObject({ filterStaerke: 0.5, farbe: { saettigung: 0.5 } });
  // An unknown look yields no fields, so the clip keeps the one it had.
  a.setzeFilter(id, 'gibtsnicht');
  expect(clip(id).filterId).toBe('sw');
  a.setzeFilter(id, 'keiner');
  expect(clip(id)).not.toHaveProperty('filterId');
});

test('an animation from an older project keeps its one duration at both ends', () => {
  const { a, legen, clip } = schnittplatz();
  // The cast is needed because the current type doesn't know the single `dauer`.
  const alt = { ein: 'zoom', dauer: 1.5 } as unknown as Clip['animation'];
  const id = legen('v1', 0, { animation: alt });
  a.setzeAnimation(id, { aus: 'blende' });
  expect(clip(id).animation).toEqual({
    ein: 'zoom',
    aus: 'blende',
    kombo: 'keine',
    dauerEin: 1.5,
    dauerAus: 1.5,
  });
});

test('a saved filter replaces the whole look of media clips only', () => {
  const { a, legen, clip, status } = schnittplatz();
  const [film, titel] = [legen('v1', 0, { filterId: 'kino', filterStaerke: 0.4 }), a.addTextClip('v2', 0)];
  a.setEigeneFilter([{ id: 'f1', name: 'Warm', grade: { kontrast: 2 } }]);
  // The title is dropped before anything is counted, so the result is 1 and the message doesn't
  // mention it as passed over.
  expect(a.eigenenFilterAnwenden([film, titel], 'f1')).toBe(1);
  expect(status()).toBe('Eigener Filter „Warm" auf 1 Clip(s).');
  expect(clip(film)).toMatchObject({ filterId: 'eigen:f1', grade: { kontrast: 2 } });
  expect(clip(film)).not.toHaveProperty('filterStaerke');
});

test('a saved filter goes on all chosen clips that can take it, and the others are told of', () => {
  const { a, legen, clip, status } = schnittplatz();
  const farbKf = [{ t: 0, grade: null, gradeKnoten: [] }];
  const ids = [legen('v1', 0), legen('v1', 10, { farbKf }), legen('v2', 0)];
  a.setEigeneFilter([{ id: 'f1', name: 'Warm', grade: { sat: 2 } }]);
  a.patchTrack('v2', { locked: true });
  expect(a.eigenenFilterAnwenden(ids, 'f1')).toBe(1);
  // Only the first clip takes the filter: the second has colour keyframes, the third lies on the
  // locked track.
  expect(ids.map((id) => clip(id).grade?.sat)).toEqual([2, undefined, undefined]);
  expect(status()).toBe(
    'Eigener Filter „Warm" auf 1 Clip(s). 2 Clips mit Farb-Keyframes oder auf gesperrten Spuren bleiben, wie sie sind.',
  );
  // With nothing left to change, the reason for the lock is reported in place of a count.
  expect(a.eigenenFilterAnwenden([ids[2]!], 'f1')).toBe(0);
  expect(status()).toMatch(/ist gesperrt/);
});

test('taking a saved filter off takes all that it brought, and the next one starts afresh', () => {
  const { a, legen, clip } = schnittplatz();
  const schritt = (id: string) => neuerKnoten({ id, werte: { sat: 0 } });
  a.setEigeneFilter([
    {
      id: 'grau',
      name: 'Grau',
      grade: { sat: 0 },
      gradeKnoten: [schritt('k1')],
      farbe: { ...EINFACH_NEUTRAL, kontrast: 2 },
    },
    { id: 'warm', name: 'Warm', grade: { kontrast: 2 } },
  ]);
  const id = legen('v1', 0);
  a.eigenenFilterAnwenden([id], 'grau');
  const eigener = schritt('gesicht');
  // A step of the user's own, added behind the one that the filter brought; only the latter may
  // go.
  a.patchClip(id, { gradeKnoten: [...clip(id).gradeKnoten!, eigener] });
  // It knows what it brought, also when the filter is another one by now.
  a.setEigeneFilter([
    { id: 'grau', name: 'Grau', grade: { sat: 2 } },
    { id: 'warm', name: 'Warm', grade: { kontrast: 2 } },
  ]);
  a.setzeFilter(id, 'keiner');
  expect(clip(id)).toMatchObject({ grade: null, gradeKnoten: [eigener], farbe: EINFACH_NEUTRAL });
  expect(clip(id)).not.toHaveProperty('filterId');

  // What was graded and set beside it stays.
  a.eigenenFilterAnwenden([id], 'grau');
  // 'grau' now means sat 2 alone. Taking it off puts sat back to 1, while the added weich 0.3 and
  // the warmth survive.
  a.knotenAendern(id, 0, { weich: 0.3 });
  a.patchClip(id, { farbe: { ...EINFACH_NEUTRAL, waerme: 20 } });
  a.setzeFilter(id, 'keiner');
  expect(clip(id)).toMatchObject({ grade: { sat: 1, weich: 0.3 }, farbe: { waerme: 20 } });

  a.eigenenFilterAnwenden([id], 'grau');
  // Changing straight from one saved filter to the next also clears the warmth of 20 set above.
  a.eigenenFilterAnwenden([id], 'warm');
  expect(clip(id)).toMatchObject({ grade: { kontrast: 2 }, farbe: EINFACH_NEUTRAL });
  // Even with the list of saved filters empty, the clip must be able to shed what 'warm' brought.
  a.setEigeneFilter([]);
  a.setzeFilter(id, 'kino');
  expect(clip(id)).toMatchObject({ grade: null, gradeKnoten: [], filterId: 'kino' });
});
