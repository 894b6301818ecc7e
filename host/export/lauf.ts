import { writeFile } from 'node:fs/promises';
import { join } from 'node:path';
import type { Bildrate } from '../../src/lib/export/bildrate.ts';
import type { ExportNutzlast } from '../../src/lib/export/nutzlast.ts';
import type { Strecke } from '../../src/lib/export/strecken.ts';
import type { Clip } from '../../src/lib/projekt/typen.ts';
import type { Sekunden } from '../../src/lib/sekunden.ts';
import { durchsichtig } from './encoder.ts';
import { Filtergraph } from './filtergraph.ts';
import { graphAblegen } from './graphdatei.ts';

/**
 * FFmpeg from 7 on can wait for ever for an input that is closed before its file ends, be it by the graph or by "-t".
 * This end of its stream stays open, and asks for nothing: FFmpeg goes on with the end whose pictures are the oldest.
 */
const OFFENHALTEN = ['setpts=1e9/TB', 'nullsink'];

/** Where a run works, and until when. */
export interface Laufort {
  /** Folder with what the page has drawn for the request. */
  beilagen: string;
  /**
   * The run's own folder, made by whoever begins it, but never with those above: a drive that has gone may leave its empty
   * place behind. It goes when the run has ended.
   */
  ordner: string;
  signal: AbortSignal;
  /** Called for each picture that the page has finished for the run. */
  gemalt: () => void;
}

/** A stream of a file that is read from a second on. */
export interface Lesung {
  strom: string;
  pfad: string;
  ab: Sekunden<'datei'>;
  /** The last clip that has come to it. */
  clip: Clip;
}

/** One run of FFmpeg while its command is being put together: its inputs, its graph and the files that this reads. */
export class Filmlauf {
  readonly graph = new Filtergraph();
  readonly eingaben: string[] = [];
  /** Files that are being read already, by clip and path: each is decoded once, however often the run shows it. */
  readonly gelesene = new Map<string, Lesung>();
  private readonly dateien: { name: string; inhalt: string }[] = [];
  private anzahl = 0;
  private gemachte = 0;

  constructor(
    readonly nutzlast: ExportNutzlast,
    readonly rate: Bildrate,
    readonly strecke: Strecke,
    readonly platz: Laufort,
  ) {}

  /** Format of the frames in which layers meet: with transparency only where the film has some itself. */
  get farbformat(): 'gbrp' | 'gbrap' {
    return durchsichtig(this.nutzlast.output) ? 'gbrap' : 'gbrp';
  }

  /**
   * Opens a further input and gives the name of one of its streams in the graph, for as many uses (`anteil`) as there
   * are. Where it ends its arguments don't say: the graph reads as far as it needs to.
   */
  eingabe(argumente: readonly string[], spur: string): string {
    this.eingaben.push(...argumente);
    const strom = `${this.anzahl}:${spur}`;
    this.anzahl += 1;
    this.graph.ketten([this.graph.anteil(strom)], 0, ...OFFENHALTEN);
    return strom;
  }

  /** Keeps what a filter or an input reads from a file, and gives the name by which it does. */
  datei(inhalt: string, endung = 'txt'): string {
    const bekannte = this.dateien.find((eine) => eine.inhalt === inhalt && eine.name.endsWith(endung));
    const name = bekannte?.name ?? `${this.dateien.length + 1}.${endung}`;
    if (!bekannte) this.dateien.push({ name, inhalt });
    return name;
  }

  /** Path of something that the page has drawn for this request. */
  beilage(...name: string[]): string {
    return join(this.platz.beilagen, ...name);
  }

  /** Path for something in the run's folder that has to be made before it. */
  vorarbeit(endung = ''): string {
    this.gemachte += 1;
    return join(this.platz.ordner, `vor${this.gemachte}${endung}`);
  }

  /** A run before this one that makes something for it. */
  vorlauf(): Filmlauf {
    return new Filmlauf(this.nutzlast, this.rate, this.strecke, { ...this.platz, ordner: this.vorarbeit() });
  }

  /** Seconds of the film at which a frame shows. */
  zeit = (frame: number): number => frame / this.rate.wert;

  /**
   * Writes everything that FFmpeg reads into the run's folder, in which it then has to run. Gives the arguments for so
   * many pictures of a stream; without their number it would read all files to their ends.
   */
  async ablegen(bild: string, frames: number): Promise<string[]> {
    const { ordner } = this.platz;
    await Promise.all(this.dateien.map(({ name, inhalt }) => writeFile(join(ordner, name), inhalt)));
    const graph = await graphAblegen(this.graph, join(ordner, 'graph'));
    return [...this.eingaben, ...graph, '-map', `[${bild}]`, '-frames:v', String(frames)];
  }
}
