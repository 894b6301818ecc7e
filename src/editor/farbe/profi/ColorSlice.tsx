/*
 * Draws one section for each colour vector, with four sliders that run from -1 to 1. The values
 * come from the `slice` field of the selected step, and a change writes the complete list back
 * through `setze`. List and vectors belong together by position alone, so both must keep the same
 * order.
 */
import { sliceLeer } from '../../../lib/farbe/aktiv.ts';
import { sliceVoll } from '../../../lib/farbe/gradewerte.ts';
import { SLICE_VEKTOREN } from '../../../lib/farbe/tabellen.ts';
import { Hinweis } from '../../../ui/Hinweis.tsx';
import { Schieberegler } from '../../../ui/Schieberegler.tsx';
import { HUNDERTSTEL } from '../formen.ts';
import styles from './ColorSlice.module.css';
import { Korrekturabschnitt } from './Korrekturabschnitt.tsx';
import type { Knotenblick } from './knoten.ts';

/**
 * `feld` is the key under which a slice stores the value. The label beside the slider shows just
 * the first three letters of `name`; the full word is in the tip and the accessible name.
 */
const REGLER = [
  { feld: 'h', name: 'Farbton' },
  { feld: 's', name: 'Sättigung' },
  { feld: 'l', name: 'Helligkeit' },
  { feld: 'd', name: 'Dichte' },
] as const;

/** Changes six colours each on their own. */
export function ColorSlice({ werte, setze }: Knotenblick) {
  const scheiben = sliceVoll(werte.slice);
  // Resetting removes the field instead of writing zeros, and it is offered only while the slices
  // hold something.
  return (
    <Korrekturabschnitt
      titel="ColorSlice"
      zurueck={sliceLeer(werte.slice) ? null : () => setze({ slice: undefined })}
    >
      <div className={styles.farben}>
        {SLICE_VEKTOREN.map(({ id, name, farbe }, i) => {
          // Needs an entry for every vector; a missing one would make the next line throw.
          const scheibe = scheiben[i]!;
          // One value other than 0 is enough to mark the colour as changed, also a negative one.
          const aktiv = Object.values(scheibe).some((wert) => wert !== 0);
          return (
            <section key={id} data-aktiv={aktiv || undefined} aria-label={name}>
              <h4>
                <span style={{ background: farbe }} />
                {name}
              </h4>
              {REGLER.map((regler) => {
                // `with` returns a new list, so the stored grade is not changed in place. Setting
                // `s` to 0.3 in entry 2 replaces that entry by a copy with its other three values,
                // and the other entries stay as they are.
                const schreiben = (wert: number) =>
                  setze({ slice: scheiben.with(i, { ...scheibe, [regler.feld]: wert }) });
                return (
                  <div key={regler.feld} className={styles.regler} data-tipp={regler.name}>
                    <span>{regler.name.slice(0, 3)}</span>
                    <Schieberegler
                      aria-label={`${name} ${regler.name}`}
                      min={-1}
                      max={1}
                      step={0.01}
                      value={scheibe[regler.feld]}
                      onChange={({ target }) => schreiben(Number(target.value))}
                      onDoubleClick={() => schreiben(0)}
                    />
                    <output>{HUNDERTSTEL.text(scheibe[regler.feld])}</output>
                  </div>
                );
              })}
            </section>
          );
        })}
      </div>
      <Hinweis>
        Wirkt nur auf die jeweilige Farbe, graue Flächen bleiben unberührt. Dichte macht die Farbe satter
        (nach rechts) oder flauer (nach links). Doppelklick auf einen Regler setzt ihn zurück.
      </Hinweis>
    </Korrekturabschnitt>
  );
}
