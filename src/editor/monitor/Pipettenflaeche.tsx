/*
 * Lies over the picture while a colour is being picked and writes the colour under a click into
 * the selected clip's chroma settings. A primary click, Escape or a change of selection puts the
 * picker away through the store. The canvas to read from comes from the surrounding context.
 */
import { type PointerEvent, useEffect } from 'react';
import { CHROMA_STANDARD } from '../../lib/freistellen/standard.ts';
import { farbeAnStelle } from '../../zeichnen/farbprobe.ts';
import { editorStore } from '../store/store.ts';
import { useLeinwand } from './leinwand.ts';
import styles from './Monitor.module.css';

/** Takes the colour that the chroma key removes from the picture. */
export function Pipettenflaeche() {
  const leinwand = useLeinwand();

  // The editor's own Escape would take the selection and leave the picker on.
  useEffect(() => {
    const weglegen = (taste: KeyboardEvent) => {
      if (taste.key !== 'Escape') return;
      taste.stopImmediatePropagation();
      editorStore.getState().setPipette(false);
    };
    // Capturing on the window hears the key before listeners further in, which is what lets it be
    // stopped in time. Removal needs the same capture flag, or the listener would stay.
    window.addEventListener('keydown', weglegen, { capture: true });
    return () => window.removeEventListener('keydown', weglegen, { capture: true });
  }, []);

  // Whoever selects something else is no longer about this clip.
  useEffect(() => {
    const [clipId] = editorStore.getState().selectedClipIds;
    return editorStore.subscribe(({ pipette, selectedClipIds, setPipette }) => {
      if (pipette && selectedClipIds[0] !== clipId) setPipette(false);
    });
  }, []);

  function nehmen({ button, clientX, clientY }: PointerEvent) {
    if (button !== 0) return;
    const { project, selectedClipIds, setPipette, patchClip, setStatus } = editorStore.getState();
    // The click is turned from screen points into canvas pixels: on a canvas 1920 pixels wide but
    // shown 960 wide, a click 240 from the left reads pixel 480.
    const kasten = leinwand!.getBoundingClientRect();
    const farbe = farbeAnStelle(
      leinwand!,
      ((clientX - kasten.x) / kasten.width) * leinwand!.width,
      ((clientY - kasten.y) / kasten.height) * leinwand!.height,
    );
    // Comes before the check below, so a click that finds no colour or no clip ends the picking
    // too.
    setPipette(false);
    const clip = project.clips.find(({ id }) => id === selectedClipIds[0]);
    if (!farbe || !clip) return;
    // Later spreads win: the defaults fill gaps, the clip's own settings override them, and the
    // switch and new colour override both.
    patchClip(clip.id, { chroma: { ...CHROMA_STANDARD, ...clip.chroma, an: true, farbe } });
    setStatus(`Farbe ${farbe} aufgenommen.`);
  }

  return (
    <div className={styles.pipette} onPointerDown={nehmen}>
      <p>Klick auf die Farbe, die verschwinden soll</p>
    </div>
  );
}
