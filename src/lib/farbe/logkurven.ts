import { begrenzt } from '../begrenzt.ts';

/** A camera's log curve: what it is called, and the light (linear, 0.18 is a grey card) behind each code value from 0 to 1. */
export interface Logprofil {
  id: string;
  name: string;
  hersteller: string;
  hinweis: string;
  licht: (x: number) => number;
}

const LOGC4 = (() => {
  const a = 2231.8263090676883;
  const b = 928 / 1023;
  const c = 95 / 1023;
  return {
    a,
    b,
    c,
    s: (7 * Math.LN2 * 2 ** (7 - (14 * c) / b)) / (a * b),
    t: (2 ** (6 - (14 * c) / b) - 64) / a,
  };
})();

/** The log curves that cameras record in, in display order. */
export const LOG_PROFILE: readonly Logprofil[] = [
  {
    id: 'slog3',
    name: 'S-Log3',
    hersteller: 'Sony',
    hinweis: 'Sony Alpha und FX, wenn im Menü S-Log3 eingestellt war',
    licht: (x) =>
      x < 171.2102946929 / 1023
        ? ((1023 * x - 95) * 0.01125) / (171.2102946929 - 95)
        : 10 ** ((1023 * x - 420) / 261.5) * 0.19 - 0.01,
  },
  {
    id: 'vlog',
    name: 'V-Log',
    hersteller: 'Panasonic',
    hinweis: 'Panasonic Lumix mit V-Log-Freischaltung',
    licht: (x) => (x < 0.181 ? (x - 0.125) / 5.6 : 10 ** ((x - 0.598206) / 0.241514) - 0.00873),
  },
  {
    id: 'logc3',
    name: 'Log C3',
    hersteller: 'ARRI',
    hinweis: 'ARRI Alexa und Amira',
    licht: (x) =>
      x <= 5.367655 * 0.010591 + 0.092809
        ? (x - 0.092809) / 5.367655
        : (10 ** ((x - 0.385537) / 0.24719) - 0.052272) / 5.555556,
  },
  {
    id: 'clog3',
    name: 'C-Log3',
    hersteller: 'Canon',
    hinweis: 'Canon EOS R und Cinema EOS',
    licht: (x) => {
      if (x < 0.097465473) return -(10 ** ((0.12783901 - x) / 0.36726845) - 1) / 14.98325;
      return x <= 0.15277891
        ? (x - 0.12512219) / 1.9754798
        : (10 ** ((x - 0.12240537) / 0.36726845) - 1) / 14.98325;
    },
  },
  {
    id: 'dlog',
    name: 'D-Log',
    hersteller: 'DJI',
    hinweis: 'DJI-Drohnen und Osmo',
    licht: (x) => (x <= 0.14 ? (x - 0.0929) / 6.025 : 10 ** ((x - 0.584555) / 0.256663) - 0.0075),
  },
  {
    id: 'flog',
    name: 'F-Log',
    hersteller: 'Fujifilm',
    hinweis: 'Fujifilm X und GFX',
    licht: (x) =>
      x < 0.100537775223865
        ? (x - 0.092864) / 8.735631
        : (10 ** ((x - 0.790453) / 0.344676) - 0.009468) / 0.555556,
  },
  {
    id: 'logc4',
    name: 'Log C4',
    hersteller: 'ARRI',
    hinweis: 'ARRI Alexa 35 (ab 2022)',
    licht: (x) =>
      x < 0 ? x * LOGC4.s + LOGC4.t : (2 ** ((14 * (x - LOGC4.c)) / LOGC4.b + 6) - 64) / LOGC4.a,
  },
  {
    id: 'clog2',
    name: 'C-Log2',
    hersteller: 'Canon',
    hinweis: 'Canon Cinema EOS, flacher als C-Log3',
    licht: (x) =>
      x < 0.092864125
        ? -(10 ** ((0.092864125 - x) / 0.24136077) - 1) / 87.09937546
        : (10 ** ((x - 0.092864125) / 0.24136077) - 1) / 87.09937546,
  },
  {
    id: 'flog2',
    name: 'F-Log2',
    hersteller: 'Fujifilm',
    hinweis: 'Fujifilm X-H2 und neuer',
    licht: (x) =>
      x < 0.100686685370811
        ? (x - 0.092864) / 8.799461
        : (10 ** ((x - 0.384316) / 0.245281) - 0.064829) / 5.555556,
  },
  {
    id: 'log3g10',
    name: 'Log3G10',
    hersteller: 'RED',
    hinweis: 'RED-Kameras (als ProRes oder H.265 aufgezeichnet)',
    licht: (x) => (x < 0 ? x / 15.1927 - 0.01 : (10 ** (x / 0.224282) - 1) / 155.975327 - 0.01),
  },
  {
    id: 'bmdfilm5',
    name: 'Blackmagic Film Gen 5',
    hersteller: 'Blackmagic',
    hinweis: 'BMPCC und URSA, Gen-5-Farbwissenschaft',
    licht: (x) =>
      x < 8.283605932402494 * 0.005 + 0.09246575342465753
        ? (x - 0.09246575342465753) / 8.283605932402494
        : Math.exp((x - 0.5300133392291939) / 0.08692876065491224) - 0.005494072432257808,
  },
];

/** Points of a curve that the export draws through a log profile. */
export const LOG_STUETZEN = 24;

/** The curve of Rec.709: what a linear value is stored as. Light above white has no value there, unless it may have one. */
export function oetf709(licht: number, hoechstens = 1): number {
  const v = begrenzt(licht, 0, hoechstens);
  return v < 0.018 ? 4.5 * v : 1.099 * v ** 0.45 - 0.099;
}

/** What turns a code value of a log curve into one of Rec.709, of light up to `hoechstens`; null for any other curve. */
export function logFunktion(transfer: string, hoechstens = 1): ((x: number) => number) | null {
  const profil = LOG_PROFILE.find(({ id }) => id === transfer);
  return profil ? (x) => oetf709(profil.licht(x), hoechstens) : null;
}

/** The same function as points, which never fall; none for any other curve. */
export function logPunkte(transfer: string, schritte = LOG_STUETZEN): [x: number, y: number][] {
  const wert = logFunktion(transfer);
  if (!wert) return [];
  let hoechstes = 0;
  return Array.from({ length: schritte + 1 }, (_, a) => {
    const x = Math.round((a / schritte) * 10_000) / 10_000;
    hoechstes = Math.max(hoechstes, Math.round(wert(x) * 10_000) / 10_000);
    return [x, hoechstes];
  });
}
