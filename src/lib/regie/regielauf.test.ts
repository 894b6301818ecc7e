/*
 * Drives regieLauf from made-up measurements to finished cut plans and checks helpers around it:
 * captions, model access with its fallback, judges and progress texts. Four recordings, h, m, c
 * and b, are the material; their ids link the sources to MATERIAL, and eingabe bundles both into a
 * complete input of which a test replaces only some fields. No real model is asked: the tests hand
 * in functions that answer, throw or never settle, which is how falling back and stopping are
 * provoked.
 */
import { describe, expect, test, vi } from 'vitest';
import { bildunterschriftSaeubern, saetzeZuBildfragen } from './bildfragen.ts';
import {
  laufzeitText,
  restzeitSchaetzen,
  schrittBeiAnteil,
  schrittZaehlerLesen,
  schrittZaehlerWeg,
} from './fortschritt.ts';
import { planKette } from './kette.ts';
import type { Materialmessung, Regiequelle } from './materialtypen.ts';
import {
  bisAusfall,
  frageModellBauen,
  neuerZaehler,
  uebersetzerBauen,
  zugangVerbrauchText,
} from './modellzugang.ts';
import { type Regieeingabe, regieLauf } from './regielauf.ts';
import { REGIE_RICHTER, regieUrteiler } from './regierichter.ts';
import { vorgabe } from './vorgaben.ts';

const quelle = (assetId: string, rolle: Regiequelle['rolle'], dauer = 10): Regiequelle => ({
  assetId,
  name: assetId,
  dauer,
  rolle,
  hatTon: rolle !== 'broll',
  quellStand: 'x',
  bildText: '',
});

/** Sentences that follow one another, each after a pause. */
function messung(saetze: string[], pause = 1): Materialmessung {
  let zeit = 0;
  const woerter = saetze.flatMap((satz) => {
    // The pause comes before each sentence, the first included, and a word lasts 0.4 s. With a
    // pause of 1, "Kennst du das?" has its words at 1.0 to 1.4, 1.4 to 1.8 and 1.8 to 2.2.
    zeit += pause;
    return satz.split(' ').map((text) => {
      const von = zeit;
      zeit += 0.4;
      return { text, von, bis: zeit };
    });
  });
  const bild = { bildAnalyse: 'nichtNoetig', bildGrund: '' } as const;
  return { woerter, pausen: [], tonStand: saetze.length ? 'ok' : 'ohneSprache', tonGrund: '', ...bild };
}

/**
 * The keys must equal the asset ids in eingabe, because a run looks measurements up by id. In b
 * the later fields override the image state that messung set.
 */
const MATERIAL: Record<string, Materialmessung> = {
  h: messung(['Kennst du das?']),
  m: messung(['Der Stift radiert jede Tinte sauber.', 'Die Kappe hält ihn lange frisch.'], 3),
  c: messung(['Bestell gleich heute deinen Stift.']),
  b: { ...messung([]), bildAnalyse: 'ok', bildPunkte: [0.9] },
};

/**
 * Overrides replace whole fields and are not merged, so a test with its own auftrag must repeat
 * each value it needs. Each call makes a fresh signal, so an abort can't leak into another test.
 */
const eingabe = (felder: Partial<Regieeingabe> = {}): Regieeingabe => ({
  quellen: [quelle('h', 'hook'), quelle('m', 'main', 30), quelle('c', 'cta'), quelle('b', 'broll')],
  auftrag: { zielDauer: 10, toleranz: 3, rollenwechsel: false },
  vorgabe: 'social',
  wortschatz: [],
  historie: [],
  skript: '',
  messen: async () => MATERIAL,
  melden: () => {},
  halt: new AbortController().signal,
  ...felder,
});

describe('a run', () => {
  test('makes ads that last as long as they say, once they are cut', async () => {
    const { plaene, abgebrochen } = await regieLauf(eingabe());
    expect(abgebrochen).toBe(false);
    const [{ plan, schnittplan }] = plaene as [(typeof plaene)[number]];
    expect(plan.stuecke.map(({ rolle }) => rolle)).toEqual(['hook', 'main', 'main', 'cta']);
    // The length the plan announces must lie within 0.05 s of the cut plan, and that one within
    // 0.005 s of what planKette adds up.
    expect(schnittplan.dauer).toBeCloseTo(plan.dauer, 1);
    expect(planKette(schnittplan, vorgabe('social'), () => 10).gesamt).toBeCloseTo(schnittplan.dauer);
    // structuredClone throws on functions, so this also holds the plans to plain, copyable data.
    expect(structuredClone(plaene)).toEqual(plaene);
  });

  test.each([
    ['Kennst du das?', 'Der Sprecher war erst', 0],
    ['Kennst du das, wenn die Tinte verschmiert?', '', 4],
  ])('tells of scenes what its film shows, after »%s«', async (hook, grund, punkte) => {
    const messen = async () => ({ ...MATERIAL, h: messung([hook]) });
    const auftrag = { zielDauer: 10, toleranz: 6, rollenwechsel: false };
    const mit = (await regieLauf(eingabe({ messen, auftrag }))).plaene[0]!;
    // The same run without b-rolls is the yardstick: what differs in warnings and points then
    // comes from the scene alone.
    const quellen = eingabe().quellen.filter(({ rolle }) => rolle !== 'broll');
    const ohne = (await regieLauf(eingabe({ messen, auftrag, quellen }))).plaene[0]!;
    expect(mit.schnittplan.szenen).toHaveLength(grund ? 0 : 1);
    expect(mit.plan.warnungen[0] ?? '').toContain(grund);
    // A placed scene spares the ad one warning; with none placed, both runs have equally many.
    expect(mit.plan.warnungen.length).toBe(ohne.plan.warnungen.length - (grund ? 0 : 1));
    // A missing scene costs its points and those of a warning.
    expect(mit.plan.punkte - ohne.plan.punkte).toBe(punkte && punkte + 3);
  });

  test('quotes what is left of a statement once it is cut', async () => {
    const messen = async () => ({
      ...MATERIAL,
      m: messung([
        'Jedes Brett öle ich dreimal mit ähm mit Leinöl.',
        'Es bleibt ähm viele Jahre lang schön.',
      ]),
    });
    const { plan } = (await regieLauf(eingabe({ messen }))).plaene[0]!;
    // The filler is gone, and so is the "mit" that was said twice around it: the plan's text
    // follows the cut, not the raw words.
    expect(plan.stuecke.filter(({ rolle }) => rolle === 'main').map(({ text }) => text)).toEqual([
      'Jedes Brett öle ich dreimal mit Leinöl.',
      'Es bleibt viele Jahre lang schön.',
    ]);
  });

  test('asks its judges, and goes on without those that fail', async () => {
    const gefragt: string[] = [];
    // Says no to the first question and throws on the second, so one run shows both a verdict and
    // a failure. It records a, the hook, which is why the same text is expected twice.
    const urteil = async (a: string) => {
      gefragt.push(a);
      if (gefragt.length > 1) throw new Error('weg');
      return { ja: false, wort: 'OFF_TOPIC' };
    };
    // regieUrteiler(null) leaves each judge null, so hookPasst is the only one that gets asked.
    const urteile = { ...regieUrteiler(null), hookPasst: { urteil }, hinweise: () => ['Beurteilt.'] };
    const { hinweise, ergebnis } = await regieLauf(eingabe({ urteile }));
    expect(gefragt).toEqual(['Kennst du das?', 'Kennst du das?']);
    expect(hinweise).toContain('Beurteilt.');
    expect(ergebnis.verworfen.map(({ grund }) => grund)).toContain(
      'Der Hauptteil beantwortet nicht, was der Hook verspricht.',
    );
  });

  test('that is ended keeps its finished ads', async () => {
    const halt = new AbortController();
    // Both switch and counter: weiter does nothing while it is 0, and the message before the cut
    // plans sets it to 1. The call before the first plan makes it 2, the one before the second
    // makes it 3 and aborts, so exactly one plan gets finished.
    let plaene = 0;
    const weiter = async () => {
      if (plaene && ++plaene === 3) halt.abort();
    };
    const melden = ({ text }: { text: string }) => {
      if (text.startsWith('Schnittpläne')) plaene = 1;
    };
    const auftrag = { zielDauer: 6, toleranz: 2, anzahl: 2, rollenwechsel: false };
    const lauf = await regieLauf(eingabe({ auftrag, weiter, melden, halt: halt.signal }));
    expect(lauf).toMatchObject({ abgebrochen: true, ergebnis: { kopf: 'Abgebrochen.' } });
    expect(lauf.plaene).toHaveLength(1);
  });

  test.each(['frageModell', 'uebersetzen'] as const)(
    'is ended at once while it waits for a model (%s)',
    async (wer) => {
      const halt = new AbortController();
      const frage = vi.fn(async () => {
        halt.abort();
        // Never settles, so the run can only end if the waiting itself gives way to halt;
        // otherwise the test would time out.
        return new Promise<string>(() => {});
      });
      const skript = 'Mainpart: Dieser Füller passt\nSogar in den Rucksack';
      // Without szenenFragen a run translates nothing, and the uebersetzen case would never reach
      // its model.
      const szenenFragen = async () => ({});
      const lauf = await regieLauf(eingabe({ skript, szenenFragen, [wer]: frage, halt: halt.signal }));
      expect(lauf.abgebrochen).toBe(true);
      // A second call would mean that a question was still sent after the abort.
      expect(frage).toHaveBeenCalledOnce();
    },
  );

  test('learns what its script names, not how its lines begin', async () => {
    // Neither the labels before the colons nor the capitalised "Sogar" at a line start may be
    // learned as things to look for.
    const skript = 'Hook: Kennst du das?\nMainpart: Dieser Füller passt\nSogar in den Rucksack';
    const frageModell = async () => 'a thing on a table';
    const { gelernteBegriffe } = await regieLauf(eingabe({ skript, frageModell }));
    expect(gelernteBegriffe.map(({ id }) => id)).toEqual(['füller', 'rucksack']);
  });

  test('says when the b-rolls could not be held against the statements', async () => {
    const szenenFragen = () => Promise.reject(new Error('kaputt'));
    const { hinweise, plaene } = await regieLauf(eingabe({ szenenFragen }));
    expect(hinweise.join()).toContain('ließen sich nicht gegen die Aussagen halten (kaputt)');
    expect(plaene).toHaveLength(1);
  });
});

test('a sentence becomes a caption once, or stands in for itself', async () => {
  const gefragt: string[] = [];
  const uebersetzen = async (satz: string) => {
    gefragt.push(satz);
    return satz.startsWith('Der Stift') ? 'Sure, here\'s the caption: "a pen on paper".' : 'none';
  };
  const fragen = await saetzeZuBildfragen(
    ['Der Stift radiert.', 'Der Stift radiert.', 'Das geht ganz schnell.', 'Kauf dir die Kappe.'],
    uebersetzen,
  );
  expect(fragen.map(({ frage, weg }) => [frage, weg])).toEqual([
    ['a pen on paper', 'uebersetzt'],
    ['a pen on paper', 'uebersetzt'],
    ['', 'leer'],
    ['Kauf dir die Kappe.', 'deutsch'],
  ]);
  // Two calls for four sentences: the repeat shares the first answer, and one of the three
  // distinct sentences is settled without the model.
  expect(gefragt).toHaveLength(2);
  expect(bildunterschriftSaeubern('N/A')).toBe('');
});

test('a question goes online first, then to the local model, and is counted', async () => {
  const zaehler = neuerZaehler();
  const stand = { verbunden: true, modell: 'm', freigabe: { text: true, bilder: false, referenz: false } };
  // Three sentences take three ways. The first gets a caption online; the second gets thirty
  // words, which don't pass as a caption, so the local model answers; the third finds this list
  // empty, fails online, and gets nothing locally either.
  const antworten = ['{"caption":"a pen"}', 'word '.repeat(30)];
  const anfragen = async () => {
    const text = antworten.shift();
    return text
      ? { ok: true as const, text, modell: 'm', verbrauch: { input_tokens: 10, output_tokens: 2 } }
      : { ok: false as const, art: 'netz' as const, text: 'Kein Netz' };
  };
  const uebersetzen = uebersetzerBauen(
    { stand, anfragen },
    async (satz) => (satz === 'b' ? 'a cap' : ''),
    zaehler,
  );
  expect([await uebersetzen('a'), await uebersetzen('b'), await uebersetzen('c')]).toEqual([
    'a pen',
    'a cap',
    '',
  ]);
  // markenEin is 20 because both online replies count their 10, the unusable one included.
  expect(zaehler).toMatchObject({ online: 1, oertlich: 1, roh: 1, markenEin: 20, letzterFehler: 'netz' });
  expect(zugangVerbrauchText(zaehler, { netz: 'Prüf die Verbindung.' })).toBe(
    '1 Sätze über den eigenen Zugang · 1 örtlich · 1 unübersetzt · zurückgefallen: Prüf die Verbindung.',
  );
});

test('a local model that is stuck holds a run up only once', async () => {
  const fragen = vi.fn(() => Promise.reject(new Error('Seit 300 Sekunden nicht gemeldet.')));
  const stand = { verbunden: false, modell: '', freigabe: { text: false, bilder: false, referenz: false } };
  const zugang = { stand, anfragen: () => Promise.reject(new Error('nicht verbunden')) };
  // The translator and the question model share this one wrapper, so a single failure silences
  // both: three questions lead to one call, and each yields empty text.
  const kurz = bisAusfall(fragen, () => {});
  const uebersetzen = uebersetzerBauen(zugang, kurz, neuerZaehler());
  expect([await uebersetzen('a'), await uebersetzen('b')]).toEqual(['', '']);
  expect(await frageModellBauen(zugang, kurz, neuerZaehler())('c')).toBe('');
  expect(fragen).toHaveBeenCalledOnce();
});

test('judges read one of two words, and know their own cases', () => {
  for (const richter of Object.values(REGIE_RICHTER)) {
    // The prompt runs system, question, yes word, question, no word, so places 2 and 4 hold the
    // judge's own two answers.
    const [, , ja, , nein] = richter.bauen('a', 'b');
    expect(richter.lesen(`${ja!.content.toLowerCase()}.`)?.ja).toBe(true);
    expect(richter.lesen(nein!.content)?.ja).toBe(false);
    // A reply with both words is no verdict, hence null and not a guess.
    expect(richter.lesen(`${ja!.content} or ${nein!.content}`)).toBeNull();
    expect(richter.eichfaelle.map(({ soll }) => soll.ja)).toEqual([true, false, true, false]);
  }
});

test('the board tells how far a run is', () => {
  expect(schrittBeiAnteil(0.84).name).toBe('Geschichten bilden');
  expect(schrittBeiAnteil(1).nr).toBe(5);
  // 20 s for a quarter make 80 s in all, so 60 s remain. The next case would come to 10 s by the
  // same sum, yet gives no figure.
  expect(restzeitSchaetzen(20_000, 0.25).text).toBe('noch etwa 1:00');
  expect(restzeitSchaetzen(10_000, 0.5).text).toBe('Restzeit wird noch gemessen');
  expect(laufzeitText(3_605_000)).toBe('1:00:05');
  expect(schrittZaehlerLesen('a.mp4 (2 von 7)')).toEqual({ ist: 2, gesamt: 7 });
  expect(schrittZaehlerWeg('a.mp4 (2 von 7)')).toBe('a.mp4');
  expect(schrittZaehlerLesen('5 von 0')).toBeNull();
});
