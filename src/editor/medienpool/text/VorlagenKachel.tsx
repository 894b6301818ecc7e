/*
 * Shows one text template as a draggable tile with a drawn preview, a tooltip and, for subtitle
 * templates, a contrast badge. The preview is painted into the canvas by an effect, outside
 * React's rendering, and again when fonts change. Badge and legibility are computed during the
 * render from the same template and project size. Choosing and deleting are left to the callbacks
 * of the parent.
 */
import { X } from 'lucide-react';
import { useEffect, useRef } from 'react';
import { lesbarkeit, lesbarkeitText } from '../../../lib/text/lesbarkeit.ts';
import { taugtAlsUntertitel } from '../../../lib/textvorlagen/untertitel.ts';
import { type Textvorlage, vorlageStil } from '../../../lib/textvorlagen/vorlage.ts';
import { Bildkachel } from '../../../ui/Bildkachel.tsx';
import { aufAenderung } from '../../schriften/schriften.ts';
import { ziehenStarten } from '../../ziehen/halter.ts';
import type { Vorlagenansicht } from './ansicht.ts';
import { kachelZeichnen } from './kachelbild.ts';
import styles from './VorlagenKachel.module.css';

interface VorlagenKachelProps {
  vorlage: Textvorlage;
  rahmen: { width: number; height: number };
  ansicht: Vorlagenansicht;
  waehlen: () => void;
  /** Only the user's own can be deleted. */
  loeschen?: (() => void) | undefined;
}

/** One text template. */
export function VorlagenKachel({ vorlage, rahmen, ansicht, waehlen, loeschen }: VorlagenKachelProps) {
  const { id, name, wofuer, gruppe } = vorlage;
  // Taken apart so that the effect depends on two numbers: another settings object of the same
  // size causes no redraw.
  const { width, height } = rahmen;
  const leinwand = useRef<HTMLCanvasElement>(null);
  useEffect(() => {
    const zeichnen = () => {
      // The ref can be empty when a font notice calls this later, so it is checked at each call.
      if (leinwand.current) kachelZeichnen(leinwand.current, vorlage, { width, height }, ansicht);
    };
    // Paints at once with the fonts at hand and does not wait for a notice. What `aufAenderung`
    // returns then serves as the effect's cleanup.
    zeichnen();
    // Its font may still be on the way.
    return aufAenderung(zeichnen);
  }, [vorlage, width, height, ansicht]);

  // Other groups get null and thus no badge. A contrast of 4.52 reads "4.5:1", and `ok` decides
  // the style of the badge.
  const befund = gruppe === 'Untertitel' ? taugtAlsUntertitel(vorlage, width, height) : null;
  // Judged at the size of the project, not of the tile; an empty text is filtered out of the
  // tooltip and leaves no blank line.
  const lesbar = lesbarkeitText(lesbarkeit(vorlageStil(vorlage, width, height)));
  return (
    <Bildkachel
      name={name}
      tipp={[name, wofuer, lesbar].filter(Boolean).join('\n')}
      draggable
      onDragStart={(zug) => ziehenStarten(zug, { kind: 'text', preset: id })}
      // The second press of a double click would find the new title selected.
      onClick={({ detail }) => detail < 2 && waehlen()}
      knopf={loeschen && { icon: X, tipp: 'Diese eigene Vorlage löschen', tun: loeschen }}
      marke={
        befund && (
          <span className={befund.ok ? styles.gut : styles.schlecht} data-tipp={befund.grund}>
            {befund.kontrast.toFixed(1)}:1
          </span>
        )
      }
    >
      <canvas ref={leinwand} className={styles.bild} />
    </Bildkachel>
  );
}
