import fc from 'fast-check';
import { expect, test } from 'vitest';
import { medium } from '../../../tests/schnittplatz.ts';
import { neuerClip } from '../clip/bauen.ts';
import { clipStuecke } from '../clip/stuecke.ts';
import { neuesProjekt } from '../projekt/neu.ts';
import type { Clip, Projekt } from '../projekt/typen.ts';
import { clipEnde } from '../tempo/dauer.ts';
import { quellZeitBei } from '../tempo/zeiten.ts';
import { ersetzen } from './nachruecken.ts';
import { spurNeu } from './platzierung.ts';

/** What becomes of a clip: it stays, goes, loses its middle, or plays at another speed. */
const SCHICKSALE = ['bleibt', 'bleibt', 'weg', 'gekuerzt', 'schneller', 'langsamer'] as const;
type Schicksal = (typeof SCHICKSALE)[number];

const ART = ['film', 'film', 'untertitel', 'titel'] as const;

/** A track as lengths, gaps before the clips, and their fate. */
const spur = fc.array(
  fc.record({
    abstand: fc.constantFrom(0, 0, 0, 0.4, 2),
    dauer: fc.integer({ min: 2, max: 30 }).map((zehntel) => zehntel / 4),
    art: fc.constantFrom(...ART),
    schicksal: fc.constantFrom<Schicksal>(...SCHICKSALE),
  }),
  { maxLength: 7 },
);

function ersatzFuer(clip: Clip, schicksal: Schicksal): Clip[] | null {
  if (schicksal === 'bleibt') return null;
  if (schicksal === 'weg') return [];
  if (clip.type !== 'media') return null;
  const [von, dauer] = [clip.in, clip.out - clip.in];
  if (schicksal === 'gekuerzt')
    return clipStuecke(clip, [
      { von, bis: von + dauer * 0.3 },
      { von: von + dauer * 0.6, bis: clip.out },
    ]);
  return [{ ...clip, speed: schicksal === 'schneller' ? 2 : 0.5 }];
}

/** The seconds of their file that clips play at a time, the lowest first; every clip of these films has its own. */
function worte({ clips, tracks }: Projekt, zeit: number): number[] {
  return tracks
    .toSorted((a, b) => a.index - b.index)
    .flatMap(({ id }) => clips.filter(({ trackId, type }) => trackId === id && type === 'media'))
    .filter((clip) => clip.start <= zeit && zeit < clipEnde(clip))
    .map((clip) => quellZeitBei(clip, zeit - clip.start));
}

test('whatever closes a gap lays no clip on another and keeps every line at its word', () => {
  fc.assert(
    fc.property(fc.tuple(spur, spur, spur), (spuren) => {
      const leer = neuesProjekt();
      const tracks = [...leer.tracks];
      while (tracks.filter(({ kind }) => kind === 'video').length < 3) tracks.push(spurNeu(tracks, 'video'));
      const ersatz = new Map<string, Clip[]>();
      const clips = spuren.flatMap((inhalt, nummer) => {
        const trackId = tracks.filter(({ kind }) => kind === 'video')[nummer]!.id;
        let start = 0;
        return inhalt.map(({ abstand, dauer, art, schicksal }, i) => {
          const quelle = art === 'film' ? 1000 * (nummer + 1) + 100 * i : 0;
          const clip = {
            ...neuerClip({
              type: art === 'film' ? 'media' : 'text',
              trackId,
              start: start + abstand,
              out: 0,
              label: art,
              color: '#fff',
            }),
            assetId: art === 'film' ? 'film' : null,
            in: quelle,
            out: quelle + dauer,
            ...(art === 'untertitel' ? { istUntertitel: true as const } : {}),
          };
          start = clipEnde(clip);
          const neu = ersatzFuer(clip, schicksal);
          if (neu) ersatz.set(clip.id, neu);
          return clip;
        });
      });
      const vorher: Projekt = { ...leer, tracks, clips, assets: { film: medium('film', 'video') } };
      const { projekt: nachher } = ersetzen(vorher, ersatz, true);

      for (const { id } of nachher.tracks) {
        const reihe = nachher.clips.filter(({ trackId }) => trackId === id).sort((a, b) => a.start - b.start);
        for (const [i, clip] of reihe.entries())
          expect(clip.start).toBeGreaterThanOrEqual(i ? clipEnde(reihe[i - 1]!) - 0.011 : 0);
      }
      for (const zeile of nachher.clips.filter(({ type }) => type === 'text')) {
        const [wort] = worte(vorher, clips.find(({ id }) => id === zeile.id)!.start);
        const nochDa = nachher.clips.some(
          (clip) => wort !== undefined && clip.type === 'media' && clip.in <= wort && wort < clip.out - 0.01,
        );
        if (!nochDa) continue;
        const abstaende = worte(nachher, zeile.start + 0.0001).map((jetzt) => Math.abs(jetzt - wort!));
        expect(Math.min(...abstaende)).toBeLessThan(0.001);
      }
    }),
    { numRuns: 500 },
  );
});
