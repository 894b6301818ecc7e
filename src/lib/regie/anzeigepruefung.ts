/*
 * Judges a drafted ad in two separate ways: whether it can be made at all, and how many points it
 * deserves. The check walks from structural faults over length and contradicting numbers to the
 * language model's answers, and the first hard reason ends it. What doesn't stop an ad is gathered
 * as warnings. The score takes only their count, so the check has to run before it, and the score
 * itself never looks at the reason.
 */
import { angabenSatz, mengenWiderspruch } from '../aussagen/widerspruch.ts';
import { inhaltsBegriffe } from '../aussagen/wortarten.ts';
import type { Regieauftrag } from '../projekt/anzeigentypen.ts';
import type { Szenenaussicht } from './anwendungsszene.ts';
import { OHNE_SZENE } from './anzeigekarte.ts';
import type { Hauptteil } from './hauptteil.ts';
import type { Segment } from './materialtypen.ts';
import { segmentKurztext } from './planeingabe.ts';
import { gesagtes } from './takegruppen.ts';
import { type Urteilsantworten, urteilsSchluessel } from './urteilsfragen.ts';
import { schliessenSichAus } from './zusammenstellung.ts';

/** One ad as it could be. */
export interface Anzeigeentwurf {
  hook: Segment | null;
  hauptteil: Hauptteil;
  cta: Segment | null;
  dauer: number;
  szenen: Szenenaussicht;
}

export interface Pruefbefund {
  warnungen: string[];
  /** Why it can't be made; empty when it can. */
  grund: string;
}

/** Everything that is said in an ad, in its order. */
export const gesprocheneTeile = ({ hook, hauptteil, cta }: Anzeigeentwurf): Segment[] =>
  [hook, ...hauptteil.segmente, cta].filter((segment) => segment !== null);

/** Prices and shares that a closing names otherwise than the main part; empty when they agree. */
export function zahlenWiderspruch(haupt: string, abschluss: string): string {
  const mengen = mengenWiderspruch(haupt, abschluss, ['preis', 'prozent']);
  return mengen ? angabenSatz(mengen) : '';
}

/** Whether an ad can be made, and what its maker should know. */
export function anzeigePruefen(
  entwurf: Anzeigeentwurf,
  auftrag: Regieauftrag,
  antworten: Urteilsantworten,
  mitModell: boolean,
): Pruefbefund {
  const { hook, hauptteil, cta, dauer, szenen } = entwurf;
  const teile = gesprocheneTeile(entwurf);
  const ids = new Set(teile.map(({ id }) => id));
  // A refusal drops the warnings gathered so far, so a finding with a reason has an empty list.
  const ungueltig = (grund: string) => ({ warnungen: [], grund });

  // Two searches: first for a piece that names a segment missing from this ad, then for an opening
  // piece that needs something before it. Without a hook, the opening piece is the first one of
  // the main part. A fixed script is exempt from the second search only.
  const allein =
    teile.find(({ brauchtSegmentIds }) => brauchtSegmentIds.some((id) => !ids.has(id))) ??
    teile.find((eines, i) => i === 0 && eines.brauchtVorgaenger && auftrag.hauptteilArt !== 'festes-skript');
  if (allein) return ungueltig(`„${segmentKurztext(allein, 40)}" braucht einen Ausschnitt, der hier fehlt.`);
  // Pieces without a take group add nothing here and can't clash. Groups 3, 3 and 5 make a set of
  // two from three entries, which is a refusal.
  const gruppen = teile.flatMap(({ takeGruppe }) => takeGruppe ?? []);
  if (new Set(gruppen).size < gruppen.length)
    return ungueltig('Zwei Anläufe derselben Aussage in einem Video.');
  // Within the main part nothing does, unless a script is told as it is.
  if (
    schliessenSichAus(
      [hook, cta].filter((rand) => rand !== null),
      teile,
    )
  )
    return ungueltig('Zwei Aussagen in einem Video, die dasselbe sagen oder sich widersprechen.');
  // A scene is a shot of its recording.
  if (
    auftrag.pflicht.some(
      (id) => !ids.has(id) && !szenen.gezeigt.some(({ assetId }) => id.startsWith(`${assetId}#`)),
    )
  )
    return ungueltig('Ein verlangter Ausschnitt fehlt.');

  // A deviation of exactly the tolerance still passes. With a target of 30 s and a tolerance of 3
  // s, 33.4 s is refused as 3.4 s off.
  const daneben = Math.abs(dauer - auftrag.zielDauer);
  if (daneben > auftrag.toleranz)
    return ungueltig(
      `${dauer.toFixed(1)} s statt ${auftrag.zielDauer} s (${daneben.toFixed(1)} s daneben, erlaubt sind ${auftrag.toleranz} s).`,
    );
  const widerspruch = cta && zahlenWiderspruch(hauptteil.text, cta.transkript);
  if (widerspruch) return ungueltig(`Abschluss widerspricht dem Hauptteil. ${widerspruch}`);

  const warnungen = teile.flatMap((segment) =>
    segment.maengel.map((mangel) => `${segmentKurztext(segment, 28)}: ${mangel}`),
  );
  const [erstes] = hauptteil.segmente;
  // The answers are keyed by the spoken text in a fixed order: hook before main part, main part
  // before closing. Turning a pair round would miss the stored answer.
  if (mitModell && erstes) {
    // Three outcomes matter: false refuses the ad, undefined means that no answer is there and
    // only warns, and null means there is no hook, so nothing was to be asked.
    const haelt = hook && antworten.get(urteilsSchluessel('hookPasst', gesagtes(hook), gesagtes(erstes)));
    if (haelt === false) return ungueltig('Der Hauptteil beantwortet nicht, was der Hook verspricht.');
    if (haelt === undefined)
      warnungen.push(
        'Ob der Hauptteil den Hook einlöst, wurde nicht beurteilt — das Sprachmodell hat zu dieser Stelle nicht geantwortet.',
      );
    // Only a clear no refuses the closing; an answer that is absent leaves no warning here.
    if (cta && antworten.get(urteilsSchluessel('ctaPasst', gesagtes(erstes), gesagtes(cta))) === false)
      return ungueltig('Der Abschluss passt nicht zum Angebot im Video.');
  }
  if (!szenen.gezeigt.length) warnungen.push(`${OHNE_SZENE} ${szenen.grund}`.trim());
  return { warnungen, grund: '' };
}

export const PUNKTE_FUER_EINSTIEG = 17;

/** Gives an ad its points, from 0 to 100. */
export function anzeigePunkte(
  { hook, hauptteil, cta, dauer, szenen }: Anzeigeentwurf,
  { zielDauer, toleranz, text }: Pick<Regieauftrag, 'zielDauer' | 'toleranz' | 'text'>,
  warnungen: number,
): number {
  const { segmente, haengt, begriffe } = hauptteil;
  const daneben = Math.abs(dauer - zielDauer);
  // Falls in a straight line from 1 at the target to 0 at the edge of the tolerance: 1 s off with
  // a tolerance of 4 s gives 0.75, thus 11 of 15 points. Without a tolerance the division is
  // avoided, and only a deviation under 0.01 s counts as a hit.
  const passt = toleranz > 0 ? Math.max(0, 1 - daneben / toleranz) : Number(daneben < 0.01);
  const gefragt = new Set(inhaltsBegriffe(text));
  const genannt = new Set([...begriffe, ...[hook, cta].flatMap((s) => inhaltsBegriffe(s?.transkript ?? ''))]);
  const getroffen = [...gefragt].filter((begriff) => genannt.has(begriff)).length;
  // The positive parts add up to 100 at best, so raising one means lowering another. Each is
  // rounded before the sum. A main part of three segments with haengt set gets 12 of its 18
  // points, one of a single segment gets 0. A brief without content terms earns the full 12, and
  // warnings cost 3 each up to 15, so a sixth changes nothing.
  const punkte = [
    hook ? PUNKTE_FUER_EINSTIEG : 0,
    segmente.length ? 22 : 0,
    cta ? 12 : 0,
    szenen.gezeigt.length ? 4 : 0,
    15 * passt,
    18 * (haengt ? 1 - 1 / segmente.length : 1),
    gefragt.size ? (12 * getroffen) / gefragt.size : 12,
    -Math.min(15, 3 * warnungen),
  ];
  return Math.min(
    100,
    Math.max(
      0,
      punkte.reduce((summe, teil) => summe + Math.round(teil), 0),
    ),
  );
}
