/*
 * Draws a clip's tempo curve and lets the user shape it by presets or by dragging points up and
 * down. Without a curve the area only shows its guide lines, and a press on it does nothing until
 * a chip has set one. A drag opens a gesture in the store, writes the clip on every move and
 * closes the gesture at the end. The playhead mark subscribes to the store by itself, so playback
 * redraws the mark and not the whole editor.
 */
import type { PointerEvent } from 'react';
import { begrenzt } from '../../lib/begrenzt.ts';
import type { Clip } from '../../lib/projekt/typen.ts';
import { clipDauer } from '../../lib/tempo/dauer.ts';
import { griffkurve, TEMPO_VORLAGEN, type Tempokurve } from '../../lib/tempo/kurve.ts';
import { hatTempoKurve, quellPosition, quellZeitBei } from '../../lib/tempo/zeiten.ts';
import { Chip } from '../../ui/Chip.tsx';
import { Hinweis } from '../../ui/Hinweis.tsx';
import { editorStore } from '../store/store.ts';
import { useEditor } from '../store/useEditor.ts';
import { zeigerVerfolgen } from '../ziehen/zeiger.ts';
import {
  BREITE,
  gleichmaessig,
  HOEHE,
  kurvenpfad,
  naechsterPunkt,
  tempoVon,
  xVon,
  yVon,
} from './kurvenbild.ts';
import styles from './TempoKurvenEditor.module.css';

/**
 * Guide lines by tempo. The one for 1× is missing because it is drawn separately in its own style.
 */
const LINIEN = [0.25, 0.5, 2, 4];
/** Points at the ends stay whole. */
const PUNKT = 6;
/**
 * Six points at normal speed, at 0, 0.2, 0.4, 0.6, 0.8 and 1: a flat curve that changes nothing
 * yet but has points to drag.
 */
const EIGENE = gleichmaessig([1, 1, 1, 1, 1, 1]);

/** Lets a clip become faster and slower along its way. */
export function TempoKurvenEditor({ clip }: { clip: Clip }) {
  // Null stands for a constant tempo; the chips, the drag and the drawing all go by it.
  const kurve = hatTempoKurve(clip) ? griffkurve(clip.tempoKurve) : null;
  const { patchClip, gesteStarten, gesteBeenden } = editorStore.getState();
  // Curve and speed go into one patch, so the clip is never left with a curve on top of an older
  // constant speed.
  const setze = (tempoKurve: Tempokurve) => patchClip(clip.id, { tempoKurve, speed: 1 });

  function ziehen(druck: PointerEvent<HTMLElement>) {
    if (!kurve || druck.button !== 0) return;
    // Measured once at the press; all later moves are read against this rectangle.
    const flaeche = druck.currentTarget.getBoundingClientRect();
    const punkt = naechsterPunkt(kurve, (druck.clientX - flaeche.left) / flaeche.width);
    // Every move starts from the curve as it was at the press and replaces one point, so moves
    // don't add up. The point keeps its position, so the order of the points can't change.
    const bewegen = ({ clientY }: { clientY: number }) => {
      const tempo = tempoVon(((clientY - flaeche.top) / flaeche.height) * HOEHE);
      setze(kurve.with(punkt, [kurve[punkt]![0], tempo]));
    };
    // The gesture has to be open before the first write. That write follows at once, so a mere
    // click already sets the point to the height of the pointer.
    gesteStarten(`clip:${clip.id}:tempoKurve,speed`);
    bewegen(druck);
    zeigerVerfolgen(druck, bewegen, gesteBeenden);
  }

  // A point's position serves as its key, which holds during a drag because only the tempo
  // changes. `|| undefined` leaves the attribute out when there is a curve.
  return (
    <div>
      <div className={styles.vorlagen}>
        <Chip aktiv={!kurve} onClick={() => patchClip(clip.id, { tempoKurve: undefined })}>
          Konstant
        </Chip>
        {TEMPO_VORLAGEN.map(({ id, name, werte }) => (
          <Chip key={id} onClick={() => setze(gleichmaessig(werte))}>
            {name}
          </Chip>
        ))}
        <Chip onClick={() => setze(EIGENE)}>Eigene</Chip>
      </div>
      <div
        className={styles.flaeche}
        data-aus={!kurve || undefined}
        data-tipp={
          kurve ? 'Punkte hoch = schneller, runter = langsamer' : 'Erst eine Vorlage oder „Eigene“ wählen'
        }
        onPointerDown={ziehen}
      >
        <svg viewBox={`0 0 ${BREITE} ${HOEHE}`}>
          {LINIEN.map((tempo) => (
            <path key={tempo} className={styles.linie} d={`M0 ${yVon(tempo)}H${BREITE}`} />
          ))}
          <path className={styles.mitte} d={`M0 ${yVon(1)}H${BREITE}`} />
          <text x={16} y={yVon(1) - 3}>
            1×
          </text>
          <text x={16} y={12}>
            10×
          </text>
          <text x={16} y={HOEHE - 4}>
            0,1×
          </text>
          {kurve && <path className={styles.kurve} d={kurvenpfad(kurve)} />}
          {kurve?.map(([position, tempo]) => (
            <circle
              key={position}
              className={styles.punkt}
              cx={begrenzt(xVon(position), PUNKT, BREITE - PUNKT)}
              cy={yVon(tempo)}
              r={PUNKT}
            />
          ))}
          <Abspielkopf clip={clip} />
        </svg>
      </div>
      {kurve && (
        <Hinweis>
          Die Tonhöhe bleibt beim Abspielen gleich. Beim Export wird die Kurve fein aufgeteilt.
        </Hinweis>
      )}
    </div>
  );
}

/** Shows which moment of the clip the monitor does: to slow that down, one has to know its place on the curve. */
function Abspielkopf({ clip }: { clip: Clip }) {
  // The curve runs over the source, not over film time, so the time in the clip is first turned
  // into source time and then into a position. Outside the clip the result stays null, and a
  // moving playhead causes no redraw.
  const x = useEditor(({ playhead }) => {
    const zeit = playhead - clip.start;
    return zeit < 0 || zeit > clipDauer(clip) ? null : xVon(quellPosition(clip, quellZeitBei(clip, zeit)));
  });
  // Compared with null because 0 is a valid place, the left edge.
  return x === null ? null : <path className={styles.kopf} d={`M${x} 0V${HOEHE}`} />;
}
