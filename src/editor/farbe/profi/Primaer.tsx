/*
 * Shows the primary correction of a step in two parts: four colour wheels, and a strip of sliders
 * built from a table. Each wheel has a field of its own in the step's values, whereas the sliders
 * share the object `primaer`, apart from saturation, which lies beside it as `sat`. Two small
 * helpers hide that difference from the table. Changes leave through `setze` as partial values.
 */
import { type Farbrad, PRIMAER_NEUTRAL } from '../../../lib/farbe/gradewerte.ts';
import { RAD_REICHWEITE } from '../../../lib/farbe/tabellen.ts';
import { ReglerZeile } from '../../../ui/ReglerZeile.tsx';
import type { Wertform } from '../../../ui/wertform.ts';
import { GRAD } from '../../regler/formen.ts';
import { DREISTELLIG, HUNDERTSTEL, mitVorzeichen, ZWEISTELLIG } from '../formen.ts';
import { FarbAbgleichKnopf } from './FarbAbgleichKnopf.tsx';
import { Korrekturabschnitt } from './Korrekturabschnitt.tsx';
import type { Knotenblick } from './knoten.ts';
import radstyles from './Rad.module.css';
import { Rad } from './Rad.tsx';
import styles from './Raeder.module.css';

const RAD_NAMEN = { lift: 'Lift', gamma: 'Gamma', gain: 'Gain', offset: 'Offset' } as const;
/**
 * Reach of the brightness slider under each wheel, to both sides. Its step is a 200th of that: 0.3
 * / 200 = 0.0015 for lift and offset, 1 / 200 = 0.005 for gamma and gain. The colour of the puck
 * is scaled separately, by `RAD_REICHWEITE`.
 */
const RAD_BEREICH = { lift: 0.3, gamma: 1, gain: 1, offset: 0.3 } as const;
/**
 * Order of the wheels on the page. The names are also the keys into the tables above and into the
 * step's values.
 */
const RAEDER = ['lift', 'gamma', 'gain', 'offset'] as const;

type Primaerfeld = keyof typeof PRIMAER_NEUTRAL;

/**
 * One row of the strip. All but `feld` and `standard` is spread straight into `ReglerZeile`, so
 * these names have to match its props.
 */
interface Leistenregler {
  feld: Primaerfeld | 'sat';
  name: string;
  min: number;
  max: number;
  schritt: number;
  form: Wertform;
  standard: number;
}

/**
 * `standard` is handed over as the default and as `nullpunkt`, so contrast refers to 1 and the
 * pivot to 0.435. The section's reset takes its values from `PRIMAER_NEUTRAL` instead, so a
 * changed default belongs in both places.
 */
const LEISTE: readonly Leistenregler[] = [
  { feld: 'temp', name: 'Temperatur', min: -1, max: 1, schritt: 0.01, form: HUNDERTSTEL, standard: 0 },
  { feld: 'toenung', name: 'Tönung', min: -1, max: 1, schritt: 0.01, form: HUNDERTSTEL, standard: 0 },
  { feld: 'kontrast', name: 'Kontrast', min: 0, max: 2, schritt: 0.01, form: ZWEISTELLIG, standard: 1 },
  {
    feld: 'drehpunkt',
    name: 'Drehpunkt',
    min: 0.1,
    max: 0.9,
    schritt: 0.005,
    form: DREISTELLIG,
    standard: 0.435,
  },
  { feld: 'boost', name: 'Col. Boost', min: -1, max: 1, schritt: 0.01, form: HUNDERTSTEL, standard: 0 },
  { feld: 'sat', name: 'Sättigung', min: 0, max: 2, schritt: 0.01, form: HUNDERTSTEL, standard: 1 },
  { feld: 'schatten', name: 'Schatten', min: -1, max: 1, schritt: 0.01, form: HUNDERTSTEL, standard: 0 },
  { feld: 'lichter', name: 'Lichter', min: -1, max: 1, schritt: 0.01, form: HUNDERTSTEL, standard: 0 },
  { feld: 'farbton', name: 'Farbton', min: -180, max: 180, schritt: 1, form: GRAD, standard: 0 },
];

/** The four wheels, and the sliders beside them. */
export function Primaer({ clip, nummer, werte, setze }: Knotenblick) {
  const { primaer, sat } = werte;
  const lesen = (feld: Leistenregler['feld']) => (feld === 'sat' ? sat : primaer[feld]);
  // `setze` gets whole top-level fields, so the other values of `primaer` have to be spread in;
  // otherwise the new object would hold just the changed one.
  const schreiben = (feld: Leistenregler['feld'], wert: number) =>
    setze(feld === 'sat' ? { sat: wert } : { primaer: { ...primaer, [feld]: wert } });
  // The reset of the strip leaves the wheels alone and stores a copy of the neutral values, not
  // the shared constant itself.
  return (
    <>
      <Korrekturabschnitt titel="Primär-Räder" knoepfe={<FarbAbgleichKnopf clip={clip} nummer={nummer} />}>
        <div className={styles.raeder}>
          {RAEDER.map((name) => (
            <Rad
              key={name}
              name={RAD_NAMEN[name]}
              rad={werte[name]}
              reichweite={RAD_REICHWEITE[name]}
              bereich={RAD_BEREICH[name]}
              schritt={RAD_BEREICH[name] / 200}
              tipp="Ziehen verschiebt die Farbe · Umschalt = fein · Doppelklick = zurück"
              setze={(rad) => setze({ [name]: rad })}
            >
              <Kanalwerte {...werte[name]} />
            </Rad>
          ))}
        </div>
      </Korrekturabschnitt>
      <Korrekturabschnitt
        titel="Primär-Leiste"
        zurueck={() => setze({ primaer: { ...PRIMAER_NEUTRAL }, sat: 1 })}
      >
        {LEISTE.map(({ feld, standard, ...zeile }) => (
          <ReglerZeile
            key={feld}
            {...zeile}
            wert={lesen(feld)}
            standard={standard}
            nullpunkt={standard}
            setze={(wert) => schreiben(feld, wert)}
          />
        ))}
      </Korrekturabschnitt>
    </>
  );
}

/**
 * Adds brightness to each channel: r = 0.05 with m = -0.02 shows red as 0.03, although puck and
 * slider keep the two apart.
 */
function Kanalwerte({ r, g, b, m }: Farbrad) {
  return (
    <>
      <span className={radstyles.rot}>{mitVorzeichen(r + m)}</span>
      <span className={radstyles.gruen}>{mitVorzeichen(g + m)}</span>
      <span className={radstyles.blau}>{mitVorzeichen(b + m)}</span>
    </>
  );
}
