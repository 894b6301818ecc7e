/*
 * Turns the error of a download into one German sentence for the user by searching its message for
 * known marks. The first match wins, and what matches none keeps its own text, cut to 200
 * characters.
 */
import { fehlertext } from '../ablage/fehlertext.ts';

/** What a failed download of a model means to the user, and what to do. */
export function grundSatz(fehler: unknown, modell: string): string {
  const text = fehler instanceof Error ? fehler.message : String(fehler);
  // Status codes arrive as "HTTP 429" from mitUhren; the word boundaries keep longer numbers such
  // as 4290 from matching.
  if (/\b429\b/.test(text))
    return `Der Modellserver hat gerade zu viele Anfragen (429). „${modell}" ließ sich nicht holen — in ein paar Minuten noch einmal versuchen. Bis dahin läuft Velmo ohne dieses Modell weiter.`;
  if (/\b404\b/.test(text))
    return `„${modell}" gibt es unter diesem Namen nicht mehr. Das ist ein Fehler in Velmo, nicht bei dir.`;
  // Matches the system's own error as well as the bare ENOSPC that mitUhren throws before it
  // writes.
  if (text.includes('ENOSPC'))
    return 'Auf der Platte ist kein Platz mehr für das Modell. Der Modellordner steht in den Einstellungen unter „Leistung".';
  if (/ENOTFOUND|EAI_AGAIN|ECONNREFUSED|ETIMEDOUT|ENETUNREACH|fetch failed/i.test(text))
    return `Keine Verbindung zum Modellserver. „${modell}" bleibt ungeladen; mit Internet holt Velmo es beim nächsten Mal von allein.`;
  if (/EACCES|EPERM/.test(text))
    return 'In den Modellordner darf nicht geschrieben werden. Einen anderen Ordner wählen: Einstellungen → Leistung → „Ordner für die KI-Modelle".';
  return `„${modell}" ließ sich nicht holen: ${fehlertext(fehler).slice(0, 200)}`;
}
