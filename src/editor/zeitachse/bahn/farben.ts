const farben = new Map<string, string>();

/** The value of a colour token, for what is drawn on a canvas. */
export function farbe(token: `--${string}`): string {
  let wert = farben.get(token);
  if (wert === undefined) {
    wert = getComputedStyle(document.documentElement).getPropertyValue(token).trim();
    farben.set(token, wert);
  }
  return wert;
}
