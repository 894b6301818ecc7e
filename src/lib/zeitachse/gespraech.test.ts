/*
 * Builds recordings out of synthetic loudness values, lays them as clips on tracks and checks what
 * counts as a shared pause or an interruption. The tests share one set of media, in which question
 * and answer take turns every ten seconds.
 */
import { expect, test } from 'vitest';
import { medium } from '../../../tests/schnittplatz.ts';
import { medienClip } from '../clip/bauen.ts';
import { neuesProjekt } from '../projekt/neu.ts';
import type { Clip } from '../projekt/typen.ts';
import { gemeinsamePausen, mitsprecherSuche, ohneZwischenrede } from './gespraech.ts';

const DAUER = 60;
/** Somebody who speaks in some seconds, and is quiet in the others. */
const rede = (spricht: (sekunde: number) => boolean) =>
  Array.from({ length: 30 * DAUER }, (_, i) =>
    spricht(Math.floor(i / 30)) ? 0.4 + 0.4 * Math.abs(Math.sin(i * i)) : 0.002,
  );
const fragt = (s: number) => s % 10 < 4;
/**
 * Second 9 of every ten belongs to neither voice, so both are quiet there.
 */
const antwortet = (s: number) => s % 10 >= 4 && s % 10 < 9;

/**
 * The camera has the questioner's peaks at half level: the same sound, only fainter.
 */
const assets = {
  frage: medium('frage', 'video', { duration: DAUER, peaks: rede(fragt) }),
  antwort: medium('antwort', 'audio', { duration: DAUER, peaks: rede(antwortet) }),
  kamera: medium('kamera', 'video', { duration: DAUER, peaks: rede(fragt).map((laut) => 0.5 * laut) }),
  lied: medium('lied', 'audio', { duration: DAUER, peaks: rede(() => true) }),
};
const legen = (name: keyof typeof assets, trackId: string, felder: Partial<Clip> = {}): Clip => ({
  ...medienClip(assets, assets[name], { trackId, start: 0 }),
  ...felder,
});

test('a pause is what is silent on all microphones of a talk', () => {
  const gast = legen('frage', 'v1');
  // The guest's microphone began two seconds later, and plays at its own place.
  const mikrofon = legen('antwort', 'a1', { start: 2, in: 2 });
  const clips = [gast, mikrofon, legen('kamera', 'v2', { muted: true }), legen('lied', 'a2')];
  const projekt = { ...neuesProjekt(), assets, clips };
  expect(mitsprecherSuche(projekt, [gast])(gast)).toEqual([mikrofon]);

  // The second pause is quiet on both sides, but its 0.05 seconds fall short of the least 0.1, so
  // it drops out. From the first, the other's speech from 4.2 to 9 is cut away.
  const pausen = [
    { von: 4, bis: 10 },
    { von: 14, bis: 14.05 },
  ];
  const andere = [
    {
      clip: mikrofon,
      pausen: [
        { von: 2, bis: 4.2 },
        { von: 9, bis: 14.2 },
      ],
    },
  ];
  expect(gemeinsamePausen(gast, pausen, andere)).toEqual([
    { von: 4, bis: 4.2 },
    { von: 9, bis: 10 },
  ]);
});

test('a filler word goes, but not while somebody else speaks', () => {
  const gastgeber = legen('frage', 'v1');
  const andere = [legen('antwort', 'a1'), legen('kamera', 'v2')];
  const fuell = [2, 5].map((von) => ({ von, bis: von + 0.4 }));
  // The spot at 5 falls into the answer, which runs from 4 to 9. At 2 the camera is loud too, so
  // that spot stays only because the camera counts as hearing the same.
  expect(ohneZwischenrede({ assets }, gastgeber, fuell, andere)).toEqual([fuell[0]]);
});
