import { velmo } from '../../bruecke/zugang.ts';
import { editorStore } from '../store/store.ts';
import { dateienAblegen } from './ablegen.ts';

/** Asks for files and imports them, where the user sees them come. */
export async function importDialog(): Promise<void> {
  const pfade = await velmo?.importMedia();
  if (!pfade?.length) return;
  editorStore.getState().setLeftTab('medien');
  await dateienAblegen(pfade);
}
