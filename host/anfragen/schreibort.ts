import { dirname } from 'node:path';
import { aeUmgebung } from '../aftereffects/suche.ts';
import { liegtIn } from '../dateien/liegtin.ts';
import { exportOrdner } from '../einstellungen/einstellungen.ts';
import type { Programm } from '../programm.ts';

/**
 * Whether a page may have a file written there: the user picked the folder in a dialog or in the settings, or it is one
 * for After Effects.
 */
export async function darfDorthin({ schale, freigegeben }: Programm, ziel: string): Promise<boolean> {
  const ordner = dirname(ziel);
  if (freigegeben.has(ordner) || liegtIn(ordner, aeUmgebung(schale.ordner).austausch)) return true;
  return ordner === (await exportOrdner(schale.ordner));
}
