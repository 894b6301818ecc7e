import { inSichererFlaeche } from '../bild/sichereflaeche.ts';
import type { Pixelmass } from '../bild/zelle.ts';
import type { TextStil } from '../projekt/stile.ts';
import { textStilNormal } from '../text/stil.ts';
import { kurzeKante, laengenMal } from '../textvorlagen/vorlage.ts';

/** Pixels below which nobody can read a title. */
const KLEINSTE_SCHRIFT = 12;

/** A title whose letters and lines are `faktor` times as large. */
export function kleinererText(text: TextStil, faktor: number): TextStil {
  const { size } = textStilNormal(text);
  const neu = Math.max(KLEINSTE_SCHRIFT, Math.round(size * faktor));
  return { ...text, ...laengenMal(text, neu / size), size: neu };
}

/** A title in another frame: as large beside its shorter edge, and where a phone shows all of it. */
export function textInRahmen(text: TextStil, alt: Pixelmass, neu: Pixelmass): TextStil {
  const faktor = kurzeKante(neu.b, neu.h) / kurzeKante(alt.b, alt.h);
  return inSichererFlaeche(kleinererText(text, faktor), { width: neu.b, height: neu.h });
}
