/*
 * Searches a range of the recording for excerpts by content. It hands the finder a set of tools
 * that hear words, measure sound and motion, compare sentences and judge text and pictures, and
 * translates the find into excerpts and a record of the analysis. Where sound, scenes or motion
 * give no usable answer, the finder gets null or an empty list. Apart from a cancel, a failed
 * search is not thrown but returned as an empty choice whose record names loudness as the method.
 */
import { velmo } from '../../bruecke/zugang.ts';
import { atempausen } from '../../lib/atempausen.ts';
import { grundworte } from '../../lib/fehlerworte.ts';
import { stellenFinden } from '../../lib/shorts/stellen/finder.ts';
import type { GepruefteStelle } from '../../lib/shorts/stellen/typen.ts';
import type { Laufanalyse, Laufeinstellung, Laufstelle } from '../../lib/shorts/typen.ts';
import { selbststandRichter } from '../../lib/urteil/richter.ts';
import { BILD_MODELL } from '../../modelle/bildinhalt.ts';
import { SATZ_MODELL, satzEinbettungen } from '../../modelle/einbettung.ts';
import { worteErkennen } from '../../modelle/sprache.ts';
import { oertlicherUrteiler, URTEIL_MODELL } from '../../modelle/sprachurteil.ts';
import { bildprueferBauen } from './bildpruefen.ts';
import { type Hoerort, hoeren, istStill, tonProfilHoeren } from './hoeren.ts';

/** Chooses the excerpts of a run by what is said and shown. */

export interface Abschnitt {
  /**
   * Both ends are in seconds of the source file, not of the timeline.
   */
  von: number;
  bis: number;
  text?: string;
  warum?: string;
  punkte?: number;
  /** The user has set its ends. */
  markiert?: boolean;
}

export interface Stellenwahl {
  abschnitte: Abschnitt[];
  analyse: Partial<Laufanalyse>;
}

const RUECKFALL = 'Lautstärke und Stimmhaftigkeit';
const kurzname = (modell: string) => modell.split('/').at(-1)!;

/** Tells what the run does, and which share of it is over. */
export type Teilmelder = (text: string, anteil: number) => void;

/**
 * The order counts: the setting is looked at first, and a missing answer can be told from a
 * question never put.
 */
function sprachmodellwort(stelle: GepruefteStelle, an: boolean): string {
  if (!an) return 'abgeschaltet';
  if (!stelle.teuerGefragt) return 'nicht gefragt';
  return stelle.kontext.mitModell ? 'ja' : 'keine Antwort';
}

/**
 * A repetition is noted only by its reason, and only when no vertreter is given; otherwise the
 * field is empty.
 */
const laufstelle = (stelle: GepruefteStelle, mitSprachmodell: boolean): Laufstelle => ({
  von: stelle.von,
  bis: stelle.bis,
  grundPunkte: stelle.grundPunkte,
  punkte: stelle.punkte,
  sprachmodell: sprachmodellwort(stelle, mitSprachmodell),
  bild: stelle.bild?.text ?? '',
  wiederholung: (!stelle.wiederholung?.vertreter && stelle.wiederholung?.grund) || '',
  warum: stelle.begruendung,
  zweck: stelle.zweck,
  bewertung: stelle.bewertung,
});

export async function nachInhaltWaehlen(
  pfad: string,
  ort: Hoerort,
  bereich: { von: number; bis: number },
  einstellung: Laufeinstellung,
  signal: AbortSignal,
  melden: Teilmelder,
): Promise<Stellenwahl> {
  const { von, bis } = bereich;
  const { maxDauer, anzahl, auftrag, sprache, sprachmodell, bildinhalt } = einstellung;
  // Places a tool's own percentage in its slice of the whole: with start 0.05 and width 0.11, 50
  // percent becomes 0.105. A width of 0 changes the text and leaves the share at the start value.
  const teil = (ab: number, breite: number) => ({
    signal,
    melden: ({ text, prozent }: { text: string; prozent: number }) =>
      melden(text, ab + (breite * prozent) / 100),
  });
  const richter = oertlicherUrteiler(selbststandRichter, {}, teil(0.2, 0));
  const bilder = bildprueferBauen(pfad, bildinhalt, signal, teil(0.2, 0).melden);

  try {
    // A maxDauer of 0 is searched for as 60 seconds.
    const fund = await stellenFinden(
      {
        signal,
        bereich,
        worte: () =>
          hoeren(ort, von, bis, (...stelle) => worteErkennen(...stelle, { sprache }, teil(0.05, 0.11))),
        stumm: () => istStill(ort, von, bis),
        // A profile with an empty f0 is handed on as null, like a failed one.
        async ton() {
          const profil = await tonProfilHoeren(ort, von, bis);
          return profil?.ok && profil.f0.length ? profil : null;
        },
        einbetten: (texte) => satzEinbettungen(texte, teil(0.19, 0.01)),
        urteil: sprachmodell ? (text) => richter.urteil(text) : undefined,
        bild: bilder.pruefen,
        async szenen() {
          const antwort = await velmo?.akteSzenen(pfad, von, bis);
          return antwort?.ok ? antwort.szenen : [];
        },
        async bewegung() {
          const antwort = await velmo?.akteBewegungsverlauf(pfad, von, bis);
          return antwort?.ok && antwort.werte.length ? antwort : null;
        },
        // The finder's own 0 to 100 percent cover 0.03 to 0.35 of the whole.
        melden: (text, prozent) => melden(text, 0.03 + 0.0032 * prozent),
        weiter: atempausen(),
      },
      { maxDauer: maxDauer || 60, anzahl, auftrag },
    );
    const { stellen, stumm, mitEinbettungen, hinweise } = fund;
    const bildmodell = bilder.antworten() ? [`${kurzname(BILD_MODELL)} (${bilder.antworten()}×)`] : [];
    // Without speech passages the silent ones step in, and their one score serves as both the
    // basic and the final one.
    if (!stellen.length && stumm.length)
      return {
        abschnitte: stumm.map((eine) => ({ ...eine, warum: eine.begruendung })),
        analyse: {
          verfahren: 'inhalt',
          rueckfall: '',
          hinweise,
          modelle: bildmodell,
          fehlend: ['Sprache (im Material ist keine)'],
          stellen: stumm.map((eine) => ({
            von: eine.von,
            bis: eine.bis,
            grundPunkte: eine.punkte,
            punkte: eine.punkte,
            sprachmodell: 'nicht gefragt (keine Sprache im Material)',
            bild: eine.begruendung,
            wiederholung: '',
            warum: eine.begruendung,
            zweck: 'sonst',
            bewertung: null,
          })),
        },
      };
    // Goes by answers received, not by the setting: a model that was asked in vain is listed as
    // missing.
    const geantwortet = richter.stand().beantwortet > 0;
    const eigener = richter.hinweis();
    const fehlt: [boolean, string][] = [
      [!mitEinbettungen, 'Satz-Einbettungen (Sprachmodell nicht geladen)'],
      [!geantwortet, 'Kontexturteil des Sprachmodells'],
      [bildinhalt && !bildmodell.length, 'Bildinhalt (Modell hat nichts geliefert)'],
      [!bildinhalt, 'Bildinhalt (nicht eingeschaltet)'],
    ];
    // Finding nothing is a regular result here: the excerpts are empty, the method reads
    // lautstaerke and the fallback is named.
    return {
      abschnitte: stellen.map((eine) => ({ ...eine, warum: eine.begruendung })),
      analyse: {
        verfahren: stellen.length ? 'inhalt' : 'lautstaerke',
        rueckfall: stellen.length ? '' : RUECKFALL,
        modelle: [
          'whisper-base_timestamped',
          ...(mitEinbettungen ? [kurzname(SATZ_MODELL)] : []),
          ...(geantwortet ? [kurzname(URTEIL_MODELL)] : []),
          ...bildmodell,
        ],
        fehlend: fehlt.flatMap(([wirklich, was]) => (wirklich ? was : [])),
        hinweise: eigener ? [...hinweise, eigener] : hinweise,
        stellen: stellen.map((eine) => laufstelle(eine, sprachmodell)),
      },
    };
  } catch (fehler) {
    // A cancel must not pass for a failed analysis, or the caller would get a result instead of
    // the abort.
    signal.throwIfAborted();
    return {
      abschnitte: [],
      analyse: {
        verfahren: 'lautstaerke',
        fehlend: ['Inhaltliche Analyse'],
        rueckfall: RUECKFALL,
        hinweise: [
          `Die inhaltliche Analyse ist fehlgeschlagen (${grundworte(fehler)}). Gesucht wird jetzt nur nach Lautstärke.`,
        ],
      },
    };
  }
}
