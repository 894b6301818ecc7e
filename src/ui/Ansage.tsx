import { useEffect, useState } from 'react';
import styles from './Ansage.module.css';

interface AnsageProps {
  /** Empty for silence. */
  text: string;
  /** Milliseconds for which it has to stay the same: nobody wants to hear each step of a way. */
  ruhe?: number;
}

/** Says something to those who only hear the page. */
export function Ansage({ text, ruhe = 100 }: AnsageProps) {
  // What stands there from the beginning is no news and would stay unheard.
  const [gesagt, setGesagt] = useState('');
  useEffect(() => {
    const warten = setTimeout(() => setGesagt(text), ruhe);
    return () => clearTimeout(warten);
  }, [text, ruhe]);
  return <output className={styles.ansage}>{gesagt}</output>;
}
