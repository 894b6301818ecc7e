import { type KeyboardEvent, type PointerEvent, useRef } from 'react';
import { editorStore } from '../store/store.ts';
import { useEditor } from '../store/useEditor.ts';
import styles from './Hoehengriff.module.css';

const TIPP = 'Höhe des Kurvenbereichs ziehen – die Zeitachse bleibt dabei sichtbar';
/** One press of an arrow key, in pixels. */
const TASTENSCHRITT = 16;

/** The panel's upper edge: drawn up it makes the curves taller. */
export function Hoehengriff() {
  const hoehe = useEditor((stand) => stand.kurvenHoehe);
  const zug = useRef<{ y: number; hoehe: number } | null>(null);

  function jetzt(griff: HTMLElement): number {
    const { kurvenGross, kurvenHoehe } = editorStore.getState();
    return kurvenGross ? griff.parentElement!.offsetHeight : kurvenHoehe;
  }

  /** An enlarged panel goes on from the height that it has. */
  function setzen(neu: number) {
    const { kurvenGross, setKurvenGross, setKurvenHoehe } = editorStore.getState();
    if (kurvenGross) setKurvenGross(false);
    setKurvenHoehe(neu);
  }

  function druecken(ereignis: PointerEvent<HTMLElement>) {
    if (ereignis.button !== 0) return;
    ereignis.currentTarget.setPointerCapture(ereignis.pointerId);
    zug.current = { y: ereignis.clientY, hoehe: jetzt(ereignis.currentTarget) };
  }

  function ziehen({ clientY }: PointerEvent) {
    if (zug.current) setzen(zug.current.hoehe + zug.current.y - clientY);
  }

  function beenden() {
    zug.current = null;
  }

  function taste(ereignis: KeyboardEvent<HTMLElement>) {
    const schritt = { ArrowUp: TASTENSCHRITT, ArrowDown: -TASTENSCHRITT }[ereignis.key];
    if (schritt) setzen(jetzt(ereignis.currentTarget) + schritt);
  }

  return (
    // biome-ignore lint/a11y/useSemanticElements: a rule in a text can't be moved
    <div
      role="separator"
      aria-orientation="horizontal"
      aria-label={TIPP}
      aria-valuenow={hoehe}
      tabIndex={0}
      className={styles.griff}
      data-tipp={TIPP}
      onPointerDown={druecken}
      onPointerMove={ziehen}
      onPointerUp={beenden}
      onPointerCancel={beenden}
      onKeyDown={taste}
    />
  );
}
