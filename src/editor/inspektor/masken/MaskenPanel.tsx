/*
 * Lists the masks of a clip in a foldable panel where they can be added, switched, ordered, opened
 * and removed. The list itself belongs to the clip: a change builds a new array and goes through
 * `setze` to `patchClip`, and no copy is kept in the component. Which mask is open is separate
 * store state, held as an id and not as an index, so it still means the same mask after the rows
 * change places. The open row shows `Maskenwerte`, which hands back a whole new mask for its place
 * in the list.
 */
import { Circle, type LucideIcon, PenTool, Square } from 'lucide-react';
import { type Maskenvorgabe, maskeAnimiert, maskeNeu } from '../../../lib/bild/masken.ts';
import { neueId } from '../../../lib/projekt/id.ts';
import type { ClipMaske } from '../../../lib/projekt/stile.ts';
import type { Clip } from '../../../lib/projekt/typen.ts';
import { Hinweis } from '../../../ui/Hinweis.tsx';
import { Klappe } from '../../../ui/Klappe.tsx';
import { Knopf } from '../../../ui/Knopf.tsx';
import { editorStore } from '../../store/store.ts';
import { useEditor } from '../../store/useEditor.ts';
import { Stapelzeile, stapelwege } from '../Stapelzeile.tsx';
import styles from './MaskenPanel.module.css';
import { Maskenwerte } from './Maskenwerte.tsx';

const NEUE: readonly { art: Maskenvorgabe; name: string; tipp: string; icon: LucideIcon }[] = [
  { art: 'rechteck', name: 'Rechteck', tipp: 'Rechteckige Maske in der Bildmitte', icon: Square },
  { art: 'ellipse', name: 'Ellipse', tipp: 'Runde Maske in der Bildmitte', icon: Circle },
  { art: 'frei', name: 'Freie Form', tipp: 'Vieleck, das sich frei ziehen lässt', icon: PenTool },
];

const WORTE = {
  hinauf: 'Nach oben – wird früher verrechnet',
  hinunter: 'Nach unten',
  entfernen: 'Maske entfernen',
};

function maskenname(maske: ClipMaske, i: number): string {
  // Only the first shape is counted, and a mask without any shape reads as 0 points.
  const punkte = `${maske.formen[0]?.punkte.length ?? 0} Punkte`;
  // An unnamed second mask with four points that moves reads "Maske 2 · 4 Punkte · bewegt". For a
  // still mask the last part is `false`, which the filter drops before joining, so no separator is
  // left dangling.
  return [maske.name || `Maske ${i + 1}`, punkte, maskeAnimiert(maske) && 'bewegt']
    .filter(Boolean)
    .join(' · ');
}

/** The shapes that cut a clip out. The monitor shows the points of the chosen one. */
export function MaskenPanel({ clip }: { clip: Clip }) {
  const gewaehlt = useEditor((stand) => stand.maskeGewaehlt);
  const { patchClip, setStatus, setMaskeGewaehlt } = editorStore.getState();
  const masken = clip.masken ?? [];
  // An empty list is stored as `undefined`, so a clip that has lost its last mask looks like one
  // that never had any. The fallback to `[]` above is the way back.
  const setze = (neu: ClipMaske[]) => patchClip(clip.id, { masken: neu.length ? neu : undefined });

  function hinzufuegen(art: Maskenvorgabe) {
    const neu = maskeNeu(neueId('maske'), art);
    setze([...masken, neu]);
    // The new mask was added at the end, below the others. Choosing it by its new id opens its
    // settings at once and lets the monitor show its points.
    setMaskeGewaehlt(neu.id);
    setStatus('Maske hinzugefügt – im Monitor an den Punkten ziehen.');
  }

  return (
    <Klappe titel="Masken" kurz={masken.length ? String(masken.length) : undefined} start={masken.length > 0}>
      <div className={styles.neue}>
        {NEUE.map(({ art, name, tipp, icon }) => (
          <Knopf key={art} groesse="klein" icon={icon} tipp={tipp} onClick={() => hinzufuegen(art)}>
            {name}
          </Knopf>
        ))}
      </div>
      {masken.map((maske, i) => {
        const offen = maske.id === gewaehlt;
        // `with` returns a copy with entry `i` exchanged, so the array that the store holds is
        // never changed in place.
        const ersetzen = (neu: ClipMaske) => setze(masken.with(i, neu));
        return (
          <div key={maske.id}>
            <Stapelzeile
              name={maskenname(maske, i)}
              tipp="Zum Bearbeiten auswählen – die Punkte erscheinen dann im Monitor"
              an={maske.an}
              offen={offen}
              schalten={() => ersetzen({ ...maske, an: !maske.an })}
              oeffnen={() => setMaskeGewaehlt(offen ? null : maske.id)}
              {...stapelwege(masken, i, setze)}
              entfernen={() => {
                setze(masken.toSpliced(i, 1));
                // Only the open mask gives up the choice. Without this the store would keep the id
                // of a mask that is gone, while removing another row must leave the open one open.
                if (offen) setMaskeGewaehlt(null);
              }}
              worte={WORTE}
            />
            {offen && <Maskenwerte clip={clip} maske={maske} erste={i === 0} setze={ersetzen} />}
          </div>
        );
      })}
      <Hinweis>
        {masken.length
          ? 'Ein Clip mit Maske wird beim Exportieren Bild für Bild gerechnet. Das dauert – dafür sieht das fertige Video genauso aus wie die Vorschau.'
          : 'Noch keine Maske. Eine davon anlegen, dann im Monitor an den weißen Punkten ziehen. Doppelklick auf eine Kante setzt einen Punkt dazu, Doppelklick auf einen Punkt nimmt ihn weg.'}
      </Hinweis>
    </Klappe>
  );
}
