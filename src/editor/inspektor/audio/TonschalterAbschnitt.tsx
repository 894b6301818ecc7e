/*
 * Offers muting, ducking and noise removal for one clip. Each control shows the clip's value and
 * writes its own field through one shared helper. Two of the fields may be absent: ducking counts
 * as on only when it is exactly true, and a missing entrauschen shows as 0.
 */
import type { Clip } from '../../../lib/projekt/typen.ts';
import { Hinweis } from '../../../ui/Hinweis.tsx';
import { ReglerZeile } from '../../../ui/ReglerZeile.tsx';
import { Schalter } from '../../../ui/Schalter.tsx';
import { PROZENT_ODER_AUS } from '../../regler/formen.ts';
import { editorStore } from '../../store/store.ts';
import styles from '../Inspektor.module.css';

/** What else happens to the sound of a clip. */
export function TonschalterAbschnitt({ clip }: { clip: Clip }) {
  // Passes on just the changed field, such as { muted: true }, and leaves the others out of the
  // patch. The action is fetched from the store at the moment of the change.
  const setze = (felder: Partial<Clip>) => editorStore.getState().patchClip(clip.id, felder);
  return (
    <div className={styles.gruppe}>
      <Schalter an={clip.muted} setze={(muted) => setze({ muted })}>
        Ton dieses Clips stumm
      </Schalter>
      <Schalter an={clip.ducking === true} setze={(ducking) => setze({ ducking })}>
        Automatisch leiser, wenn gesprochen wird
      </Schalter>
      <Hinweis>
        Für Musik gedacht: Läuft auf einer anderen Spur ein Clip, den man deutlich hört, geht dieser weich auf
        etwa ein Viertel herunter und danach wieder hoch. In Sprechpausen bleibt er unten.
      </Hinweis>
      <ReglerZeile
        name="Rauschen entfernen"
        wert={clip.entrauschen ?? 0}
        min={0}
        max={1}
        schritt={0.05}
        form={PROZENT_ODER_AUS}
        setze={(entrauschen) => setze({ entrauschen })}
        standard={0}
      />
      <Hinweis>Rauschen entfernen wirkt beim Export. In der Vorschau hörst du den Originalton.</Hinweis>
    </div>
  );
}
