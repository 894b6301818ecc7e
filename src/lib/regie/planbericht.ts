/*
 * Puts a finished cut plan into German sentences for the user: a list of entries with a name, a
 * figure and a reason, and a list of findings on the plan as a whole. Cuts, zooms and transitions
 * are counted afresh from the lines that are switched on, and the settings choose the reason that
 * goes with each figure. planposten gets its transitions from uebergangsZahl, and planbefund
 * leaves the length to laengenbefund. Nothing is kept between calls, and no argument is changed.
 */
import { kurzeZahl, mitWort } from '../anzeige/zahlen.ts';
import type {
  Entfernstelle,
  Planabschnitt,
  Planposten,
  Planzeile,
  Schnittplaneingabe,
  Schnittvorgabe,
} from '../projekt/plantypen.ts';
import { type Wortkorrektur, wortschatzBefund } from '../wortschatz/korrektur.ts';
import { eingeschaltete, kettenEintraege } from './planlinie.ts';
import { stueckDauer } from './rohschnitt.ts';
import { zoomBefund } from './zoomplan.ts';

/** What a plan tells the user of itself. */

/** A length in words. */
export function dauerWorte(sekunden: number): string {
  // Rounding comes before the choice of form, so 59.6 turns into 60 and is told as a minute, not
  // as 60 seconds. 95 gives "1:35 Minuten"; a full 120 has no rest and goes to mitWort.
  const ganze = Math.round(sekunden);
  if (ganze < 60) return `${ganze} Sekunden`;
  const [minuten, rest] = [Math.floor(ganze / 60), ganze % 60];
  if (rest) return `${minuten}:${String(rest).padStart(2, '0')} Minuten`;
  return mitWort(minuten, 'Minute', 'Minuten');
}

/** How often the recording changes, where that gets a cross-fade. */
export function uebergangsZahl(
  abschnitte: readonly Planabschnitt[],
  { uebergaenge }: Pick<Schnittvorgabe, 'uebergaenge'>,
): number {
  if (uebergaenge !== 'gezielt') return 0;
  // Scenes and switched-off lines have to go first, so that neighbours in the list are lines that
  // really play one after the other.
  const kette = eingeschaltete(kettenEintraege(abschnitte));
  // After slice(1) the index lags by one, so kette[i] is the line before the one tested.
  // Recordings A, A, B, A give 2; an empty chain or a single line gives 0.
  return kette.slice(1).filter(({ assetId }, i) => assetId !== kette[i]!.assetId).length;
}

/**
 * Each sentence starts with a space because planposten appends it directly to another one.
 */
const MESSUNG = {
  gemessen: ' Die Pausen sind am Tonsignal gemessen.',
  wortzeiten:
    ' Die Pausen kommen aus den Wortzeiten, nicht aus einer Pegelmessung — in einer Lücke kann ein Atemzug stecken, den eine Pegelmessung gesehen hätte.',
};

/**
 * Lines must be Planzeile, not bare plan entries: the report reads their removed spots and where
 * their pauses came from.
 */
export interface Berichtsangaben {
  abschnitte: readonly Planabschnitt<Planzeile>[];
  vorgabe: Schnittvorgabe;
  eingabe: Schnittplaneingabe;
  untertitel: number;
  korrekturen: readonly Wortkorrektur[];
}

/** What was done, line by line. */
export function planposten({
  abschnitte,
  vorgabe,
  eingabe,
  untertitel,
  korrekturen,
}: Berichtsangaben): Planposten[] {
  const { randLuft, pausenBleiben, minPause, pausenLuft, fuellHart, musikLufs, musikHebung } = vorgabe;
  // Scenes are still among these lines, unlike in uebergangsZahl. Those built by belegzeilen have
  // no removed spots and no zooms, so they add nothing to the sums.
  const eintraege = eingeschaltete(abschnitte.flatMap((abschnitt) => abschnitt.eintraege));
  const entfernt = (art: Entfernstelle<'datei'>['art']) =>
    eintraege.flatMap((eintrag) => eintrag.entfernt.filter((stelle) => stelle.art === art));
  const pausen = entfernt('pause').length;
  const fueller = entfernt('fuellwort').length;
  const zooms = eintraege.reduce((summe, eintrag) => summe + eintrag.zooms.length, 0);
  const uebergaenge = uebergangsZahl(abschnitte, vorgabe);
  // Looks for a measured line first and for word times second. If no line has either, quelle is
  // undefined and the entry on pauses says nothing of their origin.
  const quelle = (['gemessen', 'wortzeiten'] as const).find((art) =>
    eintraege.some(({ pausenAus }) => pausenAus === art),
  );
  const posten: Planposten[] = [
    {
      name: 'Tote Ränder gekürzt',
      zahl: `${kurzeZahl(stueckDauer(entfernt('rand')))} s`,
      warum: `Stille vor dem ersten und nach dem letzten Wort, ${kurzeZahl(randLuft)} s Luft gelassen. An echten Bausteinen gemessen lag der ganze Gewinn hier und nicht in den Pausen innerhalb der Sätze.`,
    },
    {
      name: 'Pausen entfernt',
      zahl: pausen === 1 ? 'eine Stelle' : `${pausen} Stellen`,
      warum:
        (pausenBleiben === 0
          ? `Jede Pause ab ${kurzeZahl(minPause)} s heraus. Nur zwischen Wörtern geschnitten, ${Math.round(pausenLuft * 1000)} ms Abstand gelassen.`
          : `Pausen ab ${kurzeZahl(minPause)} s heraus, aber die ${pausenBleiben === 1 ? 'längste' : `${pausenBleiben} längsten`} je Minute bleiben — dort wird geatmet.`) +
        (quelle ? MESSUNG[quelle] : ''),
    },
    {
      name: 'Füllwörter',
      zahl: fueller === 1 ? 'eines raus' : `${fueller} raus`,
      warum: fuellHart
        ? 'Auch „also", „eigentlich", „quasi" — diese Art Video verträgt keine Anlaufzeit.'
        : 'Nur „äh", „ähm" und ihre Verwandten. „Also" bleibt stehen: Das kann ein Satzanfang sein, und ein weggeschnittener Satzanfang klingt wie ein Fehler im Schnitt.',
    },
    { name: 'Zooms', zahl: zooms ? `${zooms} gesetzt` : 'keine', warum: zoomBefund(zooms, vorgabe) },
  ];
  // A plan without subtitles gets no entry at all, whereas pauses, fillers and zooms are listed
  // even at zero.
  if (untertitel)
    posten.push({
      name: 'Untertitel',
      zahl: mitWort(untertitel, 'Zeile', 'Zeilen'),
      warum: `${
        vorgabe.untertitelHervor
          ? 'Wort für Wort hervorgehoben — die Zeiten sind gemessen, nicht gerechnet.'
          : 'Ohne Worthervorhebung: Diese Art Video liest man, statt mitzulesen.'
      } ${korrekturen.length ? wortschatzBefund(korrekturen) : 'Eigennamen aus dem Wörterbuch werden nicht zerlegt.'}`,
    });
  posten.push({
    name: 'Übergänge',
    zahl: uebergaenge ? String(uebergaenge) : 'keine',
    warum:
      vorgabe.uebergaenge === 'schnitt'
        ? 'Harte Schnitte. Eine Blende innerhalb derselben Quelle sieht wie ein Fehler aus, nicht wie Gestaltung.'
        : 'Nur beim Wechsel der Quelle — zwischen Sprecher und Produktaufnahme. Innerhalb einer Quelle bleibt es ein harter Schnitt.',
  });
  // Compared with null, not tested for truth, since a loudness of 0 is a number as well. Null
  // leaves music out; a set level without a chosen track still gets an entry, which says so.
  if (musikLufs !== null)
    posten.push({
      name: 'Musik',
      zahl: eingabe.musik?.name ?? 'keine gewählt',
      warum: eingabe.musik
        ? `Auf ${musikLufs} LUFS unter die Sprache gelegt, am Hook und am Schluss ${musikHebung} dB lauter.`
        : `Diese Art Video trägt Musik (${musikLufs} LUFS). Es ist keine gewählt — VELMO liefert keine mit und lädt keine herunter.`,
    });
  return posten;
}

function laengenbefund(dauer: number, wunsch: number): string {
  // Positive when the plan is longer than wished: 33.5 s against 30 gives 3.5, told as too long.
  // The short case negates the value, so the text shows no minus sign.
  const zuLang = dauer - wunsch;
  const anfang = `Gewünscht waren ${dauerWorte(wunsch)}, geplant sind ${kurzeZahl(dauer)} s`;
  // Two seconds either way, the limit included, count as a match.
  if (Math.abs(zuLang) <= 2) return `${anfang}. Das passt.`;
  return zuLang > 0
    ? `${anfang} — ${kurzeZahl(zuLang)} s zu lang. Kürzer geht nur, indem etwas herausfällt: Wähle unten eine Zeile ab, dann rechnet VELMO neu. Von allein nimmt es dir keinen Satz aus dem Skript.`
    : `${anfang} — ${kurzeZahl(-zuLang)} s zu kurz. Dehnen wäre Zeitlupe, und die war nicht gewünscht. Es fehlt Material, kein Regler.`;
}

/** What the user should know about a plan as a whole. */
export function planbefund(
  dauer: number,
  vorgabe: Schnittvorgabe,
  { takes, wunsch }: Schnittplaneingabe,
  korrekturen: readonly Wortkorrektur[],
): string[] {
  // Conditions that don't hold leave false, undefined or the number 0 in the list, and the filter
  // on strings removes them. A wished length of 0 is therefore treated like none. The last
  // sentence is unconditional, so the result is never empty.
  return [
    vorgabe.hookPflicht &&
      !takes.some(({ rolle }) => rolle === 'hook') &&
      'Diese Art Video braucht einen Hook, und es liegt keiner vor. VELMO baut trotzdem — aber die ersten zwei Sekunden entscheiden, ob jemand zusieht, und die fehlen.',
    wunsch?.laenge && laengenbefund(dauer, wunsch.laenge),
    korrekturen.length && wortschatzBefund(korrekturen),
    'Was VELMO dabei nicht weiß: ob eine Pointe zündet oder was deine Kunden hören wollen. Erkannt wird Struktur — vollständige Sätze, Pausen, Wiederholungen, was im Bild zu sehen ist.',
  ].filter((satz) => typeof satz === 'string');
}
