/*
 * Shows the detailed settings of a title in folding groups: font, wrapping, outline with shadow,
 * and the bar. It renders nothing unless the store's text view is 'profi' and the clip has text.
 * Numbers are described as tables of rows and handed to `Stilregler`; switches, colours and
 * choices write through the local `setze`, and both ways end in `stilSetzen`. Some controls depend
 * on others: the outline colour needs an outline width above 0, and the bar group needs the bar to
 * be on.
 */
import type { Clip } from '../../../lib/projekt/typen.ts';
import { textStilNormal } from '../../../lib/text/stil.ts';
import { Auswahl } from '../../../ui/Auswahl.tsx';
import { Farbfeld } from '../../../ui/Farbfeld.tsx';
import { Feldzeile } from '../../../ui/Feldzeile.tsx';
import { Hinweis } from '../../../ui/Hinweis.tsx';
import { Klappe } from '../../../ui/Klappe.tsx';
import { Schalter } from '../../../ui/Schalter.tsx';
import { zahlform } from '../../../ui/wertform.ts';
import { PIXEL, PROZENT } from '../../regler/formen.ts';
import { useEditor } from '../../store/useEditor.ts';
import styles from '../Inspektor.module.css';
import { LesbarkeitAnzeige } from './LesbarkeitAnzeige.tsx';
import { SchriftWahl } from './SchriftWahl.tsx';
import { Stilregler, type StilreglerZeile } from './Stilregler.tsx';
import { stilSetzen } from './stil.ts';

/**
 * The weights on offer; a title may hold another one, which `eigenerSchnitt` adds to the list.
 */
const SCHNITTE = [
  { wert: 300, text: '300' },
  { wert: 400, text: 'normal' },
  { wert: 500, text: '500' },
  { wert: 600, text: '600' },
  { wert: 700, text: 'fett' },
  { wert: 800, text: '800' },
  { wert: 900, text: 'sehr fett' },
];

const MAL_SCHRIFTGROESSE = zahlform({ stellen: 2, einheit: '×', zusatz: ' Schriftgröße' });

/**
 * The letter spacing has a pixel form of its own rather than the shared `PIXEL`, so `Stilregler`
 * leaves its limit at 24 whatever the frame size. Its lower limit is negative, which allows
 * letters to move closer together.
 */
const SCHRIFT: readonly StilreglerZeile[] = [
  {
    feld: 'tracking',
    name: 'Laufweite',
    min: -4,
    max: 24,
    schritt: 0.5,
    form: zahlform({ stellen: 1, einheit: ' px' }),
  },
  {
    feld: 'lineHeight',
    name: 'Zeilenabstand',
    min: 0.9,
    max: 2,
    schritt: 0.02,
    form: zahlform({ stellen: 2, einheit: '×' }),
  },
  { feld: 'x', name: 'Lage waagerecht', min: 0, max: 1, schritt: 0.005, form: PROZENT },
];

/**
 * Both values are stored as shares, not percentages: the `faktor` of 100 belongs to the display,
 * so a width shown as 80 % is kept as 0.8.
 */
const UMBRUCH: readonly StilreglerZeile[] = [
  {
    feld: 'maxBreite',
    name: 'Größte Textbreite',
    min: 0.2,
    max: 1,
    schritt: 0.01,
    form: zahlform({ faktor: 100, einheit: ' %', zusatz: ' der Bildbreite' }),
  },
  { feld: 'sicherRand', name: 'Sicherer Rand', min: 0, max: 0.2, schritt: 0.005, form: PROZENT },
];

/**
 * The corner radius is the one row here that `Stilregler` scales with the frame, because its form
 * is `PIXEL`. The paddings are multiples of the font size, so their limits need no such scaling.
 */
const BALKEN: readonly StilreglerZeile[] = [
  { feld: 'boxOpacity', name: 'Balken-Deckkraft', min: 0, max: 1, schritt: 0.02, form: PROZENT },
  { feld: 'boxRadius', name: 'Ecken', min: 0, max: 40, schritt: 1, form: PIXEL, ganz: true },
  { feld: 'boxPadX', name: 'Innenabstand seitlich', min: 0, max: 1, schritt: 0.02, form: MAL_SCHRIFTGROESSE },
  {
    feld: 'boxPadY',
    name: 'Innenabstand oben/unten',
    min: 0,
    max: 0.6,
    schritt: 0.01,
    form: MAL_SCHRIFTGROESSE,
  },
];

/** Thickest outline as a share of the frame's shorter side. */
const DICKSTE_KONTUR = 0.03;

/** Everything about a title that most people never need. */
export function TextProfiAbschnitt({ clip }: { clip: Clip }) {
  const profi = useEditor((stand) => stand.textAnsicht === 'profi');
  // Works out the slider's upper limit in whole pixels: a frame of 1920×1080 gives 1080 × 0.03 =
  // 32.4, so 32. The shorter side counts, so turning the frame upright leaves the limit unchanged.
  const kontur = useEditor(({ project: { settings } }) =>
    Math.round(Math.min(settings.width, settings.height) * DICKSTE_KONTUR),
  );
  // This return has to stay below both `useEditor` calls, since React needs the same hooks in the
  // same order on every render, also when the view changes.
  if (!profi || !clip.text) return null;
  const stil = textStilNormal(clip.text);
  // Takes its parameter type from `stilSetzen`, so the fields allowed here follow that function.
  const setze = (felder: Parameters<typeof stilSetzen>[1]) => stilSetzen(clip, felder);
  // A weight that isn't in the list, such as 450, is put in front as an entry of its own, so the
  // selection has an entry for the current value. A listed weight such as 700 adds nothing, which
  // avoids a duplicate.
  const eigenerSchnitt = SCHNITTE.some(({ wert }) => wert === stil.weight)
    ? []
    : [{ wert: stil.weight, text: String(stil.weight) }];

  // A falsy font is passed on as undefined, which makes `stilSetzen` take the field out. The
  // outline row is built here rather than in a table above because its `max` depends on the frame;
  // its form isn't `PIXEL`, so `Stilregler` doesn't scale that limit a second time.
  return (
    <>
      <Klappe titel="Schrift" start>
        <SchriftWahl wert={clip.text.font ?? ''} setz={(font) => setze({ font: font || undefined })} />
        <Feldzeile name="Schriftschnitt">
          <Auswahl
            name="Schriftschnitt"
            className={styles.breit}
            werte={[...eigenerSchnitt, ...SCHNITTE]}
            wert={stil.weight}
            setze={(weight) => setze({ weight })}
          />
        </Feldzeile>
        <Schalter an={stil.uppercase} setze={(uppercase) => setze({ uppercase })}>
          Großbuchstaben
        </Schalter>
        <Schalter an={stil.italic} setze={(italic) => setze({ italic })}>
          Kursiv
        </Schalter>
        <Stilregler clip={clip} regler={SCHRIFT} />
      </Klappe>

      <Klappe titel="Umbruch und Breite" start>
        <Schalter an={stil.autoUmbruch} setze={(autoUmbruch) => setze({ autoUmbruch })}>
          Automatisch umbrechen
        </Schalter>
        <Hinweis>
          An: Velmo bricht an Leerzeichen um, hält den sicheren Rand ein und verkleinert notfalls, statt Text
          abzuschneiden. Aus: der Text wird nur an selbst getippten Zeilenwechseln umbrochen und kann aus dem
          Bild laufen.
        </Hinweis>
        <Stilregler clip={clip} regler={UMBRUCH} />
      </Klappe>

      <Klappe titel="Kontur und Schatten" start>
        <Stilregler
          clip={clip}
          regler={[
            {
              feld: 'outlineWidth',
              name: 'Kontur',
              min: 0,
              max: kontur,
              schritt: 1,
              form: zahlform({ einheit: ' px', wort: 'aus' }),
              ganz: true,
            },
          ]}
        />
        {stil.outlineWidth > 0 && (
          <Feldzeile name="Konturfarbe">
            <Farbfeld
              name="Konturfarbe"
              className={styles.breit}
              wert={stil.outlineColor}
              setze={(outlineColor) => setze({ outlineColor })}
            />
          </Feldzeile>
        )}
        <Schalter an={stil.shadow} setze={(shadow) => setze({ shadow })}>
          Schatten
        </Schalter>
      </Klappe>

      {stil.box && (
        <Klappe titel="Balken" start>
          <Feldzeile name="Balkenfarbe">
            <Farbfeld
              name="Balkenfarbe"
              className={styles.breit}
              wert={stil.boxColor}
              setze={(boxColor) => setze({ boxColor })}
            />
          </Feldzeile>
          <Stilregler clip={clip} regler={BALKEN} />
          <Schalter an={stil.boxPerLine} setze={(boxPerLine) => setze({ boxPerLine })}>
            Balken je Zeile
          </Schalter>
        </Klappe>
      )}
      <LesbarkeitAnzeige stil={clip.text} />
    </>
  );
}
