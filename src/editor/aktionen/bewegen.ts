import { ausweichText, gruppeAusgewichenText } from '../../lib/clip/ausweichtext.ts';
import { clipMitId } from '../../lib/clip/finden.ts';
import { gruppeVerschieben, type Plaetze } from '../../lib/clip/gruppe.ts';
import { clipsErsetzen, mitNeuenClips } from '../../lib/clip/patchen.ts';
import { type Clipkante, trimmen } from '../../lib/clip/trimmen.ts';
import type { Clip, Projekt } from '../../lib/projekt/typen.ts';
import type { Sekunden } from '../../lib/sekunden.ts';
import { clipDauer, clipEnde } from '../../lib/tempo/dauer.ts';
import { freiraum } from '../../lib/zeitachse/freiraum.ts';
import { istFilmAnKante, type Kantenzug, kanteZiehen } from '../../lib/zeitachse/kantenzug.ts';
import { markerBeimVerschieben } from '../../lib/zeitachse/marker.ts';
import { ersetzen } from '../../lib/zeitachse/nachruecken.ts';
import { belegungVon, spurFinden } from '../../lib/zeitachse/platzierung.ts';
import { dauerSek } from '../../lib/zeitachse/zeittext.ts';
import type { Schreibweg } from '../store/schreibweg.ts';
import { nachrueckenMelden } from './nachrueckmeldung.ts';

/** Seconds by which an edge may come back beside its old place. */
const UNMERKLICH = 0.001;

/** Why an edge went no further than it did. */
function anstossText(
  projekt: Projekt,
  vorher: Clip,
  kante: Clipkante,
  anstoss: NonNullable<Kantenzug['anstoss']>,
  aufruecken: boolean,
): string {
  if (anstoss === 'film') return 'Dort zeigt der Film daneben eine andere Stelle der Aufnahme.';
  const grund = kante === 'left' ? 'Dort endet der Clip davor' : 'Dort beginnt der nächste Clip';
  const clip = clipMitId(projekt.clips, vorher.id);
  const hilft = !aufruecken && clip && istFilmAnKante(projekt, clip, kante);
  return `${grund}${hilft ? '; mit „Nachrücken" macht der Rest des Films Platz' : ''}.`;
}

/** Moving clips and their edges. The writes of one drag make one step. */
export function bewegungsAktionen({ lesen, melden, warnen, commitRegel, commitVonVorn }: Schreibweg) {
  // A drag hands over the same record of starts on every move. The tracks from which it began are kept with
  // it: a clip that made way for another one on the way comes back to its own track behind it.
  const anfaenge = new WeakMap<Readonly<Record<string, number>>, { projekt: Projekt; plaetze: Plaetze }>();

  function anfangVon(startsById: Readonly<Record<string, number>>) {
    const bekannt = anfaenge.get(startsById);
    if (bekannt) return bekannt;
    const { project } = lesen();
    const plaetze = new Map(
      project.clips.flatMap(({ id, trackId }) => {
        const start = startsById[id];
        return start === undefined ? [] : [[id, { start, trackId }] as const];
      }),
    );
    const anfang = { projekt: project, plaetze };
    anfaenge.set(startsById, anfang);
    return anfang;
  }

  let geplant: {
    project: Projekt;
    startsById: object;
    delta: number;
    spurId: string | undefined;
    danach: Projekt;
  } | null = null;

  /** The project as `moveClips` would leave it. A drag looks at it before it writes, so it is kept until then. */
  function moveClipsPlanen(
    startsById: Readonly<Record<string, number>>,
    delta: number,
    spurId?: string,
    project = lesen().project,
  ): Projekt {
    if (
      geplant?.project !== project ||
      geplant.startsById !== startsById ||
      geplant.delta !== delta ||
      geplant.spurId !== spurId
    ) {
      const { projekt, plaetze } = anfangVon(startsById);
      const verschoben = gruppeVerschieben(project, plaetze, delta, spurId);
      const weite = verschoben.clips.reduce((bisher, { id, start }) => {
        const platz = plaetze.get(id);
        return platz && start !== platz.start ? start - platz.start : bisher;
      }, 0);
      const markers = markerBeimVerschieben(projekt, new Set(plaetze.keys()), weite);
      geplant = { project, startsById, delta, spurId, danach: { ...verschoben, markers } };
    }
    return geplant.danach;
  }

  /** What the hand has made of the film by pulling an edge, until it lets go. */
  let gezogen: Kantenzug | null = null;

  const kantenregel =
    (clipId: string, kante: Clipkante, sekunden: number, aufruecken: boolean) =>
    (projekt: Projekt): Kantenzug => {
      const clip = clipMitId(projekt.clips, clipId);
      return clip ? kanteZiehen(projekt, clip, kante, sekunden, aufruecken) : { projekt };
    };

  return {
    moveClipsPlanen,

    /**
     * Moves a clip to a time on a track, or to one above it where that is taken. `heimat` is the track from which
     * a longer drag began.
     */
    moveClip(clipId: string, trackId: string, start: Sekunden<'film'>, heimat?: string) {
      const { platz } = commitVonVorn((projekt) => {
        const clip = clipMitId(projekt.clips, clipId);
        const ziel = projekt.tracks.find((spur) => spur.id === trackId);
        if (!clip || !ziel) return { projekt, platz: null };
        const belegung = belegungVon(projekt, [clipId]);
        const platz = spurFinden(belegung, {
          art: ziel.kind,
          wunschSpur: trackId,
          eigeneSpur: heimat ?? clip.trackId,
          start,
          dauer: clipDauer(clip),
          film: clip.type === 'media',
        });
        const bewegt = { ...clip, trackId: platz.spurId, start: platz.start };
        const markers = markerBeimVerschieben(projekt, new Set([clipId]), platz.start - clip.start);
        const neu = mitNeuenClips(clipsErsetzen(projekt, [bewegt]), [], belegung.neue);
        return { projekt: { ...neu, markers }, platz };
      }, `move:${clipId}`);
      const meldung = platz && ausweichText(platz);
      if (meldung) melden(meldung);
    },

    /**
     * Moves several clips by the same time, counted from their starts when the drag began, and with `spurId` to
     * that track or one above it.
     */
    moveClips(startsById: Readonly<Record<string, number>>, delta: number, spurId?: string) {
      const ids = Object.keys(startsById);
      if (!ids.length) return;
      commitRegel(
        (projekt) => ({ projekt: moveClipsPlanen(startsById, delta, spurId, projekt) }),
        `moveMehrere:${ids.join(',')}`,
      );
      geplant = null;
      const { plaetze } = anfangVon(startsById);
      const wuensche = new Map(Array.from(plaetze, ([id, { trackId }]) => [id, spurId ?? trackId]));
      const meldung = gruppeAusgewichenText(lesen().project, wuensche);
      if (meldung) melden(meldung);
    },

    /** Moves one edge of a clip by seconds on the timeline, at most to its neighbour there. */
    trimClip(clipId: string, kante: Clipkante, sekunden: number) {
      commitRegel(kantenregel(clipId, kante, sekunden, false), `trim:${clipId}:${kante}`);
    },

    /**
     * Moves an edge by seconds from where it lay when the drag began. With "Nachrücken" the film makes room for one that is
     * pulled outwards.
     */
    kanteZiehen(clipId: string, kante: Clipkante, sekunden: number) {
      const regel = kantenregel(clipId, kante, sekunden, lesen().rippleEdit);
      gezogen = commitVonVorn(regel, `trim:${clipId}:${kante}`);
    },

    /**
     * Tells what became of the film when an edge was dragged. With "Nachrücken" it closes up behind one that was dragged
     * inwards, in the same step.
     */
    trimmenBeenden(vorher: Clip, kante: Clipkante) {
      const { project, rippleEdit } = lesen();
      const anstoss = gezogen?.anstoss && anstossText(project, vorher, kante, gezogen.anstoss, rippleEdit);
      if (gezogen?.nachgerueckt) nachrueckenMelden({ melden, warnen }, gezogen.nachgerueckt);
      else if (anstoss) melden(anstoss);
      gezogen = null;
      const kurz = clipMitId(project.clips, vorher.id);
      if (!rippleEdit || !kurz || clipDauer(kurz) >= clipDauer(vorher) - UNMERKLICH) return;
      const ergebnis = commitRegel(
        (projekt) => ersetzen(clipsErsetzen(projekt, [vorher]), new Map([[kurz.id, [kurz]]]), true),
        `trim:${vorher.id}:${kante}`,
      );
      nachrueckenMelden({ melden, warnen }, ergebnis);
    },

    /** Lets a clip last until a time of the timeline, or until the next one on its track. */
    bildBisZeit(clipId: string, zeit: Sekunden<'film'>) {
      const { neu, bis = zeit } = commitRegel((projekt) => {
        const clip = clipMitId(projekt.clips, clipId);
        if (!clip) return { projekt };
        const { bis } = freiraum(projekt.clips, clip);
        const weite = Math.min(zeit, bis) - clipEnde(clip);
        const neu = trimmen(clip, projekt.assets[clip.assetId ?? ''], 'right', weite);
        return { projekt: clipsErsetzen(projekt, [neu]), neu, bis };
      });
      const grund = bis < zeit ? ': Dort beginnt der nächste Clip' : '';
      melden(neu ? `Verlängert bis ${dauerSek(clipEnde(neu), 2)}${grund}.` : 'Kein Clip gewählt.');
    },
  };
}
