/*
 * Puts together the first view of the start page: the action cards, the last error, a short row of
 * recent projects, and a foot that says whether data leaves the computer. The row takes the front
 * of the list it is given and does no sorting. What fills the rest of the row depends on how many
 * projects there are and on whether a search is on. Links to the other views just change the
 * page's state.
 */
import { Info } from 'lucide-react';
import { useEffect, useState } from 'react';
import { ONLINE_SATZ, zugangBereit } from '../../lib/regie/modellzugang.ts';
import { Icon } from '../../ui/Icon.tsx';
import { kiStandLesen } from '../ki/kizugang.ts';
import { useEditor } from '../store/useEditor.ts';
import { Aktionskarten } from './Aktionskarten.tsx';
import { Fehlerzeile } from './Fehlerzeile.tsx';
import { ProjektKarte } from './ProjektKarte.tsx';
import styles from './Startansicht.module.css';
import type { Seitenprops } from './seite.ts';

/** Projects in the row of the recent ones. */
const REIHE = 4;

/** What one usually comes for: begin something, or go on with the latest. */
export function Startansicht(seite: Seitenprops) {
  const { setze, projekte } = seite;
  // Two projects give two cards and the short note behind them, none gives the empty frames, and
  // four or more leave no room for either. While the list is missing, neither cards nor
  // placeholder appear, so nobody reads that there are no projects before that is known.
  return (
    <div className={styles.ansicht}>
      <Aktionskarten {...seite} />
      <Fehlerzeile />
      <section>
        <header className={styles.kopf}>
          <h1 className={styles.titel}>Zuletzt bearbeitet</h1>
          <button type="button" className={styles.link} onClick={() => setze({ ansicht: 'projekte' })}>
            Alle anzeigen →
          </button>
        </header>
        <div className={styles.reihe}>
          {projekte?.slice(0, REIHE).map((eintrag) => (
            <ProjektKarte key={eintrag.path} eintrag={eintrag} {...seite} />
          ))}
          {projekte && projekte.length < REIHE && <Platzhalter anzahl={projekte.length} />}
        </div>
      </section>
      <footer className={styles.fuss}>
        <Icon bild={Info} />
        <Hinausgehendes />
        <button type="button" className={styles.link} onClick={() => setze({ ansicht: 'werkzeuge' })}>
          Was kann das Programm?
        </button>
      </footer>
    </div>
  );
}

/** Nothing leaves this computer, unless the user has connected an online model. */
function Hinausgehendes() {
  // Starts as false, so the sentence about local work stands until the access state has been read.
  const [online, setOnline] = useState(false);
  // The void makes the effect return undefined; React would otherwise take the promise for a
  // cleanup function. It runs once per mount, so access that changes later shows when this view is
  // mounted again.
  useEffect(() => void kiStandLesen().then((stand) => setOnline(zugangBereit(stand))), []);
  return (
    <p>
      {online
        ? ONLINE_SATZ
        : 'Alles rechnet auf diesem Rechner. Nichts wird hochgeladen, auch nicht die Spracherkennung.'}
    </p>
  );
}

/** Stands behind the last card of a row that isn't full. */
function Platzhalter({ anzahl }: { anzahl: number }) {
  // An empty row has two possible reasons, a search without a hit or no projects at all, and the
  // text below depends on which it is.
  const gesucht = useEditor((zustand) => zustand.startSuche !== '');
  if (anzahl) return <p className={styles.weiter}>Noch nichts weiter</p>;
  // The frames number as many as a full row holds. Each passes its index, 0 to 3, to the
  // stylesheet as a custom property.
  return (
    <div className={styles.leer}>
      {Array.from({ length: REIHE }, (_, i) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: they never change
        <span key={i} className={styles.rahmen} style={{ '--stelle': i }} />
      ))}
      <div className={styles.worte}>
        {gesucht ? (
          <>
            <p>Kein Treffer</p>
            <p>Kein Projekt heißt so. Mit Esc im Suchfeld siehst du wieder alle.</p>
          </>
        ) : (
          <>
            <p>Noch kein Projekt</p>
            <p>Sobald du ein Projekt anlegst, steht es hier — mit Vorschaubild, Länge und Format.</p>
          </>
        )}
      </div>
    </div>
  );
}
