/*
 * Maps names to acts on the editor store. The caller looks an entry up by `wurf.tat` and hands
 * `tun` the state before the act, the numbers of the step and a getter for the present state.
 * Small helpers turn these numbers into clips, tracks and times that exist at that moment. An act
 * that finds nothing fitting leaves the project as it is, and `spielen` goes on with the next
 * step.
 */
import type { EditorStore } from '../../src/editor/store/store.ts';
import type { Clip } from '../../src/lib/projekt/typen.ts';
import { projektLaden } from '../../src/lib/projektdatei/laden.ts';
import { zumSpeichern } from '../../src/lib/projektdatei/speichern.ts';
import { clipDauer, clipEnde } from '../../src/lib/tempo/dauer.ts';
import { istMusikspur } from '../../src/lib/zeitachse/masse.ts';
import { istAufnahme } from './drehtag.ts';
import type { Gesetz } from './gesetze.ts';

/** The numbers of one step, `x` from 0 to 1; each act takes from them what it needs. */
export interface Wurf {
  tat: string;
  n: number;
  m: number;
  x: number;
}

/** Something that a hand does in the editor. */
export interface Tat {
  /**
   * `s` keeps the project from before the act, against which `spielen` compares afterwards.
   * Whoever needs what his own calls have changed must ask `jetzt()`. The result of `tun` is
   * ignored.
   */
  tun(s: EditorStore, wurf: Wurf, jetzt: () => EditorStore): unknown;
  /** What the user decides by it himself. */
  darf?: readonly Gesetz[];
  /** What the program says when that parts a talk. */
  sagt?: string;
}

/**
 * Wraps around, so that each number fits each list: 12 in a list of five gives index 2. An empty
 * list gives undefined.
 */
const eines = <T>(liste: readonly T[], n: number): T | undefined => liste[n % (liste.length || 1)];

/** The frame of the film at a share of it. */
const bildBei = (s: EditorStore, x: number): number => Math.round(x * s.duration() * 30) / 30;

/** What the lowest track shows. Who cuts what nobody sees means that alone. */
function film({ project: { tracks, clips } }: EditorStore): Clip[] {
  const verborgen = tracks.find(({ id }) => id === 'v1')?.hidden;
  const seine = clips.filter(({ trackId, disabled }) => trackId === 'v1' && !disabled && !verborgen);
  // `filter` has made a new array, so sorting leaves the order in the project alone.
  return seine.sort((a, b) => a.start - b.start);
}

/** Nobody deletes most of the film at once. */
const teilDesFilms = (s: EditorStore, clip: Clip): boolean => clipDauer(clip) <= s.duration() * 0.6;

/** What a camera shows in the film, on any track. */
function gezeigt({ project: { tracks, clips } }: EditorStore): Clip[] {
  const bildspuren = new Set(
    tracks.filter(({ kind, hidden }) => kind === 'video' && !hidden).map(({ id }) => id),
  );
  return clips.filter((clip) => istAufnahme(clip) && !clip.disabled && bildspuren.has(clip.trackId));
}

/** Another track for a clip, of its own kind; who lays speech on that for music means it. */
function andereSpur({ project: { tracks } }: EditorStore, clip: Clip, n: number): string {
  // Its own track is among the candidates too, so the clip may stay where it is. Without a
  // candidate it stays as well.
  const art = tracks.find(({ id }) => id === clip.trackId)?.kind;
  const gleiche = tracks.filter((spur) => spur.kind === art && !istMusikspur(spur));
  return eines(gleiche, n)?.id ?? clip.trackId;
}

function loeschen(s: EditorStore, clips: readonly (Clip | undefined)[], schliessen: boolean) {
  // The limit holds for each clip by itself; several together may well be more than that share of
  // the film.
  const ids = clips.flatMap((clip) => (clip && teilDesFilms(s, clip) ? [clip.id] : []));
  if (!ids.length) return;
  s.select(ids);
  s.deleteSelected(schliessen);
}

function nachruecken(s: EditorStore, an: boolean) {
  // The store can only toggle, and the setting outlasts the act. So each act that depends on it
  // sets it first.
  if (s.rippleEdit !== an) s.toggleRipple();
}

function trimmen(s: EditorStore, clip: Clip | undefined, links: boolean, nachInnen: number) {
  if (!clip) return;
  const kante = links ? 'left' : 'right';
  // A positive `nachInnen` shortens at either edge: 0.2 of a clip of 10 s gives +2 on the left and
  // -2 on the right. A negative one pulls the edge out.
  s.trimClip(clip.id, kante, nachInnen * clipDauer(clip) * (links ? 1 : -1));
  // `clip` is still the one from before the trim.
  s.trimmenBeenden(clip, kante);
}

const startzeiten = (clips: readonly Clip[]) => Object.fromEntries(clips.map(({ id, start }) => [id, start]));

const TEMPI = [0.5, 1, 1.5, 2, 4];

/** The user's own word: it may part what belongs together. */
const EIGENES_WORT: readonly Gesetz[] = ['gleichlauf', 'schwarz', 'vollzaehlig'];

export const TATEN: Record<string, Tat> = {
  allesTeilen: {
    tun(s, { x }) {
      // One store serves all steps, so a selection may be left from an earlier one.
      s.select([]);
      s.setPlayhead(bildBei(s, x));
      s.splitAllAtPlayhead();
    },
  },
  clipTeilen: {
    tun(s, { n, x }) {
      const clip = eines(s.project.clips, n);
      // `x` stays between 0.04 and 0.96, so the cut falls inside the clip and not on an edge.
      if (clip) s.splitClipAt(clip.id, clip.start + x * clipDauer(clip));
    },
  },
  szenenTrennen: {
    tun(s, { n, x }) {
      const clip = eines(s.project.clips, n);
      // Places in the source, not on the timeline: from 10 to 20, an `x` of 0.8 gives 18 and then
      // 14.
      const stelle = (anteil: number) => clip!.in + (clip!.out - clip!.in) * anteil;
      if (clip?.type === 'media') s.autoSzenenTrennen(clip.id, [stelle(x), stelle(x / 2)]);
    },
  },

  filmLoeschen: { tun: (s, { n }) => loeschen(s, [eines(film(s), n)], true) },
  irgendeinenLoeschen: {
    tun: (s, { n }) => loeschen(s, [eines(s.project.clips, n)], true),
    darf: ['vollzaehlig'],
  },
  mehrereLoeschen: {
    tun(s, { n, m }) {
      // Takes every third to sixth clip: `n` = 1 and `m` = 5 give the indices 3, 7, 11 and so on.
      const gewaehlte = s.project.clips.filter((_, i) => (i + n) % (3 + (m % 4)) === 0);
      const kurze = gewaehlte.filter((clip) => clipDauer(clip) < 20);
      loeschen(s, kurze, true);
    },
    darf: ['vollzaehlig'],
  },
  mitLueckeLoeschen: {
    tun: (s, { n }) => loeschen(s, [eines(s.project.clips, n)], false),
    darf: ['schwarz', 'vollzaehlig'],
  },
  pausenSchneiden: {
    tun(s, { n, x }) {
      const clip = eines(s.project.clips.filter(istAufnahme), n);
      if (!clip) return;
      const bei = (anteil: number) => clip.in + (clip.out - clip.in) * anteil;
      // For a clip from 0 to 10 and `x` = 0.5 the pieces are 0 to 1.5, 4 to 7 and 8 to 10. As `x`
      // is below 1, the first ends before the second begins.
      s.autoStueckeAnwenden(clip.id, [
        { von: clip.in, bis: bei(0.3 * x) },
        { von: bei(0.4), bis: bei(0.7) },
        { von: bei(0.8), bis: clip.out },
      ]);
    },
    darf: ['vollzaehlig'],
  },

  trimmen: {
    tun(s, { n, m, x }, jetzt) {
      nachruecken(s, true);
      // Takes away less than a third of the clip, on the left for an even `m`.
      trimmen(jetzt(), eines(s.project.clips, n), m % 2 === 0, x / 3);
    },
    darf: ['vollzaehlig'],
  },
  herausziehen: {
    tun(s, { n, m, x }, jetzt) {
      nachruecken(s, true);
      const kante = m % 2 ? 'right' : 'left';
      // Behind the last one nothing needs room.
      const clip = eines(film(s).slice(0, kante === 'right' ? -1 : undefined), n);
      // A film of one clip has none left for its right edge.
      if (!clip) return;
      // Outward is plus on the right and minus on the left; `x` = 0.5 pulls by 4 s, however long
      // the clip is.
      jetzt().kanteZiehen(clip.id, kante, 8 * x * (m % 2 ? 1 : -1));
      jetzt().trimmenBeenden(clip, kante);
    },
    darf: ['schwarz'],
  },
  mitLueckeTrimmen: {
    tun(s, { n, m, x }, jetzt) {
      nachruecken(s, false);
      // Goes both ways: `x` = 0.2 lengthens the clip by 30 percent, `x` = 0.8 shortens it by as
      // much.
      trimmen(jetzt(), eines(s.project.clips, n), m % 2 === 0, x - 0.5);
    },
    // An edge that is pulled out shows again what the cut beside it has taken away.
    darf: EIGENES_WORT,
  },
  bisZumAbspielkopf: {
    tun(s, { m, x }) {
      s.select([]);
      s.setPlayhead(bildBei(s, x));
      s.trimToPlayhead(m % 2 ? 'links' : 'rechts');
    },
    darf: ['schwarz', 'vollzaehlig'],
  },

  tempo: {
    tun(s, { n, m }, jetzt) {
      nachruecken(s, true);
      const clip = eines(gezeigt(s), n);
      // Speed and curve are set together, as an earlier step may have left a curve. `m` = 7 picks
      // 1.5.
      if (clip) jetzt().patchClip(clip.id, { speed: eines(TEMPI, m)!, tempoKurve: undefined });
    },
  },
  tempokurve: {
    tun(s, { n, m, x }, jetzt) {
      nachruecken(s, true);
      const clip = eines(gezeigt(s), n);
      // The peak lies between 0.3 and 0.66, so the three points stay in order, and its speed stays
      // above zero. `m` = 15 and `x` = 0.5 give [0.5, 1.8].
      const scheitel: [number, number] = [0.3 + 0.04 * (m % 10), 0.3 + 3 * x];
      if (clip) jetzt().patchClip(clip.id, { speed: 1, tempoKurve: [[0, 1], scheitel, [1, 1]] });
    },
  },
  nurEigenesTempo: {
    tun(s, { n, m, x }, jetzt) {
      const clip = eines(s.project.clips, n);
      // A few frames are over before anybody hears it.
      if (!clip || clipDauer(clip) < 0.25) return;
      // What nobody sees takes no film along.
      nachruecken(s, x < 0.5 && !gezeigt(s).includes(clip));
      jetzt().patchClip(clip.id, { speed: eines(TEMPI, m)!, tempoKurve: undefined });
    },
    darf: ['schwarz', 'vollzaehlig'],
    sagt: 'Nicht im selben Tempo',
  },

  titelDazu: { tun: (s, { x }) => s.addTextClip(null, x * s.duration()) },
  untertitelDazu: {
    tun(s, { x }) {
      const start = x * s.duration();
      s.untertitelEinsetzen([
        { start, ende: start + 2, text: 'Hallo' },
        { start: start + 2, ende: start + 4, text: 'Welt' },
      ]);
    },
  },
  bildDazu: {
    tun: (s, { n, x }) => s.addClip(n % 2 ? 'schnittbild' : 'foto', 'v2', x * s.duration()),
    darf: ['schwarz'],
  },
  musikDazu: { tun: (s, { x }) => s.addClip('lied', 'a2', (x * s.duration()) / 2) },
  spurDazu: { tun: (s, { n }) => s.addTrack(n % 2 ? 'video' : 'audio') },
  markerDazu: { tun: (s, { x }) => s.addMarker(x * s.duration()) },
  keyframeDazu: {
    tun(s, { n, m, x }, jetzt) {
      const clip = eines(s.project.clips, n);
      if (!clip) return;
      // `kfSetzen` is given no time, so the playhead has to stand within the clip first.
      s.setPlayhead(clip.start + x * clipDauer(clip));
      jetzt().kfSetzen(clip.id, 'scale', 1 + m / 20);
    },
  },
  uebergangDazu: {
    tun(s, { n }) {
      const folge = film(s);
      const a = eines(folge, n);
      // Only a clip that begins where `a` ends will do; before a gap or at the end of the film
      // nothing happens.
      const b = folge.find((clip) => a && Math.abs(clip.start - clipEnde(a)) < 0.001);
      if (a && b) s.uebergangSetzen('video', { a, b, zeit: b.start }, 'fade');
    },
  },
  tonTrennen: { tun: (s, { n }) => s.audioTrennen(eines(s.project.clips, n)?.id ?? '') },

  verschieben: {
    tun(s, { n, m, x }) {
      const clip = eines(s.project.clips, n);
      if (clip) s.moveClip(clip.id, andereSpur(s, clip, m), x * s.duration());
    },
    darf: EIGENES_WORT,
  },
  spurWechseln: {
    tun(s, { n, m }) {
      const clip = eines(s.project.clips, n);
      if (clip) s.moveClip(clip.id, andereSpur(s, clip, m), clip.start);
    },
    darf: EIGENES_WORT,
  },
  mehrereVerschieben: {
    tun(s, { n, x }) {
      const gewaehlte = s.project.clips.filter((_, i) => (i + n) % 3 === 0);
      // Up to about 9 s either way; `x` = 0.25 moves them 5 s to the left.
      s.moveClips(startzeiten(gewaehlte), (x - 0.5) * 20);
    },
    darf: EIGENES_WORT,
  },
  allesVerschieben: {
    tun(s, { x }) {
      // This act has no `darf`: it counts on everything moving together, so it is left out as soon
      // as one track is locked.
      if (s.project.tracks.some(({ locked }) => locked)) return;
      s.moveClips(startzeiten(s.project.clips), (x - 0.3) * 10);
    },
  },
  abHierVerschieben: {
    tun(s, { x }, jetzt) {
      s.setPlayhead(x * s.duration());
      jetzt().selectSeite('rechts');
      // `s` still holds the selection from before `selectSeite`, so it is read anew.
      const { project, selectedClipIds } = jetzt();
      s.moveClips(startzeiten(project.clips.filter(({ id }) => selectedClipIds.includes(id))), 3);
    },
    darf: EIGENES_WORT,
  },
  ausschneidenUndEinfuegen: {
    tun(s, { n, x }, jetzt) {
      const erster = eines(film(s), n);
      if (!erster) return;
      // Takes along what starts with the chosen clip on any track. One of 30 s or more stays out,
      // even the chosen one.
      const zugleich = s.project.clips.filter(
        (clip) => Math.abs(clip.start - erster.start) < 0.02 && clipDauer(clip) < 30,
      );
      s.select(zugleich.map(({ id }) => id));
      s.copySelected(n % 2 === 0);
      // Measures the film anew, as the call before may have changed its length.
      s.setPlayhead(bildBei(jetzt(), x));
      s.pasteAtPlayhead();
    },
    darf: EIGENES_WORT,
  },
  verdoppeln: {
    tun(s, { n }) {
      s.select([eines(s.project.clips, n)?.id ?? '']);
      s.duplicateSelected();
    },
    darf: EIGENES_WORT,
  },
  spurLoeschen: {
    // Only an `n` that five divides removes a track; otherwise the act does nothing.
    tun: (s, { n }) => n % 5 === 0 && s.removeTrack(eines(s.project.tracks, n)!.id),
    darf: EIGENES_WORT,
  },

  sperren: { tun: (s, { n, m }) => s.patchTrack(eines(s.project.tracks, n)!.id, { locked: m % 4 === 0 }) },
  verbergen: {
    // Two thirds of the values of `m` show the track, so a later step can bring a hidden one back.
    tun: (s, { n, m }) => s.patchTrack(eines(s.project.tracks, n)!.id, { hidden: m % 3 === 0 }),
    darf: ['schwarz'],
  },
  abschalten: {
    tun(s, { n }) {
      s.select([eines(s.project.clips, n)?.id ?? '']);
      s.toggleDisabled();
    },
    darf: ['schwarz'],
  },

  andereZeitachse: {
    tun(s, { n }) {
      const { settings, tracks, clips, transitions, sequenzen = [] } = s.project;
      // Adds timelines from the contents of the open one until there are three; from then on it
      // opens one of them.
      if (sequenzen.length < 3) s.formatVariante('Hochkant', settings, tracks, clips, transitions);
      else s.sequenzOeffnen(eines(sequenzen, n)!.id);
    },
    darf: ['schwarz', 'vollzaehlig'],
  },
  befundKommt: {
    tun: (s, { n }) => s.updateAsset(eines(Object.keys(s.project.assets), n)!, { thumb: `bild${n}` }),
  },
  neuOeffnen: {
    tun(s) {
      // Goes through real JSON text, so that whatever JSON cannot hold is lost here as it would be
      // in a file.
      const geladen = projektLaden(JSON.parse(JSON.stringify(zumSpeichern(s.project))), null);
      if (geladen.ok) s.loadProject(geladen.projekt, null);
    },
  },
  zurueck: { tun: (s) => s.undo(), darf: EIGENES_WORT },
  wieder: { tun: (s) => s.redo(), darf: EIGENES_WORT },
};
