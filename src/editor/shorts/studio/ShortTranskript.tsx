/*
 * Shows the subtitles of the open timeline, once as a card that counts, creates and deletes them
 * and once as a transcript to edit. Both parts get their lines from untertitelIn, so the count and
 * the list agree. The lines are ordinary clips in the editor store: a correction is written
 * straight to the clip and comes back through the subscription. The playhead works both ways,
 * marking the current line and being moved by a click on a time.
 */
import { Captions } from 'lucide-react';
import { useEffect, useRef } from 'react';
import { minSek } from '../../../lib/medien/text.ts';
import type { Clip } from '../../../lib/projekt/typen.ts';
import { clipEnde } from '../../../lib/tempo/dauer.ts';
import { Hinweis } from '../../../ui/Hinweis.tsx';
import { Knopf } from '../../../ui/Knopf.tsx';
import { Leerzustand } from '../../../ui/Leerzustand.tsx';
import { Textbereich } from '../../../ui/Textfeld.tsx';
import { dialogZeigen } from '../../dialoge.ts';
import { editorStore } from '../../store/store.ts';
import { useEditor } from '../../store/useEditor.ts';
import styles from './Studio.module.css';

const erkennen = () => dialogZeigen('untertitel');
/**
 * Clips without a text object are left out. filter makes a new array, so sorting in place does not
 * disturb the order in the store.
 */
const untertitelIn = (clips: readonly Clip[]) =>
  clips.filter(({ istUntertitel, text }) => istUntertitel && text).sort((a, b) => a.start - b.start);

/** How many subtitles the short has, and how it gets others. */
export function UntertitelKarte() {
  const clips = useEditor(({ project }) => project.clips);
  const anzahl = untertitelIn(clips).length;
  return (
    <section className={styles.block}>
      <strong>Untertitel</strong>
      <span className={styles.leise}>
        {anzahl ? `${anzahl} ${anzahl === 1 ? 'Zeile' : 'Zeilen'} in diesem Short` : 'noch keine'}
      </span>
      <Hinweis>
        Die Spracherkennung läuft auf diesem Rechner. Die erkannten Zeilen landen als Textclips in dieser
        Zeitachse – darunter im Transkript lassen sie sich Wort für Wort ändern.
      </Hinweis>
      <div className={styles.knoepfe}>
        <Knopf groesse="klein" onClick={erkennen}>
          {anzahl ? 'Neu erkennen' : 'Untertitel erzeugen'}
        </Knopf>
        <Knopf groesse="klein" disabled={!anzahl} onClick={() => editorStore.getState().untertitelLoeschen()}>
          Untertitel löschen
        </Knopf>
      </div>
    </section>
  );
}

/** What is said in the short, line by line, to be corrected. */
export function ShortTranskript() {
  const clips = useEditor(({ project }) => project.clips);
  const zeilen = untertitelIn(clips);
  // The selector gives only an id, so the list renders again when the line changes and not at
  // every step of the playhead. A line from 2.0 to 3.5 is current at 1.995, thanks to the 0.01 of
  // leeway, but no longer at 3.5, where a following line can take over. If lines overlap, the
  // earliest start wins.
  const aktuelle = useEditor(
    ({ playhead }) =>
      zeilen.find((zeile) => zeile.start - 0.01 <= playhead && playhead < clipEnde(zeile))?.id,
  );
  const liste = useRef<HTMLOListElement>(null);
  // biome-ignore lint/correctness/useExhaustiveDependencies: another line comes into sight
  useEffect(() => {
    // Between two lines nothing is marked and the list stays where it is. "nearest" scrolls only
    // if the marked line is out of sight.
    liste.current?.querySelector('[data-aktuell]')?.scrollIntoView({ block: 'nearest', behavior: 'smooth' });
  }, [aktuelle]);
  // Stands after the hooks, which must also run when there are no lines.
  if (!zeilen.length)
    return (
      <Leerzustand
        icon={Captions}
        titel="Noch kein Transkript."
        text="Lass die Sprache erkennen – danach stehen hier alle Zeilen, und ein Klick springt an die passende Stelle."
      />
    );
  return (
    <section className={styles.block}>
      <strong>Transkript {zeilen.length}</strong>
      <ol ref={liste} className={styles.transkript}>
        {zeilen.map((zeile) => (
          <Zeile key={zeile.id} zeile={zeile} aktuell={zeile.id === aktuelle} />
        ))}
      </ol>
    </section>
  );
}

/**
 * Focusing the text selects its clip without moving the playhead; only the time button does both.
 * An edit hands over a full text object, the old one spread with the new content, so that the
 * other text properties are kept.
 */
function Zeile({ zeile: { id, start, text }, aktuell }: { zeile: Clip; aktuell: boolean }) {
  const { setPlayhead, select, patchClip } = editorStore.getState();
  return (
    <li className={styles.transkriptzeile} data-aktuell={aktuell || undefined}>
      <Knopf
        art="still"
        groesse="klein"
        tipp="An diese Stelle springen"
        onClick={() => {
          setPlayhead(start);
          select([id]);
        }}
      >
        {minSek(start)}
      </Knopf>
      <Textbereich
        rows={text?.content.split('\n').length}
        name={`Zeile bei ${minSek(start)}`}
        wert={text?.content ?? ''}
        onFocus={() => select([id])}
        setze={(content) => patchClip(id, { text: { ...text!, content } })}
      />
    </li>
  );
}
