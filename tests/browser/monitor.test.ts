import { writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { afterAll, beforeAll, describe, expect, test } from 'vitest';
import { medienClip } from '../../src/lib/clip/bauen.ts';
import { neuesProjekt } from '../../src/lib/projekt/neu.ts';
import type { Clip, Medium } from '../../src/lib/projekt/typen.ts';
import { quellZeitBei } from '../../src/lib/tempo/zeiten.ts';
import { farbeBei, monitorbild } from '../bildvergleich.ts';
import { medium } from '../schnittplatz.ts';
import { medienordner } from '../testmedien.ts';
import { type Velmo, velmoStarten } from '../treiber/velmo.ts';

/** Seconds of the test film, and grey steps by which each is brighter than the one before it. */
const SEKUNDEN = 20;
const STUFE = 10;

const medien = medienordner();
let velmo: Velmo;

/** A film whose grey level tells its second. */
function graufilm(name: string): Medium {
  const grau = `color=s=320x180:r=30:d=${SEKUNDEN},format=yuv420p,geq=lum='16+${STUFE}*floor(T)':cb=128:cr=128`;
  const ton = ['-f', 'lavfi', '-i', `sine=f=440:d=${SEKUNDEN}`];
  const path = medien.machen(name, '-f', 'lavfi', '-i', grau, ...ton, '-c:v', 'libx264', '-crf', '10');
  return medium(name, 'video', { path, duration: SEKUNDEN, fps: 30, width: 320, height: 180 });
}

const sekunde = (grau: number) => (grau * 219) / 255 / STUFE;

async function oeffnen(name: string, assets: Record<string, Medium>, clips: Clip[]): Promise<void> {
  const datei = join(velmo.ordner, `${name}.velmoproj`);
  writeFileSync(datei, JSON.stringify({ ...neuesProjekt(name), assets, clips }));
  velmo.dialog.antworten('oeffnen', [datei]);
  await velmo.seite.keyboard.press('Control+o');
  await velmo.seite.locator(`[data-clip=${clips[0]!.id}]`).waitFor();
}

beforeAll(async () => {
  velmo = await velmoStarten();
}, 60_000);

afterAll(async () => {
  await velmo?.beenden();
  medien.aufraeumen();
});

describe('the monitor shows the second that the clip has there', () => {
  const film = graufilm('grau.mp4');
  const assets = { [film.id]: film };
  const clip = (id: string, start: number, felder: Partial<Clip>): Clip => ({
    ...medienClip(assets, film, { trackId: 'v1', start }),
    id,
    ...felder,
  });
  const clips = [
    clip('spaet', 0, { in: 5, out: 8 }),
    clip('schnell', 3, { in: 2, out: 8, speed: 3 }),
    clip('rampe', 5, {
      in: 4,
      out: 16,
      tempoKurve: [
        [0, 1],
        [1, 6],
      ],
    }),
  ];

  test('standing', async () => {
    await oeffnen('Grau', assets, clips);
    for (const zeit of [0.5, 1.5, 2.9, 3.1, 4.5, 5.5, 7, 8]) {
      const einer = clips.findLast(({ start }) => start <= zeit)!;
      const soll = Math.floor(quellZeitBei(einer, zeit - einer.start));
      const [grau] = farbeBei(await monitorbild(velmo.seite, zeit), 0.5, 0.5);
      expect([zeit, Math.round(sekunde(grau))]).toEqual([zeit, soll]);
    }
  });
});
