import { grossBegonnen } from '../anzeige/werte.ts';
import type { PlanEintrag } from '../projekt/plantypen.ts';
import type { Untertitelzeile, Wortzeit } from '../projekt/typen.ts';
import { woerterZuZeilen } from '../untertitel/zeilen.ts';
import { verschoben } from './rohschnitt.ts';

/**
 * The words that are still heard in a plan's lines, on the time of the ad. One whose middle was kept is read, too.
 * `woerterVon` gives what was said in a line's recording.
 */
export function planUntertitel(
  eintraege: readonly PlanEintrag[],
  woerterVon: (eintrag: PlanEintrag) => readonly Wortzeit<'datei'>[],
): Untertitelzeile<'plan'>[] {
  let ab = 0;
  return eintraege.flatMap((eintrag) => {
    const { stuecke, dauer } = eintrag;
    const versatz = ab;
    ab += dauer;
    let davor = '';
    let geschnitten = true;
    const worte = woerterVon(eintrag).flatMap(({ text: gesagt, von, bis }) => {
      const mitte = (von + bis) / 2;
      if (!stuecke.some((stueck) => mitte >= stueck.von && mitte <= stueck.bis)) {
        geschnitten = true;
        return [];
      }
      // A sentence may have lost its first words.
      const text = geschnitten && /(?:^|[.!?…])$/.test(davor) ? grossBegonnen(gesagt) : gesagt;
      [davor, geschnitten] = [text, false];
      return { text, von: versatz + verschoben(von, stuecke), bis: versatz + verschoben(bis, stuecke) };
    });
    return woerterZuZeilen(worte);
  });
}
