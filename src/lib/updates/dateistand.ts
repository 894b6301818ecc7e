import { nameAusPfad } from '../medien/pfad.ts';
import type { Updatefund, Updateinfo } from './typen.ts';

/** What the user reads after his own no. */
export const ABGEBROCHEN = 'Du hast abgebrochen. An Velmo wurde nichts geändert.';

/** What the dialog for update files is at. */
export type Dateistand =
  | { phase: 'suche' | 'aktuell' }
  | { phase: 'gefunden'; pfad: string; fund: Updatefund | null }
  | { phase: 'laeuft'; text: string; prozent: number }
  | { phase: 'fertig'; version?: string; hinweis?: string }
  /** `pfad` is the file that could be tried once more. */
  | { phase: 'fehler'; fehler: string; pfad?: string };

/** What the dialog says about its state; the running work has a bar instead. */
export interface Dateiauskunft {
  art: 'info' | 'ok' | 'neu' | 'fehler';
  titel?: string;
  datei?: string;
  text: string;
}

/** What applying a file will do, by its ending. */
function einspielSatz(pfad: string): string {
  const name = pfad.toLowerCase();
  if (name.endsWith('.teile.json'))
    return 'Das Update liegt in Teilen vor. Velmo setzt sie zusammen, prüft sie und installiert dann die neue Fassung. Projekte und Einstellungen bleiben.';
  if (name.endsWith('.exe'))
    return 'Das Installationsprogramm ersetzt die vorhandene Fassung. Projekte und Einstellungen bleiben.';
  return 'Die Programmdateien werden ausgetauscht. Projekte, Medien und Einstellungen bleiben unberührt.';
}

/** `anzeige` writes a version as people read it. */
export function dateiauskunft(
  stand: Exclude<Dateistand, { phase: 'laeuft' }>,
  info: Updateinfo | null,
  anzeige: (version: string) => string,
): Dateiauskunft {
  switch (stand.phase) {
    case 'suche':
      return { art: 'info', text: 'Suche in Downloads und im Programmordner…' };
    case 'aktuell': {
      const wo = info?.ordner[0] ? 'deinem Downloads-Ordner' : 'den üblichen Ordnern';
      return {
        art: 'ok',
        titel: 'Alles aktuell.',
        text: `In ${wo} liegt keine neuere Fassung. Wenn du schon eine Update-Datei hast, wähle sie unten aus.`,
      };
    }
    case 'gefunden':
      return {
        art: 'neu',
        titel: stand.fund ? `${anzeige(stand.fund.version)} gefunden` : 'Datei ausgewählt',
        datei: nameAusPfad(stand.pfad),
        text: einspielSatz(stand.pfad),
      };
    case 'fertig':
      return {
        art: 'ok',
        titel: stand.version
          ? `Update eingespielt — jetzt ${anzeige(stand.version)}.`
          : 'Update eingespielt.',
        text: stand.hinweis ?? 'Velmo muss einmal neu starten, damit die neue Fassung läuft.',
      };
    case 'fehler':
      if (stand.fehler === ABGEBROCHEN) return { art: 'info', text: ABGEBROCHEN };
      return { art: 'fehler', titel: 'Das hat nicht geklappt.', text: stand.fehler };
  }
}

/** How this program came onto the computer. */
export function artDerFassung({ system, installiert }: Pick<Updateinfo, 'system' | 'installiert'>): string {
  if (system === 'darwin')
    return installiert ? 'macOS · Programme-Ordner' : 'macOS · aus dem Ordner gestartet';
  return installiert ? 'Installiert' : 'Aus dem Ordner gestartet';
}
