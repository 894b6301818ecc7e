import { prozentText } from '../anzeige/werte.ts';
import type { Wortschatzeintrag } from '../projekt/typen.ts';
import type { Zeitbezug } from '../sekunden.ts';
import type { Sprachzeile } from '../sprache/zeilen.ts';
import { KURZ_UNTER } from './eintraege.ts';
import { abstand, aehnlich, koeln, normal } from './klang.ts';

/** Longest run of heard words that may be one name. */
export const FENSTER_MAX = 3;
/** How alike the spelling must be, whatever the sound: many German words sound like some name. */
export const SCHREIB_AB = 0.75;

/** Whether heard words are a name, why, and how surely. */
export interface Treffer {
  ja: boolean;
  weg: string;
  guete: number;
}

/** Heard words that become a name. */
export interface Wortkorrektur {
  /** Index of the first word, and how many there are. */
  ab: number;
  anzahl: number;
  vorher: string;
  nachher: string;
  weg: string;
  guete: number;
}

const nein = (weg: string): Treffer => ({ ja: false, weg, guete: 0 });

/** Compares heard words with one name, by its known mishearings first and then by sound. */
export function passt(gehoert: string, { wort, auch = [] }: Wortschatzeintrag): Treffer {
  const form = normal(gehoert);
  if (form && auch.some((anders) => normal(anders) === form))
    return { ja: true, weg: 'eingetragen', guete: 1 };
  if (Math.min(form.length, normal(wort).length) < KURZ_UNTER) return nein('zu kurz');
  if (gebeugt(form, normal(wort))) return nein('gebeugt');
  const [klang, soll] = [koeln(gehoert), koeln(wort)];
  if (!klang || !soll) return nein('kein Klang');
  const fern = klang === soll ? 0 : abstand(klang, soll);
  if (fern > 1 || (fern && Math.min(klang.length, soll.length) < 4)) return nein(`Klang zu weit (${fern})`);
  if (klang[0] !== soll[0]) return nein('Klang nah, aber der erste Laut ist anders');
  const gleich = aehnlich(gehoert, wort);
  const wie = fern ? 'Klang fast gleich' : 'Klang gleich';
  if (gleich < SCHREIB_AB) return nein(`${wie}, Schreibweise zu weit (${prozentText(gleich)})`);
  return fern
    ? { ja: true, weg: `${wie} (${prozentText(gleich)} Schreibweise)`, guete: 0.7 }
    : { ja: true, weg: wie, guete: 0.95 };
}

/** Whether a word is a name with a German ending, which is right as it is. */
const gebeugt = (form: string, name: string): boolean =>
  form.startsWith(name) && /^(?:e[nrs]?|n?s|n)$/.test(form.slice(name.length));

/** Heard words without the marks around them, which belong to the sentence. */
const RAND = /^([^\p{L}\p{N}]*)(.*?)([^\p{L}\p{N}]*)$/su;
const kern = (text: string): string => text.match(RAND)![2]!;

/** The names in what was heard. Where a word is a name by itself, its neighbours are none of it. */
export function korrekturenFinden(
  woerter: readonly Pick<Sprachzeile, 'text'>[],
  eintraege: readonly Wortschatzeintrag[],
): Wortkorrektur[] {
  const vergeben = new Set<number>();
  const funde: Wortkorrektur[] = [];
  for (let anzahl = 1; anzahl <= FENSTER_MAX; anzahl++)
    for (let ab = 0; ab + anzahl <= woerter.length; ab++) {
      const stellen = Array.from({ length: anzahl }, (_, i) => ab + i);
      if (stellen.some((stelle) => vergeben.has(stelle))) continue;
      const vorher = kern(stellen.map((stelle) => woerter[stelle]!.text).join(' '));
      const richtig = eintraege.some(
        ({ wort }) => vorher === wort || (anzahl === 1 && gebeugt(normal(vorher), normal(wort))),
      );
      const [bester] = eintraege
        .map((eintrag) => ({ nachher: eintrag.wort, ...passt(vorher, eintrag) }))
        .filter(({ ja }) => ja)
        .sort((a, b) => b.guete - a.guete);
      if (!richtig && !bester) continue;
      for (const stelle of stellen) vergeben.add(stelle);
      if (richtig) continue;
      const { nachher, weg, guete } = bester!;
      funde.push({ ab, anzahl, vorher, nachher, weg, guete });
    }
  return funde.sort((a, b) => a.ab - b.ab);
}

/** What was heard with its names spelled right; one word stands for all that a name was heard as. */
export function transkriptKorrigieren<W extends Sprachzeile<Zeitbezug>>(
  woerter: readonly W[],
  eintraege: readonly Wortschatzeintrag[],
): { woerter: W[]; korrekturen: Wortkorrektur[] } {
  const korrekturen = korrekturenFinden(woerter, eintraege);
  const neu = woerter.flatMap((wort, i) => {
    const hier = korrekturen.find(({ ab, anzahl }) => i >= ab && i < ab + anzahl);
    if (!hier) return { ...wort };
    if (i !== hier.ab) return [];
    const letztes = woerter[i + hier.anzahl - 1]!;
    const [davor, danach] = [wort.text.match(RAND)![1]!, letztes.text.match(RAND)![3]!];
    return { ...wort, text: davor + hier.nachher + danach, bis: letztes.bis };
  });
  return { woerter: neu, korrekturen };
}

const GENANNT = 4;

/** Tells the user which names were put right. */
export function wortschatzBefund(korrekturen: readonly Wortkorrektur[]): string {
  const anzahl = korrekturen.length;
  if (anzahl === 0) return 'Keine Eigennamen korrigiert.';
  const was = anzahl === 1 ? 'Ein Eigenname korrigiert' : `${anzahl} Eigennamen korrigiert`;
  const liste = korrekturen.slice(0, GENANNT).map(({ vorher, nachher }) => `„${vorher}" → „${nachher}"`);
  const mehr = anzahl > GENANNT ? ' …' : '';
  return `${was}: ${liste.join(', ')}${mehr}. Der Untertitel schreibt ab jetzt die richtige Schreibweise.`;
}

/** Whether a word is a name that must stay in one piece. */
export const nichtTrennen = (wort: string, eintraege: readonly Wortschatzeintrag[]): boolean =>
  eintraege.some((eintrag) => eintrag.zusammen && normal(eintrag.wort) === normal(wort));

/** Lines of speech with their names spelled right, also where a line ends within one. */
export function zeilenKorrigieren<Z extends Pick<Sprachzeile, 'text'>>(
  zeilen: readonly Z[],
  eintraege: readonly Wortschatzeintrag[],
): Z[] {
  const woerter = zeilen.flatMap((zeile) =>
    zeile.text.split(/\s+/).map((text) => ({ text, von: 0, bis: 0, zeile })),
  );
  const texte = new Map<Z, string[]>();
  for (const { text, zeile } of transkriptKorrigieren(woerter, eintraege).woerter)
    texte.set(zeile, [...(texte.get(zeile) ?? []), text]);
  return [...texte].map(([zeile, worte]) => ({ ...zeile, text: worte.join(' ') }));
}
