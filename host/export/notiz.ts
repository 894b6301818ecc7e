import { istDatensatz } from '../../src/lib/datensatz.ts';
import { type Exportplaneintrag, stehtAus } from '../../src/lib/export/plan.ts';
import { jsonDatei } from '../ablage/jsondatei.ts';
import { programmEndet } from '../auftraege/auftrag.ts';
import { abonnieren, alsVerlorenEintragen } from './plan.ts';

type Notiz = Pick<Exportplaneintrag, 'name' | 'pfad'>;

const istNotiz = (wert: unknown): wert is Notiz =>
  istDatensatz(wert) && typeof wert.name === 'string' && typeof wert.pfad === 'string';

/**
 * Notes in a file which exports still have to come out. Whoever lets many run overnight reads in the morning, after a power
 * cut or an update of the system, which of them never did.
 */
export async function exporteNotieren(pfad: string): Promise<void> {
  const datei = jsonDatei<Notiz[]>(
    pfad,
    (roh) => (Array.isArray(roh) ? roh.filter(istNotiz) : undefined),
    () => [],
    1,
  );
  for (const verlorener of await datei.lesen()) alsVerlorenEintragen(verlorener);
  let notiert = '';
  abonnieren((liste) => {
    const offene = liste.filter(stehtAus).map(({ name, pfad }) => ({ name, pfad }));
    const neu = JSON.stringify(offene);
    // The end of the program cancels them all.
    if (neu === notiert || programmEndet()) return;
    notiert = neu;
    void datei.aendern(() => offene).catch(() => {});
  });
}
