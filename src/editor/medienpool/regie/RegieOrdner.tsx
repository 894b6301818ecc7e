/*
 * Shows the panel where recordings are sorted into the roles of an ad, checked, and handed on to
 * planning. Folders, unsorted files and warnings are worked out from the project at each render,
 * so no second copy has to be kept in step. A check is started by a button, and its progress,
 * error and result come back through the `pruefplatz` store. `Pruefwahl` keeps its options in
 * `pruefwahlStore`, so the two components pass each other no props.
 */
import { useStore } from 'zustand';
import { dateienText, dauerText } from '../../../lib/medien/text.ts';
import {
  BAUSTEIN_ROLLEN,
  bausteineFehlen,
  bausteineVon,
  ohneRolle,
  rollenHinweise,
} from '../../../lib/regie/bausteine.ts';
import { sprachListe } from '../../../lib/sprache/sprachliste.ts';
import { Auswahl } from '../../../ui/Auswahl.tsx';
import { Feldzeile } from '../../../ui/Feldzeile.tsx';
import { Hinweis } from '../../../ui/Hinweis.tsx';
import { Klappe } from '../../../ui/Klappe.tsx';
import { Knopf } from '../../../ui/Knopf.tsx';
import { Schalter } from '../../../ui/Schalter.tsx';
import { Textbereich } from '../../../ui/Textfeld.tsx';
import { Laufanzeige, Lauffehler } from '../../ansicht/Laufanzeige.tsx';
import { quelleZeigen } from '../../ansicht/quelle.ts';
import { materialPruefen, pruefplatz, pruefwahlStore } from '../../regie/materialpruefen.ts';
import { Rollenfeld } from '../../rollen/Rollenfeld.tsx';
import { Takes } from '../../rollen/Takes.tsx';
import { editorStore } from '../../store/store.ts';
import { useEditor } from '../../store/useEditor.ts';
import { Materialbericht } from './Materialbericht.tsx';
import styles from './RegieOrdner.module.css';

/** So many recordings without a role show at first. */
const GEZEIGT = 8;

/**
 * Built once when the module loads, as the list of languages depends on neither props nor state.
 */
const SPRACHEN = sprachListe.map(({ id, name }) => ({ wert: id, text: name }));
/**
 * Only an example of the layout, handed over as the placeholder; it does not become part of
 * `skript`.
 */
const SKRIPTFORM = 'Hooks\nH1: …\n\nMainPart\n…\n\nCallToAction\nCTA …';

/** The four folders of an ad, and a check of what lies in them before anything is built. */
export function RegieOrdner() {
  // Takes the whole project, because the roles, the durations and the unsorted list below are all
  // derived from it.
  const projekt = useEditor(({ project }) => project);
  const bausteine = bausteineVon(projekt);
  const unsortiert = ohneRolle(projekt);
  // The state of the check lives outside this component, so leaving the tab does not by itself
  // discard a running check or its result.
  const pruefung = useStore(pruefplatz);
  // These warnings are also a gate: a single one disables the planning button, and the first
  // becomes its tooltip. The hints from `rollenHinweise` are shown as well but block nothing.
  const warnungen = bausteineFehlen(bausteine);
  // Locks both buttons, so that neither a second check nor the change to planning can be started
  // from here while one runs.
  const laeuft = pruefung.phase === 'laeuft';
  // Sums up a folder for its header from the ids in it: the number of files and their total
  // length.
  const umfang = (ids: readonly string[]) => {
    // An id without an asset in the project, or an asset without a duration, counts as 0;
    // otherwise the sum would turn into NaN.
    const dauer = ids.reduce((summe, id) => summe + (projekt.assets[id]?.duration ?? 0), 0);
    // A sum of 0 is falsy and falls out in the filter, so files without a length show only their
    // number and an empty folder just "leer". Durations of 4, 6 and 10 give the text for 3 files
    // and the text for 20, joined by the dot.
    return [ids.length ? dateienText(ids.length) : 'leer', dauer && dauerText(dauer)]
      .filter(Boolean)
      .join(' · ');
  };
  return (
    <div className={styles.ordner}>
      <Hinweis>
        Material in die vier Ordner legen. VELMO baut daraus je Fassung eine eigene Zeitachse:{' '}
        <b>Hook → Mainpart → CTA</b>. Es wird nichts kopiert — VELMO merkt sich nur, welche Datei wozu gehört.
      </Hinweis>
      {unsortiert.length > 0 && (
        <Klappe titel="Noch ohne Rolle" kurz={String(unsortiert.length)} start>
          <Takes ids={unsortiert} gezeigt={GEZEIGT} zeigen={quelleZeigen} />
        </Klappe>
      )}
      {BAUSTEIN_ROLLEN.map((rolle) => (
        <Rollenfeld
          key={rolle.art}
          {...rolle}
          ids={bausteine[rolle.art]}
          anzahl={umfang(bausteine[rolle.art])}
          leer="Dateien hierher ziehen — aus dem Medien-Pool oder vom Rechner."
          waehlenTipp={`Dateien für „${rolle.name}" wählen`}
          zeigen={quelleZeigen}
        />
      ))}
      <Pruefwahl />
      {warnungen.map((warnung) => (
        <Hinweis key={warnung} art="warnung">
          {warnung}
        </Hinweis>
      ))}
      {rollenHinweise(bausteine).map((hinweis) => (
        <Hinweis key={hinweis}>{hinweis}</Hinweis>
      ))}
      {laeuft && <Laufanzeige bild={pruefung} />}
      {pruefung.phase === 'fehler' && <Lauffehler text={pruefung.fehler} />}
      {pruefung.ergebnis && <Materialbericht befund={pruefung.ergebnis} />}
      <div className={styles.knoepfe}>
        <Knopf
          disabled={laeuft}
          tipp="Takes bewerten, Skript abgleichen, Szenen vorschlagen — ohne etwas zu bauen"
          onClick={materialPruefen}
        >
          Material prüfen
        </Knopf>
        <Knopf
          disabled={warnungen.length > 0 || laeuft}
          tipp={warnungen[0] ?? 'Dort stehen Auftrag, Länge und die Variantenart'}
          onClick={() => editorStore.getState().setBereich('regie')}
        >
          Im Regie-Bereich planen
        </Knopf>
      </div>
    </div>
  );
}

/**
 * Lets the user set how the check runs. Switching the analysis off only hides language and script;
 * both stay in the store and are there again when it is switched back on.
 */
function Pruefwahl() {
  const { analysieren, sprache, skript } = useStore(pruefwahlStore);
  // Zustand merges a partial object into the state, so each control can set its own field and
  // leave the others as they are.
  const setze = pruefwahlStore.setState;
  return (
    <>
      <Schalter an={analysieren} setze={(an) => setze({ analysieren: an })}>
        Vorher analysieren
      </Schalter>
      <Hinweis>
        {analysieren
          ? 'VELMO liest jede Aufnahme, erkennt Anläufe auf dieselbe Sache und nimmt je Abschnitt den saubersten Take. Das dauert beim ersten Mal.'
          : 'Ohne Analyse kommt jeder Take in der Reihenfolge des Ordners hinein — auch die verhaspelten.'}
      </Hinweis>
      {analysieren && (
        <>
          <Feldzeile name="Sprache der Aufnahmen" oben>
            <Auswahl
              name="Sprache der Aufnahmen"
              werte={SPRACHEN}
              wert={sprache}
              setze={(neue) => setze({ sprache: neue })}
            />
          </Feldzeile>
          <Feldzeile name="Skript — freiwillig, hebt die Trefferquote deutlich" oben>
            <Textbereich
              name="Skript"
              rows={4}
              placeholder={SKRIPTFORM}
              wert={skript}
              setze={(neues) => setze({ skript: neues })}
            />
          </Feldzeile>
          <Hinweis>
            Mit Skript ordnet VELMO jeden Take seiner Zeile zu und rechnet mit dem Skripttext weiter statt mit
            dem Erkannten.
          </Hinweis>
        </>
      )}
    </>
  );
}
