/*
 * Lets the user choose what to cut, runs the analysis, shows its outcome and then applies it, all
 * in one dialog. The choices live in the component, while the run, its phase, its result and its
 * error live in the schnittlauf store, which the dialog follows. Control goes from the settings to
 * autoSchnittAnalysieren, from there by way of the store to the preview, and then to
 * autoSchnittUebernehmen. If applying returns something falsy, the dialog stays open with the
 * preview, and an error in the store appears below it.
 */
import { Film, Scissors } from 'lucide-react';
import { useEffect, useMemo, useState } from 'react';
import { useStore } from 'zustand';
import { schnittziele } from '../../lib/clip/schnittziel.ts';
import { clipDauer } from '../../lib/tempo/dauer.ts';
import { sperrgrund } from '../../lib/zeitachse/sperre.ts';
import { dauerSek } from '../../lib/zeitachse/zeittext.ts';
import { Dialog } from '../../ui/Dialog.tsx';
import { Hinweis } from '../../ui/Hinweis.tsx';
import { Knopf } from '../../ui/Knopf.tsx';
import { Leerzustand } from '../../ui/Leerzustand.tsx';
import { Laufanzeige, Lauffehler } from '../ansicht/Laufanzeige.tsx';
import type { DialogProps } from '../dialoge.ts';
import { useEditor } from '../store/useEditor.ts';
import { anhalten } from '../wiedergabe/spieler.ts';
import styles from './Automatik.module.css';
import { Schnitteinstellungen } from './Schnitteinstellungen.tsx';
import { Schnittvorschau } from './Schnittvorschau.tsx';
import { autoSchnittAnalysieren, autoSchnittUebernehmen, schnittlauf } from './schnittlauf.ts';
import { SCHNITTWAHL, type Schnittwahl } from './schnittsuche.ts';

/**
 * Reads the run from the store at the moment of the call, so it reaches a run that began after the
 * dialog was mounted. Without a run it does nothing. It serves both as the clean-up on closing and
 * as the way back from the preview to the settings.
 */
const vergessen = () => schnittlauf.getState().lauf?.abbrechen();

/** Takes pauses and filler words out of clips and splits them at changes of scene, after showing what that does. */
export default function AutoSchnittDialog({ onClose }: DialogProps) {
  const projekt = useEditor(({ project }) => project);
  const auswahl = useEditor(({ selectedClipIds }) => selectedClipIds);
  // Kept outside the run, so that going back from a result shows the values that were last set,
  // not the defaults.
  const [wahl, setWahl] = useState<Schnittwahl>(SCHNITTWAHL);
  const bild = useStore(schnittlauf);
  const { phase, ergebnis } = bild;
  // Stops playback once on opening. The function returned here drops the run when the dialog goes
  // away, so its result does not wait for the next opening.
  useEffect(() => {
    anhalten();
    return vergessen;
  }, []);

  const clips = useMemo(() => schnittziele(projekt, auswahl), [projekt, auswahl]);
  // Undefined when there is nothing to cut. That turns the start button off and brings up the
  // empty state.
  const [clip] = clips;
  // An empty string means that nothing stands in the way. Any other text turns the button off and
  // is shown as a warning.
  const sperre = sperrgrund(projekt.tracks, clip);
  const laeuft = phase === 'laeuft';
  // With all three searches off there is nothing to look for, so the analysis cannot be started.
  const nichts = !wahl.pausen && !wahl.fuellwoerter && !wahl.szenen;
  // Asks for the phase and the result together, which also tells TypeScript that the result is
  // there wherever this is truthy.
  const fertig = phase === 'ergebnis' && ergebnis;

  return (
    <Dialog
      titel="Auto-Schnitt"
      text="Pausen und Füllwörter raus, Szenen trennen — läuft komplett auf deinem Rechner"
      breite={620}
      fest={laeuft}
      onClose={onClose}
      fuss={
        fertig ? (
          <>
            <Knopf groesse="gross" onClick={vergessen}>
              Andere Werte
            </Knopf>
            <Knopf
              // A button of its own, not the one that was off meanwhile: only a new one takes the focus.
              key="uebernehmen"
              groesse="gross"
              art="haupt"
              icon={Scissors}
              autoFocus
              disabled={[...ergebnis.funde.values()].every(
                ({ stuecke, szenen }) => !stuecke.length && !szenen.length,
              )}
              onClick={() => autoSchnittUebernehmen() && onClose()}
            >
              Schnitt übernehmen
            </Knopf>
          </>
        ) : (
          <>
            {!laeuft && (
              <Knopf groesse="gross" onClick={onClose}>
                Abbrechen
              </Knopf>
            )}
            <Knopf
              groesse="gross"
              art="haupt"
              disabled={!clip || laeuft || nichts || sperre !== ''}
              onClick={() => void autoSchnittAnalysieren(clips, wahl)}
            >
              {laeuft ? 'Analysiert…' : 'Analysieren'}
            </Knopf>
          </>
        )
      }
    >
      {clip ? (
        <p className={styles.clip}>
          <span>{clips.length > 1 ? `${clips.length} Clips` : 'Clip'}</span>{' '}
          {[...new Set(clips.map(({ assetId }) => projekt.assets[assetId!]!.name))].join(', ')} ·{' '}
          {dauerSek(clips.reduce((summe, einer) => summe + clipDauer(einer), 0))}
        </p>
      ) : (
        !fertig && (
          <Leerzustand
            icon={Film}
            titel="Kein Clip da"
            text="Leg erst ein Video auf die Timeline. Dann sucht der Auto-Schnitt darin die Pausen und schneidet sie weg."
          />
        )
      )}
      {sperre && <Hinweis art="warnung">{sperre}</Hinweis>}
      {phase === 'fehler' && <Lauffehler titel="Die Analyse ist gescheitert." text={bild.fehler} />}
      {laeuft && (
        <Laufanzeige bild={bild} rest="Je nach Länge dauert das ein paar Sekunden bis zu einer Minute." />
      )}
      {fertig && <Schnittvorschau {...ergebnis} />}
      {fertig && bild.fehler && <Hinweis art="fehler">{bild.fehler}</Hinweis>}
      {clip && (phase === 'einstellen' || phase === 'fehler') && (
        <Schnitteinstellungen wahl={wahl} setze={(felder) => setWahl({ ...wahl, ...felder })} />
      )}
    </Dialog>
  );
}
