/*
 * Checks two round trips of shorts: a zone turned into a crop and back, and a clip that was cut
 * into zones and pieces and is put together again. Both use plain values, without a project around
 * them.
 */
import { expect, test } from 'vitest';
import { textClip } from '../clip/bauen.ts';
import type { Clip } from '../projekt/typen.ts';
import { gruppeAufloesen, gruppeVon } from './gruppe.ts';
import { zoneAnpassen, zoneZuschnitt, zuschnittZone } from './zone.ts';

test.each([
  ['a portrait tile from a wide film', 9 / 16, 1920, 1080, { x: 0.95, y: 0.5, b: 0.2, h: 0.2 }],
  ['one that would be higher than the film', 9 / 16, 1920, 1080, { x: 0, y: 0, b: 0.9, h: 0.9 }],
  ['a wide tile from a portrait film', 16 / 9, 1080, 1920, { x: 0.5, y: 1, b: 1, h: 1 }],
])('%s gets its shape and lies inside the picture', (_, seite, b, h, zone) => {
  const neu = zoneAnpassen({ id: 'z', name: 'Zone', ...zone }, seite, b, h);
  // Zones are shares of the picture, so the shape only comes out once they are multiplied by its
  // pixels.
  expect((neu.b * b) / (neu.h * h)).toBeCloseTo(seite);
  const { x, y, ...mass } = zoneZuschnitt(neu);
  // A crop counts from its upper left corner, so these are its distances to the four edges. The
  // tiny negative bound allows for rounding.
  expect(Math.min(x, y, 1 - x - mass.b, 1 - y - mass.h)).toBeGreaterThan(-1e-9);
  expect(zuschnittZone({ x, y, ...mass }, 'z', 'Zone')).toEqual({
    ...neu,
    x: expect.closeTo(neu.x),
    y: expect.closeTo(neu.y),
  });
});

test('two zones in two pieces become the one clip that they were cut from, with its sound', () => {
  // Start and source time run alike, so the piece at 2 continues the one at 0 without a gap. Only
  // zone 0 is heard.
  const zone = (id: string, start: number, nummer: number, felder: Partial<Clip> = {}): Clip => ({
    ...textClip({ trackId: `v${nummer + 1}`, start }),
    id,
    type: 'media',
    in: start,
    out: start + 2,
    muted: nummer > 0,
    volume: nummer ? 0 : 0.8,
    zuschnitt: { x: 0, y: 0, b: 0.5, h: 1 },
    shortsGruppe: 'g',
    shortsZone: nummer,
    ...felder,
  });
  // Out of order on purpose, and the group is looked up by a clip that is neither first nor in
  // zone 0.
  const clips = [zone('d', 2, 1), zone('a', 0, 0), zone('c', 0, 1), zone('b', 2, 0)];
  const [ganzer, ...weitere] = gruppeAufloesen(gruppeVon(clips, 'd'));
  expect(weitere).toEqual([]);
  expect(ganzer).toMatchObject({
    id: 'a',
    trackId: 'v1',
    start: 0,
    in: 0,
    out: 4,
    muted: false,
    volume: 0.8,
  });
  // `toMatchObject` ignores extra fields, so a crop left behind needs its own check.
  expect(ganzer).not.toHaveProperty('zuschnitt');
  // With `b` at double speed the two pieces no longer play alike and must stay apart.
  expect(gruppeAufloesen(gruppeVon([...clips.slice(0, 3), zone('b', 2, 0, { speed: 2 })], 'd'))).toHaveLength(
    2,
  );
});
