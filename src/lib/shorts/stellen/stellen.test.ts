/*
 * Checks the search for excerpts from end to end with made-up speech, and its helpers for lengths,
 * cuts, shots, loudness and pictures with small inputs whose results can be worked out by hand.
 * Most finder tests build words with rede or vortrag, wrap them with quellen and replace only the
 * sources they are about. No real model or media file is needed, since recognisers and
 * measurements are plain functions and arrays.
 */
import { describe, expect, test } from 'vitest';
import { gesprochen } from '../../../../tests/rede.ts';
import type { Wortzeit } from '../../projekt/typen.ts';
import { hatBewegung } from '../../regie/bildguete.ts';
import { BILD_FRAGEN, bildStelle } from '../bildurteil.ts';
import { highlightsAusPegel } from '../highlights.ts';
import { abschnitteVerschmelzen, abschnittTeilen } from './bildweg.ts';
import { nurGeraeusche, type Stellenquellen, stellenFinden } from './finder.ts';
import { laengenPunkte, schnittPunkte } from './kandidaten.ts';

/** Words of 0.4 s; a number is a silence. */
const rede = (...teile: (string | number)[]) => gesprochen(teile, 0.4);

/**
 * The least a search needs: words, a range, and a signal that doesn't fire. Optional sources stay
 * missing unless a test adds them, so hints about them are to be expected. Without words the range
 * is 300 s long.
 */
const quellen = (worte: Wortzeit<'datei'>[], felder: Partial<Stellenquellen> = {}): Stellenquellen => ({
  worte: async () => worte,
  bereich: { von: 0, bis: worte.at(-1)?.bis ?? 300 },
  melden: () => {},
  signal: new AbortController().signal,
  ...felder,
});

test('an excerpt is best at two thirds of the longest, and with silence at its cuts', () => {
  // The ideal for 60 s is 0.66 · 60 = 39.6 s. Both 19.8 and 59.4 s are off by half of that, hence
  // 50.
  expect([39.6, 19.8, 59.4].map((dauer) => laengenPunkte(dauer, 60))).toEqual([100, 50, 50]);
  // Each side counts up to 0.08 s of silence. 0.04 s on one side and none on the other give (0.5 +
  // 0) / 2, so 25.
  expect([schnittPunkte(0.08, 1), schnittPunkte(0.04, 0)]).toEqual([100, 25]);
});

test.each([
  ['* Musik * [Applaus]', true],
  ['* Musik * Heute sprechen wir über Geld. * Musik *', false],
  ['Untertitel sind wichtig für alle.', false],
  ['Untertitel im Auftrag des ZDF', true],
])('»%s« holds only noise: %s', (text, nur) => {
  // Split at spaces, so that a marker like "* Musik *" arrives as three words. The last row has no
  // brackets at all and is noise only through nurTonmarken.
  expect(nurGeraeusche(text.split(' ').map((wort) => ({ text: wort })))).toBe(nur);
});

/** Many thoughts that differ, each of some 12 seconds. */
const THEMEN = 'Aktien Anleihen Immobilien Versicherung Rente Steuern Kredite Sparbuch Gold Fonds'.split(' ');
const vortrag = (anzahl: number) =>
  rede(
    ...Array.from({ length: anzahl }, (_, i) => {
      // From the eleventh on, a number makes the name unique (Aktien, then Aktien10), so that the
      // thoughts differ in at least one word.
      const thema = `${THEMEN[i % 10]}${i > 9 ? i : ''}`;
      return [
        `${thema} sind für viele Menschen in Deutschland ein wichtiges Thema mit vielen Fragen rund um ${thema} und das eigene Leben.`,
        0.2,
        `Man kann ${thema} in 3 Schritten verstehen und danach selbst entscheiden.`,
        1.5,
      ];
    }).flat(),
  );

describe('the finder', () => {
  test('chooses excerpts that stand apart and on their own, with a reason', async () => {
    const worte = rede(
      'Ein Notgroschen ist das Geld für kaputte Waschmaschinen, Autos und andere böse Überraschungen im Leben.',
      2,
      'Mieter haben oft Anspruch auf Wohngeld und wissen davon gar nichts, weil das Amt selten darüber spricht.',
      2,
      'Alte Handys gehören in die Sammelbox, denn darin stecken Gold, Kupfer und seltene Erden für neue Geräte.',
      2,
      'Brot bleibt im Steintopf länger frisch als im Kühlschrank, der ihm das Wasser aus der Krume zieht.',
      2,
    );
    // The sentences last 6 to 6.8 s, so each fits between 4 and 9 s alone, while two with the 2 s
    // of silence between them don't.
    const { stellen, hinweise } = await stellenFinden(quellen(worte), {
      maxDauer: 9,
      minDauer: 4,
      anzahl: 3,
    });
    expect(stellen).toHaveLength(3);
    for (const [i, { von, bis, begruendung, selbst }] of stellen.entries()) {
      // The air at both ends counts towards the longest length.
      expect(bis - von).toBeLessThanOrEqual(9);
      // The softest sounds of a word lie at its ends.
      const gesagt = worte.filter((wort) => wort.von >= von && wort.bis <= bis);
      // Half of the 2 s gap would be 1 s, so the limit of 0.15 s applies. The last word is left
      // out because the range ends with it and leaves no room for air.
      if (gesagt.at(-1) !== worte.at(-1)) expect(bis - gesagt.at(-1)!.bis).toBeCloseTo(0.15);
      if (gesagt[0] !== worte[0]) expect(gesagt[0]!.von - von).toBeCloseTo(0.15);
      expect(selbst.punkte).toBeGreaterThanOrEqual(60);
      expect(begruendung).not.toBe('');
      // Strictly later, so the excerpts don't even touch after the air has been added.
      if (i) expect(von).toBeGreaterThan(stellen[i - 1]!.bis);
    }
    expect(hinweise).toContain('Was im Bild zu sehen ist, wurde nicht ausgewertet.');
  });

  test('asks the model about the best ones, best first', async () => {
    const gefragt: string[] = [];
    const urteil = async (text: string) => {
      gefragt.push(text);
      return { klar: true, grund: '' };
    };
    // One wished excerpt gives max(8, 8 · 1) = 8 looks, far fewer than the candidates that 30
    // themes yield.
    const { stellen } = await stellenFinden(quellen(vortrag(30), { urteil }), { maxDauer: 30, anzahl: 1 });
    expect(gefragt).toHaveLength(8);
    // Shows that the chosen excerpt was among those asked about; otherwise it would read "nicht
    // gefragt".
    expect(stellen[0]!.bewertung.eigenstaendig.modell).toBe('ja');
  });

  test('finds a repeat in any thought of an excerpt', async () => {
    const satz =
      'Ein Dauerauftrag am Monatsanfang spart Geld, bevor man es ausgeben kann, und das ganz von allein.';
    // The 30 s of silence are longer than the longest excerpt of 20 s, so none can hold both
    // copies. Each copy still fits together with the sentence before it: 7.2 + 1 + 6.4 = 14.6 s.
    const worte = rede(
      'Viele Menschen haben am Ende des Monats kein Geld mehr übrig und fragen sich warum das so ist.',
      1,
      satz,
      30,
      'Katzen schlafen am liebsten auf warmen Fensterbrettern in der Sonne und träumen von Mäusen.',
      1,
      satz,
    );
    const { wiederholungen, verworfen, stellen } = await stellenFinden(quellen(worte), {
      maxDauer: 20,
      minDauer: 6,
      anzahl: 9,
    });
    expect(wiederholungen!.gruppen).toHaveLength(1);
    // Dropped excerpts belong to the check as well, since the repeat is noted before the choice is
    // made.
    const alle = [...stellen, ...verworfen.map(({ kandidat }) => kandidat)];
    const mitSatz = alle.filter(({ text }) => text.includes('Dauerauftrag'));
    expect(mitSatz.every(({ wiederholung }) => wiederholung !== null)).toBe(true);
    // With 9 wished, the number can't be what keeps the second copy out.
    expect(stellen.filter(({ text }) => text.includes('Dauerauftrag'))).toHaveLength(1);
  });

  test('looks at the picture where nobody speaks, and keeps to the length', async () => {
    // 1200 values at 4 per second cover the 300 s of the range. Every 50 s begin with 2.5 s of
    // stillness, followed by 47.5 s of movement.
    const werte = Array.from({ length: 1200 }, (_, i) => (i % 200 < 10 ? 0 : 0.2));
    const felder = {
      bereich: { von: 100, bis: 400 },
      bewegung: async () => ({ fps: 4, werte }),
    };
    const { stumm, hinweise } = await stellenFinden(quellen([], felder), { maxDauer: 60, anzahl: 5 });
    // Neighbours in one shot leave room between them.
    expect(stumm).toHaveLength(3);
    for (const { von, bis } of stumm) expect(bis - von).toBeLessThanOrEqual(60);
    // There is no source for silence here, so the empty list of words decides which message comes
    // first.
    expect(hinweise[0]).toBe('Es wurde keine Sprache erkannt.');
  });

  test('reads two hours of talk in little time, and lets the window draw', async () => {
    const worte = vortrag(600);
    let pausen = 0;
    const anfang = performance.now();
    await stellenFinden(quellen(worte, { weiter: () => void pausen++ }), { maxDauer: 60, anzahl: 10 });
    // Each theme has 31 words of 0.4 s and 1.7 s of silence, about 14.1 s, so 600 of them come to
    // some 8460 s.
    expect(worte.at(-1)!.bis).toBeGreaterThan(7200);
    // weiter is called once when a candidate is built and once more when it is checked.
    expect(pausen).toBeGreaterThan(1000);
    expect(performance.now() - anfang).toBeLessThan(20_000);
  });

  test('ends when nobody wants it', async () => {
    const abbruch = new AbortController();
    // Aborts at the first pause. The signal is asked right after it and throws the given reason,
    // which is why the error arrives unchanged.
    const weiter = () => abbruch.abort(new Error('genug'));
    const lauf = stellenFinden(quellen(vortrag(5), { signal: abbruch.signal, weiter }), {
      maxDauer: 30,
      anzahl: 1,
    });
    await expect(lauf).rejects.toThrow('genug');
  });
});

test('shots are cut into parts that are short enough, and joined where they are too short; each begins with a picture change', () => {
  // 1 everywhere except at 130 and 700, which at 4 values per second are the moments 32.5 s and
  // 175 s.
  const werte = Array.from({ length: 1200 }, (_, i) => Number(i !== 130 && i !== 700));
  const teile = abschnittTeilen({ von: 0, bis: 300, anSzene: true }, { fps: 4, werte }, 0, 60, 8);
  // 300 s in parts of at most 60 s need at least five.
  expect(teile).toHaveLength(5);
  expect(Math.max(...teile.map(({ von, bis }) => bis - von))).toBeLessThanOrEqual(60);
  // Shots of 2, 18, 3, 67 and 5 s. The 3 s are joined to the 18 s before them, giving 2 to 23. The
  // 67 s are already over the limit and take nothing in, and the short shots at both ends fall
  // away.
  const kurz = [0, 2, 20, 23, 90].map((von, i, alle) => ({ von, bis: alle[i + 1] ?? 95, anSzene: true }));
  expect(abschnitteVerschmelzen(kurz, 8, 60).map(({ von, bis }) => [von, bis])).toEqual([
    [2, 23],
    [23, 90],
  ]);
});

describe('by loudness', () => {
  /** Two minutes of speech at a level for each second. */
  const messung = (pegel: (sekunde: number) => number, sekunden = 240) => ({
    schritt: 0.25,
    rms: Array.from({ length: sekunden * 4 }, (_, i) => pegel(i / 4)),
  });

  test('the lively parts are found, and none overlaps another', () => {
    // Two loud stretches of 35 s in a nearly silent recording. The factor switches between 1 and 2
    // every half second, so the level varies inside them as well.
    const laut = messung(
      (s) => ((s > 60 && s < 95) || (s > 150 && s < 185) ? 0.3 : 0.002) * (1 + (Math.floor(s * 2) % 2)),
    );
    const funde = highlightsAusPegel(laut, 10, { maxDauer: 60, minDauer: 15 });
    expect(funde.length).toBeGreaterThanOrEqual(2);
    expect(Math.max(...funde.map(({ punkte }) => punkte))).toBe(100);
    // Since the first one is sliced off, index i points at the find just before the one compared.
    for (const [i, { von }] of funde.slice(1).entries()) expect(von).toBeGreaterThanOrEqual(funde[i]!.bis);
    expect(funde[0]!.von).toBeGreaterThan(60);
  });

  test('nothing is found in what is too short or always the same', () => {
    expect(
      highlightsAusPegel(
        messung(() => 0.3, 20),
        0,
        { minDauer: 15 },
      ),
    ).toEqual([]);
    // At the full 240 s the length can't be the reason; a level that doesn't change is enough to
    // find nothing.
    expect(
      highlightsAusPegel(
        messung(() => 0.3),
        0,
      ),
    ).toEqual([]);
  });
});

describe('the picture of an excerpt', () => {
  const guete = (felder = {}) => ({
    schaerfe: 0.8,
    ausgebrannt: 0,
    abgesoffen: 0,
    helligkeit: 0.5,
    ...felder,
  });
  // One score for each question, in the order of BILD_FRAGEN. The wording has to match exactly, or
  // all of them get 0.1 and no answer stands out.
  const noten = (deutsch: string) => BILD_FRAGEN.map((frage) => (frage.deutsch === deutsch ? 0.5 : 0.1));

  test.each([
    [[], [], 100, 'Brauchbares Bild.'],
    [
      [guete({ schaerfe: 0.21, ausgebrannt: 0.12 })],
      [],
      55,
      'Das Bild ist durchgehend unscharf (0.21 von 1). 12 % des Bildes sind ausgebrannt.',
    ],
    [[null], [0.2, 0.6, 0.2], 75, 'Mitten in der Stelle wechselt die Einstellung.'],
    [[], [0.5, 0.5, 0.5], 90, 'Das Bild steht still — ein Standbild oder eine Folie.'],
  ])('measured as %j, %j has %i points', async (messungen, helligkeiten, punkte, text) => {
    // No recogniser is passed, so the points come from the measurements alone.
    expect(await bildStelle(messungen, helligkeiten)).toMatchObject({ punkte, text, mitModell: false });
  });

  test('doesn’t stand still when a head moves in even light', async () => {
    // A frame of 8 × 4 grey pixels with two brighter ones. Moving them by one pixel leaves the
    // mean brightness the same, so only a comparison of the pixels can notice it.
    const bild = (kopf: number) => ({
      grau: new Float32Array(32).fill(0.5).fill(0.7, kopf, kopf + 2),
      b: 8,
      h: 4,
    });
    const still = [bild(3), bild(3), bild(3)];
    expect([hatBewegung(still), hatBewegung([...still, bild(4)])]).toEqual([false, true]);
    // The same even brightness costs 10 points in the table above; the last argument, which
    // reports movement, prevents that.
    expect((await bildStelle([], [0.5, 0.5, 0.5], null, true)).punkte).toBe(100);
  });

  test('may change when somebody shows something', async () => {
    // One list of scores for each of two pictures: first a face, then a product in the hand.
    const erkennen = async () => [noten('ein Gesicht in Nahaufnahme'), noten('ein Produkt in der Hand')];
    const urteil = await bildStelle([], [0.2, 0.4, 0.2], erkennen);
    expect(urteil).toMatchObject({ punkte: 100, fokuswechsel: true });
    expect(urteil.text).toContain('nach einer Vorführung aus, nicht nach einem Schnittfehler');
    // A recogniser that rejects must not make the judgement fail; it only counts as not having
    // taken part.
    const kaputt = () => Promise.reject(new Error('weg'));
    expect((await bildStelle([], [], kaputt)).mitModell).toBe(false);
  });
});
