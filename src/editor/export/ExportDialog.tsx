/*
 * Lets the user order an export of the open timeline and follows it until it ends. The choice of
 * format, the typed name and the folder are kept here; file name, length and picture size are
 * worked out from them and the project at each render. The state of the run, `lauf.art`, picks
 * both the buttons and the body: the form at rest, the progress while it runs, the result at the
 * end. Films, XML and single sound tracks all go through `beginnen`, so they share one progress,
 * one error text and one way to cancel.
 */
import { ListPlus, Upload } from 'lucide-react';
import { type ReactNode, useEffect, useState } from 'react';
import { velmo } from '../../bruecke/zugang.ts';
import type { Beschleunigerstand } from '../../lib/export/beschleuniger.ts';
import { ausgabeformat, dateiname, endung, ersteWahl } from '../../lib/export/wahl.ts';
import { zusammenfassung } from '../../lib/export/worte.ts';
import { letztesEnde } from '../../lib/tempo/dauer.ts';
import { Dialog } from '../../ui/Dialog.tsx';
import { Knopf } from '../../ui/Knopf.tsx';
import { tonspurenEinzeln, type Uebergabe, xmlAusgeben } from '../ausgabe/fremdprogramme.ts';
import { zielWaehlen } from '../ausgabe/ziel.ts';
import type { DialogProps } from '../dialoge.ts';
import { jaFragen } from '../store/fragen.ts';
import { useEditor } from '../store/useEditor.ts';
import { einreihen, jetztExportieren } from './bestellen.ts';
import { Fehler } from './Fehler.tsx';
import { Filmkarte } from './Filmkarte.tsx';
import { Formular } from './Formular.tsx';
import { type Exportlauf, useExportlauf } from './useExportlauf.ts';
import { Fertig, Verlauf } from './Verlauf.tsx';
import { Warteschlange } from './Warteschlange.tsx';

/**
 * Null goes through as it is, so `beginnen` can tell that there is no result. A result gets
 * `zeiten: null` beside its own fields.
 */
const uebergeben = (uebergabe: Uebergabe | null) => uebergabe && { ...uebergabe, zeiten: null };

/** Makes a film of the open timeline: what it becomes, how far it is, and where it lies. */
export default function ExportDialog({ onClose }: DialogProps) {
  const projekt = useEditor((stand) => stand.project);
  // The function form runs for the first render only. Project settings that change while the
  // dialog is open don't throw away what the user has chosen.
  const [wahl, setWahl] = useState(() => ersteWahl(projekt.settings));
  const [getippt, setGetippt] = useState('');
  const [ordner, setOrdner] = useState('');
  // Stays null until the host has answered, and also when it can't answer; an order takes it along
  // either way.
  const [beschleuniger, setBeschleuniger] = useState<Beschleunigerstand | null>(null);
  const { lauf, beginnen, abbrechen, zurueck } = useExportlauf();

  useEffect(() => {
    // The answer may come after the user has picked a folder. `alt ||` lets the picked one win:
    // with '/neu' chosen, a stored '/alt' is ignored. When the settings can't be read, the folder
    // stays empty.
    void velmo?.settingsGet().then(
      ({ exportOrdner }) => setOrdner((alt) => alt || exportOrdner),
      () => {},
    );
    void velmo?.beschleuniger().then(setBeschleuniger, () => {});
  }, []);

  // The raw input stays in `getippt`, and the name made from it goes into the card and the target.
  // So the field keeps what was typed, even where the file will be called something else.
  const name = dateiname(getippt, projekt);
  const datei = `${name}${endung(wahl)}`;
  // Both order buttons are disabled unless this is above 0, so a timeline without length can't be
  // ordered as a film.
  const dauer = letztesEnde(projekt.clips);
  const format = ausgabeformat(wahl, projekt.settings);

  // The new folder counts for this dialog at once and is then stored as the default for later
  // ones. Choosing none changes neither.
  async function ordnerWaehlen() {
    const neuer = await velmo?.chooseFolder();
    if (!neuer) return;
    setOrdner(neuer);
    await velmo?.settingsSet({ exportOrdner: neuer });
  }

  // Both order buttons come here and differ only in `bestellen`. The target is settled before the
  // run begins: without a path `beginnen` isn't called, and the form stays as it was.
  async function starten(bestellen: typeof einreihen) {
    const pfad = await zielWaehlen(ordner, name, endung(wahl));
    // The film is the timeline as it stands now, whatever happens to it meanwhile.
    if (pfad) await beginnen((begleitung) => bestellen({ projekt, wahl, beschleuniger, pfad }, begleitung));
  }

  // Asks only while an export runs; in the other states the left side of `||` is already true and
  // the dialog closes without a question.
  async function schliessen() {
    const soll =
      lauf.art !== 'laeuft' ||
      (await jaFragen('Der Export läuft noch.', {
        text: 'Abbrechen und das Fenster schließen?',
        jaWort: 'Abbrechen',
        neinWort: 'Weiterlaufen lassen',
        gefahr: true,
      }));
    if (soll) onClose();
  }

  // The record type demands an entry for each state of a run, so a new state doesn't compile until
  // it has its buttons.
  const knoepfe: Record<Exportlauf['art'], ReactNode> = {
    ruht: (
      <>
        <Knopf
          groesse="gross"
          icon={ListPlus}
          tipp="Vorbereiten und hinten anstellen - läuft, sobald der vorherige Export fertig ist"
          disabled={dauer <= 0}
          onClick={() => void starten(einreihen)}
        >
          In die Warteschlange
        </Knopf>
        <Knopf
          groesse="gross"
          art="haupt"
          icon={Upload}
          autoFocus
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
        <Knopf groesse="gross" art="haupt" autoFocus onClick={onClose}>
          Schließen
        </Knopf>
      </>
    ),
  };

  // The form is mounted only at rest, but its values live in this component. So they are still
  // there after a failed run or after „Noch ein Export". Sound has no picture shape, hence null
  // for the card; 1920 by 1080 would give about 1.78.
  return (
    <Dialog titel="Ausgeben" breite={720} onClose={() => void schliessen()} fuss={knoepfe[lauf.art]}>
      <Filmkarte datei={datei} form={wahl.codec === 'audio' ? null : format.width / format.height}>
        <p data-tipp={ordner}>{ordner || 'Ordner noch nicht gewählt'}</p>
        <p>{zusammenfassung(wahl, format, dauer)}</p>
      </Filmkarte>
      {lauf.art === 'laeuft' && <Verlauf lauf={lauf} />}
      {lauf.art === 'fertig' && <Fertig lauf={lauf} />}
      {lauf.art === 'ruht' && (
        <>
          {lauf.fehler && <Fehler text={lauf.fehler} />}
          <Formular
            {...{ projekt, wahl, ordner, beschleuniger }}
            setzeWahl={setWahl}
            name={getippt}
            setzeName={setGetippt}
            ordnerWaehlen={() => void ordnerWaehlen()}
            xml={() => void beginnen(async () => uebergeben(await xmlAusgeben(projekt)))}
            tonspuren={() =>
              void beginnen(async (begleitung) => uebergeben(await tonspurenEinzeln(projekt, begleitung)))
            }
          />
        </>
      )}
      <Warteschlange />
    </Dialog>
  );
}
