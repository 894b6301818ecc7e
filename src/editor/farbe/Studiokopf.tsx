/*
 * Builds the head bar of the colour studio. View, comparisons and variant are read from the editor
 * store and set through its setters, while the main switch changes the clip's grade through
 * `farbeSchreiben`. The target from `useFarbziel` may be null; the bar still renders then, with
 * the main switch disabled.
 */
import { Palette } from 'lucide-react';
import { gradeAktiv } from '../../lib/farbe/aktiv.ts';
import { gradeKette } from '../../lib/farbe/kette.ts';
import { allesAus, alleUmschalten } from '../../lib/farbe/schritte.ts';
import { clipVariante } from '../../lib/farbe/varianten.ts';
import { gezeigterLook, lookGesetzt } from '../../lib/looks/einfachlook.ts';
import { Knopf } from '../../ui/Knopf.tsx';
import { Popover } from '../../ui/Popover.tsx';
import { Segmente } from '../../ui/Segmente.tsx';
import { tastengruppe } from '../../ui/tabhalt.ts';
import { editorStore } from '../store/store.ts';
import { useEditor } from '../store/useEditor.ts';
import { Farbverwaltung } from './Farbverwaltung.tsx';
import styles from './Studiokopf.module.css';
import { farbeSchreiben } from './schreiben.ts';
import { type Farbblick, useFarbziel } from './useFarbziel.ts';

/**
 * `as const` keeps each `wert` a literal type, so the choice matches what the store's setter
 * takes.
 */
const ANSICHTEN = [
  { wert: 'einfach', text: 'Einfach' },
  { wert: 'profi', text: 'Profi' },
] as const;

const VARIANTEN = [
  { wert: 'a', text: 'A' },
  { wert: 'b', text: 'B' },
] as const;

/**
 * `feld` is the React key, the store field that `Vergleich` reads and the key to its setter. A new
 * entry therefore needs a setter in the map there too.
 */
const VERGLEICHE = [
  {
    feld: 'farbVorher',
    name: 'Original',
    tipp: 'Das Bild ohne kreative Bearbeitung – gleiche technische Darstellung',
  },
  {
    feld: 'farbWischer',
    name: 'Wischer',
    tipp: 'Senkrechte Trennlinie: links original, rechts bearbeitet',
  },
  {
    feld: 'farbLupe',
    name: '100 %',
    tipp: 'Ohne Verkleinerung ansehen – für Rauschen und feine Kanten',
  },
] as const;

/** How the colour studio shows the picture, and which grade of the clip it works on. */
export function Studiokopf() {
  const blick = useFarbziel();
  const ansicht = useEditor((stand) => stand.farbAnsicht);
  // With a clip, `clipVariante` decides from the clip and this value which segment is marked;
  // without one the store's value is shown as it is.
  const gezeigte = useEditor((stand) => stand.farbVariante);
  // `getState` reads without subscribing, which is enough for setters.
  const { setFarbAnsicht, setFarbVariante } = editorStore.getState();
  return (
    <header className={styles.kopf} {...tastengruppe('Ansicht und Vergleich')}>
      <Segmente name="Ansicht" werte={ANSICHTEN} wert={ansicht} setze={setFarbAnsicht} />
      <span className={styles.gruppe}>
        {VERGLEICHE.map((vergleich) => (
          <Vergleich key={vergleich.feld} {...vergleich} />
        ))}
      </span>
      <span className={styles.gruppe} data-tipp="Zwei Fassungen derselben Korrektur zum Vergleichen">
        <span className={styles.wort}>Variante</span>
        <Segmente
          name="Variante"
          werte={VARIANTEN}
          wert={blick ? clipVariante(blick.clip, gezeigte) : gezeigte}
          setze={setFarbVariante}
        />
      </span>
      <span className={styles.luecke} />
      <Hauptschalter blick={blick} />
      <Popover
        breite={620}
        ausrichtung="end"
        knopf={
          <Knopf art="still" icon={Palette} tipp="Wie Velmo diese Quelle liest und was es ausgibt">
            Farbverwaltung
          </Knopf>
        }
      >
        <Farbverwaltung clip={blick?.clip ?? null} />
      </Popover>
    </header>
  );
}

function Vergleich({ feld, name, tipp }: (typeof VERGLEICHE)[number]) {
  const an = useEditor((stand) => stand[feld]);
  const { setFarbVorher, setFarbWischer, setFarbLupe } = editorStore.getState();
  // Picks the setter that belongs to the field, so one component serves all the comparisons.
  const setze = { farbVorher: setFarbVorher, farbWischer: setFarbWischer, farbLupe: setFarbLupe }[feld];
  return (
    <Knopf art="still" aktiv={an} tipp={tipp} onClick={() => setze(!an)}>
      {name}
    </Knopf>
  );
}

/** Switches the whole grade of the clip off and on. */
function Hauptschalter({ blick }: { blick: Farbblick | null }) {
  const stand = blick?.stand;
  // Without a clip this is false, so the disabled button doesn't look pressed.
  const aus = stand !== undefined && allesAus(stand, blick?.clip);
  // Affects only the button's appearance: a clip with neither an active grade chain nor a shown
  // look gets the class `leer`, but the button stays clickable.
  const wirkt = blick && (gradeAktiv(gradeKette(blick.stand)) || lookGesetzt(gezeigterLook(blick.clip)));

  function schalten() {
    if (!blick || !stand) return;
    // A base grade, at least one node or a look on the clip is needed before anything is written.
    if (stand.grade || stand.gradeKnoten.length || lookGesetzt(blick.clip.farbe))
      farbeSchreiben(blick.clip.id, alleUmschalten);
    // `aus` still holds the state from before the click, hence true leads to the message for
    // switching on.
    editorStore.getState().setStatus(aus ? 'Kreative Bearbeitung wieder an.' : 'Kreative Bearbeitung aus.');
  }

  return (
    <Knopf
      art="still"
      aktiv={aus}
      disabled={!blick}
      className={blick && !wirkt ? styles.leer : undefined}
      tipp="Die gesamte kreative Bearbeitung dieses Clips aus- und wieder einschalten"
      onClick={schalten}
    >
      Bearbeitung aus
    </Knopf>
  );
}
