/*
 * Checks that a late result still reaches what its clip has become, on all timelines. Each case
 * begins a run on a fresh clip, edits inside the run's `tun`, then labels the pieces through
 * `anpassen` and compares the file ranges with and without the label.
 */
import { beforeEach, expect, test } from 'vitest';
import { medium } from '../../../tests/schnittplatz.ts';
import { neuesProjekt } from '../../lib/projekt/neu.ts';
import type { Clip } from '../../lib/projekt/typen.ts';
import { jetzigeZeitachsen } from '../../lib/zeitachse/sequenzen.ts';
import { editorStore } from '../store/store.ts';
import { cliplaufBeginnen } from './cliplauf.ts';

const a = editorStore.getState();
const stand = () => editorStore.getState();
let clip: Clip;

beforeEach(() => {
  a.loadProject({ ...neuesProjekt('Film'), assets: { v: medium('v', 'video') } }, null);
  a.addClip('v', 'v1', 0);
  clip = stand().project.clips[0]!;
});

/**
 * The clip plays 0 to 10 of its file from the start of the timeline, so a cut at 4 leaves 0–4 and
 * 4–10.
 */
const teilen = () => {
  a.select([clip.id]);
  a.setPlayhead(4);
  a.splitAtPlayhead();
};
/**
 * The same file added anew isn't made from the clip, so its range stays without the result.
 */
const nochmal = () => a.addClip('v', 'v2', 0);

/** The ranges of the file that have the result, and those that haven't, on all timelines. */
const bereiche = (ja: boolean) =>
  jetzigeZeitachsen(stand().project)
    .flatMap(({ clips }) => clips)
    .filter(({ label }) => (label === 'fertig') === ja)
    .map((einer) => [einer.in, einer.out])
    .sort(([x], [y]) => x! - y!);

test.each<[was: string, tun: () => unknown, mit: number[][], ohne: number[][]]>([
  [
    'cut',
    teilen,
    [
      [0, 4],
      [4, 10],
    ],
    [],
  ],
  ['trimmed', () => a.trimClip(clip.id, 'left', 3), [[3, 10]], []],
  ['sped up', () => a.patchClip(clip.id, { speed: 2 }), [[0, 10]], []],
  ['used once more', nochmal, [[0, 10]], [[0, 10]]],
  [
    'copied',
    () => {
      a.select([clip.id]);
      a.copySelected();
      a.pasteAtPlayhead();
    },
    [[0, 10]],
    [[0, 10]],
  ],
  [
    'moved by way of the clipboard',
    () => {
      a.select([clip.id]);
      a.copySelected(true);
      a.pasteAtPlayhead();
    },
    [[0, 10]],
    [],
  ],
  [
    'cut on a timeline that isn’t open any more',
    () => {
      teilen();
      a.formatVariante('Hochkant', {}, [], [], []);
    },
    [
      [0, 4],
      [4, 10],
    ],
    [],
  ],
])('a late result reaches what has become of its clip, which was %s', async (_, tun, mit, ohne) => {
  const lauf = cliplaufBeginnen(clip, { was: 'Die Rechnung' });
  // The edit has to happen within `tun`: pieces are collected only while the work goes on. Their
  // ids stay in `lauf.clips`, where `anpassen` finds them afterwards.
  await lauf.tun(tun);
  expect(lauf.anpassen(() => ({ label: 'fertig' }))).toMatchObject({ ok: true, gesperrte: 0 });
  expect([bereiche(true), bereiche(false)]).toEqual([mit, ohne]);
});
