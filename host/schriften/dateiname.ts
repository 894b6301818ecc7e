import { ohneEndung } from '../../src/lib/medien/pfad.ts';

/** Words of a font's file name that tell its weight. */
const GEWICHTE = new Map(
  Object.entries({
    100: ['thin', 'hairline'],
    200: ['extralight', 'ultralight'],
    300: ['light'],
    400: ['book', 'regular', 'normal', 'roman'],
    500: ['medium'],
    600: ['semibold', 'demibold'],
    700: ['bold'],
    800: ['extrabold', 'ultrabold'],
    900: ['heavy', 'black', 'fat'],
  }).flatMap(([gewicht, woerter]) => woerter.map((wort) => [wort, Number(gewicht)] as const)),
);
const KURSIV = /(italic|oblique)$/i;
/** "Bold-Italic" needs two looks at the end of a name. */
const BLICKE = 2;

/** Family, weight and slope that the name of a font file tells. */
export function deuten(dateiname: string): { familie: string; gewicht: number; kursiv: boolean } {
  const roh = ohneEndung(dateiname);
  const woerter = roh.split(/[-_. ]+/).filter(Boolean);
  let gewicht = 400;
  let kursiv = false;

  for (let blick = 0; blick < BLICKE; blick++) {
    const letztes = woerter.at(-1) ?? '';
    const stamm = letztes.replace(KURSIV, '');
    if (stamm !== letztes) kursiv = true;
    const stil = GEWICHTE.get(stamm.toLowerCase());
    if (stil) gewicht = stil;
    if (stamm && !stil) {
      woerter[woerter.length - 1] = stamm;
      break;
    }
    // A font may be called "Bold" and nothing else.
    if (woerter.length < 2) break;
    woerter.pop();
  }

  const familie = woerter.join(' ').replace(/([a-z])([A-Z])/g, '$1 $2');
  return { familie: familie || roh, gewicht, kursiv };
}
