/*
 * Checks the texts, badges, search and order of the project list against small made-up entries.
 * Tables cover the functions that work on one project; the last two tests build whole lists,
 * because there a result depends on the other entries.
 */
import { expect, test } from 'vitest';
import type { RecentsEintrag } from '../einstellungen/typen.ts';
import {
  dateiname,
  kartenzusatz,
  projektArt,
  projekteOrdnen,
  projekteSuchen,
  seitenLabel,
  zeitSeit,
} from './projektliste.ts';

/**
 * Noon on 11 November 2026, local time, as months count from 0. Passing it in keeps the results
 * independent of the clock.
 */
const JETZT = new Date(2026, 10, 11, 12).getTime();

// Each unit is rounded from the one before: 59 min 40 s becomes 60 minutes and so 1 hour, not “vor
// 60 Min.”.
test.each([
  [20, 'gerade eben'],
  [30, 'vor 1 Min.'],
  [59 * 60 + 40, 'vor 1 Std.'],
  [23.4 * 3600, 'vor 23 Std.'],
  [30 * 3600, 'vor 1 Tag'],
  [6.4 * 86400, 'vor 6 Tagen'],
  [8 * 86400, '03.11.2026'],
])('a project saved %d seconds ago reads “%s”', (sekunden, text) => {
  expect(zeitSeit(JETZT - sekunden * 1000, JETZT)).toBe(text);
});

// 4:5 gives 0.8, above the 0.75 below which a project counts as shorts. An unknown size has no
// badge but falls back to 16 by 9, thus video.
test.each([
  [1080, 1080, '1:1', 'quadrat'],
  [1080, 1350, '4:5', 'video'],
  [3840, 2160, '4K', 'video'],
  [1920, 1080, '16:9', 'video'],
  [2560, 1080, '16:9', 'video'],
  [1080, 1920, '9:16', 'shorts'],
  [0, 0, '', 'video'],
])('%d × %d has the badge “%s” and counts as %s', (breite, hoehe, label, art) => {
  expect(seitenLabel(breite, hoehe)).toBe(label);
  expect(projektArt({ breite, hoehe })).toBe(art);
});

test.each([
  ['Film', 'Film.velmoproj', ''],
  ['Film: Teil 1?', 'Film Teil 1.velmoproj', ''],
  ['Film', 'Film (Konflikt Anna 2027-01-02).velmoproj', 'Film (Konflikt Anna 2027-01-02)'],
  ['Film', 'Film 2.velmoproj', 'Film 2'],
  ['Hochzeit', 'Unbenanntes Projekt 3.velmoproj', ''],
])('the card of “%s” in %s also reads “%s”', (name, datei, text) => {
  expect(dateiname({ path: `/netz/${datei}`, name })).toBe(text);
});

test('two cards of one name also tell their folders', () => {
  const alle = ['/home/Velmo/Film', '/stick/Film/Film', '/home/Velmo/Zoo'].map((pfad) => ({
    path: `${pfad}.velmoproj`,
    name: pfad.split('/').at(-1),
  })) as RecentsEintrag[];
  // The two films have files named like themselves, so only their folders differ. Nothing else is
  // called Zoo, so its card needs no addition.
  expect(alle.map((eintrag) => kartenzusatz(eintrag, alle))).toEqual([
    'im Ordner „Velmo"',
    'im Ordner „Film"',
    '',
  ]);
});

test('projects are found by any part of their name and sorted as Germans sort', () => {
  const liste = [
    { name: 'Zoo', dauer: 5 },
    { name: 'Äpfel', dauer: 90 },
    { name: 'berge' },
    { name: 'Apfelkuchen', dauer: 20 },
  ].map((eintrag) => ({ path: `/p/${eintrag.name}.velmoproj`, ...eintrag })) as RecentsEintrag[];
  const namen = (eintraege: RecentsEintrag[]) => eintraege.map(({ name }) => name);
  // Words match in any order, but each must occur.
  expect(namen(projekteSuchen(liste, 'kuchen APFEL'))).toEqual(['Apfelkuchen']);
  // Some systems write an umlaut as two signs.
  expect(namen(projekteSuchen(liste, 'äpf'.normalize('NFD')))).toEqual(['Äpfel']);
  // Plain code unit order would put “berge” behind “Zoo” and “Äpfel” last.
  expect(namen(projekteOrdnen(liste, 'name'))).toEqual(['Äpfel', 'Apfelkuchen', 'berge', 'Zoo']);
  // A project without a length counts as 0 and comes last.
  expect(namen(projekteOrdnen(liste, 'dauer'))).toEqual(['Äpfel', 'Apfelkuchen', 'Zoo', 'berge']);
  expect(namen(projekteOrdnen(liste, 'zeit'))).toEqual(namen(liste));
});
