/*
 * Shows the settings of one mask and turns each change into a complete new mask for `setze`; it
 * doesn't write to the clip itself. Sliders come from a table whose `feld` names the property that
 * they read and write. The buttons for points and movement go through the mask helpers instead,
 * and the two for movement first have `kopfImClip` translate the playhead into a time for this
 * clip. A moving mask is offered the button that stops it, a still one the button that gives it a
 * further shape.
 */
import { formFesthalten, maskeAnimiert, punkteBei, punktHinzu, punktWeg } from '../../../lib/bild/masken.ts';
import { KOPF_DANEBEN, kopfImClip } from '../../../lib/keyframes/amkopf.ts';
import type { ClipMaske } from '../../../lib/projekt/stile.ts';
import type { Clip } from '../../../lib/projekt/typen.ts';
import { Auswahl } from '../../../ui/Auswahl.tsx';
import { Feldzeile } from '../../../ui/Feldzeile.tsx';
import { Hinweis } from '../../../ui/Hinweis.tsx';
import { Knopf } from '../../../ui/Knopf.tsx';
import { ReglerZeile } from '../../../ui/ReglerZeile.tsx';
import { Schalter } from '../../../ui/Schalter.tsx';
import { type Wertform, zahlform } from '../../../ui/wertform.ts';
import { PROZENT } from '../../regler/formen.ts';
import { editorStore } from '../../store/store.ts';
import styles from '../Inspektor.module.css';
import knoepfe from './MaskenPanel.module.css';

const MODI = [
  { wert: 'addieren', text: 'Addieren – kommt dazu' },
  { wert: 'abziehen', text: 'Abziehen – wird weggenommen' },
  { wert: 'schneiden', text: 'Schneiden – nur die Überschneidung bleibt' },
] as const;

/**
 * Stored values are fractions and are shown as percent with one decimal: a slider step of 0.002
 * appears as 0.2 %.
 */
const ANTEIL = { faktor: 100, stellen: 1, einheit: ' %' };
const VERSATZ = zahlform({ ...ANTEIL, mitPlus: true, wort: 'aus' });
const VERSATZFORM: Wertform = {
  ...VERSATZ,
  // Swaps the sign for a direction in words. The minus looked for is the typographic one, not the
  // hyphen, and must be the one that `VERSATZ.text` writes, or the sign would stay. A text without
  // either sign passes unchanged.
  ganz: (wert) => VERSATZ.text(wert).replace('+', 'nach außen ').replace('−', 'nach innen '),
};

/**
 * `as const` keeps each `feld` a literal type, which is what lets `maske[feld]` and the patch
 * below be checked against the fields of the mask. The middle slider is the only one that goes
 * below zero: its two ends lie 10 % to either side.
 */
const REGLER = [
  {
    feld: 'weich',
    name: 'Weiche Kante',
    min: 0,
    max: 0.3,
    schritt: 0.002,
    form: zahlform({ ...ANTEIL, wort: 'hart' }),
  },
  { feld: 'erweitern', name: 'Kante verschieben', min: -0.1, max: 0.1, schritt: 0.002, form: VERSATZFORM },
  { feld: 'deckkraft', name: 'Deckkraft', min: 0, max: 1, schritt: 0.02, form: PROZENT },
] as const;

interface MaskenwerteProps {
  clip: Clip;
  maske: ClipMaske;
  /** Above it no mask is left to reckon with. */
  erste: boolean;
  /**
   * Expects the whole mask, not just the changed fields; that is why the calls that change single
   * fields spread `maske` first.
   */
  setze: (neu: ClipMaske) => void;
}

/** The settings of the chosen mask. */
export function Maskenwerte({ clip, maske, erste, setze }: MaskenwerteProps) {
  // Serves two purposes further down: with 3 points or fewer "Punkt weg" is disabled, so that
  // button can't go below a triangle, and `punkte - 1` is the index of the last point, the one it
  // takes away.
  const punkte = maske.formen[0]?.punkte.length ?? 0;
  const bewegt = maskeAnimiert(maske);

  function bewegen() {
    // The playhead is read at the moment of the click. Subscribing to it would draw this panel
    // again whenever it moves.
    const { playhead, setStatus } = editorStore.getState();
    const { zeit, getroffen } = kopfImClip(clip, playhead);
    // Getting the very same object back is taken to mean that there was nothing to hold, so the
    // user gets a hint instead of a change without effect. A playhead beside the clip is reported
    // before that, and in both cases the mask stays as it is.
    const neu = formFesthalten(maske, zeit);
    if (!getroffen) setStatus(KOPF_DANEBEN);
    else if (neu === maske) setStatus('Stell den Abspielkopf dorthin, wo die Form anders sein soll.');
    else setze(neu);
  }

  function stillstellen() {
    const { zeit } = kopfImClip(clip, editorStore.getState().playhead);
    // The points are worked out from the old shapes before these are replaced. With shapes at 0
    // and 2 and the playhead at 1, the form seen at 1 becomes the only one and moves to time 0, so
    // it holds for the whole clip.
    setze({ ...maske, formen: [{ t: 0, punkte: punkteBei(maske, zeit) }] });
  }

  return (
    <>
      {erste ? (
        <Hinweis>Die erste Maske bestimmt, was überhaupt zu sehen ist.</Hinweis>
      ) : (
        <Feldzeile oben name="Verrechnen mit den Masken darüber">
          <Auswahl
            name="Verrechnen mit den Masken darüber"
            className={styles.breit}
            werte={MODI}
            wert={maske.modus}
            setze={(modus) => setze({ ...maske, modus })}
          />
        </Feldzeile>
      )}
      {REGLER.map(({ feld, ...regler }) => (
        <ReglerZeile
          key={feld}
          {...regler}
          wert={maske[feld]}
          setze={(wert) => setze({ ...maske, [feld]: wert })}
        />
      ))}
      <Schalter an={maske.invert} setze={(invert) => setze({ ...maske, invert })}>
        Umkehren – innen weg statt außen
      </Schalter>
      <div className={knoepfe.neue}>
        <Knopf
          groesse="klein"
          tipp="Einen Punkt zwischen dem ersten und zweiten einfügen"
          onClick={() => setze(punktHinzu(maske, 0))}
        >
          Punkt dazu
        </Knopf>
        <Knopf
          groesse="klein"
          tipp="Den letzten Punkt entfernen"
          disabled={punkte <= 3}
          onClick={() => setze(punktWeg(maske, punkte - 1))}
        >
          Punkt weg
        </Knopf>
        {bewegt ? (
          <Knopf
            groesse="klein"
            tipp="Die Bewegung der Maskenform entfernen; die Form von jetzt bleibt"
            onClick={stillstellen}
          >
            Bewegung weg
          </Knopf>
        ) : (
          <Knopf
            groesse="klein"
            tipp="Die Form am Abspielkopf wird eine eigene: Dazwischen bewegt sich die Maske"
            onClick={bewegen}
          >
            Form bewegen
          </Knopf>
        )}
      </div>
      <Hinweis>
        {bewegt
          ? `Die Form ist bewegt – ${maske.formen.length} Stützstellen. Im Monitor an einem Punkt ziehen setzt an der Stelle des Abspielkopfs eine neue.`
          : 'Im Monitor an einem Punkt ziehen verschiebt ihn, für den ganzen Clip. „Form bewegen" gibt der Maske am Abspielkopf eine eigene Form.'}
      </Hinweis>
    </>
  );
}
