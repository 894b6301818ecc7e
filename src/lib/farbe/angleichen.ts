import type { Farbfenster, GradeWerte } from '../projekt/farbtypen.ts';
import { hslNeutral, kurveNeutral } from './aktiv.ts';
import { fensterVoll } from './fenster.ts';
import { type Farbauswahl, gradeVoll, type Kurvenpunkt, type VolleGradeWerte } from './gradewerte.ts';
import { pfadFeld } from './pfad.ts';
import { HDR_NEUTRAL, SLICE_NEUTRAL } from './tabellen.ts';

/**
 * Two correction steps can only fade into each other where both have the same things. What only one of them has, the
 * other gets at rest: a curve without a bend, a look of no strength, a window around everything.
 */
export function angeglichen(grade: GradeWerte | null, andere: GradeWerte | null): VolleGradeWerte {
  const werte = oderRuhend(grade, andere);
  const ziel = oderRuhend(andere, grade);
  const { look, lookStaerke, mono, mischer, kurven } = werte;
  const [m, r, g, b] = (['m', 'r', 'g', 'b'] as const).map((kanal) =>
    kurve(kurven[kanal], ziel.kurven[kanal]),
  );
  const hdr = werte.hdr ?? (ziel.hdr && { ...HDR_NEUTRAL, breite: ziel.hdr.breite });
  const slice = werte.slice ?? (ziel.slice && [...SLICE_NEUTRAL]);
  const fenster = fensterNeben(werte.fenster, ziel.fenster);
  return {
    ...werte,
    look: look ?? ziel.look,
    lookStaerke: look || !ziel.look ? lookStaerke : 0,
    mono: mono && ziel.mono,
    // One row for all channels is the same as three equal ones.
    mischer:
      mono && !ziel.mono ? [mischer, mischer, mischer].flatMap((zeilen) => zeilen.slice(0, 3)) : mischer,
    kurven: { m: m!, r: r!, g: g!, b: b! },
    hsl: hslNeben(werte.hsl, ziel.hsl),
    qualifier: auswahlNeben(werte.qualifier, ziel.qualifier),
    ...(hdr && { hdr }),
    ...(slice && { slice }),
    ...(fenster && { fenster }),
  };
}

/** A step; where it is missing or off, one that does nothing in the place of the other one. */
function oderRuhend(grade: GradeWerte | null, andere: GradeWerte | null): VolleGradeWerte {
  if ((grade && !grade.aus) || !andere || andere.aus) return gradeVoll(grade);
  const { parallel, mischArt } = gradeVoll(andere);
  // Beside another step even an unchanged picture would count.
  return { ...gradeVoll(), parallel, mischArt, ...(parallel && { mischAnteil: 0 }) };
}

/** A curve with as many points as the other one, if either of them is the straight line. */
function kurve(eigene: Kurvenpunkt[], andere: Kurvenpunkt[]): Kurvenpunkt[] {
  if (!kurveNeutral(eigene) || kurveNeutral(andere)) return eigene;
  // Without a point at either end it would bend there.
  return andere[0]![0] <= 0 && andere.at(-1)![0] >= 1 ? andere.map(([x]) => [x, x]) : eigene;
}

/** Curves over hue, brightness and saturation, with a level one for each that only the other step has. */
function hslNeben(eigene: VolleGradeWerte['hsl'], andere: VolleGradeWerte['hsl']): VolleGradeWerte['hsl'] {
  const fehlende = Object.entries(andere).filter(([art]) => hslNeutral(eigene[art]));
  const eben = fehlende.map(([art, punkte]) => [art, punkte.map(([x]): Kurvenpunkt => [x, 0.5])]);
  return { ...eigene, ...Object.fromEntries(eben) };
}

/** A selection of all colours beside one of some. */
function auswahlNeben(eigene: Farbauswahl, andere: Farbauswahl): Farbauswahl {
  if (eigene.an || !andere.an || andere.invert) return eigene;
  return { ...andere, breite: 1, satMin: 0, satMax: 1, lumMin: 0, lumMax: 1 };
}

/** Sides of a window around the whole picture, wherever in it its middle is. */
const UM_ALLES = 3;

/** A window that leaves the whole picture to its step, beside one that doesn't; and a path beside a path. */
function fensterNeben(
  eigenes: Farbfenster | undefined,
  anderes: Farbfenster | undefined,
): Farbfenster | undefined {
  if (!anderes?.an) return eigenes;
  const ziel = fensterVoll(anderes);
  const seite = ziel.invert ? 0 : UM_ALLES;
  if (!eigenes?.an) return { ...ziel, b: seite, h: seite, weich: 0 };
  const fenster = fensterVoll(eigenes);
  const { x, y, verlauf } = fenster;
  // The longer path keeps its points; the other one gets a place for each of them.
  if (verlauf.length >= ziel.verlauf.length) return fenster;
  return {
    ...fenster,
    verlauf: ziel.verlauf.map(({ t }) => {
      const { b, h, ...ort } = verlauf.length ? pfadFeld(verlauf, t) : { x, y, b: 0, h: 0 };
      return { t, ...ort, ...((b || h) && { b, h }) };
    }),
  };
}
