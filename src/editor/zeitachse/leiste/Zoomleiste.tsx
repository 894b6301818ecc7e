/*
 * Offers zooming by buttons and a slider, and fitting all or the selection into view. Each way of
 * zooming ends in the view object from useAchse, which keeps the anchor in place. Only the slider
 * subscribes to the zoom, so the buttons around it do not redraw with every change.
 */
import { Fullscreen, Maximize, ZoomIn, ZoomOut } from 'lucide-react';
import { useMemo } from 'react';
import { letztesEnde } from '../../../lib/tempo/dauer.ts';
import { kleinsterZoom, ZOOM_MAX } from '../../../lib/zeitachse/masse.ts';
import { IconKnopf } from '../../../ui/Knopf.tsx';
import { Schieberegler } from '../../../ui/Schieberegler.tsx';
import { editorStore } from '../../store/store.ts';
import { useEditor } from '../../store/useEditor.ts';
import { useAchse } from '../achse.ts';
import { allesEinpassen, auswahlEinpassen } from '../einpassen.ts';
import styles from './Kopfleiste.module.css';

/** How much a zoom button zooms. */
const SCHRITT = 1.3;

/** How much of the timeline is in view. */
export function Zoomleiste() {
  const { blick } = useAchse();
  // The zoom is read at the click and not at render, so repeated clicks build on the current
  // value: 100 becomes 130, and zooming out asks for 100 again.
  const zoomen = (faktor: number) => () => blick.zoomUmAnker(editorStore.getState().zoom * faktor);
  return (
    <>
      <IconKnopf
        icon={ZoomOut}
        tipp="Kleiner zoomen – der Abspielkopf bleibt stehen"
        onClick={zoomen(1 / SCHRITT)}
      />
      <Zoomregler />
      <IconKnopf
        icon={ZoomIn}
        tipp="Größer zoomen – der Abspielkopf bleibt stehen"
        onClick={zoomen(SCHRITT)}
      />
      <IconKnopf icon={Maximize} tipp="Alles einpassen (Umschalt+Z)" onClick={() => allesEinpassen(blick)} />
      <IconKnopf icon={Fullscreen} tipp="Auswahl einpassen (Alt+Z)" onClick={() => auswahlEinpassen(blick)} />
    </>
  );
}

/** The slider's way is even for the eye: each step zooms by the same share. */
function Zoomregler() {
  const { blick } = useAchse();
  const zoom = useEditor((stand) => stand.zoom);
  const clips = useEditor(({ project }) => project.clips);
  // The lower limit depends on where the last clip ends, so it is worked out anew when the clips
  // change but not while zooming.
  const kleinster = useMemo(() => kleinsterZoom(letztesEnde(clips)), [clips]);
  // The slider works in powers of two: value and limits go in through log2, and 2 ** value turns
  // the result back. One step of 0.05 multiplies the zoom by about 1.035 at any point of the way.
  return (
    <Schieberegler
      className={styles.zoom}
      min={Math.log2(kleinster)}
      nullpunkt={Math.log2(kleinster)}
      max={Math.log2(ZOOM_MAX)}
      step={0.05}
      value={Math.log2(zoom)}
      title="Zoom – der Abspielkopf bleibt stehen"
      onChange={({ target }) => blick.zoomUmAnker(2 ** Number(target.value))}
    />
  );
}
