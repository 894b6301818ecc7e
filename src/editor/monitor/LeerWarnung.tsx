import { leereFelderFinden } from '../../lib/bild/leerefelder.ts';
import { istGesperrt } from '../../lib/zeitachse/sperre.ts';
import { Knopf } from '../../ui/Knopf.tsx';
import { editorStore } from '../store/store.ts';
import { useEditor } from '../store/useEditor.ts';
import styles from './LeerWarnung.module.css';

/** Says that a clip shows nothing because its picture lies beside its place, and brings it back. */
export function LeerWarnung() {
  // What the findings say decides whether to draw again. Over a film that plays, or a picture in the hand, it would
  // only be in the way.
  const texte = useEditor(({ project, playhead, playing, vorschauGrob }) =>
    (playing || vorschauGrob ? [] : leereFelderFinden(project, playhead))
      .map(({ clip, text }) => `${clip.id}\n${text}`)
      .join('\n'),
  ).split('\n');
  const anzahl = Math.floor(texte.length / 2);
  if (anzahl === 0) return null;
  const eines = anzahl === 1;

  function zurueck() {
    const { project, playhead, patchClips, setFehler } = editorStore.getState();
    const felder = leereFelderFinden(project, playhead);
    const gesperrt = istGesperrt(project.tracks);
    const frei = felder.filter(({ clip }) => !gesperrt(clip));
    if (frei.length) patchClips(frei.map(({ clip, neu }) => ({ id: clip.id, patch: neu })));
    if (frei.length < felder.length)
      setFehler('Eine gesperrte Spur hält ihr Bild fest. Öffne erst ihr Schloss.');
  }

  return (
    <div className={styles.warnung} role="status">
      <p>
        <strong>
          {eines
            ? 'Dieses Feld ist leer, weil das Bild danebensteht.'
            : `${anzahl} Felder sind leer, weil die Bilder danebenstehen.`}
        </strong>
        <span>{texte[1]}</span>
      </p>
      <Knopf groesse="klein" onClick={zurueck}>
        {eines ? 'Zurück ins Bild' : 'Alle zurück ins Bild'}
      </Knopf>
    </div>
  );
}
