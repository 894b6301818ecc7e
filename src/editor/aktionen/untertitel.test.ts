/*
 * Runs the subtitle actions against a real store: inserting, replacing, restyling and deleting
 * cues, and which track, height and language they end up with. The actions in `a` work on the
 * current project, whereas data taken from `getState()` is a snapshot, so the tests fetch clips
 * anew after a change. Times are in seconds, and a clip's `out` equals its length here, as its
 * `in` is 0.
 */
import { expect, test } from 'vitest';
import { neuerEditorStore } from '../store/store.ts';

test('new subtitles may take the track of those that they replace', () => {
  const store = neuerEditorStore();
  const a = store.getState();
  const zeilen = [
    { start: 1, ende: 1.1, text: 'Hallo' },
    { start: 2, ende: 4, text: 'Welt' },
  ];
  // The style's own `content` must lose to the words of each cue. The first cue lasts only 0.1 s
  // and is stretched to 0.4, while the second keeps its 2 s.
  expect(a.untertitelEinsetzen(zeilen, { color: '#ff0000', content: 'x' })).toBe(2);
  const erste = store.getState().project.clips;
  expect(erste).toMatchObject([
    {
      trackId: 'v2',
      start: 1,
      out: 0.4,
      istUntertitel: true,
      text: { content: 'Hallo', color: '#ff0000', size: 48 },
    },
    { trackId: 'v2', start: 2, out: 2 },
  ]);

  // Without the third argument nothing is replaced, so the old cue at 2 to 4 still fills its place
  // on `v2` and the new one needs a further track.
  a.untertitelEinsetzen(zeilen.slice(1));
  const dritte = store.getState().project.tracks.at(-1)!;
  expect(dritte.name).toBe('Video 3');
  expect(store.getState().project.clips[2]).toMatchObject({ trackId: dritte.id });
  // All three old clips go before the new ones are laid, which is why the top track is free for
  // both cues.
  a.untertitelEinsetzen(zeilen, {}, true);
  expect(store.getState().project.clips.map(({ trackId }) => trackId)).toEqual([dritte.id, dritte.id]);
  expect(a.untertitelLoeschen()).toBe(2);
  expect(a.untertitelLoeschen()).toBe(0);
  expect(store.getState().statusMessage).toBe('Es gibt keine Untertitel.');
});

test('single short words follow one another instead of lying over each other', () => {
  const store = neuerEditorStore();
  // Each word lasts 0.05 s and would be stretched to 0.4, but ends early where the next one
  // starts: 0 to 0.1, 0.1 to 0.3, then 0.3 to 0.7 and 1 to 1.4 in full. They go in backwards to
  // show that the order given does not matter.
  const woerter = [0, 0.1, 0.3, 1].map((start, i) => ({ start, ende: start + 0.05, text: `Wort ${i}` }));
  store.getState().untertitelEinsetzen(woerter.toReversed());
  const enden = store.getState().project.clips.map(({ start, out }) => Number((start + out).toFixed(3)));
  expect(enden).toEqual([0.1, 0.3, 0.7, 1.4]);
});

test('subtitles lie over everything that is seen with them, also where a lower track is free', () => {
  const store = neuerEditorStore();
  const a = store.getState();
  a.addTextClip('v2', 0);
  a.untertitelEinsetzen([{ start: 1, ende: 2, text: 'Hallo' }]);
  // Nothing else is seen at 9, so this cue may go to the lowest track; the one at 1 had to go
  // above the title.
  a.untertitelEinsetzen([{ start: 9, ende: 10, text: 'Welt' }]);
  const { clips, tracks } = store.getState().project;
  expect(clips.map(({ trackId }) => tracks.find(({ id }) => id === trackId)!.name)).toEqual([
    'Video 2',
    'Video 3',
    'Video 1',
  ]);
});

test('typed lines stand one after another from the playhead on', () => {
  const store = neuerEditorStore();
  const a = store.getState();
  a.setPlayhead(10);
  // The empty line between the two makes no cue of its own.
  expect(a.untertitelAusText('Erste Zeile\n\nZweite Zeile')).toBe(2);
  expect(store.getState().project.clips[0]).toMatchObject({ start: 10, text: { content: 'Erste Zeile' } });
  expect(a.untertitelAusSrt('kein Untertitel')).toBe(0);
  expect(store.getState().statusMessage).toBe('Keine Untertitel gefunden.');
});

test('all subtitles take the look of one in one step and keep their words', () => {
  const store = neuerEditorStore();
  const a = store.getState();
  a.untertitelEinsetzen([1, 3, 5].map((start) => ({ start, ende: start + 1, text: `ab ${start}` })));
  const titel = a.addTextClip(null, 1);
  const { id, text } = store.getState().project.clips[1]!;
  a.patchClip(id, { posY: 0.2, text: { ...text!, color: '#ff0000', size: 99 } });
  // Counted after the patch, so that only the restyling itself can add a step.
  const schritte = store.getState().past.length;
  a.untertitelAngleichen(id);
  expect(store.getState().past).toHaveLength(schritte + 1);
  const { clips } = store.getState().project;
  const untertitel = clips.filter((clip) => clip.istUntertitel);
  expect(untertitel.map((clip) => [clip.start, clip.text?.content])).toEqual([
    [1, 'ab 1'],
    [3, 'ab 3'],
    [5, 'ab 5'],
  ]);
  for (const clip of untertitel)
    expect(clip).toMatchObject({ posY: 0.2, text: { color: '#ff0000', size: 99 } });
  // The title is a text clip too, but not marked as a subtitle, so the new look must not reach it.
  expect(clips.find((clip) => clip.id === titel)?.text?.size).not.toBe(99);
});

const DEUTSCH = ['Guten Morgen, wie geht es dir?', 'Mir geht es gut, und dir?'];
const ENGLISCH = ['Good morning, how are you?', 'I am fine, and how are you?'];
/**
 * Cue 0 runs from 0 to 1.5 and cue 1 from 2 to 3.5, so two languages made with this always compete
 * for the same times.
 */
const zeilen = (texte: string[]) => texte.map((text, i) => ({ start: 2 * i, ende: 2 * i + 1.5, text }));

test('another language and what is hidden stay when subtitles are written anew, restyled or deleted', () => {
  const store = neuerEditorStore();
  const a = store.getState();
  const clips = () => store.getState().project.clips;
  const inhalt = () => clips().map(({ text }) => text!.content);
  a.untertitelEinsetzen(zeilen(ENGLISCH));
  // Replacing takes only cues in the language of the new words, so the English ones stay although
  // the times are the same.
  a.untertitelEinsetzen(zeilen(DEUTSCH), {}, true);
  expect(inhalt()).toEqual([...ENGLISCH, ...DEUTSCH]);
  // Both are seen at the same time, one above the other.
  expect(clips()[0]!.text!.y! - clips()[2]!.text!.y!).toBeGreaterThan(0.1);

  const [englisch, , deutsch] = clips();
  a.patchClip(englisch!.id, { text: { ...englisch!.text!, color: '#ff0000' } });
  // The look spreads along one track only, which leaves the two German lines white.
  a.untertitelAngleichen(englisch!.id);
  expect(clips().map(({ text }) => text!.color)).toEqual(['#ff0000', '#ff0000', '#ffffff', '#ffffff']);

  // With nothing selected and two languages in sight, deleting would be a guess, so it removes
  // nothing and asks for a choice.
  a.select([]);
  expect(a.untertitelLoeschen()).toBe(0);
  expect(store.getState().statusMessage).toContain('Wähle erst eine Zeile der Sprache');
  a.select([deutsch!.id]);
  expect(a.untertitelLoeschen()).toBe(2);
  a.untertitelEinsetzen(zeilen(DEUTSCH));
  a.patchTrack(englisch!.trackId, { hidden: true });
  a.untertitelEinsetzen(zeilen(DEUTSCH), {}, true);
  expect(inhalt()).toEqual([...ENGLISCH, ...DEUTSCH]);
  // The hidden English lines don't count as a second language, so the German ones can go without a
  // choice.
  expect(a.untertitelLoeschen()).toBe(2);
  expect(inhalt()).toEqual(ENGLISCH);
});

test('new subtitles for a part of the film leave the others, and stand on their track', () => {
  const store = neuerEditorStore();
  const a = store.getState();
  a.untertitelEinsetzen([...zeilen(DEUTSCH), { start: 4, ende: 5, text: 'Das freut mich sehr.' }]);
  const neue = [{ start: 2.1, ende: 3, text: 'Mir geht es sehr gut.' }];
  // Only the cue at 2 to 3.5 lies in this stretch. The one that starts at 4, just where the
  // stretch ends, stays.
  a.untertitelEinsetzen(neue, {}, () => [{ von: 2, bis: 4 }]);
  const clips = store.getState().project.clips.toSorted((eine, andere) => eine.start - andere.start);
  expect(clips.map(({ text }) => text!.content)).toEqual([
    DEUTSCH[0],
    'Mir geht es sehr gut.',
    'Das freut mich sehr.',
  ]);
  // A cue that stays behind names the track for the new one.
  expect(new Set(clips.map(({ trackId }) => trackId)).size).toBe(1);
});

test('few words are known by the language in which they were heard', () => {
  const store = neuerEditorStore();
  const a = store.getState();
  const sage = (text: string, sprache: string) =>
    a.untertitelEinsetzen([{ start: 0, ende: 1, text, sprache }], {}, true);
  // Two words say little about their language, so the given `sprache` decides: the second German
  // line replaces the first, and the English one replaces nothing.
  sage('Hallo Welt', 'de');
  sage('Brot backen', 'de');
  sage('Hello', 'en');
  expect(store.getState().project.clips.map(({ text }) => text?.content)).toEqual(['Brot backen', 'Hello']);
});

test('two languages never lie on each other, also when one was hidden while the other came', () => {
  const store = neuerEditorStore();
  const a = store.getState();
  const hoehen = () => [...new Set(store.getState().project.clips.map(({ text }) => text!.y))];
  a.untertitelEinsetzen(zeilen(ENGLISCH));
  const englisch = store.getState().project.clips[0]!.trackId;
  a.patchTrack(englisch, { hidden: true });
  a.untertitelEinsetzen(zeilen(DEUTSCH));
  // A hidden track takes no room, so both languages get the same height and the set holds one
  // value.
  expect(hoehen()).toEqual([0.86]);
  // Showing the track again moves its own subtitles, here the English ones, and leaves the German
  // ones where they are. A smaller `y` is higher up.
  a.patchTrack(englisch, { hidden: false });
  const [oben, unten] = hoehen();
  expect(unten! - oben!).toBeGreaterThan(0.1);
  // Showing the track and moving its subtitles are one step, so one undo brings back the shared
  // height.
  a.undo();
  expect(hoehen()).toEqual([0.86]);
});
