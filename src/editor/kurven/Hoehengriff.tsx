import { type KeyboardEvent, type PointerEvent, useRef } from 'react';
import { flushSync } from 'react-dom';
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

  /** The edge goes as far as the layout lets it: what it can't follow would have to be drawn back first. */
  function setzen(griff: HTMLElement, neu: number) {
    const { kurvenGross, kurvenHoehe, setKurvenGross, setKurvenHoehe } = editorStore.getState();
    const oben = () => griff.getBoundingClientRect().top;
    const vorher = oben();
    flushSync(() => {
      if (kurvenGross) setKurvenGross(false);
      setKurvenHoehe(neu);
    });
    setKurvenHoehe(kurvenHoehe + vorher - oben());
  }

  function druecken(ereignis: PointerEvent<HTMLElement>) {
    if (ereignis.button !== 0) return;
    ereignis.currentTarget.setPointerCapture(ereignis.pointerId);
    zug.current = { y: ereignis.clientY, hoehe };
  }

  function ziehen({ currentTarget, clientY }: PointerEvent<HTMLElement>) {
    if (zug.current) setzen(currentTarget, zug.current.hoehe + zug.current.y - clientY);
  }

  function beenden() {
    zug.current = null;
  }

  function taste(ereignis: KeyboardEvent<HTMLElement>) {
    const schritt = { ArrowUp: TASTENSCHRITT, ArrowDown: -TASTENSCHRITT }[ereignis.key];
    if (schritt) setzen(ereignis.currentTarget, hoehe + schritt);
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
