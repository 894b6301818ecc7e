/*
 * Throws random sequences of editor actions at a real store and checks rules that must hold in
 * whatever order the actions come. A run starts from the same small project, draws numbers with
 * fast-check and lets them pick an action from a list as well as its arguments. The tests then
 * look at the history, at saving by differences, at clips overlapping on a track and at locked
 * tracks. Actions are taken from a fresh `getState()` at each step, so their arguments name clips
 * and tracks that exist at that moment.
 */
import fc from 'fast-check';
import { expect, test } from 'vitest';
import { zufallszahl } from '../../../tests/zufallszahl.ts';
import { EINFACH_LOOKS } from '../../lib/looks/tabelle.ts';
import type { Medium, Projekt } from '../../lib/projekt/typen.ts';
import { zumSpeichern } from '../../lib/projektdatei/speichern.ts';
import { anwenden, unterschied } from '../../lib/projektdatei/unterschied.ts';
import { clipEnde } from '../../lib/tempo/dauer.ts';
import { alleSequenzen } from '../../lib/zeitachse/sequenzen.ts';
import { type EditorStore, neuerEditorStore } from './store.ts';

/**
 * The id is also the name and the end of the path, so a test can name a medium by its kind. Each
 * one lasts 8 s, an image has no sound and an audio file no picture.
 */
const medium = (id: string, kind: 'video' | 'audio' | 'image') =>
  ({
    id,
    kind,
    path: `/${id}`,
    name: id,
    duration: 8,
    hasVideo: kind !== 'audio',
    hasAudio: kind !== 'image',
    folderId: null,
  }) as Medium;

/** A store with media, clips of every kind and a second timeline. */
function werkbank() {
  // A store for each run, so no history or clipboard passes from one random case to the next, nor
  // into the smaller cases that fast-check tries after a failure.
  const store = neuerEditorStore();
  const a = store.getState();
  a.newProject();
  for (const kind of ['video', 'audio', 'image'] as const) a.addAsset(medium(kind, kind));
  a.addClip('video', 'v1', 0);
  a.addClip('audio', 'a1', 2);
  a.addTextClip('v2', 1);
  return store;
}

/** Some thousand actions; the time limit ends the search for the smallest failing case. */
const GRENZEN = { numRuns: 100, interruptAfterTimeLimit: 10_000 };

/** Random numbers of one step; an action takes from them what it needs. */
const wuerfel = fc.record({
  aktion: fc.nat(),
  n: fc.nat(50),
  m: fc.nat(50),
  zeit: zufallszahl(-3, 30),
});
/**
 * What is left of a throw once `aktion` has picked the entry from the list.
 */
type Wurf = { n: number; m: number; zeit: number };

/**
 * Wraps the number round the list, so any draw hits an entry: 50 in a list of three gives 50 % 3 =
 * 2, the last one. An empty list divides by 1 instead of 0 and gives undefined.
 */
const eines = <T>(liste: readonly T[], n: number): T | undefined => liste[n % (liste.length || 1)];
/**
 * With no clip in the open timeline the action still runs, with an id that belongs to nothing, so
 * that case is tried as well.
 */
const clipId = (s: EditorStore, n: number) => eines(s.project.clips, n)?.id ?? 'keiner';
const spurId = (s: EditorStore, n: number) => eines(s.project.tracks, n)?.id ?? 'keine';

/** Actions that put clips somewhere or make them longer: none of them may lay one clip on another. */
const PLATZIEREN: ((s: EditorStore, w: Wurf) => unknown)[] = [
  (s, { n, m, zeit }) => s.addClip(eines(['video', 'audio', 'image'], n)!, spurId(s, m), zeit),
  (s, { n, zeit }) => s.addTextClip(spurId(s, n), zeit),
  (s, { n, zeit }) => s.addStickerClip(spurId(s, n), zeit),
  (s, { n, m, zeit }) => s.moveClip(clipId(s, n), spurId(s, m), zeit),
  (s, { n, m, zeit }) => {
    // Takes every third clip, beginning at a place that depends on `n`: with n = 1 those at 2, 5,
    // 8. The second argument of `moveClips` drops below zero whenever `m` is greater than `zeit`.
    const gewaehlte = s.project.clips.filter((_, i) => (i + n) % 3 === 0);
    s.moveClips(Object.fromEntries(gewaehlte.map((clip) => [clip.id, clip.start])), zeit - m);
  },
  (s, { n }) => s.appendToTimeline(eines(['video', 'audio', 'image'], n)!),
  (s, { n }) => s.select(s.project.clips.filter((_, i) => (i + n) % 2 === 0).map(({ id }) => id)),
  (s) => s.copySelected(),
  (s, { zeit }) => {
    // Pasting takes no time of its own, so the playhead has to be set first. `s` is the state from
    // before that call; the action must find the new playhead in the store, not in `s`.
    s.setPlayhead(zeit);
    s.pasteAtPlayhead();
  },
  (s) => s.duplicateSelected(),
  (s, { zeit }) => {
    s.setPlayhead(zeit);
    s.splitAtPlayhead();
  },
  (s, { n }) => s.audioTrennen(clipId(s, n)),
  (s, { n, m }) =>
    s.autoStueckeAnwenden(clipId(s, n), [
      { von: 0, bis: m / 25 },
      { von: 3, bis: 3 + n / 10 },
    ]),
  (s, { n, m }) => s.autoSzenenTrennen(clipId(s, n), [m / 10, m / 7]),
  (s, { n, m, zeit }) =>
    s.aeErgebnisEinsetzen({ clipId: clipId(s, n), spurId: spurId(s, m), start: zeit, dauer: m / 9 }, 'video'),
  (s) => s.deleteSelected(true),
  (s, { n, m, zeit }) => s.trimClip(clipId(s, n), m % 2 ? 'left' : 'right', zeit / 4),
  (s, { n, zeit }) => s.bildBisZeit(clipId(s, n), zeit),
  (s, { n, m }) => {
    // Odd numbers switch ripple editing before the tempo changes, so clips get longer in both
    // modes. The speed runs from 0.2 at m = 0 to 2.7 at m = 50.
    if (m % 2) s.toggleRipple();
    s.patchClip(clipId(s, n), { speed: 0.2 + m / 20, tempoKurve: undefined });
  },
  (s) => s.deleteSelected(),
  (s, { n, m }) => s.patchTrack(spurId(s, n), { locked: m % 2 === 0 }),
];

/** Everything else that edits. */
const BEARBEITEN: typeof PLATZIEREN = [
  ...PLATZIEREN,
  (s, { n, m }) => s.patchClip(clipId(s, n), { posX: m, kf: m % 2 ? undefined : { posX: [{ t: 0, v: m }] } }),
  (s, { n, zeit }) => {
    s.setPlayhead(zeit);
    s.kfSetzen(clipId(s, n), 'scale');
  },
  (s, { n }) => s.kfAlleSetzen(clipId(s, n)),
  (s, { n, zeit }) => {
    s.setPlayhead(zeit);
    s.trimToPlayhead(n % 2 ? 'links' : 'rechts');
  },
  (s, { n, m }) => s.setzeFarbeAlle(m % 2 ? { tint: n } : { kontrast: 2 }),
  (s, { n, m }) => s.setzeFilter(clipId(s, n), eines(EINFACH_LOOKS, m)!.id, m / 20),
  (s, { n, m }) => s.knotenAendern(clipId(s, n), m % 2, { kontrast: m }),
  (s, { n }) => s.setFarbVariante(n % 2 ? 'a' : 'b'),
  (s, { n }) => s.schalteEffekt(clipId(s, n), 'glitch'),
  (s, { n, m }) => s.setzeAnimation(clipId(s, n), { dauerEin: m / 10 }),
  (s, { n }) => s.nudgeVolume(n / 50 - 0.5),
  (s) => s.toggleDisabled(),
  (s, { n, zeit }) => s.patchTransition(eines(s.project.transitions, n)?.id ?? 'keiner', { duration: zeit }),
  (s, { n }) => s.removeTransition(eines(s.project.transitions, n)?.id ?? 'keiner'),
  (s, { n }) => s.setzeFilter(clipId(s, n), 'keiner'),
  (s, { n, m }) => s.addTransition(spurId(s, n), clipId(s, n), clipId(s, m), 'blende', 1),
  (s, { n }) => s.addTrack(n % 2 ? 'video' : 'audio'),
  (s, { n }) => s.removeTrack(spurId(s, n)),
  (s, { zeit }) => s.addMarker(zeit),
  (s, { n }) => s.setSettings({ fps: 24 + n }),
  (s, { n, zeit }) =>
    s.untertitelEinsetzen([{ start: zeit, ende: zeit + 2, text: 'Hallo' }], {}, n % 2 === 0),
  (s, { n }) => {
    // Only multiples of five, 11 of the 51 possible numbers, pass the lists of the open timeline
    // on to a variant.
    const { settings, tracks, clips, transitions } = s.project;
    if (n % 5 === 0) s.formatVariante('Variante', settings, tracks, clips, transitions);
  },
  (s, { n }) => s.sequenzOeffnen(eines(s.project.sequenzen ?? [], n)?.id ?? 'keine'),
  (s, { n }) => s.removeAsset(n % 9 ? 'keins' : 'image'),
  (s) => s.undo(),
  (s) => s.redo(),
];

/** All timelines of a project, whichever is open: a step opens the one that it changes. */
function ohneBlick(projekt: Projekt) {
  // The fields taken out here describe the open timeline only. `alleSequenzen` replaces the list
  // in `rest`, so two projects that differ just in which timeline is open compare as equal.
  const { settings, tracks, clips, transitions, markers, aktiveSequenz, ...rest } = projekt;
  return { ...rest, sequenzen: alleSequenzen(projekt) };
}

test('random edits: 80 steps at most, all undone and redone again without a difference, all of it JSON', () => {
  fc.assert(
    fc.property(fc.array(wuerfel, { minLength: 1, maxLength: 200, size: 'max' }), (wuerfe) => {
      const store = werkbank();
      // `aktion` can be far greater than the list is long, as `eines` wraps it. The list is never
      // empty, hence the assertion.
      for (const { aktion, ...wurf } of wuerfe) eines(BEARBEITEN, aktion)!(store.getState(), wurf);

      const { project, past, future, undo, redo } = store.getState();
      expect(past.length).toBeLessThanOrEqual(80);
      // A strict comparison also fails on a key that holds undefined, since JSON drops it.
      expect(JSON.parse(JSON.stringify(project))).toStrictEqual(project);
      // The run itself may end on undo, so some steps can already lie ahead. With 5 steps behind
      // and 2 ahead, undoing all gives 7 ahead, and redoing stops at 2 again, which is where
      // `project` was.
      const offen = future.length;
      // Each undo puts a new list into the store and leaves this one alone, so the loop runs
      // exactly once per step.
      for (const _ of past) undo();
      expect(store.getState().past).toEqual([]);
      while (store.getState().future.length > offen) redo();
      expect(ohneBlick(store.getState().project)).toStrictEqual(ohneBlick(project));
    }),
    GRENZEN,
  );
});

test('random edits: a file that only ever gets the differences holds the project to the letter', () => {
  fc.assert(
    fc.property(fc.array(wuerfel, { minLength: 1, maxLength: 60, size: 'max' }), (wuerfe) => {
      const store = werkbank();
      const satz = () => zumSpeichern(store.getState().project);
      let gesichert = satz();
      // The copy shares no record with the store, so the file can change only through the
      // differences applied to it.
      let datei: unknown = JSON.parse(JSON.stringify(gesichert));
      for (const { aktion, ...wurf } of wuerfe) {
        eines(BEARBEITEN, aktion)!(store.getState(), wurf);
        // Saves only when `m` is a multiple of three. One difference thus often has to cover
        // several actions.
        if (wurf.m % 3) continue;
        const neu = satz();
        const anders = unterschied(gesichert, neu);
        // The difference passes through JSON too, so nothing in it may depend on values that JSON
        // can't carry. Without a difference the file stays as it is and must still match.
        if (anders) datei = anwenden(datei, JSON.parse(JSON.stringify(anders)));
        gesichert = neu;
        // Comparing the text also catches keys in another order, which comparing the objects would
        // let through.
        expect(JSON.stringify(datei)).toBe(JSON.stringify(neu));
      }
    }),
    GRENZEN,
  );
});

/** Neighbours may touch by 0.01 s, and the slowest tempo here, of a fifth, draws that out. */
const BERUEHRT = 0.0501;

test('random placing: no two clips of a track do more than touch', () => {
  fc.assert(
    fc.property(fc.array(wuerfel, { minLength: 1, maxLength: 60, size: 'max' }), (wuerfe) => {
      const store = werkbank();
      for (const { aktion, ...wurf } of wuerfe) eines(PLATZIEREN, aktion)!(store.getState(), wurf);
      const { project, clipsOfTrack } = store.getState();
      for (const spur of project.tracks) {
        // Starting from zero also catches a clip that begins before the timeline does: a start of
        // -1 would give 1, far over the limit.
        let ende = 0;
        for (const clip of clipsOfTrack(spur.id)) {
          // At a speed of 0.2, 0.01 s grows to 0.01 / 0.2 = 0.05 s; the rest of the limit leaves
          // room for rounding.
          expect(ende - clip.start).toBeLessThanOrEqual(BERUEHRT);
          // The furthest end so far counts, so a short clip inside a long one doesn't hide that
          // the long one reaches into the next. This needs the clips in order of their start.
          ende = Math.max(ende, clipEnde(clip));
        }
      }
    }),
    GRENZEN,
  );
});

test('random edits: whatever lies on a locked track stays as it is', () => {
  fc.assert(
    fc.property(fc.array(wuerfel, { minLength: 1, maxLength: 60, size: 'max' }), (wuerfe) => {
      const store = werkbank();
      // The clips on the track that gets locked, with the transitions whose two clips both lie
      // there.
      const aufSpur = () => {
        const { clips, transitions } = store.getState().project;
        const darauf = clips.filter(({ trackId }) => trackId === 'v1');
        const ids = darauf.map(({ id }) => id);
        return [...darauf, ...transitions.filter((u) => ids.includes(u.aClipId) && ids.includes(u.bClipId))];
      };
      // Read before the second clip is added, while the one from the workbench is alone on the
      // track.
      const [film] = aufSpur();
      // The first clip begins at 0 and its medium lasts 8 s, so this one starts where that ends
      // and a transition can join them.
      const zweiter = store.getState().addClip('video', 'v1', 8)!;
      store.getState().addTransition('v1', film!.id, zweiter, 'fade', 1);
      // The lock comes last, because it would refuse the clip and the transition above. The
      // history length read next includes this step.
      store.getState().patchTrack('v1', { locked: true });
      const { project, past } = store.getState();
      const vorher = aufSpur();

      for (const { aktion, ...wurf } of wuerfe) {
        const stand = store.getState();
        eines(BEARBEITEN, aktion)!(stand, wurf);
        const { project: jetzt, past: schritte } = store.getState();
        // Another timeline has other tracks, and who opens the lock or goes back before it may change them.
        const offen = !jetzt.tracks.find(({ id }) => id === 'v1')?.locked;
        // Ends the whole run as passed instead of skipping one step: whatever follows may build on
        // a change that was allowed, and `vorher` would no longer be the right measure.
        if (offen || jetzt.aktiveSequenz !== project.aktiveSequenz || schritte.length < past.length) return;
        expect(aufSpur()).toEqual(vorher);
      }
    }),
    GRENZEN,
  );
});
