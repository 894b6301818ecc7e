/*
 * Starts and stops the stabilising of a clip, shows its progress or error, and can put the
 * original recording back. The state of the run comes from a store shared by all clips, so the
 * section first checks whether the run includes its own clip. Whether the clip is already
 * stabilised is read from the project instead.
 */
import { useState } from 'react';
import { useStore } from 'zustand';
import type { Clip } from '../../../lib/projekt/typen.ts';
import { Fortschrittsbalken } from '../../../ui/Fortschrittsbalken.tsx';
import { Hinweis } from '../../../ui/Hinweis.tsx';
import { Klappe } from '../../../ui/Klappe.tsx';
import { Knopf } from '../../../ui/Knopf.tsx';
import { ReglerZeile } from '../../../ui/ReglerZeile.tsx';
import { clipStabilisieren, stabilisierung, unstabil } from '../../medien/stabilisieren.ts';
import { PROZENT } from '../../regler/formen.ts';
import { editorStore } from '../../store/store.ts';
import { useEditor } from '../../store/useEditor.ts';
import styles from '../Inspektor.module.css';

const STANDARD = 0.5;

/** The section often ends below the edge of its panel, and so would the reason why it has failed. */
const insBlickfeld = (element: HTMLElement | null) => element?.scrollIntoView({ block: 'nearest' });

/** Calms a shaky video. */
export function StabilisierenAbschnitt({ clip }: { clip: Clip }) {
  // The strength is local to this section and isn't stored on the clip; it is handed over when a
  // run starts.
  const [staerke, setStaerke] = useState(STANDARD);
  const original = useEditor(({ project }) => unstabil(project, clip));
  const bild = useStore(stabilisierung);
  // Stays true after the run as long as `lauf` still holds the clip, which the error message below
  // relies on.
  const eigenes = bild.lauf?.clips.has(clip.id);
  const laeuft = eigenes && bild.phase === 'laeuft';

  // While another clip is being stabilised the start button is disabled and its tip says why.
  // Going back to the original sets the old `assetId` and clears both stabilising fields in one
  // patch, so the clip isn't left half changed. `insBlickfeld` is defined outside the component so
  // that the ref stays the same: React calls it when the error appears, not on each render, which
  // would keep scrolling the panel.
  return (
    <Klappe
      titel="Stabilisieren"
      kurz={original && 'stabilisiert'}
      knoepfe={original && <span className={styles.befund}>stabilisiert</span>}
    >
      <ReglerZeile
        name="Stärke"
        wert={staerke}
        min={0.1}
        max={1}
        schritt={0.05}
        form={PROZENT}
        setze={setStaerke}
        standard={STANDARD}
        aus={laeuft}
      />
      {laeuft ? (
        <div className={styles.knoepfe}>
          <Fortschrittsbalken text="Stabilisieren" anteil={(bild.prozent ?? 0) / 100} />
          <Knopf groesse="klein" onClick={bild.lauf?.abbrechen}>
            Stopp
          </Knopf>
        </div>
      ) : (
        <div className={styles.knoepfe}>
          <Knopf
            groesse="klein"
            disabled={bild.phase === 'laeuft'}
            tipp={bild.phase === 'laeuft' ? 'Es wird schon ein anderer Clip stabilisiert.' : undefined}
            onClick={() => clipStabilisieren(clip.id, staerke)}
          >
            {original ? 'Neu stabilisieren' : 'Stabilisieren'}
          </Knopf>
          {original && (
            <Knopf
              groesse="klein"
              onClick={() =>
                editorStore.getState().patchClip(clip.id, {
                  assetId: original.id,
                  stabilOriginal: undefined,
                  stabilGroesser: undefined,
                })
              }
            >
              Original nutzen
            </Knopf>
          )}
        </div>
      )}
      {eigenes && bild.fehler && (
        <div ref={insBlickfeld}>
          <Hinweis art="fehler">{bild.fehler}</Hinweis>
        </div>
      )}
      <Hinweis>
        {original && clip.stabilGroesser
          ? `Das Bild ist dafür um ${Math.round(clip.stabilGroesser)} % vergrößert. `
          : 'Beruhigt verwackelte Handy-Aufnahmen. Das Bild wird dafür leicht vergrößert, meist um weniger als 15 %. '}
        Es entsteht eine neue Datei – das Original bleibt unverändert.
      </Hinweis>
    </Klappe>
  );
}
