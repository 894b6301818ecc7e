/*
 * Draws the sliders for blur, sharpness and midtone detail from one table, writes each into its
 * own field of the step, and offers a common reset only while one of them differs from 0.
 */
import { Hinweis } from '../../../ui/Hinweis.tsx';
import { ReglerZeile } from '../../../ui/ReglerZeile.tsx';
import { HUNDERTSTEL } from '../formen.ts';
import { Korrekturabschnitt } from './Korrekturabschnitt.tsx';
import type { Knotenblick } from './knoten.ts';

/**
 * `weich` can't go below 0, while the other two run to both sides of their rest position. A row
 * added here also needs its field in the reset below, which names the fields itself.
 */
const REGLER = [
  { feld: 'weich', name: 'Weichzeichnen', min: 0 },
  { feld: 'schaerfe', name: 'Schärfen', min: -1 },
  { feld: 'md', name: 'Mitteltondetail (MD)', min: -1 },
] as const;

/** Softens and sharpens. */
export function Schaerfe({ werte, setze }: Knotenblick) {
  const ruht = REGLER.every(({ feld }) => werte[feld] === 0);
  return (
    <Korrekturabschnitt
      titel="Weichzeichnen & Schärfen"
      zurueck={ruht ? null : () => setze({ weich: 0, schaerfe: 0, md: 0 })}
    >
      {REGLER.map(({ feld, name, min }) => (
        <ReglerZeile
          key={feld}
          name={name}
          wert={werte[feld]}
          min={min}
          max={1}
          schritt={0.01}
          form={HUNDERTSTEL}
          standard={0}
          setze={(wert) => setze({ [feld]: wert })}
        />
      ))}
      <Hinweis>
        Wirkt nur in diesem Knoten – zusammen mit einem Fenster z. B. Hintergrund weich, Gesicht scharf.
        Mitteltondetail hebt Struktur und Klarheit (positiv) oder macht Haut weicher (negativ).
      </Hinweis>
    </Korrekturabschnitt>
  );
}
