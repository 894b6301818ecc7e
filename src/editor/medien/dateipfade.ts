import { velmo } from '../../bruecke/zugang.ts';

/** Whether a drag brings files from outside the window. */
export const bringtDateien = ({ dataTransfer }: { dataTransfer: DataTransfer | null }): boolean =>
  velmo !== undefined && dataTransfer?.types.includes('Files') === true;

/** Paths of dropped files and folders. Call it inside the event: afterwards the drop has forgotten them. */
export async function dateipfade({ files }: DataTransfer): Promise<string[]> {
  const pfade = await velmo?.pfadeVonDateien([...files]);
  return pfade?.filter(Boolean) ?? [];
}
