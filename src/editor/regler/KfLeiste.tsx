import { ChevronLeft, ChevronRight, Timer } from 'lucide-react';
import type { MouseEvent } from 'react';
import { begrenzt } from '../../lib/begrenzt.ts';
import { kfEntferneBei, kfVerschiebe } from '../../lib/keyframes/karte.ts';
import { kfDanach, kfDavor, kfListe } from '../../lib/keyframes/liste.ts';
import type { Clip, Keyframe, KfKarte } from '../../lib/projekt/typen.ts';
import { clipDauer } from '../../lib/tempo/dauer.ts';
import { IconKnopf } from '../../ui/Knopf.tsx';
import { editorStore } from '../store/store.ts';
import styles from './KfLeiste.module.css';
import { keyframeZiehen } from './keyframeZiehen.ts';

/** Pixels from the middle of a mark in which the hand gets hold of it. */
const GREIFWEITE = 8;

interface KfLeisteProps {
  clip: Clip;
  feld: string;
  /** Where the keyframes lie: the clip's own, or those of one of its effects. */
  kf: KfKarte | undefined;
  schreiben: (kf: KfKarte | undefined) => void;
  /** Drops them all; the value from here stays. */
  abschalten: () => void;
  /** Where the playhead stands in the clip, in seconds. */
  stelle: number;
}

/** The keyframes of a property along its clip, the way from one to the next, and the way out. */
export function KfLeiste({ clip, feld, kf, schreiben, abschalten, stelle }: KfLeisteProps) {
  const { setPlayhead } = editorStore.getState();
  const dauer = clipDauer(clip);
  const ort = (t: number) => `${(begrenzt(t / dauer, 0, 1) * 100).toFixed(3)}%`;
  const punkte = kfListe({ kf }, feld);

  /** The track itself takes the pointer: a mark may vanish under the hand when it is dragged over another. */
  function punktUnter({ currentTarget, clientX }: MouseEvent<HTMLElement>): Keyframe | undefined {
    const { left, width } = currentTarget.getBoundingClientRect();
    const abstand = ({ t }: Keyframe) => Math.abs(left + (t / dauer) * width - clientX);
    return punkte.filter((punkt) => abstand(punkt) <= GREIFWEITE).sort((a, b) => abstand(a) - abstand(b))[0];
  }

  const sprung = (punkt: Keyframe | null) => ({
    disabled: !punkt,
    onClick: () => punkt && setPlayhead(clip.start + punkt.t),
  });

  return (
    <div className={styles.leiste}>
      {/* biome-ignore lint/a11y/noStaticElementInteractions: the buttons beside it do the same by key */}
      <div
        className={styles.spur}
        role="presentation"
        data-tipp={`${punkte.length} Keyframes – ziehen verschiebt, Doppelklick löscht`}
        onPointerDown={(druck) => {
          const punkt = punktUnter(druck);
          if (!punkt) return;
          const { t } = punkt;
          keyframeZiehen(druck, clip, t, (nach) => schreiben(kfVerschiebe(kf, [feld], t, nach, dauer)));
        }}
        onDoubleClick={(klick) => {
          const punkt = punktUnter(klick);
          if (punkt) schreiben(kfEntferneBei(kf, [feld], punkt.t));
        }}
      >
        <span className={styles.kopf} style={{ left: ort(stelle) }} />
        {punkte.map(({ t }) => (
          <span key={t} className={styles.punkt} style={{ left: ort(t) }} />
        ))}
      </div>
      <span className={styles.spruenge}>
        <IconKnopf
          icon={ChevronLeft}
          groesse="klein"
          tipp="Zum Keyframe davor"
          {...sprung(kfDavor(punkte, stelle))}
        />
        <IconKnopf
          icon={ChevronRight}
          groesse="klein"
          tipp="Zum Keyframe danach"
          {...sprung(kfDanach(punkte, stelle))}
        />
      </span>
      <IconKnopf
        icon={Timer}
        groesse="klein"
        className={styles.uhr}
        tipp="Keyframes abschalten - der Wert von hier bleibt stehen"
        onClick={abschalten}
      />
    </div>
  );
}
