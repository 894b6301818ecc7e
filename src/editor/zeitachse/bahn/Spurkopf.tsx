/*
 * Draws the head of one track: its short name, its kind and a row of buttons that mute, solo,
 * lock, hide or remove it. The head keeps no state of its own. Each switch shows a field of the
 * track it is given and writes the opposite value to the editor store, so its look changes only
 * when a new track comes back in through the props.
 */
import { Eye, EyeOff, Lock, LockOpen, Minus } from 'lucide-react';
import { memo, type ReactNode } from 'react';
import type { Spur } from '../../../lib/projekt/typen.ts';
import { istMusikspur, spurKuerzel } from '../../../lib/zeitachse/masse.ts';
import { Icon } from '../../../ui/Icon.tsx';
import { klassen } from '../../../ui/klassen.ts';
import { tastengruppe } from '../../../ui/tabhalt.ts';
import { editorStore } from '../../store/store.ts';
import { spurEntfernen } from '../spurentfernen.ts';
import styles from './Spurkopf.module.css';

/** Name and switches of a track. */
export const Spurkopf = memo(function Spurkopf({ spur, hoehe }: { spur: Spur; hoehe: number }) {
  const musik = istMusikspur(spur);
  // Video is asked first, so "Musik" can only stand on a track of another kind.
  const art = spur.kind === 'video' ? 'Video' : musik ? 'Musik' : 'Audio';
  // The new value is fixed while drawing, not read from the store on the click. As memo compares
  // props by identity, a changed track must arrive as a new object, or the next click would send
  // the same value again.
  const schalten = (felder: Partial<Spur>) => () => editorStore.getState().patchTrack(spur.id, felder);
  return (
    <div
      className={klassen(styles.kopf, musik && styles.musik)}
      style={{ height: hoehe }}
      data-spurkopf={spur.id}
      {...tastengruppe(spur.name)}
    >
      <span className={styles.kuerzel}>{spurKuerzel(spur)}</span>
      <span className={styles.art}>{art}</span>
      <Spurschalter
        tipp="Spur stummschalten"
        an={spur.muted}
        art={styles.heiss}
        tun={schalten({ muted: !spur.muted })}
      >
        M
      </Spurschalter>
      <Spurschalter
        tipp="Solo: nur diese Spur hören"
        an={Boolean(spur.solo)}
        art={styles.solo}
        tun={schalten({ solo: !spur.solo })}
      >
        S
      </Spurschalter>
      <Spurschalter
        tipp="Spur sperren"
        an={spur.locked}
        art={styles.heiss}
        tun={schalten({ locked: !spur.locked })}
      >
        <Icon bild={spur.locked ? Lock : LockOpen} groesse={14} />
      </Spurschalter>
      {spur.kind === 'audio' ? (
        <span className={styles.kein} />
      ) : (
        <Spurschalter
          tipp="Spur ein-/ausblenden"
          an={spur.hidden}
          art={styles.heiss}
          tun={schalten({ hidden: !spur.hidden })}
        >
          <Icon bild={spur.hidden ? EyeOff : Eye} groesse={14} />
        </Spurschalter>
      )}
      <Spurschalter tipp="Diese Spur entfernen (Rechtsklick für mehr)" tun={() => spurEntfernen(spur.id)}>
        <Icon bild={Minus} groesse={14} />
      </Spurschalter>
    </div>
  );
});

interface SpurschalterProps {
  tipp: string;
  /**
   * Left out for a plain button such as the one that removes the track: React then writes no
   * aria-pressed, while false would announce a switch that is off.
   */
  an?: boolean;
  /** Look while it is on. */
  art?: string;
  tun: () => void;
  children: ReactNode;
}

function Spurschalter({ tipp, an, art, tun, children }: SpurschalterProps) {
  return (
    <button
      type="button"
      className={klassen(styles.schalter, an && art)}
      data-tipp={tipp}
      aria-label={tipp}
      aria-pressed={an}
      onClick={tun}
    >
      {children}
    </button>
  );
}
