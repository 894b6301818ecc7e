import type { Untertitelzeile } from '../projekt/typen.ts';

/** Seconds below which nobody can read what stands: such a rest of two lines' times is left to the cue beside it. */
const UNLESBAR = 0.4;

/** Lines that still stand when others come. Files with wrong ends would fill the frame with all that was ever said. */
const STEHEN_NOCH = 3;

/** A time in which the same lines stand. */
interface Stand {
  start: number;
  ende: number;
  zeilen: readonly Untertitelzeile[];
}

/** Each time in which other lines stand than before. */
function staende(zeilen: readonly Untertitelzeile[]): Stand[] {
  const wechsel = [...new Set(zeilen.flatMap(({ start, ende }) => [start, ende]))].sort((a, b) => a - b);
  const liste: Stand[] = [];
  let offene: Untertitelzeile[] = [];
  let naechste = 0;
  wechsel.forEach((start, i) => {
    offene = offene.filter(({ ende }) => ende > start).slice(-STEHEN_NOCH);
    for (; naechste < zeilen.length && zeilen[naechste]!.start <= start; naechste++)
      offene.push(zeilen[naechste]!);
    if (offene.length) liste.push({ start, ende: wechsel[i + 1]!, zeilen: [...offene] });
  });
  return liste;
}

/**
 * Cues of which no two stand at the same time, as when a sound is described while somebody speaks: as long as both would
 * stand, one cue has the words of both. Those that stand alone stay as they are.
 */
export function nieZugleich(cues: readonly Untertitelzeile[]): Untertitelzeile[] {
  const sortiert = cues.toSorted((a, b) => a.start - b.start);
  const uebrig = staende(sortiert);
  const anzahl = new Map<Untertitelzeile, number>();
  for (const zeile of uebrig.flatMap(({ zeilen }) => zeilen)) anzahl.set(zeile, (anzahl.get(zeile) ?? 0) + 1);
  const fertige: Stand[] = [];
  uebrig.forEach((stand, i) => {
    const davor = fertige.at(-1);
    const danach = uebrig[i + 1];
    const kurz = stand.ende - stand.start < UNLESBAR;
    // Nothing that stands only here is lost.
    const auchSonst = stand.zeilen.every((zeile) => anzahl.get(zeile)! > 1);
    if (kurz && auchSonst && danach?.start === stand.ende) danach.start = stand.start;
    else if (kurz && auchSonst && davor?.ende === stand.start) davor.ende = stand.ende;
    else {
      fertige.push(stand);
      return;
    }
    for (const zeile of stand.zeilen) anzahl.set(zeile, anzahl.get(zeile)! - 1);
  });
  return fertige.map(({ start, ende, zeilen }) => {
    const [einzige] = zeilen;
    if (zeilen.length === 1 && einzige!.start === start && einzige!.ende === ende) return einzige!;
    return { start, ende, text: [...new Set(zeilen.map(({ text }) => text))].join('\n') };
  });
}
