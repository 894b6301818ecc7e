/*
 * Searches for looks that suit a chosen mood and puts the picked one on the clip. `looksSuchen`
 * starts the search, the store `lookvorschlaege` delivers the result, and a click on a proposal
 * writes it through `farbeSchreiben`.
 */
import { useState } from 'react';
import { useStore } from 'zustand';
import {
  ABSICHTEN,
  type Absichtsname,
  type Lookvorschlag,
} from '../../../lib/farbe/analyse/lookvorschlag.ts';
import { standBei } from '../../../lib/farbe/farbkeyframes.ts';
import { einfachschritt, schrittSetzen } from '../../../lib/farbe/schritte.ts';
import type { Clip } from '../../../lib/projekt/typen.ts';
import { Auswahl } from '../../../ui/Auswahl.tsx';
import { Hinweis } from '../../../ui/Hinweis.tsx';
import { Knopf } from '../../../ui/Knopf.tsx';
import { editorStore } from '../../store/store.ts';
import { farbeSchreiben } from '../schreiben.ts';
import styles from './FarbWerkzeuge.module.css';
import { looksSuchen, lookvorschlaege } from './rechnen.ts';

interface LookvorschlaegeProps {
  clip: Clip;
  /**
   * Locks only the search button; proposals already listed can still be taken.
   */
  aus: boolean;
}

/** Proposes film looks for a mood. */
export function Lookvorschlaege({ clip, aus }: LookvorschlaegeProps) {
  const [absicht, setAbsicht] = useState<Absichtsname>('kino');
  const { lauf, ergebnis } = useStore(lookvorschlaege);
  // Proposals are shown only if the first clip of their run is this one, so they vanish when
  // another clip is chosen.
  const looks = lauf?.clipIds[0] === clip.id ? ergebnis : null;

  function nehmen({ id, name }: Lookvorschlag) {
    // The step to write to is worked out inside the callback, from the clip and time handed in, so
    // it fits the state being changed. `lookStaerke: 1` sets the look at full strength.
    farbeSchreiben(clip.id, (c, zeit) =>
      schrittSetzen(c, zeit, einfachschritt(standBei(c, zeit)), { look: id, lookStaerke: 1 }),
    );
    editorStore.getState().setStatus(`Look „${name}" gesetzt. Rückgängig mit Strg+Z.`);
  }

  return (
    <section className={styles.gruppe}>
      <h3>Look vorschlagen</h3>
      <div className={styles.zeile}>
        <Auswahl
          name="Absicht"
          className={styles.breit}
          werte={ABSICHTEN.map(({ id, name }) => ({ wert: id, text: name }))}
          wert={absicht}
          setze={setAbsicht}
        />
        <Knopf disabled={aus} onClick={() => looksSuchen(clip, absicht)}>
          Vorschlagen
        </Knopf>
      </div>
      <Hinweis>{ABSICHTEN.find(({ id }) => id === absicht)!.hilfe}</Hinweis>
      {looks?.map((look) => (
        <button key={look.id} type="button" className={styles.vorschlag} onClick={() => nehmen(look)}>
          <b>{look.name}</b>
          <i>{look.grund}</i>
        </button>
      ))}
    </section>
  );
}
