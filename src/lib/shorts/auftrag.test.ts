/*
 * Checks the record of a run that makes shorts and the plan of a single short. The run's helpers
 * take a record and hand back the next one, so the tests chain them and read progress, texts and
 * states from the result. The plan is judged by its subtitle height, its tiles and the
 * contradictions it reports. Both groups share one source.
 */
import { describe, expect, test } from 'vitest';
import {
  abgebrochen,
  auftragAnteil,
  auftragNeu,
  fertig,
  mitAnalyse,
  mitErgebnis,
  mitSchritt,
  mitShort,
  mitTeilschritt,
  quelleGeaendert,
} from './auftrag.ts';
import { shortBauplanBauen } from './bauplan.ts';
import { zonenFuerLayout } from './layouts.ts';
import type { Laufeinstellung, Laufquelle } from './typen.ts';

/**
 * The casts let these objects carry just a few fields of their types; code under test that reads
 * another one gets undefined.
 */
const einstellung = { anzahl: 3, untertitel: true, inhalt: true } as Laufeinstellung;
const quelle = { name: 'Talk', pfad: '/a.mp4', abdruck: 'x' } as Laufquelle;
/**
 * A function, so that each test starts from a run of its own.
 */
const neu = () =>
  auftragNeu(1, { quelleSeqId: 's', quelleName: 'Film', clipId: 'c', fest: quelle }, einstellung);

describe('a run', () => {
  test('never goes back, and is over only when it says so', () => {
    const weit = mitTeilschritt(neu(), 'Hört zu', 0.5);
    // A new step changes the text but keeps the 0.5 already reached.
    expect(mitSchritt(weit, 'auswaehlen')).toMatchObject({
      anteil: 0.5,
      text: 'Abschnitte werden ausgewählt…',
    });
    // A part beyond the whole, here 1.2, stops at 0.995: a full 1 is left to the end of the run.
    expect(mitTeilschritt(weit, '', 1.2).anteil).toBe(0.995);
    const form = { shorts: 3, untertitel: true };
    expect(auftragAnteil(form, 'bauen', 1)).toBeCloseTo(0.4733, 3);
    expect(auftragAnteil(form, 'speichern', 1)).toBeCloseTo(0.572);
    expect(auftragAnteil(form, 'untertitel', 2)).toBeCloseTo(0.8867, 3);
  });

  test('says of every short how far it came', () => {
    let auftrag = neu();
    // Four results although the setting asks for three: the totals below follow the results.
    for (const id of ['a', 'b', 'c', 'd']) auftrag = mitErgebnis(auftrag, id, {});
    for (const id of ['a', 'b']) auftrag = mitShort(auftrag, id, { art: 'vollstaendig' });
    auftrag = mitShort(auftrag, 'c', { art: 'ohneUntertitel' });
    auftrag = mitShort(auftrag, 'd', { art: 'untertitelLaeuft' });
    // The short whose subtitles are still running counts as not finished.
    expect(fertig(auftrag).text).toBe(
      '2 von 4 Shorts vollständig · 1 ohne Untertitel · 1 nicht abgeschlossen.',
    );
    // Cancelling counts all four results as kept, but turns the running one, fourth in the list,
    // into a cancelled one.
    const ende = abgebrochen(auftrag);
    expect(ende.text).toBe('Abgebrochen – 4 bereits fertige Short(s) bleiben.');
    expect(ende.staende[3]).toMatchObject({ art: 'abgebrochen', nummer: 4 });
    expect(abgebrochen(neu()).text).toBe('Abgebrochen. Nichts wurde verändert.');
  });

  test('collects what it has found out, each thing once', () => {
    const einmal = mitAnalyse(neu(), { hinweise: ['a'], rueckfall: 'x' });
    // The second call brings no rueckfall, and the first one must survive it. Arrays have to match
    // in full here, so a doubled 'a' would fail.
    expect(mitAnalyse(einmal, { hinweise: ['a', 'b'] }).analyse).toMatchObject({
      hinweise: ['a', 'b'],
      rueckfall: 'x',
    });
  });

  // Another path means exchanged, another abdruck at the same path means changed; null stands for
  // a source that is gone.
  test.each([
    [null, 'ist nicht mehr im Projekt'],
    [{ abdruck: 'x', pfad: '/b.mp4' }, 'wurde ausgetauscht'],
    [{ abdruck: 'y', pfad: '/a.mp4' }, 'hat sich seit dem Start geändert'],
    [{ abdruck: 'x', pfad: '/a.mp4' }, null],
  ])('with the source now %j is told: %s', (jetzt, satz) => {
    const grund = quelleGeaendert(neu(), jetzt);
    if (satz) expect(grund).toContain(satz);
    else expect(grund).toBeNull();
  });
});

describe('a plan', () => {
  // The zones follow the layout of the case, while felder comes last and can still replace them.
  const plan = (felder: Partial<Parameters<typeof shortBauplanBauen>[0]>) =>
    shortBauplanBauen({
      von: 0,
      bis: 30,
      quelle,
      ziel: { b: 1080, h: 1920 },
      layout: 'gestapelt',
      zonen: zonenFuerLayout(felder.layout ?? 'gestapelt'),
      ...felder,
    });
  const arten = (felder: Parameters<typeof plan>[0]) => plan(felder).widersprueche.map(({ art }) => art);

  test.each([
    ['over the picture where it fills the frame', {}, 0.82, []],
    ['between two people, and not over the mouth of one', { textAnNaht: true }, 0.5, []],
    ['at the bottom of a large screen', { textAnNaht: true, layout: 'bildschirm' }, 0.82, []],
    ['under it where there is room', { layout: 'solo', kacheln: [{ x: 0, y: 0, b: 1, h: 0.7 }] }, 0.79, []],
    [
      'over it where too little room is left',
      { layout: 'solo', rahmenArt: 'mittig' },
      0.82,
      ['textzoneKnapp'],
    ],
    ['as well as it can when it is huge', { schriftAnteil: 0.3 }, 0.73, []],
  ] as const)('puts text %s', (_, felder, y, widersprueche) => {
    // Close means within 0.005 here, as no digits are given.
    expect(plan(felder).untertitelY).toBeCloseTo(y);
    expect(arten(felder)).toEqual(widersprueche);
  });

  test('tells what doesn’t fit, and is complete all the same', () => {
    const [links] = zonenFuerLayout('solo');
    expect(arten({ bis: 0 })).toEqual(['zeitfenster']);
    // The zone begins at 0.9 and is 0.3 wide, so it ends at 1.2, past the right edge at 1.
    expect(arten({ layout: 'solo', zonen: [{ ...links!, x: 0.9, b: 0.3 }] })).toEqual(['zoneDraussen']);
    expect(arten({ zonen: zonenFuerLayout('drei') })).toEqual(['zonenZahl']);
    expect(arten({ layout: 'wechsel' })).toEqual([]);
    // The plan lasts 30 seconds, and this line starts at 40.
    expect(arten({ untertitel: [{ start: 40, ende: 41, text: 'x' }] })).toEqual(['untertitelAusserhalb']);
    // One tile is given for a layout of three, and the plan still has three.
    expect(plan({ layout: 'drei', kacheln: [{ x: 0, y: 0, b: 1, h: 1 }] }).kacheln).toHaveLength(3);
  });
});
