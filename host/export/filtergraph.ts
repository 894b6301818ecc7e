/** Text of a filter graph as it grows. Its labels are numbers, so nothing of a project ever names one. */
export class Filtergraph {
  private readonly zeilen: string[] = [];
  private readonly geteilte = new Map<string, string[]>();
  private nummer = 0;

  /** A name that the graph doesn't have yet. */
  marke = (): string => {
    this.nummer += 1;
    return `m${this.nummer}`;
  };

  /** Sends streams through a row of filters and gives the label of the result. */
  kette(eingaenge: readonly string[], ...filter: string[]): string {
    return this.ketten(eingaenge, 1, ...filter)[0]!;
  }

  /** The same for a row that ends in several streams. */
  ketten(eingaenge: readonly string[], anzahl: number, ...filter: string[]): string[] {
    const ausgaenge = Array.from({ length: anzahl }, this.marke);
    const klammern = (marken: readonly string[]) => marken.map((marke) => `[${marke}]`).join('');
    this.zeilen.push(`${klammern(eingaenge)}${filter.join(',') || 'null'}${klammern(ausgaenge)}`);
    return ausgaenge;
  }

  /** As many copies of a stream as are needed; a label can be used only once. */
  kopien(marke: string, anzahl: 2): [string, string];
  kopien(marke: string, anzahl: 3): [string, string, string];
  kopien(marke: string, anzahl: number): string[];
  kopien(marke: string, anzahl: number): string[] {
    return anzahl > 1 ? this.ketten([marke], anzahl, `split=${anzahl}`) : [marke];
  }

  /** A further copy of a stream of which nobody knows yet how many are needed. */
  anteil(strom: string): string {
    const marke = this.marke();
    this.geteilte.set(strom, [...(this.geteilte.get(strom) ?? []), marke]);
    return marke;
  }

  toString(): string {
    const teiler = Array.from(
      this.geteilte,
      ([strom, marken]) => `[${strom}]split=${marken.length}${marken.map((marke) => `[${marke}]`).join('')}`,
    );
    return [...teiler, ...this.zeilen].join(';\n');
  }
}
