import { EINFACH_NEUTRAL, EINFACH_REGLER } from '../../lib/looks/einfachlook.ts';
import type { Einfachlook } from '../../lib/projekt/farbtypen.ts';
import { ReglerZeile } from '../../ui/ReglerZeile.tsx';
import { type Wertform, zahlform } from '../../ui/wertform.ts';

const UM_EINS = zahlform({ faktor: 100, nullwert: 1, mitPlus: true });
const WAERME = zahlform({ mitPlus: true, wort: 'neutral' });

/** The colour sliders that everybody understands. */
const REGLER: readonly { feld: keyof Einfachlook; name: string; schritt: number; form: Wertform }[] = [
  { feld: 'helligkeit', name: 'Helligkeit', schritt: 0.01, form: zahlform({ faktor: 200, mitPlus: true }) },
  { feld: 'kontrast', name: 'Kontrast', schritt: 0.01, form: UM_EINS },
  { feld: 'saettigung', name: 'Sättigung', schritt: 0.01, form: UM_EINS },
  {
    feld: 'waerme',
    name: 'Wärme',
    schritt: 1,
    form: {
      ...WAERME,
      ganz: (wert) => WAERME.text(wert) + (wert > 0 ? ' warm' : wert < 0 ? ' kalt' : ''),
    },
  },
  {
    feld: 'schaerfe',
    name: 'Schärfe',
    schritt: 0.05,
    form: zahlform({ faktor: 50, mitPlus: true, wort: 'aus' }),
  },
];

interface LookReglerProps {
  look: Partial<Einfachlook> | undefined;
  setze: (felder: Partial<Einfachlook>) => void;
}

/** Brightness, contrast, saturation, warmth and sharpness of one clip or of several. */
export function LookRegler({ look, setze }: LookReglerProps) {
  const werte = { ...EINFACH_NEUTRAL, ...look };
  return REGLER.map(({ feld, ...regler }) => {
    const { min, max, neutral } = EINFACH_REGLER[feld];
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
  });
}
