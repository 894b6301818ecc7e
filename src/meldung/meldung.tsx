/*
 * Draws one message from what the host page has put on `window.meldung` and sends back the number
 * of the chosen button. Once laid out, it reports its height so that the window can be shown at
 * that size. Without that object or the root element nothing is rendered.
 */
import '../ui/tokens.css';
import { CircleHelp, CircleX, TriangleAlert, X } from 'lucide-react';
import { useLayoutEffect, useRef } from 'react';
import { createRoot } from 'react-dom/client';
import type { Meldung } from '../lib/leitung/meldung.ts';
import { Icon } from '../ui/Icon.tsx';
import { IconKnopf, Knopf } from '../ui/Knopf.tsx';
import styles from './meldung.module.css';

declare global {
  interface Window {
    meldung?: {
      inhalt: Meldung;
      /** The window has no frame of the system. */
      rahmenlos: boolean;
      /** Shows the window with this height. */
      bereit(hoehe: number): void;
      /**
       * Takes the button's index in `knoepfe`; Escape and the close button send `abbruch`.
       */
      antworten(knopf: number): void;
    };
  }
}

/**
 * Keyed by the message's `art`, which also picks the icon's style class.
 */
const BILDER = { frage: CircleHelp, warnung: TriangleAlert, fehler: CircleX };

function Fenster({ inhalt, rahmenlos, bereit, antworten }: NonNullable<Window['meldung']>) {
  const { art, titel, text, detail, knoepfe, vorgabe, abbruch } = inhalt;
  const fenster = useRef<HTMLElement>(null);

  useLayoutEffect(() => {
    // Fonts can change how the text wraps, so the height is measured only once they are ready.
    void document.fonts.ready.then(() => bereit(fenster.current?.offsetHeight ?? 0));
    const taste = ({ key }: KeyboardEvent) => key === 'Escape' && antworten(abbruch);
    window.addEventListener('keydown', taste);
    return () => window.removeEventListener('keydown', taste);
  }, [bereit, antworten, abbruch]);

  // A warning that begins on its way out guards something that can be lost.
  const knopfart = (nr: number) => {
    // With `abbruch` as the default, a warning marks each other button as dangerous; other kinds
    // leave all of them plain.
    if (vorgabe === abbruch) return art === 'warnung' && nr !== abbruch ? 'gefahr' : 'normal';
    return nr === vorgabe ? 'haupt' : 'normal';
  };

  return (
    <main ref={fenster} className={styles.fenster} role="alertdialog" aria-labelledby="text">
      {rahmenlos && (
        <header className={styles.kopf} data-fensterzug>
          <h1>{titel}</h1>
          <IconKnopf icon={X} tipp="Schließen" groesse="klein" onClick={() => antworten(abbruch)} />
        </header>
      )}
      <div className={styles.inhalt}>
        <span className={styles[art]}>
          <Icon bild={BILDER[art]} groesse={24} />
        </span>
        <div className={styles.worte}>
          <p id="text" className={styles.text}>
            {text}
          </p>
          {detail && <p className={styles.detail}>{detail}</p>}
        </div>
      </div>
      <footer className={styles.fuss}>
        {knoepfe.map((wort, nr) => (
          <Knopf
            key={wort}
            groesse="gross"
            art={knopfart(nr)}
            autoFocus={nr === vorgabe}
            onClick={() => antworten(nr)}
          >
            {wort}
          </Knopf>
        ))}
      </footer>
    </main>
  );
}

const wurzel = document.getElementById('root');
if (wurzel && window.meldung) {
  document.title = window.meldung.inhalt.titel;
  // Spreading takes `bereit` and `antworten` off their object, so they have to work without
  // `this`.
  createRoot(wurzel).render(<Fenster {...window.meldung} />);
}
