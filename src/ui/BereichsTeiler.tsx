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

/** Where the dividers stand, relative to the workbench; null where an area or its neighbour is missing. */
interface Lage extends Record<Teilbereich, number | null> {
  oben: number;
  hoehe: number;
}

/** The dividers between the areas of the workbench. They lie over the gaps and take no room from the layout. */
export function BereichsTeiler({ werkbank, setze }: BereichsTeilerProps) {
  const lage = useLage(werkbank);
  if (!werkbank || !lage) return null;
  const spalte = { top: lage.oben, height: lage.hoehe };
  const gemeinsam = { werkbank, setze };
  return (
    <>
      {lage.lib !== null && <Teiler bereich="lib" style={{ left: lage.lib, ...spalte }} {...gemeinsam} />}
      {lage.insp !== null && <Teiler bereich="insp" style={{ left: lage.insp, ...spalte }} {...gemeinsam} />}
      {lage.tl !== null && <Teiler bereich="tl" style={{ top: lage.tl }} {...gemeinsam} />}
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
    if (ereignis.button !== 0) return;
    ereignis.currentTarget.setPointerCapture(ereignis.pointerId);
    zug.current = { x: ereignis.clientX, y: ereignis.clientY, mass: messen(werkbank) };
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
    const [zurueck, vor] = bereich === 'tl' ? ['ArrowUp', 'ArrowDown'] : ['ArrowLeft', 'ArrowRight'];
    const weg = { [zurueck!]: -TASTENSCHRITT, [vor!]: TASTENSCHRITT, Home: -Infinity, End: Infinity }[
      ereignis.key
    ];
    if (weg) setze(bereich, teilermass(bereich, messen(werkbank), weg, weg));
    else if (ereignis.key === 'Enter') setze(bereich, null);
  }

  return (
    // biome-ignore lint/a11y/useSemanticElements: a rule in a text can't be moved
    <div
      role="separator"
      aria-orientation={bereich === 'tl' ? 'horizontal' : 'vertical'}
      aria-label={TIPPS[bereich]}
      aria-valuenow={messen(werkbank)[bereich]}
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

const element = (werkbank: HTMLElement, bereich: Teilbereich) =>
  werkbank.querySelector<HTMLElement>(`[data-teilbereich=${bereich}]`);

function messen(werkbank: HTMLElement): Werkbankmass {
  return {
    lib: element(werkbank, 'lib')?.offsetWidth ?? 0,
    insp: element(werkbank, 'insp')?.offsetWidth ?? 0,
    tl: element(werkbank, 'tl')?.offsetHeight ?? 0,
    breite: werkbank.clientWidth,
    hoehe: werkbank.clientHeight,
  };
}

/** Follows the sizes of the workbench and its areas. */
function useLage(werkbank: HTMLElement | null): Lage | null {
  const [lage, setLage] = useState<Lage | null>(null);
  const gemerkt = useRef('');

  // Runs after every render, since a change of the layout or work area may bring other elements.
  useLayoutEffect(() => {
    if (!werkbank) return;
    const lesen = () => {
      const neu = lageLesen(werkbank);
      const text = JSON.stringify(neu);
      if (text === gemerkt.current) return;
      gemerkt.current = text;
      setLage(neu);
    };
    lesen();
    const beobachter = new ResizeObserver(lesen);
    beobachter.observe(werkbank);
    for (const bereich of BEREICHE) {
      const flaeche = element(werkbank, bereich);
      if (flaeche) beobachter.observe(flaeche);
    }
    return () => beobachter.disconnect();
  });
  return lage;
}

function lageLesen(werkbank: HTMLElement): Lage {
  const aussen = werkbank.getBoundingClientRect();
  const rechteck = (bereich: Teilbereich) => element(werkbank, bereich)?.getBoundingClientRect();
  const lib = rechteck('lib');
  const insp = rechteck('insp');
  const tl = rechteck('tl');
  // A media pool that fills the whole row has nothing to share its width with.
  const hatNachbarn = lib && lib.right + FUGE < aussen.right;
  return {
    lib: hatNachbarn ? lib.right + FUGE - aussen.left : null,
    insp: insp ? insp.left - FUGE - aussen.left : null,
    tl: tl ? tl.top - FUGE - aussen.top : null,
    oben: lib ? lib.top - aussen.top : 0,
    hoehe: lib?.height ?? 0,
  };
}
