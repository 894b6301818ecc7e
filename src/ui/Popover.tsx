/*
 * Opens a small floating window from a button that the caller supplies. Base UI keeps the open
 * state, since none is passed in, and places the window through a portal outside the surrounding
 * layout. On closing, `rueckfokus` decides where the focus goes.
 */
import { Popover as Basis } from '@base-ui/react/popover';
import type { ReactElement, ReactNode } from 'react';
import { klassen } from './klassen.ts';
import styles from './Popover.module.css';
import { rueckfokus } from './rueckfokus.ts';
import schwebend from './schwebend.module.css';

interface PopoverProps {
  /** The button that opens it. */
  knopf: ReactElement;
  titel?: string;
  children: ReactNode;
  /**
   * The preferred side; the positioner may choose another when the window would not fit there.
   */
  seite?: 'top' | 'bottom' | 'left' | 'right';
  ausrichtung?: 'start' | 'center' | 'end';
  /**
   * In pixels, as React reads a bare number for a width.
   */
  breite?: number;
}

/** A small window at a button, for settings that one tries out while looking at the picture. */
export function Popover({
  knopf,
  titel,
  children,
  seite = 'bottom',
  ausrichtung = 'center',
  breite = 280,
}: PopoverProps) {
  return (
    <Basis.Root>
      <Basis.Trigger render={knopf} />
      <Basis.Portal>
        <Basis.Positioner
          className={schwebend.lage}
          side={seite}
          align={ausrichtung}
          sideOffset={6}
          collisionPadding={8}
        >
          <Basis.Popup
            className={klassen(schwebend.flaeche, styles.popover)}
            style={{ width: breite }}
            finalFocus={rueckfokus}
          >
            {titel && <Basis.Title className={styles.titel}>{titel}</Basis.Title>}
            {children}
          </Basis.Popup>
        </Basis.Positioner>
      </Basis.Portal>
    </Basis.Root>
  );
}
