/*
 * Plays whole shorts runs against the real editor store, with speech recognition and the bridge to
 * the programme replaced by mocks. A test changes the clip or the draft, awaits the run, and then
 * reads the created timelines from the project and the state of the run from its own store. The
 * stores live on between tests, so the setup before each one renews the project, the draft and the
 * answers for speech and loudness.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { medium } from '../../../tests/schnittplatz.ts';
import { clipDauer } from '../../lib/tempo/dauer.ts';
import { editorStore } from '../store/store.ts';

type Hoeren = (
  datei: string,
  von: number,
  bis: number,
) => Promise<{ von: number; bis: number; text: string }[]>;
/**
 * Mock factories run before the ordinary constants of the module exist, so the functions they use
 * are created in the hoisted block.
 */
const { hoeren, tonProfil, bewegung, probe } = vi.hoisted(() => ({
  hoeren: vi.fn<Hoeren>(),
  tonProfil: vi.fn(),
  bewegung: vi.fn(),
  probe: vi.fn(async () => ({})),
}));
vi.mock('../../modelle/sprache.ts', () => ({ erkenneSprache: hoeren, worteErkennen: async () => [] }));
vi.mock('../../bruecke/zugang.ts', () => ({
  velmo: {
    tonProfil,
    bewegung,
    probe,
    gibtEs: async () => true,
    onTonProfilFortschritt: () => () => {},
    settingsGet: async () => ({ wortschatz: [{ wort: 'Kestner', auch: ['Kästner'] }] }),
  },
}));
const { setShortsEntwurf } = await import('./entwurf.ts');
const { auftragAbbrechen, auftragStore } = await import('./auftrag.ts');
const { signaturVon } = await import('./auswertung.ts');
const { studioquelle } = await import('./quelle.ts');
const { shortsLaufStarten } = await import('./shortslauf.ts');

const vortrag = medium('vortrag', 'video', { duration: 200, width: 1920, height: 1080 });
const jetzt = () => editorStore.getState();
const shorts = () => jetzt().project.sequenzen?.filter(({ art }) => art === 'short') ?? [];

let clip = '';

/** A long talk on the timeline, of which nothing can be measured. */
beforeEach(() => {
  hoeren
    .mockReset()
    .mockImplementation(async (_, von) => [{ von: von + 1, bis: von + 3, text: 'Guten Tag' }]);
  // Without a loudness profile and with the content search off, a run without a marked range is
  // left with even division.
  tonProfil.mockReset().mockResolvedValue({ ok: false, fehler: 'nichts' });
  jetzt().newProject();
  jetzt().addAsset(vortrag);
  clip = jetzt().addClip('vortrag', null, 0)!;
  setShortsEntwurf({
    layout: 'solo',
    zonen: [],
    maxDauer: 30,
    anzahl: 3,
    hlInhalt: false,
    hlUntertitel: true,
    highlights: null,
    hlAuswahl: [],
    von: null,
    bis: null,
    bereichAssetId: null,
  });
});

test('names from the dictionary are right in a new short', async () => {
  hoeren.mockResolvedValue([{ von: 51, bis: 53, text: 'Frau Kästner' }]);
  setShortsEntwurf({ von: 50, bis: 60, bereichAssetId: 'vortrag' });
  await shortsLaufStarten();
  // The subtitle is the last clip; the heard spelling is listed under auch in the mocked settings
  // and gives way to the entry's wort.
  expect(shorts()[0]!.clips.at(-1)!.text?.content).toBe('Frau Kestner');
});

test.each([true, false])(
  'a recorder that runs in step is heard in the shorts, and listened to where the camera has no sound (it has: %s)',
  async (hasAudio) => {
    jetzt().addAsset({ ...vortrag, hasAudio });
    jetzt().addAsset(medium('rekorder', 'audio', { duration: 300 }));
    const ton = jetzt().addClip('rekorder', 'a1', 0)!;
    // The recorder began 7 seconds before the camera: second 50 of the recording is second 57 of
    // its file, and both ranges last 200 seconds.
    jetzt().patchClip(ton, { in: 7, out: 207, volume: 0.8 });
    jetzt().patchClip(clip, { muted: true });
    setShortsEntwurf({ von: 50, bis: 60, bereichAssetId: 'vortrag' });
    await shortsLaufStarten();
    const [short] = shorts();
    expect(short!.clips).toMatchObject([
      { assetId: 'vortrag', in: 50, out: 60, muted: true },
      { assetId: 'rekorder', in: 57, out: 67, start: 0, muted: false, volume: 0.8 },
      { istUntertitel: true, start: 1 },
    ]);
    // Listening stays with the camera's file as long as that has sound, even though its clip is
    // muted; otherwise it moves to the recorder, with the shifted time.
    const [pfad, von] = hoeren.mock.calls[0]!;
    expect([pfad, von]).toEqual(hasAudio ? ['/medien/vortrag', 50] : ['/medien/rekorder', 57]);
  },
);

test('a run says that its shorts are silent when nothing is heard of the recording', async () => {
  jetzt().patchClip(clip, { muted: true });
  await shortsLaufStarten();
  expect(auftragStore.getState().auftrag?.analyse.hinweise[0]).toContain('haben keinen Ton');
});

test.each<[string, () => unknown]>([
  ['a sticker', () => jetzt().addStickerClip(null, 2)],
  ['a blurred copy', () => jetzt().addClip('vortrag', 'v2', 0)],
])('a run names %s over the recording, which may hide what its shorts show', async (_, verdecken) => {
  await shortsLaufStarten();
  const hinweise = () => auftragStore.getState().auftrag?.analyse.hinweise.join();
  expect(hinweise()).not.toContain('verdeckt war');
  verdecken();
  await shortsLaufStarten();
  expect(hinweise()).toContain('verdeckt war');
});

test('a marked range becomes exactly one short, in one undo step with its subtitles, and nobody’s timeline changes', async () => {
  // The range lasts 45 seconds although maxDauer is 30: ends set by hand are kept.
  setShortsEntwurf({ von: 50, bis: 95, bereichAssetId: 'vortrag' });
  await shortsLaufStarten();
  const [short, ...weitere] = shorts();
  expect(weitere).toEqual([]);
  expect(jetzt().project.aktiveSequenz).not.toBe(short!.id);
  expect(short!.settings).toMatchObject({ width: 1080, height: 1920 });
  expect(short!.clips).toMatchObject([
    { assetId: 'vortrag', in: 50, out: 95, start: 0 },
    { istUntertitel: true, start: 1, text: { content: 'Guten Tag' } },
  ]);
  expect(auftragStore.getState().auftrag).toMatchObject({
    text: '1 Short vollständig.',
    staende: [{ von: 50, bis: 95, art: 'vollstaendig', zeilen: 1 }],
    analyse: { verfahren: 'vonHand' },
  });
  // A single undo takes away the short and its subtitles together; a separate step for the
  // subtitles would leave the bare short behind.
  jetzt().undo();
  expect(shorts()).toEqual([]);
  expect(jetzt().project.clips).toHaveLength(1);
});

test.each([0.5, 1])('at a tempo of %d a ticked proposal lasts no longer than wished', async (speed) => {
  jetzt().patchClip(clip, { speed });
  const quellSignatur = signaturVon(studioquelle()!);
  const vorschlag = { id: 'a', von: 10, bis: 46, punkte: 90, grund: '', text: '', quellSignatur };
  setShortsEntwurf({ maxDauer: 15, highlights: [vorschlag], hlAuswahl: ['a'], hlUntertitel: false });
  await shortsLaufStarten();
  expect(shorts().map(({ clips }) => clipDauer(clips[0]!))).toEqual([15]);
  // Fifteen seconds of playing use 7.5 seconds of the source at tempo 0.5, so the excerpt is 10 to
  // 17.5; at tempo 1 it is 10 to 25.
  expect(auftragStore.getState().auftrag?.staende).toMatchObject([{ von: 10, bis: 10 + 15 * speed }]);
});

test('a short that switches between two people shows whoever is active', async () => {
  // One value per second: the first zone moves for ten seconds and then rests, the second does the
  // reverse, so the change falls at 50 + 10 = 60.
  const links = Array.from({ length: 20 }, (_, i) => (i < 10 ? 1 : 0));
  bewegung.mockResolvedValue({ ok: true, schritt: 1, werte: [links, links.toReversed()] });
  setShortsEntwurf({ layout: 'wechsel', von: 50, bis: 70, bereichAssetId: 'vortrag', hlUntertitel: false });
  await shortsLaufStarten();
  expect(shorts()[0]!.clips).toMatchObject([
    { shortsZone: 0, in: 50, out: 60, start: 0 },
    { shortsZone: 1, in: 60, out: 70, start: 10 },
  ]);
});

test('where nothing can be measured the recording is divided, and a speeding one keeps its words', async () => {
  jetzt().patchClip(clip, { speed: 2 });
  await shortsLaufStarten();
  // At tempo 2 the 30 seconds allowed use 60 of the source, and a line one second into the source
  // excerpt is due after half a second.
  expect(shorts().map(({ clips }) => [clips[0]!.in, clips[0]!.out, clips[1]!.start])).toEqual([
    [0, 60, 0.5],
    [60, 120, 0.5],
    [120, 180, 0.5],
  ]);
  expect(auftragStore.getState().auftrag).toMatchObject({ analyse: { verfahren: 'gleichmaessig' } });
});

test('a recording that can’t be read ends the run with the reason, and becomes no shorts', async () => {
  probe.mockRejectedValueOnce(new Error('keine lesbare Mediendatei'));
  await shortsLaufStarten();
  expect(shorts()).toEqual([]);
  expect(auftragStore.getState().auftrag?.fehler).toBe(
    'Die Quelldatei ließ sich nicht lesen: keine lesbare Mediendatei.',
  );
});

test('a short that is taken back while its words are heard stays away, and the others go on', async () => {
  let erster = true;
  hoeren.mockImplementation(async (_, von) => {
    // All three shorts stand before the first hearing. Three undos remove them from last to first,
    // two redos bring back the first and the second, and the third stays gone.
    if (erster) for (let i = 0; i < 3; i++) jetzt().undo();
    if (erster) for (let i = 0; i < 2; i++) jetzt().redo();
    erster = false;
    return [{ von, bis: von + 2, text: 'Wort' }];
  });
  await shortsLaufStarten();
  expect(shorts().map(({ clips }) => clips.length)).toEqual([2, 2]);
  expect(auftragStore.getState().auftrag).toMatchObject({
    staende: [
      { art: 'vollstaendig' },
      { art: 'vollstaendig' },
      { art: 'ohneUntertitel', grund: expect.stringContaining('rückgängig gemacht') },
    ],
  });
});

test('a changed source and a cancel end the run; what is built stays and says how far it came', async () => {
  // The change comes during the first hearing. That short is still finished, as the source is
  // checked before each hearing; the check for the second one ends the run.
  hoeren.mockImplementationOnce(async () => {
    jetzt().patchClip(clip, { out: 150 });
    return [{ von: 1, bis: 2, text: 'Wort' }];
  });
  await shortsLaufStarten();
  expect(auftragStore.getState().auftrag).toMatchObject({
    schritt: 'fehler',
    fehler: expect.stringContaining('hat sich seit dem Start geändert'),
    staende: [{ art: 'vollstaendig' }, { art: 'abgebrochen' }, { art: 'abgebrochen' }],
  });

  hoeren.mockImplementationOnce(async () => {
    auftragAbbrechen();
    return [];
  });
  await shortsLaufStarten();
  expect(auftragStore.getState().auftrag).toMatchObject({ schritt: 'abgebrochen', abbruch: true });
  // Three shorts from each of the two runs: building is over before the first hearing, so a cancel
  // there takes none away.
  expect(shorts()).toHaveLength(6);
});
