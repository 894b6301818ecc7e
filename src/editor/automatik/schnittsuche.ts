import { velmo } from '../../bruecke/zugang.ts';
import type { Arbeit } from '../../lib/arbeit.ts';
import { fehlerworte } from '../../lib/fehlerworte.ts';
import { redestuecke } from '../../lib/medien/stuecke.ts';
import type { Behaltstueck } from '../../lib/medien/typen.ts';
import type { Clip } from '../../lib/projekt/typen.ts';
import type { Sekunden } from '../../lib/sekunden.ts';
import type { Fuellstelle } from '../../lib/sprache/fuellstellen.ts';
import type { Pausenbefund } from '../../lib/sprache/pausen.ts';
import { quelleZuClipZeit } from '../../lib/tempo/zeiten.ts';
import { fuellwoerterFinden, pausenImClip } from '../../modelle/sprache.ts';

/** What the auto-cut looks for in a clip. */
export interface Schnittwahl {
  pausen: boolean;
  /** How far above the recording's own noise, in dB, something still counts as a pause. */
  ueberRauschen: number;
  /** Seconds of the shortest pause, and of the air that stays beside what is said. */
  minPause: number;
  luft: number;
  fuellwoerter: boolean;
  /** From 0.1 to 1; a greater one finds more. */
  staerke: number;
  szenen: boolean;
  /** A smaller one finds more changes of scene. */
  empfindlichkeit: number;
}

export const SCHNITTWAHL: Readonly<Schnittwahl> = {
  pausen: true,
  ueberRauschen: 8,
  minPause: 0.4,
  luft: 0.12,
  fuellwoerter: false,
  staerke: 0.5,
  szenen: false,
  empfindlichkeit: 0.3,
};

/** What it has found, in seconds of the clip's file. */
export interface Schnittfund {
  wahl: Schnittwahl;
  /** The range of the clip. */
  bereich: Behaltstueck;
  /** What stays of it; all of it where only scenes were looked for. */
  stuecke: Behaltstueck[];
  /** Null when nobody looked for pauses. */
  pausen: Pausenbefund | null;
  fuell: Fuellstelle[];
  szenen: Sekunden<'datei'>[];
  /** Seconds that the clip takes on the timeline now, and after the cut. */
  alt: number;
  neu: number;
}

/** Less than a frame is no cut. */
const UNMERKLICH = 0.01;

/** Whether there is something to take out. */
export const schneidet = ({ alt, neu }: Schnittfund): boolean => alt - neu > UNMERKLICH;

async function szenenFinden(
  datei: string,
  { in: von, out: bis }: Clip,
  { minPause, empfindlichkeit }: Schnittwahl,
  melden: Arbeit['melden'],
): Promise<Sekunden<'datei'>[]> {
  const abmelden = velmo?.onAutoFortschritt(melden);
  const optionen = { pausen: false, schwelleDb: -30, minPause, szenen: true, empfindlichkeit, von, bis };
  const antwort = await velmo?.autoAnalyse(datei, optionen).finally(abmelden);
  if (!antwort?.ok) throw new Error(antwort?.fehler || 'Die Analyse ist fehlgeschlagen.');
  return antwort.szenen;
}

/** Looks for all that `wahl` names in a clip of a file. */
export async function schnittSuchen(
  clip: Clip,
  datei: string,
  wahl: Schnittwahl,
  { signal, melden }: Arbeit,
): Promise<Schnittfund> {
  // Each part of the search counts alike, so that the bar only grows.
  const teile = [wahl.szenen, wahl.pausen, wahl.fuellwoerter].filter(Boolean).length;
  let fertig = -1;
  const teil = (text: string): Arbeit => {
    fertig++;
    const anteil = fertig;
    const weiter: Arbeit['melden'] = (stand) =>
      melden({ text: stand.text, prozent: (100 * anteil + stand.prozent) / teile });
    weiter({ text, prozent: 2 });
    return { signal, melden: weiter };
  };

  const bereich = { von: clip.in, bis: clip.out };
  const szenen = wahl.szenen
    ? await szenenFinden(datei, clip, wahl, teil('Datei wird geöffnet…').melden)
    : [];
  const { ueberRauschen, minPause, luft, staerke } = wahl;
  const pausen = wahl.pausen
    ? await pausenImClip(
        datei,
        clip.in,
        clip.out,
        { ueberRauschen, minPause, luft },
        teil('Hört sich die Aufnahme an…'),
      )
    : null;
  const fuell = wahl.fuellwoerter
    ? await fuellwoerterFinden(
        datei,
        clip.in,
        clip.out,
        { staerke, sprache: 'de' },
        teil('Sucht Füllwörter (äh, ähm)…'),
      ).catch((grund) => {
        signal.throwIfAborted();
        throw new Error(`Die Füllwort-Suche braucht das Sprachmodell: ${fehlerworte(grund)}`);
      })
    : [];

  const stille = pausen?.pausen.map(({ von, bis }) => ({ start: von, ende: bis })) ?? [];
  const stuecke = stille.length || fuell.length ? redestuecke(bereich, stille, fuell, luft) : [bereich];
  const dauer = ({ von, bis }: Behaltstueck) => quelleZuClipZeit(clip, bis) - quelleZuClipZeit(clip, von);
  const neu = stuecke.reduce((summe, stueck) => summe + dauer(stueck), 0);
  return { wahl, bereich, stuecke, pausen, fuell, szenen, alt: dauer(bereich), neu };
}
