import { createStore } from 'zustand/vanilla';
import { velmo } from '../../bruecke/zugang.ts';
import { fehlerworte } from '../../lib/fehlerworte.ts';
import type { Dateistand } from '../../lib/updates/dateistand.ts';
import type { Updateinfo } from '../../lib/updates/typen.ts';

interface Dateiupdate {
  /** What the program says about itself; null until the host has answered. */
  info: Updateinfo | null;
  stand: Dateistand;
}

/** An update from a file: the search for it, the user's choice, and its way into the program. */
export const dateiStore = createStore<Dateiupdate>()(() => ({ info: null, stand: { phase: 'suche' } }));

const zeigen = (stand: Dateistand) => dateiStore.setState({ stand });
const laeuft = () => dateiStore.getState().stand.phase === 'laeuft';

velmo?.onUpdateFortschritt((fortschritt) => {
  if (laeuft()) zeigen({ phase: 'laeuft', ...fortschritt });
});

/** Counts the searches; the answer of one that was overtaken is dropped. */
let suchen = 0;

/** Looks for a newer version in a folder, or in the usual ones; `sonst` shows that there is none. */
async function suchenIn(ordner: string | undefined, sonst: Dateistand): Promise<void> {
  const nummer = ++suchen;
  zeigen({ phase: 'suche' });
  let ende: Dateistand;
  try {
    const fund = await velmo?.updateSuchen(ordner);
    ende = fund ? { phase: 'gefunden', pfad: fund.pfad, fund } : sonst;
  } catch (fehler) {
    ende = { phase: 'fehler', fehler: fehlerworte(fehler) };
  }
  if (nummer === suchen) zeigen(ende);
}

/** Looks in the usual folders, as when the dialog opens. */
export async function dateiSuchen(): Promise<void> {
  if (laeuft()) return;
  void velmo?.updateInfo().then(
    (info) => dateiStore.setState({ info }),
    () => {},
  );
  await suchenIn(undefined, { phase: 'aktuell' });
}

/** Looks in a folder that the user picks. */
export async function ordnerDurchsuchen(): Promise<void> {
  const ordner = await velmo?.chooseFolder();
  if (ordner && !laeuft())
    await suchenIn(ordner, {
      phase: 'fehler',
      fehler: 'In diesem Ordner liegt keine neuere Fassung von Velmo.',
    });
}

/** Takes the file that the user picks. */
export async function dateiWaehlen(): Promise<void> {
  const pfad = await velmo?.updateWaehlen();
  if (!pfad || laeuft()) return;
  suchen++;
  zeigen({ phase: 'gefunden', pfad, fund: null });
}

/** Applies the chosen file. */
export async function dateiEinspielen(pfad: string): Promise<void> {
  if (!velmo || laeuft()) return;
  zeigen({ phase: 'laeuft', text: 'Update wird vorbereitet…', prozent: 5 });
  const antwort = await velmo
    .updateEinspielen(pfad)
    .catch((fehler) => ({ ok: false as const, fehler: fehlerworte(fehler) }));
  if (!antwort.ok) zeigen({ phase: 'fehler', fehler: antwort.fehler || 'Unbekannter Fehler.', pfad });
  else if (antwort.art === 'setup')
    zeigen({
      phase: 'laeuft',
      text: 'Das Installationsprogramm läuft jetzt. Velmo schließt sich gleich.',
      prozent: 100,
    });
  else zeigen({ phase: 'fertig', version: antwort.version, hinweis: antwort.hinweis });
}
