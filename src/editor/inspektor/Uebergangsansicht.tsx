/*
 * Edits one transition: its duration by quick choices or a slider, its kind by a list, and its
 * removal by a button. Nothing is kept locally. Each control sends a patch with the transition's
 * id to the store, and the values on display come from the prop.
 */
import { Trash2 } from 'lucide-react';
import type { Uebergang } from '../../lib/projekt/typen.ts';
import { UEBERGAENGE, uebergangsLabel } from '../../lib/uebergaenge/tabelle.ts';
import { Auswahl } from '../../ui/Auswahl.tsx';
import { Feldzeile } from '../../ui/Feldzeile.tsx';
import { Knopf } from '../../ui/Knopf.tsx';
import { klassen } from '../../ui/klassen.ts';
import { ReglerZeile } from '../../ui/ReglerZeile.tsx';
import { Segmente } from '../../ui/Segmente.tsx';
import { zahlform } from '../../ui/wertform.ts';
import { editorStore } from '../store/store.ts';
import styles from './Inspektor.module.css';
import { Kopf } from './Kopf.tsx';

/**
 * The values are strings, so they are converted with Number both for comparing and for storing.
 */
const DAUERN = [
  { wert: '0.25', text: '0,25 s' },
  { wert: '0.5', text: '0,5 s' },
  { wert: '1', text: '1 s' },
];
const DAUER = zahlform({ stellen: 2, einheit: ' s' });

/**
 * Built once on loading, so the component must not change it. For a kind that isn't listed it
 * makes a longer copy instead.
 */
const ARTEN = UEBERGAENGE.map(({ type, label }) => ({ wert: type, text: label }));

/** How a transition looks and how long it takes. */
export function Uebergangsansicht({ uebergang: { id, type, duration } }: { uebergang: Uebergang }) {
  // Read without subscribing, because only the actions are needed here and no state.
  const { patchTransition, removeTransition } = editorStore.getState();
  const name = uebergangsLabel(type);
  // An own transition, and what other parts of the program write, aren't offered by the list.
  const arten = ARTEN.some(({ wert }) => wert === type) ? ARTEN : [...ARTEN, { wert: type, text: name }];
  // Segments and slider set the same duration. A segment lights up when it lies within 0.01 s of
  // it, which absorbs rounding but is less than the slider's step of 0.05: at 0.5 the middle one
  // is chosen, at 0.55 none is.
  return (
    <>
      <Kopf farbe="var(--akzent)" titel={`Übergang · ${name}`} zusatz={`${duration.toFixed(2)} s`} />
      <div className={klassen(styles.inhalt, styles.ohneRand)}>
        <div className={styles.gruppe}>
          <Segmente
            name="Dauer"
            breit
            werte={DAUERN}
            wert={DAUERN.find(({ wert }) => Math.abs(Number(wert) - duration) < 0.01)?.wert ?? ''}
            setze={(wert) => patchTransition(id, { duration: Number(wert) })}
          />
          <ReglerZeile
            name="Dauer"
            wert={duration}
            min={0.1}
            max={3}
            schritt={0.05}
            form={DAUER}
            setze={(dauer) => patchTransition(id, { duration: dauer })}
          />
          <Feldzeile name="Art">
            <Auswahl
              name="Art"
              className={styles.breit}
              werte={arten}
              wert={type}
              setze={(neu) => patchTransition(id, { type: neu })}
            />
          </Feldzeile>
          <Knopf icon={Trash2} className={styles.knopf} onClick={() => removeTransition(id)}>
            Übergang entfernen
          </Knopf>
        </div>
      </div>
    </>
  );
}
