import { pegelText } from '../../lib/anzeige/werte.ts';
import { dbZuFaktor } from '../../lib/ton/klang.ts';
import { type Wertform, zahlform } from '../../ui/wertform.ts';
import { zahlLesen } from '../../ui/zahl.ts';

/** How the values of clips are written beside their sliders. */
export const PROZENT = zahlform({ faktor: 100, einheit: ' %' });
/** Above 0 % something happens. */
export const PROZENT_ODER_AUS = zahlform({ faktor: 100, einheit: ' %', wort: 'aus' });
export const GRAD = zahlform({ einheit: '°' });
export const PIXEL = zahlform({ einheit: ' px' });
export const SEKUNDEN = zahlform({ stellen: 1, einheit: ' s' });
export const MILLISEKUNDEN = zahlform({ faktor: 1000, einheit: ' ms' });
export const TEMPO = zahlform({ stellen: 2, einheit: '×' });

/** A linear gain, shown and typed as a level. */
export const PEGEL: Wertform = {
  text: pegelText,
  lesen(eingabe) {
    if (/∞/.test(eingabe)) return 0;
    const dezibel = zahlLesen(eingabe);
    // The timeline tells volumes in percent.
    if (dezibel !== null && eingabe.includes('%')) return dezibel / 100;
    return dezibel === null ? null : dbZuFaktor(dezibel);
  },
};
