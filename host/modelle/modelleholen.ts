import { mkdir, rm } from 'node:fs/promises';
import { dirname, join } from 'node:path';
import { umbenennen } from '../../skripte/umbenennen.mjs';
import { prozentText } from '../../src/lib/anzeige/werte.ts';
import type { Arbeit, Fortschritt, Wunsch } from '../../src/lib/arbeit.ts';
import { dateienFuer, istModell } from '../../src/lib/modellbestand/dateien.ts';
import type { Holergebnis } from '../../src/lib/modellbestand/holergebnis.ts';
import type { Werk } from '../../src/lib/rechnen/tabelle.ts';
import { Auftrag } from '../auftraege/auftrag.ts';
import { nachsehen } from '../dateien/nachsehen.ts';
import { dateiDa, schonDa } from './bestand.ts';
import { grundSatz } from './grundsatz.ts';
import { type Downloadstand, mitUhren, type Uhren } from './mituhren.ts';

/** The public model hub. */
export const MODELLSERVER = 'https://huggingface.co';

/** What tests set differently. */
interface Abweichung {
  basis?: string;
  uhren?: Uhren;
}

/** The fetches that run: into which folder, and what the model shall compute on. */
const laufende = new Set<{ wo: string; werk: Werk; auftrag: Auftrag<Holergebnis, Fortschritt> }>();

/**
 * Sees to it that a model lies in the model folder. Whoever wants the same one shares the download, which ends when all
 * of them have left. Fails only then; everything else is an answer with a sentence.
 */
export function holen(
  ordner: string,
  modell: string,
  werk: Werk,
  wunsch?: Wunsch,
  abweichung?: Abweichung,
): Promise<Holergebnis> {
  const wo = join(ordner, modell);
  const vorherige = [...laufende].filter((einer) => einer.wo === wo);
  const gleicher = vorherige.find((einer) => einer.werk === werk && !einer.auftrag.signal.aborted);
  if (gleicher) return gleicher.auftrag.ergebnis(wunsch);
  const auftrag = new Auftrag<Holergebnis, Fortschritt>(async (arbeit) => {
    try {
      // They still tidy up after a cancel, or bring the same files for the other one that computes.
      await Promise.allSettled(vorherige.map((einer) => einer.auftrag.ergebnis()));
      return await fehlendesHolen(ordner, modell, werk, arbeit, abweichung);
    } finally {
      laufende.delete(dieser);
    }
  });
  const dieser = { wo, werk, auftrag };
  laufende.add(dieser);
  void auftrag.beginnen();
  return auftrag.ergebnis(wunsch);
}

/** Ends every download: nothing may come from the web any more. */
export function nichtsMehrHolen(): void {
  for (const { auftrag } of laufende.values())
    auftrag.abbrechen(new Error('„Fehlende Modelle aus dem Netz holen" ist ausgeschaltet.'));
}

/** Downloads what a model still lacks, file by file. Each appears under its name only when it is whole. */
async function fehlendesHolen(
  ordner: string,
  modell: string,
  werk: Werk,
  { signal, melden }: Arbeit,
  { basis = MODELLSERVER, uhren }: Abweichung = {},
): Promise<Holergebnis> {
  if (!istModell(modell)) return { ok: false, geholt: 0, grund: `Unbekanntes Modell: ${modell}` };
  if (!ordner)
    return {
      ok: false,
      geholt: 0,
      grund: 'Es ist kein Modellordner eingestellt (Einstellungen → Leistung).',
    };
  if (await schonDa(ordner, modell, werk)) return { ok: true, geholt: 0, schonDa: true };

  const dateien = dateienFuer(modell, werk);
  let geholt = 0;
  try {
    if (!(await nachsehen(ordner))) return { ok: false, geholt, grund: ordnerWeg(ordner) };
    for (const [i, datei] of dateien.entries()) {
      const ziel = join(ordner, modell, datei);
      if (await dateiDa(ziel)) continue;
      const sagen = (was: string, anteil: number) =>
        melden({
          text: `Modell wird geholt: ${was}`,
          prozent: Math.round(((i + anteil) / dateien.length) * 100),
        });
      sagen(datei, 0);
      await mkdir(dirname(ziel), { recursive: true });
      const teil = `${ziel}.teil`;
      try {
        const arbeit = { signal, melden: dateibericht(datei, sagen) };
        await mitUhren(`${basis}/${modell}/resolve/main/${datei}`, teil, arbeit, uhren);
        await umbenennen(teil, ziel);
      } catch (fehler) {
        await rm(teil, { force: true }).catch(() => {});
        throw fehler;
      }
      geholt += 1;
    }
  } catch (fehler) {
    signal.throwIfAborted();
    return { ok: false, geholt, grund: grundSatz(fehler, modell) };
  }
  melden({ text: 'Modell ist da.', prozent: 100 });
  return { ok: true, geholt };
}

const ordnerWeg = (ordner: string) =>
  `Der Modellordner ist gerade nicht da: ${ordner}. Schließ sein Laufwerk an, oder wähl einen anderen: Einstellungen → Leistung → „Ordner für die KI-Modelle".`;

/** Tells how far one file is, only when the words for it change: a large one comes in tens of thousands of pieces. */
function dateibericht(datei: string, sagen: (text: string, anteil: number) => void) {
  let zuletzt = '';
  return ({ gelesen, gesamt }: Downloadstand) => {
    const anteil = gesamt ? Math.min(1, gelesen / gesamt) : 0;
    const wieviel = gesamt ? prozentText(anteil) : `${(gelesen / 1024 ** 2).toFixed(1).replace('.', ',')} MB`;
    if (wieviel === zuletzt) return;
    zuletzt = wieviel;
    sagen(`${datei} — ${wieviel}`, anteil);
  };
}
