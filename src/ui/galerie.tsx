import {
  Captions,
  Clapperboard,
  Copy,
  Diamond,
  Download,
  Film,
  FolderPlus,
  Import,
  Magnet,
  Menu as MenuIcon,
  Music,
  Pencil,
  Plus,
  RotateCcw,
  Scissors,
  Search,
  Settings2,
  Shapes,
  Sparkles,
  Trash2,
  Type,
  Undo2,
} from 'lucide-react';
import { type CSSProperties, type ReactNode, StrictMode, useState } from 'react';
import { createRoot } from 'react-dom/client';
import type { Frage } from '../lib/fragen/frage.ts';
import { Auswahl } from './Auswahl.tsx';
import { BereichsTeiler } from './BereichsTeiler.tsx';
import { Chip, KategorieLeiste } from './Chip.tsx';
import { Dialog } from './Dialog.tsx';
import { Feldzeile } from './Feldzeile.tsx';
import { Fortschritt } from './Fortschritt.tsx';
import { Frager } from './Frager.tsx';
import styles from './galerie.module.css';
import { Klappe } from './Klappe.tsx';
import { IconKnopf, Knopf } from './Knopf.tsx';
import { Leerzustand } from './Leerzustand.tsx';
import { Logo } from './Logo.tsx';
import { KontextMenue, Menue, type MenueEintrag } from './Menue.tsx';
import { Oberflaeche } from './Oberflaeche.tsx';
import { Panel, PanelKopfzeile } from './Panel.tsx';
import { Popover } from './Popover.tsx';
import { Reiter } from './Reiter.tsx';
import { Haken, Schalter } from './Schalter.tsx';
import { Schieberegler } from './Schieberegler.tsx';
import { Segmente } from './Segmente.tsx';
import { Statuszeile } from './Statuszeile.tsx';
import { Textbereich, Textfeld } from './Textfeld.tsx';
import { Titelleiste } from './Titelleiste.tsx';
import type { Teilbereich } from './teilermass.ts';
import './tokens.css';
import { Zahlenfeld } from './Zahlenfeld.tsx';

/** Every control in its states, for those who build with them. Served by the development server only. */
function Galerie() {
  return (
    <div className={styles.seite}>
      <h1>Bausteine</h1>
      <div className={styles.raster}>
        <Knoepfe />
        <Menues />
        <ReiterUndSegmente />
        <Felder />
        <Regler />
        <Inspektor />
        <Dialoge />
        <Zustaende />
      </div>
      <Rahmen />
    </div>
  );
}

function Abschnitt({ titel, children }: { titel: string; children: ReactNode }) {
  return (
    <Panel>
      <PanelKopfzeile titel={titel} />
      <div className={styles.inhalt}>{children}</div>
    </Panel>
  );
}

function Reihe({ children }: { children: ReactNode }) {
  return <div className={styles.reihe}>{children}</div>;
}

function Knoepfe() {
  const [an, setAn] = useState(true);
  return (
    <Abschnitt titel="Knöpfe">
      <Reihe>
        <Knopf art="haupt" icon={Download} tipp="Exportieren (Strg+E)">
          Exportieren
        </Knopf>
        <Knopf icon={Plus}>Importieren</Knopf>
        <Knopf art="still" icon={Undo2}>
          Zurück
        </Knopf>
        <Knopf art="gefahr">Entfernen</Knopf>
      </Reihe>
      <Reihe>
        <Knopf art="haupt" disabled>
          Exportieren
        </Knopf>
        <Knopf icon={Plus} disabled tipp="Erst ein Projekt öffnen">
          Importieren
        </Knopf>
        <Knopf art="still" icon={Undo2} disabled>
          Zurück
        </Knopf>
        <Knopf art="gefahr" disabled>
          Entfernen
        </Knopf>
      </Reihe>
      <Reihe>
        <Knopf groesse="gross">Groß</Knopf>
        <Knopf groesse="klein">Klein</Knopf>
        <Knopf aktiv>Einpassen</Knopf>
        <IconKnopf icon={Magnet} tipp="Einrasten" aktiv={an} onClick={() => setAn(!an)} />
        <IconKnopf icon={Scissors} tipp="Schneiden" />
        <IconKnopf icon={FolderPlus} tipp="Neuer Ordner" art="normal" />
        <IconKnopf icon={Diamond} tipp="Keyframe hier entfernen" groesse="klein" gefuellt />
        <IconKnopf icon={Diamond} tipp="Keyframe hier setzen" groesse="klein" />
        <IconKnopf icon={Trash2} tipp="Löschen" disabled />
      </Reihe>
    </Abschnitt>
  );
}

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

function Menues() {
  return (
    <Abschnitt titel="Menüs und kleine Fenster">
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
    </Abschnitt>
  );
}

const BEREICHE = [
  { id: 'schnitt', name: 'Schnitt' },
  { id: 'farbe', name: 'Farbe' },
  { id: 'audio', name: 'Audio' },
  { id: 'titel', name: 'Titel' },
] as const;

const WERKZEUGE = [
  { id: 'medien', name: 'Medien', icon: Film },
  { id: 'audio', name: 'Audio', icon: Music },
  { id: 'text', name: 'Text', icon: Type },
  { id: 'untertitel', name: 'Untertitel', icon: Captions },
  { id: 'effekte', name: 'Effekte', icon: Sparkles },
  { id: 'sticker', name: 'Sticker', icon: Shapes },
  { id: 'anpassung', name: 'Anpassung', icon: Settings2 },
] as const;

function ReiterUndSegmente() {
  const [bereich, setBereich] = useState<(typeof BEREICHE)[number]['id']>('schnitt');
  const [werkzeug, setWerkzeug] = useState<(typeof WERKZEUGE)[number]['id']>('medien');
  const [format, setFormat] = useState<'quer' | 'hoch' | 'quadrat'>('quer');
  const [ordner, setOrdner] = useState('Alle');
  return (
    <Abschnitt titel="Reiter, Segmente, Chips">
      <Reiter name="Arbeitsbereich" art="pillen" reiter={BEREICHE} aktiv={bereich} setze={setBereich} />
      <Reiter name="Werkzeuge" art="kacheln" reiter={WERKZEUGE} aktiv={werkzeug} setze={setWerkzeug} />
      <Reiter name="Abschnitt" reiter={BEREICHE} aktiv={bereich} setze={setBereich}>
        <p style={{ padding: 12 }}>Inhalt von „{bereich}“</p>
      </Reiter>
      <Reihe>
        <Segmente
          name="Format"
          wert={format}
          setze={setFormat}
          werte={[
            { wert: 'quer', text: '16:9' },
            { wert: 'hoch', text: '9:16' },
            { wert: 'quadrat', text: 'Quadrat' },
          ]}
        />
      </Reihe>
      <KategorieLeiste werte={['Alle', 'Drohne', 'Interview']} aktiv={ordner} setze={setOrdner} />
      <Reihe>
        <Chip anzahl={6} aktiv>
          Alle
        </Chip>
        <Chip anzahl={12}>Ein Ordner mit einem sehr langen Namen</Chip>
      </Reihe>
    </Abschnitt>
  );
}

function Felder() {
  const [name, setName] = useState('Alpen im Herbst');
  const [breite, setBreite] = useState(1280);
  const [codec, setCodec] = useState<'h264' | 'h265' | 'av1'>('h264');
  const [an, setAn] = useState(true);
  const [suche, setSuche] = useState('');
  return (
    <Abschnitt titel="Felder">
      <Textfeld art="suche" icon={Search} wert={suche} setze={setSuche} placeholder="Projekt suchen" />
      <Feldzeile name="Name">
        <Textfeld wert={name} setze={setName} amEnde name="Name" className={styles.breit} />
      </Feldzeile>
      <Feldzeile name="Breite" fuer="breite">
        <Zahlenfeld id="breite" wert={breite} setze={setBreite} min={16} max={7680} einheit="px" />
        <output data-test="breite">{breite}</output>
      </Feldzeile>
      <Clipwechsel />
      <Feldzeile name="Format" hinweis="Läuft überall. Für kleinere Dateien nimm H.265.">
        <Auswahl
          name="Format"
          wert={codec}
          setze={setCodec}
          werte={[
            { wert: 'h264', text: 'H.264' },
            { wert: 'h265', text: 'H.265' },
            { wert: 'av1', text: 'AV1', aus: true },
          ]}
        />
      </Feldzeile>
      <Feldzeile name="Notiz">
        <Textbereich wert={name} setze={setName} name="Notiz" />
      </Feldzeile>
      <Reihe>
        <Schalter an={an} setze={setAn}>
          Automatisch speichern
        </Schalter>
        <Schalter an={!an} setze={(x) => setAn(!x)}>
          Aus
        </Schalter>
        <Schalter an setze={() => {}} aus>
          Gesperrt
        </Schalter>
      </Reihe>
      <Reihe>
        <Haken an={an} setze={setAn}>
          Ton einschließen
        </Haken>
        <Haken an={!an} setze={(x) => setAn(!x)}>
          Ohne
        </Haken>
        <Haken an setze={() => {}} aus>
          Gesperrt
        </Haken>
      </Reihe>
    </Abschnitt>
  );
}

/** Picks another clip the way the timeline does: on pressing, before the field loses the focus. */
function Clipwechsel() {
  const [breiten, setBreiten] = useState({ a: 100, b: 200 });
  const [clip, setClip] = useState<'a' | 'b'>('a');
  return (
    <Feldzeile name="Clipwechsel">
      <Zahlenfeld
        name="Breite des Clips"
        wert={breiten[clip]}
        setze={(wert) => setBreiten((alt) => ({ ...alt, [clip]: wert }))}
      />
      {(['a', 'b'] as const).map((id) => (
        <Chip key={id} aktiv={id === clip} onPointerDown={() => setClip(id)} data-test={`clip-${id}`}>
          {id}: {breiten[id]}
        </Chip>
      ))}
    </Feldzeile>
  );
}

function Regler() {
  const [wert, setWert] = useState(40);
  const [meldungen, setMeldungen] = useState(0);
  return (
    <Abschnitt titel="Schieberegler">
      <Schieberegler
        title="Zoom"
        value={wert}
        onChange={(e) => {
          setWert(Number(e.target.value));
          setMeldungen((n) => n + 1);
        }}
      />
      <Reihe>
        <output data-test="wert">{wert}</output>
        <output data-test="meldungen">{meldungen}</output>
      </Reihe>
      <Schieberegler title="Aus" value={30} onChange={() => {}} disabled />
    </Abschnitt>
  );
}

const LAGE = [
  { name: 'Größe', min: 0, max: 400, wert: 100, einheit: '%', stellen: 0, keyframe: false },
  { name: 'Position X', min: -100, max: 100, wert: -18, einheit: '%', stellen: 1, keyframe: true },
  { name: 'Position Y', min: -100, max: 100, wert: 30.5, einheit: '%', stellen: 1, keyframe: true },
  { name: 'Drehung', min: -180, max: 180, wert: 0, einheit: '°', stellen: 0, keyframe: false },
  { name: 'Deckkraft', min: 0, max: 100, wert: 100, einheit: '%', stellen: 0, keyframe: false },
];

function Inspektor() {
  const [werte, setWerte] = useState(LAGE.map((zeile) => zeile.wert));
  const setze = (i: number, wert: number) => setWerte(werte.map((alt, k) => (k === i ? wert : alt)));
  return (
    <Panel>
      <PanelKopfzeile titel="Titel">
        <IconKnopf icon={Pencil} tipp="Umbenennen" />
      </PanelKopfzeile>
      <Klappe
        titel="Lage"
        start
        knoepfe={<IconKnopf icon={RotateCcw} tipp="Lage zurücksetzen" groesse="klein" />}
      >
        {LAGE.map(({ name, keyframe, stellen, ...zeile }, i) => (
          <Feldzeile key={name} name={name}>
            <Schieberegler
              title={name}
              min={zeile.min}
              max={zeile.max}
              step={10 ** -stellen}
              value={werte[i] ?? 0}
              onChange={(e) => setze(i, Number(e.target.value))}
            />
            <Zahlenfeld
              name={name}
              wert={werte[i] ?? 0}
              setze={(wert) => setze(i, wert)}
              min={zeile.min}
              max={zeile.max}
              stellen={stellen}
              einheit={zeile.einheit}
              mitPlus={zeile.min < 0}
            />
            <IconKnopf
              icon={Diamond}
              groesse="klein"
              tipp={keyframe ? 'Keyframe hier entfernen' : 'Keyframe hier setzen'}
              gefuellt={keyframe}
            />
          </Feldzeile>
        ))}
      </Klappe>
      <Klappe titel="Schatten" kurz="weich · 12 px">
        Inhalt
      </Klappe>
      <Klappe titel="Effekte">Inhalt</Klappe>
    </Panel>
  );
}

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

function Dialoge() {
  const [frage, setFrage] = useState<Frage | null>(null);
  const [antwort, setAntwort] = useState('');
  const [offen, setOffen] = useState(false);
  return (
    <Abschnitt titel="Dialoge">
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
          setAntwort(JSON.stringify(a));
          setFrage(null);
        }}
      />
      <Dialog
        offen={offen}
        onClose={() => setOffen(false)}
        titel="Video exportieren"
        text="Die Datei landet im Ordner „Videos“."
        fussLinks="Etwa 184 MB"
        fuss={
          <>
            <Knopf groesse="gross" onClick={() => setOffen(false)}>
              Abbrechen
            </Knopf>
            <Knopf groesse="gross" art="haupt">
              Exportieren
            </Knopf>
          </>
        }
      >
        <Fortschritt anteil={0.42} text="Bild 1.204 von 2.850" rest="Noch etwa 2 Minuten" />
      </Dialog>
    </Abschnitt>
  );
}

/** The frame around the panels of a window. */
function Rahmen() {
  const [werkbank, setWerkbank] = useState<HTMLElement | null>(null);
  const [mass, setMass] = useState<Partial<Record<Teilbereich, number | null>>>({});
  const [maximiert, setMaximiert] = useState(false);
  const stil = {
    '--lib': `${mass.lib ?? 260}px`,
    '--insp': `${mass.insp ?? 260}px`,
    '--tl': `${mass.tl ?? 180}px`,
  } as CSSProperties;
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
          <Knopf icon={Undo2} art="still" tipp="Rückgängig (Strg+Z)" weicht>
            Zurück
          </Knopf>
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

function Zustaende() {
  return (
    <Abschnitt titel="Zustände">
      <Fortschritt anteil={0.63} text="Arbeitskopie von Interview_01.mp4" rest="Noch 12 Sekunden" />
      <Fortschritt anteil={null} text="Datei wird gelesen" />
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
    </Abschnitt>
  );
}

createRoot(document.getElementById('root') as HTMLElement).render(
  <StrictMode>
    <Oberflaeche onReglerzug={(zieht) => document.body.toggleAttribute('data-zug', zieht)}>
      <Galerie />
    </Oberflaeche>
  </StrictMode>,
);
