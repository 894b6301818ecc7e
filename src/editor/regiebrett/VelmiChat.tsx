/*
 * Draws the conversation about one ad: its pieces at the top, the lines said so far, what has been
 * learned, and the field for the next sentence. Everything typed or chosen lives in the chat
 * store, so this component keeps no state but a reference for scrolling. Sending, undoing and
 * training are calls into that store's module, whose answers come back as new lines. Which buttons
 * a line offers follows from its stage and the ids it carries.
 */
import { ChevronLeft, ChevronRight } from 'lucide-react';
import { type KeyboardEvent, useEffect, useRef } from 'react';
import { prozentText } from '../../lib/anzeige/werte.ts';
import { mitWort } from '../../lib/anzeige/zahlen.ts';
import type { AdsPlan } from '../../lib/projekt/anzeigentypen.ts';
import { rollenname } from '../../lib/regie/bausteine.ts';
import { Auswahl } from '../../ui/Auswahl.tsx';
import { Hinweis } from '../../ui/Hinweis.tsx';
import { IconKnopf, Knopf } from '../../ui/Knopf.tsx';
import { Panel, PanelKopfzeile } from '../../ui/Panel.tsx';
import { Textbereich } from '../../ui/Textfeld.tsx';
import { useEditor } from '../store/useEditor.ts';
import {
  allesVergessen,
  type Bezug,
  beispielVergessen,
  type Chatzeile,
  fassungZurueck,
  GELTUNGEN,
  schrittGehen,
  senden,
  setChat,
  trainieren,
  useChat,
} from './chat.ts';
import { inSchnittUebernehmen } from './stand.ts';
import styles from './VelmiChat.module.css';

/** Says in German what is to be different about the chosen ad. */
export function VelmiChat({ bezug }: { bezug: Bezug }) {
  // The whole state is selected, so each keystroke renders the panel again.
  const { zeilen, text, geltung, liest, zu } = useChat((stand) => stand);
  const verlauf = useRef<HTMLOListElement>(null);

  // biome-ignore lint/correctness/useExhaustiveDependencies: each new line comes into sight
  useEffect(() => {
    // Nothing happens while the panel is collapsed, as the list isn't mounted then. With "nearest"
    // the view moves only as far as needed and stays put if the line is visible already.
    verlauf.current?.lastElementChild?.scrollIntoView({ block: 'nearest' });
  }, [zeilen]);

  // This return has to stay below the hooks, because React needs them to run in the same order on
  // each render. The typed text and the lines survive collapsing, as they are in the store.
  if (zu)
    return (
      <Panel className={styles.zu} aria-label="Velmi">
        <IconKnopf icon={ChevronLeft} tipp="Chat ausklappen" onClick={() => setChat({ zu: false })} />
        <span>Velmi</span>
      </Panel>
    );

  function taste(druck: KeyboardEvent) {
    // Shift+Enter is left to the field as a line break. During composition, as with Japanese
    // input, Enter confirms the characters and must not send a half-written sentence.
    if (druck.key !== 'Enter' || druck.shiftKey || druck.nativeEvent.isComposing) return;
    // Otherwise Enter would also put a line break into the field.
    druck.preventDefault();
    // Goes past the disabled button, so senden itself has to turn away blank text and a second
    // sentence while one is being read.
    void senden(bezug);
  }

  // The button is disabled under the same two conditions that senden checks: nothing but blanks
  // typed, or a sentence still being read.
  return (
    <Panel className={styles.chat} aria-label="Velmi">
      <PanelKopfzeile titel="Velmi">
        <IconKnopf icon={ChevronRight} tipp="Chat einklappen" onClick={() => setChat({ zu: true })} />
      </PanelKopfzeile>
      <div className={styles.gespraech}>
        <Ablauf eintrag={bezug.eintrag} nummer={bezug.nummer} />
        <ol ref={verlauf} className={styles.zeilen}>
          {!zeilen.length && (
            <li>
              <Hinweis>
                Schreib, was anders soll. Ausführen kann ich „andere Szene", „Szene weg" und „hier zu früh
                geschnitten" — alles andere notiere ich und sage dir, wo es hingehört.
              </Hinweis>
            </li>
          )}
          {zeilen.map((zeile, i) => (
            // biome-ignore lint/suspicious/noArrayIndexKey: lines only join at the end
            <Zeile key={i} zeile={zeile} />
          ))}
        </ol>
        <Gelerntes />
      </div>
      <div className={styles.fuss}>
        <Textbereich
          name="Was soll anders sein?"
          rows={2}
          placeholder="Was soll anders sein?"
          wert={text}
          setze={(neu) => setChat({ text: neu })}
          onKeyDown={taste}
        />
        <Auswahl
          name="Gilt für"
          tipp="Gilt für"
          werte={GELTUNGEN}
          wert={geltung}
          setze={(neue) => setChat({ geltung: neue })}
        />
        <Knopf disabled={!text.trim() || liest} onClick={() => senden(bezug)}>
          {liest ? 'Liest…' : 'Senden'}
        </Knopf>
      </div>
    </Panel>
  );
}

/** What the ad is put together from, in its order. */
function Ablauf({ eintrag: { plan }, nummer }: Pick<Bezug, 'nummer'> & { eintrag: AdsPlan }) {
  const assets = useEditor(({ project }) => project.assets);
  // A spoken piece shows its range and its words: a start of 3.2 and a length of 2.5 give "3.2–5.7
  // s". A broll piece shows the name of its recording instead and no range; if the asset is gone,
  // the name stays blank.
  return (
    <div className={styles.bezug}>
      <strong>
        Variante {nummer}: {plan.ansatz}
      </strong>
      {plan.stuecke.map(({ segmentId, rolle, start, dauer, text, stelle }) => (
        <p key={segmentId} data-tipp={text}>
          <b>{rollenname(rolle)}</b>
          {rolle !== 'broll' && (
            <span>
              {start.toFixed(1)}–{(start + dauer).toFixed(1)} s
            </span>
          )}
          {/* A scene lies over what is said: its recording tells which it is. */}
          <span className={styles.gesagt}>{rolle === 'broll' ? assets[stelle.assetId]?.name : text}</span>
        </p>
      ))}
    </div>
  );
}

function Zeile({ zeile: { von, text, stufe, planId, ereignisId, imSchnitt } }: { zeile: Chatzeile }) {
  // Looked up by id in the current project, so the button into the cut disappears once the ad is
  // no longer there. Lines without imSchnitt find nothing.
  const ad = useEditor(({ project }) => project.regieAds?.plaene.find(({ plan }) => plan.id === imSchnitt));
  // Undo needs an ad id and the stage "ausgefuehrt", redo an ad id and "zurueck". A successful
  // training is "ausgefuehrt" too but has no ad id, so it gets the mark without an undo button.
  // The click passes only the id of the ad, and so moves that ad by one step.
  return (
    <li className={styles.zeile} data-von={von}>
      <p>{text}</p>
      {stufe === 'ausgefuehrt' && <span className={styles.marke}>ausgeführt</span>}
      {stufe === 'gespeichert' && ereignisId && (
        <span className={styles.marke}>als Lernbeispiel gespeichert</span>
      )}
      {ad && (
        <Knopf groesse="klein" onClick={() => inSchnittUebernehmen([ad])}>
          Im Schnitt bearbeiten
        </Knopf>
      )}
      {planId && stufe === 'ausgefuehrt' && (
        <Knopf art="still" groesse="klein" onClick={() => schrittGehen(planId, true)}>
          Rückgängig
        </Knopf>
      )}
      {planId && stufe === 'zurueck' && (
        <Knopf art="still" groesse="klein" onClick={() => schrittGehen(planId, false)}>
          Wiederherstellen
        </Knopf>
      )}
      {ereignisId && (
        <Knopf art="still" groesse="klein" onClick={() => beispielVergessen(ereignisId)}>
          Dieses Beispiel vergessen
        </Knopf>
      )}
    </li>
  );
}

/** What the assistant has learned from the user. */
function Gelerntes() {
  const beispiele = useEditor(({ project }) => project.velmiEreignisse?.length ?? 0);
  const paare = useEditor(({ project }) => project.velmiPaare?.length ?? 0);
  const modell = useEditor(({ project }) => project.velmiModell);
  // The first entry of the history is the one that the tooltip describes.
  const frueheres = useEditor(({ project }) => project.velmiModellVerlauf?.[0]);
  // Training depends on pairs, not on examples: a sentence that led to no choice between two
  // scenes is counted as an example but doesn't enable the button. Forgetting is offered as soon
  // as there is an example or a model.
  return (
    <div className={styles.lernen}>
      <span>
        {mitWort(beispiele, 'Lernbeispiel', 'Lernbeispiele')}
        {modell ? ` · Modell aktiv (${prozentText(modell.guete)} Treffer)` : ' · kein trainiertes Modell'}
      </span>
      <Knopf
        groesse="klein"
        disabled={!paare}
        tipp="Lernt aus den Szenen, die du getauscht hast"
        onClick={trainieren}
      >
        Trainieren
      </Knopf>
      {frueheres && (
        <Knopf
          groesse="klein"
          tipp={`Zurück auf Fassung ${frueheres.version} (${prozentText(frueheres.guete)} Treffer auf den zurückgehaltenen Beispielen). Der Rückfall lässt sich wieder zurücknehmen.`}
          onClick={fassungZurueck}
        >
          Eine Fassung zurück
        </Knopf>
      )}
      {(beispiele > 0 || modell) && (
        <Knopf
          groesse="klein"
          tipp="Löscht alle Lernbeispiele und was daraus trainiert wurde"
          onClick={allesVergessen}
        >
          Alles vergessen
        </Knopf>
      )}
    </div>
  );
}
