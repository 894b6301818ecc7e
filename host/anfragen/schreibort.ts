import { dirname } from 'node:path';
import { exportOrdner } from '../einstellungen/einstellungen.ts';
import type { Programm } from '../start/programm.ts';

/** Whether a page may have a file written there: the user picked the folder in a dialog or in the settings. */
export async function darfDorthin({ schale, freigegeben }: Programm, ziel: string): Promise<boolean> {
  const ordner = dirname(ziel);
  return freigegeben.has(ordner) || ordner === (await exportOrdner(schale.ordner));
}
