/*
 * Checks how an Auftrag ends and reports: by cancel, by failure, by success, and with listeners
 * that come late or throw. setImmediate puts a turn of the event loop between steps, so that the
 * order of events shows.
 */
import { expect, it, vi } from 'vitest';
import { Auftrag } from './auftrag.ts';

/** Work that goes on until it is cancelled, then tidies up and fails in its own words. */
const endlos = (aufgeraeumt = vi.fn()) =>
  new Auftrag<string, number>(
    ({ signal }) =>
      new Promise((_, scheitern) => {
        signal.addEventListener('abort', async () => {
          await new Promise((weiter) => setImmediate(weiter));
          aufgeraeumt();
          scheitern(new Error('beendet mit Code null'));
        });
      }),
  );

it('a cancel is the reason of the end, whatever the work says, and is heard once it has tidied up', async () => {
  const aufgeraeumt = vi.fn();
  const auftrag = endlos(aufgeraeumt);
  // beginnen runs up to the work's first wait before it returns, so the state is already 'laeuft'
  // two lines on.
  void auftrag.beginnen();
  const ergebnis = auftrag.ergebnis();
  expect([auftrag.stand, auftrag.abbrechen()]).toEqual(['laeuft', true]);
  await expect(ergebnis).rejects.toThrow(/^abgebrochen$/);
  expect(aufgeraeumt).toHaveBeenCalledOnce();
  expect([auftrag.stand, auftrag.abbrechen()]).toEqual(['abgebrochen', false]);
});

it('jobs run one after another, past one that fails and one that was cancelled while it waited', async () => {
  const reihe: string[] = [];
  const auftraege = ['a', 'b', 'c'].map(
    (name) =>
      new Auftrag(async () => {
        reihe.push(name);
        if (name === 'a') throw new Error('kaputt');
      }),
  );
  auftraege[1]!.abbrechen();
  // beginnen fulfils even when the work fails, so the error of 'a' doesn't end the loop. For 'b'
  // it returns at once, because the job no longer waits.
  for (const auftrag of auftraege) await auftrag.beginnen();
  expect(reihe).toEqual(['a', 'c']);
  expect(auftraege.map(({ stand }) => stand)).toEqual(['fehler', 'abgebrochen', 'fertig']);
});

it('who joins late hears at once how far the work is, and a window that has gone disturbs nobody', async () => {
  const gehoert: number[] = [];
  const auftrag = new Auftrag<void, number>(async ({ melden }) => {
    melden(30);
    await new Promise((weiter) => setImmediate(weiter));
    melden(60);
  });
  const weg = auftrag.ergebnis({
    melden: () => {
      throw new Error('Fenster zu');
    },
  });
  void auftrag.beginnen();
  // The 30 was reported before this second listener joined, so it gets that value from the job's
  // memory and only the 60 live.
  await Promise.all([weg, auftrag.ergebnis({ melden: (prozent) => gehoert.push(prozent) })]);
  expect(gehoert).toEqual([30, 60]);
});
