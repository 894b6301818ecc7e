/** The languages that speech recognition is asked for. */
export const sprachListe = [
  { id: 'de', name: 'Deutsch' },
  { id: 'en', name: 'Englisch' },
  { id: 'tr', name: 'Türkisch' },
  { id: 'fr', name: 'Französisch' },
  { id: 'es', name: 'Spanisch' },
  { id: 'it', name: 'Italienisch' },
  { id: 'auto', name: 'Automatisch erkennen' },
] as const;
