import type { PointerEvent } from 'react';
import { begrenzt } from '../../../lib/begrenzt.ts';
import { type Bildflaeche, imBild, maskenflaeche, rahmenpunkt } from '../../../lib/bild/bildflaeche.ts';
import { punkteBei, punktHinzu, punktSetzen, punktWeg } from '../../../lib/bild/masken.ts';
import { mal, type Punkt, plus } from '../../../lib/bild/punkt.ts';
import type { ClipMaske, Maskenpunkt } from '../../../lib/projekt/stile.ts';
import type { Clip, Projekt } from '../../../lib/projekt/typen.ts';
import { gesperrtMelden } from '../../store/gesperrt.ts';
import { editorStore } from '../../store/store.ts';
import { useEditor } from '../../store/useEditor.ts';
import { useLeinwand } from '../leinwand.ts';
import { greifen } from './greifen.ts';
import { projektrahmen, quelleVon, useGriffclip } from './griffclip.ts';
import styles from './Maskenpunkte.module.css';
import { useSichtfeld } from './sichtfeld.ts';

/** How far beside the picture a point may lie, in sizes of it. */
const DANEBEN = 0.5;

const flaecheVon = (projekt: Projekt, clip: Clip, u: number): Bildflaeche =>
  maskenflaeche(clip, u, projektrahmen(projekt), quelleVon(projekt, clip));

/** The clip's masks with one of them changed. */
const mitMaske = ({ masken = [] }: Clip, id: string, aendern: (maske: ClipMaske) => ClipMaske) => ({
  masken: masken.map((maske) => (maske.id === id ? aendern(maske) : maske)),
});

/** The outline of the chosen mask, with its points in the places that they cut. */
export function Maskenpunkte() {
  const griff = useGriffclip();
  const feld = useSichtfeld();
  const leinwand = useLeinwand()!;
  const projekt = useEditor(({ project }) => project);
  const maske = useEditor(({ maskeGewaehlt }) => griff?.clip.masken?.find(({ id }) => id === maskeGewaehlt));
  const umriss = griff && maske ? punkteBei(maske, griff.u) : [];
  if (!griff || !feld || !maske || umriss.length < 3) return null;
  const { clip, u } = griff;
  const flaeche = flaecheVon(projekt, clip, u);
  const ort = (punkt: Punkt) => mal(rahmenpunkt(flaeche, punkt), feld.k);

  /** Moves some of the points by one way; the first of them leads. */
  const ziehen = (punkte: readonly number[]) => (druck: PointerEvent<Element>) =>
    greifen(druck, leinwand, clip.id, (alt, zeit) => {
      const vorher = flaecheVon(editorStore.getState().project, alt, zeit);
      const erster = umriss[punkte[0]!]!;
      const von = rahmenpunkt(vorher, erster);
      return {
        ziehen({ weg }) {
          const ziel = imBild(vorher, plus(von, weg));
          const dx = begrenzt(ziel.x, -DANEBEN, 1 + DANEBEN) - erster.x;
          const dy = begrenzt(ziel.y, -DANEBEN, 1 + DANEBEN) - erster.y;
          const setzen = (eine: ClipMaske, i: number) =>
            punktSetzen(eine, Math.max(0, zeit), i, umriss[i]!.x + dx, umriss[i]!.y + dy);
          return mitMaske(alt, maske.id, (eine) => punkte.reduce(setzen, eine));
        },
      };
    });
  const aendern = (tun: (maske: ClipMaske) => ClipMaske) => {
    if (!gesperrtMelden(clip)) editorStore.getState().patchClip(clip.id, mitMaske(clip, maske.id, tun));
  };

  const kanten = umriss.map((punkt, i) => kante(punkt, umriss[(i + 1) % umriss.length]!, ort));
  const anfang = ort(umriss[0]!);
  return (
    <svg className={styles.maske} role="application" aria-label="Maske im Bild">
      <path
        className={styles.flaeche}
        data-tipp="Ziehen verschiebt die Maske"
        onPointerDown={ziehen([...umriss.keys()])}
        d={`M${anfang.x} ${anfang.y}${kanten.map(({ bogen }) => bogen).join('')}Z`}
      />
      {kanten.map(({ von, bogen }, i) => (
        // biome-ignore lint/a11y/noStaticElementInteractions: a mask's outline is a matter of the hand
        <path
          // biome-ignore lint/suspicious/noArrayIndexKey: edges have nothing but their place
          key={i}
          className={styles.kante}
          d={`M${von.x} ${von.y}${bogen}`}
          data-tipp="Doppelklick setzt hier einen Punkt dazu"
          onDoubleClick={() => aendern((eine) => punktHinzu(eine, i))}
        />
      ))}
      {umriss.map((punkt, i) => {
        const { x, y } = ort(punkt);
        return (
          // biome-ignore lint/a11y/noStaticElementInteractions: a mask's outline is a matter of the hand
          <g
            // biome-ignore lint/suspicious/noArrayIndexKey: points have nothing but their place
            key={i}
            className={styles.punkt}
            data-tipp={`Punkt ${i + 1} – ziehen verschiebt, Doppelklick entfernt`}
            onPointerDown={ziehen([i])}
            onDoubleClick={() => aendern((eine) => punktWeg(eine, i))}
          >
            <circle cx={x} cy={y} r={13} />
            <circle cx={x} cy={y} r={5.5} />
          </g>
        );
      })}
    </svg>
  );
}

/** The way from one point to the next, straight or bent by their handles. */
function kante(a: Maskenpunkt, b: Maskenpunkt, ort: (punkt: Punkt) => Punkt): { von: Punkt; bogen: string } {
  const griff = ({ x, y }: Maskenpunkt, [dx, dy]: [number, number] = [0, 0]) => ort({ x: x + dx, y: y + dy });
  const text = (...punkte: Punkt[]) => punkte.map(({ x, y }) => `${x} ${y}`).join(' ');
  const bogen =
    a.raus || b.rein ? `C${text(griff(a, a.raus), griff(b, b.rein), ort(b))}` : `L${text(ort(b))}`;
  return { von: ort(a), bogen };
}
