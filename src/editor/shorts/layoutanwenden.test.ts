/*
 * Runs layoutAnwenden against the real editor and draft stores and checks what it leaves in both.
 * The stores are shared by the tests, so a new project with one 100-second recording and a known
 * draft is laid before each. The first call makes a short from the long timeline and opens it;
 * later calls in the same test lay that short out again.
 */
import { beforeEach, expect, test } from 'vitest';
import { medium } from '../../../tests/schnittplatz.ts';
import { LAYOUTS } from '../../lib/shorts/layouts.ts';
import { clipEnde } from '../../lib/tempo/dauer.ts';
import { editorStore } from '../store/store.ts';
import { setShortsEntwurf, shortsStore } from './entwurf.ts';
import { gruppeLesen } from './gruppelesen.ts';
import { layoutAnwenden } from './layoutanwenden.ts';
import { studioquelle } from './quelle.ts';

const jetzt = () => editorStore.getState();
const laengen = () => jetzt().project.clips.map((clip) => clip.out - clip.in);

beforeEach(() => {
  jetzt().newProject();
  jetzt().addAsset(medium('vortrag', 'video', { duration: 100 }));
  jetzt().addClip('vortrag', null, 0);
  // With folgen off, layoutAnwenden writes at once and starts no run to compute window paths.
  setShortsEntwurf({ layout: 'gestapelt', zonen: [], abstand: 0.01, maxDauer: 60, folgen: false });
});

test('a layout makes a short, no longer than wished; changes of it keep its length and are one undo step', async () => {
  const haupt = jetzt().project.clips;
  await layoutAnwenden();
  expect(laengen()).toEqual([60, 60]);
  // maxDauer only limits a short that is being made. Laying an open one out again doesn't pass it
  // on, so both clips stay at 60 seconds.
  setShortsEntwurf({ maxDauer: 20 });
  for (const abstand of [0.02, 0.03, 0.04]) {
    setShortsEntwurf({ abstand });
    await layoutAnwenden();
  }
  expect(laengen()).toEqual([60, 60]);
  // The lower tile begins half a gap below the middle: 0.5 + 0.04 / 2 = 0.52. One undo skips 0.03
  // and 0.02 and returns to the first gap, 0.5 + 0.01 / 2 = 0.505.
  expect(jetzt().project.clips[1]!.platz!.y).toBeCloseTo(0.52);
  jetzt().undo();
  expect(jetzt().project.clips[1]!.platz!.y).toBeCloseTo(0.505);
  jetzt().undo();
  expect(jetzt().project.clips).toEqual(haupt);
});

test('a short has the sound that was split off its recording, as it was set there', async () => {
  const [clip] = jetzt().project.clips;
  jetzt().audioTrennen(clip!.id);
  const ton = jetzt().project.clips.find(({ id }) => id !== clip!.id)!;
  // in and start move together, so the sound stays in time with the picture. The short ends at 60,
  // which leaves the sound 10 to 60 of its file.
  jetzt().patchClip(ton.id, { volume: 0.7, in: 10, start: 10 });
  // The sound is chosen now, and has no picture to show.
  expect(studioquelle()).toMatchObject({ clip: { id: clip!.id } });
  await layoutAnwenden();
  const { clips, tracks } = jetzt().project;
  const [eigener, ...weitere] = clips.filter(({ muted }) => !muted);
  expect(weitere).toEqual([]);
  expect(eigener).toMatchObject({ volume: 0.7, start: 10, in: 10, out: 60 });
  expect(tracks.find(({ id }) => id === eigener!.trackId)?.kind).toBe('audio');
});

test('what is muted, dimmed or faded in a short stays so in every layout', async () => {
  await layoutAnwenden();
  // The start belongs to a clip and its end doesn't, so at a cut only the later piece is found.
  const hoerbar = (zeit: number) =>
    jetzt().project.clips.filter(
      ({ muted, ...clip }) => !muted && clip.start <= zeit && zeit < clipEnde(clip),
    );
  // Cuts the audible clip into 0–10, 10–11, 11–40 and 40–60. The second piece is then muted, which
  // is why nothing is heard at 10.5, and the last one is dimmed and faded.
  for (const zeit of [10, 11, 40]) {
    jetzt().select([hoerbar(zeit)[0]!.id]);
    jetzt().setPlayhead(zeit);
    jetzt().splitAtPlayhead();
  }
  jetzt().patchClip(hoerbar(10)[0]!.id, { muted: true });
  jetzt().patchClip(hoerbar(50)[0]!.id, { volume: 0.3, opacity: 0.5, fadeOut: 2 });

  const zuHoeren = () =>
    [5, 10.5, 20, 50].map((zeit) =>
      hoerbar(zeit).map(({ volume, opacity, fadeOut }) => [volume, opacity, fadeOut]),
    );
  const vorher = zuHoeren();
  expect(vorher).toEqual([[[1, 1, 0]], [], [[1, 1, 0]], [[0.3, 0.5, 2]]]);
  // The sections change at 15, inside the piece 11–40, so their border falls on none of the cuts
  // made above.
  const abschnitte = [
    { von: 0, bis: 15, zone: 0 },
    { von: 15, bis: 60, zone: 1 },
  ];
  for (const { id: layout } of LAYOUTS) {
    setShortsEntwurf({ layout, abschnitte });
    await layoutAnwenden();
    expect(zuHoeren(), layout).toEqual(vorher);
  }
  // Looks at the layout that LAYOUTS lists last, since the loop ends with it; the order of that
  // list matters here.
  expect([5, 14, 16, 50].map((zeit) => hoerbar(zeit)[0]!.shortsZone)).toEqual([0, 0, 1, 1]);
  expect(jetzt().project.tracks.filter(({ kind }) => kind === 'video')).toHaveLength(1);
});

test('a window’s own look survives another gap', async () => {
  await layoutAnwenden();
  const [oben, unten] = jetzt().project.clips;
  jetzt().patchClip(unten!.id, { opacity: 0.7 });
  setShortsEntwurf({ abstand: 0.04 });
  await layoutAnwenden();
  expect(jetzt().project.clips).toMatchObject([
    { id: oben!.id, opacity: 1 },
    { id: unten!.id, opacity: 0.7, teiltMit: oben!.id, muted: true },
  ]);
});

test('a short on a locked track keeps its layout, and the studio says so', async () => {
  await layoutAnwenden();
  const { project } = jetzt();
  jetzt().patchTrack(project.tracks[0]!.id, { locked: true });
  setShortsEntwurf({ layout: 'nebeneinander' });
  await layoutAnwenden();
  // Compares by identity: even an equal copy of the clips would fail. The draft goes back to the
  // old layout because the refusal makes the studio read the group again.
  expect(jetzt().project.clips).toBe(project.clips);
  expect(shortsStore.getState().layout).toBe('gestapelt');
});

test('sections of another stand of the recording are refused, and nothing changes', async () => {
  const { project } = jetzt();
  const abschnitte = [{ von: 0, bis: 5, zone: 0 }];
  const abschnittsStand = { signatur: 'eine andere', revision: 1, abschnitte };
  setShortsEntwurf({ layout: 'wechsel', abschnitte, abschnittsStand });
  await layoutAnwenden();
  expect(jetzt().project).toBe(project);
  expect(shortsStore.getState()).toMatchObject({
    abschnitte: null,
    fehler: { art: 'leer', nochmal: 'szenen', text: expect.stringContaining('Bitte neu suchen') },
  });
});

test('another short that is opened brings its own layout, gap and tiles', async () => {
  const kacheln = [
    { x: 0, y: 0.1, b: 1, h: 0.3, fuellen: true },
    { x: 0.2, y: 0.5, b: 0.6, h: 0.4, fuellen: true },
  ];
  const geformt = { layout: 'gestapelt' as const, kacheln };
  const schlicht = { layout: 'nebeneinander' as const, kacheln: null, abstand: 0.03 };
  for (const [gebaut, danach] of [
    [geformt, schlicht],
    [schlicht, geformt],
  ]) {
    // From the second round on a short is open. Going back to the main timeline makes the next
    // call build another short instead of changing that one.
    const [haupt] = jetzt().project.sequenzen ?? [];
    if (haupt) jetzt().sequenzOeffnen(haupt.id);
    setShortsEntwurf({ zonen: [], abstand: 0.01, ...gebaut });
    await layoutAnwenden();
    // Sets the draft to the other form first, so that gruppeLesen has to find layout, gap and
    // tiles in the clips. The gap 0.03 is among the steps of 0.005 it tries; the own tiles fit
    // none and are taken as they are.
    setShortsEntwurf({ abstand: 0.01, ...danach });
    gruppeLesen(studioquelle()!);
    expect(shortsStore.getState()).toMatchObject(gebaut!);
  }
});
