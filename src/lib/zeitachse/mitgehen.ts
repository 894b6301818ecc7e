import { KEINE_ANIMATION } from '../animation/standard.ts';
import { clipzeitAendern } from '../clip/clipzeit.ts';
import { mitTempo } from '../clip/patchen.ts';
import { clipAusschnitt } from '../clip/schneiden.ts';
import { clipStuecke, SCHNITT_RAND } from '../clip/stuecke.ts';
import { type Clipkante, kantenzeit, trimmen } from '../clip/trimmen.ts';
import { felderSetzen } from '../projekt/felder.ts';
import type { Clip, Medium } from '../projekt/typen.ts';
import { clipDauer, clipEnde } from '../tempo/dauer.ts';
import { tempoKurveAusschnitt } from '../tempo/kurve.ts';
import { hatTempoKurve, quelleZuClipZeit, quellPosition, quellZeitBei } from '../tempo/zeiten.ts';
import type { Begleitung } from './begleitung.ts';
import type { Filmwechsel } from './filmwechsel.ts';
import { anzahlVor, BERUEHRUNG, type Spanne } from './platzierung.ts';
import {
  clipSpanne,
  hinterKante,
  spanneOhne,
  type Tempowechsel,
  type Zeitkarte,
  type Zuwachs,
} from './zeitkarte.ts';

/** Seconds that are left of a title or picture when it is still worth a look. */
const SEHBAR = 0.2;

/** Whether one of some stretches, which are in order, reaches into a clip. */
export function trifft(spannen: readonly Spanne[], clip: Clip): boolean {
  const letzte = spannen[anzahlVor(spannen, clipEnde(clip) - BERUEHRUNG) - 1];
  return letzte !== undefined && letzte.ende > clip.start + BERUEHRUNG;
}

/** Whether a clip plays beside the one that gets longer at its edge. */
export function anKante(zuwachs: Omit<Zuwachs, 'dauer'>, clip: Clip): boolean {
  const innen = hinterKante(zuwachs);
  return clip.start < innen && clipEnde(clip) > innen;
}

/** A clip where its beginning is now. */
export function versetzt(clip: Clip, karte: Zeitkarte, { start: anfang }: Clip = clip): Clip {
  const start = karte(anfang);
  return start === clip.start ? clip : { ...clip, start };
}

/** The beginning of a clip, which keeps its paths: its edge can be pulled out again. */
const gekuerzt = (clip: Clip, dauer: number): Clip =>
  dauer < clipDauer(clip) ? clipAusschnitt(clip, 0, dauer, Number.POSITIVE_INFINITY) : clip;

/** A clip that plays more of its file at an edge, as far as that goes. What it played before comes later then at the left one. */
export const verlaengert = (
  clip: Clip,
  medium: Medium | undefined,
  kante: Clipkante,
  sekunden: number,
): Clip =>
  kante === 'right'
    ? trimmen(clip, medium, kante, sekunden)
    : trimmen({ ...clip, start: clip.start + sekunden }, medium, kante, -sekunden);

/** The pieces of a clip where they lie by now: its steady motion goes on from one to the next, whatever is gone between them. */
export function imSchwung(stuecke: readonly Clip[]): readonly Clip[] {
  const [erstes] = stuecke;
  if (stuecke.length < 2 || !erstes?.animation) return stuecke;
  const anfang = (erstes.animation.vorher ?? 0) - erstes.start;
  return stuecke.map((stueck) =>
    stueck !== erstes && stueck.animation?.vorher && stueck.animation.ein === KEINE_ANIMATION
      ? { ...stueck, animation: { ...stueck.animation, vorher: anfang + stueck.start } }
      : stueck,
  );
}

/** A piece of a recording that ran beside a clip and still does in that one's new tempo. */
function imTempo(
  stueck: Clip,
  { vorher, nachher }: Tempowechsel,
  dauer: number,
  medium: Medium | undefined,
): Clip {
  const stelle = (zeit: number) => quellPosition(nachher, quellZeitBei(vorher, zeit - vorher.start));
  const mal = hatTempoKurve(vorher) ? 1 : (stueck.speed || 1) / (vorher.speed || 1);
  const neu = { ...stueck };
  felderSetzen(
    neu,
    mitTempo(stueck, {
      speed: (nachher.speed || 1) * mal,
      tempoKurve: hatTempoKurve(nachher)
        ? tempoKurveAusschnitt(nachher.tempoKurve, stelle(stueck.start), stelle(clipEnde(stueck))).map(
            ([position, tempo]) => [position, tempo * mal],
          )
        : undefined,
    }),
  );
  // The clip may have taken a bit more or less of its file to end with a frame.
  const out = neu.in + ((neu.out - neu.in) * dauer) / quelleZuClipZeit(neu, neu.out);
  return { ...neu, out: Math.min(out, medium?.duration || out) };
}

/** What becomes of a clip during which the time of the film changes. */
export const MITGEHEN: Record<
  Begleitung,
  (clip: Clip, karte: Zeitkarte, wechsel: Filmwechsel, medium?: Medium) => Clip[]
> = {
  laeuftWeiter: (clip, karte) => [versetzt(clip, karte)],

  ganz(clip, karte, { zuwachs }, medium) {
    const start = karte(clip.start);
    const dauer = karte(clipEnde(clip)) - start;
    // What somebody has said doesn't take longer because the film goes on after it.
    if (Math.abs(dauer - clipDauer(clip)) < 0.001 || (zuwachs && clip.istUntertitel))
      return [versetzt(clip, karte)];
    if (dauer < SEHBAR) return [];
    if (clip.type === 'media') {
      const dazu = dauer - clipDauer(clip);
      const neu = dazu > 0 ? trimmen(clip, medium, 'right', dazu) : gekuerzt(clip, dauer);
      return [{ ...neu, start }];
    }
    const neu = clipzeitAendern(clip, (t) => karte(clip.start + t) - start);
    return [{ ...neu, start, out: clip.in + dauer * (clip.speed || 1) }];
  },

  geschnitten(clip, karte, { luecken, tempowechsel, zuwachs }, medium) {
    const kanten = [
      ...tempowechsel.flatMap(({ vorher }) => [vorher.start, clipEnde(vorher)]),
      ...(zuwachs ? [kantenzeit(zuwachs.clip, zuwachs.kante)] : []),
    ].map((zeit) => ({ start: zeit, ende: zeit }));
    const teile = spanneOhne(clipSpanne(clip), luecken).flatMap((teil) => spanneOhne(teil, kanten));
    const quelle = (zeit: number) => quellZeitBei(clip, zeit - clip.start);
    const bereiche = teile.map(({ start, ende }) => ({ von: quelle(start), bis: quelle(ende) }));
    return clipStuecke(clip, bereiche).flatMap((stueck, i) => {
      const start = karte(stueck.start);
      const dauer = karte(clipEnde(stueck)) - start;
      if (dauer <= SCHNITT_RAND) return [];
      const wechsel = tempowechsel.find(({ vorher }) => trifft([clipSpanne(vorher)], stueck));
      const dazu = zuwachs ? dauer - clipDauer(stueck) : 0;
      const neu = wechsel
        ? // A piece of a few frames counts as longer than it plays.
          imTempo(stueck, wechsel, karte(stueck.start + quelleZuClipZeit(stueck, stueck.out)) - start, medium)
        : dazu > 0
          ? verlaengert(stueck, medium, zuwachs!.kante, dazu)
          : gekuerzt(stueck, dauer);
      return { ...neu, id: i ? stueck.id : clip.id, start: neu.start + start - stueck.start };
    });
  },
};
