import type { Tonprofilwerte } from '../../../src/lib/medien/typen.ts';
import { ausschnitt } from '../ausschnitt.ts';
import { stroemen } from '../lauf.ts';
import { alsZahlen } from '../spuren.ts';
import { grundton } from './grundton.ts';
import { tonspurVon } from './seiten.ts';

/** Length of a window in seconds unless a caller names another. */
export const TONFENSTER = 0.25;
/** Longest window in seconds. */
export const FENSTER_HOECHSTENS = 60;

const RATE = 16_000;
const KLEINSTES_FENSTER = 160;
const KUERZESTER_AUSSCHNITT = 0.2;
/** Windows between two reports of progress. */
const MELDEN_NACH = 400;

/** Measures 16-bit samples that arrive in pieces of any size; only the running window is held. */
function fenstermessung(groesse: number, profil: Tonprofilwerte) {
  const puffer = new Float64Array(groesse);
  let gefuellt = 0;
  let quadrate = 0;
  let spitze = 0;
  let wechsel = 0;
  let warNegativ = false;
  let halbes: number | null = null;

  function abschliessen(): void {
    profil.rms.push(Math.sqrt(quadrate / gefuellt));
    profil.spitze.push(spitze);
    profil.zcr.push((wechsel / gefuellt) * RATE);
    profil.f0.push(grundton(puffer, gefuellt, RATE));
    gefuellt = 0;
    quadrate = 0;
    spitze = 0;
    wechsel = 0;
  }

  function probe(wert: number): void {
    const negativ = wert < 0;
    if (negativ !== warNegativ) wechsel += 1;
    warNegativ = negativ;
    quadrate += wert * wert;
    spitze = Math.max(spitze, Math.abs(wert));
    puffer[gefuellt] = wert;
    gefuellt += 1;
    if (gefuellt === groesse) abschliessen();
  }

  return {
    nimm(daten: Buffer): void {
      let stelle = 0;
      if (halbes !== null && daten.length > 0) {
        probe((((daten[0]! << 24) >> 16) | halbes) / 32768);
        halbes = null;
        stelle = 1;
      }
      for (; stelle + 1 < daten.length; stelle += 2) probe(daten.readInt16LE(stelle) / 32768);
      if (stelle < daten.length) halbes = daten[stelle]!;
    },
    /** Keeps a last, incomplete window when it holds enough to say something. */
    ende(): void {
      if (gefuellt > groesse / 3) abschliessen();
    },
  };
}

/**
 * Loudness, peak, sign changes and pitch of a range, window by window. A `von` of 0 is the start of the
 * file and a `bis` not above `von` its end. Reports the seconds measured so far.
 */
export async function tonProfil(
  datei: string,
  von: number,
  bis: number,
  fenster: number = TONFENSTER,
  onFortschritt?: (sekunden: number) => void,
): Promise<Tonprofilwerte> {
  const groesse = Math.max(KLEINSTES_FENSTER, Math.round(RATE * fenster));
  const profil: Tonprofilwerte = { schritt: groesse / RATE, von, rms: [], spitze: [], zcr: [], f0: [] };
  const messung = fenstermessung(groesse, profil);
  let gemeldet = 0;
  await stroemen(
    [
      ...['-v', 'error'],
      ...(await ausschnitt(datei, { von, bis, mindestens: KUERZESTER_AUSSCHNITT, nurTon: true })),
      ...alsZahlen(await tonspurVon(datei), RATE, 's16le'),
      '-',
    ],
    (daten) => {
      messung.nimm(daten);
      if (profil.rms.length - gemeldet <= MELDEN_NACH) return;
      gemeldet = profil.rms.length;
      onFortschritt?.(gemeldet * profil.schritt);
    },
  );
  messung.ende();
  return profil;
}
