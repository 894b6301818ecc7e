import type { Bildrate } from '../../src/lib/export/bildrate.ts';
import type { ExportNutzlast } from '../../src/lib/export/nutzlast.ts';
import type { Strecke } from '../../src/lib/export/strecken.ts';
import { Filtergraph } from './filtergraph.ts';

/** One run of FFmpeg while its command is being put together: its inputs and its graph. */
export class Lauf {
  readonly graph = new Filtergraph();
  readonly eingaben: string[] = [];
  private anzahl = 0;

  constructor(
    readonly nutzlast: ExportNutzlast,
    readonly rate: Bildrate,
    readonly strecke: Strecke,
  ) {}

  /** Opens a further input and gives the name of one of its streams in the graph. */
  eingabe(argumente: readonly string[], spur: string): string {
    this.eingaben.push(...argumente);
    const nummer = this.anzahl;
    this.anzahl += 1;
    return `${nummer}:${spur}`;
  }

  /** Seconds of the film at which a frame shows. */
  zeit(frame: number): number {
    return frame / this.rate.wert;
  }
}
