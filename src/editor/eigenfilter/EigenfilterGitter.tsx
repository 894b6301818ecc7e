/*
 * Draws the user's filters as tiles and puts them on a clip by button, click, menu or drag. The
 * list comes from the editor store, where saving, renaming and deleting place a new one, so the
 * grid follows without being told. Button, click and menu share one helper that checks the lock
 * before it changes the clip, while a drag only passes on the filter's id. Work on the filters
 * themselves is left to the functions of the neighbouring module.
 */
import { Minus, Plus } from 'lucide-react';
import { eigenfilterId } from '../../lib/looks/anwenden.ts';
import { KEIN_LOOK } from '../../lib/looks/tabelle.ts';
import type { Clip } from '../../lib/projekt/typen.ts';
import { Bildkachel, Kachelraster } from '../../ui/Bildkachel.tsx';
import { KontextMenue } from '../../ui/Menue.tsx';
import { gesperrtMelden } from '../store/gesperrt.ts';
import { editorStore } from '../store/store.ts';
import { useEditor } from '../store/useEditor.ts';
import type { EigenerFilter } from '../store/zustand.ts';
import { ziehenStarten } from '../ziehen/halter.ts';
import styles from './EigenfilterGitter.module.css';
import {
  eigenenFilterAlsLut,
  eigenenFilterLoeschen,
  eigenenFilterUeberschreiben,
  eigenenFilterUmbenennen,
} from './eigenfilter.ts';

interface EigenfilterGitterProps {
  /** The clip that gets a filter. */
  ziel: Clip | null;
  /** A click on a tile gives it the filter; otherwise it only tells how. */
  klickWendetAn?: boolean;
}

/**
 * Without a target this only sets a hint. Of its callers just the click on a tile can get there,
 * since the menu entry is off and the button absent when no clip is given.
 */
function anwenden(ziel: Clip | null, { id }: EigenerFilter): void {
  const { eigenenFilterAnwenden, setStatus } = editorStore.getState();
  if (ziel) {
    if (!gesperrtMelden(ziel)) eigenenFilterAnwenden([ziel.id], id);
  } else setStatus('Erst einen Videoclip auswählen – oder die Kachel auf einen Clip ziehen.');
}

function abnehmen(ziel: Clip): void {
  const { setzeFilter, setStatus } = editorStore.getState();
  // Comes before both calls below, so a locked clip keeps its filter and the status doesn't claim
  // a removal.
  if (gesperrtMelden(ziel)) return;
  // Removal has no call of its own: KEIN_LOOK takes the place of the filter's id.
  setzeFilter(ziel.id, KEIN_LOOK);
  setStatus('Filter entfernt.');
}

/** The user's own filters. */
export function EigenfilterGitter({ ziel, klickWendetAn = false }: EigenfilterGitterProps) {
  const filter = useEditor((stand) => stand.eigeneFilter);
  if (!filter.length) return <KeineEigenfilter />;
  return (
    <Kachelraster name="Eigene Filter">
      {filter.map((einer) => (
        <EigenfilterKachel key={einer.id} filter={einer} ziel={ziel} klickWendetAn={klickWendetAn} />
      ))}
    </Kachelraster>
  );
}

/** Says how the first filter comes here. */
export function KeineEigenfilter() {
  return (
    <p className={styles.leer}>
      <b>Noch keine eigenen Filter</b>
      <span>
        Stell in <i>Farbe</i> (Color Orbel) dein Grading ein und klick auf <i>Als Filter speichern</i>. Danach
        liegt er hier – in jedem Projekt.
      </span>
    </p>
  );
}

interface EigenfilterKachelProps extends EigenfilterGitterProps {
  filter: EigenerFilter;
}

/** One filter of the user's. */
export function EigenfilterKachel({ filter, ziel, klickWendetAn = false }: EigenfilterKachelProps) {
  const { id, name, bild } = filter;
  // The clip holds the id in the form that eigenfilterId builds, so the comparison needs that form
  // too. It can't be true without a target, which is why abnehmen may take ziel below without a
  // further check.
  const aktiv = ziel?.filterId === eigenfilterId(id);
  // Spread into a menu entry, this gives it either an action or the mark that it is off, so the
  // entry keeps its place in the menu when there is no clip.
  const aufZiel = ziel ? { tun: () => anwenden(ziel, filter) } : { aus: true };
  const mitZiel = ziel ? { tun: () => eigenenFilterUeberschreiben(filter, ziel) } : { aus: true };
  const auflegen = { icon: Plus, tipp: 'Auf den ausgewählten Clip legen', tun: () => anwenden(ziel, filter) };
  // Minus on the tile whose filter the clip has, plus on the others. The tile shows the plus only
  // where a click doesn't already apply the filter; the minus stays in both cases, because a click
  // never takes a filter off.
  const knopf = aktiv
    ? { icon: Minus, tipp: 'Filter vom ausgewählten Clip entfernen', tun: () => abnehmen(ziel) }
    : auflegen;
  function klick() {
    if (klickWendetAn) anwenden(ziel, filter);
    else
      editorStore
        .getState()
        .setStatus('Zum Anwenden die Kachel auf einen Clip ziehen (oder + am ausgewählten Clip).');
  }
  return (
    <KontextMenue
      eintraege={[
        { text: 'Auf ausgewählten Clip legen', ...aufZiel },
        { text: 'Umbenennen…', tun: () => eigenenFilterUmbenennen(filter) },
        { text: 'Mit Grading des Clips überschreiben', ...mitZiel },
        { text: 'Als LUT (.cube) speichern…', tun: () => eigenenFilterAlsLut(filter) },
        { art: 'trenner' },
        { text: 'Löschen…', gefahr: true, tun: () => eigenenFilterLoeschen(filter) },
      ]}
    >
      <div>
        <Bildkachel
          name={name}
          tipp={`${name} — auf einen Clip ziehen · Rechtsklick für mehr`}
          aktiv={aktiv}
          knopf={ziel && (aktiv || !klickWendetAn) ? knopf : undefined}
          draggable
          onDragStart={(zug) => ziehenStarten(zug, { kind: 'eigenfilter', id })}
          onClick={klick}
        >
          <span className={styles.bild}>{bild && <img src={bild} alt="" draggable={false} />}</span>
        </Bildkachel>
      </div>
    </KontextMenue>
  );
}
