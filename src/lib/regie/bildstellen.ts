import type { Zeitraum } from '../projekt/plantypen.ts';
import type { Sekunden } from '../sekunden.ts';

/** Which pictures of a recording are worth showing to the picture model. */

export const BILDSTELLEN_HOECHSTENS = 6;
/** Seconds of material for each picture. */
const SEK_JE_BILD = 8;
const BILDER_JE_SZENE = 3;
const BILD_MIN_ABSTAND = 0.4;
/** Pictures keep away from cuts, by a part of the scene and at most so much. */
const SZENEN_RAND_ANTEIL = 0.18;
const SZENEN_RAND_MAX = 0.5;
const SCHNITTRAND = 0.05;

export interface Bildstellenplan {
  /** Each with the number of its scene from 1; 0 where no scenes are known. */
  stellen: { zeit: Sekunden<'datei'>; szene: number }[];
  szenenGenutzt: boolean;
  szenen: number;
  /** Scenes that nobody looks at, and their length. */
  ausgelassen: number;
  ausgelassenSek: number;
  grund: string;
}

/** Shorter recordings aren't worth the search for their cuts. */
export const langGenug = (dauer: number): boolean => dauer >= 3;

const tausendstel = (zahl: number) => Math.round(zahl * 1000) / 1000;
const stelle = (zeit: number, szene: number) => ({ zeit: Math.max(0.05, tausendstel(zeit)), szene });

interface Szene extends Zeitraum<'datei'> {
  nr: number;
  laenge: number;
  bilder: number;
}

/** Gives each scene a picture, the longest first, and what is left over to the long ones. */
function verteilen(szenen: Szene[], vorrat: number): Szene[] {
  const angesehen = szenen.toSorted((a, b) => b.laenge - a.laenge).slice(0, vorrat);
  let uebrig = vorrat - angesehen.length;
  for (const szene of angesehen) {
    const gewuenscht = Math.min(BILDER_JE_SZENE, Math.max(1, Math.round(szene.laenge / SEK_JE_BILD)));
    const mehr = Math.min(gewuenscht - 1, uebrig);
    szene.bilder = 1 + mehr;
    uebrig -= mehr;
  }
  return angesehen.sort((a, b) => a.nr - b.nr);
}

const mitte = ({ von, bis }: Zeitraum<'datei'>) => (von + bis) / 2;

/** The times of a scene's pictures: its middle, or evenly from edge to edge. */
function zeitenIn({ von, bis, laenge, bilder }: Szene): number[] {
  if (bilder === 1) return [mitte({ von, bis })];
  const rand = Math.min(SZENEN_RAND_MAX, Math.max(0.01, laenge) * SZENEN_RAND_ANTEIL);
  const schritt = (laenge - 2 * rand) / (bilder - 1);
  return Array.from({ length: bilder }, (_, i) => von + rand + i * schritt);
}

export function bildStellenPlanen({
  von = 0,
  bis,
  dauer = 0,
  szenen: schnittzeiten = [],
  hoechstens = BILDSTELLEN_HOECHSTENS,
}: {
  von?: number;
  bis?: number | undefined;
  dauer?: number;
  szenen?: readonly number[];
  hoechstens?: number;
}): Bildstellenplan {
  const anfang = Math.max(0, von);
  const ende = bis !== undefined && bis > anfang ? bis : anfang + Math.max(0, dauer);
  const laenge = ende - anfang;
  const vorrat = Math.max(1, Math.floor(hoechstens));
  const ohneSzenen = { szenenGenutzt: false, szenen: 0, ausgelassen: 0, ausgelassenSek: 0 };
  if (!laenge)
    return {
      ...ohneSzenen,
      stellen: [stelle(anfang, 0)],
      grund: 'Keine Länge bekannt — ein Bild vom Anfang.',
    };

  const schnitte: number[] = [];
  for (const zeit of schnittzeiten.toSorted((a, b) => a - b))
    if (
      zeit > anfang + SCHNITTRAND &&
      zeit < ende - SCHNITTRAND &&
      zeit - (schnitte.at(-1) ?? Number.NEGATIVE_INFINITY) >= SCHNITTRAND
    )
      schnitte.push(zeit);
  if (!schnitte.length) {
    const n = Math.min(vorrat, Math.max(1, Math.ceil(laenge / SEK_JE_BILD)));
    const was = schnittzeiten.length ? 'Eine durchgehende Einstellung' : 'Keine Szenen gemessen';
    return {
      ...ohneSzenen,
      stellen: Array.from({ length: n }, (_, i) => stelle(anfang + (laenge * (i + 0.5)) / n, 0)),
      grund: `${was} — ${n} Bild(er) gleichmäßig verteilt.`,
    };
  }

  const grenzen = [anfang, ...schnitte, ende];
  const szenen = grenzen.slice(1).map((grenze, i): Szene => {
    const beginn = grenzen[i]!;
    return { nr: i + 1, von: beginn, bis: grenze, laenge: grenze - beginn, bilder: 0 };
  });
  const angesehen = verteilen(szenen, vorrat);
  const stellen: Bildstellenplan['stellen'] = [];
  for (const szene of angesehen) {
    const neue: Bildstellenplan['stellen'] = [];
    for (const zeit of zeitenIn(szene))
      if (zeit - ((neue.at(-1) ?? stellen.at(-1))?.zeit ?? Number.NEGATIVE_INFINITY) >= BILD_MIN_ABSTAND)
        neue.push(stelle(zeit, szene.nr));
    stellen.push(...(neue.length ? neue : [stelle(mitte(szene), szene.nr)]));
  }
  const rest = szenen.filter(({ bilder }) => !bilder);
  const ausgelassenSek = rest.reduce((summe, szene) => summe + szene.laenge, 0);
  return {
    stellen: stellen.sort((a, b) => a.zeit - b.zeit),
    szenenGenutzt: true,
    szenen: szenen.length,
    ausgelassen: rest.length,
    ausgelassenSek: tausendstel(ausgelassenSek),
    grund: rest.length
      ? `${szenen.length} Szenen, ${stellen.length} Bilder — ${rest.length} kurze Szene(n) (${ausgelassenSek.toFixed(1)} s) wurden nicht angesehen.`
      : `${szenen.length} Szene(n), ${stellen.length} Bild(er) — jede Szene ist dabei.`,
  };
}
