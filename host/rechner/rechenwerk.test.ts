/*
 * Drives a real Rechenwerk against windows without a page: each test decides when the page is
 * ready, answers, crashes or hangs. Jobs enter through fragen, arrive in Probefenster.senden, and
 * their answers go back through rechenNotizen with the fake window as sender. Windows are kept in
 * order of opening, so their steht flags show which one was ended and whether another took its
 * place. The waits between the steps matter, since a job passes several promises before it reaches
 * its window.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import type { Rechenauftrag } from '../../src/lib/rechnen/auftrag.ts';
import type { Rechenarbeit } from '../../src/lib/rechnen/tabelle.ts';
import type { Fenster, Schale } from '../schale/schale.ts';
import { rechenNotizen } from './rechenfenster.ts';
import { Rechenwerk } from './rechenwerk.ts';
import { Sprachknecht } from './sprachknecht.ts';

/** A compute window whose page the test plays. */
class Probefenster {
  steht = true;
  haengt = false;
  readonly auftraege: string[] = [];
  readonly abbrueche: string[] = [];
  private readonly hoerer: [ereignis: string, rueckruf: (...daten: unknown[]) => void][] = [];

  auf(ereignis: string, rueckruf: (...daten: unknown[]) => void) {
    this.hoerer.push([ereignis, rueckruf]);
  }
  /**
   * A bare string is the id of a job to cancel, an object is a job to run.
   */
  senden(_kanal: string, was: Rechenauftrag | string) {
    if (typeof was === 'string') this.abbrueche.push(was);
    else this.auftraege.push(was.id);
  }
  melden(ereignis: string, ...daten: unknown[]) {
    for (const [name, rueckruf] of this.hoerer) if (name === ereignis) rueckruf(...daten);
  }
  /**
   * A second call finds steht false, so listeners hear of the end only once.
   */
  async schliessen() {
    if (this.steht) this.melden('geschlossen');
    this.steht = false;
  }
  readonly abschiessen = () => this.schliessen();
  bereit() {
    rechenNotizen.rechnerBereit!(this as unknown as Fenster);
  }
  antworten(id: string, wert: unknown) {
    rechenNotizen.rechnerAntwort!(this as unknown as Fenster, id, { ok: true, wert });
  }
}

let fenster: Probefenster[];
let werk: Rechenwerk;
beforeEach(() => {
  fenster = [];
  // push gives the new length, so with one window already there it returns 2 and index 1 is the
  // new one.
  const fensterOeffnen = async () => fenster[fenster.push(new Probefenster()) - 1];
  // Its model is fetched for ever.
  const knecht = new Sprachknecht(() => new Promise(() => {}));
  werk = new Rechenwerk({ fensterOeffnen } as unknown as Schale, knecht);
});
afterEach(() => {
  vi.useRealTimers();
  vi.restoreAllMocks();
});

/** Asks for a job and gives what comes of it. */
function fragen(id: string, arbeit: Rechenarbeit = { art: 'zaehler', args: {} }) {
  const antwort = werk.rechne({ id, ...arbeit }).ergebnis();
  // Keeps a rejection that a test looks at late, or not at all, from counting as unhandled; the
  // promise returned below still rejects.
  antwort.catch(() => {});
  return antwort;
}
/** Lets everything happen that waits for nothing else. */
const weiter = () => new Promise((fertig) => setImmediate(fertig));

it('ten jobs at once share one window, and one that is cancelled while it waits never reaches it', async () => {
  const ids = Array.from({ length: 10 }, (_, i) => `j${i}`);
  const antworten = ids.map((id) => fragen(id));
  await weiter();
  werk.abbrechen('j3');
  await expect(antworten[3]).rejects.toThrow('Die Analyse wurde abgebrochen.');
  fenster[0]!.bereit();
  await weiter();
  const gesendet = ids.filter((id) => id !== 'j3');
  // One inner list means one window; it holds nine ids in the order they were asked.
  expect(fenster.map(({ auftraege }) => auftraege)).toEqual([gesendet]);
  for (const id of gesendet) fenster[0]!.antworten(id, id);
  expect(await Promise.all(antworten.filter((_, i) => i !== 3))).toEqual(gesendet);
});

it('late news of a killed window changes nothing for the next one', async () => {
  const erste = fragen('a');
  await weiter();
  fenster[0]!.bereit();
  await weiter();
  expect(werk.abschiessen()).toBe(true);
  await expect(erste).rejects.toThrow('Die Analyse wurde abgebrochen.');

  const zweite = fragen('a');
  await weiter();
  fenster[0]!.bereit();
  fenster[0]!.antworten('a', 'alt');
  // The first window's listener compares its own opening promise with the current one, so the
  // second window stays registered.
  fenster[0]!.melden('absturz', 'oom', null);
  await weiter();
  expect([fenster[1]!.auftraege, werk.stand()]).toMatchObject([[], { laeuft: true, bereit: false }]);
  fenster[1]!.bereit();
  await weiter();
  fenster[1]!.antworten('a', 'neu');
  expect(await zweite).toBe('neu');
});

it('a window that doesn’t start is given up, and the next job gets a new one', async () => {
  // setImmediate must stay real, or weiter would never resolve.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  const erste = fragen('a');
  await weiter();
  vi.advanceTimersByTime(60_000);
  await expect(erste).rejects.toThrow('Der Rechenprozess ist nicht gestartet.');
  await weiter();
  const zweite = fragen('b');
  await weiter();
  expect(fenster.map(({ steht }) => steht)).toEqual([false, true]);
  fenster[1]!.bereit();
  await weiter();
  fenster[1]!.antworten('b', 1);
  expect(await zweite).toBe(1);
});

// The first case is seen by the haengt flag alone. In the second the flag stays false and the
// clock stands 61 s ahead, so platz.frei() has to find out.
it.each<[string, (fenster: Probefenster) => void]>([
  [
    'hangs',
    (fenster) => {
      fenster.haengt = true;
    },
  ],
  ['waits for ever', () => vi.spyOn(performance, 'now').mockReturnValue(performance.now() + 61_000)],
])('a page that %s in a cancelled job doesn’t hold up the next one', async (_, vergehen) => {
  const erste = fragen('a');
  await weiter();
  fenster[0]!.bereit();
  await weiter();
  void fragen('b');
  await weiter();
  expect(fenster).toHaveLength(1);
  werk.abbrechen('alle');
  await expect(erste).rejects.toThrow('abgebrochen');
  expect(fenster[0]!.abbrueche).toEqual(['a', 'b']);
  // Only on its way out of them.
  await werk.fenster();
  expect(fenster).toHaveLength(1);
  vergehen(fenster[0]!);
  // With no open job left on the page, this one makes freimachen end the window before it asks for
  // another.
  void fragen('c');
  await weiter();
  expect(fenster.map(({ steht }) => steht)).toEqual([false, true]);
});

it('a job waits while the page finds its way out of a cancelled one, but not for ever', async () => {
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  void fragen('a');
  await weiter();
  fenster[0]!.bereit();
  await weiter();
  werk.abbrechen('a');
  await weiter();
  void fragen('b');
  await weiter();
  // The new job is held back in freimachen; only the late answer to the cancelled one lets it
  // through.
  expect(fenster[0]!.auftraege).toEqual(['a']);
  fenster[0]!.antworten('a', 0);
  await weiter();
  expect(fenster[0]!.auftraege).toEqual(['a', 'b']);

  werk.abbrechen('b');
  await weiter();
  void fragen('c');
  await weiter();
  // No answer comes this time, so the wait runs out and the window is replaced.
  vi.advanceTimersByTime(60_000);
  await weiter();
  expect(fenster.map(({ steht }) => steht)).toEqual([false, true]);
});

it('a kill ends also what still waits for its place or its model', async () => {
  const antworten = [
    fragen('a'),
    fragen('b', { art: 'kontexturteil', args: { nachrichten: [], modell: 'probe/Wort' } }),
  ];
  // Nothing was awaited before, so the window is still being opened; it is ended as soon as it
  // comes.
  werk.abschiessen();
  expect(await Promise.allSettled(antworten)).toMatchObject([
    { reason: { message: 'Die Analyse wurde abgebrochen.', abgebrochen: true } },
    { reason: { message: 'Das Sprachmodell wurde abgebrochen.', abgebrochen: true } },
  ]);
  await weiter();
  expect(fenster.map(({ steht }) => steht)).toEqual([false]);
});
