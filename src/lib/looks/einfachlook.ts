import { begrenzt } from '../begrenzt.ts';
import { feldnamen } from '../datensatz.ts';
import type { Einfachlook } from '../projekt/farbtypen.ts';
import type { Clip } from '../projekt/typen.ts';

/** Neutral value and editing range of one simple-look slider. */
export interface Lookregler {
  neutral: number;
  min: number;
  max: number;
}

/** The sliders of a simple look in their display order. */
export const LOOK_REGLER: Record<keyof Einfachlook, Lookregler> = {
  helligkeit: { neutral: 0, min: -0.5, max: 0.5 },
  kontrast: { neutral: 1, min: 0.2, max: 2.5 },
  saettigung: { neutral: 1, min: 0, max: 3 },
  waerme: { neutral: 0, min: -100, max: 100 },
  schaerfe: { neutral: 0, min: 0, max: 2 },
  tint: { neutral: 0, min: -100, max: 100 },
  lichter: { neutral: 0, min: -1, max: 1 },
  tiefen: { neutral: 0, min: -1, max: 1 },
  vignette: { neutral: 0, min: 0, max: 1 },
  koernung: { neutral: 0, min: 0, max: 1 },
  weich: { neutral: 0, min: 0, max: 1 },
};

/** Strength above which a look grows no further. */
const LOOK_STAERKE_MAX = 1.5;

/** A look that changes nothing. */
export const EINFACH_NEUTRAL: Einfachlook = jedesFeld((regler) => regler.neutral);

/** What a clip has of a filter and of the plain sliders. */
export type Reglerstand = Pick<Clip, 'farbe' | 'farbeAus'>;

/** Whether a look changes anything. */
export const lookGesetzt = (look: Partial<Einfachlook> | undefined): boolean =>
  feldnamen(LOOK_REGLER).some(
    (feld) => Math.abs((look?.[feld] ?? LOOK_REGLER[feld].neutral) - LOOK_REGLER[feld].neutral) > 0.0001,
  );

/** The look that a clip shows: none while it is switched off. */
export const gezeigterLook = ({ farbe, farbeAus }: Reglerstand): Partial<Einfachlook> =>
  (!farbeAus && farbe) || {};

/** Fields of a clip whose sliders were set. Whoever sets them wants to see them, so they act again. */
export const reglerSetzen = ({ farbe }: Reglerstand, felder: Partial<Einfachlook>): Reglerstand => ({
  farbe: { ...EINFACH_NEUTRAL, ...farbe, ...felder },
  farbeAus: undefined,
});

/** A look at a strength from 0 (neutral) over 1 (as given) to 1.5, held to the editing ranges. */
export function lookSkalieren(werte: Partial<Einfachlook>, staerke: number): Einfachlook {
  const k = begrenzt(staerke, 0, LOOK_STAERKE_MAX);
  return jedesFeld(({ neutral, min, max }, feld) => {
    const wert = neutral + ((werte[feld] ?? neutral) - neutral) * k;
    // Past full strength a strong look would leave its range: a negative saturation is no valid filter.
    return aufTausendstel(begrenzt(wert, min, max));
  });
}

function jedesFeld(wert: (regler: Lookregler, feld: keyof Einfachlook) => number): Einfachlook {
  const felder = feldnamen(LOOK_REGLER);
  return Object.fromEntries(
    felder.map((feld) => [feld, wert(LOOK_REGLER[feld], feld)]),
  ) as unknown as Einfachlook;
}

function aufTausendstel(wert: number): number {
  return Math.round(wert * 1000) / 1000 + 0;
}
