import { ausschnittBei } from '../bild/zuschnitt.ts';
import type { Farbfenster, Farbknoten, GradeWerte, Pfadpunkt } from '../projekt/farbtypen.ts';
import type { Clip, Rechteck } from '../projekt/typen.ts';
import type { Sekunden } from '../sekunden.ts';
import { fensterVoll } from './fenster.ts';
import { type Fensterpfad, pfadFeld } from './pfad.ts';
import { umgebung } from './umgebung.ts';

/**
 * Windows count in shares of the part of its file that a clip shows. When it shows another part, as in a short, they stay
 * on what they cover.
 */

type Zuschnitt = Pick<Clip, 'zuschnitt' | 'zuschnittKf' | 'zuschnittFest'>;

/** A picture so large that no crop of it is too small. */
const GROSS = { b: 1e9, h: 1e9 };

/** Finer than this nobody sees anything; whoever goes back to the old part gets the old numbers. */
const gerundet = (zahl: number) => Number(zahl.toFixed(6));

type Umrechnung = (t: Sekunden<'clip'>) => {
  ort(x: number, y: number): [x: number, y: number];
  feld(b: number, h: number): [b: number, h: number];
};

const umrechnung =
  (vorher: Zuschnitt, nachher: Zuschnitt): Umrechnung =>
  (t) => {
    const [alt, neu] = [ausschnittBei(vorher, t, GROSS), ausschnittBei(nachher, t, GROSS)];
    return {
      ort: (x, y) => [
        gerundet((alt.x + x * alt.b - neu.x) / neu.b),
        gerundet((alt.y + y * alt.h - neu.y) / neu.h),
      ],
      feld: (b, h) => [gerundet((b * alt.b) / neu.b), gerundet((h * alt.h) / neu.h)],
    };
  };

/** A place and size in what a clip shows at a time, in shares of its whole picture. */
export function imGanzenBild({ x, y, b, h }: Rechteck, clip: Zuschnitt, zeit: Sekunden<'clip'>): Rechteck {
  const { ort, feld } = umrechnung(clip, {})(zeit);
  const [[neuesX, neuesY], [breite, hoehe]] = [ort(x, y), feld(b, h)];
  return { x: neuesX, y: neuesY, b: breite, h: hoehe };
}

const laeuft = ({ zuschnitt, zuschnittKf, zuschnittFest }: Zuschnitt): Fensterpfad | { t: number }[] =>
  zuschnitt && !zuschnittFest && (zuschnittKf?.length ?? 0) > 1 ? zuschnittKf! : [];

/** A path from one part of a picture in another one. Where a crop moves, so does what stands still in the picture. */
export function wegUmgerechnet(weg: Fensterpfad, vorher: Zuschnitt, nachher: Zuschnitt): Fensterpfad {
  const bei = umrechnung(vorher, nachher);
  const punktBei = (t: number): Pfadpunkt => {
    const um = umgebung(weg, t);
    return { t, ...pfadFeld(weg, t), ...(um?.a.unsicher && um.b.unsicher && { unsicher: true as const }) };
  };
  const knicke = [vorher, nachher]
    .flatMap(laeuft)
    .filter(({ t }) => !weg.some((punkt) => punkt.t === t))
    .map(({ t }) => punktBei(t));
  return [...weg, ...knicke]
    .sort((a, b) => a.t - b.t)
    .map((punkt) => {
      const { ort, feld } = bei(punkt.t);
      const [x, y] = ort(punkt.x, punkt.y);
      const [b, h] = feld(punkt.b ?? 0, punkt.h ?? 0);
      return {
        ...punkt,
        x,
        y,
        ...((b || h) && { b, h }),
        ...(punkt.vorher && { vorher: ort(...punkt.vorher) }),
      };
    });
}

function umgerechnet(fenster: Farbfenster, vorher: Zuschnitt, nachher: Zuschnitt): Farbfenster {
  const { x, y, b, h, verlauf } = fensterVoll(fenster);
  const bewegt = verlauf.length || [vorher, nachher].some((einer) => laeuft(einer).length);
  const { ort, feld } = umrechnung(vorher, nachher)(0);
  const [neuesX, neuesY] = ort(x, y);
  const [breite, hoehe] = feld(b, h);
  return {
    ...fenster,
    x: neuesX,
    y: neuesY,
    b: breite,
    h: hoehe,
    ...(bewegt && {
      verlauf: wegUmgerechnet(verlauf.length ? verlauf : [{ t: 0, x, y }], vorher, nachher),
    }),
  };
}

/** A clip that shows another part of its file than one before it, with the windows of its grade where they were. */
export function fensterBleiben(vorher: Zuschnitt, clip: Clip): Clip {
  const werte = <W extends GradeWerte | null | undefined>(grade: W): W =>
    grade?.fenster?.an ? { ...grade, fenster: umgerechnet(grade.fenster, vorher, clip) } : grade;
  const stand = <S extends { grade?: GradeWerte | null; gradeKnoten?: Farbknoten[] }>(einer: S): S => ({
    ...einer,
    ...(einer.grade && { grade: werte(einer.grade) }),
    ...(einer.gradeKnoten && {
      gradeKnoten: einer.gradeKnoten.map((knoten) => ({ ...knoten, werte: werte(knoten.werte) })),
    }),
  });
  const mitKeyframes = <S extends Parameters<typeof stand>[0] & Pick<Clip, 'farbKf'>>(einer: S): S => ({
    ...stand(einer),
    ...(einer.farbKf && { farbKf: einer.farbKf.map(stand) }),
  });
  const { varianteA, varianteB } = clip;
  return {
    ...mitKeyframes(clip),
    ...(varianteA && { varianteA: mitKeyframes(varianteA) }),
    ...(varianteB && { varianteB: mitKeyframes(varianteB) }),
  };
}

/** Whether a clip's grade keeps to a window at any time. */
export const hatFenster = ({ grade, gradeKnoten, farbKf = [] }: Clip): boolean =>
  [{ grade, gradeKnoten }, ...farbKf].some((stand) =>
    [stand.grade, ...(stand.gradeKnoten ?? []).map(({ werte }) => werte)].some((werte) => werte?.fenster?.an),
  );
