/*
 * Finds listed swear words in the speech of clips and mutes them in the timeline.
 * `schimpfwoerterSuchen` has the words recognised range by range and leaves its result in
 * `wortfilter`; `stellenStummschalten` takes it from there in a step of its own. The project may
 * change in between, so the places are looked up afresh in the current one before any volume is
 * touched.
 */
import { assetAbdruck } from '../../lib/clip/signatur.ts';
import { fehlerworte } from '../../lib/fehlerworte.ts';
import type { Clip, Projekt } from '../../lib/projekt/typen.ts';
import { hoerbereiche } from '../../lib/sprache/hoerbereiche.ts';
import { eigeneWoerter, SCHIMPFWOERTER, schimpfwoerterFinden } from '../../lib/ton/schimpfwoerter.ts';
import { stummKeyframes } from '../../lib/ton/stummstellen.ts';
import { fundImFilm, type Gehoertes, stummText, type Wortfund } from '../../lib/ton/wortfund.ts';
import { worteErkennen } from '../../modelle/sprache.ts';
import { freieAuswahl } from '../aktionen/freieauswahl.ts';
import { laufBeginnen, laufplatz } from '../lauf/lauf.ts';
import { editorStore } from '../store/store.ts';

export const wortfilter = laufplatz<Wortfund>();

// What was said in the former project is nothing for the next one. A search that still runs tells of its end itself.
editorStore.subscribe(({ projektMarke }, alt) => {
  // Only a run that is no longer going is cleared here; one in the phase 'laeuft' is left to its
  // own ending.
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

/** Listens to clips and looks for listed words. */
export async function schimpfwoerterSuchen(clips: readonly Clip[], eigene: string): Promise<void> {
  const { project } = editorStore.getState();
  const liste = [...SCHIMPFWOERTER, ...eigeneWoerter(eigene)];
  // Compares the clip objects themselves, not their ids: the caller has to pass clips from the
  // current project, as a copy would land among the others.
  const gemeinte = new Set(clips);
  const andere = new Set(project.clips.filter((clip) => !gemeinte.has(clip)).map(({ id }) => id));
  const lauf = laufBeginnen<Wortfund>({
    was: 'Der Schimpfwortfilter',
    verworfen: (grund) => `Verworfen: ${grund} Bitte noch einmal suchen.`,
    platz: wortfilter,
  });
  await lauf.tun(async ({ signal, melden }) => {
    const gehoert: Gehoertes[] = [];
    // Becomes true as soon as one range yields a word, so a result without hits can be told from
    // one where no speech was recognised.
    let transkript = false;
    const bereiche = hoerbereiche(clips);
    for (const [i, bereich] of bereiche.entries()) {
      const { assetId, von, bis } = bereich;
      // Turns the progress of one range into that of the whole search: half way through the second
      // of four ranges it is (100 · 1 + 50) / 4 = 37.5 percent.
      const weiter = ({ text, prozent }: { text: string; prozent: number }) =>
        melden({ text, prozent: (100 * i + prozent) / bereiche.length });
      const woerter = await worteErkennen(
        project.assets[assetId]!.path,
        von,
        bis,
        { sprache: 'de' },
        { signal, melden: weiter },
      ).catch((grund) => {
        // Comes first so that a cancelled run ends as cancelled and isn't reported as a failure of
        // the filter.
        signal.throwIfAborted();
        throw new Error(`Der Filter konnte nicht laufen: ${fehlerworte(grund)}`);
      });
      transkript ||= woerter.length > 0;
      const stellen = schimpfwoerterFinden(woerter, liste);
      // The file's fingerprint comes from the project as it was at the start of the search, like
      // the path that was listened to.
      gehoert.push({ ...bereich, abdruck: assetAbdruck(project, assetId), stellen });
    }
    return { gehoert, andere, transkript };
  });
}

/** Mutes what was found, wherever the timeline plays it now. */
export function stellenStummschalten(): void {
  const { ergebnis } = wortfilter.getState();
  if (!ergebnis) return;
  const { project, clipsAendern, setStatus } = editorStore.getState();
  const { clips, stellen } = fundImFilm(ergebnis, project);
  const stellenVon = new Map(clips.map((einer) => [einer.clip.id, einer.stellen]));
  const { frei, ziele, rest } = freieAuswahl({ project, selectedClipIds: [...stellenVon.keys()] });
  // Only the volume keyframes are replaced; the clip's other keyframes are carried over. Each
  // target must come from the ids handed to `freieAuswahl`, or there would be no places for it in
  // the map.
  clipsAendern(
    ziele.map(({ id }) => id),
    (clip) => ({ kf: { ...clip.kf, volume: stummKeyframes(clip, stellenVon.get(clip.id)!) } }),
  );
  if (frei.length) setStatus(rest ? `Stummgeschaltet – ${rest} laut.` : stummText(stellen.length));
}
