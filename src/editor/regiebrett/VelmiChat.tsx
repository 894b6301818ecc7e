import { type KeyboardEvent, useEffect, useRef, useState } from 'react';
import type { AdsPlan } from '../../lib/projekt/anzeigentypen.ts';
import type { Lerngeltung } from '../../lib/projekt/lernen.ts';
import { Auswahl } from '../../ui/Auswahl.tsx';
import { Hinweis } from '../../ui/Hinweis.tsx';
import { Knopf } from '../../ui/Knopf.tsx';
import { Panel, PanelKopfzeile } from '../../ui/Panel.tsx';
import { Textbereich } from '../../ui/Textfeld.tsx';
import { editorStore } from '../store/store.ts';
import { useEditor } from '../store/useEditor.ts';
import { type Chatzeile, GELTUNGEN, satzAusfuehren } from './chat.ts';
import styles from './VelmiChat.module.css';

const STUECKE = 6;
const prozent = (anteil: number) => `${Math.round(100 * anteil)} %`;

interface ChatProps {
  eintrag: AdsPlan | null;
  nummer: number;
  beiSekunde: number;
}

/** Says in German what is to be different about the chosen ad. */
export function VelmiChat({ eintrag, nummer, beiSekunde }: ChatProps) {
  const [zeilen, setZeilen] = useState<Chatzeile[]>([]);
  const [text, setText] = useState('');
  const [geltung, setGeltung] = useState<Lerngeltung>('variante');
  const [liest, setLiest] = useState(false);
  const [gemacht] = useState(() => new Set<string>());
  const verlauf = useRef<HTMLOListElement>(null);
  const sagen = (...neue: Chatzeile[]) => setZeilen((alte) => [...alte, ...neue]);

  // biome-ignore lint/correctness/useExhaustiveDependencies: each new line comes into sight
  useEffect(() => {
    verlauf.current?.lastElementChild?.scrollIntoView({ block: 'nearest' });
  }, [zeilen]);

  async function senden() {
    const satz = text.trim();
    if (!satz || !eintrag || liest) return;
    setText('');
    sagen({ von: 'nutzer', text: satz });
    setLiest(true);
    try {
      sagen(await satzAusfuehren({ text: satz, eintrag, nummer, beiSekunde, geltung, gemacht }));
    } finally {
      setLiest(false);
    }
  }

  function taste(ereignis: KeyboardEvent) {
    if (ereignis.key !== 'Enter' || ereignis.shiftKey || ereignis.nativeEvent.isComposing) return;
    ereignis.preventDefault();
    void senden();
  }

  return (
    <Panel className={styles.chat} aria-label="Velmi">
      <PanelKopfzeile titel="Velmi" />
      {eintrag ? (
        <div className={styles.bezug}>
          <strong>
            Variante {nummer}: {eintrag.plan.ansatz}
          </strong>
          {eintrag.plan.stuecke.slice(0, STUECKE).map(({ segmentId, rolle, start, dauer, text }) => (
            <span key={segmentId} data-tipp={text}>
              {rolle} {start.toFixed(1)}–{(start + dauer).toFixed(1)} s {text}
            </span>
          ))}
        </div>
      ) : (
        <Hinweis>Noch keine Variante gewählt.</Hinweis>
      )}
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
          <Zeile key={i} zeile={zeile} sagen={sagen} vergessen={() => gemacht.clear()} />
        ))}
      </ol>
      <Lernzeile sagen={sagen} />
      <div className={styles.fuss}>
        <Auswahl name="Gilt für" tipp="Gilt für" werte={GELTUNGEN} wert={geltung} setze={setGeltung} />
        <Textbereich
          name="Was soll anders sein?"
          rows={2}
          placeholder="Was soll anders sein?"
          wert={text}
          setze={setText}
          onKeyDown={taste}
        />
        <Knopf art="haupt" disabled={!text.trim() || !eintrag || liest} onClick={senden}>
          {liest ? 'Liest…' : 'Senden'}
        </Knopf>
      </div>
    </Panel>
  );
}

interface Zeilenprops {
  zeile: Chatzeile;
  sagen: (zeile: Chatzeile) => void;
  /** After a step back the same wish is a new one. */
  vergessen: () => void;
}

function Zeile({ zeile, sagen, vergessen }: Zeilenprops) {
  const { von, text, stufe, planId, ereignisId } = zeile;
  const { adsPlanSchritt, velmiBeispielVergessen } = editorStore.getState();

  function schritt(id: string, richtung: -1 | 1) {
    const gegangen = adsPlanSchritt(id, richtung);
    if (gegangen) vergessen();
    const zurueck = richtung < 0;
    const getan = zurueck
      ? 'Zurückgenommen. Die Variante steht wieder so da wie vorher.'
      : 'Wiederhergestellt. Die Änderung steht wieder.';
    sagen(
      gegangen
        ? { von: 'velmi', text: getan, stufe: zurueck ? 'zurueck' : 'ausgefuehrt', planId: id }
        : {
            von: 'velmi',
            text: `Da ist nichts mehr zum ${zurueck ? 'Zurücknehmen' : 'Wiederherstellen'}.`,
            stufe: 'gespeichert',
          },
    );
  }

  function beispielVergessen(id: string) {
    sagen({
      von: 'velmi',
      text: velmiBeispielVergessen(id)
        ? 'Vergessen. Das Beispiel und das daraus gelernte Paar sind weg, und die trainierte Fassung wurde mit entfernt — sie beruhte darauf.'
        : 'Dieses Beispiel gibt es nicht mehr.',
    });
  }

  return (
    <li className={styles.zeile} data-von={von}>
      <p>{text}</p>
      {stufe === 'ausgefuehrt' && <span className={styles.marke}>ausgeführt</span>}
      {stufe === 'gespeichert' && ereignisId && (
        <span className={styles.marke}>als Lernbeispiel gespeichert</span>
      )}
      {planId && stufe === 'ausgefuehrt' && (
        <Knopf art="still" groesse="klein" onClick={() => schritt(planId, -1)}>
          Rückgängig
        </Knopf>
      )}
      {planId && stufe === 'zurueck' && (
        <Knopf art="still" groesse="klein" onClick={() => schritt(planId, 1)}>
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

/** What the ranking of scenes has learned from the user. */
function Lernzeile({ sagen }: { sagen: (zeile: Chatzeile) => void }) {
  const paare = useEditor(({ project }) => project.velmiPaare?.length ?? 0);
  const modell = useEditor(({ project }) => project.velmiModell);
  const frueheres = useEditor(({ project }) => project.velmiModellVerlauf?.[0]);
  const { velmiTrainieren, velmiModellZurueck } = editorStore.getState();

  function trainieren() {
    const { aktiviert, grund, lernPaare, pruefPaare, vorher, nachher } = velmiTrainieren();
    sagen({
      von: 'velmi',
      stufe: aktiviert ? 'ausgefuehrt' : 'gespeichert',
      text: aktiviert
        ? `Trainiert und aktiviert: ${lernPaare} Beispiele gelernt, ${pruefPaare} zurückgehalten. Treffer auf den zurückgehaltenen: ${prozent(vorher)} → ${prozent(nachher)}. Ab dem nächsten Lauf ordnet das die Szenenwahl mit.`
        : grund,
    });
  }

  return (
    <div className={styles.lernen}>
      <span>
        {paare} {paare === 1 ? 'Lernbeispiel' : 'Lernbeispiele'}
        {modell ? ` · Modell aktiv (${prozent(modell.guete)} Treffer)` : ' · kein trainiertes Modell'}
      </span>
      <Knopf groesse="klein" disabled={!paare} onClick={trainieren}>
        Trainieren
      </Knopf>
      {frueheres && (
        <Knopf
          groesse="klein"
          tipp={`Zurück auf Fassung ${frueheres.version} (${prozent(frueheres.guete)} Treffer auf den zurückgehaltenen Beispielen). Der Rückfall lässt sich wieder zurücknehmen.`}
          onClick={() => {
            const { ok, satz } = velmiModellZurueck();
            sagen({ von: 'velmi', text: satz, stufe: ok ? 'zurueck' : 'gespeichert' });
          }}
        >
          Eine Fassung zurück
        </Knopf>
      )}
    </div>
  );
}
