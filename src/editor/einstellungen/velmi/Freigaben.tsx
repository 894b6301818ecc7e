/*
 * Draws one switch for each kind of data in `SORTEN` and reports a change as a complete new
 * `KiFreigabe`. It keeps no state: the switches show what the caller passes in.
 */
import type { KiFreigabe } from '../../../lib/ki/typen.ts';
import { Schalter } from '../../../ui/Schalter.tsx';
import { Zeile, Zeilennotiz } from '../Zeile.tsx';
import styles from './Velmi.module.css';

/**
 * The id is the key that is read and written in `KiFreigabe`. A new key there gets no row by
 * itself; it needs an entry here.
 */
const SORTEN: readonly { id: keyof KiFreigabe; name: string; hinweis: string }[] = [
  { id: 'text', name: 'Text', hinweis: 'Skript, Untertitel, Satzvorschläge.' },
  {
    id: 'bilder',
    name: 'Einzelbilder',
    hinweis: 'Standbilder aus deinem Material, zum Beurteilen von Anwendungsszenen.',
  },
  {
    id: 'referenz',
    name: 'Referenzmaterial',
    hinweis: 'Fremde Beispielanzeigen, an denen du dich orientierst.',
  },
];

interface FreigabenProps {
  freigabe: KiFreigabe;
  /**
   * Gets all the permissions, not just the changed one: turning on `bilder` copies `text` and
   * `referenz` as they were.
   */
  setze: (freigabe: KiFreigabe) => void;
}

/** What may leave this machine, each by itself. */
export function Freigaben({ freigabe, setze }: FreigabenProps) {
  return (
    <>
      <h2 className={styles.ueberschrift}>Was mitgehen darf</h2>
      <Zeilennotiz>
        Einzeln freizugeben, einzeln abschaltbar. Bilder und Referenzmaterial sind <strong>aus</strong>, bis
        du sie einschaltest. Bisher verschickt Velmo nur Text: Diese beiden Schalter bewirken noch nichts.
      </Zeilennotiz>
      {SORTEN.map(({ id, name, hinweis }) => (
        <Zeile key={id} name={name} hinweis={hinweis}>
          <Schalter an={freigabe[id]} setze={(an) => setze({ ...freigabe, [id]: an })} name={name} />
        </Zeile>
      ))}
    </>
  );
}
