/*
 * Works out a short's whole layout before it is built: tiles, crops, room for text and the height
 * of the subtitles, all as shares of the frame. shortBauplanBauen takes the tiles first, because
 * textzoneFinden looks for room beneath them and the subtitles are then centred in what it finds.
 * Contradictions on the way are collected and don't stop the work, so a plan comes back even when
 * its parts don't fit, and widersprueche has to be read along with it. bauplanUntertitel finally
 * turns the plan into pixels and width for the subtitles.
 */
import { prozentText } from '../anzeige/werte.ts';
import { TEXT_RAND, TEXT_RAND_UNTEN } from '../bild/sichererrand.ts';
import type { Kachel, Rechteck, Untertitelzeile, ZuschnittPunkt } from '../projekt/typen.ts';
import { kachelnOderRahmen } from './kacheln.ts';
import { layoutVon } from './layouts.ts';
import type { Laufquelle, Layoutkennung, Rahmenart, Rahmengroesse } from './typen.ts';
import type { Zone } from './zone.ts';

/** All that is decided about a short before it is built, and what doesn't fit together. */

/** Size of subtitles, a share of the frame's height. */
const SCHRIFT_ANTEIL = 0.045;
/** Less room than this is none for a line. */
const TEXTZONE_MIN = 0.06;
/** Height of the text that lies over the picture. */
const UEBER_BILD = 0.12;
/**
 * Slack for rounding, in shares of the frame and in seconds alike: a tile that ends at 1.0005
 * still counts as inside, one that ends at 1.002 doesn't.
 */
const GENAU = 0.001;

export type Bauplanwiderspruch =
  | 'zeitfenster'
  | 'kachelDraussen'
  | 'zonenZahl'
  | 'zoneDraussen'
  | 'bahnDraussen'
  | 'textzoneKnapp'
  | 'untertitelAusserhalb';

export interface Bauplaneingabe {
  von: number;
  bis: number;
  quelle: Pick<Laufquelle, 'clipId' | 'assetId' | 'pfad' | 'abdruck' | 'revision'>;
  ziel: Rahmengroesse;
  layout: Layoutkennung;
  rahmenArt?: Rahmenart;
  abstand?: number;
  /**
   * Their x and y are the middle of the crop, whereas those of a tile are its top left corner.
   */
  zonen: readonly Zone[];
  /**
   * Matched to zonen by index; null stands for a crop that stays where it is.
   */
  bahnen?: readonly (ZuschnittPunkt[] | null)[];
  kacheln?: readonly Kachel[] | null;
  herkunft?: string;
  /**
   * Times are on the same scale as von and bis, not counted from the start of the short.
   */
  untertitel?: readonly Untertitelzeile<'datei'>[];
  schriftAnteil?: number;
  /** Text that must lie over the picture may go between two rows of tiles. */
  textAnNaht?: boolean;
}

/**
 * Optional inputs are filled with their defaults here. The left-out ones are used up while
 * planning, and kacheln returns below as the list that was settled on.
 */
export interface ShortBauplan extends Required<Omit<Bauplaneingabe, 'abstand' | 'kacheln' | 'textAnNaht'>> {
  dauer: number;
  kacheln: Kachel[];
  /** Where text covers nothing. */
  textzone: Rechteck;
  /** Middle of the subtitles, a share of the frame's height. */
  untertitelY: number;
  /**
   * Empty when no check found anything; one kind may occur several times, for instance once per
   * tile.
   */
  widersprueche: { art: Bauplanwiderspruch; text: string }[];
  begruendung: string[];
  umfang: { entschieden: readonly string[]; offen: readonly string[] };
}

const PLAN_ENTSCHIEDEN = [
  'Quellabschnitt (Anfang und Ende in der Quelle)',
  'Layout und Rahmenart',
  'Zuschnitt je Kachel und die Bahnen der Verfolgung',
  'Wo Untertitel stehen dürfen, und welche Zeilen es sind',
] as const;
export const PLAN_OFFEN = [
  'Mehrere Quellabschnitte in einem Short und ihre Reihenfolge — ein Short ist derzeit genau ein zusammenhängender Ausschnitt.',
  'Passende B-Roll zum Gesagten. Die Technik dafür liegt in `lib/broll` und wird von VELMO Regie genutzt; für Shorts ist sie nicht angeschlossen.',
  'Musik, Tempowechsel, Effekte und Übergänge — die setzt der Nutzer von Hand in der Zeitachse.',
  'Eine gestalterische Bewertung des Ergebnisses. Der Plan prüft Widersprüche, nicht Geschmack.',
] as const;

const gerundet = (zahl: number) => Math.round(zahl * 1000) / 1000;
/**
 * Expects the top left corner, so a crop given by its middle must be shifted by half its size
 * first.
 */
const drinnen = ({ x, y, b, h }: Rechteck) =>
  x >= -GENAU && y >= -GENAU && x + b <= 1 + GENAU && y + h <= 1 + GENAU;

/** Where the rows of tiles meet in the middle of the frame: text there covers no face. Null where they don't. */
function mittelnaht(kacheln: readonly Rechteck[]): number | null {
  // Only tiles that end near the middle can form the upper row.
  const reihe = kacheln.map(({ y, h }) => y + h).filter((ende) => ende > 0.4 && ende < 0.6);
  const oben = Math.max(...reihe);
  // The highest start among tiles that begin at or below that row. Without one this is Infinity,
  // which fails the test against 0.6.
  const unten = Math.min(...kacheln.filter(({ y }) => y >= oben - GENAU).map(({ y }) => y));
  // Each tile must lie wholly above or below the seam; one that reaches across it, say from 0.3 to
  // 0.7, rules the seam out.
  const getrennt = kacheln.every(({ y, h }) => y + h <= oben + GENAU || y >= unten - GENAU);
  // Tiles from 0 to 0.49 and from 0.51 to 1 give a seam at 0.5. An empty reihe ends in null as
  // well, so the -Infinity in oben doesn't get out.
  return reihe.length && unten < 0.6 && getrennt ? (oben + unten) / 2 : null;
}

/** The room for text: under the tiles, or over the picture where none is left. */
export function textzoneFinden(
  kacheln: readonly Rechteck[],
  anNaht = false,
): { zone: Rechteck; frei: number; ueberBild: boolean } {
  const zone = (y: number, h: number) => ({
    x: TEXT_RAND,
    y: gerundet(y),
    b: 1 - 2 * TEXT_RAND,
    h: gerundet(h),
  });
  const unten = 1 - TEXT_RAND_UNTEN;
  // The lowest edge of all tiles decides; without tiles the text may begin at the upper margin.
  const ende = kacheln.length ? Math.max(...kacheln.map(({ y, h }) => y + h)) : TEXT_RAND;
  // Tiles that reach below the usable part would make this negative, hence the 0.
  const frei = gerundet(Math.max(0, unten - ende));
  if (frei >= TEXTZONE_MIN) return { zone: zone(ende, frei), frei, ueberBild: false };
  const naht = anNaht ? mittelnaht(kacheln) : null;
  // Around a seam at 0.5 the text zone runs from 0.44 to 0.56; without a seam it sits right above
  // the lower margin.
  const beginn = naht === null ? unten - UEBER_BILD : naht - UEBER_BILD / 2;
  return { zone: zone(beginn, UEBER_BILD), frei, ueberBild: true };
}

export function shortBauplanBauen(eingabe: Bauplaneingabe): ShortBauplan {
  const { von, bis, zonen, rahmenArt = 'voll', abstand = 0, schriftAnteil = SCHRIFT_ANTEIL } = eingabe;
  // Without paths each zone gets a null, which keeps the indexes of both lists in step.
  const { herkunft = '', untertitel = [], bahnen = zonen.map(() => null) } = eingabe;
  const widersprueche: ShortBauplan['widersprueche'] = [];
  const begruendung: string[] = [];
  const melden = (art: Bauplanwiderspruch, text: string) => widersprueche.push({ art, text });

  if (bis <= von)
    melden(
      'zeitfenster',
      `Das Zeitfenster ist leer oder verkehrt herum (${gerundet(von)} bis ${gerundet(bis)}).`,
    );
  const layout = layoutVon(eingabe.layout);
  const vorgesehen = layout.rahmen(abstand, rahmenArt);
  // A list of the plan's own, so adding to it later doesn't touch the one that came in.
  const kacheln = [...kachelnOderRahmen(eingabe.kacheln, vorgesehen)];
  begruendung.push(
    `Layout „${layout.name}", ${kacheln.length} Kachel(n), ${rahmenArt === 'mittig' ? 'Streifen in der Mitte.' : 'Bild bis an den Rand.'}`,
  );
  kacheln.forEach((kachel, i) => {
    const [x, y, b, h] = [kachel.x, kachel.y, kachel.b, kachel.h].map(gerundet);
    if (!drinnen(kachel))
      melden('kachelDraussen', `Kachel ${i + 1} liegt nicht ganz im Bild (x ${x}, y ${y}, ${b}×${h}).`);
  });
  if (zonen.length !== layout.zonen)
    melden('zonenZahl', `Das Layout braucht ${layout.zonen} Ausschnitt(e), es sind ${zonen.length} da.`);
  zonen.forEach(({ x, y, b, h }, i) => {
    if (!drinnen({ x: x - b / 2, y: y - h / 2, b, h }))
      melden('zoneDraussen', `Ausschnitt ${i + 1} ragt aus dem Quellbild heraus.`);
    // A crop without a path yields 0 here, and a path is reported once with the number of its
    // points outside.
    const draussen = (bahnen[i] ?? []).filter((punkt) => !drinnen({ ...punkt, b, h })).length;
    if (draussen)
      melden(
        'bahnDraussen',
        `Die Bahn von Ausschnitt ${i + 1} läuft an ${draussen} Stelle(n) aus dem Quellbild.`,
      );
  });
  const wandernd = bahnen.filter(Boolean).length;
  if (wandernd) begruendung.push(`${wandernd} Ausschnitt(e) wandern mit dem Motiv mit.`);

  const { zone: textzone, frei, ueberBild } = textzoneFinden(kacheln, eingabe.textAnNaht);
  // Text over the picture is only reported when a strip was left that is too small. Where tiles
  // fill the usable height there was no room to expect, so nothing is said.
  if (ueberBild && frei > GENAU)
    melden(
      'textzoneKnapp',
      `Unter dem Bild bleiben nur ${prozentText(frei)} frei — zu wenig für eine Zeile, weil die unteren ${prozentText(TEXT_RAND_UNTEN)} auf Telefonen von Bedienleisten verdeckt werden. Die Untertitel liegen deshalb über dem Bild.`,
    );
  const { y, h } = textzone;
  // As long as the type is no taller than the zone, this is simply the zone's middle: 0.44 with a
  // height of 0.12 gives 0.5. Taller type is placed so that its lower edge meets that of the zone
  // and it sticks out at the top.
  const untertitelY = gerundet(
    Math.min(y + h - schriftAnteil / 2, Math.max(y + schriftAnteil / 2, y + h / 2)),
  );
  begruendung.push(
    `Untertitel sitzen bei ${prozentText(untertitelY)} der Bildhöhe, in der freien Zone von ${Math.round(y * 100)} bis ${prozentText(y + h)}.`,
  );
  // Finds only the first line that lies wholly outside. For a short from 10 to 20, a line from
  // 19.5 to 21 passes and one from 20 to 21 is reported.
  const ausserhalb = untertitel.find(({ start, ende }) => ende <= von + GENAU || start >= bis - GENAU);
  if (ausserhalb)
    melden(
      'untertitelAusserhalb',
      `Eine Untertitelzeile liegt außerhalb des Shorts (${gerundet(ausserhalb.start)}–${gerundet(ausserhalb.ende)}).`,
    );
  if (untertitel.length) begruendung.push(`${untertitel.length} Untertitelzeile(n).`);

  // With an empty or reversed time window dauer is zero or negative, so 'zeitfenster' must be
  // checked before anything relies on it.
  return {
    von,
    bis,
    quelle: eingabe.quelle,
    ziel: eingabe.ziel,
    layout: eingabe.layout,
    rahmenArt,
    dauer: gerundet(bis - von),
    kacheln,
    zonen,
    bahnen,
    textzone,
    untertitel,
    untertitelY,
    schriftAnteil,
    widersprueche,
    begruendung,
    herkunft,
    umfang: { entschieden: PLAN_ENTSCHIEDEN, offen: PLAN_OFFEN },
  };
}

/** How the plan places subtitles: their middle, size in pixels and width. */
export const bauplanUntertitel = ({
  untertitel,
  untertitelY,
  schriftAnteil,
  ziel,
  textzone,
}: ShortBauplan) => ({
  zeilen: untertitel,
  y: untertitelY,
  groesse: Math.round(schriftAnteil * ziel.h),
  breiteAnteil: textzone.b,
});
