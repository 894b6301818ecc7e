import { prozentText } from '../anzeige/werte.ts';
import { mengenAngaben } from '../aussagen/mengen.ts';
import { ueberschneidung, wortMenge } from '../aussagen/wortmenge.ts';
import type { Segment, Skriptzeile } from './materialtypen.ts';

/** A script that the user has shot from: its lines, and which recording says which of them. */

/** From this overlap on a take says a line. */
export const ZEILE_AB = 0.35;

/** Which line a take says. Its text is right; what was heard may have mistakes. */
export interface Skriptzuordnung {
  assetId: string;
  name: string;
  zeile: Skriptzeile | null;
  /** 0 to 1. */
  guete: number;
  text: string;
  quelle: 'skript' | 'erkennung' | 'keine';
  satz: string;
}

export interface Skripttake {
  assetId: string;
  name: string;
  woerter: readonly { text: string }[];
}

const UEBERSCHRIFTEN: Readonly<Record<string, Skriptzeile['art']>> = {
  hook: 'hook',
  hooks: 'hook',
  mainpart: 'mainpart',
  mainparts: 'mainpart',
  hauptteil: 'mainpart',
  calltoaction: 'cta',
  cta: 'cta',
};

/** What stands before a line: a role with or without a number, or a number alone. */
const VORSATZ =
  /^(?:(h\d+|hooks?\s*\d*(?=[.:)\]]))|(cta\s*\d+(?=[.:)\]])|cta)|(mainpart\s*\d*|hauptteil\s*\d*(?=[.:)\]]))|(\d+))([.:)\]]?)\s+/i;

/** A number without a mark is only a line's number where such numbers count on: "30 Euro sparst du" is a sentence. */
function gezaehlte(zeilen: readonly string[]): Set<number> {
  const reihen: number[][] = [];
  let letzte = 0;
  zeilen.forEach((zeile, i) => {
    const nummer = Number(zeile.match(/^(\d+)\s/)?.[1] ?? 0);
    if (!nummer || (nummer !== 1 && nummer !== letzte + 1)) return;
    if (nummer === 1) reihen.push([]);
    reihen.at(-1)!.push(i);
    letzte = nummer;
  });
  return new Set(reihen.filter(({ length }) => length > 1).flat());
}

export function skriptLesen(text: string): Skriptzeile[] {
  const roh = text
    .split(/[\r\n]+/)
    .map((zeile) => zeile.trim())
    .filter(Boolean);
  const nummeriert = gezaehlte(roh);
  const zeilen: Skriptzeile[] = [];
  let art: Skriptzeile['art'] = null;
  roh.forEach((zeile, i) => {
    const ueberschrift = UEBERSCHRIFTEN[zeile.toLowerCase().replace(/[^a-zäöüß]/g, '')];
    if (ueberschrift) {
      art = ueberschrift;
      return;
    }
    const [vorsatz = '', hook, cta, mainpart, nummer, zeichen] = zeile.match(VORSATZ) ?? [];
    if (hook) art = 'hook';
    else if (cta) art = 'cta';
    else if (mainpart) art = 'mainpart';
    const gehoertDazu = nummer && !zeichen && !nummeriert.has(i);
    const rest = gehoertDazu ? zeile : zeile.slice(vorsatz.length).trim();
    if (rest.length >= 8) zeilen.push({ nr: zeilen.length + 1, art, text: rest });
    // Who writes "Hook:" before a line writes on with the main part, with or without a word before it.
    if (/^hook/i.test(hook ?? '')) art = null;
  });
  return zeilen;
}

/** Finds for each take the line that it says; several may say the same one. */
export function takesZuordnen(
  takes: readonly Skripttake[],
  zeilen: readonly Skriptzeile[],
  rolle: Skriptzeile['art'] = null,
): Skriptzuordnung[] {
  const infrage = zeilen
    .filter(({ art }) => !rolle || !art || art === rolle)
    .map((zeile) => ({ zeile, worte: wortMenge(zeile.text) }));
  return takes.map(({ assetId, name, woerter }) => {
    const gehoert = woerter.map(({ text }) => text).join(' ');
    const worte = wortMenge(gehoert);
    let [guete, beste]: [number, Skriptzeile | null] = [0, null];
    for (const { zeile, worte: ihre } of infrage) {
      const gleich = ueberschneidung(worte, ihre);
      if (gleich >= ZEILE_AB && gleich > guete) [guete, beste] = [gleich, zeile];
    }
    if (beste)
      return {
        assetId,
        name,
        zeile: beste,
        guete,
        text: beste.text,
        quelle: 'skript',
        satz: `Gehört zu Skriptzeile ${beste.nr} (${prozentText(guete)} Übereinstimmung). Weitergerechnet wird mit dem Skripttext — der ist richtig, das Transkript hat Fehler.`,
      };
    return {
      assetId,
      name,
      zeile: null,
      guete: 0,
      text: gehoert,
      quelle: gehoert ? 'erkennung' : 'keine',
      satz: worte.size
        ? 'Passt zu keiner Skriptzeile. Weitergerechnet wird mit dem, was erkannt wurde — das kann Fehler enthalten.'
        : 'Kein Transkript — dieser Take lässt sich dem Skript nicht zuordnen.',
    };
  });
}

/** Lines that nobody says. */
export const fehlendeZeilen = (
  zuordnungen: readonly Skriptzuordnung[],
  zeilen: readonly Skriptzeile[],
): Skriptzeile[] => zeilen.filter(({ nr }) => !zuordnungen.some(({ zeile }) => zeile?.nr === nr));

export function skriptBefund(
  zuordnungen: readonly Skriptzuordnung[],
  zeilen: readonly Skriptzeile[],
): string {
  if (!zeilen.length) return 'Kein Skript eingegeben — VELMO entscheidet nach Satzbau und Tonqualität.';
  const belegt = zuordnungen.filter(({ zeile }) => zeile).length;
  const fehlend = fehlendeZeilen(zuordnungen, zeilen).map(({ nr }) => nr);
  return [
    `${belegt} von ${zuordnungen.length} Aufnahmen sind einer Skriptzeile zugeordnet.`,
    belegt > 0 && 'Für die kommt der Text aus dem Skript statt aus der Erkennung.',
    fehlend.length === 1 && `Für eine Zeile gibt es keine Aufnahme (Zeile ${fehlend[0]}).`,
    fehlend.length > 1 &&
      `Für ${fehlend.length} Zeilen gibt es keine Aufnahme (Zeile ${fehlend.join(', ')}).`,
  ]
    .filter(Boolean)
    .join(' ');
}

const ROLLEN = { hook: 'hook', main: 'mainpart', cta: 'cta' } as const;

/** Gives segments the lines that they say. Takes of one line from different recordings are alternatives. */
export function skriptZuordnen(
  segmente: readonly Segment[],
  zeilen: readonly Skriptzeile[],
): readonly Segment[] {
  if (!zeilen.length) return segmente;
  const zuordnungen = new Map(
    Object.entries(ROLLEN).flatMap(([rolle, art]) => {
      const takes = segmente.filter((segment) => segment.rolle === rolle && !segment.stumm);
      const gefunden = takesZuordnen(
        takes.map(({ id, name, woerter }) => ({ assetId: id, name, woerter })),
        zeilen,
        art,
      );
      return gefunden.map((zuordnung) => [zuordnung.assetId, zuordnung] as const);
    }),
  );
  const gruppen = new Map<string, Segment[]>();
  const neu = segmente.map((segment): Segment => {
    const { zeile, guete } = zuordnungen.get(segment.id) ?? {};
    if (!zeile) return { ...segment };
    const mitSkript: Segment = {
      ...segment,
      skriptText: zeile.text,
      skriptGuete: guete!,
      skriptZeile: zeile.nr,
      herkunft: [...segment.herkunft.filter((quelle) => quelle !== 'skript'), 'skript'],
      angebot: mengenAngaben(zeile.text),
    };
    const gruppe = `sk:${segment.rolle}#${zeile.nr}`;
    gruppen.set(gruppe, [...(gruppen.get(gruppe) ?? []), mitSkript]);
    return mitSkript;
  });
  for (const [gruppe, mitglieder] of gruppen) {
    if (new Set(mitglieder.map(({ stelle }) => stelle.assetId)).size > 1)
      for (const segment of mitglieder) segment.takeGruppe = gruppe;
    else if (mitglieder.length === 1 && mitglieder[0]!.takeGruppe?.startsWith('sk:'))
      delete mitglieder[0]!.takeGruppe;
  }
  return neu;
}
