/*
 * Draws the start page: a rail, and beside it the view that ANSICHTEN holds for the current state.
 * The choices made on the page live in one object that the views change through `setze`, while the
 * recent projects, the search text and the standard format come from elsewhere. What a card does
 * runs through `ausfuehren`, which shows a failure as an error. Dropped files open a project or
 * begin one.
 */
import { type DragEvent, type ReactNode, Suspense, useCallback, useEffect, useState } from 'react';
import { useStore } from 'zustand';
import type { RecentsEintrag } from '../../lib/einstellungen/typen.ts';
import { fehlerworte } from '../../lib/fehlerworte.ts';
import { START_FORMAT } from '../../lib/start/formate.ts';
import { projekteSuchen } from '../../lib/start/projektliste.ts';
import { bringtDateien, dateipfade } from '../medien/dateipfade.ts';
import { useEinstellung } from '../programm/einstellungsstand.ts';
import { abgelegtesProjektOeffnen } from '../projekt/oeffnen.ts';
import { zuletztLesen, zuletztStore } from '../projekt/zuletzt.ts';
import { editorStore } from '../store/store.ts';
import { useEditor } from '../store/useEditor.ts';
import { ANSICHTEN } from './ansichten.ts';
import { mitDateienBeginnen } from './beginnen.ts';
import { type Kartentat, karteOeffnen } from './karten.ts';
import { kartenbilderErneuern } from './kartenbilder.ts';
import { Schiene } from './Schiene.tsx';
import styles from './Startseite.module.css';
import type { Seitenprops, Seitenstand } from './seite.ts';

interface StartseiteProps extends Pick<Seitenprops, 'onOpenDialog'> {
  /** Stands under every view, such as news about the program. */
  unten?: ReactNode;
}

/**
 * The format is left out because each render takes it from the settings; a copy here could grow
 * stale.
 */
const ANFANG: Omit<Seitenstand, 'format'> = {
  ansicht: 'start',
  formatwahl: false,
  filter: 'alle',
  folge: 'zeit',
  anordnung: 'kacheln',
  oeffnet: null,
};

/** All projects, and every way to begin a new one. */
export function Startseite({ onOpenDialog, unten }: StartseiteProps) {
  const [gemerkt, setStand] = useState(ANFANG);
  // Merges into the newest state, not the rendered one, so two calls in a row both count.
  const setze = useCallback((felder: Partial<Seitenstand>) => setStand((alt) => ({ ...alt, ...felder })), []);
  const alle = useStore(zuletztStore);
  const suche = useEditor((zustand) => zustand.startSuche);
  const format = useEinstellung('standardFormat') || START_FORMAT;

  // `format` comes last and so wins over one that a view might have passed to `setze`.
  const stand = { ...gemerkt, format };

  useEffect(() => {
    // The list has to be read first, since the renewal picks its cards from `zuletztStore`.
    void zuletztLesen().then(kartenbilderErneuern);
  }, []);

  async function ausfuehren(tat: Kartentat, eintrag: RecentsEintrag) {
    const { setStatus, setFehler } = editorStore.getState();
    // The last failure is past as soon as the user does something else.
    setStatus('');
    // An action can fail by returning a sentence or by rejecting; this turns the second way into
    // the first.
    const fehler = await tat(eintrag).catch(fehlerworte);
    if (fehler) setFehler(fehler);
  }

  async function oeffnen(eintrag: RecentsEintrag) {
    if (stand.oeffnet) return;
    setze({ oeffnet: eintrag.path });
    await ausfuehren(karteOeffnen, eintrag);
    // Reached after a rejected action too, because `ausfuehren` catches it. Otherwise the check at
    // the top would refuse every later project.
    setze({ oeffnet: null });
  }

  const Inhalt = ANSICHTEN[stand.ansicht]?.inhalt;
  return (
    <div
      className={styles.seite}
      {...dateiziel((ablage) => {
        // `dateipfade` is called during the event itself, as the browser empties a DataTransfer
        // afterwards; only its promise is handed on.
        if (!abgelegtesProjektOeffnen(ablage)) void mitDateienBeginnen(stand.format, dateipfade(ablage));
      })}
    >
      <Schiene stand={stand} setze={setze} />
      <div className={styles.spalte}>
        <main className={styles.haupt} aria-label="Startseite">
          <Suspense>
            {Inhalt && (
              <Inhalt
                stand={stand}
                setze={setze}
                projekte={alle && projekteSuchen(alle, suche)}
                tun={(tat, eintrag) => void ausfuehren(tat, eintrag)}
                oeffnen={(eintrag) => void oeffnen(eintrag)}
                onOpenDialog={onOpenDialog}
              />
            )}
          </Suspense>
        </main>
        {unten}
      </div>
    </div>
  );
}

/** Takes files of the file manager anywhere on the page; `data-ablage` marks it while they hover over it. */
function dateiziel(ablegen: (ablage: DataTransfer) => void) {
  const markieren = (zug: DragEvent<HTMLElement>, ueber: boolean) =>
    zug.currentTarget.toggleAttribute('data-ablage', ueber);
  return {
    onDragOver(zug: DragEvent<HTMLElement>) {
      if (!bringtDateien(zug)) return;
      // Without this the browser takes the page for no drop target, and `onDrop` is never called.
      zug.preventDefault();
      zug.dataTransfer.dropEffect = 'copy';
      markieren(zug, true);
    },
    onDragLeave(zug: DragEvent<HTMLElement>) {
      markieren(zug, zug.relatedTarget instanceof Node && zug.currentTarget.contains(zug.relatedTarget));
    },
    onDrop(zug: DragEvent<HTMLElement>) {
      // A drop sends no dragleave, so the mark has to go here.
      markieren(zug, false);
      if (!bringtDateien(zug)) return;
      zug.preventDefault();
      ablegen(zug.dataTransfer);
    },
  };
}
