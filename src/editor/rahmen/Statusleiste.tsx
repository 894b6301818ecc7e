/*
 * Draws the status line from the store: the last message, the notices that need a press, the
 * background work, and the counts of the project. The notices are components that read their own
 * stores and draw nothing while they have nothing to tell.
 */
import { hatBruecke } from '../../bruecke/zugang.ts';
import { mitWort } from '../../lib/anzeige/zahlen.ts';
import { geltendeUebergaenge } from '../../lib/bild/uebergang.ts';
import { Statuszeile } from '../../ui/Statuszeile.tsx';
import { useEditor } from '../store/useEditor.ts';
import { BEREIT, offenerFehler } from '../store/zustand.ts';
import { Exportende } from './Exportende.tsx';
import { Hintergrundarbeit } from './Hintergrundarbeit.tsx';
import { Platznot } from './Platznot.tsx';
import { useSpeicherfehler } from './Speicherstand.tsx';
import styles from './Statusleiste.module.css';
import { Unlesbare } from './Unlesbare.tsx';

/** The last thing that happened, what goes on in the background, and what the project holds. */
export function Statusleiste() {
  // An empty message falls back to BEREIT, so the line has a text.
  const text = useEditor((stand) => stand.statusMessage || BEREIT);
  const medien = useEditor((stand) => Object.keys(stand.project.assets).length);
  const clips = useEditor((stand) => stand.project.clips.length);
  // Counts what geltendeUebergaenge returns for the project, not a stored number.
  const uebergaenge = useEditor((stand) => geltendeUebergaenge(stand.project).length);
  // No open error is the empty string here, not null.
  const fehler = useEditor(offenerFehler) !== '';
  const ungesichert = useSpeicherfehler();
  // An open error sets both flags; a project that can't be saved sets only the warning.
  return (
    <Statuszeile text={text} fehler={fehler} warnung={fehler || ungesichert !== null}>
      <Platznot />
      <Unlesbare />
      <Hintergrundarbeit />
      <Exportende />
      <span>
        {mitWort(medien, 'Medium', 'Medien')} · {mitWort(clips, 'Clip', 'Clips')} ·{' '}
        {mitWort(uebergaenge, 'Übergang', 'Übergänge')}
        {!hatBruecke && <span className={styles.warnung}> · ohne FFmpeg-Verbindung (Browser-Vorschau)</span>}
      </span>
    </Statuszeile>
  );
}
