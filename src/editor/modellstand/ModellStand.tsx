/*
 * Tells the user which local models are missing and what that means for the work. It has the stock
 * read when it appears and again when the model folder changes, then draws whatever
 * `modellbestandStore` holds. The number in the heading leaves out the models in
 * `NICHT_GEWERBLICH`, while the list shows the whole catalogue; downloads come from `unterwegs`
 * and change a row's sign and text while they run.
 */
import { Check, CloudDownload, RefreshCw } from 'lucide-react';
import { useEffect } from 'react';
import { useStore } from 'zustand';
import { fehlendeModelle } from '../../lib/modellbestand/bestand.ts';
import { NICHT_GEWERBLICH } from '../../lib/modellbestand/dateien.ts';
import { type Katalogeintrag, modellKatalog } from '../../lib/modellbestand/tabelle.ts';
import { Icon } from '../../ui/Icon.tsx';
import { Knopf } from '../../ui/Knopf.tsx';
import { useEinstellung } from '../programm/einstellungsstand.ts';
import styles from './ModellStand.module.css';
import { modellbestandLesen, modellbestandStore } from './modellbestand.ts';

/** Which of the local models are there, and what their absence means; `kurz` leaves out the list. */
export function ModellStand({ kurz = false }: { kurz?: boolean }) {
  const { bestand, unterwegs } = useStore(modellbestandStore);
  // A setting that was never made is undefined and counts as switched on; only an explicit false
  // turns it off.
  const ausDemNetz = useEinstellung('modelleAusDemNetz') !== false;
  const ordner = useEinstellung('modellOrdner');
  // biome-ignore lint/correctness/useExhaustiveDependencies: another folder holds other models
  useEffect(() => void modellbestandLesen(), [ordner]);

  if (!bestand) return <p className={styles.kasten}>Modelle werden nachgesehen…</p>;
  // All missing models are kept for the marks in the list; only those that `zaehlt` lets through
  // make up the number.
  const fehlen = fehlendeModelle(bestand.modelle);
  const vermisst = fehlen.filter(zaehlt).length;
  if (vermisst === 0)
    return (
      <p className={styles.kasten}>
        <strong>Alle Modelle sind da.</strong> Die Analyse läuft ohne Internet.
      </p>
    );
  // With one of nine missing this reads '1 von 9 Modellen fehlt', with two '2 von 9 Modellen
  // fehlen'. Both numbers pass the same filter, so the first can't exceed the second through a
  // model that isn't counted.
  const zahl = `${vermisst} von ${modellKatalog.filter(zaehlt).length} Modellen ${vermisst === 1 ? 'fehlt' : 'fehlen'}`;
  return (
    <div className={styles.kasten}>
      <p>
        <strong>{bestand.da ? zahl : 'Der Modellordner ist gerade nicht da'}</strong>
      </p>
      <p className={styles.leise}>{folge(bestand.da, ausDemNetz)}</p>
      {bestand.da && !kurz && (
        <ul className={styles.liste}>
          {modellKatalog.map((modell) => {
            // Compares objects, so this relies on `fehlendeModelle` returning the very entries of
            // `modellKatalog`.
            const fehlt = fehlen.includes(modell);
            // Undefined unless the model is being fetched. A running download goes before
            // 'missing' in both the sign and the text, though the row keeps its mark as missing
            // until the stock is read again.
            const laeuft = unterwegs[modell.kennung];
            return (
              <li key={modell.kennung} data-fehlt={fehlt || undefined}>
                <span className={styles.zeichen} role="img" aria-label={fehlt ? 'fehlt' : 'da'}>
                  {laeuft ? (
                    <Icon bild={CloudDownload} groesse={14} />
                  ) : (
                    !fehlt && <Icon bild={Check} groesse={14} />
                  )}
                </span>
                <span>
                  <strong>{modell.name}</strong>{' '}
                  {laeuft ? laeuft.text : fehlt ? `${modell.ohne} (${modell.mb} MB)` : modell.wofuer}
                </span>
              </li>
            );
          })}
        </ul>
      )}
      <Knopf icon={RefreshCw} onClick={() => void modellbestandLesen()}>
        Noch einmal nachsehen
      </Knopf>
    </div>
  );
}

/** Whoever makes films for money must not use some; nobody misses those. */
const zaehlt = ({ kennung }: Katalogeintrag) => !NICHT_GEWERBLICH.has(kennung);

/** What follows from missing models. */
function folge(ordnerDa: boolean, ausDemNetz: boolean): string {
  // An absent folder is settled first: as long as its drive is away, the setting for downloads
  // says nothing useful about what is in it.
  if (!ordnerDa) return 'Schließ sein Laufwerk an, oder wähl in den Einstellungen einen anderen Ordner.';
  return ausDemNetz
    ? 'Sie werden beim ersten Gebrauch einmalig geholt — das dauert und braucht Internet.'
    : '„Fehlende Modelle aus dem Netz holen" ist aus. Diese Funktionen melden stattdessen einen Fehler.';
}
