/*
 * Checks that timelines keep their own content while only one of them is open. The open timeline
 * lives in the top-level fields of the project, and its entry in `sequenzen` is a copy that goes
 * stale until a switch or a snapshot writes it back. The tests therefore compare both places. They
 * also cover naming, removal and edits to a timeline that is closed.
 */
import { describe, expect, test } from 'vitest';
import { neuerClip } from '../clip/bauen.ts';
import { neuesProjekt } from '../projekt/neu.ts';
import type { Projekt } from '../projekt/typen.ts';
import { zumSpeichern } from '../projektdatei/speichern.ts';
import {
  alleSequenzen,
  beiOffener,
  hauptSequenzSichern,
  neueSequenzAnlegen,
  sequenzAnhaengen,
  sequenzEntfernen,
  sequenzNameFrei,
  sequenzUmbenannt,
  sequenzWechseln,
} from './sequenzen.ts';

const clip = (label: string) =>
  neuerClip({ type: 'text', trackId: 'v1', start: 0, out: 4, label, color: '#fff' });
const titel = (projekt: Projekt) => projekt.clips.map(({ label }) => label);

/** A project with the clip "Film" in its main timeline and an open short with the clip "Short". */
function mitShort() {
  const film = { ...neuesProjekt(), clips: [clip('Film')] };
  const short = neueSequenzAnlegen(film, {
    name: 'Short',
    settings: { ...film.settings, width: 1080, height: 1920 },
  });
  // Replaces only the top-level clips. The short's entry in the list still has none, which the
  // saving test relies on.
  return { ...short, clips: [clip('Short')] };
}

test('each timeline keeps its clips, format and view while others are open', () => {
  const short = mitShort();
  const haupt = short.sequenzen[0]!;
  const ansicht = { playhead: 3, auswahl: ['x'], zoom: 80, scrollX: 9 };

  // The view goes to the timeline being left, here the short, so it is read from entry 1 after
  // switching back.
  const zurueck = sequenzWechseln(short, haupt.id, ansicht)!;
  expect(titel(zurueck)).toEqual(['Film']);
  expect(zurueck.settings.width).toBe(1920);
  const wieder = sequenzWechseln(zurueck, short.aktiveSequenz)!;
  expect(titel(wieder)).toEqual(['Short']);
  expect(wieder.settings.width).toBe(1080);
  expect(wieder.sequenzen[1]?.ansicht).toEqual(ansicht);
  expect(sequenzWechseln(short, 'unbekannt')).toBeNull();
});

test('a saved project holds the open timeline as it stands now', () => {
  const short = mitShort();
  const gespeichert = zumSpeichern(short);
  expect(gespeichert.sequenzen?.[1]?.clips).toEqual(short.clips);
  // The snapshot is a new list; the project passed in keeps its stale, empty entry.
  expect(short.sequenzen[1]?.clips).toEqual([]);
  expect(gespeichert).not.toHaveProperty('bereichStand');
  expect(alleSequenzen(short)).toEqual(gespeichert.sequenzen);
});

test('a list of timelines that names no open one loses none of them', () => {
  // With no open id no entry matches, so the top-level content gets a new id and, as
  // "Hauptprojekt" is taken, the name "Hauptprojekt 2".
  const { aktiveSequenz: _, ...ohneOffene } = mitShort();
  const gesichert = hauptSequenzSichern(ohneOffene);
  expect(gesichert.sequenzen.map(({ name }) => name)).toEqual(['Hauptprojekt', 'Short', 'Hauptprojekt 2']);
  expect(titel(gesichert)).toEqual(['Short']);
  expect(gesichert.sequenzen.find(({ id }) => id === gesichert.aktiveSequenz)?.clips).toBe(gesichert.clips);
});

describe('names', () => {
  test('a taken name gets the first free number', () => {
    const sequenzen = ['Short', 'Short 2', 'Short 4'].map((name) => ({ ...mitShort().sequenzen[0]!, name }));
    // Counting starts at 2 and stops at the first gap, so 3 wins although 4 is taken.
    expect(sequenzNameFrei({ sequenzen }, 'Short')).toBe('Short 3');
    expect(sequenzNameFrei({ sequenzen }, 'Neu')).toBe('Neu');
  });

  // Names are trimmed first. A blank one, or the short's own, changes nothing and gives null.
  test.each([
    ['  Teaser ', 'Teaser'],
    ['Hauptprojekt', 'Hauptprojekt 2'],
    ['Short', null],
    ['   ', null],
  ])('renaming the short to "%s" gives %s', (wunsch, name) => {
    const short = mitShort();
    const neues = sequenzUmbenannt(short, short.aktiveSequenz, wunsch);
    expect(neues?.sequenzen[1]?.name ?? null).toBe(name);
  });
});

test('only a closed short can be removed', () => {
  const short = mitShort();
  const [haupt, offener] = short.sequenzen;
  // The main timeline is closed here and still stays; the short is refused because it is open.
  expect(sequenzEntfernen(short, haupt!.id)).toBeNull();
  expect(sequenzEntfernen(short, offener!.id)).toBeNull();
  const zurueck = sequenzWechseln(short, haupt!.id)!;
  expect(sequenzEntfernen(zurueck, offener!.id)?.sequenzen).toHaveLength(1);
});

test('a timeline changes without being opened, the open one where it stands now', () => {
  const leere = { name: 'Short', settings: neuesProjekt().settings };
  const projekt = sequenzAnhaengen({ ...neuesProjekt(), clips: [clip('Film')] }, leere);
  const [haupt, short] = projekt.sequenzen;
  const schreiben = (vorher: Projekt, id: string, label: string) =>
    beiOffener(vorher, id, (offene) => ({ ...offene, clips: [...offene.clips, clip(label)] }));

  // The inner call opens the short, writes and switches back; the outer one finds its timeline
  // open and writes straight to the top.
  const danach = schreiben(schreiben(projekt, short!.id, 'Zeile')!, haupt!.id, 'Titel')!;
  expect(danach.aktiveSequenz).toBe(haupt!.id);
  expect(alleSequenzen(danach).map(({ clips }) => clips.map(({ label }) => label))).toEqual([
    ['Film', 'Titel'],
    ['Zeile'],
  ]);
  expect(schreiben(projekt, 'gelöscht', 'verloren')).toBeNull();
});
