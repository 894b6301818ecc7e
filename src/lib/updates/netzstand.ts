import type { Angebot } from './angebot.ts';
import type { Einspielergebnis, Ladestand } from './typen.ts';
import { mbText } from './worte.ts';

/** The ways to a version on the net: the program's own feed with its releases, or a manifest kept by others. */
export type Netzweg = 'gh' | 'cloud';
export type Netzschritt = 'pruefen' | 'laden' | 'einspielen';

/** What the dialog for updates from the net knows and does. */
export interface Netzstand {
  /** The step that runs; only one at a time, on whichever way. */
  laeuft: Netzschritt | null;
  /** The way of the latest step; `ladestand`, `info` and `fehler` speak of it. */
  weg: Netzweg;
  /** What the last check of each way has found. */
  angebote: Record<Netzweg, Angebot | null>;
  /** Whether a package waits to be applied. */
  geladen: Record<Netzweg, boolean>;
  ladestand: Ladestand;
  info: string;
  fehler: string;
}

export const NETZANFANG: Netzstand = {
  laeuft: null,
  weg: 'gh',
  angebote: { gh: null, cloud: null },
  geladen: { gh: false, cloud: false },
  ladestand: { geladen: 0, gesamt: 0 },
  info: '',
  fehler: '',
};

const LAEUFT: Record<Netzschritt, string> = {
  pruefen: 'Sieht nach…',
  laden: 'Lädt…',
  einspielen: 'Spielt ein…',
};

/** The button for a step of a way; null while there is nothing for it to do. */
export function netzknopf(
  { laeuft, angebote, geladen }: Netzstand,
  weg: Netzweg,
  schritt: Netzschritt,
  wort: string,
): { wort: string; aus: boolean } | null {
  const moeglich = {
    pruefen: true,
    laden: !!angebote[weg]?.neuer && !angebote[weg].nurAusDatei && !geladen[weg],
    einspielen: geladen[weg],
  };
  if (!moeglich[schritt]) return null;
  return { wort: laeuft === schritt ? LAEUFT[schritt] : wort, aus: laeuft !== null };
}

/** Whether something runs or waits to be applied that a check out of turn could take away. */
export const inArbeit = ({ laeuft, geladen }: Netzstand): boolean =>
  laeuft !== null || Object.values(geladen).includes(true);

/** When a step begins. */
export function begonnen(stand: Netzstand, schritt: Netzschritt, weg: Netzweg): Partial<Netzstand> {
  const neu = { laeuft: schritt, weg, fehler: '' };
  if (schritt === 'laden')
    return { ...neu, ladestand: { geladen: 0, gesamt: stand.angebote[weg]?.bytes ?? 0 } };
  if (schritt === 'einspielen') return neu;
  return {
    ...neu,
    info: '',
    angebote: { ...stand.angebote, [weg]: null },
    // The host forgets its online package at the next check; that of a manifest stays.
    geladen: { ...stand.geladen, ...(weg === 'gh' && { gh: false }) },
  };
}

/** After a check. `anzeige` writes a version as people read it. */
export const gefunden = (
  { angebote }: Netzstand,
  weg: Netzweg,
  angebot: Angebot,
  anzeige: (version: string) => string,
): Partial<Netzstand> => ({
  angebote: { ...angebote, [weg]: angebot },
  info: angebot.neuer ? '' : `Du hast schon die neueste Fassung (${anzeige(angebot.jetzt)}).`,
});

/** After a load. */
export const geladen = (stand: Netzstand, weg: Netzweg, bytes = 0): Partial<Netzstand> => ({
  geladen: { ...stand.geladen, [weg]: true },
  info:
    weg === 'cloud'
      ? `Geladen (${mbText(bytes)}). Jetzt einspielen – Velmo startet dabei neu.`
      : 'Geladen. Jetzt einspielen – Velmo startet dabei neu. Deine Projekte und Einstellungen bleiben.',
});

/** After a package was applied. */
export function eingespielt({ art, neustart, hinweis }: Einspielergebnis): Partial<Netzstand> {
  // The program goes by itself now; a second press in its last second must do nothing.
  if (neustart)
    return {
      laeuft: 'einspielen',
      info: hinweis ?? 'Wird eingespielt, Velmo startet gleich neu…',
    };
  return {
    info:
      hinweis ??
      (art === 'manuell'
        ? 'Das Paket liegt im geöffneten Ordner – bitte von Hand austauschen.'
        : 'Velmo muss einmal neu starten, damit die neue Fassung läuft.'),
  };
}
