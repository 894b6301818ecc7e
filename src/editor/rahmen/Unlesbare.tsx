/*
 * Shows how many files the last import could not read, and in a popover their names grouped by
 * reason. The store keeps the list with the mark of a project, and the notice shows only while
 * that project is open.
 */
import { Popover as Basis } from '@base-ui/react/popover';
import { useStore } from 'zustand';
import { mitWort } from '../../lib/anzeige/zahlen.ts';
import { Knopf } from '../../ui/Knopf.tsx';
import { Popover } from '../../ui/Popover.tsx';
import { unlesbareStore } from '../medien/unlesbare.ts';
import { useEditor } from '../store/useEditor.ts';
import styles from './Statusleiste.module.css';

/**
 * Clears only the mark, since setState merges: the reasons stay in the store, but the notice no
 * longer matches the open project.
 */
const gesehen = () => unlesbareStore.setState({ marke: null });

/** Tells which files of the last import are missing, long after the status line has gone on. */
export function Unlesbare() {
  const { marke, gruende } = useStore(unlesbareStore);
  const offen = useEditor(({ projektMarke }) => projektMarke === marke);
  if (!offen) return null;
  // Counts names, not reasons: one reason with two files and another with one give 3.
  const anzahl = [...gruende.values()].flat().length;
  return (
    <span className={styles.meldung}>
      <span className={styles.warnung}>{mitWort(anzahl, 'Datei', 'Dateien')} nicht gelesen</span>
      <Popover
        seite="top"
        ausrichtung="end"
        breite={340}
        titel="Nicht importiert"
        knopf={<Knopf groesse="klein">Ansehen</Knopf>}
      >
        <ul className={styles.unlesbare}>
          {[...gruende].map(([grund, namen]) => (
            <li key={grund}>
              {namen.map((name) => (
                <p key={name}>{name}</p>
              ))}
              <small>{grund}</small>
            </li>
          ))}
        </ul>
        <Basis.Close render={<Knopf>Verstanden</Knopf>} onClick={gesehen} />
      </Popover>
    </span>
  );
}
