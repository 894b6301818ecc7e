/*
 * Collects colours from the monitor's picture and lets the user remove them again. The list
 * belongs to the parent, and each change passes a new array to `setze`. The pipette button flips
 * `wartet`; while it is true, an effect listens on the monitor's stage, and the next press there
 * reads a colour, appends it and ends the waiting. Escape or a second click on the button ends it
 * without a colour.
 */
import { Pipette } from 'lucide-react';
import { useEffect, useState } from 'react';
import { type Farbe, farbeAusHex } from '../../../lib/farbe/farbe.ts';
import { Hinweis } from '../../../ui/Hinweis.tsx';
import { Knopf } from '../../../ui/Knopf.tsx';
import { farbeAnStelle } from '../../../zeichnen/farbprobe.ts';
import { editorStore } from '../../store/store.ts';
import styles from './FarbWerkzeuge.module.css';

/**
 * The tooltip of the full list and its number word must change together with this.
 */
const SCHUTZFARBEN_MAX = 4;

/**
 * The canvas is rendered elsewhere, so it is looked up in the document; null when there is none.
 */
const leinwandSuchen = () => document.querySelector<HTMLCanvasElement>('[data-monitorbuehne] canvas');

/** Colour of the monitor's picture under the pointer; null beside it. */
function farbeAusCanvas(leinwand: HTMLCanvasElement, { clientX, clientY }: MouseEvent): Farbe | null {
  const { x, y, width, height } = leinwand.getBoundingClientRect();
  // Turns the pointer into fractions of the displayed area, because the canvas may be shown at
  // another size than its pixel grid. With a canvas 1920 wide, shown 960 wide from x 100, a click
  // at 580 gives u = 0.5 and pixel position 0.5 * 1919 = 959.5.
  const [u, v] = [(clientX - x) / width, (clientY - y) / height];
  // Written as a negation so that NaN is rejected too, which 0 / 0 gives for a canvas without
  // extent.
  if (!(u >= 0 && u <= 1 && v >= 0 && v <= 1)) return null;
  // Minus 1 because pixels count from 0: u = 1 hits the last column, not the one beyond it.
  const hex = farbeAnStelle(leinwand, u * (leinwand.width - 1), v * (leinwand.height - 1));
  return hex ? farbeAusHex(hex) : null;
}

/**
 * Scales parts from 0 to 1 up to 255, so 0.5 becomes 128. The text serves messages, labels and the
 * CSS colour.
 */
const alsRgb = (farbe: Farbe) => farbe.map((wert) => Math.round(255 * wert)).join(', ');

interface SchutzfarbenProps {
  farben: readonly Farbe[];
  setze: (farben: readonly Farbe[]) => void;
}

/** Colours of products that no computed correction may change. */
export function Schutzfarben({ farben, setze }: SchutzfarbenProps) {
  const [wartet, setWartet] = useState(false);
  const { setStatus, setFehler } = editorStore.getState();
  const voll = farben.length >= SCHUTZFARBEN_MAX;

  // The next click on the picture brings the colour, whatever lies over it.
  useEffect(() => {
    const leinwand = leinwandSuchen();
    const buehne = leinwand?.closest<HTMLElement>('[data-monitorbuehne]');
    if (!wartet || !leinwand || !buehne) return;
    // One controller for both listeners: a single `abort` in the cleanup removes them together.
    const ende = new AbortController();
    const nehmen = (klick: PointerEvent) => {
      klick.preventDefault();
      klick.stopPropagation();
      // Waiting ends before the colour is read, so a click beside the picture also uses up the
      // attempt.
      setWartet(false);
      const farbe = farbeAusCanvas(leinwand, klick);
      if (!farbe) return setFehler('An der Stelle ließ sich keine Farbe lesen.');
      // Appends to the list this effect closed over. That is why `farben` is among the
      // dependencies: a changed list sets the listeners up again with the current one.
      setze([...farben, farbe]);
      setStatus(`Farbe geschützt: ${alsRgb(farbe)}.`);
    };
    // In the capture phase the stage gets the press before the elements inside it, and
    // `stopPropagation` then keeps it from them.
    buehne.addEventListener('pointerdown', nehmen, { capture: true, signal: ende.signal });
    const taste = (druck: KeyboardEvent) => {
      if (druck.key !== 'Escape') return;
      // Keeps this Escape from handlers deeper in the page, so it only ends the pipette.
      druck.stopPropagation();
      setWartet(false);
    };
    window.addEventListener('keydown', taste, { capture: true, signal: ende.signal });
    buehne.dataset.pipette = '';
    // Also runs when the component unmounts while waiting, so neither listeners nor the mark on
    // the stage stay behind.
    return () => {
      ende.abort();
      delete buehne.dataset.pipette;
    };
  }, [wartet, farben, setze, setStatus, setFehler]);

  function pipette() {
    // The canvas is needed only for switching on; switching off works without a preview.
    if (!wartet && !leinwandSuchen())
      return setFehler('Keine Vorschau da, aus der sich eine Farbe lesen ließe.');
    setWartet(!wartet);
    setStatus(wartet ? 'Pipette aus.' : 'Jetzt im Bild auf die Produktfarbe klicken.');
  }

  return (
    <section className={styles.gruppe}>
      <h3>Produktfarben schützen</h3>
      <div className={styles.farben}>
        {farben.map((farbe, i) => (
          <button
            // biome-ignore lint/suspicious/noArrayIndexKey: two of them may be the same
            key={i}
            type="button"
            aria-label={`Farbe ${alsRgb(farbe)} entfernen`}
            data-tipp="Entfernen"
            style={{ background: `rgb(${alsRgb(farbe)})` }}
            onClick={() => setze(farben.toSpliced(i, 1))}
          />
        ))}
        <Knopf
          groesse="klein"
          icon={Pipette}
          aktiv={wartet}
          disabled={voll}
          tipp={voll ? 'Mehr als vier Farben lassen sich nicht schützen.' : undefined}
          onClick={pipette}
        >
          {wartet ? 'Im Bild klicken…' : '+ Farbe aus dem Bild'}
        </Knopf>
      </div>
      {farben.length > 0 && (
        <Knopf art="still" groesse="klein" className={styles.alle} onClick={() => setze([])}>
          Alle Schutzfarben entfernen
        </Knopf>
      )}
      <Hinweis>
        Geschützte Farben dürfen sich durch die automatische Korrektur um höchstens 2 % verschieben.
        Nötigenfalls wirkt die Korrektur dann schwächer.
      </Hinweis>
    </section>
  );
}
