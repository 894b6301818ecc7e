import { eingefasst } from '../../lib/clip/eingefasst.ts';
import { clipMitId } from '../../lib/clip/finden.ts';
import { KOPF_DANEBEN, kopfImClip, werteFesthalten } from '../../lib/keyframes/amkopf.ts';
import { clipWert } from '../../lib/keyframes/clipwert.ts';
import { kfFelder } from '../../lib/keyframes/karte.ts';
import { type KfFeld, kfAn, kfEntfernen, kfListe, kfSetzen } from '../../lib/keyframes/liste.ts';
import type { Schreibweg } from '../store/schreibweg.ts';

const BILDFELDER = ['scale', 'posX', 'posY', 'rotation', 'opacity'] as const satisfies KfFeld[];

/** Keyframes at the playhead. */
export function keyframeAktionen({ lesen, melden, clipAendern }: Schreibweg) {
  /** A clip, and where the playhead stands in it. */
  function clipAmKopf(clipId: string) {
    const { project, playhead } = lesen();
    const clip = clipMitId(project.clips, clipId);
    return clip ? { clip: eingefasst(clip), ...kopfImClip(clip, playhead) } : null;
  }

  return {
    /** Sets a keyframe at the playhead, with the value that the property has there unless one is given. */
    kfSetzen(clipId: string, feld: KfFeld, wert?: number) {
      const am = clipAmKopf(clipId);
      if (!am) return;
      const { clip, zeit, getroffen } = am;
      if (!getroffen) {
        melden(KOPF_DANEBEN);
        return;
      }
      const liste = kfSetzen(kfListe(clip, feld), zeit, wert ?? clipWert(clip, feld, zeit));
      clipAendern(clipId, { kf: { ...clip.kf, [feld]: liste } }, `kf:${clipId}:${feld}:${zeit.toFixed(2)}`);
      melden('Keyframe gesetzt.');
    },

    /** Removes the keyframe at the playhead. */
    kfLoeschen(clipId: string, feld: KfFeld) {
      const am = clipAmKopf(clipId);
      if (!am) return;
      const { clip, stelle, zeit } = am;
      const liste = kfListe(clip, feld);
      if (!kfAn(liste, stelle)) {
        melden('Hier liegt kein Keyframe.');
        return;
      }
      clipAendern(clipId, kfFelder(clip, { ...clip.kf, [feld]: kfEntfernen(liste, stelle) }, zeit));
      melden('Keyframe entfernt.');
    },

    /** Drops all keyframes of a property; it keeps the value that it has at the playhead. */
    kfAus(clipId: string, feld: KfFeld) {
      const am = clipAmKopf(clipId);
      if (!am?.clip.kf) return;
      const { clip, zeit } = am;
      clipAendern(clipId, kfFelder(clip, { ...clip.kf, [feld]: undefined }, zeit));
      melden('Keyframes aus - der Wert von der aktuellen Stelle bleibt.');
    },

    /** Sets a keyframe in every property that matters on the clip's track; gives their number. */
    kfAlleSetzen(clipId: string): number {
      const am = clipAmKopf(clipId);
      if (!am) return 0;
      const { clip, zeit, getroffen } = am;
      if (!getroffen) {
        melden('Den Abspielkopf erst über den Clip stellen, dann Keyframe setzen.');
        return 0;
      }
      const aufTonspur = lesen().project.tracks.some(
        (spur) => spur.id === clip.trackId && spur.kind === 'audio',
      );
      const felder: readonly KfFeld[] = aufTonspur ? ['volume'] : BILDFELDER;
      clipAendern(clipId, { kf: werteFesthalten(clip, felder, zeit) });
      melden(`Keyframe gesetzt (${aufTonspur ? 'Lautstärke' : 'Größe, Lage, Drehung, Deckkraft'}).`);
      return felder.length;
    },
  };
}
