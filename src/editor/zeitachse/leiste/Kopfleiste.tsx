/*
 * Draws the header with the timeline's tools. Three narrow store selectors supply the button
 * states, and a click calls a store action that changes those values and so brings the new state
 * back. The sequence choice, time, quick bar and zoom bar do their own reading from the store, so
 * a change that only they follow does not redraw the header. Track removal takes its own way
 * through the helper that picks a track and asks where needed.
 */
import { FoldHorizontal, Layers, MousePointer2, Slice, Spline, Wand } from 'lucide-react';
import { IconKnopf, Knopf } from '../../../ui/Knopf.tsx';
import { Menue } from '../../../ui/Menue.tsx';
import { tastengruppe } from '../../../ui/tabhalt.ts';
import { editorStore } from '../../store/store.ts';
import { useEditor } from '../../store/useEditor.ts';
import { aeussersteEntfernen } from '../spurentfernen.ts';
import styles from './Kopfleiste.module.css';
import { SchnellLeiste } from './SchnellLeiste.tsx';
import { SequenzWahl } from './SequenzWahl.tsx';
import { Zeitanzeige } from './Zeitanzeige.tsx';
import { Zoomleiste } from './Zoomleiste.tsx';

/** The tools of the timeline. */
export function Kopfleiste({ onAuto }: { onAuto?: () => void }) {
  // One flag drives two buttons: the arrow lights up for every tool other than 'schneiden', and a
  // second click on the blade goes back to 'auswahl'.
  const schneidet = useEditor(({ tool }) => tool === 'schneiden');
  const rueckt = useEditor(({ rippleEdit }) => rippleEdit);
  const kurvenAuf = useEditor((stand) => stand.kurvenAuf);
  // Actions are fetched without subscribing, so they cause no render of their own.
  const { setTool, toggleRipple, setKurvenAuf, addTrack } = editorStore.getState();

  // The auto cut button exists only when a handler is passed in. The rows that remove a track
  // prefer the empty one with the highest index: with video tracks 0, 1 and 2 and clips on 0 and
  // 2, track 1 goes, without a question.
  return (
    <header className={styles.leiste} {...tastengruppe('Werkzeuge der Zeitachse')}>
      <SequenzWahl />
      <Zeitanzeige />
      <IconKnopf
        icon={MousePointer2}
        tipp="Auswahl (A)"
        aria-label="Auswahl"
        aktiv={!schneidet}
        onClick={() => setTool('auswahl')}
      />
      <Knopf
        art="still"
        icon={Slice}
        aktiv={schneidet}
        aria-label="Klinge"
        tipp="Rasierklinge (B) — danach auf einen Clip klicken"
        onClick={() => setTool(schneidet ? 'auswahl' : 'schneiden')}
      >
        Klinge
      </Knopf>
      {onAuto && (
        <Knopf
          art="still"
          icon={Wand}
          aria-label="Auto-Schnitt"
          tipp="Auto-Schnitt: Pausen raus, Szenen trennen (Strg+Umschalt+A)"
          onClick={onAuto}
        >
          Auto-Schnitt
        </Knopf>
      )}
      <Knopf
        art="still"
        icon={Spline}
        aktiv={kurvenAuf}
        aria-label="Kurven"
        tipp="Kurven: Anlauf und Auslauf der Keyframes formen (statt Baukasten-Bewegung)"
        onClick={() => setKurvenAuf(!kurvenAuf)}
      >
        Kurven
      </Knopf>
      <Menue
        knopf={
          <Knopf art="still" icon={Layers} aria-label="Spuren" tipp="Spuren hinzufügen oder entfernen">
            Spuren
          </Knopf>
        }
        eintraege={[
          { text: 'Videospur hinzufügen', tun: () => addTrack('video') },
          { text: 'Audiospur hinzufügen', tun: () => addTrack('audio') },
          { art: 'trenner' },
          { text: 'Videospur entfernen', tun: () => aeussersteEntfernen('video') },
          { text: 'Audiospur entfernen', tun: () => aeussersteEntfernen('audio') },
        ]}
      />
      <span className={styles.trenner} />
      <SchnellLeiste />
      <Knopf
        art="still"
        icon={FoldHorizontal}
        aktiv={rueckt}
        aria-label="Nachrücken"
        tipp={
          rueckt
            ? 'Nachrücken an: beim Löschen, beim Kürzen und bei anderem Tempo rutscht der Rest nach, beim Verlängern macht er Platz'
            : 'Nachrücken aus: beim Löschen und Kürzen bleibt eine Lücke, beim Verlängern und bei anderem Tempo bleibt der Rest liegen'
        }
        onClick={toggleRipple}
      >
        Nachrücken
      </Knopf>
      <span className={styles.luecke} />
      <Zoomleiste />
    </header>
  );
}
