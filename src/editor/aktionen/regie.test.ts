/*
 * Covers planned ads in two stages: first as versions on the board, which can be changed and
 * stepped through one ad at a time, then as timelines built from them. An ad has a history of its
 * own beside the undo of the whole project, and the tests mix both to show that they don't disturb
 * each other. The first group starts from a board with two ads, the second from a store with the
 * recordings that the sample plan uses. Plans and results come from shared samples, so the numbers
 * expected here depend on them.
 */
import { describe, expect, test } from 'vitest';
import { adsErgebnis, adsPlan } from '../../../tests/adsplan.ts';
import { medium } from '../../../tests/schnittplatz.ts';
import { fensterPosition, fensterVoll } from '../../lib/farbe/fenster.ts';
import type { Lernereignis, VelmiPaar } from '../../lib/projekt/lernen.ts';
import { neuerEditorStore } from '../store/store.ts';

/** A store whose board has two ads, and ways to change the first one and to read what it is. */
function tafel() {
  const store = neuerEditorStore();
  const a = store.getState();
  const plaene = [adsPlan('ad-1'), adsPlan('ad-2')];
  a.regieAdsSichern(plaene, adsErgebnis(...plaene), { auftrag: 'Stifte' });
  const { schnittplan, eingabe } = plaene[0]!;
  // Writes the same word into the cut plan and into what it was made from, so that jetzt shows at
  // once if only one of them changed.
  const schneiden = (format: string) =>
    a.adsPlanErsetzen('ad-1', { ...schnittplan, format }, { ...eingabe, vorgabe: format });
  const jetzt = () => {
    const [erster, zweiter] = store.getState().project.regieAds!.plaene;
    // Each reading also makes sure that the second ad was left alone.
    expect(zweiter).toEqual(plaene[1]);
    return [erster!.schnittplan.format, erster!.eingabe.vorgabe];
  };
  return { store, a, schneiden, jetzt, vorher: [schnittplan.format, eingabe.vorgabe] };
}

test('cut plan and what it was made from change together, unsaved, and an undo takes both back', () => {
  const { store, a, schneiden, jetzt, vorher } = tafel();
  a.markSaved('/film.velmoproj', store.getState().projektMarke);
  schneiden('A');
  schneiden('B');
  // Two cuts in a row are two undo steps, not one merged step; the two undos below rely on that.
  expect([jetzt(), store.getState().dirty]).toEqual([['B', 'B'], true]);
  a.undo();
  a.undo();
  expect(jetzt()).toEqual(vorher);
});

test('one ad goes back and forth by itself, also after an undo of the whole project', () => {
  const { a, schneiden, jetzt, vorher } = tafel();
  schneiden('A');
  schneiden('B');
  // Of the two cuts one now lies behind and one ahead.
  expect([a.adsPlanSchritt('ad-1', -1), jetzt(), a.adsPlanStand('ad-1')]).toEqual([
    true,
    ['A', 'A'],
    { zurueck: 1, vor: 1 },
  ]);
  // The step back was itself a change of the project, so this undo returns to B with both earlier
  // versions behind it.
  a.undo();
  expect([jetzt(), a.adsPlanStand('ad-1')]).toEqual([['B', 'B'], { zurueck: 2, vor: 0 }]);
  a.undo();
  a.undo();
  expect([jetzt(), a.adsPlanSchritt('ad-1', -1)]).toEqual([vorher, false]);
  // The two undos took the cuts back, yet the ad can still go forward to A by its own history.
  expect([a.adsPlanSchritt('ad-1', 1), jetzt()]).toEqual([true, ['A', 'A']]);
  schneiden('C');
  // A new cut drops what lay ahead. The second ad has no earlier version, and the third id belongs
  // to no ad; both simply give false.
  expect([a.adsPlanSchritt('ad-1', 1), a.adsPlanSchritt('ad-2', -1), a.adsPlanSchritt('weg', -1)]).toEqual([
    false,
    false,
    false,
  ]);
});

test('what a choice of scenes teaches stands and falls with the version of the ad', () => {
  const { store, a, vorher, jetzt } = tafel();
  const { schnittplan, eingabe } = adsPlan();
  const gelernt = () => store.getState().project.velmiPaare?.map(({ id }) => id) ?? [];
  const paar = { id: 'tp-1', ereignisId: 'le-1' } as VelmiPaar;
  // The pair below refers to this event by its id, and forgetting goes by that id as well.
  a.velmiLernenAufnehmen({ id: 'le-1' } as Lernereignis);
  a.adsPlanErsetzen('ad-1', { ...schnittplan, format: 'A' }, eingabe, paar);
  expect(gelernt()).toEqual(['tp-1']);
  a.adsPlanSchritt('ad-1', -1);
  expect(gelernt()).toEqual([]);
  a.adsPlanSchritt('ad-1', 1);
  expect(gelernt()).toEqual(['tp-1']);
  // Once the example is forgotten, stepping away from the version and back must not bring its pair
  // in again.
  a.velmiBeispielVergessen('le-1');
  a.adsPlanSchritt('ad-1', -1);
  a.adsPlanSchritt('ad-1', 1);
  expect(gelernt()).toEqual([]);
  // One cut, four steps between versions and the forgetting make six changes; taking in the event
  // is not counted.
  for (let i = 0; i < 6; i++) a.undo();
  expect([jetzt(), gelernt()]).toEqual([vorher, []]);
});

test('a sentence to the assistant is kept, and is no step that an undo would waste itself on', () => {
  const { store, a, schneiden, jetzt, vorher } = tafel();
  schneiden('A');
  // Saved after the cut, so the unsaved mark can only come from the event that follows.
  a.markSaved('/film.velmoproj', store.getState().projektMarke);
  a.velmiLernenAufnehmen({ id: 'le-1' } as Lernereignis);
  expect(store.getState().dirty).toBe(true);
  // One undo reaches past the event to the cut: the ad is as before, while the event stays in the
  // project.
  a.undo();
  expect([jetzt(), store.getState().project.velmiEreignisse]).toEqual([vorher, [{ id: 'le-1' }]]);
});

test('twenty earlier versions of an ad stay', () => {
  const { a, schneiden } = tafel();
  // 25 cuts would leave 25 earlier versions; the history stops at 20.
  for (let i = 0; i < 25; i++) schneiden(String(i));
  expect(a.adsPlanStand('ad-1')).toEqual({ zurueck: 20, vor: 0 });
});

describe('an ad as a timeline', () => {
  /** An editor with the recordings of the sample ad, as they were when it was planned. */
  function mitMaterial() {
    const store = neuerEditorStore();
    const a = store.getState();
    for (const id of ['a_sprecher', 'a_stift']) a.addAsset(medium(id, 'video', { inhaltAbdruck: 'b100~m1' }));
    const spuren = () => {
      const { clips, tracks } = store.getState().project;
      // Gives a clip as track name, start, in point, out point and text. The in point is renamed
      // because in is a reserved word.
      return clips.map(({ trackId, start, in: von, out, text }) => [
        tracks.find(({ id }) => id === trackId)!.name,
        start,
        von,
        out,
        text?.content,
      ]);
    };
    return { store, a, spuren };
  }

  test('has the speaker below, the scene from its clearest second and the words on top', () => {
    const { store, a, spuren } = mitMaterial();
    const id = a.planInZeitachse(adsPlan().schnittplan, 'Anzeige');
    const { project, statusMessage } = store.getState();
    expect(project.sequenzen!.find((eine) => eine.id === id)).toMatchObject({
      name: 'Anzeige',
      art: 'short',
    });
    expect([project.aktiveSequenz, project.settings.width, project.settings.height]).toEqual([
      id,
      1080,
      1350,
    ]);
    // The speaker runs from second 2 to 5 of the recording, which is the 3,0 s of the status line.
    // closeTo allows for the rounding of the title's length.
    expect(spuren()).toEqual([
      ['Video 1', 0, 2, 5, undefined],
      ['Video 2', 0, 1, 3, undefined],
      ['Video 3', 0.1, 0, expect.closeTo(0.7), 'Der Stift'],
    ]);
    expect(statusMessage).toBe('Schnittplan gebaut: 1 Ausschnitt, 3,0 s.');
    // The wide take fills the upright frame, and would look out behind it.
    expect(project.clips[1]!.scale).toBe(2.223);
  });

  test('has covered what the user has covered in the same recording', () => {
    const { store, a } = mitMaterial();
    // The window moves right by 0.1 for each second of the clip's own time, so x tells which
    // second was looked up.
    const verlauf = [0, 1, 2, 3, 4, 5].map((t) => ({ t, x: t / 10, y: 0.5 }));
    const clipId = a.addClip('a_sprecher', null, 0)!;
    // At double speed one second of the clip covers two of the recording, so the window's times
    // must be converted when they are carried over.
    a.patchClip(clipId, { speed: 2 });
    a.patchClip(clipId, { grade: { weich: 1, fenster: { an: true, verlauf } } });
    a.planInZeitachse(adsPlan().schnittplan, 'Anzeige');
    const clip = store.getState().project.clips.find((einer) => einer.assetId === 'a_sprecher')!;
    const fenster = fensterVoll(clip.gradeKnoten![0]!.werte.fenster);
    // It begins at second 2 of the recording, where the clip was after one.
    expect([0, 2].map((t) => fensterPosition(fenster, t).x)).toEqual(
      [0.1, 0.2].map((x) => expect.closeTo(x)),
    );
  });

  test('comes with others in one step; one whose recording was replaced is refused by name', () => {
    const { store, a } = mitMaterial();
    const veraltet = adsPlan('ad-3');
    // The plan remembers which state of the recording it was made from; a different one stands for
    // a replaced file.
    veraltet.plan.stuecke[0]!.stelle.quellStand = 'andere Datei';
    const ids = a.regieAdsUebernehmen([adsPlan('ad-1'), adsPlan('ad-2'), veraltet]);
    const { project, statusMessage } = store.getState();
    expect([ids.length, project.aktiveSequenz]).toEqual([2, ids[0]]);
    expect(project.regieHistorie!.map(({ planId }) => planId)).toEqual(['ad-1', 'ad-2']);
    // The leading 3 is the place of the refused ad in the list that was handed over, not its id.
    expect(statusMessage).toMatch(/^3\. Der Stift: „a_sprecher" ist nicht mehr dieselbe.* — 2 weitere/);
    // A single undo takes back both timelines and their entries in the history.
    a.undo();
    expect(store.getState().project.regieHistorie).toBeUndefined();
    expect(store.getState().project.sequenzen?.length ?? 1).toBe(1);
    a.removeAsset('a_sprecher');
    a.regieAdsUebernehmen([adsPlan()]);
    expect(store.getState().statusMessage).toContain('„sprecher.mp4" ist nicht mehr im Projekt');
  });

  test('keeps what was changed there, as long as the ad itself stays as it was', () => {
    const { store, a } = mitMaterial();
    const plan = adsPlan('ad-1');
    a.regieAdsSichern([plan], adsErgebnis(plan), { auftrag: '' });
    const ad = () => store.getState().project.regieAds!.plaene;
    const { schnittplan, eingabe } = plan;
    a.adsPlanErsetzen('ad-1', { ...schnittplan, format: '9:16' }, eingabe);
    const [id] = a.regieAdsUebernehmen(ad());
    // Stands for work that the user did in the finished timeline; building it anew would lose this
    // track.
    a.addTrack('audio');
    const { tracks } = store.getState().project;
    expect(a.regieAdsAnlegen(ad()).gebaute).toMatchObject([{ id }]);
    // Leaves the ad's timeline, so that the next call has to open the existing one again.
    a.sequenzOeffnen(store.getState().project.sequenzen![0]!.id);
    expect(a.regieAdsUebernehmen(ad())).toEqual([id]);
    expect(store.getState().project.tracks).toEqual(tracks);

    // The earlier version has another format, so the timeline built from the later one doesn't fit
    // it. One step forward finds that timeline again.
    a.adsPlanSchritt('ad-1', -1);
    expect(a.regieAdsAnlegen(ad()).gebaute).not.toMatchObject([{ id }]);
    a.adsPlanSchritt('ad-1', 1);
    expect(a.regieAdsAnlegen(ad()).gebaute).toMatchObject([{ id }]);
  });
});
