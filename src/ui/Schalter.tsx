import { Checkbox } from '@base-ui/react/checkbox';
import { Switch } from '@base-ui/react/switch';
import { Check } from 'lucide-react';
import type { ReactNode } from 'react';
import { Icon } from './Icon.tsx';
import { klassen } from './klassen.ts';
import styles from './Schalter.module.css';

interface SchalterProps {
  an: boolean;
  setze: (an: boolean) => void;
  aus?: boolean;
  /** Names it where no words stand beside it. */
  name?: string;
  tipp?: string;
  className?: string;
  children?: ReactNode;
}

/** Switches something on or off at once. */
export function Schalter({ an, setze, aus, name, tipp, className, children }: SchalterProps) {
  return (
    // biome-ignore lint/a11y/noLabelWithoutControl: the switch inside is one
    <label className={klassen(styles.zeile, className)} data-tipp={tipp}>
      <Switch.Root
        className={styles.schalter}
        checked={an}
        onCheckedChange={setze}
        disabled={aus}
        aria-label={name}
      >
        <Switch.Thumb className={styles.griff} />
      </Switch.Root>
      {children}
    </label>
  );
}

/** Marks one of several things, such as the rows of a list or the terms of a form. */
export function Haken({ an, setze, aus, name, tipp, className, children }: SchalterProps) {
  return (
    // biome-ignore lint/a11y/noLabelWithoutControl: the checkbox inside is one
    <label className={klassen(styles.zeile, className)} data-tipp={tipp}>
      <Checkbox.Root
        className={styles.haken}
        checked={an}
        onCheckedChange={setze}
        disabled={aus}
        aria-label={name}
      >
        <Checkbox.Indicator className={styles.zeichen}>
          <Icon bild={Check} groesse={14} />
        </Checkbox.Indicator>
      </Checkbox.Root>
      {children}
    </label>
  );
}
