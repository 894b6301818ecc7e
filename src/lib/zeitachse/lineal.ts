/** Least room between two labels of the ruler, in pixels. */
const STRICHABSTAND = 100;

const BILDSCHRITTE = [1, 2, 5, 10, 15, 20, 25, 30];
const SEKUNDENSCHRITTE = [0.5, 1, 2, 5, 10, 15, 30, 60, 120, 300, 600];
const GROESSTER_SCHRITT = 900;

/** Room that a label takes; films of many hours get steps of as many hours as they need. */
const STRICHBREITE = 80;

/** Seconds between two labels of the ruler. With a frame rate they fall on whole frames. */
export function rasterSchritt(zoom: number, fps: number): number {
  const schritte =
    fps > 0
      ? [
          ...BILDSCHRITTE.map((bilder) => bilder / fps),
          ...SEKUNDENSCHRITTE.map((sekunden) => Math.max(1, Math.round(sekunden * fps)) / fps),
        ]
      : SEKUNDENSCHRITTE;
  const passend = schritte.find((schritt) => schritt * zoom >= STRICHABSTAND);
  if (passend) return passend;
  const verdopplungen = Math.ceil(Math.log2(STRICHBREITE / (GROESSTER_SCHRITT * zoom)));
  return GROESSTER_SCHRITT * 2 ** Math.max(0, verdopplungen);
}

/** The times of the labels from the one before `von` up to `bis`. */
export function linealZeiten(von: number, bis: number, schritt: number): number[] {
  const erster = Math.floor(von / schritt);
  const anzahl = Math.max(0, Math.floor(bis / schritt + 1e-9) - erster + 1);
  return Array.from({ length: anzahl }, (_, i) => (erster + i) * schritt);
}
