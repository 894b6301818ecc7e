import { kurzeZahl } from '../anzeige/zahlen.ts';
import { istSatzende } from '../aussagen/saetze.ts';
import { normalform } from '../aussagen/wortmenge.ts';
import { begrenzt } from '../begrenzt.ts';
import type { Entfernstelle, Rohschnitt, Schnittvorgabe, Zeitraum } from '../projekt/plantypen.ts';
import type { Wortzeit } from '../projekt/typen.ts';
import type { Zeitbezug } from '../sekunden.ts';
import { fuellwortRaus, pausenAuswahl } from './vorgaben.ts';

/** Seconds that a filler's cut reaches beyond it, as far as its neighbours allow. */
const FUELLRAND = 0.02;
/** So many words somebody says again, at most, who starts anew. */
const NEUANSATZ_HOECHSTENS = 12;
/** Cuts this close leave nothing between them that could be seen. */
const SPLITTER = 0.05;

/** Length of all pieces together. */
export const stueckDauer = (stuecke: readonly Zeitraum<Zeitbezug>[]): number =>
  stuecke.reduce((summe, { von, bis }) => summe + Math.max(0, bis - von), 0);

/** Where a time lies once only the pieces are left; one that was cut out, at the cut. */
export function verschoben<A extends Zeitbezug>(
  zeit: Zeitraum<A>['von'],
  stuecke: readonly Zeitraum<A>[],
): number {
  let summe = 0;
  for (const { von, bis } of stuecke) {
    if (zeit < von) return summe;
    if (zeit <= bis) return summe + zeit - von;
    summe += bis - von;
  }
  return summe;
}

const mitte = ({ von, bis }: Zeitraum<Zeitbezug>) => (von + bis) / 2;

/** Parts pauses at the words in them: the search takes a short word between two pauses for a click. */
const ohneWorte = <A extends Zeitbezug>(pausen: readonly Zeitraum<A>[], woerter: readonly Zeitraum<A>[]) =>
  pausen.flatMap((pause) => {
    const darin = woerter.filter((wort) => mitte(wort) > pause.von && mitte(wort) < pause.bis);
    const raender = [pause.von, ...darin.flatMap(({ von, bis }) => [von, bis]), pause.bis];
    return darin.length
      ? Array.from({ length: raender.length / 2 }, (_, i) => ({
          von: raender[2 * i]!,
          bis: raender[2 * i + 1]!,
        }))
      : pause;
  });

/** How many of the last words are said again at once by somebody who starts anew: one in "hält ähm hält". */
export function neuAngesetzt(
  davor: readonly { text: string }[],
  danach: readonly { text: string }[],
): number {
  if (istSatzende(davor.at(-1)?.text ?? '')) return 0;
  let anzahl = Math.min(NEUANSATZ_HOECHSTENS, davor.length, danach.length);
  const nochmals = () =>
    davor.slice(-anzahl).every(({ text }, i) => normalform(text) === normalform(danach[i]!.text));
  while (anzahl > 0 && !nochmals()) anzahl--;
  // "Für die, die kochen" says nothing twice.
  return anzahl === 1 && /^d(?:er|ie|as|e[mn]|enen),$/i.test(davor.at(-1)!.text.trim()) ? 0 : anzahl;
}

/**
 * Takes silent edges, fillers, what is said again and long pauses out of a take. `pausen` were measured; without any,
 * gaps between words count. `vorlauf` moves its start forward by hand, or back.
 */
export function rohschnitt<A extends Zeitbezug>(
  gesprochen: readonly Wortzeit<A>[],
  pausen: readonly Zeitraum<A>[],
  dauer: number,
  vorgabe: Schnittvorgabe,
  vorlauf = 0,
): Rohschnitt<A> {
  const woerter = gesprochen.toSorted((a, b) => a.von - b.von);
  const [erstes, letztes] = [woerter[0], woerter.at(-1)];
  if (!erstes || !letztes) return { stuecke: [{ von: 0, bis: dauer }], entfernt: [], pausenAus: 'keine' };
  const { randLuft, minPause, pausenLuft } = vorgabe;
  const ende = Math.min(dauer, letztes.bis + randLuft);
  const anfang = begrenzt(erstes.von - randLuft - vorlauf, 0, ende);

  const raender: Entfernstelle<A>[] = [];
  if (anfang > 0.01) raender.push({ von: 0, bis: anfang, art: 'rand', was: 'Stille am Anfang' });
  if (ende < dauer - 0.01) raender.push({ von: ende, bis: dauer, art: 'rand', was: 'Stille am Ende' });

  const fuellt = (wort: Wortzeit<A>) => fuellwortRaus(wort.text, vorgabe);
  const fueller = woerter.flatMap((wort, i): Entfernstelle<A>[] => {
    const naechstes = woerter[i + 1];
    const stockt = naechstes !== undefined && naechstes.von - wort.bis >= minPause;
    if (!(fuellt(wort) || stockt) || wort.bis <= anfang || wort.von >= ende) return [];
    const [davor, danach] = [woerter.slice(0, i + 1), woerter.slice(i + 1)].map((worte) =>
      worte.filter((eines) => !fuellt(eines)),
    );
    const nochmals = neuAngesetzt(davor!, danach!);
    if (!nochmals && !fuellt(wort)) return [];
    const ab = nochmals ? woerter.indexOf(davor!.at(-nochmals)!) : i;
    const was = woerter.slice(ab, i + 1).map(({ text }) => text.trim());
    const von = Math.max(anfang, woerter[ab - 1]?.bis ?? anfang, woerter[ab]!.von - FUELLRAND);
    const bis = Math.min(ende, naechstes?.von ?? ende, wort.bis + FUELLRAND);
    return bis > von ? [{ von, bis, art: 'fuellwort', was: `„${was.join(' ')}"` }] : [];
  });

  const luecken = woerter
    .slice(1)
    .map(({ von }, i) => ({ von: woerter[i]!.bis, bis: von }))
    .filter(({ von, bis }) => bis - von >= minPause);
  const moegliche = (pausen.length ? ohneWorte(pausen, woerter) : luecken).filter(
    ({ von, bis }) => von > anfang && bis < ende && bis - von >= minPause,
  );
  const stille = pausenAuswahl(moegliche, vorgabe, ende - anfang).raus.map(
    ({ von, bis }): Entfernstelle<A> => ({
      von: von + pausenLuft,
      bis: bis - pausenLuft,
      art: 'pause',
      was: `${kurzeZahl(bis - von)} s Pause`,
    }),
  );

  const worte = woerter.filter((wort) => !fuellt(wort));
  const alle = zwischen([...fueller, ...stille], anfang, ende);
  // Between a pause and a filler there may be a moment in which nothing is said.
  const stuecke = alle.filter(
    (stueck) =>
      stueck.bis - stueck.von >= minPause ||
      worte.some((wort) => mitte(wort) > stueck.von && mitte(wort) < stueck.bis),
  );
  return {
    stuecke: stuecke.length ? stuecke : [{ von: anfang, bis: ende }],
    entfernt: [...raender, ...fueller, ...stille],
    pausenAus: pausen.length ? 'gemessen' : luecken.length ? 'wortzeiten' : 'keine',
  };
}

/** What stays between cuts. */
function zwischen<A extends Zeitbezug>(schnitte: Zeitraum<A>[], anfang: number, ende: number): Zeitraum<A>[] {
  const stuecke: Zeitraum<A>[] = [];
  let zeiger = anfang;
  for (const { von, bis } of schnitte.sort((a, b) => a.von - b.von)) {
    if (bis - von <= 0.02) continue;
    if (von > zeiger + SPLITTER) stuecke.push({ von: zeiger, bis: von });
    zeiger = Math.max(zeiger, bis);
  }
  if (ende > zeiger + SPLITTER) stuecke.push({ von: zeiger, bis: ende });
  return stuecke;
}
