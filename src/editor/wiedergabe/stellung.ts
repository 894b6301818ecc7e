import type { Sekunden } from '../../lib/sekunden.ts';

/** Which pictures the timeline wants, and how. */
export interface Stellung {
  zeit: Sekunden<'film'>;
  /** When that time is, in milliseconds of the page's clock. */
  um: number;
  spielt: boolean;
  /** It stands only until some file has something to give. */
  wartet: boolean;
  /** The playhead rests, so the files themselves are worth loading where working copies played. */
  scharf: boolean;
}
