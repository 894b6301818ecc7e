/*
 * Builds the filter graph for a short film from one recording and counts how many FFmpeg inputs it
 * asks for. The graph is only built, never rendered, so the count shows when clips share one
 * reading of the file. That depends on the order of the pieces, their distance and whether a
 * transition joins them.
 */
import { afterAll, expect, test } from 'vitest';
import { neuesProjekt } from '../../src/lib/projekt/neu.ts';
import { filmclip, medienAus } from '../../tests/exportprobe.ts';
import { medienordner, testbild } from '../../tests/testmedien.ts';
import { streckenplan } from './film.ts';
import { filmbild } from './filmbild.ts';
import { Filmlauf } from './lauf.ts';

const medien = medienordner();
afterAll(() => medien.aufraeumen());

/** How often a film with these pieces of a recording opens it. */
async function oeffnungen(path: string, stellen: number[], type?: string): Promise<number> {
  // Piece i fills the film from i/2 for half a second, so the clips adjoin without gaps whatever
  // their places in the recording.
  const clips = stellen.map((von, i) => filmclip('m', { start: i / 2, in: von, out: von + 0.5 }));
  const transitions = clips.slice(1).flatMap((b, i) => {
    const a = clips[i]!;
    return type ? { id: b.id, trackId: 'v1', aClipId: a.id, bClipId: b.id, type, duration: 0.2 } : [];
  });
  const nutzlast = {
    ...{
      ...neuesProjekt(),
      assets: await medienAus({ m: path }),
      clips,
      transitions,
      ordner: '',
      beilagen: {},
    },
    output: { path: '', codec: 'h264', width: 320, height: 180, fps: 30 } as const,
  };
  const [strecke] = streckenplan(nutzlast);
  const platz = { beilagen: '', ordner: '', signal: new AbortController().signal, gemalt() {} };
  const lauf = new Filmlauf(nutzlast, { wert: 30, text: '30' }, strecke!, platz);
  await filmbild(lauf);
  // Each input brings its own -i, so this counts openings, not clips.
  return lauf.eingaben.filter((argument) => argument === '-i').length;
}

test('a recording is opened once for all that stays of it, and not for each cut', async () => {
  const path = medien.machen('rede.mp4', ...testbild('320x180', 30, 30), '-g', '30');
  // The longest jump forward is one second, from 3.5 to 4.5; the last two pieces adjoin at 5.
  expect(await oeffnungen(path, [0, 1, 2, 3, 4.5, 5])).toBe(1);
  // Nobody decodes what lies between two distant pieces, or keeps what lies between two that show at once.
  expect(await oeffnungen(path, [20, 0, 10])).toBe(3);
  expect(await oeffnungen(path, [0, 2], 'fade')).toBe(2);
});
