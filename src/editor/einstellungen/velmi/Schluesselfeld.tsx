import { Eye, EyeOff } from 'lucide-react';
import { type FocusEvent, useState } from 'react';
import { SCHLUESSEL_ANFANG } from '../../../lib/ki/dienst.ts';
import { IconKnopf, Knopf } from '../../../ui/Knopf.tsx';
import { Textfeld } from '../../../ui/Textfeld.tsx';
import styles from './Velmi.module.css';

const KLEINSTE_LAENGE = 20;

interface SchluesselfeldProps {
  id: string;
  aus: boolean;
  /** Tells whether the key was taken. */
  eintragen: (schluessel: string) => Promise<boolean>;
}

/** Takes an access key. What is typed lives here alone, and goes with the field. */
export function Schluesselfeld({ id, aus, eintragen }: SchluesselfeldProps) {
  const [text, setText] = useState('');
  const [sichtbar, setSichtbar] = useState(false);
  const schluessel = text.trim();
  const bereit = !aus && schluessel.length >= KLEINSTE_LAENGE;

  async function abgeben() {
    if (bereit && (await eintragen(schluessel))) setText('');
  }

  /** Who goes on to something else, such as a report with a picture of the window, leaves no readable key behind. */
  function verlassen({ currentTarget, relatedTarget }: FocusEvent) {
    if (!currentTarget.contains(relatedTarget)) setSichtbar(false);
  }

  return (
    // biome-ignore lint/a11y/noStaticElementInteractions: watches the focus of the field and its buttons
    <div className={styles.schluessel} onBlur={verlassen}>
      <Textfeld
        id={id}
        type={sichtbar ? 'text' : 'password'}
        className={styles.eingabe}
        wert={text}
        setze={setText}
        placeholder={`${SCHLUESSEL_ANFANG}…`}
        onKeyDown={(taste) => taste.key === 'Enter' && void abgeben()}
      />
      <IconKnopf
        icon={sichtbar ? EyeOff : Eye}
        tipp="Anzeigen"
        aktiv={sichtbar}
        onClick={() => setSichtbar(!sichtbar)}
      />
      <Knopf disabled={!bereit} onClick={() => void abgeben()}>
        Eintragen
      </Knopf>
    </div>
  );
}
