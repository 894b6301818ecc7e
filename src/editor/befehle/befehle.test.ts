/*
 * Tests the command table together with the matching of keys. Short texts such as "Strg b" become
 * key presses, which are looked up among the keys of all commands. Two further tests cover the
 * shortcut text for menus and what deleting does when a transition is selected.
 */
import { expect, test } from 'vitest';
import { editorStore } from '../store/store.ts';
import { BEFEHLE, type Befehlswort, befehl, befehlen } from './befehle.ts';
import { befehlFuer, kuerzelText, type Taste, type Tastendruck } from './taste.ts';

const TASTEN = (Object.keys(BEFEHLE) as Befehlswort[]).map((wort): [Befehlswort, readonly Taste[]] => [
  wort,
  befehl(wort).tasten ?? [],
]);

/**
 * The last word is the key and those before it are modifiers. Space has to be spelled out because
 * the text is split at blanks; its key becomes ' ' while its code stays 'Space'. Digit2 reaches
 * the matcher through code in the same way.
 */
const druck = (text: string): Tastendruck => {
  const teile = text.split(' ');
  const key = teile.at(-1) ?? '';
  return {
    key: key === 'Space' ? ' ' : key,
    code: key,
    ctrlKey: teile.includes('Strg'),
    metaKey: teile.includes('Cmd'),
    shiftKey: teile.includes('Umschalt'),
    altKey: teile.includes('Alt'),
  };
};

test.each<[string, Befehlswort | null]>([
  ['Strg b', 'split'],
  ['Strg Umschalt B', 'alleTeilen'],
  ['b', 'trennmodus'],
  ['Strg Umschalt Z', 'redo'],
  ['Cmd z', 'undo'],
  ['Strg y', 'redo'],
  ['Strg j', 'zurueck'],
  ['Strg w', null],
  ['Strg Umschalt Q', null],
  ['Strg ArrowLeft', 'bildZurueck'],
  ['Strg Alt ,', 'settings'],
  ['Strg ,', 'leiser'],
  ['Umschalt K', 'keyframe'],
  ['k', 'anhalten'],
  ['m', 'marker'],
  ['Umschalt M', 'grosserMonitor'],
  ['Umschalt Digit2', 'rechteSpalte'],
  ['z', null],
  ['Umschalt Z', 'einpassen'],
  ['Alt z', 'auswahlEinpassen'],
  ['Strg Alt [', 'allesLinks'],
  ['Umschalt Delete', 'ripple'],
  ['Backspace', 'delete'],
  ['Space', 'abspielen'],
  ['i', 'quellanfang'],
  ['Strg i', 'import'],
  ['Umschalt ArrowLeft', 'sekundeZurueck'],
])('%s means %s', (text, wort) => {
  expect(befehlFuer(TASTEN, druck(text))).toBe(wort);
});

test.each<[Befehlswort, string]>([
  ['redo', 'Strg+Umschalt+Z'],
  ['settings', 'Strg+Alt+,'],
  ['kleiner', 'Strg+−'],
  ['ripple', 'Umschalt+Entf'],
])('the menu names the keys of %s %s', (wort, text) => {
  // Entries marked still are skipped, so redo shows its first combination and not Strg+Y.
  const taste = befehl(wort).tasten?.find(({ still }) => !still);
  expect(taste && kuerzelText(taste)).toBe(text);
});

// The transition joins two clips, and both must outlive it: loeschen takes the transition's branch
// and never reaches deleteSelected.
test('a selected transition is deleted alone', () => {
  const stand = () => editorStore.getState();
  const [a, b] = [0, 4].map((zeit) => stand().addTextClip('v1', zeit));
  stand().selectTransition(stand().addTransition('v1', a!, b!, 'fade', 0.5));
  befehlen('delete');
  expect(stand()).toMatchObject({
    selectedTransitionId: null,
    project: { transitions: [], clips: [{}, {}] },
  });
});
