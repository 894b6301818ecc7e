/** A value that moves in straight lines from point to point and stays where it is before the first and after the last. */
export type Linienzug = readonly (readonly [x: number, y: number])[];

/** Shares of a stretch at which a function has to lie on the straight line. */
const PROBESTELLEN = [0.25, 0.5, 0.75];

/**
 * The line that stays within `genau` of a function, with as few points as that takes. The function runs smoothly
 * between the places in `knicke`; where it jumps, the line is as steep as `kuerzeste` allows.
 */
export function linienzugZu(
  wert: (x: number) => number,
  knicke: readonly number[],
  { genau, kuerzeste }: { genau: number; kuerzeste: number },
): Linienzug {
  const punkte: [number, number][] = [];
  const teilen = (x: number, y: number, x2: number, y2: number): void => {
    const gerade = PROBESTELLEN.every((s) => Math.abs(wert(x + s * (x2 - x)) - (y + s * (y2 - y))) <= genau);
    if (gerade || x2 - x <= kuerzeste) {
      punkte.push([x2, y2]);
      return;
    }
    const mitte = (x + x2) / 2;
    const y1 = wert(mitte);
    teilen(x, y, mitte, y1);
    teilen(mitte, y1, x2, y2);
  };
  const stellen = [...new Set(knicke)].sort((a, b) => a - b);
  punkte.push([stellen[0]!, wert(stellen[0]!)]);
  for (const x2 of stellen.slice(1)) teilen(...punkte.at(-1)!, x2, wert(x2));
  return punkte;
}

/** Digits that a value keeps: a millionth of a frame or a second matters to nobody. */
const zahl = (wert: number) => String(Number(wert.toFixed(6)) + 0);

/**
 * The line as an FFmpeg expression of a variable. The points are searched by halves: however many there are, only a
 * few comparisons are nested, and a long row of terms would end FFmpeg.
 */
export function linienAusdruck(punkte: Linienzug, variable: string): string {
  const teil = (von: number, bis: number): string => {
    if (bis - von > 1) {
      const mitte = (von + bis) >> 1;
      return `if(lt(${variable},${zahl(punkte[mitte]![0])}),${teil(von, mitte)},${teil(mitte, bis)})`;
    }
    const [x, y] = punkte[von]!;
    const [x2, y2] = punkte[bis]!;
    const steigung = (y2 - y) / (x2 - x);
    return steigung ? `${zahl(y)}+(${variable}-${zahl(x)})*${steigung.toPrecision(9)}` : zahl(y);
  };
  const [erster, letzter] = [punkte[0]!, punkte.at(-1)!];
  if (punkte.length === 1 || punkte.every(([, y]) => y === erster[1])) return zahl(erster[1]);
  return `if(lt(${variable},${zahl(erster[0])}),${zahl(erster[1])},if(gte(${variable},${zahl(letzter[0])}),${zahl(letzter[1])},${teil(0, punkte.length - 1)}))`;
}

/** The fewest points found whose line stays within a distance of every given one. */
export function vereinfacht(punkte: Linienzug, abstand: number): Linienzug {
  const bleibt = new Set([0, punkte.length - 1]);
  const offen: [von: number, bis: number][] = [[0, punkte.length - 1]];
  for (let strecke = offen.pop(); strecke; strecke = offen.pop()) {
    const [von, bis] = strecke;
    const [[x1, y1], [x2, y2]] = [punkte[von]!, punkte[bis]!];
    let [weitester, weite] = [von, abstand];
    for (let i = von + 1; i < bis; i++) {
      const [x, y] = punkte[i]!;
      const daneben = Math.abs(y1 + ((y2 - y1) * (x - x1)) / (x2 - x1) - y);
      if (daneben > weite) [weitester, weite] = [i, daneben];
    }
    if (weitester === von) continue;
    bleibt.add(weitester);
    offen.push([von, weitester], [weitester, bis]);
  }
  return punkte.filter((_, i) => bleibt.has(i));
}
