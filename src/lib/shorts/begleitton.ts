import { clipStueck } from '../clip/stuecke.ts';
import { tonKopie } from '../clip/ton.ts';
import type { Clip, Projekt } from '../projekt/typen.ts';
import type { Sekunden } from '../sekunden.ts';
import { clipEnde, KLEINSTE_DAUER } from '../tempo/dauer.ts';
import { gleichesTempo, quelleZuClipZeit, quellZeitBei } from '../tempo/zeiten.ts';
import { istHoerbar } from '../ton/stumm.ts';
import { begleitungSuche } from '../zeitachse/begleitung.ts';
import type { Spanne } from '../zeitachse/platzierung.ts';
import { gruppeStuecke, zugleich } from './gruppe.ts';

/** The sound of a recording that lies on other tracks: split off, or that of a recorder which ran along. */

/** A recording on the timeline: its clip, or those that show it in zones. */
export interface Aufnahme {
  clip: Clip;
  gruppe: readonly Clip[];
}

/** The pieces of a recording that the timeline has, each where it plays. */
const stuecke = ({ clip, gruppe }: Aufnahme): readonly Clip[] =>
  gruppe.length ? gruppeStuecke(gruppe) : [clip];

/** The clips beside a recording whose sound belongs to it, as they lie. */
export function begleittoene(projekt: Projekt, { clip, gruppe }: Aufnahme): Clip[] {
  const gezeigte = stuecke({ clip, gruppe });
  const eigene = new Set([clip, ...gruppe].map(({ id }) => id));
  const hoerbar = istHoerbar(projekt);
  const begleitung = begleitungSuche(projekt, gezeigte);
  const tonspuren = new Set(projekt.tracks.filter(({ kind }) => kind === 'audio').map(({ id }) => id));
  // A second camera is only heard in the place of one that isn't.
  const schweigt = ![clip, ...gruppe].some(hoerbar);
  return projekt.clips.filter(
    (einer) =>
      !eigene.has(einer.id) &&
      hoerbar(einer) &&
      (schweigt || tonspuren.has(einer.trackId)) &&
      gezeigte.some((stueck) => zugleich(stueck, einer)) &&
      begleitung(einer) === 'geschnitten',
  );
}

/** What is heard of some clips in a stretch of the film, once that begins at another time. */
export function toeneIn(
  toene: readonly Clip[],
  { start, ende }: Spanne,
  beginn: Sekunden<'film'> = start,
): Clip[] {
  return toene.flatMap((ton) => {
    const [von, bis] = [Math.max(ton.start, start), Math.min(clipEnde(ton), ende)];
    if (bis - von < KLEINSTE_DAUER) return [];
    const teil = tonKopie(clipStueck(ton, von - ton.start, bis - ton.start));
    return { ...teil, start: von - start + beginn };
  });
}

/** The same for an excerpt of a recording, which may have been cut since. */
export const toeneZum = (ausschnitt: Clip, aufnahme: Aufnahme, toene: readonly Clip[]): Clip[] =>
  stuecke(aufnahme).flatMap((stueck) => {
    const [von, bis] = [Math.max(stueck.in, ausschnitt.in), Math.min(stueck.out, ausschnitt.out)];
    if (bis <= von) return [];
    const imFilm = (quelle: Sekunden<'datei'>) => stueck.start + quelleZuClipZeit(stueck, quelle);
    const beginn = ausschnitt.start + quelleZuClipZeit(ausschnitt, von);
    return toeneIn(toene, { start: imFilm(von), ende: imFilm(bis) }, beginn);
  });

/** The file in which one hears what is said in a recording. */
export interface Hoerdatei {
  assetId: string;
  /** Seconds by which its times are later than those of the recording. */
  versatz: number;
}

/** The recording's own file; that of a recorder when it has no sound. */
export function hoerdatei(
  { assets }: Pick<Projekt, 'assets'>,
  aufnahme: Aufnahme,
  toene: readonly Clip[],
): Hoerdatei {
  const eigene = { assetId: aufnahme.clip.assetId!, versatz: 0 };
  if (assets[eigene.assetId]?.hasAudio) return eigene;
  const [erstes] = stuecke(aufnahme) as [Clip];
  const [beginn, ende] = [erstes.start, clipEnde(erstes)];
  const gemeinsam = (ton: Clip) => Math.min(clipEnde(ton), ende) - Math.max(ton.start, beginn);
  const [laengster] = toene
    .filter((ton) => gleichesTempo(ton, erstes))
    .sort((a, b) => gemeinsam(b) - gemeinsam(a));
  if (!laengster) return eigene;
  const zeit = Math.max(laengster.start, beginn);
  const quelle = (clip: Clip) => quellZeitBei(clip, zeit - clip.start);
  return { assetId: laengster.assetId!, versatz: quelle(laengster) - quelle(erstes) };
}
