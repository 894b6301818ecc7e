/*
 * Draws the controls for the look of subtitles: tiles of templates, a slider for the size, colour
 * buttons, the animation and a sample line. It keeps no state of its own. `wahl` says what was
 * picked and `stil` the look that results from it, and each control hands only the fields it
 * touches to `setze`. The tiles and the sample line share `alsCss`, so both turn a look into CSS
 * by the same rules.
 */
import type { CSSProperties } from 'react';
import type { TextStil } from '../../lib/projekt/stile.ts';
import type { Projekteinstellungen } from '../../lib/projekt/typen.ts';
import { titelfaktor } from '../../lib/text/rahmen.ts';
import { gruppeVorlagen } from '../../lib/textvorlagen/tabelle.ts';
import { taugtAlsUntertitel } from '../../lib/textvorlagen/untertitel.ts';
import { type Textvorlage, vorlageStil } from '../../lib/textvorlagen/vorlage.ts';
import { Bildkachel, Kachelraster } from '../../ui/Bildkachel.tsx';
import { ReglerZeile } from '../../ui/ReglerZeile.tsx';
import { Segmente } from '../../ui/Segmente.tsx';
import { PIXEL } from '../regler/formen.ts';
import styles from './Untertitelstil.module.css';

/** The look of new subtitles; size and colour only where they differ from the template's. */
export interface Stilwahl {
  vorlage: string;
  animation: string;
  size?: number;
  color?: string;
}

/**
 * Built once when the module loads. `stilvorlage` falls back to the first entry for an unknown id,
 * so this group must not be empty.
 */
const STILE = gruppeVorlagen('Untertitel', []);
/**
 * Keep the values in lower case: the current colour is lowercased before it is compared with them,
 * so `#FFFFFF` here would never show as pressed.
 */
const FARBEN = [
  ['#ffffff', 'Weiß'],
  ['#2fd4c6', 'Türkis'],
  ['#f2c94c', 'Gelb'],
  ['#ff5a5a', 'Rot'],
] as const;
const ANIMATIONEN = [
  { wert: 'keine', text: 'Keine' },
  { wert: 'blenden', text: 'Fade In' },
  { wert: 'hoch', text: 'Slide Up' },
  { wert: 'knall', text: 'Pop' },
] as const;

/** The chosen template, or the first one. */
export const stilvorlage = (id: string): Textvorlage => STILE.find((stil) => stil.id === id) ?? STILE[0]!;

/** A title's look in the words of a page, for a sample. */
function alsCss(stil: Partial<TextStil>): CSSProperties {
  // An outline becomes a stroke of at most 4px: width 5 gives 2 * min(2, 1) = 2px, width 10 or
  // more gives 4px, and 0 or none gives no stroke. Without `box` there is no background, whatever
  // its colour and opacity say.
  const { color, weight, uppercase, box, boxColor, boxOpacity, outlineWidth, outlineColor } = stil;
  // `color-mix` wants percent, the look has a share: 0.6, also taken when none is set, becomes 60.
  const deckkraft = 100 * (boxOpacity ?? 0.6);
  return {
    color,
    fontWeight: weight ?? 700,
    textTransform: uppercase ? 'uppercase' : undefined,
    background: box ? `color-mix(in srgb, ${boxColor ?? '#000000'} ${deckkraft}%, transparent)` : undefined,
    WebkitTextStroke: outlineWidth
      ? `${2 * Math.min(2, outlineWidth / 5)}px ${outlineColor ?? '#000'}`
      : undefined,
  };
}

interface UntertitelstilProps {
  wahl: Stilwahl;
  /** What the choice makes of the template. */
  stil: Partial<TextStil>;
  rahmen: Pick<Projekteinstellungen, 'width' | 'height'>;
  setze: (felder: Partial<Stilwahl>) => void;
}

/** How the subtitles look and come in. */
export function Untertitelstil({ wahl, stil, rahmen, setze }: UntertitelstilProps) {
  const { width, height } = rahmen;
  // Stays undefined when the look names no colour; then no button is pressed.
  const farbe = stil.color?.toLowerCase();
  // The sample line shows a third of the font size, held between 12 and 30: 48 gives 16, 24 gives
  // 12 instead of 8, and 120 gives 30 instead of 40.
  return (
    <div className={styles.stil}>
      <Kachelraster name="Stile" ab={120}>
        {STILE.map((vorlage) => {
          // Worked out anew for each tile on every render, as it depends on the frame. The
          // contrast is the tile's badge, the reason the second line of its tooltip.
          const { kontrast, grund } = taugtAlsUntertitel(vorlage, width, height);
          // The active tile is found by identity, which works because `stilvorlage` returns an
          // entry of the same `STILE`; an unknown id marks the first tile. A click sends the
          // template alone, except that `cap-bouncy` also brings the animation `knall`.
          return (
            <Bildkachel
              key={vorlage.id}
              name={vorlage.name}
              tipp={`${vorlage.name}\n${grund}`}
              aktiv={vorlage === stilvorlage(wahl.vorlage)}
              marke={<span className={styles.kontrast}>{kontrast.toFixed(1)}:1</span>}
              onClick={() =>
                setze({ vorlage: vorlage.id, ...(vorlage.id === 'cap-bouncy' && { animation: 'knall' }) })
              }
            >
              <span className={styles.muster}>
                <span style={alsCss(vorlageStil(vorlage, width, height))}>{vorlage.name.split(' ')[0]}</span>
              </span>
            </Bildkachel>
          );
        })}
      </Kachelraster>
      <ReglerZeile
        name="Fontgröße"
        wert={stil.size ?? 48}
        min={24}
        max={120 * titelfaktor(rahmen)}
        schritt={2}
        form={PIXEL}
        setze={(size) => setze({ size })}
      />
      <div className={styles.zeile}>
        <span>Farbe</span>
        {FARBEN.map(([wert, name]) => (
          <button
            key={wert}
            type="button"
            className={styles.farbe}
            style={{ background: wert }}
            aria-label={name}
            aria-pressed={farbe === wert}
            data-tipp={name}
            onClick={() => setze({ color: wert })}
          />
        ))}
      </div>
      <div className={styles.zeile}>
        <span>Animationen</span>
        <Segmente
          name="Animationen"
          werte={ANIMATIONEN}
          wert={wahl.animation as (typeof ANIMATIONEN)[number]['wert']}
          setze={(animation) => setze({ animation })}
        />
      </div>
      <div className={styles.vorschau}>
        <span style={{ ...alsCss(stil), fontSize: Math.max(12, Math.min(30, (stil.size ?? 48) / 3)) }}>
          …und hier beginnt dein Video!
        </span>
      </div>
    </div>
  );
}
