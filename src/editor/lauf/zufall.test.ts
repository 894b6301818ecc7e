/*
 * Plays random series of user edits and late run results against the one shared `editorStore` and
 * judges every state in its history after each step. A throw picks an action from one combined
 * table and feeds it two small numbers and a time. Runs begun in one step wait in `laeufe` or
 * `folgende`, so a later step can deliver their results after any edits in between. Two delivering
 * steps check where their own result may stand, while `maengel` looks for faults that no state may
 * have. Timers are faked, so pending ones fire only when a step advances the clock.
 */
import fc from 'fast-check';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { medium } from '../../../tests/schnittplatz.ts';
import { zufallszahl } from '../../../tests/zufallszahl.ts';
import { clipSignatur } from '../../lib/clip/signatur.ts';
import { neueId } from '../../lib/projekt/id.ts';
import type { Clip, Projekt } from '../../lib/projekt/typen.ts';
import { clipEnde } from '../../lib/tempo/dauer.ts';
import { alleSequenzen } from '../../lib/zeitachse/sequenzen.ts';
import { type EditorStore, editorStore } from '../store/store.ts';
import { type Lauf, laufBeginnen } from './lauf.ts';

beforeEach(() => {
  vi.useFakeTimers();
});
afterEach(() => {
  vi.useRealTimers();
});

const stand = () => editorStore.getState();
/**
 * The order matters: the present lies at index `past.length`, which the check of the following
 * runs relies on.
 */
const verlauf = () => [...stand().past, stand().project, ...stand().future];
/**
 * Wraps the number around the list: of 3 entries, 7 picks index 1. An empty list gives undefined.
 */
const eines = <T>(liste: readonly T[], n: number): T | undefined => liste[n % (liste.length || 1)];

/**
 * `tat` has no bound of its own and is wrapped over the table of actions, so that can grow without
 * a change here.
 */
const wurf = fc.record({ tat: fc.nat(), n: fc.nat(50), m: fc.nat(50), zeit: zufallszahl(0, 30) });
type Wurf = { n: number; m: number; zeit: number };

/** What a run has begun to find out about a clip, with what that was then. */
interface Offen {
  lauf: Lauf;
  clipId: string;
  abdruck: string;
}
/**
 * Entries stay after their result is written, so one run can deliver several times; those in
 * `folgende` are taken out on delivery.
 */
let laeufe: Offen[] = [];

/** Runs whose results are fitted to whatever their clip has become. */
let folgende: { lauf: Lauf; clipId: string }[] = [];

const clipVon = ({ project }: EditorStore, n: number): Clip | undefined => eines(project.clips, n);

/** What the user does while runs are under way: edits, steps back and forth, drags that he may give up. */
const NUTZER: ((s: EditorStore, w: Wurf) => unknown)[] = [
  (s, { n, m, zeit }) =>
    s.addClip(eines(['film', 'ton', 'bild'], n)!, eines(s.project.tracks, m)?.id ?? null, zeit),
  (s, { n, m, zeit }) => s.moveClip(clipVon(s, n)?.id ?? '', eines(s.project.tracks, m)!.id, zeit),
  (s, { n, zeit }) => s.trimClip(clipVon(s, n)?.id ?? '', n % 2 ? 'left' : 'right', zeit / 9 - 1),
  (s, { n }) => s.patchClip(clipVon(s, n)?.id ?? '', { speed: 0.5 + (n % 4) / 2, tempoKurve: undefined }),
  (s, { n, zeit }) => {
    // The split takes no arguments, so selection and playhead have to be set first.
    s.select([clipVon(s, n)?.id ?? '']);
    s.setPlayhead(zeit);
    s.splitAtPlayhead();
  },
  (s, { n }) => {
    s.select([clipVon(s, n)?.id ?? '']);
    s.deleteSelected(n % 2 === 0);
  },
  (s, { n }) => s.patchTrack(eines(s.project.tracks, n)!.id, { locked: n % 3 === 0 }),
  (s, { n }) => {
    const { settings, tracks, clips, transitions } = s.project;
    if (n % 3 === 0) s.formatVariante('Hochkant', settings, tracks, clips, transitions);
  },
  (s, { n }) => s.sequenzOeffnen(eines(s.project.sequenzen!, n)!.id),
  (s, { n }) => n % 4 === 0 && s.removeAsset(eines(Object.keys(s.project.assets), n) ?? ''),
  (s, { n }) => {
    const [id, ort] = [eines(Object.keys(s.project.assets), n) ?? '', `/anderswo/${n}`];
    s.medienVerlegen(new Map([[id, ort]]));
    // The thumb spells out the path it belongs to, which lets `maengel` notice a picture left over
    // from another place.
    s.updateAsset(id, { thumb: `Bild von ${ort}` });
  },
  (s, { n, m }) => {
    const clip = clipVon(s, n);
    if (clip) s.gesteStarten(`move:${clip.id}`);
    // With m = 30 the clip goes to 10, 20 and 30. The gesture stays open, so whatever step comes
    // next meets it unfinished.
    for (let i = 1; clip && i < 4; i++) s.moveClip(clip.id, clip.trackId, (m * i) / 3);
  },
  (s) => s.gesteVerwerfen(),
  (s) => s.gesteBeenden(),
  (s) => s.undo(),
  (s) => s.undo(),
  (s) => s.redo(),
  () => vi.advanceTimersByTime(800),
];

/** What runs do: begin, and come with a result at any time. */
const LAEUFE: typeof NUTZER = [
  (s, { n }) => {
    const clip = clipVon(s, n);
    if (clip)
      laeufe.push({
        lauf: laufBeginnen({ was: 'Der Lauf', clipIds: [clip.id] }),
        clipId: clip.id,
        abdruck: clipSignatur(s.project, clip.id)!,
      });
  },
  (_, { n }) => {
    const offen = eines(laeufe, n);
    if (!offen) return;
    const { lauf, clipId, abdruck } = offen;
    // A fresh label marks this one result, so the history can be searched for it. If the write is
    // refused, no state carries the label and the check holds as well.
    const label = neueId('befund');
    lauf.schreiben(() => stand().patchClip(clipId, { label }));
    // Only a clip that plays what the run has looked at may have its result.
    const falsche = verlauf().filter((projekt) =>
      alleSequenzen(projekt).some(
        ({ id, clips }) =>
          clips.some((clip) => clip.label === label) && clipSignatur(projekt, clipId, id) !== abdruck,
      ),
    );
    expect(falsche).toEqual([]);
  },
  (s, { n }) => {
    const clip = clipVon(s, n);
    const wunsch = { was: 'Die Verfolgung', jedeZeitachse: true, istStueck: () => true };
    if (clip) folgende.push({ lauf: laufBeginnen({ ...wunsch, clipIds: [clip.id] }), clipId: clip.id });
  },
  (_, { n }) => {
    // With an empty list this splices at 0, takes nothing out, and the step ends.
    const [einer] = folgende.splice(n % (folgende.length || 1), 1);
    if (!einer) return;
    const { lauf, clipId } = einer;
    const grade = { look: neueId('befund') };
    lauf.schreiben(() => stand().clipsUeberall(lauf.clips, () => ({ grade })));
    // From its step on no state lacks it, whatever the user has done since; a lock keeps it away.
    const ohne = verlauf().map((projekt) =>
      alleSequenzen(projekt).some(({ clips, tracks }) =>
        clips.some(
          (clip) =>
            clip.id === clipId &&
            clip.grade?.look !== grade.look &&
            !tracks.some(({ id, locked }) => locked && id === clip.trackId),
        ),
      ),
    );
    // With 4 past states the present has index 4, so the last state lacking the look may be at 3
    // at most. If none lacks it, the index is -1, which passes too.
    expect(ohne.lastIndexOf(true)).toBeLessThan(stand().past.length);
  },
  (_, { n, m }) => {
    const offen = eines(laeufe, n);
    // The first range ends at 50 / 12, about 4.17, at the latest, so it never reaches the second
    // one.
    const bereiche = [
      { von: 0, bis: m / 12 },
      { von: 5, bis: 8 },
    ];
    offen?.lauf.schreiben(() => stand().autoStueckeAnwenden(offen.clipId, bereiche));
  },
  (_, { n, m, zeit }) => {
    const lauf = laufBeginnen({ was: 'Der Import', jedeZeitachse: true });
    // The id depends on `m` alone, so a repeated number brings in the same id again.
    const neu = medium(`neu_${m}`, 'video', { duration: 1 + m / 5 });
    lauf.schreiben(() => stand().addAsset(neu));
    if (!lauf.woanders())
      lauf.schreiben(() => stand().addClip(neu.id, eines(stand().project.tracks, n)!.id, zeit));
  },
  (_, { n, zeit }) => {
    const worte = ({ clips }: Projekt) =>
      clips.slice(0, 1).map(({ start }) => ({ start: start + zeit, ende: start + zeit + 1, text: 'Wort' }));
    laufBeginnen({ was: 'Die Untertitel' }).schreiben(() =>
      stand().untertitelEinsetzen(worte, {}, n % 2 === 0),
    );
  },
  (s, { n }) => {
    const datei = eines(Object.values(s.project.assets), n);
    if (datei) s.updateAsset(datei.id, { thumb: `Bild von ${datei.path}` }, datei.path);
  },
  (s, { n, m }) => {
    const datei = eines(Object.values(s.project.assets), n);
    // This path is the file's own only if an earlier step moved it there with the same number.
    // Otherwise the thumb must not arrive, or `maengel` reports it.
    if (datei) s.updateAsset(datei.id, { thumb: `Bild von /anderswo/${m}` }, `/anderswo/${m}`);
  },
];

/**
 * Listed twice, the 9 run steps come up as often as the 18 user steps.
 */
const ALLES = [...NUTZER, ...LAEUFE, ...LAEUFE];

/** What is wrong with a state; empty for one that could be the present. */
function maengel(projekt: Projekt): string[] {
  const { assets } = projekt;
  const dateien = Object.values(assets).filter(({ path, thumb }) => thumb && thumb !== `Bild von ${path}`);
  const clips = alleSequenzen(projekt).flatMap((zeitachse) =>
    zeitachse.tracks.flatMap(({ id }) => {
      // The filter makes a new array, so sorting it leaves the order in the stored state alone.
      const eigene = zeitachse.clips
        .filter(({ trackId }) => trackId === id)
        .sort((a, b) => a.start - b.start);
      // Neighbours may overlap by up to 0.011: an end at 4.01 before a start at 4 passes, one at
      // 4.02 doesn't.
      return eigene.filter((clip, i) => i > 0 && clipEnde(eigene[i - 1]!) - clip.start > 0.011);
    }),
  );
  const ohneDatei = alleSequenzen(projekt).flatMap((zeitachse) =>
    zeitachse.clips.filter(({ assetId }) => assetId && !assets[assetId]),
  );
  return [
    ...dateien.map(({ path, thumb }) => `${path} zeigt ${thumb}`),
    ...clips.map(({ id }) => `${id} liegt auf einem anderen`),
    ...ohneDatei.map(({ id }) => `${id} hat keine Datei`),
  ];
}

test('random edits, undos, drags and late results: every state of the history could be the present', () => {
  fc.assert(
    fc.property(fc.array(wurf, { minLength: 1, maxLength: 60, size: 'max' }), (wuerfe) => {
      // Both lists outlive a single series, so they are emptied along with the project; otherwise
      // runs of the previous series would deliver into this one.
      laeufe = [];
      folgende = [];
      stand().newProject();
      for (const [id, art] of [
        ['film', 'video'],
        ['ton', 'audio'],
        ['bild', 'image'],
      ] as const)
        stand().addAsset(medium(id, art));
      stand().addClip('film', null, 0);
      for (const { tat, ...rest } of wuerfe) {
        // The state is fetched anew for each step, since the one before may have replaced it.
        eines(ALLES, tat)!(stand(), rest);
        for (const projekt of verlauf()) expect(maengel(projekt)).toEqual([]);
      }
    }),
    { numRuns: 200, interruptAfterTimeLimit: 10_000 },
  );
});
