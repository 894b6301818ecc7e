/*
 * Runs typed German sentences through the planner and compares the names of the resulting steps.
 * The planner matches patterns anywhere in the lowercased sentence, so "Kontakt" asks for beats
 * through its "takt".
 */
import { expect, test } from 'vitest';
import { KIBEFEHL_BEISPIELE, kiBefehlPlanen } from './planen.ts';

test.each([
  ['Mach es 9:16 und entferne alle Pausen', ['Pausen entfernen', 'Format 9:16']],
  ['Exportiere in 9:16', ['Export']],
  ['Mach es hochkant, rendern kann ich selbst', ['Format 9:16', 'Export']],
  [
    'Entferne alle Pausen und leg den Look Teal und Orange drüber',
    ['Pausen entfernen', 'Look Teal & Orange'],
  ],
  ['Mach es warm', ['Look Golden Hour']],
  ['Schwarz-weiß bitte', ['Look Film Noir']],
  ['Gib dem Video Farbe', ['Look Kino 2383']],
  ['Kontakt', ['Beats erkennen']],
  ['Mach ein Werbevideo', ['Regie']],
  ['Kannst du drei Anzeigen daraus machen?', ['Regie']],
  ['Untertitel anzeigen', ['Untertitel']],
  ['Exportiere das Werbevideo', ['Export']],
  ['Mach meine Werbung 9:16', ['Format 9:16']],
  ['Entferne alle Pausen aus meinem Bewerbungsvideo', ['Pausen entfernen']],
  ['Mach drei Shorts aus dem Vortrag', ['Shorts Studio']],
  ['Mach das Video passend für Shorts', ['Format 9:16']],
  ['Hol mir einen Kaffee', []],
  ['', []],
])('“%s” asks for %j', (satz, schritte) => {
  // The order counts: steps come in the planner's fixed order, so pauses precede the format even
  // where the sentence names 9:16 first.
  expect(kiBefehlPlanen(satz).map(({ name }) => name)).toEqual(schritte);
});

test('every example is understood', () => {
  // Exactly one step each, so a widened pattern that also catches another example fails here.
  for (const satz of KIBEFEHL_BEISPIELE) expect(kiBefehlPlanen(satz)).toHaveLength(1);
});
