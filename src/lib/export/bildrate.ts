/** A frame rate as FFmpeg takes it without rounding, and its value. */
export interface Bildrate {
  text: string;
  wert: number;
}

/** The rates that television counts in 1001sts; projects name them by two or three decimals. */
const FERNSEHEN = [24, 30, 48, 60, 120];

/** The exact rate that a project means: 29.97 stands for 30000/1001. */
export function bildrate(fps: number): Bildrate {
  const volle = FERNSEHEN.find((rate) => Math.abs(fps - rate / 1.001) < 0.004);
  if (volle) return { text: `${volle * 1000}/1001`, wert: volle / 1.001 };
  const tausendstel = Math.round(fps * 1000);
  return {
    text: tausendstel % 1000 ? `${tausendstel}/1000` : String(tausendstel / 1000),
    wert: tausendstel / 1000,
  };
}
