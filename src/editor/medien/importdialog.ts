import { velmo } from '../../bruecke/zugang.ts';
import { dateienAblegen } from './ablegen.ts';

/** Asks for files and imports them. */
export async function importDialog(): Promise<void> {
  const pfade = await velmo?.importMedia();
  if (pfade) await dateienAblegen(pfade);
}
