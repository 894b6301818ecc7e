import { begrenzt } from '../begrenzt.ts';
import { quellSignatur } from '../clip/signatur.ts';
import type { Clip } from '../projekt/typen.ts';
import { clipDauer } from '../tempo/dauer.ts';
import { quelleZuClipZeit, quellZeitBei } from '../tempo/zeiten.ts';
import type { Abschnittsstand, Umschaltabschnitt } from './typen.ts';

/** The stretches in which a short shows one of its zones after another. */

const GENAU = 0.02;
const KUERZESTER = 0.08;
/** What is left of a section at the end of a short must last this long. */
const KUERZESTER_REST = 0.2;

/** The sections, as far as the clip still has them. */
export function abschnitteInQuelle(
  abschnitte: readonly Umschaltabschnitt[],
  clip: Clip,
): Umschaltabschnitt[] {
  const dauer = clipDauer(clip);
  return abschnitte
    .filter(({ von, bis }) => von <= dauer + GENAU && bis >= -GENAU)
    .map((abschnitt) => ({
      ...abschnitt,
      von: begrenzt(abschnitt.von, 0, dauer),
      bis: begrenzt(abschnitt.bis, 0, dauer),
    }))
    .filter(({ von, bis }) => bis - von > KUERZESTER);
}

/**
 * The sections of a recording in a piece of it, without a gap between them: what is left of one at a cut may be too
 * short, and goes to its neighbour.
 */
export function abschnitteImStueck(
  abschnitte: readonly Umschaltabschnitt[],
  ganze: Clip,
  stueck: Clip,
): Umschaltabschnitt[] {
  const dort = (zeit: number) => quelleZuClipZeit(stueck, quellZeitBei(ganze, zeit));
  const gekuerzt = abschnitteInQuelle(
    abschnitte.map(({ von, bis, zone }) => ({ von: dort(von), bis: dort(bis), zone })),
    stueck,
  );
  return gekuerzt.map((abschnitt, i) => ({
    ...abschnitt,
    von: i ? abschnitt.von : 0,
    bis: gekuerzt[i + 1]?.von ?? clipDauer(stueck),
  }));
}

/** The first sections that last no longer than `hoechstens` together; 0 is no limit. */
export function aufDauerKuerzen<A extends { von: number; bis: number }>(
  abschnitte: readonly A[],
  hoechstens = 0,
): A[] {
  if (hoechstens <= 0) return [...abschnitte];
  const behalten: A[] = [];
  let summe = 0;
  for (const abschnitt of abschnitte) {
    const dauer = abschnitt.bis - abschnitt.von;
    if (summe + dauer > hoechstens + 1e-6) {
      const rest = hoechstens - summe;
      if (rest > KUERZESTER_REST) behalten.push({ ...abschnitt, bis: abschnitt.von + rest });
      break;
    }
    summe += dauer;
    behalten.push(abschnitt);
  }
  return behalten.length ? behalten : abschnitte.slice(0, 1);
}

/** Why sections that were found don't fit a clip any more; null when they do, or when there are none. */
export function standGrund(stand: Abschnittsstand | null | undefined, clip: Clip): string | null {
  if (!stand?.abschnitte.length) return null;
  if (stand.signatur !== quellSignatur(clip))
    return 'Die Analyse gehört zu einem anderen Stand der Quelle. Bitte neu suchen.';
  return abschnitteInQuelle(stand.abschnitte, clip).length
    ? null
    : 'Keiner der gefundenen Abschnitte liegt noch in diesem Ausschnitt. Bitte neu suchen.';
}

export const standGueltig = (stand: Abschnittsstand | null | undefined, clip: Clip): boolean =>
  Boolean(stand?.abschnitte.length) && standGrund(stand, clip) === null;

/** Seconds over which motion is averaged: who nods once doesn't speak. */
const GLAETTUNG = 0.5;

/** How much a zone moves when somebody is active in it. */
const lebhaft = (werte: readonly number[]): number =>
  werte.toSorted((a, b) => a - b)[Math.floor(werte.length * 0.9)] ?? 0;

/** Each zone's motion against what is lively for it, from 0 to 1: some always move more than others. */
function regung(zonen: readonly (readonly number[])[], schritt: number): number[][] {
  const meiste = Math.max(...zonen.map(lebhaft));
  const halb = Math.max(0, Math.round(GLAETTUNG / schritt / 2));
  return zonen.map((werte) => {
    // Who hardly moves at all isn't made lively by it.
    const voll = Math.max(lebhaft(werte), 0.3 * meiste) || 1;
    const anteile = werte.map((wert) => Math.min(1, wert / voll));
    return anteile.map((_, i) => {
      const nahe = anteile.slice(Math.max(0, i - halb), i + halb + 1);
      return nahe.reduce((summe, wert) => summe + wert, 0) / nahe.length;
    });
  });
}

/** Finds who is active when, by the motion in two zones; empty when it is one of them all along. */
export function abschnitteAusBewegung(
  werte: readonly (readonly number[])[],
  schritt: number,
  { minDauer, schwelle }: { minDauer: number; schwelle: number },
): Umschaltabschnitt[] {
  const [links = [], rechts = []] = regung(werte, schritt);
  const abschnitte: Umschaltabschnitt[] = [];
  links.forEach((a, i) => {
    const b = rechts[i] ?? 0;
    const unterschied = a + b ? (a - b) / (a + b) : 0;
    const bisher = abschnitte.at(-1);
    const deutlich = Math.abs(unterschied) > schwelle || !bisher;
    const zone = deutlich ? Number(unterschied < 0) : bisher.zone;
    const bis = (i + 1) * schritt;
    if (bisher?.zone === zone) bisher.bis = bis;
    else abschnitte.push({ von: i * schritt, bis, zone });
  });
  const lange = kurzeVerbinden(abschnitte, minDauer);
  return lange.length > 1 ? lange : [];
}

/** Joins sections that are too short with the one before, the first one with the next. */
function kurzeVerbinden(abschnitte: readonly Umschaltabschnitt[], minDauer: number): Umschaltabschnitt[] {
  const neu: Umschaltabschnitt[] = [];
  for (const abschnitt of abschnitte) {
    const davor = neu.at(-1);
    const kurz = abschnitt.bis - abschnitt.von < minDauer;
    if (davor && (kurz || davor.zone === abschnitt.zone)) davor.bis = abschnitt.bis;
    else if (davor && davor.bis - davor.von < minDauer) Object.assign(davor, abschnitt, { von: davor.von });
    else neu.push({ ...abschnitt });
  }
  return neu;
}
