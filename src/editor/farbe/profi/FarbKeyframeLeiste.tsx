/*
 * Switches the colour keyframes of a clip on and off and, while they are on, draws a strip to set,
 * remove and visit them. Everything shown is worked out on each render from the clip and `zeit`, a
 * moment in the clip's own time; no local state is kept. Colour edits go through `farbeSchreiben`
 * as a function of a clip and a moment, while the arrows and points only move the playhead in the
 * editor store.
 */
import { ChevronLeft, ChevronRight, Diamond, Timer, Trash2 } from 'lucide-react';
import {
  FARB_KF_NAH,
  farbKfBei,
  farbKfSetzen,
  farbKfWeg,
  hatFarbKf,
  standBei,
} from '../../../lib/farbe/farbkeyframes.ts';
import { farbKfUmschalten } from '../../../lib/farbe/schritte.ts';
import type { Farbkeyframe } from '../../../lib/projekt/farbtypen.ts';
import { clipDauer } from '../../../lib/tempo/dauer.ts';
import { dauerSek } from '../../../lib/zeitachse/zeittext.ts';
import { IconKnopf } from '../../../ui/Knopf.tsx';
import { klassen } from '../../../ui/klassen.ts';
import { tastengruppe } from '../../../ui/tabhalt.ts';
import spur from '../../regler/KfLeiste.module.css';
import { editorStore } from '../../store/store.ts';
import { farbeSchreiben } from '../schreiben.ts';
import type { Farbblick } from '../useFarbziel.ts';
import styles from './FarbKeyframeLeiste.module.css';

/** Lets the colours of a clip change along its way: a button, and then a row of steps between its colour keyframes. */
export function FarbKeyframeLeiste({ clip, zeit }: Farbblick) {
  const an = hatFarbKf(clip);
  const dauer = clipDauer(clip);
  const punkte = clip.farbKf ?? [];
  // Compared by identity with the points of the track further down to dim the others, so it has to
  // be the entry of `clip.farbKf` itself, not a copy.
  const hier = farbKfBei(clip.farbKf, zeit);
  const { setPlayhead, setStatus } = editorStore.getState();
  // Keyframe times count from the start of the clip, the playhead does not: a point at 2 in a clip
  // that starts at 10 puts the playhead at 12.
  const hin = (punkt: Farbkeyframe) => setPlayhead(clip.start + punkt.t);
  // One search result gives both the disabled state and the click. The arrows search beyond
  // `FARB_KF_NAH` on either side of `zeit`, so the keyframe the playhead stands on is passed over;
  // they find the nearest neighbour only while the list is in order of time.
  const sprung = (punkt: Farbkeyframe | undefined) => ({
    disabled: !punkt,
    onClick: () => punkt && hin(punkt),
  });
  // A share of the clip's length: a time of 1.5 in a clip of 6 sits at 25%.
  const ort = (t: number) => `${(100 * t) / dauer}%`;

  function umschalten() {
    farbeSchreiben(clip.id, farbKfUmschalten);
    // `an` still holds the state from the render before the click, so true here means the
    // keyframes are being switched off.
    setStatus(
      an
        ? 'Farb-Keyframes aus – das Bild von dieser Stelle gilt jetzt für den ganzen Clip.'
        : 'Farb-Keyframes an: Änderungen werden jetzt an der Stelle des Abspielkopfs festgehalten.',
    );
  }

  const setzenOderWeg = () =>
    farbeSchreiben(clip.id, (c, u) => {
      // The search runs again on the `c` and `u` handed in, not on `hier` from the render, so the
      // decision and the write rest on the same clip and moment.
      if (!farbKfBei(c.farbKf, u)) return { farbKf: farbKfSetzen(c.farbKf, u, standBei(c, u)) };
      const rest = farbKfWeg(c.farbKf, u);
      // With the last one the colours stop changing and stay as they are seen.
      return rest.length ? { farbKf: rest } : farbKfUmschalten(c, u);
    });

  // Stands alone while keyframes are off and leads the strip while they are on.
  const uhr = (
    <IconKnopf
      icon={Timer}
      groesse="klein"
      gefuellt={false}
      className={klassen(an && styles.an)}
      tipp={
        an
          ? 'Farb-Keyframes abschalten – der Stand von hier bleibt stehen'
          : 'Farb-Keyframes einschalten: das Grading kann sich über den Clip verändern'
      }
      onClick={umschalten}
    />
  );
  if (!an) return uhr;
  return (
    <div className={styles.leiste} {...tastengruppe('Farb-Keyframes')}>
      {uhr}
      <span className={styles.wort}>Keyframes · {punkte.length}</span>
      <IconKnopf
        icon={ChevronLeft}
        groesse="klein"
        tipp="Zum Keyframe davor"
        {...sprung(punkte.findLast(({ t }) => t < zeit - FARB_KF_NAH))}
      />
      <IconKnopf
        icon={Diamond}
        groesse="klein"
        gefuellt={hier !== null}
        tipp={hier ? 'Keyframe hier entfernen' : 'Keyframe mit dem jetzigen Bild hier setzen'}
        onClick={setzenOderWeg}
      />
      <IconKnopf
        icon={ChevronRight}
        groesse="klein"
        tipp="Zum Keyframe danach"
        {...sprung(punkte.find(({ t }) => t > zeit + FARB_KF_NAH))}
      />
      <div className={klassen(spur.spur, styles.spur)} data-tipp="Keyframes im Clip – Klick springt hin">
        <span className={spur.kopf} style={{ left: ort(zeit) }} />
        {punkte.map((punkt) => (
          <button
            key={punkt.t}
            type="button"
            aria-label={`Keyframe bei ${dauerSek(punkt.t, 2)}`}
            className={klassen(spur.punkt, punkt !== hier && styles.fern)}
            style={{ left: ort(punkt.t) }}
            onClick={() => hin(punkt)}
          />
        ))}
      </div>
      <IconKnopf icon={Trash2} groesse="klein" tipp="Keyframes weg" onClick={umschalten} />
    </div>
  );
}
