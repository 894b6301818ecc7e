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
import { stellenImClip, stummKeyframes } from '../../lib/ton/stummstellen.ts';
import { worteErkennen } from '../../modelle/sprache.ts';
import { laufBeginnen, laufplatz } from '../lauf/lauf.ts';
import { editorStore } from '../store/store.ts';

/** What a search for listed words has found. */
export interface Wortfund {
  stellen: (Fundstelle & { assetId: string })[];
  /** Whether any word was heard at all. */
  transkript: boolean;
  /** Whether the spots were muted. */
  stumm: boolean;
}

export const wortfilter = laufplatz<Wortfund>();

/** The selected clips that have sound: after an auto-cut a speech is forty of them. */
export const filterbareClips = ({ clips, assets }: Projekt, auswahl: readonly string[]): Clip[] =>
  clips.filter(
    ({ id, type, assetId }) =>
      type === 'media' && auswahl.includes(id) && assets[assetId ?? '']?.hasAudio === true,
  );

/** Listens to clips and looks for listed words. */
export async function schimpfwoerterSuchen(clips: readonly Clip[], eigene: string): Promise<void> {
  const { assets } = editorStore.getState().project;
  const liste = [...SCHIMPFWOERTER, ...eigeneWoerter(eigene)];
  await laufBeginnen<Wortfund>({
    was: 'Der Schimpfwortfilter',
    clipIds: clips.map(({ id }) => id),
    verworfen: (grund) => `Verworfen: ${grund} Bitte noch einmal suchen.`,
    platz: wortfilter,
  }).tun(async ({ signal, melden }) => {
    const fund: Wortfund = { stellen: [], transkript: false, stumm: false };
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

/** Mutes what was found, in those clips that are still what they were. */
export function stellenStummschalten(): void {
  const { lauf, ergebnis } = wortfilter.getState();
  if (!lauf || !ergebnis) return;
  lauf.schreiben((clipIds) => {
    const { project, patchClip, setStatus } = editorStore.getState();
    const stumme = new Set<Fundstelle>();
    for (const clip of project.clips.filter(({ id }) => clipIds.includes(id))) {
      const stellen = stellenImClip(
        clip,
        ergebnis.stellen.filter(({ assetId }) => assetId === clip.assetId),
      );
      if (!stellen.length) continue;
      patchClip(clip.id, { kf: { ...clip.kf, volume: stummKeyframes(clip, stellen) } });
      for (const stelle of stellen) stumme.add(stelle);
    }
    setStatus(stumme.size ? stummText(stumme.size) : 'Keine der Stellen liegt in diesem Clip.');
    wortfilter.setState({ ergebnis: { ...ergebnis, stumm: stumme.size > 0 } });
  });
}
