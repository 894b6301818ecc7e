import { umgeschaltet } from '../../../lib/clip/auswahl.ts';
import { eingefasst } from '../../../lib/clip/eingefasst.ts';
import { kfEntferneBei, kfKartenAendern } from '../../../lib/keyframes/karte.ts';
import type { Clip, Uebergang } from '../../../lib/projekt/typen.ts';
import { aufBild } from '../../../lib/zeitachse/bildraster.ts';
import { editorStore } from '../../store/store.ts';
import { type Achse, clipUnter, uebergangUnter } from '../achse.ts';
import { kachelLage } from '../geometrie/bahnclips.ts';
import { clipGriffe, griffBei, type Kachelgriff } from '../geometrie/griffe.ts';
import { kachelMass } from '../geometrie/kachel.ts';
import { trimmZug } from './trimmen.ts';
import { verschiebeZug } from './verschieben.ts';
import { blendenZug, keyframeZug, lautstaerkeZug } from './werte.ts';
import { type Druck, type Zug, zugNachRichtung, zugVerfolgen } from './zug.ts';

type Clipdruck = Druck & Pick<PointerEvent, 'ctrlKey' | 'metaKey' | 'shiftKey'>;

/** Whether a press adds to the selection. */
export const waehltDazu = ({ ctrlKey, metaKey, shiftKey }: Clipdruck): boolean =>
  ctrlKey || metaKey || shiftKey;

/** The pointer's shape while something is held. */
const ZEIGER: Record<Kachelgriff['art'] | 'kachel', string> = {
  kachel: 'grabbing',
  kante: 'ew-resize',
  blende: 'ew-resize',
  keyframe: 'ew-resize',
  lautstaerke: 'ns-resize',
};

/** The handle of a clip under the pointer, with the tile's measures; null on a locked track. */
function griffUnter({ blick, bahnen }: Achse, stelle: Pick<Druck, 'clientX' | 'clientY'>, clip: Clip) {
  const bahn = bahnen.find(({ spur }) => spur.id === clip.trackId);
  if (!bahn || bahn.spur.locked) return null;
  const zoom = blick.zoom();
  const { assets, clips } = editorStore.getState().project;
  const medium = assets[clip.assetId ?? ''];
  const lage = kachelLage(clips, bahn, clip);
  const kachel = kachelMass(clip, medium, lage, zoom);
  const { x, y } = blick.ort(stelle);
  const oben = bahn.oben + kachel.oben;
  const griff = griffBei(clipGriffe(clip, medium, lage, zoom), x - kachel.links, y - oben);
  return { griff, kachel, unten: stelle.clientY - (y - oben) + kachel.hoehe };
}

/**
 * What the hand means at a place. The mark of a transition lies over its clips but leaves their edges in reach: only a
 * click there means the transition.
 */
export function gemeintes(
  achse: Achse,
  stelle: Pick<Druck, 'clientX' | 'clientY'>,
): { clip?: Clip; uebergang?: Uebergang } {
  const clip = clipUnter(achse, stelle);
  const uebergang = uebergangUnter(achse, stelle)?.uebergang;
  if (!clip || !uebergang) return { clip, uebergang };
  const amRand = griffUnter(achse, stelle, clip)?.griff?.art === 'kante';
  return amRand ? { clip, uebergang } : { uebergang };
}

/** A press on a clip: cuts it, adds it to the selection, or takes what lies under the hand. */
export function clipGreifen(
  achse: Achse,
  druck: Clipdruck,
  { clip, uebergang }: { clip: Clip; uebergang?: Uebergang },
  flaeche: HTMLElement,
): void {
  const gefunden = griffUnter(achse, druck, clip);
  const { tool, project, selectedClipIds, select, splitClipAt } = editorStore.getState();
  if (!gefunden) {
    // Else the next key would mean a clip that the hand isn't on.
    if (!waehltDazu(druck)) select([]);
    return;
  }
  if (tool === 'schneiden') {
    splitClipAt(clip.id, aufBild(achse.blick.ort(druck).zeit, project.settings.fps));
    return;
  }
  if (waehltDazu(druck)) {
    select(umgeschaltet(selectedClipIds, clip.id));
    return;
  }
  // Whatever is taken of a clip, the next key means that one.
  if (!selectedClipIds.includes(clip.id)) select([clip.id]);
  const zug = zugFuer(achse, druck, clip, gefunden, uebergang);
  zugVerfolgen(achse.blick, druck, flaeche, zug, ZEIGER[gefunden.griff?.art ?? 'kachel']);
}

/** Takes away the fade or the keyframes whose handle lies under the pointer; tells whether there was one. */
export function griffLoeschen(
  achse: Achse,
  stelle: Pick<Druck, 'clientX' | 'clientY'>,
  clip: Clip,
  nur?: Kachelgriff['art'],
): boolean {
  const griff = griffUnter(achse, stelle, clip)?.griff;
  if (nur && griff?.art !== nur) return false;
  const { patchClip, setStatus } = editorStore.getState();
  if (griff?.art === 'blende') {
    patchClip(clip.id, { [griff.feld]: 0 });
    return true;
  }
  if (griff?.art !== 'keyframe') return false;
  const { t } = griff;
  patchClip(
    clip.id,
    kfKartenAendern(eingefasst(clip), t, (karte) => kfEntferneBei(karte, null, t)),
  );
  setStatus('Keyframe gelöscht.');
  return true;
}

function zugFuer(
  achse: Achse,
  druck: Druck,
  clip: Clip,
  { griff, kachel, unten }: NonNullable<ReturnType<typeof griffUnter>>,
  uebergang?: Uebergang,
): Zug {
  switch (griff?.art) {
    case 'kante':
      return trimmZug(achse, druck, clip, griff.kante, () => {
        if (uebergang) editorStore.getState().selectTransition(uebergang.id);
      });
    case 'blende':
      return blendenZug(achse, druck, clip, griff.feld);
    case 'keyframe':
      return keyframeZug(achse, druck, clip, griff.t);
    case 'lautstaerke':
      // The line crosses the middle of the tile, where the hand also takes it to move the clip.
      return zugNachRichtung(
        druck,
        () => lautstaerkeZug(achse, clip, unten, kachel.band),
        () => verschiebeZug(achse, druck, clip),
      );
    default:
      return verschiebeZug(achse, druck, clip);
  }
}
