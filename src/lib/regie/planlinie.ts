import type { Planabschnitt, PlanEintrag } from '../projekt/plantypen.ts';

/** The lines that follow one another, in the order in which they play. Plans of scripts have scenes among their lines. */
export const kettenEintraege = <E extends PlanEintrag>(abschnitte: readonly Planabschnitt<E>[]): E[] =>
  abschnitte.filter(({ rolle }) => rolle !== 'beleg').flatMap(({ eintraege }) => eintraege);

export const eingeschaltete = <E extends PlanEintrag>(eintraege: readonly E[]): E[] =>
  eintraege.filter(({ an }) => an);
