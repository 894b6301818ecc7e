/*
 * Draws a field that shows the chosen value and opens a list of all values under it, built on the
 * Select of Base UI. The choice is held by the caller: `wert` comes in, a pick goes out through
 * `setze`, and the field shows it once the new `wert` is passed back. The same `werte` feed both
 * the labels in the field and the entries of the list, where headings are drawn between groups.
 */
import { Select } from '@base-ui/react/select';
import { Check, ChevronsUpDown } from 'lucide-react';
import { Fragment } from 'react';
import styles from './Auswahl.module.css';
import { Icon } from './Icon.tsx';
import { klassen } from './klassen.ts';
import { rueckfokus } from './rueckfokus.ts';
import schwebend from './schwebend.module.css';

export interface Auswahlwert<T extends string | number> {
  /**
   * Has to be unique within its group, since both together make the key of the entry. Across the
   * whole list it should be unique too, as the chosen entry is looked up by value alone.
   */
  wert: T;
  text: string;
  /**
   * Keeps the entry in the list but makes it impossible to pick.
   */
  aus?: boolean;
  tipp?: string;
  /** Stands over the first of several values that belong together. */
  gruppe?: string;
  /** Fonts in which the value is written, as CSS reads them. */
  schrift?: string;
}

interface AuswahlProps<T extends string | number> {
  /**
   * The order counts: a heading appears wherever `gruppe` differs from that of the value before.
   * Groups A, A, B give two headings, but A, B, A give three, so values of a group must stand
   * together.
   */
  werte: readonly Auswahlwert<T>[];
  /**
   * Null while nothing is chosen, which brings up the placeholder.
   */
  wert: T | null;
  /**
   * Never called with null, even if the Select reports an emptied choice.
   */
  setze: (wert: T) => void;
  /** Names the field where no label stands beside it. */
  name?: string;
  /** Stands there while nothing is chosen. */
  platzhalter?: string;
  /**
   * Locks the whole field, where `aus` of a value locks just that entry.
   */
  aus?: boolean;
  tipp?: string;
  id?: string;
  className?: string;
}

/** One of many values, from a list that opens. */
export function Auswahl<T extends string | number>({
  werte,
  wert,
  setze,
  name,
  platzhalter,
  aus,
  tipp,
  id,
  className,
}: AuswahlProps<T>) {
  // Undefined for null and for a value that is not in the list; the field then gets the look of an
  // empty one and no font of its own. The comparison is strict, so the number 1 doesn't find the
  // text "1".
  const gewaehlt = werte.find((einer) => einer.wert === wert);
  return (
    <Select.Root
      items={werte.map((w) => ({ value: w.wert, label: w.text }))}
      value={wert}
      onValueChange={(neu) => neu !== null && setze(neu)}
      disabled={aus}
      modal={false}
      id={id}
    >
      <Select.Trigger className={klassen(styles.feld, className)} aria-label={name} data-tipp={tipp}>
        <Select.Value
          className={klassen(styles.wert, !gewaehlt && styles.leer)}
          style={{ fontFamily: gewaehlt?.schrift }}
          placeholder={platzhalter}
        />
        <Icon bild={ChevronsUpDown} groesse={14} className={styles.pfeil} />
      </Select.Trigger>
      <Select.Portal>
        <Select.Positioner
          className={schwebend.lage}
          align="start"
          sideOffset={4}
          collisionPadding={8}
          alignItemWithTrigger={false}
        >
          <Select.Popup
            className={klassen(schwebend.flaeche, schwebend.liste, styles.liste)}
            finalFocus={rueckfokus}
          >
            {werte.map(({ wert: eigen, text, aus: ohne, tipp: eigenerTipp, gruppe, schrift }, i) => (
              <Fragment key={`${gruppe} ${eigen}`}>
                {gruppe && gruppe !== werte[i - 1]?.gruppe && <div className={styles.gruppe}>{gruppe}</div>}
                <Select.Item
                  value={eigen}
                  disabled={ohne}
                  className={klassen(schwebend.eintrag, styles.eintrag)}
                  style={{ fontFamily: schrift }}
                  data-tipp={eigenerTipp}
                >
                  <span className={styles.haken}>
                    <Select.ItemIndicator>
                      <Icon bild={Check} groesse={14} />
                    </Select.ItemIndicator>
                  </span>
                  <Select.ItemText>{text}</Select.ItemText>
                </Select.Item>
              </Fragment>
            ))}
          </Select.Popup>
        </Select.Positioner>
      </Select.Portal>
    </Select.Root>
  );
}
