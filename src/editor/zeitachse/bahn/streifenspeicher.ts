import { velmo } from '../../../bruecke/zugang.ts';
import { type Streifenstueck, stueckBilder, stueckSchluessel } from '../../../lib/zeitachse/streifen.ts';

/** Fetched frames of a segment as JPEG data addresses; one that the file didn't have is null. */
export interface Streifenbilder extends Pick<Streifenstueck, 'von' | 'bis'> {
  bilder: readonly (string | null)[];
}

interface Wunsch {
  stueck: Streifenstueck;
  gebraucht: () => boolean;
}

const CACHE_GRENZE = 400;
/** Few at a time: the host does this beside more important work. */
const GLEICHZEITIG = 3;
/** A file that gave nothing is left alone for this many milliseconds, however often its clip is drawn. */
const PAUSE_NACH_FEHLER = 10_000;

const streifenCache = new Map<string, Streifenbilder>();
const unterwegs = new Set<string>();
const fehlgeschlagen = new Map<string, number>();
const wartend = new Map<string, Wunsch>();
const abonnenten = new Set<() => void>();

/** Calls back after each segment that arrives; gives the way to stop that. */
export function streifenAbonnieren(rueckruf: () => void): () => void {
  abonnenten.add(rueckruf);
  return () => {
    abonnenten.delete(rueckruf);
  };
}

/**
 * The frames of a segment if they are there. Otherwise they are fetched, if they are still wanted when their
 * turn comes, and the subscribers hear of it.
 */
export function filmstreifenBereichHolen(
  stueck: Streifenstueck,
  gebraucht: () => boolean,
): Streifenbilder | null {
  const schluessel = stueckSchluessel(stueck);
  const da = streifenCache.get(schluessel);
  if (da) return da;
  if (!unterwegs.has(schluessel) && Date.now() >= (fehlgeschlagen.get(schluessel) ?? 0)) {
    wartend.set(schluessel, { stueck, gebraucht });
    naechsteHolen();
  }
  return null;
}

function naechsteHolen() {
  for (const [schluessel, { stueck, gebraucht }] of wartend) {
    if (!velmo || unterwegs.size >= GLEICHZEITIG) return;
    wartend.delete(schluessel);
    if (gebraucht()) void holen(schluessel, stueck);
  }
}

async function holen(schluessel: string, stueck: Streifenstueck) {
  unterwegs.add(schluessel);
  const { datei, von, bis } = stueck;
  const bilder = await velmo!.filmstripBereich(datei, von, bis, stueckBilder(stueck)).catch(() => []);
  unterwegs.delete(schluessel);
  naechsteHolen();
  if (!bilder.some(Boolean)) {
    fehlgeschlagen.set(schluessel, Date.now() + PAUSE_NACH_FEHLER);
    return;
  }
  streifenCache.set(schluessel, { bilder, von, bis });
  if (streifenCache.size > CACHE_GRENZE) streifenCache.delete(streifenCache.keys().next().value!);
  for (const rueckruf of [...abonnenten]) rueckruf();
}
