import { dirname, join } from 'node:path';
import { istDatensatz } from '../../../src/lib/datensatz.ts';
import { jsonDatei } from '../../ablage/jsondatei.ts';
import { kurzNachsehen } from '../../dateien/nachsehen.ts';

export type Dialoganfaenge = ReturnType<typeof dialoganfaenge>;

/** Folders in which file dialogs begin: each where the last one of its sort ended, also after a restart. */
export function dialoganfaenge(daten: string, sonst: string) {
  const datei = jsonDatei<Record<string, unknown>>(
    join(daten, 'dialogordner.json'),
    (roh) => (istDatensatz(roh) ? roh : undefined),
    () => ({}),
    1,
  );
  return {
    ordner: async (sorte: string, ab?: string): Promise<string> => {
      const ordner = ab ?? (await datei.lesen())[sorte];
      return typeof ordner === 'string' && (await kurzNachsehen(ordner))?.isDirectory() ? ordner : sonst;
    },
    /** What can't be written only loses the place. */
    merken: async (sorte: string, gewaehlt: string): Promise<void> => {
      await datei.aendern((alt) => ({ ...alt, [sorte]: dirname(gewaehlt) })).catch(() => {});
    },
  };
}
