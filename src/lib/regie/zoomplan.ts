import { prozentText } from '../anzeige/werte.ts';
import { kurzeZahl } from '../anzeige/zahlen.ts';
import { saetzeBilden } from '../aussagen/saetze.ts';
import type { PlanEintrag, Schnittvorgabe, Zoomstelle } from '../projekt/plantypen.ts';
import type { Clip, Wortzeit } from '../projekt/typen.ts';
import type { Sekunden, Zeitbezug } from '../sekunden.ts';
import { clipDauer } from '../tempo/dauer.ts';
import { zoomKeyframes } from './zoomkurve.ts';

/** Slow zooms where a speaker stresses something: at the sentences after the longest pauses. */

/** A sentence needs so many seconds in the picture to carry a zoom. */
export const SATZ_MINDESTENS = 1;
/** Time between two zooms. */
export const ZOOM_ABSTAND = 1.2;

/**
 * The zooms of a spoken clip. `lage` tells where in the clip a time of the words lies: at another place where something
 * was cut out, while the pauses that count are the spoken ones. `anzahl` takes the place of what the preset wants.
 */
export function zoomStellen<A extends Zeitbezug>(
  woerter: readonly Wortzeit<A>[],
  dauer: number,
  { zoomProMinute, zoomStaerke }: Schnittvorgabe,
  lage: (zeit: Sekunden<A>) => Sekunden<'eintrag'> = (zeit) => Number(zeit),
  anzahl = Math.round((zoomProMinute * dauer) / 60),
): Zoomstelle[] {
  if (zoomProMinute <= 0 || dauer <= 0) return [];
  const saetze = saetzeBilden(woerter).filter(({ von, bis }) => lage(bis) > 0 && lage(von) < dauer);
  const moegliche = saetze
    .map(({ von, bis }, i) => {
      const vorher = saetze[i - 1];
      return {
        von: Math.max(0, lage(von)),
        bis: Math.min(dauer, lage(bis)),
        pauseDavor: Math.max(0, vorher ? von - vorher.bis : lage(von)),
      };
    })
    .filter(({ von, bis }) => bis - von >= SATZ_MINDESTENS)
    .sort((a, b) => b.pauseDavor - a.pauseDavor);
  const stellen: Zoomstelle[] = [];
  for (const { von, bis, pauseDavor } of moegliche) {
    if (stellen.length >= anzahl) break;
    if (stellen.some((da) => von < da.bis + ZOOM_ABSTAND && da.von < bis + ZOOM_ABSTAND)) continue;
    const warum = `Satzanfang mit ${kurzeZahl(pauseDavor)} s Pause davor — der Satz ist herausgehoben gesprochen.`;
    stellen.push({ von, bis, ziel: zoomStaerke, pauseDavor, warum });
  }
  return stellen.sort((a, b) => a.von - b.von);
}

/** A shot without speech moves slowly all along. */
export function zoomStumm(
  dauer: number,
  { zoomProMinute, zoomStaerke, zoomEng }: Schnittvorgabe,
): Zoomstelle[] {
  if (zoomProMinute <= 0 || dauer < 0.6) return [];
  const ziel = zoomStaerke + zoomEng;
  const enger = zoomEng > 0 ? ' — auf Produktaufnahmen enger, dort ist das Detail der Punkt.' : '.';
  const warum = `Stumme Aufnahme: langsame Fahrt über das ganze Bild, ${prozentText(ziel - 1)}${enger}`;
  return [{ von: 0, bis: dauer, ziel, pauseDavor: 0, warum }];
}

/** Of all zooms in a plan those after the longest pauses, as many as the preset allows; a list for each line. */
export function zoomsVerteilen(
  eintraege: readonly Pick<PlanEintrag, 'dauer' | 'zooms'>[],
  { zoomProMinute }: Schnittvorgabe,
): Zoomstelle[][] {
  const gesamt = eintraege.reduce((summe, { dauer }) => summe + dauer, 0);
  const erlaubt = Math.max(0, Math.round((zoomProMinute * gesamt) / 60));
  const gewaehlt = new Set(
    eintraege
      .flatMap(({ zooms }) => zooms)
      .sort((a, b) => b.pauseDavor - a.pauseDavor)
      .slice(0, erlaubt),
  );
  return eintraege.map(({ zooms }) => zooms.filter((zoom) => gewaehlt.has(zoom)));
}

/** Gives a clip its zooms, unless somebody has already moved its size. */
export function zoomAufClip(
  clip: Clip,
  stellen: readonly Zoomstelle<'clip'>[],
  vorgabe: Schnittvorgabe,
): Clip {
  if (!stellen.length || clip.kf?.scale?.length) return clip;
  return { ...clip, kf: { ...clip.kf, scale: zoomKeyframes(stellen, clipDauer(clip), vorgabe) } };
}

/** What was zoomed, and why. */
export function zoomBefund(
  anzahl: number,
  { zoomProMinute, zoomStaerke, zoomDauer, zoomEng }: Schnittvorgabe,
): string {
  if (anzahl > 0) {
    const wieViele = anzahl === 1 ? 'Ein Zoom gesetzt' : `${anzahl} Zooms gesetzt`;
    const tiefe = `${prozentText(zoomStaerke - 1)} tief, ${kurzeZahl(zoomDauer)} s Fahrt`;
    const enger = zoomEng > 0 ? '; auf stummen Aufnahmen enger.' : '.';
    return `${wieViele}, ${tiefe}. An Satzanfängen mit der längsten Pause davor${enger} Es sind normale Keyframes — verschieben oder löschen geht wie immer.`;
  }
  return zoomProMinute <= 0
    ? 'Keine Zooms — diese Art Video kommt ohne aus.'
    : 'Keine Zoomstelle gefunden: Die Sätze sind zu kurz für eine Fahrt.';
}
