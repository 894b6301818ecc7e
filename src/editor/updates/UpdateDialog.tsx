/*
 * Shows how an update from a file stands and offers the actions that fit. The state lives in
 * dateiStore; the buttons call functions of datei.ts, which move its phase on, and the dialog
 * redraws from that. While an update is being applied, the buttons for choosing and closing are
 * gone; once it is done, only restarting now or later remains.
 */
import { useEffect } from 'react';
import { useStore } from 'zustand';
import { velmo } from '../../bruecke/zugang.ts';
import { artDerFassung, dateiauskunft } from '../../lib/updates/dateistand.ts';
import { Dialog } from '../../ui/Dialog.tsx';
import { Fortschrittsbalken } from '../../ui/Fortschrittsbalken.tsx';
import { Kasten } from '../../ui/Kasten.tsx';
import { Knopf } from '../../ui/Knopf.tsx';
import type { DialogProps } from '../dialoge.ts';
import { anzeigeFassung, titelMitProdukt } from '../programm/fassung.ts';
import { dateiEinspielen, dateiStore, dateiSuchen, dateiWaehlen, ordnerDurchsuchen } from './datei.ts';
import styles from './Updates.module.css';

/** Brings a new version into the program from a file on this computer. */
export default function UpdateDialog({ onClose }: DialogProps) {
  const { info, stand } = useStore(dateiStore);
  // void keeps the promise from being returned, since React takes an effect's return value for its
  // cleanup. The search replaces what an earlier visit left in the store, but dateiSuchen returns
  // at once during an installation, so reopening the dialog then still shows its progress.
  useEffect(() => void dateiSuchen(), []);

  const laeuft = stand.phase === 'laeuft';
  // Only some states carry a path. A found file has one, and a failed installation keeps it, so
  // the same file can be tried again. A failed search has none, nor has the state set when
  // applying begins, and that disables the main button.
  const pfad = 'pfad' in stand ? stand.pfad : undefined;
  return (
    <Dialog
      titel="Update"
      breite={620}
      fest={laeuft}
      onClose={onClose}
      fussLinks={
        !laeuft &&
        stand.phase !== 'fertig' && (
          <div className={styles.knoepfe}>
            <Knopf groesse="gross" onClick={() => void ordnerDurchsuchen()}>
              Ordner durchsuchen…
            </Knopf>
            <Knopf groesse="gross" onClick={() => void dateiWaehlen()}>
              Datei wählen…
            </Knopf>
          </div>
        )
      }
      fuss={
        stand.phase === 'fertig' ? (
          <>
            <Knopf groesse="gross" onClick={onClose}>
              Später
            </Knopf>
            <Knopf groesse="gross" art="haupt" onClick={() => void velmo?.appNeustart()}>
              Jetzt neu starten
            </Knopf>
          </>
        ) : (
          <>
            {!laeuft && (
              <Knopf groesse="gross" onClick={onClose}>
                Schließen
              </Knopf>
            )}
            <Knopf
              groesse="gross"
              art="haupt"
              disabled={!pfad}
              onClick={() => pfad && void dateiEinspielen(pfad)}
            >
              {laeuft ? 'Läuft…' : 'Update einspielen'}
            </Knopf>
          </>
        )
      }
    >
      <dl className={styles.angaben}>
        <dt>Installierte Fassung</dt>
        <dd>{info ? titelMitProdukt(info.version) : 'Velmo …'}</dd>
        <dt>Art</dt>
        <dd>{info && artDerFassung(info)}</dd>
      </dl>
      <div className={styles.lage} role="status">
        {stand.phase === 'laeuft' ? (
          <Kasten>
            <Fortschrittsbalken anteil={stand.prozent / 100} text={stand.text} />
          </Kasten>
        ) : (
          <Auskunft {...dateiauskunft(stand, info, anzeigeFassung)} />
        )}
      </div>
    </Dialog>
  );
}

const Auskunft = ({ art, titel, datei, text }: ReturnType<typeof dateiauskunft>) => (
  <Kasten art={art} titel={titel}>
    {datei && <code className={styles.datei}>{datei}</code>}
    {art === 'fehler' ? <code className={styles.datei}>{text}</code> : <p>{text}</p>}
  </Kasten>
);
