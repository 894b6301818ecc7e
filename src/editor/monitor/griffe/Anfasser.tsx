/*
 * Shows the handles of the one selected clip and turns drags, arrow keys and double clicks into
 * changes of it. `useGriffclip` supplies the clip and its time, and `griffplaetze` turns its
 * outline into places on screen. A drag goes through `nehmen` to `greifen`, which writes the
 * fields that the chosen `Zugart` returns; meanwhile the drag reports its guides and measure to
 * `anzeige`, which `Zugbild` draws. Keys and the pivot's double click go through `schreiben`
 * instead, without a drag. Both ways ask `gesperrtMelden` before they change anything.
 */
import type { KeyboardEvent, PointerEvent } from 'react';
import { useState } from 'react';
import { clipVerschoben, drehpunktVersetzt } from '../../../lib/bild/griffzug.ts';
import { mal, type Punkt } from '../../../lib/bild/punkt.ts';
import { hatKf } from '../../../lib/keyframes/liste.ts';
import type { Clip } from '../../../lib/projekt/typen.ts';
import { klassen } from '../../../ui/klassen.ts';
import { titeltextSchreiben } from '../../ansicht/titeltext.ts';
import { gesperrtMelden } from '../../store/gesperrt.ts';
import { editorStore } from '../../store/store.ts';
import { useEditor } from '../../store/useEditor.ts';
import { useLeinwand } from '../leinwand.ts';
import styles from './Anfasser.module.css';
import { greifen } from './greifen.ts';
import { projektrahmen, umrissVon, useGriffclip } from './griffclip.ts';
import { griffplaetze } from './griffplaetze.ts';
import { type Sichtfeld, useSichtfeld } from './sichtfeld.ts';
import { Zugbild } from './Zugbild.tsx';
import { drehpunktzug, drehzug, groessenzug, verschiebezug, type Zuganzeige, type Zugart } from './zuege.ts';

/** Pixels of the frame for one press of an arrow key, and for one with Shift. */
const SCHRITT = 1;
const GROSSER_SCHRITT = 10;

/**
 * Unit steps with y growing downwards; a key that isn't listed gives undefined, and `taste` leaves
 * it alone.
 */
const PFEILE: Record<string, Punkt | undefined> = {
  ArrowLeft: { x: -1, y: 0 },
  ArrowRight: { x: 1, y: 0 },
  ArrowUp: { x: 0, y: -1 },
  ArrowDown: { x: 0, y: 1 },
};

/** The handles of the selected clip: they move it, make it larger or smaller, turn it and set its pivot. */
export function Anfasser() {
  const griff = useGriffclip();
  const feld = useSichtfeld();
  // `Griffe` is mounted only once both are known, so its hooks and calculations can count on a
  // clip and a scale.
  return griff && feld && <Griffe {...griff} feld={feld} />;
}

const eckpunkte = (punkte: readonly Punkt[]) => punkte.map(({ x, y }) => `${x},${y}`).join(' ');

function Griffe({ clip, u, feld }: { clip: Clip; u: number; feld: Sichtfeld }) {
  const leinwand = useLeinwand()!;
  const projekt = useEditor(({ project }) => project);
  const profi = useEditor(({ mode }) => mode === 'profi');
  const spielt = useEditor(({ playing }) => playing);
  const [anzeige, setAnzeige] = useState<Zuganzeige | null>(null);
  const rahmen = projektrahmen(projekt);
  const umriss = umrissVon(projekt, clip, u);
  // Titles and stickers get some air around their outline; media clips are framed exactly.
  const plaetze = griffplaetze(umriss, feld, clip.type !== 'media');
  // On a locked track the outline and its area stay, but the grips for turning, size and pivot are
  // left out.
  const gesperrt = projekt.tracks.some(({ id, locked }) => locked && id === clip.trackId);
  // An anchor of 0 on both axes counts as unmoved, unless one of them has keyframes, since it may
  // then leave the middle at another time.
  const eigenerDrehpunkt =
    Boolean(clip.ankerX || clip.ankerY) || hatKf(clip, 'ankerX') || hatKf(clip, 'ankerY');
  // A moved pivot shows at any size. An unmoved one needs the `profi` mode and a shorter side
  // above 96 screen points: a 1920 by 1080 picture has 108 at `k` = 0.1 and shows it, but only
  // 86.4 at 0.08.
  const mitDrehpunkt = clip.type === 'media' && (eigenerDrehpunkt || (profi && plaetze.geraeumig));

  const nehmen = (zug: Zugart) => (druck: PointerEvent<Element>) =>
    greifen(druck, leinwand, clip.id, (alt, zeit, ort) => {
      // Measured anew at the press from the clip and time that `greifen` hands over, because the
      // `u` of the drawing stays 0 for a clip that doesn't move.
      const vorher = umrissVon(editorStore.getState().project, alt, zeit);
      const anfang = { clip: alt, u: zeit, umriss: vorher, rahmen, ort, k: feld.k };
      // `greifen` calls `beenden` however the drag ends, so guides and measure don't stay behind
      // after Escape.
      return { ziehen: zug(anfang, setAnzeige), beenden: () => setAnzeige(null) };
    });

  // Takes a function because the clip time is known only when writing. It comes from the store's
  // playhead, not from `u`, which would put the change at time 0 for a still clip.
  function schreiben(felder: (zeit: number) => Partial<Clip>) {
    if (gesperrtMelden(clip)) return;
    const { playhead, patchClip } = editorStore.getState();
    patchClip(clip.id, felder(playhead - clip.start));
  }

  function taste(druck: KeyboardEvent) {
    const richtung = PFEILE[druck.key];
    // Arrows with Ctrl, Meta or Alt pass through untouched to whatever else listens for them.
    if (!richtung || druck.ctrlKey || druck.metaKey || druck.altKey) return;
    druck.preventDefault();
    // Keeps handlers further up from also acting on an arrow that has already moved the clip.
    druck.stopPropagation();
    // In frame pixels, whatever the zoom: Shift with ArrowUp gives `{ x: 0, y: -10 }`.
    const weg = mal(richtung, druck.shiftKey ? GROSSER_SCHRITT : SCHRITT);
    schreiben((zeit) => clipVerschoben(clip, zeit, umriss, weg));
  }

  // What comes later in the drawing lies on top and gets the press first: the grips above the
  // area, and the pivot above them all. The area can be larger than the visible outline, as a tiny
  // picture is still given enough room to be grabbed. The arrow keys work only while the drawing
  // has the focus, hence its `tabIndex`.
  return (
    <>
      <Zugbild anzeige={anzeige} zelle={clip.platz && umriss.zelle} rahmen={rahmen} feld={feld} />
      <svg
        className={klassen(styles.griffe, gesperrt && styles.gesperrt, spielt && styles.leise)}
        role="application"
        aria-label="Clip im Bild"
        // biome-ignore lint/a11y/noNoninteractiveTabindex: the arrow keys move the clip
        tabIndex={0}
        onKeyDown={taste}
        onDoubleClick={() => clip.text && titeltextSchreiben()}
      >
        <polygon
          className={styles.flaeche}
          points={eckpunkte(plaetze.flaeche)}
          onPointerDown={nehmen(verschiebezug)}
        />
        <polygon className={styles.schatten} points={eckpunkte(plaetze.umriss)} />
        <polygon className={styles.umriss} points={eckpunkte(plaetze.umriss)} />
        {!gesperrt && (
          <>
            <g
              className={styles.drehen}
              data-tipp="Ziehen dreht – mit Umschalt in Schritten von 15°"
              onPointerDown={nehmen(drehzug)}
            >
              <line {...strecke(plaetze.stiel, plaetze.drehgriff)} />
              <Knauf {...plaetze.drehgriff} rund />
            </g>
            {plaetze.ecken.map(({ ort, zeiger }, i) => (
              <g
                // biome-ignore lint/suspicious/noArrayIndexKey: the corners keep their order
                key={i}
                style={{ cursor: zeiger }}
                data-tipp="Ziehen verschiebt - an den Ecken ziehen ändert die Größe"
                onPointerDown={nehmen(groessenzug)}
              >
                <Knauf {...ort} />
              </g>
            ))}
            {mitDrehpunkt && (
              // biome-ignore lint/a11y/noStaticElementInteractions: the inspector sets it by key
              <g
                className={styles.drehpunkt}
                transform={`translate(${plaetze.drehpunkt.x} ${plaetze.drehpunkt.y})`}
                data-tipp="Drehpunkt: Um ihn dreht und wächst das Bild. Doppelklick legt ihn in die Mitte"
                onPointerDown={nehmen(drehpunktzug)}
                onDoubleClick={() =>
                  schreiben((zeit) => drehpunktVersetzt(clip, zeit, rahmen, umriss, umriss.mitte))
                }
              >
                <circle className={styles.treffer} r={10} />
                <path d="M-9 0H9M0-9V9" />
                <circle r={4.5} />
              </g>
            )}
          </>
        )}
      </svg>
    </>
  );
}

/**
 * Attributes for a `line`, ready to be spread: here the stem from the upper edge to the turning
 * knob.
 */
const strecke = (von: Punkt, bis: Punkt) => ({ x1: von.x, y1: von.y, x2: bis.x, y2: bis.y });

/** A small grip in the middle of a place that is easy to hit. */
function Knauf({ x, y, rund }: Punkt & { rund?: boolean }) {
  // Taking 5 off each coordinate centres the 10 by 10 square on its place; a corner radius of 5
  // makes it a full circle, 2.5 only softens it.
  return (
    <>
      <circle className={styles.treffer} cx={x} cy={y} r={14} />
      <rect className={styles.knauf} x={x - 5} y={y - 5} width={10} height={10} rx={rund ? 5 : 2.5} />
    </>
  );
}
