/*
 * Words the notes that go with a planning: gaps in the material, ads that are too much alike, the
 * reason for the number of ads, and the headline of the result. The functions don't call for any
 * planning themselves; they get finished counts, sets and lists and turn them into German text.
 * Notes that don't apply are built as false or null and filtered out, so a caller gets only
 * sentences to show.
 */
import { prozentText } from '../anzeige/werte.ts';
import type { Regieauftrag } from '../projekt/anzeigentypen.ts';
import type { Planeingabe } from './anzeigenplaner.ts';
import { hauptteilUeberlapp } from './hauptteil.ts';
import type { Segment } from './materialtypen.ts';

/** What the user reads about a planning: what limited it, and why it ended where it did. */

/** Scores of each recording for the image terms; none for one that nobody has looked at. */
export type Bildpunkte = Readonly<Record<string, readonly number[]>>;

export interface Materialangaben {
  mitModell: boolean;
  hooks: readonly Segment[];
  ctas: readonly Segment[];
  brolls: readonly Segment[];
  bildPunkte: Bildpunkte;
}

/**
 * Null means that there is nothing to tell: every scene has scores. No scenes, some unseen and all
 * unseen each get their own sentence.
 */
function szenenhinweis(
  brolls: readonly Segment[],
  bildPunkte: Bildpunkte,
  analyse: Planeingabe['bildAnalyse'],
): string | null {
  if (!brolls.length) return 'Keine Anwendungsszenen im Ordner.';
  // A missing list and an empty one both count as not looked at.
  const ungesehen = brolls.filter(({ stelle }) => !bildPunkte[stelle.assetId]?.length);
  if (!ungesehen.length) return null;
  const gruende = ungesehen.flatMap(({ stelle }) => {
    const { stand, grund } = analyse[stelle.assetId] ?? {};
    // Only a failure that states a reason is passed on; other unseen scenes are still counted but
    // add no cause.
    return stand === 'fehler' && grund ? grund : [];
  });
  // The set keeps each reason once, so five scenes that failed alike don't repeat it five times.
  const gemeldet = gruende.length ? ` Gemeldet wurde: ${[...new Set(gruende)].join('; ')}.` : '';
  // From here on at least one scene is unseen. Fewer than all are listed by name; if it is all of
  // them, names would add nothing.
  if (ungesehen.length < brolls.length) {
    const namen = ungesehen.map(({ name }) => `„${name}"`).join(', ');
    return `${ungesehen.length} von ${brolls.length} Anwendungsszenen wurden nicht angesehen: ${namen}. Sie konnten nicht mitgewählt werden.${gemeldet}`;
  }
  const wer =
    brolls.length === 1
      ? 'Die Anwendungsszene wurde nicht'
      : `Keine der ${brolls.length} Anwendungsszenen wurde`;
  return `${wer} vom Bildmodell angesehen — ohne diese Analyse kann keine eingeplant werden. Das ist kein Urteil über das Material.${gemeldet}`;
}

export function materialhinweise(
  { mitModell, hooks, ctas, brolls, bildPunkte }: Materialangaben,
  analyse: Planeingabe['bildAnalyse'],
): string[] {
  return [
    !mitModell &&
      'Ohne Sprachmodell: Hook-Bezug und Abschluss wurden nicht inhaltlich beurteilt. Widersprechende Zahlen wurden trotzdem gefunden — die Prüfung rechnet.',
    szenenhinweis(brolls, bildPunkte, analyse),
    !hooks.length && 'Keine Hooks im Ordner — die Anzeigen beginnen mit dem Hauptteil.',
    !ctas.length && 'Keine Abschlüsse im Ordner.',
  ].filter((hinweis) => typeof hinweis === 'string');
}

/** Tells of ads that share much of their main part; null when none do. */
export function ueberlapphinweis(mengen: readonly ReadonlySet<string>[]): string | null {
  // Each set is compared only with those before it, which covers every pair once. The leading 0
  // keeps Math.max from returning -Infinity for an empty list.
  const groesster = Math.max(0, ...mengen.map((menge, i) => hauptteilUeberlapp(menge, mengen.slice(0, i))));
  return groesster >= 0.5
    ? `Zwei Anzeigen teilen sich ${prozentText(groesster)} ihres Hauptteils. Mehr Unterschied gab das Material unter diesen Vorgaben nicht her — mit mehr Mainpart-Aufnahmen oder einer anderen Länge wird es mehr.`
    : null;
}

/** Why there are as many ads as there are. */
export function schlusshinweise({
  gewaehlt,
  andereEinstiege,
  verworfen,
  deckel,
  automatisch,
  gewuenscht,
  stopp,
}: {
  gewaehlt: number;
  /** So many of them only open otherwise. */
  andereEinstiege: number;
  verworfen: number;
  /**
   * The most ads there can be; with a number named by the user, the text presents it as that
   * number.
   */
  deckel: number;
  automatisch: boolean;
  /** The user has named a number. */
  gewuenscht: boolean;
  stopp: string;
}): string[] {
  // Used only if the planning fell short of deckel, as the explanation for the gap.
  const rest = verworfen
    ? `${verworfen} ${automatisch ? 'weitere ' : ''}Zusammenstellung(en) wurden geprüft und ausgeschlossen.`
    : 'Mehr gab das Material unter diesen Vorgaben nicht her.';
  // A given stop reason wins over all else. Otherwise, with a deckel of 5 and 3 chosen, an
  // automatic run reports 3 and the rest, and a wished number reports 5 against 3.
  const ende = () => {
    if (stopp) return stopp;
    if (automatisch)
      return gewaehlt >= deckel
        ? `Automatisch: ${gewaehlt} Anzeige(n) — der Deckel von ${deckel} ist erreicht.`
        : `Automatisch: ${gewaehlt} Anzeige(n). ${rest}`;
    // False when the number was reached or none was named, which leaves no closing note.
    return gewaehlt < deckel && gewuenscht && `Gewünscht waren ${deckel}, geliefert ${gewaehlt}. ${rest}`;
  };
  return [
    andereEinstiege > 0 &&
      `Aus jedem Hook wird eine eigene Fassung: ${andereEinstiege} Anzeige(n) unterscheiden sich nur im Einstieg.`,
    ende(),
  ].filter((hinweis) => typeof hinweis === 'string');
}

export function ergebnisKopf(
  anzahl: number,
  weitereHookTests: number,
  wiederholt: number,
  { variantenArt }: Pick<Regieauftrag, 'variantenArt'>,
  /** Others stand beside them already. */
  weitere: boolean,
): string {
  const kopf = () => {
    if (!anzahl) return 'Keine neue Anzeige erfüllt die Vorgaben.';
    if (anzahl === 1) return `Eine ${weitere ? 'weitere' : 'eigenständige'} Anzeige erfüllt die Vorgaben.`;
    return variantenArt === 'hook-test'
      ? `${anzahl} Hook-Tests erfüllen die Vorgaben.`
      : `${anzahl} ${weitere ? 'weitere' : 'unterschiedliche'} Anzeigen erfüllen die Vorgaben.`;
  };
  // Counts of 0 drop out through filter(Boolean), so the headline may stand alone. It is there
  // even with no ads, and the repeated ones named last can then explain why nothing new came.
  return [
    kopf(),
    weitereHookTests &&
      (variantenArt === 'hook-test'
        ? `${weitereHookTests} weitere Hook-Test(s) möglich.`
        : 'Andere Einstiege: unter „Einstellungen ändern" auf „Hook-Test" stellen.'),
    wiederholt && `${wiederholt} Zusammenstellung(en) gab es schon.`,
  ]
    .filter(Boolean)
    .join(' ');
}
