/*
 * Shows the tiles of the short on a small stage and lets pointer and arrow keys change them. Tiles
 * are shares of the frame from 0 to 1, so pixels occur just in turning pointer travel into shares
 * and in the labels. Both ways of input compute a new tile from the current one with the helpers
 * in kacheln.ts and store it through kachelSetzen; the changed draft then renders the stage anew.
 * Guide lines are local state, as they matter just while a drag lasts.
 */
import { type KeyboardEvent, type PointerEvent, useState } from 'react';
import {
  type Hilfslinie,
  KACHEL_GRIFFE,
  type Kachelgriff,
  kachelGroesseAendern,
  kachelSeitenmass,
  kachelZiehen,
} from '../../../lib/shorts/kacheln.ts';
import { Knopf } from '../../../ui/Knopf.tsx';
import { editorStore } from '../../store/store.ts';
import { zeigerVerfolgen } from '../../ziehen/zeiger.ts';
import { setShortsEntwurf, useShortsEntwurf } from '../entwurf.ts';
import { type Studioquelle, studiokacheln } from '../quelle.ts';
import styles from './Kacheln.module.css';
import { kachelSetzen } from './kachelstand.ts';

/**
 * Width of the stage in pixels. Horizontal pointer travel is divided by it, so the drawn width and
 * this value must stay the same.
 */
const BREITE = 150;
/**
 * Steps of the arrow keys as shares of the frame, 1 % and with Shift 5 %. The hint in KachelZahlen
 * names these numbers in its text.
 */
const SCHRITT = 0.01;
const GROSSER_SCHRITT = 0.05;
/**
 * Direction in x and y for each key; y grows downwards, so up is negative. Keys that are missing
 * here keep their usual effect.
 */
const PFEILE: Record<string, readonly [number, number]> = {
  ArrowLeft: [-1, 0],
  ArrowRight: [1, 0],
  ArrowUp: [0, -1],
  ArrowDown: [0, 1],
};
const GRIFFE = Object.keys(KACHEL_GRIFFE) as Kachelgriff[];

/** The upright frame in small: its tiles are dragged, pulled and pushed about. */
export function KachelBuehne({ quelle }: { quelle: Studioquelle }) {
  const [linien, setLinien] = useState<Hilfslinie[]>([]);
  const entwurf = useShortsEntwurf((stand) => stand);
  const { rahmen } = quelle;
  // Keeps the proportions of the frame: 1080 × 1920 gives 150 × 1920 / 1080, rounded 267 pixels.
  // The lower bound of 1 prevents a division by zero.
  const hoehe = Math.round((BREITE * rahmen.h) / Math.max(1, rahmen.b));
  const kacheln = studiokacheln(entwurf, quelle);
  // The stored choice can outlast a change to a layout with fewer tiles, so it is limited to the
  // last one: choice 3 with two tiles marks index 1.
  const gewaehlt = Math.min(entwurf.kachelWahl, kacheln.length - 1);
  // Surroundings for the helpers: the size of the stage, the other tiles without the moved one,
  // and whether it moves freely, without snapping.
  const buehne = (i: number, frei: boolean) => ({
    breite: BREITE,
    hoehe,
    andere: kacheln.filter((_, nr) => nr !== i),
    frei,
  });

  // Without a grip the tile moves, with one it changes its size. The tile is chosen first, and the
  // whole drag lies between gesteStarten and gesteBeenden, which must stay a pair.
  function ziehen(druck: PointerEvent<HTMLElement>, i: number, griff?: Kachelgriff) {
    if (druck.button !== 0) return;
    druck.stopPropagation();
    setShortsEntwurf({ kachelWahl: i });
    // The tile as it was at the press. Each movement is reckoned from it and from the press point,
    // so steps do not add up and snapping in between leaves no offset behind.
    const alte = kacheln[i]!;
    const { gesteStarten, gesteBeenden } = editorStore.getState();
    gesteStarten();
    zeigerVerfolgen(
      druck,
      ({ clientX, clientY, altKey }) => {
        // Travel since the press as a share of the stage: 15 pixels to the right are 15 / 150 =
        // 0.1, whatever the size of the real frame.
        const weg = [(clientX - druck.clientX) / BREITE, (clientY - druck.clientY) / hoehe] as const;
        const { kachel, linien } = griff
          ? kachelGroesseAendern(
              alte,
              griff,
              weg,
              buehne(i, altKey),
              kachelSeitenmass(entwurf.kachelSeite, rahmen),
            )
          : kachelZiehen({ ...alte, x: alte.x + weg[0], y: alte.y + weg[1] }, buehne(i, altKey));
        setLinien(linien);
        kachelSetzen(quelle, i, kachel);
      },
      () => {
        gesteBeenden();
        setLinien([]);
      },
    );
  }

  function taste(ereignis: KeyboardEvent, i: number) {
    const richtung = PFEILE[ereignis.key];
    if (!richtung) return;
    // Keeps the page from scrolling, and handlers further up from using the same arrow key.
    ereignis.preventDefault();
    ereignis.stopPropagation();
    const schritt = ereignis.shiftKey ? GROSSER_SCHRITT : SCHRITT;
    const alte = kacheln[i]!;
    const neue = { ...alte, x: alte.x + richtung[0] * schritt, y: alte.y + richtung[1] * schritt };
    // Moves freely, because snapping could pull a step of 1 % straight back to the line the tile
    // has just left.
    kachelSetzen(quelle, i, kachelZiehen(neue, buehne(i, true)).kachel);
  }

  const prozent = (anteil: number) => `${100 * anteil}%`;
  return (
    <div className={styles.halter}>
      <div className={styles.buehne} style={{ width: BREITE, height: hoehe }}>
        {kacheln.map(({ x, y, b, h }, i) => (
          <div
            // biome-ignore lint/suspicious/noArrayIndexKey: a tile is the one of its zone
            key={i}
            className={styles.kachel}
            data-zone={i}
            data-gewaehlt={i === gewaehlt || undefined}
            style={{ left: prozent(x), top: prozent(y), width: prozent(b), height: prozent(h) }}
          >
            <button
              type="button"
              className={styles.flaeche}
              aria-label={`Kachel ${i + 1} verschieben`}
              onPointerDown={(druck) => ziehen(druck, i)}
              onKeyDown={(ereignis) => taste(ereignis, i)}
              onFocus={() => setShortsEntwurf({ kachelWahl: i })}
            >
              <span className={styles.nummer}>{i + 1}</span>
              <span className={styles.mass}>
                {Math.round(b * rahmen.b)} × {Math.round(h * rahmen.h)}
              </span>
            </button>
            {i === gewaehlt &&
              GRIFFE.map((griff) => (
                <button
                  key={griff}
                  type="button"
                  // The arrow keys move the tile, and fields beside it take its size.
                  tabIndex={-1}
                  aria-label={`Kachel ${i + 1} Größe ändern, ${KACHEL_GRIFFE[griff].name}`}
                  className={styles.griff}
                  data-griff={griff}
                  onPointerDown={(druck) => ziehen(druck, i, griff)}
                />
              ))}
          </div>
        ))}
        {linien.map(({ achse, wert, grund }) => (
          <span
            key={`${achse}${wert}${grund}`}
            className={styles.linie}
            data-achse={achse}
            style={achse === 'x' ? { left: prozent(wert) } : { top: prozent(wert) }}
          />
        ))}
      </div>
      {entwurf.kacheln ? (
        <Knopf groesse="klein" art="still" onClick={() => setShortsEntwurf({ kacheln: null })}>
          Zurück zum Layout
        </Knopf>
      ) : (
        <span className={styles.fuss}>Ziehen beginnt die eigene Form</span>
      )}
    </div>
  );
}
