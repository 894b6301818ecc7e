/*
 * Edits the brightness and channel curves of a grading step, and below them two sliders for soft
 * clipping. One channel is open at a time; its id selects the points, the line colour and the
 * histogram drawn behind them. Each edit copies `kurven` or `softclip` and replaces a single
 * entry, so the other channels and the other end survive. `berg` turns the counts of the open
 * channel into the shape of that histogram.
 */
import { kurveNeutral } from '../../../lib/farbe/aktiv.ts';
import { baueKurve } from '../../../lib/farbe/kurve.ts';
import { Chip } from '../../../ui/Chip.tsx';
import { ReglerZeile } from '../../../ui/ReglerZeile.tsx';
import { PROZENT } from '../../regler/formen.ts';
import { Korrekturabschnitt } from './Korrekturabschnitt.tsx';
import styles from './Kurven.module.css';
import { Kurvenfeld } from './Kurvenfeld.tsx';
import type { Knotenblick } from './knoten.ts';
import { type Histogramm, useHistogramm } from './useHistogramm.ts';

/**
 * Shares its keys with the histogram, so one id can index the curves, the counts and the colours.
 */
export type Kurvenkanal = keyof Histogramm;

const KANAELE = [
  { id: 'm', name: 'Luma' },
  { id: 'r', name: 'Rot' },
  { id: 'g', name: 'Grün' },
  { id: 'b', name: 'Blau' },
] as const;

/**
 * Used for the line and for the patch on its chip, which keeps the two alike.
 */
const KURVEN_FARBEN = { m: '#ededeb', r: '#d1706f', g: '#5da97a', b: '#5f83c4' } as const;

const SOFTCLIP = [
  { feld: 'hoch', name: 'Lichter weich abschneiden' },
  { feld: 'tief', name: 'Tiefen weich abschneiden' },
] as const;

interface KurvenProps extends Knotenblick {
  kanal: Kurvenkanal;
  setzeKanal: (kanal: Kurvenkanal) => void;
}

/** Curves for brightness and each channel, and soft ends in place of cut ones. */
export function Kurven({ werte: { kurven, softclip }, setze, kanal, setzeKanal }: KurvenProps) {
  // May yield nothing; the curve can be edited all the same, only without the shape behind it.
  const histogramm = useHistogramm();
  const punkte = kurven[kanal];
  return (
    <>
      <Korrekturabschnitt
        titel="Eigene Kurven"
        zurueckWort="Kurve zurück"
        zurueck={
          kurveNeutral(punkte)
            ? null
            : () =>
                setze({
                  kurven: {
                    ...kurven,
                    [kanal]: [
                      [0, 0],
                      [1, 1],
                    ],
                  },
                })
        }
      >
        <Kurvenfeld
          name="Kurve"
          punkte={punkte}
          kurve={baueKurve(punkte)}
          farbe={KURVEN_FARBEN[kanal]}
          tipp="Klick setzt einen Punkt · ziehen verschiebt · Doppelklick auf einen Punkt löscht ihn"
          setze={(neue) => setze({ kurven: { ...kurven, [kanal]: neue } })}
        >
          {[0.25, 0.5, 0.75].map((ort) => (
            <path key={ort} className={styles.sektor} d={`M${ort} 0V1M0 ${ort}H1`} />
          ))}
          {histogramm && <path className={styles.histogramm} d={berg(histogramm[kanal])} />}
          <line className={styles.neutral} x1={0} y1={1} x2={1} y2={0} />
        </Kurvenfeld>
        <div className={styles.wahl}>
          {KANAELE.map(({ id, name }) => (
            <Chip key={id} aktiv={kanal === id} tipp={name} onClick={() => setzeKanal(id)}>
              <span className={styles.farbe} style={{ background: KURVEN_FARBEN[id] }} />
              {name}
            </Chip>
          ))}
        </div>
      </Korrekturabschnitt>
      <Korrekturabschnitt titel="Soft Clipping">
        {SOFTCLIP.map(({ feld, name }) => (
          <ReglerZeile
            key={feld}
            name={name}
            wert={softclip[feld]}
            min={0}
            max={1}
            schritt={0.01}
            form={PROZENT}
            standard={0}
            setze={(wert) => setze({ softclip: { ...softclip, [feld]: wert } })}
          />
        ))}
      </Korrekturabschnitt>
    </>
  );
}

/**
 * The share of the field's height that the tallest bar reaches, which leaves the top 15% free.
 */
const HOEHE = 0.85;

/** The counts as a filled shape. Full black and full white don't set its scale: there can be any number of them. */
function berg(faecher: readonly number[]): string {
  // For counts 900, 10, 40, 20, 500 only the inner three are compared and the peak is 40. The 1
  // keeps the division below from dividing by zero when the inner bins are all empty.
  const spitze = Math.max(1, ...faecher.slice(1, -1));
  // The y axis points down, so a taller bar has a smaller y. In the same example the fourth bin,
  // 20 of 40, lands at x = 0.75 and y = 1 - 0.5 × 0.85 = 0.575. The outer bins, 900 and 500,
  // exceed the peak and are capped at y = 0.15.
  const punkte = faecher.map(
    (anzahl, k) => `${k / (faecher.length - 1)} ${1 - Math.min(1, anzahl / spitze) * HOEHE}`,
  );
  // Starts in the lower left corner and ends in the lower right before closing, so the area below
  // the counts is filled.
  return `M0 1L${punkte.join('L')}L1 1Z`;
}
