/** What can go wrong with a request, and the sentence for it. Each kind asks something else of the user. */
export const FEHLER = {
  keinSchluessel: 'Kein Zugang eingetragen. Einstellungen → Velmi-AI.',
  ungueltig: 'Der Zugang wurde abgelehnt. Stimmt der Schlüssel noch?',
  keineBerechtigung: 'Dieser Zugang darf dieses Modell nicht benutzen.',
  abrechnung: 'Das Konto hat kein Guthaben mehr oder das Kontingent ist erschöpft.',
  zuSchnell: 'Zu viele Anfragen in kurzer Zeit. Es wird nicht von allein wiederholt.',
  netz: 'Keine Verbindung zum Anbieter.',
  zeit: 'Die Anfrage hat zu lange gebraucht und wurde abgebrochen.',
  modellWeg: 'Dieses Modell gibt es unter diesem Zugang nicht.',
  abgelehnt: 'Das Modell hat die Antwort verweigert.',
  unvollstaendig: 'Die Antwort kam unvollständig an und wird nicht verwendet.',
  schema: 'Die Antwort passt nicht zur verlangten Form.',
  unbekannt: 'Unbekannter Fehler beim Anbieter.',
} as const;

export type Dienstfehler = keyof typeof FEHLER;
/** The budget names its own reason. */
export type KiFehlerart = Dienstfehler | 'budget';

/** What the user can do about it; stands beside the sentence. */
export const kiFehlerRat: Record<KiFehlerart, string> = {
  keinSchluessel: 'Einen Zugang in Einstellungen → Velmi-AI eintragen.',
  ungueltig: 'Den Zugang beim Anbieter prüfen und neu eintragen.',
  keineBerechtigung: 'Ein anderes Modell wählen oder den Zugang freischalten lassen.',
  abrechnung: 'Beim Anbieter Guthaben aufladen.',
  zuSchnell: 'Kurz warten und von Hand noch einmal anstoßen.',
  netz: 'Verbindung prüfen. Örtlich läuft es weiter.',
  zeit: 'Noch einmal anstoßen. Achtung: Die erste Anfrage kann trotzdem berechnet worden sein.',
  modellWeg: 'Ein anderes Modell wählen.',
  abgelehnt: 'Die Eingabe ändern. Das Modell hat die Antwort verweigert.',
  unvollstaendig: 'Die Ausgabelänge erhöhen oder die Aufgabe kleiner schneiden.',
  schema: 'Nichts — das ist ein Fehler in Velmo. Bitte melden.',
  budget: 'Die Kostengrenze in Einstellungen → Velmi-AI erhöhen, oder morgen weitermachen.',
  unbekannt: 'Noch einmal versuchen. Wenn es bleibt: bitte melden.',
};

const OHNE_GELD = /quota|billing|insufficient/i;
/** How the system and `fetch` name a line that doesn't come about or breaks. */
const OHNE_NETZ = /ENOTFOUND|EAI_AGAIN|ECONNREFUSED|ETIMEDOUT|ENETUNREACH|fetch failed|network|terminated/i;

/** The kind of a failure: by what was thrown on the way, else by the service's HTTP status and its words. */
export function artAus(status: number, text: string, fehler?: unknown): Dienstfehler {
  if (fehler !== undefined) {
    const worte = fehler instanceof Error ? `${fehler.name} ${fehler.message}` : String(fehler);
    if (/abort/i.test(worte)) return 'zeit';
    return OHNE_NETZ.test(worte) ? 'netz' : 'unbekannt';
  }
  if (status === 429) return OHNE_GELD.test(text) ? 'abrechnung' : 'zuSchnell';
  if (status >= 500) return 'netz';
  return NACH_STATUS[status] ?? 'unbekannt';
}

const NACH_STATUS: Record<number, Dienstfehler> = {
  401: 'ungueltig',
  402: 'abrechnung',
  403: 'keineBerechtigung',
  404: 'modellWeg',
};
