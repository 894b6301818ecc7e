/*
 * Draws a slider for each requested field of a look, in the order of `felder`. Names, steps and
 * number forms come from the table `REGLER`, while limits and neutral values come from
 * `LOOK_REGLER`. The component keeps no state: it shows `look` filled up with neutral values and
 * hands each change to `setze`.
 */
import { EINFACH_NEUTRAL, LOOK_REGLER } from '../../lib/looks/einfachlook.ts';
import type { Einfachlook } from '../../lib/projekt/farbtypen.ts';
import { Hinweis } from '../../ui/Hinweis.tsx';
import { ReglerZeile } from '../../ui/ReglerZeile.tsx';
import { type Wertform, zahlform } from '../../ui/wertform.ts';

const UM_EINS = zahlform({ faktor: 100, nullwert: 1, mitPlus: true });

/** A value between two colours, whose names follow where there is room. */
function zwischen(unten: string, oben: string): Wertform {
  // The short text stays a bare number; only `ganz` adds the colour. Between 'kalt' and 'warm', -5
  // gets " kalt" and 5 gets " warm", while 0 gets no colour name.
  const form = zahlform({ mitPlus: true, wort: 'neutral' });
  const wort = (wert: number) => (wert > 0 ? ` ${oben}` : wert < 0 ? ` ${unten}` : '');
  return { ...form, ganz: (wert) => form.text(wert) + wort(wert) };
}

const ANTEIL = zahlform({ faktor: 100, einheit: ' %', wort: 'aus' });
const HUB = zahlform({ faktor: 100, mitPlus: true });

/** The colour sliders that everybody understands. */
const REGLER: readonly { feld: keyof Einfachlook; name: string; schritt: number; form: Wertform }[] = [
  { feld: 'helligkeit', name: 'Helligkeit', schritt: 0.01, form: zahlform({ faktor: 200, mitPlus: true }) },
  { feld: 'kontrast', name: 'Kontrast', schritt: 0.01, form: UM_EINS },
  { feld: 'saettigung', name: 'Sättigung', schritt: 0.01, form: UM_EINS },
  {
    feld: 'waerme',
    name: 'Wärme',
    schritt: 1,
    form: zwischen('kalt', 'warm'),
  },
  { feld: 'tint', name: 'Farbstich', schritt: 1, form: zwischen('grün', 'magenta') },
  {
    feld: 'schaerfe',
    name: 'Schärfe',
    schritt: 0.05,
    form: zahlform({ faktor: 50, mitPlus: true, wort: 'aus' }),
  },
  { feld: 'lichter', name: 'Lichter', schritt: 0.02, form: HUB },
  { feld: 'tiefen', name: 'Tiefen', schritt: 0.02, form: HUB },
  { feld: 'weich', name: 'Weich\u00adzeichnen', schritt: 0.02, form: ANTEIL },
  { feld: 'vignette', name: 'Vignette', schritt: 0.02, form: ANTEIL },
  { feld: 'koernung', name: 'Körnung', schritt: 0.02, form: ANTEIL },
];

/**
 * Shown when the caller names no fields. It includes the sharpness, so the hint below the sliders
 * appears as well.
 */
const DIE_WICHTIGEN: readonly (keyof Einfachlook)[] = [
  'helligkeit',
  'kontrast',
  'saettigung',
  'waerme',
  'schaerfe',
];

interface LookReglerProps {
  look: Partial<Einfachlook> | undefined;
  /**
   * Receives only the field that was moved, so the receiver has to merge it into the rest of the
   * look.
   */
  setze: (felder: Partial<Einfachlook>) => void;
  /** The sliders to show, in this order. */
  felder?: readonly (keyof Einfachlook)[];
}

/** Light, colour and sharpness of one clip or of several. */
export function LookRegler({ look, setze, felder = DIE_WICHTIGEN }: LookReglerProps) {
  // Fields missing from the look stand at neutral, so an undefined look still gives every slider a
  // value.
  const werte = { ...EINFACH_NEUTRAL, ...look };
  // Going through `felder` and not through the table keeps the caller's order; a field without a
  // row is left out.
  const gezeigte = felder.flatMap((feld) => REGLER.find((zeile) => zeile.feld === feld) ?? []);
  return (
    <>
      {gezeigte.map(({ feld, ...regler }) => {
        // The neutral value serves twice, as what a reset brings back and as the zero point of the
        // track.
        const { min, max, neutral } = LOOK_REGLER[feld];
        return (
          <ReglerZeile
            key={feld}
            {...regler}
            min={min}
            max={max}
            wert={werte[feld]}
            setze={(wert) => setze({ [feld]: wert })}
            standard={neutral}
            nullpunkt={neutral}
          />
        );
      })}
      {felder.includes('schaerfe') && (
        <Hinweis>
          Schärfe wirkt erst im fertigen Video. Alles andere siehst du sofort in der Vorschau.
        </Hinweis>
      )}
    </>
  );
}
