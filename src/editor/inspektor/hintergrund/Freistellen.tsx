/*
 * Draws the settings for background removal and the progress of its calculation. Settings are read
 * through freistellwerte and written with the store's freistellungSetzen, while freistellenStarten
 * does the calculating and reports through the freistellung store. That store is shared by all
 * clips, so Probe first works out whether the run belongs to its own clip. Switching off or
 * changing the method forgets the try before the new setting is written.
 */
import { useStore } from 'zustand';
import { FREISTELLEN_STANDARD } from '../../../lib/freistellen/standard.ts';
import { VERFAHREN } from '../../../lib/freistellen/verfahren.ts';
import type { Freistellung } from '../../../lib/projekt/stile.ts';
import type { Clip } from '../../../lib/projekt/typen.ts';
import { Chip } from '../../../ui/Chip.tsx';
import { Fortschrittsbalken } from '../../../ui/Fortschrittsbalken.tsx';
import { Hinweis } from '../../../ui/Hinweis.tsx';
import { Knopf } from '../../../ui/Knopf.tsx';
import { klassen } from '../../../ui/klassen.ts';
import { ReglerZeile } from '../../../ui/ReglerZeile.tsx';
import { Schalter } from '../../../ui/Schalter.tsx';
import { zahlform } from '../../../ui/wertform.ts';
import { editorStore } from '../../store/store.ts';
import { freistellfehlerStore, suchweise } from '../../wiedergabe/freistellung.ts';
import { freistellenStarten, freistellung, freistellwerte, probeVergessen } from './freistellungslauf.ts';
import styles from './Hintergrund.module.css';
import { useVorschlag } from './useVorschlag.ts';

/**
 * wert is what gets stored as pruefgrund; text is only the label.
 */
const GRUENDE = [
  { wert: 'aus', text: 'Ergebnis' },
  { wert: 'schachbrett', text: 'Schachbrett' },
  { wert: 'hell', text: 'Auf Hell' },
  { wert: 'dunkel', text: 'Auf Dunkel' },
] as const;

/** The edge of what stays. Each is shown as a share of its range. */
const KANTE = [
  {
    feld: 'weichheit',
    name: 'Kante weich',
    min: 0.02,
    max: 0.6,
    schritt: 0.02,
    form: zahlform({ faktor: 100 / 0.6, einheit: ' %' }),
    hinweis: 'Gegen harte, ausgefranste Ränder.',
  },
  {
    feld: 'beschnitt',
    name: 'Kante verkleinern',
    min: 0,
    max: 0.4,
    schritt: 0.01,
    form: zahlform({ faktor: 100 / 0.4, einheit: ' %', wort: 'aus' }),
    hinweis: 'Zieht die Kante nach innen – nimmt helle Säume weg.',
  },
] as const;
/**
 * The display is a share of the maximum: 0.07 × 100 / 0.35 gives 20 %, and the smallest value 0.01
 * shows as about 3 %, not 0. It stands apart from KANTE because it belongs to the 'einfarbig'
 * method alone and shows even before the removal is switched on.
 */
const TOLERANZ = {
  feld: 'toleranz',
  name: 'Toleranz',
  min: 0.01,
  max: 0.35,
  schritt: 0.005,
  form: zahlform({ faktor: 100 / 0.35, einheit: ' %' }),
  hinweis: 'Wie weit die Hintergrundfarbe abweichen darf.',
} as const;

/** Takes the background away without a screen: by a model, or where it has one colour. */
export function Freistellen({ clip }: { clip: Clip }) {
  const vorschlag = useVorschlag(clip.id);
  const werte = freistellwerte(clip);
  const setze = (felder: Partial<Freistellung>) => editorStore.getState().freistellungSetzen(clip.id, felder);
  // An unknown method falls back to the first in the table, for display only; nothing is written.
  // The `!` relies on VERFAHREN having at least one entry.
  const verfahren = VERFAHREN.find(({ id }) => id === werte.verfahren) ?? VERFAHREN[0]!;

  // Draws a slider from either table. feld and hinweis are taken out, and all that remains is
  // passed to ReglerZeile as props. A new row therefore needs a feld that exists both in the
  // settings and in FREISTELLEN_STANDARD.
  const regler = ({ feld, hinweis, ...rest }: (typeof KANTE)[number] | typeof TOLERANZ) => (
    <div key={feld}>
      <ReglerZeile
        {...rest}
        wert={werte[feld]}
        setze={(wert) => setze({ [feld]: wert })}
        standard={FREISTELLEN_STANDARD[feld]}
      />
      <Hinweis>{hinweis}</Hinweis>
    </div>
  );

  // The checking tools and edge sliders appear only while the removal is on. The warning about
  // slow videos depends on a function on window; where that is absent, the optional call gives
  // undefined and no warning shows.
  return (
    <>
      <Schalter
        an={werte.an}
        setze={(an) => {
          // Has to happen when switching off: a good try that ends later would otherwise switch
          // the removal on again.
          if (!an) probeVergessen(clip.id);
          setze({ an });
        }}
      >
        Hintergrund entfernen
      </Schalter>
      <p className={styles.frage}>Was soll freigestellt werden?</p>
      <div className={styles.wahl}>
        {VERFAHREN.map(({ id, kurz, kann }) => (
          <Chip
            key={id}
            aktiv={id === verfahren.id}
            tipp={kann}
            onClick={() => {
              // A click on the method already chosen must not throw away its try or switch the
              // removal off.
              if (id === verfahren.id) return;
              probeVergessen(clip.id);
              // The new method starts switched off, since a result so far came from the previous
              // one. A good try or the switch turns it on.
              setze({ verfahren: id, an: false });
            }}
          >
            {kurz}
          </Chip>
        ))}
      </div>
      <Hinweis>
        <strong>{verfahren.name}.</strong> {verfahren.kann}
        <br />
        <span className={styles.warnwort}>Nicht dafür gemacht:</span> {verfahren.kannNicht}
        <br />
        Aufwand: {verfahren.aufwand}.
      </Hinweis>
      {vorschlag && <Hinweis>Vorschlag: {vorschlag}</Hinweis>}
      {verfahren.id === 'einfarbig' && regler(TOLERANZ)}
      {verfahren.id === 'objekt' && window.__velmoClipIstVideo?.(clip.id) && (
        <Hinweis art="warnung">
          Für ein Video rechnet dieses Verfahren jedes Bild einzeln und ist dabei deutlich langsamer als
          „Person". Bei längeren Clips lohnt es sich, vorher den Abschnitt herauszuschneiden, der es braucht,
          statt den ganzen Clip zu rechnen.
        </Hinweis>
      )}
      <Probe clip={clip} an={werte.an} />
      {werte.an && (
        <>
          <p className={styles.frage}>Prüfen</p>
          <div className={styles.wahl}>
            {GRUENDE.map(({ wert, text }) => (
              <Chip key={wert} aktiv={wert === werte.pruefgrund} onClick={() => setze({ pruefgrund: wert })}>
                {text}
              </Chip>
            ))}
          </div>
          <Schalter an={werte.nurMaske} setze={(nurMaske) => setze({ nurMaske })}>
            Nur die Maske zeigen
          </Schalter>
          <Hinweis>
            Weiß bleibt stehen, Schwarz verschwindet. Auf dem Schachbrett sieht man Löcher im Motiv; auf Hell
            und auf Dunkel sieht man den Saum, den eine zu weiche Kante hinterlässt.
          </Hinweis>
          {KANTE.map(regler)}
        </>
      )}
    </>
  );
}

/** The try on the present picture: how far it is, and what it has found. */
function Probe({ clip, an }: { clip: Clip; an: boolean }) {
  const bild = useStore(freistellung);
  const monitorfehler = useStore(freistellfehlerStore);
  const laeuft = bild.phase === 'laeuft';
  // True only if the run in the store includes this clip; without a run it is undefined. While
  // such a run is going, the progress bar replaces all that follows. A prozent of 45 becomes 0.45,
  // and null is passed on as null for progress that isn't known.
  const eigenes = bild.lauf?.clips.has(clip.id);
  if (eigenes && laeuft)
    return (
      <div className={styles.lauf}>
        <Fortschrittsbalken
          anteil={bild.prozent === null ? null : bild.prozent / 100}
          text={bild.text}
          rest="Restzeit noch nicht abschätzbar"
        />
        <Knopf groesse="klein" onClick={bild.lauf?.abbrechen}>
          Abbrechen
        </Knopf>
      </div>
    );

  // The result of a run for other clips is ignored, or their verdict would appear here.
  const urteil = eigenes ? bild.ergebnis : null;
  // It may be switched on without a try, and then only the monitor knows.
  const imMonitor = an && monitorfehler[suchweise(clip)];
  // The first text that isn't empty wins: the run's own error, then the verdict of a poor try,
  // then what the monitor reports. A verdict { gut: false, text: 'Urteil' } with no run error
  // gives 'Urteil'.
  const fehler = (eigenes && bild.fehler) || (urteil && !urteil.gut && urteil.text) || imMonitor || '';
  // A run of this clip that is back in the 'einstellen' phase counts as cancelled.
  const abgebrochen = eigenes && bild.phase === 'einstellen';
  // Holds the verdict's text, not a boolean: it is shown as the status and also decides on the
  // green class's use. It needs `an`, so a verdict isn't shown as good once the removal is off.
  const gut = an && !fehler && urteil?.text;
  const ruhe = gut || (an ? 'Freistellung bereit' : 'Noch nicht gerechnet');
  // A run of this clip has already returned above, so laeuft here means that another clip is being
  // worked on, and the button waits for it. In the status a failure goes before a cancellation,
  // and both make the button say 'Freistellen' again.
  return (
    <>
      <div className={styles.lauf}>
        <span className={klassen(styles.stand, gut && styles.gut)}>
          {fehler ? 'Fehlgeschlagen' : abgebrochen ? 'Abgebrochen' : ruhe}
        </span>
        <Knopf
          groesse="klein"
          disabled={laeuft}
          tipp={laeuft ? 'Es wird schon ein anderer Clip freigestellt.' : undefined}
          onClick={() => void freistellenStarten(clip)}
        >
          {an && !fehler && !abgebrochen ? 'Neu rechnen' : 'Freistellen'}
        </Knopf>
      </div>
      {abgebrochen && <Hinweis>Abgebrochen. Am Clip hat sich nichts geändert.</Hinweis>}
      {fehler && (
        <Hinweis art="warnung">
          {fehler}
          {urteil &&
            an &&
            ' Die Freistellung bleibt eingeschaltet, taugt aber nach dieser Messung nicht – erst nachstellen, dann exportieren.'}
        </Hinweis>
      )}
    </>
  );
}
