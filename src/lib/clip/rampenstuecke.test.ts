/*
 * Checks how a clip with a speed ramp is divided into pieces of constant speed: they must join
 * without gaps in time and source, lie on whole frames and carry the keyframes and fades of the
 * whole. The number of pieces, the ids at both ends and the clip without a ramp are checked as
 * well. The tests share one clip and spread it where they need other values.
 */
import { expect, it } from 'vitest';
import { clipWert } from '../keyframes/clipwert.ts';
import type { Clip } from '../projekt/typen.ts';
import { TEMPO_VORLAGEN, type Tempokurve } from '../tempo/kurve.ts';
import { hatTempoKurve, kurvenDauer } from '../tempo/zeiten.ts';
import { inStuecke, letzteRampenId } from './rampenstuecke.ts';

const clip: Clip & { tempoKurve: Tempokurve } = {
  id: 'a',
  type: 'media',
  assetId: 'm',
  trackId: 'v1',
  label: '',
  color: '',
  start: 7,
  in: 1,
  out: 21,
  speed: 1,
  tempoKurve: TEMPO_VORLAGEN[0].werte.map((tempo, i) => [i / 5, tempo]),
  volume: 1,
  muted: false,
  opacity: 1,
  scale: 1,
  posX: 0,
  posY: 0,
  rotation: 0,
  fadeIn: 0.5,
  fadeOut: 0.5,
  bildEin: 1,
  kf: {
    scale: [
      { t: 0, v: 0 },
      { t: 10, v: 10 },
    ],
  },
  animation: { ein: 'zoom', aus: 'zoom', kombo: 'puls', dauerEin: 1, dauerAus: 1 },
};

it('the pieces of a ramp play one after another what the clip plays', () => {
  const stuecke = inStuecke(clip, 25);
  // The clip is long enough that the count comes from its length, 12 pieces a second, and not from
  // a limit.
  expect(stuecke).toHaveLength(Math.round(kurvenDauer(clip) * 12));
  expect(stuecke.slice(0, 3).map(({ id }) => id)).toEqual(['a', 'a__r1', 'a__r2']);
  expect(stuecke.at(-1)!.id).toBe(letzteRampenId(clip));

  stuecke.forEach((stueck, i) => {
    const danach = stuecke[i + 1];
    const ende = stueck.start + (stueck.out - stueck.in) / stueck.speed;
    expect(hatTempoKurve(stueck)).toBe(false);
    expect(ende).toBeCloseTo(danach?.start ?? clip.start + kurvenDauer(clip), 6);
    expect(stueck.out).toBe(danach?.in ?? clip.out);
    const bilder = (stueck.start - clip.start) * 25;
    expect(bilder).toBeCloseTo(Math.round(bilder), 6);
    // The first keyframe lies at clip time 0, so a piece that starts 2 s into the clip must have
    // it at -2.
    expect(stueck.kf!.scale![0]!.t).toBeCloseTo(clip.start - stueck.start, 9);
    // Its fades last longer than a piece.
    const zeit = stueck.start - clip.start;
    const laut = Math.min(1, zeit / clip.fadeIn, (kurvenDauer(clip) - zeit) / clip.fadeOut);
    expect(clipWert(stueck, 'volume', 0)).toBeCloseTo(laut, 6);
  });
  expect(stuecke.map(({ animation }) => animation!.ein === 'zoom').indexOf(false)).toBe(1);
  expect(stuecke.findIndex(({ animation }) => animation!.aus === 'zoom')).toBe(stuecke.length - 1);
});

// 0.1 s would give one piece and is raised to 4; 100 s would give 1200 and is held at 600.
it.each([
  [0.1, 4],
  [2, 24],
  [10, 120],
  [100, 600],
])('a ramp of %s s has %s pieces', (dauer, anzahl) => {
  const rampe = {
    ...clip,
    in: 0,
    out: dauer,
    tempoKurve: [
      [0, 1],
      [1, 1],
    ] satisfies Tempokurve,
  };
  expect(inStuecke(rampe)).toHaveLength(anzahl);
  expect(letzteRampenId(rampe)).toBe(`a__r${anzahl - 1}`);
});

// 0.08 s gives the least count, 4 pieces, with bounds at 0, 0.02, 0.04, 0.06 and 0.08 s. At 25
// frames a second they round to 0, 0.04, 0.04, 0.08 and 0.08, so two pieces are empty and drop
// out. The last one left still takes the id with 3, where a transition out of the clip looks for
// it.
it('a ramp of two frames keeps its ends, however few pieces the frames leave of it', () => {
  const [erstes, ...weitere] = inStuecke(
    {
      ...clip,
      in: 0,
      out: 0.08,
      tempoKurve: [
        [0, 1],
        [1, 1],
      ],
    },
    25,
  );
  expect(erstes).toMatchObject({ id: 'a', animation: { ein: 'zoom', aus: 'keine' } });
  expect(weitere).toMatchObject([{ id: 'a__r3', animation: { ein: 'keine', aus: 'zoom' } }]);
});

it('a clip without a ramp is its own only piece', () => {
  const { tempoKurve: _, ...ohne } = clip;
  expect(inStuecke(ohne)).toEqual([ohne]);
  expect(letzteRampenId(ohne)).toBe('a');
});
