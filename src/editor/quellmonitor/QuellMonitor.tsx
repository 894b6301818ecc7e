import { ChevronsLeft, ChevronsRight, MonitorPlay, Pause, Play, X } from 'lucide-react';
import { type RefObject, useEffect, useRef, useState } from 'react';
import { fileUrl } from '../../lib/medien/adresse.ts';
import { anfangSetzen, endeSetzen } from '../../lib/medien/quellauswahl.ts';
import type { Medium } from '../../lib/projekt/typen.ts';
import { zeitcodeText } from '../../lib/zeitachse/zeitcode.ts';
import { IconKnopf, Knopf } from '../../ui/Knopf.tsx';
import { Leerzustand } from '../../ui/Leerzustand.tsx';
import { Panel, PanelKopfzeile } from '../../ui/Panel.tsx';
import { Schieberegler } from '../../ui/Schieberegler.tsx';
import { useEditor } from '../store/useEditor.ts';
import { auswahlEinfuegen } from './einfuegen.ts';
import styles from './QuellMonitor.module.css';

const quellmedium = ({
  sourceAssetId,
  project,
}: {
  sourceAssetId: string | null;
  project: { assets: Record<string, Medium> };
}) => (sourceAssetId ? project.assets[sourceAssetId] : undefined);

/** Plays one file by itself, so that the user can mark a part of it and insert just that. */
export function QuellMonitor() {
  const medium = useEditor(quellmedium);
  // Marks and position belong to one file of one length.
  if (medium) return <Quelle key={`${medium.id}|${medium.duration}`} medium={medium} />;
  return (
    <Panel className={styles.quelle} aria-label="Quellmonitor">
      <Leerzustand
        icon={MonitorPlay}
        titel="Noch keine Datei gewählt"
        text="Klick im Medien-Pool auf eine Datei, um sie hier anzusehen und einen Teil davon einzufügen."
      />
    </Panel>
  );
}

const BILDER = 10;

function Quelle({ medium }: { medium: Medium }) {
  const laenge = medium.duration || 0.01;
  const fps = medium.fps || 30;
  const spieler = useRef<HTMLVideoElement>(null);
  const [position, setPosition] = useState(0);
  const [laeuft, setLaeuft] = useState(false);
  const [auswahl, setAuswahl] = useState({ von: 0, bis: medium.duration });
  const setSource = useEditor((stand) => stand.setSource);
  useSpielzeit(spieler, laeuft, setPosition);

  const umschalten = () => {
    const video = spieler.current;
    if (video?.paused) void video.play().catch(() => {});
    else video?.pause();
  };
  const springen = (zeit: number) => {
    if (!spieler.current) return;
    spieler.current.currentTime = Math.min(laenge, Math.max(0, zeit));
    setPosition(spieler.current.currentTime);
  };

  const dauer = Math.max(0, auswahl.bis - auswahl.von);
  const ganz = dauer >= laenge - 0.05;
  return (
    <Panel className={styles.quelle} aria-label="Quellmonitor">
      <PanelKopfzeile titel={<span data-tipp={medium.path}>{medium.name}</span>}>
        <IconKnopf icon={X} tipp="Quellmonitor schließen" onClick={() => setSource(null)} />
      </PanelKopfzeile>
      <div className={styles.bild}>
        {medium.kind === 'image' ? (
          <img src={fileUrl(medium.path)} alt={medium.name} />
        ) : (
          // biome-ignore lint/a11y/useMediaCaption: the user's own recording has no captions yet
          <video
            ref={spieler}
            src={fileUrl(medium.proxy ?? medium.path)}
            playsInline
            preload="auto"
            onClick={umschalten}
            onPlay={() => setLaeuft(true)}
            onPause={() => setLaeuft(false)}
            onEnded={() => setLaeuft(false)}
          />
        )}
      </div>
      {medium.kind !== 'image' && (
        <div className={styles.spur}>
          <span
            className={styles.auswahl}
            style={{ left: `${(auswahl.von / laenge) * 100}%`, width: `${(dauer / laenge) * 100}%` }}
          />
          <Schieberegler
            aria-label="Stelle in der Datei"
            min={0}
            max={laenge}
            step={0.01}
            value={position}
            onChange={({ target }) => springen(Number(target.value))}
          />
        </div>
      )}
      <div className={styles.leiste}>
        {medium.kind !== 'image' && (
          <>
            <span className={styles.zeit}>
              {zeitcodeText(position, fps)} <span>/ {zeitcodeText(laenge, fps)}</span>
            </span>
            <span className={styles.knoepfe}>
              <IconKnopf
                icon={ChevronsLeft}
                tipp="10 Bilder zurück"
                onClick={() => springen(position - BILDER / fps)}
              />
              <IconKnopf icon={laeuft ? Pause : Play} tipp="Abspielen" onClick={umschalten} />
              <IconKnopf
                icon={ChevronsRight}
                tipp="10 Bilder vor"
                onClick={() => springen(position + BILDER / fps)}
              />
            </span>
            <span className={styles.knoepfe}>
              <Knopf
                tipp="Anfang hier setzen (I)"
                onClick={() => setAuswahl((alt) => anfangSetzen(alt, position))}
              >
                I
              </Knopf>
              <Knopf
                tipp="Ende hier setzen (O)"
                onClick={() => setAuswahl((alt) => endeSetzen(alt, position))}
              >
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
          </>
        )}
        <Knopf art="haupt" className={styles.einfuegen} onClick={() => auswahlEinfuegen(medium, auswahl)}>
          {ganz ? 'Ganzes Video einfügen' : `Auswahl einfügen · ${dauer.toFixed(1)} s`}
        </Knopf>
      </div>
    </Panel>
  );
}

/** Follows the player frame by frame while it runs, and whenever it has jumped. */
function useSpielzeit(
  spieler: RefObject<HTMLVideoElement | null>,
  laeuft: boolean,
  melden: (zeit: number) => void,
): void {
  useEffect(() => {
    const video = spieler.current;
    if (!video) return;
    let bild = 0;
    const lesen = () => {
      melden(video.currentTime);
      if (laeuft) bild = requestAnimationFrame(lesen);
    };
    lesen();
    return () => cancelAnimationFrame(bild);
  }, [spieler, laeuft, melden]);
}
