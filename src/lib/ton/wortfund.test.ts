/*
 * Checks where the words that a search found in a file are heard after the timeline has changed,
 * and what message follows. Each test gets a fresh store and a `fund` with two words of the file
 * `video`; it then edits clips or files and has `fundImFilm` work out the result from the
 * unchanged `fund` and the current project. Muting goes the same way: keyframes are written to the
 * clips, and the next result must see them.
 */
import { beforeEach, expect, it, test } from 'vitest';
import { schnittplatz } from '../../../tests/schnittplatz.ts';
import { assetAbdruck } from '../clip/signatur.ts';
import { stummKeyframes } from './stummstellen.ts';
import { filterMeldung, fundImFilm, type Wortfund } from './wortfund.ts';

let platz: ReturnType<typeof schnittplatz>;
let clip: string;
let fund: Wortfund;
beforeEach(() => {
  platz = schnittplatz();
  clip = platz.legen('v1', 0);
  platz.legen('v2', 0);
  const [, anderer] = projekt().clips;
  const stellen = [
    { von: 2, bis: 2.5, wort: 'Mist!', eintrag: 'mist' },
    { von: 6, bis: 6.5, wort: 'Shit', eintrag: 'shit' },
  ];
  // Taken before a test changes anything, so the find counts as valid until the file itself gets
  // another content.
  const abdruck = assetAbdruck(projekt(), 'video');
  fund = {
    gehoert: [{ assetId: 'video', von: 0, bis: 10, abdruck, stellen }],
    andere: new Set([anderer!.id]),
    transkript: true,
  };
});
/**
 * Read anew at each call: a project kept from before an edit would still show the old clips.
 */
const projekt = () => platz.store.getState().project;
const jetzt = () => fundImFilm(fund, projekt());
const liste = () => jetzt().stellen.map(({ von, bis, wort }) => [wort, von, bis]);
const schneiden = (zeit: number) => {
  platz.a.select([clip]);
  platz.a.setPlayhead(zeit);
  platz.a.splitAtPlayhead();
};

it.each<[string, () => void, [string, number, number][]]>([
  [
    'moved',
    () => platz.a.patchClip(clip, { start: 3 }),
    [
      ['Mist!', 5, 5.5],
      ['Shit', 9, 9.5],
    ],
  ],
  [
    'faster',
    () => platz.a.patchClip(clip, { speed: 2 }),
    [
      ['Mist!', 1, 1.25],
      ['Shit', 3, 3.25],
    ],
  ],
  [
    'cut through a word',
    () => schneiden(2.25),
    [
      ['Mist!', 2, 2.5],
      ['Shit', 6, 6.5],
    ],
  ],
  [
    'cut behind a word, but for a frame of it',
    () => platz.a.trimClip(clip, 'left', 2.46),
    [['Shit', 6, 6.5]],
  ],
  [
    'cut, and its second piece moved',
    () => {
      schneiden(4);
      // The second piece starts at 4 s of the file, so the word at 6 s is heard at 20 + (6 - 4) =
      // 22.
      platz.a.patchClip(platz.gewaehlt()[0]!, { start: 20 });
    },
    [
      ['Mist!', 2, 2.5],
      ['Shit', 22, 22.5],
    ],
  ],
  [
    'stabilised',
    () => platz.a.patchClip(clip, { assetId: 'audio', stabilOriginal: 'video' }),
    [
      ['Mist!', 2, 2.5],
      ['Shit', 6, 6.5],
    ],
  ],
])('the words of a clip that was %s since are found where it says them now', (_, tun, stellen) => {
  tun();
  expect(liste()).toEqual(stellen);
  expect(jetzt().ungehoert).toBe(false);
  expect(filterMeldung(fund, jetzt())).toContain('gefunden (');
  // The loop runs over the result from before the muting, so no clip drops out halfway.
  for (const { clip, stellen } of jetzt().clips)
    platz.a.patchClip(clip.id, { kf: { volume: stummKeyframes(clip, stellen) } });
  expect(filterMeldung(fund, jetzt())).toContain('stummgeschaltet (');
});

test('of a file that was recorded anew nothing is known any more, nor of what an edge that was pulled out shows', () => {
  // The clip plays on past second 7, which leaves a part nobody listened to; both words end before
  // it and stay.
  fund = { ...fund, gehoert: [{ ...fund.gehoert[0]!, bis: 7 }] };
  expect(jetzt()).toMatchObject({ stellen: [{ wort: 'Mist!' }, { wort: 'Shit' }], ungehoert: true });
  platz.a.updateAsset('video', { inhaltAbdruck: 'neu' });
  expect(jetzt()).toMatchObject({ stellen: [], clips: [], ungehoert: true });
  expect(filterMeldung(fund, jetzt())).toContain('noch einmal');
  platz.a.select([clip]);
  platz.a.deleteSelected();
  expect(filterMeldung(fund, jetzt())).toBe('Keine der Stellen ist noch im Film.');
});

test('what another microphone of the talk has heard of a word is silent, too', () => {
  const { a } = platz;
  // It starts at 1 s, so a word at 2 s of the film lies at 1 s of its file.
  const mikrofon = a.addClip('audio', 'a1', 1)!;
  const still = () => jetzt().clips.find(({ clip }) => clip.id === mikrofon)?.stellen;
  // Music that plays beside it is no microphone.
  a.updateAsset('audio', { aufnahme: 'anderswo' });
  expect(still()).toBeUndefined();
  for (const id of ['video', 'audio']) a.updateAsset(id, { aufnahme: 'gespraech' });
  expect(still()).toMatchObject([
    { von: 1, bis: 1.5 },
    { von: 5, bis: 5.5 },
  ]);
  for (const { clip, stellen } of jetzt().clips) {
    // One clip that still sounds is enough: only after the last one may the message say muted.
    expect(jetzt().stumm).toBe(false);
    a.patchClip(clip.id, { kf: { volume: stummKeyframes(clip, stellen) } });
  }
  expect(filterMeldung(fund, jetzt())).toContain('mitgehört hat: „video", „audio".');
});
