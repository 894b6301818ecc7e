import type { Bewegungsraster, Folgespur, Zonenbewegung } from '../../../src/lib/medien/typen.ts';
import type { Rechteck } from '../../../src/lib/projekt/typen.ts';
import { BEWEGUNG_FPS, KARTE_FPS, RASTER } from './abtastung.ts';
import { mittlereBewegung, spurenProjizieren, zonenbewegung } from './auswertung.ts';
import { bewegungBilder } from './bilder.ts';

/** Where in the picture most happens over the whole range. */
export async function bewegungsKarte(
  datei: string,
  von: number,
  bis: number,
  breite: number = RASTER.gb,
  hoehe: number = RASTER.gh,
  wunsch: number = KARTE_FPS,
): Promise<Bewegungsraster> {
  const { bilder, gb, gh } = await bewegungBilder(datei, von, bis, breite, hoehe, wunsch);
  return { gb, gh, bilder: bilder.length, karte: mittlereBewegung(bilder, gb, gh) };
}

/** Where the motion's centre lies in each field, step by step. A field's `x` and `y` are its top left corner. */
export async function folgenSpur(
  datei: string,
  von: number,
  bis: number,
  felder: readonly Rechteck[],
  wunsch: number = BEWEGUNG_FPS,
  breite: number = RASTER.gb,
  hoehe: number = RASTER.gh,
): Promise<Folgespur> {
  const { bilder, gb, gh, fps } = await bewegungBilder(datei, von, bis, breite, hoehe, wunsch);
  // The rate actually taken: with the wished one the track of a long range would run ahead.
  return { schritt: 1 / fps, bilder: bilder.length, spuren: spurenProjizieren(bilder, felder, gb, gh, fps) };
}

/** How much moves in each zone, step by step. A zone's `x` and `y` are its centre. */
export async function bewegungJeZone(
  datei: string,
  von: number,
  bis: number,
  zonen: readonly Rechteck[],
  wunsch: number = BEWEGUNG_FPS,
): Promise<Zonenbewegung> {
  const { bilder, gb, gh, fps } = await bewegungBilder(datei, von, bis, RASTER.gb, RASTER.gh, wunsch);
  return {
    schritt: 1 / fps,
    bilder: bilder.length,
    werte: zonen.map((zone) => zonenbewegung(bilder, zone, gb, gh)),
  };
}
