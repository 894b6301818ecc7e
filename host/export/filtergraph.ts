/** For every conversion that FFmpeg adds by itself. Without it, RGB would become video by the matrix of old television. */
const SKALIERER =
  'sws_flags=bicubic+accurate_rnd+full_chroma_int:in_color_matrix=bt709:out_color_matrix=bt709';

/** Text of a filter graph as it grows. Its labels are numbers, so nothing of a project ever names one. */
export class Filtergraph {
  private readonly zeilen: string[] = [];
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

  toString(): string {
    return `${SKALIERER};\n${this.zeilen.join(';\n')}`;
  }
}
