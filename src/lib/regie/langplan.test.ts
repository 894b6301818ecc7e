/*
 * Follows long material from timed words to a finished plan: sentences are scored, chosen, given
 * roles and built into a plan, and chapters are found and carried over to a film. rede makes timed
 * words from plain text, and satz makes scored sentences directly, so that choosing and ordering
 * can be tested apart from scoring. Expected times follow from the three words a second that rede
 * speaks.
 */
import { describe, expect, test } from 'vitest';
import { neuerClip } from '../clip/bauen.ts';
import { filmkapitel } from './filmkapitel.ts';
import { langplanBauen, rollenVerteilen } from './langplan.ts';
import { ausschnitteWaehlen, type Satzwertung, saetzeBewerten, zusammenlegen } from './satzwertung.ts';
import { kapitelText, themenAbschnitte } from './themenabschnitte.ts';
import { vorgabe } from './vorgaben.ts';

/** Three words a second; a number is a silence. */
function rede(...teile: (string | number)[]) {
  // Runs on through words and silences alike; a number only moves it and yields no word.
  let zeit = 0;
  return teile.flatMap((teil) => {
    if (typeof teil === 'number') {
      zeit += teil;
      return [];
    }
    return teil.split(' ').map((text) => {
      const von = zeit;
      zeit += 1 / 3;
      return { text, von, bis: zeit };
    });
  });
}
const satz = (von: number, dauer: number, punkte: number): Satzwertung => ({
  ...{
    von,
    bis: von + dauer,
    punkte,
    text: `S${von}.`,
    befunde: [],
    vollstaendig: true,
    dichte: 3,
    pauseDavor: 0,
    fuell: 0,
  },
});

test('a whole sentence of the right length after a pause is worth 95', () => {
  // Fifteen words take 5 s, here from 2 to 7. The short "Ja gut." after it must not show up as a
  // sentence of its own.
  const fuenfzehn = 'Eins zwei drei vier fünf sechs sieben acht neun zehn elf zwölf dreizehn vierzehn Ende.';
  const [bester, ...rest] = saetzeBewerten(rede(2, fuenfzehn, 1, 'Ja gut.'), vorgabe('produkt'));
  expect(bester!.punkte).toBe(95);
  expect(rest).toEqual([]);
});

describe('of long material', () => {
  test('as much is chosen as was wished, and neighbours stay together', () => {
    // Twenty sentences of 6 s with rising scores make 120 s, so a wish of 60 s takes ten of them.
    const saetze = Array.from({ length: 20 }, (_, i) => satz(i * 10, 6, 50 + i));
    const { dauer, gewaehlt } = ausschnitteWaehlen(saetze, 60);
    expect(dauer).toBe(60);
    // Chosen by score, yet returned in the order of the recording.
    expect(gewaehlt.map(({ von }) => von)).toEqual(gewaehlt.map(({ von }) => von).toSorted((a, b) => a - b));
    // The first sentence alone already exceeds the wished 10 s, so the second isn't added.
    expect(ausschnitteWaehlen([satz(0, 12, 90), satz(20, 5, 80)], 10).gewaehlt).toHaveLength(1);
    // A gap of 0.3 s is joined and one of 0.4 s is not. The joined score is the mean of 80 and 61,
    // 70.5, rounded up to 71.
    expect(zusammenlegen([satz(0, 2, 80), satz(2.3, 2, 61), satz(4.7, 2, 50)])).toMatchObject([
      { bis: 4.3, punkte: 71 },
      { von: 4.7 },
    ]);
  });

  test('the best sentence opens where an opening is needed', () => {
    const saetze = [satz(0, 2, 50), satz(5, 2, 90), satz(9, 2, 60)];
    const rollen = (id: string) =>
      rollenVerteilen(saetze, vorgabe(id)).map((platz) => [platz.satz.von, platz.rolle, platz.vorgezogen]);
    expect(rollen('social')).toEqual([
      [5, 'hook', true],
      [0, 'kern', false],
      [9, 'abschluss', false],
    ]);
    // Without the need for a hook the first sentence stays in front, even though the second scores
    // 90.
    expect(rollen('vlog')[0]).toEqual([0, 'hook', false]);
  });

  test('a plan tells where it is from, with its words in step', () => {
    const woerter = rede(
      1,
      'Heute geht es um den Garten und seine vielen kleinen Bewohner.',
      3,
      'Ähm also',
      0.8,
      'Igel fressen nachts unglaublich viele Schnecken im Beet.',
      2,
    );
    const plan = langplanBauen({ assetId: 'a', name: 'Garten', dauer: 20, woerter, vorgabe: 'social' });
    // The two whole sentences remain; "Ähm also" doesn't become an entry.
    expect(plan.abschnitte.flatMap(({ eintraege }) => eintraege)).toHaveLength(2);
    expect(plan.untertitel.at(-1)!.ende).toBeLessThanOrEqual(plan.dauer + 0.01);
    expect(plan.kopf).toMatch(/^Social \/ Werbung · .* · 2 Ausschnitte aus 20 s Material$/);
    // The better one comes second, and this kind of video opens with it.
    expect(plan.abschnitte[0]!.eintraege[0]!.text).toMatch(/^Igel/);
    expect(plan.befund.at(-1)).toContain('nur der stärkste steht als Hook vorn');
    // A recording without words still gives a plan instead of throwing, and the chapter text says
    // why there are none.
    const leer = langplanBauen({ assetId: 'a', name: 'x', dauer: 20, woerter: [], vorgabe: 'social' });
    expect(leer.youtube.grund).toContain('Gefunden wurden 0.');
  });
});

test('chapters begin where a pause meets other words', () => {
  // Each theme has nine words and is said four times, which is 12 s. With the pause of 2 s the
  // second chapter begins at 00:14.
  const garten = 'Igel fressen Schnecken. Beete brauchen Kompost. Tomaten lieben Sonne.';
  const geld = 'Aktien schwanken täglich. Anleihen bringen Zinsen. Steuern mindern Gewinne.';
  const auto = 'Reifen verlieren Luft. Bremsen quietschen laut. Motoren trinken Benzin.';
  const woerter = rede(garten, garten, garten, garten, 2, geld, geld, geld, geld, 2, auto, auto, auto, auto);
  const abschnitte = themenAbschnitte(woerter, woerter.at(-1)!.bis, 10);
  expect(abschnitte).toHaveLength(3);
  expect(kapitelText(abschnitte).text).toMatch(/^00:00 .+\n00:14 /);
  // Cut down to 9 s each, the chapters no longer make a usable list.
  expect(kapitelText(abschnitte.map((eins) => ({ ...eins, bis: eins.von + 9 }))).geht).toBe(false);
});

test('chapters have the times of the film, where the recording was cut, opens with a later moment, or lacks some', () => {
  const kapitel = [0, 100, 200, 300, 400].map((von, i) => ({
    von,
    bis: von + 100,
    titel: `K${i}`,
    sicherheit: 1,
    warum: '',
  }));
  const clip = (start: number, von: number, out: number) => ({
    ...neuerClip({ type: 'media', assetId: 'vortrag', trackId: 'v1', start, out, label: '', color: '' }),
    in: von,
  });
  // The film opens with 5 s from K2, but K2 counts where it plays last, at 160 s. K1 begins with
  // what is left of it, at 95 s. Of K3 only 396 to 400 plays, from 260 s on; 4 s are too few, so
  // it is dropped and K4 follows at 264 s, 04:24. K0 starts at 5 s but is moved to 00:00 as the
  // first chapter.
  const film = [
    clip(0, 210, 215),
    clip(5, 0, 90),
    clip(95, 130, 195),
    clip(160, 200, 300),
    clip(260, 396, 500),
  ];
  expect(filmkapitel(kapitel, film, 'vortrag')).toMatchObject({
    desFilms: true,
    text: '00:00 K0\n01:35 K1\n02:40 K2\n04:24 K4',
  });
  // With the opening clip alone there is too little for chapters, so those of the recording come
  // back, with K4 at its own 400 s.
  expect(filmkapitel(kapitel, film.slice(0, 1), 'vortrag')).toMatchObject({
    desFilms: false,
    text: expect.stringContaining('06:40 K4'),
  });
});
