/*
 * Collects the kind, text and optional picture of a report, passes them to the host through
 * `velmo`, and then shows the folder that the host returned. `gespeichert` decides between the
 * form and the closing view; nothing sets it back, so the form doesn't return while the dialog
 * stays mounted. Both views share the frame and the error line.
 */
import { useState } from 'react';
import { velmo } from '../../bruecke/zugang.ts';
import { KategorieLeiste } from '../../ui/Chip.tsx';
import { Dialog } from '../../ui/Dialog.tsx';
import { Knopf } from '../../ui/Knopf.tsx';
import { Haken } from '../../ui/Schalter.tsx';
import { Textbereich } from '../../ui/Textfeld.tsx';
import { editorStore } from '../store/store.ts';
import styles from './BerichtDialog.module.css';
import { fehlerKopie } from './fehlerlog.ts';
import { projektzeile } from './projektzeile.ts';

/**
 * The first entry is preselected, and the type of the `art` state is derived from this list.
 */
const berichtArten = [
  'Fehler',
  'Absturz / hängt',
  'Langsam / ruckelt',
  'Sieht falsch aus',
  'Wunsch / Idee',
] as const;

const PLATZHALTER =
  'Was hast du gemacht, was ist passiert, was hättest du erwartet?\nz. B. „Clip in Ordner gezogen – taucht dort nicht auf."';

interface BerichtDialogProps {
  /** The window as it was before the dialog came, as a PNG data address. */
  bild: string | null;
  onClose: () => void;
}

/** Describes a fault or a wish; the host adds the circumstances and writes it all into a folder. */
export function BerichtDialog({ bild, onClose }: BerichtDialogProps) {
  const [art, setArt] = useState<(typeof berichtArten)[number]>(berichtArten[0]);
  const [text, setText] = useState('');
  // `bild` sets only the first value, so the picture must be there before the dialog mounts; one
  // that came later would leave the box unticked.
  const [mitBild, setMitBild] = useState(bild !== null);
  const [speichert, setSpeichert] = useState(false);
  const [fehler, setFehler] = useState('');
  const [gespeichert, setGespeichert] = useState<{ ordner: string; text: string } | null>(null);
  // Copied on each render, just for the count in the hint; `speichern` takes its own copy when it
  // runs, so the report also holds errors that came since.
  const meldungen = fehlerKopie();

  async function speichern() {
    if (!velmo) return;
    setSpeichert(true);
    setFehler('');
    const stand = editorStore.getState();
    // A rejected call becomes null, so the code below runs in that case too: the button is
    // released and the general message appears.
    const antwort = await velmo
      .berichtSpeichern({
        art,
        text,
        bild: mitBild ? bild : null,
        projekt: projektzeile(stand),
        fehler: fehlerKopie(),
        status: stand.statusMessage,
      })
      .catch(() => null);
    setSpeichert(false);
    // Success needs a folder as well as `ok`, because the closing view shows and opens it.
    // Otherwise the host's own message is used if it gave one.
    if (antwort?.ok && antwort.ordner) setGespeichert({ ordner: antwort.ordner, text: antwort.text ?? '' });
    else
      setFehler(
        (antwort && 'fehler' in antwort && antwort.fehler) || 'Der Bericht konnte nicht gespeichert werden.',
      );
  }

  async function mailen(bericht: string) {
    setFehler('');
    // A rejected call gives false and an absent bridge gives undefined; both count as not opened,
    // like a false from the host.
    const offen = await velmo?.berichtMail(`Velmo – ${art}`, bericht).catch(() => false);
    if (!offen) setFehler('Hier öffnet sich kein E-Mail-Programm. Häng den Ordner selbst an eine E-Mail.');
  }

  const rahmen = {
    onClose,
    breite: 620,
    titel: 'Bericht senden',
    text: 'Schreib kurz, was passiert ist – den Rest sammelt Velmo selbst',
  };

  // Cleared at the start of each save or mail attempt, so an old message doesn't stand beside a
  // new result.
  const klage = fehler && (
    <p className={styles.fehler} role="alert">
      {fehler}
    </p>
  );

  // This early return has to stay below the `useState` calls, since React needs the same hooks in
  // the same order on every render.
  if (gespeichert)
    return (
      <Dialog
        {...rahmen}
        fuss={
          <>
            <Knopf groesse="gross" onClick={() => void mailen(gespeichert.text)}>
              Per E-Mail
            </Knopf>
            <Knopf groesse="gross" onClick={() => void velmo?.oeffneOrdner(gespeichert.ordner)}>
              Ordner öffnen
            </Knopf>
            <Knopf groesse="gross" art="haupt" onClick={onClose} autoFocus>
              Fertig
            </Knopf>
          </>
        }
      >
        <div className={styles.fertig} role="status">
          <strong>Bericht gespeichert.</strong>
          <code>{gespeichert.ordner}</code>
          <p>Schick den Ordner einfach rüber – oder heb ihn auf: Er liegt in deinem Downloads-Ordner.</p>
          {klage}
        </div>
      </Dialog>
    );

  // Either words or a ticked picture are enough to save; text made of blanks alone doesn't count.
  // The button is also off while a save runs, which prevents a second report from a double click.
  return (
    <Dialog
      {...rahmen}
      fuss={
        <>
          <Knopf groesse="gross" onClick={onClose}>
            Abbrechen
          </Knopf>
          <Knopf
            groesse="gross"
            art="haupt"
            disabled={speichert || (!text.trim() && !mitBild)}
            onClick={() => void speichern()}
          >
            {speichert ? 'Speichert…' : 'Bericht speichern'}
          </Knopf>
        </>
      }
    >
      <div className={styles.formular}>
        <KategorieLeiste werte={berichtArten} aktiv={art} setze={setArt} />
        <Textbereich
          wert={text}
          setze={setText}
          name="Was ist passiert?"
          placeholder={PLATZHALTER}
          rows={5}
          autoFocus
        />
        {bild && (
          <Haken an={mitBild} setze={setMitBild} className={styles.bildzeile}>
            <img src={bild} alt="" />
            <span>
              Bildschirmfoto mitschicken
              <small>So sah Velmo aus, als du auf „Bericht" geklickt hast.</small>
            </span>
          </Haken>
        )}
        <p className={styles.hinweis}>
          {`Mit dabei: Version, Betriebssystem, Projektdaten (Name, Anzahl Clips – keine Mediendateien) und die letzten ${meldungen.length} Fehlermeldungen. Gespeichert unter Downloads › Velmo-Berichte.`}
        </p>
        {klage}
      </div>
    </Dialog>
  );
}
