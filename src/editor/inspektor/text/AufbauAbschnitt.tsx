/*
 * Chooses how a title builds itself up and tunes the pace of it. The list picks an animator, and
 * only with one chosen do the two sliders and the hints appear. Changes go through `stilSetzen`,
 * and the total time from `textAnimDauer` is held against the length of the clip to warn when the
 * title is gone before it is complete.
 */
import type { Clip } from '../../../lib/projekt/typen.ts';
import { clipDauer } from '../../../lib/tempo/dauer.ts';
import { animatorNach, animatorVon, KEIN_ANIMATOR, TEXT_ANIMATOREN } from '../../../lib/text/animatoren.ts';
import { textAnimDauer } from '../../../lib/text/einheiten.ts';
import { dauerSek } from '../../../lib/zeitachse/zeittext.ts';
import { Auswahl } from '../../../ui/Auswahl.tsx';
import { Feldzeile } from '../../../ui/Feldzeile.tsx';
import { Hinweis } from '../../../ui/Hinweis.tsx';
import { ReglerZeile } from '../../../ui/ReglerZeile.tsx';
import { MILLISEKUNDEN } from '../../regler/formen.ts';
import styles from '../Inspektor.module.css';
import { stilSetzen } from './stil.ts';

const WERTE = TEXT_ANIMATOREN.map(({ id, name, hinweis }) => ({ wert: id, text: name, tipp: hinweis }));

/** How a title builds itself up, character by character. */
export function AufbauAbschnitt({ clip }: { clip: Clip }) {
  if (!clip.text) return null;
  // The row from the table only gives the sliders their standard values. What they show comes from
  // `animator` below, so a title whose pace was changed still has something to go back to.
  const zeile = animatorNach(clip.text.animator);
  const animator = animatorVon(clip.text);
  // The comparison further down is strict: a build-up of 2.4 s on a title that stands for 2 s
  // brings the warning, one of exactly 2 s doesn't.
  const dauer = textAnimDauer(clip.text);
  // Each choice in the list also clears `animatorAb`, while `animatorStaffel` and `animatorDauer`
  // are not part of that patch. `KEIN_ANIMATOR` exists for the list only and is handed on as
  // `undefined`.
  return (
    <div className={styles.gruppe}>
      <Feldzeile oben name="Aufbau Zeichen für Zeichen">
        <Auswahl
          name="Aufbau Zeichen für Zeichen"
          className={styles.breit}
          werte={WERTE}
          wert={animator?.id ?? KEIN_ANIMATOR}
          setze={(id) =>
            stilSetzen(clip, { animator: id === KEIN_ANIMATOR ? undefined : id, animatorAb: undefined })
          }
        />
      </Feldzeile>
      {animator && (
        <>
          <Hinweis>{animator.hinweis}</Hinweis>
          <ReglerZeile
            name="Abstand der Teile"
            wert={animator.staffel}
            min={0.005}
            max={0.3}
            schritt={0.005}
            form={MILLISEKUNDEN}
            setze={(animatorStaffel) => stilSetzen(clip, { animatorStaffel })}
            standard={zeile?.staffel}
          />
          <ReglerZeile
            name="Dauer je Teil"
            wert={animator.dauer}
            min={0.05}
            max={1.2}
            schritt={0.01}
            form={MILLISEKUNDEN}
            setze={(animatorDauer) => stilSetzen(clip, { animatorDauer })}
            standard={zeile?.dauer}
          />
          {dauer > clipDauer(clip) && (
            <Hinweis art="warnung">
              Der Titel ist zu kurz: Er steht {dauerSek(clipDauer(clip))} da, der Aufbau braucht{' '}
              {dauerSek(dauer)}. Zieh ihn länger, oder stell den Abstand der Teile kleiner.
            </Hinweis>
          )}
          <Hinweis>
            Der Aufbau dauert {dauerSek(dauer, 2)}. Im Export wird dieser Titel Bild für Bild gerechnet – das
            kostet beim Exportieren etwas Zeit, dafür sieht das Video genauso aus wie die Vorschau.
          </Hinweis>
        </>
      )}
    </div>
  );
}
