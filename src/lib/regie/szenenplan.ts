import { prozentText } from '../anzeige/werte.ts';
import { eineStelle } from '../anzeige/zahlen.ts';
import type { Bildbegriff, Brollquelle, Satzpunkt, Szenenzeile, Zeitraum } from '../projekt/plantypen.ts';
import type { Sekunden, Zeitbezug } from '../sekunden.ts';
import { BEGRIFFE, begriffeImSatz, PERSONEN } from './bildbegriffe.ts';
import { MERKMALE } from './rangmodell.ts';
import { analyseVon, type Szenenlage, szenenLage } from './szenenlage.ts';

/** Decides for each sentence whether its speaker stays in the picture or a b-roll shows what he speaks of. */

/** From this score on a recording shows a term. */
export const BEGRIFF_AB = 0.22;
/** What a recording must reach to show a whole statement, and the question that it is measured against. */
export const SATZ_TOR = 0.75;
export const SATZ_ANKER = 'a photo';
/** Time that the speaker shows before a scene. */
export const SPRECHER_MINDESTENS = 4;
/** The shortest sentence, and the shortest b-roll, for a scene. */
export const SZENE_MINDESTENS = 1.2;
export const SZENE_HOECHSTENS_ANTEIL = 0.5;

/** A sentence on the time that the plan covers. */
export interface Satzzeile<A extends Zeitbezug> extends Zeitraum<A> {
  text: string;
}

/** What a choice is worth by the user's own taste. */
export type Ranker = (merkmale: readonly number[]) => number;

export interface Szenenoptionen<Z> {
  begriffe?: readonly Bildbegriff[] | undefined;
  /** Length of the time that the plan covers. */
  gesamt?: number;
  mindestens?: number;
  sprecherErst?: number;
  /** Time that the speaker has shown before the first sentence. */
  sprecherBisher?: number;
  anteil?: number;
  /** How well each b-roll shows a sentence; null where nobody asked. */
  satzPunkte?: ((zeile: Z) => Readonly<Record<string, Satzpunkt>> | null) | undefined;
  satzSchwelle?: number;
  ranker?: Ranker | null | undefined;
  bildGuete?: Readonly<Record<string, number>>;
}

/** The terms that a recording shows, the clearest first. */
export const brollBegriffe = (punkte: readonly number[], begriffe: readonly Bildbegriff[] = BEGRIFFE) =>
  begriffe
    .map((begriff, i) => ({ ...begriff, punkt: punkte[i] ?? 0 }))
    .filter(({ punkt }) => punkt >= BEGRIFF_AB)
    .sort((a, b) => b.punkt - a.punkt);

/** Where a recording shows a term best, so that a scene of some length has it in its middle. */
export function besteStelle(
  { dauer, punkte, stellen = [] }: Brollquelle,
  begriff: number,
  laenge: number,
): { von: Sekunden<'datei'>; punkt: number } {
  const spaetestens = Math.max(0, dauer - laenge);
  const punktVon = (stelle: { punkte: number[] }) => stelle.punkte[begriff] ?? 0;
  if (!stellen.length || !spaetestens) return { von: 0, punkt: punkte[begriff] ?? 0 };
  const beste = stellen.reduce((bisher, stelle) => (punktVon(stelle) > punktVon(bisher) ? stelle : bisher));
  return { von: Math.min(spaetestens, Math.max(0, beste.zeit - laenge / 2)), punkt: punktVon(beste) };
}

export interface Wahlwerte {
  punkt: number;
  /** The score after what a repeated use takes off. */
  naehe: number;
  dauerPassung: number;
  schonBenutzt: boolean;
  bildGuete: number;
  stelleGefunden: boolean;
}

/** A choice as the ranking model sees it. */
export function merkmaleDerWahl(wahl: Wahlwerte): number[] {
  const werte: Record<(typeof MERKMALE)[number], number> = {
    bildPassung: wahl.punkt,
    textPassung: wahl.naehe,
    dauerPassung: wahl.dauerPassung,
    schonBenutzt: Number(wahl.schonBenutzt),
    bildGuete: wahl.bildGuete,
    stelleGefunden: Number(wahl.stelleGefunden),
  };
  return MERKMALE.map((name) => (Number.isFinite(werte[name]) ? werte[name] : 0));
}

/** A scene that was found for a sentence. */
interface Fund {
  broll: Brollquelle;
  laenge: number;
  quellVon: Sekunden<'datei'>;
  grund: string;
}

/** The first of those with the highest value; undefined if none is above `ueber`. */
function bester<T>(liste: readonly T[], wert: (eines: T) => number, ueber = 0): T | undefined {
  let [gewinner, hoechster]: [T | undefined, number] = [undefined, ueber];
  for (const eines of liste) {
    const seiner = wert(eines);
    if (seiner > hoechster) [gewinner, hoechster] = [eines, seiner];
  }
  return gewinner;
}

export const NICHTS_GENANNT =
  'Kein Gegenstand genannt, zu dem es ein Bild gäbe. Der Sprecher bleibt im Bild.';

/** Why none of the b-rolls shows the terms of a sentence. */
function keineZeigt(ids: string, { gesamt, ok, ohne, fehler, fehlerGrund }: Szenenlage): string {
  const anfang = `„${ids}" wird genannt, `;
  if (gesamt && !ok) {
    const wer =
      gesamt === 1 ? 'die Anwendungsszene wurde nicht' : `keine der ${gesamt} Anwendungsszenen wurde`;
    return `${anfang}aber ${wer} vom Bildmodell angesehen${fehler ? ` (${fehlerGrund})` : ''}. Ob sie passen würde, ist damit NICHT bekannt — der Sprecher bleibt im Bild.`;
  }
  if (ohne)
    return `${anfang}von ${gesamt} Anwendungsszenen sind ${ok} angesehen und zeigen das nicht erkennbar; ${ohne} ${ohne === 1 ? 'wurde' : 'wurden'} gar nicht angesehen. Der Sprecher bleibt im Bild.`;
  return `${anfang}aber keine der ${ok} angesehenen Aufnahmen zeigt das erkennbar. Der Sprecher bleibt im Bild — irgendeine Szene zu nehmen wäre geraten.`;
}

/** Plans what shows over sentences; each row says why. */
export function szenenPlan<A extends Zeitbezug, Z extends Satzzeile<A>>(
  saetze: readonly (Z & Satzzeile<A>)[],
  brolls: readonly Brollquelle[],
  {
    begriffe = BEGRIFFE,
    gesamt = saetze.at(-1)?.bis ?? 0,
    mindestens = SZENE_MINDESTENS,
    sprecherErst = SPRECHER_MINDESTENS,
    sprecherBisher = 0,
    anteil = SZENE_HOECHSTENS_ANTEIL,
    satzPunkte,
    satzSchwelle = SATZ_TOR,
    ranker,
    bildGuete = {},
  }: Szenenoptionen<Z> = {},
): Szenenzeile<A>[] {
  const lage = szenenLage(brolls);
  const zeilen: Szenenzeile<A>[] = [];
  const benutzt = new Set<string>();
  let szenenzeit = 0;
  let sprecherzeit = sprecherBisher;
  let davor: string | null = null;

  /** Why no scene may begin with this sentence, whatever it speaks of; empty when one may. */
  const hindernis = (dauer: number, nachsatz: string): string => {
    if (dauer < mindestens)
      return `Der Satz ist mit ${eineStelle(dauer)} s zu kurz für einen Bildwechsel — das würde nur flackern.`;
    if (sprecherzeit < sprecherErst)
      return `Der Sprecher war erst ${eineStelle(sprecherzeit)} s am Stück im Bild, diese Art Video verlangt ${eineStelle(sprecherErst)} s.${nachsatz}`;
    if (szenenzeit + Math.min(dauer, 6) > gesamt * anteil)
      return `Mehr als ${prozentText(anteil)} wäre dann Szene — daraus wird ein Zusammenschnitt statt eines Talking Head.`;
    return '';
  };

  /** By how clearly each b-roll shows the sentence as a whole. */
  const nachSatz = (
    text: string,
    dauer: number,
    punkte: Readonly<Record<string, Satzpunkt>>,
  ): Fund | string => {
    const grund = hindernis(dauer, '');
    if (grund) return grund;
    const gesehen = brolls.filter((broll) => broll.dauer >= mindestens && punkte[broll.assetId]);
    const tor = ({ assetId }: Brollquelle) => punkte[assetId]!.tor;
    const wahl = bester(
      gesehen.filter((broll) => tor(broll) >= satzSchwelle && broll.assetId !== davor),
      ({ assetId }) => punkte[assetId]!.rang * (benutzt.has(assetId) ? 0.75 : 1),
    );
    const satz = text.slice(0, 50);
    if (wahl) {
      const wie = `${prozentText(tor(wahl))} Übereinstimmung mit dem Satz, nötig sind ${prozentText(satzSchwelle)}; unter den geeigneten die beste`;
      return {
        broll: wahl,
        laenge: Math.min(dauer, wahl.dauer),
        quellVon: 0,
        grund: `„${wahl.name}" passt zu „${satz}" (${wie}). Zeigen schlägt erzählen.`,
      };
    }
    const naechste = bester(gesehen, tor);
    return naechste
      ? `Zu „${satz}" zeigt die beste Aufnahme („${naechste.name}") nur ${prozentText(tor(naechste))} — nötig sind ${prozentText(satzSchwelle)}. Der Sprecher bleibt im Bild.`
      : `Zu „${satz}" steht keine verwendbare Aufnahme bereit. ${lage.satz}`;
  };

  /** By the things that the sentence names. */
  const nachBegriffen = (text: string, dauer: number): Fund | string => {
    const genannt = begriffeImSatz(text, begriffe);
    const zeigbar = genannt.filter(({ id }) => id !== PERSONEN);
    if (!zeigbar.length)
      return genannt.length
        ? 'Der Satz spricht von Personen, nicht von einem Gegenstand — der Sprecher bleibt im Bild.'
        : NICHTS_GENANNT;
    const grund = hindernis(dauer, ' Vorher wegzuschneiden macht den Schnitt unruhig.');
    if (grund) return grund;

    const paare = brolls
      .filter((broll) => analyseVon(broll) === 'ok' && broll.assetId !== davor && broll.dauer >= mindestens)
      .flatMap((broll) =>
        zeigbar.map((begriff) => {
          const nr = begriffe.indexOf(begriff);
          const punkt = broll.punkte[nr] ?? 0;
          const schonBenutzt = benutzt.has(broll.assetId);
          const laenge = Math.min(dauer, broll.dauer);
          const { von } = besteStelle(broll, nr, laenge);
          return {
            broll,
            begriff,
            punkt,
            schonBenutzt,
            laenge,
            von,
            naehe: punkt - (schonBenutzt ? 0.15 : 0),
          };
        }),
      )
      .filter(({ punkt }) => punkt >= BEGRIFF_AB);
    const gerechnet = bester(paare, ({ naehe }) => naehe, -1);
    if (!gerechnet) return keineZeigt(zeigbar.map(({ id }) => id).join('", „'), lage);
    const gelernt =
      ranker && paare.length > 1
        ? bester(
            paare,
            ({ broll, punkt, naehe, schonBenutzt, von }) => {
              const wert = ranker(
                merkmaleDerWahl({
                  punkt,
                  naehe,
                  schonBenutzt,
                  dauerPassung: Math.min(1, broll.dauer / Math.max(0.1, dauer)),
                  bildGuete: bildGuete[broll.assetId] ?? 0.5,
                  stelleGefunden: Boolean(broll.stellen?.length) && von > 0.001,
                }),
              );
              return Number.isFinite(wert) ? wert : Number.NEGATIVE_INFINITY;
            },
            Number.NEGATIVE_INFINITY,
          )
        : undefined;
    const wahl = gelernt ?? gerechnet;
    const anfang = wahl === gerechnet ? '' : 'Gelernt aus deinen Rückmeldungen: ';
    const ab = wahl.von > 0.05 ? `, am deutlichsten ab Sekunde ${eineStelle(wahl.von)}` : '';
    return {
      broll: wahl.broll,
      laenge: wahl.laenge,
      quellVon: wahl.von,
      grund: `${anfang}Der Satz nennt „${wahl.begriff.id}", und „${wahl.broll.name}" zeigt das (${prozentText(wahl.punkt)})${ab}. Zeigen schlägt erzählen.`,
    };
  };

  const sprecher = { assetId: null, name: null, quellVon: 0 };
  for (const satz of saetze) {
    const { von, bis, text } = satz;
    const dauer = bis - von;
    const punkte = satzPunkte?.(satz);
    const fund = punkte ? nachSatz(text, dauer, punkte) : nachBegriffen(text, dauer);
    if (typeof fund === 'string') {
      sprecherzeit += dauer;
      davor = null;
      zeilen.push({ ...sprecher, von, bis, text, grund: fund });
      continue;
    }
    const { broll, laenge, quellVon, grund } = fund;
    const ende = von + laenge;
    szenenzeit += laenge;
    davor = broll.assetId;
    benutzt.add(broll.assetId);
    zeilen.push({ von, bis: ende, text, assetId: broll.assetId, name: broll.name, quellVon, grund });
    const rest = bis - ende;
    sprecherzeit = rest > 0.01 ? rest : 0;
    if (sprecherzeit)
      zeilen.push({
        ...sprecher,
        von: ende,
        bis,
        text,
        grund: `Die Aufnahme war kürzer als der Satz — die restlichen ${eineStelle(rest)} s zeigen wieder den Sprecher.`,
      });
  }
  return zeilen;
}
