import { beforeEach, expect, test } from 'vitest';
import { medium } from '../../../tests/schnittplatz.ts';
import type { Clip } from '../../lib/projekt/typen.ts';
import type { MenueEintrag } from '../../ui/Menue.tsx';
import { editorStore } from '../store/store.ts';
import type { Achse } from './achse.ts';
import { achsenmenue } from './menues.ts';

const stand = () => editorStore.getState();

/** The rows that a right click on a clip offers. */
function menue(clipId: string): MenueEintrag[] {
  // Answers only the selector for the lanes, so achsenmenue passes over markers and track heads
  // and takes the clip from menueClip.
  const bahnen = { closest: (wahl: string) => (wahl === '[data-bahnen]' ? {} : null) };
  return achsenmenue({ menueClip: clipId } as Achse, bahnen as unknown as Element);
}

let clips: string[];
beforeEach(() => {
  stand().newProject();
  stand().addAsset(medium('film', 'video'));
  clips = [0, 20, 40].map((start) => stand().addClip('film', 'v1', start)!);
  // One clip is off beforehand, so the selection is mixed. 'Ausschalten' must set all three to
  // off; flipping each one would turn this clip on again.
  stand().patchClip(clips[2]!, { disabled: true });
  stand().select(clips);
});

test.each([
  ['Ton stummschalten', { muted: true }],
  ['Ausschalten', { disabled: true }],
  ['Audio abtrennen', { muted: true }],
])('“%s” in the menu of several clips means all of them, in one step', (text, felder: Partial<Clip>) => {
  const [titel, ...zeilen] = menue(clips[1]!);
  expect(titel).toEqual({ art: 'titel', text: '3 Clips' });
  const { past } = stand();
  const zeile = zeilen.find((eine) => 'text' in eine && eine.text === text);
  (zeile as { tun: () => void }).tun();
  expect(stand().project.clips.slice(0, 3)).toEqual(
    clips.map((id) => expect.objectContaining({ id, ...felder })),
  );
  expect(stand().past).toHaveLength(past.length + 1);
});

test('a tempo from the menu of several clips goes to all of them, in one step', () => {
  const { past } = stand();
  const tempo = menue(clips[0]!).find(({ art }) => art === 'wahl') as {
    wert: string;
    setze: (wert: string) => void;
  };
  // All three clips still play at speed 1, so the choice shows that value.
  expect(tempo.wert).toBe('1');
  tempo.setze('2');
  expect(stand().project.clips.map(({ speed }) => speed)).toEqual([2, 2, 2]);
  expect(stand().past).toHaveLength(past.length + 1);
});
