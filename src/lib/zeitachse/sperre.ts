import { gleich } from '../projekt/gleich.ts';
import type { Clip, Projekt, Spur } from '../projekt/typen.ts';
import { type Zeitachseninhalt, zeitachseMit } from './sequenzen.ts';

/** Tells of each clip whether its track is locked. What lies there stays as it is. */
export function istGesperrt(tracks: readonly Spur[]): (clip: Pick<Clip, 'trackId'>) => boolean {
  const gesperrte = new Set(tracks.filter(({ locked }) => locked).map(({ id }) => id));
  return ({ trackId }) => gesperrte.has(trackId);
}

/** What the user reads when a lock keeps him from something. `zeitachse` names one that isn't open. */
export function sperrText({ name }: Pick<Spur, 'name'>, zeitachse?: string): string {
  const wo = zeitachse ? ` in „${zeitachse}"` : '';
  return `Die Spur „${name}"${wo} ist gesperrt. Öffne erst ihr Schloss.`;
}

/** The clips of a track, and the transitions between them. */
function inhalt({ clips, transitions }: Zeitachseninhalt, spurId: string): object[] {
  const darauf = clips.filter(({ trackId }) => trackId === spurId);
  const ids = new Set(darauf.map(({ id }) => id));
  const zwischen = transitions.filter(({ aClipId, bClipId }) => ids.has(aClipId) && ids.has(bClipId));
  return [...darauf, ...zwischen];
}

/** Why a change must not be: it touches what lies on a locked track. Null when it respects all locks. */
export function sperreVerletzt(vorher: Projekt, nachher: Projekt): string | null {
  const { sequenzen = [], aktiveSequenz } = vorher;
  const andere = sequenzen.filter(({ id }) => id !== aktiveSequenz);
  for (const zeitachse of [{ ...vorher, id: aktiveSequenz, name: undefined }, ...andere]) {
    const gesperrte = zeitachse.tracks.filter(({ locked }) => locked);
    if (!gesperrte.length) continue;
    const danach = zeitachseMit(nachher, zeitachse.id);
    if (!danach || (danach.clips === zeitachse.clips && danach.transitions === zeitachse.transitions))
      continue;
    const verletzt = gesperrte.find(({ id }) => !gleich(inhalt(zeitachse, id), inhalt(danach, id)));
    if (verletzt) return sperrText(verletzt, zeitachse.name);
  }
  return null;
}
