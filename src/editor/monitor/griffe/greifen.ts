import type { PointerEvent as ReactZeiger } from 'react';
import { minus, type Punkt } from '../../../lib/bild/punkt.ts';
import { eingefasst } from '../../../lib/clip/eingefasst.ts';
import { clipMitId } from '../../../lib/clip/finden.ts';
import type { Clip } from '../../../lib/projekt/typen.ts';
import type { Sekunden } from '../../../lib/sekunden.ts';
import { gesperrtMelden } from '../../store/gesperrt.ts';
import { editorStore } from '../../store/store.ts';
import { anhalten } from '../../wiedergabe/spieler.ts';
import { wertzugMelden } from '../../ziehen/wertzug.ts';
import { ZIEHSCHWELLE, zeigerVerfolgen } from '../../ziehen/zeiger.ts';

/** Where a drag has come to, in pixels of the frame, and the keys that are held with it. */
export interface Zugstand {
  ort: Punkt;
  weg: Punkt;
  umschalt: boolean;
  /** Guides and steps don't hold the hand. */
  frei: boolean;
}

type Tasten = Pick<KeyboardEvent, 'shiftKey' | 'altKey' | 'ctrlKey' | 'metaKey'>;

const TASTEN = ['Shift', 'Alt', 'Control', 'Meta'];

/** What the hand does to a clip from the press on. */
export interface Bildgriff {
  /** The fields to write for where the hand is now, counted from the clip as it was at the press; null leaves it so. */
  ziehen: (stand: Zugstand) => Partial<Clip> | null;
  /** Called once, however the drag ends. */
  beenden?: () => void;
}

/**
 * Lets the hand change a clip on the picture. `nehmen` gets the clip, its clip time and the place of the press. A drag
 * is one undo step; Escape takes it back, and it ends as soon as anything else changes the clip.
 */
export function greifen(
  druck: ReactZeiger<Element>,
  leinwand: HTMLCanvasElement,
  clipId: string,
  nehmen: (clip: Clip, u: Sekunden<'clip'>, ort: Punkt) => Bildgriff,
): void {
  if (druck.button !== 0) return;
  druck.stopPropagation();
  const { project, patchClip, gesteVerwerfen } = editorStore.getState();
  const clip = clipMitId(project.clips, clipId);
  if (!clip || gesperrtMelden(clip)) return;
  anhalten();
  const u = editorStore.getState().playhead - clip.start;

  const ortVon = ({ clientX, clientY }: { clientX: number; clientY: number }): Punkt => {
    const { x, y, width } = leinwand.getBoundingClientRect();
    const k = width / project.settings.width;
    return { x: (clientX - x) / k, y: (clientY - y) / k };
  };
  const von = ortVon(druck);
  const griff = nehmen(eingefasst(clip), u, von);
  let zuletzt: { clientX: number; clientY: number } = druck;
  let zieht = false;
  /** The clip as this drag has left it. */
  let meiner: Clip | undefined = clip;
  const stand = () => clipMitId(editorStore.getState().project.clips, clipId);

  function bewegen(zeiger: typeof zuletzt, { shiftKey, altKey, ctrlKey, metaKey }: Tasten): void {
    zuletzt = zeiger;
    if (!zieht) {
      const weite = Math.hypot(zeiger.clientX - druck.clientX, zeiger.clientY - druck.clientY);
      if (weite <= ZIEHSCHWELLE) return;
      zieht = true;
      wertzugMelden(true);
    }
    if (stand() !== meiner) {
      loslassen();
      return;
    }
    const ort = ortVon(zeiger);
    const frei = altKey || ctrlKey || metaKey;
    const felder = griff.ziehen({ ort, weg: minus(ort, von), umschalt: shiftKey, frei });
    if (felder) patchClip(clipId, felder);
    else gesteVerwerfen();
    meiner = stand();
  }

  const ende = new AbortController();
  const loslassen = zeigerVerfolgen(
    druck,
    (zeiger) => bewegen(zeiger, zeiger),
    () => {
      ende.abort();
      if (zieht) wertzugMelden(false);
      griff.beenden?.();
    },
  );
  const taste = (ereignis: KeyboardEvent) => {
    if (ereignis.key === 'Escape' && ereignis.type === 'keydown') {
      if (stand() === meiner) gesteVerwerfen();
      loslassen();
    } else if (TASTEN.includes(ereignis.key)) {
      if (zieht) bewegen(zuletzt, ereignis);
    } else return;
    // The editor's own Escape would also drop the selection.
    ereignis.preventDefault();
    ereignis.stopImmediatePropagation();
  };
  for (const art of ['keydown', 'keyup'] as const)
    window.addEventListener(art, taste, { capture: true, signal: ende.signal });
}
