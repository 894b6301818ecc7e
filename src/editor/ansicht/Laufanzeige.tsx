import { Fortschrittsbalken } from '../../ui/Fortschrittsbalken.tsx';
import { Kasten } from '../../ui/Kasten.tsx';
import { Knopf } from '../../ui/Knopf.tsx';
import type { Laufbild } from '../lauf/lauf.ts';
import styles from './Laufanzeige.module.css';

/** How far a tool's run is, and the way out: a long recording or a slow download would hold its dialog open. */
export function Laufanzeige({
  bild,
  rest,
}: {
  bild: Pick<Laufbild, 'text' | 'prozent' | 'lauf'>;
  rest?: string;
}) {
  return (
    <div className={styles.lauf}>
      <Fortschrittsbalken
        text={bild.text}
        anteil={bild.prozent === null ? null : bild.prozent / 100}
        rest={rest}
      />
      <Knopf onClick={bild.lauf?.abbrechen}>Stopp</Knopf>
    </div>
  );
}

/** Why a run has no result, or why it wasn't used. */
export const Lauffehler = ({ titel, text }: { titel?: string; text: string }) => (
  <Kasten art="fehler" titel={titel} className={styles.fehler}>
    <p>{text}</p>
  </Kasten>
);
