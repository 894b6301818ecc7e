import { velmo } from '../bruecke/zugang.ts';
import type { Sprachzeile } from '../lib/sprache/zeilen.ts';

/** A range of a file that was heard by one model. */
export interface Hoerstelle {
  datei: string;
  von: number;
  bis: number;
  modell: string;
  sprache: string;
  /** Single words, or whole sentences, which never count as words. */
  worte: boolean;
}

interface Eintrag extends Hoerstelle {
  /** Size and time of the file when it was heard; another state is another sound. */
  stand: string;
  /** In seconds from the range's start. */
  teile: Promise<Sprachzeile[]>;
}

const speicher = new Map<string, Eintrag>();
const zaehler = { gerechnet: 0, gespart: 0 };

async function standVon(datei: string): Promise<string> {
  const stand = await velmo?.dateiStand(datei).catch(() => null);
  return `${stand?.bytes ?? 0}|${stand?.geaendert ?? 0}`;
}

/** What was heard in a range; recognised only once while this window lives. */
export async function transkriptHolen(
  stelle: Hoerstelle,
  rechnen: () => Promise<Sprachzeile[]>,
): Promise<Sprachzeile[]> {
  const { datei, von, bis, modell, sprache, worte } = stelle;
  const stand = await standVon(datei);
  const schluessel = [datei, stand, von.toFixed(3), bis.toFixed(3), modell, sprache || 'auto', worte].join(
    '|',
  );
  const bekannt = speicher.get(schluessel);
  if (bekannt) {
    const teile = await bekannt.teile.catch(() => null);
    // Whoever was hearing it has failed or was cancelled, which is no answer to this job.
    if (!teile) return transkriptHolen(stelle, rechnen);
    zaehler.gespart++;
    return teile;
  }
  zaehler.gerechnet++;
  const teile = rechnen();
  speicher.set(schluessel, { ...stelle, stand, teile });
  // Whoever waits for it hears of the failure; the next one tries anew.
  teile.catch(() => speicher.delete(schluessel));
  return teile;
}

/** The words of a range in seconds of the file, when nearly all of it has been heard; null otherwise. */
export async function woerterImSpeicher(
  datei: string,
  von: number,
  bis: number,
): Promise<{ modell: string; woerter: Sprachzeile[] } | null> {
  const stand = await standVon(datei);
  const innen = [...speicher.values()]
    .filter((e) => e.worte && e.datei === datei && e.stand === stand)
    .filter((e) => e.von >= von - 0.001 && e.bis <= bis + 0.001)
    .sort((a, b) => a.von - b.von || b.bis - a.bis);
  const woerter: Sprachzeile[] = [];
  let reicht = von;
  let gedeckt = 0;
  for (const eintrag of innen) {
    if (eintrag.von > reicht + 0.5) break;
    const teile = await eintrag.teile.catch(() => null);
    if (!teile) continue;
    const ab = reicht;
    for (const wort of teile) {
      const imFilm = { ...wort, von: wort.von + eintrag.von, bis: wort.bis + eintrag.von };
      // Where two ranges overlap, the first has the word already.
      if ((imFilm.von + imFilm.bis) / 2 >= ab) woerter.push(imFilm);
    }
    gedeckt += Math.max(0, Math.min(eintrag.bis, bis) - Math.max(eintrag.von, reicht));
    reicht = Math.max(reicht, eintrag.bis);
  }
  if (innen.length === 0 || gedeckt < 0.9 * (bis - von)) return null;
  return { modell: innen[0]!.modell, woerter };
}

export const analyseZaehler = () => ({ ...zaehler });

/** Forgets everything that was heard. */
export function analyseLeeren(): void {
  speicher.clear();
  zaehler.gerechnet = 0;
  zaehler.gespart = 0;
}
