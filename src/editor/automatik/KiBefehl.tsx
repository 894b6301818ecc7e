/*
 * Turns a typed sentence into a list of steps, shows them as they are understood while typing, and
 * carries them out on submit. The plan comes from kiBefehlPlanen, the progress from the
 * befehlslauf store and the outcome of single steps from befehlsprotokoll. Example sentences fill
 * the field without starting anything. When the run calls back, this dialog closes and may give
 * way to another one.
 */
import { Check, Sparkles, X } from 'lucide-react';
import { useEffect, useState } from 'react';
import { useStore } from 'zustand';
import { KIBEFEHL_BEISPIELE, kiBefehlPlanen } from '../../lib/kibefehl/planen.ts';
import { Chip } from '../../ui/Chip.tsx';
import { Dialog } from '../../ui/Dialog.tsx';
import { Hinweis } from '../../ui/Hinweis.tsx';
import { Icon } from '../../ui/Icon.tsx';
import { Knopf } from '../../ui/Knopf.tsx';
import { Textfeld } from '../../ui/Textfeld.tsx';
import { Laufanzeige } from '../ansicht/Laufanzeige.tsx';
import type { DialogProps } from '../dialoge.ts';
import { anhalten } from '../wiedergabe/spieler.ts';
import styles from './KiBefehl.module.css';
import { befehlAusfuehren, befehlslauf, befehlsprotokoll } from './kibefehl.ts';

/** Does what a typed sentence asks for. */
export default function KiBefehl({ onClose, zeigen }: DialogProps) {
  const [satz, setSatz] = useState('');
  const bild = useStore(befehlslauf);
  const zeilen = useStore(befehlsprotokoll);
  // Planned anew on each render, so the steps shown as understood are the same ones that
  // ausfuehren passes on. Their names serve as React keys, here and in the log, and so have to
  // differ within one plan.
  const schritte = kiBefehlPlanen(satz);
  const laeuft = bild.phase === 'laeuft';
  useEffect(() => {
    // A run that is still going keeps its progress and its log when the dialog is opened again.
    // Otherwise both stores start empty.
    if (befehlslauf.getState().phase === 'laeuft') return;
    befehlslauf.setState(befehlslauf.getInitialState(), true);
    // The true is needed: without it zustand merges the new state into a plain object, and the log
    // would no longer be an array.
    befehlsprotokoll.setState([], true);
  }, []);

  function ausfuehren() {
    // The same condition that turns the button off, kept here so that no other way of submitting
    // the form starts an empty plan or a second run.
    if (!schritte.length || laeuft) return;
    anhalten();
    // The promise is not awaited; what happens on the way shows through the stores. The callback
    // closes this dialog first and only then shows the next one, if a name for it was given.
    void befehlAusfuehren(schritte, (dialog) => {
      onClose();
      if (dialog) zeigen(dialog);
    });
  }

  return (
    <Dialog titel="KI-Befehl" breite={600} fest={laeuft} onClose={onClose}>
      <form
        className={styles.eingabe}
        onSubmit={(ereignis) => {
          // Without this the browser would send the form itself and load the page anew.
          ereignis.preventDefault();
          ausfuehren();
        }}
      >
        <Textfeld
          icon={Sparkles}
          name="Was soll passieren?"
          className={styles.feld}
          autoFocus
          disabled={laeuft}
          placeholder="Was soll passieren? z. B. „Entferne alle Pausen und mach es 9:16“"
          wert={satz}
          setze={setSatz}
        />
        <Knopf type="submit" groesse="gross" art="haupt" disabled={!schritte.length || laeuft}>
          {laeuft ? 'Läuft…' : 'Ausführen'}
        </Knopf>
      </form>

      {satz.trim() ? (
        <p className={styles.plan}>
          {schritte.length ? (
            <>
              Verstanden:{' '}
              {schritte.map(({ name }) => (
                <span key={name} className={styles.schritt}>
                  {name}
                </span>
              ))}
            </>
          ) : (
            'Das kann ich noch nicht umsetzen. Versuch es mit einem der Beispiele.'
          )}
        </p>
      ) : null}
      {!satz.trim() || (!schritte.length && !laeuft) ? (
        <div className={styles.beispiele}>
          {KIBEFEHL_BEISPIELE.map((beispiel) => (
            <Chip key={beispiel} onClick={() => setSatz(beispiel)}>
              {beispiel}
            </Chip>
          ))}
        </div>
      ) : null}

      {laeuft && <Laufanzeige bild={bild} />}
      {zeilen.length > 0 && (
        <ul className={styles.protokoll} aria-live="polite">
          {zeilen.map(({ name, gelungen, text }) => (
            <li key={name} data-gelungen={gelungen}>
              <Icon bild={gelungen ? Check : X} groesse={14} />
              <span>
                {name}: {text}
              </span>
            </li>
          ))}
        </ul>
      )}
      {bild.fehler && <Hinweis art="fehler">{bild.fehler}</Hinweis>}
      <div className={styles.notiz}>
        <Hinweis>
          Bezieht sich auf die ausgewählten Clips, sonst auf alle. Läuft auf deinem Rechner. Jeder Schritt
          lässt sich mit Strg+Z zurücknehmen.
        </Hinweis>
      </div>
    </Dialog>
  );
}
