import type { Arbeit } from '../../lib/arbeit.ts';
import { schichtclips } from '../../lib/bild/filmschichten.ts';
import { bildrate } from '../../lib/export/bildrate.ts';
import { filmabschnitte } from '../../lib/export/filmplan.ts';
import type { Clipbeilage } from '../../lib/export/nutzlast.ts';
import { fehlerworte } from '../../lib/fehlerworte.ts';
import type { Clip } from '../../lib/projekt/typen.ts';
import { effektSchritt } from './effekte.ts';
import { hintergrundSchritt } from './hintergrund.ts';
import { maskenSchritt } from './masken.ts';
import type { Exportauftrag, Vorbereitungsschritt, Zeichenauftrag } from './schritt.ts';
import { titelSchritt } from './titel.ts';

/** All steps in the order in which they run. A subsystem whose pictures the film needs adds its own here. */
const SCHRITTE: readonly Vorbereitungsschritt[] = [
  effektSchritt,
  hintergrundSchritt,
  maskenSchritt,
  titelSchritt,
];

/** The clips of which anything shows in the film. */
function gezeigte({ projekt, output }: Exportauftrag): Clip[] {
  if (output.codec === 'audio') return [];
  const abschnitte = filmabschnitte(projekt, bildrate(output.fps).wert);
  const gefunden = abschnitte.flatMap(({ schichten }) => schichten.flatMap(schichtclips));
  return [...new Set(gefunden)];
}

/** Draws all that FFmpeg can't, by the id of the clip. */
export async function beilagenZeichnen(
  auftrag: Exportauftrag & Pick<Zeichenauftrag, 'velmo' | 'ordner'>,
  { signal, melden }: Arbeit,
): Promise<Record<string, Clipbeilage>> {
  const beilagen: Record<string, Clipbeilage> = {};
  const clips = gezeigte(auftrag);
  for (const { text, fehler, zaehlt = '', betrifft, tun } of SCHRITTE) {
    const ihre = clips.filter((clip) => betrifft(clip, auftrag.projekt));
    for (const [i, clip] of ihre.entries()) {
      const wo = `${text} (${zaehlt}${i + 1} von ${ihre.length})`;
      // One way from 0 to 100 for all clips of a step, or the bar would begin anew with each title.
      const gesamt = (prozent: number) => Math.round((100 * i + prozent) / ihre.length);
      melden({ text: `${wo}…`, prozent: gesamt(0) });
      const sagen = (was: string, prozent: number) =>
        melden({ text: `${wo} — ${was}`, prozent: gesamt(prozent) });
      const frame = (k: number, von: number) => sagen(`Bild ${k} von ${von}`, Math.round((100 * k) / von));
      try {
        const neu = await tun(clip, { ...auftrag, signal, melden: frame, sagen });
        beilagen[clip.id] = { ...beilagen[clip.id], ...neu };
      } catch (cause) {
        signal.throwIfAborted();
        throw new Error(`${fehler}: ${fehlerworte(cause)}`, { cause });
      }
    }
  }
  return beilagen;
}
