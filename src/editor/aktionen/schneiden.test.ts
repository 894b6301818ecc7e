/*
 * Exercises cutting, trimming and auto-cut through the store's actions and compares the resulting
 * clips, selection and status text. Each test takes a fresh setup from schnittplatz(), lays clips
 * on tracks, acts, then reads the outcome back. Positions come from lage() as start, end and
 * track; a clip laid without in and out fills 10 seconds, which the expected numbers build on.
 * Cuts select the right-hand parts and auto-cut selects its pieces, so gewaehlt() has to be read
 * before another action replaces that selection.
 */
import { expect, test } from 'vitest';
import { schnittplatz } from '../../../tests/schnittplatz.ts';
import { maskeNeu, punkteBei } from '../../lib/bild/masken.ts';
import { standBei } from '../../lib/farbe/farbkeyframes.ts';
import { kfWert } from '../../lib/keyframes/liste.ts';
import { tabellenWert } from '../../lib/keyframes/stuetzpunkte.ts';
import type { Clip } from '../../lib/projekt/typen.ts';
import { clipEnde } from '../../lib/tempo/dauer.ts';
import { quellZeitBei } from '../../lib/tempo/zeiten.ts';
import type { EditorStore } from '../store/store.ts';

/** What a track shows at a time of the timeline: the time in the source and the opacity. */
function zuSehen(clips: readonly Clip[], zeit: number) {
  // The end is exclusive, so at the moment of a cut the right part answers and never both. A time
  // in a gap finds nothing and makes the test throw.
  const clip = clips.find((einer) => einer.start <= zeit && zeit < clipEnde(einer))!;
  return {
    quelle: quellZeitBei(clip, zeit - clip.start),
    deckkraft: kfWert(clip, 'opacity', zeit - clip.start, 1),
  };
}

test('a ramped clip that is cut twice plays as before', () => {
  const { store, a, legen } = schnittplatz();
  legen('v1', 1, {
    tempoKurve: [
      [0, 0.5],
      [0.4, 3],
      [1, 1],
    ],
    kf: { opacity: [0, 2, 5].map((t) => ({ t, v: t / 5, raus: [0.4, 0] })) },
  });
  // Holds the old array without copying it, so the comparison relies on cuts replacing clips
  // instead of changing them in place.
  const vorher = store.getState().project.clips;
  // Samples run from 1.05 to 6.9 and so cover all three pieces; the one with i = 13 lands on the
  // first cut at 3, up to rounding.
  const zeiten = Array.from({ length: 40 }, (_, i) => 1.05 + i * 0.15);
  for (const zeit of [3, 5.5]) {
    a.setPlayhead(zeit);
    a.splitAllAtPlayhead();
  }
  const { clips } = store.getState().project;
  expect(clips).toHaveLength(3);
  for (const zeit of zeiten) {
    const [neu, alt] = [zuSehen(clips, zeit), zuSehen(vorher, zeit)];
    // Source times may drift by less than 0.01 s, since a ramp divided into pieces need not
    // reproduce the old times exactly.
    expect(Math.abs(neu.quelle - alt.quelle)).toBeLessThan(0.01);
    expect(neu.deckkraft).toBeCloseTo(alt.deckkraft, 2);
  }
});

test('a transition leads out of the right part and into the left part of a cut clip', () => {
  const { store, a, legen, gewaehlt } = schnittplatz();
  const [erster, zweiter] = [legen('v1', 0), legen('v1', 10)];
  a.addTransition('v1', erster, zweiter, 'fade', 1);
  a.splitClipAt(erster, 4);
  // The right part is a new clip whose id is known only through the selection, and the next cut
  // overwrites that.
  const rechts = gewaehlt()[0]!;
  a.splitClipAt(zweiter, 14);
  // The left part keeps the old id. The end of the first clip therefore moves to a new id, while
  // the start of the second stays with zweiter.
  expect(store.getState().project.transitions).toMatchObject([{ aClipId: rechts, bClipId: zweiter }]);
});

// 0.01 lies within 0.05 s of the clip's start, so the edge message applies; 12 is two seconds past
// its end at 10; 5 is well inside and cuts.
test.each([
  [0.01, /^Hier gibt es nichts zu schneiden — der Abspielkopf steht auf einer Clipkante/],
  [12, /^Kein Clip an dieser Stelle\. Zieh die rote Linie/],
  [5, /^1 Clip\(s\) geschnitten: video, bei 0:05,0\.$/],
])('with the playhead at %d s the user learns what the cut did', (zeit, meldung) => {
  const { a, legen, status } = schnittplatz();
  legen('v1', 0);
  a.setPlayhead(zeit);
  a.splitAtPlayhead();
  expect(status()).toMatch(meldung);
});

test('who selected a clip elsewhere learns why the one under the playhead stays whole', () => {
  const { a, legen, status } = schnittplatz();
  legen('v1', 0);
  a.select([legen('v1', 20)]);
  a.setPlayhead(5);
  for (const schneiden of [a.splitAtPlayhead, () => a.trimToPlayhead('links')]) {
    // Cleared before each action, so the second one can't pass on the message left by the first.
    a.setStatus('');
    schneiden();
    expect(status()).toMatch(/^Der ausgewählte Clip liegt nicht unter der roten Linie\./);
  }
});

test('a selected clip that was undone is in nobody’s way', () => {
  const { store, a, legen, lage, status } = schnittplatz();
  legen('v1', 0);
  a.select([a.addTextClip('v2', 0)]);
  a.undo();
  // Read after the undo, so that only toggling and deleting without a selection could change it.
  const { revision } = store.getState();
  a.toggleDisabled();
  expect(status()).toBe('Nichts ausgewählt.');
  a.deleteSelected();
  expect(store.getState().revision).toBe(revision);
  a.setPlayhead(4);
  a.splitAtPlayhead();
  // The vanished selection counts as none, so the cut at 4 reaches the clip on v1 instead of
  // reporting that another one is selected.
  expect(lage().map(([von]) => von)).toEqual([0, 4]);
});

test('the zones of a short stay one piece when they are cut', () => {
  const { a, legen, clip, gewaehlt } = schnittplatz();
  const oben = legen('v1', 0, { shortsGruppe: 'sg', shortsZone: 0, shortsStueck: 0 });
  legen('v2', 0, { shortsGruppe: 'sg', shortsZone: 1, shortsStueck: 0, teiltMit: oben });
  a.setPlayhead(4);
  a.splitAllAtPlayhead();
  const [rechtsOben, rechtsUnten] = gewaehlt().map(clip);
  // The right lower zone must point to the right upper one; still pointing to the left part would
  // tie it to the wrong piece.
  expect(rechtsUnten!.teiltMit).toBe(rechtsOben!.id);
  // Both get the same new number, different from the 0 they were laid with, which keeps the two
  // zones together as one piece.
  expect([rechtsOben!.shortsStueck, rechtsUnten!.shortsStueck]).toEqual([1001, 1001]);
});

test('a title that is cut comes in and goes out once, and moves on in between', () => {
  const { a, store, clip } = schnittplatz();
  const links = a.addTextClip('v2', 0, { animator: 'wortPopp' });
  a.setzeAnimation(links, { ein: 'einfliegen', aus: 'ausfliegen', kombo: 'schweben' });
  a.splitClipAt(links, 2);
  const rechts = clip(store.getState().selectedClipIds[0]!);
  const bewegung = ({ animation, text }: Clip) => [
    animation?.ein,
    animation?.kombo,
    animation?.aus,
    text?.animator,
  ];
  // The left part keeps the entrance and the word animation, and loses the exit, which would
  // otherwise play in the middle of the title.
  expect(bewegung(clip(links))).toEqual(['einfliegen', 'schweben', 'keine', 'wortPopp']);
  // The loop runs on in both parts. The last value switches the word animation off, as the words
  // have already appeared on the left.
  expect(bewegung(rechts)).toEqual(['keine', 'schweben', 'ausfliegen', 'aus']);
});

test('removing what lies before the playhead leaves the rest where it was', () => {
  const { a, legen, clip, lage } = schnittplatz();
  const id = legen('v1', 1, {
    fadeIn: 1,
    fadeOut: 1,
    kf: {
      opacity: [
        { t: 0, v: 0 },
        { t: 8, v: 1 },
      ],
    },
  });
  a.setPlayhead(5);
  a.trimToPlayhead('links');
  expect(lage()).toEqual([[5, 11, 'v1']]);
  // The cut falls 4 s into the clip, so its source starts at 4. The fade-in went with the removed
  // part, while the fade-out at the untouched end stays.
  expect(clip(id)).toMatchObject({ in: 4, fadeIn: 0, fadeOut: 1 });
  // Clip time 0 is now the old 4, halfway between the keys at 0 and 8, hence 0.5.
  expect(kfWert(clip(id), 'opacity', 0, 1)).toBeCloseTo(0.5);
});

/** What a clip shows at a clip time: its tracked window, colours, moving mask and crop. */
const bewegtes = ({ grade, farbKf, masken, zuschnittKf }: Clip, t: number) => [
  tabellenWert(grade!.fenster!.verlauf!, t).x,
  standBei({ farbKf }, t).grade!.sat,
  punkteBei(masken![0]!, t)[0]!.x,
  tabellenWert(zuschnittKf!, t).x,
];

// The last case leaves the left part under the old id, because the cut selects the right one and
// that is what gets deleted.
test.each<[string, 'left' | 'right', (a: EditorStore) => void]>([
  ['removed before the playhead', 'left', (a) => a.trimToPlayhead('links')],
  ['removed after the playhead', 'right', (a) => a.trimToPlayhead('rechts')],
  [
    'cut off and deleted',
    'right',
    (a) => {
      a.splitAtPlayhead();
      a.deleteSelected();
    },
  ],
])('what was %s comes back with the edge, and tracked windows still follow', (_, kante, entfernen) => {
  const { store, a, legen, clip } = schnittplatz();
  // Squares give each second its own slope. On a straight line a lost key would go unnoticed,
  // since its neighbours would interpolate to the same value.
  const bahn = [0, 1, 2, 3, 4, 5, 6, 7, 8, 9, 10].map((t) => ({ t, x: (t * t) / 100, y: 0 }));
  const id = legen('v1', 1, {
    grade: { fenster: { an: true, verlauf: bahn } },
    farbKf: bahn.map(({ t, x }) => ({ t, grade: { sat: x }, gradeKnoten: [] })),
    masken: [{ ...maskeNeu('m'), formen: bahn.map(({ t, x }) => ({ t, punkte: [{ x, y: 0 }] })) }],
    zuschnitt: { x: 0, y: 0, b: 0.5, h: 0.5 },
    zuschnittKf: bahn,
  });
  const vorher = clip(id);
  a.setPlayhead(5);
  entfernen(store.getState());
  // Pulls the edge back out by 4 s: on the left from 5 to 1, on the right from 5 to 9.
  a.trimClip(id, kante, kante === 'left' ? -4 : 4);
  expect(clip(id).start).toBe(vorher.start);
  // With the right edge at 9 the clip is 8 s long, so 7.5 is still inside. Samples beyond the cut
  // match only if keys outside the visible part survived.
  for (const t of [0.5, 2.5, 4.5, 6.5, 7.5])
    expect(bewegtes(clip(id), t)).toEqual(bewegtes(vorher, t).map((wert) => expect.closeTo(wert as number)));
});

test('auto-cut: each piece shows what it showed, the ends keep their fades, later clips close up', () => {
  const { store, a, legen, clip, gewaehlt, lage, status } = schnittplatz();
  const davor = legen('v1', 0, { out: 2 });
  const id = legen('v1', 2, {
    fadeIn: 0.5,
    fadeOut: 0.7,
    bildEin: 0.3,
    animation: { ein: 'zoom', aus: 'dreh', kombo: 'keine', dauerEin: 0.5, dauerAus: 0.5 },
    kf: {
      opacity: [
        { t: 0, v: 0 },
        { t: 10, v: 1 },
      ],
    },
  });
  legen('v1', 12, { out: 3 });
  a.addTransition('v1', davor, id, 'fade', 0.5);

  // The third stretch lasts 0.01 s, too short for a piece, so three of the four remain.
  const bereiche = [
    { von: 0, bis: 2 },
    { von: 4, bis: 5 },
    { von: 5.5, bis: 5.51 },
    { von: 7, bis: 10 },
  ];
  expect(a.autoStueckeAnwenden(id, bereiche)).toBe(3);

  // The pieces last 2, 1 and 3 s and follow each other from 2; the clip after them moves from 12
  // to 8.
  expect(lage().map(([von]) => von)).toEqual([0, 2, 4, 5, 8]);
  const stuecke = gewaehlt().map(clip);
  expect(stuecke.map((stueck) => [stueck.in, kfWert(stueck, 'opacity', 0, 1)])).toEqual([
    [0, 0],
    [4, 0.4],
    [7, 0.7],
  ]);
  // Only the first piece has the original start. Entrances on the others would replay at every
  // inner cut.
  expect(stuecke.map((s) => [s.fadeIn, s.bildEin, s.animation!.ein])).toEqual([
    [0.5, 0.3, 'zoom'],
    [0, 0, 'keine'],
    [0, 0, 'keine'],
  ]);
  expect(stuecke.map((s) => [s.fadeOut, s.animation!.aus])).toEqual([
    [0, 'keine'],
    [0, 'keine'],
    [0.7, 'dreh'],
  ]);
  // The transition has to lead into the first piece, the one that still touches the clip before
  // it.
  expect(store.getState().project.transitions[0]!.bClipId).toBe(stuecke[0]!.id);
  expect(status()).toBe('Auto-Schnitt: 3 Stücke, 4.0 s Pause entfernt.');
});

test('auto-cut leaves as much between two pieces as it is told', () => {
  const { a, legen, lage, status } = schnittplatz();
  const bereiche = [0, 4].map((von) => ({ von, bis: von + 2 }));
  a.autoStueckeAnwenden(legen('v1', 0, { out: 6 }), bereiche, 0.5);
  expect(lage()).toEqual([
    [0, 2, 'v1'],
    [2.5, 4.5, 'v1'],
  ]);
  // Of 6 s, 4 are kept and one gap of 0.5 is put back, which leaves 1.5 removed.
  expect(status()).toBe('Auto-Schnitt: 2 Stücke, 1.5 s Pause entfernt.');
});

test('auto-cut that keeps nothing removes the clip and closes the gap', () => {
  const { a, legen, lage, status } = schnittplatz();
  const id = legen('v1', 0);
  legen('v1', 10, { out: 1 });
  // The only stretch is too short to keep, so the clip goes entirely and the next one closes up
  // from 10 to 0.
  expect(a.autoStueckeAnwenden(id, [{ von: 1, bis: 1.01 }])).toBe(0);
  expect(lage()).toEqual([[0, 1, 'v1']]);
  expect(status()).toBe('Auto-Schnitt: nichts übrig geblieben.');
});

test('changes of scene cut the clip where the file changes, whatever its speed', () => {
  const { a, legen, lage } = schnittplatz();
  const id = legen('v1', 1, { in: 2, out: 10, speed: 2 });
  // At double speed, 6 and 4 in the file fall at 3 and 2 on the timeline. 2.1 falls at 1.05, too
  // near the start, and 12 lies past the end. The order given doesn't matter.
  expect(a.autoSzenenTrennen(id, [6, 2.1, 4, 12])).toBe(2);
  expect(lage().map(([von]) => von)).toEqual([1, 2, 3]);
  // One undo restores the whole clip, so both cuts must have been made in a single step.
  a.undo();
  expect(lage()).toEqual([[1, 5, 'v1']]);
});

test('auto-cut takes the recorder and subtitles along to their words, and names what is locked', () => {
  const { store, a, legen, lage, status } = schnittplatz();
  const id = legen('v1', 0);
  legen('a1', 0, { assetId: 'audio' });
  legen('v2', 0);
  a.patchTrack('v2', { locked: true });
  a.untertitelEinsetzen([0.5, 4.5, 8].map((start) => ({ start, ende: start + 1, text: `ab ${start}` })));
  const bereiche = [
    { von: 0, bis: 2 },
    { von: 3, bis: 5 },
    { von: 6, bis: 10 },
  ];
  a.autoStueckeAnwenden(id, bereiche);
  const zeilen = store.getState().project.clips.filter(({ istUntertitel }) => istUntertitel);
  // The second line moves back by the one second removed before it, from 4.5 to 3.5, and ends at 4
  // because its last half second lay in the removed stretch from 5 to 6.
  expect(zeilen.map((zeile) => [zeile.text!.content, zeile.start, clipEnde(zeile)])).toEqual([
    ['ab 0.5', 0.5, 1.5],
    ['ab 4.5', 3.5, 4],
    ['ab 8', 6, 7],
  ]);
  expect(lage().flatMap(([start, , spur]) => (spur === 'a1' ? [start] : []))).toEqual([0, 2, 4]);
  expect(status()).toBe(
    'Auto-Schnitt: 3 Stücke, 2.0 s Pause entfernt. Nicht mitgerückt, weil gesperrt: V2 (2,0 s). Mitgeschnitten: A1.',
  );
  // What stayed behind on a locked track makes this a warning, so the text is also stored as an
  // error.
  expect(store.getState().statusFehler).toBe(status());
});

test('auto-cut also cuts the sound that was put on a track of its own', () => {
  const { a, legen, lage } = schnittplatz();
  const id = legen('v1', 0);
  a.audioTrennen(id);
  a.autoStueckeAnwenden(id, [
    { von: 0, bis: 4 },
    { von: 6, bis: 10 },
  ]);
  const [bild, ton] = ['v', 'a'].map((art) =>
    lage()
      .filter(([, , spur]) => String(spur).startsWith(art))
      .map(([von, bis]) => [von, bis]),
  );
  expect(bild).toEqual([
    [0, 4],
    [4, 8],
  ]);
  // Picture and sound must be cut alike, or they would run apart after the first removed stretch.
  expect(ton).toEqual(bild);
});
