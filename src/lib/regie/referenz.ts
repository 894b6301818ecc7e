/*
 * Reduces a reference ad to a few numbers and weighs them against the recordings at hand.
 * `referenzProfilBilden` turns picture changes into shot lengths and adds the sentence from
 * `referenzBeschreiben`; `referenzMachbarkeit` then works out from the profile how many recordings
 * its rhythm needs. A measurement without a usable length gives null, which the last step accepts
 * as nothing to live up to. The functions share no state.
 */
import type { Referenzprofil } from '../projekt/anzeigentypen.ts';

/** Measures how somebody else's ad is cut, and whether one's own material can carry that rhythm. */

const REFERENZ_SCHNITT_MIN = 0.25;

export const REFERENZ_GRENZEN = [
  'Ob in der Referenz Untertitel stehen, wird NICHT erkannt. Dafür bräuchte es Texterkennung im Bild; eingebaut ist keine.',
  'Musik, Stimmung und Zielgruppe werden nicht beurteilt. Gemessen wird, was sich zählen lässt: Länge, Schnitte, Einstieg, Sprechtempo, Format.',
  'Warum eine Referenzanzeige erfolgreich war, steht in keiner Datei. Das Profil sagt, WIE sie geschnitten ist, nicht warum sie wirkt.',
  'Aus der Referenz wird kein Bild und kein Ton übernommen — sie ist fremdes Material und bleibt es.',
] as const;

/** Takes out what is only there to be measured. */
export function referenzenAbtrennen<Q extends { istReferenz?: true }>(
  quellen: readonly Q[],
): { rest: Q[]; raus: number } {
  // Sources without the mark count as one's own and keep their order.
  const rest = quellen.filter(({ istReferenz }) => !istReferenz);
  return { rest, raus: quellen.length - rest.length };
}

const hundertstel = (zahl: number) => Math.round(zahl * 100) / 100;

export interface Referenzmessung {
  name: string;
  /**
   * In seconds, like the times in `szenen`, which may come in any order.
   */
  dauer: number;
  /** Picture changes. */
  szenen: readonly number[];
  /**
   * Left out it counts as 0, which makes the speech rate null.
   */
  woerter?: number;
  breite?: number | null;
  hoehe?: number | null;
  lufs?: number | null;
}

export function referenzProfilBilden({
  name,
  dauer,
  szenen,
  woerter = 0,
  breite = null,
  hoehe = null,
  lufs = null,
}: Referenzmessung): Referenzprofil | null {
  // Written as a negation so that NaN is turned away too; the length is a divisor below.
  if (!(dauer > 0)) return null;
  const schnitte: number[] = [];
  // `toSorted` leaves the caller's list alone. A change only counts if it lies more than 0.25 s
  // after the start, more than 0.05 s before the end and at least 0.25 s after the last one that
  // was accepted, so a quick flurry of changes is one cut.
  for (const zeit of szenen.toSorted((a, b) => a - b))
    if (
      zeit > REFERENZ_SCHNITT_MIN &&
      zeit < dauer - 0.05 &&
      zeit - (schnitte.at(-1) ?? 0) >= REFERENZ_SCHNITT_MIN
    )
      schnitte.push(zeit);
  const grenzen = [0, ...schnitte, dauer];
  // Changes at 0.1, 2, 2.1, 5 and 9.98 in 10 s leave cuts at 2 and 5, so the shots last 2, 3 and 5
  // s. Without cuts there is still one shot, the whole ad, so minimum and first entry exist.
  const laengen = grenzen.slice(1).map((bis, i) => bis - grenzen[i]!);
  // Rounding comes last, on values computed from exact lengths. Under five words no rate is given;
  // 30 words in 12 s make 150 a minute.
  const profil = {
    name,
    breite,
    hoehe,
    lufs,
    dauer: hundertstel(dauer),
    einstellungen: laengen.length,
    mittel: hundertstel(dauer / laengen.length),
    kuerzeste: hundertstel(Math.min(...laengen)),
    laengste: hundertstel(Math.max(...laengen)),
    einstieg: hundertstel(laengen[0]!),
    jeZehn: hundertstel((laengen.length - 1) / (dauer / 10)),
    tempo: woerter >= 5 ? Math.round(woerter / (dauer / 60)) : null,
  };
  return { ...profil, satz: referenzBeschreiben(profil) };
}

/**
 * A missing width or height yields a falsy entry, which the filter drops before joining.
 */
export const referenzBeschreiben = (profil: Omit<Referenzprofil, 'satz'>): string => {
  const { dauer, einstellungen, mittel, kuerzeste, einstieg, tempo, breite, hoehe } = profil;
  return [
    `${dauer.toFixed(1)} s`,
    einstellungen > 1
      ? `${einstellungen} Einstellungen, im Mittel ${mittel.toFixed(1)} s (kürzeste ${kuerzeste.toFixed(1)} s)`
      : 'eine durchgehende Einstellung',
    `Einstieg ${einstieg.toFixed(1)} s`,
    tempo === null ? 'Sprechtempo nicht gemessen (kein Transkript)' : `${tempo} Wörter/Minute`,
    breite && hoehe && `${breite}×${hoehe}`,
  ]
    .filter(Boolean)
    .join(' · ');
};

/**
 * `saetze` can hold a hint even when `machbar` is true.
 */
export interface Machbarkeit {
  machbar: boolean;
  /** Shots that the rhythm needs, and recordings that are there. */
  gebraucht: number;
  vorhanden: number;
  saetze: string[];
}

export function referenzMachbarkeit(
  profil: Referenzprofil | null,
  aufnahmen: number,
  zielDauer: number,
  mittlereDauer: number,
): Machbarkeit {
  const vorhanden = Math.max(0, Math.floor(aufnahmen));
  if (!profil) return { machbar: true, gebraucht: 0, vorhanden, saetze: [] };
  const { mittel, einstieg, dauer } = profil;
  // Without a positive target the reference's own length is used, and never less than a second.
  const ziel = Math.max(1, zielDauer > 0 ? zielDauer : dauer);
  // 30 s at 1.5 s a shot need 20 recordings. The floor of 0.3 s prevents a division by 0 and keeps
  // very fast cutting from asking for absurd numbers.
  const gebraucht = Math.max(1, Math.round(ziel / Math.max(0.3, mittel)));
  const machbar = gebraucht <= vorhanden;
  const saetze: string[] = [];
  if (!machbar)
    saetze.push(
      `Die Referenz schneidet alle ${mittel.toFixed(1)} s. Für ${Math.round(ziel)} s in diesem Rhythmus braucht es rund ${gebraucht} verschiedene Aufnahmen — vorhanden sind ${vorhanden}. Es fehlen ${gebraucht - vorhanden}.`,
      'Velmo baut daraus keinen schnelleren Schnitt, indem es dieselbe Aufnahme mehrfach anschneidet. Das sähe aus wie ein Fehler, nicht wie Rhythmus. Die Anzeige wird im Takt gebaut, den dein Material hergibt.',
    );
  // A short opening is only mentioned when recordings are lacking as well.
  if (!machbar && einstieg < 1.2)
    saetze.push(
      `Der Einstieg der Referenz steht nur ${einstieg.toFixed(1)} s. Dafür braucht es einen Hook, der in dieser Zeit fertig ist.`,
    );
  // Independent of the count: at 2 s a shot, recordings averaging over 5 s bring this hint.
  if (mittlereDauer > 2.5 * mittel)
    saetze.push(
      `Deine Aufnahmen sind im Mittel ${mittlereDauer.toFixed(1)} s lang, die Einstellungen der Referenz ${mittel.toFixed(1)} s. Aus langen Aufnahmen lassen sich kurze Einstellungen schneiden — aber nur, wenn darin etwas passiert. Eine ruhige Einstellung wird durch Zerschneiden nicht lebendig.`,
    );
  return { machbar, gebraucht, vorhanden, saetze };
}
