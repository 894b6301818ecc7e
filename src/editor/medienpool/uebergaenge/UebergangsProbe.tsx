import { useEffect, useRef } from 'react';
import { maskenHintergrund } from '../../../lib/uebergaenge/masken.ts';
import type { Uebergangszeile } from '../../../lib/uebergaenge/tabelle.ts';
import { uebergangZeichnen } from '../../../zeichnen/uebergang/uebergang.ts';
import { editorStore } from '../../store/store.ts';
import styles from './UebergangsProbe.module.css';

const BREITE = 160;
const HOEHE = 100;
/** Where a tile at rest stands: both pictures are to be seen. Some kinds show neither half way. */
const RUHE = 0.42;
const FRUEHE_RUHE = new Map([
  ['circlecrop', 0.15],
  ['rectcrop', 0.15],
  ['zoomin', 0.25],
]);
const LAUF_MS = 1100;
const PAUSE_MS = 400;

/** The picture before the cut, and the one after it. */
const ABEND = ['#f2b880', '#7a4f7d', '#2b2f5c'];
const WIESE = ['#d8efe6', '#58a58f', '#1f4f57'];

function landschaft([oben, mitte, unten]: string[], hang: number) {
  return (stift: CanvasRenderingContext2D) => {
    stift.fillStyle = oben!;
    stift.fillRect(0, 0, BREITE, HOEHE);
    for (const [farbe, hoehe] of [
      [mitte!, 0.42],
      [unten!, 0.7],
    ] as const) {
      stift.fillStyle = farbe;
      stift.beginPath();
      stift.moveTo(0, HOEHE);
      stift.lineTo(0, HOEHE * (hoehe + hang));
      stift.lineTo(BREITE * (0.5 + 2 * hang), HOEHE * (hoehe - 0.12));
      stift.lineTo(BREITE, HOEHE * (hoehe - hang));
      stift.lineTo(BREITE, HOEHE);
      stift.fill();
    }
  };
}

const VORHER = landschaft(ABEND, 0.1);
const NACHHER = landschaft(WIESE, -0.08);

/** A transition as the monitor draws it: half way at rest, from one end to the other under the pointer. */
export function UebergangsProbe({ zeile: { type, mask } }: { zeile: Uebergangszeile }) {
  const leinwand = useRef<HTMLCanvasElement>(null);

  useEffect(() => {
    const flaeche = leinwand.current;
    const stift = flaeche?.getContext('2d');
    if (!flaeche || !stift) return;
    const zeichnen = (p: number) => {
      stift.clearRect(0, 0, BREITE, HOEHE);
      uebergangZeichnen(stift, type, p, BREITE, HOEHE, VORHER, NACHHER);
    };
    const ruhe = FRUEHE_RUHE.get(type) ?? RUHE;
    let bild = 0;
    const laufen = () => {
      if (matchMedia('(prefers-reduced-motion: reduce)').matches) return;
      const anfang = performance.now();
      const weiter = (jetzt: number) => {
        // The film needs the graphics card for itself.
        if (editorStore.getState().playing) return;
        zeichnen(Math.min(1, ((jetzt - anfang) % (LAUF_MS + PAUSE_MS)) / LAUF_MS));
        bild = requestAnimationFrame(weiter);
      };
      cancelAnimationFrame(bild);
      bild = requestAnimationFrame(weiter);
    };
    const ruhen = () => {
      cancelAnimationFrame(bild);
      zeichnen(ruhe);
    };
    // One after another: each kind has a program of its own for the graphics card.
    const warten = requestIdleCallback(() => zeichnen(ruhe));
    flaeche.addEventListener('pointerenter', laufen);
    flaeche.addEventListener('pointerleave', ruhen);
    return () => {
      cancelIdleCallback(warten);
      cancelAnimationFrame(bild);
      flaeche.removeEventListener('pointerenter', laufen);
      flaeche.removeEventListener('pointerleave', ruhen);
    };
  }, [type]);

  return (
    <span className={styles.probe} style={{ backgroundImage: maskenHintergrund(mask) }}>
      <canvas ref={leinwand} width={BREITE} height={HOEHE} />
    </span>
  );
}
