/*
 * Sets how fast a clip plays, at one steady speed or along a curve. Choosing a fixed step writes
 * the speed and drops the curve in a single patch, so the two don't compete. As long as there is a
 * curve, no step is marked and the slider is invisible. Length and end are worked out from the
 * clip on each render and so follow a change of either kind.
 */
import type { Clip } from '../../../lib/projekt/typen.ts';
import { clipDauer, clipEnde } from '../../../lib/tempo/dauer.ts';
import { zeitcodeText } from '../../../lib/zeitachse/zeitcode.ts';
import { dauerSek } from '../../../lib/zeitachse/zeittext.ts';
import { Feldzeile } from '../../../ui/Feldzeile.tsx';
import { Hinweis } from '../../../ui/Hinweis.tsx';
import { ReglerZeile } from '../../../ui/ReglerZeile.tsx';
import { Schalter } from '../../../ui/Schalter.tsx';
import { Segmente } from '../../../ui/Segmente.tsx';
import { TEMPO } from '../../regler/formen.ts';
import { editorStore } from '../../store/store.ts';
import { useEditor } from '../../store/useEditor.ts';
import { TempoKurvenEditor } from '../../tempo/TempoKurvenEditor.tsx';
import styles from '../Inspektor.module.css';

/**
 * 0.25 gets the value "0.25" and the label "0,25×". The comma belongs in the label only: the value
 * goes back through `Number`, which would make NaN of "0,25".
 */
const STUFEN = [0.25, 0.5, 1, 2, 4].map((tempo) => ({
  wert: String(tempo),
  text: `${String(tempo).replace('.', ',')}×`,
}));

/** How fast a clip plays. */
export function TempoAbschnitt({ clip }: { clip: Clip }) {
  const fps = useEditor(({ project }) => project.settings.fps);
  // Decides whether the pitch switch shows. Comparing with `true` makes an asset that isn't found
  // count as one without sound.
  const mitTon = useEditor(({ project }) => project.assets[clip.assetId ?? '']?.hasAudio === true);
  const setze = (felder: Partial<Clip>) => editorStore.getState().patchClip(clip.id, felder);
  // The tolerance forgives small rounding differences in the stored speed: 1.004 still marks 1×,
  // while 1.05, one slider step on, marks none.
  const stufe = STUFEN.find(({ wert }) => Math.abs(Number(wert) - clip.speed) < 0.005);
  // An unset `tonhoehe` counts as on for the pitch switch; only an explicit `false` shows it as
  // off.
  return (
    <div className={styles.gruppe}>
      <Segmente
        name="Standard"
        breit
        werte={STUFEN}
        wert={(!clip.tempoKurve && stufe?.wert) || ''}
        setze={(tempo) => setze({ speed: Number(tempo), tempoKurve: undefined })}
      />
      {/* It keeps its place, so that the curves below don't move away under the hand that chooses one. */}
      <div style={{ visibility: clip.tempoKurve && 'hidden' }}>
        <ReglerZeile
          name={'Geschwindig\u00adkeit'}
          wert={clip.speed}
          min={0.1}
          max={8}
          schritt={0.05}
          form={TEMPO}
          setze={(speed) => setze({ speed })}
          standard={1}
          nullpunkt={1}
        />
      </div>
      <h4 className={styles.zwischentitel}>Kurve (Speed-Ramping)</h4>
      <TempoKurvenEditor clip={clip} />
      <Feldzeile name="Dauer auf der Timeline">{dauerSek(clipDauer(clip), 2)}</Feldzeile>
      <Feldzeile name="Endet bei">{zeitcodeText(clipEnde(clip), fps)}</Feldzeile>
      {mitTon && (
        <>
          <Schalter an={clip.tonhoehe !== false} setze={(tonhoehe) => setze({ tonhoehe })}>
            Tonhöhe beibehalten
          </Schalter>
          <Hinweis>Aus heißt: bei Zeitlupe wird die Stimme tiefer, beim Schnellvorlauf höher.</Hinweis>
        </>
      )}
    </div>
  );
}
