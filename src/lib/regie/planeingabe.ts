import { grossBegonnen } from '../anzeige/werte.ts';
import { kuerzen } from '../aussagen/merkmale.ts';
import type { Anzeigevariante, Materialrolle } from '../projekt/anzeigentypen.ts';
import type {
  Bildbegriff,
  Brollquelle,
  Plantake,
  Planwunsch,
  Schnittplaneingabe,
  Zeitraum,
} from '../projekt/plantypen.ts';
import type { Wortschatzeintrag } from '../projekt/typen.ts';
import { istFuelllaut } from '../sprache/fuellstellen.ts';
import type { Materialmessung, Segment } from './materialtypen.ts';

const PLAN_ROLLEN: Record<Exclude<Materialrolle, 'broll'>, Plantake['rolle']> = {
  hook: 'hook',
  main: 'kern',
  cta: 'abschluss',
};

export const segmentDauer = ({ stelle: { von, bis } }: Segment): number => Math.max(0, bis - von);

/** What a segment says or shows, on one short line. Fillers are cut from its film, too. */
export function segmentKurztext({ aussage, transkript, bildText }: Segment, n = 60): string {
  const worte = (aussage || transkript).split(' ').filter((wort) => !istFuelllaut(wort));
  return kuerzen(grossBegonnen(worte.join(' ')) || bildText || '(ohne Text)', n);
}

/** The part of a span that lies in a take, counted from its start. */
const imTake = ({ von, bis }: Zeitraum<'datei'>, take: Zeitraum<'datei'>): Zeitraum<'take'> => ({
  von: Math.max(take.von, von) - take.von,
  bis: Math.min(take.bis, bis) - take.von,
});

/** Turns a segment into the take that the cut plan works with. What was not measured is left out. */
export function takeAus(
  segment: Segment,
  rolle: Plantake['rolle'],
  messung: Partial<Materialmessung> = {},
): Plantake {
  const { stelle, id, name, skriptText, skriptGuete = 0 } = segment;
  const { woerter = segment.woerter, pausen = [], lufs, spitze, volume = 1 } = messung;
  return {
    assetId: stelle.assetId,
    takeId: id,
    von: stelle.von,
    name,
    dauer: segmentDauer(segment),
    rolle,
    // Recognisers give short words no length at all.
    woerter: woerter
      .filter(({ von, bis }) => bis > stelle.von + 0.001 && von < stelle.bis - 0.001)
      .map((wort) => ({ text: wort.text, ...imTake(wort, stelle) })),
    pausen: pausen.map((pause) => imTake(pause, stelle)).filter(({ von, bis }) => bis - von > 0.01),
    ...(lufs !== undefined && { lufs }),
    ...(spitze !== undefined && { spitze }),
    volume,
    ...(skriptText && { skriptText, skriptGuete }),
  };
}

export interface Planauftrag {
  plan: Pick<Anzeigevariante, 'stuecke'>;
  segmente: readonly Segment[];
  /** By recording. */
  messung: Readonly<Record<string, Partial<Materialmessung>>>;
  vorgabe: string;
  wunsch?: Planwunsch | null;
  wortschatz?: Wortschatzeintrag[];
  musik?: { name: string } | null;
  begriffe?: Bildbegriff[];
  /** More b-rolls that the plan may show. */
  weitereSzenen?: readonly Segment[];
}

/** All that the cut plan of a chosen ad is made from. */
export function planEingabe({
  plan,
  segmente,
  messung,
  vorgabe,
  wunsch = null,
  wortschatz = [],
  musik = null,
  begriffe,
  weitereSzenen = [],
}: Planauftrag): Schnittplaneingabe {
  const takes: Plantake[] = [];
  const szenen: Segment[] = [];
  // What a statement does in this ad counts, not the folder that it is from.
  for (const { segmentId, rolle } of plan.stuecke) {
    // A recording may be filed as b-roll, too, and its shots have the same ids as its statements.
    const segment = segmente.find(
      (eines) => eines.id === segmentId && (eines.rolle === 'broll') === (rolle === 'broll'),
    );
    if (!segment) continue;
    if (rolle === 'broll') szenen.push(segment);
    else takes.push(takeAus(segment, PLAN_ROLLEN[rolle], messung[segment.stelle.assetId]));
  }
  szenen.push(...weitereSzenen.filter(({ rolle }) => rolle === 'broll'));
  const brolls = new Map<string, Brollquelle>();
  for (const { name, stelle } of szenen) {
    const { assetId, quellStand, bis } = stelle;
    const { bildPunkte = [], bildStellen = [] } = messung[assetId] ?? {};
    const schon = brolls.get(assetId);
    // A recording of several shots is one b-roll, which may be shown up to its last one.
    const dauer = Math.max(bis, schon?.dauer ?? 0);
    brolls.set(assetId, { assetId, quellStand, name, dauer, punkte: bildPunkte, stellen: bildStellen });
  }
  return {
    takes,
    brolls: [...brolls.values()],
    vorgabe,
    wunsch,
    wortschatz,
    musik,
    ...(begriffe && { begriffe }),
    bildGuete: Object.fromEntries([...brolls.keys()].map((id) => [id, messung[id]?.bildGuete ?? 0.5])),
  };
}

/** A recording that isn't what it was when the ad was planned. */
export interface Materialaenderung {
  assetId: string;
  name: string;
  fehlt: boolean;
}

/** What has become of the recordings of an ad since it was planned, without a full stop. */
export function aenderungstext(liste: readonly Materialaenderung[]): string {
  const namen = (fehlt: boolean) => liste.filter((eine) => eine.fehlt === fehlt).map(({ name }) => name);
  const [andere, fehlende] = [namen(false), namen(true)];
  return [
    andere.length === 1 && `„${andere[0]}" ist nicht mehr dieselbe Aufnahme wie bei der Planung`,
    andere.length > 1 &&
      `${andere.length} Aufnahmen sind nicht mehr dieselben wie bei der Planung (${andere.join(', ')})`,
    fehlende.length === 1 && `„${fehlende[0]}" ist nicht mehr im Projekt`,
    fehlende.length > 1 && `${fehlende.length} Aufnahmen sind nicht mehr im Projekt`,
  ]
    .filter(Boolean)
    .join('; ');
}

/** Why a planned ad was not built. */
export function veraltetText(liste: readonly Materialaenderung[]): string {
  if (!liste.length) return '';
  return `${aenderungstext(liste)}. Diese Variante wurde nicht gebaut — die geplanten Zeiten zeigen sonst auf etwas anderes. Bitte neu rechnen.`;
}
