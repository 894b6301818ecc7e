/*
 * Sends requests through a real hub to the analysis handlers and lets them measure a generated
 * sound file. The window is a bare object whose `senden` is a spy, so the progress messages can be
 * checked as well.
 */
import { afterAll, expect, it, vi } from 'vitest';
import { medienordner } from '../../tests/testmedien.ts';
import { hubBauen } from '../hub/hub.ts';
import type { Fenster } from '../schale/schale.ts';
import { aktenAnfragen } from './akte.ts';

const { machen, aufraeumen } = medienordner();
afterAll(aufraeumen);
/**
 * Three seconds of a 200 Hz tone, silent between seconds 1 and 2; that gap is the pause which the
 * tests expect.
 */
const datei = machen(
  'ton.wav',
  ...['-f', 'lavfi', '-i', "aevalsrc='0.3*sin(2*PI*200*t)*not(between(t,1,2))':d=3:s=16000"],
);

const senden = vi.fn();
const fenster = { art: 'editor', senden } as unknown as Fenster;
const hub = hubBauen();
hub.antworten(aktenAnfragen());
const fragen = (kanal: string, ...argumente: unknown[]) => hub.anfrage(fenster, kanal, argumente);

it('answers with measurements, and with the whole profile only on request', async () => {
  const stille = [{ start: expect.closeTo(1, 2), ende: expect.closeTo(2, 2) }];
  // One point every 0.25 seconds over 3 seconds makes 12 points. The profile is null because it
  // wasn't asked for.
  const akte = { datei, ton: { schritt: 0.25, punkte: 12 }, tonProfil: null, pausen: stille, szenen: null };
  expect(await fragen('akte:holen', datei, 0, 0)).toMatchObject({ ok: true, akte });
  const { akte: mitProfil } = (await fragen('akte:holen', datei, 0, 0, { mitProfil: true })) as {
    akte: { tonProfil: { rms: number[] } };
  };
  expect(mitProfil.tonProfil.rms).toHaveLength(12);

  // With empty options the pauses are measured and the scenes are not.
  expect(await fragen('auto:analyse', datei, {})).toMatchObject({ ok: true, stille, szenen: [] });
  expect(senden).toHaveBeenLastCalledWith('auto:fortschritt', { text: 'Fertig.', prozent: 100 });
});

it('never hands a window’s text to a filter, nor an address to ffmpeg', async () => {
  // A text is no finite number, so the option is dropped and the analysis succeeds with its
  // default.
  const filter = '-30dB,ametadata=print:file=/tmp/geschrieben';
  expect(await fragen('auto:analyse', datei, { schwelleDb: filter })).toMatchObject({ ok: true });
  // Protocols, addresses, relative paths and null have to fail on all three channels.
  for (const fremd of ['concat:a|b', 'http://127.0.0.1/film.mp4', 'film.mp4', null]) {
    expect(await fragen('auto:analyse', fremd, {})).toMatchObject({ ok: false });
    expect(await fragen('akte:szenen', fremd, 0, 0)).toMatchObject({ ok: false });
    expect(await fragen('akte:holen', fremd, 0, 0)).toMatchObject({ ok: false });
  }
});
