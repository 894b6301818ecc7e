/*
 * Draws one slider row for each given style field of a title, reading values from the normalised
 * style and writing each change back through `stilSetzen`.
 */
import type { Clip } from '../../../lib/projekt/typen.ts';
import { titelfaktor } from '../../../lib/text/rahmen.ts';
import { type TextstilVoll, textStilNormal } from '../../../lib/text/stil.ts';
import { ReglerZeile, type ReglerZeileProps } from '../../../ui/ReglerZeile.tsx';
import { PIXEL } from '../../regler/formen.ts';
import { useEditor } from '../../store/useEditor.ts';
import { NEUER_STIL, stilSetzen } from './stil.ts';

type Zahlenfelder = {
  [F in keyof TextstilVoll]: TextstilVoll[F] extends number ? F : never;
}[keyof TextstilVoll];

export interface StilreglerZeile extends Omit<ReglerZeileProps, 'wert' | 'setze' | 'standard'> {
  feld: Zahlenfelder;
  /** Only whole numbers are stored. */
  ganz?: true;
}

/** Sliders for the numbers of a title's style. */
export function Stilregler({ clip, regler }: { clip: Clip; regler: readonly StilreglerZeile[] }) {
  const stil = textStilNormal(clip.text ?? {});
  const faktor = useEditor(({ project }) => titelfaktor(project.settings));
  // `PIXEL` is compared by identity, so a row with a pixel form of its own isn't scaled. With a
  // `faktor` of 2, a `max` of 220 becomes 440 and the default doubles too, while `min`, `schritt`
  // and the stored value stay as they are.
  return regler.map(({ feld, ganz, ...zeile }) => (
    <ReglerZeile
      key={feld}
      {...zeile}
      max={zeile.max * (zeile.form === PIXEL ? faktor : 1)}
      wert={stil[feld]}
      setze={(wert) => stilSetzen(clip, { [feld]: ganz ? Math.round(wert) : wert })}
      standard={NEUER_STIL[feld] * (zeile.form === PIXEL ? faktor : 1)}
    />
  ));
}
