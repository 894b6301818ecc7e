/*
 * Lists the recent projects, narrowed by a filter and put in a chosen order, as tiles or as rows.
 * Filter, order and arrangement live in the page's state, so the controls only write there and the
 * list is worked out again on the next render. The search text lives in the editor store instead,
 * which is why the empty state has to reset both places. The foot counts over the store's whole
 * list, whatever is being shown.
 */
import { Clapperboard, LayoutGrid, Plus, Rows3, SearchX } from 'lucide-react';
import { useStore } from 'zustand';
import { minSek } from '../../lib/medien/text.ts';
import {
  PROJEKTFILTER,
  PROJEKTFOLGEN,
  projekteFiltern,
  projekteOrdnen,
} from '../../lib/start/projektliste.ts';
import { Auswahl } from '../../ui/Auswahl.tsx';
import { Chip } from '../../ui/Chip.tsx';
import { Icon } from '../../ui/Icon.tsx';
import { Knopf } from '../../ui/Knopf.tsx';
import { Leerzustand } from '../../ui/Leerzustand.tsx';
import { Segmente } from '../../ui/Segmente.tsx';
import { titelMitProdukt, useFassung } from '../programm/fassung.ts';
import { zuletztStore } from '../projekt/zuletzt.ts';
import { useEditor } from '../store/useEditor.ts';
import { Fehlerzeile } from './Fehlerzeile.tsx';
import styles from './Projekteansicht.module.css';
import { ProjektKarte } from './ProjektKarte.tsx';
import type { Seitenprops } from './seite.ts';

/** All recent projects, to search and to sort. */
export function Projekteansicht(seite: Seitenprops) {
  const { stand, setze, projekte } = seite;
  const { filter, folge, anordnung } = stand;
  // Without a list nothing is drawn, not even the heading. An empty list goes on and ends in Leer.
  if (!projekte) return null;
  const gezeigte = projekteOrdnen(projekteFiltern(projekte, filter), folge);
  // Changes the view and opens the format choice in one step, because the popover is part of the
  // start view and doesn't exist in this one.
  const neu = () => setze({ ansicht: 'start', formatwahl: true });
  // Counts the list before the filter, so the number in the heading stays when a chip is chosen.
  const anzahl = projekte.length === 1 ? '1 Projekt' : `${projekte.length} Projekte`;
  const satz = PROJEKTFOLGEN.find(({ wert }) => wert === folge)?.satz;
  // A chip's number comes from applying its own filter to the unfiltered list, so it tells what a
  // click on it would show. The tile for a new project appears only next to others; with no hits,
  // Leer takes the place of the whole grid.
  return (
    <div className={styles.ansicht}>
      <header className={styles.kopf}>
        <div>
          <h1 className={styles.titel}>Projekte</h1>
          <p className={styles.satz}>{`${anzahl} · ${satz}`}</p>
        </div>
        <Knopf art="haupt" groesse="gross" icon={Plus} onClick={neu}>
          Neues Projekt
        </Knopf>
      </header>
      <Fehlerzeile />
      <div className={styles.leiste}>
        {PROJEKTFILTER.map(({ wert, text }) => (
          <Chip key={wert} aktiv={wert === filter} onClick={() => setze({ filter: wert })}>
            {`${text} (${projekteFiltern(projekte, wert).length})`}
          </Chip>
        ))}
        <span className={styles.luecke} />
        <Segmente
          name="Anordnung"
          wert={anordnung}
          setze={(neue) => setze({ anordnung: neue })}
          werte={[
            { wert: 'kacheln', text: 'Kacheln', icon: LayoutGrid },
            { wert: 'liste', text: 'Liste', icon: Rows3 },
          ]}
        />
        <Auswahl
          name="Reihenfolge der Projekte"
          tipp="Reihenfolge der Projekte"
          wert={folge}
          setze={(neue) => setze({ folge: neue })}
          werte={PROJEKTFOLGEN}
          className={styles.folge}
        />
      </div>
      {gezeigte.length ? (
        <div className={styles.projekte} data-anordnung={anordnung}>
          <button type="button" className={styles.neu} onClick={neu}>
            <Icon bild={Plus} groesse={20} />
            Neues Projekt
          </button>
          {gezeigte.map((eintrag) => (
            <ProjektKarte key={eintrag.path} eintrag={eintrag} {...seite} />
          ))}
        </div>
      ) : (
        <Leer alleZeigen={() => setze({ filter: 'alle' })} />
      )}
      <Fuss />
    </div>
  );
}

function Leer({ alleZeigen }: { alleZeigen: () => void }) {
  // Asks the store and not the filtered list: that one is also empty when projects exist but none
  // match. A list that is still missing counts as empty here.
  const keine = useStore(zuletztStore, (alle) => !alle?.length);
  const setStartSuche = useEditor((zustand) => zustand.setStartSuche);
  return (
    <div className={styles.leer}>
      {keine ? (
        <Leerzustand
          icon={Clapperboard}
          titel="Noch nichts da"
          text="Sobald du ein Projekt anlegst, steht es hier — mit Vorschaubild, Länge und Format."
        />
      ) : (
        <Leerzustand icon={SearchX} titel="Kein Treffer" text="Kein Projekt passt zu Suche und Filter.">
          <Knopf
            onClick={() => {
              // Both have to go. With only the filter reset, a search text without a match would
              // keep the list empty.
              setStartSuche('');
              alleZeigen();
            }}
          >
            Alle Projekte zeigen
          </Knopf>
        </Leerzustand>
      )}
    </div>
  );
}

function Fuss() {
  // A missing duration counts as 0, as a single undefined would turn the whole sum into NaN: 90,
  // undefined and 30 give 120. The selector returns a plain number, so a store change that leaves
  // the sum alone causes no new render.
  const sekunden = useStore(zuletztStore, (alle) =>
    (alle ?? []).reduce((summe, { dauer }) => summe + (dauer || 0), 0),
  );
  const version = useFassung();
  return (
    <footer className={styles.fuss}>
      <span>Material gesamt</span>
      <strong>{minSek(sekunden)}</strong>
      <span className={styles.luecke} />
      {version && <span>{titelMitProdukt(version)}</span>}
    </footer>
  );
}
