/*
 * Lays out the colour workspace and keeps the widths of its side columns in the editor store. A
 * width runs in a circle: the divider reports it, the setter stores it under a key for this
 * studio, and the next render hands it to the grid as a CSS custom property. Whether a side is
 * closed is read separately, so closing one leaves its stored width untouched.
 */
import { useState } from 'react';
import { BereichsTeiler } from '../../ui/BereichsTeiler.tsx';
import { Panel } from '../../ui/Panel.tsx';
import { spalteZu } from '../ansicht/spalten.ts';
import { Clipleiste } from '../farbe/Clipleiste.tsx';
import { Korrekturspalte } from '../farbe/Korrekturspalte.tsx';
import { Studiokopf } from '../farbe/Studiokopf.tsx';
import { Werkzeugspalte } from '../farbe/Werkzeugspalte.tsx';
import { Monitor } from '../monitor/Monitor.tsx';
import { editorStore } from '../store/store.ts';
import { useEditor } from '../store/useEditor.ts';
import styles from './FarbStudio.module.css';

/** Keys of the widths that the user gave the columns here. */
const BREITEN = { lib: 'lib:farbe', insp: 'insp:farbe' } as const;

/**
 * The colour studio: tools and steps on the left, the picture in the middle, wheels and sliders on the right, the clips
 * below.
 */
export default function FarbStudio() {
  const [studio, setStudio] = useState<HTMLElement | null>(null);
  const panel = useEditor((stand) => stand.panel);
  const linksZu = useEditor(spalteZu('zuLib'));
  const rechtsZu = useEditor(spalteZu('zuInsp'));
  // A closed column gives `0px` whatever is stored. A stored 320 gives `minmax(0, 320px)`, which
  // may shrink in a narrow window. Without a number the property stays unset.
  const breite = (schluessel: string, zu: boolean) => {
    const wert = panel[schluessel];
    return zu ? '0px' : typeof wert === 'number' ? `minmax(0, ${wert}px)` : undefined;
  };
  return (
    <div
      ref={setStudio}
      className={styles.studio}
      style={{
        '--breite-links': breite(BREITEN.lib, linksZu),
        '--breite-rechts': breite(BREITEN.insp, rechtsZu),
      }}
    >
      <div className={styles.kopf}>
        <Studiokopf />
      </div>
      <Panel className={styles.links} data-teilbereich={linksZu ? undefined : 'lib'} hidden={linksZu}>
        <Werkzeugspalte />
      </Panel>
      <div className={styles.bild} data-zeigerbereich="tl">
        <Monitor />
      </div>
      <Panel className={styles.rechts} data-teilbereich={rechtsZu ? undefined : 'insp'} hidden={rechtsZu}>
        <Korrekturspalte />
      </Panel>
      <Panel className={styles.clips}>
        <Clipleiste />
      </Panel>
      <BereichsTeiler
        werkbank={studio}
        setze={(teil, mass) => {
          // `BREITEN` has no entry for `tl`, so that part is dropped before the lookup. A null
          // measure is stored as undefined, which `breite` takes for no width.
          if (teil !== 'tl') editorStore.getState().setPanel({ [BREITEN[teil]]: mass ?? undefined });
        }}
      />
    </div>
  );
}
