import { WERKZEUGE } from './werkzeugtabelle.ts';
import { wortsuche } from './wortsuche.ts';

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

/** The groups with those tools that hold the searched words in any of their texts. */
export function werkzeugeSuchen(suche: unknown): readonly Werkzeuggruppe[] {
  const passt = wortsuche(suche);
  return WERKZEUGE.map((gruppe) => ({
    ...gruppe,
    werkzeuge: gruppe.werkzeuge.filter(({ name, kann, weissNicht, wo }) =>
      passt(`${name} ${kann} ${weissNicht} ${wo}`),
    ),
  })).filter(({ werkzeuge }) => werkzeuge.length > 0);
}

/** What scripts outside the editor may call. */
export const werkzeugModul = { STAND_WORT, WERKZEUGE, alleWerkzeuge, werkzeugeSuchen };
