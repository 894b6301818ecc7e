import { type ReactNode, useCallback, useEffect, useRef } from 'react';
import { fokusRegeln } from './fokus.ts';
import { fokusVerfolgen } from './rueckfokus.ts';
import { Reglerzug } from './Schieberegler.tsx';
import { Textmenue } from './Textmenue.tsx';
import { Tippebene } from './Tipp.tsx';

interface OberflaecheProps {
  /** Told when the first slider is taken (true) and when the last one is let go (false). */
  onReglerzug?: (zieht: boolean) => void;
  children: ReactNode;
}

/**
 * Stands once around everything that a window shows: tooltips, the menu of text fields, the rules of the focus, and
 * word of dragged sliders.
 */
export function Oberflaeche({ onReglerzug, children }: OberflaecheProps) {
  useEffect(() => fokusRegeln(document), []);
  useEffect(() => fokusVerfolgen(document), []);

  const gehalten = useRef(0);
  const melden = useCallback(
    (zieht: boolean) => {
      const vorher = gehalten.current;
      gehalten.current += zieht ? 1 : -1;
      if (vorher > 0 !== gehalten.current > 0) onReglerzug?.(zieht);
    },
    [onReglerzug],
  );

  return (
    <Reglerzug value={melden}>
      {children}
      <Textmenue />
      <Tippebene />
    </Reglerzug>
  );
}
