/*
 * Splits a transcript into sections by subject and turns these into a chapter list for YouTube.
 * Sentences are walked in order, and a new section starts where a long pause and a change of
 * vocabulary meet. Each section gets a title from its most frequent words and a confidence from
 * the pause and the shared words. kapitelText then formats the sections or tells why they can't be
 * used; it expects them in order and starting at 0, as themenAbschnitte returns them.
 */
import { prozentText } from '../anzeige/werte.ts';
import { kurzeZahl } from '../anzeige/zahlen.ts';
import { menge } from '../aussagen/muster.ts';
import { saetzeBilden } from '../aussagen/saetze.ts';
import { ueberschneidung } from '../aussagen/wortmenge.ts';
import { begrenzt } from '../begrenzt.ts';
import type { Wortzeit } from '../projekt/typen.ts';
import { inhaltsWoerter } from './takewahl.ts';

/** Where a recording changes its subject, and chapters made of that. */

const THEMA_PAUSE = 1.2;
/** Sentences on both sides that share more of their words speak of one thing. */
const THEMA_UEBERLAPP = 0.25;
/**
 * How many sentences on each side of a pause are compared.
 */
const THEMA_NACHBARN = 3;
/**
 * Seconds between two changes, and from a change to either end of the recording, unless the caller
 * gives another minimum.
 */
const THEMA_ABSCHNITT_MIN = 20;

/**
 * In lower case, as they are compared. Words under four letters needn't stand here, since
 * abschnittTitel drops them by length.
 */
const TITEL_STOPPWOERTER = menge(`
  aber oder dann auch noch nicht schon sehr mehr eine einen einem einer eines dass wenn weil also
  hier jetzt immer wieder ganz echt sind haben habe wird werden kann könnt kannst muss müssen macht
  machen einfach eigentlich wirklich natürlich vielleicht
`);

export interface Themenabschnitt {
  von: number;
  bis: number;
  titel: string;
  /** 0.3 to 0.95. */
  sicherheit: number;
  warum: string;
}

export interface Kapitelvorschlag {
  /** Empty when the chapters can't be used. */
  text: string;
  geht: boolean;
  grund: string;
}

export function abschnittTitel(woerter: readonly Pick<Wortzeit<'datei'>, 'text'>[]): string {
  if (!woerter.length) return 'Ohne Text';
  const gezaehlt = new Map<string, { form: string; anzahl: number }>();
  for (const { text } of woerter) {
    const form = text.replace(/[^\p{L}\p{N}-]/gu, '');
    const klein = form.toLowerCase();
    if (form.length < 4 || TITEL_STOPPWOERTER.has(klein)) continue;
    // Upper and lower case count as one word, and the spelling met first is the one shown.
    const bisher = gezaehlt.get(klein) ?? { form, anzahl: 0 };
    gezaehlt.set(klein, { ...bisher, anzahl: bisher.anzahl + 1 });
  }
  // On a tie the longer word wins: "Akku" three times, "Kabel" and "Ladegerät" twice each give
  // "Akku · Ladegerät · Kabel".
  const haeufigste = [...gezaehlt.values()]
    .sort((a, b) => b.anzahl - a.anzahl || b.form.length - a.form.length)
    .slice(0, 3);
  return haeufigste.map(({ form }) => form).join(' · ') || 'Abschnitt';
}

export function themenAbschnitte(
  woerter: readonly Wortzeit<'datei'>[],
  dauer: number,
  mindestens = THEMA_ABSCHNITT_MIN,
): Themenabschnitt[] {
  if (!woerter.length) return [];
  const saetze = saetzeBilden(woerter);
  // The tolerance of 0.01 seconds keeps words whose times differ from the sentence's only by
  // rounding.
  const inhalt = (von: number, bis: number) =>
    inhaltsWoerter(woerter.filter((wort) => wort.von >= von - 0.01 && wort.bis <= bis + 0.01));
  const wechsel: { zeit: number; pause: number; gemeinsam: number }[] = [];
  // The slice shifts the index: saetze[i] is the sentence before the pause, saetze[i + 1] the one
  // after it.
  saetze.slice(1).forEach(({ von }, i) => {
    const pause = von - saetze[i]!.bis;
    // Measured from the last accepted change, so one found early can rule out a later one that is
    // too close.
    const davor = wechsel.at(-1)?.zeit ?? 0;
    if (pause < THEMA_PAUSE || von - davor < mindestens || dauer - von < mindestens) return;
    const links = inhalt(saetze[Math.max(0, i + 1 - THEMA_NACHBARN)]!.von, saetze[i]!.bis);
    const rechts = inhalt(von, saetze[Math.min(saetze.length, i + 1 + THEMA_NACHBARN) - 1]!.bis);
    // With fewer than three content words on a side, a low overlap would say little.
    if (Math.min(links.size, rechts.size) < 3) return;
    const gemeinsam = ueberschneidung(links, rechts);
    if (gemeinsam <= THEMA_UEBERLAPP) wechsel.push({ zeit: von, pause, gemeinsam });
  });
  if (saetze.length < 2)
    return [
      {
        von: 0,
        bis: dauer,
        titel: abschnittTitel(woerter),
        sicherheit: 0.3,
        warum:
          'Nur ein zusammenhängender Abschnitt erkannt — kein Themenwechsel mit Pause und Wortschatzwechsel zugleich.',
      },
    ];
  // The null stands for the start of the recording and shifts the list by one, so wechsel[i] is
  // where section i ends. Changes at 40 and 90 in 120 seconds give 0 to 40, 40 to 90 and 90 to
  // 120, without gaps.
  return [null, ...wechsel].map((anfang, i) => {
    const [von, bis] = [anfang?.zeit ?? 0, wechsel[i]?.zeit ?? dauer];
    // A word belongs to the section in which it starts, so none counts for two titles.
    const titel = abschnittTitel(woerter.filter((wort) => wort.von >= von && wort.von < bis));
    if (!anfang) return { von, bis, titel, sicherheit: 0.6, warum: 'Der Anfang.' };
    // Half of the confidence comes from the vocabulary, half from the pause, which counts fully
    // from 3 seconds. With 12.5 % shared words and 1.5 seconds this is 0.25 + 0.25 = 0.5.
    const { pause, gemeinsam } = anfang;
    return {
      von,
      bis,
      titel,
      sicherheit: begrenzt(0.5 * (1 - gemeinsam / THEMA_UEBERLAPP) + 0.5 * Math.min(1, pause / 3), 0.3, 0.95),
      warum: `${kurzeZahl(pause)} s Pause und der Wortschatz wechselt (${prozentText(gemeinsam)} gemeinsame Wörter). Beides zusammen ist ein Themenwechsel — eines allein wäre es nicht.`,
    };
  });
}

/**
 * Rounds down and shows hours only when there are some: 75.9 becomes "01:15", 3675 becomes
 * "1:01:15".
 */
function kapitelZeit(sekunden: number): string {
  const ganze = Math.max(0, Math.floor(sekunden));
  const zwei = (zahl: number) => String(zahl).padStart(2, '0');
  const [stunden, minuten] = [Math.floor(ganze / 3600), Math.floor(ganze / 60) % 60];
  return `${stunden ? `${stunden}:` : ''}${zwei(minuten)}:${zwei(ganze % 60)}`;
}

export function kapitelText(abschnitte: readonly Themenabschnitt[]): Kapitelvorschlag {
  const nicht = (grund: string) => ({ text: '', geht: false, grund });
  const { length } = abschnitte;
  if (length < 3)
    return nicht(
      `YouTube zeigt Kapitel erst ab drei Stück. Gefunden ${length === 1 ? 'wurde eines' : `wurden ${length}`}.`,
    );
  // A single short section makes the whole list unusable, so the count only serves the message.
  const kurze = abschnitte.filter(({ von, bis }) => bis - von < 10).length;
  if (kurze)
    return nicht(
      `YouTube verlangt mindestens 10 Sekunden je Kapitel. ${kurze === 1 ? 'Ein Kapitel ist' : `${kurze} Kapitel sind`} kürzer — dann zeigt YouTube gar keine an.`,
    );
  return {
    text: abschnitte.map(({ von, titel }) => `${kapitelZeit(von)} ${titel}`).join('\n'),
    geht: true,
    grund: `${length} Kapitel. Das erste beginnt bei 00:00, wie YouTube es verlangt. Die Titel sind ein Vorschlag aus den häufigsten Wörtern — ändere sie.`,
  };
}
