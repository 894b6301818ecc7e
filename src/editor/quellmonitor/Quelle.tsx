/*
 * Shows one file with its header and lets the user insert it, for video and sound also just a
 * marked part. `useSpieler` owns the time: it reports the position on every frame while playing
 * and takes jumps back. The marks live here as `auswahl`; buttons and the global
 * `__velmoQuellmarke` set them from the current position, and the insert button hands them to
 * `auswahlEinfuegen`. A picture gets the image and the insert button alone.
 */
import { ChevronsLeft, ChevronsRight, Pause, Play, X } from 'lucide-react';
import { memo, useEffect, useState } from 'react';
import { fileUrl } from '../../lib/medien/adresse.ts';
import { anfangSetzen, einfuegeText, endeSetzen, istGanz } from '../../lib/medien/quellauswahl.ts';
import { grosseTonbalken } from '../../lib/medien/tonbalken.ts';
import type { Medium } from '../../lib/projekt/typen.ts';
import { zeitcodeText } from '../../lib/zeitachse/zeitcode.ts';
import { IconKnopf, Knopf } from '../../ui/Knopf.tsx';
import { PanelKopfzeile } from '../../ui/Panel.tsx';
import { Schieberegler } from '../../ui/Schieberegler.tsx';
import { Tonbild } from '../../ui/Tonbild.tsx';
import { useEditor } from '../store/useEditor.ts';
import { auswahlEinfuegen } from './einfuegen.ts';
import styles from './QuellMonitor.module.css';
import { useSpieler } from './useSpieler.ts';

/** Frames that one press of a step button moves. */
const BILDER = 10;

/** The shown file with its marks. A picture has neither a time nor parts. */
export function Quelle({ medium }: { medium: Medium }) {
  const setSource = useEditor((stand) => stand.setSource);
  const [auswahl, setAuswahl] = useState({ von: 0, bis: medium.duration });
  // Never 0, since `anteil` divides by it and the slider needs a range.
  const laenge = medium.duration || 0.01;
  // `springen` clamps to 0..laenge, so the step buttons may ask for times outside: at 25 fps,
  // going back from 0.2 s asks for -0.2 and lands on 0.
  const { video, position, laeuft, umschalten, springen } = useSpieler(laenge);
  const fps = medium.fps || 30;
  // Seconds, not frames: 10 frames at 25 fps are 0.4 s. Without a known rate, 30 fps gives about
  // 0.33 s.
  const schritt = BILDER / fps;
  const ganz = istGanz(auswahl, laenge);
  // Turns a time into a place on the track: with a length of 8 s, marks at 2 and 5 give left 25%
  // and width 37.5%.
  const anteil = (zeit: number) => `${(zeit / laenge) * 100}%`;

  // `position` is the one of this render, while the marks come in through the updater, so two
  // quick presses build on each other instead of on an outdated pair.
  const anfang = () => setAuswahl((alt) => anfangSetzen(alt, position));
  const ende = () => setAuswahl((alt) => endeSetzen(alt, position));
  // Has no dependency list on purpose of freshness: `anfang` and `ende` close over the position,
  // so the global must be set again after every render. Set once at mount, it would mark at 0 for
  // good. The cleanup takes it away when the file leaves the screen, so that no call reaches a
  // player that is gone.
  useEffect(() => {
    window.__velmoQuellmarke = (seite) => (seite === 'anfang' ? anfang() : ende());
    return () => {
      window.__velmoQuellmarke = undefined;
    };
  });

  // Built once and placed in both branches below, so pictures and played files insert through the
  // same call.
  const einfuegen = (
    <Knopf art="haupt" className={styles.einfuegen} onClick={() => auswahlEinfuegen(medium, auswahl)}>
      {einfuegeText(medium.kind, auswahl, laenge)}
    </Knopf>
  );
  // Sound runs through the `<video>` element too, with its waveform drawn beside it. A proxy,
  // where there is one, is played in place of the file itself.
  return (
    <>
      <PanelKopfzeile titel={<span data-tipp={medium.path}>{medium.name}</span>}>
        <IconKnopf icon={X} tipp="Quellmonitor schließen" onClick={() => setSource(null)} />
      </PanelKopfzeile>
      {medium.kind === 'image' ? (
        <>
          <div className={styles.bild}>
            <img src={fileUrl(medium.path)} alt={medium.name} />
          </div>
          <div className={styles.leiste}>{einfuegen}</div>
        </>
      ) : (
        <>
          <div className={styles.bild}>
            {medium.kind === 'audio' && <Welle peaks={medium.peaks} />}
            <video {...video} src={fileUrl(medium.proxy ?? medium.path)} />
          </div>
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
              step={0.01}
              value={position}
              onChange={({ target }) => springen(Number(target.value))}
            />
          </div>
          <div className={styles.leiste}>
            <span className={styles.zeit}>
              {zeitcodeText(position, fps)} <span>/ {zeitcodeText(laenge, fps)}</span>
            </span>
            <span className={styles.knoepfe}>
              <IconKnopf
                icon={ChevronsLeft}
                tipp="10 Bilder zurück"
                onClick={() => springen(position - schritt)}
              />
              <IconKnopf icon={laeuft ? Pause : Play} tipp="Abspielen" onClick={umschalten} />
              <IconKnopf
                icon={ChevronsRight}
                tipp="10 Bilder vor"
                onClick={() => springen(position + schritt)}
              />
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
            {einfuegen}
          </div>
        </>
      )}
    </>
  );
}

/** Stands still while the position under it moves with every frame. */
const Welle = memo(function Welle({ peaks }: Pick<Medium, 'peaks'>) {
  // `memo` compares `peaks` by reference, so the bars are computed again just when a different
  // array comes in. Passing the whole file instead would redraw them whenever its object is
  // replaced.
  return <Tonbild balken={grosseTonbalken(peaks)} className={styles.welle} />;
});
