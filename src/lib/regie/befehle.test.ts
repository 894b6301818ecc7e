/*
 * Checks the way from a typed sentence to a changed cut: how sentences and model answers are read,
 * and what the commands then do to a plan. The plans come from the real planner, fed with small
 * made-up takes and scenes, so a change in the planner can fail these tests too. Several tests
 * pass the input returned by one command on to the next, which is how commands add up. The last
 * two tests cover reference profiles and export file names.
 */
import { describe, expect, test } from 'vitest';
import type { Brollquelle, Plantake, Schnittplaneingabe } from '../projekt/plantypen.ts';
import { befehlAnwenden, szenenImPlan } from './befehlanwenden.ts';
import { befehlLesen, bleibtSo, werkzeugAntwortLesen } from './befehle.ts';
import { kettenEintraege } from './planlinie.ts';
import { referenzMachbarkeit, referenzProfilBilden } from './referenz.ts';
import { schnittplanBauen } from './schnittplan.ts';
import { exportBericht, variantenDateinamen } from './variantendateien.ts';

// Many rows are near twins, in which a negation, a comparison or another subject such as music
// turns a command into an unclear one. A 0 means that no number was read; the ordinal in »die
// zweite Szene« counts as none.
test.each([
  ['Szene 2 weg', 'szene-weg', 2],
  ['die zweite Szene weg', 'szene-weg', 0],
  ['Bitte ohne Bild', 'szene-weg', 0],
  ['andere Aufnahme', 'szene-tauschen', 0],
  ['Die Szene passt nicht, nimm eine andere', 'szene-tauschen', 0],
  ['Die Szene passt nicht, tausch sie aus', 'szene-tauschen', 0],
  ['Die Szene stört, mach sie weg', 'szene-weg', 0],
  ['Das Bild ist zu dunkel und muss weg', 'szene-weg', 0],
  ['Szene 2 passt nicht, entfernen', 'szene-weg', 2],
  ['Die Szene ist super, keine Änderung nötig', 'unklar', 0],
  ['Die Musik soll raus, das Bild ist gut', 'unklar', 0],
  ['Kein Untertitel über dem Bild bitte', 'unklar', 0],
  ['Das Bild ist schön, aber die Musik soll anders klingen', 'unklar', 0],
  ['Nimm die andere Szene', 'szene-tauschen', 0],
  ['Die Szene bitte rausnehmen', 'szene-weg', 0],
  ['Die Szene soll nicht weg', 'unklar', 0],
  ['Nicht die Szene tauschen', 'unklar', 0],
  ['Die Aufnahme ist herausragend', 'unklar', 0],
  ['Die anderen Szenen sind super', 'unklar', 0],
  ['Die andere Szene ist besser', 'unklar', 0],
  ['Tausch die Szene bitte nicht', 'unklar', 0],
  ['Keine andere Szene nehmen', 'unklar', 0],
  ['Ohne Szene geht es nicht', 'unklar', 0],
  ['Die Szene ist zu weit rausgezoomt', 'unklar', 0],
  ['Nicht die Szene, sondern die Musik raus', 'unklar', 0],
  ['Eine andere Szene wäre schöner', 'szene-tauschen', 0],
  ['Die Untertitel kommen zu früh', 'unklar', 0],
  ['Die Szene kommt zu spät', 'unklar', 0],
  ['Der erste Satz ist hinten abgeschnitten', 'unklar', 0],
  ['Das ist nicht zu spät', 'unklar', 0],
  ['Mach die Untertitel kürzer', 'unklar', 0],
  ['hier zu früh geschnitten', 'schnitt-spaeter', 0],
  ['Hier ist was abgeschnitten', 'schnitt-frueher', 0],
  ['mach es kürzer', 'neu-planen', 0],
  ['schöner', 'unklar', 0],
])('»%s« is read as %s %i', (satz, art, nummer) => {
  // The strict comparison also makes sure that none of these sentences carries the flag for all
  // scenes.
  expect(befehlLesen(satz)).toEqual({ art, nummer, text: satz });
});

test.each(['Ich will gar keine Szene in der Anzeige', 'Alle Szenen raus', 'Ohne Bilder bitte'])(
  '»%s« goes for all scenes',
  (satz) => expect(befehlLesen(satz)).toMatchObject({ art: 'szene-weg', alle: true }),
);

// Praise counts only when no complaint follows it. »schöner« is unclear as a command, yet it is no
// approval either.
test.each([
  ['Die Szene soll nicht weg', true],
  ['Super, gefällt mir!', true],
  ['Alles gut so, danke!', true],
  ['Danke, aber die Schrift ist zu klein', false],
  ['Gefällt mir nicht', false],
  ['Die Szene ist toll, aber zu dunkel', false],
  ['schöner', false],
])('»%s« leaves all as it is: %j', (satz, bleibt) => expect(bleibtSo(satz)).toBe(bleibt));

// A number is dropped where the tool has no use for it, as with replanning, and where it is out of
// range, as 120 is. The text null is valid JSON, so it gets past the parser and must be caught
// after it, while »gern!« already fails to parse.
test.each([
  ['{"werkzeug":"neu-planen","nummer":3}', 'neu-planen', 0],
  ['{"werkzeug":"szene-weg","nummer":120}', 'szene-weg', 0],
  ['{"werkzeug":"rm -rf","nummer":1}', 'unklar', 0],
  ['null', 'unklar', 0],
  ['gern!', 'unklar', 0],
])('the model’s answer %s is read as %s %i', (antwort, art, nummer) => {
  expect(werkzeugAntwortLesen(antwort, 'x')).toEqual({ art, nummer, text: 'x' });
});

describe('a command', () => {
  const SAETZE = [
    'Hallo zusammen ihr Lieben da draußen.',
    'Dieser Stift hier radiert wirklich richtig sauber.',
  ];
  // The take starts at second 5 of its recording, which leaves room for earlier starts. Words are
  // 0.4 s long and follow without a gap from 0.3 on, so the last of seven runs from 2.7 to 3.1,
  // inside the 4 s of the take.
  const take = (nr: number): Plantake => ({
    ...{
      assetId: `m${nr}`,
      takeId: `m${nr}#0`,
      name: `m${nr}`,
      von: 5,
      dauer: 4,
      rolle: 'kern',
      pausen: [],
      volume: 1,
    },
    woerter: SAETZE[nr % 2]!.split(' ').map((text, i) => ({ text, von: 0.3 + i * 0.4, bis: 0.7 + i * 0.4 })),
  });
  const broll = (assetId: string, punkt: number): Brollquelle => ({
    assetId,
    name: assetId,
    dauer: 20,
    punkte: [punkt],
  });
  const eingabe = (brolls: Brollquelle[]): Schnittplaneingabe => ({
    vorgabe: 'social',
    wunsch: null,
    wortschatz: [],
    musik: null,
    bildGuete: {},
    brolls,
    takes: [take(0), take(1)],
  });
  // Start of each line in its recording, rounded to hundredths so that exact comparison works.
  const anfaenge = (plan: ReturnType<typeof schnittplanBauen>) =>
    kettenEintraege(plan.abschnitte).map(({ stuecke }) => Number(stuecke[0]!.von.toFixed(2)));
  // Builds the plan anew from the given material, so handing in the input of an earlier result
  // continues from there. Without a second, the first scene is meant.
  const anwenden = (satz: string, material: Schnittplaneingabe, beiSekunde?: number) =>
    befehlAnwenden(befehlLesen(satz), schnittplanBauen(material), material, { beiSekunde });

  test('swaps a scene, and remembers what was preferred', () => {
    const ergebnis = anwenden('andere Szene', eingabe([broll('b', 0.9), broll('c', 0.5)]));
    expect(ergebnis).toMatchObject({ getan: true, paar: { bevorzugtId: 'c', abgelehntId: 'b' } });
    const allein = anwenden('andere Szene', eingabe([broll('b', 0.9)]));
    expect(allein).toMatchObject({
      getan: false,
      satz: expect.stringContaining('die einzige Anwendungsszene'),
    });
  });

  test('swaps scenes in turn, and begins again with the first', () => {
    let material = eingabe([broll('b', 0.9), broll('c', 0.5), broll('d', 0.3)]);
    // Traced through: b is ruled out and c comes, then b and c are ruled out and d comes. With all
    // three ruled out nothing is left, so only d is barred and b, with the highest score, returns.
    const gesehen = ['b', 'c', 'd'].map(() => {
      const ergebnis = anwenden('andere Szene', material);
      if (!ergebnis.getan) throw new Error(ergebnis.satz);
      material = ergebnis.eingabe;
      return szenenImPlan(ergebnis.schnittplan)[0]!.brollId;
    });
    expect(gesehen).toEqual(['c', 'd', 'b']);
  });

  test('takes one scene after another out, or all at once', () => {
    const material = eingabe([broll('b', 0.9), broll('c', 0.5)]);
    const einmal = anwenden('Szene weg', material);
    expect(einmal.satz).toBe('„b" ist raus. Dafür passt jetzt eine andere Aufnahme an diese Stelle.');
    // Checking getan narrows the type; if the first removal had failed, the value would be false
    // and the expectation below would fail.
    const zweimal = einmal.getan && anwenden('Szene weg', einmal.eingabe);
    const alle = anwenden('gar keine Szene', material);
    // Taking out both scenes singly must end like removing all at once, with only the speaker in
    // view.
    for (const ergebnis of [zweimal, alle])
      expect(ergebnis).toMatchObject({ satz: expect.stringContaining('durchgehend der Sprecher') });
  });

  test('holds when another follows, with its words in step', () => {
    const material = eingabe([broll('b', 0.9)]);
    const ohne = anwenden('Szene 1 weg', material);
    if (!ohne.getan) throw new Error(ohne.satz);
    // Uses plan and input of the first command. Had the removal been kept in the plan alone, this
    // rebuild would bring the scene back.
    const spaeter = befehlAnwenden(befehlLesen('hier zu früh geschnitten'), ohne.schnittplan, ohne.eingabe, {
      beiSekunde: 3,
    });
    if (!spaeter.getan) throw new Error(spaeter.satz);
    expect(szenenImPlan(spaeter.schnittplan)).toEqual([]);
    const vorher = schnittplanBauen(material);
    // Second 3 of the ad has to fall into the second take, since the first start is expected to
    // stay as it was.
    expect(anfaenge(spaeter.schnittplan)).toEqual([anfaenge(vorher)[0], 5.41]);
    expect(spaeter.satz).toContain('150 ms später (5,41 s in der Aufnahme)');
    const [alt, neu] = [vorher, spaeter.schnittplan].map(
      ({ untertitel }) => untertitel.at(-1)!.worte!.at(-1)!.von,
    );
    // The second take loses 0.15 s at its front, so its last word comes that much sooner in the
    // ad. Subtitles that ignored the new cut would show no difference.
    expect(alt! - neu!).toBeCloseTo(0.15);
  });

  test('lets a take begin earlier, again and again, up to the start of its recording', () => {
    // Plan and input are both replaced after every step; keeping either old one would repeat the
    // first step.
    let material = eingabe([]);
    let plan = schnittplanBauen(material);
    const erster = anfaenge(plan)[0]!;
    let schritte = 0;
    // Ends when the command is refused for lack of recording in front. The expectation inside also
    // stops a run in which a step moves nothing, which would otherwise never end.
    for (;;) {
      const ergebnis = befehlAnwenden(befehlLesen('1 früher anfangen'), plan, material);
      if (!ergebnis.getan) break;
      ({ schnittplan: plan, eingabe: material } = ergebnis);
      schritte++;
      expect(anfaenge(plan)[0]).toBeCloseTo(erster - schritte * 0.15);
    }
    // Less than one step is left over, so the refusal came no sooner than it had to.
    expect(anfaenge(plan)[0]).toBeLessThan(0.15);
  });
});

test('a reference is told by its cuts, and held against the material', () => {
  // Only the cut at 3 counts: 0.1 and 11.98 lie too close to the ends, 3.1 too close to the cut
  // before it. That leaves shots of 3 and 9 s, with a mean of 6.
  const profil = referenzProfilBilden({ name: 'r', dauer: 12, szenen: [0.1, 3, 3.1, 11.98] })!;
  expect(profil).toMatchObject({ einstellungen: 2, mittel: 6, einstieg: 3, kuerzeste: 3, laengste: 9 });
  expect(referenzProfilBilden({ name: 'r', dauer: 5, szenen: [] })!.satz).toContain(
    'eine durchgehende Einstellung',
  );
  // The 97 in the sentence are the 100 shots needed less the 3 at hand.
  const eng = referenzMachbarkeit({ ...profil, mittel: 0.1 }, 3, 30, 0);
  expect(eng).toMatchObject({ machbar: false, gebraucht: 100 });
  expect(eng.saetze[0]).toContain('Es fehlen 97.');
});

test('every ad gets a file name of its own', () => {
  const namen = variantenDateinamen(
    [{ ansatz: 'Akku' }, { ansatz: 'CON' }, { ansatz: '...' }],
    'Mein: Projekt',
    'mp4',
    ['mein- projekt_01_akku.mp4'],
  );
  // The colon can't stay in a file name. The existing file differs only in case and still forces a
  // (2), as some file systems treat both names as one. CON is a reserved device name on Windows
  // and gets an underscore, and a name of dots alone falls back to a general word.
  expect(namen).toEqual([
    'Mein- Projekt_01_Akku (2).mp4',
    'Mein- Projekt_02__CON.mp4',
    'Mein- Projekt_03_Variante.mp4',
  ]);
  // One file was queued and one failed, so the report gives the reason first and speaks of the
  // other in the singular.
  expect(exportBericht([{ datei: 'a.mp4' }], [{ ansatz: 'Akku', grund: 'Voll.' }])).toBe(
    '„Akku": Voll. — die andere Variante wurde eingereiht.',
  );
});
