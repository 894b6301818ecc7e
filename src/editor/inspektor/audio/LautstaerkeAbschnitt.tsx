/*
 * Builds the inspector section for a clip's loudness and its fades. The volume goes through
 * KfRegler, which gets the whole clip and a field name, while the two fades are plain sliders that
 * write with patchClip. The rest depends on the clip's state: the button that splits off the sound
 * needs an unmuted video, and the advice about more loudness appears once the volume reaches
 * LAUTESTE.
 */
import { AudioLines } from 'lucide-react';
import type { Clip } from '../../../lib/projekt/typen.ts';
import { LAUTESTE } from '../../../lib/ton/lautstaerke.ts';
import { Hinweis } from '../../../ui/Hinweis.tsx';
import { Knopf } from '../../../ui/Knopf.tsx';
import { ReglerZeile } from '../../../ui/ReglerZeile.tsx';
import { PEGEL, SEKUNDEN } from '../../regler/formen.ts';
import { KfRegler } from '../../regler/KfRegler.tsx';
import { editorStore } from '../../store/store.ts';
import { useEditor } from '../../store/useEditor.ts';
import styles from '../Inspektor.module.css';

/**
 * Each feld serves both to read clip[feld] and as the key of the patch, so `as const` must keep
 * the literal types.
 */
const BLENDEN = [
  { feld: 'fadeIn', name: 'Einblenden' },
  { feld: 'fadeOut', name: 'Ausblenden' },
] as const;

/** How loud a clip is, and how its sound comes and goes. */
export function LautstaerkeAbschnitt({ clip }: { clip: Clip }) {
  // The optional chain makes a clip whose asset isn't in the project count as no video, so the
  // split button stays away.
  const video = useEditor(({ project }) => project.assets[clip.assetId ?? '']?.kind === 'video');
  const { patchClip, audioTrennen } = editorStore.getState();
  return (
    <div className={styles.gruppe}>
      {video && !clip.muted && (
        <Knopf
          icon={AudioLines}
          className={styles.knopf}
          tipp="Der Ton kommt auf eine eigene Audiospur und lässt sich dort frei schneiden und verschieben"
          onClick={() => audioTrennen(clip.id)}
        >
          Ton vom Video trennen
        </Knopf>
      )}
      <KfRegler
        clip={clip}
        feld="volume"
        name="Lautstärke"
        min={0}
        max={LAUTESTE}
        schritt={0.01}
        standard={1}
        form={PEGEL}
      />
      {clip.volume >= LAUTESTE && (
        <Hinweis>
          Lauter geht es hier nicht. Ist der Clip noch zu leise, zieh unten den Kompressor auf oder stell die
          anderen Clips leiser.
        </Hinweis>
      )}
      {BLENDEN.map(({ feld, name }) => (
        <ReglerZeile
          key={feld}
          name={name}
          wert={clip[feld]}
          min={0}
          max={5}
          schritt={0.05}
          form={SEKUNDEN}
          setze={(wert) => patchClip(clip.id, { [feld]: wert })}
          standard={0}
        />
      ))}
    </div>
  );
}
