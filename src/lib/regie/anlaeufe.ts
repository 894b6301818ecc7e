import { kuerzen } from '../aussagen/merkmale.ts';
import { istSatzende } from '../aussagen/saetze.ts';
import { traegtInhalt } from '../aussagen/wortarten.ts';
import {
  andereZahl,
  gleicherSinn,
  gleicheWorte,
  istAngefangen,
  istTeilVon,
  sagtNeues,
  type Wortlaut,
  wortlaut,
} from '../aussagen/wortlaut.ts';
import { istFuelllaut } from '../sprache/fuellstellen.ts';
import type { Materialmessung, Segment } from './materialtypen.ts';
import { takeAus } from './planeingabe.ts';
import { neuAngesetzt } from './rohschnitt.ts';
import { takesBewerten } from './takewahl.ts';

/** Of all that was said more than once the best, so that ads say each sentence once and whole. */

/** In so many breaths a sentence may be said. */
const TEILE_HOECHSTENS = 4;

const VERNEINT = 'Einmal mit, einmal ohne Verneinung gesagt: Hör nach, ob hier das Richtige steht.';

interface Aussage extends Wortlaut {
  segment: Segment;
}
const aussageVon = (segment: Segment): Aussage => ({ ...wortlaut(segment.transkript), segment });

const eineAufnahme = ({ segment: a }: Aussage, { segment: b }: Aussage) =>
  a.rolle === b.rolle && a.stelle.assetId === b.stelle.assetId;

/** Statements that follow one another in a recording, as one. */
function verbunden(teile: readonly Aussage[]): Aussage {
  const segmente = teile.map(({ segment }) => segment);
  const [erstes, letztes] = [segmente[0]!, segmente.at(-1)!];
  if (erstes === letztes) return teile[0]!;
  const transkript = segmente.map((segment) => segment.transkript).join(' ');
  const alle = <T>(feld: (segment: Segment) => readonly T[]) => [...new Set(segmente.flatMap(feld))];
  return aussageVon({
    ...erstes,
    stelle: { ...erstes.stelle, bis: letztes.stelle.bis },
    transkript,
    aussage: transkript,
    woerter: alle(({ woerter }) => woerter),
    begriffe: alle(({ begriffe }) => begriffe),
    angebot: erstes.skriptText ? erstes.angebot : alle(({ angebot }) => angebot),
    belege: alle(({ belege }) => belege),
    unsicher: alle(({ unsicher }) => unsicher),
  });
}

/** Whether a statement broke off and the next one begins with the same words, so that the cut takes them out. */
const wirdWiederholt = (eine: Aussage, naechste: Aussage) => {
  const [davor, danach] = [eine, naechste].map(({ segment }) =>
    segment.woerter.filter(({ text }) => !istFuelllaut(text)),
  );
  return neuAngesetzt(davor!, danach!) > 0;
};

/** Whether neighbours are one sentence, said in several breaths: a line of the script, or what another take says at once. */
function einSatz(teile: readonly Aussage[], alle: readonly Aussage[]): boolean {
  const erster = teile[0]!;
  if (!teile.every((teil) => eineAufnahme(erster, teil))) return false;
  const zeile = erster.segment.skriptZeile;
  if (zeile !== undefined)
    return teile.every(
      (teil, i) =>
        teil.segment.skriptZeile === zeile &&
        teile.slice(0, i).every((davor) => sagtNeues(teil, davor) || wirdWiederholt(davor, teil)),
    );
  return alle.some(
    (andere) =>
      andere.segment.rolle === erster.segment.rolle &&
      !eineAufnahme(erster, andere) &&
      teile.every((teil) => istTeilVon(teil, andere)) &&
      gleicheWorte(verbunden(teile), andere),
  );
}

function ganzeSaetze(aussagen: readonly Aussage[]): Aussage[][] {
  const saetze: Aussage[][] = [];
  for (let i = 0; i < aussagen.length; i += saetze.at(-1)!.length) {
    let teile = aussagen.slice(i, i + TEILE_HOECHSTENS);
    while (teile.length > 1 && !einSatz(teile, aussagen)) teile = teile.slice(0, -1);
    saetze.push(teile);
  }
  return saetze;
}

/** Whether two statements are tries at the same one. */
function einVersuch(a: Aussage, b: Aussage): boolean {
  const [x, y] = [a.segment, b.segment];
  if (x.rolle !== y.rolle) return false;
  if (x.skriptZeile && y.skriptZeile) return x.skriptZeile === y.skriptZeile && !sagtNeues(a, b);
  // Who files several openings or closings that mean the same wants an ad with each.
  const gleichGemeint = x.rolle === 'main' && x.takeGruppe !== undefined && x.takeGruppe === y.takeGruppe;
  if (gleichGemeint || gleicherSinn(a, b)) return true;
  return andereZahl(a, b) !== null && (istAngefangen(a, b) || istAngefangen(b, a));
}

function gruppiert(aussagen: readonly Aussage[]): Aussage[][] {
  let gruppen: Set<Aussage>[] = [];
  for (const aussage of aussagen) {
    const dazu = gruppen.filter((gruppe) => [...gruppe].some((eine) => einVersuch(eine, aussage)));
    const zusammen = new Set([...dazu.flatMap((gruppe) => [...gruppe]), aussage]);
    gruppen = [...gruppen.filter((gruppe) => !dazu.includes(gruppe)), zusammen];
  }
  return gruppen.map((gruppe) => aussagen.filter((aussage) => gruppe.has(aussage)));
}

/** Whether a statement names something that another one doesn't. */
const hatEigenes = (eine: Aussage, andere: Aussage) =>
  [...eine.worte].some((wort) => traegtInhalt(wort) && !andere.worte.has(wort));

type Messungen = Readonly<Record<string, Partial<Materialmessung>>>;

/** The best of several tries, and what its recording says beyond that. */
function besteVon(versuche: readonly Aussage[], messung: Messungen): Aussage[] {
  if (versuche.length < 2) return [...versuche];
  // Who names another number later corrects himself, unless the script knows better.
  const skript = wortlaut(versuche.find(({ segment }) => segment.skriptText)?.segment.skriptText ?? '');
  const mitZahl = versuche.filter(({ zahlen }) => zahlen.length);
  const nachSkript = skript.zahlen.length ? mitZahl.filter((eine) => !andereZahl(eine, skript)) : [];
  const richtige = nachSkript.at(-1) ?? mitZahl.at(-1) ?? versuche[0]!;
  const gueltige = versuche.filter((eine) => !andereZahl(eine, richtige));
  const beendete = gueltige.filter(({ text }) => istSatzende(text));
  const fertige = beendete.length ? beendete : gueltige;
  const ganze = fertige.filter((eine) => !fertige.some((andere) => istTeilVon(eine, andere)));
  const takes = ganze.map(({ segment }) => takeAus(segment, 'kern', messung[segment.stelle.assetId]));
  const { takeId } = takesBewerten(takes)[0]!;
  const beste = ganze.find(({ segment }) => segment.id === takeId)!;
  const mehr = ganze.filter((eine) => eineAufnahme(eine, beste) && sagtNeues(eine, beste));

  const zahlen = versuche.map((eine) => andereZahl(eine, richtige)).find((paar) => paar !== null);
  const anderes = ganze.find(
    (eine) => !mehr.includes(eine) && hatEigenes(eine, beste) && hatEigenes(beste, eine),
  );
  if (!zahlen && anderes) {
    const andersGesagt = `Klingt wie ein zweiter Versuch und fehlt: „${kuerzen(anderes.text, 60)}"`;
    return [{ ...beste, segment: { ...beste.segment, andersGesagt } }, ...mehr];
  }
  if (!zahlen) return [beste, ...mehr];
  const welcher = nachSkript.length ? 'der Versuch, der zu deinem Skript passt' : 'der spätere Versuch';
  const andersGesagt = `Einmal „${zahlen[0].text}", einmal „${zahlen[1].text}" gesagt: Genommen ist ${welcher}.`;
  return [{ ...beste, segment: { ...beste.segment, andersGesagt } }, ...mehr];
}

/**
 * One order out of several that share some of their members. What only one of them has comes after what it has there
 * before, or else before what follows.
 */
function verzahnt<T>(reihen: readonly (readonly T[])[]): T[] {
  const alle: T[] = [];
  for (const reihe of reihen) {
    const bekanntes = alle.indexOf(reihe.find((eines) => alle.includes(eines))!);
    let stelle = bekanntes < 0 ? alle.length : bekanntes;
    for (const eines of reihe) {
      const da = alle.indexOf(eines);
      if (da < 0) alle.splice(stelle++, 0, eines);
      else stelle = da + 1;
    }
  }
  return alle;
}

/**
 * Keeps the best of several tries at a statement, and none that broke off. What rested on another try rests on the best
 * one. Statements that still can't stand in one ad know each other. All come in the order in which they are to be told.
 */
export function besteAnlaeufe(segmente: readonly Segment[], messung: Messungen): Segment[] {
  /** What has taken the place of a statement, whose id another role may use, too. */
  const statt = new Map<string, string>();
  const ersetzen = ({ segment: { rolle, id } }: Aussage, { segment: neu }: Aussage) => {
    if (id !== neu.id) statt.set(`${rolle} ${id}`, neu.id);
  };
  const heute = (rolle: string, id: string): string => {
    const neue = statt.get(`${rolle} ${id}`);
    return neue === undefined ? id : heute(rolle, neue);
  };

  const sprechende = segmente.filter(({ stumm, keineAussage }) => !stumm && !keineAussage).map(aussageVon);
  const saetze = ganzeSaetze(sprechende).map((teile) => {
    for (const teil of teile) ersetzen(teil, teile[0]!);
    return verbunden(teile);
  });
  const beste = gruppiert(saetze).flatMap((versuche) => {
    const gewaehlte = besteVon(versuche, messung);
    const ids = new Set(gewaehlte.map(({ segment }) => segment.id));
    for (const versuch of versuche) if (!ids.has(versuch.segment.id)) ersetzen(versuch, gewaehlte[0]!);
    return gewaehlte;
  });
  const ganze = beste.filter((eine) => {
    const ganzes = beste.find(
      (andere) => andere.segment.rolle === eine.segment.rolle && istAngefangen(eine, andere),
    );
    if (ganzes) ersetzen(eine, ganzes);
    return !ganzes;
  });

  const neue = new Map(
    ganze.map((eine) => {
      const { takeGruppe: _, ...segment } = eine.segment;
      const { id, rolle } = segment;
      const braucht = new Set(segment.brauchtSegmentIds.map((davor) => heute(rolle, davor)));
      braucht.delete(id);
      const gegner = ganze.filter((andere) => andere !== eine && gleicheWorte(eine, andere));
      const neues: Segment = { ...segment, brauchtSegmentIds: [...braucht] };
      if (gegner.length) neues.gegner = gegner.map((andere) => andere.segment.id);
      if (gegner.some((andere) => !gleicherSinn(eine, andere))) neues.andersGesagt = VERNEINT;
      return [`${rolle} ${id}`, neues];
    }),
  );

  // A sentence that was said anew at the end still belongs where it stands in the script, or in another take.
  const nachSkript = ganze
    .filter(({ segment }) => segment.skriptZeile)
    .sort((a, b) => a.segment.skriptZeile! - b.segment.skriptZeile!);
  const aufnahmen = [...new Set(sprechende.map(({ segment }) => segment.stelle.assetId))].map((assetId) =>
    sprechende.filter(({ segment }) => segment.stelle.assetId === assetId),
  );
  const folge = verzahnt(
    [nachSkript, ...aufnahmen].map((reihe) =>
      reihe.map(({ segment: { rolle, id } }) => `${rolle} ${heute(rolle, id)}`),
    ),
  );
  return [
    ...folge.flatMap((eine) => neue.get(eine) ?? []),
    ...segmente.filter(({ stumm, keineAussage }) => stumm || keineAussage),
  ];
}
