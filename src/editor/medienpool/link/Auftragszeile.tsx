/*
 * Shows one import row and offers the actions that fit its state. The row comes in from outside
 * and nothing is stored here: each flag and the small print are derived from it on every render.
 * Cancelling goes straight to the host, a retry goes back to the panel, and adding to the project
 * goes through linkstand.
 */
import { velmo } from '../../../bruecke/zugang.ts';
import type { Linkgrund } from '../../../lib/link/typen.ts';
import { type Linkzeile, laeuftNoch } from '../../../lib/link/zeilen.ts';
import { nameAusPfad } from '../../../lib/medien/pfad.ts';
import { Fortschrittsbalken } from '../../../ui/Fortschrittsbalken.tsx';
import { Hinweis } from '../../../ui/Hinweis.tsx';
import { Knopf } from '../../../ui/Knopf.tsx';
import styles from './Karte.module.css';
import { geholtesImportieren } from './linkstand.ts';

const LADE_STAENDE: Record<Linkzeile['stand'], string> = {
  pruefen: 'Wird vorbereitet',
  kopfdaten: 'Angaben werden geholt',
  laden: 'Wird geladen',
  fuegen: 'Wird zusammengesetzt',
  fertig: 'Fertig',
  fehler: 'Fehlgeschlagen',
  abgebrochen: 'Abgebrochen',
  'schon-da': 'War schon da',
};

/**
 * Reasons for which a second try is offered. The type admits null so that has() accepts a row
 * without a reason; null is not in the set, so such a failed row gets no retry button.
 */
const WIEDERHOLBARE_FEHLER: ReadonlySet<Linkgrund | null> = new Set(['netz', 'platte', 'unbekannt', 'weg']);

interface AuftragszeileProps {
  zeile: Linkzeile;
  nochEinmal: (zeile: Linkzeile) => void;
}

/** One import: how far it is, how it ended, and what can be done with it. */
export function Auftragszeile({ zeile, nochEinmal }: AuftragszeileProps) {
  const { auftrag, url, art, stand, titel, text, anteil, tempo, rest, ziel, grundArt } = zeile;
  const laeuft = laeuftNoch(zeile);
  const gescheitert = stand === 'fehler' || stand === 'abgebrochen';
  // A cancelled import can be repeated whatever its grundArt says; a failed one only for the
  // reasons listed above.
  const wiederholbar = stand === 'abgebrochen' || (stand === 'fehler' && WIEDERHOLBARE_FEHLER.has(grundArt));
  // Parts that don't fit the state turn falsy and are filtered out. While loading with tempo "3
  // MB/s" and rest "0:20" this gives "3 MB/s · noch 0:20"; a finished video gives an empty string.
  const fuss = [
    stand === 'laden' && tempo,
    stand === 'laden' && rest && `noch ${rest}`,
    (stand === 'fuegen' || stand === 'pruefen') && text,
    stand === 'fertig' && art === 'audio' && 'nach MP3 umgewandelt',
  ]
    .filter(Boolean)
    .join(' · ');

  // Only the loading state has a measurable share: 45 becomes 0.45, and other running states pass
  // null. A row without an address gets no retry, as there would be nothing to fetch. The state
  // "schon-da" counts as neither running nor failed, so it too can be added once ziel is set.
  return (
    <li className={styles.karte}>
      <span className={styles.kopf}>
        <span className={styles.titel} data-tipp={url || undefined}>
          {titel || url}
        </span>
        {!laeuft && <span className={styles.neben}>{LADE_STAENDE[stand]}</span>}
      </span>
      {laeuft && (
        <Fortschrittsbalken
          anteil={stand === 'laden' && anteil !== null ? anteil / 100 : null}
          text={LADE_STAENDE[stand]}
          rest={fuss}
        />
      )}
      {stand === 'fehler' && <Hinweis art="warnung">{text}</Hinweis>}
      {stand === 'fertig' && (
        <span className={styles.neben} data-tipp={ziel}>
          {[fuss, nameAusPfad(ziel)].filter(Boolean).join(' · ')}
        </span>
      )}
      <span className={styles.knoepfe}>
        {laeuft && (
          <Knopf groesse="klein" onClick={() => velmo?.linkAbbrechen(auftrag)}>
            Abbrechen
          </Knopf>
        )}
        {wiederholbar && url !== '' && (
          <Knopf groesse="klein" onClick={() => nochEinmal(zeile)}>
            Noch einmal
          </Knopf>
        )}
        {!laeuft && !gescheitert && ziel !== '' && (
          <Knopf groesse="klein" onClick={() => geholtesImportieren(zeile)}>
            Zur Timeline hinzufügen
          </Knopf>
        )}
      </span>
    </li>
  );
}
