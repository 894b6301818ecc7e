/*
 * Checks that a window stays on the same part of the recording when a clip becomes a short, gets a
 * fixed crop and goes back into the film. Since the window's numbers change with the crop,
 * verdeckt converts them back to places in the file before they are compared.
 */
import { expect, test } from 'vitest';
import { medium } from '../../../tests/schnittplatz.ts';
import { ausschnittBei } from '../bild/zuschnitt.ts';
import { medienClip } from '../clip/bauen.ts';
import { mitFeldern } from '../clip/patchen.ts';
import type { Clip } from '../projekt/typen.ts';
import { gruppeAufloesen } from '../shorts/gruppe.ts';
import { shortsClips, type Zonenwunsch } from '../shorts/zonenclips.ts';
import { clipDauer } from '../tempo/dauer.ts';
import { quellZeitBei } from '../tempo/zeiten.ts';
import { fensterform, fensterVoll } from './fenster.ts';

const datei = medium('v', 'video');
const GANZ = { b: 1920, h: 1080 };

/** What a clip's window covers of its file at the middle of some moments: its middle and half its sides. */
const verdeckt = (clip: Clip) =>
  [0.05, 0.35, 0.65, 0.95].map((anteil) => {
    const t = anteil * clipDauer(clip);
    const { x, y, a, e } = fensterform(fensterVoll(clip.grade?.fenster), t);
    const teil = ausschnittBei(clip, t, GANZ);
    // The window counts in shares of the crop, so the crop's size scales it and the crop's corner
    // shifts its middle.
    const stelle = [teil.x + x * teil.b, teil.y + y * teil.h, a * teil.b, e * teil.h];
    // The source time is compared as well, so that both clips are looked at in the same moment of
    // the file.
    return [quellZeitBei(clip, t), ...stelle].map((zahl) => zahl.toFixed(4));
  });

const fenster = { an: true, x: 0.7, y: 0.6, b: 0.2, h: 0.1 };
const VERLAUF = [0, 4, 10].map((t) => ({ t, x: 0.6 + t / 50, y: 0.5 }));

test.each([
  ['a window that stands', fenster],
  ['a tracked window', { ...fenster, verlauf: VERLAUF }],
])(
  '%s covers the same of its recording in a short, also while that follows a subject, and back in the film',
  (_, einer) => {
    const clip = {
      ...medienClip({ v: datei }, datei, { trackId: 'v1', start: 0 }),
      grade: { weich: 3, fenster: einer },
    };
    const zone = { id: 'z', name: 'Z', x: 0.7, y: 0.5, b: 0.4, h: 1 };
    // The subject goes from 0.4 to about 0.567 at 5 and back to 0.4 at 10, so the crop has to move
    // both ways.
    const bahnen = [[0, 5, 10].map((t) => ({ t, x: 0.4 + (t % 10) / 30, y: 0 }))];
    const wunsch: Zonenwunsch = {
      ...{ layout: 'gross', abstand: 0, fuellen: true, rahmenArt: 'voll' },
      ...{ zonen: [zone], bahnen, maxDauer: 0 },
    } as unknown as Zonenwunsch;
    // Each stage is held against the first clip and not the one before, so small shifts can't add
    // up unseen.
    const gleiches = (andere: Clip) => expect(verdeckt(andere)).toEqual(verdeckt(clip));
    const [kurz] = shortsClips(clip, wunsch);
    expect(kurz!.zuschnittKf).toHaveLength(3);
    gleiches(kurz!);
    const fest = mitFeldern(kurz!, { zuschnitt: { x: 0.5, y: 0.2, b: 0.5, h: 0.8 }, zuschnittFest: true });
    gleiches(fest);
    gleiches(gruppeAufloesen([fest])[0]!);
  },
);
