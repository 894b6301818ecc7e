/*
 * Sets a clip's position and size as exact numbers, its rotation, and the pivot for turning and
 * scaling. The clip stores position and pivot as shares of the frame and scale as a factor, so the
 * values are converted to pixels or percent for display. The number fields and the pivot controls
 * patch the clip through the local `setze`, while rotation is left to `Lageregler`. The heading
 * sums up what has been set.
 */
import { ANKER_VORLAGEN, ANKERMITTE } from '../../../lib/clip/anker.ts';
import { hatIrgendKf } from '../../../lib/keyframes/liste.ts';
import type { Clip } from '../../../lib/projekt/typen.ts';
import { Feldzeile } from '../../../ui/Feldzeile.tsx';
import { Hinweis } from '../../../ui/Hinweis.tsx';
import { Klappe } from '../../../ui/Klappe.tsx';
import { zahlform } from '../../../ui/wertform.ts';
import { Zahlenfeld } from '../../../ui/Zahlenfeld.tsx';
import { KfRegler } from '../../regler/KfRegler.tsx';
import { editorStore } from '../../store/store.ts';
import { useEditor } from '../../store/useEditor.ts';
import { Lageregler } from './Lageregler.tsx';
import styles from './MehrZurLageAbschnitt.module.css';

/** Percent. */
const KLEINSTE_GROESSE = 5;
/**
 * Shown as a tip on the number fields once the clip has any keyframes, because those fields write
 * the clip's own values.
 */
const GRUNDWERT = 'Der Grundwert: Solange es Keyframes gibt, gelten sie.';

/** A pivot in the middle is no field at all. */
const ankerwert = (wert: number) => (Math.abs(wert) < ANKERMITTE ? undefined : wert);

/**
 * A missing pivot counts as 0, the middle. The tolerance is the one `ankerwert` uses, so a preset
 * also shows as pressed when a slider has come close enough to it.
 */
const liegtBei = (wert: number | undefined, stelle: number) => Math.abs((wert ?? 0) - stelle) < ANKERMITTE;

function kurztext({ rotation, ankerX, ankerY }: Clip): string {
  // Rotation counts in both directions, but only beyond half a degree: -30 gives 'gedreht', 0.5
  // doesn't.
  const gesetzt = [Math.abs(rotation) > 0.5 && 'gedreht', (ankerX || ankerY) && 'eigener Drehpunkt'];
  // Unset parts drop out before joining; if none is left, the line names what can be set here.
  return gesetzt.filter(Boolean).join(' · ') || 'Drehung · Drehpunkt';
}

/** The place in exact numbers, the rotation, and the point about which the clip turns and grows. */
export function MehrZurLageAbschnitt({ clip }: { clip: Clip }) {
  const { width, height } = useEditor((stand) => stand.project.settings);
  const setze = (felder: Partial<Clip>) => editorStore.getState().patchClip(clip.id, felder);
  // Turns a share into pixels for display: -0.25 in a frame 1920 wide reads as -480 px.
  const ankerform = (mass: number) => zahlform({ faktor: mass, einheit: ' px', wort: 'Mitte' });
  const anker = { clip, min: -0.5, max: 0.5, schritt: 0.005, standard: 0 };

  // On a width of 1920, typing 192 for X stores 0.1, and typing 150 for the size stores a scale of
  // 1.5. A preset coordinate of 0 is written as undefined, in keeping with `ankerwert`, so the
  // middle preset leaves no pivot and the hint at the end disappears.
  return (
    <Klappe titel="Mehr zur Lage" kurz={kurztext(clip)}>
      <div className={styles.zahlen} data-tipp={hatIrgendKf(clip) ? GRUNDWERT : undefined}>
        X
        <Zahlenfeld name="X" wert={clip.posX * width} setze={(x) => setze({ posX: x / width })} sonst={0} />
        Y
        <Zahlenfeld name="Y" wert={clip.posY * height} setze={(y) => setze({ posY: y / height })} sonst={0} />
        %
        <Zahlenfeld
          name="%"
          wert={clip.scale * 100}
          min={KLEINSTE_GROESSE}
          setze={(prozent) => setze({ scale: prozent / 100 })}
          sonst={100}
        />
      </div>
      <Lageregler clip={clip} feld="rotation" />
      <Feldzeile name="Drehpunkt">
        <div className={styles.anker}>
          {ANKER_VORLAGEN.map(({ name, x, y }) => (
            <button
              key={name}
              type="button"
              className={styles.ort}
              aria-label={name}
              aria-pressed={liegtBei(clip.ankerX, x) && liegtBei(clip.ankerY, y)}
              data-tipp={name}
              onClick={() => setze({ ankerX: x || undefined, ankerY: y || undefined })}
            />
          ))}
        </div>
      </Feldzeile>
      <KfRegler
        {...anker}
        feld="ankerX"
        name="Drehpunkt waagerecht"
        form={ankerform(width)}
        setze={(wert) => setze({ ankerX: ankerwert(wert) })}
      />
      <KfRegler
        {...anker}
        feld="ankerY"
        name="Drehpunkt senkrecht"
        form={ankerform(height)}
        setze={(wert) => setze({ ankerY: ankerwert(wert) })}
      />
      {(clip.ankerX || clip.ankerY) && (
        <Hinweis>
          Gedreht und skaliert wird jetzt um diesen Punkt statt um die Bildmitte. Ohne Drehung und ohne
          Größenänderung ändert er nichts.
        </Hinweis>
      )}
    </Klappe>
  );
}
