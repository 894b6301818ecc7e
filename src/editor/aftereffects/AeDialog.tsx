/*
 * Shows one clip on its way to After Effects and back. The form's choices and the found programs
 * live here, while phase, progress, errors and results come from `useUebergabe`, whose run is kept
 * by clip and so outlives the dialog. Opening it stops playback and starts the search for
 * programs; the hand-over button stays off until that search has answered. When it finds none,
 * `app` is undefined: the film and the script are still written, and the user opens the script
 * himself.
 */
import { useEffect, useRef, useState } from 'react';
import { originalname } from '../../lib/aftereffects/begleit.ts';
import { laesstDurch } from '../../lib/aftereffects/nutzlast.ts';
import type { Clip } from '../../lib/projekt/typen.ts';
import { clipDauer, clipEnde } from '../../lib/tempo/dauer.ts';
import { zeitcodeText } from '../../lib/zeitachse/zeitcode.ts';
import { dauerSek } from '../../lib/zeitachse/zeittext.ts';
import { Auswahl } from '../../ui/Auswahl.tsx';
import { Dialog } from '../../ui/Dialog.tsx';
import { Feldzeile } from '../../ui/Feldzeile.tsx';
import { Fortschrittsbalken } from '../../ui/Fortschrittsbalken.tsx';
import { Hinweis } from '../../ui/Hinweis.tsx';
import { Knopf } from '../../ui/Knopf.tsx';
import { Haken } from '../../ui/Schalter.tsx';
import { frageStellen } from '../store/fragen.ts';
import { useEditor } from '../store/useEditor.ts';
import { anhalten } from '../wiedergabe/spieler.ts';
import styles from './AeDialog.module.css';
import { Ergebnisse } from './Ergebnisse.tsx';
import { type AeFassungen, aeFassungen } from './modul.ts';
import { OhneAfterEffects } from './OhneAfterEffects.tsx';
import { Schritte } from './Schritte.tsx';
import { useUebergabe } from './useUebergabe.ts';

/** Hands a clip to After Effects and takes back what was made of it there. */
export default function AeDialog({ clip, onClose }: { clip: Clip; onClose: () => void }) {
  const projekt = useEditor((stand) => stand.project);
  const [fassungen, setFassungen] = useState<AeFassungen | null>(null);
  // An index into `liste`, not a program. With an empty list `liste[0]?.app` gives undefined,
  // which `aeUebergeben` takes as a hand-over without a start.
  const [gewaehlt, setGewaehlt] = useState(0);
  // Null means that the user hasn't touched the box, so the hand-over or the clip decides. False
  // must stay apart from that: `??` lets it through, and an unticked box stays unticked even for a
  // clip with transparency.
  const [alphaWahl, setAlphaWahl] = useState<boolean | null>(null);
  const [mitTon, setMitTon] = useState(false);
  const lauf = useUebergabe(clip, onClose);
  const { phase, stand, fehler, hinweise, uebergabe } = lauf;
  // Days later, the steps still say what the clip was handed over as.
  const mitAlpha = alphaWahl ?? (uebergabe?.begleit.mitAlpha || laesstDurch(projekt, clip));
  // 'uebergeben' isn't among them, so a clip can be handed over again while it is with After
  // Effects.
  const beschaeftigt = phase === 'rendert' || phase === 'zurueck';

  useEffect(() => {
    anhalten();
    let da = true;
    // An answer that comes after closing is dropped. `aeFassungen` turns a failed search into an
    // empty list with `fehler`, so a failure also ends the waiting.
    void aeFassungen().then((gefunden) => da && setFassungen(gefunden));
    return () => {
      da = false;
    };
  }, []);

  // What is new stands at the end, which a small window may not show.
  const ende = useRef<HTMLDivElement>(null);
  // One string, because the effect compares by value and `hinweise` can be a new array with the
  // same words. A count of 0 becomes '', so an empty dialog doesn't scroll. The percentage is left
  // out, or each tick of the progress bar would pull the view down.
  const neues = [uebergabe?.ordner, stand?.text, fehler, lauf.ergebnisse.length || '', ...hinweise].join('');
  useEffect(() => {
    if (neues) ende.current?.scrollIntoView({ block: 'nearest' });
  }, [neues]);

  async function schliessen() {
    const antwort =
      phase === 'rendert' &&
      (await frageStellen({
        art: 'ja',
        titel: 'Der Clip wird noch übergeben.',
        text: 'Das geht auch weiter, während du schneidest.',
        jaWort: 'Abbrechen',
        neinWort: 'Weiterlaufen lassen',
        gefahr: true,
      }));
    // Null has to be told from false first: null keeps the dialog open, false closes it and lets
    // the run go on, true aborts the run and then closes. In any phase but 'rendert' `antwort` is
    // false without a question.
    if (antwort === null) return;
    if (antwort) lauf.abbrechen();
    onClose();
  }

  const { width, height, fps } = projekt.settings;
  const laenge = dauerSek(clipDauer(clip), 2);
  const liste = fassungen?.liste ?? [];
  const uebergeben = uebergabe ? 'Noch einmal übergeben' : 'Clip übergeben';

  return (
    <Dialog
      titel="An After Effects übergeben"
      breite={640}
      onClose={() => void schliessen()}
      fussLinks={
        <span className={styles.fussnote}>
          After Effects wird nicht mitgeliefert und nicht nachgebaut. Gebraucht wird eine installierte,
          lizenzierte Fassung auf diesem Rechner.
        </span>
      }
      fuss={
        <Knopf
          art="haupt"
          groesse="gross"
          disabled={beschaeftigt || !fassungen}
          onClick={() => void lauf.aeUebergeben({ mitAlpha, mitTon, app: liste[gewaehlt]?.app })}
        >
          {phase === 'rendert' ? 'Wird vorbereitet …' : uebergeben}
        </Knopf>
      }
    >
      <Feldzeile name="Clip">{originalname(projekt, clip)}</Feldzeile>
      <Feldzeile name="Stelle">
        {`${zeitcodeText(clip.start, fps)} – ${zeitcodeText(clipEnde(clip), fps)} (${laenge})`}
      </Feldzeile>
      <Feldzeile name="Format">{`${width}×${height} · ${fps} B/s · Rec.709`}</Feldzeile>
      {liste.length > 0 && (
        <Feldzeile name="Gefunden">
          <Auswahl
            name="Gefunden"
            className={styles.fassung}
            werte={liste.map(({ name, aerender }, wert) => ({
              wert,
              text: aerender ? name : `${name} (ohne aerender)`,
            }))}
            wert={gewaehlt}
            setze={setGewaehlt}
            aus={beschaeftigt}
          />
        </Feldzeile>
      )}
      {!fassungen && <Hinweis>After Effects wird gesucht …</Hinweis>}
      {fassungen && !liste.length && <OhneAfterEffects {...fassungen} />}

      <div className={styles.wahl}>
        <Haken an={mitAlpha} setze={setAlphaWahl} aus={beschaeftigt}>
          Mit Transparenz übergeben (ProRes 4444 statt 422 HQ – größer, aber mit Alphakanal)
        </Haken>
        <Haken an={mitTon} setze={setMitTon} aus={beschaeftigt}>
          Ton mitgeben (nur als Orientierung – zurück kommt nur das Bild)
        </Haken>
      </div>

      <Schritte mitAlpha={mitAlpha} phase={phase} />
      {uebergabe && <Ergebnisse lauf={lauf} uebergabe={uebergabe} aus={beschaeftigt} />}
      {stand && <Fortschrittsbalken {...stand} />}
      {fehler && <Hinweis art="fehler">{fehler}</Hinweis>}
      {hinweise.length > 0 && (
        <div className={styles.hinweise}>
          {hinweise.map((hinweis) => (
            <Hinweis key={hinweis} art="warnung">
              • {hinweis}
            </Hinweis>
          ))}
        </div>
      )}
      <div ref={ende} />
    </Dialog>
  );
}
