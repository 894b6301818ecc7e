import type { KfFeld } from '../../lib/keyframes/liste.ts';
import type { KfKarte } from '../../lib/projekt/typen.ts';
import { editorStore } from '../store/store.ts';
import type { Kurvenarbeit } from './befehle.ts';
import { abschnittAn, gleicherPunkt, type Keyframeort, punktWaehlen } from './geometrie/auswahl.ts';
import { type Kurvenflaeche, sekundenweg, wertweg } from './geometrie/flaeche.ts';
import type { Kurventreffer } from './geometrie/treffer.ts';
import { anfasserZiehen, punkteZiehen } from './geometrie/ziehen.ts';

type Tasten = Pick<PointerEvent, 'altKey' | 'shiftKey' | 'ctrlKey' | 'metaKey'>;

/**
 * What a press on a point or a handle becomes. Records never change, so every movement is computed from the clip
 * as it was at the press.
 */
export interface Kurvenzug {
  /** Takes the way since the press, in pixels; gives the point in the hand. */
  ziehen: (dx: number, dy: number, tasten: Tasten) => Keyframeort | null;
  /** The pointer was released without a movement. */
  klicken?: () => void;
}

/** Writes what the hand does; all writes of one drag make one step. */
const schreiben = ({ clip }: Kurvenarbeit, kf: KfKarte) => editorStore.getState().patchClip(clip.id, { kf });

/** Chooses the pressed point and takes it, with the group that it belongs to. */
export function punktGreifen(
  arbeit: Kurvenarbeit,
  flaeche: Kurvenflaeche,
  punkt: Keyframeort,
  { shiftKey, ctrlKey, metaKey }: Tasten,
): Kurvenzug {
  const { clip, kurven, auswahl, waehlen } = arbeit;
  const { kf = {} } = clip;
  const { fps } = editorStore.getState().project.settings;
  const dazu = shiftKey || ctrlKey || metaKey;
  const dabei = auswahl.punkte.some((einer) => gleicherPunkt(einer, punkt));
  const neue = punktWaehlen(kurven, auswahl, punkt, dazu);
  waehlen(neue);

  return {
    ziehen(dx, dy, { altKey }) {
      const wert = (feld: KfFeld) => wertweg(flaeche, kurven.find((kurve) => kurve.feld === feld)!, -dy);
      const weg = { zeit: sekundenweg(flaeche, dx), wert };
      const grenzen = { dauer: flaeche.dauer, fps: altKey ? null : fps };
      const gezogen = punkteZiehen(kf, neue.punkte, weg, grenzen);
      const [vorderster] = gezogen.punkte as [Keyframeort];
      schreiben(arbeit, gezogen.kf);
      waehlen({
        punkte: gezogen.punkte,
        abschnitt: abschnittAn(vorderster.feld, gezogen.kf[vorderster.feld]!, vorderster.i),
      });
      return vorderster;
    },
    klicken() {
      // Until the release nobody knew whether the hand meant the group or the point.
      if (dabei) waehlen({ ...neue, punkte: dazu ? neue.punkte.slice(1) : neue.punkte.slice(0, 1) });
    },
  };
}

/** Takes a handle of the chosen segment. */
export function anfasserGreifen(
  arbeit: Kurvenarbeit,
  flaeche: Kurvenflaeche,
  treffer: Extract<Kurventreffer, { art: 'anfasser' }>,
): Kurvenzug {
  const { kf = {} } = arbeit.clip;
  const { feld } = treffer;
  const kurve = arbeit.kurven.find((eine) => eine.feld === feld)!;
  return {
    ziehen(dx, dy, { shiftKey }) {
      const weg = { zeit: sekundenweg(flaeche, dx), wert: wertweg(flaeche, kurve, -dy) };
      schreiben(arbeit, { ...kf, [feld]: anfasserZiehen(kf[feld]!, treffer, weg, kurve, shiftKey) });
      return null;
    },
  };
}
