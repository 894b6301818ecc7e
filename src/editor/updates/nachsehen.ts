import { velmo } from '../../bruecke/zugang.ts';
import { inArbeit } from '../../lib/updates/netzstand.ts';
import { einstellungenLesen, einstellungsStore } from '../programm/einstellungsstand.ts';
import { editorStore } from '../store/store.ts';
import { netzStore } from './netz.ts';

const ERSTES_MS = 4000;
const ABSTAND_MS = 360 * 60_000;

/** Looks for a new version a moment after the start and every few hours, and announces one. Gives the way to end it. */
export function nachUpdatesSehen(): () => void {
  const still = () => void nachsehen().catch(() => {});
  const erstes = setTimeout(still, ERSTES_MS);
  const weitere = setInterval(still, ABSTAND_MS);
  return () => {
    clearTimeout(erstes);
    clearInterval(weitere);
  };
}

async function nachsehen(): Promise<void> {
  const einstellungen = await einstellungenLesen();
  // What the user loads or has loaded goes before news that he already has.
  if (!velmo || !einstellungen || einstellungen.updateBeimStart === false || inArbeit(netzStore.getState()))
    return;
  const stand = await velmo.ghPruefen(einstellungen.ghRepo);
  if (!stand.ok || !stand.neuer || !stand.version) return;
  const { version, notizen } = stand;
  editorStore.getState().setUpdateDa({
    version,
    notizen: notizen ?? '',
    // Asked anew: the user may have put it off while the answer was on its way.
    spaeter: einstellungsStore.getState()?.updateSpaeter === version,
  });
}
