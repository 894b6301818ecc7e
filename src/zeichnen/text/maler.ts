import type { TextStil } from '../../lib/projekt/stile.ts';
import { grundlinie, type Textsatz, zeilenAnfang } from '../../lib/text/satz.ts';
import { type TextstilVoll, textStilNormal } from '../../lib/text/stil.ts';
import { massstab, type Stift } from '../stift.ts';
import { textSatz } from './textsatz.ts';

/** Lengths as shares of the font size. */
const SCHATTEN = { farbe: 'rgba(0,0,0,0.6)', weich: 0.16, tiefe: 0.045 };
const LEUCHTEN_INNEN = 0.45;
const KASTEN = { seite: 0.06, ueber: 0.86, hoehe: 1.12 };
/** Height above the baseline about which a word or letter turns and grows. */
const MITTE = 0.32;
/** Least height of a line's bar beside its padding: with less, letters stand on its lower edge. */
const BALKEN_HOEHE = 0.93;

/** A piece of a line at its place. */
export interface Textstueck {
  text: string;
  x: number;
  breite: number;
  /** Baseline. */
  y: number;
}

/** Paints the parts of one title. It lives for one drawing, within a saved state of the surface. */
export class Textmaler {
  readonly stil: TextstilVoll;
  readonly satz: Textsatz;
  readonly fuellung: string | CanvasGradient;
  readonly #stift: Stift;
  readonly #schatten: { x: number; y: number; massstab: number };

  constructor(stift: Stift, stil: Partial<TextStil>, breite: number, hoehe: number) {
    this.#stift = stift;
    this.stil = textStilNormal(stil);
    this.satz = textSatz(stift, this.stil, breite, hoehe);
    this.fuellung = textFuellung(stift, this.stil, this.satz);
    // A canvas draws shadows in its own pixels, whatever the transform; ours belong to the title.
    const { c, d } = stift.getTransform();
    this.#schatten = { x: c, y: d, massstab: massstab(stift) };
    stift.lineJoin = 'round';
    stift.miterLimit = 2;
  }

  /** Places the pieces of a line by measuring what stands before each, so that kerning and spacing stay. */
  stuecke(zeile: number, teile: readonly string[]): Textstueck[] {
    const anfang = zeilenAnfang(this.satz, this.stil.align, zeile);
    const y = grundlinie(this.satz, zeile);
    let davor = '';
    let links = 0;
    return teile.map((text) => {
      davor += text;
      const rechts = this.#stift.measureText(davor).width;
      const stueck = { text, x: anfang + links, breite: rechts - links, y };
      links = rechts;
      return stueck;
    });
  }

  /** The bar behind the text, one shape also where those of neighbouring lines meet. */
  balken(deckkraft: number): void {
    const { stil, satz } = this;
    if (!stil.box || deckkraft <= 0) return;
    const { links, oben, gesamtB, gesamtH, padX, padY, zh, groesse } = satz;
    this.#stift.beginPath();
    if (stil.boxPerLine) {
      const hoehe = Math.max(zh + 0.6 * padY, 2 * padY + BALKEN_HOEHE * groesse);
      satz.zeilen.forEach((zeile, i) => {
        if (!zeile.trim()) return;
        const x = zeilenAnfang(satz, stil.align, i) - padX;
        this.#kasten(x, oben + i * zh, satz.breiten[i]! + 2 * padX, hoehe);
      });
    } else this.#kasten(links, oben, gesamtB, gesamtH);
    this.#mitDeckkraft(deckkraft, () => {
      this.#stift.fillStyle = stil.boxColor;
      this.#stift.fill();
    });
  }

  /** The box under a highlighted word. */
  wortkasten({ x, y, breite }: Textstueck): void {
    const s = this.satz.groesse;
    this.#stift.beginPath();
    this.#kasten(x - KASTEN.seite * s, y - KASTEN.ueber * s, breite + 2 * KASTEN.seite * s, KASTEN.hoehe * s);
    this.#stift.fillStyle = this.stil.hervorFarbe;
    this.#stift.fill();
  }

  /** Moves, turns and scales what is drawn next about the middle of a piece. */
  umMitte(
    { x, y, breite }: Textstueck,
    lage: { dx?: number; dy?: number; dreh?: number; skal: number },
  ): void {
    const mitteX = x + breite / 2;
    const mitteY = y - MITTE * this.satz.groesse;
    this.#stift.translate(mitteX + (lage.dx ?? 0), mitteY + (lage.dy ?? 0));
    this.#stift.rotate(((lage.dreh ?? 0) * Math.PI) / 180);
    this.#stift.scale(lage.skal, lage.skal);
    this.#stift.translate(-mitteX, -mitteY);
  }

  leuchten({ text, x, y }: Textstueck): void {
    const { glow, glowStaerke, color } = this.stil;
    if (!glow || !glowStaerke) return;
    const stift = this.#stift;
    stift.save();
    stift.fillStyle = color;
    for (const anteil of [1, LEUCHTEN_INNEN]) {
      this.#schattenSetzen(glow, glowStaerke * anteil, 0);
      stift.fillText(text, x, y);
    }
    stift.restore();
  }

  /** What is drawn next drops a shadow, if the title has one. */
  schatten(): void {
    if (this.stil.shadow) this.#schattenSetzen(SCHATTEN.farbe, SCHATTEN.weich, SCHATTEN.tiefe);
  }

  kontur({ text, x, y }: Textstueck): void {
    const { outlineWidth, outlineColor, size } = this.stil;
    if (!outlineWidth) return;
    this.#stift.lineWidth = (outlineWidth * this.satz.groesse) / size;
    this.#stift.strokeStyle = outlineColor;
    this.#stift.strokeText(text, x, y);
    // The letters would drop theirs onto the outline.
    this.#stift.shadowColor = 'transparent';
  }

  fuellen({ text, x, y }: Textstueck, farbe = this.fuellung): void {
    this.#stift.fillStyle = farbe;
    this.#stift.fillText(text, x, y);
  }

  /** Draws in a state of its own, at a share of the opacity in force. */
  einzeln(deckkraft: number, zeichnen: () => void): void {
    this.#mitDeckkraft(deckkraft, zeichnen);
  }

  #mitDeckkraft(deckkraft: number, zeichnen: () => void): void {
    this.#stift.save();
    this.#stift.globalAlpha *= deckkraft;
    zeichnen();
    this.#stift.restore();
  }

  #kasten(x: number, y: number, breite: number, hoehe: number): void {
    this.#stift.roundRect(x, y, breite, hoehe, this.stil.boxRadius);
  }

  #schattenSetzen(farbe: string, weich: number, tiefe: number): void {
    const s = this.satz.groesse;
    this.#stift.shadowColor = farbe;
    this.#stift.shadowBlur = weich * s * this.#schatten.massstab;
    this.#stift.shadowOffsetX = tiefe * s * this.#schatten.x;
    this.#stift.shadowOffsetY = tiefe * s * this.#schatten.y;
  }
}

/** What fills the letters: a colour, or one gradient over the whole text. */
function textFuellung(stift: Stift, stil: TextstilVoll, satz: Textsatz): string | CanvasGradient {
  if (!stil.verlauf) return stil.color;
  const oben = satz.oben + satz.padY;
  const verlauf =
    stil.verlaufRichtung === 'waagerecht'
      ? stift.createLinearGradient(satz.links, 0, satz.links + satz.gesamtB, 0)
      : stift.createLinearGradient(0, oben, 0, oben + satz.zeilen.length * satz.zh);
  const letzte = stil.verlauf.length - 1;
  stil.verlauf.forEach((farbe, i) => {
    try {
      verlauf.addColorStop(i / letzte, farbe);
    } catch {
      // A colour that nobody can read is left out.
    }
  });
  return verlauf;
}
