import { Eye, EyeOff } from 'lucide-react';
import { useEffect, useRef, useState } from 'react';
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
  const rahmen = useRef<HTMLDivElement>(null);
  const schluessel = text.trim();
  const bereit = !aus && schluessel.length >= KLEINSTE_LAENGE;

  async function abgeben() {
    if (bereit && (await eintragen(schluessel))) setText('');
  }

  // Who goes on to something else, such as a report with a picture of the window, leaves no readable key behind.
  useEffect(() => {
    if (!sichtbar) return;
    const anderswo = ({ target }: Event) => {
      if (!rahmen.current?.contains(target as Node)) setSichtbar(false);
    };
    const ereignisse = ['pointerdown', 'focusin'];
    for (const name of ereignisse) document.addEventListener(name, anderswo, true);
    return () => {
      for (const name of ereignisse) document.removeEventListener(name, anderswo, true);
    };
  }, [sichtbar]);

  return (
    <div className={styles.schluessel} ref={rahmen}>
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
