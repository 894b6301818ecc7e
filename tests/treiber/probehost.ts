// A host that only shows one empty page and answers with what the tests of the shell need.
import { createHash } from 'node:crypto';
import { schaleStarten } from '../../host/schale/starten.ts';

const MB = 1024 * 1024;

/** Every fourth byte counts on. */
const BYTES = Buffer.alloc(100 * MB);
for (let i = 0; i < BYTES.length; i += 4) BYTES[i] = i / 4;

const ANTWORTEN: Record<string, (...argumente: unknown[]) => unknown> = {
  'media:pcm': (_pfad, _von, megabytes) => BYTES.subarray(0, Number(megabytes) * MB),
  /** A list too long for the line. */
  'akte:zaehler': () => Array.from({ length: 200_000 }, (_, i) => `Übung ${i}`),
  'project:autoPath': (name) => name,
  'maske:bild': (...argumente) => argumente.map(beschreiben),
  'text:render': () => null,
  'project:save': (projekt) => JSON.stringify(projekt).length,
  'project:delete': () => {
    throw new Error('Das Projekt liegt nicht mehr dort.');
  },
};

/** Tells what has arrived: bytes by their digest, everything else as it is. */
function beschreiben(wert: unknown): unknown {
  if (wert instanceof Uint8Array) return createHash('sha256').update(wert).digest('hex');
  if (Array.isArray(wert)) return wert.map(beschreiben);
  if (typeof wert !== 'object' || wert === null) return wert;
  return Object.fromEntries(Object.entries(wert).map(([name, teil]) => [name, beschreiben(teil)]));
}

const schale = await schaleStarten({
  seiten: process.env.VELMO_PROBESEITEN!,
  aufZweitenStart: () => {
    fenster.senden('menu:update');
    return true;
  },
  dienst: {
    anfrage: async (_von, kanal, argumente) => ANTWORTEN[kanal]!(...argumente),
    notiz: () => {},
  },
});
const fenster = await schale.fensterOeffnen({
  art: 'editor',
  seite: 'editor.html',
  titel: 'Probe',
  breite: 1280,
  hoehe: 800,
  rahmen: false,
  hintergrund: '#000',
  sichtbar: true,
});
fenster.senden('win:state', true);
fenster.auf('taste', () => void fenster.neuLaden());
fenster.auf('neuLadenWollen', () => void fenster.neuLaden());
fenster.auf('schliessenWollen', async () => {
  const frage = { art: 'warnung', titel: 'Schließen', text: 'Wirklich?', vorgabe: 0, abbruch: 0 } as const;
  if ((await schale.melden({ ...frage, knoepfe: ['Nein', 'Ja'] }, fenster)) === 1) await fenster.schliessen();
});
schale.aufLetztesFenster(() => void schale.beenden(0));
