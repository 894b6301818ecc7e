// A host that only shows one empty page and answers with what the tests of the shell need.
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
  'project:save': (projekt) => JSON.stringify(projekt).length,
  'project:delete': () => {
    throw new Error('Das Projekt liegt nicht mehr dort.');
  },
};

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
fenster.auf('taste', () => void fenster.neuLaden());
fenster.auf('neuLadenWollen', () => void fenster.neuLaden());
fenster.auf('schliessenWollen', async () => {
  const frage = { art: 'warnung', titel: 'Schließen', text: 'Wirklich?', vorgabe: 0, abbruch: 0 } as const;
  if ((await schale.melden({ ...frage, knoepfe: ['Nein', 'Ja'] }, fenster)) === 1) await fenster.schliessen();
});
schale.aufLetztesFenster(() => void schale.beenden(0));
