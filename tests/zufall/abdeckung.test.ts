/*
 * Throws random series of edits at a clip whose window follows a moving address, and checks after
 * each edit that the address is still covered. Every run starts from a fresh store with the same
 * clip. Positions are compared in shares of the whole picture, at the second of the recording that
 * a clip shows.
 */
import fc from 'fast-check';
import { expect, test } from 'vitest';
import { neuerEditorStore } from '../../src/editor/store/store.ts';
import { medienClip } from '../../src/lib/clip/bauen.ts';
import { fensterform, fensterVoll } from '../../src/lib/farbe/fenster.ts';
import { imGanzenBild } from '../../src/lib/farbe/fensterbezug.ts';
import { neuesProjekt } from '../../src/lib/projekt/neu.ts';
import type { Clip } from '../../src/lib/projekt/typen.ts';
import { clipDauer } from '../../src/lib/tempo/dauer.ts';
import { quellZeitBei } from '../../src/lib/tempo/zeiten.ts';
import { alleSequenzen } from '../../src/lib/zeitachse/sequenzen.ts';
import { medium } from '../schnittplatz.ts';
import { zufallszahl } from '../zufallszahl.ts';
import { TATEN, type Tat } from './taten.ts';

/** Films of a screen recording whose address is covered by a tracked window. */
const { ZUFALL = '240', SAAT = '1' } = process.env;
const LAENGE = 60;
const GROESSE = { b: 0.2, h: 0.15 };
/** A quick subject may lie a hand's breadth beside a window's middle, but never outside it. */
const SPIEL = 0.02;

/** Where the address is at a second of the recording. */
const adresse = (sekunde: number) => ({
  x: 0.5 + 0.2 * Math.sin(sekunde / 3),
  y: 0.5 + 0.15 * Math.cos(sekunde / 5),
});

/** What else a hand does with a picture. */
const BILDTATEN: Record<string, Tat['tun']> = {
  zuschneiden(s, { n, m, x }) {
    // Without clips the remainder is NaN and the lookup gives undefined. The crop stays inside the
    // picture: x ends at 0.48 + 0.4 at most, y at 0.3 + 0.6.
    const clip = s.project.clips[n % s.project.clips.length];
    if (clip) s.patchClip(clip.id, { zuschnitt: { x: x / 2, y: m / 200, b: 0.4, h: 0.6 } });
  },
  zuschnittFahren(s, { n, m, x }) {
    const clip = s.project.clips[n % s.project.clips.length];
    if (!clip) return;
    const ziel = { t: clipDauer(clip) * x, x: 0.5, y: 0.3 };
    const zuschnitt = { x: x / 2, y: m / 200, b: 0.4, h: 0.6 };
    s.patchClip(clip.id, { zuschnitt, zuschnittKf: [{ t: 0, x: 0, y: 0.1 }, ziel] });
  },
  format: (s, { n }) => (n % 2 ? s.formatSetzen(1080, 1920) : s.formatSetzen(1920, 1080)),
};
const taten = new Map([
  ...Object.entries(TATEN).map(([name, { tun }]) => [name, tun] as const),
  ...Object.entries(BILDTATEN),
]);

/** The first moment at which a clip shows the address beside its window. */
function blossBei(clip: Clip): string | undefined {
  const fenster = fensterVoll(clip.grade?.fenster);
  // Both ends count, so 25 moments make 24 steps: a clip of 60 s is looked at every 2.5 s.
  const zeiten = Array.from({ length: 25 }, (_, i) => (clipDauer(clip) * i) / 24);
  const bloss = zeiten.find((t) => {
    const { x, y, a, e } = fensterform(fenster, t);
    const deckt = imGanzenBild({ x, y, b: 2 * a, h: 2 * e }, clip, t);
    // The address moves with the recording, not with the clip, so a trimmed or faster clip needs
    // its source time here.
    const da = adresse(quellZeitBei(clip, t));
    // The middles may differ by half of what the window has to spare, plus `SPIEL`: a width of 0.3
    // around an address of 0.2 allows 0.05 + 0.02 = 0.07.
    return (
      Math.abs(deckt.x - da.x) > (deckt.b - GROESSE.b) / 2 + SPIEL ||
      Math.abs(deckt.y - da.y) > (deckt.h - GROESSE.h) / 2 + SPIEL
    );
  });
  // Compared with undefined because 0, the very first moment, is a finding too.
  return bloss === undefined ? undefined : `bloß nach ${bloss} s von ${clip.id}`;
}

const wurf = fc.record({
  tat: fc.constantFrom(...taten.keys()),
  n: fc.nat(60),
  m: fc.nat(60),
  x: zufallszahl(0.04, 0.96),
});

test('whatever is done to a clip: what its window covers stays covered', async () => {
  const schirm = medium('schirm', 'video', { duration: LAENGE, hasAudio: false });
  const assets = Object.fromEntries(
    [schirm, medium('foto', 'image'), medium('schnittbild', 'video'), medium('lied', 'audio')].map(
      (eines) => [eines.id, eines],
    ),
  );
  // 601 points, ten a second, with the last one at second 60 itself.
  const verlauf = Array.from({ length: 10 * LAENGE + 1 }, (_, i) => ({ t: i / 10, ...adresse(i / 10) }));
  const grade = { weich: 1, fenster: { an: true, ...GROESSE, verlauf } };
  const clip = { ...medienClip(assets, schirm, { trackId: 'v1', start: 0 }), grade };

  await fc.assert(
    fc.asyncProperty(fc.array(wurf, { minLength: 1, maxLength: 20, size: 'max' }), async (wuerfe) => {
      // Kept as a function: each call gives the state as it is then, while a state once fetched
      // would go stale after the next act.
      const jetzt = neuerEditorStore().getState;
      jetzt().loadProject({ ...neuesProjekt(), assets, clips: [clip] }, null);
      for (const wurf of wuerfe) {
        await null;
        taten.get(wurf.tat)!(jetzt(), wurf, jetzt);
        jetzt().gesteBeenden();
        const gezeigt = alleSequenzen(jetzt().project).flatMap(({ clips }) => clips);
        // Chosen by asset, not by id, so that further clips of the recording are checked too.
        // Covered clips add nothing, and a failure lists the bare ones.
        expect(
          gezeigt.filter(({ assetId }) => assetId === 'schirm').flatMap((einer) => blossBei(einer) ?? []),
        ).toEqual([]);
      }
    }),
    { numRuns: Number(ZUFALL), seed: Number(SAAT) },
  );
}, 0);
