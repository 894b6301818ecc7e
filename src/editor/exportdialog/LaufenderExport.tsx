/*
 * Draws an export that is running, with its bar, times and phases, and one that has finished, with
 * its path. Each component takes the variant of `Exportlauf` that its `art` picks out, and neither
 * steers the export. Progress comes in from outside; just the clock ticks here, so the elapsed
 * time moves on even while no progress is reported.
 */
import { Check } from 'lucide-react';
import { useEffect, useState } from 'react';
import { exportPhasenWorte, minutenText, restText, zeitenText } from '../../lib/export/worte.ts';
import { Icon } from '../../ui/Icon.tsx';
import styles from './LaufenderExport.module.css';
import type { Exportlauf } from './useExportlauf.ts';

/** What the page does first has no name among the host's phases. */
const PHASEN = [undefined, 'vorbereiten', 'aufbauen', 'rechnen'] as const;

/** Seconds since a time, counted while it shows. */
function useSekunden(seit: number): number {
  // Passes the function itself, so React calls it for the first value and not on each render.
  const [jetzt, setJetzt] = useState(Date.now);
  useEffect(() => {
    const uhr = setInterval(() => setJetzt(Date.now()), 1000);
    // Without this the interval would go on after the view has gone.
    return () => clearInterval(uhr);
  }, []);
  // `jetzt` can be older than `seit`, which would give a negative time; that is cut to 0. A
  // difference of 5500 ms gives 5.5.
  return Math.max(0, (jetzt - seit) / 1000);
}

/** The running export: what it does, how far it is, and how long it still takes. */
export function LaufenderExport({ lauf }: { lauf: Extract<Exportlauf, { art: 'laeuft' }> }) {
  const { text, prozent, phase, zeiten, beginn } = lauf;
  const sekunden = useSekunden(beginn);
  // Before a phase is reported it is `undefined`, which `indexOf` finds at 0, so the first row is
  // the running one. 'rechnen' gives 3. 'fertig' is not in the list and gets 4, past the last row,
  // so all four are ticked.
  const stelle = phase === 'fertig' ? PHASEN.length : PHASEN.indexOf(phase);
  const rest = phase === 'rechnen' && zeiten ? restText(prozent, zeiten.rechnen / 1000) : '';
  // Empty parts drop out, so no separator is left without words beside it.
  const worte = [text || 'Wird vorbereitet…', `Zeit ${minutenText(sekunden)}`, rest].filter(Boolean);
  return (
    <section className={styles.verlauf} aria-label="Export">
      <div className={styles.titel}>
        <span className={styles.worte}>{worte.join(' · ')}</span>
        <span className={styles.prozent}>{Math.floor(prozent)} %</span>
      </div>
      <div
        className={styles.spur}
        role="progressbar"
        aria-label="Export"
        aria-valuenow={Math.floor(prozent)}
        aria-valuetext={worte.join(', ')}
      >
        <span className={styles.balken} style={{ width: `${prozent}%` }} />
      </div>
      <ol className={styles.phasen}>
        {PHASEN.map((eine, i) => (
          <li key={eine ?? 'titel'} data-stand={i < stelle ? 'fertig' : i === stelle ? 'laeuft' : undefined}>
            <span className={styles.punkt}>{i < stelle && <Icon bild={Check} groesse={14} />}</span>
            {eine ? exportPhasenWorte[eine] : 'Titel zeichnen'}
          </li>
        ))}
      </ol>
    </section>
  );
}

/** The finished export, and where it lies. */
export function Fertig({ lauf }: { lauf: Extract<Exportlauf, { art: 'fertig' }> }) {
  // `text` joins the export's hint and the subtitles that could not be saved, and is empty when
  // there is neither.
  const { pfad, text, zeiten } = lauf;
  return (
    <section className={styles.fertig} role="status">
      <span className={styles.haken}>
        <Icon bild={Check} groesse={24} />
      </span>
      <strong>Fertig — gespeichert unter</strong>
      <p className={styles.pfad}>{pfad}</p>
      {text && <p className={styles.worte}>{text}</p>}
      {zeiten && (
        <p className={styles.zeiten} data-tipp="Woran die Zeit ging">
          {zeitenText(zeiten)}
        </p>
      )}
    </section>
  );
}
