/*
 * Asks how the open timeline is to be exported, starts the work and shows what came of it.
 * useExportlauf supplies lauf, whose art is ruht, laeuft or fertig; that value picks the buttons
 * and the content. An order goes through starten: it settles the path, takes the state of the
 * timeline and hands both to bestellen, while progress comes back through melden. The XML and the
 * single sound tracks use the same beginnen, but without a film name.
 */
import { FolderOpen, ListPlus, Upload } from 'lucide-react';
import { type ReactNode, useEffect, useRef, useState } from 'react';
import { velmo } from '../../bruecke/zugang.ts';
import { filmclips } from '../../lib/bild/filmclips.ts';
import type { Beschleunigerstand } from '../../lib/export/beschleuniger.ts';
import { ausgabeformat, endung, ersteWahl, exportname } from '../../lib/export/wahl.ts';
import { zusammenfassung } from '../../lib/export/worte.ts';
import { nameAusPfad } from '../../lib/medien/pfad.ts';
import { letztesEnde } from '../../lib/tempo/dauer.ts';
import { Dialog } from '../../ui/Dialog.tsx';
import { Knopf } from '../../ui/Knopf.tsx';
import type { DialogProps } from '../dialoge.ts';
import { filmstand, tonstand } from '../export/filmstand.ts';
import { tonspurenEinzeln, type Weitergabe, xmlAusgeben } from '../export/fremdprogramme.ts';
import { zielWaehlen } from '../export/ziel.ts';
import { einstellungenLesen, einstellungenSchreiben } from '../programm/einstellungsstand.ts';
import { frageBeantworten, jaFragen } from '../store/fragen.ts';
import { editorStore } from '../store/store.ts';
import { useEditor } from '../store/useEditor.ts';
import { anhalten } from '../wiedergabe/spieler.ts';
import { inWarteschlange, jetztExportieren } from './bestellen.ts';
import { Fehler } from './Fehler.tsx';
import { Filmkarte } from './Filmkarte.tsx';
import { Formular } from './Formular.tsx';
import { HINWEISE } from './Hinweise.tsx';
import { Fertig, LaufenderExport } from './LaufenderExport.tsx';
import { type Exportlauf, useExportlauf } from './useExportlauf.ts';
import { Warteschlange } from './Warteschlange.tsx';
import { Ziel } from './Ziel.tsx';

const LEER = 'Die Timeline ist noch leer: Zieh zuerst ein Video hinein.';

/**
 * Reads the store at the moment of the call, not at the last render. filmstand is given this
 * function itself rather than a project.
 */
const offenes = () => editorStore.getState().project;

/**
 * Without a bridge or a remembered folder this is empty, which makes zielWaehlen open the system's
 * dialog.
 */
const exportOrdner = async () => (await einstellungenLesen())?.exportOrdner ?? '';

/**
 * Null passes through unchanged; a real result gets zeiten: null, as there are no phase times to
 * show for it.
 */
const uebergeben = (uebergabe: Weitergabe | null) => uebergabe && { ...uebergabe, zeiten: null };

/** Makes a film of the open timeline: what it becomes, how far it is, and where it lies. */
export default function ExportDialog({ onClose, zeigen }: DialogProps) {
  const projekt = useEditor((stand) => stand.project);
  // The function form runs ersteWahl on the first render only, so later changes to the project
  // don't undo what the user has chosen.
  const [wahl, setWahl] = useState(() => ersteWahl(projekt.settings));
  // Null until something is typed. Ziel receives it as it is, whereas exportname gets an empty
  // string in its place.
  const [getippt, setGetippt] = useState<string | null>(null);
  const [ordner, setOrdner] = useState('');
  const [beschleuniger, setBeschleuniger] = useState<Beschleunigerstand | null>(null);
  const { lauf, beginnen, abbrechen, zurueck } = useExportlauf();

  useEffect(() => {
    anhalten();
    // The settings may arrive after the user has already picked a folder; `alt ||` lets that
    // choice win.
    void exportOrdner().then((gemerkt) => setOrdner((alt) => alt || gemerkt));
    // If the question fails, the state stays null and the advanced settings offer just the
    // processor, without a hint.
    void velmo?.beschleuniger().then(setBeschleuniger, () => {});
  }, []);

  const name = exportname(getippt ?? '', projekt);
  // Where the last clip of the film ends. At 0 both export buttons are disabled and the footer
  // shows LEER.
  const dauer = letztesEnde(filmclips(projekt));
  const format = ausgabeformat(wahl, projekt.settings);

  // Closing the folder dialog without a choice changes nothing. A new folder is shown first and
  // then saved for the next time.
  async function ordnerWaehlen() {
    const neuer = await velmo?.chooseFolder();
    if (!neuer) return;
    setOrdner(neuer);
    await einstellungenSchreiben({ exportOrdner: neuer });
  }

  // Both buttons take this way; bestellen alone decides whether the film is made at once or joins
  // the list.
  async function starten(bestellen: typeof jetztExportieren | typeof inWarteschlange) {
    // The film is the timeline as it stands now, whatever happens to it meanwhile.
    await beginnen(`${name}${endung(wahl)}`, async (begleitung) => {
      const { signal, melden } = begleitung;
      // Who is quick presses the button before the folder has come.
      const pfad = await zielWaehlen(ordner || (await exportOrdner()), name, wahl, projekt, signal);
      // No path means that the user would rather not go on, which is no error. The signal is
      // checked too, as it may have been aborted while a question was open.
      if (!pfad || signal.aborted) return null;
      // The path may end in another name than the one that beginnen got, such as "Urlaub (3).mp4"
      // for "Urlaub.mp4", so the display is corrected here.
      melden({ film: nameAusPfad(pfad), text: '', prozent: 0 });
      const fertiger = wahl.codec === 'audio' ? tonstand(offenes()) : await filmstand(offenes);
      // A cancel while filmstand was still at work must stop here, before anything is ordered.
      signal.throwIfAborted();
      return fertiger && bestellen({ projekt: fertiger, wahl, beschleuniger, pfad }, begleitung);
    });
  }

  // Once it has ended there is nothing left to cancel: what became of it shows instead of the question.
  const fragt = useRef(false);
  // fragt is true only while schliessen waits for its answer, so a question asked elsewhere isn't
  // answered by this.
  useEffect(() => {
    if (lauf.art !== 'laeuft' && fragt.current) frageBeantworten(null);
  }, [lauf.art]);

  // Closes at once unless something runs. If the user lets the export go on, the dialog stays
  // open.
  async function schliessen() {
    if (lauf.art === 'laeuft') {
      fragt.current = true;
      const soll = await jaFragen('Der Export läuft noch.', {
        text: 'Abbrechen und das Fenster schließen?',
        jaWort: 'Abbrechen',
        neinWort: 'Weiterlaufen lassen',
        gefahr: true,
      });
      fragt.current = false;
      if (!soll) return;
    }
    onClose();
  }

  // The Record type demands buttons for each state of lauf. All sets are built on every render
  // though one is shown, hence the check of lauf.art before lauf.pfad is read.
  const knoepfe: Record<Exportlauf['art'], ReactNode> = {
    ruht: (
      <>
        <Knopf
          groesse="gross"
          icon={ListPlus}
          tipp="Hinten anstellen – läuft, sobald der vorherige Export fertig ist. Du kannst gleich weiterarbeiten."
          disabled={dauer <= 0}
          onClick={() => void starten(inWarteschlange)}
        >
          In die Warteschlange
        </Knopf>
        <Knopf
          groesse="gross"
          art="haupt"
          icon={Upload}
          autoFocus
          aria-describedby={HINWEISE}
          disabled={dauer <= 0}
          onClick={() => void starten(jetztExportieren)}
        >
          Exportieren
        </Knopf>
      </>
    ),
    laeuft: (
      <Knopf groesse="gross" onClick={abbrechen}>
        Abbrechen
      </Knopf>
    ),
    fertig: (
      <>
        <Knopf groesse="gross" onClick={zurueck}>
          Noch ein Export
        </Knopf>
        <Knopf groesse="gross" onClick={onClose}>
          Schließen
        </Knopf>
        <Knopf
          groesse="gross"
          art="haupt"
          icon={FolderOpen}
          autoFocus
          onClick={() => lauf.art === 'fertig' && void velmo?.reveal(lauf.pfad)}
        >
          Im Ordner zeigen
        </Knopf>
      </>
    ),
  };

  // At rest the card holds the fields for name and folder; during a run it shows them as plain
  // text, and only if lauf has a film. Sound alone has no picture shape, so the card gets null
  // instead of a ratio.
  return (
    <Dialog
      titel="Ausgeben"
      breite={720}
      onClose={() => void schliessen()}
      fuss={knoepfe[lauf.art]}
      fussLinks={lauf.art === 'ruht' && (dauer > 0 ? wahl.codec !== 'audio' && 'Kein Wasserzeichen' : LEER)}
    >
      {(lauf.art === 'ruht' || (lauf.art === 'laeuft' && lauf.film)) && (
        <Filmkarte form={wahl.codec === 'audio' ? null : format.width / format.height}>
          {lauf.art === 'ruht' ? (
            <Ziel
              {...{ projekt, wahl, ordner }}
              name={getippt}
              setzeName={setGetippt}
              ordnerWaehlen={() => void ordnerWaehlen()}
            />
          ) : (
            <>
              <strong>{lauf.film}</strong>
              <p data-tipp={ordner}>{ordner}</p>
            </>
          )}
          <p>{zusammenfassung(wahl, projekt.settings, dauer)}</p>
        </Filmkarte>
      )}
      {lauf.art === 'laeuft' && <LaufenderExport lauf={lauf} />}
      {lauf.art === 'fertig' && <Fertig lauf={lauf} />}
      {lauf.art === 'ruht' && (
        <>
          {lauf.fehler && <Fehler text={lauf.fehler} />}
          <Formular
            {...{ projekt, wahl, beschleuniger }}
            setzeWahl={setWahl}
            formatWechseln={(format) => zeigen('formatwechsel', format)}
            xml={() =>
              void beginnen(null, async () => {
                // As in starten, the state comes from filmstand; if that yields nothing, no XML is
                // written and the run ends without a result.
                const fertiger = await filmstand(offenes);
                return fertiger && uebergeben(await xmlAusgeben(fertiger));
              })
            }
            tonspuren={() =>
              void beginnen(null, async (begleitung) =>
                uebergeben(await tonspurenEinzeln(projekt, begleitung)),
              )
            }
          />
        </>
      )}
      <Warteschlange />
    </Dialog>
  );
}
