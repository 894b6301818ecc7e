import { begrenzt } from '../begrenzt.ts';
import type { Punkt } from '../bild/punkt.ts';
import type { Rechteck } from '../projekt/typen.ts';

/** Finds a piece of a picture again in the next one, by its brightness, and tells when it can't. */

/** Brightness of each pixel from 0 to 255, row by row. */
export interface Graubild {
  breite: number;
  hoehe: number;
  werte: Float32Array;
}

const GROESSTE_BREITE = 960;

/**
 * Width at which a picture is compared. Each of its pixels stands for as many whole ones of the file, so that a line of
 * small text that was scrolled looks the same again.
 */
export const trackerBreite = (breite: number): number =>
  Math.round(breite / Math.max(1, Math.ceil(breite / GROESSTE_BREITE)));

/** Sides of the piece in pixels; half of the window is enough. */
const KLEINSTES = 12;
const GROESSTES = 96;
/** So many rows and columns of it count at most. */
const STICHPROBEN = 24;
/** Share of the picture's width by which it can move from one picture to the next. Beyond that it has jumped. */
const REICHWEITE = 0.056;
/** Pixels by which places that are known can be wrong. */
const UNGENAU = 4;
/** How much of the piece stays as it was: it may turn and change its light, but it shall not wander off. */
const TREUE = 0.7;

/** How different the piece may look as a share of its own contrast: on a screen, and where it turns and blurs. */
const GLEICH = 0.08;
const FREMD = 0.7;
/** From then on it isn't something on a screen. */
const LEBENDIG = 0.15;
/** An even area differs about so much. */
const LEER = 1.05;
/** How long what was usual stays so, from one picture to the next. */
const GEWOHNHEIT = 0.8;
/** A place is the right one when all others look so many times as different. */
const EINDEUTIG = { nah: 1.5, fern: 2.2 };
/** Brightness that may be noise, so that an even wall has a contrast, too. */
const RAUSCHEN = 4;

/** A place in the picture, by its corner in pixels, and how different it looks. */
interface Stelle {
  x: number;
  y: number;
  abstand: number;
}

/** Whether two places are further apart than that. */
const abseits = (a: Punkt, b: Punkt, x: number, y: number): boolean =>
  Math.abs(a.x - b.x) > x || Math.abs(a.y - b.y) > y;

/** The outermost of places: of thousands they say as much as all. */
const aeusserste = (stellen: readonly Stelle[]): Stelle[] =>
  stellen.length < 4
    ? [...stellen]
    : (['x', 'y'] as const).flatMap((seite) => [
        stellen.reduce((a, b) => (b[seite] < a[seite] ? b : a)),
        stellen.reduce((a, b) => (b[seite] > a[seite] ? b : a)),
      ]);

/** Brightness by which a pixel may change though nothing has happened. */
const UNVERAENDERT = 12;

/** Whether two pictures show the same, as those of a screen on which nobody does anything. */
export const gleicheBilder = (a: Graubild, b: Graubild): boolean =>
  a.werte.every((wert, i) => Math.abs(wert - b.werte[i]!) < UNVERAENDERT);

/** The brightness of a picture (RGBA). */
export function graubild(pixel: Uint8ClampedArray, breite: number, hoehe: number): Graubild {
  const werte = new Float32Array(breite * hoehe);
  for (let i = 0; i < werte.length; i++)
    werte[i] = 0.299 * pixel[4 * i]! + 0.587 * pixel[4 * i + 1]! + 0.114 * pixel[4 * i + 2]!;
  return { breite, hoehe, werte };
}

/** Where a piece is, or all places at which it could be. */
export interface Fund {
  sicher: boolean;
  orte: Punkt[];
}

/** Follows a piece from picture to picture; places and sizes are shares of the picture. */
export class Tracker {
  private readonly b: number;
  private readonly h: number;
  private mitte: Punkt;
  private muster: Float32Array;
  /** Of its rows and columns every so many count. */
  private readonly schritt: Punkt;
  /** How different the piece has looked of late from one picture to the next. */
  private gewohnt = 0;

  constructor(erstes: Graubild, start: Punkt, groesse: Pick<Rechteck, 'b' | 'h'>) {
    const seite = (anteil: number, pixel: number) =>
      begrenzt(Math.round((anteil * pixel) / 2), KLEINSTES, GROESSTES);
    this.b = seite(groesse.b, erstes.breite);
    this.h = seite(groesse.h, erstes.hoehe);
    this.schritt = { x: Math.ceil(this.b / STICHPROBEN), y: Math.ceil(this.h / STICHPROBEN) };
    this.mitte = { x: start.x * erstes.breite, y: start.y * erstes.hoehe };
    this.muster = this.stueck(erstes);
  }

  /**
   * Looks for the piece in the next picture: nearby, unless it was lost before, and then everywhere. With `weiter` it also
   * goes on where it isn't sure.
   */
  folgen(bild: Graubild, verloren = false, weiter = true): Fund {
    const kontrast = this.kontrast();
    const reichweite = Math.round(REICHWEITE * bild.breite);
    const gewoehnlich = Math.min(FREMD, GLEICH + 2 * this.gewohnt) * kontrast;
    const [nah] = this.stellen(bild, [this.mitte], reichweite);
    if (nah && !verloren && nah.abstand <= gewoehnlich) return this.gefunden(bild, nah, kontrast);

    const gleich = (GLEICH / 2) * kontrast;
    const aehnliche = this.stellen(bild, [this.mitte], Math.max(bild.breite, bild.hoehe), {
      hoechstens: LEER * kontrast,
      auch: (abstand) => EINDEUTIG.fern * Math.max(abstand, gleich),
    });
    const [beste] = aehnliche;
    if (beste) {
      const zweite = aehnliche.find((eine) => abseits(eine, beste, this.b / 2, this.h / 2));
      const deutlich = (zweite?.abstand ?? LEER * kontrast) / Math.max(beste.abstand, gleich);
      const gesprungen = abseits(beste, this.ecke(this.mitte), reichweite, reichweite);
      if (gesprungen ? deutlich > EINDEUTIG.fern && beste.abstand <= gewoehnlich : deutlich > EINDEUTIG.nah)
        return this.gefunden(bild, beste, kontrast);
    }

    const moegliche = aehnliche.filter(({ abstand }) => abstand <= FREMD * kontrast);
    const orte = [this.ort(bild), ...aeusserste(moegliche).map((eine) => this.ort(bild, eine))];
    // A face that turned away is still there. Writing never changes, so it must be somewhere else.
    if (weiter && nah && this.gewohnt > LEBENDIG) orte.push(...this.gefunden(bild, nah, kontrast).orte);
    return { sicher: false, orte };
  }

  /** Where the piece is in a picture from between two others, in which it was at these places. */
  dazwischen(bild: Graubild, a: Punkt, b: Punkt): Punkt {
    const mitten = [a, b].map(({ x, y }) => ({ x: x * bild.breite, y: y * bild.hoehe }));
    const [beste] = this.stellen(bild, mitten, UNGENAU);
    return beste ? this.ort(bild, beste) : a;
  }

  private gefunden(bild: Graubild, stelle: Stelle, kontrast: number): Fund {
    const ecke = this.ecke(this.mitte);
    this.mitte = { x: this.mitte.x + stelle.x - ecke.x, y: this.mitte.y + stelle.y - ecke.y };
    this.gewohnt = Math.max(stelle.abstand / kontrast, GEWOHNHEIT * this.gewohnt);
    const neues = this.stueck(bild);
    this.muster = this.muster.map((wert, i) => TREUE * wert + (1 - TREUE) * neues[i]!);
    return { sicher: true, orte: [this.ort(bild)] };
  }

  /**
   * The place between these, and `rand` pixels around them, that looks most like the piece, and behind it all others that
   * differ by no more than `auch` tells.
   */
  private stellen(
    bild: Graubild,
    mitten: readonly Punkt[],
    rand: number,
    { hoechstens = Number.POSITIVE_INFINITY, auch = (abstand: number) => abstand } = {},
  ): Stelle[] {
    const ecken = mitten.map((mitte) => this.ecke(mitte));
    const spanne = (werte: readonly number[], ende: number) =>
      [Math.max(0, Math.min(...werte) - rand), Math.min(ende, Math.max(...werte) + rand)] as const;
    const [links, rechts] = spanne(
      ecken.map(({ x }) => x),
      bild.breite - this.b,
    );
    const [oben, unten] = spanne(
      ecken.map(({ y }) => y),
      bild.hoehe - this.h,
    );
    const stellen: Stelle[] = [];
    let kleinster = Number.POSITIVE_INFINITY;
    let grenze = hoechstens;
    const versuchen = (x: number, y: number) => {
      const abstand = this.abstand(bild, x, y, grenze);
      if (abstand >= grenze) return;
      stellen.push({ x, y, abstand });
      if (abstand >= kleinster) return;
      kleinster = abstand;
      grenze = Math.min(hoechstens, auch(abstand));
    };
    // Where everything looks alike, it stays.
    const { x: alt, y: hier } = ecken[0]!;
    if (alt >= links && alt <= rechts && hier >= oben && hier <= unten) versuchen(alt, hier);
    for (let y = oben; y <= unten; y++) for (let x = links; x <= rechts; x++) versuchen(x, y);
    return stellen.filter(({ abstand }) => abstand <= grenze).sort((a, b) => a.abstand - b.abstand);
  }

  /** How different the piece is from the even area that comes closest to it. */
  private kontrast(): number {
    const mittel = this.muster.toSorted()[this.muster.length >> 1]!;
    let summe = 0;
    for (let y = 0; y < this.h; y += this.schritt.y)
      for (let x = 0; x < this.b; x += this.schritt.x)
        summe += Math.max(RAUSCHEN, Math.abs(this.muster[y * this.b + x]! - mittel));
    return summe;
  }

  private ecke({ x, y }: Punkt): Punkt {
    return { x: Math.round(x - this.b / 2), y: Math.round(y - this.h / 2) };
  }

  /** The middle of the piece, where it was last or at another place, as shares of the picture. */
  private ort({ breite, hoehe }: Graubild, stelle?: Stelle): Punkt {
    const { x, y } = stelle ? { x: stelle.x + this.b / 2, y: stelle.y + this.h / 2 } : this.mitte;
    return { x: x / breite, y: y / hoehe };
  }

  /** The piece as it looks there. Beyond the picture its edges go on. */
  private stueck({ breite, hoehe, werte }: Graubild): Float32Array {
    const { x, y } = this.ecke(this.mitte);
    return Float32Array.from({ length: this.b * this.h }, (_, i) => {
      const zeile = begrenzt(y + Math.floor(i / this.b), 0, hoehe - 1);
      return werte[zeile * breite + begrenzt(x + (i % this.b), 0, breite - 1)]!;
    });
  }

  /** How different a place looks; it ends early once that is more than `hoechstens`. */
  private abstand({ breite, werte }: Graubild, links: number, oben: number, hoechstens: number): number {
    const { x: dx, y: dy } = this.schritt;
    let summe = 0;
    for (let y = 0; y < this.h && summe < hoechstens; y += dy) {
      const [bild, muster] = [(oben + y) * breite + links, y * this.b];
      for (let x = 0; x < this.b; x += dx) summe += Math.abs(werte[bild + x]! - this.muster[muster + x]!);
    }
    return summe;
  }
}
