/*
 * Shows a popover with three ways to set a clip's speed: fixed steps, a slider and a curve editor.
 * Steps and slider both go through tempoSetzen, which also ends a speed curve. Without a clip the
 * popover has no content.
 */
import type { ReactElement } from 'react';
import type { Clip } from '../../../lib/projekt/typen.ts';
import { Popover } from '../../../ui/Popover.tsx';
import { Schieberegler } from '../../../ui/Schieberegler.tsx';
import { Segmente } from '../../../ui/Segmente.tsx';
import { TempoKurvenEditor } from '../../tempo/TempoKurvenEditor.tsx';
import { spieltMit, tempoSetzen } from '../tempo.ts';
import styles from './TempoKlappe.module.css';

const STUFEN = [0.25, 0.5, 1, 1.5, 2, 4];

const mitKomma = (zahl: number | string) => String(zahl).replace('.', ',');

/** The speed of a clip at a button. */
export function TempoKlappe({ clip, knopf }: { clip: Clip | null; knopf: ReactElement }) {
  // A missing speed, or 0, counts as 1, just as in spieltMit.
  const speed = clip?.speed || 1;
  // A step is marked only if the clip plays at it throughout. A speed of 1.5 marks '1.5', while
  // 1.25 or a clip with a curve marks none.
  const stufe = clip && STUFEN.find((eine) => spieltMit(clip, eine));
  return (
    <Popover knopf={knopf} seite="top" breite={330}>
      {clip && (
        <div className={styles.klappe}>
          <p>
            Geschwindigkeit <b>{mitKomma(speed.toFixed(2))}×</b>
          </p>
          <Segmente
            name="Geschwindigkeit"
            breit
            wert={String(stufe ?? '')}
            setze={(wert) => tempoSetzen([clip.id], Number(wert))}
            werte={STUFEN.map((eine) => ({ wert: String(eine), text: `${mitKomma(eine)}×` }))}
          />
          <Schieberegler
            min={0.1}
            max={8}
            step={0.05}
            nullpunkt={1}
            value={speed}
            aria-label="Geschwindigkeit"
            onChange={({ target }) => tempoSetzen([clip.id], Number(target.value))}
          />
          <p>Kurve</p>
          <TempoKurvenEditor clip={clip} />
        </div>
      )}
    </Popover>
  );
}
