/*
 * Fills the popover that opens from the card for a new project, with one button per format. A
 * click on a button begins a project in that format straight away, without a further step to
 * confirm. The format passed in only decides which button is marked and focused.
 */
import { Popover } from '@base-ui/react/popover';
import { useRef } from 'react';
import { PROJEKT_VORGABEN } from '../../lib/projekt/neu.ts';
import { formatKarten, formatZeichnung } from '../../lib/start/formate.ts';
import { klassen } from '../../ui/klassen.ts';
import { rueckfokus } from '../../ui/rueckfokus.ts';
import schwebend from '../../ui/schwebend.module.css';
import { neuBeginnen } from './beginnen.ts';
import styles from './Formatwahl.module.css';

/** The formats for a new project; the standard one is marked and has the focus. */
export function Formatwahl({ format }: { format: string }) {
  // Attached below to the one button whose preset equals the given format. The popup reads it when
  // it opens, to place the focus there.
  const standard = useRef<HTMLButtonElement>(null);
  return (
    <Popover.Portal>
      <Popover.Positioner className={schwebend.lage} align="start" sideOffset={8} collisionPadding={12}>
        <Popover.Popup
          className={klassen(schwebend.flaeche, styles.formate)}
          initialFocus={standard}
          finalFocus={rueckfokus}
        >
          <Popover.Title className={styles.titel}>Welches Format?</Popover.Title>
          {formatKarten.map(({ vorgabe, name, zweck }) => {
            // Two sizes per format: width and height are the project's own and appear as text,
            // breite and hoehe are those of the small drawing.
            const { width, height } = PROJEKT_VORGABEN[vorgabe];
            const { breite, hoehe } = formatZeichnung(vorgabe);
            // The mark is true or undefined, since React would write a false data attribute out as
            // "false", and a selector for its mere presence would still match.
            return (
              <button
                key={vorgabe}
                type="button"
                ref={vorgabe === format ? standard : undefined}
                className={styles.format}
                data-standard={vorgabe === format || undefined}
                onClick={() => void neuBeginnen(vorgabe)}
              >
                <span className={styles.rahmen}>
                  <span className={styles.zeichnung} style={{ width: breite, height: hoehe }} />
                </span>
                <strong className={styles.name}>{name}</strong>
                <span>{zweck}</span>
                <span>{`${width}×${height}`}</span>
              </button>
            );
          })}
        </Popover.Popup>
      </Popover.Positioner>
    </Popover.Portal>
  );
}
