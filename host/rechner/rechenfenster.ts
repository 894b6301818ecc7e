import { istDatensatz } from '../../src/lib/datensatz.ts';
import type { Rechenantwort, Rechenauftrag } from '../../src/lib/rechnen/auftrag.ts';
import { melden, type Notizen } from '../bruecke.ts';
import { alsText, alsZahl } from '../eingang.ts';
import type { Fenster, Schale } from '../schale/schale.ts';
import { Rechenplatz } from './rechenplatz.ts';

/** Longest way out of a cancelled job: a model loads to its end, since the next job will want it. */
const RUECKWEG_MS = 60_000;
const UNBEKANNT = 'Unbekannter Fehler im Rechenprozess';
export const ABGEBROCHEN = 'Die Analyse wurde abgebrochen.';

/** What the jobs of a lost page hear, by the shell's word for its end. */
const VERLOREN: Record<string, string> = {
  killed: ABGEBROCHEN,
  oom: 'Für die Analyse war zu wenig Arbeitsspeicher frei. Schließ andere Programme und versuch es noch einmal.',
};

/** Each compute window with its jobs. Its page may speak before the shell has handed the window over. */
const plaetze = new WeakMap<Fenster, Rechenplatz<Rechenauftrag>>();

function platzVon(fenster: Fenster): Rechenplatz<Rechenauftrag> {
  const bekannt = plaetze.get(fenster);
  if (bekannt) return bekannt;
  const leitung = {
    beauftragen: (auftrag: Rechenauftrag) => melden(fenster, 'aufRechenauftrag', auftrag),
    abbrechen: (id: string) => melden(fenster, 'aufRechenabbruch', id),
  };
  const platz = new Rechenplatz(leitung, RUECKWEG_MS);
  plaetze.set(fenster, platz);
  fenster.auf('absturz', (grund) => {
    platz.verloren(
      VERLOREN[grund] ??
        `Die Analyse ist abgestürzt (${grund || 'unbekannt'}). Das Programm läuft weiter, das Projekt ist unverändert.`,
    );
    void fenster.schliessen();
  });
  fenster.auf('geschlossen', () => platz.verloren('Die Analyse wurde beendet.'));
  return platz;
}

/** What the compute page says; the hub hears it from compute windows only. */
export const rechenNotizen: Partial<Notizen> = {
  rechnerBereit: (von) => platzVon(von).istBereit(),
  rechnerFortschritt: (von, id, stand) => {
    const { text, prozent } = istDatensatz(stand) ? stand : {};
    platzVon(von).fortschritt(alsText(id), { text: alsText(text), prozent: alsZahl(prozent) });
  },
  rechnerAntwort: (von, id, antwort) => platzVon(von).antwort(alsText(id), alsAntwort(antwort), UNBEKANNT),
};

function alsAntwort(wert: unknown): Rechenantwort {
  const antwort = istDatensatz(wert) ? wert : {};
  if (antwort.ok === true) return { ok: true, wert: antwort.wert };
  return { ok: false, abgebrochen: antwort.abgebrochen === true, fehler: alsText(antwort.fehler) };
}

/** Opens the invisible page that computes. */
export async function rechenfensterOeffnen(
  schale: Schale,
): Promise<{ fenster: Fenster; platz: Rechenplatz<Rechenauftrag> }> {
  const fenster = await schale.fensterOeffnen({
    art: 'rechner',
    seite: 'rechner.html',
    titel: 'Velmo – Rechenprozess',
    breite: 480,
    hoehe: 320,
    rahmen: false,
    hintergrund: '#080b12',
    sichtbar: false,
  });
  return { fenster, platz: platzVon(fenster) };
}
