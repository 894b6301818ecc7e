/*
 * Draws one ad of the gallery as a card and plays a rough preview of it in the browser. The cut
 * plan of the ad is turned into a chain of pieces, and the poster, the playing video, the overlaid
 * scene and the subtitle are all read from that chain. While the preview stands still, a frame of
 * the first piece covers it; once it runs, the current time picks what lies on top. The card keeps
 * no state of its own besides the poster: selection, activity and export arrive as props, and what
 * the user does goes back through callbacks.
 */
import { Pause, Play } from 'lucide-react';
import { useEffect, useState } from 'react';
import { kurzeZahl } from '../../lib/anzeige/zahlen.ts';
import type { AdsPlan } from '../../lib/projekt/anzeigentypen.ts';
import type { Kettenstueck } from '../../lib/projekt/plantypen.ts';
import { zeitachseDerAd } from '../../lib/regie/adzeitachse.ts';
import { ketteSzeneBei, ketteUntertitelBei } from '../../lib/regie/kette.ts';
import { anzeigeVeraendert } from '../../lib/regie/materialstand.ts';
import { aenderungstext } from '../../lib/regie/planeingabe.ts';
import { Hinweis } from '../../ui/Hinweis.tsx';
import { IconKnopf, Knopf } from '../../ui/Knopf.tsx';
import { Haken } from '../../ui/Schalter.tsx';
import { bildadresse } from '../medien/dateibild.ts';
import { useEditor } from '../store/useEditor.ts';
import { useAnzeigenfilm } from './anzeigenfilm.ts';
import styles from './RegieBoard.module.css';
import { neuRechnen } from './stand.ts';
import { useVorschau } from './vorschau.ts';

/**
 * Shown as a tip on the explanation of the ad, so that nobody takes the preview for the exact
 * export.
 */
const VORSCHAUNOTIZ =
  'Vorschau: dieselben Ausschnitte, dieselbe Reihenfolge, dieselben Szenen und Untertiteltexte wie im Export. Noch nicht gleich: Schriftgestaltung, Überblendungen, Lautheit und der genaue Zoom.';

/** The first ones tell what was decided for the user, such as a crop. */
const HINWEISE = 3;

/**
 * Whether a card is chosen, active or next is decided by the parent, since these depend on the
 * other cards too.
 */
interface AdProps {
  eintrag: AdsPlan;
  nummer: number;
  gewaehlt: boolean;
  aktiv: boolean;
  /** To export it is what one wants next. */
  alsNaechstes: boolean;
  exportLaeuft: boolean;
  anklicken: () => void;
  markieren: () => void;
  inSchnitt: () => void;
  exportieren: () => void;
  /**
   * Handed on to the preview as its time callback; the value is in seconds of the ad, not of the
   * recording.
   */
  zeitMelden: (zeit: number) => void;
}

/** When the poster shows an ad: after its first words, if it lasts. */
const posterzeit = ({ dauer }: Kettenstueck) => Math.min(1, dauer / 2);

/** A frame of the ad's first piece. */
function usePoster(erstes: Kettenstueck | undefined): string | null {
  // Without a first piece or without its asset the path is undefined, and the effect below then
  // leaves the poster empty.
  const pfad = useEditor(({ project }) => project.assets[erstes?.assetId ?? '']?.path);
  // Time within the recording, not within the ad. A piece from 12 s that lasts 3 s gives 12 +
  // min(1, 1.5) = 13; one of 0.8 s gives 12.4. The lower bound of 0.05 only matters for very short
  // pieces at the start of a recording.
  const zeit = erstes && Math.max(0.05, erstes.von + posterzeit(erstes));
  const [poster, setPoster] = useState<string | null>(null);
  useEffect(() => {
    // Belongs to this one run of the effect. A frame that arrives after path or time have changed,
    // or after the card is gone, is dropped instead of replacing the newer one.
    let gilt = true;
    // The old frame goes at once, so a changed ad doesn't show the picture of its former first
    // piece while the new one loads.
    setPoster(null);
    // Compared with undefined and not by truthiness, because the type allows a missing time while
    // a number is always meant as one.
    if (pfad && zeit !== undefined)
      void bildadresse({ path: pfad }, zeit, 480).then((bild) => gilt && setPoster(bild));
    return () => {
      gilt = false;
    };
  }, [pfad, zeit]);
  return poster;
}

/** One ad of the gallery, with a preview that plays. */
export function AdKarte(props: AdProps) {
  const { eintrag, nummer, gewaehlt, aktiv, exportLaeuft, zeitMelden } = props;
  const { plan, schnittplan } = eintrag;
  const imSchnitt = useEditor(({ project }) => Boolean(zeitachseDerAd(project, eintrag)));
  const veraltet = useEditor(({ project }) => aenderungstext(anzeigeVeraendert(eintrag, project.assets)));
  const { kette, seiten, lage } = useAnzeigenfilm(schnittplan);
  // Undefined for an empty chain; then there is no poster either.
  const [erstes] = kette.stuecke;
  const poster = usePoster(erstes);
  const vorschau = useVorschau(kette, zeitMelden);
  const { laeuft, zeit } = vorschau;
  const text = laeuft ? ketteUntertitelBei(kette, zeit) : '';
  // Takes the first piece that ends after the current time, which relies on the pieces lying in
  // order. With pieces from 0 to 4 and 4 to 7, second 4 already belongs to the second one. Past
  // the end nothing is found and the video gets no style.
  const stueck = kette.stuecke.find(({ start, dauer }) => zeit < start + dauer);
  // Null hides the second video, which lies over the main one and is muted, so the speech goes on
  // under a scene.
  const szene = laeuft ? ketteSzeneBei(kette, zeit) : null;
  // The progress bar divides by at least 0.1, so an empty chain can't divide by zero; 3 of 12
  // seconds give a width of 25 %.
  return (
    // biome-ignore lint/a11y/useKeyWithClickEvents: its buttons do the same by key
    <article
      className={styles.karte}
      style={{ '--seiten': seiten }}
      data-tabhalt
      data-aktiv={aktiv || undefined}
      onClick={props.anklicken}
    >
      <div className={styles.film}>
        {poster && !laeuft && erstes && <img src={poster} alt="" style={lage(erstes, posterzeit(erstes))} />}
        <video ref={vorschau.haupt} hidden={!laeuft} playsInline style={stueck && lage(stueck, zeit)}>
          <track kind="captions" />
        </video>
        <video
          ref={vorschau.szene}
          hidden={!szene}
          muted
          playsInline
          style={szene ? lage(szene, zeit) : undefined}
        />
        {text && <span className={styles.untertitel}>{text}</span>}
        <Haken
          className={styles.wahl}
          an={gewaehlt}
          setze={props.markieren}
          name={`Anzeige ${nummer} auswählen`}
        />
        <IconKnopf
          className={styles.abspielen}
          art="normal"
          icon={laeuft ? Pause : Play}
          tipp={laeuft ? 'Anhalten' : 'Abspielen'}
          onClick={vorschau.umschalten}
        />
        <span className={styles.dauer}>{kurzeZahl(kette.gesamt)} s</span>
        {laeuft && (
          <span
            className={styles.verlauf}
            style={{ width: `${(100 * zeit) / Math.max(0.1, kette.gesamt)}%` }}
          />
        )}
      </div>
      <strong>
        {nummer}. {plan.ansatz}
      </strong>
      <div className={styles.knoepfe}>
        <Knopf
          art={props.alsNaechstes ? 'haupt' : 'normal'}
          groesse="klein"
          disabled={exportLaeuft}
          tipp={imSchnitt ? 'So, wie die Anzeige im Schnitt steht' : undefined}
          onClick={props.exportieren}
        >
          {exportLaeuft ? 'Export läuft…' : 'Exportieren'}
        </Knopf>
        <Knopf groesse="klein" onClick={props.inSchnitt}>
          Im Schnitt bearbeiten
        </Knopf>
      </div>
      {veraltet && (
        <Hinweis art="warnung">
          {veraltet}. Schnitte und Untertitel sind noch die alten.{' '}
          <Knopf groesse="klein" onClick={() => neuRechnen([eintrag])}>
            Neu rechnen
          </Knopf>
        </Hinweis>
      )}
      {plan.verwandtText && <span className={styles.leise}>{plan.verwandtText}</span>}
      <p data-tipp={VORSCHAUNOTIZ}>{plan.erklaerung}</p>
      {plan.warnungen.slice(0, HINWEISE).map((warnung) => (
        <Hinweis key={warnung} art="warnung">
          {warnung}
        </Hinweis>
      ))}
    </article>
  );
}
