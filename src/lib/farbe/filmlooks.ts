import type { Farbe } from './farbe.ts';

/** A film look. What it leaves out changes nothing. */
export interface Filmlook {
  id: string;
  name: string;
  /** Strength of an S-curve; negative values flatten. */
  kontrast?: number;
  sat?: number;
  /** Level of black and of white for each channel. */
  lift?: Farbe;
  gain?: Farbe;
  /** Each channel's exponent is 2^(−1.5 × value). */
  gamma?: Farbe;
  /** Level to which black is raised. */
  fade?: number;
  /** Colour that is added in the shadows and in the highlights. */
  schatten?: Farbe;
  lichter?: Farbe;
}

/** The film looks in display order. */
export const LOOKS: readonly Filmlook[] = [
  {
    id: 'teal_orange',
    name: 'Teal & Orange',
    kontrast: 0.32,
    sat: 1.12,
    schatten: [-0.07, 0.03, 0.09],
    lichter: [0.09, 0.02, -0.08],
  },
  {
    id: 'portra',
    name: 'Kodak Portra',
    kontrast: 0.1,
    sat: 0.86,
    lift: [0.035, 0.028, 0.02],
    gain: [1.03, 1, 0.94],
    fade: 0.025,
    lichter: [0.03, 0.012, -0.02],
  },
  { id: 'bleach', name: 'Bleach Bypass', kontrast: 0.6, sat: 0.42, gamma: [0.05, 0.05, 0.05] },
  { id: 'ektar', name: 'Kodak Ektar', kontrast: 0.28, sat: 1.32, lichter: [0.04, 0.015, -0.03] },
  {
    id: 'eterna',
    name: 'Fuji Eterna',
    kontrast: -0.12,
    sat: 0.78,
    gain: [0.98, 1, 1],
    fade: 0.03,
    schatten: [-0.02, 0.025, 0.035],
  },
  {
    id: 'kino2383',
    name: 'Kino 2383',
    kontrast: 0.45,
    sat: 1,
    schatten: [-0.03, 0, 0.05],
    lichter: [0.06, 0.025, -0.03],
  },
  {
    id: 'golden',
    name: 'Golden Hour',
    kontrast: 0.12,
    sat: 1.1,
    gain: [1.09, 1.01, 0.86],
    lichter: [0.03, 0.015, -0.02],
  },
  {
    id: 'nordisch',
    name: 'Nordisch Kalt',
    kontrast: 0.08,
    sat: 0.82,
    gain: [0.93, 1, 1.08],
    schatten: [-0.02, 0, 0.03],
  },
  { id: 'noir', name: 'Film Noir', kontrast: 0.55, sat: 0, gamma: [-0.05, -0.05, -0.05] },
  { id: 'matt', name: 'Matt Fade', kontrast: -0.06, sat: 0.9, fade: 0.09 },
  {
    id: 'siebziger',
    name: '70er Vintage',
    kontrast: 0.12,
    sat: 0.78,
    fade: 0.06,
    schatten: [0.03, -0.01, 0.04],
    lichter: [0.06, 0.04, -0.06],
  },
  {
    id: 'nachtblau',
    name: 'Nachtblau',
    kontrast: 0.2,
    sat: 0.8,
    gain: [0.84, 0.95, 1.1],
    gamma: [-0.12, -0.08, 0],
  },
  {
    id: 'moody',
    name: 'Moody Grün',
    kontrast: 0.3,
    sat: 0.74,
    schatten: [-0.03, 0.045, 0],
    lichter: [0.02, 0.02, -0.03],
  },
  { id: 'pastell', name: 'Pastell', kontrast: -0.15, sat: 0.8, gamma: [0.12, 0.12, 0.14], fade: 0.05 },
  {
    id: 'kodachrome',
    name: 'Kodachrome',
    kontrast: 0.35,
    sat: 1.25,
    gain: [1.02, 1, 0.96],
    schatten: [0, 0.01, 0.03],
    lichter: [0.05, 0.02, -0.04],
  },
  {
    id: 'cyberpunk',
    name: 'Cyberpunk',
    kontrast: 0.35,
    sat: 1.2,
    schatten: [0.03, -0.04, 0.1],
    lichter: [0.08, -0.02, 0.06],
  },
];
