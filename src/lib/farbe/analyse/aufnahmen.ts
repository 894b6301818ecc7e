/*
 * Brings a shot's black, white, cast and colourfulness towards a reference, working from two
 * measurements and not from pixels. Black and white come first, because the cast is balanced for
 * the picture as they leave it. The amounts are bounded, and the stages report in German what they
 * did.
 */
import { begrenzt } from '../../begrenzt.ts';
import { anteil, jeKanal } from '../farbe.ts';
import { type Bildmessung, STICH_BASIS } from './bildmessung.ts';
import { grundtonAbsicht, stichAusgleich } from './grundton.ts';
import {
  KORREKTUR_GRENZEN,
  type Korrekturschritt,
  type Korrekturvorschlag,
  korrekturwerte,
  prozent,
  SCHWARZWEISS,
  tonwertNach,
} from './vorschlag.ts';

/** A change below this can't be seen. */
const SICHTBAR = 0.0001;

const innerhalb = (wert: number, grenze: number) => begrenzt(wert, -grenze, grenze);

/** A cautious correction that brings one shot closer to another. */
export function aufnahmenAngleichen(
  eigene: Bildmessung,
  referenz: Bildmessung,
  staerke = 1,
): Korrekturvorschlag {
  const s = anteil(staerke);
  const grenzen = KORREKTUR_GRENZEN;
  // Strength scales the difference before the limit applies, so a large difference can reach the
  // full limit even at half strength.
  const lift = innerhalb((referenz.schwarz - eigene.schwarz) * s, grenzen.schwarz);
  const gain = innerhalb((referenz.weiss - eigene.weiss) * s, grenzen.weiss);
  const tonwerte = Math.max(Math.abs(lift), Math.abs(gain)) > SICHTBAR;
  // Names the value that is reached beside the one aimed at, as strength and limits may stop short
  // of the reference.
  const weg = (art: 'schwarz' | 'weiss') =>
    `${prozent(eigene[art])} % → ${prozent(tonwertNach(eigene[art], lift, gain))} % (Referenz: ${prozent(referenz[art])} %)`;
  const schritte: Korrekturschritt[] = [
    { was: 'Tonwerte', getan: tonwerte, text: `Schwarz ${weg('schwarz')}, Weiß ${weg('weiss')}.` },
  ];

  // The poorer of the two measurements decides: with too few greys in either shot the difference
  // is 0 in every channel.
  const messbar = Math.min(eigene.stichBasis, referenz.stichBasis) > STICH_BASIS;
  const unterschied = jeKanal(eigene.stich, (wert, k) => (messbar ? (wert - referenz.stich[k]!) * s : 0));
  // With black and white unmoved, a brightness of 0.46 and a difference of 0.04 in red, red gets
  // -0.04 / 0.5 = -0.08.
  const stich = stichAusgleich(unterschied, eigene.helligkeit, lift, gain);
  const grundton = Object.values(stich).some((wert) => Math.abs(wert) > SICHTBAR);
  const stichText = grundton
    ? 'Der Grundton wird an die Referenz herangeführt.'
    : 'Der Grundton stimmt bereits überein.';
  schritte.push({
    was: 'Grundton',
    getan: grundton,
    text: messbar
      ? stichText
      : 'In einer der beiden Aufnahmen gibt es zu wenig neutrale Flächen — der Grundton wird nicht angefasst.',
  });

  // If either shot is nearly colourless, the factor stays 1 and the report gets no entry for it.
  let sat = 1;
  if (Math.min(eigene.farbigkeit, referenz.farbigkeit) > SCHWARZWEISS) {
    sat += innerhalb((referenz.farbigkeit / eigene.farbigkeit - 1) * s, grenzen.sat);
    const text = `Farbintensität auf ${prozent(sat)} %.`;
    schritte.push({ was: 'Farbintensität', getan: Math.abs(sat - 1) > 0.001, text });
  }
  // `absicht` is only handed on: its share doesn't weaken the balancing above, which follows the
  // reference.
  return {
    werte: korrekturwerte(lift, gain, stich, sat),
    schritte,
    absicht: grundtonAbsicht(eigene),
    wirkt: schritte.some(({ getan }) => getan),
  };
}
