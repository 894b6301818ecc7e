import { fehlerworte } from '../../lib/fehlerworte.ts';
import type { Clip, Projekt } from '../../lib/projekt/typen.ts';
import { hoerbereiche } from '../../lib/sprache/hoerbereiche.ts';
import {
  eigeneWoerter,
  type Fundstelle,
  SCHIMPFWOERTER,
  schimpfwoerterFinden,
  stummText,
} from '../../lib/ton/schimpfwoerter.ts';
import { istStumm, stellenImClip, stummKeyframes } from '../../lib/ton/stummstellen.ts';
import { worteErkennen } from '../../modelle/sprache.ts';
import { laufBeginnen, laufplatz } from '../lauf/lauf.ts';
import { editorStore } from '../store/store.ts';

/** What a search for listed words has found. */
export interface Wortfund {
  stellen: (Fundstelle & { assetId: string })[];
  /** Whether any word was heard at all. */
  transkript: boolean;
}

export const wortfilter = laufplatz<Wortfund>();

// What was said in the former project is nothing for the next one. A search that still runs tells of its end itself.
editorStore.subscribe(({ projektMarke }, alt) => {
  const { phase, lauf } = wortfilter.getState();
  if (projektMarke !== alt.projektMarke && phase !== 'laeuft') lauf?.abbrechen();
});

/** The selected clips that are heard: after an auto-cut a speech is forty of them. */
export function filterbareClips({ clips, assets }: Projekt, auswahl: readonly string[]): Clip[] {
  const gewaehlt = new Set(auswahl);
  return clips.filter(
    ({ id, type, assetId, muted }) =>
      type === 'media' && gewaehlt.has(id) && !muted && assets[assetId ?? '']?.hasAudio === true,
  );
}

const filterlauf = (clipIds: readonly string[]) =>
  laufBeginnen<Wortfund>({
    was: 'Der Schimpfwortfilter',
    clipIds,
    verworfen: (grund) => `Verworfen: ${grund} Bitte noch einmal suchen.`,
    platz: wortfilter,
  });

/** Listens to clips and looks for listed words. */
export async function schimpfwoerterSuchen(clips: readonly Clip[], eigene: string): Promise<void> {
  const { assets } = editorStore.getState().project;
  const liste = [...SCHIMPFWOERTER, ...eigeneWoerter(eigene)];
  await filterlauf(clips.map(({ id }) => id)).tun(async ({ signal, melden }) => {
    const fund: Wortfund = { stellen: [], transkript: false };
    const bereiche = hoerbereiche(clips);
    for (const [i, { assetId, von, bis }] of bereiche.entries()) {
      const weiter = ({ text, prozent }: { text: string; prozent: number }) =>
        melden({ text, prozent: (100 * i + prozent) / bereiche.length });
      const woerter = await worteErkennen(
        assets[assetId]!.path,
        von,
        bis,
        { sprache: 'de' },
        { signal, melden: weiter },
      ).catch((grund) => {
        signal.throwIfAborted();
        throw new Error(`Der Filter konnte nicht laufen: ${fehlerworte(grund)}`);
      });
      fund.transkript ||= woerter.length > 0;
      const eigeneClips = clips.filter((clip) => clip.assetId === assetId);
      // What lies between the clips was heard along.
      const gespielt = schimpfwoerterFinden(woerter, liste).filter((stelle) =>
        eigeneClips.some((clip) => stellenImClip(clip, [stelle]).length > 0),
      );
      fund.stellen.push(...gespielt.map((stelle) => ({ ...stelle, assetId })));
    }
    return fund;
  });
}

/** The clips of a search with those of its spots that they play. */
function betroffene({ clips }: Projekt, { stellen }: Wortfund, clipIds: readonly string[]) {
  const eigene = new Set(clipIds);
  return clips
    .filter(({ id }) => eigene.has(id))
    .map((clip) => ({
      clip,
      stellen: stellenImClip(
        clip,
        stellen.filter(({ assetId }) => assetId === clip.assetId),
      ),
    }))
    .filter((einer) => einer.stellen.length > 0);
}

/** Whether all that was found is muted by now. An undo takes that back. */
export function allesStumm(projekt: Projekt, fund: Wortfund, clipIds: readonly string[]): boolean {
  const alle = betroffene(projekt, fund, clipIds);
  return alle.length > 0 && alle.every(({ clip, stellen }) => stellen.every((s) => istStumm(clip, s)));
}

/** Mutes what was found, in those clips that are still what they were. */
export function stellenStummschalten(): void {
  const { lauf, ergebnis } = wortfilter.getState();
  if (!lauf || !ergebnis) return;
  const geschrieben = lauf.schreiben((clipIds) => {
    const { project, clipsAendern, setStatus } = editorStore.getState();
    const alle = betroffene(project, ergebnis, clipIds);
    const stellenVon = new Map(alle.map(({ clip, stellen }) => [clip.id, stellen]));
    clipsAendern([...stellenVon.keys()], (clip) => ({
      kf: { ...clip.kf, volume: stummKeyframes(clip, stellenVon.get(clip.id)!) },
    }));
    const anzahl = new Set(alle.flatMap(({ stellen }) => stellen)).size;
    setStatus(anzahl ? stummText(anzahl) : 'Keine der Stellen liegt in diesem Clip.');
  });
  if (!geschrieben.ok) return;
  // The spots stay, and muting them once more, perhaps after an undo, is a step of its own.
  filterlauf(lauf.clipIds);
  wortfilter.setState({ phase: 'ergebnis', ergebnis });
}
