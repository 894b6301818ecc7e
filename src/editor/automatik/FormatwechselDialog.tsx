/*
 * Collects the target format, how the picture is to fit it and where the outcome goes, then hands
 * all of it to formatwechselStarten. Progress, error and the running job come from the formatlauf
 * store; the choices are local state. While a job runs, the choices are inert, the dialog is held
 * open and the left button stops the job instead of closing. The dialog closes by itself when the
 * start function resolves to something truthy; otherwise it stays and shows the error next to the
 * buttons.
 */
import { type ReactNode, useEffect, useState } from 'react';
import { useStore } from 'zustand';
import { prozentText } from '../../lib/anzeige/werte.ts';
import { mitWort } from '../../lib/anzeige/zahlen.ts';
import { eingefasst } from '../../lib/clip/eingefasst.ts';
import { gleicheForm } from '../../lib/export/tabelle.ts';
import { bildclips } from '../../lib/formatwechsel/einfach.ts';
import { hatIrgendKf } from '../../lib/keyframes/liste.ts';
import { AUSGABEFORMATE } from '../../lib/projekt/ausgabeformate.ts';
import type { Projekt } from '../../lib/projekt/typen.ts';
import { Dialog } from '../../ui/Dialog.tsx';
import { Fortschrittsbalken } from '../../ui/Fortschrittsbalken.tsx';
import { Hinweis } from '../../ui/Hinweis.tsx';
import { Knopf } from '../../ui/Knopf.tsx';
import { Schalter } from '../../ui/Schalter.tsx';
import type { DialogProps } from '../dialoge.ts';
import { useEditor } from '../store/useEditor.ts';
import { anhalten } from '../wiedergabe/spieler.ts';
import styles from './FormatwechselDialog.module.css';
import { formatlauf, formatwechselStarten } from './formatwechsel.ts';

/**
 * Taken from the list itself, so that a format added there fits here without a second declaration.
 */
type Format = (typeof AUSGABEFORMATE)[number];

/**
 * The list says w and h, the project's settings say width and height. This brings a format into
 * the shape that gleicheForm is given.
 */
const masse = ({ w, h }: Format) => ({ width: w, height: h });

/** The format that the dialog was opened for, else the first one of another shape than the project's. */
function ersteWahl({ settings }: Projekt, gewuenscht: DialogProps['format']): Format {
  // The order decides. Without a wanted format the first search finds nothing, as its test is
  // falsy for each entry, and the second takes over. The last line covers a list in which each
  // format has the project's shape, so the dialog always starts with a choice.
  return (
    AUSGABEFORMATE.find((format) => gewuenscht && gleicheForm(masse(format), gewuenscht)) ??
    AUSGABEFORMATE.find((format) => !gleicheForm(masse(format), settings)) ??
    AUSGABEFORMATE[0]
  );
}

/** The clips that a change of format concerns, in words. */
function betroffen(projekt: Projekt, { w, h }: Format): string {
  const bilder = bildclips(projekt);
  // A part of the clips counted above, not a further group, which is why the sentence says
  // "davon".
  const bewegte = bilder.filter((clip) => hatIrgendKf(eingefasst(clip))).length;
  const texte = projekt.clips.filter(({ text }) => text).length;
  // A part whose condition fails becomes false and is filtered out before joining, so no stray
  // separator is left. Texts are mentioned only for an upright target: with 2 texts, 1080×1920
  // names them and 1920×1080 or a square does not.
  const teile = [
    mitWort(bilder.length, 'Bild-/Videoclip', 'Bild-/Videoclips'),
    bewegte > 0 && `davon ${bewegte} mit vorhandenen Keyframes`,
    texte > 0 && h > w && `${mitWort(texte, 'Textelement wird', 'Textelemente werden')} auf Lage geprüft`,
  ];
  return `Betroffen: ${teile.filter(Boolean).join(' · ')}. Eingebrannter Text im Bild lässt sich nicht verschieben.`;
}

/** Gives a finished cut a frame of another shape. */
export default function FormatwechselDialog({ onClose, format: gewuenscht }: DialogProps) {
  const projekt = useEditor(({ project }) => project);
  const bild = useStore(formatlauf);
  // The function form picks the format once, on mounting. Later changes to the project do not move
  // the user's choice.
  const [format, setFormat] = useState(() => ersteWahl(projekt, gewuenscht));
  // Turning this off shows the two switches below as off, but leaves their own state alone.
  // Turning it on again therefore brings back what was set before.
  const [fuellen, setFuellen] = useState(true);
  const [ausrichten, setAusrichten] = useState(true);
  const [folgen, setFolgen] = useState(true);
  const [variante, setVariante] = useState(true);
  const laeuft = bild.phase === 'laeuft';
  // Runs once on opening. A job that is still going keeps its state, so that its progress and its
  // stop button remain usable here.
  useEffect(() => {
    anhalten();
    // What an earlier change has said is over.
    if (formatlauf.getState().phase !== 'laeuft') formatlauf.setState(formatlauf.getInitialState(), true);
  }, []);

  const { width, height } = projekt.settings;
  const [jetzt, dann] = [width / height, format.w / format.h];
  // The share by which the two shapes differ. It holds for both ways of fitting: filling loses
  // this much of the source, and fitting leaves this much of the frame free. From 1920×1080 to
  // 1080×1920 the ratios are 1.778 and 0.5625, so 1 − 0.5625 / 1.778 gives about 0.68. Dividing
  // the smaller by the larger keeps it between 0 and 1 in either direction.
  const anteil = 1 - Math.min(jetzt, dann) / Math.max(jetzt, dann);
  // Up to one percent no number is given, only the full stop that ends the sentence in both cards.
  const etwa = anteil > 0.01 ? ` — etwa ${prozentText(anteil)}.` : '.';

  // Stops playback again, as the effect above did so only on opening. The choices are passed as
  // they are stored, so ausrichten and folgen can be true while fuellen is false.
  async function starten() {
    anhalten();
    if (await formatwechselStarten({ format, fuellen, ausrichten, folgen, variante })) onClose();
  }

  return (
    <Dialog
      titel="Formatwechsel"
      text="Aus einem fertigen Schnitt ein anderes Format — ohne neu zu schneiden."
      breite={640}
      fest={laeuft}
      onClose={onClose}
      fussLinks={
        laeuft ? (
          <Fortschrittsbalken text={bild.text || 'Wird vorbereitet…'} anteil={(bild.prozent ?? 0) / 100} />
        ) : // Beside the button that was pressed, however far the choices are scrolled.
        bild.fehler ? (
          <Hinweis art="fehler">{bild.fehler}</Hinweis>
        ) : (
          `${width}×${height} → ${format.w}×${format.h}`
        )
      }
      fuss={
        <>
          <Knopf groesse="gross" onClick={laeuft ? bild.lauf?.abbrechen : onClose}>
            {laeuft ? 'Stopp' : 'Abbrechen'}
          </Knopf>
          <Knopf groesse="gross" art="haupt" autoFocus disabled={laeuft} onClick={() => void starten()}>
            {laeuft ? 'Läuft…' : variante ? 'Variante anlegen' : 'Format wechseln'}
          </Knopf>
        </>
      }
    >
      <div className={styles.inhalt} inert={laeuft}>
        <div className={styles.formate}>
          {AUSGABEFORMATE.map((eines) => (
            <button
              key={eines.name}
              type="button"
              className={styles.karte}
              aria-pressed={eines.name === format.name}
              onClick={() => setFormat(eines)}
            >
              <span className={styles.rahmen}>
                <span style={{ aspectRatio: eines.w / eines.h }} data-hoch={eines.h > eines.w} />
              </span>
              <strong>{eines.name}</strong>
              <small>{eines.info}</small>
            </button>
          ))}
        </div>

        <Wahl name="Zuschnitt">
          <Karte titel="Ganzes Bild erhalten" an={!fuellen} waehlen={() => setFuellen(false)}>
            Nichts wird abgeschnitten. Am Rand bleiben freie Flächen{etwa}
          </Karte>
          <Karte titel="Rahmen ausfüllen" an={fuellen} waehlen={() => setFuellen(true)}>
            Die Ausgabe ist ganz gefüllt. Dafür fällt vom Quellbild etwas weg{etwa}
          </Karte>
        </Wahl>

        <div>
          <Schalter an={fuellen && ausrichten} aus={!fuellen} setze={setAusrichten}>
            Ausschnitt am Motiv ausrichten
          </Schalter>
          <Hinweis>
            Ein Freistellmodell (MODNet) sucht in jedem Clip den Vordergrund — meist die Person — und legt den
            Ausschnitt darauf. Steht niemand im Bild, nimmt es, was davorsteht; findet es gar nichts, bleibt
            der Ausschnitt mittig. Fehlt das Modell, holt Velmo es einmal aus dem Netz.
          </Hinweis>
          <Schalter an={fuellen && ausrichten && folgen} aus={!fuellen || !ausrichten} setze={setFolgen}>
            Motiv verfolgen
          </Schalter>
          <Hinweis>
            Bewegt sich das Motiv deutlich, wandert der Ausschnitt mit und setzt dafür Keyframes. Aus: ein
            fester Ausschnitt pro Clip.
          </Hinweis>
        </div>

        <Wahl name="Wohin">
          <Karte titel="Als neue Formatvariante" an={variante} waehlen={() => setVariante(true)}>
            Eine zusätzliche Zeitachse im neuen Format. Die jetzige bleibt, wie sie ist.
          </Karte>
          <Karte titel="Diese Sequenz ändern" an={!variante} waehlen={() => setVariante(false)}>
            Stellt die offene Zeitachse um. Ein Strg+Z nimmt alles zurück.
          </Karte>
        </Wahl>
        <div>
          {gleicheForm(masse(format), projekt.settings) && (
            <Hinweis art="warnung">
              Das Projekt hat schon dieses Format — der Wechsel setzt nur den Ausschnitt jedes Clips neu.
            </Hinweis>
          )}
          <Hinweis>{betroffen(projekt, format)}</Hinweis>
        </div>
      </div>
    </Dialog>
  );
}

/**
 * A fieldset with its legend, so that a screen reader names the question to which the cards are
 * the answers.
 */
function Wahl({ name, children }: { name: string; children: ReactNode }) {
  return (
    <fieldset className={styles.wahl}>
      <legend>{name}</legend>
      {children}
    </fieldset>
  );
}

/**
 * Holds no state of its own. The caller sets an on exactly one card of a pair by giving the second
 * the negated value of the first, and aria-pressed carries that to assistive technology.
 */
function Karte({
  titel,
  an,
  waehlen,
  children,
}: {
  titel: string;
  an: boolean;
  waehlen: () => void;
  /**
   * Ends up in a small element inside a button, so it has to be text or inline content without
   * controls of its own.
   */
  children: ReactNode;
}) {
  return (
    <button type="button" className={styles.karte} aria-pressed={an} onClick={waehlen}>
      <strong>{titel}</strong>
      <small>{children}</small>
    </button>
  );
}
