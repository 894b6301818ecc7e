/*
 * Edits one HSL curve at a time, chosen by chips that carry a mark where a curve is no longer
 * neutral. The points of the chosen curve go to `Kurvenfeld` together with a function built from
 * them, and come back as a new list stored under the same id in `hsl`. The other curves are
 * carried along unchanged.
 */
import { hslNeutral } from '../../../lib/farbe/aktiv.ts';
import type { Kurvenpunkt } from '../../../lib/farbe/gradewerte.ts';
import { baueKreisKurve, baueKurve } from '../../../lib/farbe/kurve.ts';
import { HSL_ARTEN } from '../../../lib/farbe/tabellen.ts';
import { Chip } from '../../../ui/Chip.tsx';
import { Hinweis } from '../../../ui/Hinweis.tsx';
import { Korrekturabschnitt } from './Korrekturabschnitt.tsx';
import styles from './Kurven.module.css';
import { Kurvenfeld } from './Kurvenfeld.tsx';
import type { Knotenblick } from './knoten.ts';

/**
 * Taken from the table, so an id added to `HSL_ARTEN` becomes valid here by itself.
 */
export type Hslart = (typeof HSL_ARTEN)[number]['id'];

/**
 * A flat line at half height. It is only shown in place of a curve without points, and isn't
 * stored until a point is edited.
 */
const NEUTRAL: Kurvenpunkt[] = [
  [0, 0.5],
  [1, 0.5],
];

interface HslKurvenProps extends Knotenblick {
  /**
   * The caller holds the choice; this component only reports a click on a chip.
   */
  art: Hslart;
  setzeArt: (art: Hslart) => void;
}

/** Curves that change colours by their hue, brightness or saturation. */
export function HslKurven({ werte: { hsl }, setze, art, setzeArt }: HslKurvenProps) {
  // `art` can only be an id of this table, so the search finds an entry. `periodisch` then decides
  // between the closed curve, whose two ends are the same place, and the open one.
  const { periodisch } = HSL_ARTEN.find(({ id }) => id === art)!;
  const punkte = hsl[art]?.length ? hsl[art] : NEUTRAL;

  function zurueck() {
    // Takes the key out instead of writing a flat curve, so `hsl[art]` is undefined afterwards and
    // the reset button turns inactive.
    const { [art]: _, ...andere } = hsl;
    setze({ hsl: andere });
  }

  return (
    <Korrekturabschnitt titel="HSL-Kurven" zurueckWort="Kurve zurück" zurueck={hsl[art] ? zurueck : null}>
      <div className={styles.wahl}>
        {HSL_ARTEN.map(({ id, name }) => (
          <Chip key={id} aktiv={id === art} onClick={() => setzeArt(id)}>
            {!hslNeutral(hsl[id]) && <span className={styles.benutzt} />}
            {name}
          </Chip>
        ))}
      </div>
      <Kurvenfeld
        name="HSL-Kurve"
        className={styles[periodisch ? 'farbkreis' : art]}
        punkte={punkte}
        kurve={(periodisch ? baueKreisKurve : baueKurve)(punkte)}
        periodisch={periodisch}
        farbe="#ededeb"
        setze={(neue) => setze({ hsl: { ...hsl, [art]: neue } })}
      >
        {[1, 2, 3, 4, 5].map((i) => (
          <line key={i} className={styles.sektor} x1={i / 6} x2={i / 6} y1={0} y2={1} />
        ))}
        <line className={styles.neutral} x1={0} y1={0.5} x2={1} y2={0.5} />
      </Kurvenfeld>
      <Hinweis>
        Klick setzt einen Punkt, ziehen hebt oder senkt ihn, Doppelklick löscht.
        {periodisch && ' Die Linie in der Mitte ist neutral – oben mehr, unten weniger.'}
      </Hinweis>
    </Korrekturabschnitt>
  );
}
