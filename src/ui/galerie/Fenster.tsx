/*
 * Shows menus, dialogs, the window frame and the waiting or empty states, filled with example
 * data. The menus draw on one shared list of entries, and the dialog section on one list of
 * questions. Most actions are empty functions; what does react keeps its state within its own
 * section. In the dialog section a question lives apart from the large dialog, so that it can
 * stand over it and its answer can close it.
 */
import { Clapperboard, Copy, Import, Menu as MenuIcon, Scissors, Trash2, Undo2 } from 'lucide-react';
import { useState } from 'react';
import type { Frage } from '../../lib/fragen/frage.ts';
import { BereichsTeiler } from '../BereichsTeiler.tsx';
import { Dialog } from '../Dialog.tsx';
import { Feldzeile } from '../Feldzeile.tsx';
import { Fortschrittsbalken } from '../Fortschrittsbalken.tsx';
import { Frager } from '../Frager.tsx';
import { Kasten } from '../Kasten.tsx';
import { IconKnopf, Knopf } from '../Knopf.tsx';
import { Leerzustand } from '../Leerzustand.tsx';
import { Logo } from '../Logo.tsx';
import { KontextMenue, Menue, type MenueEintrag } from '../Menue.tsx';
import { Panel } from '../Panel.tsx';
import { Popover } from '../Popover.tsx';
import { Reiter } from '../Reiter.tsx';
import { Schieberegler } from '../Schieberegler.tsx';
import { Statuszeile } from '../Statuszeile.tsx';
import { Textfeld } from '../Textfeld.tsx';
import { Titelleiste } from '../Titelleiste.tsx';
import type { Teilbereich } from '../teilermass.ts';
import { BEREICHE } from './Bedienteile.tsx';
import styles from './Galerieabschnitt.module.css';
import { Galerieabschnitt, Reihe } from './Galerieabschnitt.tsx';

/**
 * Used by the plain menu, the wide one, the context menu and the title bar. The wide menu cuts it
 * by position: slice(0, 4) takes the first three commands and the separator, slice(2) everything
 * from "Einfügen" on. Moving or adding an entry therefore shifts those groups. "Einfügen" is the
 * one plain command without a tun.
 */
const CLIP_MENUE: MenueEintrag[] = [
  { text: 'Ausschneiden', kuerzel: 'Strg+X', icon: Scissors, tun: () => {} },
  { text: 'Kopieren', kuerzel: 'Strg+C', icon: Copy, tun: () => {} },
  { text: 'Einfügen', kuerzel: 'Strg+V' },
  { art: 'trenner' },
  {
    art: 'untermenue',
    text: 'Tempo',
    eintraege: [
      { text: '0,5 ×', tun: () => {} },
      { text: '2 ×', tun: () => {} },
    ],
  },
  { art: 'haken', text: 'Stumm', an: true, setze: () => {} },
  { art: 'trenner' },
  {
    text: 'Löschen und Lücke schließen',
    kuerzel: 'Umschalt+Entf',
    icon: Trash2,
    gefahr: true,
    tun: () => {},
  },
];

/** Menus, and small windows at a button. */
export function Menues() {
  // The context menu asks for its entries with the element in question. matches tests that element
  // alone and not its ancestors, so data-clip must sit on the very element that is handed over;
  // for others the list is empty. The slider in the popover has a fixed value and an empty
  // handler, so its value stays at 1.
  return (
    <Galerieabschnitt titel="Menüs und kleine Fenster">
      <Reihe>
        <Menue knopf={<Knopf>Menü</Knopf>} eintraege={CLIP_MENUE} />
        <Menue
          knopf={<Knopf>Breites Menü</Knopf>}
          eintraege={[
            { titel: 'Datei', eintraege: CLIP_MENUE.slice(0, 4) },
            { titel: 'Bearbeiten', eintraege: CLIP_MENUE },
            { titel: 'Ansicht', eintraege: CLIP_MENUE.slice(2) },
          ]}
        />
        <Popover knopf={<Knopf>Tempo</Knopf>} titel="Tempo">
          <Feldzeile name="Faktor">
            <Schieberegler value={1} min={0.1} max={8} step={0.05} onChange={() => {}} title="Faktor" />
          </Feldzeile>
        </Popover>
      </Reihe>
      <KontextMenue eintraege={(ziel) => (ziel.matches('[data-clip]') ? CLIP_MENUE : [])}>
        <div className={styles.spur}>
          <span data-clip>Clip: rechts klicken</span>
          <span>Leere Stelle ohne Menü</span>
        </div>
      </KontextMenue>
    </Galerieabschnitt>
  );
}

/**
 * The yes-or-no question has to stay first: the export dialog asks FRAGEN[0] before it closes, and
 * only the answer true closes it. With the text question in that place no typed answer would do
 * so. The ids serve as React keys and must differ.
 */
const FRAGEN: Frage[] = [
  {
    id: 1,
    art: 'ja',
    titel: 'Zur Übersicht zurück?',
    text: 'Es gibt Änderungen, die noch nicht gespeichert sind.',
    jaWort: 'Trotzdem zurück',
    neinWort: 'Hierbleiben',
    gefahr: true,
  },
  {
    id: 2,
    art: 'text',
    titel: 'Projekt umbenennen',
    vorgabe: 'Alpen im Herbst',
    platzhalter: 'Projektname',
    jaWort: 'Umbenennen',
  },
];

/** Questions and dialogs, also one over the other. */
export function Dialoge() {
  // Null means that no question is being asked. Both the buttons of the section and the one inside
  // the export dialog set it, so there is one question at a time.
  const [frage, setFrage] = useState<Frage | null>(null);
  // The last answer as JSON text, empty until the first one.
  const [antwort, setAntwort] = useState('');
  // Kept apart from the question, so that asking one leaves the dialog open underneath until the
  // answer is in.
  const [offen, setOffen] = useState(false);
  return (
    <Galerieabschnitt titel="Dialoge">
      <Reihe>
        {FRAGEN.map((f) => (
          <Knopf key={f.id} onClick={() => setFrage(f)}>
            {f.titel}
          </Knopf>
        ))}
        <Knopf onClick={() => setOffen(true)}>Großer Dialog</Knopf>
        <output data-test="antwort">{antwort}</output>
      </Reihe>
      <Frager
        frage={frage}
        onAntwort={(a) => {
          // JSON keeps the kinds of answer apart on the page: a yes prints true, while the typed
          // word prints "true" with its quotes.
          setAntwort(JSON.stringify(a));
          // Compared strictly, because a typed text is also truthy and must not close the dialog.
          // If the yes answers the question asked from outside the dialog, offen is already false
          // and nothing changes.
          if (a === true) setOffen(false);
          // Whatever the answer was, the question is over; without this line it would stay set.
          setFrage(null);
        }}
      />
      <Dialog
        offen={offen}
        onClose={() => setOffen(false)}
        titel="Video exportieren"
        text='Die Datei landet im Ordner „Videos".'
        fussLinks="Etwa 184 MB"
        fuss={
          <>
            <Knopf groesse="gross" onClick={() => setFrage(FRAGEN[0] ?? null)}>
              Mit Rückfrage schließen
            </Knopf>
            <Knopf groesse="gross" art="haupt">
              Exportieren
            </Knopf>
          </>
        }
      >
        <Fortschrittsbalken anteil={0.42} text="Bild 1.204 von 2.850" rest="Noch etwa 2 Minuten" />
      </Dialog>
    </Galerieabschnitt>
  );
}

/** The frame around the panels of a window. */
export function Fensterrahmen() {
  // The element is held in state and not in a ref object, since BereichsTeiler needs it as a prop.
  // On the first render it is null; once React has attached the element, the setter causes another
  // render that passes it on.
  const [werkbank, setWerkbank] = useState<HTMLElement | null>(null);
  // Sizes that differ from the defaults, by area. The setter merges one area at a time, so the
  // others keep theirs. A missing entry and null mean the same, the default, which lets null put
  // an area back.
  const [mass, setMass] = useState<Partial<Record<Teilbereich, number | null>>>({});
  // Only a flag here: the maximise button flips it and the title bar gets it back, while the frame
  // itself keeps its size.
  const [maximiert, setMaximiert] = useState(false);
  // Also sets the width of its field: "Alpen im Herbst" has 15 characters and gives size 16. The
  // extra one matters for an empty name too, as an input's size must be above zero.
  const [name, setName] = useState('Alpen im Herbst');
  // The sizes as custom properties on the workbench. With { lib: 300, insp: null } they are 300px,
  // 260px and 180px. The fallback uses ??, so a size of 0 stays 0px and does not turn into the
  // default.
  const stil = {
    '--lib': `${mass.lib ?? 260}px`,
    '--insp': `${mass.insp ?? 260}px`,
    '--tl': `${mass.tl ?? 180}px`,
  };
  // The tabs in the title bar are fixed to 'schnitt' with an empty setter, so a click there
  // doesn't move them. Minimising and closing are empty as well.
  return (
    <Panel className={styles.rahmen}>
      <Titelleiste
        links={
          <>
            <Logo groesse={20} />
            <Menue
              knopf={<IconKnopf icon={MenuIcon} tipp="Menü: Datei, Bearbeiten, Ansicht" />}
              eintraege={CLIP_MENUE}
            />
          </>
        }
        mitte={<Reiter name="Bereich" art="pillen" reiter={BEREICHE} aktiv="schnitt" setze={() => {}} />}
        rechts={
          <>
            <Knopf icon={Undo2} art="still" tipp="Rückgängig (Strg+Z)">
              Zurück
            </Knopf>
            <Textfeld
              art="still"
              name="Projektname"
              wert={name}
              setze={setName}
              amEnde
              size={name.length + 1}
            />
          </>
        }
        fenster={{
          maximiert,
          minimieren: () => {},
          maximieren: () => setMaximiert(!maximiert),
          schliessen: () => {},
        }}
      />
      <div ref={setWerkbank} className={styles.werkbank} style={stil}>
        <Panel data-teilbereich="lib" />
        <Panel />
        <Panel data-teilbereich="insp" />
        <Panel data-teilbereich="tl" className={styles.zeitachse} />
        <BereichsTeiler werkbank={werkbank} setze={(b, neu) => setMass((alt) => ({ ...alt, [b]: neu }))} />
      </div>
      <Statuszeile text="Übergang gesetzt (0,50 s). Strg+Z macht es rückgängig.">
        4 Medien · 9 Clips
      </Statuszeile>
    </Panel>
  );
}

/** What stands there while something runs or nothing is there. */
export function Zustaende() {
  // anteil is a fraction, so 0.63 means 63 %; null is the case where no share is known, and that
  // example has no remaining time either. The boxes run through their kinds, with as const keeping
  // each word a literal type that the art prop can check.
  return (
    <Galerieabschnitt titel="Zustände">
      <Fortschrittsbalken anteil={0.63} text="Arbeitskopie von Interview_01.mp4" rest="Noch 12 Sekunden" />
      <Fortschrittsbalken anteil={null} text="Datei wird gelesen" />
      {(['info', 'ok', 'neu', 'warnung', 'fehler'] as const).map((art) => (
        <Kasten key={art} art={art} titel={art}>
          Ein paar Sätze, die zusammengehören.
        </Kasten>
      ))}
      <Leerzustand
        icon={Clapperboard}
        titel="Noch keine Medien"
        text="Zieh Videos, Bilder oder Musik hierher, oder such sie auf deinem Rechner aus."
      >
        <Knopf art="haupt" icon={Import}>
          Importieren
        </Knopf>
        <Knopf>Ordner wählen</Knopf>
      </Leerzustand>
    </Galerieabschnitt>
  );
}
