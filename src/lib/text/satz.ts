import { begrenzt } from '../begrenzt.ts';
import type { TextstilVoll } from './stil.ts';
import { breitesteZeile, type Messer, textzeilen, umbrechen } from './umbruch.ts';

/** Smallest share of its set size to which a title shrinks to fit. */
export const MIN_SCHRUMPF = 0.62;
const SCHRITT = 0.94;
const HOECHSTER_RAND = 0.3;
const SCHMALSTER_UMBRUCH = 20;
/** Pixels by which a line may be too wide, and a block beside its place. */
const NACHSICHT = 0.5;
/** From the top of a line down to its baseline, as a share of the font size. */
const GRUNDLINIE = 0.82;

/** Where the lines of a title stand, in pixels of its frame. */
export interface Textsatz {
  zeilen: string[];
  breiten: number[];
  groesse: number;
  gesamtB: number;
  gesamtH: number;
  links: number;
  oben: number;
  /** Distance from the text to the edge of its bar; 0 without one. */
  padX: number;
  padY: number;
  /** Line distance. */
  zh: number;
  geschrumpft: boolean;
  verschoben: boolean;
}

export type Satzstil = Pick<
  TextstilVoll,
  | 'content'
  | 'uppercase'
  | 'size'
  | 'lineHeight'
  | 'align'
  | 'x'
  | 'y'
  | 'box'
  | 'boxPadX'
  | 'boxPadY'
  | 'autoUmbruch'
  | 'maxBreite'
  | 'sicherRand'
>;

/** Breaks a title into lines, shrinks it where it has to fit, and finds its place in the frame. */
export function satzRechnen(messen: Messer, stil: Satzstil, breite: number, hoehe: number): Textsatz {
  const text = stil.uppercase ? stil.content.toLocaleUpperCase('de') : stil.content;
  const rand = begrenzt(stil.sicherRand, 0, HOECHSTER_RAND);
  const randX = rand * breite;
  const randY = rand * hoehe;
  const hoechstB = Math.min(begrenzt(stil.maxBreite, 0.1, 1) * breite, breite - 2 * randX);

  const padding = (groesse: number) =>
    stil.box ? { padX: groesse * stil.boxPadX, padY: groesse * stil.boxPadY } : { padX: 0, padY: 0 };

  let groesse = stil.size;
  let zeilen = textzeilen(text);
  if (stil.autoUmbruch) {
    const kleinste = stil.size * MIN_SCHRUMPF;
    for (;;) {
      const { padX, padY } = padding(groesse);
      const umbruch = Math.max(SCHMALSTER_UMBRUCH, hoechstB - 2 * padX);
      const laenge = (stueck: string) => messen(stueck, groesse);
      zeilen = umbrechen(laenge, text, umbruch);
      const passt =
        breitesteZeile(laenge, zeilen) <= umbruch + NACHSICHT &&
        zeilen.length * groesse * stil.lineHeight + 2 * padY <= hoehe - 2 * randY;
      if (passt || groesse <= kleinste + 0.01) break;
      groesse = Math.max(kleinste, groesse * SCHRITT);
    }
  }

  const breiten = zeilen.map((zeile) => messen(zeile, groesse));
  const { padX, padY } = padding(groesse);
  const zh = groesse * stil.lineHeight;
  const gesamtB = Math.max(1, ...breiten) + 2 * padX;
  const gesamtH = zeilen.length * zh + 2 * padY;

  const anteilLinks = { left: 0, center: 0.5, right: 1 }[stil.align];
  const wunschLinks = stil.x * breite - gesamtB * anteilLinks;
  const wunschOben = stil.y * hoehe - gesamtH / 2;
  const links = stil.autoUmbruch ? imRand(wunschLinks, gesamtB, randX, breite) : wunschLinks;
  const oben = stil.autoUmbruch ? imRand(wunschOben, gesamtH, randY, hoehe) : wunschOben;

  return {
    zeilen,
    breiten,
    groesse,
    gesamtB,
    gesamtH,
    links,
    oben,
    padX,
    padY,
    zh,
    geschrumpft: groesse < stil.size,
    verschoben: links !== wunschLinks || oben !== wunschOben,
  };
}

/** A place that keeps the safe margin on both sides. What is too large for that stays where it is. */
function imRand(stelle: number, mass: number, rand: number, ganz: number): number {
  if (mass > ganz - 2 * rand) return stelle;
  const drinnen = begrenzt(stelle, rand, ganz - rand - mass);
  return Math.abs(drinnen - stelle) > NACHSICHT ? drinnen : stelle;
}

/** Left end of a line's text. */
export function zeilenAnfang(satz: Textsatz, align: TextstilVoll['align'], zeile: number): number {
  const frei = satz.gesamtB - 2 * satz.padX - satz.breiten[zeile]!;
  return satz.links + satz.padX + frei * { left: 0, center: 0.5, right: 1 }[align];
}

/** Height at which a line's letters stand. */
export const grundlinie = (satz: Textsatz, zeile: number): number =>
  satz.oben + satz.padY + zeile * satz.zh + GRUNDLINIE * satz.groesse;
