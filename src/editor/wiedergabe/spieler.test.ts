/*
 * Sends commands and watches `playing` in the store, which follows them only between registering a
 * player and taking it away.
 */
import { expect, test } from 'vitest';
import { befehlen } from '../befehle/befehle.ts';
import { editorStore } from '../store/store.ts';
import { spielerAnmelden } from './spieler.ts';

const spielt = () => editorStore.getState().playing;

test('Space plays only while something can play, and nothing goes on without it', () => {
  befehlen('abspielen');
  befehlen('vor');
  expect(spielt()).toBe(false);

  const abmelden = spielerAnmelden({
    abspielen: () => editorStore.getState().setPlaying(true),
    anhalten: () => editorStore.getState().setPlaying(false),
  });
  befehlen('abspielen');
  expect(spielt()).toBe(true);
  // Taking the player away calls its `anhalten`, and that writes `playing` back to false.
  abmelden();
  expect(spielt()).toBe(false);
});
