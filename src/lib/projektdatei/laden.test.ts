/*
 * Feeds project records to `projektLaden` and checks what opens, what is refused and what the user
 * is told about it. `datei` builds a record around one text clip, and `geladen` opens it and hands
 * back the whole result, so that a test can look at the project, the damage text or the views.
 * Saved projects go through JSON before they are reopened, as they would through a file. Generated
 * clips and damage at random places cover what the fixed examples leave out.
 */
import fc from 'fast-check';
import { describe, expect, test } from 'vitest';
import { bewegteClips } from '../../../tests/bewegteclips.ts';
import { medium } from '../../../tests/schnittplatz.ts';
import { neuerClip } from '../clip/bauen.ts';
import { inStuecke } from '../clip/rampenstuecke.ts';
import { clipStueck } from '../clip/stuecke.ts';
import { neuesProjekt } from '../projekt/neu.ts';
import { STICKER_STANDARD } from '../sticker/standard.ts';
import { projektLaden } from './laden.ts';
import { zumSpeichern } from './speichern.ts';

/**
 * The round trip gives a fresh copy and drops fields that are undefined, which is how `datei`
 * makes a field missing.
 */
const json = (wert: unknown) => JSON.parse(JSON.stringify(wert));
const clip = neuerClip({ type: 'text', trackId: 'v1', start: 1, out: 4, label: 'Titel', color: '#fff' });

/** A project file; fields set to undefined are missing from it. */
const datei = (felder: object = {}) => json({ ...neuesProjekt('Film'), clips: [clip], ...felder });

/**
 * Throws the refusal's own text, so that a test which expects an open project fails with the
 * reason.
 */
function geladen(daten: unknown) {
  const ergebnis = projektLaden(daten, '/film.velmoproj');
  if (!ergebnis.ok) throw new Error(ergebnis.fehler);
  return ergebnis;
}

test('what was saved comes back unchanged, however often, with everything that moves', () => {
  const erstes = geladen(datei()).projekt;
  expect(erstes.sequenzen).toMatchObject([{ name: 'Hauptprojekt', art: 'haupt', clips: [clip] }]);
  fc.assert(
    fc.property(bewegteClips, (bewegter) => {
      // The clip goes through JSON before the comparison, since undefined, -0 and infinite numbers
      // would not survive the file and would look like a loss in loading.
      const projekt = { ...erstes, clips: [json(bewegter)] };
      const { projekt: zweites, schaden } = geladen(json(zumSpeichern(projekt)));
      expect(zweites.clips).toEqual(projekt.clips);
      expect(schaden).toBeNull();
    }),
  );
});

test('a saved project opens with the very records of its file, so that a long one costs no copies', () => {
  const assets = { a: medium('a', 'video'), b: medium('b', 'audio') };
  // Loaded and saved once beforehand, so that the records already hold what loading adds. A medium
  // without `farbe`, for one, is copied on opening and could not be the same object.
  const gespeichert = json(zumSpeichern(geladen(datei({ assets })).projekt));
  const { projekt } = geladen(gespeichert);
  expect(projekt.clips).toBe(gespeichert.clips);
  // Compared entry by entry, because the check builds a new object around the media even when each
  // medium in it is untouched.
  for (const id of ['a', 'b']) expect(zumSpeichern(projekt).assets[id]).toBe(gespeichert.assets[id]);
});

test('a clip of a stranger without a colour can still be seen on the timeline', () => {
  expect(geladen(datei({ clips: [{ ...clip, color: undefined }] })).projekt.clips[0]!.color).toMatch(/^#/);
});

test('clips of a stranger that share an id are two, and what no window could show is left out', () => {
  const ecken = Array.from({ length: 200_000 }, (_, i) => ({ x: i / 200_000, y: 0 }));
  const maske = { id: 'm', formen: [{ t: 0, punkte: ecken }] };
  const folders = Array.from({ length: 50_000 }, (_, i) => ({ id: `o${i}`, name: 'Ordner' }));
  const clips = [
    { ...clip, masken: [maske] },
    { ...clip, start: 9 },
  ];
  const { projekt, schaden } = geladen(datei({ clips, folders }));
  expect(new Set(projekt.clips.map(({ id }) => id)).size).toBe(2);
  expect(projekt.clips.map(({ start }) => start)).toEqual([1, 9]);
  const { punkte } = projekt.clips[0]!.masken![0]!.formen[0]!;
  // The corners are thinned out over the whole outline, not cut off at the end: the first 2000 of
  // 200,000 would stop at x = 0.009995, but the last one kept lies close to 1.
  expect([punkte.length, punkte.at(-1)!.x]).toEqual([2000, expect.closeTo(1, 2)]);
  // Of 50,000 folders 2000 stay, and the other 48,000 are what the damage text counts. The clip
  // with the repeated id adds nothing to it, as it is kept.
  expect([projekt.folders.length, schaden]).toEqual([2000, expect.stringContaining('48000')]);
});

test('half a mask, sticker or effect is completed before a picture is drawn from it', () => {
  const halb = {
    masken: [{ id: 'm', weich: 'x', formen: [{ t: 0, punkte: [{ x: 0, y: 0, rein: 'x' }] }] }],
    sticker: { art: 'form', zeichen: 'strecke', farbe: 7, groesse: null },
    vfx: [{ id: 'v', art: 'unschaerfe', werte: { radius: 2, boese: { x: 1 } } }, { id: 'w' }],
    animation: { ein: 'blenden', dauer: 2 },
  };
  const { projekt } = geladen(datei({ clips: [{ ...clip, ...halb }] }));
  // The single `dauer` of 2 comes back as both `dauerEin` and `dauerAus`. Effect `w` has no `art`
  // and is gone, which shows because lists must match in length here.
  expect(projekt.clips[0]).toMatchObject({
    masken: [
      { an: true, modus: 'addieren', weich: 0, deckkraft: 1, formen: [{ t: 0, punkte: [{ x: 0, y: 0 }] }] },
    ],
    sticker: { ...STICKER_STANDARD, art: 'form', zeichen: 'strecke' },
    vfx: [{ id: 'v', an: true, werte: { radius: 2 } }],
    animation: { ein: 'blenden', aus: 'keine', kombo: 'keine', dauerEin: 2, dauerAus: 2 },
  });
});

test.each([
  ['nothing', null],
  ['a list', []],
  ['another program’s file', { name: 'x', layers: [] }],
  ['a project without clips', datei({ clips: undefined })],
  ['a project whose tracks are a text', datei({ tracks: 'v1' })],
])('%s is refused', (_, daten) => {
  // Clips and tracks have no fallback in the check, unlike markers and transitions, so a record
  // without usable ones is refused as a whole.
  expect(projektLaden(daten, null)).toMatchObject({
    ok: false,
    fehler: expect.stringContaining('Velmo-Projekt'),
  });
});

describe('a damaged file', () => {
  test('opens without the entries beyond use, and says so', () => {
    const kaputt = { ...clip, id: 'kaputt', start: null };
    const { projekt, schaden } = geladen(datei({ clips: [null, clip, kaputt], markers: null }));
    expect(projekt.clips).toEqual([clip]);
    expect(projekt.markers).toEqual([]);
    // The two are the null and the clip without a start. `markers: null` becomes an empty list and
    // is not counted.
    expect(schaden).toBe('2 Einträge waren beschädigt und fehlen jetzt.');
  });

  test('keeps the clips of a track that was beyond use, on a new one', () => {
    const [v1, , a1] = neuesProjekt().tracks;
    const ton = neuerClip({
      type: 'media',
      assetId: 'a_1',
      trackId: 'a2',
      start: 0,
      out: 4,
      label: '',
      color: '',
    });
    const { projekt } = geladen(
      datei({
        tracks: [{ ...v1, kind: 'vdeo' }, a1],
        clips: [clip, ton],
        assets: { a_1: { id: 'a_1', path: '/a.mp3', kind: 'audio', hasAudio: true } },
      }),
    );
    // Only `a1` survives the reading, since 'vdeo' is no kind of track. `v1` and `a2` are made
    // anew behind it for the clips that name them: video for the text, audio for the sound file.
    expect(projekt.tracks.map(({ id, kind }) => [id, kind])).toEqual([
      ['a1', 'audio'],
      ['v1', 'video'],
      ['a2', 'audio'],
    ]);
    expect(projekt.clips).toHaveLength(2);
  });

  test('opens to a project that can be edited, or is refused, wherever the damage lies', () => {
    const muell = fc.constantFrom(null, 'x', 5, true, [], {}, [null], [5], { x: null });
    fc.assert(
      fc.property(bewegteClips, fc.infiniteStream(fc.nat()), muell, (bewegter, weg, schaden) => {
        const daten = datei({ clips: [bewegter] });
        let stelle = { von: daten, feld: 'clips' };
        // Walks down from the clip list to a random place. Each number picks a field by its
        // remainder, so 7 in a list of one clip leads to that clip; a multiple of 5, a plain value
        // or an empty container ends the walk. If the first number is 10, the whole list is
        // replaced.
        for (const n of weg) {
          const ziel = stelle.von[stelle.feld];
          const felder = Object.keys(ziel ?? {});
          if (typeof ziel !== 'object' || !felder.length || n % 5 === 0) break;
          stelle = { von: ziel, feld: felder[n % felder.length]! };
        }
        stelle.von[stelle.feld] = schaden;

        const ergebnis = projektLaden(daten, null);
        // A refusal passes as well. What must hold is that loading does not throw and that clips
        // which did open can be cut into pieces with a finite `out`.
        for (const einer of ergebnis.ok ? ergebnis.projekt.clips : []) {
          const teile = [clipStueck(einer, 0, 1), clipStueck(einer, 1)];
          expect(teile.flatMap((teil) => inStuecke(teil)).every(({ out }) => Number.isFinite(out))).toBe(
            true,
          );
        }
      }),
      { numRuns: 200 },
    );
  });

  test('with absurd numbers neither hides tracks nor makes a film without an end', () => {
    const [v1] = neuesProjekt().tracks;
    const { projekt, schaden } = geladen(
      datei({
        tracks: [{ ...v1, height: 1e7 }],
        clips: [
          { ...clip, speed: 1e-12 },
          { ...clip, id: 'fern', start: 1e15 },
        ],
      }),
    );
    expect(projekt.tracks[0]!.height).toBe(56);
    // The absurd speed is replaced by the base value, so that clip stays and is not counted. A
    // start of 1e15 has no sensible replacement, so the clip `fern` is the one entry lost.
    expect(projekt.clips).toEqual([clip]);
    expect(schaden).toBe('Ein Eintrag war beschädigt und fehlt jetzt.');
  });

  test('gets base values where a clip misses them, and loses containers of the wrong kind', () => {
    const { speed: _, ...ohneTempo } = clip;
    const { projekt } = geladen(
      datei({ clips: [{ ...ohneTempo, volume: null, gradeKnoten: 'x', kf: null }] }),
    );
    // The result equals a fresh clip, so the reader's base values have to agree with those of
    // `neuerClip`.
    expect(projekt.clips).toEqual([clip]);
  });
});

test('a project from before the colour management is brought under it and counted once', () => {
  const alterKnoten = { id: 'k', name: 'Haut', werte: {} };
  const settings = { width: 1920, height: 1080, fps: 30, sampleRate: 48000 };
  const { projekt, ergaenzt } = geladen(
    datei({
      settings,
      sequenzen: [{ ...neuesProjekt('Short'), id: 's', art: 'short', settings }],
      aktiveSequenz: 'h',
      assets: { a_1: { id: 'a_1', path: '/a.mp4' }, a_2: { id: 'a_2', path: '/b.mp4' } },
      clips: [
        {
          ...clip,
          gradeKnoten: [alterKnoten, alterKnoten],
          farbKf: [{ t: 0, grade: null, gradeKnoten: [alterKnoten] }],
          varianteB: { gradeKnoten: [alterKnoten] },
        },
      ],
    }),
  );
  // Four steps: two in the clip's own list, one in its colour keyframe and one in `varianteB`.
  // They are counted by place, although all are made from the same record.
  expect(ergaenzt).toBe(
    'Projekt auf die neue Farbverwaltung gebracht: 4 Korrekturschritte, 2 Medien, das Farbprofil ergänzt. Das Bild bleibt dabei unverändert.',
  );
  expect(projekt.sequenzen?.[0]?.settings.farbe).toEqual(projekt.settings.farbe);
  expect(projekt.clips[0]?.varianteB?.gradeKnoten?.[0]).toEqual({
    ...alterKnoten,
    typ: 'farbe',
    version: 1,
    aus: false,
    staerke: 1,
    raum: 'bt709',
    herkunft: { art: 'manuell' },
  });
  // A second pass must find nothing to add, or the user would read the message at each opening.
  expect(geladen(json(zumSpeichern(projekt)))).toMatchObject({ ergaenzt: null, schaden: null });
});

test('saved views of work areas are completed; foreign ones are dropped', () => {
  const bereichStand = {
    schnitt: { seqId: 5, playhead: '2.5', auswahl: [3, 'clip_a'], zoom: 'x', scrollX: -4 },
    farbe: 'kaputt',
    fremd: { zoom: 3 },
  };
  // Fields are mended singly: the text '2.5' becomes a number, the 3 leaves the selection, and
  // `zoom`, `scrollX` and `leftTab` take base values. A view that is no record, or belongs to no
  // known work area, goes entirely.
  expect(geladen(datei({ bereichStand })).bereichStand).toEqual({
    schnitt: { seqId: null, playhead: 2.5, auswahl: ['clip_a'], zoom: 25, scrollX: 0, leftTab: 'medien' },
  });
});
