/** Those that stand for digits wherever amounts are read. */
export const ZAHLWOERTER: ReadonlyMap<string, number> = new Map(
  Object.entries({
    ...{ null: 0, ein: 1, eine: 1, einen: 1, einem: 1, eins: 1, zwei: 2, drei: 3, vier: 4 },
    ...{ fünf: 5, fuenf: 5, sechs: 6, sieben: 7, acht: 8, neun: 9, zehn: 10, elf: 11, zwölf: 12 },
    ...{ zwoelf: 12, zwanzig: 20, dreissig: 30, dreißig: 30, vierzig: 40, fünfzig: 50, fuenfzig: 50 },
    ...{ sechzig: 60, siebzig: 70, achtzig: 80, neunzig: 90, hundert: 100 },
  }),
);

/** How numbers are put together of others. */
const ZUSAMMENSETZUNGEN: readonly [RegExp, (davor: number, danach: number) => number][] = [
  [/^(.*)tausend(.*)$/, (davor, danach) => 1000 * davor + danach],
  [/^(.*)hundert(.*)$/, (davor, danach) => 100 * davor + danach],
  [/^(.+)und(.+)$/, (davor, danach) => davor + danach],
  [/^(.+)(zehn)$/, (davor, danach) => davor + danach],
];

function ausTeilen(wort: string): number | null {
  const ganzes = ZAHLWOERTER.get(wort);
  if (ganzes !== undefined) return ganzes;
  for (const [muster, zusammen] of ZUSAMMENSETZUNGEN) {
    const teile = wort.match(muster);
    if (!teile) continue;
    const davor = teile[1] ? ausTeilen(teile[1]) : 1;
    const danach = teile[2] ? ausTeilen(teile[2]) : 0;
    return davor === null || danach === null ? null : zusammen(davor, danach);
  }
  return null;
}

/** What a word says as a number; null for any other word. "Ein" may be one, or an article. */
export function zahlAusWort(wort: string): number | null {
  if (/^\d+$/.test(wort)) return Number(wort);
  return ausTeilen(wort.toLowerCase().replace('sechzehn', 'sechszehn').replace('siebzehn', 'siebenzehn'));
}
