/*
 * Chooses by hue, saturation and brightness which colours a step works on. The hue strip and the
 * sliders change the same `qualifier` object through one function, and a change of range in either
 * also switches the selection on. The mask button keeps its state in the editor store instead,
 * because the picture it affects lies outside this panel. Hues are shares of a full turn, so a
 * range can run across red, and the strip then draws it as two pieces.
 */
import type { PointerEvent } from 'react';
import { useEffect } from 'react';
import { anteil } from '../../../lib/farbe/farbe.ts';
import { type Farbauswahl, QUALIFIER_NEUTRAL } from '../../../lib/farbe/gradewerte.ts';
import { Hinweis } from '../../../ui/Hinweis.tsx';
import { Knopf } from '../../../ui/Knopf.tsx';
import { ReglerZeile } from '../../../ui/ReglerZeile.tsx';
import { Schalter } from '../../../ui/Schalter.tsx';
import type { Wertform } from '../../../ui/wertform.ts';
import { zahlform } from '../../../ui/wertform.ts';
import { editorStore } from '../../store/store.ts';
import { useEditor } from '../../store/useEditor.ts';
import { HUNDERTSTEL } from '../formen.ts';
import { Korrekturabschnitt } from './Korrekturabschnitt.tsx';
import type { Knotenblick } from './knoten.ts';
import styles from './Qualifier.module.css';
import { wertZiehen } from './wertziehen.ts';

/** Hues are stored in turns. */
const UMLAUF = zahlform({ faktor: 360, einheit: '°' });

/**
 * The two flags have a switch and a button of their own; without them the rows can read
 * `qualifier[feld]` as a number.
 */
type Zahlenfeld = Exclude<keyof Farbauswahl, 'an' | 'invert'>;

/**
 * What a row leaves out is filled in where the rows are drawn: from 0, in steps of 0.01, shown
 * with `HUNDERTSTEL`. The upper end is 1 for all rows.
 */
interface Auswahlregler {
  feld: Zahlenfeld;
  name: string;
  min?: number;
  schritt?: number;
  form?: Wertform;
  /** Keeps the ends of a range in order. */
  halten?: (wert: number, auswahl: Farbauswahl) => number;
}

/**
 * An end of a range stops at its partner and doesn't push it: with `satMax` at 0.4, dragging
 * `satMin` to 0.6 stores 0.4. The width starts at 0.01, which is 3.6° of the circle, so its slider
 * can't make the range empty.
 */
const REGLER: readonly Auswahlregler[] = [
  { feld: 'farbton', name: 'Farbton', schritt: 0.002, form: UMLAUF },
  { feld: 'breite', name: 'Breite', min: 0.01, schritt: 0.005, form: UMLAUF },
  { feld: 'satMin', name: 'Sätt. min', halten: (wert, { satMax }) => Math.min(wert, satMax) },
  { feld: 'satMax', name: 'Sätt. max', halten: (wert, { satMin }) => Math.max(wert, satMin) },
  { feld: 'lumMin', name: 'Luma min', halten: (wert, { lumMax }) => Math.min(wert, lumMax) },
  { feld: 'lumMax', name: 'Luma max', halten: (wert, { lumMin }) => Math.max(wert, lumMin) },
  { feld: 'weich', name: 'Weichheit' },
];

/** Limits a step to some colours. */
export function Qualifier({ clip, nummer, werte: { qualifier }, setze }: Knotenblick) {
  const schreiben = (felder: Partial<Farbauswahl>) => setze({ qualifier: { ...qualifier, ...felder } });
  // Moving a slider switches the selection on, except for softness, while resetting a row leaves
  // `an` as it is. The key of the mask button holds clip and step, so a change of either mounts a
  // new button, and the cleanup of the old one takes its mask off the monitor.
  return (
    <Korrekturabschnitt
      titel="HSL-Qualifier"
      knoepfe={
        <Schalter an={qualifier.an} setze={(an) => schreiben({ an })}>
          aktiv
        </Schalter>
      }
    >
      <FarbtonBand qualifier={qualifier} setze={schreiben} />
      {REGLER.map(({ feld, name, min = 0, schritt = 0.01, form = HUNDERTSTEL, halten }) => (
        <ReglerZeile
          key={feld}
          name={name}
          wert={qualifier[feld]}
          min={min}
          max={1}
          schritt={schritt}
          form={form}
          standard={QUALIFIER_NEUTRAL[feld]}
          zuruecksetzen={() => schreiben({ [feld]: QUALIFIER_NEUTRAL[feld] })}
          setze={(wert) =>
            schreiben({
              [feld]: halten ? halten(wert, qualifier) : wert,
              ...(feld !== 'weich' && { an: true }),
            })
          }
        />
      ))}
      <div className={styles.knoepfe}>
        <Knopf aktiv={qualifier.invert} onClick={() => schreiben({ invert: !qualifier.invert })}>
          Invertieren
        </Knopf>
        <Maskenknopf key={`${clip.id}|${nummer}`} clipId={clip.id} index={nummer} />
      </div>
      <Hinweis>
        Der Qualifier begrenzt alles, was in diesem Knoten eingestellt ist, auf die gewählten Farben – z. B.
        Hauttöne wärmer machen oder nur den Himmel satter. Tipp: dafür einen eigenen Knoten anlegen.
      </Hinweis>
    </Korrekturabschnitt>
  );
}

/** Shows on the monitor what the selection has found. */
function Maskenknopf({ clipId, index }: { clipId: string; index: number }) {
  // The store holds one mask at a time, so clip and step must both match before this button counts
  // as pressed.
  const an = useEditor(({ farbMaske }) => farbMaske?.clipId === clipId && farbMaske.index === index);
  const { setFarbMaske } = editorStore.getState();
  // Without this button in sight nobody knows why the picture is grey.
  useEffect(() => () => editorStore.getState().setFarbMaske(null), []);
  return (
    <Knopf aktiv={an} onClick={() => setFarbMaske(an ? null : { clipId, index })}>
      {an ? 'Maske ausblenden' : 'Maske zeigen'}
    </Knopf>
  );
}

/** The parts of the hue circle that a selection takes, as shares of a strip that begins at red. */
function bereiche({ farbton, breite }: Farbauswahl): [von: number, bis: number][] {
  // The ends may lie outside 0 to 1 here; the cases below bring them back.
  const [von, bis] = [farbton - breite / 2, farbton + breite / 2];
  // Tested before the wraps, so that a full turn stays one piece: hue 0.2 with width 1 would
  // otherwise be cut at 0.7.
  if (bis - von >= 1) return [[0, 1]];
  // Hue 0.02 with width 0.1 runs from -0.03 to 0.07 and becomes 0 to 0.07 and 0.97 to 1.
  if (von < 0)
    return [
      [0, bis],
      [1 + von, 1],
    ];
  // Hue 0.98 with width 0.1 runs from 0.93 to 1.03 and becomes 0.93 to 1 and 0 to 0.03.
  if (bis > 1)
    return [
      [von, 1],
      [0, bis - 1],
    ];
  return [[von, bis]];
}

/**
 * Smallest share of the strip that a piece is drawn with, so a sliver left by a wrap stays
 * visible. It widens the mark, not the selection.
 */
const SCHMALSTES = 0.005;

interface FarbtonBandProps {
  qualifier: Farbauswahl;
  setze: (felder: Partial<Farbauswahl>) => void;
}

/** All hues side by side; a press chooses one. */
function FarbtonBand({ qualifier, setze }: FarbtonBandProps) {
  function waehlen(druck: PointerEvent<HTMLElement>) {
    // Measured once at the press and kept for the whole drag, because React sets `currentTarget`
    // only while the event is being handled.
    const { left, width } = druck.currentTarget.getBoundingClientRect();
    wertZiehen(druck, ({ clientX }) => setze({ farbton: anteil((clientX - left) / width), an: true }), true);
  }
  return (
    <div
      className={styles.band}
      data-tipp="Klicken oder ziehen wählt die Farbe, die der Qualifier erfasst"
      onPointerDown={waehlen}
    >
      {bereiche(qualifier).map(([von, bis]) => (
        <span
          key={von}
          style={{ left: `${100 * von}%`, width: `${100 * Math.max(SCHMALSTES, bis - von)}%` }}
        />
      ))}
    </div>
  );
}
