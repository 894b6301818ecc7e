/*
 * Draws one slider for each entry of `REGLER` and writes changes straight to the clip with
 * `patchClip`, not through a grading step. Names, steps and number formats stand here, while the
 * range and the neutral value come from `EINFACH_REGLER` under the same field name, so a field
 * needs an entry in both.
 */
import { EINFACH_NEUTRAL, EINFACH_REGLER } from '../../../lib/looks/einfachlook.ts';
import type { Einfachlook } from '../../../lib/projekt/farbtypen.ts';
import type { Clip } from '../../../lib/projekt/typen.ts';
import { ReglerZeile } from '../../../ui/ReglerZeile.tsx';
import { type Wertform, zahlform } from '../../../ui/wertform.ts';
import { editorStore } from '../../store/store.ts';

/**
 * Contrast and saturation rest at 1, not at 0, so their format carries 1 as its null value.
 */
const UM_EINS = zahlform({ faktor: 100, nullwert: 1, mitPlus: true });
const HUNDERTSTEL = zahlform({ faktor: 100, mitPlus: true });
const GANZ = zahlform({ mitPlus: true });
const STICH = zahlform({ mitPlus: true, wort: 'neutral' });

const REGLER: readonly { feld: keyof Einfachlook; name: string; schritt: number; form: Wertform }[] = [
  { feld: 'helligkeit', name: 'Helligkeit', schritt: 0.01, form: zahlform({ faktor: 200, mitPlus: true }) },
  { feld: 'kontrast', name: 'Kontrast', schritt: 0.01, form: UM_EINS },
  { feld: 'saettigung', name: 'Sättigung', schritt: 0.01, form: UM_EINS },
  { feld: 'waerme', name: 'Wärme', schritt: 1, form: GANZ },
  {
    feld: 'tint',
    name: 'Farbstich',
    schritt: 1,
    form: {
      ...STICH,
      // Only `ganz` gains the colour word; the `text` taken over by the spread stays without it. A
      // value of 12 ends in "magenta", -12 in "grün", and 0 gets neither.
      ganz: (wert) => STICH.text(wert) + (wert > 0 ? ' magenta' : wert < 0 ? ' grün' : ''),
    },
  },
  { feld: 'lichter', name: 'Lichter', schritt: 0.01, form: HUNDERTSTEL },
  { feld: 'tiefen', name: 'Tiefen', schritt: 0.01, form: HUNDERTSTEL },
];

/** The plain look of a clip, which lies under its grade. */
export function GrundKorrektur({ clip }: { clip: Clip }) {
  // Fields the clip doesn't store take their neutral value, and a clip without `farbe` gets all of
  // them. A change then saves this whole set with one field replaced.
  const werte = { ...EINFACH_NEUTRAL, ...clip.farbe };
  return REGLER.map(({ feld, ...zeile }) => {
    const { min, max, neutral } = EINFACH_REGLER[feld];
    return (
      <ReglerZeile
        key={feld}
        {...zeile}
        min={min}
        max={max}
        wert={werte[feld]}
        standard={neutral}
        nullpunkt={neutral}
        setze={(wert) => editorStore.getState().patchClip(clip.id, { farbe: { ...werte, [feld]: wert } })}
      />
    );
  });
}
