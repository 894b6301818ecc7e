import { pfadteile } from '../medien/pfad.ts';
import type { Materialrolle } from '../projekt/anzeigentypen.ts';
import type { Bausteinrolle, Projekt } from '../projekt/typen.ts';

/** The roles that a recording can have in an ad, in the order of the board. */
export const BAUSTEIN_ROLLEN = [
  {
    art: 'hook',
    name: 'Hook',
    ordnernamen: ['hook', 'hooks', 'haken'],
    farbe: '#e0913a',
    was: 'Die ersten Sekunden. Alles, was neugierig macht. Mehrere sind gut — aus jedem wird eine eigene Fassung.',
  },
  {
    art: 'mainpart',
    name: 'Mainpart',
    ordnernamen: ['mainpart', 'mainparts', 'hauptteil', 'haupt', 'main'],
    farbe: '#c8c8ce',
    was: 'Was das Produkt kann. Diese Takes gehören zu EINEM Skript und werden zusammen verwendet, nicht gegeneinander.',
  },
  {
    art: 'cta',
    name: 'CTA',
    ordnernamen: ['cta', 'ctas', 'abbinder', 'outro'],
    farbe: '#8c8c95',
    was: 'Was der Zuschauer tun soll. Meist einer, mehrere ergeben zusätzliche Fassungen.',
  },
  {
    art: 'broll',
    name: 'B-Rolls',
    ordnernamen: ['broll', 'b-roll', 'b-rolls', 'brolls', 'szenen', 'scenes'],
    farbe: '#5a5a63',
    was: 'Anwendungsszenen, meist stumm. VELMO sucht sich je Satz das passende Bild heraus.',
  },
] as const satisfies {
  art: Bausteinrolle;
  name: string;
  ordnernamen: string[];
  farbe: string;
  was: string;
}[];

/** The building blocks of a project in which nothing is filed yet. */
export function leereBausteine(): Record<Bausteinrolle, string[]> {
  return { hook: [], mainpart: [], cta: [], broll: [] };
}

/** The role that a folder of this name gives its files, or null. */
export function rolleAusOrdner(name: string): Bausteinrolle | null {
  const gesucht = name.toLowerCase().replace(/[\s_]+/g, '-');
  const passend = ({ ordnernamen }: { ordnernamen: readonly string[] }) => ordnernamen.includes(gesucht);
  return BAUSTEIN_ROLLEN.find(passend)?.art ?? null;
}

/** The role that the nearest parent folder with a telling name gives a file, or null. */
export function rolleAusPfad(pfad: string): Bausteinrolle | null {
  const ordner = pfadteile(pfad).slice(0, -1);
  const sprechend = ordner.findLast(rolleAusOrdner);
  return sprechend === undefined ? null : rolleAusOrdner(sprechend);
}

/** The fields of the board, in its order, with what a name of the trade means. */
export const REGIE_ROLLEN: readonly { art: Bausteinrolle; name: string; wort: string }[] = [
  { art: 'hook', name: 'Hook', wort: 'Einstieg' },
  { art: 'mainpart', name: 'Mainpart', wort: 'Hauptteil' },
  { art: 'cta', name: 'CTA', wort: 'Aufforderung' },
  { art: 'broll', name: 'Anwendungsszenen', wort: '' },
];

/** What ads call the role of a field of the board. */
export const materialrolle = (art: Bausteinrolle): Materialrolle => (art === 'mainpart' ? 'main' : art);

/** What the board calls the role that a recording plays in an ad. */
export const rollenname = (rolle: Materialrolle): string =>
  REGIE_ROLLEN.find(({ art }) => materialrolle(art) === rolle)!.name;

export type Bausteine = Record<Bausteinrolle, string[]>;

/** What a project has filed, with a list for every role. */
export const bausteineVon = ({ bausteine }: Pick<Projekt, 'bausteine'>): Bausteine => ({
  ...leereBausteine(),
  ...bausteine,
});

/** Recordings and pictures of a project that nobody has filed yet. */
export function ohneRolle(projekt: Pick<Projekt, 'assets' | 'bausteine'>): string[] {
  const einsortiert = new Set(Object.values(bausteineVon(projekt)).flat());
  return Object.values(projekt.assets)
    .filter((medium) => medium.kind !== 'audio' && !medium.isTransition && !einsortiert.has(medium.id))
    .map(({ id }) => id);
}

const LEER: readonly [Bausteinrolle, string][] = [
  ['hook', 'Im Ordner „Hook" liegt noch nichts. Ohne Hook gibt es keinen Anfang.'],
  ['mainpart', 'Im Ordner „Mainpart" liegt noch nichts. Das ist der Teil, der die Sache erklärt.'],
  ['cta', 'Im Ordner „CTA" liegt noch nichts. Ohne CTA endet das Video mitten im Satz.'],
];

/** What is missing for so many ads. */
export function bausteineFehlen(bausteine: Bausteine, anzahl = 1): string[] {
  const warnungen = LEER.filter(([art]) => !bausteine[art].length).map(([, text]) => text);
  if (anzahl > 1 && bausteine.hook.length < 2 && bausteine.cta.length < 2)
    warnungen.push(
      `Für ${anzahl} verschiedene Fassungen braucht es mehr als einen Hook oder mehr als einen CTA — sonst wären alle Fassungen gleich.`,
    );
  return warnungen;
}

/** Recordings that speak in more than one place of every ad. */
export function mehrfachRollen({ hook, mainpart, cta }: Bausteine): string[] {
  const alle = [hook, mainpart, cta].flatMap((liste) => [...new Set(liste)]);
  return [...new Set(alle.filter((id, i) => alle.indexOf(id) !== i))];
}

/** How the folders will be used. */
export function rollenHinweise(bausteine: Bausteine): string[] {
  const { broll, mainpart } = bausteine;
  const { name } = BAUSTEIN_ROLLEN.find(({ art }) => art === 'broll')!;
  const doppelt = mehrfachRollen(bausteine).length;
  return [
    broll.length &&
      `${broll.length === 1 ? `Die eine Aufnahme im Ordner „${name}" kommt` : `Die ${broll.length} Aufnahmen im Ordner „${name}" kommen`} nur dort ins Bild, wo der gesprochene Satz von ${broll.length === 1 ? 'ihr' : 'ihnen'} spricht. Gleichmäßig verteilt wird nichts — dafür braucht es „Vorher analysieren".`,
    mainpart.length > 1 &&
      `Die ${mainpart.length} Mainpart-Takes stehen in JEDER Fassung, in der Reihenfolge des Ordners. Sie gehören zu einem Skript und werden nicht gegeneinander gestellt.`,
    doppelt &&
      `${doppelt === 1 ? 'Eine Datei liegt' : `${doppelt} Dateien liegen`} in mehr als einem Ordner. Das ist erlaubt, führt aber dazu, dass sie in jeder Fassung zweimal ${doppelt === 1 ? 'vorkommt' : 'vorkommen'}.`,
  ].filter((hinweis) => typeof hinweis === 'string');
}
