import { mitUmgebung } from '../animation/ausschnitt.ts';
import { teilAnEnden } from '../clip/enden.ts';
import { ohneFenster } from '../clip/fenster.ts';
import { fensterBleiben } from '../farbe/fensterbezug.ts';
import { gleich } from '../projekt/gleich.ts';
import type { Clip } from '../projekt/typen.ts';
import { clipEnde } from '../tempo/dauer.ts';
import { LAYOUTS } from './layouts.ts';
import type { Layoutkennung, Rahmenart } from './typen.ts';
import { type Zone, zuschnittZone } from './zone.ts';

export const zonennummer = ({ shortsZone }: Clip) => shortsZone ?? 0;

/** The clips that show the zones of one recording together with a clip, by zone and time; none for a plain clip. */
export function gruppeVon(clips: readonly Clip[], clipId: string): Clip[] {
  const clip = clips.find(({ id }) => id === clipId);
  if (!clip?.shortsGruppe) return clip?.zuschnitt || clip?.platz ? [clip] : [];
  return clips
    .filter(({ shortsGruppe }) => shortsGruppe === clip.shortsGruppe)
    .sort((a, b) => zonennummer(a) - zonennummer(b) || a.start - b.start);
}

/** The clips with these ids, and all that show zones together with one of them. */
export function mitGruppen(clips: readonly Clip[], ids: readonly string[]): Clip[] {
  const gemeint = new Set(ids);
  const gruppen = new Set(clips.flatMap(({ id, shortsGruppe }) => (gemeint.has(id) && shortsGruppe) || []));
  return clips.filter(({ id, shortsGruppe }) => gemeint.has(id) || gruppen.has(shortsGruppe ?? ''));
}

/** What a piece shows and how it sounds, wherever it lies. */
function inhalt(stueck: Clip): Partial<Clip> {
  const { id, trackId, start, in: von, out, ...rest } = ohneFenster(teilAnEnden(stueck, false, false));
  const { zuschnittKf, zuschnittFest } = stueck;
  // How far a steady motion has come is a matter of where the piece lies.
  const animation = rest.animation && mitUmgebung(rest.animation, 0, 0);
  return { ...rest, animation, zuschnittKf, zuschnittFest: zuschnittFest || undefined };
}

const NAHT = 0.001;

/** Whether two pieces are one that was only cut: nothing of its own begins or ends between them. */
const setztFort = (a: Clip, b: Clip): boolean =>
  Math.abs(clipEnde(a) - b.start) < NAHT &&
  Math.abs(a.out - b.in) < NAHT &&
  gleich(a, teilAnEnden(a, true, false)) &&
  gleich(b, teilAnEnden(b, false, true)) &&
  gleich(inhalt(a), inhalt(b));

/** Two pieces that continue each other as the one that they were. */
const verbunden = (a: Clip, { out, fadeOut, bildAus, animation }: Clip): Clip => ({
  ...a,
  out,
  fadeOut,
  ...(bildAus && { bildAus }),
  ...(a.animation && animation && { animation: { ...a.animation, aus: animation.aus } }),
});

/** Whether two clips show at the same moment. */
export const zugleich = (a: Clip, b: Clip): boolean =>
  a.start < clipEnde(b) - NAHT && b.start < clipEnde(a) - NAHT;

/** What each moment of the group shows, and is heard: the lowest zone, or whoever shows while that one doesn't. */
function leitclips(gruppe: readonly Clip[]): Clip[] {
  const leitend: Clip[] = [];
  for (const clip of gruppe.toSorted((a, b) => zonennummer(a) - zonennummer(b) || a.start - b.start))
    if (!leitend.some((da) => zugleich(clip, da))) leitend.push(clip);
  return leitend.sort((a, b) => a.start - b.start);
}

/** The pieces of the recording that a group shows; those that continue each other are one. */
export function gruppeStuecke(gruppe: readonly Clip[]): Clip[] {
  const stuecke: Clip[] = [];
  for (const clip of leitclips(gruppe)) {
    const letztes = stuecke.at(-1);
    if (letztes && setztFort(letztes, clip)) stuecke[stuecke.length - 1] = verbunden(letztes, clip);
    else stuecke.push(clip);
  }
  return stuecke;
}

export const gruppeHatStuecke = (gruppe: readonly Clip[]): boolean => gruppeStuecke(gruppe).length > 1;

/** The recording as it was before it was laid out in zones; each piece with the sound that was heard there. */
export const gruppeAufloesen = (gruppe: readonly Clip[]): Clip[] =>
  gruppeStuecke(gruppe).map((stueck) => {
    const { muted, volume } = gruppe.find((clip) => !clip.muted && zugleich(clip, stueck)) ?? stueck;
    return { ...fensterBleiben(stueck, ohneFenster(stueck)), muted, volume };
  });

/** The one clip that a group was made from; null when it was cut since. */
export function gruppeZusammen(gruppe: readonly Clip[]): Clip | null {
  const [einer, ...weitere] = gruppeAufloesen(gruppe);
  return einer && !weitere.length ? einer : null;
}

/** One clip over all that a group shows; null for an empty one. */
export function gruppeQuelle(gruppe: readonly Clip[]): Clip | null {
  const clips = gruppeAufloesen(gruppe);
  const [erster] = clips;
  return erster
    ? {
        ...erster,
        start: Math.min(...clips.map(({ start }) => start)),
        in: Math.min(...clips.map((clip) => clip.in)),
        out: Math.max(...clips.map(({ out }) => out)),
      }
    : null;
}

/** How a group is laid out, also one that doesn't say. */
export function layoutVonGruppe(gruppe: readonly Clip[]): Layoutkennung {
  if (!gruppe.length) return 'gestapelt';
  const genannt = gruppe.find(({ shortsLayout }) => shortsLayout)?.shortsLayout;
  const bekannt = LAYOUTS.find(({ id }) => id === genannt);
  if (bekannt) return bekannt.id;
  const nummern = new Set(gruppe.map(zonennummer));
  if (nummern.size === 1) return gruppe.length > 1 ? 'wechsel' : 'solo';
  if (nummern.size > 2) return nummern.size > 3 ? 'vier' : 'drei';
  const [a, b] = [0, 1].map((nr) => gruppe.find((clip) => zonennummer(clip) === nr));
  if (a?.platz && b?.platz) {
    if (a.platz.b < 0.9 && Math.abs(a.platz.y - b.platz.y) < 0.02) return 'nebeneinander';
    return a.platz.h > 0.02 && b.platz.h / a.platz.h > 1.7 ? 'bildschirm' : 'gestapelt';
  }
  const [links, rechts] = [a?.zuschnitt, b?.zuschnitt];
  return links && rechts && Math.abs(links.x - rechts.x) > 0.1 && Math.abs(links.y - rechts.y) < 0.1
    ? 'nebeneinander'
    : 'gestapelt';
}

/** The zones that a group shows, read from its crops. */
export function zonenVonGruppe(gruppe: readonly Clip[]): Zone[] {
  const erste = new Map<number, Zone>();
  for (const clip of gruppe) {
    const nr = zonennummer(clip);
    if (clip.zuschnitt && !erste.has(nr))
      erste.set(nr, zuschnittZone(clip.zuschnitt, `z${nr + 1}`, nr ? 'Rechts' : 'Links'));
  }
  return [...erste].sort(([a], [b]) => a - b).map(([, zone]) => zone);
}

export function rahmenArtVonGruppe([erster]: readonly Clip[]): Rahmenart {
  const platz = erster?.platz;
  return platz && platz.y > 0.02 && platz.y + platz.h < 0.99 ? 'mittig' : 'voll';
}
