import { gleich } from '../projekt/gleich.ts';
import type { Clip } from '../projekt/typen.ts';
import { clipEnde } from '../tempo/dauer.ts';

const zonennummer = ({ shortsZone }: Clip) => shortsZone ?? 0;

/** The clips that show the zones of one recording together with a clip, by zone and time; none for a plain clip. */
export function gruppeVon(clips: readonly Clip[], clipId: string): Clip[] {
  const clip = clips.find(({ id }) => id === clipId);
  if (!clip?.shortsGruppe) return clip?.zuschnitt || clip?.platz ? [clip] : [];
  return clips
    .filter(({ shortsGruppe }) => shortsGruppe === clip.shortsGruppe)
    .sort((a, b) => zonennummer(a) - zonennummer(b) || a.start - b.start);
}

/** Fields in which two pieces must agree to be one again. */
const VERBINDEND = ['farbKf', 'grade', 'gradeKnoten', 'zuschnittKf', 'kf', 'tempoKurve', 'speed'] as const;
const NAHT = 0.001;

function setztFort(a: Clip, b: Clip): boolean {
  return (
    Math.abs(clipEnde(a) - b.start) < NAHT &&
    Math.abs(a.out - b.in) < NAHT &&
    Boolean(a.zuschnittFest) === Boolean(b.zuschnittFest) &&
    VERBINDEND.every((feld) => gleich(a[feld], b[feld]))
  );
}

/** The recording as it was before it was laid out in zones, with the sound that was heard. */
export function gruppeAufloesen(gruppe: readonly Clip[]): Clip[] {
  const unterste = Math.min(...gruppe.map(zonennummer));
  const stuecke: Clip[] = [];
  for (const clip of gruppe
    .filter((einer) => zonennummer(einer) === unterste)
    .toSorted((a, b) => a.start - b.start)) {
    const letztes = stuecke.at(-1);
    if (letztes && setztFort(letztes, clip)) stuecke[stuecke.length - 1] = { ...letztes, out: clip.out };
    else stuecke.push(clip);
  }
  const laut = gruppe.find(({ muted }) => !muted);
  return stuecke.map((stueck) => {
    const {
      zuschnitt,
      zuschnittKf,
      zuschnittFest,
      platz,
      teiltMit,
      shortsGruppe,
      shortsZone,
      shortsLayout,
      shortsStueck,
      ...clip
    } = stueck;
    return { ...clip, muted: (laut ?? stueck).muted, volume: (laut ?? stueck).volume };
  });
}
