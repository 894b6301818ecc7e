import { type Wertform, zahlform } from '../../ui/wertform.ts';

/**
 * How colour values are written. Here decimals stand behind a point, as the wheels and the reports of the colour studio
 * have them.
 */
const mitPunkt = (form: Wertform): Wertform => ({
  ...form,
  text: (wert) => form.text(wert).replace(',', '.'),
});

/** Hundredths without a unit: the scale of most colour sliders. */
export const HUNDERTSTEL = zahlform({ faktor: 100 });
export const ZWEISTELLIG = mitPunkt(zahlform({ stellen: 2 }));
export const DREISTELLIG = mitPunkt(zahlform({ stellen: 3 }));

/** A channel's amount as the wheels tell it: always with its sign. */
export const mitVorzeichen = (wert: number): string =>
  `${wert < 0 && wert.toFixed(2) !== '-0.00' ? '−' : '+'}${Math.abs(wert).toFixed(2)}`;
