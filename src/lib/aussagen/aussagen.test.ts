/*
 * Follows speech from words to a verdict: words form sentences, sentences form passages, and
 * passages are rated for standing alone, for interest and for what they take for granted. The
 * helpers build their input from texts and numbers, where a number between two texts is a silence
 * in seconds. Points and German messages are compared exactly, so a changed weight or wording
 * shows up here.
 */
import { describe, expect, test } from 'vitest';
import { gesprochen } from '../../../tests/rede.ts';
import { eigenstaendigBewerten } from './eigenstaendig.ts';
import { gedankenBilden, mindestensLang } from './gedanken.ts';
import { interesseBewerten } from './interesse.ts';
import { kontextPruefen, zahlBedingungPruefen } from './kontext.ts';
import { bedingungOhneFolge, istFrage, offenesEnde } from './merkmale.ts';
import { type Satz, saetzeBilden } from './saetze.ts';
import { stellenUrteil } from './stellenurteil.ts';
import { themaFinden } from './thema.ts';
import { beginntMitBindewort, inhaltsBegriffe, wortKern } from './wortarten.ts';

const saetze = (...teile: (string | number)[]): Satz[] => saetzeBilden(gesprochen(teile));
const gedanken = (...teile: (string | number)[]) => gedankenBilden(saetze(...teile));
/**
 * Keeps kind and points but leaves out the message. The order stays that in which the deductions
 * were made, not that of their size.
 */
const arten = ({ abzuege }: { abzuege: { art: string; punkte: number }[] }) =>
  abzuege.map(({ art, punkte }) => `${art} ${punkte}`);

test('words know their core and what they speak of', () => {
  expect(wortKern('„Sparen,')).toBe('sparen');
  expect(wortKern('...')).toBe('');
  // The single letter of "E-Mail", the article and the filler "ähm" drop out; the rest keeps its
  // order in lower case.
  expect(inhaltsBegriffe('Die E-Mail-Adresse, ähm, funktioniert!')).toEqual([
    'mail',
    'adresse',
    'funktioniert',
  ]);
  expect(beginntMitBindewort('')).toBe(false);
  // Only the comma differs: it makes "Also" a mere opener, whereas without it the word joins the
  // sentence to an earlier one.
  expect(['Also, ich baue Bretter.', 'Also baue ich Bretter.'].map(beginntMitBindewort)).toEqual([
    false,
    true,
  ]);
});

test.each([
  ['falls by 12 Hz', 112, 100, 2],
  ['falls by less', 111, 100, 1],
  ['is silent at last', 112, 0, 1],
])('a sentence ends at a short silence if the voice %s', (_, davor, zuletzt, anzahl) => {
  const worte = gesprochen(['eins zwei drei vier fünf', 0.5, 'sechs']);
  // Twenty values 0.1 s apart, so the pitch changes after 1 s. A fall of 12 Hz splits the sentence
  // and one of 11 doesn't; a final 0 must not pass for a fall of 112.
  const f0 = Array.from({ length: 20 }, (_, i) => (i < 10 ? davor : zuletzt));
  expect(saetzeBilden(worte, { von: 0, schritt: 0.1, f0 })).toHaveLength(anzahl);
});

test('a passage ends at a silence, but never before a conjunction or within one topic, and at a slip', () => {
  // 0.9 s of silence ends a passage, 0.3 s doesn't.
  expect(gedanken('A.', 0.9, 'B.', 0.3, 'C.').map(({ text, grund }) => [text, grund])).toEqual([
    ['A.', 'Pause 0.90 s'],
    ['B. C.', 'Ende der Aufnahme'],
  ]);
  // "Weil" leans on what came before, so even 1.2 s don't separate it.
  expect(gedanken('A.', 1.2, 'Weil B.')).toHaveLength(1);
  const zwei = saetze('A.', 1.2, 'B.');
  // A similarity of exactly 0.62 still holds the passage together; only less than that lets the
  // silence split it, as the reason expected at the end of this test says.
  expect(gedankenBilden(zwei, () => 0.62)).toHaveLength(1);
  // The abandoned "B ist" and the "Moment." vanish from the result. The slip also splits after
  // "A.", although the silence there is just 0.2 s and the similarity is 1.
  const mitVersprecher = saetze('A.', 0.2, 'B ist', 0.7, 'Moment.', 0.7, 'B ist gut.');
  expect(gedankenBilden(mitVersprecher, () => 1).map(({ text }) => text)).toEqual(['A.', 'B ist gut.']);
  expect(gedankenBilden(zwei, () => 0.3)[0]!.grund).toBe('Pause 1.20 s · Ähnlichkeit 0.30 unter 0.62');
});

test('one word belongs to what is said after it', () => {
  // The short passage is joined forwards, across the full second of silence that follows it.
  const lange = mindestensLang(gedanken('Stopp!', 1, 'Kauf kein Brett aus dem Baumarkt.'), 1);
  expect(lange.map(({ text }) => text)).toEqual(['Stopp! Kauf kein Brett aus dem Baumarkt.']);
});

// The deductions add up: "Deswegen" points back and also joins, which leaves 100 - 35 - 45 = 20. A
// missing closing mark costs 8 instead of 15 and is looked at only if the first sentence has a
// verb. "Warum denn?" counts as open because it comes last and the passage didn't begin with a
// question.
test.each([
  ['Das ist der Trick.', ['rueckverweis 35']],
  ['Der zweite Punkt mit Dampf.', ['satzbau 15']],
  ['Perfekt geröstet.', ['satzbau 15']],
  ['Eine Gusspfanne ersetzt den Steinofen.', []],
  ['Heize die Pfanne zehn Minuten vor.', []],
  ['Brot backen wir selbst.', []],
  ['Deswegen ist das so.', ['rueckverweis 35', 'anschluss 45']],
  ['Sparen ist leicht', ['satzbau 8']],
  ['Ja, das ist so.', ['antwortOhneFrage 20']],
  ['Sparen ist leicht. Warum denn?', ['frageOffen 20']],
])('»%s« stands on its own but for %j', (text, abzuege) => {
  expect(arten(eigenstaendigBewerten(saetze(text)))).toEqual(abzuege);
});

test('what was explained before counts against a passage that repeats it', () => {
  // The term is said twice here and once before, as the rule demands. One such term costs 8
  // points; two would cost 15, not 16, because of the cap.
  const stelle = saetze('Der Zinseszins ist gut. Zinseszins braucht Zeit.');
  const davor = gesprochen(['Das nennt man Zinseszins.']);
  expect(arten(eigenstaendigBewerten(stelle, davor))).toEqual(['begriff 8']);
});

test('a passage is worth watching by what it says in its time, how concretely and in what form', () => {
  const teil = (text: string, art: string) =>
    interesseBewerten(saetze(text)).teile.find((einer) => einer.art === art);
  expect(teil('Früher war alles teurer, heute zahlt man die Hälfte.', 'form')).toMatchObject({
    text: 'Vorher–Nachher',
    punkte: 34,
  });
  // "1.500" has to count as one number, or there would be more than three.
  expect(teil('nicht Übung sondern 50 % bei 20 °C und 1.500 Euro', 'konkret')!.text).toBe(
    '3 Zahlen, 3 Maßeinheiten, 2 Eigennamen',
  );
  // Built by hand to fix its length at 10 s: one word said four times earns nothing.
  const zehn = { worte: gesprochen(['Auto Auto Auto Auto']), text: '', von: 0, bis: 10, pauseDanach: 0 };
  expect(interesseBewerten([zehn]).teile[0]!.punkte).toBe(0);
  // A passage without sentences must give 0, not NaN from a division by no time.
  expect(interesseBewerten([]).punkte).toBe(0);
});

describe('what a passage takes for granted', () => {
  // The seconds of silence make each sentence a passage of its own, which the indices 1 and 2
  // below rely on.
  const aufnahme = gedanken(
    'Zinseszins hilft Sparern.',
    1,
    'Warum?',
    1,
    'Zinseszins braucht Geduld.',
    1,
    'Ende.',
  );
  const thema = themaFinden(aufnahme.flatMap((gedanke) => gedanke.saetze));

  test('is the term explained before and the question just asked', () => {
    const [davor, stelle] = [aufnahme[1]!, aufnahme[2]!];
    expect(arten(kontextPruefen(stelle.saetze, thema, davor))).toEqual(['begriff 22', 'antwortOhneFrage 25']);
    // The term was spoken of earlier in this recording, but here the passage says itself what it
    // is, so nothing is taken for granted.
    expect(kontextPruefen(saetze(20, 'Zinseszins ist Zins auf Zins.'), thema, null).vorausgesetzt).toEqual(
      [],
    );
  });

  test('is told with three names, and never costs more than 60 points', () => {
    // At the 22 points that one term cost above, five would make 110, so this reaches the cap of
    // 60. Three are named, and the other two are only counted.
    const viele = 'Alpha Beta1 Gamma Delta Omega';
    const bild = themaFinden(saetze(viele));
    const { abzuege } = kontextPruefen(saetze(20, viele), bild, null);
    expect(abzuege).toEqual([
      {
        art: 'begriff',
        punkte: 60,
        text: 'Setzt voraus, was vorher über „alpha", „beta1", „gamma" gesagt wurde (und 2 weitere).',
      },
    ]);
  });

  // The error must not reach the caller; mitModell tells that the result came about without the
  // model.
  test('a model that fails says nothing', () => {
    const urteil = () => {
      throw new Error('weg');
    };
    expect(kontextPruefen(saetze('Alles gut.'), thema, null, { urteil }).mitModell).toBe(false);
  });
});

// Two words after the comma are too few for a consequence, five are enough. "Wennschon" merely
// begins with the letters of "wenn".
test.each([
  ['Wenn du früh anfängst, sparst du.', true],
  ['Wenn du früh anfängst, sparst du später viel Geld.', false],
  ['Wennschon, dennschon.', false],
])('»%s« is a condition without consequence: %s', (text, ohne) => {
  expect(bedingungOhneFolge(text)).toBe(ohne);
});

// The ellipsis after "weil" must not hide the conjunction before it.
test.each([
  ['Das sind drei Dinge:', 'ankuendigung'],
  ['Das geht, weil …', 'bindewort'],
  ['Das geht.', ''],
])('»%s« ends with %j', (text, ende) => expect(offenesEnde(text)).toBe(ende));

test('a verdict joins what was found, the worst first', () => {
  const [satz, danach] = saetze('Das Konto kostet 9 Euro.', 'Ab 18 gilt das.');
  // The number and its condition stand in different sentences, and only the first belongs to the
  // passage, so the second is passed separately as what follows.
  expect(zahlBedingungPruefen([satz!], null, danach)?.text).toBe(
    'Die Stelle nennt eine Zahl, die Bedingung dazu steht danach („Ab 18 gilt das.").',
  );
  // 59.5 is shown rounded as 60, and 0.6 as 60 %. Of the two defects the text names the one with
  // 45 points, although it comes second in the list.
  const urteil = stellenUrteil({
    saetze: [satz!],
    selbstPunkte: 59.5,
    maengel: [
      { art: 'rueckverweis', punkte: 35, text: 'R' },
      { art: 'anschluss', punkte: 45, text: 'A' },
    ],
    modell: 'ja',
    bezug: 0.6,
    auftrag: 'Konto',
  });
  expect(urteil.grund).toBe(
    'Trägt die Aussage „Das Konto kostet 9 Euro.", steht mit 60 von 100 für sich, das Sprachmodell hält sie für verständlich, trifft den Auftrag (60 %). Zu beachten: A',
  );
  // A question word alone doesn't make a question when the question mark is missing.
  expect(istFrage('Wozu das')).toBe(false);
});
