import { ohneEndung } from '../medien/pfad.ts';
import type { Bibliotheksindex } from './typen.ts';

/** What systems and people append to the name of a copy. */
const KOPIENUMMER = /[\s_-]+\(?\d+\)?$/;

/**
 * Marks files that look like copies of an earlier one. Their contents aren't compared: that would read the whole
 * library for a hint that the user judges anyway.
 */
export function doppelteMarkieren(dateien: Bibliotheksindex['dateien']): Bibliotheksindex['dateien'] {
  const erste = new Map<string, string>();
  return dateien.map((datei) => {
    if (datei.fehler !== undefined) return datei;
    const name = ohneEndung(datei.name).replace(KOPIENUMMER, '');
    const merkmal = `${name.toLowerCase()}|${datei.bytes}|${Math.round(datei.dauer * 10)}`;
    const { doppeltVon: _bisher, ...allein } = datei;
    const original = erste.get(merkmal);
    if (original !== undefined) return { ...allein, doppeltVon: original };
    erste.set(merkmal, datei.pfad);
    return allein;
  });
}
