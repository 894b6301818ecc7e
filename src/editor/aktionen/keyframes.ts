import { clipMitId } from '../../lib/clip/finden.ts';
import { clipPatchen } from '../../lib/clip/patchen.ts';
import { kfBereinigen } from '../../lib/keyframes/karte.ts';
import { type KfFeld, kfAn, kfEntfernen, kfListe, kfSetzen, kfWert } from '../../lib/keyframes/liste.ts';
import type { Clip } from '../../lib/projekt/typen.ts';
import { clipDauer } from '../../lib/zeitachse/dauer.ts';
import type { Schreibweg } from '../store/schreibweg.ts';

/** Seconds by which the playhead may stand beside a clip and still mean its edge. */
const RANDTOLERANZ = 0.001;

/** Value of a property where nothing else sets it. */
const OHNE_WERT: Record<KfFeld, number> = {
  scale: 1,
  posX: 0,
  posY: 0,
  rotation: 0,
  opacity: 1,
  volume: 1,
  ankerX: 0,
  ankerY: 0,
};

const BILDFELDER = ['scale', 'posX', 'posY', 'rotation', 'opacity'] as const satisfies KfFeld[];

/** The value that a property has at a clip time. */
function jetzigerWert(clip: Clip, feld: KfFeld, zeit: number): number {
  return kfWert(clip, feld, zeit, clip[feld] ?? OHNE_WERT[feld]);
}

/** Keyframes at the playhead. */
export function keyframeAktionen({ lesen, setzen, commit }: Schreibweg) {
  /** A clip with the playhead in its time, not limited and limited to its length. */
  function clipAmKopf(clipId: string) {
    const { project, playhead } = lesen();
    const clip = clipMitId(project.clips, clipId);
    if (!clip) return null;
    const dauer = clipDauer(clip);
    const stelle = playhead - clip.start;
    return {
      clip,
      stelle,
      zeit: Math.min(dauer, Math.max(0, stelle)),
      getroffen: stelle >= -RANDTOLERANZ && stelle <= dauer + RANDTOLERANZ,
    };
  }

  function clipAendern(clipId: string, felder: Partial<Clip>, schluessel?: string) {
    commit((projekt) => clipPatchen(projekt, clipId, felder), schluessel);
  }

  return {
    /** Sets a keyframe at the playhead, with the value that the property has there unless one is given. */
    kfSetzen(clipId: string, feld: KfFeld, wert?: number) {
      const am = clipAmKopf(clipId);
      if (!am) return;
      const { clip, zeit, getroffen } = am;
      if (!getroffen) {
        setzen({ statusMessage: 'Der Abspielkopf steht nicht über diesem Clip.' });
        return;
      }
      const liste = kfSetzen(kfListe(clip, feld), zeit, wert ?? jetzigerWert(clip, feld, zeit));
      clipAendern(clipId, { kf: { ...clip.kf, [feld]: liste } }, `kf:${clipId}:${feld}:${zeit.toFixed(2)}`);
      setzen({ statusMessage: 'Keyframe gesetzt.' });
    },

    /** Removes the keyframe at the playhead. */
    kfLoeschen(clipId: string, feld: KfFeld) {
      const am = clipAmKopf(clipId);
      if (!am) return;
      const { clip, stelle } = am;
      const liste = kfListe(clip, feld);
      if (!kfAn(liste, stelle)) {
        setzen({ statusMessage: 'Hier liegt kein Keyframe.' });
        return;
      }
      clipAendern(clipId, { kf: kfBereinigen({ ...clip.kf, [feld]: kfEntfernen(liste, stelle) }) });
      setzen({ statusMessage: 'Keyframe entfernt.' });
    },

    /** Drops all keyframes of a property; it keeps the value that it has at the playhead. */
    kfAus(clipId: string, feld: KfFeld) {
      const am = clipAmKopf(clipId);
      if (!am?.clip.kf) return;
      const { clip, zeit } = am;
      clipAendern(clipId, {
        [feld]: jetzigerWert(clip, feld, zeit),
        kf: kfBereinigen({ ...clip.kf, [feld]: undefined }),
      });
      setzen({ statusMessage: 'Keyframes aus - der Wert von der aktuellen Stelle bleibt.' });
    },

    /** Sets a keyframe in every property that matters on the clip's track; gives their number. */
    kfAlleSetzen(clipId: string): number {
      const am = clipAmKopf(clipId);
      if (!am) return 0;
      const { clip, zeit, getroffen } = am;
      if (!getroffen) {
        setzen({ statusMessage: 'Den Abspielkopf erst über den Clip stellen, dann Keyframe setzen.' });
        return 0;
      }
      const aufTonspur = lesen().project.tracks.some(
        (spur) => spur.id === clip.trackId && spur.kind === 'audio',
      );
      const felder: readonly KfFeld[] = aufTonspur ? ['volume'] : BILDFELDER;
      const listen = felder.map((feld) => [
        feld,
        kfSetzen(kfListe(clip, feld), zeit, jetzigerWert(clip, feld, zeit)),
      ]);
      clipAendern(clipId, { kf: { ...clip.kf, ...Object.fromEntries(listen) } });
      setzen({
        statusMessage: `Keyframe gesetzt (${aufTonspur ? 'Lautstärke' : 'Größe, Lage, Drehung, Deckkraft'}).`,
      });
      return felder.length;
    },
  };
}
