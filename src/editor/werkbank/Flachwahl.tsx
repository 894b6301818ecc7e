/*
 * Renders a switch whose value is derived from the two column flags in the store and not kept
 * here; a choice goes back through `alleinZeigen`.
 */
import { Segmente } from '../../ui/Segmente.tsx';
import { alleinZeigen, spalteZu } from '../ansicht/spalten.ts';
import { useEditor } from '../store/useEditor.ts';
import styles from './Werkbank.module.css';

const AREALE = [
  { wert: 'zuLib', text: 'Medien' },
  { wert: 'bild', text: 'Monitor' },
  { wert: 'zuInsp', text: 'Inspektor' },
] as const;

/** Chooses what stands beside the timeline on a screen too low for one above the other. */
export function Flachwahl() {
  const medienZu = useEditor(spalteZu('zuLib'));
  const inspektorZu = useEditor(spalteZu('zuInsp'));
  // With both columns open the media win; with both closed `bild` counts as chosen, and choosing
  // it is passed on as null.
  const offen = medienZu ? (inspektorZu ? 'bild' : 'zuInsp') : 'zuLib';
  return (
    <div className={styles.flachwahl}>
      <Segmente
        name="Neben der Timeline"
        werte={AREALE}
        wert={offen}
        setze={(wert) => alleinZeigen(wert === 'bild' ? null : wert)}
      />
    </div>
  );
}
