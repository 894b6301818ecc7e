import type { Sekunden } from '../sekunden.ts';
import type { Behaltstueck, Pausenfund } from './typen.ts';
import { aufMillisekunden } from './zeit.ts';

/** Air left before and after what is spoken, in seconds, so that a cut doesn't sound clipped. */
export const LUFT = 0.12;
/** Shortest stretch worth keeping, in seconds. */
export const KLEINSTES_STUECK = 0.25;

/** The stretches of a clip that stay when its pauses go. A pause without an end runs to the clip's. */
export function stueckeAusStille(
  pausen: readonly Pausenfund[],
  von: Sekunden<'datei'>,
  bis: Sekunden<'datei'>,
  luft: number = LUFT,
  minStueck: number = KLEINSTES_STUECK,
): Behaltstueck[] {
  const luecken = pausen
    .map((pause) => ({ start: pause.start, ende: pause.ende ?? bis }))
    .filter((pause) => pause.ende > von && pause.start < bis)
    // Rounded before they are compared, or a pause as short as its air would still cut the clip in two.
    .map((pause) => ({
      start: Math.max(von, aufMillisekunden(pause.start + luft)),
      ende: Math.min(bis, aufMillisekunden(pause.ende - luft)),
    }))
    .filter((luecke) => luecke.ende > luecke.start)
    .sort((a, b) => a.start - b.start);

  const stuecke: Behaltstueck[] = [];
  let zeiger = von;
  for (const luecke of [...luecken, { start: bis, ende: bis }]) {
    if (luecke.start - zeiger >= minStueck) {
      stuecke.push({ von: aufMillisekunden(zeiger), bis: aufMillisekunden(luecke.start) });
    }
    zeiger = Math.max(zeiger, luecke.ende);
  }
  return stuecke;
}

/** Room that a cut takes on both sides of what it removes. */
const SCHNITTRAND = 0.02;

/** Ranges without what is cut out of them; a rest shorter than `kuerzester` goes too. */
export function bereicheOhne(
  bereiche: readonly Behaltstueck[],
  schnitte: readonly Behaltstueck[],
  kuerzester = 0.12,
): Behaltstueck[] {
  let rest = [...bereiche];
  for (const schnitt of schnitte) {
    const [von, bis] = [schnitt.von - SCHNITTRAND, schnitt.bis + SCHNITTRAND];
    rest = rest.flatMap((bereich) => {
      if (bis <= bereich.von || von >= bereich.bis) return [bereich];
      const teile = [
        { von: bereich.von, bis: aufMillisekunden(von) },
        { von: aufMillisekunden(bis), bis: bereich.bis },
      ];
      return teile.filter((teil) => aufMillisekunden(teil.bis - teil.von) >= kuerzester);
    });
  }
  return rest;
}

/** How much longer than its air a rest may be that holds nothing: fillers are heard a little late. */
const LUFT_SPIEL = 0.06;

/**
 * The stretches of a range that stay when its pauses go, which have left their air already, and the spots that say
 * nothing. The air between a pause and such a spot goes with them: nothing but silence would flash up there.
 */
export function stueckeOhnePausen(
  { von, bis }: Behaltstueck,
  pausen: readonly Pausenfund[],
  fuell: readonly Behaltstueck[],
  luft: number,
): Behaltstueck[] {
  const stuecke = stueckeAusStille(pausen, von, bis, 0);
  const nachPause = new Set(stuecke.map((stueck) => stueck.von).filter((zeit) => zeit > von));
  const vorPause = new Set(stuecke.map((stueck) => stueck.bis).filter((zeit) => zeit < bis));
  return bereicheOhne(stuecke, fuell).filter(
    (rest) =>
      stuecke.includes(rest) ||
      rest.bis - rest.von > luft + LUFT_SPIEL ||
      !(nachPause.has(rest.von) || vorPause.has(rest.bis)),
  );
}
