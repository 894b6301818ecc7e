/*
 * Turns the timed words of one long recording into a cut plan that explains itself. langplanBauen
 * corrects the words, has the sentences scored and chosen, gives them roles, trims pauses and
 * filler words inside each one, and then adds zooms, subtitles, chapters and German reports. Three
 * time scales meet here: seconds of the file, seconds within one excerpt, and seconds after its
 * cuts. The pieces of a finished line are in file time, while its length and zooms refer to what
 * is left after cutting.
 */
import { kurzeZahl } from '../anzeige/zahlen.ts';
import type {
  ErklaerterPlan,
  Planposten,
  Planwunsch,
  Planzeile,
  Schnittvorgabe,
  Zeitraum,
} from '../projekt/plantypen.ts';
import type { Wortschatzeintrag, Wortzeit } from '../projekt/typen.ts';
import { transkriptKorrigieren, type Wortkorrektur, wortschatzBefund } from '../wortschatz/korrektur.ts';
import { dauerWorte } from './planbericht.ts';
import { NACHSEHEN_UNTER } from './planerklaerung.ts';
import { planUntertitel } from './planuntertitel.ts';
import { rohschnitt, stueckDauer, verschoben } from './rohschnitt.ts';
import { ROLLEN_TITEL } from './rollen.ts';
import { ausschnitteWaehlen, type LauteStelle, type Satzwertung, saetzeBewerten } from './satzwertung.ts';
import {
  type Kapitelvorschlag,
  kapitelText,
  type Themenabschnitt,
  themenAbschnitte,
} from './themenabschnitte.ts';
import { vorgabe as vorgabeMitId } from './vorgaben.ts';
import { zoomBefund, zoomStellen, zoomsVerteilen } from './zoomplan.ts';

/** A cut plan from one long recording: its best sentences, in their order. */

export interface Langeingabe {
  assetId: string;
  name: string;
  /**
   * Length of the whole recording in seconds; it limits the air after the last word and is the
   * base of the percentage in the report.
   */
  dauer: number;
  /**
   * Has to be in order of time, since mitLuft takes the first and last match as the neighbours of
   * a sentence.
   */
  woerter: readonly Wortzeit<'datei'>[];
  vorgabe: string;
  wunsch?: Planwunsch | null;
  wortschatz?: readonly Wortschatzeintrag[];
  highlights?: readonly LauteStelle[];
  pausen?: readonly Zeitraum<'datei'>[];
  volume?: number;
}

export interface Langplan extends ErklaerterPlan {
  /** The recording. */
  assetId: string;
  /** Chapters of the recording itself. */
  kapitel: Themenabschnitt[];
  /**
   * The same chapters as text; its reason also goes into the list of further items.
   */
  youtube: Kapitelvorschlag;
}

type Langrolle = 'hook' | 'kern' | 'abschluss';

/**
 * A chosen sentence with its place in the plan; the position in the list is the order of play.
 */
export interface Rollenplatz {
  satz: Satzwertung;
  rolle: Langrolle;
  /** It was taken to the front. */
  vorgezogen: boolean;
}

/**
 * Expects the sentences in the order of the recording and keeps it for all but the one that opens.
 * A single sentence becomes the hook and never the ending, because the first position is checked
 * first.
 */
export function rollenVerteilen(
  saetze: readonly Satzwertung[],
  { hookPflicht }: Pick<Schnittvorgabe, 'hookPflicht'>,
): Rollenplatz[] {
  if (!saetze.length) return [];
  // Strictly greater, so of equally good sentences the earliest opens. Without hookPflicht the
  // first one does, whatever its score.
  const bester = hookPflicht
    ? saetze.reduce((beste, satz) => (satz.punkte > beste.punkte ? satz : beste))
    : saetze[0]!;
  // Compares the object itself, so another sentence with the same score or text isn't lost.
  const reihe = [bester, ...saetze.filter((satz) => satz !== bester)];
  return reihe.map((satz, i) => ({
    satz,
    rolle: i === 0 ? 'hook' : i === reihe.length - 1 ? 'abschluss' : 'kern',
    vorgezogen: i === 0 && satz !== saetze[0],
  }));
}

function warum({ satz, rolle, vorgezogen }: Rollenplatz): string {
  // The middle role has an empty text, which the filter below removes along with its extra space.
  const stelle = vorgezogen
    ? `Nach vorn geholt als Hook: der stärkste Ausschnitt (${satz.punkte} von 100), und diese Art Video entscheidet in den ersten zwei Sekunden.`
    : {
        hook: 'Der erste gewählte Ausschnitt — er eröffnet.',
        kern: '',
        abschluss: 'Der letzte gewählte Ausschnitt — er schließt.',
      }[rolle];
  return [stelle, ...satz.befunde, `Bewertet mit ${satz.punkte} von 100.`].filter(Boolean).join(' ');
}

/** Some of the silence around a sentence, as far as no other word needs it. */
function mitLuft(
  { von, bis }: Satzwertung,
  woerter: readonly Wortzeit<'datei'>[],
  dauer: number,
  { randLuft }: Schnittvorgabe,
): Zeitraum<'datei'> {
  // The tolerance of 0.001 lets a word that touches the sentence still count as its neighbour.
  // With randLuft 0.2, a sentence from 10 to 14 and a previous word ending at 9.9, the range
  // starts at 9.9 instead of 9.8; with the next word at 14.5 it ends at 14.2.
  const davor = woerter.findLast((wort) => wort.bis <= von + 0.001)?.bis ?? 0;
  const danach = woerter.find((wort) => wort.von >= bis - 0.001)?.von ?? dauer;
  // The inner maximum keeps the range from ending before the sentence does when the next word
  // begins a hair earlier.
  return { von: Math.max(davor, von - randLuft), bis: Math.min(Math.max(bis, danach), bis + randLuft) };
}

export function langplanBauen(eingabe: Langeingabe): Langplan {
  const { assetId, name, dauer: material, wunsch, pausen = [], volume = 1 } = eingabe;
  const vorgabe = vorgabeMitId(eingabe.vorgabe);
  // 0 stands for no wish: the plan then has zielLaenge null and the report leaves out the sentence
  // on length.
  const wunschlaenge = wunsch?.laenge || 0;
  // Corrected before anything else reads the words, so that scoring, subtitles and chapters all
  // work with the same spelling.
  const { woerter, korrekturen } = eingabe.wortschatz?.length
    ? transkriptKorrigieren(eingabe.woerter, eingabe.wortschatz)
    : { woerter: [...eingabe.woerter], korrekturen: [] as Wortkorrektur[] };
  const bewertet = saetzeBewerten(woerter, vorgabe, eingabe.highlights);
  const plaetze = rollenVerteilen(ausschnitteWaehlen(bewertet, wunschlaenge).gewaehlt, vorgabe);
  // False as well when nothing was chosen.
  const vorgezogen = plaetze[0]?.vorgezogen ?? false;

  const roh = plaetze.map((platz, i): Planzeile => {
    const { satz, rolle } = platz;
    const bereich = mitLuft(satz, woerter, material, vorgabe);
    // Takes only what lies wholly within the range, give or take 0.01 s; a pause that sticks out
    // further is left aside.
    const darin = <Z extends Zeitraum<'datei'>>(liste: readonly Z[]) =>
      liste.filter(({ von, bis }) => von >= bereich.von - 0.01 && bis <= bereich.bis + 0.01);
    // rohschnitt counts from the start of the excerpt, so words and pauses are shifted there, and
    // inDatei shifts its results back.
    const relativ = ({ von, bis }: Zeitraum<'datei'>): Zeitraum<'take'> => ({
      von: von - bereich.von,
      bis: bis - bereich.von,
    });
    const gesagt = darin(woerter).map((wort): Wortzeit<'take'> => ({ text: wort.text, ...relativ(wort) }));
    const laenge = bereich.bis - bereich.von;
    const schnitt = rohschnitt(gesagt, darin(pausen).map(relativ), laenge, vorgabe);
    const inDatei = ({ von, bis }: Zeitraum<'take'>) => ({ von: bereich.von + von, bis: bereich.von + bis });
    // What is left after the cuts, so shorter than laenge once something was removed.
    const dauer = stueckDauer(schnitt.stuecke);
    // The index keeps ids apart even if two starts round to the same hundredth. The confidence is
    // capped by completeness: a whole sentence with 97 points gets 0.95, an incomplete one with 80
    // points 0.5. Zoom times go through verschoben, because they must fit the excerpt as it plays
    // after its cuts.
    return {
      id: `lang-${i}-${Math.round(satz.von * 100)}`,
      assetId,
      name,
      rolle,
      dauer,
      volume,
      stuecke: schnitt.stuecke.map(inDatei),
      entfernt: schnitt.entfernt.map(({ art, was, ...stelle }) => ({ art, was, ...inDatei(stelle) })),
      pausenAus: schnitt.pausenAus,
      stumm: !gesagt.length,
      text: satz.text,
      quelle: 'erkennung',
      warum: warum(platz),
      sicherheit: Math.min(satz.vollstaendig ? 0.95 : 0.5, satz.punkte / 100),
      an: true,
      zooms: zoomStellen(gesagt, dauer, vorgabe, (zeit) => verschoben(zeit, schnitt.stuecke), 99),
    };
  });
  // Needs all lines at once, so it can only run when every excerpt is cut. Its result is matched
  // to the lines by index.
  const zooms = zoomsVerteilen(roh, vorgabe);
  const eintraege = roh.map((eintrag, i) => ({ ...eintrag, zooms: zooms[i]! }));
  // The sections come in the order of play, and since only the first line is a hook and only the
  // last an ending, joining them gives back the order of the lines. Empty ones drop out, as with a
  // single sentence.
  const abschnitte = (['hook', 'kern', 'abschluss'] as const)
    .map((rolle) => ({
      rolle,
      titel: ROLLEN_TITEL[rolle],
      eintraege: eintraege.filter((eintrag) => eintrag.rolle === rolle),
    }))
    .filter((abschnitt) => abschnitt.eintraege.length);
  // Only an explicit false turns subtitles off; a missing wish leaves them on. The words are
  // passed in file time, like the pieces of the lines.
  const untertitel = wunsch?.untertitel === false ? [] : planUntertitel(eintraege, () => woerter);
  // Built from all words, not just the chosen ones. The last argument grows with the material:
  // 1200 s give 100, and up to 240 s it stays at 20.
  const kapitel = themenAbschnitte(woerter, material, Math.max(20, material / 12));
  const youtube = kapitelText(kapitel);
  const dauer = eintraege.reduce((summe, eintrag) => summe + eintrag.dauer, 0);
  // An empty format becomes null, so the head line leaves it out.
  const format = wunsch?.format || null;
  // The percentage divides by at least 1, so a recording of length 0 doesn't break it; 90 s out of
  // 600 s read as 15 %. Lines below NACHSEHEN_UNTER are listed for checking, with the start of
  // their first piece in the file as the place to look.
  return {
    vorgabe: vorgabe.id,
    vorgabeName: vorgabe.name,
    format,
    zielLaenge: wunschlaenge || null,
    assetId,
    abschnitte,
    szenen: [],
    untertitel,
    dauer,
    kapitel,
    youtube,
    weiteres: posten(
      eintraege,
      vorgezogen,
      bewertet.length,
      vorgabe,
      kapitel.length,
      youtube.grund,
      untertitel.length,
      korrekturen,
    ),
    nachsehen: eintraege
      .filter(({ sicherheit }) => sicherheit < NACHSEHEN_UNTER)
      .map((eintrag) => ({ bei: `${kurzeZahl(eintrag.stuecke[0]!.von)} s`, satz: eintrag.warum })),
    befund: [
      `Aus ${kurzeZahl(material)} s Material sind ${kurzeZahl(dauer)} s geworden — das sind ${Math.round((100 * dauer) / Math.max(1, material))} %.`,
      ...(wunschlaenge ? [laengensatz(dauer, wunschlaenge)] : []),
      ...(korrekturen.length ? [wortschatzBefund(korrekturen)] : []),
      `VELMO weiß nicht, ob daraus eine Geschichte wird. Es hat vollständige, dicht gesprochene Sätze gesucht und in der Reihenfolge des Originals zusammengesetzt${vorgezogen ? ', nur der stärkste steht als Hook vorn' : ''}. Jede Zeile sagt, warum sie drin ist — lies sie, bevor du baust.`,
    ],
    kopf: [
      vorgabe.name,
      `${kurzeZahl(dauer)} s`,
      format,
      `${eintraege.length} Ausschnitte aus ${kurzeZahl(material)} s Material`,
    ]
      .filter(Boolean)
      .join(' · '),
  };
}

function laengensatz(dauer: number, wunsch: number): string {
  const zuViel = dauer - wunsch;
  // Two seconds either way still count as a fit: for a wish of 60 s, 62 s pass and 63 s are
  // reported as too long.
  if (Math.abs(zuViel) <= 2) return `Gewünscht waren ${dauerWorte(wunsch)}. Das passt.`;
  const wie = `${kurzeZahl(Math.abs(zuViel))} s zu ${zuViel > 0 ? 'lang' : 'kurz'}`;
  return `Gewünscht waren ${dauerWorte(wunsch)}, geplant sind ${kurzeZahl(dauer)} s (${wie}). Wähle unten Zeilen ab oder zu.`;
}

function posten(
  eintraege: readonly Planzeile[],
  vorgezogen: boolean,
  saetze: number,
  vorgabe: Schnittvorgabe,
  kapitel: number,
  kapitelgrund: string,
  zeilen: number,
  korrekturen: readonly Wortkorrektur[],
): Planposten[] {
  // Adds up the removals of all lines, so the number is about the whole plan and not one excerpt.
  const anzahl = (art: 'pause' | 'fuellwort') =>
    eintraege.flatMap(({ entfernt }) => entfernt).filter((stelle) => stelle.art === art).length;
  const zaehlen = (n: number, was: string) => (n ? `${n} ${was}` : 'keine');
  const zooms = eintraege.reduce((summe, eintrag) => summe + eintrag.zooms.length, 0);
  const hervor = vorgabe.untertitelHervor ? 'Wort für Wort hervorgehoben. ' : '';
  // The subtitle item appears only if there are subtitles. When words were corrected, its reason
  // tells of that instead of where the times come from.
  return [
    {
      name: 'Aus dem Material gewählt',
      zahl: `${eintraege.length} von ${saetze} Sätzen`,
      warum: `Bewertet nach Vollständigkeit, Sprechdichte, Pause davor und Füllwörtern. Ausgewählt nach Güte, ${vorgezogen ? 'hinter dem Hook ' : ''}angeordnet nach der Reihenfolge im Original — umstellen würde VELMO eine Dramaturgie zuschreiben, die es nicht messen kann.`,
    },
    {
      name: 'Pausen entfernt',
      zahl: zaehlen(anzahl('pause'), 'Stellen'),
      warum:
        'Innerhalb der gewählten Ausschnitte. Bei langem Material liegt hier der Gewinn — anders als bei kurzen Bausteinen, wo die toten Ränder der ganze Gewinn sind.',
    },
    {
      name: 'Füllwörter',
      zahl: zaehlen(anzahl('fuellwort'), 'raus'),
      warum: vorgabe.fuellHart ? 'Auch „also" und „eigentlich".' : 'Nur „äh" und „ähm".',
    },
    { name: 'Zooms', zahl: zaehlen(zooms, 'gesetzt'), warum: zoomBefund(zooms, vorgabe) },
    { name: 'Kapitel (für das Original)', zahl: `${kapitel} Kapitel`, warum: kapitelgrund },
    ...(zeilen
      ? [
          {
            name: 'Untertitel',
            zahl: `${zeilen} Zeilen`,
            warum: `${hervor}${korrekturen.length ? wortschatzBefund(korrekturen) : 'Zeiten aus dem Transkript.'}`,
          },
        ]
      : []),
  ];
}
