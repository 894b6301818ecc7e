import { velmo } from '../bruecke/zugang.ts';
import type { Dateistelle } from '../lib/rechnen/tabelle.ts';
import type { Sekunden } from '../lib/sekunden.ts';
import { inDateizeit } from '../lib/sprache/abschnitt.ts';
import type { Sprachzeile } from '../lib/sprache/zeilen.ts';

/** A range of a file that was heard by one model. */
export interface Transkriptstelle {
  datei: string;
  von: Sekunden<'datei'>;
  bis: Sekunden<'datei'>;
  modell: string;
  sprache: string;
  /** Single words, or whole sentences, which never count as words. */
  worte: boolean;
  /** What was heard right behind it. */
  danach?: readonly Dateistelle[];
}

interface Eintrag extends Transkriptstelle {
  /** Size and time of the file when it was heard; another state is another sound. */
  stand: string;
  teile: Promise<Sprachzeile<'abschnitt'>[]>;
  /** The same once it has been heard to its end. */
  gehoert: Sprachzeile<'abschnitt'>[] | null;
}

/** What was asked for last stands last. */
const speicher = new Map<string, Eintrag>();
const zaehler = { gerechnet: 0, gespart: 0 };

async function standVon(datei: string): Promise<string> {
  const stand = await velmo?.dateiStand(datei).catch(() => null);
  return `${stand?.bytes ?? 0}|${stand?.geaendert ?? 0}`;
}

/** What was heard in a range; recognised only once while this window lives. */
export async function transkriptHolen(
  stelle: Transkriptstelle,
  rechnen: () => Promise<Sprachzeile<'abschnitt'>[]>,
): Promise<Sprachzeile<'abschnitt'>[]> {
  const { modell, sprache, worte, danach = [] } = stelle;
  const stellen = [stelle, ...danach];
  const stand = (await Promise.all(stellen.map(({ datei }) => standVon(datei)))).join('|');
  const orte = stellen.map(({ datei, von, bis }) => [datei, von.toFixed(3), bis.toFixed(3)]);
  const schluessel = [orte, stand, modell, sprache || 'auto', worte].join('|');
  const bekannt = speicher.get(schluessel);
  if (bekannt) {
    const teile = await bekannt.teile.catch(() => null);
    // Whoever was hearing it has failed or was cancelled, which is no answer to this job.
    if (!teile) return transkriptHolen(stelle, rechnen);
    zaehler.gespart++;
    if (speicher.delete(schluessel)) speicher.set(schluessel, bekannt);
    return teile;
  }
  zaehler.gerechnet++;
  const eintrag: Eintrag = { ...stelle, stand, teile: rechnen(), gehoert: null };
  speicher.set(schluessel, eintrag);
  try {
    eintrag.gehoert = await eintrag.teile;
    return eintrag.gehoert;
  } catch (fehler) {
    // Whoever waits for it tries anew.
    if (speicher.get(schluessel) === eintrag) speicher.delete(schluessel);
    throw fehler;
  }
}

/** How much of a range its parts cover; what comes after a longer gap doesn't count. */
function gedeckt(teile: readonly Transkriptstelle[], von: Sekunden<'datei'>, bis: Sekunden<'datei'>): number {
  let reicht = von;
  let summe = 0;
  for (const teil of teile.toSorted((a, b) => a.von - b.von)) {
    if (teil.von > reicht + 0.5) break;
    summe += Math.max(0, Math.min(teil.bis, bis) - Math.max(teil.von, reicht));
    reicht = Math.max(reicht, teil.bis);
  }
  return summe;
}

/**
 * The words of a range, when nearly all of it has been heard; null otherwise. Where it was heard
 * more than once, as in another language, the last time counts.
 */
export async function woerterImSpeicher(
  datei: string,
  von: Sekunden<'datei'>,
  bis: Sekunden<'datei'>,
): Promise<{ modell: string; woerter: Sprachzeile[] } | null> {
  const stand = await standVon(datei);
  const innen = [...speicher.values()]
    .filter((e) => e.gehoert && e.worte && e.datei === datei && e.stand === stand)
    .filter((e) => e.von >= von - 0.001 && e.bis <= bis + 0.001)
    .reverse();
  if (innen.length === 0 || gedeckt(innen, von, bis) < 0.9 * (bis - von)) return null;
  const woerter = innen.flatMap((eintrag, i) => {
    const juengere = innen.slice(0, i);
    return eintrag
      .gehoert!.map((wort) => inDateizeit(wort, eintrag.von))
      .filter((wort) => {
        // The last word of a section may seem to end behind it.
        const mitte = Math.min((wort.von + wort.bis) / 2, eintrag.bis - 0.001);
        return !juengere.some((e) => mitte >= e.von && mitte < e.bis);
      });
  });
  return { modell: innen[0]!.modell, woerter: woerter.sort((a, b) => a.von - b.von) };
}

export const analyseZaehler = () => ({ ...zaehler });

/** Forgets everything that was heard. */
export function analyseLeeren(): void {
  speicher.clear();
  zaehler.gerechnet = 0;
  zaehler.gespart = 0;
}
