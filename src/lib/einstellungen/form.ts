import { PROJEKT_VORGABEN } from '../projekt/neu.ts';
import { istEintrag } from '../wortschatz/eintraege.ts';
import type { Einstellungswerte } from './typen.ts';

type Pruefung = (wert: unknown) => boolean;

const text: Pruefung = (wert) => typeof wert === 'string';
const jaNein: Pruefung = (wert) => typeof wert === 'boolean';
const zahl: Pruefung = (wert) => Number.isFinite(wert);
const eines =
  (worte: readonly unknown[]): Pruefung =>
  (wert) =>
    worte.includes(wert);

const FORMEN: Readonly<Record<keyof Einstellungswerte, Pruefung>> = {
  projektOrdner: text,
  exportOrdner: text,
  autoSpeichern: jaNein,
  autoSekunden: zahl,
  vorschauQualitaet: eines(['viertel', 'halb', 'voll']),
  standardFormat: eines(Object.keys(PROJEKT_VORGABEN)),
  ghRepo: text,
  updateQuelle: text,
  updateBeimStart: jaNein,
  cacheGrenzeGb: zahl,
  modellOrdner: text,
  modelleAusDemNetz: jaNein,
  rechenwerk: eines(['auto', 'webgpu', 'wasm']),
  updateFeed: text,
  wortschatz: (wert) => Array.isArray(wert) && wert.every(istEintrag),
  musikOrdner: text,
  updateSpaeter: text,
  browser: text,
};

/**
 * The settings of a record that can be used; the defaults stand in for the others. People edit the file, and older and
 * newer versions write it. What the program doesn't know passes.
 */
export const brauchbareEinstellungen = (roh: Readonly<Record<string, unknown>>): Partial<Einstellungswerte> =>
  Object.fromEntries(
    Object.entries(roh).filter(
      ([name, wert]) => !Object.hasOwn(FORMEN, name) || FORMEN[name as keyof Einstellungswerte](wert),
    ),
  );
