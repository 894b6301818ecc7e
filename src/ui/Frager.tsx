/*
 * Puts one question before the user and passes the reply to `onAntwort`. `Frager` owns the window,
 * its focus and the Escape key, while `Inhalt` holds the form with the typed text. Nothing here
 * closes the window by itself: it stays open until the owner sets `frage` to null. A text question
 * replies with the trimmed text or null, a yes/no question with true, false, or null when it is
 * dismissed.
 */
import { Dialog } from '@base-ui/react/dialog';
import { type FormEvent, useEffect, useRef, useState } from 'react';
import type { Frage, Frageantwort } from '../lib/fragen/frage.ts';
import styles from './Dialog.module.css';
import { Knopf } from './Knopf.tsx';
import { klassen } from './klassen.ts';
import { rueckfokus, useFokusende } from './rueckfokus.ts';
import { Textfeld } from './Textfeld.tsx';
import { useOhneVollbild } from './vollbild.ts';

interface FragerProps {
  frage: Frage | null;
  onAntwort: (antwort: Frageantwort) => void;
}

/** Shows the open question of the editor, over everything. */
export function Frager({ frage, onAntwort }: FragerProps) {
  // The words stay while the dialog fades out.
  const [letzte, setLetzte] = useState(frage);
  // Setting state during render makes React render again before it paints, and the comparison ends
  // that after one round. Null is skipped, so `letzte` keeps the last question after the answer.
  if (frage && frage !== letzte) setLetzte(frage);

  const offen = frage !== null;
  useOhneVollbild(offen);
  const fenster = useRef<HTMLDivElement>(null);
  useFokusende(offen, fenster);
  useEffect(() => {
    if (!offen) return;
    // Escape belongs to the question alone, before any menu, tool or other dialog hears of it.
    const taste = (ereignis: KeyboardEvent) => {
      if (ereignis.key !== 'Escape') return;
      ereignis.preventDefault();
      ereignis.stopImmediatePropagation();
      onAntwort(null);
    };
    // Capturing on the window runs this before handlers on elements further down. The cleanup has
    // to pass `true` as well, or the listener would stay and go on answering.
    window.addEventListener('keydown', taste, true);
    return () => window.removeEventListener('keydown', taste, true);
  }, [offen, onAntwort]);

  return (
    <Dialog.Root open={offen} onOpenChange={(auf) => !auf && onAntwort(null)}>
      <Dialog.Portal>
        <Dialog.Backdrop data-schleier className={klassen(styles.schleier, styles.frage)} forceRender />
        <Dialog.Popup
          ref={fenster}
          data-dialog
          className={klassen(styles.dialog, styles.frage)}
          style={{ width: 430 }}
          initialFocus={false}
          finalFocus={rueckfokus}
        >
          {letzte && <Inhalt key={letzte.id} frage={letzte} onAntwort={onAntwort} />}
        </Dialog.Popup>
      </Dialog.Portal>
    </Dialog.Root>
  );
}

function Inhalt({ frage, onAntwort }: { frage: Frage; onAntwort: (antwort: Frageantwort) => void }) {
  const istText = frage.art === 'text';
  // `vorgabe` is read only on mount. The key in `Frager` mounts a fresh form for each question id,
  // so no typed text carries over.
  const [eingabe, setEingabe] = useState(frage.vorgabe ?? '');
  // One ref for three possible targets, hence the joined type: the text field, the no button of a
  // dangerous question, or the yes button of any other.
  const vorn = useRef<HTMLInputElement & HTMLButtonElement>(null);

  // The popup has `initialFocus` off, so the focus is set here, shortly after mounting. The
  // cleanup drops it if the form goes away within those 30 ms.
  useEffect(() => {
    const uhr = setTimeout(() => {
      vorn.current?.focus();
      if (istText) vorn.current?.select();
    }, 30);
    return () => clearTimeout(uhr);
  }, [istText]);

  function bestaetigen(ereignis: FormEvent) {
    ereignis.preventDefault();
    // "  Intro " is answered as "Intro"; blank text gives no answer and leaves the question open.
    if (!istText) onAntwort(true);
    else if (eingabe.trim()) onAntwort(eingabe.trim());
  }

  return (
    <form onSubmit={bestaetigen}>
      <header className={styles.kopf}>
        <Dialog.Title className={styles.titel}>{frage.titel}</Dialog.Title>
      </header>
      {frage.text && <Dialog.Description className={styles.text}>{frage.text}</Dialog.Description>}
      {istText && (
        <div className={styles.inhalt}>
          <Textfeld
            ref={vorn}
            wert={eingabe}
            setze={setEingabe}
            name={frage.titel}
            placeholder={frage.platzhalter}
            className={styles.antwort}
          />
        </div>
      )}
      <footer className={styles.fuss}>
        <div className={styles.fussLinks} />
        {/* What destroys something is never just an Enter away. */}
        <Knopf
          ref={!istText && frage.gefahr ? vorn : undefined}
          groesse="gross"
          onClick={() => onAntwort(istText ? null : false)}
        >
          {frage.neinWort ?? 'Abbrechen'}
        </Knopf>
        <Knopf
          ref={!istText && !frage.gefahr ? vorn : undefined}
          type="submit"
          groesse="gross"
          art={frage.gefahr ? 'gefahr' : 'haupt'}
          disabled={istText && !eingabe.trim()}
        >
          {frage.jaWort ?? (istText ? 'Übernehmen' : 'Ja')}
        </Knopf>
      </footer>
    </form>
  );
}
