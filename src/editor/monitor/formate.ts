/** The aspect ratios that the monitor offers, with the frame size that each one gives. */
export const MONITOR_FORMATE = [
  { name: '16:9', breite: 1920, hoehe: 1080 },
  { name: '9:16', breite: 1080, hoehe: 1920 },
  { name: '1:1', breite: 1080, hoehe: 1080 },
  { name: '4:5', breite: 1080, hoehe: 1350 },
  { name: '4:3', breite: 1440, hoehe: 1080 },
  { name: '3:4', breite: 1080, hoehe: 1440 },
  { name: '2.35:1', breite: 1920, hoehe: 817 },
  { name: '2:1', breite: 1920, hoehe: 960 },
  { name: '1.85:1', breite: 1920, hoehe: 1038 },
] as const;

const GLEICH = 0.02;

/** The offered aspect ratio that a frame has, if any. */
export function formatFuer({ width, height }: { width: number; height: number }) {
  return MONITOR_FORMATE.find(({ breite, hoehe }) => Math.abs(breite / hoehe - width / height) < GLEICH);
}
