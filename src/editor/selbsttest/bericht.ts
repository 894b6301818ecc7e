/** One thing that was measured on this machine. */
export interface Messpunkt {
  name: string;
  wert: string;
  art: keyof typeof BEWERTUNG_MARKEN;
  notiz?: string;
}

export interface Selbsttestbericht {
  /** When it was written, as ISO 8601. */
  zeit: string;
  fassung: string;
  punkte: Messpunkt[];
  /** All of it, to read and to send. */
  text: string;
}

const BEWERTUNG_MARKEN = { gut: '[ok]', hinweis: '[Hinweis]', schlecht: '[FEHLT]', info: '[ ]' };

/** The measurements as a text file. */
export function alsText({ zeit, fassung, punkte }: Omit<Selbsttestbericht, 'text'>): string {
  return [
    '# Velmo - Selbsttest',
    '',
    `Fassung: ${fassung || 'unbekannt'}`,
    `Zeitpunkt: ${zeit}`,
    '',
    'Gemessen auf diesem Rechner. Werte, die hier stehen, sind keine',
    'Schätzungen - sie kommen aus einem Lauf auf genau dieser Maschine.',
    '',
    ...punkte.flatMap(({ name, wert, art, notiz }) => [
      `${BEWERTUNG_MARKEN[art]} ${name}: ${wert}`,
      ...(notiz ? [`      ${notiz}`] : []),
    ]),
    '',
  ].join('\n');
}
