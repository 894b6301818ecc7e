/*
 * Draws the curves on a canvas and turns pointer and key presses into choices and edits. A press
 * on a point or a handle stores a grip in `griff`; a move past a threshold turns it into a drag,
 * and the release either ends the drag or runs the grip's click. Choices go up through `waehlen`
 * and come back as props, after which a layout effect redraws. The store's gesture begins only
 * once the grip has moved, and ends on release or unmount.
 */
import {
  type KeyboardEvent,
  type MouseEvent,
  type PointerEvent,
  useEffect,
  useLayoutEffect,
  useMemo,
  useRef,
  useState,
} from 'react';
import { flushSync } from 'react-dom';
import { clipDauer } from '../../lib/tempo/dauer.ts';
import { KontextMenue } from '../../ui/Menue.tsx';
import { useTeilauswahl } from '../ansicht/teilauswahl.ts';
import { editorStore } from '../store/store.ts';
import { zaehlGraphVoll } from '../wiedergabe/messung.ts';
import { ZIEHSCHWELLE } from '../ziehen/zeiger.ts';
import { Abspielstrich } from './Abspielstrich.tsx';
import { type Kurvenarbeit, LOESCHEN } from './befehle.ts';
import { allePunkte, type Keyframeort, NICHTS_GEWAEHLT, punktWaehlen } from './geometrie/auswahl.ts';
import type { Kurvenflaeche } from './geometrie/flaeche.ts';
import type { Zugspannen } from './geometrie/kurve.ts';
import { abschnittBei, kurvenTreffer } from './geometrie/treffer.ts';
import { anfasserGreifen, type Kurvenzug, punktGreifen } from './greifen.ts';
import styles from './Kurvenbild.module.css';
import { kurvenMalen } from './malen.ts';
import { kurvenmenue } from './menue.ts';

interface KurvenbildProps {
  arbeit: Kurvenarbeit;
  /**
   * Called at the start of a drag with `laeuft` true and at its end with false; a plain click
   * doesn't call it.
   */
  setZugspannen: (zug: Zugspannen) => void;
}

/** A press on a point or a handle, until the release. */
interface Griff extends Kurvenzug, Pick<Zugspannen, 'spannen'> {
  /**
   * Where the press was, in window coordinates: a drag is measured from here, not from the move
   * before.
   */
  x: number;
  y: number;
  bewegt: boolean;
}

/** The curves themselves. The canvas takes the pointer, and while it has the focus also the keys for what is chosen. */
export function Kurvenbild({ arbeit, setZugspannen }: KurvenbildProps) {
  const { clip, kurven, auswahl, waehlen } = arbeit;
  const rahmen = useRef<HTMLDivElement>(null);
  const leinwand = useRef<HTMLCanvasElement>(null);
  // A ref, because moves must see the grip at once and need no new render for it; `gezogen` is
  // state because the drawing shows it.
  const griff = useRef<Griff | null>(null);
  const [gezogen, setGezogen] = useState<Keyframeort | null>(null);
  const [mass, setMass] = useState({ breite: 900, hoehe: 190 });
  const dauer = clipDauer(clip);
  // Kept while size and length stay the same, since the drawing effect compares it by identity.
  const flaeche: Kurvenflaeche = useMemo(() => ({ ...mass, dauer }), [mass, dauer]);

  useLayoutEffect(() => {
    const element = rahmen.current!;
    const messen = () => setMass({ breite: element.clientWidth, hoehe: element.clientHeight });
    // Measured before the browser paints, so that the starting size of 900 by 190 isn't seen.
    messen();
    const beobachter = new ResizeObserver(messen);
    beobachter.observe(element);
    return () => beobachter.disconnect();
  }, []);

  useLayoutEffect(() => {
    kurvenMalen(leinwand.current!, { flaeche, kurven, auswahl, gezogen });
    zaehlGraphVoll();
  }, [flaeche, kurven, auswahl, gezogen]);

  // The panel may go while the hand still drags.
  useEffect(
    () => () => {
      // Only a grip that has moved has begun a gesture, so a press without a drag has none to end.
      if (griff.current?.bewegt) editorStore.getState().gesteBeenden();
    },
    [],
  );

  const unter = ({ nativeEvent: { offsetX, offsetY } }: MouseEvent) => ({
    treffer: kurvenTreffer(flaeche, kurven, auswahl.abschnitt, offsetX, offsetY),
    abschnitt: abschnittBei(flaeche, kurven, offsetX, offsetY),
  });

  function druecken(ereignis: PointerEvent<HTMLCanvasElement>) {
    if (ereignis.button !== 0) return;
    const { treffer, abschnitt } = unter(ereignis);
    if (!treffer) {
      // Beside the curves everything is let go; on a curve the chosen points stay and only the
      // segment changes.
      waehlen({ punkte: abschnitt ? auswahl.punkte : [], abschnitt });
      return;
    }
    ereignis.currentTarget.setPointerCapture(ereignis.pointerId);
    griff.current = {
      ...(treffer.art === 'punkt'
        ? punktGreifen(arbeit, flaeche, treffer, ereignis)
        : anfasserGreifen(arbeit, flaeche, treffer)),
      x: ereignis.clientX,
      y: ereignis.clientY,
      spannen: Object.fromEntries(kurven.map(({ feld, lo, hi }) => [feld, { lo, hi }])),
      bewegt: false,
    };
  }

  function bewegen(ereignis: PointerEvent<HTMLCanvasElement>) {
    const { style } = ereignis.currentTarget;
    const gehalten = griff.current;
    if (!gehalten) {
      const { treffer, abschnitt } = unter(ereignis);
      style.cursor = treffer ? 'grab' : abschnitt ? 'pointer' : '';
      return;
    }
    const dx = ereignis.clientX - gehalten.x;
    const dy = ereignis.clientY - gehalten.y;
    if (!gehalten.bewegt) {
      // Up to the threshold the press still counts as a click. The first move beyond it passes on
      // the whole way from the press, the threshold included.
      if (Math.hypot(dx, dy) <= ZIEHSCHWELLE) return;
      gehalten.bewegt = true;
      style.cursor = 'grabbing';
      // These are the value ranges as they were at the press, taken before the drag could change
      // them.
      setZugspannen({ spannen: gehalten.spannen, laeuft: true });
      editorStore.getState().gesteStarten(`clip:${clip.id}:kf`);
    }
    setGezogen(gehalten.ziehen(dx, dy, ereignis));
  }

  function loslassen(ereignis: PointerEvent<HTMLCanvasElement>) {
    const gehalten = griff.current;
    // Cleared first, so that the next move is a hover again. A cancelled pointer ends here in the
    // same way as a release.
    griff.current = null;
    if (!gehalten?.bewegt) {
      gehalten?.klicken?.();
      return;
    }
    ereignis.currentTarget.style.cursor = 'grab';
    editorStore.getState().gesteBeenden();
    setZugspannen({ spannen: gehalten.spannen, laeuft: false });
    setGezogen(null);
  }

  /** The menu is for what lies under the pointer, or for the group that it belongs to. */
  function rechtsDruecken(ereignis: MouseEvent) {
    const { treffer, abschnitt } = unter(ereignis);
    if (treffer?.art === 'anfasser') return;
    // Its rows must stand before the menu asks for them.
    flushSync(() => waehlen(treffer ? punktWaehlen(kurven, auswahl, treffer) : { punkte: [], abschnitt }));
  }

  /** After the menu the Delete key goes on meaning the points. The menu takes the focus once more in its own click. */
  const fokussieren = () => requestAnimationFrame(() => leinwand.current?.focus());

  useTeilauswahl(LOESCHEN.moeglich(arbeit) ? () => LOESCHEN.tun(arbeit) : null, () =>
    waehlen(NICHTS_GEWAEHLT),
  );

  /** On the drawing, keys mean its points: the editor's own ones would take whole clips. */
  function taste(ereignis: KeyboardEvent) {
    const { key, ctrlKey, metaKey, shiftKey } = ereignis;
    // Lower case, so that the shortcut also works with Caps Lock on.
    const alle = (ctrlKey || metaKey) && !shiftKey && key.toLowerCase() === 'a';
    if (!alle && key !== 'Delete' && key !== 'Backspace') return;
    // Stopped even when no point is chosen: Delete then does nothing instead of reaching handlers
    // further up.
    ereignis.stopPropagation();
    ereignis.preventDefault();
    if (alle) waehlen({ ...auswahl, punkte: allePunkte(kurven) });
    else if (LOESCHEN.moeglich(arbeit)) LOESCHEN.tun(arbeit);
  }

  return (
    <div ref={rahmen} className={styles.rahmen}>
      <KontextMenue eintraege={kurvenmenue(arbeit, fokussieren)}>
        <canvas
          ref={leinwand}
          className={styles.leinwand}
          tabIndex={0}
          aria-label="Kurven"
          onPointerDown={druecken}
          onPointerMove={bewegen}
          onPointerUp={loslassen}
          onPointerCancel={loslassen}
          onContextMenuCapture={rechtsDruecken}
          onKeyDown={taste}
          onKeyUp={({ key, currentTarget }) =>
            key === 'Tab' && currentTarget.toggleAttribute('data-mit-tab', true)
          }
          onBlur={({ currentTarget }) => currentTarget.removeAttribute('data-mit-tab')}
        />
      </KontextMenue>
      <Abspielstrich clipStart={clip.start} flaeche={flaeche} />
    </div>
  );
}
