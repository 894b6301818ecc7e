import { WERKZEUGE } from './werkzeugtabelle.ts';

/** An automatic tool of the program: what it does, and as plainly what it can't know. */
export interface WerkzeugEintrag {
  id: string;
  name: string;
  stand: 'vorhanden' | 'neu' | 'besser';
  kann: string;
  /** Goes on after "Weiß nicht:", so it begins in lower case. */
  weissNicht: string;
  /** Where the user finds it: steps joined by " → ", other ways by " · ". */
  wo: string;
}

export interface Werkzeuggruppe {
  titel: string;
  farbe: string;
  werkzeuge: readonly WerkzeugEintrag[];
}

export const STAND_WORT: Record<WerkzeugEintrag['stand'], string> = {
  vorhanden: 'vorhanden',
  neu: 'neu',
  besser: 'verbessert',
};

export const alleWerkzeuge = (): WerkzeugEintrag[] => WERKZEUGE.flatMap(({ werkzeuge }) => werkzeuge);

/** The groups with those tools that hold the searched text in any of their own. */
export function werkzeugeSuchen(suche: unknown): readonly Werkzeuggruppe[] {
  const gesucht = String(suche ?? '')
    .trim()
    .toLowerCase();
  if (!gesucht) return WERKZEUGE;
  return WERKZEUGE.map((gruppe) => ({
    ...gruppe,
    werkzeuge: gruppe.werkzeuge.filter(({ name, kann, weissNicht, wo }) =>
      `${name} ${kann} ${weissNicht} ${wo}`.toLowerCase().includes(gesucht),
    ),
  })).filter(({ werkzeuge }) => werkzeuge.length > 0);
}

/** What scripts outside the editor may call. */
export const werkzeugModul = { STAND_WORT, WERKZEUGE, alleWerkzeuge, werkzeugeSuchen };
