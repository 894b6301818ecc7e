import { velmo } from '../../../bruecke/zugang.ts';
import { type Streifenstueck, stueckBilder, stueckSchluessel } from '../geometrie/streifen.ts';

/** Fetched frames of a segment as JPEG data addresses; one that the file didn't have is null. */
interface Streifenbilder extends Pick<Streifenstueck, 'von' | 'bis'> {
  bilder: readonly (string | null)[];
}

/** A segment that waits for its turn, and the canvases that show it. */
interface Wunsch {
  stueck: Streifenstueck;
  fuer: Set<Node>;
}

const CACHE_GRENZE = 400;
/** Few at a time: the host does this beside more important work. */
const GLEICHZEITIG = 3;
/** Frames that the host gives in one answer; a segment may need several. */
const JE_ANFRAGE = 60;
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
 * The frames of a segment if they are there. Otherwise they are fetched, if the canvas is still on the page when
 * their turn comes, and the subscribers hear of it.
 */
export function filmstreifenBereichHolen(stueck: Streifenstueck, fuer: Node): Streifenbilder | null {
  const schluessel = stueckSchluessel(stueck);
  const da = streifenCache.get(schluessel);
  if (da) return da;
  if (!unterwegs.has(schluessel) && performance.now() >= (fehlgeschlagen.get(schluessel) ?? 0)) {
    const wunsch = wartend.get(schluessel) ?? { stueck, fuer: new Set() };
    wunsch.fuer.add(fuer);
    wartend.set(schluessel, wunsch);
    naechsteHolen();
  }
  return null;
}

function naechsteHolen() {
  for (const [schluessel, { stueck, fuer }] of wartend) {
    if (!velmo || unterwegs.size >= GLEICHZEITIG) return;
    wartend.delete(schluessel);
    if ([...fuer].some((leinwand) => leinwand.isConnected)) void holen(schluessel, stueck);
  }
}

async function bilderHolen(stueck: Streifenstueck): Promise<(string | null)[]> {
  const { datei, von, bis } = stueck;
  const anzahl = stueckBilder(stueck);
  const teile = Math.ceil(anzahl / JE_ANFRAGE);
  const jeTeil = Math.ceil(anzahl / teile);
  const zeit = (teil: number) => von + ((bis - von) * teil) / teile;
  const antworten = await Promise.all(
    Array.from({ length: teile }, (_, teil) =>
      velmo!.filmstripBereich(datei, zeit(teil), zeit(teil + 1), jeTeil).catch(() => []),
    ),
  );
  // A part that gave less keeps its place, so that the others stay at their times.
  return antworten.flatMap((bilder) => Array.from({ length: jeTeil }, (_, i) => bilder[i] ?? null));
}

async function holen(schluessel: string, stueck: Streifenstueck) {
  unterwegs.add(schluessel);
  const bilder = await bilderHolen(stueck);
  unterwegs.delete(schluessel);
  naechsteHolen();
  if (!bilder.some(Boolean)) {
    fehlgeschlagen.set(schluessel, performance.now() + PAUSE_NACH_FEHLER);
    return;
  }
  streifenCache.set(schluessel, { bilder, von: stueck.von, bis: stueck.bis });
  if (streifenCache.size > CACHE_GRENZE) streifenCache.delete(streifenCache.keys().next().value!);
  for (const rueckruf of [...abonnenten]) rueckruf();
}
