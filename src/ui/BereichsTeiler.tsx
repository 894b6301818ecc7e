import { type KeyboardEvent, type PointerEvent, useLayoutEffect, useRef, useState } from 'react';
import styles from './BereichsTeiler.module.css';
import { type Teilbereich, teilermass, type Werkbankmass } from './teilermass.ts';

interface BereichsTeilerProps {
  /** Holds the areas, which are marked with `data-teilbereich`. */
  werkbank: HTMLElement | null;
  /** Takes the new size of an area; null gives it back to the layout. */
  setze: (bereich: Teilbereich, mass: number | null) => void;
}

/** Half the gap between two areas, where a divider has its middle. */
const FUGE = 5;
/** One press of an arrow key, in pixels. */
const TASTENSCHRITT = 16;

const TIPPS: Record<Teilbereich, string> = {
  lib: 'Ziehen: Medien-Pool breiter/schmaler · Doppelklick: zurück',
  insp: 'Ziehen: rechten Bereich breiter/schmaler · Doppelklick: zurück',
  tl: 'Ziehen: Timeline höher/niedriger · Doppelklick: zurück',
};

/** Where the dividers stand, relative to the workbench. */
interface Lage {
  lib: number;
  insp: number;
  tl: number;
  oben: number;
  hoehe: number;
}

/** The dividers between the areas of the workbench. They lie over the gaps, so that the layout needs no room for them. */
export function BereichsTeiler({ werkbank, setze }: BereichsTeilerProps) {
  const lage = useLage(werkbank);
  if (!werkbank || !lage) return null;
  const spalte = { top: lage.oben, height: lage.hoehe };
  const gemeinsam = { werkbank, setze };
  return (
    <>
      <Teiler bereich="lib" style={{ left: lage.lib, ...spalte }} {...gemeinsam} />
      <Teiler bereich="insp" style={{ left: lage.insp, ...spalte }} {...gemeinsam} />
      <Teiler bereich="tl" style={{ top: lage.tl }} {...gemeinsam} />
    </>
  );
}

interface TeilerProps {
  bereich: Teilbereich;
  werkbank: HTMLElement;
  setze: BereichsTeilerProps['setze'];
  style: { top?: number; left?: number; height?: number };
}

function Teiler({ bereich, werkbank, setze, style }: TeilerProps) {
  const zug = useRef<{ x: number; y: number; mass: Werkbankmass } | null>(null);
  const [zieht, setZieht] = useState(false);

  function beginnen(ereignis: PointerEvent<HTMLElement>) {
    const mass = messen(werkbank);
    if (ereignis.button !== 0 || !mass) return;
    ereignis.currentTarget.setPointerCapture(ereignis.pointerId);
    zug.current = { x: ereignis.clientX, y: ereignis.clientY, mass };
    setZieht(true);
  }

  function ziehen(ereignis: PointerEvent) {
    const start = zug.current;
    if (!start) return;
    setze(bereich, teilermass(bereich, start.mass, ereignis.clientX - start.x, ereignis.clientY - start.y));
  }

  function beenden() {
    zug.current = null;
    setZieht(false);
  }

  function taste(ereignis: KeyboardEvent) {
    const dx = { ArrowLeft: -TASTENSCHRITT, ArrowRight: TASTENSCHRITT }[ereignis.key] ?? 0;
    const dy = { ArrowUp: -TASTENSCHRITT, ArrowDown: TASTENSCHRITT }[ereignis.key] ?? 0;
    const mass = messen(werkbank);
    if (mass && (bereich === 'tl' ? dy : dx)) setze(bereich, teilermass(bereich, mass, dx, dy));
  }

  return (
    // biome-ignore lint/a11y/useSemanticElements: a rule in a text can't be moved
    <div
      role="separator"
      aria-orientation={bereich === 'tl' ? 'horizontal' : 'vertical'}
      aria-label={TIPPS[bereich]}
      aria-valuenow={Math.round(messen(werkbank)?.[bereich] ?? 0)}
      tabIndex={0}
      className={bereich === 'tl' ? styles.zeile : styles.spalte}
      style={style}
      data-tipp={TIPPS[bereich]}
      data-zieht={zieht || undefined}
      onPointerDown={beginnen}
      onPointerMove={ziehen}
      onPointerUp={beenden}
      onPointerCancel={beenden}
      onDoubleClick={() => setze(bereich, null)}
      onKeyDown={taste}
    />
  );
}

const BEREICHE: readonly Teilbereich[] = ['lib', 'insp', 'tl'];

function bereichsElemente(werkbank: HTMLElement): HTMLElement[] {
  return BEREICHE.flatMap((b) => werkbank.querySelector<HTMLElement>(`[data-teilbereich=${b}]`) ?? []);
}

function messen(werkbank: HTMLElement): Werkbankmass | null {
  const [lib, insp, tl] = bereichsElemente(werkbank);
  if (!lib || !insp || !tl) return null;
  return {
    lib: lib.offsetWidth,
    insp: insp.offsetWidth,
    tl: tl.offsetHeight,
    breite: werkbank.clientWidth,
    hoehe: werkbank.clientHeight,
  };
}

/** Follows the sizes of the workbench and its areas; null until all three areas are there. */
function useLage(werkbank: HTMLElement | null): Lage | null {
  const [lage, setLage] = useState<Lage | null>(null);
  const gemerkt = useRef('');

  // Runs after every render, since a change of the layout or work area may bring other elements.
  useLayoutEffect(() => {
    if (!werkbank) return;
    const elemente = bereichsElemente(werkbank);
    const lesen = () => {
      const neu = lageLesen(werkbank, elemente);
      const text = JSON.stringify(neu);
      if (text === gemerkt.current) return;
      gemerkt.current = text;
      setLage(neu);
    };
    lesen();
    const beobachter = new ResizeObserver(lesen);
    for (const element of [werkbank, ...elemente]) beobachter.observe(element);
    return () => beobachter.disconnect();
  });
  return lage;
}

function lageLesen(werkbank: HTMLElement, elemente: HTMLElement[]): Lage | null {
  const [lib, insp, tl] = elemente.map((element) => element.getBoundingClientRect());
  if (!lib || !insp || !tl) return null;
  const aussen = werkbank.getBoundingClientRect();
  return {
    lib: lib.right + FUGE - aussen.left,
    insp: insp.left - FUGE - aussen.left,
    tl: tl.top - FUGE - aussen.top,
    oben: lib.top - aussen.top,
    hoehe: lib.height,
  };
}
