import { useState } from 'react';
import { Textfeld } from '../../ui/Textfeld.tsx';
import { einstellungenSchreiben, einstellungsStore } from '../programm/einstellungsstand.ts';
import { gesichert } from '../programm/gesichert.ts';
import styles from './Updates.module.css';

type Quelle = 'ghRepo' | 'updateQuelle';

const gespeichert = (schluessel: Quelle) => einstellungsStore.getState()?.[schluessel] ?? '';

/** Where updates come from: what stands in the field, and the field, which keeps its text when one leaves it. */
export function useQuelle(schluessel: Quelle) {
  const [text, setText] = useState(() => gespeichert(schluessel));
  const sichern = () => {
    if (text !== gespeichert(schluessel)) void gesichert(einstellungenSchreiben({ [schluessel]: text }));
  };
  return { text, feld: { wert: text, setze: setText, sichern } };
}

type QuellenfeldProps = ReturnType<typeof useQuelle>['feld'] & {
  name: string;
  placeholder: string;
  /** Looks there, as the button beside it does. */
  aufEnter: () => void;
};

/** The field of a source. */
export const Quellenfeld = ({ sichern, aufEnter, ...feld }: QuellenfeldProps) => (
  <fieldset onBlur={sichern} className={styles.feld}>
    <Textfeld {...feld} onKeyDown={({ key }) => key === 'Enter' && aufEnter()} />
  </fieldset>
);
