import { begrenzt } from '../begrenzt.ts';
import type { VfxGlied } from '../projekt/stile.ts';
import type { Clip, Keyframe, KfKarte } from '../projekt/typen.ts';
import type { Sekunden } from '../sekunden.ts';
import { KF_NAH, KF_SPIEL, wertAus } from './liste.ts';

/** Marks on the timeline stand for a time in several properties at once; at exactly this distance lies another mark. */
const liegtBei = (punkt: Keyframe, zeit: number) => Math.abs(punkt.t - zeit) < KF_NAH - KF_SPIEL;

/** Every list that has points, changed by `aendern`. */
function jeListe(karte: KfKarte, aendern: (liste: Keyframe[], feld: string) => Keyframe[]): KfKarte {
  const neu: KfKarte = {};
  for (const [feld, liste] of Object.entries(karte)) {
    if (liste?.length) neu[feld] = aendern(liste, feld);
  }
  return neu;
}

/** Whether a clip comes in at its beginning and goes out at its end, however long it is. */
export const hatAusgang = ({ kf = {} }: Pick<Clip, 'kf'>): boolean =>
  Object.values(kf).some((liste) => liste?.some(({ amEnde }) => amEnde));

/** The keyframes of such a clip when that gets another length. An exit that a cut has left behind its end stays there. */
export const ausgangVerschieben = (karte: KfKarte, alteDauer: number, neueDauer: number): KfKarte =>
  jeListe(karte, (liste) =>
    liste
      .map((punkt) =>
        punkt.amEnde && punkt.t < alteDauer + KF_NAH
          ? { ...punkt, t: punkt.t + neueDauer - alteDauer }
          : punkt,
      )
      .sort((a, b) => a.t - b.t),
  );

/** The values at a time of all that moved with one map and no longer does with another: it stays as it was seen. */
const stehengeblieben = (
  vorher: KfKarte | undefined,
  nachher: KfKarte | undefined,
  zeit: Sekunden<'clip'>,
): Record<string, number> =>
  Object.fromEntries(
    Object.entries(vorher ?? {}).flatMap(([feld, liste]) =>
      liste?.length && !nachher?.[feld]?.length ? [[feld, wertAus(liste, zeit)]] : [],
    ),
  );

/** All maps of keyframes in a clip: its own, and those of its effects. */
export const kfKarten = ({ kf, vfx = [] }: Pick<Clip, 'kf' | 'vfx'>): KfKarte[] =>
  [kf, ...vfx.map((glied) => glied.kf)].filter((karte) => karte !== undefined);

/** What to write into a clip that gets other keyframes of its own; `zeit` is where it is looked at. */
export const kfFelder = (
  { kf }: Pick<Clip, 'kf'>,
  neu: KfKarte | undefined,
  zeit: Sekunden<'clip'>,
): Partial<Clip> => ({ ...stehengeblieben(kf, neu, zeit), kf: kfBereinigen(neu) });

/** An effect with other keyframes. */
export function gliedMitKf(glied: VfxGlied, neu: KfKarte | undefined, zeit: Sekunden<'clip'>): VfxGlied {
  const { kf, ...rest } = glied;
  const karte = kfBereinigen(neu);
  const werte = { ...rest.werte, ...stehengeblieben(kf, karte, zeit) };
  return { ...rest, werte, ...(karte && { kf: karte }) };
}

/** What to write into a clip to change all of them. */
export const kfKartenAendern = (
  clip: Pick<Clip, 'kf' | 'vfx'>,
  zeit: Sekunden<'clip'>,
  aendern: (karte: KfKarte | undefined) => KfKarte | undefined,
): Partial<Clip> => ({
  ...(clip.kf && kfFelder(clip, aendern(clip.kf), zeit)),
  ...(clip.vfx && { vfx: clip.vfx.map((glied) => gliedMitKf(glied, aendern(glied.kf), zeit)) }),
});

/** The map without its empty lists, or nothing when no list is left. */
export function kfBereinigen(karte: KfKarte | undefined): KfKarte | undefined {
  const voll = jeListe(karte ?? {}, (liste) => liste);
  return Object.keys(voll).length ? voll : undefined;
}

/** The map without the keyframes at a time, in the given properties or in all of them. */
export function kfEntferneBei(
  karte: KfKarte | undefined,
  felder: readonly string[] | null,
  zeit: Sekunden<'clip'>,
): KfKarte | undefined {
  if (!karte) return karte;
  return kfBereinigen(
    jeListe(karte, (liste, feld) =>
      felder && !felder.includes(feld) ? liste : liste.filter((punkt) => !liegtBei(punkt, zeit)),
    ),
  );
}

/** Moves the keyframes at a time to another one, in the given properties or in all of them. */
export function kfVerschiebe(
  karte: KfKarte | undefined,
  felder: readonly string[] | null,
  von: Sekunden<'clip'>,
  nach: Sekunden<'clip'>,
  clipDauer: number,
): KfKarte | undefined {
  if (!karte) return karte;
  const ziel = begrenzt(nach, 0, clipDauer);
  return jeListe(karte, (liste, feld) => {
    const bewegt = liste.find((punkt) => liegtBei(punkt, von));
    if (!bewegt || (felder && !felder.includes(feld))) return liste;
    const bleibend = liste.filter((punkt) => !liegtBei(punkt, von) && !liegtBei(punkt, ziel));
    return [...bleibend, { ...bewegt, t: ziel }].sort((a, b) => a.t - b.t);
  });
}
