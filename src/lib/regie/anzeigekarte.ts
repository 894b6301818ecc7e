import { kuerzen } from '../aussagen/merkmale.ts';
import type { Anzeigestueck, Anzeigevariante } from '../projekt/anzeigentypen.ts';
import type { Brollquelle, Schnittplan } from '../projekt/plantypen.ts';
import { andereForm, type Bildform, formDerMeisten } from './anzeigenform.ts';
import { szenenImPlan } from './befehlanwenden.ts';
import { eintragKennung } from './planeintrag.ts';
import { kettenEintraege } from './planlinie.ts';

/** What the card of an ad tells of it. */

export const OHNE_SZENE = 'Keine Anwendungsszene — es ist durchgehend der Sprecher zu sehen.';

/** An ad in one line: what is said, and the scenes that show over it. */
export function erklaerung(stuecke: readonly Anzeigestueck[], szenen: readonly string[]): string {
  const zitat = (was: string, rolle: Anzeigestueck['rolle'], n: number) => {
    const stueck = stuecke.find((eines) => eines.rolle === rolle);
    return stueck && `${was}: „${kuerzen(stueck.text, n)}"`;
  };
  return [
    zitat('Einstieg', 'hook', 48),
    `Hauptteil: ${stuecke.filter(({ rolle }) => rolle === 'main').length} Aussage(n)`,
    szenen.length > 0 && `Anwendungsszene: ${szenen.join(', ')}`,
    zitat('Abschluss', 'cta', 36),
  ]
    .filter(Boolean)
    .join(' · ');
}

/** What is still heard of each statement, as its subtitles have it, and when. A plan without subtitles has no words. */
function gehoertes(schnittplan: Schnittplan): Map<string, Pick<Anzeigestueck, 'start' | 'dauer' | 'text'>> {
  let ende = 0;
  return new Map(
    kettenEintraege(schnittplan.abschnitte).map(({ id, dauer }) => {
      const start = ende;
      ende += dauer;
      const text = schnittplan.untertitel
        // Sums of lengths may miss a start by a hair.
        .filter((zeile) => zeile.start + 0.01 >= start && zeile.start + 0.01 < ende)
        .map((zeile) => zeile.text.replace(/\s+/g, ' '))
        .join(' ');
      return [id, { start, dauer, text }];
    }),
  );
}

/** An ad as its cut plan has it: the words that are left, and the scenes that show. */
export function wieGeschnitten(
  plan: Anzeigevariante,
  schnittplan: Schnittplan,
  brolls: readonly Brollquelle[],
): Anzeigevariante {
  const staende = new Map(brolls.map(({ assetId, quellStand = '' }) => [assetId, quellStand]));
  const szenen = new Map(szenenImPlan(schnittplan).map((szene) => [szene.brollId, szene]));
  const gezeigt = [...szenen.values()].map(({ brollId: assetId, name, dauer, zeile: { quellVon } }) => ({
    segmentId: `${assetId}#0`,
    stelle: { assetId, quellStand: staende.get(assetId) ?? '', von: quellVon, bis: quellVon + dauer },
    rolle: 'broll' as const,
    start: 0,
    dauer,
    text: name,
  }));
  const gehoert = gehoertes(schnittplan);
  const gesagt = (abschluss: boolean) =>
    plan.stuecke
      .filter(({ rolle }) => rolle !== 'broll' && (rolle === 'cta') === abschluss)
      .map((stueck) => {
        const { text = '', ...lage } =
          gehoert.get(eintragKennung({ takeId: stueck.segmentId, assetId: stueck.stelle.assetId })) ?? {};
        return { ...stueck, ...lage, text: text || stueck.text };
      });
  const stuecke = [...gesagt(false), ...gezeigt, ...gesagt(true)];
  const warnungen = plan.warnungen.filter((warnung) => !warnung.startsWith(OHNE_SZENE));
  return {
    ...plan,
    stuecke,
    erklaerung: erklaerung(
      stuecke,
      gezeigt.map(({ text }) => text),
    ),
    // A product that never shows is what the user can do most about: a card has room for few hints.
    warnungen: gezeigt.length
      ? warnungen
      : [plan.warnungen.find((warnung) => warnung.startsWith(OHNE_SZENE)) ?? OHNE_SZENE, ...warnungen],
  };
}

/** Recordings of another shape than most takes: they fill the frame, and lose something at its edges. */
export function beschnittHinweise(takes: readonly (Bildform & { name: string })[]): string[] {
  const form = formDerMeisten(takes);
  const rahmen = { width: 1, height: 1 + form / 2 };
  const beschnittene = takes.filter((take) => andereForm(take, rahmen)).map(({ name }) => name);
  return [...new Set(beschnittene)].map((name) =>
    form > 0
      ? `„${name}" ist quer aufgenommen und füllt das hochkante Bild: An den Seiten fehlt etwas.`
      : `„${name}" ist hochkant aufgenommen und füllt das breite Bild: Oben und unten fehlt etwas.`,
  );
}
