import { velmo } from '../../bruecke/zugang.ts';
import type { Arbeit } from '../../lib/arbeit.ts';
import { aufFilmbilder } from '../../lib/clip/stuecke.ts';
import { fehlerworte } from '../../lib/fehlerworte.ts';
import { stueckeOhnePausen } from '../../lib/medien/stuecke.ts';
import type { Behaltstueck } from '../../lib/medien/typen.ts';
import type { Clip, Medium } from '../../lib/projekt/typen.ts';
import type { Sekunden } from '../../lib/sekunden.ts';
import { DATEI_FEHLT } from '../../lib/shorts/fehler.ts';
import type { Fuellstelle } from '../../lib/sprache/fuellstellen.ts';
import type { Pausenbefund } from '../../lib/sprache/pausen.ts';
import { quelleZuClipZeit } from '../../lib/tempo/zeiten.ts';
import { gemeinsamePausen, mitsprecherSuche, ohneZwischenrede } from '../../lib/zeitachse/gespraech.ts';
import type { Behaltenes } from '../../lib/zeitachse/nurbehalten.ts';
import { fuellwoerterFinden, pausenImClip } from '../../modelle/sprache.ts';
import type { Laufschritt } from '../lauf/lauf.ts';
import { editorStore } from '../store/store.ts';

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

/** What stays of those clips of which something can go, and not all. */
export const behaltenesVon = (funde: Iterable<[string, Schnittfund]>): Behaltenes =>
  new Map(
    [...funde].flatMap(([id, fund]) => (fund.stuecke.length && schneidet(fund) ? [[id, fund.stuecke]] : [])),
  );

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

/** What was found in each of some clips, by their ids. */
export type Schnittfunde = ReadonlyMap<string, Schnittfund>;

/** What a search of several clips has come to. */
export interface Schnittsuche {
  funde: Schnittfunde;
  /** For each file that couldn't be searched a sentence with the reason. */
  ungelesen: readonly string[];
}

/** A clip with its file. */
export interface Schnittziel {
  clip: Clip;
  medium: Medium;
}

/** Whoever else speaks beside a clip, with the pauses of their recordings. */
interface Mitsprecher {
  clips: readonly Clip[];
  hoeren(arbeit: Arbeit): Promise<{ clip: Clip; befund: Pausenbefund }[]>;
}

/** Listens to the recordings beside some clips. Each file is heard once, however many pieces are cut of it. */
function mitsprecher(
  ziele: readonly Clip[],
  { pausen, fuellwoerter, ueberRauschen, minPause, luft }: Schnittwahl,
) {
  const { project } = editorStore.getState();
  const suche = pausen || fuellwoerter ? mitsprecherSuche(project, ziele) : () => [];
  const je = new Map(ziele.map((ziel) => [ziel, suche(ziel)]));
  const alle = [...new Set([...je.values()].flat())];
  // One that only hums says nothing, so its noise counts as silence.
  const opt = { ueberRauschen, minPause, luft, mindestSpanne: 0 };
  const gehoert = new Map<string, Promise<Pausenbefund>>();
  const hoeren = ({ assetId }: Clip, arbeit: Arbeit) => {
    const medium = project.assets[assetId!]!;
    const bekannt = gehoert.get(medium.id);
    if (bekannt) return bekannt;
    const stuecke = alle.filter((clip) => clip.assetId === assetId);
    const von = Math.min(...stuecke.map((clip) => clip.in));
    const bis = Math.max(...stuecke.map((clip) => clip.out));
    const neu = pausenImClip(medium.path, von, bis, opt, arbeit).catch((grund) => {
      arbeit.signal.throwIfAborted();
      throw new Error(`Ob in „${medium.name}" jemand spricht, war nicht zu hören: ${fehlerworte(grund)}`);
    });
    gehoert.set(medium.id, neu);
    return neu;
  };
  return (ziel: Clip): Mitsprecher => {
    const clips = je.get(ziel) ?? [];
    return {
      clips,
      hoeren: (arbeit) =>
        Promise.all(clips.map(async (clip) => ({ clip, befund: await hoeren(clip, arbeit) }))),
    };
  };
}

/** Looks for all that `wahl` names in a clip of a file. Nothing is a pause while somebody speaks beside it. */
async function clipDurchsuchen(
  { clip, medium: { path: datei, hasAudio } }: Schnittziel,
  wahl: Schnittwahl,
  andere: Mitsprecher,
  { signal, melden }: Arbeit,
): Promise<Schnittfund> {
  const { project } = editorStore.getState();
  // Each part of the search counts alike, so that the bar only grows.
  const mitAnderen = wahl.pausen && andere.clips.length > 0;
  // A camera without sound pauses with those who speak beside it.
  const selbst = wahl.pausen && (hasAudio || !mitAnderen);
  const teile = [wahl.szenen, selbst, mitAnderen, wahl.fuellwoerter].filter(Boolean).length;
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
  // Heard first: pauses keep away from the words that are known.
  const gefunden = wahl.fuellwoerter
    ? await fuellwoerterFinden(
        datei,
        clip.in,
        clip.out,
        { staerke, sprache: 'de' },
        teil('Sucht Füllwörter (äh, ähm)…'),
      ).catch((grund) => {
        signal.throwIfAborted();
        if (DATEI_FEHLT.test(fehlerworte(grund))) throw grund;
        throw new Error(
          `Die Füllwort-Suche braucht das Sprachmodell: ${fehlerworte(grund)} Pausen und Szenen gehen auch so: Schalte „Füllwörter entfernen" dafür aus.`,
        );
      })
    : [];
  const eigene = selbst
    ? await pausenImClip(
        datei,
        clip.in,
        clip.out,
        { ueberRauschen, minPause, luft },
        teil('Hört sich die Aufnahme an…'),
      )
    : null;
  const ihre = mitAnderen ? await andere.hoeren(teil('Hört sich an, wer daneben spricht…')) : [];
  const befund = eigene ?? ihre[0]?.befund;
  const pausen = befund
    ? {
        ...befund,
        pausen: gemeinsamePausen(
          clip,
          eigene?.pausen ?? [{ ...bereich, db: befund.rauschen }],
          ihre.map((anderer) => ({ clip: anderer.clip, pausen: anderer.befund.pausen })),
        ),
      }
    : null;
  const fuell = ohneZwischenrede(project, clip, gefunden, andere.clips);

  const stille = pausen?.pausen.map(({ von, bis }) => ({ start: von, ende: bis })) ?? [];
  const rede = stille.length || fuell.length ? stueckeOhnePausen(bereich, stille, fuell, luft) : [bereich];
  const stuecke = aufFilmbilder(clip, rede, project.settings.fps);
  const dauer = ({ von, bis }: Behaltstueck) => quelleZuClipZeit(clip, bis) - quelleZuClipZeit(clip, von);
  const neu = stuecke.reduce((summe, stueck) => summe + dauer(stueck), 0);
  return { wahl, bereich, stuecke, pausen, fuell, szenen, alt: dauer(bereich), neu };
}

/**
 * Searches one clip of the open timeline after another; gives what it found by their ids. One that can't be read costs the
 * others nothing, and is named. `worte` names the work on one of several.
 */
export async function clipsDurchsuchen(
  ziele: readonly Schnittziel[],
  wahl: Schnittwahl,
  { signal, melden }: Arbeit<Laufschritt>,
  worte?: (name: string, nummer: number) => string,
): Promise<Schnittsuche> {
  const andere = mitsprecher(
    ziele.map(({ clip }) => clip),
    wahl,
  );
  const funde = new Map<string, Schnittfund>();
  const fehler = new Map<string, unknown>();
  for (const [i, ziel] of ziele.entries()) {
    const name = worte?.(ziel.medium.name, i + 1);
    const weiter = ({ text, prozent }: { text: string; prozent: number }) =>
      melden({ text: name ?? text, prozent: (100 * i + prozent) / ziele.length });
    if (name) weiter({ text: name, prozent: 0 });
    try {
      funde.set(
        ziel.clip.id,
        await clipDurchsuchen(ziel, wahl, andere(ziel.clip), { signal, melden: weiter }),
      );
    } catch (grund) {
      fehler.set(ziel.medium.name, grund);
    }
    signal.throwIfAborted();
  }
  const [erster] = fehler.values();
  if (fehler.size && !funde.size) throw erster;
  const ungelesen = [...fehler].map(([name, grund]) => `„${name}" bleibt, wie es ist: ${fehlerworte(grund)}`);
  return { funde, ungelesen };
}
