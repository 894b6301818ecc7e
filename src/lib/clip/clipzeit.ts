import { istDatensatz } from '../datensatz.ts';
import { type Fensterpfad, restAbdecken } from '../farbe/pfad.ts';
import type { Clip } from '../projekt/typen.ts';
import type { Sekunden } from '../sekunden.ts';

/** Something in clip time: a point of a curve or path, or a word that is spoken from one time to another. */
type Eintrag = { t: Sekunden<'clip'> } | { von: Sekunden<'clip'>; bis: Sekunden<'clip'> };

/** A list in clip time: the way to it through a clip, on which "*" stands for every entry. */
interface Zeitliste {
  weg: string;
  /** A path of thousands of tracked points, of which a piece of the clip only takes along what it needs. */
  bahn?: true;
  /** It is that of a window: what that covers must stay covered. */
  deckt?: true;
  /** One point alone stands still and has no time of its own. */
  alleinFest?: true;
}

const FARBE: readonly Zeitliste[] = [
  { weg: 'grade.fenster.verlauf', bahn: true, deckt: true },
  { weg: 'gradeKnoten.*.werte.fenster.verlauf', bahn: true, deckt: true },
];
const FARBSTAND: readonly Zeitliste[] = [
  ...FARBE,
  ...FARBE.map((liste) => ({ ...liste, weg: `farbKf.*.${liste.weg}` })),
  { weg: 'farbKf', bahn: true },
];

/**
 * Everything that a clip keeps in clip time. Cuts, trims, changes of tempo and the pieces of the export all go
 * through this table, so a new such field is one line here.
 */
const ZEITLISTEN: readonly Zeitliste[] = [
  { weg: 'kf.*' },
  { weg: 'vfx.*.kf.*' },
  { weg: 'text.worte' },
  { weg: 'zuschnittKf' },
  { weg: 'masken.*.formen', bahn: true, alleinFest: true },
  ...['', 'varianteA.', 'varianteB.'].flatMap((stand) =>
    FARBSTAND.map((liste) => ({ ...liste, weg: stand + liste.weg })),
  ),
];

/** The record with the lists at the end of a way changed. It shares whatever lies beside the way. */
function entlang(wert: unknown, weg: readonly string[], aendern: (liste: Eintrag[]) => Eintrag[]): unknown {
  const [feld, ...rest] = weg;
  if (feld === undefined) return Array.isArray(wert) ? aendern(wert) : wert;
  if (feld === '*' && Array.isArray(wert)) return wert.map((einer) => entlang(einer, rest, aendern));
  if (!istDatensatz(wert)) return wert;
  const felder = feld === '*' ? Object.keys(wert) : [feld].filter((eines) => wert[eines] !== undefined);
  if (!felder.length) return wert;
  const neu = { ...wert };
  for (const eines of felder) neu[eines] = entlang(wert[eines], rest, aendern);
  return neu;
}

function jeZeitliste(clip: Clip, aendern: (liste: Eintrag[], art: Zeitliste) => Eintrag[]): Clip {
  return ZEITLISTEN.reduce<unknown>(
    (neu, art) => entlang(neu, art.weg.split('.'), (liste) => aendern(liste, art)),
    clip,
  ) as Clip;
}

/** The clip with everything that it keeps in clip time at another time. */
export function clipzeitAendern(clip: Clip, zeit: (t: Sekunden<'clip'>) => Sekunden<'clip'>): Clip {
  return jeZeitliste(clip, (liste, { alleinFest }) =>
    alleinFest && liste.length < 2
      ? liste
      : liste.map((eines) =>
          't' in eines
            ? { ...eines, t: zeit(eines.t) }
            : { ...eines, von: zeit(eines.von), bis: zeit(eines.bis) },
        ),
  );
}

/** As many points as every piece of a clip may keep, however many there are. */
const WENIGE = 20;

/**
 * The clip with its paths cut to a range of clip time and `reserve` seconds on both sides. The neighbours of that stay,
 * outside it: without them the path would run differently up to its ends.
 */
export function bahnenKuerzen(
  clip: Clip,
  von: Sekunden<'clip'>,
  bis: Sekunden<'clip'> = Number.POSITIVE_INFINITY,
  reserve = 0,
): Clip {
  return jeZeitliste(clip, (liste, { bahn, deckt, alleinFest }) => {
    if (!bahn) return liste;
    // Shapes that somebody has drawn himself are few: an edge that is pulled out far finds them all.
    const weite = alleinFest && reserve && liste.length <= WENIGE ? Number.POSITIVE_INFINITY : reserve;
    const teil = mitNachbarn(liste as { t: Sekunden<'clip'> }[], von - weite, bis + weite);
    // Only where an edge may be pulled out again does the rest count.
    const punkte = deckt && reserve ? restAbdecken(teil as Fensterpfad, liste as Fensterpfad) : teil;
    // Whoever gives it a second one wants to come from this one, and not the other way round.
    return allein(punkte, alleinFest ? 0 : von);
  });
}

/** One point alone holds everywhere; at the start the user finds it. */
const allein = <P extends { t: number }>(punkte: P[], von: number): P[] =>
  punkte.length === 1 ? punkte.map((punkt) => ({ ...punkt, t: von })) : punkte;

/** The points of a range, with the next one on either side of it. */
export function mitNachbarn<P extends { t: number }>(punkte: readonly P[], von: number, bis: number): P[] {
  const davor = punkte.reduce((letzte, { t }) => (t <= von && t > letzte ? t : letzte), -Infinity);
  const danach = punkte.reduce((erste, { t }) => (t >= bis && t < erste ? t : erste), Infinity);
  return punkte.filter(({ t }) => t >= davor && t <= danach);
}
