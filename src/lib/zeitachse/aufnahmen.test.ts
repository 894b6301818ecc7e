/*
 * Checks that files recorded together are recognised by their waveforms, and that the mark they
 * get then decides whether a clip follows a cut. gespraech builds the unmarked project and gehoert
 * returns a copy with the marks written into its assets, since aufnahmenErkennen itself only
 * returns a map. Comparing the two projects shows what the mark adds once clips have moved. The
 * last case counts how often a waveform is read.
 */
import { expect, test } from 'vitest';
import { medium } from '../../../tests/schnittplatz.ts';
import { medienClip } from '../clip/bauen.ts';
import { neuesProjekt } from '../projekt/neu.ts';
import type { Clip, Projekt } from '../projekt/typen.ts';
import { aufnahmenErkennen } from './aufnahmen.ts';
import { begleitungSuche } from './begleitung.ts';

const DAUER = 60;
/** Words and pauses that never come again in the same order. */
const rede = (saat: number) =>
  Array.from({ length: 30 * DAUER }, (_, i) =>
    (Math.floor(i / 7 + saat) ** 3 * 7919) % 101 < 55 ? 0.8 : 0.01,
  );

/**
 * Camera and recorder share one waveform, the second camera has it at 0.3 of the loudness, and the
 * narrator has another one. All four clips start at 0, so they lie in step.
 */
function gespraech() {
  const [talk, anderer] = [rede(0), rede(500)];
  const assets = {
    kamera: medium('kamera', 'video', { duration: DAUER, peaks: talk }),
    rekorder: medium('rekorder', 'audio', { duration: DAUER, peaks: talk }),
    kamera2: medium('kamera2', 'video', { duration: DAUER, peaks: talk.map((laut) => 0.3 * laut) }),
    erzaehler: medium('erzaehler', 'audio', { duration: DAUER, peaks: anderer }),
  };
  const spuren = { kamera: 'v1', rekorder: 'a1', kamera2: 'v2', erzaehler: 'a3' };
  const neu = neuesProjekt();
  const tracks = [...neu.tracks, { ...neu.tracks[2]!, id: 'a3', name: 'Audio 3', index: 2 }];
  // The clips follow the order of spuren, so clips[0] is the camera and clips[1] the recorder. The
  // tests below pick them by these positions.
  const clips = Object.entries(spuren).map(([id, trackId]) => ({
    ...medienClip(assets, assets[id as keyof typeof assets], { trackId, start: 0 }),
    id,
  }));
  return { ...neu, assets, tracks, clips } satisfies Projekt;
}

/** The project as it is once the files have been heard. */
function gehoert(projekt: Projekt): Projekt {
  // The copy leaves the given project unmarked, which lets a test use it before and after hearing.
  const assets = { ...projekt.assets };
  for (const [medium, aufnahme] of aufnahmenErkennen(projekt)) assets[medium.id] = { ...medium, aufnahme };
  return { ...projekt, assets };
}

test('cameras and recorders of one talk have it in common, and whoever tells over it has not', () => {
  const projekt = gehoert(gespraech());
  const { kamera, rekorder, kamera2, erzaehler } = projekt.assets;
  expect(kamera!.aufnahme).toBeTruthy();
  expect([rekorder, kamera2, erzaehler].map((eines) => eines!.aufnahme)).toEqual([
    kamera!.aufnahme,
    kamera!.aufnahme,
    undefined,
  ]);
  // A second run finds nothing new, as the map holds only files whose name differs from the one
  // they already carry.
  expect(aufnahmenErkennen(projekt).size).toBe(0);
});

test('a recorder still belongs to its film when somebody has moved it out of step', () => {
  const projekt = gespraech();
  // Moves the recorder to 7.3 seconds after the files were or were not heard. Out of step, only
  // the mark still ties it to the film.
  const danach = (stand: Projekt) => {
    const clips = stand.clips.map((clip): Clip => (clip.id === 'rekorder' ? { ...clip, start: 7.3 } : clip));
    return begleitungSuche({ ...stand, clips }, [clips[0]!])(clips[1]!);
  };
  expect([danach(projekt), danach(gehoert(projekt))]).toEqual(['laeuftWeiter', 'geschnitten']);
});

test('a microphone of the talk goes with the film also on the track "Musik"', () => {
  const projekt = gespraech();
  const clips = projekt.clips.map((clip) => (clip.id === 'rekorder' ? { ...clip, trackId: 'a2' } : clip));
  const bekannt = gehoert({ ...projekt, clips });
  expect(begleitungSuche(bekannt, [clips[0]!])(clips[1]!)).toBe('geschnitten');
});

test('music under a talk of many cuts is heard no more often than under a few', () => {
  const blicke = (schnitte: number) => {
    let anzahl = 0;
    const toene = Array.from({ length: 30 * DAUER }, (_, i) => 0.4 + 0.2 * Math.sin(i / 3));
    // The getter counts each reading of the waveform. Spreading this object into another would
    // read it once and leave a plain array that counts nothing.
    const lied = {
      ...medium('lied', 'audio', { duration: DAUER }),
      get peaks() {
        anzahl++;
        return toene;
      },
    };
    const kamera = medium('kamera', 'video', { duration: DAUER, peaks: rede(0) });
    const assets = { kamera, lied };
    const film = medienClip(assets, kamera, { trackId: 'v1', start: 0 });
    // With 10 cuts a piece lasts 3.6 seconds and skips 1.8 of the source. The pieces touch on the
    // timeline, so each one lies to the song in another way.
    const [laenge, pause] = [(0.6 * DAUER) / schnitte, (0.3 * DAUER) / schnitte];
    const stuecke = Array.from({ length: schnitte }, (_, i): Clip => {
      const von = i * (laenge + pause);
      return { ...film, id: `stueck${i}`, start: i * laenge, in: von, out: von + laenge };
    });
    const clips = [...stuecke, medienClip(assets, lied, { trackId: 'a2', start: 0 })];
    aufnahmenErkennen({ ...neuesProjekt(), assets, clips });
    return anzahl;
  };
  // Both numbers of cuts exceed the five ways in which two files are heard, so twenty times the
  // cuts must not even double the readings.
  expect(blicke(200)).toBeLessThan(2 * blicke(10));
});
