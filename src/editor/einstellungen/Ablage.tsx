/*
 * Shows where projects and films go and runs the work on the cache. Folder choices go out through
 * setze, while the cache jobs call the host and end in one sentence under the rows. Clearing and
 * tidying reread the settings afterwards, because the size of the cache is part of them.
 */
import { useEffect, useState } from 'react';
import { velmo } from '../../bruecke/zugang.ts';
import { CACHE_GB } from '../../lib/einstellungen/cachegrenze.ts';
import { aufraeumText, bytesText } from '../../lib/einstellungen/worte.ts';
import { fehlerworte } from '../../lib/fehlerworte.ts';
import { Knopf } from '../../ui/Knopf.tsx';
import { Wertfeld } from '../../ui/Wertfeld.tsx';
import { einstellungenLesen, einstellungenSchreiben } from '../programm/einstellungsstand.ts';
import styles from './Einstellungen.module.css';
import { grenzform } from './grenze.ts';
import type { Reiterseite } from './reiterseite.ts';
import { Zeile, Zeilenmeldung, Zeilennotiz } from './Zeile.tsx';

/** Where projects and films go, and what the cache may take. */
export function Ablage({ werte, setze }: Reiterseite) {
  // Shared by all the cache jobs: a later result replaces the earlier one, and an empty text hides
  // the line.
  const [meldung, setMeldung] = useState('');
  // Holds both cache buttons still, whichever of them started the work; the field for the limit
  // and the folder buttons stay usable.
  const [laeuft, setLaeuft] = useState(false);

  // The cache grows while one works.
  useEffect(() => void einstellungenLesen(), []);

  async function ordner(schluessel: 'projektOrdner' | 'exportOrdner') {
    const neuer = await velmo?.chooseFolder();
    // A cancelled choice or an absent host gives no folder, and the old setting stays.
    if (neuer) setze({ [schluessel]: neuer });
  }

  // Turns a rejection into words, so a failed job ends as a message. The function tun relies on
  // that: it resets its flag without a finally.
  const sagen = async (arbeit: () => Promise<string>) => setMeldung(await arbeit().catch(fehlerworte));

  /** Keeps the buttons still until the work is done, and says how it ended. */
  async function tun(arbeit: () => Promise<string>) {
    setLaeuft(true);
    await sagen(arbeit);
    setLaeuft(false);
  }

  const leeren = () =>
    tun(async () => {
      const frei = (await velmo?.clearCache()) ?? 0;
      // Has to be read after the clearing, since whatever size is left then means that something
      // was kept. With a rest of 0 the second sentence is dropped.
      const rest = (await einstellungenLesen())?.cacheBytes;
      return `${bytesText(frei)} freigegeben.${rest ? ' Was gerade gebraucht wird, ist geblieben.' : ''}`;
    });

  const aufraeumen = () =>
    tun(async () => {
      const antwort = await velmo?.cacheAufraeumen();
      await einstellungenLesen();
      // An empty error text falls through to the fixed sentence as well, as does the missing
      // answer when there is no host.
      return antwort?.ok ? aufraeumText(antwort) : antwort?.fehler || 'Aufräumen ging nicht.';
    });

  /** A smaller limit applies now, and what that has removed shows. */
  const begrenzen = (cacheGrenzeGb: number) =>
    sagen(async () => {
      // The clean-up goes along as a callback and gets the new limit as an argument, and its
      // answer is what the lines below judge.
      const antwort = await einstellungenSchreiben({ cacheGrenzeGb }, () =>
        velmo?.cacheAufraeumen(cacheGrenzeGb),
      );
      if (!antwort?.ok) return antwort?.fehler || 'Die Grenze ließ sich nicht speichern.';
      // When the new limit removed nothing, the empty text also wipes the message of an earlier
      // job.
      return antwort.geloescht ? aufraeumText(antwort) : '';
    });

  // The limit is forced to a number for its field: '20' becomes 20, while a missing value, 0 or
  // unreadable text falls back to CACHE_GB.sonst.
  return (
    <>
      <Zeile name="Projekte speichern unter" hinweis="Hier landen automatisch gesicherte Projekte.">
        <Ordner pfad={werte.projektOrdner} />
        <Knopf onClick={() => void ordner('projektOrdner')}>Ändern</Knopf>
      </Zeile>
      <Zeile name="Videos exportieren nach" hinweis="Vorschlag im Export-Fenster.">
        <Ordner pfad={werte.exportOrdner} />
        <Knopf onClick={() => void ordner('exportOrdner')}>Ändern</Knopf>
      </Zeile>
      <Zeile name="Zwischenspeicher" hinweis={werte.cacheOrdner} pfad>
        <span>{bytesText(werte.cacheBytes)}</span>
        <Knopf disabled={laeuft} onClick={() => void leeren()}>
          Leeren
        </Knopf>
      </Zeile>
      <Zeile
        name="Höchstens belegen"
        hinweis="Darüber wird das am längsten nicht Benutzte von selbst weggeräumt."
        fuer="cachegrenze"
      >
        <Wertfeld
          id="cachegrenze"
          wert={Number(werte.cacheGrenzeGb) || CACHE_GB.sonst}
          setze={(gb) => void begrenzen(gb)}
          form={grenzform}
          {...CACHE_GB}
          einheit="GB"
          className={styles.zahl}
        />
        <Knopf disabled={laeuft} onClick={() => void aufraeumen()}>
          Jetzt aufräumen
        </Knopf>
      </Zeile>
      {meldung && <Zeilenmeldung>{meldung}</Zeilenmeldung>}
      <Zeilennotiz>
        Im Zwischenspeicher liegen die Arbeitskopien deiner Videos und die Vorschaubilder. Löschen schadet
        nichts — sie werden beim nächsten Öffnen neu erzeugt, das dauert dann einmalig etwas länger.
      </Zeilennotiz>
    </>
  );
}

const Ordner = ({ pfad }: { pfad: string }) => (
  <span className={styles.ordner} data-tipp={pfad}>
    <bdi>{pfad}</bdi>
  </span>
);
