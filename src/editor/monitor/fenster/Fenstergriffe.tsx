/*
 * Draws the colour window of the correction step named by `fensterAnzeige` over the picture and
 * lets the hand move, stretch and turn it. `Fenstergriffe` finds the clip and reads its window at
 * the playhead; `Griffe` lays that window out in frame pixels and scales it to the screen by `k`.
 * A press runs through `nehmen` into `greifen`, which asks for new clip fields with each move and
 * writes them to the store, from where the changed window comes back to be drawn. Each result is
 * counted from the clip as it was at the press, not from the last one drawn.
 */
import type { PointerEvent } from 'react';
import { istImBild } from '../../../lib/bild/filmclips.ts';
import { drehweg } from '../../../lib/bild/griffzug.ts';
import { gedreht, mal, minus, type Punkt, plus } from '../../../lib/bild/punkt.ts';
import { clipMitId } from '../../../lib/clip/finden.ts';
import { effektSpiegel } from '../../../lib/effekte/looks.ts';
import { standBei } from '../../../lib/farbe/farbkeyframes.ts';
import { fensterVoll, type VollesFenster } from '../../../lib/farbe/fenster.ts';
import {
  type Farbfensterlage,
  type Fensterbild,
  fensterGedehnt,
  fensterGedreht,
  fensterlage,
  fensterVerschoben,
} from '../../../lib/farbe/fensterzug.ts';
import { schrittSetzen, schrittwerte } from '../../../lib/farbe/schritte.ts';
import type { Farbfenster } from '../../../lib/projekt/farbtypen.ts';
import type { Clip, Projekt } from '../../../lib/projekt/typen.ts';
import { useEditor } from '../../store/useEditor.ts';
import griffstyles from '../griffe/Anfasser.module.css';
import { greifen, type Zugstand } from '../griffe/greifen.ts';
import { umrissVon } from '../griffe/griffclip.ts';
import { zugzeiger } from '../griffe/griffplaetze.ts';
import { type Sichtfeld, useSichtfeld } from '../griffe/sichtfeld.ts';
import { useLeinwand } from '../leinwand.ts';
import styles from './Fenstergriffe.module.css';

/** With Shift a window follows the hand this much slower. */
const FEIN = 0.25;
/** Screen points from the upper edge to the knob that turns. */
const STIEL = 26;

/**
 * Directions in the window's own axes, before it is turned. As y grows downwards, `{ x: 0, y: -1
 * }` is the upper edge.
 */
const SEITEN = [
  { x: 1, y: 0 },
  { x: -1, y: 0 },
  { x: 0, y: 1 },
  { x: 0, y: -1 },
];

/** The window of a correction step as it stands on the picture, with handles. */
export function Fenstergriffe() {
  const anzeige = useEditor((stand) => stand.fensterAnzeige);
  const clip = useEditor(({ project, playhead }) => {
    const einer = anzeige && clipMitId(project.clips, anzeige.clipId);
    return einer && istImBild(project, einer, playhead) ? einer : null;
  });
  // Follows the playhead, since the window may change over the clip's time; with no clip it stays
  // 0.
  const u = useEditor(({ playhead }) => (clip ? playhead - clip.start : 0));
  const feld = useSichtfeld();
  if (!clip || !anzeige || !feld) return null;
  const fenster = fensterVon(clip, u, anzeige.index);
  // A window that is switched off gets no handles, even while it is the one chosen for display.
  return fenster.an && <Griffe clip={clip} u={u} nummer={anzeige.index} fenster={fenster} feld={feld} />;
}

/**
 * Both the drawing and the start of a drag read the window this way, so the hand takes hold of the
 * same values that are shown.
 */
const fensterVon = (clip: Clip, u: number, nummer: number): VollesFenster =>
  fensterVoll(schrittwerte(standBei(clip, u), nummer).fenster);

/**
 * The layout and all three drags need the same outline and mirroring, or the handles would part
 * from the window.
 */
const bildVon = (projekt: Projekt, clip: Clip, u: number): Fensterbild => ({
  umriss: umrissVon(projekt, clip, u),
  spiegel: effektSpiegel(clip.effekte),
});

/** What a handle makes of the window for a way of the hand, or for the degrees that it has gone around the middle. */
type Zug = (weg: Punkt, grad: number) => Farbfenster;

interface GriffeProps {
  clip: Clip;
  u: number;
  nummer: number;
  fenster: VollesFenster;
  feld: Sichtfeld;
}

function Griffe({ clip, u, nummer, fenster, feld: { k } }: GriffeProps) {
  const leinwand = useLeinwand()!;
  const projekt = useEditor(({ project }) => project);
  const bild = bildVon(projekt, clip, u);
  const { mitte, a, e, drehung, eckig, innen } = fensterlage(fenster, u, bild);

  // Works in three stages: `zugFuer` is given when the handlers are made, runs once at the press
  // to fix the starting window, and the `Zug` it returns runs with every move.
  const nehmen =
    (zugFuer: (alt: VollesFenster, zeit: number, lage: Farbfensterlage) => Zug) =>
    (druck: PointerEvent<Element>) =>
      greifen(druck, leinwand, clip.id, (alter, zeit, ort) => {
        const vorher = fensterVon(alter, zeit, nummer);
        const lage = fensterlage(vorher, zeit, bild);
        const zug = zugFuer(vorher, zeit, lage);
        let letzter = ort;
        let weg = { x: 0, y: 0 };
        let grad = 0;
        return {
          ziehen({ ort: jetzt, umschalt }: Zugstand) {
            const kraft = umschalt ? FEIN : 1;
            // Only the newest piece of the way is scaled, so pressing Shift in mid-drag causes no
            // jump: 40 pixels without it and 40 with it give 40 + 10 = 50. When just the key
            // changes, the place is the same and nothing is added.
            weg = plus(weg, mal(minus(jetzt, letzter), kraft));
            // The turn is summed in the same way, around the middle that the window had at the
            // press.
            grad += drehweg(lage.mitte, letzter, jetzt) * kraft;
            letzter = jetzt;
            return schrittSetzen(alter, zeit, nummer, { fenster: zug(weg, grad) });
          },
        };
      });

  const verschieben = nehmen((alt, zeit) => (weg) => fensterVerschoben(alt, zeit, bild, weg));
  // The side is given in the window's own axes while the way is in the frame's, so the rotation
  // from the press goes along.
  const dehnen = (seite: Punkt) =>
    nehmen((alt, _, lage) => (weg) => fensterGedehnt(alt, bild, lage.drehung, seite, weg));
  const drehen = nehmen((alt) => (_, grad) => fensterGedreht(alt, bild, grad));

  // Half the width and half the height on screen: with `a` = 200 and `k` = 0.5, `breite` is 100
  // and the rectangle runs from -100 to 100.
  const [breite, hoehe] = [a * k, e * k];
  // Draws around the origin, which the group below moves to the window's middle. With `innen` =
  // 0.5, the inner line of that window lies 50 from the middle.
  const form = (klasse: string | undefined, faktor = 1) =>
    eckig ? (
      <rect
        className={klasse}
        x={-breite * faktor}
        y={-hoehe * faktor}
        width={2 * breite * faktor}
        height={2 * hoehe * faktor}
      />
    ) : (
      <ellipse className={klasse} rx={breite * faktor} ry={hoehe * faktor} />
    );
  // The handles turn with the group, but a cursor doesn't, so its direction is rotated separately.
  // Knobs come after the area and thus lie above it, where they get the press first. `STIEL` isn't
  // multiplied by `k`, which keeps the stem equally long at every zoom.
  return (
    <svg className={griffstyles.griffe} aria-label="Fenster im Bild">
      <g transform={`translate(${mitte.x * k} ${mitte.y * k}) rotate(${drehung})`}>
        <g
          data-tipp="Ziehen verschiebt das Fenster · Umschalt = fein"
          className={styles.flaeche}
          onPointerDown={verschieben}
        >
          {form(griffstyles.schatten)}
          {form(styles.innen, innen)}
          {form(styles.umriss)}
          <circle className={styles.mitte} r={5} />
        </g>
        <g className={griffstyles.drehen} data-tipp="Ziehen dreht das Fenster" onPointerDown={drehen}>
          <line y1={-hoehe} y2={-hoehe - STIEL} />
          <Knauf y={-hoehe - STIEL} />
        </g>
        {SEITEN.map((seite) => (
          <g
            key={`${seite.x},${seite.y}`}
            data-tipp="Ziehen ändert die Größe · Umschalt = fein"
            style={{ cursor: zugzeiger(gedreht(seite, drehung)) }}
            onPointerDown={dehnen(seite)}
          >
            <Knauf x={seite.x * breite} y={seite.y * hoehe} />
          </g>
        ))}
      </g>
    </svg>
  );
}

function Knauf({ x = 0, y = 0 }: Partial<Punkt>) {
  return (
    <>
      <circle className={griffstyles.treffer} cx={x} cy={y} r={13} />
      <circle className={griffstyles.knauf} cx={x} cy={y} r={5} />
    </>
  );
}
