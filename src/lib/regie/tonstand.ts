/*
 * Puts the state of a recording's transcript into words for the user: one sentence for what is
 * known, and a hint at what doesn't follow from it. All three exported functions read the same
 * table through von, so text and hint belong to the same state.
 */
import type { Tonstand } from './materialtypen.ts';

const UNBEKANNT = 'Ob etwas gesagt wurde, ist damit NICHT bekannt.';

/** What the state of a recording's speech proves, and what it doesn't. */
const STAENDE: Record<Tonstand, { text: string; hinweis: string }> = {
  ok: { text: 'Transkript vorhanden.', hinweis: '' },
  ohneTonspur: {
    text: 'Die Datei hat keine Tonspur.',
    hinweis:
      'In dieser Anzeige kann sie nichts sagen. Ob beim Dreh gesprochen wurde, ist daraus NICHT zu erkennen — der Ton kann in einer anderen Datei liegen oder beim Export verlorengegangen sein.',
  },
  ohneSprache: {
    text: 'Die Spracherkennung lief durch und fand keine Wörter.',
    hinweis:
      'Das spricht für Musik oder Raumton. Ein Beweis ist es nicht: Leise, verhallte oder überlagerte Sprache wird auch übersehen.',
  },
  erkennungFehler: { text: 'Die Spracherkennung ist gescheitert.', hinweis: UNBEKANNT },
  tonNichtLesbar: { text: 'Die Tonspur ließ sich nicht lesen.', hinweis: UNBEKANNT },
  nichtAnalysiert: {
    text: 'Noch nicht analysiert.',
    hinweis: 'Über den Inhalt ist noch nichts bekannt.',
  },
};
const OHNE = { text: 'Kein Transkript.', hinweis: 'Das heißt nicht, dass nichts gesagt wurde.' };

type Stand = Tonstand | null | undefined;
/**
 * No state at all gets the neutral entry, so callers can pass null or undefined.
 */
const von = (stand: Stand) => (stand && STAENDE[stand]) || OHNE;

export const tonStandText = (stand: Stand): string => von(stand).text;
export const tonStandHinweis = (stand: Stand): string => von(stand).hinweis;

/** Both in one, with the reason of a failure. */
export function tonStandSatz(stand: Stand, grund = ''): string {
  // Only these two states show the reason; one passed along with any other is ignored.
  const gescheitert = stand === 'erkennungFehler' || stand === 'tonNichtLesbar';
  const { text, hinweis } = von(stand);
  // The filter drops an empty hint and an unused reason, so no double spaces arise.
  return [text, gescheitert && grund && `(${grund})`, hinweis].filter(Boolean).join(' ');
}
