import type { Protokoll } from '../protokoll/protokoll.ts';

/** Half a minute: so long a machine may be busy with the program's own start. */
const VERSUCHE = 150;
const PAUSE_MS = 200;

/**
 * Leads a page to an address and gives the mark of that loading.
 * On a busy machine the first, empty page may still be on its way and then breaks this off; the window would stay empty.
 */
export async function aufrufen(seite: Protokoll['senden'], url: string): Promise<string | undefined> {
  for (let versuch = 1; ; versuch++) {
    const { errorText, loaderId } = await seite('Page.navigate', { url });
    if (errorText !== 'net::ERR_ABORTED') return loaderId;
    if (versuch === VERSUCHE) throw new Error('Der Browser lädt die Seite des Fensters nicht.');
    await new Promise((weiter) => setTimeout(weiter, PAUSE_MS));
  }
}
