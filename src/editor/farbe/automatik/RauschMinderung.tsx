/*
 * Sets the noise reduction of a clip and renders a pair of test pictures on demand. Slider values
 * go into the clip's `bildRauschen`; the filter list derived from them is both displayed and used
 * by `pruefen`. That function asks the `velmo` bridge for the same moment twice, once with neutral
 * and once with real filters, and keeps the pair in local state.
 */
import { useState } from 'react';
import { velmo } from '../../../bruecke/zugang.ts';
import { begrenzt } from '../../../lib/begrenzt.ts';
import { clipZeit } from '../../../lib/farbe/farbziel.ts';
import {
  type Bildrauschen,
  entrauschenAktiv,
  entrauschenFilter,
  entrauschenText,
  entrauschenWerte,
  RAUSCH_FELDER,
  RAUSCHEN_STANDARD,
} from '../../../lib/farbe/rauschen.ts';
import type { Clip, Medium } from '../../../lib/projekt/typen.ts';
import { quellZeitBei } from '../../../lib/tempo/zeiten.ts';
import { Hinweis } from '../../../ui/Hinweis.tsx';
import { Klappe } from '../../../ui/Klappe.tsx';
import { Knopf } from '../../../ui/Knopf.tsx';
import { ReglerZeile } from '../../../ui/ReglerZeile.tsx';
import { PROZENT } from '../../regler/formen.ts';
import { editorStore } from '../../store/store.ts';
import { useEditor } from '../../store/useEditor.ts';
import { useFarbziel } from '../useFarbziel.ts';
import styles from './FarbWerkzeuge.module.css';

/** Makes a clip's picture less noisy. */
export function RauschMinderung() {
  const clip = useFarbziel()?.clip;
  const medium = useEditor(({ project }) => project.assets[clip?.assetId ?? '']);
  // The key remounts `Minderung` for each clip, so test pictures, error and running state don't
  // carry over to the next one. Audio and clips without a known medium get no panel.
  return clip && medium && medium.kind !== 'audio' ? (
    <Minderung key={clip.id} clip={clip} medium={medium} />
  ) : null;
}

/**
 * Goes into both requests, so the two pictures are comparable in size.
 */
const BREITE = 480;
/** Goes through the denoiser without being changed. */
const OHNE = 'hqdn3d=0:0:0:0';

interface Pruefbild {
  /** What it shows: file, second and filters. */
  name: string;
  /**
   * This and `mit` are used directly as the `src` of an image.
   */
  ohne: string;
  mit: string;
}

function Minderung({ clip, medium }: { clip: Clip; medium: Medium }) {
  const [laeuft, setLaeuft] = useState(false);
  const [bild, setBild] = useState<Pruefbild | null>(null);
  const [fehler, setFehler] = useState('');
  const werte = entrauschenWerte(clip.bildRauschen);
  const aktiv = entrauschenAktiv(werte);
  const filter = entrauschenFilter(werte);

  // Writes the complete set of values with the changed field on top, so moving one slider keeps
  // the others.
  const setze = (felder: Partial<Bildrauschen>) =>
    editorStore.getState().patchClip(clip.id, { bildRauschen: { ...werte, ...felder } });

  async function pruefen() {
    // The proxy is preferred when the medium has one.
    const pfad = medium.proxy ?? medium.path;
    // The playhead is read at the click, turned into clip time and then into source time. It is
    // then limited to the clip's section, ending 0.05 s before `out`: with `in` 2 and `out` 10, a
    // position of 12 becomes 9.95. The inner `Math.max` keeps the upper limit from falling below
    // `in` in very short clips.
    const stelle = quellZeitBei(clip, clipZeit(clip, editorStore.getState().playhead));
    // A photo has one picture, whenever it is shown.
    const zeit = medium.kind === 'image' ? 0 : begrenzt(stelle, clip.in, Math.max(clip.in, clip.out - 0.05));
    // Identifies the pair by file, time and filters. The time is rounded to hundredths, so 3.141
    // and 3.139 both give 3.14 and count as the same picture. A repeat returns before the running
    // state is set.
    const name = [pfad, zeit.toFixed(2), ...filter].join('|');
    if (name === bild?.name) return;
    setLaeuft(true);
    setFehler('');
    // Without the bridge this yields undefined instead of throwing, which ends in the message for
    // a missing picture below.
    const rechnen = (liste: string[]) => velmo?.filterBild(pfad, zeit, BREITE, liste);
    try {
      // Both requests run side by side, and the pair is kept only if both deliver. If one rejects,
      // the `catch` takes over.
      const [ohne, mit] = await Promise.all([rechnen([OHNE]), rechnen(filter)]);
      setBild(ohne && mit ? { name, ohne, mit } : null);
      if (!ohne || !mit) setFehler('Das Prüfbild ließ sich nicht rechnen.');
    } catch (grund) {
      // Removes the previous pair, so that it doesn't stand beside the error as if it belonged to
      // this attempt.
      setBild(null);
      setFehler(`Das Prüfbild ließ sich nicht rechnen: ${grund instanceof Error ? grund.message : grund}`);
    }
    // Reached after success and failure alike, since the `catch` doesn't rethrow; otherwise the
    // button would stay locked.
    setLaeuft(false);
  }

  const wort = laeuft
    ? 'Prüfbild wird gerechnet…'
    : aktiv
      ? 'Prüfbild rechnen'
      : 'Erst eine Minderung einstellen';

  return (
    <Klappe titel="Rauschminderung" kurz={aktiv ? 'an' : undefined}>
      <Hinweis>
        Läuft beim Export, <b>vor</b> der Farbkorrektur — sonst würde die Korrektur das Rauschen erst anheben.
        Die große Vorschau zeigt sie nicht; zum Beurteilen gibt es unten ein echtes Prüfbild aus derselben
        Rechnung.
      </Hinweis>
      {RAUSCH_FELDER.map(({ id, name, hilfe }) => (
        <div key={id} data-tipp={hilfe}>
          <ReglerZeile
            name={name}
            wert={werte[id]}
            min={0}
            max={1}
            schritt={0.01}
            form={PROZENT}
            standard={RAUSCHEN_STANDARD[id]}
            setze={(wert) => setze({ [id]: wert })}
          />
          <Hinweis>{hilfe}</Hinweis>
        </div>
      ))}
      <p className={styles.befund}>{entrauschenText(werte)}</p>
      {aktiv && <code className={styles.filter}>{filter.join(', ')}</code>}
      <Knopf className={styles.ganz} disabled={!aktiv || laeuft} onClick={pruefen}>
        {wort}
      </Knopf>
      {fehler && <Hinweis art="warnung">{fehler}</Hinweis>}
      {bild && (
        <>
          <div className={styles.pruefbilder}>
            <Bild bild={bild.ohne} alt="ohne Minderung" wort="ohne" />
            <Bild bild={bild.mit} alt="mit Minderung" wort="mit" />
          </div>
          <Hinweis>
            Beide Bilder stammen aus demselben FFmpeg-Lauf, den auch der Export macht — nicht aus einer
            Nachbildung im Fenster.
          </Hinweis>
        </>
      )}
    </Klappe>
  );
}

function Bild({ bild, alt, wort }: { bild: string; alt: string; wort: string }) {
  return (
    <figure>
      <img src={bild} alt={alt} />
      <figcaption>{wort}</figcaption>
    </figure>
  );
}
