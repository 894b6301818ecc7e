import { expect, test } from 'vitest';
import { adsErgebnis, adsPlan } from '../../../tests/adsplan.ts';
import { neuerEditorStore } from '../store/store.ts';

/** A store whose board has two ads, and ways to change the first one and to read what it is. */
function tafel() {
  const store = neuerEditorStore();
  const a = store.getState();
  const plaene = [adsPlan('ad-1'), adsPlan('ad-2')];
  a.regieAdsSichern(plaene, adsErgebnis(...plaene), 'Stifte');
  const { schnittplan, eingabe } = plaene[0]!;
  const schneiden = (kopf: string) =>
    a.adsPlanErsetzen('ad-1', { ...schnittplan, kopf }, { ...eingabe, vorgabe: kopf });
  const jetzt = () => {
    const [erster, zweiter] = store.getState().project.regieAds!.plaene;
    expect(zweiter).toEqual(plaene[1]);
    return [erster!.schnittplan.kopf, erster!.eingabe.vorgabe];
  };
  return { store, a, schneiden, jetzt, vorher: [schnittplan.kopf, eingabe.vorgabe] };
}

test('cut plan and what it was made from change together, unsaved, and an undo takes both back', () => {
  const { store, a, schneiden, jetzt, vorher } = tafel();
  a.markSaved('/film.velmoproj', store.getState().projektMarke);
  schneiden('A');
  schneiden('B');
  expect([jetzt(), store.getState().dirty]).toEqual([['B', 'B'], true]);
  a.undo();
  a.undo();
  expect(jetzt()).toEqual(vorher);
});

test('one ad goes back and forth by itself, also after an undo of the whole project', () => {
  const { a, schneiden, jetzt, vorher } = tafel();
  schneiden('A');
  schneiden('B');
  expect([a.adsPlanSchritt('ad-1', -1), jetzt(), a.adsPlanStand('ad-1')]).toEqual([
    true,
    ['A', 'A'],
    { zurueck: 1, vor: 1 },
  ]);
  a.undo();
  expect([jetzt(), a.adsPlanStand('ad-1')]).toEqual([['B', 'B'], { zurueck: 2, vor: 0 }]);
  a.undo();
  a.undo();
  expect([jetzt(), a.adsPlanSchritt('ad-1', -1)]).toEqual([vorher, false]);
  expect([a.adsPlanSchritt('ad-1', 1), jetzt()]).toEqual([true, ['A', 'A']]);
  schneiden('C');
  expect([a.adsPlanSchritt('ad-1', 1), a.adsPlanSchritt('ad-2', -1), a.adsPlanSchritt('weg', -1)]).toEqual([
    false,
    false,
    false,
  ]);
});

test('twenty earlier versions of an ad stay', () => {
  const { a, schneiden } = tafel();
  for (let i = 0; i < 25; i++) schneiden(String(i));
  expect(a.adsPlanStand('ad-1')).toEqual({ zurueck: 20, vor: 0 });
});
