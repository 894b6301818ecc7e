/*
 * Builds ads from takes of chosen shapes and checks which frame they get, how a take of the other
 * shape lies in it, and what the card says of the cropping. The helper puts the takes into a
 * sample cut plan and sends it through planKette and planAlsZeitachse; the hints are tested from
 * names and sizes alone.
 */
import { expect, test } from 'vitest';
import { adsPlan } from '../../../tests/adsplan.ts';
import { medium } from '../../../tests/schnittplatz.ts';
import { bildlage } from '../bild/lage.ts';
import { neuesProjekt } from '../projekt/neu.ts';
import { beschnittHinweise } from './anzeigekarte.ts';
import { planKette } from './kette.ts';
import { planAlsZeitachse } from './planzeitachse.ts';
import { vorgabe } from './vorgaben.ts';

const HOCH = { width: 1080, height: 1920 };
const QUER = { width: 1920, height: 1080 };

/** An ad of takes in these shapes, in a project whose film has a frame and, perhaps, something in it. */
function anzeige(takes: (typeof HOCH)[], settings: typeof HOCH, gefuellt: boolean) {
  const { schnittplan } = adsPlan();
  const [zeile] = schnittplan.abschnitte[0]!.eintraege;
  const eintraege = takes.map((_, i) => ({ ...zeile!, id: `ein-t${i}`, assetId: `t${i}` }));
  const plan = { ...schnittplan, format: null, abschnitte: [{ rolle: 'kern' as const, eintraege }] };
  const leer = neuesProjekt();
  const assets = Object.fromEntries(
    takes.map((mass, i) => [`t${i}`, medium(`t${i}`, 'video', { ...mass, motiv: { x: 0.8, y: 0.5 } })]),
  );
  // anzeigenrahmen asks only whether there are clips at all, so one bare id is enough for a film
  // with something in it.
  const clips = gefuellt ? [{ id: 'c' } as never] : [];
  const projekt = { ...leer, clips, settings: { ...leer.settings, ...settings }, assets };
  const art = vorgabe(plan.vorgabe);
  return planAlsZeitachse(
    projekt,
    plan,
    planKette(plan, art, () => 10),
    art,
    '',
  );
}

// The first row adds up to 1 − 1 + 1 = 1, upright, so the wide film is turned to 1080 × 1920. The
// last adds up to 0, which no take matches, and the film keeps its size.
test.each([
  ['most takes', [HOCH, QUER, HOCH], QUER, true, HOCH],
  ['wide takes alone', [QUER, QUER], HOCH, true, QUER],
  [
    'the frame of the film, in the same shape',
    [HOCH, HOCH],
    { width: 1080, height: 1350 },
    true,
    { width: 1080, height: 1350 },
  ],
  ['the first take, as long as the film is empty', [HOCH], QUER, false, HOCH],
  ['the film, where takes are at odds', [HOCH, QUER], QUER, true, QUER],
])('an ad has the shape of %s', (_, takes, settings, gefuellt, erwartet) => {
  expect(anzeige(takes, settings, gefuellt).rahmen).toEqual(erwartet);
});

test('a take of the other shape fills the frame at any zoom, with its speaker in it', () => {
  const { clips } = anzeige([HOCH, QUER, HOCH], HOCH, true);
  const quer = clips.find(({ assetId }) => assetId === 't1')!;
  for (const zeit of [0, 0.9, 1.5]) {
    const { kasten } = bildlage(quer, zeit, { b: 1080, h: 1920 }, { b: 1920, h: 1080 });
    // A positive distance at one of the four edges would be a bar; less than a pixel is rounding.
    expect(Math.max(kasten.x, kasten.y, 1080 - kasten.x - kasten.b, 1920 - kasten.y - kasten.h)).toBeLessThan(
      1,
    );
    // Just filling the height, the picture is about 3413 wide and its subject at 2731, so it
    // starts near −2191 and still reaches past 1080 on the right.
    expect((kasten.x + 0.8 * kasten.b) / 1080).toBeCloseTo(0.5, 2);
  }
});

test('the card says what was cropped', () => {
  const takes = [HOCH, QUER, HOCH].map((mass, i) => ({ name: `t${i}`, ...mass }));
  expect(beschnittHinweise(takes)).toEqual([
    '„t1" ist quer aufgenommen und füllt das hochkante Bild: An den Seiten fehlt etwas.',
  ]);
  // A wide take alone is the majority itself, so nothing is cropped.
  expect(beschnittHinweise(takes.slice(1, 2))).toEqual([]);
});
