/*
 * Derives labels for an ad from the segments of its main part: a story pattern from their
 * purposes, and a name from the things they mention. Several ads may end up with one name, so
 * ansatzNamenUnterscheiden runs over the finished list and adds a suffix where names collide. It
 * needs the complete list, as it compares each ad with its namesakes.
 */
import { grossBegonnen } from '../anzeige/werte.ts';
import { inhaltsBegriffe } from '../aussagen/wortarten.ts';
import { normalform } from '../aussagen/wortmenge.ts';
import { zweckErkennen } from '../aussagen/zweck.ts';
import type { Anzeigevariante } from '../projekt/anzeigentypen.ts';
import { dingwoerter } from './bildbegriffe.ts';
import type { Segment } from './materialtypen.ts';

/** What an ad is called, and what story it tells. */

const ERZAEHLMUSTER = [
  { name: 'Problem → Lösung → Anwendung', folge: ['problem', 'erklaerung'] },
  { name: 'Demonstration → Erklärung → Nutzen', folge: ['demonstration', 'erklaerung'] },
  { name: 'Erfahrung → Vorteil → Beleg', folge: ['ergebnis', 'erklaerung'] },
] as const;

/**
 * No pattern contains "sonst", so a silent segment in one of the first two places rules them all
 * out.
 */
const zweckVon = ({ stumm, transkript, bildText }: Segment) =>
  stumm ? 'sonst' : zweckErkennen(transkript, bildText).zweck;

/**
 * The first two segments decide, whatever follows them. A main part of one segment can't match and
 * gets "Freie Folge".
 */
export function erzaehlmuster(haupt: readonly Segment[]): string {
  const zwecke = haupt.map(zweckVon);
  return (
    ERZAEHLMUSTER.find(({ folge }) => folge.every((zweck, i) => zwecke[i] === zweck))?.name ?? 'Freie Folge'
  );
}

/** Names a main part as a person would: by the things of which it speaks most. */
export function ansatzName(haupt: readonly Segment[]): string {
  if (!haupt.length) return 'ohne Hauptteil';
  const dinge = new Map<string, { wort: string; anzahl: number }>();
  for (const roh of haupt.flatMap(({ transkript }) => dingwoerter({ text: transkript }))) {
    const wort = roh.replace(/[^\p{L}\p{N}-]+/gu, '');
    const form = normalform(wort);
    // Inflected forms that share a normal form count together, shown as last spoken. The entry
    // keeps its first place in the map, so among equal counts the thing mentioned first wins.
    dinge.set(form, { wort, anzahl: (dinge.get(form)?.anzahl ?? 0) + 1 });
  }
  const [erstes, zweites] = [...dinge.values()].sort((a, b) => b.anzahl - a.anzahl);
  if (erstes) return zweites ? `${erstes.wort} und ${zweites.wort}` : erstes.wort;
  // Without any thing to name, the longest term has to do.
  const begriffe = haupt.flatMap(({ transkript }) => inhaltsBegriffe(transkript));
  return grossBegonnen(begriffe.sort((a, b) => b.length - a.length)[0] ?? 'Aussage');
}

/** Shortens at a blank, if that doesn't cost much. */
function gekuerzt(text: string, n = 26): string {
  if (text.length <= n) return text;
  const stueck = text.slice(0, n);
  const leerzeichen = stueck.lastIndexOf(' ');
  // With n = 26 the blank must be at index 16 or later, otherwise the cut falls within a word. The
  // ellipsis comes on top of n.
  return `${(leerzeichen > 0.6 * n ? stueck.slice(0, leerzeichen) : stueck).trim()}…`;
}

/** Tells ads of one name apart by what only they have. */
export function ansatzNamenUnterscheiden(varianten: readonly Anzeigevariante[]): Anzeigevariante[] {
  // Looks at the names as they came in, so suffixes already given don't shrink a group.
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
    // The count includes the ad itself, so 1 means that no namesake opens this way.
    const nurHier = gleiche.filter((eine) => einstiegVon(eine) === einstieg).length === 1;
    // From most to least telling: a main statement no namesake has, an opening of its own, or else
    // its place among the namesakes, counted from 1.
    const zusatz = eigenes?.text
      ? ` · mit „${gekuerzt(eigenes.text)}"`
      : einstieg && nurHier
        ? ` · Einstieg „${gekuerzt(einstieg)}"`
        : ` (${gleiche.indexOf(variante) + 1})`;
    return { ...variante, ansatz: variante.ansatz + zusatz };
  });
}
