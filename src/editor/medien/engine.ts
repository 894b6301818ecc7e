/*
 * Asks the host whether its two programs start, and repeats the check as long as one doesn't and
 * the user wants another try.
 */
import { velmo } from '../../bruecke/zugang.ts';
import { jaFragen } from '../store/fragen.ts';
import { editorStore } from '../store/store.ts';

/** Tells the user when FFmpeg doesn't run, before an import seems to fail because of a file. */
export async function engineBeobachten(): Promise<void> {
  for (let gefragt = false; ; gefragt = true) {
    const befund = await velmo?.systemPruefen().catch(() => null);
    // A missing host, a check that throws and a report that isn't ok all end the loop without a
    // word.
    if (!befund?.ok) return;
    const fehlend = [befund.ffmpeg, befund.ffprobe].filter(({ startet }) => !startet);
    if (!fehlend.length) {
      // Said after a question only, so a good start stays quiet.
      if (gefragt) editorStore.getState().setStatus('Die Medien-Engine läuft wieder.');
      return;
    }
    const nochmal = await jaFragen('Die Medien-Engine antwortet nicht', {
      text: `${fehlend.map(({ name }) => `${name} startet nicht.`).join(' ')} Ohne die Medien-Engine liest Velmo keine Dateien ein und gibt kein Video aus. Installiere FFmpeg neu, und prüf es dann noch einmal.`,
      jaWort: 'Noch einmal prüfen',
      neinWort: 'Später',
    });
    if (!nochmal) return;
  }
}
