import type { RecentsEintrag } from '../einstellungen/typen.ts';
import { heisstGleich, ohneSchreibweise } from '../medien/dateiname.ts';
import { elternOrdner, nameAusPfad } from '../medien/pfad.ts';
import { UNBENANNT } from '../projekt/neu.ts';

type Groesse = Partial<Pick<RecentsEintrag, 'breite' | 'hoehe'>>;

/** The kinds by which the list of projects can be narrowed down. */
export const PROJEKTFILTER = [
  { wert: 'alle', text: 'Alle' },
  { wert: 'video', text: 'Video' },
  { wert: 'shorts', text: 'Shorts' },
  { wert: 'quadrat', text: 'Quadrat' },
] as const;

export type Projektfilter = (typeof PROJEKTFILTER)[number]['wert'];

/** The orders of the list; `satz` tells the order in the head of the page. */
export const PROJEKTFOLGEN = [
  { wert: 'zeit', text: 'Zuletzt geändert', satz: 'zuletzt geändert zuerst' },
  { wert: 'name', text: 'Name A–Z', satz: 'nach Namen sortiert' },
  { wert: 'dauer', text: 'Länge', satz: 'längste zuerst' },
] as const;

export type Projektfolge = (typeof PROJEKTFOLGEN)[number]['wert'];

/** What a project's proportions make it; upright 4:5 counts as a video. */
export function projektArt({ breite, hoehe }: Groesse): Exclude<Projektfilter, 'alle'> {
  const seiten = (breite || 16) / (hoehe || 9);
  if (seiten < 0.75) return 'shorts';
  return Math.abs(seiten - 1) < 0.06 ? 'quadrat' : 'video';
}

/**
 * Name of a project's file where that is another one than the project's own; else empty. Copies of a film, such as those that
 * a service puts there which syncs, are all called alike.
 */
export function dateiname({ path, name }: Pick<RecentsEintrag, 'path' | 'name'>): string {
  const datei = nameAusPfad(path).replace(/\.velmoproj$/i, '');
  return datei.startsWith(UNBENANNT) || heisstGleich(datei, name ?? '') ? '' : datei;
}

/** What tells a card from others of the same name: the name of its file or folder; empty where nothing has to. */
export function kartenzusatz(eintrag: RecentsEintrag, alle: readonly RecentsEintrag[]): string {
  const datei = dateiname(eintrag);
  const ordner = elternOrdner(eintrag.path);
  const gleicht = (anderer: RecentsEintrag) =>
    anderer.path !== eintrag.path && anderer.name === eintrag.name && !dateiname(anderer);
  return datei || (ordner && alle.some(gleicht) ? `im Ordner „${ordner}"` : '');
}

/** Projects whose name, with that of their file, contains every word of the text. */
export function projekteSuchen(liste: readonly RecentsEintrag[], text: string): RecentsEintrag[] {
  const worte = ohneSchreibweise(text).split(/\s+/);
  return liste.filter((eintrag) => {
    const namen = ohneSchreibweise(`${eintrag.name ?? ''} ${dateiname(eintrag)}`);
    return worte.every((wort) => namen.includes(wort));
  });
}

export function projekteFiltern(liste: readonly RecentsEintrag[], filter: Projektfilter): RecentsEintrag[] {
  return liste.filter((eintrag) => filter === 'alle' || projektArt(eintrag) === filter);
}

const deutsch = new Intl.Collator('de');

/** The list in another order; it comes with the newest project first. */
export function projekteOrdnen(liste: readonly RecentsEintrag[], folge: Projektfolge): RecentsEintrag[] {
  if (folge === 'name') return liste.toSorted((a, b) => deutsch.compare(a.name ?? '', b.name ?? ''));
  if (folge === 'dauer') return liste.toSorted((a, b) => (b.dauer || 0) - (a.dauer || 0));
  return [...liste];
}

/** Badge of a project's format; empty while its size is unknown. */
export function seitenLabel(breite?: number, hoehe?: number): string {
  if (!breite || !hoehe) return '';
  const seiten = breite / hoehe;
  if (Math.abs(seiten - 1) < 0.03) return '1:1';
  if (Math.abs(seiten - 0.8) < 0.03) return '4:5';
  if (breite > hoehe) return breite >= 3000 ? '4K' : '16:9';
  return '9:16';
}

/** How long ago something was, in German words; the date after a week. */
export function zeitSeit(zeit: number | undefined, jetzt = Date.now()): string {
  if (!zeit) return '';
  const minuten = Math.round((jetzt - zeit) / 60_000);
  if (minuten < 1) return 'gerade eben';
  if (minuten < 60) return `vor ${minuten} Min.`;
  const stunden = Math.round(minuten / 60);
  if (stunden < 24) return `vor ${stunden} Std.`;
  const tage = Math.round(stunden / 24);
  if (tage < 7) return tage === 1 ? 'vor 1 Tag' : `vor ${tage} Tagen`;
  return new Date(zeit).toLocaleDateString('de-DE', { day: '2-digit', month: '2-digit', year: 'numeric' });
}
