import type { Wertung } from '../../aussagen/eigenstaendig.ts';
import type { Interessenteil } from '../../aussagen/interesse.ts';
import type { Kontextwertung } from '../../aussagen/kontext.ts';
import type { Satz } from '../../aussagen/saetze.ts';
import type { Stellenbewertung } from '../../aussagen/stellenurteil.ts';
import type { Zweckbefund } from '../../aussagen/zweck.ts';

/** What kind of excerpt it is, by how it is told. */
export type Stellensorte = 'aussage' | 'frageAntwort' | 'liste' | 'geschichte' | 'pointe';

/** What was seen in an excerpt. */
export interface Bildeindruck {
  punkte: number;
  text: string;
}

/** An excerpt that could become a short. */
export interface Stelle {
  von: number;
  bis: number;
  dauer: number;
  saetze: readonly Satz[];
  /** Passages that it was built from. */
  gedanken: readonly number[];
  /** It leaves out what was only an opening. */
  vorredeWeg: boolean;
  text: string;
  sorte: Stellensorte;
  zweck: Zweckbefund['zweck'];
  zweckMarken: string[];
  selbst: Wertung;
  inhalt: { punkte: number; teile: Interessenteil[] };
  /** Silence before and after it. */
  stilleVorn: number;
  stilleHinten: number;
  punkte: number;
  begruendung: string;
}

/** One that was looked at more closely. */
export interface GepruefteStelle extends Stelle {
  grundPunkte: number;
  /** It was among those that the models were asked about. */
  teuerGefragt: boolean;
  kontext: Kontextwertung;
  wiederholung: { gruppe: number; vertreter: boolean; grund: string } | null;
  bild: Bildeindruck | null;
  bewertung: Stellenbewertung;
}

/** An excerpt that was chosen by what is seen. */
export interface Bildabschnitt {
  von: number;
  bis: number;
  punkte: number;
  begruendung: string;
  anSzene: boolean;
  bewegung: number;
}

/** How much a picture changes over time; the first value belongs to the start of the range. */
export interface Bewegungsverlauf {
  fps: number;
  werte: readonly number[];
}
