import { inhaltsBegriffe } from '../aussagen/wortarten.ts';
import { ZWECK_NAMEN, zweckErkennen } from '../aussagen/zweck.ts';
import type { Anzeigevariante } from '../projekt/anzeigentypen.ts';
import type { Segment } from './materialtypen.ts';

/** What an ad is called, and what story it tells. */

const ERZAEHLMUSTER = [
  { name: 'Problem → Lösung → Anwendung', folge: ['problem', 'erklaerung'] },
  { name: 'Demonstration → Erklärung → Nutzen', folge: ['demonstration', 'erklaerung'] },
  { name: 'Erfahrung → Vorteil → Beleg', folge: ['ergebnis', 'erklaerung'] },
] as const;

const zweckVon = ({ stumm, transkript, bildText }: Segment) =>
  stumm ? 'sonst' : zweckErkennen(transkript, bildText).zweck;

export function erzaehlmuster(haupt: readonly Segment[]): string {
  const zwecke = haupt.map(zweckVon);
  return (
    ERZAEHLMUSTER.find(({ folge }) => folge.every((zweck, i) => zwecke[i] === zweck))?.name ?? 'Freie Folge'
  );
}

const gewicht = ({ length }: string) => (length >= 9 ? 2.2 : length >= 6 ? 1.6 : length === 5 ? 1.1 : 0.6);

/** Names a main part by what it speaks of most. */
export function ansatzName(haupt: readonly Segment[]): string {
  if (!haupt.length) return 'ohne Hauptteil';
  const anzahl = new Map<string, number>();
  for (const begriff of haupt.flatMap(({ transkript }) => inhaltsBegriffe(transkript)))
    anzahl.set(begriff, (anzahl.get(begriff) ?? 0) + 1);
  const [wichtigster = 'Aussage'] = [...anzahl]
    .map(([begriff, n]) => ({ begriff, wert: n * gewicht(begriff) }))
    .sort((a, b) => b.wert - a.wert || b.begriff.length - a.begriff.length)
    .map(({ begriff }) => begriff);
  const name = wichtigster[0]!.toUpperCase() + wichtigster.slice(1);
  const zweck = zweckVon(haupt[0]!);
  return zweck === 'sonst' ? name : `${name} (${ZWECK_NAMEN[zweck]})`;
}

/** Shortens at a blank, if that doesn't cost much. */
function gekuerzt(text: string, n = 26): string {
  if (text.length <= n) return text;
  const stueck = text.slice(0, n);
  const leerzeichen = stueck.lastIndexOf(' ');
  return `${(leerzeichen > 0.6 * n ? stueck.slice(0, leerzeichen) : stueck).trim()}…`;
}

/** Tells ads of one name apart by what only they have. */
export function ansatzNamenUnterscheiden(varianten: readonly Anzeigevariante[]): Anzeigevariante[] {
  const gruppe = (ansatz: string) => varianten.filter((variante) => variante.ansatz === ansatz);
  return varianten.map((variante) => {
    const gleiche = gruppe(variante.ansatz);
    if (gleiche.length < 2) return variante;
    const andere = new Set(
      gleiche.flatMap((eine) =>
        eine === variante ? [] : eine.stuecke.filter(({ rolle }) => rolle === 'main').map((s) => s.segmentId),
      ),
    );
    const eigenes = variante.stuecke.find(
      ({ rolle, segmentId }) => rolle === 'main' && !andere.has(segmentId),
    );
    const einstiegVon = ({ stuecke }: Anzeigevariante) => stuecke.find(({ rolle }) => rolle === 'hook')?.text;
    const einstieg = einstiegVon(variante);
    const nurHier = gleiche.filter((eine) => einstiegVon(eine) === einstieg).length === 1;
    const zusatz = eigenes?.text
      ? ` · mit „${gekuerzt(eigenes.text)}"`
      : einstieg && nurHier
        ? ` · Einstieg „${gekuerzt(einstieg)}"`
        : ` (${gleiche.indexOf(variante) + 1})`;
    return { ...variante, ansatz: variante.ansatz + zusatz };
  });
}
