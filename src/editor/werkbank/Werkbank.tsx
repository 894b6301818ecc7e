/*
 * Lays out the cutting workspace and carries its sizes both ways. A drag on the divider goes
 * through `massMerken` into `panel` in the store, and `useMasse` reads the column widths from
 * there and gives them to the grid as CSS custom properties. Both take the current `bereich` into
 * account, so they have to agree on how a key is formed. The source monitor and the curve editor
 * are mounted only while the store calls for them.
 */
import { type CSSProperties, useState } from 'react';
import { BereichsTeiler } from '../../ui/BereichsTeiler.tsx';
import { Panel } from '../../ui/Panel.tsx';
import type { Teilbereich } from '../../ui/teilermass.ts';
import { achsenfeld, beideZu, spalteZu } from '../ansicht/spalten.ts';
import { dialogZeigen } from '../dialoge.ts';
import { Inspektor } from '../inspektor/Inspektor.tsx';
import { KurvenEditor } from '../kurven/KurvenEditor.tsx';
import { dateienEinfuegen } from '../medien/einfuegen.ts';
import { LibraryPanel } from '../medienpool/LibraryPanel.tsx';
import { Monitor } from '../monitor/Monitor.tsx';
import { QuellMonitor } from '../quellmonitor/QuellMonitor.tsx';
import { panelSchluessel, panelWert } from '../store/panelmasse.ts';
import { editorStore } from '../store/store.ts';
import { useEditor } from '../store/useEditor.ts';
import { KURVENHOEHE } from '../store/zustand.ts';
import { Zeitachse } from '../zeitachse/Zeitachse.tsx';
import { Flachwahl } from './Flachwahl.tsx';
import styles from './Werkbank.module.css';
import { Werkreiter } from './Werkreiter.tsx';

/**
 * Stands outside the component so that the timeline gets the same function with each render.
 */
const auto = () => dialogZeigen('auto');

/** The cut workbench: media on the left, the picture in the middle, values on the right, the timeline below. */
export default function Werkbank() {
  const [werkbank, setWerkbank] = useState<HTMLElement | null>(null);
  const kurvenAuf = useEditor((stand) => stand.kurvenAuf);
  // Passed on as undefined when false: React would write `data-gross="false"`, and a selector that
  // asks only for the attribute would still match.
  const kurvenGross = useEditor((stand) => stand.kurvenGross);
  // An id alone isn't enough: once its asset is gone from the project, the source monitor goes
  // too.
  const quelle = useEditor(({ sourceAssetId, project }) =>
    Boolean(sourceAssetId && project.assets[sourceAssetId]),
  );
  const medienZu = useEditor(spalteZu('zuLib'));
  const inspektorZu = useEditor(spalteZu('zuInsp'));
  const masse = useMasse(medienZu, inspektorZu);

  return (
    <div ref={setWerkbank} className={styles.werkbank} style={masse}>
      <Flachwahl />
      <Panel className={styles.medien} data-teilbereich={medienZu ? undefined : 'lib'} hidden={medienZu}>
        <Werkreiter />
        <LibraryPanel />
      </Panel>
      <div className={styles.bild} data-zeigerbereich="tl">
        {quelle && <QuellMonitor />}
        <Monitor />
      </div>
      <Panel
        className={styles.inspektor}
        data-teilbereich={inspektorZu ? undefined : 'insp'}
        data-zeigerbereich="tl"
        hidden={inspektorZu}
      >
        <Inspektor />
      </Panel>
      <div className={styles.zeit} data-zeigerbereich="tl">
        {kurvenAuf && (
          <Panel className={styles.kurven} data-gross={kurvenGross || undefined}>
            <KurvenEditor />
          </Panel>
        )}
        <div className={styles.achse} data-teilbereich="tl">
          <Zeitachse onAuto={auto} onDateien={dateienEinfuegen} />
        </div>
      </div>
      <BereichsTeiler werkbank={werkbank} setze={massMerken} />
    </div>
  );
}

function massMerken(teil: Teilbereich, mass: number | null): void {
  const stand = editorStore.getState();
  // The timeline's measure goes into a field that depends on whether both columns are closed;
  // `lib` and `insp` are field names already.
  const feld = teil === 'tl' ? achsenfeld(beideZu(stand)) : teil;
  // The state is read at the time of the drag, so the key fits the `bereich` that is open then. A
  // null measure is stored as undefined.
  stand.setPanel({ [panelSchluessel(stand.panel, feld, stand.bereich)]: mass ?? undefined });
}

/** Sizes that the user gave the areas; what he never moved follows the layout. */
function useMasse(medienZu: boolean, inspektorZu: boolean): CSSProperties {
  const panel = useEditor((stand) => stand.panel);
  const bereich = useEditor((stand) => stand.bereich);
  const kurvenHoehe = useEditor((stand) => stand.kurvenHoehe);
  const pixel = (schluessel: string, zu: boolean) => {
    // Comes before the lookup, so a closed column takes no room even with a width stored, and has
    // that width again when it opens.
    if (zu) return '0px';
    const wert = panelWert(panel, schluessel, bereich);
    // As wide as he made it, as long as the picture keeps its place: he may come back with a smaller window.
    return typeof wert === 'number' ? `minmax(0, ${wert}px)` : undefined;
  };
  // The height of the curves has no closed case, since their panel isn't rendered then.
  // `--kurven-hoehe` follows the store, while `--kurven-anfang` stays at the constant.
  return {
    '--breite-medien': pixel('lib', medienZu),
    '--breite-inspektor': pixel('insp', inspektorZu),
    '--kurven-hoehe': `${kurvenHoehe}px`,
    '--kurven-anfang': `${KURVENHOEHE}px`,
  };
}
