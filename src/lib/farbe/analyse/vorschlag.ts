/*
 * Turns the measurements of a picture into a complete set of grade values and a list of sentences
 * that explain it. Black and white come first, because the colour cast and the contrast are
 * computed for the tones that lift and gain leave behind. Each part yields a value together with
 * its report, and a part that finds nothing to do yields the value at rest. At the end the values
 * are put together and, if colours are to be protected, handed on to be throttled.
 */
import { anteil, type Farbe, jeKanal } from '../farbe.ts';
import { gradeVoll, PRIMAER_NEUTRAL, RAD_NULL, type VolleGradeWerte } from '../gradewerte.ts';
import { type Bildmessung, STICH_BASIS } from './bildmessung.ts';
import { type Grundtonabsicht, grundtonAbsicht, stichAusgleich } from './grundton.ts';
import { farbenSchuetzen } from './schutz.ts';

/** One thing that was looked at, and whether it changes the picture. */
export interface Korrekturschritt {
  was: string;
  /**
   * False also for a part that was looked at and left alone on purpose; its text then gives the
   * reason.
   */
  getan: boolean;
  text: string;
}

/** A correction that was computed from measurements, with its reasons. */
export interface Korrekturvorschlag {
  werte: VolleGradeWerte;
  /**
   * The five parts in fixed order, then the protected colours if there are some, and a closing
   * sentence if nothing changes.
   */
  schritte: Korrekturschritt[];
  absicht: Grundtonabsicht;
  /** Whether it changes anything. */
  wirkt: boolean;
}

/** The most that an automatic correction changes; `luft` stays free below full white. */
export const KORREKTUR_GRENZEN = {
  schwarz: 0.08,
  weiss: 0.12,
  stich: 0.1,
  kontrast: 0.25,
  sat: 0.25,
  luft: 0.015,
} as const;

/** A share as these reports write it. */
export const prozent = (wert: number, stellen = 0): string => (100 * wert).toFixed(stellen);

/** A computed value with the step that tells of it. */
interface Teil extends Omit<Korrekturschritt, 'was'> {
  /**
   * An amount for black and white, at rest at 0; a factor for contrast and saturation, at rest at
   * 1. For the cast it stays 0, since its result is in `kanaele`.
   */
  wert: number;
}

/**
 * The value falls back to 0, so contrast and saturation must pass 1: as a factor, 0 would wipe out
 * the picture's contrast or colour.
 */
const nichts = (text: string, wert = 0): Teil => ({ wert, getan: false, text });
const getan = (wert: number, text: string): Teil => ({ wert, getan: true, text });

function absenken({ schwarz, zuDunkel }: Bildmessung, staerke: number): Teil {
  if (schwarz <= 0.012 || zuDunkel >= 0.005)
    return nichts(
      `${prozent(zuDunkel, 1)} % des Bildes sind schon ganz schwarz — weiter abzusenken würde Zeichnung kosten.`,
    );
  // Taking at most 0.85 of the black keeps the darkest part above zero: 0.05 is lowered by 0.0425
  // and ends near 0.01. The strength comes after the limit, so half strength also halves the most
  // that can happen.
  const weg = Math.min(0.85 * schwarz, KORREKTUR_GRENZEN.schwarz) * staerke;
  return getan(
    weg,
    `Der dunkelste Bildteil lag bei ${prozent(schwarz, 1)} %. Er wird um ${prozent(weg, 1)} Punkte abgesenkt — das Bild bekommt wieder richtiges Schwarz.`,
  );
}

function anheben({ weiss, zuHell }: Bildmessung, staerke: number): Teil {
  const { luft, weiss: hoechstens } = KORREKTUR_GRENZEN;
  // What is left between the brightest part and 0.985.
  const platz = 1 - luft - weiss;
  if (zuHell >= 0.004)
    return nichts(
      `${prozent(zuHell, 1)} % des Bildes sind schon ausgefressen — weiter anzuheben würde nichts gewinnen.`,
    );
  if (platz <= 0.02) return nichts('Das Bild reicht bereits bis fast ganz nach oben.');
  // White at 0.9 has room for 0.085 and gets a gain of 0.068, which brings it to about 0.961. At
  // 0.8 the limit of 0.12 takes over from 0.148.
  const weg = Math.min(0.8 * platz, hoechstens) * staerke;
  return getan(
    weg,
    `Der hellste Bildteil lag bei ${prozent(weiss, 1)} %. Er wird um ${prozent(weg, 1)} Punkte angehoben, mit ${prozent(luft, 1)} % Luft nach oben — nichts frisst aus.`,
  );
}

/** What lift and gain make of a brightness. */
export const tonwertNach = (wert: number, lift: number, gain: number): number =>
  lift + wert * (1 + gain - lift);

/** The highest contrast that leaves black and white their detail. */
function hoechsterKontrast({ schwarz, weiss }: Bildmessung, lift: number, gain: number): number {
  const { drehpunkt } = PRIMAER_NEUTRAL;
  // Distances from the pivot after lift and gain, since contrast stretches these and not the
  // measured tones.
  const [unten, oben] = [schwarz, weiss].map((wert) => tonwertNach(wert, lift, gain) - drehpunkt);
  // Each side allows the factor that brings it just to 0 or to 0.985. A black that isn't below the
  // pivot, or a white that isn't above it, can't run out on its side and sets no limit.
  return Math.min(
    unten! < 0 ? -drehpunkt / unten! : Number.POSITIVE_INFINITY,
    oben! > 0 ? (1 - KORREKTUR_GRENZEN.luft - drehpunkt) / oben! : Number.POSITIVE_INFINITY,
  );
}

/** Range of brightness under which a picture is flat. */
const FLAU = 0.62;

function kontrast(messung: Bildmessung, staerke: number, lift: number, gain: number): Teil {
  const { schwarz, weiss, zuDunkel, zuHell } = messung;
  const umfang = weiss - schwarz;
  // The range is that of the picture as measured, before lift and gain widen it.
  if (umfang >= FLAU || zuDunkel >= 0.01 || zuHell >= 0.01)
    return nichts(`Der Tonwertumfang ist mit ${prozent(umfang)} % in Ordnung.`, 1);
  // A range of 0.5 gives 1 + 0.8 * 0.12 = 1.096. Below about 0.31 the limit holds it at 1.25.
  const gewollt = 1 + Math.min(0.8 * (FLAU - umfang), KORREKTUR_GRENZEN.kontrast) * staerke;
  const wert = Math.min(gewollt, hoechsterKontrast(messung, lift, gain));
  // Contrast is only ever raised: where the tones leave no room for that, the factor stays 1
  // instead of falling below.
  if (wert <= 1)
    return nichts(
      `Der Tonwertumfang ist mit ${prozent(umfang)} % flau, aber mehr Kontrast würde Zeichnung kosten.`,
      1,
    );
  return getan(wert, `Der Tonwertumfang war mit ${prozent(umfang)} % flau. Kontrast auf ${prozent(wert)} %.`);
}

/** Colourfulness at which a picture is black and white, and from which its colours are strong enough. */
export const SCHWARZWEISS = 0.02;
const KRAEFTIG = 0.16;

function saettigung({ farbigkeit }: Bildmessung, staerke: number): Teil {
  if (farbigkeit <= SCHWARZWEISS) return nichts('Das Bild ist praktisch schwarzweiß — das bleibt so.', 1);
  if (farbigkeit >= KRAEFTIG) return nichts(`Die Farben sind kräftig genug (${prozent(farbigkeit)} %).`, 1);
  // The paler the picture, the more it gets: 0.1 gives 1 + 1.6 * 0.06 = 1.096, and the rise fades
  // out towards 0.16 without a jump.
  const wert = 1 + Math.min(1.6 * (KRAEFTIG - farbigkeit), KORREKTUR_GRENZEN.sat) * staerke;
  return getan(wert, `Die Farben waren blass (${prozent(farbigkeit)} %). Intensität auf ${prozent(wert)} %.`);
}

const KEIN_STICH = { r: 0, g: 0, b: 0 };

function entfaerben(
  { stich, stichBasis, helligkeit }: Bildmessung,
  absicht: Grundtonabsicht,
  staerke: number,
  lift: number,
  gain: number,
) {
  // Adds channels at rest, so that the caller can read `kanaele` whichever way this ends.
  const lassen = (text: string) => ({ ...nichts(text), kanaele: KEIN_STICH });
  if (stichBasis < STICH_BASIS)
    return lassen(
      'Zu wenig neutrale Flächen im Bild, um einen Stich sicher zu messen. Es wird nichts geraten.',
    );
  // The channel that is furthest off decides, in either direction.
  if (Math.max(...stich.map(Math.abs)) < 0.006) return lassen('Kein messbarer Farbstich.');
  // Only the share that the intent of the picture allows is taken out, so wanted warmth can stay.
  const weg = jeKanal(stich, (wert) => wert * absicht.anteil * staerke);
  // The report gives the cast as measured, not the part that is removed.
  const gemessen = stich.map((wert) => (wert >= 0 ? '+' : '') + prozent(wert, 1)).join(' / ');
  return {
    ...getan(0, `Gemessener Stich ${gemessen} (R/G/B). ${absicht.text}`),
    kanaele: stichAusgleich(weg, helligkeit, lift, gain),
  };
}

/** Complete values of a correction made of nothing but these. */
export function korrekturwerte(
  lift: number,
  gain: number,
  stich: typeof KEIN_STICH,
  sat: number,
  staerkererKontrast = 1,
): VolleGradeWerte {
  // Starts from a full neutral grade, so nothing but the given values has an effect. The cast
  // shares the gain wheel with the white point: its channels go beside `m`.
  return {
    ...gradeVoll(),
    lift: { ...RAD_NULL, m: lift },
    gain: { ...stich, m: gain },
    sat,
    primaer: { ...PRIMAER_NEUTRAL, kontrast: staerkererKontrast },
  };
}

/** A cautious correction that makes a picture look natural, and what it leaves alone. */
export function korrekturVorschlagen(
  messung: Bildmessung,
  { staerke = 1, schutz = [] }: { staerke?: number; schutz?: readonly Farbe[] } = {},
): Korrekturvorschlag {
  const s = anteil(staerke);
  const absicht = grundtonAbsicht(messung);
  const schwarz = absenken(messung, s);
  const weiss = anheben(messung, s);
  // Subtracting from 0 keeps an untouched black at 0, where a minus sign would make it -0.
  const [lift, gain] = [0 - schwarz.wert, weiss.wert];
  const stich = entfaerben(messung, absicht, s, lift, gain);
  const umfang = kontrast(messung, s, lift, gain);
  const farbe = saettigung(messung, s);
  // The keys are the names shown in the report, and their order is its order.
  const teile = {
    Schwarzpunkt: schwarz,
    Weißpunkt: weiss,
    Farbstich: stich,
    Kontrast: umfang,
    Farbintensität: farbe,
  };
  const schritte = Object.entries(teile).map(([was, { getan, text }]) => ({ was, getan, text }));
  // Black and white are judged by value, because at strength 0 they can report a step that moves
  // nothing. The cast has no value of its own, so its flag counts.
  const wirkt = schwarz.wert > 0 || weiss.wert > 0 || stich.getan || umfang.wert !== 1 || farbe.wert !== 1;

  let werte = korrekturwerte(lift, gain, stich.kanaele, farbe.wert, umfang.wert);
  if (schutz.length) {
    const geschuetzt = farbenSchuetzen(werte, schutz);
    // The throttled values replace the computed ones, while the steps above keep telling of the
    // full correction; the step added here says how much is left.
    werte = geschuetzt.werte;
    const { gedrosselt, text } = geschuetzt.bericht;
    schritte.push({ was: 'Produktfarben', getan: gedrosselt, text });
  }
  if (!wirkt)
    schritte.push({
      was: 'Ergebnis',
      getan: false,
      text: 'Am Bild gibt es nichts zu verbessern, was sich messen ließe. Es bleibt, wie es ist.',
    });
  return { werte, schritte, absicht, wirkt };
}
