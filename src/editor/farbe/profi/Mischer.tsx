/*
 * Edits a channel mixer of three rows and three columns, stored as one flat list: a row is an
 * output, a column an input channel. Monochrome uses the same list but shows only its first row,
 * as the grey. The switch changes `mono` and, if need be, the list in one call, and a slider
 * writes a copy of the list with one place changed.
 */
import { mischerWirkt } from '../../../lib/farbe/aktiv.ts';
import { MISCHER_NEUTRAL } from '../../../lib/farbe/gradewerte.ts';
import { ReglerZeile } from '../../../ui/ReglerZeile.tsx';
import { Schalter } from '../../../ui/Schalter.tsx';
import { ZWEISTELLIG } from '../formen.ts';
import { Korrekturabschnitt } from './Korrekturabschnitt.tsx';
import type { Knotenblick } from './knoten.ts';
import styles from './Mischer.module.css';

const KANAELE = ['R', 'G', 'B'];
const AUSGAENGE = ['Rot aus', 'Grün aus', 'Blau aus'];

/** Greys as bright as the eye sees the colours. */
const GRAU = [0.3, 0.59, 0.11, 0, 1, 0, 0, 0, 1];

/** The mixer once a picture becomes black and white, or coloured again; one that the user has set stays. */
function mischerFuer(mischer: readonly number[], mono: boolean): number[] {
  // `von` is the untouched list of the mode being left, `nach` that of the mode being entered.
  const [von, nach] = mono ? [MISCHER_NEUTRAL, GRAU] : [GRAU, MISCHER_NEUTRAL];
  // The tolerance lets rounding pass as untouched, while a single slider step of 0.01 already
  // counts as the user's own setting. The spread gives a new array, so the shared constants don't
  // end up in the stored values.
  return [...(mischer.every((wert, i) => Math.abs(wert - von[i]!) < 1e-4) ? nach : mischer)];
}

/** How much of which channel goes into which. */
export function Mischer({ werte: { mischer, mono }, setze }: Knotenblick) {
  return (
    <Korrekturabschnitt
      titel="RGB-Mischer"
      knoepfe={
        <Schalter an={mono} setze={(an) => setze({ mono: an, mischer: mischerFuer(mischer, an) })}>
          Monochrom
        </Schalter>
      }
      zurueck={
        mischerWirkt({ mischer, mono }) ? () => setze({ mischer: [...MISCHER_NEUTRAL], mono: false }) : null
      }
    >
      {(mono ? ['Grau'] : AUSGAENGE).map((name, zeile) => (
        <section key={name} className={styles.ausgang} aria-label={name}>
          <h4>{name}</h4>
          {KANAELE.map((kanal, spalte) => {
            // Row 1, column 2 gives 3 · 1 + 2 = 5, the share of blue in the green output. In
            // monochrome `zeile` is 0, so only places 0 to 2 can be changed.
            const stelle = 3 * zeile + spalte;
            return (
              <ReglerZeile
                key={kanal}
                name={kanal}
                wert={mischer[stelle]!}
                min={-2}
                max={2}
                schritt={0.01}
                form={ZWEISTELLIG}
                standard={MISCHER_NEUTRAL[stelle]!}
                setze={(wert) => setze({ mischer: mischer.with(stelle, wert) })}
              />
            );
          })}
        </section>
      ))}
    </Korrekturabschnitt>
  );
}
