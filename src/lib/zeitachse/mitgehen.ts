import { clipzeitAendern } from '../clip/clipzeit.ts';
import { mitTempo } from '../clip/patchen.ts';
import { clipAusschnitt } from '../clip/schneiden.ts';
import { clipStuecke, SCHNITT_RAND } from '../clip/stuecke.ts';
import { felderSetzen } from '../projekt/felder.ts';
import type { Clip } from '../projekt/typen.ts';
import { clipDauer, clipEnde } from '../tempo/dauer.ts';
import { tempoKurveAusschnitt } from '../tempo/kurve.ts';
import { hatTempoKurve, quellPosition, quellZeitBei } from '../tempo/zeiten.ts';
import type { Begleitung } from './begleitung.ts';
import type { Filmwechsel } from './filmwechsel.ts';
import { anzahlVor, BERUEHRUNG, type Spanne } from './platzierung.ts';
import { clipSpanne, spanneOhne, type Tempowechsel, type Zeitkarte } from './zeitkarte.ts';

/** Seconds that are left of a title or picture when it is still worth a look. */
const SEHBAR = 0.2;

/** Whether one of some stretches, which are in order, reaches into a clip. */
export function trifft(spannen: readonly Spanne[], clip: Clip): boolean {
  const letzte = spannen[anzahlVor(spannen, clipEnde(clip) - BERUEHRUNG) - 1];
  return letzte !== undefined && letzte.ende > clip.start + BERUEHRUNG;
}

/** A clip where its beginning is now. */
export function versetzt(clip: Clip, karte: Zeitkarte): Clip {
  const start = karte(clip.start);
  return start === clip.start ? clip : { ...clip, start };
}

/** The beginning of a clip, which keeps its paths: its edge can be pulled out again. */
const gekuerzt = (clip: Clip, dauer: number): Clip =>
  dauer < clipDauer(clip) ? clipAusschnitt(clip, 0, dauer, Number.POSITIVE_INFINITY) : clip;

/** A piece of a recording that ran beside a clip and still does in that one's new tempo. */
function imTempo(stueck: Clip, { vorher, nachher }: Tempowechsel, dauer: number): Clip {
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
  return { ...neu, out: neu.in + ((neu.out - neu.in) * dauer) / clipDauer(neu) };
}

/** What becomes of a clip during which the time of the film changes. */
export const MITGEHEN: Record<Begleitung, (clip: Clip, karte: Zeitkarte, wechsel: Filmwechsel) => Clip[]> = {
  laeuftWeiter: (clip, karte) => [versetzt(clip, karte)],

  ganz(clip, karte) {
    const start = karte(clip.start);
    const dauer = karte(clipEnde(clip)) - start;
    if (Math.abs(dauer - clipDauer(clip)) < 0.001) return [versetzt(clip, karte)];
    if (dauer < SEHBAR) return [];
    if (clip.type === 'media') return [{ ...gekuerzt(clip, dauer), start }];
    const neu = clipzeitAendern(clip, (t) => karte(clip.start + t) - start);
    return [{ ...neu, start, out: clip.in + dauer * (clip.speed || 1) }];
  },

  geschnitten(clip, karte, { luecken, tempowechsel }) {
    const kanten = tempowechsel.flatMap(({ vorher }) =>
      [vorher.start, clipEnde(vorher)].map((zeit) => ({ start: zeit, ende: zeit })),
    );
    const teile = spanneOhne(clipSpanne(clip), luecken).flatMap((teil) => spanneOhne(teil, kanten));
    const quelle = (zeit: number) => quellZeitBei(clip, zeit - clip.start);
    const bereiche = teile.map(({ start, ende }) => ({ von: quelle(start), bis: quelle(ende) }));
    return clipStuecke(clip, bereiche).flatMap((stueck, i) => {
      const start = karte(stueck.start);
      const dauer = karte(clipEnde(stueck)) - start;
      if (dauer <= SCHNITT_RAND) return [];
      const wechsel = tempowechsel.find(({ vorher }) => trifft([clipSpanne(vorher)], stueck));
      const neu = wechsel ? imTempo(stueck, wechsel, dauer) : gekuerzt(stueck, dauer);
      return { ...neu, id: i ? stueck.id : clip.id, start };
    });
  },
};
