/*
 * Draws one video or picture of the library as a tile with its measures, alpha mark and possible
 * duplicate mark. The plus button and a double click both bring it into the project through
 * inDenPool, while dragging goes through dateiZiehen. The chroma state belongs to the parent list;
 * the tile only reports a change. Miniatur handles a thumbnail that no longer loads.
 */
import { Plus } from 'lucide-react';
import { useState } from 'react';
import { velmo } from '../../../bruecke/zugang.ts';
import type { Bibliothekseintrag } from '../../../lib/bibliothek/typen.ts';
import { fileUrl } from '../../../lib/medien/adresse.ts';
import { dauerText, groesseText } from '../../../lib/medien/text.ts';
import { Bildkachel } from '../../../ui/Bildkachel.tsx';
import { klassen } from '../../../ui/klassen.ts';
import { Doppelmarke } from './Doppelmarke.tsx';
import { dateiZiehen, inDenPool } from './holen.ts';
import styles from './Medienkachel.module.css';

const CHROMA_TIPP =
  'Chroma-Vorschau ein- und ausschalten. Nur eine Vorschau – an der Datei ändert sich nichts.';

interface MedienkachelProps {
  eintrag: Bibliothekseintrag;
  /** Whether the picture is shown without its green; undefined where there is none. */
  chroma?: boolean | undefined;
  /**
   * Gets the file's path to switch the preview on and null to switch it off.
   */
  setzeChroma: (pfad: string | null) => void;
}

/** A video or picture of the library, to bring into the project or to drag onto the timeline. */
export function Medienkachel({ eintrag, chroma, setzeChroma }: MedienkachelProps) {
  const { pfad, name, art, breite, hoehe, dauer, bytes, alpha } = eintrag;
  // Parts that do not apply become false and are filtered out before joining, so no stray
  // separator appears. A 1920 by 1080 picture gives "1920×1080"; a video of known length adds its
  // duration; a width of 0 leaves the size out.
  const masse = [breite > 0 && `${breite}×${hoehe}`, art === 'video' && dauer > 0 && dauerText(dauer)]
    .filter(Boolean)
    .join(' · ');

  return (
    <div className={styles.rahmen} data-bibliotheksdatei={pfad}>
      <Bildkachel
        name={name}
        tipp={pfad}
        className={styles.kachel}
        marke={<Doppelmarke eintrag={eintrag} />}
        knopf={{
          icon: Plus,
          tipp: 'In den Medien-Pool dieses Projekts holen',
          tun: () => void inDenPool(eintrag),
        }}
        draggable
        onDragStart={(zug) => dateiZiehen(zug, eintrag)}
        onDoubleClick={() => inDenPool(eintrag)}
      >
        <span className={klassen(styles.bild, alpha && styles.durchsichtig)}>
          <Miniatur eintrag={eintrag} chroma={chroma === true} />
          {alpha && (
            <span className={styles.alpha} data-tipp="Diese Datei hat einen Alphakanal">
              α
            </span>
          )}
        </span>
      </Bildkachel>
      <span className={styles.masse} data-tipp={[masse, groesseText(bytes)].filter(Boolean).join(' · ')}>
        {masse}
      </span>
      {chroma !== undefined && (
        <button
          type="button"
          className={styles.chroma}
          aria-pressed={chroma}
          data-tipp={CHROMA_TIPP}
          onClick={() => setzeChroma(chroma ? null : pfad)}
        >
          {chroma ? 'Original' : 'Chroma'}
        </button>
      )}
    </div>
  );
}

/** The picture of a file. One that the cache has lost is made anew when somebody wants to see it. */
function Miniatur({
  eintrag: { pfad, thumb, art },
  chroma,
}: {
  eintrag: Bibliothekseintrag;
  chroma: boolean;
}) {
  // Has three states: undefined while the stored thumbnail is still in use, a string once a new
  // one was made, and null when that failed.
  const [ersatz, setErsatz] = useState<string | null>();
  const bild = ersatz === undefined ? thumb : ersatz;
  // Without any picture, from the start or after a failed replacement, a word for the kind of file
  // takes its place.
  if (!bild) return <span className={styles.wort}>{art === 'image' ? 'Bild' : 'Video'}</span>;
  return (
    <img
      // Another element, since the new picture may have the same address.
      key={ersatz}
      className={klassen(styles.foto, chroma && styles.ohneGruen)}
      src={fileUrl(bild)}
      alt=""
      loading="lazy"
      decoding="async"
      draggable={false}
      onError={async () => {
        // A new picture is asked for only once. If the replacement fails to load as well, `ersatz`
        // is already set, so this gives null and the word appears instead of an endless chain of
        // attempts.
        const neues = ersatz === undefined ? await velmo?.bibMiniatur(pfad).catch(() => null) : null;
        setErsatz(neues ?? null);
      }}
    />
  );
}
