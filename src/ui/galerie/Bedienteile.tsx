/*
 * Shows buttons, pickers, fields, sliders and inspector rows with example data, one gallery
 * section for each group. Sections keep their own state in useState and share none of it: a value
 * goes down to a control, and its setter comes back as the callback. Where two controls read the
 * same state, working one visibly moves the other. Some values are also printed in an output with
 * a data-test attribute, which shows what has reached the state and not what is still being typed.
 */
import {
  Captions,
  Diamond,
  Download,
  Film,
  FolderPlus,
  Magnet,
  Music,
  Pencil,
  Plus,
  Scissors,
  Search,
  Settings2,
  Shapes,
  Sparkles,
  Trash2,
  Type,
  Undo2,
} from 'lucide-react';
import { useState } from 'react';
import { Auswahl } from '../Auswahl.tsx';
import { Bildkachel, Kachelraster } from '../Bildkachel.tsx';
import { Chip, KategorieLeiste } from '../Chip.tsx';
import { Farbfeld } from '../Farbfeld.tsx';
import { Feldzeile } from '../Feldzeile.tsx';
import { Hinweis } from '../Hinweis.tsx';
import { Klappe } from '../Klappe.tsx';
import { IconKnopf, Knopf } from '../Knopf.tsx';
import { Panel, PanelKopfzeile } from '../Panel.tsx';
import { ReglerZeile } from '../ReglerZeile.tsx';
import { Reiter } from '../Reiter.tsx';
import { Haken, Schalter } from '../Schalter.tsx';
import { Schieberegler } from '../Schieberegler.tsx';
import { Segmente } from '../Segmente.tsx';
import { Textbereich, Textfeld } from '../Textfeld.tsx';
import { zahlform } from '../wertform.ts';
import { Zahlenfeld } from '../Zahlenfeld.tsx';
import styles from './Galerieabschnitt.module.css';
import { Galerieabschnitt, Reihe } from './Galerieabschnitt.tsx';

/** Buttons with words and with icons. */
export function Knoepfe() {
  // Belongs to the magnet button alone, which negates it on each click. The other buttons have
  // fixed looks and no handler.
  const [an, setAn] = useState(true);
  return (
    <Galerieabschnitt titel="Knöpfe">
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
    </Galerieabschnitt>
  );
}

/** The tabs of the examples. */
export const BEREICHE = [
  { id: 'schnitt', name: 'Schnitt' },
  { id: 'farbe', name: 'Farbe' },
  { id: 'audio', name: 'Audio' },
  { id: 'titel', name: 'Titel' },
] as const;

/**
 * With as const the ids stay literal types, so the state in ReiterUndSegmente takes its union from
 * this list. A new entry widens that type by itself, while removing 'medien' makes the initial
 * value there a type error.
 */
const WERKZEUGE = [
  { id: 'medien', name: 'Medien', icon: Film },
  { id: 'audio', name: 'Audio', icon: Music },
  { id: 'text', name: 'Text', icon: Type },
  { id: 'untertitel', name: 'Untertitel', icon: Captions },
  { id: 'effekte', name: 'Effekte', icon: Sparkles },
  { id: 'sticker', name: 'Sticker', icon: Shapes },
  { id: 'anpassung', name: 'Anpassung', icon: Settings2 },
] as const;

/** Everything that picks one of a few. */
export function ReiterUndSegmente() {
  // Two tab rows read and set this one value, the pills and the row with content below it, so a
  // choice in either moves both. The paragraph prints the id and not the name: "farbe", not
  // "Farbe".
  const [bereich, setBereich] = useState<(typeof BEREICHE)[number]['id']>('schnitt');
  const [werkzeug, setWerkzeug] = useState<(typeof WERKZEUGE)[number]['id']>('medien');
  // The three words are written out here and again in the options of Segmente; a new format needs
  // both places.
  const [format, setFormat] = useState<'quer' | 'hoch' | 'quadrat'>('quer');
  // Only the category bar follows this. The two chips below it are fixed examples, so choosing
  // "Drohne" leaves "Alle" marked as active there.
  const [ordner, setOrdner] = useState('Alle');
  // Holds the name of the chosen tile, which is also its React key, so the names in the list must
  // differ. A click on the tile and one on its plus button set the same name, and doing both
  // changes nothing further.
  const [kachel, setKachel] = useState('Blende');
  return (
    <Galerieabschnitt titel="Reiter, Segmente, Chips, Kacheln">
      <Reiter name="Arbeitsbereich" art="pillen" reiter={BEREICHE} aktiv={bereich} setze={setBereich} />
      <Reiter name="Werkzeuge" art="kacheln" reiter={WERKZEUGE} aktiv={werkzeug} setze={setWerkzeug} />
      <Reiter name="Abschnitt" reiter={BEREICHE} aktiv={bereich} setze={setBereich}>
        <p style={{ padding: 12 }}>Inhalt von „{bereich}"</p>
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
      <Kachelraster name="Kacheln">
        {['Blende', 'Auflösen', 'Weich nach unten links'].map((name) => (
          <Bildkachel
            key={name}
            name={name}
            tipp={name}
            aktiv={name === kachel}
            knopf={{ icon: Plus, tipp: 'Hinzufügen', tun: () => setKachel(name) }}
            onClick={() => setKachel(name)}
          >
            <span style={{ display: 'block', height: 52 }} />
          </Bildkachel>
        ))}
      </Kachelraster>
    </Galerieabschnitt>
  );
}

/** Text, numbers, lists and switches. */
export function Felder() {
  // Feeds the name field and the note area alike, so a text that one of them reports also appears
  // in the other.
  const [name, setName] = useState('Alpen im Herbst');
  // Changes only when the number field settles on a value, so the output beside it keeps the old
  // width while somebody types. The limits count at that moment: 9000 becomes 7680, and 5 becomes
  // 16. Arrow keys settle at once, so Shift and arrow up lead from 1280 to 1290.
  const [breite, setBreite] = useState(1280);
  // The type includes 'av1' although its option is marked aus, since the options and the state
  // share one type.
  const [codec, setCodec] = useState<'h264' | 'h265' | 'av1'>('h264');
  // Drives two switches and two checkboxes. The second of each pair shows the opposite and negates
  // what it reports: turning "Aus" on passes true, stores false and so turns "Automatisch
  // speichern" off. The locked ones ignore this state; they are fixed to on and have an empty
  // setter.
  const [an, setAn] = useState(true);
  // Only keeps the typed text; nothing in this section is filtered by it.
  const [suche, setSuche] = useState('');
  return (
    <Galerieabschnitt titel="Felder">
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
    </Galerieabschnitt>
  );
}

/** Picks another clip the way the timeline does: on pressing, before the field loses the focus. */
function Clipwechsel() {
  // One width for each clip, under the same ids that the chips use. The setter copies the old
  // object and replaces a single entry, so a change to a leaves b as it was.
  const [breiten, setBreiten] = useState({ a: 100, b: 200 });
  // The field's setter captures this id at render time, so a typed number must be handed over
  // before a render with the other clip. fokusRegeln, where it is applied, takes care of that: its
  // pointerdown listener runs in the capture phase on the document and blurs the field before
  // React's handler calls setClip. Typing 150 for a and pressing b then gives a: 150, b: 200. In
  // the opposite order the 150 could land in b.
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

/** A slider that counts its reports. */
export function Regler() {
  // The slider is controlled, so it stands where this number says; without the setter in onChange
  // it would not keep a new place.
  const [wert, setWert] = useState(40);
  // Counts calls of onChange, not different values: a report that repeats the old number still
  // adds one. This makes superfluous reports visible.
  const [meldungen, setMeldungen] = useState(0);
  return (
    <Galerieabschnitt titel="Schieberegler">
      <Schieberegler
        title="Zoom"
        value={wert}
        onChange={(e) => {
          // An input's value is a string, while the state is a number.
          setWert(Number(e.target.value));
          // The updater form counts on from the latest state, so several reports before the next
          // render each add one.
          setMeldungen((n) => n + 1);
        }}
      />
      <Reihe>
        <output data-test="wert">{wert}</output>
        <output data-test="meldungen">{meldungen}</output>
      </Reihe>
      <Schieberegler title="Aus" value={30} onChange={() => {}} disabled />
    </Galerieabschnitt>
  );
}

/**
 * Both position rows share this form. Their values are fractions and the factor turns them into
 * percent: 0.305 stands for 30.5 %, which needs the one decimal.
 */
const VERSATZ = zahlform({ faktor: 100, stellen: 1, einheit: ' %', wort: 'mittig' });
/**
 * The order counts, because Inspektorteile finds a row's value by its index, and the names must
 * differ, as they serve as keys. A step is max / 200, which gives 0.02 for the size, 0.005 for the
 * positions and 0.9 for the rotation; max therefore has to be above zero.
 */
const LAGE = [
  { name: 'Größe', min: 0, max: 4, standard: 1, form: zahlform({ faktor: 100, einheit: ' %' }) },
  { name: 'Position waagerecht', min: -1, max: 1, standard: 0, form: VERSATZ },
  { name: 'Position senkrecht', min: -1, max: 1, standard: 0, form: VERSATZ },
  { name: 'Drehung', min: -180, max: 180, standard: 0, form: zahlform({ einheit: '°' }) },
];

/** Rows of settings as an inspector has them. */
export function Inspektorteile() {
  // One number for each row of LAGE, in the same order: size 1, positions -0.18 and 0.305,
  // rotation 0. A new row needs a number here too. Reading falls back to 0 where one is missing,
  // but with() throws a RangeError for an index outside the array. It returns a copy, so React
  // sees a new array and renders again.
  const [werte, setWerte] = useState([1, -0.18, 0.305, 0]);
  const [farbe, setFarbe] = useState('#f0a02c');
  // The custom properties in this style pass the type check because css.d.ts adds names beginning
  // with two dashes to CSSProperties. They are inherited, so they can reach the rows inside the
  // panel.
  return (
    <Panel style={{ '--namensbreite': '98px', '--randbreite': '26px' }}>
      <PanelKopfzeile titel="Titel">
        <IconKnopf icon={Pencil} tipp="Umbenennen" />
      </PanelKopfzeile>
      <Klappe titel="Lage" start>
        {LAGE.map((zeile, i) => (
          <ReglerZeile
            key={zeile.name}
            {...zeile}
            schritt={zeile.max / 200}
            wert={werte[i] ?? 0}
            setze={(wert) => setWerte(werte.with(i, wert))}
          />
        ))}
        <Feldzeile name="Farbe">
          <Farbfeld name="Farbe" className={styles.breit} wert={farbe} setze={setFarbe} />
        </Feldzeile>
        <Hinweis>Sagt, was die Regler darüber bewirken.</Hinweis>
        <Hinweis art="warnung">Sagt, was dabei zu bedenken ist.</Hinweis>
        <Hinweis art="fehler">Sagt, was nicht ging und was jetzt hilft.</Hinweis>
      </Klappe>
      <Klappe titel="Schatten" kurz="weich · 12 px">
        Inhalt
      </Klappe>
      <Klappe titel="Effekte">Inhalt</Klappe>
    </Panel>
  );
}
