/*
 * Plays a video or sound and keeps the marks of the part to insert. The position comes from
 * `useSpieler` and feeds the time display, the slider and both mark setters. The marks leave this
 * component by two ways: as a prop to `Einfuegeknopf`, and through `quellmarkenStore` for readers
 * elsewhere. Two effects keep the outside in step and withdraw what they published when the player
 * goes.
 */
import { ChevronsLeft, ChevronsRight } from 'lucide-react';
import { memo, useEffect, useState } from 'react';
import { eingangsFilter } from '../../lib/farbe/eingang.ts';
import { anfangSetzen, endeSetzen, istGanz, quelllaenge } from '../../lib/medien/quellauswahl.ts';
import type { Medium } from '../../lib/projekt/typen.ts';
import { grosseTonbalken } from '../../lib/zeitachse/tonbalken.ts';
import { zeitcodeText } from '../../lib/zeitachse/zeitcode.ts';
import { Abspielknopf } from '../../ui/Abspielknopf.tsx';
import { IconKnopf, Knopf } from '../../ui/Knopf.tsx';
import { Schieberegler } from '../../ui/Schieberegler.tsx';
import { Tonbild } from '../../ui/Tonbild.tsx';
import { tastengruppe } from '../../ui/tabhalt.ts';
import { quellmarkenStore } from '../ansicht/quelle.ts';
import { useSpieler } from '../ansicht/useSpieler.ts';
import { Einfuegeknopf } from './Einfuegeknopf.tsx';
import styles from './QuellMonitor.module.css';

/** Frames that one press of a step button moves. */
const BILDER = 10;

/** Plays a video or a sound and marks a part of it. */
export function Quellspieler({ medium }: { medium: Medium }) {
  // Read at mount only. `QuellMonitor` puts id and duration into the key, so another file or a
  // changed length mounts anew and starts with everything marked.
  const [auswahl, setAuswahl] = useState({ von: 0, bis: medium.duration });
  const { video, stumm, position, laeuft, umschalten, springen } = useSpieler(medium);
  // Slider, percentages and the reset by "alles" all measure against this one length, so they
  // agree on where the end is.
  const laenge = quelllaenge(medium);
  const fps = medium.fps || 30;
  // In seconds: at 50 fps the 10 frames make 0.2 s; a missing or zero rate counts as 30 fps.
  const schritt = BILDER / fps;
  const ganz = istGanz(medium, auswahl);
  // Percent of the length, for start and width alike: marks 3 to 6 in a file of 12 s give left 25%
  // and width 25%.
  const anteil = (zeit: number) => `${(zeit / laenge) * 100}%`;

  const anfang = () => setAuswahl((alt) => anfangSetzen(alt, position));
  const ende = () => setAuswahl((alt) => endeSetzen(alt, position));
  // Runs after every render, because both setters hold the position of their own render. While
  // playing that means once per new position, and a mark set from outside falls where the display
  // stands.
  useEffect(() => {
    window.__velmoQuellmarke = (seite) => (seite === 'anfang' ? anfang() : ende());
    return () => {
      window.__velmoQuellmarke = undefined;
    };
  });

  // Unlike the effect above this one lists its dependencies, so a moving position doesn't write to
  // the store.
  useEffect(() => {
    // Null stands for "no part marked": marks 2 to 5 are published as they are, the whole file as
    // null.
    quellmarkenStore.setState({ teil: ganz ? null : auswahl });
    // Also runs before each new publication, so readers may see null for a moment between two
    // selections.
    return () => quellmarkenStore.setState({ teil: null });
  }, [auswahl, ganz]);

  // The slider moves by one frame, 0.04 s at 25 fps, the two arrow buttons by ten. The insert
  // button gets the same `auswahl` that the bar shows.
  return (
    <>
      <div className={styles.bild}>
        {medium.kind === 'audio' && <Welle peaks={medium.peaks} />}
        <video {...video} style={{ filter: eingangsFilter(medium.farbe) }} />
        {stumm && (
          <p className={styles.hinweis}>Dieses Format spielt hier, sobald seine Arbeitskopie fertig ist.</p>
        )}
      </div>
      <div className={styles.lauf}>
        <span className={styles.zeit}>
          {zeitcodeText(position, fps)} <span>/ {zeitcodeText(laenge, fps)}</span>
        </span>
        <div className={styles.spur} data-ganz={ganz || undefined}>
          <span className={styles.strecke}>
            <span
              className={styles.auswahl}
              style={{ left: anteil(auswahl.von), width: anteil(auswahl.bis - auswahl.von) }}
            />
          </span>
          <Schieberegler
            aria-label="Stelle in der Datei"
            className={styles.stelle}
            min={0}
            max={laenge}
            step={1 / fps}
            value={position}
            onChange={({ target }) => springen(Number(target.value))}
          />
        </div>
      </div>
      <div className={styles.leiste} {...tastengruppe('Datei abspielen und einfügen')}>
        <span className={styles.knoepfe}>
          <IconKnopf
            icon={ChevronsLeft}
            tipp="10 Bilder zurück"
            onClick={() => springen(position - schritt)}
          />
          <Abspielknopf laeuft={laeuft} tipp="Abspielen" onClick={umschalten} />
          <IconKnopf icon={ChevronsRight} tipp="10 Bilder vor" onClick={() => springen(position + schritt)} />
        </span>
        <span className={styles.knoepfe}>
          <Knopf tipp="Anfang hier setzen (I)" onClick={anfang}>
            I
          </Knopf>
          <Knopf tipp="Ende hier setzen (O)" onClick={ende}>
            O
          </Knopf>
          <Knopf
            art="still"
            tipp="Auswahl aufheben"
            disabled={ganz}
            onClick={() => setAuswahl({ von: 0, bis: laenge })}
          >
            alles
          </Knopf>
        </span>
        <Einfuegeknopf medium={medium} auswahl={auswahl} />
      </div>
    </>
  );
}

/** Stands still while the position under it moves with every frame. */
const Welle = memo(function Welle({ peaks }: Pick<Medium, 'peaks'>) {
  // Takes `peaks` alone, so marks and position, which redraw the parent, leave `memo` with an
  // equal prop and the bars aren't computed again.
  return <Tonbild balken={grosseTonbalken(peaks)} className={styles.welle} />;
});
