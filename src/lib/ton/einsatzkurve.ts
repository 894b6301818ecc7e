/** Samples a second of the sound that is analysed here. */
export const ABTASTRATE = 16_000;
const FENSTER = 1024;
/** Samples from one value of the curve to the next. */
const SCHRITT = 256;

/** Seconds from one value of the curve to the next. */
export const KURVENSCHRITT = SCHRITT / ABTASTRATE;
/** An onset shows as soon as the window's last step reaches it: so much later than the window begins. */
export const EINSATZ_IM_FENSTER = (FENSTER - SCHRITT / 2) / ABTASTRATE;

/** Drums live below this frequency, in hertz. */
const TIEFPASS = 150;
const GEWICHT_TIEF = 1.4;
/** Values before and after one that its mean is taken from. */
const UMGEBUNG = 16;
/** Keeps silence out of the logarithm's depths. */
const STILLE = 1e-9;

/** How strongly something begins in a sound at each moment: drums most, a held note not at all. */
export function einsatzKurve(proben: Float32Array): Float32Array {
  const anzahl = Math.max(0, Math.floor((proben.length - FENSTER) / SCHRITT));
  const voll = pegelVerlauf(proben, anzahl);
  const tief = pegelVerlauf(tiefpass(proben), anzahl);
  const anstieg = new Float32Array(anzahl);
  for (let m = 1; m < anzahl; m++)
    anstieg[m] = GEWICHT_TIEF * Math.max(0, tief[m]! - tief[m - 1]!) + Math.max(0, voll[m]! - voll[m - 1]!);
  return ueberUmgebung(anstieg);
}

function tiefpass(proben: Float32Array): Float32Array {
  const r = Math.exp((-2 * Math.PI * TIEFPASS) / ABTASTRATE);
  const tief = new Float32Array(proben.length);
  let wert = 0;
  for (let i = 0; i < proben.length; i++) {
    wert = (1 - r) * proben[i]! + r * wert;
    tief[i] = wert;
  }
  return tief;
}

/** Logarithm of the energy in every window. */
function pegelVerlauf(proben: Float32Array, anzahl: number): Float32Array {
  const pegel = new Float32Array(anzahl);
  for (let m = 0; m < anzahl; m++) {
    let energie = 0;
    for (let i = m * SCHRITT, ende = i + FENSTER; i < ende; i++) energie += proben[i]! ** 2;
    pegel[m] = Math.log(STILLE + energie / FENSTER);
  }
  return pegel;
}

/** What stands out of the mean around it. The last values, whose surroundings end early, stay 0. */
function ueberUmgebung(werte: Float32Array): Float32Array {
  const heraus = new Float32Array(werte.length);
  let summe = 0;
  for (let m = 0; m < werte.length; m++) {
    summe += werte[m]!;
    if (m > 2 * UMGEBUNG) summe -= werte[m - 2 * UMGEBUNG - 1]!;
    const mitte = m - UMGEBUNG;
    if (mitte >= 0) heraus[mitte] = Math.max(0, werte[mitte]! - summe / (Math.min(m, 2 * UMGEBUNG) + 1));
  }
  return heraus;
}
