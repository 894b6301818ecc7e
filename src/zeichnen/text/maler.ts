import type { TextStil } from '../../lib/projekt/stile.ts';
import { type Einheitszustand, NEUTRAL_EINHEIT } from '../../lib/text/einheiten.ts';
import { grundlinie, type Textsatz, zeilenAnfang } from '../../lib/text/satz.ts';
import { type Schreibrichtung, schreibrichtung } from '../../lib/text/schrift.ts';
import { type TextstilVoll, textStilNormal } from '../../lib/text/stil.ts';
import { massstab, type Stift } from '../stift.ts';
import { textSatz } from './textsatz.ts';

/** Lengths as shares of the font size. */
const SCHATTEN = { farbe: 'rgba(0,0,0,0.6)', weich: 0.16, tiefe: 0.045 };
const LEUCHTEN_INNEN = 0.45;
const WORTKASTEN = { seite: 0.06, ueber: 0.86, hoehe: 1.12 };
/** Height above the baseline about which a word or letter turns and grows. */
const MITTE = 0.32;
/** Least height of a line's bar beside its padding: with less, letters stand on its lower edge. */
const BALKEN_HOEHE = 0.93;

/** A piece of a line: where it stands, on which baseline, and what is different about it. */
export interface Textteil {
  text: string;
  x: number;
  y: number;
  breite: number;
  lage: Einheitszustand;
  /** Where its line is read from. */
  richtung: Schreibrichtung;
  /** In place of the title's own fill. */
  farbe?: string;
  /** Colour of a box under it. */
  kasten?: string;
}

/** What the pieces of a title consist of. */
export type Titelschicht = 'kasten' | 'leuchten' | 'schatten' | 'kontur' | 'fuellung';

/** Paints one title; it lives for one drawing, within a saved state of the surface. */
export class Textmaler {
  readonly stil: TextstilVoll;
  readonly satz: Textsatz;
  readonly #stift: Stift;
  readonly #fuellung: string | CanvasGradient;
  /** The title's own transform. A canvas draws shadows in its pixels, whatever the transform in force. */
  readonly #grund: { abwaerts: [x: number, y: number]; massstab: number };

  constructor(stift: Stift, stil: Partial<TextStil>, breite: number, hoehe: number) {
    this.#stift = stift;
    this.stil = textStilNormal(stil);
    this.satz = textSatz(stift, this.stil, breite, hoehe);
    this.#fuellung = textFuellung(stift, this.stil, this.satz);
    const { c, d } = stift.getTransform();
    this.#grund = { abwaerts: [c, d], massstab: massstab(stift) };
    stift.lineJoin = 'round';
    stift.miterLimit = 2;
  }

  /** Places the pieces of a line where they stand in the whole of it, kerning and letter spacing included. */
  teile(zeile: number, stuecke: readonly string[]): Textteil[] {
    const anfang = zeilenAnfang(this.satz, this.stil.align, zeile);
    const y = grundlinie(this.satz, zeile);
    const richtung = schreibrichtung(this.satz.zeilen[zeile]!);
    let bisher = '';
    return stuecke.map((text) => {
      bisher += text;
      const breite = this.#stift.measureText(text).width;
      const gelesen = this.#stift.measureText(bisher).width;
      const x = anfang + (richtung === 'rtl' ? this.satz.breiten[zeile]! - gelesen : gelesen - breite);
      return { text, x, y, breite, richtung, lage: NEUTRAL_EINHEIT };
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
        this.#stift.roundRect(x, oben + i * zh, satz.breiten[i]! + 2 * padX, hoehe, stil.boxRadius);
      });
    } else this.#stift.roundRect(links, oben, gesamtB, gesamtH, stil.boxRadius);
    this.#stift.save();
    this.#stift.globalAlpha *= deckkraft;
    this.#stift.fillStyle = stil.boxColor;
    this.#stift.fill();
    this.#stift.restore();
  }

  /** Paints layer after layer, so that no piece drops its shadow or outline onto the letters beside it. */
  malen(teile: readonly Textteil[], schichten: readonly Titelschicht[]): void {
    for (const schicht of schichten)
      for (const teil of teile) {
        this.#stift.save();
        this.#stift.globalAlpha *= teil.lage.alpha;
        this.#stift.direction = teil.richtung;
        this.#legen(teil);
        this.#schichten[schicht](teil);
        this.#stift.restore();
      }
  }

  /** Moves, turns and scales what is drawn next about the middle of a piece. */
  #legen({ x, y, breite, lage }: Textteil): void {
    if (lage === NEUTRAL_EINHEIT) return;
    const mitteX = x + breite / 2;
    const mitteY = y - MITTE * this.satz.groesse;
    this.#stift.translate(mitteX + lage.dx, mitteY + lage.dy);
    this.#stift.rotate((lage.dreh * Math.PI) / 180);
    this.#stift.scale(lage.skal, lage.skal);
    this.#stift.translate(-mitteX, -mitteY);
  }

  readonly #schichten: Record<Titelschicht, (teil: Textteil) => void> = {
    kasten: ({ x, y, breite, kasten }) => {
      if (!kasten) return;
      const s = this.satz.groesse;
      const { seite, ueber, hoehe } = WORTKASTEN;
      this.#stift.beginPath();
      this.#stift.roundRect(
        x - seite * s,
        y - ueber * s,
        breite + 2 * seite * s,
        hoehe * s,
        this.stil.boxRadius,
      );
      this.#stift.fillStyle = kasten;
      this.#stift.fill();
    },
    leuchten: ({ text, x, y }) => {
      const { glow, glowStaerke, color } = this.stil;
      if (!glow || !glowStaerke) return;
      this.#stift.fillStyle = color;
      for (const anteil of [1, LEUCHTEN_INNEN]) {
        this.#schattenSetzen(glow, glowStaerke * anteil, 0);
        this.#stift.fillText(text, x, y);
      }
    },
    schatten: (teil) => {
      if (!this.stil.shadow) return;
      // What casts it is drawn beside the picture.
      const daneben = Math.max(0, Math.ceil(this.#rechts(teil)));
      this.#schattenSetzen(SCHATTEN.farbe, SCHATTEN.weich, SCHATTEN.tiefe);
      this.#stift.shadowOffsetX += daneben;
      this.#stift.setTransform(new DOMMatrix().translate(-daneben).multiply(this.#stift.getTransform()));
      this.#schichten[this.stil.outlineWidth ? 'kontur' : 'fuellung'](teil);
    },
    kontur: ({ text, x, y }) => {
      const { outlineWidth, outlineColor, size } = this.stil;
      if (!outlineWidth) return;
      this.#stift.lineWidth = (outlineWidth * this.satz.groesse) / size;
      this.#stift.strokeStyle = outlineColor;
      this.#stift.strokeText(text, x, y);
    },
    fuellung: ({ text, x, y, farbe }) => {
      this.#stift.fillStyle = farbe ?? this.#fuellung;
      this.#stift.fillText(text, x, y);
    },
  };

  /** The pixel right of which nothing of a piece lies, whatever its letters' swashes and its outline. */
  #rechts({ x, y, breite }: Textteil): number {
    const rand = this.satz.groesse;
    const lage = this.#stift.getTransform();
    const ecken = [x - rand, x + breite + rand].flatMap((ex) =>
      [y - 2 * rand, y + rand].map((ey) => [ex, ey]),
    );
    return Math.max(...ecken.map(([ex, ey]) => lage.transformPoint({ x: ex!, y: ey! }).x));
  }

  #schattenSetzen(farbe: string, weich: number, tiefe: number): void {
    const s = this.satz.groesse;
    const { abwaerts, massstab } = this.#grund;
    this.#stift.shadowColor = farbe;
    this.#stift.shadowBlur = weich * s * massstab;
    this.#stift.shadowOffsetX = tiefe * s * abwaerts[0];
    this.#stift.shadowOffsetY = tiefe * s * abwaerts[1];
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
