/*
 * Renders the panel's header: the clip's title, a button for each of its keyframed properties, the
 * switch for a taller panel and the close button. With no clip, the title and the property buttons
 * are left out. Clicks go straight to the store's setters, and the component hears of the change
 * through its own `useEditor` subscriptions.
 */
import { Maximize2, Minimize2, X } from 'lucide-react';
import { hatKf, KF_FELDER, type KfFeld } from '../../lib/keyframes/liste.ts';
import type { Clip } from '../../lib/projekt/typen.ts';
import { Knopf } from '../../ui/Knopf.tsx';
import { editorStore } from '../store/store.ts';
import { useEditor } from '../store/useEditor.ts';
import { KURVENEDITOR_FARBEN, kurvenFeldName } from './geometrie/felder.ts';
import { clipTitel } from './geometrie/titel.ts';
import styles from './Kurvenkopf.module.css';

interface KurvenkopfProps {
  clip: Clip | null;
  /** Whether a curve is shown, so that more room would help. */
  gezeigt: boolean;
}

/** Says whose curves these are, and switches them on and off. */
export function Kurvenkopf({ clip, gezeigt }: KurvenkopfProps) {
  const titel = useEditor(({ project }) => clip && clipTitel(clip, project.assets));
  const an = useEditor((stand) => stand.kurvenFelder);
  const gross = useEditor((stand) => stand.kurvenGross);
  // Only setters are taken here, so they can be read without subscribing to the store.
  const { setKurvenFelder, setKurvenGross, setKurvenAuf } = editorStore.getState();
  // A property that is on is filtered out, another is appended: from `['scale', 'posX']`, pressing
  // scale leaves `['posX']`, and pressing opacity gives `['scale', 'posX', 'opacity']`. The
  // buttons depend on the clip's keyframes and not on this list, so even with all curves switched
  // off they remain to bring one back.
  const umschalten = (feld: KfFeld) =>
    setKurvenFelder(an.includes(feld) ? an.filter((eines) => eines !== feld) : [...an, feld]);

  return (
    <header className={styles.kopf}>
      <h2 className={styles.titel}>Kurven</h2>
      {clip && (
        <span className={styles.clip} data-tipp="Dieser Clip wird bearbeitet">
          {titel}
        </span>
      )}
      {clip && (
        <div className={styles.felder}>
          {KF_FELDER.filter(({ feld }) => hatKf(clip, feld)).map(({ feld, name }) => (
            <Knopf
              key={feld}
              art="still"
              groesse="klein"
              className={styles.feld}
              style={{ '--farbe': KURVENEDITOR_FARBEN[feld] }}
              aktiv={an.includes(feld)}
              tipp={name}
              onClick={() => umschalten(feld)}
            >
              {kurvenFeldName(feld)}
            </Knopf>
          ))}
        </div>
      )}
      <span className={styles.luecke} />
      {gezeigt && (
        <Knopf
          art="still"
          groesse="klein"
          icon={gross ? Minimize2 : Maximize2}
          tipp={
            gross
              ? 'Zurück zur normalen Höhe'
              : 'Kurven groß – die Zeitachse behält ihre Mindesthöhe und bleibt bedienbar'
          }
          onClick={() => setKurvenGross(!gross)}
        >
          {gross ? 'Normal' : 'Groß'}
        </Knopf>
      )}
      <Knopf art="still" groesse="klein" icon={X} tipp="Kurven schließen" onClick={() => setKurvenAuf(false)}>
        Schließen
      </Knopf>
    </header>
  );
}
