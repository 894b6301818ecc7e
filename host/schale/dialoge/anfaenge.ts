import { stat } from 'node:fs/promises';
import { dirname, join } from 'node:path';
import { istDatensatz } from '../../../src/lib/datensatz.ts';
import { jsonDatei } from '../../ablage/jsondatei.ts';

/** A drive that sleeps longer than this must not hold a dialog up. */
const GEDULD_MS = 1000;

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
      return typeof ordner === 'string' && (await steht(ordner)) ? ordner : sonst;
    },
    /** What can't be written only loses the place. */
    merken: async (sorte: string, gewaehlt: string): Promise<void> => {
      await datei.aendern((alt) => ({ ...alt, [sorte]: dirname(gewaehlt) })).catch(() => {});
    },
  };
}

/** Whether a folder is there now. */
function steht(ordner: string): Promise<boolean> {
  const geduld = new Promise<false>((fertig) => setTimeout(fertig, GEDULD_MS, false).unref());
  const da = stat(ordner).then(
    (info) => info.isDirectory(),
    () => false,
  );
  return Promise.race([da, geduld]);
}
