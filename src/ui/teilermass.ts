/** The areas of the workbench that a divider resizes: library and inspector in width, timeline in height. */
export type Teilbereich = 'lib' | 'insp' | 'tl';

/** Sizes in pixels at the start of a drag. */
export interface Werkbankmass extends Record<Teilbereich, number> {
  breite: number;
  hoehe: number;
}

/** Size of an area in whole pixels after its divider was moved. The lower bound wins in a narrow window. */
export function teilermass(bereich: Teilbereich, start: Werkbankmass, dx: number, dy: number): number {
  const [groesse, mindestens, hoechstens] = {
    lib: [start.lib + dx, 220, start.breite / 2],
    insp: [start.insp - dx, 240, start.breite / 2],
    tl: [start.tl - dy, 180, start.hoehe - 220],
  }[bereich] as [number, number, number];
  return Math.round(Math.max(mindestens, Math.min(hoechstens, groesse)));
}
