import { eigenstaendigBewerten, SELBST_SCHWELLE, vorwissenVon } from '../../aussagen/eigenstaendig.ts';
import type { Gedanke } from '../../aussagen/gedanken.ts';
import { textVon } from '../../aussagen/gedanken.ts';
import { interesseBewerten } from '../../aussagen/interesse.ts';
import { FORMEN, istFrage } from '../../aussagen/merkmale.ts';
import type { Satz } from '../../aussagen/saetze.ts';
import { beginntMitBindewort } from '../../aussagen/wortarten.ts';
import { zweckErkennen } from '../../aussagen/zweck.ts';
import { begrenzt } from '../../begrenzt.ts';
import type { Wortzeit } from '../../projekt/typen.ts';
import type { Stelle, Stellensorte } from './typen.ts';

/** Every excerpt that fits the wished length, with its first score. */

/** The ideal length is this share of the longest. */
const LAENGE_ZIEL = 0.66;
/** Silence at a cut that makes it clean. */
const SCHNITT_STILLE = 0.08;
/** More excerpts from within long passages are not looked for. */
const KANDIDATEN_GRENZE = 2000;

const STELLEN_GEWICHTE: Record<Stellensorte, Record<'selbst' | 'inhalt' | 'laenge' | 'schnitt', number>> = {
  aussage: { selbst: 0.4, inhalt: 0.35, laenge: 0.1, schnitt: 0.15 },
  frageAntwort: { selbst: 0.45, inhalt: 0.3, laenge: 0.1, schnitt: 0.15 },
  liste: { selbst: 0.35, inhalt: 0.4, laenge: 0.1, schnitt: 0.15 },
  geschichte: { selbst: 0.35, inhalt: 0.35, laenge: 0.15, schnitt: 0.15 },
  pointe: { selbst: 0.3, inhalt: 0.4, laenge: 0.1, schnitt: 0.2 },
};

const hatForm = (text: string, name: string) =>
  FORMEN.find((form) => form.name === name)!.muster.some((muster) => muster.test(text));

export function sorteErkennen(saetze: readonly Satz[]): Stellensorte {
  if (saetze.length > 1 && istFrage(saetze[0]!.text)) return 'frageAntwort';
  const text = textVon(saetze);
  if (hatForm(text, 'Aufzählung')) return 'liste';
  if (hatForm(text, 'Vorher–Nachher')) return 'geschichte';
  const dauern = saetze.map(({ von, bis }) => bis - von);
  const letzte = dauern.pop()!;
  const mittel = dauern.reduce((summe, dauer) => summe + dauer, 0) / dauern.length;
  return dauern.length && letzte < 0.6 * mittel && letzte < 3 ? 'pointe' : 'aussage';
}

export const laengenPunkte = (dauer: number, maxDauer: number): number => {
  const ziel = LAENGE_ZIEL * maxDauer;
  return Math.max(0, Math.round((1 - Math.abs(dauer - ziel) / Math.max(1, ziel)) * 100));
};

export const schnittPunkte = (vorn: number, hinten: number): number =>
  Math.round(
    ([vorn, hinten].reduce((summe, stille) => summe + Math.min(1, Math.max(0, stille) / SCHNITT_STILLE), 0) /
      2) *
      100,
  );

export function grundPunkte(
  { sorte, selbst, inhalt, dauer, stilleVorn, stilleHinten }: Omit<Stelle, 'punkte' | 'begruendung'>,
  maxDauer: number,
): number {
  const gewicht = STELLEN_GEWICHTE[sorte];
  return Math.round(
    selbst.punkte * gewicht.selbst +
      inhalt.punkte * gewicht.inhalt +
      laengenPunkte(dauer, maxDauer) * gewicht.laenge +
      schnittPunkte(stilleVorn, stilleHinten) * gewicht.schnitt,
  );
}

export function begruendungText({
  inhalt,
  selbst,
  vorredeWeg,
}: Pick<Stelle, 'inhalt' | 'selbst' | 'vorredeWeg'>): string {
  const teil = (art: string) => inhalt.teile.find((einer) => einer.art === art);
  const form = teil('form');
  return [
    form && form.punkte > 0 && form.text,
    teil('dichte')?.text,
    teil('reaktion')?.text,
    selbst.abzuege.length
      ? `Abzüge: ${selbst.abzuege.map(({ text }) => text).join(' ')}`
      : 'Trägt sich ohne das Davor.',
    vorredeWeg && 'Beginnt beim zweiten Satz, der erste war Vorrede.',
  ]
    .filter(Boolean)
    .join(' · ');
}

export interface Kandidatenoptionen {
  maxDauer: number;
  minDauer?: number | undefined;
  reaktion?: ((von: number, bis: number) => number) | undefined;
}

/** The place of the first word at or after a time, in words that follow one another. */
function wortAb(worte: readonly Wortzeit<'datei'>[], zeit: number): number {
  let [unten, oben] = [0, worte.length];
  while (unten < oben) {
    const mitte = (unten + oben) >> 1;
    if (worte[mitte]!.von < zeit) unten = mitte + 1;
    else oben = mitte;
  }
  return unten;
}

/** Seconds of a short before its first word and after its last one: the softest sounds of a word lie at its ends. */
const LUFT = 0.15;

/** An excerpt with air at both ends, as far as nobody speaks there and it doesn't get longer than wished. */
export function mitLuft<S extends Pick<Stelle, 'von' | 'bis' | 'dauer'>>(
  stelle: S,
  worte: readonly Wortzeit<'datei'>[],
  bereich: { von: number; bis: number },
  maxDauer: number,
): S {
  const davor = worte[wortAb(worte, stelle.von) - 1]?.bis ?? bereich.von;
  const danach = worte[wortAb(worte, stelle.bis)]?.von ?? bereich.bis;
  const hoechstens = Math.min(LUFT, (maxDauer - stelle.dauer) / 2);
  const luft = (platz: number) => begrenzt(platz / 2, 0, Math.max(0, hoechstens));
  const von = stelle.von - luft(stelle.von - davor);
  const bis = stelle.bis + luft(danach - stelle.bis);
  return { ...stelle, von, bis, dauer: bis - von };
}

/** Builds the excerpts of a recording, passage by passage, so that the caller can let the window draw in between. */
export function* kandidatenBauen(
  gedanken: readonly Gedanke[],
  worte: readonly Wortzeit<'datei'>[],
  { maxDauer, minDauer = 6, reaktion }: Kandidatenoptionen,
): Generator<Stelle> {
  const bekanntBei = vorwissenVon(worte);
  const bauen = (saetze: readonly Satz[], indizes: readonly number[], vorredeWeg: boolean): Stelle | null => {
    const [von, bis] = [saetze[0]!.von, saetze.at(-1)!.bis];
    const dauer = bis - von;
    if (dauer < minDauer || dauer > maxDauer) return null;
    const ab = wortAb(worte, von);
    const nach = wortAb(worte, bis);
    const text = textVon(saetze);
    const { zweck, marken } = zweckErkennen(text);
    const stelle = {
      von,
      bis,
      dauer,
      saetze,
      gedanken: indizes,
      vorredeWeg,
      text,
      sorte: sorteErkennen(saetze),
      zweck,
      zweckMarken: marken,
      selbst: eigenstaendigBewerten(saetze, bekanntBei(von)),
      inhalt: interesseBewerten(saetze, { reaktion: reaktion?.(von, bis) }),
      stilleVorn: ab > 0 ? von - worte[ab - 1]!.bis : 1,
      stilleHinten: nach < worte.length ? worte[nach]!.von - bis : 1,
    };
    return { ...stelle, punkte: grundPunkte(stelle, maxDauer), begruendung: begruendungText(stelle) };
  };

  let anzahl = 0;
  for (const [d, gedanke] of gedanken.entries()) {
    if (gedanke.bis - gedanke.von > maxDauer)
      for (const stelle of innerhalb(gedanke.saetze, d, maxDauer, minDauer, bauen)) {
        if (anzahl >= KANDIDATEN_GRENZE) break;
        anzahl++;
        yield stelle;
      }
    const saetze: Satz[] = [];
    const indizes: number[] = [];
    for (const [f, naechster] of gedanken.slice(d).entries()) {
      saetze.push(...naechster.saetze);
      indizes.push(d + f);
      if (naechster.bis - gedanke.von > maxDauer) break;
      const ganz = bauen([...saetze], [...indizes], false);
      if (ganz) {
        anzahl++;
        yield ganz;
      }
      const ohne = vorredeDavor(saetze) ? bauen(saetze.slice(1), [...indizes], true) : null;
      if (ohne) {
        anzahl++;
        yield ohne;
      }
      // A short is one stretch of the recording, so it can't go on over a slip.
      if (naechster.saetze.at(-1)!.bruchDanach) break;
    }
  }
}

/** Whether the first sentence can't stand alone while all that follows can. */
function vorredeDavor([erster, ...rest]: readonly Satz[]): boolean {
  return (
    rest.length > 0 &&
    !beginntMitBindewort(rest[0]!.text) &&
    eigenstaendigBewerten([erster!]).punkte < SELBST_SCHWELLE &&
    eigenstaendigBewerten(rest).punkte >= SELBST_SCHWELLE
  );
}

/** Excerpts from within a passage that is too long as a whole. */
function* innerhalb(
  saetze: readonly Satz[],
  d: number,
  maxDauer: number,
  minDauer: number,
  bauen: (saetze: readonly Satz[], indizes: readonly number[], vorredeWeg: boolean) => Stelle | null,
): Generator<Stelle> {
  for (const [p, erster] of saetze.entries()) {
    if (p > 0 && beginntMitBindewort(erster.text)) continue;
    for (let e = p; e < saetze.length; e++) {
      const letzter = saetze[e]!;
      const danach = saetze[e + 1];
      if (letzter.bis - erster.von > maxDauer) break;
      if (letzter.bis - erster.von < minDauer) continue;
      const antwortPasst = danach && danach.bis - erster.von <= maxDauer;
      if (letzter.text.trim().endsWith('?') && antwortPasst) continue;
      const stelle = bauen(saetze.slice(p, e + 1), [d], p > 0);
      if (stelle) yield stelle;
    }
  }
}
