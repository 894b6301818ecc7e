import { gleich } from '../projekt/gleich.ts';
import type { Clip, Projekt, Spur } from '../projekt/typen.ts';
import { spurKuerzel } from './masse.ts';
import { type Zeitachseninhalt, zeitachseMit } from './sequenzen.ts';

/** Tells of each clip whether its track is locked. What lies there stays as it is. */
export function istGesperrt(tracks: readonly Spur[]): (clip: Pick<Clip, 'trackId'>) => boolean {
  const gesperrte = new Set(tracks.filter(({ locked }) => locked).map(({ id }) => id));
  return ({ trackId }) => gesperrte.has(trackId);
}

/** What the user reads when a lock keeps him from something. `zeitachse` names one that isn't open. */
export function sperrText(spur: Pick<Spur, 'kind' | 'index'>, zeitachse?: string): string {
  const wo = zeitachse ? ` in „${zeitachse}"` : '';
  return `Die Spur „${spurKuerzel(spur)}"${wo} ist gesperrt. Öffne erst ihr Schloss.`;
}

/** Why a clip can't be changed; empty when it can. */
export function sperrgrund(tracks: readonly Spur[], clip: Pick<Clip, 'trackId'> | undefined): string {
  const spur = tracks.find(({ id }) => id === clip?.trackId);
  return spur?.locked ? sperrText(spur) : '';
}

/** The first record that a change took out, put in or made another, of those that `gilt` means. */
function geaendert<T extends { id: string }>(
  vorher: readonly T[],
  nachher: readonly T[],
  gilt: (ding: T) => boolean,
): T | undefined {
  if (vorher === nachher) return;
  // Nearly all records stay the same at the same place: a drag asks on every move.
  const alte = vorher.filter((ding, i) => ding !== nachher[i] && gilt(ding));
  const neue = nachher.filter((ding, i) => ding !== vorher[i] && gilt(ding));
  const ohneGleiches = (liste: T[], andere: T[]) => {
    const nachId = new Map(andere.map((ding) => [ding.id, ding]));
    return liste.find((ding) => !gleich(ding, nachId.get(ding.id)));
  };
  return ohneGleiches(alte, neue) ?? ohneGleiches(neue, alte);
}

/** The locked track whose clips, or whose transitions between them, a change would touch. */
function verletzteSpur(vorher: Zeitachseninhalt, nachher: Zeitachseninhalt): Spur | undefined {
  const { tracks, clips, transitions } = vorher;
  if (!tracks.some(({ locked }) => locked)) return;
  const gesperrt = istGesperrt(tracks);
  const fester = (clipId: string) => clips.find((clip) => clip.id === clipId && gesperrt(clip));
  const uebergang = geaendert(transitions, nachher.transitions, ({ aClipId, bClipId }) =>
    Boolean(fester(aClipId) && fester(bClipId)),
  );
  const clip = geaendert(clips, nachher.clips, gesperrt) ?? (uebergang && fester(uebergang.aClipId));
  return tracks.find(({ id }) => id === clip?.trackId);
}

/** Why a change must not be: it touches what lies on a locked track. Null when it respects all locks. */
export function sperreVerletzt(vorher: Projekt, nachher: Projekt): string | null {
  const { sequenzen = [], aktiveSequenz } = vorher;
  const andere = sequenzen.filter(({ id }) => id !== aktiveSequenz);
  for (const { id, name, inhalt } of [
    { id: aktiveSequenz, name: undefined, inhalt: vorher },
    ...andere.map((sequenz) => ({ id: sequenz.id, name: sequenz.name, inhalt: sequenz })),
  ]) {
    const danach = zeitachseMit(nachher, id);
    const spur = danach && verletzteSpur(inhalt, danach);
    if (spur) return sperrText(spur, name);
  }
  return null;
}
