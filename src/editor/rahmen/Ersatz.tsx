import { TriangleAlert } from 'lucide-react';
import { Knopf } from '../../ui/Knopf.tsx';
import { Leerzustand } from '../../ui/Leerzustand.tsx';
import { type Fenstersteuerung, Titelleiste } from '../../ui/Titelleiste.tsx';
import { dialogZeigen } from '../dialoge.ts';
import styles from './Ersatz.module.css';

/** Stands in the place of a work area that has failed: the project and the way out stay. */
export function Bereichsersatz({ nochmal }: { nochmal: () => void }) {
  return (
    <Leerzustand
      icon={TriangleAlert}
      titel="Dieser Bereich ist hängen geblieben."
      text="Dein Projekt ist noch da und wird weiter gespeichert. Die anderen Bereiche oben funktionieren."
    >
      <Knopf art="haupt" onClick={nochmal}>
        Noch einmal versuchen
      </Knopf>
      <Knopf onClick={() => dialogZeigen('bericht')}>Bericht senden…</Knopf>
    </Leerzustand>
  );
}

/** Stands in the place of a bar that has failed; the keys still do what it did. */
export function Leistenersatz({ nochmal }: { nochmal: () => void }) {
  return (
    <div className={styles.leiste} role="status">
      Diese Leiste ist hängen geblieben.
      <Knopf groesse="klein" onClick={nochmal}>
        Noch einmal versuchen
      </Knopf>
    </div>
  );
}

/** Stands in the place of all that the window shows. */
export function Fensterersatz({ fenster = null }: { fenster?: Fenstersteuerung | null }) {
  return (
    <div className={styles.fenster}>
      <Titelleiste fenster={fenster} />
      <Leerzustand
        icon={TriangleAlert}
        titel="Velmo ist hängen geblieben."
        text="Dein Projekt ist noch da. Lade Velmo neu und mach dort weiter, wo du warst."
      >
        <Knopf art="haupt" onClick={() => location.reload()}>
          Velmo neu laden
        </Knopf>
      </Leerzustand>
    </div>
  );
}
