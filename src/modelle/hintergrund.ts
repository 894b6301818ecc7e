import type { Wunsch } from '../lib/arbeit.ts';
import type { MaskenAlpha } from '../lib/freistellen/maske.ts';
import { MODELLBILDER, type Modellverfahren, SUCHKANTE } from '../lib/freistellen/modellbild.ts';
import { type Bildquelle, bildmasse } from '../zeichnen/groesse.ts';
import { bildpunkte, freistellerAnmelden } from '../zeichnen/masken/freistellen.ts';
import { rechnenLassen } from './rechnenlassen.ts';

/** Subjects of pictures. Models look for them in the compute window, so that this page stays free. */

/** Has the model for persons loaded, so that the first mask doesn't wait for it. */
export const ladeModell = (wunsch?: Wunsch): Promise<void> =>
  rechnenLassen('maskenmodell', { verfahren: 'person' }, wunsch);

/** The same with the model for things. */
export const ladeObjektModell = (wunsch?: Wunsch): Promise<void> =>
  rechnenLassen('maskenmodell', { verfahren: 'objekt' }, wunsch);

async function finden(
  verfahren: Modellverfahren,
  { data, width, height }: ImageData,
  wunsch?: Wunsch,
): Promise<MaskenAlpha> {
  const auftrag = { verfahren, pixel: data.buffer, breite: width, hoehe: height };
  const { breite, hoehe, alpha } = await rechnenLassen('maske', auftrag, wunsch);
  return { breite, hoehe, alpha: new Uint8ClampedArray(alpha) };
}

async function maske(
  verfahren: Modellverfahren,
  bild: Bildquelle,
  kante?: number,
  wunsch?: Wunsch,
): Promise<MaskenAlpha | null> {
  const masse = bildmasse(bild);
  if (!masse.b || !masse.h) return null;
  return finden(verfahren, bildpunkte(bild, MODELLBILDER[verfahren].mass(masse, kante)), wunsch);
}

/** The persons in a picture, which the model sees with its longest side as long as `kante`; null without a picture. */
export const maskeFuer = (
  bild: Bildquelle,
  kante = SUCHKANTE.person,
  wunsch?: Wunsch,
): Promise<MaskenAlpha | null> => maske('person', bild, kante, wunsch);

/** The most striking thing in a picture; null without a picture. */
export const objektMaskeFuer = (bild: Bildquelle, wunsch?: Wunsch): Promise<MaskenAlpha | null> =>
  maske('objekt', bild, undefined, wunsch);

/** Pictures whose subject was looked for last, with what was found. */
let letzte: readonly { verfahren: Modellverfahren; bild: ImageData; maske: Promise<MaskenAlpha> }[] = [];
/** As many as an export works on at once. */
const LETZTE = 4;

function gleich(a: ImageData, b: ImageData): boolean {
  if (a.width !== b.width || a.height !== b.height) return false;
  const andere = new Uint32Array(b.data.buffer);
  return new Uint32Array(a.data.buffer).every((pixel, i) => pixel === andere[i]);
}

/** A slowed clip shows the same picture several times; its subject is looked for once. */
function wiederfinden(verfahren: Modellverfahren, bild: ImageData): Promise<MaskenAlpha> {
  const da = letzte.find((eintrag) => eintrag.verfahren === verfahren && gleich(eintrag.bild, bild));
  if (da) return da.maske;
  // When the compute window dies the next job gets a new one: a long export isn't lost with it.
  const maske = finden(verfahren, bild).catch(() => finden(verfahren, bild));
  const neu = { verfahren, bild, maske };
  letzte = [...letzte, neu].slice(-LETZTE);
  neu.maske.catch(() => {
    letzte = letzte.filter((eintrag) => eintrag !== neu);
  });
  return neu.maske;
}

/** Lets clips of this page lose their background by a model. */
export function modelleAnmelden(): void {
  for (const verfahren of ['person', 'objekt'] as const)
    freistellerAnmelden(verfahren, {
      mass: (masse) => MODELLBILDER[verfahren].mass(masse),
      finden: (bild) => wiederfinden(verfahren, bild),
    });
}
