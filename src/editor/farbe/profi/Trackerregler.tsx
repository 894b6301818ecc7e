/*
 * Starts and stops the tracking of a colour window and repairs the path that results. The path is
 * the list `verlauf`, whose times count from the start of the clip, while the playhead counts on
 * the timeline. So `clipZeit` converts the playhead before it meets the path, and `clip.start` is
 * added on the way back. The run itself is kept in the shared store `verfolgung`, outside these
 * components. Repairs build a new path and hand it to `setze`.
 */
import { Crosshair, Square } from 'lucide-react';
import { useStore } from 'zustand';
import { mitWort } from '../../../lib/anzeige/zahlen.ts';
import { standBei } from '../../../lib/farbe/farbkeyframes.ts';
import { clipZeit } from '../../../lib/farbe/farbziel.ts';
import { mitteSetzen, type VollesFenster } from '../../../lib/farbe/fenster.ts';
import { type Fensterpfad, pfadNachziehen } from '../../../lib/farbe/pfad.ts';
import { istVerloren, unsichereStellen, wegOhneMotiv } from '../../../lib/farbe/verfolgungsweg.ts';
import type { Farbfenster } from '../../../lib/projekt/farbtypen.ts';
import type { Clip } from '../../../lib/projekt/typen.ts';
import type { Sekunden } from '../../../lib/sekunden.ts';
import { clipDauer } from '../../../lib/tempo/dauer.ts';
import { zeitMinSek } from '../../../lib/zeitachse/zeittext.ts';
import { Hinweis } from '../../../ui/Hinweis.tsx';
import { Knopf } from '../../../ui/Knopf.tsx';
import { editorStore } from '../../store/store.ts';
import { useEditor } from '../../store/useEditor.ts';
import { anhalten } from '../../wiedergabe/spieler.ts';
import { motivVerfolgen, verfolgung, verfolgungStoppen } from '../verfolgung.ts';
import styles from './Fensterregler.module.css';
import { Korrekturabschnitt } from './Korrekturabschnitt.tsx';

/**
 * The two helper components below take the same props without `nummer`, because they only change
 * the path and don't start a run.
 */
interface TrackerProps {
  clip: Clip;
  nummer: number;
  fenster: VollesFenster;
  setze: (felder: Farbfenster) => void;
}

/** Lets a window follow what it shows, and mends the path where it went astray. */
export function Trackerregler({ clip, nummer, fenster, setze }: TrackerProps) {
  const { phase, prozent, lauf } = useStore(verfolgung);
  // Steps count from 1 and the array from 0, so step 1 reads entry 0. A number without an entry,
  // such as 0, gives `null`.
  const knotenId = standBei(clip, 0).gradeKnoten[nummer - 1]?.id ?? null;
  const laeuft = phase === 'laeuft';
  // A run can cover several clips, so it belongs to this window only if it includes the clip and
  // works on the same step; `null` on both sides matches too. `laeuft` alone blocks the start
  // button, while `eigener` replaces it with the stop button and the progress.
  const eigener = laeuft && lauf?.clips.has(clip.id) && lauf.stelle === knotenId;
  const { verlauf } = fenster;
  // `Nachsehen` works out the same list again for its buttons, but it is mounted only if this one
  // has entries.
  const stellen = unsichereStellen(verlauf, clipDauer(clip));
  const beginn = verlauf[0]?.t ?? 0;
  // A path that begins with the clip needs no mention, and an empty one counts as 0 as well. For a
  // clip at 10 s whose path begins at 2 s, the text names 12 s, the moment on the timeline.
  const ab = beginn > 0 ? ` ab ${zeitMinSek(clip.start + beginn)}` : '';
  // While doubtful moments remain, the hint leaves out the sentence that the window follows the
  // subject: the expression is then `false`, which React draws as nothing.
  return (
    <Korrekturabschnitt titel="Tracker">
      <div className={styles.knoepfe}>
        {eigener ? (
          <Knopf icon={Square} onClick={verfolgungStoppen}>
            Stopp ({Math.round(prozent ?? 0)} %)
          </Knopf>
        ) : (
          <Knopf
            icon={Crosshair}
            disabled={!fenster.an || laeuft}
            tipp={laeuft ? 'Es wird schon ein anderes Fenster verfolgt.' : undefined}
            onClick={() => motivVerfolgen(clip, nummer)}
          >
            Motiv verfolgen
          </Knopf>
        )}
        <Knopf disabled={!verlauf.length} onClick={() => setze({ verlauf: [] })}>
          Verfolgung löschen
        </Knopf>
      </div>
      {stellen.length > 0 && <Nachsehen clip={clip} fenster={fenster} setze={setze} />}
      {verlauf.length > 0 && <Nachbessern clip={clip} fenster={fenster} setze={setze} />}
      <Hinweis>
        {verlauf.length
          ? !stellen.length &&
            `Das Fenster folgt dem Motiv${ab} (${mitWort(verlauf.length, 'Position', 'Positionen')}).`
          : 'Fenster auf das Motiv legen (in der Vorschau am Mittelpunkt ziehen), Abspielkopf an den Anfang, dann „Motiv verfolgen“.'}{' '}
        Alles, was in diesem Knoten eingestellt ist (Farbe, Weichzeichnen …), wirkt nur im Fenster.
      </Hinweis>
    </Korrekturabschnitt>
  );
}

/** Leads to the moments at which a subject may have got away. */
function Nachsehen({ clip, fenster: { verlauf }, setze }: Omit<TrackerProps, 'nummer'>) {
  // Subscribes to the yes or no, not to the playhead itself, so a moving playhead redraws this
  // part only when the answer changes.
  const verloren = useEditor(({ playhead }) => istVerloren(verlauf, clipZeit(clip, playhead)));
  const hin = (zeit: Sekunden<'clip'>) => {
    // Playback stops first; a running film would carry the playhead away from the chosen moment.
    anhalten();
    editorStore.getState().setPlayhead(clip.start + zeit);
  };
  return (
    <>
      <Hinweis art="warnung">
        Hier war das Motiv nicht sicher zu finden. Das Fenster deckt dort alles ab, wo es sein könnte. Sieh
        nach:
      </Hinweis>
      <div className={styles.knoepfe}>
        {unsichereStellen(verlauf, clipDauer(clip)).map((zeit) => (
          <Knopf key={zeit} groesse="klein" tipp="Abspielkopf hierher" onClick={() => hin(zeit)}>
            {zeitMinSek(clip.start + zeit)}
          </Knopf>
        ))}
      </div>
      <Hinweis>
        Ist das Motiv dort zu sehen, zieh das Fenster darauf und klick noch einmal auf <b>Motiv verfolgen</b>:
        Was davor verfolgt ist, bleibt.
      </Hinweis>
      <div className={styles.knoepfe}>
        <Knopf
          groesse="klein"
          disabled={!verloren}
          tipp={verloren ? undefined : 'Spring dafür erst zu einer der Stellen.'}
          onClick={() => {
            // Read at the click, because this component subscribes only to whether the moment
            // counts as lost and doesn't know the playhead's exact place.
            const { playhead } = editorStore.getState();
            setze({ verlauf: wegOhneMotiv(verlauf, clipZeit(clip, playhead)) });
          }}
        >
          Hier ist es nicht im Bild
        </Knopf>
      </div>
    </>
  );
}

/** Puts a path right at the playhead. */
function Nachbessern({ clip, fenster, setze }: Omit<TrackerProps, 'nummer'>) {
  const { verlauf } = fenster;

  // Common course of the three repairs: `aendern` gets the clip time and returns the new path, or
  // nothing if it has none to offer. In that case the stored path stays and the status line asks
  // for the window to be moved first. An empty list counts as a result, so cutting can leave a
  // path without positions.
  function tun(aendern: (zeit: number) => Fensterpfad | null | undefined, melden: (zeit: string) => string) {
    const { playhead, setStatus } = editorStore.getState();
    const zeit = clipZeit(clip, playhead);
    const neu = aendern(zeit);
    if (neu) setze({ verlauf: neu });
    // The time gets two digits and a decimal comma, so 1.5 reads 1,50. It counts from the start of
    // the clip, unlike the buttons in `Nachsehen`, which show timeline time.
    setStatus(neu ? melden(zeit.toFixed(2).replace('.', ',')) : 'Zieh das Fenster hier erst auf das Motiv.');
  }

  // The first button passes the whole window to `mitteSetzen` but stores only the path of the
  // result. The last keeps positions up to and including the playhead: of those at 1, 2 and 3 s, a
  // playhead at 2 s leaves 1 and 2.
  return (
    <>
      <div className={styles.knoepfe}>
        <Knopf
          groesse="klein"
          onClick={() =>
            tun(
              (zeit) => mitteSetzen(fenster, zeit).verlauf,
              (zeit) => `Spur bei ${zeit} s auf die Fenstermitte gesetzt.`,
            )
          }
        >
          Hier richtigstellen
        </Knopf>
        <Knopf
          groesse="klein"
          onClick={() =>
            tun(
              (zeit) => pfadNachziehen(verlauf, zeit),
              (zeit) => `Spur ab ${zeit} s verschoben.`,
            )
          }
        >
          Ab hier verschieben
        </Knopf>
        <Knopf
          groesse="klein"
          onClick={() =>
            tun(
              (zeit) => verlauf.filter(({ t }) => t <= zeit),
              (zeit) => `Spur nach ${zeit} s abgeschnitten.`,
            )
          }
        >
          Ab hier verwerfen
        </Knopf>
      </div>
      <Hinweis>
        Zum Nachbessern: Abspielkopf auf die schlechte Stelle, Fenster in der Vorschau an die richtige
        Position ziehen, dann <b>Hier richtigstellen</b> (nur dort) oder <b>Ab hier verschieben</b> (der Rest
        der Spur zieht mit). Die übrige Verfolgung bleibt erhalten.
      </Hinweis>
    </>
  );
}
