/*
 * Picks excerpts from a range by its picture changes and motion, and by a look at the pictures
 * where one is offered. The range is cut at the changes, long shots are split where they are calm,
 * and scraps are joined or dropped. What remains is scored, and the best that keep apart are
 * returned in order of time. Sections use the time of the recording, while changes and motion
 * count from the start of the range, which is why that start is handed along.
 */
import { begrenzt } from '../../begrenzt.ts';
import type { Bewegungsverlauf, Bildabschnitt, Bildeindruck } from './typen.ts';

/** Chooses excerpts of material without speech by what is seen. */

const ABSCHNITT_LUECKE = 0.5;
/**
 * Rounds seconds to milliseconds.
 */
const tausendstel = (zahl: number) => Math.round(zahl * 1000) / 1000;

/**
 * `anSzene` tells whether the section begins at a picture change, not at the start of the range or
 * at a cut made in a calm place.
 */
interface Abschnitt {
  von: number;
  bis: number;
  anSzene: boolean;
}
const laenge = ({ von, bis }: Abschnitt) => bis - von;

/**
 * Changes within 0.05 seconds of either end are ignored, as they would leave slivers. For a range
 * from 10 to 20, changes at 0.02 and 4 give 10–14 and 14–20, and only the second begins at a
 * change.
 */
export function szenenAbschnitte(szenen: readonly number[], von: number, bis: number): Abschnitt[] {
  const schnitte = szenen
    .map((zeit) => zeit + von)
    .filter((zeit) => zeit > von + 0.05 && zeit < bis - 0.05)
    .sort((a, b) => a - b);
  const grenzen = [von, ...schnitte, bis];
  return grenzen.slice(1).map((ende, i) => ({ von: grenzen[i]!, bis: ende, anSzene: i > 0 }));
}

/** Mean motion of a stretch. */
export function mittlereBewegung(
  { fps, werte }: Bewegungsverlauf,
  von: number,
  bis: number,
  bereichVon: number,
): number {
  // Rounds outwards so that frames touched in part count too. At 2 values a second, 1 to 2.25
  // seconds into the range takes values 2 to 4. The lower bound of 0 matters because `slice` would
  // count a negative index from the end.
  const teil = werte.slice(
    Math.max(0, Math.floor((von - bereichVon) * fps)),
    Math.max(0, Math.ceil((bis - bereichVon) * fps)),
  );
  // An empty stretch divides by 1 and so counts as motionless.
  return Math.min(1, teil.reduce((summe, wert) => summe + wert, 0) / (teil.length || 1));
}

/** Neither standstill nor turmoil makes a good short. */
export function bewegungsPunkte(m: number): number {
  // The extremes are tested first. A mean of 0.05 gives 60, 0.2 gives 100 and 0.5 gives 75. The
  // outer limits are the ones that `ruhe` uses, so that score and sentence agree.
  if (m <= 0.02) return 25;
  if (m >= 0.6) return 45;
  if (m < 0.08) return 60;
  return m > 0.35 ? 75 : 100;
}

/** Cuts a long shot where it is calm. No part is longer than `maxDauer`. */
export function abschnittTeilen(
  abschnitt: Abschnitt,
  bewegung: Bewegungsverlauf | null,
  bereichVon: number,
  maxDauer: number,
  minDauer: number,
): Abschnitt[] {
  const dauer = laenge(abschnitt);
  if (dauer <= maxDauer) return [abschnitt];
  // The fewest parts that can keep the limit: 100 seconds with at most 30 make 4, ideally cut at
  // 25, 50 and 75. Each cut may move up to half a part, here 12.5 seconds, to find calm.
  const teile = Math.ceil(dauer / maxDauer);
  const radius = Math.max(0.3, Math.min(dauer / teile / 2, maxDauer / 2));
  const grenzen = [abschnitt.von];
  for (let j = 1; j < teile; j++) {
    const mitte = abschnitt.von + (dauer * j) / teile;
    // So that what is left can still be cut into parts that are short enough.
    const frueh = Math.max(abschnitt.bis - (teile - j) * maxDauer, grenzen.at(-1)! + minDauer / 2);
    // In that example, with at least 15 seconds a part, the first cut may lie from 10 to 30. Any
    // earlier, and the other three parts could not cover the rest.
    const spaet = Math.min(grenzen.at(-1)! + maxDauer, abschnitt.bis - minDauer / 2);
    // Where the two limits cross, the earlier one wins, so that the range is never upside down.
    const passend = (zeit: number) => begrenzt(zeit, frueh, Math.max(frueh, spaet));
    let bester = passend(mitte);
    if (bewegung && bewegung.fps > 0 && bewegung.werte.length) {
      const bild = 1 / bewegung.fps;
      let ruhigste = Number.POSITIVE_INFINITY;
      for (let zeit = passend(mitte - radius); zeit <= passend(mitte + radius); zeit += bild) {
        // Looks one frame to either side. Only a smaller value replaces the best, so the first of
        // equally calm moments is kept.
        const unruhe = mittlereBewegung(bewegung, zeit - bild, zeit + bild, bereichVon);
        if (unruhe < ruhigste) [bester, ruhigste] = [zeit, unruhe];
      }
    }
    grenzen.push(tausendstel(bester));
  }
  grenzen.push(abschnitt.bis);
  // Only the first part inherits the picture change; the others begin at a calm cut.
  return grenzen.slice(1).map((bis, i) => ({ von: grenzen[i]!, bis, anSzene: abschnitt.anSzene && i === 0 }));
}

/** Joins what is too short with what is before it, if they fit together; the rest of it goes. */
export function abschnitteVerschmelzen(
  abschnitte: readonly Abschnitt[],
  minDauer: number,
  maxDauer: number,
): Abschnitt[] {
  const neu: Abschnitt[] = [];
  for (const abschnitt of abschnitte) {
    const davor = neu.at(-1);
    // With 10 to 30 seconds allowed, sections of 20, 5, 28 and 4 become 25 and 28: the 5 fits the
    // one before it, but the 4 would make 32 and is dropped below. The list holds copies, so
    // lengthening one leaves the input alone.
    if (davor && laenge(abschnitt) < minDauer && abschnitt.bis - davor.von <= maxDauer)
      davor.bis = abschnitt.bis;
    else neu.push({ ...abschnitt });
  }
  return neu.filter((abschnitt) => laenge(abschnitt) >= minDauer);
}

/**
 * Each source may be absent, and one that fails counts as having found nothing.
 */
export interface Bildquellen {
  /** Picture changes, from the start of the range. */
  szenen?: (() => Promise<readonly number[]>) | undefined;
  bewegung?: (() => Promise<Bewegungsverlauf | null>) | undefined;
  bild?: ((von: number, bis: number) => Promise<Bildeindruck | null>) | undefined;
  melden: (text: string, prozent: number) => void;
  signal: AbortSignal;
}

/**
 * `szenen` is the number of changes found, and `mitBild` tells whether at least one section got a
 * verdict on its pictures.
 */
export interface Bildwahl {
  stellen: Bildabschnitt[];
  hinweise: string[];
  szenen: number;
  mitBild: boolean;
}

const ruhe = (m: number) => {
  if (m <= 0.02) return 'Im Bild bewegt sich fast nichts.';
  return m >= 0.6
    ? 'Im Bild ist durchgehend viel Bewegung.'
    : 'Im Bild passiert etwas, ohne dass es unruhig wird.';
};

export async function stellenAusBild(
  { szenen: szenenHolen, bewegung: bewegungHolen, bild: bildHolen, melden, signal }: Bildquellen,
  {
    von,
    bis,
    maxDauer,
    minDauer,
    anzahl,
  }: { von: number; bis: number; maxDauer: number; minDauer: number; anzahl: number },
): Promise<Bildwahl> {
  const hinweise: string[] = [];
  melden('Sucht Bildwechsel…', 10);
  const szenen = (await szenenHolen?.().catch(() => [])) ?? [];
  // A source's rejection was swallowed above, so without this check a cancelled search would go on
  // as if there were no changes.
  signal.throwIfAborted();
  melden('Misst die Bewegung…', 30);
  const verlauf = (await bewegungHolen?.().catch(() => null)) ?? null;
  signal.throwIfAborted();
  // A curve that hardly leaves zero is no basis for placing cuts, but `verlauf` still serves for
  // the scores below.
  const bewegt = verlauf?.werte.some((wert) => wert > 0.02) ? verlauf : null;
  // Shares the `hinweise` array, so notes pushed later are in it when it is returned.
  const ohne = { stellen: [], hinweise, szenen: szenen.length, mitBild: false };
  if (!szenen.length && !bewegt) {
    hinweise.push(
      'In diesem Material ist weder Sprache noch Bewegung noch ein Bildwechsel zu finden. Es gibt hier nichts, woran sich eine Auswahl festmachen ließe — bitte die Stellen von Hand setzen.',
    );
    return ohne;
  }
  if (!szenen.length)
    hinweise.push('Es wurde kein Bildwechsel gefunden; die Stellen stammen aus dem Verlauf der Bewegung.');
  const abschnitte = abschnitteVerschmelzen(
    szenenAbschnitte(szenen, von, bis).flatMap((abschnitt) =>
      abschnittTeilen(abschnitt, bewegt, von, maxDauer, minDauer),
    ),
    minDauer,
    maxDauer,
  );
  if (!abschnitte.length) {
    hinweise.push(
      `Kein Abschnitt war mindestens ${Math.round(minDauer)} Sekunden lang. Eine andere Längeneinstellung hilft hier meistens.`,
    );
    return ohne;
  }

  melden('Sieht sich die Abschnitte an…', 55);
  let ohneBild = 0;
  const bewertet: Bildabschnitt[] = [];
  for (const [i, abschnitt] of abschnitte.entries()) {
    signal.throwIfAborted();
    const bewegung = verlauf ? mittlereBewegung(verlauf, abschnitt.von, abschnitt.bis, von) : 0;
    let punkte = bewegungsPunkte(bewegung);
    const saetze = [
      abschnitt.anSzene
        ? 'Der Ausschnitt beginnt an einem Bildwechsel.'
        : 'Der Ausschnitt beginnt dort, wo am wenigsten passiert.',
      ruhe(bewegung),
    ];
    if (bildHolen) {
      // Progress runs from 55 towards 90; with four sections the third reports 72.5.
      melden(`Sieht sich Abschnitt ${i + 1} von ${abschnitte.length} an…`, 55 + (35 * i) / abschnitte.length);
      const bild = await bildHolen(abschnitt.von, abschnitt.bis).catch(() => null);
      if (bild) {
        // Motion and picture weigh the same: 100 and 61 give 81. Without a verdict the motion
        // score stands alone.
        punkte = Math.round((punkte + bild.punkte) / 2);
        saetze.push(bild.text);
      } else ohneBild++;
    }
    bewertet.push({
      von: tausendstel(abschnitt.von),
      bis: tausendstel(abschnitt.bis),
      punkte,
      begruendung: saetze.filter(Boolean).join(' '),
      anSzene: abschnitt.anSzene,
      bewegung: tausendstel(bewegung),
    });
  }
  const mitBild = Boolean(bildHolen) && ohneBild < abschnitte.length;
  if (!bildHolen)
    hinweise.push(
      'Was im Bild zu sehen ist, wurde nicht ausgewertet — ausgewählt wurde allein nach Bildwechseln und Bewegung.',
    );
  else if (!mitBild)
    hinweise.push(
      'Die Bildauswertung hat zu keinem Abschnitt etwas geliefert; ausgewählt wurde allein nach Bildwechseln und Bewegung.',
    );
  else if (ohneBild)
    hinweise.push(
      `Bei ${ohneBild} von ${abschnitte.length} Abschnitten hat die Bildauswertung nichts geliefert.`,
    );

  melden('Wählt aus…', 95);
  const stellen: Bildabschnitt[] = [];
  // Sorting is stable, so of equal scores the earlier section comes first.
  for (const abschnitt of bewertet.toSorted((a, b) => b.punkte - a.punkte)) {
    if (stellen.length >= anzahl) break;
    // Sections that merely touch count as near too: once 10–20 is chosen, 20–30 is out, since it
    // would have to begin at 20.5 or later.
    const nah = stellen.some(
      (da) => abschnitt.von < da.bis + ABSCHNITT_LUECKE && abschnitt.bis > da.von - ABSCHNITT_LUECKE,
    );
    if (!nah) stellen.push(abschnitt);
  }
  if (stellen.length < anzahl)
    hinweise.push(
      `Gesucht waren ${anzahl} Stellen, gefunden ${stellen.length}. Im Bild ließen sich nicht mehr brauchbare Abschnitte unterscheiden (${abschnitte.length} geprüft).`,
    );
  return { stellen: stellen.sort((a, b) => a.von - b.von), hinweise, szenen: szenen.length, mitBild };
}
