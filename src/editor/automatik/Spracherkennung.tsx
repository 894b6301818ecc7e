/*
 * Shows the form from which recognition is started, together with its progress, its error and a
 * summary of what will be worked on. It keeps no settings itself: values come from wahl, changes
 * go back through setze, and the run is seen through bild. Before the start it works out which
 * existing subtitles lie where the clips are heard, so that the user learns beforehand what may be
 * replaced. Without clips an empty state takes the place of the form.
 */
import { AudioLines } from 'lucide-react';
import { useId } from 'react';
import type { Clip, Projekt } from '../../lib/projekt/typen.ts';
import type { Zeilenwahl } from '../../lib/sprache/hoeren.ts';
import { sprachListe } from '../../lib/sprache/sprachliste.ts';
import { clipDauer } from '../../lib/tempo/dauer.ts';
import { hoerzeiten, redestuecke } from '../../lib/untertitel/gesprochen.ts';
import { inZeiten, sichtbareUntertitel } from '../../lib/untertitel/sprachen.ts';
import { sperrgrund } from '../../lib/zeitachse/sperre.ts';
import { dauerSek } from '../../lib/zeitachse/zeittext.ts';
import { Auswahl } from '../../ui/Auswahl.tsx';
import { Feldzeile } from '../../ui/Feldzeile.tsx';
import { Hinweis } from '../../ui/Hinweis.tsx';
import { Knopf } from '../../ui/Knopf.tsx';
import { Leerzustand } from '../../ui/Leerzustand.tsx';
import { Schieberegler } from '../../ui/Schieberegler.tsx';
import { Segmente } from '../../ui/Segmente.tsx';
import { Laufanzeige, Lauffehler } from '../ansicht/Laufanzeige.tsx';
import type { Laufbild } from '../lauf/lauf.ts';
import styles from './Spracherkennung.module.css';

/**
 * The as const keeps the two values as literal types; as plain strings they would be too wide to
 * tell the choices apart.
 */
const GUETEN = [
  { wert: 'schnell', text: 'Schnell' },
  { wert: 'genau', text: 'Genau' },
] as const;

interface SpracherkennungProps {
  projekt: Projekt;
  /** Whose speech is written down. */
  clips: readonly Clip[];
  /**
   * Complete, whereas setze takes any part of it. The caller merges the two.
   */
  wahl: Required<Zeilenwahl>;
  setze: (felder: Partial<Zeilenwahl>) => void;
  bild: Laufbild;
  /**
   * Takes no arguments: the caller already holds the clips and the choice and passes them on
   * itself.
   */
  erkennen: () => void;
}

/** How speech is recognised, and how far that is. */
export function Spracherkennung({ projekt, clips, wahl, setze, bild, erkennen }: SpracherkennungProps) {
  // Has to stay above the early return below, because React needs the same hooks in the same order
  // on each render. The id ties the labels to their fields.
  const id = useId();
  const [erster] = clips;
  if (!erster)
    return (
      <Leerzustand
        icon={AudioLines}
        titel="Kein Clip mit Ton"
        text="Leg erst ein Video mit Sprache auf die Timeline."
      />
    );

  const laeuft = bild.phase === 'laeuft';
  // Narrowed down in steps: from the clips to their stretches of speech, from those to the times
  // at which they are heard, and then to the visible subtitles within these times. Subtitles
  // elsewhere on the timeline are not counted.
  const alte = inZeiten(sichtbareUntertitel(projekt), hoerzeiten(redestuecke(clips), clips));
  // The first reason found among those subtitles; empty ones are passed over. It appears as a
  // warning and leaves the button usable.
  const sperre = alte.map((clip) => sperrgrund(projekt.tracks, clip)).find(Boolean);
  // A single clip is named after its asset, so its assetId has to lead to an entry in the project.
  // Several are just counted.
  const was = clips.length === 1 ? `Clip: ${projekt.assets[erster.assetId!]!.name}` : `${clips.length} Clips`;
  // The sum of the clip lengths, not the span on the timeline: two clips of 5 s that lie over each
  // other count as 10 s.
  const dauer = clips.reduce((summe, clip) => summe + clipDauer(clip), 0);
  return (
    <div className={styles.form}>
      <Knopf
        art="haupt"
        groesse="gross"
        icon={AudioLines}
        className={styles.haupt}
        disabled={laeuft}
        onClick={erkennen}
      >
        Auto-Captions generieren
      </Knopf>
      {laeuft && <Laufanzeige bild={bild} />}
      {bild.phase === 'fehler' && <Lauffehler text={bild.fehler} />}
      <Feldzeile name="Sprache wählen" fuer={`${id}-sprache`} oben>
        <Auswahl
          id={`${id}-sprache`}
          className={styles.feld}
          werte={sprachListe.map((sprache) => ({ wert: sprache.id, text: sprache.name }))}
          wert={wahl.sprache as (typeof sprachListe)[number]['id']}
          setze={(sprache) => setze({ sprache })}
          aus={laeuft}
        />
      </Feldzeile>
      <Feldzeile name="Genauigkeit" oben>
        <Segmente
          name="Genauigkeit"
          werte={GUETEN}
          wert={wahl.guete}
          setze={(guete) => setze({ guete })}
          aus={laeuft}
          breit
        />
      </Feldzeile>
      <Feldzeile name={`Zeichen je Zeile · ${wahl.maxZeichen}`} fuer={`${id}-zeichen`} oben>
        <Schieberegler
          id={`${id}-zeichen`}
          className={styles.feld}
          min={20}
          max={70}
          step={1}
          value={wahl.maxZeichen}
          disabled={laeuft}
          onChange={({ target }) => setze({ maxZeichen: Number(target.value) })}
        />
      </Feldzeile>
      <Hinweis>
        {was} · {dauerSek(dauer)}. Läuft auf deinem Rechner, ohne Konto.
        {alte.length > 0 &&
          ` Die vorhandenen Untertitel (${alte.length}) werden ersetzt, wenn sie in derselben Sprache sind.`}
      </Hinweis>
      {sperre && <Hinweis art="warnung">{sperre}</Hinweis>}
    </div>
  );
}
