/*
 * Checks which clips a colour correction reaches and what is written into them. The tests share
 * one layout, in which the second clip is the source with a grade and one step. Some go through
 * the whole project for patches, others copy straight from one clip to another.
 */
import { expect, test } from 'vitest';
import { schnittplatz } from '../../../tests/schnittplatz.ts';
import { neuerKnoten } from './schritte.ts';
import { farbkorrekturKopie, wirkungPatches, wirkungsbereichClips, wirkungText } from './uebertragen.ts';

/** Four clips of ten seconds on one track, the last ones parted by gaps. */
function platz() {
  const { store, legen, clip } = schnittplatz();
  const grade = { look: 'noir', sat: 0.5 };
  const gradeKnoten = [
    neuerKnoten({ id: 'k', herkunft: { art: 'ki', quelle: 'q', vonHandGeaendert: true } }),
  ];
  // Clips of ten seconds leave gaps of 0, 0.2 and 0.3 seconds.
  const ids = [0, 10, 20.2, 30.5].map((start) => legen('v1', start));
  // The grade is put on a copy, so the store's own clip stays without it.
  const quelle = { ...clip(ids[1]!), grade, gradeKnoten };
  const { project } = store.getState();
  return {
    projekt: { ...project, clips: project.clips.map((c) => (c.id === quelle.id ? quelle : c)) },
    quelle,
    ids,
  };
}

test('a scene ends where a gap parts its clips', () => {
  const { projekt, quelle, ids } = platz();
  const erreicht = wirkungsbereichClips(projekt, quelle, 'szene');
  // The source comes first. A gap of 0.2 seconds still belongs to the scene, one of 0.3 ends it.
  expect(erreicht.map(({ id }) => id)).toEqual([ids[1], ids[0], ids[2]]);
  expect(wirkungText(erreicht, projekt)).toMatch(/^3 Clips: /);
  // The source is reached even though the selection doesn't name it.
  expect(wirkungsbereichClips(projekt, quelle, 'auswahl', [ids[3]!]).map(({ id }) => id)).toEqual([
    ids[1],
    ids[3],
  ]);
});

test('a copied grade is a template of its own, and clips with colour keyframes or a lock keep theirs', () => {
  const { projekt, quelle, ids } = platz();
  projekt.clips = projekt.clips.map((clip) =>
    clip.id === ids[0] ? { ...clip, farbKf: [{ t: 0, grade: null, gradeKnoten: [] }] } : clip,
  );
  const patches = wirkungPatches(projekt, quelle, 'sequenz', [], 'alles');
  // The source gets no patch, nor does the first clip, which has a colour keyframe.
  expect(patches.map(({ id }) => id)).toEqual([ids[2], ids[3]]);
  const [eine, andere] = patches.map(({ patch }) => patch.gradeKnoten![0]!);
  expect(eine!.herkunft).toEqual({ art: 'vorlage', quelle: 'q', vonHandGeaendert: false });
  // Both copies need ids that differ from each other and from the source's.
  expect(new Set([eine!.id, andere!.id, 'k']).size).toBe(3);
  expect(patches[0]!.patch.grade).toEqual(quelle.grade);

  const gesperrt = { ...projekt, tracks: projekt.tracks.map((spur) => ({ ...spur, locked: true })) };
  expect(wirkungPatches(gesperrt, quelle, 'sequenz', [], 'alles')).toEqual([]);
});

test('only a look, or only the steps, leaves the rest of the target alone', () => {
  const { quelle } = platz();
  const ziel = { ...quelle, grade: { sat: 2, look: 'matt' }, gradeKnoten: [] };
  // The target keeps its own saturation of 2; the strength is 1 though the source names none.
  expect(farbkorrekturKopie(quelle, ziel, 'look')).toEqual({
    grade: { sat: 2, look: 'noir', lookStaerke: 1 },
  });
  // A source without a grade takes the target's look away.
  expect(farbkorrekturKopie({ ...quelle, grade: null }, ziel, 'look').grade).toMatchObject({ look: null });
  // The key itself has to be absent, as spreading even an undefined grade would replace the
  // target's.
  expect(farbkorrekturKopie(quelle, ziel, 'knoten')).not.toHaveProperty('grade');
});

test('a clip that has only a filter gives that to others, also when it is switched off', () => {
  const { projekt, quelle } = platz();
  const look = { farbe: { helligkeit: -0.3 }, filterId: 'kino', filterStaerke: 0.5, farbeAus: true };
  const nurFilter = { ...quelle, grade: null, gradeKnoten: [], ...look };
  const patches = wirkungPatches(projekt, nurFilter, 'sequenz', [], 'alles');
  // All clips but the source.
  expect(patches).toHaveLength(3);
  for (const { patch } of patches) expect(patch).toMatchObject(look);
});
