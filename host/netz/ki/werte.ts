import { feldnamen } from '../../../src/lib/datensatz.ts';
import type { KiWerte } from '../../../src/lib/ki/typen.ts';
import { alsDatensatz, alsText, alsZahl } from '../../eingang.ts';

const alsBetrag = (wert: unknown) => Math.max(0, alsZahl(wert));

const PRUEFUNGEN: { [S in keyof KiWerte]: (wert: unknown) => KiWerte[S] } = {
  modell: (wert) => alsText(wert).trim(),
  basis: (wert) => alsText(wert).trim(),
  budgetLauf: alsBetrag,
  budgetTag: alsBetrag,
  freigabe: (wert) => {
    const { text, bilder, referenz } = alsDatensatz(wert);
    return { text: Boolean(text), bilder: Boolean(bilder), referenz: Boolean(referenz) };
  },
};

/** The settings of the access that a record from outside names, each in its right form. */
export function zugangswerte(roh: object): Partial<KiWerte> {
  const namen = feldnamen(PRUEFUNGEN);
  const genannt = namen.filter((name) => name in roh);
  return Object.fromEntries(
    genannt.map((name) => [name, PRUEFUNGEN[name]((roh as Record<string, unknown>)[name])]),
  );
}
